/*
 * Checks what becomes of a buff or debuff that a fighter is given: whether it is stored, merged
 * into one already held, refused or turned back, and how many turns it gets. Most tests set up
 * what is held, add a record through buff or debuff, and read the result as a list of key:duration
 * and as the texts shown. The tests under Maxima follow maximum HP and CP, which change as an
 * effect is added and are settled by checkFinishes once it has ended, so the order of adding,
 * ending and checking matters there.
 */
#include "Combat/rules/effects/EffectsTest.h"
#include "Combat/rules/effects/Ticks.h"
#include "Combat/rules/reactions/Damage.h"

namespace combat {

using AddingEffects = EffectsTest;

TEST_F(AddingEffects, TheDurationDependsOnTheKindWhenStoredAndOnTheRecordWhenMerged)
{
    Fighter& ogre = enemy();
    // Each record is added twice to a fighter who holds nothing: stored is the list after the
    // first time, merged the list after the second. Peace gains its extra turn only on the merge
    // (2, then 3), a passive guard loses it there (3, then 2), and a burn with add_in_array false
    // never gets one. name is the text shown: odd goes by its effect_name, while stun ignores Zap.
    const struct {
        bool isBuff;
        const char* record;
        const char *stored, *merged, *name;
    } cases[] = {
        {true, "{'effect': 'strengthen', 'duration': 2}", "strengthen:3", "strengthen:3", "Strengthen"},
        {true, "{'effect': 'peace', 'duration': 2}", "peace:2", "peace:3", "Peace"},
        {true, "{'effect': 'guard', 'duration': 2, 'passive': true}", "guard:3", "guard:2", "Guard"},
        {true, "{'effect': 'odd', 'effect_name': 'Oddity', 'duration': 2}", "odd:3", "odd:3", "Oddity"},
        {false, "{'effect': 'stun', 'effect_name': 'Zap', 'duration': 2}", "stun:2", "stun:2", "Stun"},
        {false, "{'effect': 'burn', 'duration': 2}", "burn:2", "burn:3", "Burn"},
        {false, "{'effect': 'burn', 'duration': 2, 'add_in_array': false}", "burn:2", "burn:2", "Burn"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.record);
        ogre.effects_manager.clearAllEffect();
        for (const char* expected : {c.stored, c.merged}) {
            (c.isBuff ? buff : debuff)(ogre, c.record);
            EXPECT_EQ((c.isBuff ? buffsOf : debuffsOf)(ogre), expected);
            // Read in both rounds, because texts pile up until shown() takes them, and two names
            // would come out joined.
            EXPECT_EQ(shown(), c.name);
        }
    }
}

TEST_F(AddingEffects, AMergeRenewsTheHeldRecordInItsPlaceAndKeepsItsOtherFields)
{
    Fighter& ogre = enemy();
    // This is the very record that the ogre holds, not a copy, so the merge below can be read from
    // it. With a duration of 0 it still counts as held, and the new slow merges instead of being
    // stored after the burn.
    const Effect slow = holds(ogre, R"({'effect': 'slow', 'duration': 0, 'amount': 10, 'calc_type': 'percent',
                                        'amount_cp': 7, 'oil_increase': 30, 'chaos_duration': 2})");
    holds(ogre, "{'effect': 'burn', 'duration': 1}");

    debuff(ogre, "{'effect': 'slow', 'duration': 3, 'amount': 5, 'calc_type': 'number', 'amount_cp': 99}");
    EXPECT_EQ(debuffsOf(ogre), "slow:4 burn:1");
    // The fields fare in three ways. Duration, amount and calc_type come from the new record, its
    // 3 turns becoming 4. amount_cp keeps its 7 although 99 was offered. oil_increase and
    // chaos_duration, which the new record lacks, fall back to false and 0 instead of keeping 30
    // and 2.
    EXPECT_EQ(slow.record,
              parsed(R"({'effect': 'slow', 'type': 'Debuff', 'duration': 4, 'amount': 5, 'calc_type': 'number',
                                      'amount_cp': 7, 'oil_increase': false, 'chaos_duration': 0})"));
}

