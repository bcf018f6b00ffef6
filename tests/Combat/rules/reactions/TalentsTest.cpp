/*
 * Checks what talents, sage skills and held effects add to a fighter's figures, and the chances
 * they give to copy, counter, steal, resist, freeze or confuse. Each test builds a Duel from short
 * records, scripts the dice and calls one rule or a few directly, then compares the returned
 * value, the lines of the outcome or the state left behind. Dice sit on both sides of a threshold,
 * so a pair such as 20 and 21 pins down the comparison. Where several calls share one script,
 * their order matters, because every roll takes the next die.
 */
#include "Combat/rules/reactions/Damage.h"
#include "Combat/rules/reactions/Duel.h"
#include "Combat/rules/reactions/Steps.h"

namespace combat {
namespace {

TEST(PassiveStats, OnlySageSkillsAndEffectsHeedTheirConditions)
{
    // The amounts that may count are powers of two, so a sum tells which entries took part: 5 can
    // only be 1 + 4. The dodge entry belongs to another field, and the 16 must stay out because
    // its effect has a duration of 0.
    const Duelist learned{
        .talents =
            "{'skill_9': {'passive_stats': [{'field': 'damage', 'calc': 'percent', 'amount': 1, 'types': [4]}]}}",
        .sage = R"({'skill_3900': {'passive_stats': [{'field': 'damage', 'calc': 'percent', 'amount': 2, 'types': [4]},
            {'field': 'damage', 'calc': 'number', 'amount': 4, 'skills': ['skill_77']},
            {'field': 'dodge', 'amount': 100}]}})",
        .holds = R"([{'effect': 'kyubi_mode', 'passive_stats': [{'field': 'damage', 'amount': 8, 'taijutsu': true}]},
            {'effect': 'monkey_sage', 'duration': 0, 'passive_stats': [{'field': 'damage', 'amount': 16}]}])"};
    // The talent's 1 counts even where its types don't match. Type 4 adds 2 for Earth, and
    // skill_77:2 still matches skill_77 despite its suffix. A talent skill passes for taijutsu,
    // which adds 8, while a weapon blow meets none of the conditions, even with a matching type
    // and id.
    const std::pair<Blow, double> cases[] = {
        {{}, 1},
        {{.skillType = Earth}, 3},
        {{.skillType = Wind, .skillId = "skill_77:2"}, 5},
        {{.skillType = Taijutsu}, 9},
        {{.skillType = TalentType, .skillId = "skill_1003"}, 9},
        {{.isWeapon = true, .skillType = Taijutsu, .skillId = "skill_77"}, 1},
    };
    for (const auto& [blow, sum] : cases) {
        Duel duel(learned, creature(), blow);
        EXPECT_EQ(talentStat(duel.attacker, u"damage"), sum) << blow.skillType << blow.skillId;
    }
}

// One row of the table below: a rule that yields a number, the fighter it is asked about and the
// exact result. The plain function pointer admits only lambdas without captures.
struct FigureCase {
    const char* name;
    double (*figure)(Fighter&);
    Duelist fighter;
    double expected;
};

double maxHpOn5005(Fighter& fighter)
{
    // A base of 5005 makes 10 percent come to 500.5, so a figure that is cut to a whole number can
    // be told from one that isn't.
    return getIncreaseMaxHPByTalent(fighter, 5005);
}

