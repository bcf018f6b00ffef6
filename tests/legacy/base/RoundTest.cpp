/*
 * Checks what a fighter says, and how its pools, effects and cooldowns change, when effects begin,
 * run on or end and when a round's results arrive. Effects are put on either loudly, through the
 * fighter's own setters, or silently, through give and afflict; then a round is started and the
 * collected words are compared in exact order. Reading the words also empties them, so every check
 * covers what was said since the one before. The battle type decides whether a round's results are
 * merely told or also applied.
 */
#include "legacy/client/battle/PlaybackServices.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/support/Dice.h"
#include "legacy/support/FighterTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::IsEmpty;
using Key = DBCharacterData;

// What a fighter says and does when its turn begins. The library's text 330 reads "text 330", but for a few with places
// to fill.
struct LegacyRound : FighterTest {
    // The fighter member is already built when this body runs, so it can be placed on the stage
    // here. Texts given as lists are picked from by position, which is why some have empty places
    // before the word that is used.
    LegacyRound()
    {
        battle.type = Battle::TYPE_LOCAL;
        fighter->setCharMc(place("partyMc_1"));
        screen.add(Clip::container("petStatus"));
        language->texts[2001] = Value{"slow", "less CP", "", "", "critical"};
        language->texts[1807] = Value{"", "", "", "delayed"};
        language->texts[483] = "+HP";
        language->texts[350] = "+CP";
        language->texts[375] = "burns [valamount]";
        language->texts[671] = "distracted [valamt]%";
        language->texts[687] = "strong [valamt]%, [valamt]";
        language->texts[816] = "armless [valturn]";
        language->texts[880] = " for [valturn]";
    }

    // The fields in more come after the three basic ones, so a test can add a chance, a
    // requirement or stored numbers to an effect.
    static Value effect(const QString& type, int duration, double amount = 0, std::vector<Value::Field> more = {})
    {
        more.insert(more.begin(), {{"type", type}, {"duration", duration}, {"amount", amount}});
        return Value::recordOf(more);
    }
    static std::string nameOf(const Value& effect) { return effect["type"].toString().toStdString(); }
    // Without the words of its beginning.
    void give(const Value& buff) { fighter->CharacterDisplay::setBattleBuff(buff); }
    // Naming the base class skips the fighter's own setter, which would announce the effect and
    // mix its words with those of the round under test.
    void afflict(const Value& debuff) { fighter->CharacterDisplay::setBattleDebuff(debuff); }

    // This member hides the fixture's factory of the same name, hence the qualified call. With a
    // maximum of 1000 HP and 200 CP, an amount of 10 percent comes to 100 HP or 20 CP.
    const TestFighterPtr fighter = this->FighterTest::fighter(
        {{Key::HP, 500}, {Key::MAX_HP, 1000}, {Key::CP, 100}, {Key::MAX_CP, 200}, {Key::LEVEL, 1}});
};

TEST_F(LegacyRound, AnEffectIsAnnouncedWhenItBegins)
{
    // The same type can speak as a buff and be silent as a debuff, or the reverse. For
    // silver_chain_bundle the amount picks the text, and 3 has none; dismantle names one turn less
    // than its duration. A sleep of duration 0 is silent, but one without a duration is announced.
    const struct {
        Value effect;
        Words asBuff, asDebuff;
    } cases[] = {
        {effect("damage_bonus_weapon_fix_num", 2, 40), {"word: text 29440"}, {}},
        {effect("pet_burn", 2, 15), {"word: text 288 (15%)"}, {}},
        {effect("dismantle", 4), {"word: armless 3"}, {}},
        {effect("silver_chain_bundle", 2, 1), {"word: text 801"}, {}},
        {effect("silver_chain_bundle", 2, 2), {"word: text 676"}, {}},
        {effect("silver_chain_bundle", 2, 3), {}, {}},
        {effect("ss_max_cp_change_extra", 2), {"word: less CPExtra"}, {}},
        {effect("poison", 0), {"word: text 321"}, {}},
        {effect("sleep", 2), {}, {"word: text 280"}},
        {effect("sleep", 0), {}, {}},
        {Value::record({{"type", "sleep"}}), {}, {"word: text 280"}},
    };
    for (const auto& [effect, asBuff, asDebuff] : cases) {
        fighter->setBattleBuff(effect);
        EXPECT_EQ(heardWords(), asBuff) << nameOf(effect);
        EXPECT_TRUE(fighter->setBattleDebuff(effect));
        EXPECT_EQ(heardWords(), asDebuff) << nameOf(effect);
    }
    // A resisted debuff is refused, as the return value tells, but its words are still spoken.
    EXPECT_FALSE(fighter->setBattleDebuff(effect("sleep", 2, 0, {{"resisted", true}})));
    EXPECT_THAT(heardWords(), ElementsAre("word: text 280"));
}

