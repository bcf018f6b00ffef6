#include "Combat/rules/fighters/FighterTest.h"

namespace combat {
namespace {

struct Wounds : FighterTest {
    Wounds() { dice.fallAlways(100); }
};

TEST_F(Wounds, OnlyAPlainHitMeetsTheShieldOrIsPutOff)
{
    const struct {
        int amount;
        Cause cause;
        int shield;
        const char* effects;
        int hp, shieldLeft;
        QStringList shown;
    } cases[] = {
        {350, Cause::hit(), 0, "", 650, 0, {"-350 HP"}},
        {-40, "Poison -", 100, "", 960, 100, {"Poison -40 HP"}},
        {99, Cause::hit(), 100, "", 1000, 1, {"Shield: 1"}},
        {100, Cause::hit(), 100, "", 1000, 0, {"-0 HP"}},
        {130, Cause::hit(), 100, "", 970, 0, {"-30 HP"}},
        {130, Cause::hit(), 100, "{'effect': 'unyielding'}", 1000, 100, {}},
        {130, Cause::hit(), 0, "{'effect': 'fast_forward', 'type': 'Buff'}", 1000, 0, {"Stored damage: 130"}},
        {130, "Burn -", 0, "{'effect': 'fast_forward', 'type': 'Buff'}", 870, 0, {"Burn -130 HP"}},
    };
    EnemyModel& foe = enemy();
    facing(character(Team::Player), foe);
    for (const auto& row : cases) {
        SCOPED_TRACE(&row - cases);
        refresh(foe, row.effects);
        foe.health_manager.amount_shield = row.shield;
        foe.health_manager.reduceHealth(row.amount, row.cause);
        EXPECT_EQ(foe.health_manager.current_hp, row.hp);
        EXPECT_EQ(foe.health_manager.amount_shield, row.shieldLeft);
        EXPECT_EQ(texts(), row.shown);
    }
    EXPECT_EQ(fight.total_damage_done, 350 + 40 + 30 + 130);
}

TEST_F(Wounds, TheTextTellsACriticalHitAndSparesASkillOnOneself)
{
    EnemyModel& foe = enemy();
    facing(character(Team::Player), foe);
    vars.IS_CRITICAL = vars.IS_SELF_SKILL = true;
    foe.health_manager.reduceHealth(0);
    foe.health_manager.reduceHealth(700);
    foe.health_manager.reduceHealth(7, "Burn -");
    EXPECT_EQ(texts(), (QStringList{"Critical -700 HP", "Burn -7 HP"}));
    EXPECT_EQ(foe.health_manager.temp_damage_taken, 707);
    EXPECT_EQ(fight.hit_damage, 700) << "which no effect overwrites";
}

TEST_F(Wounds, ADebuffTakesANumberOrAShare)
{
    const std::pair<const char*, const char*> cases[] = {
        {"{'amount': 12.9, 'calc_type': 'number'}", "Burn -12 HP"},
        {"{'amount': 5, 'calc_type': 'percent', 'reduce_type': 'MAX'}", "Burn -50 HP"},
        {"{'amount': 5, 'calc_type': 'percent'}", "Burn -19 HP"},
        {"{'amount': 5, 'amount_hp': 8, 'new_amount_percent': 0}", "Burn -8 HP"},
        {"{'amount': 5, 'prev_effect': 'kill_instant_under'}", "Instant Kill HP -5 HP"},
    };
    EnemyModel& foe = enemy();
    for (const auto& [debuff, shown] : cases) {
        foe.health_manager.setCurrentHP(399);
        foe.health_manager.reduceHpFromDebuff(effectOf(debuff), "Burn -");
        EXPECT_EQ(texts(), QStringList{shown});
    }
}

TEST_F(Wounds, AWorldBossIsSparedWhatEffectsWouldTake)
{
    fight.setup.worldBoss = WorldBoss{.REF_HP = 2000, .LOCAL_HP = 900000};
    CharacterModel& hero = character(Team::Player);
    EnemyModel& boss = enemy();
    facing(hero, boss);
    HealthManager& pools = boss.health_manager;
    pools.reduceHealth(900000, Cause::instantKill());
    pools.reduceHealth(5000, "Poison -");
    pools.reduceHealth(5000);
    pools.reduceHpFromDebuff(effectOf("{'amount': 10, 'calc_type': 'percent', 'reduce_type': 'MAX'}"), "Burn -");
    hero.health_manager.reduceHealth(10, Cause::instantKill());

    EXPECT_EQ(pools.current_hp, 900000 - 7200);
    EXPECT_EQ(pools.getMaxHP(), 2000);
    EXPECT_EQ(hero.health_manager.current_hp, 450);
    EXPECT_EQ(fight.wbHits, 3);
    EXPECT_EQ(fight.wbEffect, 2200);
    EXPECT_EQ(fight.total_damage_done, 7200);
}

TEST_F(Wounds, TheTrainingEnemiesStayAtOne)
{
    for (const char* id : {"ene_9001", "ene_2086"}) {
        HealthManager& pools = enemy("{}", Team::Enemy, id).health_manager;
        EXPECT_EQ(pools.current_hp, 1);
        pools.reduceHealth(5000, "Burn -");
        EXPECT_EQ(pools.current_hp, 1);
    }
}

TEST_F(Wounds, AGuardedBossIsSafeWhileAnEscortLives)
{
    HealthManager& boss = enemy("{}", Team::Enemy, "ene_356").health_manager;
    enemy().health_manager.setCurrentHP(0);
    EnemyModel& escort = enemy();
    boss.reduceHealth(1, "Burn -");
    fight.setup.twist = Twist::GuardedBoss;
    boss.reduceHealth(10, "Burn -");
    escort.health_manager.setCurrentHP(0);
    boss.reduceHealth(100, "Burn -");

    EXPECT_EQ(boss.current_hp, 899);
    EXPECT_EQ(witness.messages, QStringList{"Seems you have to slay the monsters first..."});
}

TEST_F(Wounds, TheDragonIsSaidOnceToBeCapturableByItsLifeBeforeTheLoss)
{
    fight.setup.capture = Capture{5, 30, 2};
    HealthManager& dragon = enemy().health_manager;
    dragon.reduceHealth(800, "Burn -");
    EXPECT_EQ(witness.messages, QStringList());
    dragon.reduceHealth(1, "Burn -");
    dragon.reduceHealth(1, "Burn -");
    EXPECT_EQ(witness.messages, QStringList{"The dragon is now capturable"});
}

TEST_F(Wounds, TheJouninExamsLastBattleBreaksOffAtFortyPercentAndGoesOnFromThere)
{
    fight.setup.twist = Twist::JouninStage5;
    EnemyModel& boss = enemy("{}", Team::Enemy, "ene_101");
    boss.health_manager.reduceHealth(599, "Burn -");
    EXPECT_TRUE(vars.MATCH_RUNNING);
    boss.health_manager.reduceHealth(1, "Burn -");
    EXPECT_FALSE(vars.MATCH_RUNNING);

    fight.setup.twist = Twist::JouninStage5Again;
    EXPECT_EQ(enemy("{}", Team::Enemy, "ene_101").health_manager.current_hp, 400);
}

TEST_F(Wounds, EachDeathIsQueuedOnceClearsTheFighterAndMovesThePlayersTarget)
{
    character(Team::Player);
    CharacterModel& rival = petOwner(Team::Enemy);
    EnemyModel& second = enemy();
    enemy();
    refresh(rival, "{'effect': 'burn'}");
    rival.health_manager.amount_shield = 50;
    for (Fighter* fallen : Fighters{&rival, &second, &rival})
        fallen->health_manager.reduceHealth(5000, "Burn -");

    EXPECT_EQ(fight.PLAY_DEAD_ANIMATION, (Fighters{&rival, &second}));
    EXPECT_TRUE(rival.pet_model->isDead());
    EXPECT_FALSE(rival.hadEffect(u"burn"));
    EXPECT_EQ(rival.health_manager.amount_shield, 0);
    EXPECT_EQ(vars.PLAYER_TARGET, 2);
}

TEST_F(Wounds, LossesWithinAHitMayFellBothAndEachFallsOnce)
{
    CharacterModel& hero = character(Team::Player);
    EnemyModel& foe = enemy();
    facing(hero, foe);
    refresh(foe, "{'effect': 'rage'}, {'effect': 'kekkai', 'amount': 60}");
    refresh(hero, "{'effect': 'bloodfeed', 'amount': 50}");
    vars.ATTACK_TYPE = BattleVars::AttackType::Weapon;
    dice.fall({100});
    foe.health_manager.reduceHealth(500);

    EXPECT_EQ(texts(), (QStringList{"Rage -500 HP", "Kekkai HP -600 HP", "Kekkai CP -600 CP", "-500 HP"}));
    EXPECT_EQ(fight.PLAY_DEAD_ANIMATION, (Fighters{&hero, &foe}));
    EXPECT_EQ(hero.health_manager.current_hp, 0);
    EXPECT_EQ(fight.total_damage_done, 1100);
}

TEST_F(Wounds, AnEnemysPetDiesWithoutThePlayers)
{
    const PetModel& ours = *petOwner(Team::Player).pet_model;
    PetModel& theirs = *petOwner(Team::Enemy).pet_model;
    theirs.health_manager.reduceHealth(5000, "Burn -");
    theirs.health_manager.playDeadAnimation();
    EXPECT_EQ(animationsOf(theirs), QStringList{"dead"});
    EXPECT_FALSE(ours.isDead());
    EXPECT_EQ(fight.total_damage_done, 0);
}

TEST_F(Wounds, AReviveTalentWorksOnce)
{
    const std::pair<QString, bool (HealthManager::*)()> cases[] = {
        {"skill_1050:1", &HealthManager::checkActivateUnyielding},
        {"skill_1023:1", &HealthManager::checkReviveEOM},
    };
    enemy();
    for (const auto& [talent, check] : cases) {
        SCOPED_TRACE(qPrintable(talent));
        given("talents", QString("{'id': '%1', 'effects': []}").arg(talent));
        CharacterModel& hero = character(Team::Player, {.talents = talent});
        HealthManager& pools = hero.health_manager;
        EXPECT_FALSE((pools.*check)());

        vars.OVERLOAD_MODE = true;
        pools.reduceHealth(5000, "Burn -");
        EXPECT_THAT(fight.PLAY_DEAD_ANIMATION, testing::IsEmpty());
        EXPECT_TRUE((pools.*check)());
        EXPECT_EQ(pools.current_hp, 1);
        EXPECT_FALSE(vars.OVERLOAD_MODE);

        pools.reduceHealth(5000, "Burn -");
        EXPECT_FALSE((pools.*check)());
        EXPECT_FALSE((pools.*check)());
        EXPECT_EQ(animationsOf(hero).count("dead"), 1);
    }
}

} // namespace
} // namespace combat
