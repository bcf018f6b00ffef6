/*
 * Checks the numbers derived from a character's level, points, talents, gear, clan and effects,
 * and the smaller rules for enemies and pets. The first test calls modifyChance directly; most
 * others build a fighter, swap its effects with refresh and ask for the stats again, which then
 * reflect the new effects. The last test needs no fight and reads lists straight from character
 * records. Expected values are whole numbers, so much of what is checked is the order of the steps
 * and how fractions are dropped.
 */
#include "Combat/rules/fighters/Chances.h"
#include "Combat/rules/fighters/FighterTest.h"

namespace combat {
namespace {

using Stats = FighterTest;

TEST_F(Stats, EachRecordMovesTheValueInItsOwnWay)
{
    using enum Operation;
    // A percentage scales agility, 50 to 60, but adds plain points to the reactive chance, 50 to
    // 70. Records apply in sequence: 50 and 10 make 60, and half as much again is 90. Slowing
    // lowers the value even under Add, and 34.5 ends as 35, while other fractions are cut towards
    // zero, as -2.5 to -2. Some effects use a field of their own instead of amount, and a cp_cost
    // without calc_type multiplies.
    const struct {
        const char* effects;
        Operation operation;
        Stat stat;
        int from, to;
    } cases[] = {
        {"{'calc_type': 'percent', 'amount': 20}", Add, Stat::Agility, 50, 60},
        {"{'calc_type': 'number', 'amount': 20.9}", Add, Stat::Agility, 50, 70},
        {"{'calc_type': 'percent', 'amount': 20}", Add, Stat::Reactive, 50, 70},
        {"{'calc_type': 'percent', 'amount': 25}", Remove, Stat::Combustion, 10, 7},
        {"{'amount': 10}, {'calc_type': 'percent', 'amount': 50}", Add, Stat::Agility, 50, 90},
        {"{'effect': 'slow', 'amount': 31}", Add, Stat::Agility, 50, 35},
        {"{'effect': 'slow_oil', 'calc_type': 'number', 'amount': 5.5}", Remove, Stat::Agility, 50, 44},
        {"{'effect': 'aqua_regia', 'amount': 30, 'increase_accuracy': 15}", Add, Stat::Accuracy, 40, 55},
        {"{'effect': 'aqua_regia', 'amount': 30, 'increase_purify': 5}", Add, Stat::Purify, 40, 45},
        {"{'effect': 'aqua_regia', 'increase_accuracy': 2.5}", Add, Stat::Accuracy, -5, -2},
        {"{'effect': 'meditation', 'amount': 30, 'amount_dodge': 5}", Add, Stat::Dodge, 40, 45},
        {"{'effect': 'transform', 'amount': 30, 'amount_cp': 5}", Add, Stat::CpCosting, 40, 45},
        {"{'effect': 'cp_cost', 'amount': 2}", Remove, Stat::CpCosting, 100, 200},
        {"{'effect': 'cp_cost', 'calc_type': 'added_percent', 'amount': 15}", Remove, Stat::CpCosting, 50, 57},
    };
    for (const auto& row : cases) {
        // The brackets make the row a list, so that a row can hold several effects.
        const EffectList effects = effectsIn(parsed(QString("[%1]").arg(row.effects)));
        EXPECT_EQ(modifyChance(effects, row.operation, row.from, row.stat), row.to) << row.effects;
    }
}

TEST_F(Stats, TheClansBuildingsCountInAClanWarOnly)
{
    CharacterModel& hero = character(
        Team::Player,
        {.level = 80, .points = "{'earth': 10, 'water': 20}", .more = "{'clan': {'hot_spring': 2, 'temple': 1}}"});
    const HealthManager& pools = hero.health_manager;
    // Each point of earth adds 30 HP and each point of water 30 CP to the 3260 of level 80.
    EXPECT_EQ((std::array{pools.max_hp, pools.max_cp, pools.max_sp}), (std::array{3560, 3860, 1000}));
    fight.setup.BATTLE_MODE = "CLAN";
    // The pools were worked out when the character was built, so the new mode shows only after a
    // reload. HP then grows by 60 % and CP by 30 %, while SP stays as it was.
    hero.reloadInfo();
    EXPECT_EQ((std::array{pools.max_hp, pools.max_cp, pools.max_sp}), (std::array{5696, 5018, 1000}));
}

TEST_F(Stats, TalentsComeFirstAndEachItemBuildsOnTheLast)
{
    given("talents", "{'id': 'skill_1003:2', 'increase_max_hp': 25, 'increase_agility': 50}");
    CharacterModel& hero = character(Team::Player, {.points = "{'wind': 21, 'earth': 18, 'water': 9}",
                                                    .weapon = R"([{'effect': 'max_hp_increase', 'amount': 10},
            {'effect': 'max_cp_increase', 'amount': 10}, {'effect': 'increase_agility', 'amount': 10},
            {'effect': 'purify_increase', 'amount': 8}])",
                                                    .back = R"([{'effect': 'decrease_purify', 'amount': 2},
            {'effect': 'max_hp_decrease', 'calc_type': 'number', 'amount': 75},
            {'effect': 'agility_decrease', 'calc_type': 'number', 'amount': 6}])",
                                                    .accessory = "[{'effect': 'max_hp_increase', 'amount': 10}]",
                                                    .talents = "skill_1003:2"});
    const auto stats = [&] {
        return std::array{hero.character_manager.recalculateHP(), hero.character_manager.recalculateCP(),
                          int(hero.getAgility()), hero.getPurify()};
    };
    // The accessory's 10 % of 1300 makes the last step to 1430. Had the percentages been summed
    // first, the result would differ.
    EXPECT_EQ(hero.health_manager.current_hp, 1430); // 1000, 1250, 1375, 1300
    // Agility goes 40, 60 with the talent, 66 with the weapon and 60 after the back item. CP is
    // 730 and 10 %, and purify holds 8 from the weapon less 2 from the back item.
    EXPECT_EQ(stats(), (std::array{1430, 803, 60, 9}));

    refresh(hero, "{'effect': 'disable_weapon_effect'}");
    // Without the weapon HP goes 1250, 1175, 1292.5 and is cut, and agility loses its 10 % step.
    // The back item and the accessory still count.
    EXPECT_EQ(stats(), (std::array{1292, 730, 54, 1}));

    refresh(hero, R"({'effect': 'slow', 'amount': 50}, {'effect': 'muddy', 'amount': 30},
        {'effect': 'increase_agility', 'calc_type': 'number', 'amount': 20})");
    // The flat 20 comes before the slowing: 80 halved is 40, where the other order would give 50.
    // Purify may fall below zero, and the maximum HP and CP don't react to these effects.
    EXPECT_EQ(stats(), (std::array{1430, 803, 40, -21}));

    refresh(hero);
    // Until everything is loaded, HP is the bare 1000 without talents or gear. Agility lacks only
    // the talent, 40 and 4 less 6, while CP and purify are already complete.
    hero.actions_manager.all_loaded = false;
    EXPECT_EQ(stats(), (std::array{1000, 803, 38, 9}));
}

