/*
 * Checks what worn gear does at each point of a turn: at its start, after an attack or a dodge, on
 * a charge, when a debuff arrives and when a consumable is used. Each test dresses a Duel with
 * records, calls the rule directly and compares the texts and effects that come out. The pools
 * start at 500 of 1000, so a record of 2 percent shows as 20. Where gear rolls, the dice are
 * listed in the order in which the rules ask for them, which is often not the order of the
 * records.
 */
#include "Combat/rules/reactions/Duel.h"

namespace combat {
namespace {

// Keeps the order of the records, so a test also sees that the weapon comes first, then the back
// item, then the accessory.
QStringList keysOfGear(const EffectList& records)
{
    QStringList keys;
    for (const Effect& record : records)
        keys << record.key();
    return keys;
}

// A disabling debuff works only while it has turns left. The back item and the accessory share one
// state, so while the back item is disabled, a debuff on the accessory changes nothing: "wa" stays
// "wa". The weapon has a state of its own.
TEST(Gear, ADisabledItemDoesNotCount)
{
    Duel duel({.weapon = "[{'effect': 'w'}]", .back = "[{'effect': 'b'}]", .accessory = "[{'effect': 'a'}]"},
              creature());
    const auto worn = [&] { return keysOfGear(getAllCharacterSetEffects(duel.attacker)).join(""); };
    EXPECT_EQ(worn(), "wba");
    const Effect back = duel.holds(duel.attacker, "{'effect': 'disable_back_item', 'duration': 1}");
    EXPECT_EQ(worn(), "wa");
    const Effect accessory = duel.holds(duel.attacker, "{'effect': 'disable_accessory', 'duration': 1}");
    EXPECT_EQ(worn(), "wa") << "the two share one state";
    const Effect weapon = duel.holds(duel.attacker, "{'effect': 'disable_weapon_effect', 'duration': 1}");
    EXPECT_EQ(worn(), "");
    // The copies share their record with the debuff that the fighter holds, so setting 0 here ends
    // it there, and all three items count again.
    for (const Effect& debuff : {back, accessory, weapon})
        debuff.set("duration", 0);
    EXPECT_EQ(worn(), "wba");
    EXPECT_TRUE(getAllCharacterSetEffects(duel.defender).empty());
}

// The state that the two items share has to be released as soon as gear is looked up after the
// debuff's end, even by a lookup for something else. Otherwise the next debuff would meet a state
// still taken by the back item.
TEST(Gear, AnItemIsSeenToWorkAgainWhateverIsAsked)
{
    Duel duel({.back = "[{'effect': 'b'}]", .accessory = "[{'effect': 'a'}]"}, creature());
    const Effect back = duel.holds(duel.attacker, "{'effect': 'disable_back_item', 'duration': 1}");
    EXPECT_TRUE(gearFx(duel.attacker, u"b").empty());
    back.set("duration", 0);
    // Asks about burns and not about "b", yet this is the lookup that must notice that the back
    // item works again. Then the accessory can be disabled in its turn, and "b" alone is left.
    EXPECT_FALSE(isBurnImmune(duel.attacker));
    duel.holds(duel.attacker, "{'effect': 'disable_accessory', 'duration': 1}");
    EXPECT_EQ(keysOfGear(getAllCharacterSetEffects(duel.attacker)), QStringList({"b"}));
}

// A record's key can change in the middle of a battle, so a lookup mustn't rely on the keys that
// the gear had when it was first searched.
TEST(Gear, ARecordIsFoundByTheKeyThatItHasNow)
{
    for (const auto& [first, now] : {std::pair<QString, QString>{"absorb_cp", "cp_drain"}, {"lock", "weaken"}}) {
        Duel duel({.weapon = "[{'effect': 'absorb_cp'}, {'effect': 'lock'}]"}, creature());
        // This lookup by the old key comes before the change, so anything remembered from it would
        // be out of date in the two checks below.
        gearFx(duel.attacker, first).at(0).set("effect", now);
        EXPECT_TRUE(gearFx(duel.attacker, first).empty());
        EXPECT_EQ(gearFx(duel.attacker, now).size(), 1);
    }
}

// Each stat has one set of keys that raise it and another that lower it, and the lookup goes
// through all the items: aqua_regia comes from the weapon and increase_accuracy from the back
// item.
TEST(Gear, StatsHaveTheirKeysOnEitherSide)
{
    Duel duel({.weapon = "[{'effect': 'aqua_regia'}, {'effect': 'accuracy_decrease'}, {'effect': 'reduce_cp_cost'}]",
               .back = "[{'effect': 'increase_accuracy'}]"},
              creature());
    const auto keys = [&](Stat stat, bool raising) {
        return keysOfGear(getEquippedSetForEffects(duel.attacker, stat, raising));
    };
    EXPECT_EQ(keys(Stat::Accuracy, true), QStringList({"aqua_regia", "increase_accuracy"}));
    EXPECT_EQ(keys(Stat::Accuracy, false), QStringList({"accuracy_decrease"}));
    // The weapon does carry reduce_cp_cost, but this lookup doesn't list it as lowering the cost.
    EXPECT_EQ(keys(Stat::CpCosting, false), QStringList());
}

// The first two rows stand on either side of the limits: nothing happens at 300, 500 and 600,
// everything at 299, 499 and 499. There 10 percent gives 100 CP, and the same 10 percent gives 200
// HP because double_hp_recover doubles it. The HP are then back at 499, yet the two buffs still
// come, so the conditions must be read before any recovery. In the last row 200 HP bring the buffs
// but no healing, so low life alone doesn't decide that.
TEST(Gear, ATurnStartsByThePoolsAsTheyWere)
{
    const Duelist wearer{.weapon =
                             R"([{'effect': 'hp_recover_condition', 'amount': 10}, {'effect': 'double_hp_recover'},
        {'effect': 'cp_recover_condition', 'amount': 10}, {'effect': 'sp_recover_condition', 'amount': 20},
        {'effect': 'increase_accuracy_condition', 'amount': 7, 'duration': 5},
        {'effect': 'increase_critical_condition', 'amount': 8}])"};
    const struct {
        int hp, cp, sp;
        QStringList outcome;
    } cases[] = {
        {300, 500, 600, {}},
        {299,
         499,
         499,
         {"A: Recovered CP +100 CP", "A: Recovered SP +200", "A: Recovered HP +200 HP",
          "A gets increase_accuracy 7 percent for 1", "A gets concentration 8 percent for 1"}},
        {200, 600, 500, {"A gets increase_accuracy 7 percent for 1", "A gets concentration 8 percent for 1"}},
    };
    for (const auto& row : cases) {
        Duel duel(wearer, creature());
        HealthManager& health = duel.attacker.health_manager;
        // Replaces the 500 of each pool that the Duel has set, so it has to come after the build
        // and before the turn starts.
        std::tie(health.current_hp, health.current_cp, health.current_sp) = std::tie(row.hp, row.cp, row.sp);
        gearTurnStart(duel.attacker);
        EXPECT_EQ(duel.outcome(), row.outcome) << row.hp;
    }
}

// A roll succeeds when it isn't above the chance. The dice go to protection first (10 against 10),
// then to rage (21 against 20, which fails) and then to agility (30 against 30), the reverse of
// the records. A cost of 90 percent would be 900, but life stops at 1, so 499 of 500 are taken,
// while chakra may go down to 0.
TEST(Gear, SomeGearRollsAndSomeCostsAtEveryTurn)
{
    expectOutcomes(
        [](Duel& duel) { gearTurnStart(duel.attacker); },
        {
            {.name = "rolls",
             .attacker = {.back = R"([{'effect': 'increase_agility_act', 'chance': 30, 'amount': 3},
                            {'effect': 'activate_rage', 'chance': 20, 'amount': 2},
                            {'effect': 'add_protection', 'chance': 10, 'amount': 1, 'duration': 3}])"},
             .dice = {10, 21, 30},
             .outcome = {"A gets protection 1 percent for 3", "A gets increase_agility 3 percent for 1"}},
            {.name = "costs leave a point of life",
             .attacker = {.back = "[{'effect': 'cp_deduct', 'amount': 90}, {'effect': 'hp_deduct', 'amount': 90}]"},
             .outcome = {"A: HP Deduct -499 HP", "A: CP Deduct -500 CP"}},
        });
}