TEST_F(LegacyRound, AnActionThatBringsChaosSaysSoOnce)
{
    // Chaos is silent until the playback service has been switched to announce it. The first chaos
    // after that uses the switch up, so the second one adds no words.
    fighter->setBattleDebuff(effect("chaos", 2));
    EXPECT_THAT(heardWords(), IsEmpty());
    context.the<PlaybackServices>().reverseShowChaosChecking(); // as each action does
    fighter->setBattleDebuff(effect("chaos", 2));
    fighter->setBattleDebuff(effect("chaos", 2));
    EXPECT_THAT(heardWords(), ElementsAre("word: text 734"));
}

TEST_F(LegacyRound, ARunningEffectSaysWhatIsLeftOfIt)
{
    // The requirement is split at the comma and gives one line per element. Without a requirement
    // the element's name is empty, which leaves the double space in the damage case below.
    const Value::Field fireAndWater{"requirement", "fire,water"};
    // Most lines end with the duration left. A fraction such as 0.25 is told as 25%, a bloodline
    // dodge speaks at 900 rounds but not at 901, and skill_342 gives three lines for one effect.
    // In the text for damage_bonus_weapon just the first [valamt] is filled, so the second stays
    // as written.
    const struct {
        Value effect;
        Words asBuff, asDebuff;
    } cases[] = {
        {effect("pet_lightning", 3), {"word: text 875 for 3"}, {}},
        {effect("crit_chance_dmg", 2), {"word: text 292 for 2", "word: text 747 for 2"}, {}},
        {effect("low_hp_critical_bonus", 2), {"word: critical(2)"}, {}},
        {effect("damage_bonus_weapon", 2, 20), {"word: strong 20%, [valamt](2)"}, {}},
        {effect("rewind", 2, 1), {}, {}},
        {effect("effect_darkness", 999), {}, {"word: text 1088 (999)"}},
        {effect("distract", 2, 0.25), {}, {"word: distracted 25%"}},
        {effect("dismantle", 4), {}, {"word: armless 4"}},
        {effect("silver_chain_bundle", 2, 1), {}, {"word: text 801 for 2"}},
        {effect("silver_chain_bundle", 2, 2), {}, {}},
        {effect("skill_342", 3), {}, {"word: text 1361(3)", "word: text 670(3)", "word: text 305(3)"}},
        {effect("ss_max_cp_change_extra", 2), {}, {"word: less CPExtra (2)"}},
        {effect("stun", 2), {}, {}},
        {effect("battle_internal_injury", 2), {}, {"word: text 648"}},

        {effect("internal_injury", 2), {"word: text 648(2)"}, {"word: text 648(2)"}},
        {effect("bl_dodge.skill1010", 900, 5), {"word: text 741(900)"}, {"word: text 741(900)"}},
        {effect("bl_dodge.skill1010", 901, 5), {}, {}},
        {effect("bl_critical.skill1005", 2, -5), {"word: text 670(2)"}, {"word: text 670(2)"}},
        {effect("bl_max_cp_recover.skill1040", 2), {"word: text 742(2)"}, {}},
        {effect("bl_reactive_debuff_attacker.skill10102", 2), {}, {"word: text 749(2)"}},
        {effect("bl_modify_defence_bytype.skill1010", 3, -5, {fireAndWater}),
         {"word: fire text 803(3)", "word: water text 803(3)"},
         {"word: fire text 803(3)", "word: water text 803(3)"}},
        {effect("bl_modify_damage_bytype.skill1010", 3, 5), {"word:  text 746(3)"}, {"word:  text 746(3)"}},
    };
    for (const auto& [effect, asBuff, asDebuff] : cases) {
        // Buffs and debuffs are both emptied here; otherwise an effect from the case before would
        // speak again in this round.
        fighter->resetBuff();
        give(effect);
        fighter->nextBattleRound();
        EXPECT_EQ(heardWords(), asBuff) << nameOf(effect);
        fighter->resetBuff();
        afflict(effect);
        fighter->nextBattleRound();
        EXPECT_EQ(heardWords(), asDebuff) << nameOf(effect);
        // Telling what is left does not count it down: the duration is the same after the round.
        EXPECT_EQ(fighter->getBattleDebuff()[effect["type"].toString()]["duration"], effect["duration"]);
    }
}

