/*
 * Checks effects that act at the moment they are added: heals, drains, kills, shields, cooldown
 * changes and a revive, along with those that alter held effects or turn into another one. Most
 * tests build an effect with completed, pass it to addDebuff and compare the shown texts, the
 * pools and the held lists. Tables of cases share their fighters, so the state a case depends on
 * is set again inside the loop. Several tests add one Effect object repeatedly, since its record
 * is shared and must come through a use unchanged.
 */
#include "Combat/rules/effects/EffectsTest.h"

namespace combat {

// Adds effects with the usual fields filled in, so that a case names just what matters to it.
class InstantEffects : public EffectsTest {
protected:
    // A percent of the maximum, unless the fields say otherwise, as the tables complete it.
    static Effect completed(const QString& fields)
    {
        // The defaults are written first so that the given fields can override them. The object is
        // const, yet set works on it, because it changes the record behind the handle.
        const Effect effect = effectOf("{'calc_type': 'percent', 'reduce_type': 'MAX', 'chance': 100}");
        for (const auto& [field, value] : parsed('{' + fields + '}').fields())
            effect.set(field, value);
        return effect;
    }
    // Even heals go through addDebuff here; what they do is decided by their key.
    static void apply(Fighter& target, const QString& fields) { target.effects_manager.addDebuff(completed(fields)); }
};

TEST_F(InstantEffects, ChangeThePoolsAndAreNeverHeld)
{
    Fighter &attacker = enemy("{}", Team::Player), &target = enemy();
    facing(attacker, target);
    const struct {
        const char* fields;
        const char* texts;
        // The attacker's defaults equal its starting pools, so a case that leaves them out also
        // asserts that the attacker is untouched.
        int hp, cp, attackerHP = 100, attackerCP = 100;
    } cases[] = {
        {"'effect': 'kira_kuin', 'amount': 10", "HealMC 100 HP", 600, 400},
        {"'effect': 'hpcp_up', 'amount': 30, 'calc_type': 'number'", "Recover HP +30 HP | Recover CP +30 CP", 530, 430},
        {"'effect': 'instant_hp_recover', 'amount': 5", "Insta Recover HP +50 HP", 550, 400},
        {"'effect': 'instant_hp_recover', 'amount': 5, 'effect_name': 'Attack Recover HP'", "HP +50 HP", 550, 400},
        {"'effect': 'instant_cp_recover', 'amount': 5", "Insta Recover CP +50 CP", 500, 450},
        {"'effect': 'instant_cp_recover', 'amount': 5, 'effect_name': 'Attack Recover CP'", "CP +0 CP", 500, 400},
        {"'effect': 'instant_cp_recover', 'amount': 5, 'effect_name': 'Stubborn Recover CP'",
         "Stubborn Recover CP +12 CP", 500, 412},
        {"'effect': 'instant_cp_recover', 'amount': 5, 'is_master_buff': false", "", 500, 400},
        {"'effect': 'damage_to_hp', 'amount': 25", "Convert +62 HP", 562, 400},
        {"'effect': 'insta_reduce_max_hp', 'amount': 10", "Reduce HP -100 HP", 400, 400},
        {"'effect': 'insta_reduce_max_cp', 'amount': 10", "Reduce CP -100 CP", 500, 300},
        {"'effect': 'insta_reduce_max_hpcp', 'amount': 10", "Reduce HP -100 HP | Reduce CP -100 CP", 400, 300},
        {"'effect': 'plague', 'amount': 10, 'reduce_type': 'CURRENT'", "Plague HP -50 HP | Plague CP -40 CP", 450, 360},
        {"'effect': 'insta_consume_all_cp'", "CP -1000 CP", 500, 0},
        {"'effect': 'sacrifice_self_health'", "Sacrifice -499 HP", 1, 400},
        {"'effect': 'hp_drain', 'amount': 10, 'calc_type': 'number'", "HP Drain +100 HP | HP Drain -100 HP", 400, 400,
         200},
        {"'effect': 'current_hp_drain', 'amount': 10", "HP Drain +50 HP | HP Drain -50 HP", 450, 400, 150},
        {"'effect': 'current_cp_drain', 'amount': 10", "CP Drain +100 CP | CP Drain -100 CP", 500, 300, 100, 200},
        {"'effect': 'drain_HpCp', 'amount': 10, 'reduce_type': 'CURRENT', 'switch_att_def': true",
         "HP Drain +10 HP | HP Drain -10 HP | CP Drain +10 CP | CP Drain -10 CP", 510, 410, 90, 90},
        {"'effect': 'pet_hp_drain', 'amount': 10", "", 500, 400},
        {"'effect': 'disperse'", "", 500, 400},
        {"'effect': 'reduce_cd', 'amount': 1", "", 500, 400},
        {"'effect': 'kill_instant_under', 'amount': 50", "", 500, 400},
        {"'effect': 'kill_instant_under', 'amount': 51", "Instant Kill -500 HP", 0, 400},
        {"'effect': 'instant_kill'", "Instant Kill -500 HP | EZ", 0, 400},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.fields);
        // The pools and the damage are put back for each case. With a maximum of 1000, 10 percent
        // is 100, or 50 of the current 500 life when reduce_type is CURRENT. Effects based on
        // damage use the 250: 25 percent is 62.5, shown as 62, and 5 percent is 12.5, shown as 12.
        setPools(attacker, 100, 100);
        setPools(target, 500, 400);
        fight.hit_damage = 250;
        // The kill threshold is strict: 500 of 1000 is 50 percent, which is not under 50 but is
        // under 51. Some keys overrule the defaults: hp_drain takes 10 percent of the maximum even
        // when marked as a number, and current_hp_drain takes it from the current life. With
        // switch_att_def the attacker pays and the target gains.
        apply(target, c.fields);
        EXPECT_EQ(shown(), c.texts);
        // The pools bound the result where the text does not: consuming all chakra shows -1000
        // though 400 was there, and leaves 0. Sacrificing one's own health stops at 1.
        EXPECT_EQ(poolsOf(target), QString("%1/1000 %2/1000").arg(c.hp).arg(c.cp));
        EXPECT_EQ(poolsOf(attacker), QString("%1/1000 %2/1000").arg(c.attackerHP).arg(c.attackerCP));
        // An instant effect must not stay behind in the list after it has acted.
        EXPECT_EQ(debuffsOf(target), "");
    }
}

