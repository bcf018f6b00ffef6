/*
 * Checks what happens to held effects as turns pass. In a turn showActiveEffects takes the tolls,
 * shows what is held and returns the key that decides the turn, or an empty string;
 * deductDurationOfEffects then counts down and drops or refiles entries. The tests call the two in
 * that order, since a toll belongs to the turns that are still left. Other tests cover what the
 * start of a turn or round brings: passives from gear and talents, snake shadow and the clearing
 * of debuffs.
 */
#include "Combat/rules/effects/Ticks.h"
#include "Combat/rules/effects/EffectsTest.h"
#include "Combat/rules/flow/Turn.h"

namespace combat {

using EffectTicks = EffectsTest;

TEST_F(EffectTicks, AnEffectGivenForTwoTurnsIsListedAndRunsOutByItsKind)
{
    Fighter& ogre = enemy();
    // All are given 2 turns. Bless is held for 3 and shows the held number; strengthen shows one
    // less than it holds, so at strengthen:2 it shows 1 and at 1 nothing. Rampage is never counted
    // down. Poison and burn reach 0 after their second toll, stay listed for one more turn without
    // a toll and are then dropped.
    const struct {
        const char* key;
        bool isBuff;
        QStringList turns; // at each of three turns: what is shown > what is held afterwards
    } cases[] = {
        {"strengthen", true, {"Strengthen 2 > strengthen:2", "Strengthen 1 > strengthen:1", " > "}},
        {"bless", true, {"Bless 3 > bless:2", "Bless 2 > bless:1", "Bless 1 > "}},
        {"rampage", true, {"Rampage > rampage:2", "Rampage > rampage:2", "Rampage > rampage:2"}},
        {"poison", false, {"Poison -50 HP | Poison 2 > poison:1", "Poison -50 HP | Poison 1 > poison:0", " > "}},
        {"burn", false, {"Burn -50 HP > burn:1", "Burn -50 HP > burn:0", " > "}},
    };
    for (const auto& c : cases) {
        ogre.effects_manager.clearAllEffect();
        (c.isBuff ? buff : debuff)(
            ogre, QString("{'effect': '%1', 'duration': 2, 'calc_type': 'percent', 'amount': 5}").arg(c.key));
        // Throws away texts from adding the effect, so that the first turn starts clean.
        texts();
        for (const QString& turn : c.turns) {
            EXPECT_EQ(showActiveEffects(ogre), "");
            deductDurationOfEffects(ogre);
            // Read after the countdown, so a text from either call would appear here.
            EXPECT_EQ(shown() + " > " + listed(ogre.effects_manager.getActiveEffects()), turn);
        }
    }
}

TEST_F(EffectTicks, EachTakesItsTollFromItsOwnField)
{
    Fighter& ogre = enemy("{'enemy_cp': 500}");
    // The fields differ on purpose, so the change shows which one was read: amount is 5, amount_cp
    // 2, amount_reduce 3 and frostbite_amount 4. Five percent of 1000 life is 50 and two percent
    // of 500 chakra is 10. With skip_turn held, prison takes its chakra but no life, regeneration
    // gives nothing, and inquisitor still takes its 30.
    const struct {
        const char *key, *calc;
        bool skipsTurn;
        int hp, cp;
    } cases[] = {
        {"burn", "number", false, -5, 0},        {"regeneration", "percent", false, 50, 0},
        {"peace", "percent", false, 0, 10},      {"prison", "percent", false, -50, -10},
        {"cp_burn", "number", false, 0, -2},     {"infection", "percent", false, -30, 0},
        {"chill", "percent", false, -40, 0},     {"chill", "number", false, 0, 0},
        {"bleeding", "percent", false, 0, 0},    {"prison", "percent", true, 0, -10},
        {"regeneration", "percent", true, 0, 0}, {"inquisitor", "percent", true, -30, 0},
    };
    for (const auto& c : cases) {
        holdsOnly(ogre, c.skipsTurn ? "skip_turn:1" : "");
        holds(ogre, QString(R"({'effect': '%1', 'calc_type': '%2', 'duration': 1, 'amount': 5, 'amount_cp': 2,
                                'amount_reduce': 3, 'frostbite_amount': 4})")
                        .arg(c.key, c.calc));
        // At 200 neither limit is near, so gains and losses come through whole.
        setPools(ogre, 200, 200);
        showActiveEffects(ogre);
        EXPECT_EQ(poolsOf(ogre), QString("%1/1000 %2/500").arg(200 + c.hp).arg(200 + c.cp)) << c.key << ' ' << c.calc;
    }
}