// The attack with a lightning skill only prepares the effect, and the next start of a turn spends
// it.
TEST(Gear, ALightningSkillHastensItsKindOnce)
{
    Duel duel({.weapon = "[{'effect': 'reduce_cd_lightning', 'amount': 2}]"}, creature(), {.skillType = Lightning});
    const auto skill = std::make_shared<Skill>("skill_5", parsed("{'skill_type': 3}"));
    skill->cooldown = 7;
    duel.attacker.asCharacter()->actions_manager.character_skills_mc.push_back(skill);

    // No attack has come before this start, so the cooldown stays at 7 here, and the attack itself
    // doesn't change it either.
    gearTurnStart(duel.attacker);
    gearAfterAttack(duel.attacker, duel.defender, false);
    EXPECT_EQ(skill->cooldown, 7);
    // The first of these two starts takes 2 off, from 7 to 5. The second finds nothing prepared;
    // if it did, the cooldown would be 3.
    gearTurnStart(duel.attacker);
    gearTurnStart(duel.attacker);
    EXPECT_EQ(skill->cooldown, 5);
}

// The gear's debuffs need a weapon attack: under a skill the same records don't even roll. In the
// case without rolls, the 75 CP that are paid hit for twice as much, 150, by the amount of 2. The
// 9 of sp_recover_with_attack gives 9 HP and, doubled by double_cp_recover, 18 CP. One
// absorb_dodge_rate makes two effects, stolen_dodge for the attacker and numb for the defender.
TEST(Gear, ABlowCarriesWhatTheGearAdds)
{
    // Rolled from the last record to the first. With 10, 20, 1, 30, 2 and 40 each chance is just
    // met, and the 1 and the 2 pick which lock and which item it will be. A failed roll needs no
    // pick, so 11, 21, 31 and 41 are enough for the case where all fail.
    const Duelist hindering{.weapon = R"([{'effect': 'buff_negate', 'chance': 40},
        {'effect': 'random_disable_wba', 'chance': 30}, {'effect': 'random_lock_2', 'chance': 20},
        {'effect': 'inflict_hamstring', 'chance': 10, 'amount': 25}])"};
    const Blow weapon{.isWeapon = true};
    expectOutcomes(
        [](Duel& duel) { gearAfterAttack(duel.attacker, duel.defender, duel.vars.isWeaponAttack()); },
        {
            {.name = "debuffs",
             .attacker = hindering,
             .blow = weapon,
             .dice = {10, 20, 1, 30, 2, 40},
             .outcome = {"D gets decrease_critical_damage 25 percent for 1", "D gets weaken 90 percent for 2",
                         "D gets disable_accessory for 2", "D gets negate for 1"}},
            {.name = "that fail", .attacker = hindering, .blow = weapon, .dice = {11, 21, 31, 41}},
            {.name = "and that no skill carries", .attacker = hindering, .blow = {.skillType = Fire}},
            {.name = "what needs no roll",
             .attacker = {.weapon =
                              R"([{'effect': 'sp_recover_with_attack', 'amount': 9}, {'effect': 'double_cp_recover'},
                 {'effect': 'absorb_dodge_rate', 'amount': 4, 'duration': 2}, {'effect': 'weapon_strengthen', 'amount': 5},
                 {'effect': 'consume_cp_increase_dmg', 'amount': 2},
                 {'effect': 'reduce_cp_consumption_next_turn', 'amount': 6}])"},
             .blow = weapon,
             .outcome = {"A: CP -75 CP", "D: Chakra Burst -150 HP", "A: HP +9 HP", "A: CP +18 CP",
                         "A gets reduce_cp_consumption 6 percent for 1", "A gets power_up 5 number for 1",
                         "A gets stolen_dodge 4 number for 2", "D gets numb 4 number for 2"}},
            {.name = "a critical skill",
             .attacker = {.weapon = R"([{'effect': 'critical_hit_add_chance', 'amount': 5},
                 {'effect': 'absorb_buff', 'weapon_only': true}, {'effect': 'absorb_buff', 'chance': 10}])"},
             .blow = {.skillType = Fire, .isCritical = true},
             .dice = {11},
             .outcome = {"A gets concentration 5 percent for 2"}},
        });
}

