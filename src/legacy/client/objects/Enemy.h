#pragma once

#include "legacy/client/base/CharacterBattle.h"

namespace legacy {

// The loaded movies of enemies, by their file names.
class EnemyRegistry {
public:
    bool hasEnemySwf(const QString& name) const { return movies.value(name) != nullptr; }
    void addEnemySwf(const QString& name, const LoadedMoviePtr& movie) { movies[name] = movie; }
    MovieObjectPtr getEnemySwf(const Value& entry) const; // a fresh one of its `clsName`

private:
    LoadedMovies movies;
};

class Enemy : public CharacterBattle {
public:
    Enemy(Context& context, const Value& entry); // {id, swfName, clsName …}

    unsigned maxHP() const override;
    unsigned maxCP() const override;
    unsigned maxSP() const override { return 0; }
    int limb() const override { return enemyObj["limb"].toInt(); }
    void setBattleAction(const Value& action = nullptr) override;

    unsigned rewardGold() const;
    unsigned rewardXP() const;
    Value rewardConsumable() const;
    Value rewardItem() const;
    Clip getStaticFullBody() override;
    ActionBasePtr getActionBase() const { return actionBase; }

    const Value enemyObj;
};

} // namespace legacy
