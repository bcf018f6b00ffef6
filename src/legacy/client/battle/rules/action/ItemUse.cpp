/*
 * Applies the item named in an action to the attacker who uses it. A table tells for each item
 * effect which pools it fills, which buffs and debuffs it brings and whether a special method
 * runs. The amounts pass through a fixed chain: open reckons them, addByGear and addByTalents
 * raise them, and restore pays them out and records them in the action. Buffs and debuffs go into
 * the action's lists instead, while clearing debuffs and marking the battle as spied or sealed
 * happen at once.
 */
#include "legacy/client/battle/rules/action/ItemUse.h"

#include "legacy/client/battle/Battle.h"
#include "legacy/client/battle/rules/BattleAction.h"
#include "legacy/client/battle/rules/EffectRules.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/EnemyAttributeData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/shell/State.h"
#include "platform/data/Numbers.h"

#include <cmath>

namespace legacy {

enum class ItemUse::Gives { Nothing, Amount, Share, Much }; // an item's amount, in points or in percent, or 800

// The effects last as long as the item says, and are as strong.
struct ItemUse::Kind {
    // Matched against the effect field of the item's record, not against its id. The table names
    // its fields, which C++ allows just in the order of declaration, so new fields have to respect
    // that order.
    const char* item;
    Gives hp = Gives::Nothing, cp = Gives::Nothing, petCp = Gives::Nothing;
    const char *buff = nullptr, *secondBuff = nullptr, *debuff = nullptr;
    // Runs in addition to the rest of the row, as for the spying item, which restores CP too.
    void (ItemUse::*act)(Value action, const Value& item) = nullptr;
};

void ItemUse::use(Value action)
{
    // A field that a row leaves out keeps its default and gives nothing. Most items thus need no
    // code, just a row.
    static constexpr Kind kinds[] = {
        {.item = BattleData::ITEM_RESTORE_HP, .hp = Gives::Amount},
        {.item = BattleData::ITEM_RESTORE_CP, .cp = Gives::Amount},
        {.item = BattleData::ITEM_SPECIAL_RUNE_SCROLL, .hp = Gives::Much, .cp = Gives::Much},
        {.item = BattleData::ITEM_PERCENT_HP, .hp = Gives::Share},
        {.item = BattleData::ITEM_PERCENT_CP, .cp = Gives::Share},
        {.item = BattleData::ITEM_PERCENT_HPCP, .hp = Gives::Share, .cp = Gives::Share},
        {.item = BattleData::ITEM_RESTORE_PET_CP_PRESENT, .petCp = Gives::Share},
        {.item = BattleData::ITEM_EFFECT_SPY_CP, .cp = Gives::Share, .act = &ItemUse::spy},
        {.item = BattleData::ITEM_EFFECT_SEAL_GAN, .act = &ItemUse::seal},

        {.item = BattleData::EFFECT_DODGE_BONUS, .buff = BattleData::EFFECT_DODGE_BONUS},
        {.item = BattleData::EFFECT_DAMAGE_BONUS, .buff = BattleData::EFFECT_DAMAGE_BONUS},
        {.item = BattleData::EFFECT_DAMAGE_REDUCTION, .buff = BattleData::EFFECT_DAMAGE_REDUCTION},
        {.item = BattleData::EFFECT_CRITICAL_CHANCE_BONUS, .buff = BattleData::EFFECT_CRITICAL_CHANCE_BONUS},
        {.item = BattleData::EFFECT_REGENERATE_HP, .buff = BattleData::EFFECT_REGENERATE_HP},
        {.item = BattleData::EFFECT_ADD_PURIFY_CHANCE, .buff = BattleData::EFFECT_ADD_PURIFY_CHANCE},
        {.item = BattleData::EFFECT_ACCURATE, .buff = BattleData::EFFECT_ACCURATE},
        {.item = BattleData::ITEM_DAMAGE_BONUS_N_REDUCTION,
         .buff = BattleData::EFFECT_DAMAGE_BONUS,
         .secondBuff = BattleData::EFFECT_DAMAGE_REDUCTION},
        {.item = BattleData::ITEM_DODGE_BONUS_N_CRITICAL_CHANCE,
         .buff = BattleData::EFFECT_DODGE_BONUS,
         .secondBuff = BattleData::EFFECT_ADD_CRITICAL_CHANCE},
        {.item = BattleData::ITEM_DODGE_BONUS_N_PURIFY_CHANCE,
         .buff = BattleData::EFFECT_DODGE_BONUS,
         .secondBuff = BattleData::EFFECT_ADD_PURIFY_CHANCE},
        {.item = BattleData::ITEM_CRITICAL_CHANCE_N_PURIFY_CHANCE,
         .buff = BattleData::EFFECT_ADD_CRITICAL_CHANCE,
         .secondBuff = BattleData::EFFECT_ADD_PURIFY_CHANCE},
        {.item = BattleData::ITEM_DAMAGE_BONUS_N_ACCURATE,
         .buff = BattleData::EFFECT_DAMAGE_BONUS,
         .secondBuff = BattleData::EFFECT_ACCURATE},
        {.item = BattleData::ITEM_STRENGTHEN_N_BLEEDING,
         .buff = BattleData::EFFECT_DAMAGE_BONUS,
         .debuff = BattleData::EFFECT_BLEEDING},
        {.item = BattleData::ITEM_BOTH_DAMAGE_REDUCTION,
         .buff = BattleData::EFFECT_DAMAGE_REDUCTION,
         .debuff = BattleData::EFFECT_PET_WEAKEN},
        {.item = BattleData::ITEM_CLEARDEBUFF_RESIST, .act = &ItemUse::clearAndProtect},
    };
    const Value item = the<GameTables>().ITEM_DATA[action[Key::item].toString()];
    // An item whose effect fits no row changes nothing and adds nothing to the action.
    for (const Kind& kind : kinds)
        if (item["effect"].toString() == kind.item) {
            Restored restored = open(action, kind, item);
            addByGear(restored);
            addByTalents(restored);
            // This buff forfeits the HP, whatever gear and talents added to it; CP and the pet's
            // CP still come through. Commands::isBarred stops skills under the same buff.
            if (attacker->isBattleBuffActive(BloodlineData::EFFECT_SKIP_DEAD_CLEAR_DEBUFF))
                restored.hp = 0;
            restore(action, restored);
        }
}

ItemUse::Restored ItemUse::open(Value action, const Kind& kind, const Value& item)
{
    const int duration = item["duration"].toInt();
    const Value amount = item["amount"];
    // Both buffs share the item's one duration and amount, and so does the debuff below. A missing
    // name is a null pointer and is skipped.
    for (const char* buff : {kind.buff, kind.secondBuff})
        if (buff)
            appendTo(action, Key::attackerBuff, effectEntry(buff, duration, amount));
    if (kind.debuff)
        appendTo(action, Key::attackerDebuff, effectEntry(kind.debuff, duration, amount));

    // The special method gets the action with the buffs already listed, and runs before any points
    // are restored.
    if (kind.act)
        (this->*kind.act)(action, item);

    // The pet's share is taken from this fixed number and not from the pet's own maximum: an
    // amount of 25 gives 250 for any pet.
    constexpr int petCpByShare = 1000;
    return {portionOf(kind.hp, attacker->maxHP(), amount.toNumber()),
            portionOf(kind.cp, attacker->maxCP(), amount.toNumber()),
            portionOf(kind.petCp, petCpByShare, amount.toNumber())};
}

int ItemUse::portionOf(Gives gives, double maximum, double amount)
{
    // The maximum counts for Share alone: 20 percent of 1500 is 300. Amount reads the same number
    // as points, and Much ignores both arguments.
    switch (gives) {
    case Gives::Nothing: return 0;
    case Gives::Amount: return cutShareOf(amount, 100);
    case Gives::Share: return shareOf(maximum, amount);
    case Gives::Much: return 800;
    }
    return 0;
}

void ItemUse::clearAndProtect(Value action, const Value& item)
{
    // The protection waits in the action's list, at full strength whatever the item's amount is,
    // while the debuffs are cleared at once.
    appendTo(action, Key::attackerBuff,
             effectEntry(BattleData::EFFECT_PET_DEBUFF_RESIST, item["duration"].toInt(), 100));
    attacker->clearAllDebuff();
}

void ItemUse::spy(Value /*action*/, const Value& /*item*/)
{
    // The CP that this item gives isn't handled here; it comes from the cp entry in its row.
    the<Battle>().spy_enemy = true;
}

// A boss can be sealed while its HP, in percent, is between two bounds. A part of a percent never speaks against it.
void ItemUse::seal(Value action, const Value& /*item*/)
{
    // Stays missing if no rule is about sealing. The method then leaves before it marks the
    // battle, as if the item had not been tried.
    Value bounds; // the last ones hold
    for (const Value& rule : the<GameTables>().battleRuleArr)
        if (rule["attribute"].toString() == EnemyAttributeData::SEAL_GAN)
            bounds = rule;
    if (bounds.isMissing())
        return;
    Battle& battle = the<Battle>();
    // Multiplying by a floating-point 100 first keeps the fraction, which the rounding below
    // depends on.
    const double percent = defender->hp() * 100.0 / defender->maxHP();
    // Set even if the attempt fails, so that a failed seal can be told from none; seal_enemy holds
    // the outcome.
    battle.use_seal_enemy = true;
    // Rounded in the boss's disfavour at both ends: 30.4 percent counts as 31 against a lower
    // bound of 31 and as 30 against an upper bound of 30, so it meets either.
    battle.seal_enemy = std::ceil(percent) >= bounds["amount_over"].toNumber() &&
                        std::floor(percent) <= bounds["amount_less"].toNumber();
    if (!battle.seal_enemy)
        return;
    // The full maximum, so it covers whatever HP the boss has left.
    action.set(Key::dmg, defender->maxHP());
    // Notes the HP at the moment of sealing, before that damage is taken off.
    if (the<BattleFlags>().battleModeSpecial)
        battle.specialHpData.set("finalHP", defender->hp());
}

// ---- Some get more out of it.

void ItemUse::addByGear(Restored& restored) const
{
    // The names are bound by position, as are the values that open returns, so the fields of
    // Restored must keep the order of HP, CP and pet CP.
    auto& [hp, cp, petCp] = restored;
    for (const Value* gear : {&attackerBackItem, &attackerAccessory})
        for (const Value& effect : (*gear)["effect"]) {
            const QString type = effect["type"].toString();
            const double amount = effect["amount"].toNumber();
            // The test for HP matters most for the flat bonus below: without it an item that
            // restores just CP would heal as well. CP needs no test, as a percentage of 0 stays 0.
            if (type == BattleData::EFFECT_ITEM_RESTORE_BONUS_PRESENT && hp > 0)
                hp = shareOf(hp, 100 + amount);
            else if (type == BattleData::EFFECT_ITEM_RESTORE_BONUS && hp > 0)
                hp = wrapToInt32(hp + amount);
            else if (type == BattleData::EFFECT_ITEM_RESTORE_CP_BONUS_PRESENT)
                cp = shareOf(cp, 100 + amount);
        }
}

void ItemUse::addByTalents(Restored& restored) const
{
    // Works on the total that the gear has already raised: 250 HP with a talent of 20 percent
    // becomes 300. A second such talent would start from 300.
    for (const Value& effect : talentEffects(*attacker))
        if (effect["type"].toString() == BloodlineData::EFFECT_BL_SKILL_ITEM_ADD_HP_PER && restored.hp > 0)
            restored.hp = wrapToInt32(restored.hp + double(shareOf(restored.hp, effect["amount"].toNumber())));
}

void ItemUse::restore(Value action, const Restored& restored)
{
    const auto& [hp, cp, petCp] = restored;
    if (hp > 0)
        action.set(Key::restoreHp, the<EffectRules>().updateHP(attacker, hp));
    if (cp > 0) {
        attacker->updateCP(cp);
        action.set(Key::restoreCp, cp);
    }
    // A fighter of another class gives null here and so has no pet. The pet must also have a pool
    // to fill, or nothing is recorded.
    const auto character = std::dynamic_pointer_cast<Character>(attacker);
    const PetPtr pet = character ? character->pet() : nullptr;
    if (pet && pet->petMaxEp() > 0 && petCp > 0) {
        pet->updatePetCP(petCp);
        action.set(Key::restorePetCp, petCp);
    }
}

} // namespace legacy