TEST_F(LegacyRound, OneBloodlineSkillIsSilentInANetworkBattle)
{
    battle.type = Battle::TYPE_NETWORK;
    give(effect("bl_critical.skill1005", 2, 5, {{"chancetoeffect", 100}}));
    afflict(effect("bl_critical.skill1005", 2));
    // No rolls are lined up, since the round should need none, even with a buff that carries a
    // chance.
    Dice none({});
    fighter->nextBattleRound();
    EXPECT_THAT(heardWords(), IsEmpty());
}

TEST_F(LegacyRound, WhatHasRunOutIsClearedInSilence)
{
    // Durations of 0 and below both count as run out. The round takes the entries away without a
    // word.
    give(effect("guard", 0));
    afflict(effect("sleep", -1));
    fighter->nextBattleRound();
    EXPECT_THAT(heardWords(), IsEmpty());
    EXPECT_TRUE(fighter->getBattleBuff()["guard"].isNone());
    EXPECT_TRUE(fighter->getBattleDebuff()["sleep"].isNone());
}

TEST_F(LegacyRound, OneEffectTakesCooldownsOverFromTheBattle)
{
    // The fighter has to own skill3 for the battle's cooldown of 2 to reach it.
    fighter->updateData(Key::SKILLS, Value{"skill3"});
    battle.syncCoolDownObj.set("skill3", 2);
    // As a buff the effect takes the cooldown over even with duration 0; as a debuff it has to be
    // still running. The words need a running effect in both cases.
    const struct {
        void (LegacyRound::*set)(const Value&);
        int duration, cooldown;
    } cases[] = {{&LegacyRound::give, 2, 2},
                 {&LegacyRound::give, 0, 2},
                 {&LegacyRound::afflict, 2, 2},
                 {&LegacyRound::afflict, 0, 0}};
    for (const auto& [set, duration, cooldown] : cases) {
        // This drops the cooldown taken over in the case before, without which the last case could
        // not end at 0.
        fighter->resetBattleData();
        (this->*set)(effect("skill_285", duration));
        fighter->nextBattleRound();
        EXPECT_EQ(fighter->getBattleSkillCooldown("skill3"), cooldown);
        EXPECT_EQ(heardWords(), duration > 0 ? Words{"word: text 1355"} : Words{});
    }
}

