/*
 * Compares a fighter's agility, critical and dodge chances, HP, CP and SP with figures worked out
 * by hand. The values build up in layers: the character record, lasting effects, the clan's bonus,
 * worn gear and, for players, passive skills. Fighter carries the record and fixed gear ids, wear
 * fills the tables under those ids, and a Dice in scope answers the chance rolls in the order in
 * which they are asked for.
 */
#include "legacy/client/data/Formula.h"
#include "legacy/client/base/CharacterDisplay.h"
#include "legacy/client/data/CoreData.h"
#include "legacy/client/shell/State.h"
#include "legacy/support/Dice.h"
#include "support/Printers.h"

namespace {

using namespace legacy;

Value parsed(const char* text)
{
    // The result is used unchecked, so the text has to be valid JSON.
    return *json::read(text);
}

struct Fighter : CharacterDisplay {
    explicit Fighter(Context& context, const char* record = "{}") : CharacterDisplay(context)
    {
        type = TYPE_CHARACTER;
        dbChar = DBCharacter(parsed(record));
    }
    QString getWeapon() const override { return "wpn1"; }
    QString getBackItem() const override { return "back1"; }
    QString getAccessory() const override { return "acsy1"; }
};

struct FighterValues : testing::Test {
    // Both chances start at 5%, and the expected figures in the tests below build on that.
    FighterValues() { context.the<CoreData>().BASE_CRITICAL_CHANCE = context.the<CoreData>().BASE_DODGE_CHANCE = 0.05; }

    // Replaces all three tables, so a piece left out has no effects instead of keeping those of an
    // earlier call. The ids must match the ones Fighter returns.
    void wear(const char* weapon, const char* backItem = "[]", const char* accessory = "[]")
    {
        const auto gear = [](const char* id, const char* effects) {
            return Value::record({{id, Value::record({{"effect", parsed(effects)}})}});
        };
        auto& tables = context.the<GameTables>();
        tables.WEAPON_DATA = gear("wpn1", weapon);
        tables.BACK_ITEM_DATA = gear("back1", backItem);
        tables.ACCESSORY_DATA = gear("acsy1", accessory);
    }

    Context context;
    Formula& formula = context.the<Formula>();
    // skill7 is listed twice, told apart by bloodline_type. A fighter with level 2 gets the speed
    // bonus of 10 from type 0, neither the 90 of type 1 nor the 50 of level 1, so a wrong match
    // shows in the agility.
    const Value skills = parsed(R"([
        {"skill_id": "skill7", "bloodline_type": 1, "effect": [{"skill_level": 2, "effect_type_1": "bl_speed", "effect_amount_1": 90}]},
        {"skill_id": "skill7", "bloodline_type": 0, "effect": [
            {"skill_level": 1, "effect_type_1": "bl_speed", "effect_amount_1": 50},
            {"skill_level": 2, "effect_type_1": "bl_speed", "effect_amount_1": 10,
                               "effect_type_2": "bl_critical", "effect_amount_2": 20,
                               "effect_type_3": "bl_max_hp", "effect_amount_3": 10}]}])");
    const Value sageSkills = parsed(R"([{"skill_id": "skill3", "senjutsu_type": 0, "effect": [
        {"skill_level": 1, "effect_type_1": "ss_max_hp", "effect_amount_1": 10}]}])");
};

TEST_F(FighterValues, ComeFromTheRecord)
{
    const Fighter fighter(context, R"({"character_level": 1, "character_speed": 10, "character_wind": 3,
        "character_lightning": 5, "character_max_hp": 100, "character_earth": 2, "character_max_cp": 80,
        "character_water": 1})");
    // Speed 10 plus wind 3, with nothing for level 1. Level 11 adds ten in the second fighter: 10
    // + 10 = 20.
    EXPECT_EQ(formula.calcAgility(fighter), 13);
    // Each point of lightning adds 0.4% to the critical chance, 0.05 + 5 * 0.004 = 0.07, and each
    // point of wind does the same for dodging, 0.05 + 3 * 0.004 = 0.062.
    EXPECT_EQ(formula.calcCritical(fighter), 0.07);
    EXPECT_EQ(formula.calcDodge(fighter), 0.062);
    // A point of earth gives 30 HP, 100 + 2 * 30 = 160, and a point of water 30 CP, 80 + 30 = 110.
    // Each level after the first adds 40 HP, so level 11 has 100 + 10 * 40 = 500.
    EXPECT_EQ(formula.calcHP(fighter), 160u);
    EXPECT_EQ(formula.calcCP(fighter), 110u);

    const Fighter higher(context, R"({"character_level": 11, "character_speed": 10, "character_max_hp": 100})");
    EXPECT_EQ(formula.calcAgility(higher), 20);
    EXPECT_EQ(formula.calcHP(higher), 500u);
}