TEST_F(InstantEffects, HealsGrowWithBuffsAndWater)
{
    Fighter& ninja = character(Team::Player, {.points = "{'water': 20, 'earth': 18}"});
    ASSERT_EQ(poolsOf(ninja), "1000/1000 1060/1060");
    // These two are held directly, so their duration of 1 is kept as written.
    holds(ninja, "{'effect': 'plus_extra_hp', 'duration': 1, 'amount': 50}");
    holds(ninja, "{'effect': 'sage_mode', 'duration': 1}");

    apply(ninja, "'effect': 'heal', 'amount': 10");
    // Ten percent of 1000 is 100, which the held buffs and the points raise to 180. The pools are
    // already full, so the text gives the computed heal and not what fitted.
    EXPECT_EQ(shown(), "HealMC 180 HP");
    const Effect recovery = completed("'effect': 'recover_hp_cp', 'amount': 10, 'checkSageMode': true");
    // The second use must give the same numbers: a bonus written back into the shared record would
    // make it grow.
    for (int use = 0; use < 2; ++use) {
        ninja.effects_manager.addBuff(recovery);
        EXPECT_EQ(shown(), "Recover HP +300 HP | Recover CP +265 CP");
    }
}

TEST_F(InstantEffects, ADrainsReceiverMayGetMoreOrNothing)
{
    given("talents", "{'id': 'skill_1054:1', 'chance': 40, 'recover_hp': 33}");
    Fighter &master = character(Team::Player, {.talents = "skill_1054:1"}), &pet = enemy("{}", Team::Player);
    Fighter& victim = enemy();
    facing(pet, victim);
    fight.master_model = &master;

    setPools(master, 100, 100);
    // A roll equal to the chance of 40 succeeds.
    dice.fall({40});
    apply(victim, "'effect': 'pet_drain_HpCp', 'amount': 10");
    // The victim gives 100 of each. The talent adds 33 percent to the life, so the master goes
    // from 100 to 233, and chakra goes from 100 to 200 without a bonus.
    EXPECT_EQ(poolsOf(master), "233/460 200/460");

    holdsOnly(pet, "negate:1");
    texts();
    apply(victim, "'effect': 'hp_drain', 'amount': 10");
    // The negate refuses the gain on the pet's side, but the victim still loses its life points.
    EXPECT_EQ(shown(), "Buff Resisted | HP Drain -100 HP");

    holdsOnly(pet, "");
    // A receiver at 0 life stops the life half of the drain for both sides; the chakra half still
    // runs.
    setPools(pet, 0, 0);
    apply(victim, "'effect': 'drain_HpCp', 'amount': 10");
    EXPECT_EQ(shown(), "CP Drain +100 CP | CP Drain -100 CP") << "the fallen drain no life";

    // The length of the stun comes from amount_stun, apart from the amount that is drained.
    apply(victim, "'effect': 'drain_cp_stun', 'amount': 40, 'amount_stun': 2");
    EXPECT_EQ(debuffsOf(victim), "stun:2");
}