TEST_F(AddingEffects, ThoseWhoAreGivenOneRecordEachHoldTheirOwn)
{
    Fighter &one = enemy(), &other = enemy();
    const Effect weaken = effectOf("{'effect': 'weaken', 'duration': 2}");
    // Adding has to copy the record. If it were shared, the turn that passes for one fighter would
    // shorten the other's effect too, and the extra turn given on storing would show in weaken,
    // which must stay at 2.
    one.effects_manager.addDebuff(weaken);
    other.effects_manager.addDebuff(weaken);
    deductDurationOfEffects(one);
    EXPECT_EQ(debuffsOf(one), "weaken:2");
    EXPECT_EQ(debuffsOf(other), "weaken:3");
    EXPECT_EQ(weaken.duration(), 2);
}

TEST_F(AddingEffects, WhatIsHeldCanRefuseWhatComes)
{
    Fighter& ogre = enemy();
    // The first row holds two refusals at once and shows that negate answers before unyielding. An
    // empty text is a silent refusal. With 0 turns left, negate no longer refuses. Close cases
    // part ways: vigor keeps out suffocate but lets in pet_internal_injury, and unyielding stops
    // guard but not time_stop.
    const struct {
        const char* held;
        bool isBuff;
        const char *key, *text;
        bool lands;
    } cases[] = {
        {"unyielding:1 negate:1", true, "heal", "Buff Negated", false},
        {"negate:1", true, "sensation", "", false},
        {"negate:0", true, "guard", "Guard", true},
        {"unyielding:1", true, "guard", "Buff Resisted", false},
        {"overload:1", true, "overload", "", false},
        {"emberstep_demonic:1", true, "emberstep_demonic", "", false},
        {"bless:1", false, "instant_kill", "Debuff Resisted", false},
        {"pet_debuff_resist:1", false, "stun", "Debuff Resisted", false},
        {"unyielding:1", false, "time_stop", "Time Stop", true},
        {"bleeding_protection:1", false, "pet_bleeding", "Bleeding Immune", false},
        {"vigor:1", false, "suffocate", "Internal Injury Immune", false},
        {"vigor:1", false, "pet_internal_injury", "Internal Injury", true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.held) + " against " + c.key);
        holdsOnly(ogre, c.held);
        const QString before = listed(ogre.effects_manager.getActiveEffects());
        (c.isBuff ? buff : debuff)(ogre, QString("{'effect': '%1', 'duration': 2}").arg(c.key));
        EXPECT_EQ(shown(), c.text);
        // Comparing the whole list catches a merge as well as a new entry: an overload of 2 turns
        // merged into overload:1 would change its duration.
        EXPECT_EQ(listed(ogre.effects_manager.getActiveEffects()) != before, c.lands);
    }

    holdsOnly(ogre, "bless:1");
    // Comes after the table because it stays on the ogre and would answer for the rows above. It
    // speaks before bless, whose text would be "Debuff Resisted".
    ogre.debuff_resist = true;
    debuff(ogre, "{'effect': 'stun', 'duration': 2}");
    EXPECT_EQ(shown(), "Crystal Resisted");
}

TEST_F(AddingEffects, GearAndTalentsMakeImmune)
{
    given("talents", "{'id': 'skill_1025:1'}");
    // The accessory names no chance, so its immunity needs no roll. Nothing worn here mentions
    // poison, which leaves the talent as the source of that immunity.
    Fighter& ninja = character(Team::Player, {.weapon = "[{'effect': 'immune_internal_injury', 'chance': 25}]",
                                              .back = "[{'effect': 'immune_internal_injury', 'chance': 50}]",
                                              .accessory = "[{'effect': 'immune_burn'}]",
                                              .talents = "skill_1025:1"});
    // A chance is met by a roll below it. 0.24 is under the weapon's 25%, and the back isn't
    // asked. 0.25 is not, so a second roll goes against the back's 50%, where 0.49 is enough and
    // 0.5 is not.
    const struct {
        const char* key;
        std::vector<double> dice;
        const char* text;
    } cases[] = {
        {"hemorrhage", {}, "Burn Immune"},
        {"pet_poison", {}, "Poison Immune"},
        {"hanyaoni", {0.24}, "Internal Injury Immune"},
        {"hanyaoni", {0.25, 0.49}, "Internal Injury Immune"},
        {"hanyaoni", {0.25, 0.5}, "Hanyaoni"},
        {"blaze", {}, "Blaze"},
    };
    for (const auto& c : cases) {
        dice.fall(c.dice);
        debuff(ninja, QString("{'effect': '%1', 'duration': 2}").arg(c.key));
        EXPECT_EQ(shown(), c.text);
    }
    EXPECT_EQ(debuffsOf(ninja), "hanyaoni:3 blaze:2");
}