TEST_F(FighterValues, EffectsChangeTheChances)
{
    // An effect counts only while its duration lasts and only on its own side: frenzy as a debuff
    // does nothing. The amount 2.5 counts as 2 for critical_chance_bonus but in full for
    // pet_energize. In the wind_peace row dodging adds up to 5 + 10 + 5 - 3 - 1 = 16%, while just
    // the last debuff lowers the critical chance, to 4%.
    const struct {
        const char *buffs, *debuffs;
        double critical, dodge;
        // A roll of 0.5 meets a chance of 50 and 0.51 misses it, so skill1 adds its 12 and skill2
        // nothing: 0.05 + 0.12 = 0.17. skill4 has no chance given and adds nothing either.
        std::deque<double> rolls = {};
    } cases[] = {
        {R"({"frenzy": {"duration": 1}, "bunny_frenzy": {"duration": 1}})", "{}", 0.5, 0.05},
        {R"({"frenzy": {"duration": 0}})", R"({"frenzy": {"duration": 1}})", 0.05, 0.05},
        {"{}", R"({"dark_curse": {"duration": 1}})", 0, 0},
        {R"({"critical_chance_bonus": {"duration": 1, "amount": 2.5}})", "{}", 0.07, 0.05},
        {R"({"pet_energize": {"duration": 1, "amount": 2.5}})", "{}", 0.075, 0.075},
        {R"({"wind_peace": {"duration": 1, "amount": 10}, "wind_peace_4": {"duration": 1, "amount": 5}})",
         R"({"skill_236": {"duration": 1, "amount": 3}, "pet_disoriented": {"duration": 1, "amount": 1}})", 0.04, 0.16},
        // Each by its own chance, for each of the two; passive ones come with their skills.
        {R"({"bl_critical.skill1": {"duration": 3, "chancetoeffect": 50, "amount": 12},
             "bl_critical.skill2": {"duration": 3, "chancetoeffect": 50, "amount": 100},
             "bl_critical.skill3": {"duration": 900, "chancetoeffect": 100, "amount": 100},
             "bl_critical.skill4": {"duration": 3, "amount": 100}})",
         R"({"bl_capture.skill5": {"duration": 3, "chancetoeffect": 100, "amount": -2}})",
         0.17,
         0.03,
         {0.5, 0.51, 0.9, 0, 0, 0}},
    };
    for (const auto& [buffs, debuffs, critical, dodge, rolls] : cases) {
        SCOPED_TRACE(buffs);
        Fighter fighter(context);
        fighter.setActiveBuff(parsed(buffs));
        fighter.setActiveDebuff(parsed(debuffs));
        // One Dice serves both calculations, so the critical chance has to be asked for first, or
        // the rolls would go to the wrong effects.
        const Dice dice(rolls);
        EXPECT_EQ(formula.calcCritical(fighter), critical);
        EXPECT_EQ(formula.calcDodge(fighter), dodge);
    }
}