TEST_F(EffectTicks, WhatATurnsStartGivesIsNamedOnceWithTheRest)
{
    dice.fallAlways(100);
    // A condition of 100 lets the talent work at full life.
    given("senjutsu", "{'id': 'skill_3006:1', 'hp_condition': 100, 'amount': 5, 'increase_accuracy': 5}");
    CharacterModel& hero = character(Team::Player, {.sageSkills = "skill_3006:1"});
    enemy();
    fight.agility_bar_manager.setupHeadsAndAgility();
    setupViewForAmbush(hero);
    // Exactly one text for each buff: they must not be shown when given and then again in the
    // listing.
    EXPECT_THAT(texts(), testing::ElementsAre("Toad Spirit: Concentration 1", "Toad Spirit: Attention 1"));
}

TEST_F(EffectTicks, TheStrongestHoldDecidesTheTurn)
{
    Fighter& ogre = enemy();
    // Order of adding does not matter where one hold outranks another: pet_chaos beats a barrier
    // added before it, barrier beats meridian_seal, and that beats tease. Between tease and
    // restriction the one added last decides. Weaken does not hold a turn at all.
    const std::pair<QStringList, const char*> cases[] = {
        {{"weaken"}, ""},
        {{"sleep", "chaos"}, "sleep"},
        {{"prison"}, "prison"},
        {{"barrier", "pet_chaos", "tease"}, "pet_chaos"},
        {{"barrier", "meridian_seal"}, "barrier"},
        {{"meridian_seal", "tease"}, "meridian_seal"},
        {{"restriction", "tease"}, "tease"},
        {{"tease", "restriction"}, "restriction"},
    };
    for (const auto& [keys, kind] : cases) {
        ogre.effects_manager.clearAllEffect();
        for (const QString& key : keys)
            debuff(ogre, QString("{'effect': '%1', 'duration': 1}").arg(key));
        EXPECT_EQ(showActiveEffects(ogre), kind) << keys.join(' ').toStdString();
    }

    ogre.effects_manager.clearAllEffect();
    debuff(ogre, "{'effect': 'stun', 'duration': 2}");
    // A stun given for 2 turns costs exactly two, and the third is free.
    for (const char* kind : {"stun", "stun", ""}) {
        EXPECT_EQ(showActiveEffects(ogre), kind);
        deductDurationOfEffects(ogre);
    }
}

TEST_F(EffectTicks, ATollThatKillsLeavesNothingHeld)
{
    Fighter& ogre = enemy();
    for (const char* key : {"burn", "poison", "blaze"})
        debuff(ogre, QString("{'effect': '%1', 'duration': 3, 'amount': 600}").arg(key));
    showActiveEffects(ogre);
    deductDurationOfEffects(ogre);
    // The first 600 leaves 400 and the next takes life to 0, never below it.
    EXPECT_EQ(poolsOf(ogre), "0/1000 1000/1000");
    // Three turns were given, so the countdown alone would have left entries: death clears them.
    EXPECT_EQ(debuffsOf(ogre), "");
}

TEST_F(EffectTicks, TheCountdownFilesEachRecordWhereItSaysItBelongs)
{
    Fighter& ogre = enemy();
    for (const char* record : {"{'effect': 'a', 'duration': 5}", "{'effect': 'b', 'duration': 5, 'is_self': true}",
                               "{'effect': 'c', 'duration': 5, 'is_self': true, 'is_debuff': true}",
                               "{'effect': 'evade', 'duration': 0, 'is_master_buff': true}"})
        ogre.effects_manager.dataBuff.push_back(effectOf(record));
    deductDurationOfEffects(ogre);
    // A record without flags moves to the debuffs, is_self keeps b among the buffs, and is_debuff
    // outweighs is_self for c. Evade stays listed at 0 and does not go below it.
    EXPECT_EQ(buffsOf(ogre), "b:4 evade:0");
    EXPECT_EQ(debuffsOf(ogre), "a:4 c:4");
}