TEST_F(InstantEffects, SageEnergyIsDrained)
{
    Fighter &attacker = enemy("{}", Team::Player), &victim = enemy();
    facing(attacker, victim);
    fight.master_model = &attacker;
    // Both need a maximum here, since the percent cases are counted from it.
    attacker.health_manager.max_sp = victim.health_manager.max_sp = 200;
    // The thief gets half of what is lost, rounded down: 10 percent of 200 costs 20 and gives 10.
    // A flat 50 is cut to the 31 that are there and gives 15. Three percent of the current 31 is
    // below one point, so nothing is shown. The pet's drain passes on the full 12.
    const std::pair<const char*, const char*> cases[] = {
        {"'effect': 'instant_drain_sp', 'amount': 10", "Drain SP +10 | Drain SP -20"},
        {"'effect': 'instant_drain_sp', 'amount': 50, 'calc_type': 'number'", "Drain SP +15 | Drain SP -31"},
        {"'effect': 'instant_drain_sp', 'amount': 3, 'reduce_type': 'CURRENT'", ""},
        {"'effect': 'pet_sp_drain', 'amount': 40, 'reduce_type': 'CURRENT'", "SP Drain -12 | SP Drain +12"},
        {"'effect': 'absorb_hp_to_sp', 'amount': 5", "Absorb SP +12 | Absorb HP -25 HP"},
    };
    for (const auto& [fields, expected] : cases) {
        setPools(victim, 500, 0);
        // A low, odd number, so that both the cap and the rounding show in the results.
        victim.health_manager.current_sp = 31;
        apply(victim, fields);
        EXPECT_EQ(shown(), expected) << fields;
    }
}

