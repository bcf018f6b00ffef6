/*
 * Checks how the damage of an attack is worked out from the builds, effects and circumstances of
 * both fighters. Most tests are tables for expectDamages(), which plays each row in a new battle
 * and compares the single number that calculateDamage() returns. The result is rounded after each
 * step and not once at the end, so the order of the steps shows in the last digit, and many bases
 * are chosen to bring that out. The last test is about addElementalDamage(), which depends on the
 * enemy's id.
 */
#include "Combat/rules/reactions/Damage.h"
#include "Combat/rules/reactions/Duel.h"

namespace combat {
namespace {

// A row names only what matters to it. A side that is left out is a creature without effects,
// while one that is given by fields, gear or talents is a character.
struct PipelineCase {
    const char* name;
    Duelist attacker = creature(), defender = creature();
    Blow blow;
    // With 100 a single percentage can be read directly from the result; other bases are there to
    // reach a half or to show an order.
    int base = 100;
    int result;
};

// Nothing rolls in these cases, so a row has no dice, and only the number is compared, not the
// texts.
void expectDamages(const std::vector<PipelineCase>& cases)
{
    for (const PipelineCase& row : cases) {
        Duel duel(row.attacker, row.defender, row.blow);
        EXPECT_EQ(calculateDamage(duel.attacker, row.base, duel.defender), row.result) << row.name;
    }
}

// In the first row 10 fire points add 4 percent, 200 to 208. The weapon's 10 percent counts in two
// stages, giving 229 and 252. The critical hit adds 50 percent and 4 for the 5 lightning points,
// giving 388. Protection takes 20 percent twice, leaving 310 and then 248. A base of 205 shows
// that increases come first: 226 and then 203, where the other order would end at 204.
TEST(Pipeline, ABuildRaisesTheDamageOneRoundedStepAtATime)
{
    // Each record is for one kind of skill, so the three rows that wear this get 10 percent,
    // nothing and 20 percent.
    const Duelist elementGear{.weapon = R"([{'effect': 'water_dmg_plus', 'amount': 10},
        {'effect': 'increase_senjutsu_damage', 'amount': 20}])"};
    // Flat taijutsu points come first, 100 to 150, and the talent's 20 percent makes 180. Each 4.5
    // percent is then rounded to 5 by itself, giving 189 and 198; added up as 9 percent they would
    // give 196. A weapon attack gets only the general damage, 105.
    const Duelist boxer{.talents = R"({'skill_1001': {'amount_increase': 20}, 'skill_9': {'passive_stats': [
        {'field': 'taijutsu_damage', 'calc': 'number', 'amount': 50},
        {'field': 'taijutsu_damage', 'calc': 'percent', 'amount': 4.5},
        {'field': 'damage', 'calc': 'percent', 'amount': 4.5}]}})"};
    // For an earth skill all three raise the damage in turn: 15 percent to 115, 10 percent to 127
    // (from 126.5) and 20 percent to 152. Only the 10 percent also holds for wind.
    const Duelist lava{.talents = "{'skill_1039': {'amount': 15}}",
                       .sage = "{'skill_3001': {'increase_damage': 10}, 'skill_3204': {'increase_damage': 20}}"};
    // Flat gear is added before percentages: 100 and the 50 from the records make 150, which the
    // 100 percent record doubles to 300. The row with chakra adds 3 percent of the maximum, 30,
    // then 4 percent for 19 agility points divided by 4 and rounded down, which is 135, and then
    // 10 percent, 148.5, so 149.
    expectDamages({
        {.name = "all four stages: 208, 229, 252, critical 388, protected twice",
         .attacker = {.fields = "{'fire': 10, 'lightning': 5}",
                      .weapon = "[{'effect': 'damage_increase', 'amount': 10}]"},
         .defender = {.holds = "[{'effect': 'protection', 'calc_type': 'percent', 'amount': 20}]"},
         .blow = {.skillType = Fire, .isCritical = true},
         .base = 200,
         .result = 248},
        {.name = "13 fire points are 5 percent, and wind points count for a wind skill",
         .attacker = {.fields = "{'fire': 13, 'wind': 20, 'water': 50}"},
         .blow = {.skillType = Wind},
         .base = 1000,
         .result = 1260},
        {.name = "a half goes up, also below 0",
         .attacker = {.weapon = "[{'effect': 'decrease_damage', 'amount': 10}]"},
         .base = 25,
         .result = 23},
        {.name = "gear's increases come before its decreases, wherever they are worn",
         .attacker = {.weapon = "[{'effect': 'decrease_damage', 'amount': 10}]",
                      .back = "[{'effect': 'increase_damage_pct', 'calc_type': 'number', 'amount': 10}]"},
         .base = 205,
         .result = 203},
        {.name = "flat gear comes first: 7 + 3 + 20 of the maximum + 10 of the current life + 10",
         .attacker = {.weapon = R"([{'effect': 'increase_damage_number', 'amount': 100},
             {'effect': 'damage_increase', 'calc_type': 'number', 'amount': 7},
             {'effect': 'increase_damage_number', 'calc_type': 'number', 'amount': 3.9},
             {'effect': 'power_up_by_hp', 'amount': 2},
             {'effect': 'power_up_by_hp', 'amount': 2, 'reduce_type': 'CURRENT'},
             {'effect': 'power_up_by_hp', 'calc_type': 'number', 'amount': 10}])"},
         .result = 300},
        {.name = "gear of the skill's element", .attacker = elementGear, .blow = {.skillType = Water}, .result = 110},
        {.name = "gear of another element", .attacker = elementGear, .blow = {.skillType = Fire}, .result = 100},
        {.name = "gear for sage skills", .attacker = elementGear, .blow = {.skillType = SageType}, .result = 120},
        {.name = "taijutsu: 150, 180, and two halves that are rounded apart",
         .attacker = boxer,
         .blow = {.skillType = Taijutsu},
         .result = 198},
        {.name = "a talent that counts as taijutsu",
         .attacker = boxer,
         .blow = {.skillType = TalentType, .skillId = "skill_1005"},
         .result = 198},
        {.name = "a weapon does not", .attacker = boxer, .blow = {.isWeapon = true}, .result = 105},
        {.name = "3 percent of the chakra, then agility 19 by 4, then the marionette",
         .attacker = {.talents = R"({'skill_1055': {'increase_damage': 3}, 'skill_1102': {'increase_damage': 10},
             'skill_1120': {'agility_point': 4}})"},
         .result = 149},
        {.name = "earth: 115, 127, 152", .attacker = lava, .blow = {.skillType = Earth}, .result = 152},
        {.name = "wind has only the mountain's", .attacker = lava, .blow = {.skillType = Wind}, .result = 110},
    });
}

