// Which of a fighter's effects count for which stat.
#include "Combat/rules/effects/Effects.h"
#include "Combat/rules/effects/EffectsManager.h"

namespace combat {
namespace {

// Tells only whether a key belongs to a stat, not how much it changes. A key may stand under
// several stats: energize counts for dodge, critical, combustion, purify. A buff missing from a
// stat's list is left out when that stat's buffs are gathered.
bool buffCountsFor(Key key, Stat stat)
{
    switch (stat) {
    case Stat::Accuracy:
        // Variants with a prefix are keys of their own and need their own entry: attention doesn't
        // bring in pet_attention.
        return isAmong(key, {u"aqua_regia", u"increase_accuracy", u"unyielding", u"invincible", u"attention",
                             u"pet_attention", u"toad_attention", u"lightning_armor", u"pet_lightning_armor",
                             u"kontol_memek_jembut", u"solar_might"});
    case Stat::Dodge:
        // deka_kontol is the buff that ItemPassives grants for dodge_change at low life, so the
        // two spellings must stay the same.
        return isAmong(key, {u"invincible", u"pet_energize", u"energize", u"reflexes", u"flexible", u"pet_flexible",
                             u"peace", u"overwhelm", u"meditation", u"evade", u"deka_kontol", u"stolen_dodge",
                             u"shikigami_dodge"});
    case Stat::Critical:
        // kontol_jembut_memek is what ItemPassives grants for attribute_change. The accuracy list
        // has the same words in another order, and that is a different key.
        return isAmong(key,
                       {u"pet_energize", u"energize", u"concentration", u"pet_concentration", u"toad_concentration",
                        u"lightning_armor", u"pet_lightning_armor", u"pet_frenzy", u"kontol_jembut_memek",
                        u"critical_buff_n_received_stun", u"stolen_critical", u"shikigami_critical"});
    case Stat::Combustion: return isAmong(key, {u"pet_energize", u"energize"});
    case Stat::Purify: return isAmong(key, {u"aqua_regia", u"pet_energize", u"energize", u"stolen_purify"});
    case Stat::Reactive: return isAmong(key, {u"reactive_force"});
    case Stat::Agility: return isAmong(key, {u"increase_agility"});
    case Stat::CpCosting:
        return isAmong(
            key, {u"reduce_cp_consumption", u"excitation", u"pet_ocean_atmosphere", u"ocean_atmosphere", u"boundless"});
    }
    // Reached by a stat that has no case above; no buff counts for it.
    return false;
}

// The counterpart for debuffs, with lists of its own. disorient, disorient_2 and pet_disorient
// each lower several stats, so a new variant of them has to be entered under each stat it should
// touch.
bool debuffCountsFor(Key key, Stat stat)
{
    switch (stat) {
    case Stat::Accuracy: return isAmong(key, {u"darkness", u"blind", u"pet_blind", u"blind_seal"});
    case Stat::Dodge:
        return isAmong(key, {u"silhouette", u"darkness", u"disorient", u"pet_disorient", u"disorient_2", u"pet_numb",
                             u"numb", u"conduction", u"pet_conduction", u"dark_curse", u"embrace", u"numb_seal"});
    case Stat::Critical:
        return isAmong(key, {u"isolate", u"pet_disorient", u"disorient", u"disorient_2", u"dark_curse",
                             u"decrease_critical_chance", u"distract", u"pet_distract"});
    case Stat::Combustion:
        return isAmong(key, {u"pet_disorient", u"disorient_2", u"disorient", u"decrease_combustion_chance"});
    case Stat::Purify:
        return isAmong(key, {u"pet_disorient", u"disorient", u"disorient_2", u"decrease_purify_active", u"embrace",
                             u"muddy", u"pet_muddy", u"clarify", u"muddy_seal"});
    case Stat::Reactive:
        return isAmong(key,
                       {u"decrease_reactive_chance", u"disorient", u"disorient_2", u"pet_disorient", u"weak_body"});
    case Stat::Agility: return isAmong(key, {u"slow", u"pet_slow", u"slow_oil"});
    case Stat::CpCosting: return isAmong(key, {u"cp_cost", u"transform"});
    }
    return false;
}

// Keeps the order in which the effects are held, and gives an empty list when none match.
EffectList withKeys(const EffectList& effects, const auto& isWanted)
{
    EffectList found;
    for (const Effect& effect : effects)
        if (isWanted(effect.key()))
            found.push_back(effect);
    return found;
}

} // namespace

// Only the key is tested here, not the remaining duration: whatever is still in dataBuff counts. A
// key from the buff lists that is held as a debuff is not found.
EffectList EffectsManager::getActiveBuff(Stat stat) const
{
    return withKeys(dataBuff, [&](Key key) { return buffCountsFor(key, stat); });
}

EffectList EffectsManager::getActiveDebuff(Stat stat) const
{
    return withKeys(dataDebuff, [&](Key key) { return debuffCountsFor(key, stat); });
}

// Without a stat, Effects::isBuff picks the keys instead of the lists above, so a buff can appear
// here and count for no stat.
EffectList EffectsManager::getActiveBuff() const
{
    return withKeys(dataBuff, Effects::isBuff);
}

EffectList EffectsManager::getActiveDebuff() const
{
    return withKeys(dataDebuff, Effects::isDebuff);
}

} // namespace combat
