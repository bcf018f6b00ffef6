#pragma once

#include "legacy/client/battle/BattlePart.h"
#include "legacy/client/battle/rules/BattleAction.h"

#include <span>

namespace legacy {

// An effect as it strikes a fighter. An effect that is turned back strikes the attacker, and the defender stands behind
// it.
struct Stroke {
    const FighterPtr target, source;
    const Value effect;
};

// A row of the tables that say how effects are played back.
struct PlayedEffect {
    using Deed = void (*)(const Stroke& stroke);
    enum Condition { Always, IfActivated, IfLocal, IfNetwork };

    const char* effect;
    const char* words;                      // see `PlaybackPart::say`
    Deed deed = nullptr, another = nullptr; // what happens: in a local battle, it has happened
    Condition condition = Always;
};

// What many effects do to whom they strike, and to whom they come from.
namespace deeds {

void debuff(const Stroke& stroke); // with the effect itself
void buff(const Stroke& stroke);
void buffSource(const Stroke& stroke);
void clearBuffs(const Stroke& stroke);
void clearDebuffs(const Stroke& stroke);
void clearSourceDebuffs(const Stroke& stroke);
void loseHp(const Stroke& stroke); // the effect's `damageHp`, and so on
void loseCp(const Stroke& stroke);
void giveHp(const Stroke& stroke); // to the source
void giveCp(const Stroke& stroke);
void slowSkills(const Stroke& stroke);  // all of them, as long as the effect lasts
void slowElement(const Stroke& stroke); // those of one element, by which skill did it

} // namespace deeds

// One subject of how an action is played back. Words are shown in every battle; the changes of which they tell are only
// made in a network battle.
class PlaybackPart : protected BattlePart {
public:
    using BattlePart::BattlePart;

protected:
    using Key = BattleAction;
    using Fields = std::initializer_list<const char*>;

    FighterPtr &attacker = battle.attacker, &defender = battle.defender;

    // ---- Whom the action struck. Where it says neither, a fighter was neither hit nor did it dodge.
    bool isHit(const Value& action, const FighterPtr& fighter) const;
    bool hasDodged(const Value& action, const FighterPtr& fighter) const
    {
        return holdsFor(action[Key::dodge], *fighter);
    }
    bool checkResisted(const Value& resisted, const FighterPtr& fighter) const { return holdsFor(resisted, *fighter); }
    static bool isFalse(const Value& flag) { return flag.isBool() && !flag.toBool(); }

    // ---- Effects
    void play(std::span<const PlayedEffect> table, const Stroke& stroke);
    // Words as in `EffectWords`; a "|" parts those that rise one after another, and "@" puts one over the source.
    void say(const char* words, const Stroke& stroke) const;
    void sayResisted(const FighterPtr& fighter) const { showWord(fighter, text(484)); }

    // ---- Pools
    static inline const QStringList pools{"hp", "cp", "sp"};
    static void changePool(const FighterPtr& fighter, const QString& pool, qint64 amount);
    // "+20 HP"
    void restore(const FighterPtr& fighter, const QString& pool, int amount, const QString& kind = Timeline::WORD);
    // A field's name says which way it goes and in which pool: "defenderRestoreHp", "bl_attackerDamageCp". An amount of
    // the other sign doesn't count. False if there was none.
    bool showPoolChange(const FighterPtr& fighter, const QString& field, int amount,
                        const QString& kind = Timeline::WORD);
    void showPoolChanges(const FighterPtr& fighter, const Value& record, Fields fields,
                         const QString& healing = Timeline::WORD);

    // ---- Cooldowns that the server has changed with the action, if they weren't resisted
    void addSkillCoolDown(const Value& effect, const Value& action);
    QString cooldownWord(double change, qint64 shown) const;
};

} // namespace legacy