// Each critical hit adds 20 to the one buff instead of giving another: 20, 40, and then 50 where
// the sum would be 60.
TEST(Gear, AStackingBuffGrowsUpTo50)
{
    Duel duel({.weapon = "[{'effect': 'increase_critical_after_critical', 'amount': 20}]"}, creature(),
              {.isCritical = true});
    for (const int amount : {20, 40, 50}) {
        // Shortened before each hit, so that the 2 at the end proves that growing also renews the
        // turns. In the first round there is no such buff yet.
        duel.attacker.getEffect(u"shikigami_critical").set("duration", 1);
        gearAfterAttack(duel.attacker, duel.defender, false);
        EXPECT_EQ(duel.attacker.getEffect(u"shikigami_critical").amount(), amount);
    }
    EXPECT_EQ(duel.attacker.getEffect(u"shikigami_critical").duration(), 2);
}

// The two CP recoveries stay apart, 3 percent as 30 and 2 percent as 20. Of the two damage bonuses
// only the back item's counts, 5 percent for its 1 turn, and not the weapon's 9 or the sum of 14.
TEST(Gear, ADodgeIsRewarded)
{
    Duel duel(creature(), {.weapon = R"([{'effect': 'recover_hp_after_dodge', 'amount': 9},
                               {'effect': 'dodge_damage_bonus', 'amount': 9}, {'effect': 'dodge_restore_cp', 'amount': 2},
                               {'effect': 'increase_dodge_after_dodge', 'amount': 6}])",
                           .back = R"([{'effect': 'recover_hp_after_dodge', 'amount': 1},
                               {'effect': 'dodge_damage_bonus', 'amount': 5, 'duration': 1},
                               {'effect': 'recover_cp_after_dodge', 'amount': 3},
                               {'effect': 'recover_sp_after_dodge', 'amount': 4}])"});
    checkAddHPAfterDodge(duel.defender);
    checkStrengthenAfterDodgedTheAttack(duel.defender);
    EXPECT_EQ(duel.outcome(),
              QStringList({"D: HP Recover +10 HP", "D: CP Recover +30 CP", "D: CP Recover +20 CP", "D: SP Recover +40",
                           "D gets shikigami_dodge 6 number for 2", "D gets power_up 5 percent for 1"}));
}