TEST_F(EffectTicks, AParasiteFeedsItsCasterForAsLongAsThatLives)
{
    Fighter &carrier = character(Team::Player), &bystander = enemy(), &caster = enemy();
    // The caster has to be the opponent while the parasite is added, because that is when the
    // carrier's effect is tied to it.
    facing(caster, carrier);
    debuff(carrier, "{'effect': 'parasite', 'duration': 3, 'calc_type': 'percent', 'amount': 10}");
    setPools(carrier, 300, 0);
    setPools(caster, 100, 0);
    // The carrier now faces somebody else; the life must still go to the caster.
    facing(carrier, bystander);

    showActiveEffects(carrier);
    // Ten percent of the carrier's current 300 is 30, which takes the caster from 100 to 130.
    EXPECT_EQ(caster.health_manager.current_hp, 130);
    setPools(caster, 0, 0);
    showActiveEffects(carrier);
    // Still 270 after the second call: once the caster has fallen, the toll is not taken either.
    EXPECT_EQ(carrier.health_manager.current_hp, 270);
}

TEST_F(EffectTicks, SnakeShadowConfusesAtEveryOtherTurn)
{
    Fighter& ogre = enemy();
    for (int left = 0; left <= 7; ++left) {
        ogre.effects_manager.clearAllEffect();
        holds(ogre, "{'effect': 'snake_shadow', 'chaos_duration': 2}").set("duration", left);
        checkForSnakeShadow(ogre);
        // Chaos comes at 1, 3 and 5 turns left, but not at 7. When it is absent, the lookup gives
        // an effect whose duration reads 0.
        EXPECT_EQ(ogre.getEffect(u"chaos").duration(), left % 2 == 1 && left < 7 ? 2 : 0) << left;
    }
}

TEST_F(EffectTicks, ADebuffClearPurifiesAtTheStartOfTheRound)
{
    Fighter& ogre = enemy();
    // At 0 the clear has run out and must not purify.
    holdsOnly(ogre, "debuff_clear_next_turn:0 stun:1");
    checkPurifyOnRoundStart(ogre);
    EXPECT_EQ(debuffsOf(ogre), "stun:1");
    holdsOnly(ogre, "illuminated_chakra_mode:1 stun:1");
    checkPurifyOnRoundStart(ogre);
    EXPECT_EQ(debuffsOf(ogre), "");
    EXPECT_EQ(shown(), "Debuff Clear");
}

TEST_F(EffectTicks, LowLifeBringsTheBuffsOfToadSpiritAndGear)
{
    given("senjutsu", "{'id': 'skill_3006:1', 'hp_condition': 30, 'amount': 8, 'increase_accuracy': 9}");
    // Here the gear's chance is the share of life below which it works, not a roll, so no dice are
    // queued. The duration of 9 is not used either: power_up is held for 4.
    Fighter& ninja =
        character(Team::Player, {.weapon = R"([{'effect': 'accuracy_up_below_hp', 'chance': 50, 'amount': 7},
                                                            {'effect': 'power_up_when', 'chance': 50, 'duration': 9}])",
                                 .back = "[{'effect': 'agility_up_when', 'chance': 31}]",
                                 .sageSkills = "skill_3006:1"});
    // Gear needs life strictly below its share: 230 of 460 is exactly 50 percent and does nothing,
    // 229 does. The toad spirit, with its limit of 30, wakes at 140 (30.4 percent) but not at 141
    // (30.7), as if the share were rounded to a whole percent.
    const std::pair<int, const char*> cases[] = {
        {230, ""},
        {229, "increase_accuracy:2 power_up:4"},
        {141, "increase_accuracy:2 power_up:4 increase_agility:2"},
        {140, "toad_concentration:2 toad_attention:2 increase_accuracy:2 power_up:4 increase_agility:2"},
    };
    for (const auto& [hp, buffs] : cases) {
        ninja.effects_manager.clearAllEffect();
        setPools(ninja, hp, 0);
        // The order of these calls is the order of the expected list: toad spirit, accuracy, then
        // the remaining gear.
        getCriticalAndAccuracyWhenHPBelow(ninja);
        getAccuracyBelowHP(ninja);
        checkPassiveEffects(ninja);
        EXPECT_EQ(buffsOf(ninja), buffs) << hp << " of 460";
    }
    EXPECT_EQ(ninja.getEffect(u"toad_attention").amount(), 9);
}

// ---- Gear and talents. Each case is a fight of its own, since gear is read once a battle.

struct PassiveCase {
    const char* gear;
    // Rolls in the order the gear asks for them; left empty where nothing is drawn.
    std::vector<double> dice;
    const char* texts;
    // What the ninja holds beforehand, in the form that holdsOnly takes.
    const char* held = "";
};