// Effects of both fighters go into one result. In the first row senjutsu_strengthen gives 2
// percent of a pool's 1000 as a flat 20 and bleeding adds 30, and only then do 10 and 50 percent
// apply: 150, 165, 247.5, so 248.
TEST(Pipeline, BuffsAndDebuffsOfBothSidesCount)
{
    // The same record serves two rows, since it must raise taijutsu from 100 to 140 and leave wind
    // alone.
    const Duelist extreme = creature("[{'effect': 'extreme_mode', 'amount': 40}]");
    // Reductions multiply: 20 and 50 percent leave 80 and then 40, where a sum of 70 would leave
    // 30. Infection uses its amount_reduce here and not its flat 9. Once raised, plus_protection
    // applies both its amounts, 90 and then 45. While fast_forward puts the damage off, even
    // petrify takes nothing away; in its last turn it does again.
    expectDamages({
        {.name = "all flat amounts before any percentage: 100 + 20 + 30, 165, 248",
         .attacker = creature(R"([{'effect': 'strengthen', 'calc_type': 'percent', 'amount': 10},
             {'effect': 'senjutsu_strengthen', 'calc_type': 'percent', 'amount': 2}])"),
         .defender = creature(R"([{'effect': 'rage', 'calc_type': 'percent', 'amount': 50},
             {'effect': 'bleeding', 'calc_type': 'number', 'amount': 30}])"),
         .result = 248},
        {.name = "a record that has run out counts, one without a calc type doesn't",
         .attacker = creature(R"([{'effect': 'power_up', 'calc_type': 'number', 'amount': 5, 'duration': 0},
             {'effect': 'strengthen', 'amount': 50}])"),
         .result = 105},
        {.name = "extreme mode with taijutsu", .attacker = extreme, .blow = {.skillType = Taijutsu}, .result = 140},
        {.name = "extreme mode with wind", .attacker = extreme, .blow = {.skillType = Wind}, .result = 100},
        {.name = "chill, up and down", .defender = creature("[{'effect': 'chill', 'amount': 5}]"), .result = 36},
        {.name = "stone", .defender = creature("[{'effect': 'petrify'}]"), .result = 0},
        {.name = "a weakened attacker",
         .attacker = creature(R"([{'effect': 'vulnerable', 'calc_type': 'percent', 'amount': 20},
             {'effect': 'infection', 'calc_type': 'number', 'amount': 9, 'amount_reduce': 50}])"),
         .result = 40},
        {.name = "stealth by its protection, then by its amount",
         .defender = creature("[{'effect': 'stealth', 'calc_type': 'percent', 'amount': 10, 'amount_protection': 50}]"),
         .result = 45},
        {.name = "plus protection, not yet raised",
         .defender = creature("[{'effect': 'plus_protection', 'calc_type': 'percent', 'amount': 10}]"),
         .result = 90},
        {.name = "plus protection, raised",
         .defender =
             creature("[{'effect': 'plus_protection', 'calc_type': 'percent', 'amount': 10, 'new_amount': 50}]"),
         .result = 45},
        {.name = "nothing is taken off damage that is put off",
         .defender = creature("[{'effect': 'petrify'}, {'effect': 'fast_forward', 'duration': 2}]"),
         .result = 100},
        {.name = "except in its last turn",
         .defender = creature("[{'effect': 'petrify'}, {'effect': 'fast_forward', 'duration': 1}]"),
         .result = 0},
    });
}