TEST_F(Stats, ChancesFollowFromPointsGearAndEffects)
{
    CharacterModel& hero = character(Team::Player, {.points = "{'wind': 10, 'lightning': 9, 'fire': 8, 'water': 11}",
                                                    .weapon = "[{'effect': 'increase_attrib_fire', 'amount': 3}]",
                                                    .back = "[{'effect': 'increase_dodge', 'amount': 6}]",
                                                    .accessory = "[{'effect': 'decrease_accuracy', 'amount': 4}]"});
    // Accuracy, dodge, critical, combustion, purify.
    const std::pair<const char*, std::array<int, 5>> cases[] = {
        {"", {-4, 15, 9, 5, 5}},
        {"{'effect': 'energize', 'calc_type': 'percent', 'amount': 20}", {-4, 35, 29, 6, 25}},
        {"{'effect': 'darkness', 'amount': 20}", {-24, -5, 9, 5, 5}},
        {"{'effect': 'dodge_up', 'type': 'Buff', 'amount': 10, 'amount_prc': 150}", {-4, 30, 9, 5, 5}},
        {"{'effect': 'dodge_up', 'type': 'Buff', 'amount': 10, 'amount_prc': 0}", {-4, 17, 9, 5, 5}},
    };
    for (const auto& [effects, expected] : cases) {
        refresh(hero, effects);
        EXPECT_EQ((std::array{hero.getAccuracy(), hero.getDodgeRate(), hero.getCriticalChance(),
                              hero.getCombustionChance(), hero.getPurifyChance()}),
                  expected)
            << effects;
    }
}

TEST_F(Stats, TheSageSkillThatIgnoresDodgeSparesOnlyPets)
{
    given("senjutsu", "{'id': 'skill_3104:1', 'ignore_dodge': 30}");
    CharacterModel& rival = petOwner(Team::Enemy);
    EnemyModel& foe = enemy("{'enemy_dodge': 50}");
    // The attacker holds the sage skill, and its presence alone changes nothing in the first check
    // below.
    facing(character(Team::Player, {.sageSkills = "skill_3104:1"}), foe);
    const auto dodges = [&] {
        return std::array{rival.getDodgeRate(), foe.getDodgeRate(), rival.pet_model->getDodgeRate()};
    };
    EXPECT_EQ(dodges(), (std::array{5, 50, 7}));
    // The reduction counts only while this is the skill in use. It takes 30 from the character and
    // the enemy, 5 to -25 and 50 to 20, and leaves the pet at 7.
    vars.SKILL_USED_ID = "skill_3104";
    EXPECT_EQ(dodges(), (std::array{-25, 20, 7}));
}