TEST_F(LegacyRound, SomeBuffsSpeakOnlyOfAFighterInNeed)
{
    // With 1000 maximum HP and amounts of 30 the border lies at 300 HP. The first buff speaks
    // strictly below it (299), the second also exactly on it (300).
    const struct {
        const char* buff;
        int hp;
        Words words;
    } cases[] = {
        {SenjutsuData::EFFECT_SS_CRITICAL_DMG_BONUS, 299, {"word: text 651(2)"}},
        {SenjutsuData::EFFECT_SS_CRITICAL_DMG_BONUS, 300, {}},
        {SenjutsuData::EFFECT_SS_CRITICAL_N_DODGE_REDUCTION, 300, {"word: text 292"}},
        {SenjutsuData::EFFECT_SS_CRITICAL_N_DODGE_REDUCTION, 301, {}},
    };
    // Nothing is checked right after this round. Words spoken in it would show up in the first
    // case below, whose list has to match exactly.
    give(effect(SenjutsuData::EFFECT_SS_CRITICAL_N_DODGE_REDUCTION, 2, 30));
    fighter->nextBattleRound(); // nothing, without the spirit mode
    for (const auto& [buff, hp, words] : cases) {
        fighter->resetBuff();
        give(effect(SenjutsuData::EFFECT_SS_SPIRIT_MODE, 2, 30));
        give(effect(buff, 2, 30));
        fighter->syncHp(hp);
        fighter->nextBattleRound();
        EXPECT_EQ(heardWords(), words) << buff << hp;
    }
}

TEST_F(LegacyRound, ABloodlineActsByChance)
{
    // The chance is 50%, so a roll of 0.4 acts and 0.6 does not. Amounts are percentages of the
    // maximum, and halves are rounded upwards: 0.25% of 1000 is 2.5 and gives +3, while -2.5 gives
    // -2. An amount of 0 still speaks, and bl_drain_hp does nothing at the start of a round.
    const struct {
        const char* type;
        double amount, roll;
        unsigned hp, cp;
        Words words;
    } cases[] = {
        {"bl_update_hp.skill1010", 10, 0.4, 600, 100, {"word: +100 HP"}},
        {"bl_update_hp.skill1019", -5, 0.4, 450, 100, {"word: text 753 -50 HP"}},
        {"bl_update_hp.skill1010", 0.25, 0.4, 503, 100, {"word: +3 HP"}},
        {"bl_update_hp.skill1010", -0.25, 0.4, 498, 100, {"word: -2 HP"}},
        {"bl_update_hp.skill1010", 0, 0.4, 500, 100, {"word: 0 HP"}},
        {"bl_update_hp.skill1010", 10, 0.6, 500, 100, {}},
        {"bl_update_cp.skill1010", 10, 0.4, 500, 120, {"word: +20 text 295"}},
        {"bl_drain_hp.skill1010", 10, 0.4, 500, 100, {}},
    };
    for (const auto& [type, amount, roll, hp, cp, words] : cases) {
        fighter->resetBuff();
        fighter->syncHp(500);
        fighter->syncCp(100);
        give(effect(type, 999, amount, {{"chancetoeffect", 50}}));
        // The first roll decides whether the effect acts. A second one is used up only in the case
        // that changes CP.
        std::deque<double> rolls{roll};
        if (cp != 100)
            rolls.push_back(0.9); // whenever CP change, every effect may limit them
        Dice dice(rolls);
        fighter->nextBattleRound();
        EXPECT_EQ(heardWords(), words) << type << amount;
        EXPECT_EQ(fighter->hp(), hp) << type << amount;
        EXPECT_EQ(fighter->cp(), cp) << type << amount;
    }
}

