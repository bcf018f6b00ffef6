#pragma once

#include "legacy/client/objects/MovieFighter.h"

namespace legacy {

struct EnemyRegistry : FighterMovies {
    bool hasEnemySwf(const QString& name) const { return has(name); }
    void addEnemySwf(const QString& name, const LoadedMoviePtr& movie) { movies[name] = movie; }
    MovieObjectPtr getEnemySwf(const Value& entry) const { return create(entry); }
};

class Enemy : public MovieFighter {
public:
    Enemy(Context& context, const Value& entry); // {id, swfName, clsName …}

    unsigned maxSP() const override { return 0; }
    int limb() const override { return enemyObj["limb"].toInt(); }
    void setBattleAction(const Value& action = nullptr) override; // none: its movie decides

    unsigned rewardGold() const { return moves->rewardGold; }
    unsigned rewardXP() const { return moves->rewardXP; }
    Value rewardConsumable() const { return moves->rewardConsumable; }
    Value rewardItem() const { return moves->rewardItem; }
    Clip getStaticFullBody() override;
    ActionBasePtr getActionBase() const { return actionBase; }

    const Value enemyObj;

private:
    Value healedBy; // the last action that did: the same one comes back from the rules and from the screen
};

} // namespace legacy