// The charge takes the chakra from 500 to its maximum of 1000. Of a cost of 55 CP each source
// gives back its own part, rounded down: 10 percent is 5.5 and heals 5, the flat record heals 4,
// and the talent's 50 percent is 27.5 and heals 27.
TEST(Gear, AChargeAndASkillsCostComeBackAsMore)
{
    Duel duel(
        {.weapon = R"([{'effect': 'charge_cp_bonus', 'amount': 30}, {'effect': 'increase_cp_charge', 'amount': 20},
                   {'effect': 'charge_hp_recover', 'amount': 9}, {'effect': 'increase_hp_charge', 'amount': 2},
                   {'effect': 'cp_consume_to_hp', 'amount': 10},
                   {'effect': 'recover_hp_by_cp_cost', 'calc_type': 'number', 'amount': 4}])",
         .talents = R"({'skill_1010': {'increase_charge': 40,
                   'passive_stats': [{'field': 'recover_hp_by_cp_cost', 'calc': 'percent', 'amount': 50}]}})",
         .holds = "[{'effect': 'increase_charge_master', 'amount': 30}, {'effect': 'decrease_charge', 'amount': 20}]"},
        creature());
    duel.attacker.health_manager.chargePlayer();
    checkConsumeCPToHealth(duel.attacker, 55);
    EXPECT_EQ(duel.outcome(),
              QStringList({"A: Charge + 500 CP", "A: Charge HP Recover +20 HP", "A: CP Consume HP +5 HP",
                           "A: CP Consume HP +4 HP", "A: CP Consume HP +27 HP"}));
}