TEST_F(AddingEffects, ATalentTurnsADebuffBackBeforeItResists)
{
    given(
        "talents",
        R"({'id': 'skill_1900:1', 'passive_stats': [{'field': 'debuff_rebound_chance', 'calc': 'number', 'amount': 30},
                                                                  {'field': 'debuff_resist_chance', 'calc': 'number', 'amount': 60}]})");
    Fighter &ninja = character(Team::Player, {.talents = "skill_1900:1"}), &ogre = enemy();
    // The debuffs below name only their target, so this pairing is what makes the ogre the one to
    // receive a rebound.
    facing(ogre, ninja);

    // These rolls meet a chance by being equal to it or lower, and rebound is asked first. Stun:
    // 30 against 30 is turned back, with no roll for resistance. Burn: 31 fails, then 60 against
    // 60 resists. Sleep: 31 and 61 both fail, so it lands.
    dice.fall({30, 31, 60, 31, 61});
    for (const char* key : {"stun", "burn", "sleep"})
        debuff(ninja, QString("{'effect': '%1', 'duration': 2}").arg(key));
    EXPECT_EQ(shown(), "Stun | Debuff Reversed | Debuff Resisted | Sleep");
    EXPECT_EQ(debuffsOf(ogre), "stun:2");
    EXPECT_EQ(debuffsOf(ninja), "sleep:2");
}

TEST_F(AddingEffects, CosmicFlameInjuresOnlyOneThatHoldsADebuff)
{
    Fighter& ogre = enemy();
    debuff(ogre, "{'effect': 'cosmic_flame', 'duration': 2}");
    EXPECT_EQ(debuffsOf(ogre), "cosmic_flame:2");

    // Even a stun with no turns left counts as a debuff held. The flame doesn't count itself, or
    // the first one would have injured too.
    holdsOnly(ogre, "stun:0");
    debuff(ogre, "{'effect': 'cosmic_flame', 'duration': 2}");
    EXPECT_EQ(debuffsOf(ogre), "stun:0 internal_injury:4 cosmic_flame:2");
}

TEST_F(AddingEffects, EachTitanIsHeldOnce)
{
    Fighter& ninja = character(Team::Player);
    buff(ninja, "{'effect': 'titan_mode', 'duration': 1}");
    buff(ninja, "{'effect': 'titan_mode', 'duration': 3, 'copy_skill': 'skill_1099'}");
    buff(ninja, "{'effect': 'titan_mode', 'duration': 8, 'copy_skill': 'skill_1022'}");
    // The durations tell which records are held: 1 and 3 turns were stored as 2 and 4. The one of
    // 8 was neither stored nor merged, as skill_1022 counts as the same titan as the record
    // without a copy_skill.
    EXPECT_EQ(buffsOf(ninja), "titan_mode:2 titan_mode:4");

    // Removing by key takes every titan, not just the first.
    ninja.effects_manager.removeEffect(u"titan_mode");
    EXPECT_EQ(buffsOf(ninja), "");
}

TEST_F(AddingEffects, TheBackgroundStaysChangedUntilItsCastersBuffEnds)
{
    Fighter &caster = enemy(), &other = enemy();
    vars.BATTLE_BACKGROUND = vars.ORIGINAL_BATTLE_BACKGROUND = "field";
    for (const char* key : {"domain_expansion", "change_background"}) {
        SCOPED_TRACE(key);
        buff(caster, QString("{'effect': '%1', 'duration': 1, 'background_id': 'void'}").arg(key));
        checkBackgroundChangeFinish(caster);
        EXPECT_EQ(vars.BATTLE_BACKGROUND, "void");

        caster.effects_manager.clearAllEffect();
        // The caster's buff is gone by now, but a check on someone else must not restore the
        // field. Only the caster's own check does, and the second key relies on that to start from
        // "field" again.
        checkBackgroundChangeFinish(other);
        EXPECT_EQ(vars.BATTLE_BACKGROUND, "void");
        checkBackgroundChangeFinish(caster);
        EXPECT_EQ(vars.BATTLE_BACKGROUND, "field");
        EXPECT_FALSE(vars.BACKGROUND_CHANGED) << "or the next change wouldn't be loaded";
    }
}