TEST_F(Stats, GearBlocksAndConverts)
{
    CharacterModel& hero = character(
        Team::Player,
        {.points = "{'earth': 18}",
         .weapon = "[{'effect': 'block_damage', 'amount': 5}, {'effect': 'ignore_block_damage', 'amount': 9}]",
         .back = "[{'effect': 'guard_below_hp', 'amount': 30, 'chance': 20}]",
         .accessory =
             "[{'effect': 'convert_fulldmg_to_hp', 'chance': 4}, {'effect': 'convert_damage_taken_hp', 'chance': 3}]"});
    // 18 points of earth make the maximum 1000, so 300 is exactly 30 % and the guard doesn't act
    // yet. One point lower it adds its 20 to the weapon's 5.
    hero.health_manager.setCurrentHP(300);
    EXPECT_EQ(hero.checkBlockDamage(), 5);
    hero.health_manager.setCurrentHP(299);
    EXPECT_EQ(hero.checkBlockDamage(), 25);
    EXPECT_EQ(hero.checkIgnoreBlockDamage(), 9);

    // The accessory's two chances add up to 7, so a roll of 7 converts and 8 doesn't. Without such
    // gear even a roll of 1 fails.
    dice.fall({7, 8, 1});
    EXPECT_TRUE(hero.checkConvertDamage());
    EXPECT_FALSE(hero.checkConvertDamage());
    EXPECT_FALSE(character(Team::Player).checkConvertDamage());
}

TEST_F(Stats, EffectsSlowAnEnemyToAQuarterAtMostAndAPetNotAtAll)
{
    EnemyModel& foe = enemy("{'enemy_agility': 50}");
    refresh(foe, "{'effect': 'slow', 'amount': 40}");
    EXPECT_EQ(foe.getAgility(), 30);
    refresh(foe, "{'effect': 'slow', 'amount': 90}");
    // A slow of 90 % would leave 5, but a quarter of 50, 12.5, is the floor and is rounded up to
    // 13.
    EXPECT_EQ(foe.getAgility(), 13);

    PetModel& pet = *petOwner(Team::Player).pet_model;
    refresh(pet, "{'effect': 'slow', 'amount': 90}");
    // The same 90 % leaves the pet's agility untouched.
    EXPECT_EQ(pet.getAgility(), 19);
    EXPECT_EQ(pet.health_manager.max_hp, 460);
}

TEST_F(Stats, TheExamsClassIsTheMainPlayersAlone)
{
    fight.setup.examClass = Value("skill_4003");
    // Each call adds another character to the player's side, so the order of the two checks
    // matters: only the first one built gets the exam's class.
    const auto classOfNext = [&] {
        return character(Team::Player, {.classSkill = "skill_4000"}).character_info["character_class"].toString();
    };
    EXPECT_EQ(classOfNext(), "skill_4003");
    EXPECT_EQ(classOfNext(), "skill_4000");
}

TEST(CharacterRecord, ListsComeAsTextsOrLists)
{
    const CharacterManagerBase texts(
        parsed(R"({'character_sets': {'skills': ' skill_01 , skill_02', 'senjutsu_skills': ''},
        'character_inventory': {'char_talent_skills': 'skill_1003:2,skill_1023,skill_1003:5', 'char_senjutsu_skills': ''}})"));
    // Spaces around the names are trimmed.
    EXPECT_EQ(texts.getEquippedSkills(), (QStringList{"skill_01", "skill_02"}));
    // An empty text still gives one empty entry here, whereas getSenjutsuSkills below gives none
    // at all.
    EXPECT_EQ(texts.getEquippedSenjutsuSkills(), QStringList{""});
    // The skill is listed twice, at levels 2 and 5, and counts as 5. One listed without a level is
    // owned, but its level is 0.
    EXPECT_EQ(texts.getTalentLevel(u"skill_1003"), 5);
    EXPECT_TRUE(texts.hasTalentSkill(u"skill_1023"));
    EXPECT_EQ(texts.getTalentLevel(u"skill_1023"), 0);
    EXPECT_TRUE(texts.getSenjutsuSkills().empty());

    // The same getters accept real lists as well as texts separated by commas.
    const CharacterManagerBase lists(
        parsed(R"({'character_sets': {'skills': ['skill_01'], 'senjutsu_skills': ['a', 'b']},
        'character_inventory': {'char_senjutsu_skills': ['a:1', 'b:3']}})"));
    EXPECT_TRUE(lists.getSpecificSkill(u"skill_01"));
    EXPECT_EQ(lists.getEquippedSenjutsuSkills(), (QStringList{"a", "b"}));
    EXPECT_EQ(lists.getSenjutsuLevel(u"b"), 3);

    // An empty record has to yield empty lists and zeros rather than fail.
    const CharacterManagerBase nobody({});
    EXPECT_EQ(nobody.getEquippedSkills() + nobody.getEquippedSenjutsuSkills(), QStringList());
    EXPECT_EQ(nobody.getElementType(1), 0);
}

} // namespace
} // namespace combat
