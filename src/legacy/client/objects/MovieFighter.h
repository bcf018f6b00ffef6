#pragma once

#include "legacy/client/base/CharacterBattle.h"

namespace legacy {

// The movie of an enemy or a hired helper: beside its poses and attacks, who it is and what it does next.
struct FighterActionBase : ActionBase {
    using ActionBase::ActionBase;

    virtual Value getBattleAction() { return Value::record({{"action", "pass"}}); }

    DBCharacter dbChar;

    // Of enemies only: what they resist, and what they leave behind.
    virtual Value getEffectResistance() const { return Value::list(); }
    unsigned rewardGold = 0, rewardXP = 0;
    Value rewardConsumable, rewardItem; // records
};

// The loaded movies of such fighters, by their file names. Each also has a picture of its fighter, "StaticFullBody".
class FighterMovies {
public:
    Clip getStaticFullBody(const Value& entry) const;

protected:
    bool has(const QString& name) const { return movies.value(name) != nullptr; }
    MovieObjectPtr create(const Value& entry) const; // a fresh one of its `clsName`; null if it can't be had

    LoadedMovies movies;
};

// A fighter that is no character: all that it is and does comes with its movie. Without one it can't fight.
class MovieFighter : public CharacterBattle {
public:
    unsigned maxHP() const override { return unsigned(getData(DBCharacterData::MAX_HP).toInt64()); }
    unsigned maxCP() const override { return unsigned(getData(DBCharacterData::MAX_CP).toInt64()); }
    bool isLoaded() const { return actionBase != nullptr; }

protected:
    // Whoever derives from this fills the pools, whose sizes are its own.
    MovieFighter(Context& context, Type kind, const MovieObjectPtr& base);

    const std::shared_ptr<FighterActionBase> moves;
};

} // namespace legacy