// ---- The maxima.

class Maxima : public EffectsTest {
protected:
    // Settles the maxima. Tests run it twice in a row where a second run must change nothing.
    static void checkFinishes(Fighter& fighter)
    {
        checkMeridianCutOffFinish(fighter);
        checkDecreaseMaxCPFinish(fighter);
        checkIncreaseMaxHPCPFinish(fighter);
    }
};

TEST_F(Maxima, ChangeOnceWhileTheEffectIsHeldAndComeBackAfterIt)
{
    Fighter& ogre = enemy();
    // Pools read as HP/maximum, then CP/maximum. In the first row 801 and 1000 grow by half to
    // 1201 and 1500, and afterwards HP is cut back to 1000. The amount of 99 is passed over for
    // amount_hp and amount_cp. A 'percent' of 45 takes 45% and leaves 550, while
    // meridian_cut_off's 30 is the share that stays, 300. Unwell by 150% stops at 1 and does not
    // kill.
    const struct {
        bool isBuff;
        const char* fields;
        const char *during, *after;
    } cases[] = {
        {true, "'effect': 'self_love', 'calc_type': 'percent', 'amount_hp': 50, 'amount': 99, 'amount_cp': 10",
         "1201/1500 660/1100", "1000/1000 660/1000"},
        {true, "'effect': 'domain_expansion', 'calc_type': 'number', 'amount_hp': 50, 'amount_cp': 10",
         "851/1050 600/1000", "851/1000 600/1000"},
        {true, "'effect': 'wider', 'calc_type': 'number', 'amount': 200", "801/1000 800/1200", "801/1000 800/1200"},
        {false, "'effect': 'decrease_max_cp', 'calc_type': 'percent', 'amount': 45", "801/1000 550/550",
         "801/1000 550/1000"},
        {false, "'effect': 'decrease_max_cp', 'calc_type': 'number', 'amount': 50", "801/1000 50/50",
         "801/1000 50/1000"},
        {false, "'effect': 'meridian_cut_off', 'amount': 30, 'remove_effect': true", "801/1000 300/300",
         "801/1000 300/1000"},
        {false, "'effect': 'unwell', 'calc_type': 'percent', 'amount': 25", "750/750 600/1000", "750/750 600/1000"},
        {false, "'effect': 'unwell', 'calc_type': 'percent', 'amount': 150", "1/1 600/1000", "1/1 600/1000"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.fields);
        ogre.effects_manager.clearAllEffect();
        // wider and unwell leave their maxima changed in the after column, so each row has to be
        // brought back to 1000/1000 before it starts.
        ogre.fillHealth();
        setPools(ogre, 801, 600);
        for (int time = 0; time < 2; ++time) {
            (c.isBuff ? buff : debuff)(ogre, QString("{%1, 'duration': 3}").arg(c.fields));
            checkFinishes(ogre);
            EXPECT_EQ(poolsOf(ogre), c.during);
        }
        // Ends the effect without removing it: a record with 0 turns left must already give the
        // maximum back.
        ogre.effects_manager.getActiveEffects().front().set("duration", 0);
        for (int time = 0; time < 2; ++time) {
            checkFinishes(ogre);
            EXPECT_EQ(poolsOf(ogre), c.after);
        }
    }
}

TEST_F(Maxima, ADisabledWeaponTakesItsShareWithIt)
{
    Fighter& ninja =
        character(Team::Player, {.weapon = R"([{'effect': 'max_hp_increase', 'calc_type': 'number', 'amount': 140},
                                                            {'effect': 'max_cp_increase', 'calc_type': 'number', 'amount': 40}])"});
    ASSERT_EQ(poolsOf(ninja), "600/600 500/500");
    debuff(ninja, "{'effect': 'disable_weapon_effect', 'duration': 1}");
    checkFinishes(ninja);
    EXPECT_EQ(poolsOf(ninja), "460/460 460/460");

    ninja.effects_manager.purifyPlayer();
    checkFinishes(ninja);
    // The weapon's 140 HP and 40 CP return to the maxima only. The fighter doesn't regain what was
    // lost, or disabling and purifying would heal.
    EXPECT_EQ(poolsOf(ninja), "460/600 460/500");
}