TEST(Talents, FiguresComeFromTheFirstTalentOfAGroupAndFromPassiveStats)
{
    // A function pointer must match its signature exactly, so these wrappers convert what the
    // rules return to the double that the table expects.
    const auto hpRegained = [](Fighter& fighter) -> double { return checkRecoverHPFromTalent(fighter); };
    const auto cpRegained = [](Fighter& fighter) -> double { return checkRecoverCPFromTalent(fighter); };
    const auto purifyWhenLow = [](Fighter& fighter) -> double {
        return checkForIncreasePurifyFromHPPercentage(fighter);
    };
    const Duelist blessedBeast = creature(R"([{'effect': 'bless', 'passive_stats': [
        {'field': 'dodge', 'amount': 5}, {'field': 'hp_regen', 'calc': 'number', 'amount': 5}]}])");
    // The first row adds 500, cut from 500.5, to the passive's full 500.5; the flat 7 is left out,
    // and so is skill_1046, since skill_1003 comes first in the group. For the sage skills, 1 and
    // 6 percent of 8000 make 560, and the untyped flat 300 brings 860. A purify_chance_on of 0
    // gives 0 and drops the passive's 2 as well.
    const FigureCase cases[] = {
        {"the share is cut, the passive's isn't",
         maxHpOn5005,
         {.talents =
              R"({'skill_1046': {'increase_max_hp': 999}, 'skill_1003': {'increase_max_hp': 10, 'passive_stats': [
             {'field': 'max_hp', 'calc': 'percent', 'amount': 10}, {'field': 'max_hp', 'calc': 'number', 'amount': 7}]}})"},
         1000.5},
        {"flat",
         maxHpOn5005,
         {.talents = "{'skill_1052': {'increase_max_hp': 9}, 'skill_1046': {'increase_max_hp': 40}}"},
         40},
        {"of the chakra", maxHpOn5005, {.talents = "{'skill_1052': {'increase_max_hp': 9}}"}, 90},
        {"two sage skills, and the flat entries that always count",
         [](Fighter& fighter) { return getIncreaseMaxHPBySenjutsu(fighter, 8000); },
         {.sage = R"({'skill_3001': {'increase_max_hp': 1}, 'skill_3208': {'increase_max_hp': 6, 'passive_stats': [
             {'field': 'max_hp', 'calc': 'number', 'amount': 300}, {'field': 'max_hp', 'calc': 'percent', 'amount': 5},
             {'field': 'max_hp', 'calc': 'number', 'amount': 9, 'types': [1]}]}})"},
         860},
        {"chakra",
         getIncreaseMaxCPByTalent,
         {.talents = R"({'skill_1010': {'increase_max_cp': 50}, 'skill_100001': {'increase_max_cp': 20,
              'passive_stats': [{'field': 'max_cp', 'calc': 'percent', 'amount': 1}]}})",
          .sage = "{'skill_3208': {'increase_max_cp': 4}}"},
         25},
        {"purify",
         getIncreasePurifyByTalent,
         {.talents = R"({'skill_1061': {'increase_purify_chance': 50}, 'skill_1102': {'purify_chance_on': 400,
             'passive_stats': [{'field': 'purify', 'amount': 2}]}})"},
         5},
        {"purify without a rate",
         getIncreasePurifyByTalent,
         {.talents = "{'skill_1051': {'purify_chance_on': 0, 'passive_stats': [{'field': 'purify', 'amount': 2}]}}"},
         0},
        {"at half the chakra", purifyWhenLow, {.holds = "[{'effect': 'cp_shield_and_increase_purify'}]"}, 100},
        {"not for a creature", purifyWhenLow, creature("[{'effect': 'cp_shield_and_increase_purify'}]"), 0},
        {"agility",
         getFlatAgilityByTalent,
         {.talents = "{'skill_1119': {'max_hp_count': 400, 'increase_agility': 2}}"},
         6},
        {"accuracy", getIncreaseAccuracyByTalent, {.talents = "{'skill_1006': {'increase_accuracy': 7.9}}"}, 7},
        {"a creature's effects count for its dodge", getIncreaseDodgeByTalent, blessedBeast, 5},
        {"but don't regenerate it", hpRegained, blessedBeast, 0},
        {"at exactly that share of life",
         hpRegained,
         {.talents = R"({'skill_1045': {'amount': 1}, 'skill_1046': {'amount': 100, 'chance': 50},
             'skill_1051': {'amount': 2, 'passive_stats': [{'field': 'hp_regen', 'calc': 'number', 'amount': 0.25},
                                                           {'field': 'hp_regen', 'calc': 'percent', 'amount': 1.025}]}})"},
         14},
        {"below it", hpRegained, {.talents = "{'skill_1046': {'amount': 100, 'chance': 51}}"}, 100},
        {"low on chakra", cpRegained, {.talents = "{'skill_1052': {'amount': 2.59, 'chance': 51}}"}, 25},
        {"not low", cpRegained, {.talents = "{'skill_1052': {'amount': 2, 'chance': 50}}"}, 0},
    };
    for (const FigureCase& row : cases) {
        // Fighters start at exactly half of their life and chakra, which is why a limit of 50 in
        // the table doesn't count as low and 51 does.
        Duel duel(row.fighter, creature());
        EXPECT_EQ(row.figure(duel.attacker), row.expected) << row.name;
    }
}

