#pragma once

#include "Combat/rules/effects/Effects.h"

namespace combat {

class Fighter;

// One fighter's buffs and debuffs.
class EffectsManager {
public:
    explicit EffectsManager(Fighter& bearer) : bearer(bearer) {}

    // Oldest first. A record that has run out stays until the next countdown. Nearly any rule may change the lists, so
    // a loop that does more than read goes over a copy.
    EffectList dataBuff, dataDebuff;

    // These see only what has not run out, buffs first.
    bool hadEffect(Key key) const;
    bool hadAny(std::initializer_list<Key> keys) const;
    Effect getEffect(Key key) const;
    bool hasDebuffResist() const;
    bool isUnder(Effects::Trait trait) const;

    // These see all that is held.
    EffectList getActiveBuff(Stat stat) const;
    EffectList getActiveDebuff(Stat stat) const;
    EffectList getActiveBuff() const; // of the catalogue's keys
    EffectList getActiveDebuff() const;
    EffectList getActiveEffects() const;

    // Whoever calls has rolled the record's `chance`. The record may be changed; what is held is a copy.
    void addBuff(Effect effect);
    void addDebuff(Effect effect);
    enum class Type { Buff, Debuff };
    void addEffect(Type type, const QString& key, const QString& name, int amount, const QString& calcType = "",
                   int duration = 0);

    void wakePlayer();
    void purifyPlayer(const QString& label = "Purify", Key mode = {});
    void checkRecoverHPAfterPurified();
    void removeEffect(Key key);
    void clearAllEffect();
    void refile(const EffectList& effects); // holds just these, each in the list that its record says
    // Moves up to `count` buffs from each source to the bearer, and answers how many moved.
    int absorbBuffs(const std::vector<Fighter*>& sources, int count);
    int stolenAttributeDelta(Key element) const;

    // What forbids skills of that type, as in "while restricted"; "" if nothing does, or only Unyielding.
    QString restrictionOn(int skillType) const;
    // A refusal is told to a player who has clicked.
    bool canPlayerUseSkill(const Value& skill, bool clicked);

    // Its bearer's turn begins, and names all that is held in a moment: what comes before that needs no word of its
    // own.
    bool areListedNext = false;

    // Gear's recoveries for a fighter that holds a buff or a debuff come once a turn.
    bool has_added_health_from_buff = false, has_added_cp_from_buff = false;
    bool has_added_health_from_debuff = false, has_added_cp_from_debuff = false;
    void resetHasAddedHpCpEffects();

private:
    Fighter& bearer;
};

} // namespace combat
