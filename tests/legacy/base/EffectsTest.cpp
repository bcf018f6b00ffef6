/*
 * Checks the effects a fighter carries: how buffs and debuffs are stored, resisted, cleared and
 * used up, and how learned talents turn into buffs or into a list of usable skills. Effects are
 * kept by their type, one record for buffs and one for debuffs, so a second effect of a type takes
 * the place of the first. Several tests compare the active keys in order, which makes the order of
 * setting matter. Chances are decided by a Dice given its rolls beforehand.
 */
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/shell/State.h"
#include "legacy/support/Dice.h"
#include "legacy/support/FighterTest.h"

namespace {

using namespace legacy;
using Key = DBCharacterData;

struct LegacyEffects : FighterTest {
    // The three common fields go in front of any further ones, so a caller needs to name only what
    // is special about its effect.
    static Value effect(const QString& type, int duration, double amount = 0, std::vector<Value::Field> more = {})
    {
        more.insert(more.begin(), {{"type", type}, {"duration", duration}, {"amount", amount}});
        return Value::recordOf(more);
    }
    // Leaves out entries that are still in the record but no longer active, and keeps the record's
    // order.
    static QStringList active(const Value& effects)
    {
        QStringList keys;
        for (const auto& [key, entry] : effects.fields())
            if (CharacterBase::isActive(entry))
                keys << key;
        return keys;
    }
};

TEST_F(LegacyEffects, AreKeptInAFormOfTheirOwnAndReplaceEachOther)
{
    const auto fighter = this->fighter();
    const Value guard = Value::record({{"type", "guard"},
                                       {"duration", "3"},
                                       {"amount", "20"},
                                       {"chance", 50},
                                       {"chancetohit", 70.9},
                                       {"requirement", "fire"},
                                       {"unheard of", 1}});
    // Numbers sent as text become numbers and 70.9 loses its fraction. A debuff drops the chance,
    // which a buff keeps, and the unknown field goes as well.
    const Value kept = Value::record(
        {{"type", "guard"}, {"duration", 3}, {"amount", 20}, {"requirement", "fire"}, {"chancetohit", 70}});
    EXPECT_TRUE(fighter->setBattleDebuff(guard));
    EXPECT_EQ(fighter->getBattleDebuff()["guard"], kept);
    fighter->setBattleBuff(guard);
    EXPECT_EQ(fighter->getBattleBuff()["guard"]["chance"], 50);
    // The newer effect wins even though it is shorter, 1 turn against 3.
    fighter->setBattleBuff(effect("guard", 1));
    EXPECT_EQ(fighter->getBattleBuff()["guard"]["duration"], 1);
}

TEST_F(LegacyEffects, APetShieldsFromDebuffsInALocalBattle)
{
    const auto fighter = this->fighter();
    fighter->setBattleBuff(effect(BattleData::EFFECT_PET_DEBUFF_RESIST, 3, 40));
    // In a network battle the shield is not asked, so the stun lands before any rolls are laid
    // out.
    battle.type = Battle::TYPE_NETWORK;
    EXPECT_TRUE(fighter->setBattleDebuff(effect("stun", 2)));
    battle.type = Battle::TYPE_LOCAL;
    // With a resistance of 40, a roll of 0.39 turns the burn away and 0.41 lets the same burn
    // through.
    Dice dice({0.39, 0.41});
    EXPECT_FALSE(fighter->setBattleDebuff(effect("burn", 2)));
    EXPECT_TRUE(fighter->setBattleDebuff(effect("burn", 2)));
    EXPECT_TRUE(fighter->setBattleDebuff(effect(BattleData::EFFECT_DAMAGE_DELAY, 2)));
    // An effect already marked as resisted is refused.
    EXPECT_FALSE(fighter->setBattleDebuff(effect("blind", 2, 0, {{"resisted", true}})));
    EXPECT_EQ(active(fighter->getBattleDebuff()), (QStringList{"stun", "burn", "damage_delay"}));
}

TEST_F(LegacyEffects, WhatLastsOutlivesAClearing)
{
    const auto fighter = this->fighter();
    // The limit lies between 900 and 901: guard stays for its duration alone and burn goes. The
    // others last just 2 turns, so what keeps any of them is its key.
    for (const auto& [key, duration] :
         std::initializer_list<std::pair<const char*, int>>{{"guard", 901},
                                                            {"burn", 900},
                                                            {"damage_delay", 2},
                                                            {"bl_skip_dead_clear_debuff.skill1022", 2},
                                                            {"senjutsu_sennin_mode", 2},
                                                            {"all_cp_heal", 2},
                                                            {"blind", 2}}) {
        fighter->setBattleBuff(effect(key, duration));
        fighter->setBattleDebuff(effect(key, duration));
    }
    fighter->divideChaosRound = 3;
    fighter->clearBuff();
    EXPECT_EQ(active(fighter->getBattleBuff()),
              (QStringList{"guard", "damage_delay", "bl_skip_dead_clear_debuff.skill1022", "senjutsu_sennin_mode",
                           "all_cp_heal"}))
        << "what was set after an effect that stays goes, too";
    // Fewer keys are spared here than by clearBuff: damage_delay, the bl_skip_dead_clear_debuff
    // entry and the sennin mode now go.
    fighter->clearAllDebuff();
    EXPECT_EQ(active(fighter->getBattleDebuff()), (QStringList{"guard", "all_cp_heal"}));
    // The round is not taken over while all_cp_heal is among the debuffs. Once that is removed,
    // the next clearing sets it to the 3 of divideChaosRound.
    EXPECT_EQ(fighter->divideChaosSingleClearRound, 0);

    fighter->removeDebuff("all_cp_heal");
    fighter->clearAllDebuff();
    EXPECT_EQ(active(fighter->getBattleDebuff()), QStringList{"guard"});
    EXPECT_EQ(fighter->divideChaosSingleClearRound, 3);
}

TEST_F(LegacyEffects, AStunIsResistedByChance)
{
    // The amount of 20 is what the buff adds to the resistance, and the chance decides whether it
    // adds anything.
    const auto resists = [](const QString& what, int chance) {
        return effect("bl_resist_debuff.skill1001", 3, 20, {{"requirement", what}, {"chancetoeffect", chance}});
    };
    const auto entry = [](const char* what, int change) { return Value::record({{"type", what}, {"change", change}}); };
    // An AI character starts with 30 against stun and an enemy with 0. The buff makes 30 + 20 =
    // 50, so 0.49 is resisted. A buff against burn turns the entry itself into one for burn, which
    // leaves nothing against stun even at a roll of 0. With chance 0 the buff changes nothing.
    const struct {
        CharacterBase::Type type;
        Value buff, list;
        double roll;
        bool isResisted;
    } cases[] = {
        {CharacterBase::TYPE_ENEMY, {}, Value::list({entry("stun", 0)}), 0, false},
        {CharacterBase::TYPE_AICHARACTER, {}, Value::list({entry("stun", 30)}), 0.29, true},
        {CharacterBase::TYPE_AICHARACTER, {}, Value::list({entry("stun", 30)}), 0.31, false},
        {CharacterBase::TYPE_AICHARACTER, resists("stun", 100), Value::list({entry("stun", 50)}), 0.49, true},
        {CharacterBase::TYPE_AICHARACTER, resists("burn", 100), Value::list({entry("burn", 50)}), 0, false},
        {CharacterBase::TYPE_ENEMY, resists("stun", 0), Value::list({entry("stun", 0)}), 0, false},
    };
    for (const auto& [type, buff, list, roll, isResisted] : cases) {
        const auto fighter = this->fighter({}, type);
        if (!buff.isNone())
            fighter->setBattleBuff(buff);
        Dice dice({roll});
        // The list is rebuilt after the buff is on, so that the buff is counted in it.
        fighter->reseteffectResistance();
        fighter->initResistance();
        EXPECT_EQ(fighter->getEffectResistance(), list);
        EXPECT_EQ(fighter->isStunResist(), isResisted) << type << roll;
    }
}

TEST_F(LegacyEffects, AFallenFighterIsBroughtBack)
{
    // The amount of 50 is a percentage of the pools; the duration of 950 is beyond what a clearing
    // removes.
    const auto way = [](const char* type, int chance = 100) {
        return effect(type + QString(".skill1023"), 950, 50, {{"chancetoeffect", chance}});
    };
    // Resurrection gives half of 1000 HP and of 400 CP, while reborn gives 1 HP whatever its
    // amount. Order counts: reborn followed by resurrection adds up to 501, but the other way
    // round it stays at 500. Ways that worked are used up, even the one that added nothing. One
    // that failed its chance stays, and the result then has no type.
    const struct {
        std::vector<Value> buffs;
        Value result;
        QStringList left;
    } cases[] = {
        {{way("bl_resurrection"), way("bl_reborn")},
         Value::record({{"type", "bl_resurrection"}, {"HPRec", 500}, {"CPRec", 200}}),
         {}},
        {{way("bl_reborn"), way("bl_resurrection")},
         Value::record({{"type", "bl_resurrection"}, {"HPRec", 501}, {"CPRec", 200}}),
         {}},
        {{way("bl_reborn"), effect("guard", 2)},
         Value::record({{"type", "bl_reborn"}, {"HPRec", 1}, {"CPRec", 0}}),
         {"guard"}},
        {{way("bl_reborn", 0)}, Value::record({{"HPRec", 0}, {"CPRec", 0}}), {"bl_reborn.skill1023"}},
    };
    for (const auto& [buffs, result, left] : cases) {
        const auto fallen = fighter({{Key::MAX_HP, 1000}, {Key::HP, 0}, {Key::MAX_CP, 400}, {Key::CP, 0}});
        for (const Value& buff : buffs)
            fallen->setBattleBuff(buff);
        EXPECT_EQ(fallen->checkBloodlineresurrection(), result);
        EXPECT_EQ(active(fallen->getBattleBuff()), left);
    }
}

// Adds builders for talent tables and for the entries of a character who has learned from them at
// level 2.
struct LegacyTalents : LegacyEffects {
    // A skill whose second level has that effect, in its second slot.
    static Value skill(const char* kind, int number, int type, const QString& effect, int target = 4,
                       const Value& requirement = {})
    {
        // A decoy: reading level 1 by mistake would bring up a buff called "wrong level". In the
        // second level the blank first slot must be skipped, not taken as the end.
        const Value first = Value::record({{"skill_level", 1}, {"effect_type_1", "wrong level"}});
        const Value second = Value::record({{"skill_level", 2},
                                            {"effect_type_1", ""},
                                            {"effect_type_2", effect},
                                            {"duration_2", 999},
                                            {"effect_target_2", target},
                                            {"effect_amount_2", 7},
                                            {"effect_requirement_2", requirement}});
        return Value::record(
            {{"skill_id", "skill" + QString::number(number)}, {kind, type}, {"effect", {first, second}}});
    }
    // The id is a bare number here, while the tables write it as "skill" and the number, so a
    // lookup has to join the two.
    static Value learned(int number)
    {
        return Value::record({{"skill_id", number}, {"level", 2}, {"bloodline_id", 1}});
    }
};

TEST_F(LegacyTalents, PassiveSkillsBecomeLastingBuffs)
{
    // The constant active hides the inherited helper of that name, which is why the helper is
    // called by its full name below.
    constexpr int passive = 0, active = 1;
    // Each row tests one rule. The active 1039 comes first, so a search by number alone would stop
    // at the wrong one. The skill with target 1, those raising the maximum HP and the active ones
    // give no buff.
    context.the<GameTables>().BLOODLINE_SKILL_DATA_ARR = Value::list(
        {skill("bloodline_type", 1039, active, "bl_speed"), // shares its number with the next
         skill("bloodline_type", 1039, passive, "bl_cpdmg"), skill("bloodline_type", 1001, passive, "stun"),
         skill("bloodline_type", 1010, passive, "bl_reactive_debuff_attacker", 4, 2),
         skill("bloodline_type", 1002, passive, "bl_dodge", 1), skill("bloodline_type", 1003, passive, "bl_max_hp"),
         skill("bloodline_type", 1004, active, "bl_critical")});
    context.the<GameTables>().SENJUTSU_SKILL_DATA_ARR = Value::list(
        {skill("senjutsu_type", 3001, passive, "ss_max_cp"), skill("senjutsu_type", 3002, passive, "ss_max_hp")});
    // 1999 is in no table and must be passed over without harm.
    const auto sage =
        fighter({{Key::BLOODLINE_SKILL, Value::list({learned(1039), learned(1001), learned(1010), learned(1002),
                                                     learned(1003), learned(1004), learned(1999)})},
                 {Key::SENJUTSU_SKILL, Value::list({learned(3001), learned(3002)})}});
    // Run twice because the buffs outlast a battle: a second pass must not double them or add new
    // keys.
    for (int battles = 0; battles < 2; ++battles) {
        sage->SetBloodlinePassiveSkill();
        sage->SetSenjutsuPassiveSkill();
        // Keys with the bl_ prefix get the skill's id added, and a requirement after it: skill1010
        // with 2 gives skill10102. The stun and the senjutsu effect keep their bare names.
        EXPECT_EQ(LegacyEffects::active(sage->getBattleBuff()),
                  (QStringList{"bl_cpdmg.skill1039", "stun", "bl_reactive_debuff_attacker.skill10102", "ss_max_cp"}));
    }
    EXPECT_EQ(sage->getBattleBuff()["stun"]["duration"], 999);
}

TEST_F(LegacyTalents, TheUsableOnesAreListed)
{
    auto& tables = context.the<GameTables>();
    // Both type fields are filled so that one helper serves both tables; this lambda hides the
    // fixture's builder of the same name.
    const auto skill = [](int type, const char* id) {
        return Value::record({{"bloodline_type", type}, {"senjutsu_type", type}, {"skill_id", id}});
    };
    tables.BLOODLINE_DATA = Value::record(
        {{"bloodline1", Value::record({{"type", 0}})}, {"bloodline2", Value::record({{"type", 1}})}}); // a secret line
    tables.BLOODLINE_SKILL_DATA = Value::record({{"bloodline_skill1001", skill(1, "skill1001")},
                                                 {"bloodline_skill1002", skill(0, "skill1002")},
                                                 {"bloodline_skill1022", skill(0, "skill1022")}});
    tables.SENJUTSU_DATA = Value::record({{"senjutsu1", Value::record()}});
    tables.SENJUTSU_SKILL_DATA =
        Value::record({{"senjutsu_skill3001", skill(1, "skill3001")}, {"senjutsu_skill3002", skill(0, "skill3002")}});
    const auto entry = [](int number, int line) {
        return Value::record({{"skill_id", number}, {"bloodline_id", line}, {"senjutsu_id", line}});
    };
    const auto owner = fighter({{Key::BLOODLINE_SKILL, Value::list({entry(1001, 1), entry(1001, 2), entry(1001, 3),
                                                                    entry(1002, 1), entry(1022, 2), entry(1999, 1)})},
                                {Key::SENJUTSU_SKILL, Value::list({entry(3001, 1), entry(3001, 2), entry(3002, 1)})}});
    // 1022 is listed although it is passive and belongs to the secret line, so it is an exception
    // to both rules.
    EXPECT_EQ(owner->getBloodlineListArr(), Value::list({entry(1001, 1), entry(1022, 2)}));
    EXPECT_EQ(owner->getSenjutsuListArr(), Value::list({entry(3001, 1)}));
}

} // namespace