TEST_F(InstantEffects, SomeWorkOnWhatIsHeldOrBecomeAnotherEffect)
{
    // An odd maximum puts the midpoint at 500.5, so 501 is above half and 500 below it.
    Fighter &attacker = enemy("{}", Team::Player), &target = enemy("{'enemy_hp': 1001}");
    facing(attacker, target);
    // Lock becomes weaken above half life and locked below it. A roll of 60 passes a chance of 60
    // and 61 fails. Added turns also reach an entry at 0, so guard:0 becomes guard:2, but odd, a
    // key without a catalogue entry, is left alone.
    const struct {
        const char* fields;
        int hp;
        std::vector<double> dice;
        const char* held;
    } cases[] = {
        {"'effect': 'lock', 'duration': 2", 501, {}, "vigor:2 guard:0 burn:1 odd:1 weaken:3"},
        {"'effect': 'lock', 'duration': 2", 500, {}, "vigor:2 guard:0 burn:1 odd:1 locked:2"},
        {"'effect': 'double_cp_consumption', 'duration': 2", 500, {}, "vigor:2 guard:0 burn:1 odd:1 cp_cost:3"},
        {"'effect': 'pet_ocean_atmosphere', 'duration': 2", 500, {}, "vigor:2 guard:0 ocean_atmosphere:3 burn:1 odd:1"},
        {"'effect': 'add_debuff_duration', 'amount': 2, 'chance': 60", 500, {60}, "vigor:2 guard:0 burn:3 odd:1"},
        {"'effect': 'add_buff_duration', 'amount': 2, 'chance': 60", 500, {61}, "vigor:2 guard:0 burn:1 odd:1"},
        {"'effect': 'add_buff_duration', 'amount': 2", 500, {100}, "vigor:4 guard:2 burn:1 odd:1"},
        {"'effect': 'increase_buff_duration', 'amount': 1", 500, {}, "vigor:3 guard:1 burn:1 odd:1"},
        {"'effect': 'self_disperse_all'", 500, {}, ""},
        {"'effect': 'steal_buff'", 500, {}, "burn:1 odd:1"},
    };
    for (const auto& c : cases) {
        holdsOnly(target, "vigor:2 guard:0 burn:1 odd:1");
        setPools(target, c.hp, 0);
        dice.fall(c.dice);
        apply(target, c.fields);
        // The list gives buffs before debuffs, which is why ocean_atmosphere appears after guard
        // and ahead of burn.
        EXPECT_EQ(listed(target.effects_manager.getActiveEffects()), c.held) << c.fields;
    }
    // The stolen buffs arrive with their durations unchanged, even the one at 0.
    EXPECT_EQ(buffsOf(attacker), "vigor:2 guard:0");
}

TEST_F(InstantEffects, WhatBecomesAnotherEffectDoesSoAnewAtEachUse)
{
    Fighter& target = enemy("{'enemy_hp': 1001}");
    // One object serves all three uses. If the conversion were written into its record, the second
    // use would no longer start from lock, and the outcome could not follow the life points.
    const Effect lock = completed("'effect': 'lock', 'amount': 20, 'duration': 2");
    for (const auto& [hp, held] : {std::pair(501, "weaken:3"), {500, "locked:2"}, {501, "weaken:3"}}) {
        holdsOnly(target, "");
        setPools(target, hp, 0);
        target.effects_manager.addDebuff(lock);
        EXPECT_EQ(debuffsOf(target), held);
    }

    const Effect charm = completed("'effect': 'double_cp_consumption', 'duration': 2");
    target.effects_manager.addDebuff(charm);
    EXPECT_TRUE(charm.is(u"double_cp_consumption")) << "a weapon would have it for one blow only";
}

TEST_F(InstantEffects, FireFeedsOnOilAndOnBurns)
{
    Fighter& target = enemy();
    // On oil the fire takes oil_increase, 10 percent or 100, in place of its own 2 percent or 20.
    const Effect toadFire = completed("'effect': 'toad_fire', 'amount': 2, 'oil_increase': 10");
    const Effect flameEater = completed("'effect': 'pet_flame_eater', 'amount': 1, 'amount_hp': 20");
    holds(target, "{'effect': 'slow', 'duration': 2, 'oil_increase': true}");
    holds(target, "{'effect': 'pet_burn', 'duration': 2}");

    // Each fire is used twice: the first use finds its fuel and spends it, the second falls back
    // to the plain amount. For the flame eater that is 20 percent, 200, and then 1 percent, 10.
    for (const Effect& fire : {toadFire, toadFire, flameEater, flameEater})
        target.effects_manager.addDebuff(fire);
    EXPECT_EQ(shown(), "Reduce HP -100 HP | Reduce CP -100 CP | Reduce HP -20 HP | Reduce CP -20 CP | "
                       "HP -200 HP | Flame Eater | HP -10 HP");
    // The two kinds of fuel end differently: the oiled slow is gone from the list, while the burn
    // stays at 0.
    EXPECT_EQ(debuffsOf(target), "pet_burn:0");
}