TEST(Talents, EachSkillHasOneChanceAtAShorterCooldown)
{
    Duel duel({.talents = "{'skill_1057': {'chance': 10, 'cooldown_chance': 50}}",
               .sage = "{'skill_3101': {'cooldown_decrease': 2, 'cooldown': 0}}"},
              {});
    // The second call for the same skill still takes a die, though it can't succeed any more: the
    // 1s are spent on those repeats. The fighter without the talent takes none, which leaves 11
    // and 10 for the free cast with its chance of 10.
    duel.dice.fall({51, 1, 50, 1, 11, 10});
    EXPECT_FALSE(getCooldownReduceFromTalent(duel.attacker, "skill_1"));
    EXPECT_FALSE(getCooldownReduceFromTalent(duel.attacker, "skill_1"));
    EXPECT_TRUE(getCooldownReduceFromTalent(duel.attacker, "skill_2"));
    EXPECT_FALSE(getCooldownReduceFromTalent(duel.attacker, "skill_2"));
    EXPECT_FALSE(getCooldownReduceFromTalent(duel.defender, "skill_2"));
    // The sage skill keeps its own count, so it still helps skill_2 after the talent has done so,
    // but also just once.
    EXPECT_EQ(getCooldownReduceFromSenjutsu(duel.attacker, "skill_2"), 2);
    EXPECT_EQ(getCooldownReduceFromSenjutsu(duel.attacker, "skill_2"), 0);
    EXPECT_FALSE(noCPCostFromTalent(duel.attacker));
    EXPECT_TRUE(noCPCostFromTalent(duel.attacker));
    EXPECT_EQ(duel.outcome(), QStringList({"A: Cooldown Reduction", "A: Cooldown Reduction", "A: Future Vision"}));
}

TEST(Talents, TheEyesCopyAndTurnBackUntilTheyHaveRevived)
{
    Duel duel({}, {.talents = R"({'skill_1018': {'chance': 20}, 'skill_1019': {'chance': 30, 'passive_stats': [
        {'field': 'copy_jutsu_chance', 'amount': 4.5}, {'field': 'genjutsu_rebound_chance', 'amount': 5}]}})"});
    // Copying has 20 + 4.5 = 24.5, and 25 still succeeds while 26 doesn't. Turning back has 30 +
    // 5, so 35 succeeds and 36 doesn't. The final 1 would win either roll, so the refusals further
    // down can't be put down to bad luck.
    duel.dice.fall({25, 26, 35, 36, 1});
    EXPECT_TRUE(checkCopySkill(duel.defender, "skill_5"));
    EXPECT_EQ(duel.vars.COPY_SKILL_ID_SAVE, "skill_5");
    EXPECT_FALSE(checkCopySkill(duel.defender, "skill_6"));
    // A failed attempt also clears the saved id; otherwise the skill copied before would still be
    // waiting there.
    EXPECT_EQ(duel.vars.COPY_SKILL_ID_SAVE, "");
    EXPECT_TRUE(checkReboundEffects(duel.defender));
    EXPECT_FALSE(checkReboundEffects(duel.defender));
    EXPECT_FALSE(checkReboundEffects(duel.attacker)) << "without a chance there is no roll";

    const Effect stun = duel.holds(duel.defender, "{'effect': 'stun', 'duration': 1}");
    EXPECT_FALSE(checkCopySkill(duel.defender, "skill_5"));
    // The stun is ended before the revival is marked, so that each refusal has one cause.
    stun.set("duration", 0);
    duel.vars.revived(duel.defender.place) = true;
    EXPECT_FALSE(checkCopySkill(duel.defender, "skill_5"));
    EXPECT_FALSE(checkReboundEffects(duel.defender));
}