TEST_F(FighterValues, GearHelpsByChance)
{
    Fighter fighter(context, R"({"character_level": 1, "character_max_hp": 100, "character_earth": 2,
        "character_max_cp": 301, "character_speed": 3})");
    fighter.clanEffect(parsed(R"({"clan_hp_bonus": {"amount": 10}})"));
    // 100 + 2 * 30 = 160, and the clan's 10% makes it 176.
    EXPECT_EQ(formula.calcHP(fighter), 176u);

    wear(R"([{"type": "effect_agility", "amount": 5}, {"type": "effect_max_hp", "amount": 1000},
             {"type": "effect_max_hp", "amount": 1000, "chance": 50}])",
         R"([{"type": "effect_max_hp_present", "amount": 10, "chance": 100}])",
         R"([{"type": "effect_max_hp_present", "amount": 10, "chance": 100}])");
    EXPECT_EQ(formula.calcAgility(fighter), 8);
    {
        // The first flat bonus has no chance and adds nothing even at a roll of 0; the second
        // misses its 50 with 0.6. The two 10% effects then build on each other: 176 * 1.1 * 1.1 =
        // 212.96, so 213.
        const Dice dice({0, 0.6, 0.9, 0.9});
        EXPECT_EQ(formula.calcHP(fighter), 213u);
    }
    // Now 0.4 meets the chance of 50, and the 1000 is added before the percentages: 1176 * 1.21 =
    // 1422.96, so 1423.
    const Dice dice({0, 0.4, 0.9, 0.9});
    EXPECT_EQ(formula.calcHP(fighter), 1423u);
}

TEST_F(FighterValues, PassiveSkillsAreForPlayersAlone)
{
    // The record names skills by number, 7 for "skill7". Skill 8 isn't in the list passed in and
    // adds nothing.
    Fighter fighter(context, R"({"character_level": 1, "character_speed": 47, "character_max_hp": 200,
        "bloodline": [{"skill_id": 7, "level": 2}, {"skill_id": 8, "level": 2}],
        "senjutsu": [{"skill_id": 3, "level": 1}]})");
    // Level 2 of skill7 gives 10%: 47 * 1.1 = 51.7, rounded to 52. Its 20 for critical is added to
    // the base, 0.05 + 0.2.
    EXPECT_EQ(formula.calcAgility(fighter, skills, sageSkills), 52);
    EXPECT_EQ(formula.calcCritical(fighter, skills, sageSkills), 0.25);
    EXPECT_EQ(formula.calcHP(fighter, skills, sageSkills), 242u); // each on top of the other
    // The skills in the record have no effect unless their descriptions are passed in.
    EXPECT_EQ(formula.calcAgility(fighter), 47);

    // Same record and same lists: the type alone turns the passive skills off.
    fighter.type = Fighter::TYPE_ENEMY;
    EXPECT_EQ(formula.calcAgility(fighter, skills, sageSkills), 47);
    EXPECT_EQ(formula.calcHP(fighter, skills, sageSkills), 200u);
}

TEST_F(FighterValues, SageSkillsShrinkCp)
{
    // Half of 301 is 150.5 and is rounded down. The extra change applies to what the first one
    // left, so 50 and 50 give a quarter, 75, and not nothing. A change of 150 stops at 0, since a
    // negative result would wrap round in an unsigned value.
    const struct {
        double change, extra;
        unsigned cp;
    } cases[] = {{50, 0, 150}, {50, 50, 75}, {150, 0, 0}};
    for (const auto& [change, extra, cp] : cases) {
        Fighter fighter(context, R"({"character_level": 1, "character_max_cp": 301})");
        const auto lasting = [](double amount) { return Value::record({{"duration", 2}, {"amount", amount}}); };
        fighter.setActiveDebuff(
            Value::record({{"ss_max_cp_change", lasting(change)}, {"ss_max_cp_change_extra", lasting(extra)}}));
        EXPECT_EQ(formula.calcCP(fighter), cp);
    }
}

TEST_F(FighterValues, TheSageModeOpensAtLevelEighty)
{
    // SP is 1000 at level 80 and changes by 40 a level: 99 gives 1000 + 19 * 40 = 1760. Below 80
    // it falls in the same steps, 960 at 79, and stops at 0, where level 50 would come to -200. SP
    // is thus already above 0 at 79, while the slots first open at 80.
    const struct {
        int level, slots;
        unsigned sp;
    } cases[] = {{50, 0, 0}, {79, 0, 960}, {80, 4, 1000}, {99, 5, 1760}, {100, 6, 1800}, {130, 8, 3000}};
    for (const auto& [level, slots, sp] : cases) {
        Fighter fighter(context);
        fighter.updateData("character_level", level);
        EXPECT_EQ(Formula::getSenjutsuSlot(level), slots) << level;
        EXPECT_EQ(Formula::calcSP(fighter), sp) << level;
    }
}

} // namespace