// The amounts of the two buff records are added for HP, 1 and 2 percent of 1000 making 30, while
// CP gets 1 percent, 10. The debuff's flat 7 CP comes separately.
TEST(Gear, RecoveriesForBuffsAndDebuffsComeOnceATurn)
{
    Duel duel({.weapon = R"([{'effect': 'recover_hp_cp_buff', 'amount': 1}, {'effect': 'recover_hp_buff', 'amount': 2},
        {'effect': 'recover_cp_debuff', 'calc_type': 'number', 'amount': 7}])"},
              creature());
    for (int turn = 0; turn < 2; ++turn) {
        // Every check is called twice within a turn, and the second time must add nothing to the
        // outcome.
        for (int time = 0; time < 2; ++time)
            for (const auto check : {checkAddHealthAfterGotBuff, checkAddCPAfterGotBuff, checkAddHealthAfterGotDebuff,
                                     checkAddCPAfterGotDebuff})
                check(duel.attacker);
        EXPECT_EQ(duel.outcome(),
                  QStringList({"A: Recovered HP +30 HP", "A: Recovered CP +10 CP", "A: Recovered CP +7 CP"}));
        // Marks the start of a new turn. Without it the second round would show no recovery at
        // all.
        duel.attacker.effects_manager.resetHasAddedHpCpEffects();
    }
}

// Each stun_resistion record rolls by itself until one succeeds, and a pet's stun is resisted in
// the same way.
TEST(Gear, SomeDebuffsAreRefused)
{
    Duel duel({.weapon = R"([{'effect': 'stun_resistion', 'chance': 10}, {'effect': 'stun_resistion', 'chance': 20},
        {'effect': 'immune_burn', 'chance': 1}])"},
              creature("[{'effect': 'attacker_ultra_poison'}]"));
    // The first stun takes 11 and 20, failing at 10 and passing at 20. The second takes 11 and 21
    // and goes through. The third passes at once with 10, so the other record doesn't roll.
    duel.dice.fall({11, 20, 11, 21, 10});
    EXPECT_EQ(gearDebuffBlocked(duel.attacker, u"pet_stun"), "Stun Resisted");
    EXPECT_EQ(gearDebuffBlocked(duel.attacker, u"stun"), "");
    EXPECT_EQ(gearDebuffBlocked(duel.attacker, u"stun"), "Stun Resisted");
    EXPECT_EQ(gearDebuffBlocked(duel.attacker, u"poison"), "");
    EXPECT_EQ(gearDebuffBlocked(duel.defender, u"poison"), "Poison Immune");
    // The five dice are used up by now: the record's chance of 1 isn't rolled, and wearing it is
    // enough.
    EXPECT_TRUE(isBurnImmune(duel.attacker));
    EXPECT_FALSE(isBurnImmune(duel.defender));
}

// The gear's bonus and the talent's are applied one after the other: 100 becomes 110 and then 121,
// not 120. For CP only the talent has a bonus, so 100 becomes 150.
TEST(Gear, BonusesOnAConsumableCompound)
{
    Duel duel({.accessory = "[{'effect': 'item_restore_hp_bonus', 'amount': 10}]",
               .talents = R"({'skill_1045': {'effects': [{'effect': 'item_restore_hp_bonus', 'amount': 10},
                   {'effect': 'item_restore_cp_bonus', 'amount': 50}]}})"},
              creature());
    EXPECT_EQ(increaseRecoverByEffects(duel.attacker, 100, Restored::Hp), 121);
    EXPECT_EQ(increaseRecoverByEffects(duel.attacker, 100, Restored::Cp), 150);
}

} // namespace
} // namespace combat