TEST_F(InstantEffects, ANewShieldReplacesTheOld)
{
    Fighter& target = enemy();
    buff(target, "{'effect': 'senju_mark', 'amount': 120}");
    buff(target, "{'effect': 'shield', 'amount': 300}");
    EXPECT_EQ(shown(), "Shield of Senju: 120 | Shield: 300");
    // The amounts do not add up: 300, not 420.
    EXPECT_EQ(target.health_manager.amount_shield, 300);
}

TEST_F(InstantEffects, CooldownsGrowAndShrink)
{
    given("skills", "{'id': 'skill_01', 'type': 4}");
    given("skills", "{'id': 'skill_02', 'type': 7}");
    CharacterModel& ninja = character(Team::Player, {.skills = "skill_01,skill_02"});
    const Skills& skills = ninja.actions_manager.character_skills_mc;
    ASSERT_EQ(skills.size(), 2u);
    // Effects that pick a skill at random need a roll; a fixed one keeps the table repeatable.
    dice.fallAlways(1);
    // Both skills start at 5 and the amount is 2. Keys bound to an element touch the matching
    // skill, so increase_wind_cd changes nothing here. Adding gives 7 for increase_earth_cd and
    // oblivion, but add_cooldown and the two set keys end at 8, one turn more.
    const std::tuple<const char*, int, int> cases[] = {
        {"increase_earth_cd", 7, 5}, {"increase_wind_cd", 5, 5},           {"add_cooldown", 8, 8},
        {"set_all_cooldown", 8, 8},  {"set_single_cooldown", 8, 5},        {"oblivion", 7, 5},
        {"rapid_cooldown", 3, 3},    {"attack_reduce_gen_cooldown", 5, 3}, {"pet_reduce_cd_random", 3, 5},
        {"pet_reduce_cd", 5, 5},
    };
    for (const auto& [key, earth, genjutsu] : cases) {
        // Both go back to 5 before each key, as the changes would otherwise pile up.
        skills[0]->cooldown = skills[1]->cooldown = 5;
        apply(ninja, QString("'effect': '%1', 'amount': 2").arg(key));
        EXPECT_EQ(std::pair(skills[0]->cooldown, skills[1]->cooldown), std::pair(earth, genjutsu)) << key;
    }
}

TEST_F(InstantEffects, AReviveCostsItsCasterAndBringsBackOnlyTheFallen)
{
    Fighter &fallen = enemy("{'enemy_hp': 800, 'enemy_cp': 300}", Team::Player), &caster = enemy("{}", Team::Player);
    Fighter& wounded = enemy("{}", Team::Player);
    setPools(fallen, 0, 0);
    setPools(caster, 500, 0);
    setPools(wounded, 1, 0);
    // Set as for a fighter whose death has been played; the revive has to clear it, or the flag
    // would still mark a living fighter as dead.
    fallen.health_manager.played_dead_animation = true;
    // This debuff does not reduce the revive: half of 800 and half of 300 are still given in full.
    holdsOnly(fallen, "internal_injury:2");

    buff(caster, "{'effect': 'revive_teammates', 'revive_prc': 50, 'revive_sacrifice_prc': 20}");
    EXPECT_EQ(poolsOf(fallen), "400/800 150/300");
    // The price is 20 percent of the caster's current 500 life, not of its maximum, so 100 goes
    // and 400 remains.
    EXPECT_EQ(poolsOf(caster), "400/1000 0/1000");
    // One life point is enough to count as standing, so this one gets nothing.
    EXPECT_EQ(poolsOf(wounded), "1/1000 0/1000");
    EXPECT_FALSE(fallen.health_manager.played_dead_animation);
    EXPECT_EQ(witness.animations.back(), std::pair(fallen.place, QString("standby")));
    EXPECT_THAT(vars.CHARACTER_TEAM_REVIVED, testing::ElementsAre(false, true, false));
}

} // namespace combat