// A critical hit is worth 50 percent, and the other percentages are added to that before it is
// applied, so decrease_critical_damage of 60 leaves minus 10 percent and a hit of 90.
TEST(Pipeline, ACriticalHitAddsItsOwnPercentage)
{
    const Blow critical{.isCritical = true};
    // In the last row the fraction of 10.9 is dropped, so 50, 10, 20 and 5 make 85 percent, and
    // 200 becomes 370. The flat 7 and 3 come after that, for 380; added first they would be
    // multiplied too. A creature's increase_critical_damage is passed over, which leaves 50 + 10 +
    // 5.
    expectDamages({
        {.name = "192.5", .attacker = {.fields = "{'lightning': 5}"}, .blow = critical, .base = 125, .result = 193},
        {.name = "hamstrung below a plain hit",
         .attacker = creature("[{'effect': 'decrease_critical_damage', 'amount': 60}]"),
         .blow = critical,
         .result = 90},
        {.name = "a creature has only two of the buffs",
         .attacker = creature(R"([{'effect': 'pet_mortal', 'amount': 10},
             {'effect': 'critical_buff_n_received_stun', 'amount': 5},
             {'effect': 'increase_critical_damage', 'calc_type': 'percent', 'amount': 100}])"),
         .blow = critical,
         .result = 165},
        {.name = "50 + 10 + 20 + 5 percent, and 7 + 3",
         .attacker = {.weapon = R"([{'effect': 'mortal', 'amount': 10.9},
                          {'effect': 'attacker_critical_damage_bonus', 'calc_type': 'number', 'amount': 7}])",
                      .talents = R"({'skill_9': {'passive_stats': [
                          {'field': 'critical_damage', 'calc': 'percent', 'amount': 5},
                          {'field': 'critical_damage', 'calc': 'number', 'amount': 3}]}})",
                      .holds = "[{'effect': 'increase_critical_damage', 'calc_type': 'percent', 'amount': 20}]"},
         .blow = critical,
         .base = 200,
         .result = 380},
    });
}