TEST(Talents, ACounterNeedsItsBuffAndGoesByTheSkillEquipped)
{
    // When both skills are equipped, skill_7036 decides even though it is listed second. Without
    // the buff, or without either skill, no counter is dealt and the saved id is empty.
    const std::pair<Duelist, QString> cases[] = {
        {{.holds = "[{'effect': 'counter_effect'}]", .skills = "skill_7037,skill_7036"}, "skill_7038"},
        {{.holds = "[{'effect': 'counter_effect'}]", .skills = "skill_7037"}, "skill_7039"},
        {{.holds = "[{'effect': 'counter_effect'}]"}, ""},
        {{.skills = "skill_7036"}, ""},
    };
    for (const auto& [defender, counter] : cases) {
        Duel duel(creature(), defender);
        EXPECT_EQ(dealCounterSkill(duel.defender), !counter.isEmpty());
        EXPECT_EQ(duel.vars.COPY_SKILL_ID_SAVE, counter);
    }
}

TEST(Talents, AStolenSkillGoesOnCooldown)
{
    Duel duel({.sage = "{'skill_3005': {'setCooldown': 2}}"}, {});
    CharacterModel& victim = *duel.defender.asCharacter();
    // The test keeps a share of the skill it hands to the victim, so it can read the cooldown that
    // the theft sets.
    const auto skill = std::make_shared<Skill>("skill_6", Value::record());
    victim.actions_manager.character_skills_mc.push_back(skill);

    victim.skills_with_cooldown = QStringList();
    EXPECT_FALSE(checkStealJutsu(duel.attacker));
    victim.skills_with_cooldown = {"skill_5", "skill_6"};
    // The resistance stops the theft although there are now skills to take. Setting its duration
    // to 0 through this handle reaches the effect that the victim holds, and the next attempt
    // succeeds.
    const Effect resistance = duel.holds(victim, "{'effect': 'debuff_resist', 'duration': 1}");
    EXPECT_FALSE(checkStealJutsu(duel.attacker));
    resistance.set("duration", 0);

    // The die is a fraction that picks from the list: 0.5 of two entries lands on the second,
    // skill_6. Its cooldown becomes 3, one more than setCooldown.
    duel.dice.fall({0.5});
    EXPECT_TRUE(checkStealJutsu(duel.attacker));
    EXPECT_EQ(duel.vars.COPY_SKILL_ID_SAVE, "skill_6");
    EXPECT_EQ(skill->cooldown, 3);
}

TEST(Talents, ADebuffIsTurnedBackOnceOrResisted)
{
    // The rebound is rolled first, at 20, and the resistance only if that fails, at 30. Once
    // turned back, a debuff can't be turned back again: the warded attacker gets just the
    // resistance roll, and 31 misses it.
    const Duelist warded{.talents = R"({'skill_9': {'passive_stats': [{'field': 'debuff_rebound_chance', 'amount': 20},
        {'field': 'debuff_resist_chance', 'amount': 30}]}})"};
    expectOutcomes(
        [](Duel& duel) {
            const Effect debuff = effectOf("{'effect': 'blind', 'duration': 2}");
            duel.defender.effects_manager.addDebuff(debuff);
            // The mark of a turned debuff must not end up on the effect that was passed in, or its
            // next use would count as turned already.
            EXPECT_FALSE(debuff.has("tf_rebounded"));
            // An instant kill can be neither resisted nor turned back, whatever the chances are.
            EXPECT_FALSE(tfRollDebuffResist(duel.defender, effectOf("{'effect': 'instant_kill'}")));
            EXPECT_FALSE(tfRollDebuffRebound(duel.defender, effectOf("{'effect': 'instant_kill'}")));
        },
        {
            {.name = "turned back, where it can only be resisted",
             .attacker = warded,
             .defender = warded,
             .dice = {20, 31},
             .outcome = {"D: Debuff Reversed", "A gets blind for 2"}},
            {.name = "resisted", .defender = warded, .dice = {21, 30}, .outcome = {"D: Debuff Resisted"}},
            {.name = "neither", .defender = warded, .dice = {21, 31}, .outcome = {"D gets blind for 2"}},
        });
}