// One round, in both kinds of battle.
struct LegacyWholeRound : LegacyRound {
    LegacyWholeRound()
    {
        const auto restored = [](const char* type, int hp, int cp = 0) {
            return Value::record({{"type", type}, {"hp", hp}, {"cp", cp}});
        };
        // A round's results as they arrive: a purification, new effects and restored pools. The
        // entries include one of zero and one of an unknown type, neither of which is told.
        round = Value::record({
            {"purify", Value::record({{"restoreHp", 30}, {"purify", true}})},
            {"buff", Value{effect("stun", 2)}},
            {"debuff", Value{effect("sleep", 2)}},
            {"restore", Value::record({{"hp", -35.5},
                                       {"cp", -5},
                                       {"arr", Value{restored("burn", -20), restored("colliding_wave", -10, -7),
                                                     restored("heal_hp_n_dmg_bonus", 180), restored("heal_overtime", 9),
                                                     restored("bl_update_cp", 0, 12), restored("damage_delay", 0),
                                                     restored("damage_delay", -3), restored("unheard of", 99)}}})},
        });
        // A cooldown and an older debuff are there beforehand, to show whether the round counts
        // down and purifies.
        fighter->setBattleSkillCooldown("skill3", 2);
        afflict(effect("blind", 5));
    }

    // The fraction of -35.5 is cut off, not rounded. The entry of 180 gives two lines, and
    // heal_overtime shows as a heal rather than a word.
    const Words restores{"word: -35 HP",   "word: -5 CP", "word: burns -20",    "word: -10hp, -7cp",  "word: +180hp",
                         "word: text 596", "heal: 9",     "word: +12 text 295", "word: delayed(-3hp)"};
    Value round;
};

TEST_F(LegacyWholeRound, IsOnlyToldInALocalBattle)
{
    fighter->nextRound(round);
    Words words{"word: text 356", "word: +HP 30", "word: text 287"};
    words.insert(words.end(), restores.begin(), restores.end());
    EXPECT_THAT(heardWords(), ElementsAreArray(words));
    // Despite all that was told, the pools, the cooldown and the old debuff are as before, and the
    // new buff was not put on.
    EXPECT_EQ(fighter->hp(), 500);
    EXPECT_EQ(fighter->cp(), 100);
    EXPECT_EQ(fighter->getBattleSkillCooldown("skill3"), 2);
    EXPECT_EQ(fighter->getBattleBuff().size(), 0);
    EXPECT_TRUE(fighter->isBattleDebuffActive("blind"));
}

TEST_F(LegacyWholeRound, ChangesTheFighterInANetworkBattle)
{
    battle.type = Battle::TYPE_NETWORK;
    fighter->nextRound(round);
    // The new effects are announced as they are put on; then the sleep speaks once more as a
    // running effect, with its 2 rounds.
    Words words{"word: text 356", "word: +HP 30", "word: text 281", "word: text 280", "word: text 280(2)"};
    words.insert(words.end(), restores.begin(), restores.end());
    EXPECT_THAT(heardWords(), ElementsAreArray(words));
    // These follow the order of the results and come to 721. The entry told as +180hp adds 250
    // here.
    EXPECT_EQ(fighter->hp(), 500 + 30 - 35 - 20 - 10 + 250 + 9 - 3);
    // The 12 CP of bl_update_cp are told but not added, so 88 remain.
    EXPECT_EQ(fighter->cp(), 100 - 5 - 7);
    EXPECT_EQ(fighter->getBattleSkillCooldown("skill3"), 1);
    EXPECT_TRUE(fighter->isBattleBuffActive("stun"));
    // The purification took away the blindness, although it had 5 rounds left.
    EXPECT_FALSE(fighter->isBattleDebuffActive("blind"));
}

TEST_F(LegacyWholeRound, OnlyDelayedDamageCountsWhileItIsDelayed)
{
    battle.type = Battle::TYPE_NETWORK;
    // While this buff runs, its stored -120 is what the HP lose. The other restore entries of the
    // round leave the HP alone, so 500 becomes 380.
    give(effect("damage_delay", 2, 0, {{"intmem1", -120}, {"intmem2", 400}}));
    fighter->nextRound(Value::record({{"restore", Value::record({{"arr", round["restore"]["arr"]}})}}));
    // The text's number and the amounts run together: "text 1844" is followed by 120/400.
    EXPECT_EQ(heardWords().back(), "word: text 1844120/400");
    EXPECT_EQ(fighter->hp(), 500 - 120);
}

} // namespace