// GoogleTest finds this by argument lookup and prints the gear for a case, where it would
// otherwise dump the bytes of the struct.
void PrintTo(const PassiveCase& c, std::ostream* out)
{
    *out << c.gear;
}

// Joins the effects fixture with a parameter, so that TEST_P can use both the helpers and
// GetParam.
class GearPassives : public EffectsTest, public testing::WithParamInterface<PassiveCase> {};

// At 230 of 460 HP and 100 of 460 CP.
const PassiveCase passiveCases[] = {
    {"[{'effect': 'hp_recover', 'amount': 10}, {'effect': 'recover_hp_every_turn', 'amount': 7, 'calc_type': "
     "'number'}]",
     {100, 100},
     " HP +53 HP"},
    {"[{'effect': 'hp_cp_recover', 'amount': 10, 'amount_cp': 5, 'chance': 30}]", {31}, " CP +23 CP"},
    {"[{'effect': 'hp_recover', 'amount': 10, 'calc_type': 'number', 'hp_requirement': 51}]", {1}, " HP +46 HP"},
    {"[{'effect': 'hp_recover', 'amount': 10, 'hp_requirement': 50}]", {1}, ""},
    {"[{'effect': 'hp_recover_below', 'amount': 10, 'active_when': 50}, {'effect': 'cp_recover_below', 'amount': 10, "
     "'active_when': 21}]",
     {},
     " HP +46 HP"},
    {"[{'effect': 'hp_recover_below_cp', 'amount': 5, 'active_when': 22}, {'effect': 'cp_recover', 'amount': 1}]",
     {},
     " HP +23 HP |  CP +4 CP"},
    {"[{'effect': 'recover_hp_cp_debuff', 'amount': 10}]", {}, ""},
    {"[{'effect': 'recover_hp_cp_debuff', 'amount': 10}]", {}, " HP +46 HP |  CP +46 CP", "stun:0"},
    {"[{'effect': 'rewind', 'amount': 2, 'chance': 40}, {'effect': 'rewind', 'amount': 1, 'chance': 40}]",
     {41, 40},
     "Rewind Cooldown 1"},
    {"[{'effect': 'attribute_change', 'duration': 1}, {'effect': 'dodge_change', 'chance': 50}]",
     {100},
     "Increase Critical Chance"},
};

// Recoveries of one pool are summed into one text: 10 percent of 460 is 46, plus a flat 7 makes
// 53. An hp_requirement of 50 fails at exactly half life, while active_when 50 accepts it. Chakra
// stands at 21.7 percent, so 22 passes and 21 does not. A stun at 0 still counts as a debuff for
// recover_hp_cp_debuff, and a failed roll for hp_cp_recover stops the life but not the chakra.
TEST_P(GearPassives, ActAtTheStartOfATurn)
{
    const PassiveCase& c = GetParam();
    Fighter& ninja = character(Team::Player, {.accessory = c.gear});
    setPools(ninja, 230, 100);
    holdsOnly(ninja, c.held);
    // Queued after the set-up, so the first roll goes to the passives.
    dice.fall(c.dice);
    checkPassiveEffects(ninja);
    EXPECT_EQ(shown(), c.texts);
}

INSTANTIATE_TEST_SUITE_P(Gear, GearPassives, testing::ValuesIn(passiveCases));

TEST_F(EffectTicks, TalentsAddToWhatGearRecoversAndOnlyTheWeaponCanBeDisabled)
{
    given("talents", "{'id': 'skill_1045:1', 'amount': 100}");
    given("talents", "{'id': 'skill_1024:1', 'recover_after_half_hp': 5}");
    Fighter& ninja = character(Team::Player, {.weapon = "[{'effect': 'cp_recover', 'amount': 50}]",
                                              .back = "[{'effect': 'cp_recover', 'amount': 10}]",
                                              .talents = "skill_1045:1,skill_1024:1"});
    // One point under half of 460, which the second talent requires.
    setPools(ninja, 229, 0);
    holdsOnly(ninja, "disable_weapon_effect:1 disable_back_item:1");
    checkPassiveEffects(ninja);
    // Life is the flat 100 plus 5 percent of 460, 23. Chakra is the back item's 10 percent, 46:
    // the weapon's 50 percent is switched off, while disable_back_item has no influence here.
    EXPECT_EQ(shown(), " HP +123 HP |  CP +46 CP");
}

} // namespace combat