TEST(Talents, CrystalAndWolframHardenTheDefender)
{
    Duel duel(creature(), {.talents = R"({'skill_1110': {'resist_debuff_chance': 10},
        'skill_1107': {'chance': 20, 'damage_count': 100, 'reduce_damage_taken': 15}})"});
    // Wolfram rolls before it looks at the damage. The first 20 is a winning roll wasted on 100
    // damage, which isn't above the limit of 100; 21 then fails for 101 damage and the second 20
    // succeeds. Crystal gets 11 and 10 against its chance of 10.
    duel.dice.fall({20, 21, 20, 11, 10});
    calculateChanceFromTalent_Wolfram(duel.defender, 100);
    calculateChanceFromTalent_Wolfram(duel.defender, 101);
    EXPECT_EQ(duel.outcome(), QStringList());
    calculateChanceFromTalent_Wolfram(duel.defender, 101);
    EXPECT_EQ(duel.outcome(), QStringList({"D gets wolfram 15 percent for 1"}));

    // The field is set anew by each call, to false by the 11 and to true by the 10.
    for (const bool resists : {false, true}) {
        getDebuffResistByTalent(duel.defender);
        EXPECT_EQ(duel.defender.debuff_resist, resists);
    }
}

TEST(Talents, WhoeverPoisonsMayConfuse)
{
    Duel duel(creature(), {.talents = "{'skill_1101': {'chance': 10, 'chaos_duration': 2, 'hp_recover': 70}}"});
    duel.dice.fall({10});
    // The rule is given the one who poisons and confuses the opponent. The creature has no such
    // talent, so the next call adds nothing.
    getChanceToInflictChaosByTalent(duel.defender);
    getChanceToInflictChaosByTalent(duel.attacker);
    EXPECT_EQ(duel.outcome(), QStringList({"A gets chaos for 2"}));
    // The talent's hp_recover is left on its owner.
    EXPECT_EQ(duel.defender.asCharacter()->ultimate_string, 70);
}

TEST(Talents, AFreezeHasASecondChance)
{
    // The talent's own roll must be below 10, so 10 already fails and leads to the second roll,
    // against the stat. There 20 is enough, but the freeze then lasts 1 turn instead of the
    // talent's 3.
    const Duelist icy{.talents = R"({'skill_1042': {'chance': 10, 'duration': 3,
        'passive_stats': [{'field': 'freeze_chance', 'amount': 20}]}})"};
    expectOutcomes(
        [](Duel& duel) { checkFreezeEnemy(duel.defender, duel.attacker); },
        {
            {.name = "the talent", .attacker = icy, .dice = {9}, .outcome = {"D gets frozen 80 percent for 3"}},
            {.name = "the stat", .attacker = icy, .dice = {10, 20}, .outcome = {"D gets frozen 80 percent for 1"}},
            {.name = "neither", .attacker = icy, .dice = {10, 21}},
        });

    Duel duel(icy, creature());
    duel.dice.fall({9});
    checkFreezeEnemy(duel.defender, duel.attacker);
    // Frozen at 80 percent, the target takes 20 of 100.
    EXPECT_EQ(calculateDamage(duel.defender, 100, duel.defender), 20) << "ice softens a blow";
}

} // namespace
} // namespace combat
