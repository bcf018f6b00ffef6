/*
 * Checks the catalogue of effect keys and the manager that holds a fighter's buffs and debuffs.
 * The catalogue tests ask static questions about a key; the others fill the lists with holdsOnly,
 * call one manager operation and compare what is left as "key:duration". An entry may stay in its
 * list at duration 0, and much of what is checked here is which operations still see such an
 * entry.
 */
#include "Combat/rules/effects/Effects.h"
#include "Combat/rules/effects/EffectsTest.h"

namespace combat {

using HeldEffects = EffectsTest;

TEST_F(HeldEffects, TheCatalogueKnowsEachKeysNameAndHowItRunsOut)
{
    using enum Effects::Deduct;
    // A missing name and an empty one differ: debuff_clear_next_turn is a known buff whose name is
    // "", whereas inflict_burn has no name, is neither buff nor debuff and still reports
    // AfterAttack.
    const struct {
        Key key;
        std::optional<QString> name;
        Effects::Deduct deduct;
        bool isBuff, isDebuff;
    } cases[] = {
        {u"bless", "Bless", AfterAttack, true, false},
        {u"debuff_clear_next_turn", "", Immediately, true, false},
        {u"edo_tensei", "Edo Tensei Standby", Never, true, false},
        {u"root_injury", "Internal Injury", AfterAttack, false, true},
        {u"stun", "Stun", Immediately, false, true},
        {u"unwell", "Unwell", Never, false, true},
        {u"inflict_burn", std::nullopt, AfterAttack, false, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.key.toString().toStdString());
        EXPECT_EQ(Effects::getEffectName(c.key), c.name);
        EXPECT_EQ(Effects::getEffectDeductType(c.key), c.deduct);
        EXPECT_EQ(Effects::isBuff(c.key), c.isBuff);
        EXPECT_EQ(Effects::isDebuff(c.key), c.isDebuff);
    }
}

TEST_F(HeldEffects, AWeaponsPassiveBecomesTheEffectThatItInflicts)
{
    // The passive key is turned into the key of the effect it causes; a key such as heal, which
    // already names that effect, comes back unchanged.
    EXPECT_EQ(Effects::convertPassiveToActiveEffect(u"stun_when_attack"), "stun");
    EXPECT_EQ(Effects::convertPassiveToActiveEffect(u"heal"), "heal");
    EXPECT_TRUE(Effects::doesEffectGoesToActiveAfterPassive(u"stun_when_attack"));
    EXPECT_TRUE(Effects::doesEffectGoesToActiveAfterPassive(u"heal"));
    EXPECT_FALSE(Effects::doesEffectGoesToActiveAfterPassive(u"bless"));
}

TEST_F(HeldEffects, OneThatHasRunOutIsNotFoundButStillCountsForItsStat)
{
    Fighter& ogre = enemy();
    const EffectsManager& held = ogre.effects_manager;
    // unheard_of is a key the catalogue does not know, so getActiveDebuff() leaves it out below,
    // although stun is listed there at 0.
    holdsOnly(ogre, "energize:0 invincible:2 disorient:1 stun:0 unheard_of:1");

    EXPECT_FALSE(held.getEffect(u"energize"));
    // A stun at 0 no longer locks its holder.
    EXPECT_FALSE(held.isUnder(Effects::Trait::Lock));
    EXPECT_EQ(listed(held.getActiveBuff(Stat::Dodge)), "energize:0 invincible:2");
    EXPECT_EQ(listed(held.getActiveBuff(Stat::Accuracy)), "invincible:2");
    EXPECT_EQ(listed(held.getActiveDebuff(Stat::Reactive)), "disorient:1");
    EXPECT_EQ(listed(held.getActiveDebuff(Stat::Accuracy)), "");
    EXPECT_EQ(listed(held.getActiveDebuff()), "disorient:1 stun:0");

    holds(ogre, "{'effect': 'chaos', 'duration': 1}");
    // The explicit type files this chaos among the buffs, next to the debuff of the same key, so
    // the lookup has two to choose from.
    holds(ogre, "{'effect': 'chaos', 'duration': 7, 'type': 'Buff'}");
    EXPECT_TRUE(held.isUnder(Effects::Trait::Lock));
    EXPECT_EQ(held.getEffect(u"chaos").duration(), 7) << "buffs come first";
}

TEST_F(HeldEffects, WakingEndsBothKindsOfSleep)
{
    Fighter& ogre = enemy();
    holdsOnly(ogre, "sleep:3 stun:1 pet_sleep:2");
    ogre.effects_manager.wakePlayer();
    // Waking sets the durations to 0 and leaves the entries in the list.
    EXPECT_EQ(debuffsOf(ogre), "sleep:0 stun:1 pet_sleep:0");
}

TEST_F(HeldEffects, PurifyLeavesBuffsAndWhatCannotBePurified)
{
    Fighter& ninja =
        character(Team::Player, {.weapon = "[{'effect': 'recover_hp_after_purify', 'amount': 4}]",
                                 .back = R"([{'effect': 'recover_hp_after_purify', 'amount': 6, 'calc_type': 'number'},
                                                          {'effect': 'recover_cp_after_purify', 'amount': 5}])"});
    setPools(ninja, 100, 100);
    holdsOnly(ninja, "rage:1 time_stop:2 stun:2 blaze:3 poison:1");

    ninja.effects_manager.purifyPlayer();
    // The 4 and the 6 make 10 percent of 460, which is 46, so the 6 counts as a percent despite
    // its calc_type of number. The 5 gives 23 chakra. Recovery is shown before the purify itself.
    EXPECT_EQ(shown(), "Recovered HP +46 HP | Recovered CP +23 CP | Purify");
    EXPECT_EQ(debuffsOf(ninja), "time_stop:2 blaze:3");

    // Under the sensation key the purify also removes time_stop and blaze, which the plain one
    // leaves.
    ninja.effects_manager.purifyPlayer("Sensation", u"sensation");
    EXPECT_EQ(debuffsOf(ninja), "");
    EXPECT_EQ(buffsOf(ninja), "rage:1");
}

TEST_F(HeldEffects, AbsorbedBuffsMoveAsTheyAreFromThoseWhoWereHit)
{
    Fighter &taker = character(Team::Player), &first = enemy(), &dodger = enemy(), &last = enemy();
    holdsOnly(taker, "rage:9");
    holdsOnly(first, "vigor:5 rage:1 guard:2 bless:3");
    holdsOnly(dodger, "peace:4");
    holdsOnly(last, "thorns:6");
    dodger.IS_DODGED = true;

    // Roll 2 takes bless and not guard, so vigor is not among the candidates: they are rage,
    // guard, bless. Roll 0 then takes rage, and the last 0 takes thorns.
    dice.fall({2, 0, 0});
    // The 2 limits what is taken from one target, not the total, which is 3. A null entry, the
    // taker itself and a target that dodged are passed over.
    EXPECT_EQ(taker.effects_manager.absorbBuffs({nullptr, &taker, &first, &dodger, &last}, 2), 3);
    // The taker's own rage:9 and the absorbed rage:1 stand side by side, and bless keeps its 3
    // turns: nothing is merged or lengthened.
    EXPECT_EQ(buffsOf(taker), "rage:9 bless:3 rage:1 thorns:6");
    EXPECT_EQ(buffsOf(first), "vigor:5 guard:2");
    EXPECT_EQ(shown(), "Buff Absorbed | Buff Absorbed | Absorb Buff");

    EXPECT_EQ(taker.effects_manager.absorbBuffs({&last}, 2), 0);
    EXPECT_EQ(shown(), "");
}

TEST_F(HeldEffects, SomeForbidSkillsAndAClickIsToldWhy)
{
    Fighter& ninja = character(Team::Player);
    // An empty refusal means that the skill is allowed. Where two effects are held, the expected
    // text shows which one is named: pet_restriction and meridian_seal go before barrier, and
    // barrier before unyielding. The type may be a number or a numeric string, as "3" shows.
    const struct {
        const char* held;
        Value type;
        QString refusal;
    } cases[] = {
        {"barrier:1 pet_restriction:1", 5, "Cannot use that while restricted."},
        {"restriction:1", 6, ""},
        {"restriction:0", 1, ""},
        {"snake_mark:1", 11, "Cannot use that while under Snake Mark."},
        {"snake_mark:1", 2, ""},
        {"ecstasy:1", "3", "Cannot use that while under Ecstasy."},
        {"ecstasy:1", "toad", ""},
        {"barrier:1 meridian_seal:1", 6, "Cannot use that while under Meridian Seal."},
        {"unyielding:1 barrier:1", 7, "Cannot use that while under Barrier."},
        {"unyielding:1", 10, "Cannot use that while under unyielding."},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.held);
        holdsOnly(ninja, c.held);
        const Value skill = Value::record({{"skill_type", c.type}});
        EXPECT_EQ(ninja.effects_manager.canPlayerUseSkill(skill, false), c.refusal.isEmpty());
        EXPECT_EQ(ninja.effects_manager.canPlayerUseSkill(skill, true), c.refusal.isEmpty());
        // Both calls have run by now, yet the refusal is expected once, so just one of them may
        // leave a message. The exchange also empties the list for the next case.
        EXPECT_EQ(std::exchange(witness.messages, {}).join('|'), c.refusal);
    }
}

} // namespace combat
