/*
 * Plays the main effect of an action on the fighters. showEffect first gives back HP and CP and
 * refreshes the display, then stops if the effect was resisted. Otherwise it looks up the effect's
 * type in the table of plain rows, which pair overhead words with small deeds, and afterwards in
 * specialEffects, whose methods need the whole action or more than one fighter. Many changes to
 * pools, buffs and cooldowns are made here just in a network battle, while the words are shown in
 * a local one as well; the places that differ are marked.
 */
#include "legacy/client/battle/HitEffects.h"

#include "legacy/client/battle/CommandBar.h"
#include "legacy/client/battle/HitPlayback.h"
#include "legacy/client/battle/PlaybackServices.h"
#include "legacy/client/battle/Threat.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/TitleData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/shell/MapMenu.h"
#include "platform/data/Numbers.h"

namespace legacy {

namespace hiteffects {

using namespace deeds;

int turnsOf(const Stroke& stroke)
{
    return stroke.effect["duration"].toInt();
}
// Second deed of the colliding wave: the stun lasts as many turns as the wave's own debuff, as
// both read the same duration.
void stun(const Stroke& stroke)
{
    stroke.target->setBattleDebuff(effectEntry(BattleData::EFFECT_STUN, turnsOf(stroke)));
}
void wakeUp(const Stroke& stroke)
{
    stroke.target->removeDebuff(BattleData::EFFECT_SLEEP);
}
// The three kinds of fire are put out first, then the defender gains the HP that the action names
// as flameEaten.
void eatFlames(const Stroke& stroke)
{
    for (const char* fire : {BattleData::EFFECT_BURN, BattleData::EFFECT_PET_BURN, BattleData::EFFECT_BURNING})
        stroke.target->removeDebuff(fire);
    stroke.target->updateHP(stroke.effect["flameEaten"].toInt());
}
void restoreCp(const Stroke& stroke)
{
    stroke.target->updateCP(stroke.effect["amount"].toInt());
}
// One effect becomes two buffs. The CP buff has the effect's amount in the place where the charge
// buff has its turns, so the two numbers are independent of each other.
void excite(const Stroke& stroke)
{
    stroke.source->setBattleBuff(effectEntry(BattleData::EFFECT_EXCITATION_CP, stroke.effect["amount"].toInt()));
    stroke.source->setBattleBuff(effectEntry(BattleData::EFFECT_EXCITATION_CHARGE, turnsOf(stroke)));
}
// Two buffs of equal length on the attacker. The chance of the reactive force is the amount plus
// 10, so an amount of 20 gives a chance of 30, while the restoring buff keeps the plain 20.
void guardWithSand(const Stroke& stroke)
{
    Value force = effectEntry(BattleData::EFFECT_REACTIVE_FORCE, turnsOf(stroke));
    stroke.source->setBattleBuff(force.set("chance", stroke.effect["amount"].toInt() + 10));
    stroke.source->setBattleBuff(
        effectEntry(BattleData::EFFECT_RECEIVED_DMG_RESTORE_HP, turnsOf(stroke), stroke.effect["amount"]));
}

// A row has the effect's type, its words, up to two deeds and, where needed, a condition. Numbers
// in braces stand for texts, names in braces for fields of the effect, such as flameEaten, and a
// bar separates two words. In the attacker's sections the words begin with @. A row without deeds
// changes no fighter. To add an effect that needs nothing but the two fighters and its own fields,
// add a row here; one that needs the action or a whole side belongs in specialEffects.
constexpr PlayedEffect effects[] = {
    // ---- Debuffs of the defender.
    {BattleData::EFFECT_ECSTATIC_SOUND, "{609}", debuff},
    {BattleData::EFFECT_DISMANTLE, "{817}", debuff},
    {BattleData::EFFECT_SILVER_CHAIN_BUNDLE, "{676}", debuff},
    {BattleData::EFFECT_LIGHTING_BUNDLE, "{615}", debuff},
    {BattleData::EFFECT_LIGHTING_BUNDLE_2, "{615}", debuff},
    {BattleData::EFFECT_LIGHTING_BUNDLE_3, "{615}", debuff},
    {BattleData::EFFECT_LIGHTING_BUNDLE_4, "{615}", debuff},
    {BattleData::EFFECT_DARK_CURSE, "{649}", debuff},
    {BattleData::EFFECT_INTERNAL_INJURY, "{648}", debuff},
    {BattleData::EFFECT_BLOOD_DRINKER, "{819}", debuff},
    {BattleData::EFFECT_BLOOD_DRINKER_N_RESTORE_HP, "{819}", debuff}, // it has healed before
    {BattleData::EFFECT_PETRIFICATION, "{954}", debuff},
    {BattleData::EFFECT_DARKNESS, "{1088}", debuff},
    {BattleData::EFFECT_SOUL_CHAINS_BUNDLE, "{329}", debuff},
    {BattleData::EFFECT_LIGHT_IMPLUSE, "{651}", debuff},
    {BattleData::EFFECT_THEFT_HP, "{2034}({amount}%)({turnsAfter})", debuff},
    {BattleData::EFFECT_BUFF_NEGATE, "{2035}({turnsAfter})", debuff},
    {BattleData::EFFECT_COLLIDING_WAVE, "{619}", debuff, stun},
    {BattleData::EFFECT_SLEEP, "{280}", debuff, nullptr, PlayedEffect::IfNetwork},
    {BattleData::EFFECT_PET_FREEZE, "{820}", debuff, nullptr, PlayedEffect::IfActivated},
    {BattleData::EFFECT_PET_BLEEDING, "{286}({amount}%)", debuff, nullptr, PlayedEffect::IfActivated},
    {BattleData::EFFECT_PET_FEAR_WEAKEN, "", debuff},
    {BattleData::EFFECT_RESTRICT_CHARGE, "", debuff},
    {BattleData::EFFECT_CHAOS, "", debuff},
    {BattleData::SKILL_311, "SKILL 311   open", debuff},
    {BattleData::SKILL_312, "@SKILL 312   open", debuff},
    {BattleData::SKILL_341, "{817}|{762}", debuff},
    {BattleData::SKILL_377, "{325}", debuff},

    // ---- What the defender loses.
    {BattleData::EFFECT_CLEARBUFF_REDUCE_HP_CP, "{737}", clearBuffs},
    {BattleData::EFFECT_CALM_TARGET, "{737}", clearBuffs},
    {BattleData::EFFECT_CLEARBUFF_REDUCE_HP, "{737}", clearBuffs},
    {BattleData::EFFECT_CLEARBUFF_REDUCE_CP, "{737}", clearBuffs},
    {BattleData::EFFECT_CLEAR_BUFF_NO_RANDOM, "{877}", clearBuffs},
    {BattleData::EFFECT_CLEARBUFF_DAMAGEREDUCTION, "{737}|{801}", debuff, clearBuffs},
    {BattleData::EFFECT_INTERNAL_INJURY_DARKNESS, "{877}|{799}", clearBuffs, debuff},
    {BattleData::EFFECT_BURN_HP, "", loseHp},
    {BattleData::EFFECT_BURN_CP_FIX_NUM, "{349}{damageCp}", loseCp, nullptr, PlayedEffect::IfNetwork},
    {BattleData::EFFECT_BURN_CP_HP, "", loseHp, loseCp},
    {BattleData::EFFECT_DRAIN_HP_CP_N_ADD_COOLDOWN, "", slowSkills},
    {BattleData::SKILL_253, "{1361}|{1362}", slowElement},
    {BattleData::SKILL_304, "{1359}|{1360}", slowElement},

    // ---- What the defender gains.
    {BattleData::EFFECT_WAKE_UP, "{890}", wakeUp},
    {BattleData::EFFECT_FLAME_EATER, "{482}{flameEaten}", eatFlames},
    {BattleData::EFFECT_RESTORE_CP, "{350}{amount}", restoreCp},
    {BattleData::EFFECT_BATTLE_BUNNY_FRENZY, "{1871}", buff},

    // ---- What is only said of it.
    {BattleData::EFFECT_PET_REDUCE_CHARGE, "{804}"},
    {BattleData::EFFECT_EXTRA_CP_RECOVER, "{755}"},
    {BattleData::EFFECT_PET_DODGE_BONUS, "{306}"},
    {BattleData::EFFECT_PET_DISORIENTED, "{891}"},
    {BattleData::EFFECT_REDUCE_PURIFY_CHANCE, "{1361}"},
    {BattleData::EFFECT_GUARD, "{636}"},
    {BattleData::EFFECT_ALL_CP_GUARD_RESIST, "{636}"},
    {BattleData::EFFECT_COMPLETE_GUARD, "{636}"},
    {BattleData::EFFECT_PET_ATTENTION, "{807}"},
    {BattleData::EFFECT_PET_DAMAGE_BONUS, "{330}"},
    {BattleData::EFFECT_CATALYTIC_MATTER, "{814}"},
    {BattleData::EFFECT_PET_DEBUFF_RESIST, "{822}"},
    {BattleData::EFFECT_PET_DAMAGE_REDUCTION, "{322}"},
    {BattleData::EFFECT_PET_HEAL, "{830}"},
    {BattleData::EFFECT_PET_DAMAGE_TO_CP, "{832}"},
    {BattleData::EFFECT_PET_SAVE_CP, "{805}"},
    {BattleData::EFFECT_PET_REFLECT_ATTACK, "{873}"},
    {BattleData::EFFECT_PET_LIGHTNING, "{875}"},
    {BattleData::EFFECT_PET_DRAIN_HP_KEKKAI, "{878}"},
    {BattleData::EFFECT_ALL_CP_DRAIN_HP, "{878}"},
    {BattleData::EFFECT_ATTACK_MODE, "{881}"},
    {BattleData::EFFECT_DEFENCE_MODE, "{883}"},
    {BattleData::EFFECT_PET_ENERGIZE, "{893}"},
    {BattleData::EFFECT_DAMAGE_DELAY_INJURY, "{648}"},
    {BattleData::EFFECT_PET_PERSEVERANCE_MASTER, "{1807.0}"},

    // ---- What the attacker gains.
    {BattleData::MONSTER_HP1, "@{596}", giveHp},
    {BattleData::EFFECT_HEAL_OVER_TIME, "@{596}", buffSource},
    {BattleData::EFFECT_REGENERATE_CHAKRA, "@{324}", buffSource},
    {BattleData::EFFECT_DMG_BONUS_N_REDUCTION_FIX, "@{2026}", buffSource},
    {BattleData::EFFECT_DMG_BONUS_N_REDUCTION, "@{2027}", buffSource},
    {BattleData::EFFECT_DOT_HP, "", buffSource},
    {BattleData::EFFECT_FIRE_ENERGY_EXCITATION, "@{613}", excite},
    {BattleData::EFFECT_SAND_GUARD, "@{2025}", guardWithSand},
    {BattleData::SKILL_251, "@{1366}|@{748}", clearSourceDebuffs},
    {BattleData::SKILL_268, "@{1363}|@{1366}", buffSource, clearSourceDebuffs},
    {BattleData::SKILL_268_2, "@{1363}|@{1366}", buffSource, clearSourceDebuffs},
    {BattleData::SKILL_285, "@{1366}|@{1355}", buffSource, clearSourceDebuffs},
    {BattleData::SKILL_302, "@{1366}|@{1358}", clearSourceDebuffs},
    {BattleData::SKILL_307, "@{1366}", buffSource, clearSourceDebuffs},
    {BattleData::SKILL_335, "@{1369}", buffSource},
    {BattleData::SKILL_369, "", buffSource},
    {BattleData::SKILL_501, "", buffSource},

    // ---- What is only said of it.
    {BattleData::EFFECT_AMONG_ROCKS, "@{617}"},
    {BattleData::EFFECT_AGILITY_BONUS, "@{282}"},
    {BattleData::EFFECT_DODGE_BONUS, "@{306}"},
    {BattleData::EFFECT_ALL_CP_DODGE_BONUS, "@{306}"},
    {BattleData::EFFECT_CRITICAL_CHANCE_BONUS, "@{292}"},
    {BattleData::EFFECT_CRIT_CHANCE_DMG, "@{292}|@{747}"},
    {BattleData::EFFECT_REGENERATE_HP, "@{490}"},
    {BattleData::EFFECT_MANA_SHIELD, "@{594}"},
    {BattleData::EFFECT_BERSERKER_MODE, "@{599}"},
    {BattleData::EFFECT_THUNDERSTORM_MODE, "@{601}"},
    {BattleData::EFFECT_BLOOD_FEED, "@{683}"},
    {BattleData::EFFECT_ADD_HP_CP_SP_PURIFY, "@{1366}"},
    {BattleData::EFFECT_CLEAR_DEBUFF_RST_DMG_HP, "@{1366}"},
    {BattleData::EFFECT_ACCURATE, "@{735}"},
    {BattleData::EFFECT_GATE_OPENING, "@{296}"},
    {BattleData::EFFECT_REACTIVE_FORCE, "@{533}"},
    {BattleData::EFFECT_FRENZY, "@{834}"},
    {BattleData::EFFECT_BUNNY_FRENZY, "@{834}"},
    {BattleData::EFFECT_HEAL_HP_N_DMG_BONUS, "@{2007}"},
    {BattleData::EFFECT_HEAL_HP_N_DMG_BONUS_UPGRADE, "@{2007}"},
    {BattleData::EFFECT_DEBUFF_RESIST_EX, "@{2028}"},
    {BattleData::EFFECT_ALL_BUFF, "@{2029}"},
    {BattleData::EFFECT_PROTECT_BY_DUMMY, "@{2030}"},
    {BattleData::EFFECT_PROTECT_BY_DUMMY_RECEIVED_BURN, "@{2030}"},
    {BattleData::EFFECT_PROTECT_BY_DUMMY_RECEIVED_STUN, "@{2030}"},
    {BattleData::EFFECT_ABSORB_BUFF, "@{2031}"},
    {BattleData::SKILL_310, "@SKILL 310   open"},
};

// These heal through HitPlayback before their row is played. The first three have no row at all,
// while the last one has, and so heals first and then puts its debuff on the defender.
constexpr const char* heals[] = {BattleData::EFFECT_HEAL, BattleData::EFFECT_ALL_CP_HEAL,
                                 BattleData::EFFECT_HEAL_MEMBER, BattleData::EFFECT_BLOOD_DRINKER_N_RESTORE_HP};
// Threat is told of these after their row has been played. Buffs that go through shareBuff tell it
// there instead.
constexpr const char* alarms[] = {BattleData::EFFECT_THUNDERSTORM_MODE, BattleData::SKILL_335};

bool isAmong(std::span<const char* const> effects, const QString& type)
{
    return std::ranges::any_of(effects, [&](const char* effect) { return type == effect; });
}

} // namespace hiteffects

// Effects that a row can't express, because they depend on the kind of battle, on the action's
// target or on several fighters. The types listed here have no row in the table above, so their
// words are shown by the methods themselves. The four variants of the wind peace share one method.
const HitEffects::SpecialEffect HitEffects::specialEffects[] = {
    {BattleData::EFFECT_CLEAR_BUFF, &HitEffects::clearBuff},
    {BattleData::EFFECT_PURIFY, &HitEffects::purify},
    {BattleData::EFFECT_BLOODLUST_DEDICATION, &HitEffects::dedicate},
    {BattleData::EFFECT_PET_DRAIN_HP, &HitEffects::drainHpForMaster},
    {BattleData::EFFECT_PET_DRAIN_CP, &HitEffects::drainCpForMaster},
    {BattleData::EFFECT_PROFUSION_OF_GHOSTS, &HitEffects::haunt},
    {BattleData::EFFECT_ADD_COOLDOWN, &HitEffects::addCooldown},
    {BattleData::EFFECT_ADD_ALL_COOLDOWN, &HitEffects::addAllCooldown},
    {BattleData::EFFECT_DODGE_BONUS_ALL_FRIENDLY, &HitEffects::helpFriendsDodge},
    {BattleData::EFFECT_WIND_PEACE, &HitEffects::bringPeace},
    {BattleData::EFFECT_WIND_PEACE_2, &HitEffects::bringPeace},
    {BattleData::EFFECT_WIND_PEACE_3, &HitEffects::bringPeace},
    {BattleData::EFFECT_WIND_PEACE_4, &HitEffects::bringPeace},
    {BattleData::EFFECT_INTERNAL_INJURY_CHAOS, &HitEffects::injureAndConfuse},
    {BattleData::EFFECT_CP_LOCK_AND_DEBUFF_RESIST, &HitEffects::lockCp},
    {BattleData::EFFECT_THUNDER_MODE_N_DEBUFF_RESIST, &HitEffects::enterThunderMode},
    {BattleData::EFFECT_FLAME, &HitEffects::setAflame},
};

// The order matters: restoring, refreshing, the check for resistance, healing, the table, the
// threat and last the special methods. A resisted effect still gives back its HP and CP, as that
// is done before the check, but nothing after the check is played.
void HitEffects::showEffect(const Value& action)
{
    const Value effect = action[Key::effect];
    // Both fields may be set in one effect. A missing or zero amount is passed over, so that no
    // empty restore is shown.
    for (const auto& [field, pool] : {std::pair{"restoreHp", TitleData::HP}, std::pair{"restoreCp", TitleData::CP}})
        if (const int amount = effect[field].toInt(); amount != 0)
            restore(defender, pool, amount);
    defender->updateBattleFrame();
    the<MapMenu>().updateMenu();
    the<CommandBar>().updateSPButton();
    // The display has been refreshed by now, so the early return leaves no outdated bars or
    // buttons.
    if (checkResisted(effect["resisted"], defender))
        return sayResisted(defender);

    const QString type = effect["type"].toString();
    if (hiteffects::isAmong(hiteffects::heals, type))
        the<HitPlayback>().healTarget(); // after which another may be the defender
    // The stroke is put together here and not earlier, so that it takes up the defender that
    // healTarget may have set.
    play(hiteffects::effects, {defender, attacker, effect});
    if (hiteffects::isAmong(hiteffects::alarms, type))
        the<Threat>().setbuffThreat(effect);
    // Runs after the table and compares with each entry. For a type without an entry nothing more
    // happens.
    for (const SpecialEffect& special : specialEffects)
        if (type == special.effect)
            (this->*special.play)(effect, action);
}

// ---- The defender's effects

void HitEffects::clearBuff(const Value& effect, const Value&)
{
    // The action can carry the effect although it did not come off; then neither a word nor a
    // change follows.
    if (!effect["activated"].toBool())
        return;
    showWord(defender, text(877));
    defender->clearBuff(); // in a local battle, too
}

void HitEffects::purify(const Value& effect, const Value&)
{
    if (!effect["activated"].toBool())
        return;
    showWord(defender, text(356));
    // Read before the debuffs are cleared below, since afterwards its turns would be gone. With 2
    // turns left, the word is followed by "(2)".
    if (const Value lasting = defender->getBattleDebuff()[BattleData::SKILL_253]; CharacterBase::isActive(lasting))
        showWord(defender, text(1361) + '(' + lasting["duration"].toString() + ')');
    // In a network battle the debuffs are cleared here, and the gear is not asked. In a local one
    // this method clears nothing itself and just lets weapon and back item respond to the
    // purifying.
    if (battle.isNetwork())
        return defender->clearAllDebuff();
    the<PlaybackServices>().checkWeaponPurifyRestore(defender);
    the<PlaybackServices>().checBackItemPurifyRestore(defender);
}

// Like purify, but without a check for activation, and in a local battle the weapon alone is
// asked, not the back item.
void HitEffects::dedicate(const Value&, const Value&)
{
    showWord(defender, text(356));
    if (battle.isNetwork())
        defender->clearAllDebuff();
    else
        the<PlaybackServices>().checkWeaponPurifyRestore(defender);
}

// ---- Pools and cooldowns

void HitEffects::drainForMaster(const QString& pool, const Value& amount)
{
    // Chooses the words: a pool other than HP is spoken of as CP.
    const bool isHp = pool == TitleData::HP;
    // The word shows the amount without a sign; whether it is lost or gained is told by the word
    // and by the sign of the change. The pool itself moves just in a network battle.
    const auto drain = [&](const FighterPtr& fighter, int word, qint64 change) {
        showWord(fighter, text(word) + amount.toString());
        if (battle.isNetwork())
            changePool(fighter, pool, change);
    };
    // Widened before it is negated, so that even the lowest int has a positive counterpart. An
    // amount of 120 takes 120 from the defender and gives 120 to the pet's master.
    drain(defender, isHp ? 482 : 349, -qint64(amount.toInt()));
    // The gain goes to the master, not to the pet. If the attacker is no pet, or its master isn't
    // found, the defender loses the amount and nobody gains it.
    if (const auto pet = std::dynamic_pointer_cast<Pet>(attacker))
        if (const FighterPtr master = battle.getPetMasterById(pet->getPetId()))
            drain(master, isHp ? 483 : 350, amount.toInt());
}

void HitEffects::haunt(const Value& effect, const Value&)
{
    // A percentage of the full pool, not of what is left in it. With a maximum of 250 and an
    // amount of 15, this is 37.5, rounded up to 38. The same number is shown and taken.
    const qint64 cp = roundHalfUp(defender->maxCP() * effect["amount"].toNumber() / 100);
    showWord(defender, text(744));
    showWord(defender, text(349) + QString::number(cp));
    // Both words are shown in a local battle too; the loss of CP and the longer cooldowns are left
    // out there.
    if (!battle.isNetwork())
        return;
    changePool(defender, "cp", -cp);
    defender->addAllSkillCooldown(effect["duration"].toInt());
}

void HitEffects::addCooldown(const Value& effect, const Value& action)
{
    showWord(defender, text(744));
    if (battle.isNetwork())
        addSkillCoolDown(effect, action);
}

void HitEffects::addAllCooldown(const Value& effect, const Value&)
{
    const int turns = effect["amount"].toInt();
    // The number shown is one less than the turns that are set: an amount of 3 reads "+ 2", but 3
    // is added. It is widened first so that the subtraction can't overflow.
    showWord(defender, title(TitleData::COOLDOWN) + " + " + QString::number(qint64(turns) - 1)); // after this one
    if (battle.isNetwork())
        defender->addAllSkillCooldown(turns);
}

// ---- Effects that may reach a whole side

std::vector<FighterPtr> HitEffects::reached(const FighterPtr& fighter, bool wholeSide) const
{
    // A single fighter is returned as it is, even if dead. The check for life applies to a whole
    // side.
    if (!wholeSide)
        return {fighter};
    // A list of its own in the order of characterArr. The given fighter is part of it if it lives,
    // and the list is empty if nobody on that side does.
    std::vector<FighterPtr> living;
    std::ranges::copy_if(battle.characterArr, std::back_inserter(living),
                         [&](const FighterPtr& one) { return !one->isDead && one->side == fighter->side; });
    return living;
}

// The attacker's own share comes with its action. Of the player's friends, it may be one itself, and then hears it
// twice.
void HitEffects::shareBuff(const Value& effect, int word, bool twiceOnMembers)
{
    showWord(attacker, text(word));
    // Decides which list is searched: the party for a friendly attacker, the enemies for another
    // one.
    const bool isFriendly = attacker->side == BattleData::SIDE_FRIENDLY;
    std::vector<FighterPtr> friends;
    // The player is added apart from the party list, and without a check for life. As the attacker
    // it is left out here, having had its word above.
    if (const FighterPtr self = player(); isFriendly && self && self != attacker)
        friends.push_back(self);
    // On the friendly side, an attacker in the party is added again just with twiceOnMembers. Say
    // A and B are in the party and A attacks: bringPeace reaches both, helpFriendsDodge just B. On
    // the enemy side, a living attacker in the list is included either way.
    for (const FighterPtr& one : isFriendly ? battle.partyArr : battle.enemyArr)
        if (!one->isDead && (one != attacker || twiceOnMembers || !isFriendly))
            friends.push_back(one);
    for (const FighterPtr& one : friends) {
        showWord(one, text(word));
        // The word appears in both kinds of battle, the buff is set here in a network battle
        // alone.
        if (battle.isNetwork())
            one->setBattleBuff(effect);
    }
    // Told once for the whole group, after the buffs are set, and in a local battle as well.
    the<Threat>().setbuffThreat(effect);
}

void HitEffects::injureAndConfuse(const Value& effect, const Value& action)
{
    if (!battle.isNetwork())
        return;
    // The target "friendly" widens the effect to the living of the defender's side; with another
    // target it stays with the defender.
    for (const FighterPtr& one : reached(defender, action[Key::target] == "friendly")) {
        // Chaos lasts a fixed 3 turns, whatever the effect says; its duration and amount belong to
        // the injury. No word is shown.
        one->setBattleDebuff(effectEntry(BattleData::EFFECT_CHAOS, 3));
        one->setBattleDebuff(
            effectEntry(BattleData::EFFECT_INTERNAL_INJURY, effect["duration"].toInt(), effect["amount"]));
    }
}

void HitEffects::lockCp(const Value& effect, const Value& action)
{
    if (!battle.isNetwork())
        return;
    const int turns = effect["duration"].toInt();
    // Concerns the attacker's side, not the defender's: with the target "allEnemy", the living
    // fighters on the side of the attacker are reached, otherwise the attacker alone.
    for (const FighterPtr& one : reached(attacker, action[Key::target] == "allEnemy")) {
        showWord(one, text(2013));
        one->setBattleBuff(effectEntry(BattleData::EFFECT_CP_LOCK, turns));
        // Here the effect's amount stands where the other two entries have their turns. The
        // restriction comes before the resistance, because setBattleDebuff can refuse a debuff,
        // and the resistance set below can then not be the reason.
        one->setBattleDebuff(effectEntry(BattleData::EFFECT_RESTRICT_CHARGE, effect["amount"].toInt()));
        one->setBattleBuff(effectEntry(BattleData::EFFECT_PET_DEBUFF_RESIST, turns, 100));
    }
}

void HitEffects::enterThunderMode(const Value& effect, const Value&)
{
    const int turns = effect["duration"].toInt();
    showWord(attacker, text(601));
    // There is no check for a network battle in this method, so both buffs are set in either kind.
    // They share their turns; the resistance has a fixed 100, and the mode takes the effect's
    // amount.
    attacker->setBattleBuff(effectEntry(BattleData::EFFECT_PET_DEBUFF_RESIST, turns, 100)); // in a local battle, too
    attacker->setBattleBuff(effectEntry(BattleData::EFFECT_THUNDERSTORM_MODE, turns, effect["amount"]));
}

void HitEffects::setAflame(const Value& effect, const Value& action)
{
    // Any other target does nothing here. Otherwise the effect itself, with its own fields, is set
    // as the debuff on the living fighters of the defender's side, without a word.
    if (battle.isNetwork() && action[Key::target] == "allEnemy")
        for (const FighterPtr& one : reached(defender, true))
            one->setBattleDebuff(effect);
}

} // namespace legacy