TEST_F(Maxima, ADisabledWeaponLeavesOtherRaisesAndCutsAlone)
{
    Fighter& ninja =
        character(Team::Player, {.weapon = "[{'effect': 'max_hp_increase', 'calc_type': 'number', 'amount': 140}]"});
    for (const QString raise : {"slug_sage", "monkey_sage", "domain_expansion"}) {
        SCOPED_TRACE(qPrintable(raise));
        setPools(ninja, 100, 100);
        // The amount stands under two names, yet 200 is added just once: 600 + 200 - 140 = 660.
        buff(ninja, QString("{'effect': '%1', 'duration': 5, 'amount_hp': 200, 'max_hp_flat': 200}").arg(raise));
        debuff(ninja, "{'effect': 'decrease_max_cp', 'duration': 5, 'calc_type': 'percent', 'amount': 50}");
        for (int time = 0; time < 2; ++time) {
            // Does nothing the first time round. The second time, the weapon is disabled again
            // with no checkFinishes in between, and taking its share twice would leave 520 instead
            // of 660. The CP likewise stays at half of 460.
            ninja.effects_manager.removeEffect(u"disable_weapon_effect");
            debuff(ninja, "{'effect': 'disable_weapon_effect', 'duration': 1}");
            EXPECT_EQ(ninja.health_manager.max_hp, 660);
            EXPECT_EQ(ninja.health_manager.max_cp, 230);
        }
        ninja.effects_manager.clearAllEffect();
        checkFinishes(ninja);
        EXPECT_EQ(ninja.health_manager.max_hp, 600);
        EXPECT_EQ(ninja.health_manager.max_cp, 460);
    }
}

TEST_F(Maxima, ARaiseDoesNotBringBackTheFallen)
{
    Fighter& ogre = enemy();
    setPools(ogre, 0, 0);
    // A raise also adds to current HP, as 801 became 851 above, so someone at 0 would stand up
    // again with 500.
    buff(ogre, "{'effect': 'domain_expansion', 'duration': 3, 'calc_type': 'number', 'amount_hp': 500}");
    EXPECT_TRUE(ogre.isDead());
}

TEST_F(Maxima, SelfLoveStunsAndWoundsInItsLastTurn)
{
    Fighter& ogre = enemy();
    // With 2 turns left nothing happens yet. The turn that passes below leaves 1, and it is then
    // that the check adds the stun and the bleeding.
    holdsOnly(ogre, "self_love:2");
    checkFinishes(ogre);
    EXPECT_EQ(debuffsOf(ogre), "");
    deductDurationOfEffects(ogre);
    checkFinishes(ogre);
    EXPECT_EQ(debuffsOf(ogre), "stun:1 bleeding:2");
    // The wounds count from the next hit on: 100 lands as 200.
    EXPECT_EQ(calculateDamage(enemy("{}", Team::Player), 100, ogre), 200);
}

TEST_F(Maxima, ARaiseThatEndsAfterADeepCutDoesNotKill)
{
    Fighter& ogre = enemy();
    buff(ogre, "{'effect': 'self_love', 'duration': 3, 'calc_type': 'number', 'amount_hp': 500, 'amount_cp': 500}");
    debuff(ogre, "{'effect': 'unwell', 'duration': 1, 'calc_type': 'number', 'amount': 100}");
    debuff(ogre, "{'effect': 'meridian_cut_off', 'duration': 3, 'amount': 10}");
    // Ends the raise while both cuts are still held. Taking 500 from the little that they leave
    // would go below zero, so HP has to stop at 1, which keeps the ogre alive, and CP at 0.
    ogre.effects_manager.removeEffect(u"self_love");
    checkFinishes(ogre);
    EXPECT_EQ(poolsOf(ogre), "1/1 0/0");
}

} // namespace combat