// The result isn't held at 0: a flat 50 off 30 gives -20, so whoever uses it must be ready for a
// negative number.
TEST(Pipeline, ABuildTakesDamageOff)
{
    // In the gear row 148.5 ends as 148, unlike the halves elsewhere that go up. In the row of
    // 1200 the flat 200 goes first, leaving 1000. The reductions of 70 and 50 percent are added
    // and held at 90, leaving 100, and the 50 percent of skill_1024 then halves that. Three
    // talents of 10 percent apply in turn, 90, 81 and 73, while skill_1107 has no part in this.
    expectDamages({
        {.name = "to below 0",
         .defender = {.back = "[{'effect': 'damage_reduce', 'calc_type': 'number', 'amount': 50}]"},
         .base = 30,
         .result = -20},
        {.name = "gear that has its price: 80, 88, 99, 149 less the half",
         .defender = {.back = R"([{'effect': 'damage_reduce', 'amount': 20},
             {'effect': 'enemy_damage_increase', 'amount': 10}, {'effect': 'expose_defense'},
             {'effect': 'expose_defense', 'amount_taken': 50}])"},
         .result = 148},
        {.name = "120 percent are 90, and Orochi comes on top",
         .defender = {.talents = R"({'skill_8': {'reduce_damage_taken': 70}, 'skill_1024': {'reduce_damage_taken': 50},
             'skill_9': {'passive_stats': [{'field': 'damage_reduction', 'calc': 'percent', 'amount': 50},
                                           {'field': 'damage_reduction', 'calc': 'number', 'amount': 200}]}})"},
         .base = 1200,
         .result = 50},
        {.name = "three talents count once each, and Wolfram not here",
         .defender = {.talents =
                          R"({'skill_1014': {'reduce_damage_taken': 10}, 'skill_1024': {'reduce_damage_taken': 10},
             'skill_1051': {'reduce_damage_taken': 10}, 'skill_1107': {'reduce_damage_taken': 10}})"},
         .result = 73},
    });
}

// What the fighters carry stays the same, and only the state of the battle changes. Each step adds
// to the last, so the lines can't be reordered.
TEST(Pipeline, TheMomentCountsToo)
{
    Duel duel({.talents = "{'skill_1058': {'amount': 50}}", .more = "{'clan': {'training_hall': 2}}"}, creature());
    const auto damageOf = [&](Fighter& from, Fighter& to) { return calculateDamage(from, 100, to); };
    EXPECT_EQ(damageOf(duel.attacker, duel.defender), 100);

    // The training hall counts only in this mode, and raises 100 to 160 for its owner.
    duel.fight.setup.BATTLE_MODE = "CLAN";
    EXPECT_EQ(damageOf(duel.attacker, duel.defender), 160);
    // The cost of the skill in progress sets off the talent and doubles the damage, 160 to 320.
    duel.attacker.health_manager.temp_skill_cp_cost = 201;
    EXPECT_EQ(damageOf(duel.attacker, duel.defender), 320);
    // Adds 30 percent for whoever attacks: 320 becomes 416, and the creature, which has neither
    // hall nor talent, goes from 100 to 130.
    duel.vars.IS_COMBUSTION = true;
    EXPECT_EQ(damageOf(duel.attacker, duel.defender), 416);
    EXPECT_EQ(damageOf(duel.defender, duel.attacker), 130);
}

// An enemy's id and the kind of skill together double the damage, halve it or leave it alone. The
// odd 301 shows that a half is rounded down, from 150.5 to 150. ene_2102 halves only genjutsu, and
// ene_1 stands for an enemy without an entry.
TEST(Pipeline, AFewEnemiesHaveWeaknesses)
{
    const std::tuple<const char*, int, int> cases[] = {
        {"ene_2104", Water, 602},    {"ene_2102", Genjutsu, 150}, {"ene_2102", Taijutsu, 301},
        {"ene_2103", Taijutsu, 150}, {"ene_2106", Taijutsu, 602}, {"ene_1", Water, 301},
    };
    for (const auto& [id, skillType, damage] : cases) {
        Duel duel(creature(), creature());
        // The Duel only provides a battle here: the enemy that is hit is a third fighter, created
        // with the id of the row.
        EXPECT_EQ(addElementalDamage(301, skillType, duel.enemy("{}", Team::Enemy, id)), damage) << id;
    }
}

} // namespace
} // namespace combat
