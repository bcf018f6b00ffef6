/*
 * Checks how HP, CP and SP rise and fall: heals, charges, skill costs, drains and the state
 * carried over between battles. The tests work on a fighter's health_manager, mostly row by row
 * from a table, and compare both the pool left and the texts shown to the player. In such tables
 * refresh comes first in each row, since it swaps the effects, fills the pools and uses up old
 * texts; the row's own starting value is set after it.
 */
#include "Combat/rules/fighters/FighterTest.h"

#include <climits>

namespace combat {
namespace {

using Pools = FighterTest;

TEST_F(Pools, HealsAreCappedHalvedOrBlocked)
{
    // The sign of an amount is dropped, and INT_MIN, whose opposite doesn't fit an int, becomes
    // the largest int. Absorption gives half, so 7 yields 3. The text names the whole heal even
    // where the cap of 1000 cuts it: 900 and 500 still show +500. At 0 HP only a revival works,
    // and an injury whose duration is 0 no longer blocks.
    const struct {
        int hp, amount;
        Cause cause;
        const char* effects;
        int expected;
        QStringList shown;
    } cases[] = {
        {900, 500, "HP +", "", 1000, {"HP +500 HP"}},
        {900, -30, "HP +", "", 930, {"HP +30 HP"}},
        {900, INT_MIN, "HP +", "", 1000, {"HP +2147483647 HP"}},
        {900, 7, Cause::absorption(), "", 903, {"Absorb HP +3 HP"}},
        {0, 50, "HP +", "", 0, {}},
        {0, 50, Cause::revival(), "", 50, {"Revived HP +50 HP"}},
        {900, 50, "HP +", "{'effect': 'internal_injury'}", 900, {}},
        {900, 50, "HP +", "{'effect': 'internal_injury', 'duration': 0}", 950, {"HP +50 HP"}},
        {900, 50, "HP +", "{'effect': 'reverse_healing'}", 850, {"Reverse Healing -50 HP"}},
    };
    EnemyModel& foe = enemy();
    for (const auto& row : cases) {
        // Names the index of the row when a check inside the loop fails.
        SCOPED_TRACE(&row - cases);
        refresh(foe, row.effects);
        // Has to follow refresh, which would fill the pool again.
        foe.health_manager.setCurrentHP(row.hp);
        foe.health_manager.addHealth(row.amount, row.cause);
        EXPECT_EQ(foe.health_manager.current_hp, row.expected);
        EXPECT_EQ(texts(), row.shown);
    }
}

TEST_F(Pools, APetsGainsShowOverItsMasterAndItsLossesOverItself)
{
    CharacterModel& master = petOwner(Team::Player);
    HealthManager& pools = master.pet_model->health_manager;
    pools.reduceCP(10);
    pools.addCP(4);
    pools.addHealth(5);
    using Shown = std::vector<std::pair<Place, QString>>;
    // Reads the witness directly, because the place of each text matters here and texts() gives
    // only the words.
    EXPECT_EQ(witness.texts,
              (Shown{{mainPlayer.pet(), "CP -10 CP"}, {mainPlayer, "CP +4 CP"}, {mainPlayer, "HP +5 HP"}}));
}

TEST_F(Pools, SageEnergyComesFromTurnsHitsAndEffects)
{
    // The gains are lambdas without captures, since they have to convert to plain function
    // pointers.
    const struct {
        void (*gain)(HealthManager&);
        const char* effects;
        int expected;
        QStringList shown;
    } cases[] = {
        {[](HealthManager& pools) { pools.addSPOfTurn(); }, "", 100, {}},
        {[](HealthManager& pools) { pools.addSPOfHit(105); }, "", 32, {}},
        {[](HealthManager& pools) { pools.addSPOfHit(-105); }, "", 0, {}},
        {[](HealthManager& pools) { pools.addSP(5000); }, "", 1000, {}},
        {[](HealthManager& pools) { pools.addSP(-25, "SP Drain +"); }, "", 25, {"SP Drain +25"}},
        {[](HealthManager& pools) { pools.addSP(25, "SP Drain +"); }, "{'effect': 'sage_mode', 'type': 'Buff'}", 0, {}},
    };
    // At level 80 the pool holds 1000, which is where the gain of 5000 stops. A hit of 105 gives
    // 30 % of it, 31.5, rounded to 32, while a negative hit gives nothing. For addSP itself the
    // sign doesn't matter, and in sage mode it neither adds nor shows anything.
    CharacterModel& sage = character(Team::Player, {.level = 80});
    for (const auto& row : cases) {
        SCOPED_TRACE(&row - cases);
        refresh(sage, row.effects);
        // Emptied after refresh, so that each row measures its gain from zero.
        sage.health_manager.current_sp = 0;
        row.gain(sage.health_manager);
        EXPECT_EQ(sage.health_manager.current_sp, row.expected);
        EXPECT_EQ(texts(), row.shown);
    }
}

TEST_F(Pools, ACharacterTooYoungForSageEnergyHasNoneAndOwesNone)
{
    // With a pool of size 0 gains have nowhere to go, yet a skill that costs no SP still counts as
    // affordable.
    for (const int level : {50, 55}) {
        CharacterModel& young = character(Team::Player, {.level = level, .rank = 8});
        young.health_manager.addSPOfTurn();
        young.health_manager.addSPOfHit(300);
        EXPECT_EQ(young.health_manager.max_sp, 0);
        EXPECT_EQ(young.health_manager.current_sp, 0);
        EXPECT_TRUE(young.health_manager.hasEnoughSPForSkill(parsed("{'sp_cost': 0}")));
        EXPECT_FALSE(young.actions_manager.canUseSageMode());
    }
}

TEST_F(Pools, AChargeGrowsByItsBonusesAndGearAndArmanentAddToIt)
{
    given("talents", "{'id': 'skill_1010:1', 'increase_charge': 30}");
    CharacterModel& hero = character(Team::Player, {.back = "[{'effect': 'charge_cp_recover', 'amount': 10}]",
                                                    .accessory = "[{'effect': 'charge_hp_bonus', 'amount': 5}]",
                                                    .talents = "skill_1010:1"});
    // An effect without a text of its own for the base charge: the line for it is added after
    // those of the gear.
    refresh(hero, "{'effect': 'armanent', 'amount': 10, 'amount_cp': 50}");
    hero.health_manager.setCurrentCP(0);
    hero.chargePlayer(); // 25 % and 30 % of that are 32 % of 460
    EXPECT_EQ(texts(), (QStringList{"Charge + 147 CP", "Charge HP +23 HP", "Charge CP +46 CP", "Armanent CP +96 CP"}));
    // The three CP gains add up: 147, 46 and 96 make 289. The HP line shows 5 % of 460 although HP
    // is already full.
    EXPECT_EQ(hero.health_manager.current_cp, 289);

    refresh(hero, "{'effect': 'reverse_charging'}");
    hero.health_manager.chargePlayer();
    hero.health_manager.chargeWithWeapon();
    // The reversed charge takes the plain 25 % of 460, without the talent's bonus or the gear's
    // additions. What the weapon regains, 5 % or 23, isn't reversed.
    EXPECT_EQ(texts(), (QStringList{"Reverse Charging CP -115 CP", "+ 23 CP"}));
}

TEST_F(Pools, ASkillsCostGoesThroughBuffsDebuffsGearAndTheSageSkill)
{
    given("senjutsu", "{'id': 'skill_3101:1', 'reduce_cp_cost': 10}");
    CharacterModel& hero =
        character(Team::Player, {.back = "[{'effect': 'reduce_cp_cost', 'calc_type': 'number', 'amount': 20}]",
                                 .sageSkills = "skill_3101:1"});
    // The order of the steps decides the result. In the second row the buff halves 200 to 100, the
    // debuff adds 30, the gear takes 20 off and the sage skill 10 % of the remaining 110, which
    // gives 99. Without effects it is 200, 180, 162. A reduction larger than the cost ends at 0
    // and not below.
    const std::pair<const char*, int> cases[] = {
        {"", 162},
        {"{'effect': 'cp_cost', 'calc_type': 'number', 'amount': 30},"
         "{'effect': 'ocean_atmosphere', 'calc_type': 'percent', 'amount': 50}",
         99},
        {"{'effect': 'ocean_atmosphere', 'calc_type': 'number', 'amount': 500}", 0},
        {"{'effect': 'excitation'}", 0},
    };
    for (const auto& [effects, cost] : cases) {
        refresh(hero, effects);
        EXPECT_EQ(hero.health_manager.getSkillCpAmount(parsed("{'skill_cp_cost': 200}")), cost) << effects;
        // The cost of a talent runs through the same steps as that of a skill.
        EXPECT_EQ(hero.health_manager.getSkillCpAmount(parsed("{'talent_skill_cp_cost': 200}")), cost) << effects;
    }
}

TEST_F(Pools, FutureVisionMakesASkillFreeAndNotesWhatItSaved)
{
    given("talents", "{'id': 'skill_1057:1', 'chance': 30}");
    HealthManager& pools = character(Team::Player, {.talents = "skill_1057:1"}).health_manager;
    // Pays and then asks for the cost, as the amount saved is read after both. The pool isn't
    // refilled between calls, so CP falls from 460 to 360 and 260.
    const auto pay = [&](const Cause& cause, std::vector<double> rolls) {
        dice.fall(std::move(rolls));
        pools.reduceCP(100, cause);
        pools.getSkillCpCost(parsed("{'skill_cp_cost': 100}"));
        return std::pair(pools.current_cp, pools.temp_skill_cp_cost);
    };
    // A roll equal to the chance of 30 still succeeds, and 31 fails. A talent's payment rolls no
    // dice, and the saving noted before is back at 0 after it.
    EXPECT_EQ(pay(Cause::skill(), {30}), std::pair(460, 100));
    EXPECT_EQ(texts(), (QStringList{"Future Vision", "- 0 CP"}));
    EXPECT_EQ(pay(Cause::talent(), {}), std::pair(360, 0));
    EXPECT_EQ(pay(Cause::skill(), {31}), std::pair(260, 0));
}

TEST_F(Pools, GearSavesOnPaymentsOnlyAndNeverPaysOut)
{
    HealthManager& pools =
        character(Team::Player,
                  {.weapon = "[{'effect': 'reduce_cp_consumption', 'amount': 15}]",
                   .back = "[{'effect': 'reduce_cp_consumption_prc', 'chance': 20}]",
                   .accessory = "[{'effect': 'reduce_cp_consumption', 'calc_type': 'number', 'cost_cp': 5}]"})
            .health_manager;
    // Against the chance of 20, a roll of 21 fails and 20 succeeds. The first payment falls from
    // 110 to 89 through the 15 % and the flat 5. The second costs nothing, and the flat 5 doesn't
    // turn it into a gain.
    dice.fall({21, 20});
    pools.reduceCP(110, Cause::skill());
    pools.reduceCP(110, Cause::talent());
    // Without a skill or talent as its cause, the loss isn't a payment: it rolls no dice and is
    // taken in full.
    pools.reduceCP(110);
    EXPECT_EQ(texts(), (QStringList{"- 89 CP", "- 0 CP", "CP -110 CP"}));
    // 460 less 89, 0 and 110.
    EXPECT_EQ(pools.current_cp, 261);
}

TEST_F(Pools, ADrainStunsWhomASecondOneWouldEmpty)
{
    // The sequel comes when what is left is no more than what was just taken: 80 leaves 40 and
    // stuns, 81 leaves 41 and doesn't. A protected pool loses nothing and brings no stun, low as
    // it is. For the injury amount_cp counts rather than amount, so half of 200 goes. With MAX the
    // 5 % are of the full pool of 1000, which is 50.
    const struct {
        int cp;
        const char *drain, *effects;
        int left;
        Key sequel;
        bool follows;
    } cases[] = {
        {80, "{'effect': 'drain_cp_stun', 'amount': 40, 'amount_stun': 2}", "", 40, u"stun", true},
        {81, "{'effect': 'drain_cp_stun', 'amount': 40, 'amount_stun': 2}", "", 41, u"stun", false},
        {10, "{'effect': 'drain_cp_stun', 'amount': 40, 'amount_stun': 2}",
         "{'effect': 'cannot_reduced_cp', 'type': 'Buff'}", 10, u"stun", false},
        {200, "{'effect': 'drain_cp_injury', 'amount': 5, 'amount_cp': 50, 'calc_type': 'percent', 'amount_injury': 2}",
         "", 100, u"meridian_injury", true},
        {200, "{'amount': 5, 'calc_type': 'percent', 'reduce_type': 'MAX'}", "", 150, u"stun", false},
    };
    EnemyModel& foe = enemy();
    facing(character(Team::Player), foe);
    dice.fallAlways(100);
    for (const auto& row : cases) {
        SCOPED_TRACE(&row - cases);
        refresh(foe, row.effects);
        // Set after refresh, which fills the pool.
        foe.health_manager.setCurrentCP(row.cp);
        foe.health_manager.reduceCPFromDebuff(effectOf(row.drain), "Drain -");
        EXPECT_EQ(foe.health_manager.current_cp, row.left);
        EXPECT_EQ(foe.hadEffect(row.sequel), row.follows);
    }
}

TEST_F(Pools, AChainOfBattlesCarriesThePlayersSideOver)
{
    // Has to be in place before the characters are built, since they start with these values. The
    // entries go to the player's side in the order in which its characters join.
    fight.setup.remainingStatus = parsed(R"([
        {'remaining_hp': 120, 'remaining_cp': 30, 'remaining_sp': 70, 'remaining_eom': true, 'remaining_unyielding': true},
        {'remaining_hp': 0}])");
    CharacterModel& hero = character(Team::Player, {.level = 80});
    const HealthManager& pools = hero.health_manager;
    // Only the current values are carried over; the maximum is still that of level 80.
    EXPECT_EQ((std::array{pools.current_hp, pools.current_cp, pools.current_sp, pools.max_hp}),
              (std::array{120, 30, 70, 3260}));
    EXPECT_TRUE(hero.unyielding_mode && vars.CHARACTER_REVIVED[0]);

    // The second entry has 0 HP, so this character enters dead and its pet with it.
    CharacterModel& fallen = petOwner(Team::Player);
    EXPECT_EQ(animationsOf(fallen), QStringList{"dead"});
    EXPECT_TRUE(fallen.pet_model->isDead());

    EXPECT_EQ(character(Team::Player).health_manager.current_hp, 460); // who wasn't there before
    // The enemy's side takes nothing from the list and starts full.
    EXPECT_EQ(character(Team::Enemy).health_manager.current_hp, 460);
}

} // namespace
} // namespace combat
