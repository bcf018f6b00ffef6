/*
 * Holds the methods of HitPlayback that show what an action does apart from its damage, one for
 * each kind: weapon and back item, charging, class skills, items, special moves of pets and
 * enemies, talents and sage skills. They take the action's fields and the game tables, show words
 * over the fighters, and in part change pools, buffs and cooldowns. Some changes are held back in
 * a local battle, others are made in both, so the check for a network battle must not be moved or
 * added without care.
 */
#include "legacy/client/base/SkillLevel.h"
#include "legacy/client/battle/DamagePlayback.h"
#include "legacy/client/battle/EffectDisplay.h"
#include "legacy/client/battle/HitPlayback.h"
#include "legacy/client/battle/PlaybackServices.h"
#include "legacy/client/battle/Threat.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/SkillData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/shell/State.h"
#include "legacy/utils/NumberUtil.h"

namespace legacy {

// What each kind of action shows when it strikes, before its damage.

// ---- Gear

void HitPlayback::showWeapon(Value action)
{
    // Said of the defender when a weapon's effect has come. One blow brings one of them.
    constexpr std::pair<const char*, int> activated[] = {{BattleData::EFFECT_INSTANT_KILL_BELOW_HP, 887},
                                                         {BattleData::EFFECT_DEFENDER_PETRIFICATION, 954},
                                                         {BattleData::EFFECT_DEFENDER_CLEAR_BUFF, 877},
                                                         {BattleData::EFFECT_DEFENDER_FREEZE, 820}};
    // Says the word if the flag is set and then clears it, so that the next effect of the same
    // gear finds it false. If a weapon has petrification and then freeze, just 954 is said.
    const auto showOnce = [&](const char* flag, int word) {
        if (!action[flag].toBool())
            return;
        showWord(defender, text(word));
        action.set(flag, false);
    };
    const QString weapon = attacker->getWeapon();
    const bool hits = isHit(action, defender);
    // The table tells which effects the weapon can have, the action's flag whether one came. The
    // instant kill is announced for one weapon alone.
    for (const Value& effect : the<GameTables>().WEAPON_DATA[weapon]["effect"]) {
        const QString type = effect["type"].toString();
        for (const auto& [one, word] : activated)
            if (type == one && (type != BattleData::EFFECT_INSTANT_KILL_BELOW_HP || weapon == "wpn332"))
                showOnce(Key::weapon_activated, word);
        // Depends neither on the flag nor on a hit, unlike the cooldown effects below, which need
        // a hit.
        if (type == BattleData::EFFECT_DEFENDER_POISON)
            showWord(defender, text(321));
        if (hits && type == DamagePlayback::reducesAllCooldowns)
            showWord(attacker, text(1609));
        if (hits && type == BattleData::EFFECT_ATTACKER_REDUCE_COOLDOWN) {
            showWord(attacker, text(1609));
            if (battle.isNetwork())
                attacker->reduceSkillCooldown(effect["amount"].toInt(), BattleData::REDUCETYPE_SKILL,
                                              SkillData::TYPE_GENJUTSU);
            showWord(attacker, text(1609));
        }
    }
    // The back item has its own flag, so its word can still come after the weapon's.
    for (const Value& effect : the<GameTables>().BACK_ITEM_DATA[attacker->getBackItem()]["effect"])
        if (effect["type"] == BattleData::EFFECT_DEFENDER_STUN)
            showOnce(Key::backitem_activated, 331);
}

// ---- Charging and class skills

void HitPlayback::showCharge(Value action)
{
    if (attacker->isBattleBuffActive(BattleData::EFFECT_EXTRA_CP_RECOVER))
        showWord(attacker, text(755));
    if (const int hp = action[Key::restoreHp].toInt(); hp != 0)
        restore(attacker, "hp", hp, Timeline::HEAL);
    // HP is restored above in either kind of battle, but CP just in a network one. The frame is
    // refreshed after both.
    if (battle.isNetwork())
        attacker->updateCP(action[Key::cpRestore].toInt());
    attacker->updateBattleFrame();
    the<Threat>().setchargeThreat();
}

void HitPlayback::showClassSkill(Value action)
{
    const Value effect = action[Key::effect];
    if (effect["type"] == BattleData::SKILL_2000)
        healTarget();
    static constexpr PlayedEffect skills[] = {{BattleData::SKILL_2001, "{1366}", deeds::clearDebuffs},
                                              {BattleData::SKILL_2003, "", deeds::debuff}};
    // The attacker stands in the target's place, the reverse of showEffect, so these deeds fall on
    // the one who uses the skill.
    play(skills, {attacker, defender, effect});
}

// ---- Items

void HitPlayback::showItem(Value action)
{
    // A row names the words and which pools are refilled. The amounts aren't in it; they come from
    // the action.
    struct Item {
        const char* effect;
        const char* words;
        bool restoresHp = false, restoresCp = false;
    };
    static constexpr Item items[] = {
        {BattleData::ITEM_RESTORE_HP, "", true},
        {BattleData::ITEM_PERCENT_HP, "", true},
        {BattleData::ITEM_RESTORE_CP, "", false, true},
        {BattleData::ITEM_PERCENT_CP, "", false, true},
        {BattleData::ITEM_PERCENT_HPCP, "", true, true},
        {BattleData::ITEM_SPECIAL_RUNE_SCROLL, "", true, true},
        {BattleData::ITEM_EFFECT_SPY_CP, "{1725.1}", false, true},
        {BattleData::ITEM_EFFECT_SEAL_GAN, "{1725.0}"},
        {BattleData::EFFECT_DAMAGE_BONUS, "{330}"},
        {BattleData::EFFECT_DAMAGE_REDUCTION, "{322}"},
        {BattleData::ITEM_DAMAGE_BONUS_N_REDUCTION, "{330}|{322}"},
        {BattleData::EFFECT_DODGE_BONUS, "{306}"},
        {BattleData::EFFECT_CRITICAL_CHANCE_BONUS, "{292}"},
        {BattleData::ITEM_DODGE_BONUS_N_CRITICAL_CHANCE, "{306}|{292}"},
        {BattleData::ITEM_DODGE_BONUS_N_PURIFY_CHANCE, "{306}|{1688}"},
        {BattleData::ITEM_CRITICAL_CHANCE_N_PURIFY_CHANCE, "{292}|{1688}"},
        {BattleData::ITEM_DAMAGE_BONUS_N_ACCURATE, "{735}|{745}"},
        {BattleData::EFFECT_REGENERATE_HP, "{490}"},
        {BattleData::EFFECT_ADD_PURIFY_CHANCE, "{1688}"},
        {BattleData::EFFECT_ACCURATE, "{735}"},
        {BattleData::ITEM_CLEARDEBUFF_RESIST, "{737}"},
        {BattleData::ITEM_STRENGTHEN_N_BLEEDING, "{330}|{286}"},
        {BattleData::ITEM_BOTH_DAMAGE_REDUCTION, "{322}|{801}"},
    };
    // The action carries the item's id, and its effect is looked up in the table. An item whose
    // effect has no row and no case below shows nothing.
    const QString type = the<GameTables>().ITEM_DATA[action[Key::item].toString()]["effect"].toString();
    for (const Item& item : items) {
        if (type != item.effect)
            continue;
        // The user is both target and source, and the effect is left empty, so the words can't
        // refer to its fields.
        say(item.words, {attacker, attacker, {}});
        if (item.restoresHp)
            restore(attacker, "hp", action[Key::restoreHp].toInt(), Timeline::HEAL);
        if (item.restoresCp)
            restore(attacker, "cp", action[Key::restoreCp].toInt());
        if (item.restoresHp || item.restoresCp)
            attacker->updateBattleFrame();
    }
    // Has no row above, because its word is shown in a network battle alone.
    if (type == BattleData::EFFECT_DMG_BONUS_N_BLEEDING && battle.isNetwork())
        showWord(attacker, text(330));
    if (type == BattleData::ITEM_CLEARDEBUFF_RESIST)
        attacker->clearAllDebuff(); // in a local battle, too
    if (type == BattleData::ITEM_RESTORE_PET_CP_PRESENT)
        showPetCp(action[Key::restorePetCp].toInt());
}

void HitPlayback::showPetCp(int amount)
{
    const auto master = std::dynamic_pointer_cast<Character>(attacker);
    // An attacker that isn't a Character, or has no pet, ends this without a word.
    const PetPtr pet = master ? master->pet() : nullptr;
    if (!pet)
        return;
    // The pet's CP changes just in a network battle and if it has a pool at all. The word over the
    // master appears regardless.
    if (battle.isNetwork() && pet->petMaxEp() > 0)
        pet->updatePetCP(amount);
    pet->updateBattleFrame();
    showWord(attacker, QString("+%1 Pet CP").arg(amount));
}

// ---- The special moves of pets and enemies

void HitPlayback::showSpecialMove(Value action)
{
    const Value effect = action[Key::effect], choice = effect["EffectArray"];
    const bool onDefender = effect["type"] == BattleData::EFFECT_PET_RANDOM_EFFECT_ON_DEFENDER;
    if (choice.isEmpty() || (!onDefender && effect["type"] != BattleData::EFFECT_PET_RANDOM_EFFECT_ON_MASTER))
        return;
    const double roll = NumberUtil::getRandom();
    // Each chance is the lower bound of a range, and the last one not above the roll wins, so the
    // entries have to be in rising order. With 0, 0.4 and 0.7, a roll of 0.5 takes the second. If
    // none fits, the first one stays.
    Value chosen = choice[0];
    for (const Value& one : choice)
        if (one["chance"].toNumber() <= roll)
            chosen = one;
    // A dodge saves the defender from a strike but does not keep help from the master. A missing
    // dodge counts as a hit.
    if (!onDefender)
        helpMaster(chosen);
    else if (const Value dodge = action[Key::dodge]; dodge.isNone() || isFalse(dodge))
        strikeDefender(chosen);
}

// These count in a local battle, too: the rules leave them to the roll.
void HitPlayback::strikeDefender(const Value& effect)
{
    const QString word = the<PlaybackServices>().GetOverHeadString(effect);
    if (!effect["isDebuff"].toBool()) {
        defender->setBattleBuff(effect);
        return showWord(defender, word);
    }
    // A refused debuff ends here, so that neither its word nor the stun of a colliding wave
    // follows.
    if (!defender->setBattleDebuff(effect))
        return sayResisted(defender);
    showWord(defender, word);
    if (effect["type"] == BattleData::EFFECT_COLLIDING_WAVE)
        defender->setBattleDebuff(effectEntry(BattleData::EFFECT_STUN, effect["duration"].toInt()));
}

// The defender is the pet's master.
void HitPlayback::helpMaster(const Value& effect)
{
    const QString word = the<PlaybackServices>().GetOverHeadString(effect);
    // The healing shows itself, so the word fetched above isn't used for it.
    if (effect["type"] == BattleData::EFFECT_HEAL)
        return healTarget();
    if (effect["type"] == BattleData::EFFECT_RESTORE_CP) {
        showWord(defender, word + effect["amount"].toString());
        defender->updateCP(effect["amount"].toInt());
    } else if (effect["type"] == BattleData::EFFECT_COOLDOWN_REDUCTION) {
        showWord(defender, word);
        // Goes through the skills in the character's data and touches those still cooling down.
        // The result stops at 0: with an amount of 2, a cooldown of 5 becomes 3 and one of 1
        // becomes 0. Effects of other types do nothing here.
        for (const Value& skill : defender->getData(DBCharacterData::SKILLS))
            if (const QString id = skill.toString(); defender->isBattleSkillCooldown(id))
                defender->setBattleSkillCooldown(
                    id, std::max(0.0, defender->getBattleSkillCooldown(id) - double(effect["amount"].toInt())));
    }
}

// ---- Talents and sage skills

void HitPlayback::showTalent(Value action)
{
    // talentEffects runs once, before the first effect is shown, and may clear the dodge in the
    // action by then.
    for (const Value& effect : talentEffects(action))
        the<EffectDisplay>().showBloodlineEffect(effect, action[Key::BLSKILLID].toString(), action);
}

void HitPlayback::showSageSkill(Value action)
{
    for (const Value& effect : talentEffects(action))
        the<EffectDisplay>().showSenjutsuEffect(effect, action[Key::SENSKILLID].toString(), action);
}

// Nobody dodges what only concerns the attacker's own side.
std::vector<Value> HitPlayback::talentEffects(Value action) const
{
    // An action without a level gives no effects and keeps its dodge as it was.
    const Value level = action[Key::effect];
    if (level.isNone())
        return {};
    std::vector<Value> effects;
    bool isAmongFriends = true;
    for (int slot = 1; slot <= SkillLevel::slots; ++slot) {
        Value effect = SkillLevel::effect(level, slot);
        if (effect["type"].toString().isEmpty())
            continue;
        // The results of the hit are stored in the level under the slot's number; they are copied
        // into the effect so that it can be shown on its own. A missing resisted counts as false.
        effect.set("hit", level[QString("effect_hit_%1").arg(slot)]);
        effect.set("resisted", level[QString("effect_resisted_%1").arg(slot)].orElse(false));
        effects.push_back(effect);
        constexpr int friends[] = {BloodlineData::TARGET_SELF, BloodlineData::TARGET_ARRACKER_DEBUFF,
                                   BloodlineData::TARGET_MAIN_CHARACTER_BUFF, 6};
        // One effect with another target is enough to make this false for good. Targets of self
        // and 6 clear the dodge below; adding an effect on an opponent keeps it. If the slots are
        // all empty, it stays true, and the dodge is cleared as well.
        isAmongFriends &= std::ranges::count(friends, effect["target"].toInt()) > 0;
    }
    if (isAmongFriends)
        action.set(Key::dodge, false);
    return effects;
}

} // namespace legacy
