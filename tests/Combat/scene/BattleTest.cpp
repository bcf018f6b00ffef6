// The scene, played.
#include "Combat/BattleManager.h"
#include "Combat/Rehearsal.h"
#include "Combat/StartMission.h"
#include "Combat/finish/Finish.h"
#include "Combat/rules/actions/Items.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/fighters/Creature.h"
#include "Combat/rules/flow/Turn.h"
#include "features/dormant/PastEvents.h"
#include "support/GameTest.h"

using combat::BattleVars;
using combat::Team;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using namespace rehearsal;

namespace {

const QString finishMission = "BattleSystem.finishMission";

// Each test begins in the village. The helpers look the battle up anew at each call, so they
// follow a chain into its next battle, but they need one that is on: back in the village getBattle
// is empty.
class BattleScene : public GameTest {
protected:
    BattleScene() { enterVillage(); }

    combat::Fight& fight() { return BattleManager.getBattle()->fight(); }
    combat::Fighter& enemy(int slot = 0) { return *fight().at({Team::Enemy, slot}); }

    Battle& playersTurnIn(const Match& match)
    {
        Battle& battle = beginFight(*this, match);
        EXPECT_TRUE(waitForTurn(*this));
        return battle;
    }

    QString idsOf(Team team)
    {
        QStringList ids;
        for (const combat::Fighter* fighter : fight().team(team))
            ids << fighter->player_identification;
        return ids.join(' ');
    }

    // The slots over which an arrow stands.
    QString arrows()
    {
        QString marked;
        // Each marked slot adds its digit, so a comparison with "2" also proves that no other
        // arrow is up: arrows over 0 and 2 would read "02".
        for (int slot = 0; slot < combat::slotsPerTeam; ++slot)
            if (at(QString("enemyMc_%1.targetArrow").arg(slot)).currentLabel() == "show")
                marked += QString::number(slot);
        return marked;
    }

    void expectVillage()
    {
        EXPECT_TRUE(screen("Panels.Village"));
        EXPECT_FALSE(screen("Combat.Battle"));
        EXPECT_FALSE(BattleManager.getBattle());
        EXPECT_FALSE(screen("LoadingMC"));
    }
};

TEST_F(BattleScene, AWonMissionIsReportedAndPaidOnce)
{
    const qint64 gold = Character.gold();
    Battle& battle = beginMission(*this, "msn_2");
    EXPECT_EQ(idsOf(Team::Enemy), "ene_02 ene_01");
    fightToTheEnd(*this);
    // The battle is already over here. Ending it a second time must neither send a second finish
    // nor pay again, which the single call and the exact sum below show.
    battle.endBattle(true);
    wait(2000);

    ASSERT_EQ(server.calls(finishMission).size(), 1);
    EXPECT_GT(server.calls(finishMission)[0][4].toInt(), 0);
    EXPECT_EQ(text("battleStatus"), "Victory!");
    EXPECT_GT(Character.gold(), gold);
    EXPECT_EQ(Character.gold(), gold + text("txt_gold").toInt());
    EXPECT_EQ(Character.gold(), server.character()["gold"].toInt64());
    EXPECT_EQ(Character.xp(), server.character()["xp"].toInt64());
    click("btn_claim");
    expectVillage();
    EXPECT_TRUE(Character.battle_logs.isEmpty());
}

TEST_F(BattleScene, AFinishWhoseReplyIsLostIsSentAgainAndPaysOnce)
{
    const qint64 gold = Character.gold();
    beginMission(*this, "msn_1");
    // The call is made but its answer doesn't arrive, so it has to be sent again once the server
    // is back. The server's gold grows by one prize only, which shows that the repeat isn't paid.
    server.loseReply(finishMission);
    fightToTheEnd(*this);
    EXPECT_THAT(told(), Contains("Reconnecting..."));
    server.restoreAll();
    wait(5000);
    EXPECT_EQ(server.character()["gold"].toInt64(), gold + text("txt_gold").toInt());
    EXPECT_EQ(Character.gold(), server.character()["gold"].toInt64());
}

TEST_F(BattleScene, WhoLeavesBeforeAWinIsConfirmedIsToldWhatThatMayCost)
{
    beginMission(*this, "msn_1");
    // The finish stays unanswered until releaseHeldCalls, which keeps the battle between won and
    // confirmed while the player tries to leave. Staying then leads to the usual victory.
    server.silent(finishMission);
    fightToTheEnd(*this);
    click("notice.btn_logout");
    EXPECT_THAT(text("txtMc.txt").toStdString(), HasSubstr("its prize may be lost"));
    click("btn_close");
    server.releaseHeldCalls();
    settle();
    EXPECT_EQ(text("battleStatus"), "Victory!");
    EXPECT_FALSE(screen("AwaitedPrize"));
}

TEST_F(BattleScene, ALostBattleIsNotReported)
{
    const qint64 gold = Character.gold();
    beginFight(*this, {{"Barrow", "Epistle"}, {}, missionKind("msn_1", "CODE")});
    fightToTheEnd(*this);
    EXPECT_EQ(text("battleStatus"), "You've died !");
    EXPECT_THAT(server.calls(finishMission), IsEmpty());
    click("btn_claim");
    expectVillage();
    EXPECT_EQ(Character.gold(), gold);
}

TEST_F(BattleScene, ARefusedMissionLeavesTheVillageStanding)
{
    startMission(main(), "msn_112");
    settle();
    EXPECT_THAT(told(), ElementsAre("Level too low!"));
    expectVillage();
}

TEST_F(BattleScene, RecruitsJoinUnlessTheBattleIsFoughtAlone)
{
    // No company at all means the player's own recruits, a list replaces them, and an empty list
    // means alone, so unset and empty must not be confused. Of the three recruits below only the
    // first two join.
    const std::pair<std::optional<QStringList>, const char*> teams[]{
        {{}, "char_1 npc_3 ene_01"}, {QStringList{"npc_2"}, "char_1 npc_2"}, {QStringList(), "char_1"}};
    Character.character_recruit_ids = QStringList{"npc_3", "ene_01", "npc_9"};
    for (const auto& [company, team] : teams) {
        beginFight(*this, {{"ene_01"}, {}, {.mode = BattleVars::EVENT_MATCH, .company = company}});
        EXPECT_EQ(idsOf(Team::Player), team);
    }
}

TEST_F(BattleScene, EverybodyRunsOnTheBarAndTheActorStandsAtItsEnd)
{
    playersTurnIn({{"ene_01", "Heron", "ene_03", "ene_04"}, {"npc_3"}});
    EXPECT_EQ(idsOf(Team::Enemy), "ene_01 char_1 ene_03");
    const auto& runners = fight().agility_bar_manager.team_headMc_agility;
    // One player, one npc, three of the four enemies named, and two pets make seven.
    ASSERT_EQ(runners.size(), 7); // with the two pets
    std::vector<double> reached, drawn;
    for (const auto& runner : runners)
        reached.push_back(runner.position);
    for (const Clip& head : at("atbBar.holder").children())
        drawn.push_back(head.x());
    // Compared without order, since the clips needn't lie in the order of the runners, and with a
    // tenth to spare. The last clip must be at 600, the end.
    EXPECT_THAT(drawn, testing::UnorderedPointwise(testing::DoubleNear(0.1), reached));
    EXPECT_EQ(drawn.back(), 600);
}

TEST_F(BattleScene, WithoutAFighterItSaysSoAndLeaves)
{
    // Four ways to lose a fighter: a refused record, a broken connection, a missing picture, and a
    // pet whose file name can't be used. All must end in the same message.
    const std::function<void()> faults[]{
        [this] { server.refuse("CharacterService.getInfo", "No such character."); },
        [this] { server.breakConnection("CharacterService.getInfo"); },
        [this] { server.refuse("/assets/enemy/*", "Gone", 404); },
        [this] {
            Value pet = server.character()["pets"][0];
            server.setCharacter(Value::record({{"pets", Value::list({pet.set("pet_swf", "%2e%2e/pets/pet_05")})}}));
        },
    };
    for (const auto& fault : faults) {
        fault();
        // isHard is set so that the check after leaving has something to find: it must be false
        // again in spite of the failed start.
        beginFight(*this, {{"ene_03"}, {}, {.mode = BattleVars::TEST_MATCH, .isHard = true}});
        wait(3000);
        EXPECT_THAT(told(), ElementsAre("A fighter couldn't be loaded. Please try again."));
        server.restoreAll();
        click("btn_close");
        wait(100);
        expectVillage();
        EXPECT_FALSE(Character.battle.isHard);
    }
}

TEST_F(BattleScene, ARecordWhoseReplyIsLostIsAskedForAgain)
{
    server.loseReply("CharacterService.getInfo");
    beginFight(*this, {{"ene_03"}});
    wait(100);
    server.restoreAll();
    EXPECT_TRUE(waitForTurn(*this));
}

TEST_F(BattleScene, AMissionThatCannotBeginCostsNoRunEvenIfTheServerIsAwayAtFirst)
{
    const auto runs = [this] { return server.character()["today"]["runs"]["msn_121"].toInt(); };
    server.refuse("/assets/enemy/*", "Gone", 404);
    server.breakConnection("BattleSystem.cancelBattle");
    beginMission(*this, "msn_121");
    wait(3000);
    // The start has cost a run and the cancelling can't get through yet. Without this 1 the 0 at
    // the end would prove nothing, hence an assertion that stops the test.
    ASSERT_EQ(runs(), 1);
    click("btn_close");
    server.restoreAll();
    wait(5000);
    EXPECT_EQ(runs(), 0);
    expectVillage();
}

TEST_F(BattleScene, APetFallsWithItsMasterAndBothHeadsWaitDarkAtTheStart)
{
    playersTurnIn({{"ene_01", "Heron"}});
    enemy(1).health_manager.reduceHealth(1'000'000);
    click("actionBar.btnDodge");
    wait(900);
    std::vector<double> dark;
    for (const Clip& head : at("atbBar.holder").children())
        if (head.colorTransform() != ColorTransform())
            dark.push_back(head.x());
    // Heads in the default colours were skipped, so the two zeros are the master and the pet, and
    // no third head is dark.
    EXPECT_THAT(dark, ElementsAre(0, 0));
}

TEST_F(BattleScene, ABackgroundWithoutThePictureShowsNone)
{
    fightAgainst(main(), {.mode = BattleVars::TEST_MATCH}, {"ene_01"}, "mission_1020", "BattleBG99");
    EXPECT_TRUE(waitForTurn(*this));
    EXPECT_EQ(at("bgHolder").childCount(), 0);
}

TEST_F(BattleScene, BelowTheSixthRankOneFightsWithoutAClass)
{
    server.setCharacter(Value::record({{"class", "skill_4003"}}));
    // The server's character has a class both times. Only the rank decides, with 6 as the lowest
    // that keeps it.
    for (const auto& [rank, classId] : {std::pair("6", "skill_4003"), {"5", ""}}) {
        Character.character_rank = rank;
        beginFight(*this, {{"ene_01"}});
        EXPECT_EQ(fight().at(combat::mainPlayer)->asCharacter()->actions_manager.class_skill_id, classId);
    }
}

TEST_F(BattleScene, ItGoesOnWithoutItsPlaceAndWithoutSkills)
{
    server.refuse("/assets/mission/*", "Gone", 404);
    server.refuse("/assets/skills/*", "Gone", 404);
    beginFight(*this, {{"ene_01"}});
    EXPECT_EQ(at("bgHolder").childCount(), 0);
    // Slots whose skill failed to load hold null, so whoever goes through this list must test the
    // pointer before use.
    EXPECT_THAT(fight().at(combat::mainPlayer)->asCharacter()->actions_manager.character_skills_mc,
                testing::Each(nullptr));
    fightToTheEnd(*this);
    EXPECT_EQ(text("battleStatus"), "Victory!");
}

// At each of these moments something is on its way: a record, the bar, a blow, the finish.
TEST_F(BattleScene, ADestroyedSceneFallsSilent)
{
    // The first scene goes while its record is still asked for. The answers released afterwards
    // come too late for it and must do nothing.
    server.silent("CharacterService.getInfo");
    beginFight(*this, {{"ene_01"}, {}, missionKind("msn_1", "CODE")}).destroy();
    server.restoreAll();
    server.releaseHeldCalls();
    for (const int time : {100, 600, 1200, 1900, 2300}) {
        Battle& battle = beginFight(*this, {{"Barrow"}, {}, missionKind("msn_1", "CODE")});
        wait(time);
        // Here the win is declared, but its finish is not yet sent. Destroying the scene must stop
        // it, which is why no finishing call is expected at the end.
        if (time == 1900)
            battle.endBattle(true);
        std::exchange(main().combat, nullptr)->destroy();
        press(Qt::Key_H);
        wait(5000);
    }
    EXPECT_THAT(server.calls(finishMission), IsEmpty());
    EXPECT_THAT(main().loader.children(), IsEmpty());
}

TEST_F(BattleScene, TheNextBattleOfAChainBeginsWithWhatIsLeft)
{
    // Called with the outcome when the first battle ends. Only remainingStatus is handed on to the
    // next, which is how the 77 points set below arrive there.
    const auto goOn = [this](const BattleOutcome& won) {
        fightAgainst(main(), {.mode = BattleVars::EVENT_MATCH, .remainingStatus = won.remainingStatus}, {"ene_02"},
                     "mission_1020");
    };
    Battle& first = playersTurnIn({{"ene_01"}, {}, {.mode = BattleVars::EVENT_MATCH, .next = goOn}});
    fight().at(combat::mainPlayer)->health_manager.setCurrentHP(77);
    first.endBattle(true);
    wait(1300);
    EXPECT_EQ(idsOf(Team::Enemy), "ene_02");
    EXPECT_EQ(fight().at(combat::mainPlayer)->health_manager.current_hp, 77);
}

TEST_F(BattleScene, TabAndClicksChooseAmongTheLiving)
{
    playersTurnIn({{"ene_22", "ene_22", "ene_22"}});
    enemy(1).health_manager.setCurrentHP(0);
    // From slot 0 Tab passes over the dead 1 to 2, then wraps round to 0.
    for (const char* expected : {"2", "0"}) {
        press(Qt::Key_Tab);
        EXPECT_EQ(arrows(), expected);
    }
    click("enemyMc_1");
    EXPECT_EQ(arrows(), "0");
    click("enemyMc_2");
    EXPECT_EQ(arrows(), "2");

    click("actionBar.btnDodge");
    waitUntil(*this, [this] { return fight().agility_bar_manager.ambush.team == Team::Enemy; });
    // While an enemy acts, a click doesn't move the arrow but Tab still does, and the chosen
    // target moves with it.
    click("enemyMc_0");
    EXPECT_EQ(arrows(), "2");
    press(Qt::Key_Tab);
    EXPECT_EQ(arrows(), "0");
    EXPECT_EQ(fight().vars.MASTER_PLAYER_TARGET, 0);
}

TEST_F(BattleScene, TheInterfaceHidesAndComesBackWithoutOfferingItemsOutOfTurn)
{
    playersTurnIn({{"ene_22"}});
    const auto shownParts = [this] {
        QStringList parts{"char_hpcp", "atbBar", "btn_UI_Gear", "btnOption", "enemyMc_0.hpBar", "logo"};
        parts.removeIf([this](const QString& part) { return !shown(part); });
        return parts.join(' ');
    };
    click("logo");
    EXPECT_EQ(shownParts(), "logo");
    press(Qt::Key_C);
    EXPECT_EQ(shownParts(), "char_hpcp atbBar btn_UI_Gear btnOption enemyMc_0.hpBar logo");

    // While a text field has the focus, C is a typed letter and not the key that hides the
    // interface. The field is removed before the next presses, which are meant for the battle.
    const Clip field = main().loader.add(Clip::textField({.box = {0, 0, 200, 50}, .input = true}));
    field.focus();
    press(Qt::Key_C);
    EXPECT_TRUE(shown("atbBar"));
    field.removeFromParent();

    click("actionBar.btnDodge");
    // Hidden and shown again out of turn: the gear button must stay away, though C brought it back
    // above in the player's own turn.
    press(Qt::Key_C);
    press(Qt::Key_C);
    EXPECT_FALSE(shown("btn_UI_Gear"));
}

TEST_F(BattleScene, TheOptionsCloseOverARunningBattle)
{
    playersTurnIn({{"ene_01"}});
    click("btnOption");
    wait(500);
    EXPECT_FALSE(shown("panel.btn_change"));
    // The panel is taken away from outside, in the middle of the battle, and the fight must still
    // run to its end.
    screen("Panels.UI_Option").owner()->destroy();
    fightToTheEnd(*this);
    EXPECT_EQ(text("battleStatus"), "Victory!");
}

TEST_F(BattleScene, ADragonShowsItsRangeAndItsLifeAndIsReportedAsCaptured)
{
    server.silent("DragonHuntEvent.finishBattle");
    Battle& battle = playersTurnIn({{"ene_22"},
                                    {},
                                    {.mode = BattleVars::DRAGON_HUNT_MATCH,
                                     .capture = combat::Capture{20, 35},
                                     .finish = "DragonHuntEvent.finishBattle",
                                     .arguments = "id capturedAt"}});
    EXPECT_EQ(text("dh_hint.catchableTxt"), "Capturable range 20% - 35%");
    // The width of the range: 35 - 20 = 15 of 100.
    EXPECT_DOUBLE_EQ(at("dh_hint.redHpBarMc").scaleX(), 0.15);
    EXPECT_EQ(at("dh_hint.redHpBarMc").x(), 125);

    enemy().health_manager.max_hp = 1000;
    enemy().health_manager.setCurrentHP(280);
    battle.showPercentageHpOfEnemy();
    EXPECT_EQ(text("sushiMc.txt_hp_prc"), "28%");
    enemy().health_manager.setCurrentHP(333);
    battle.showPercentageHpOfEnemy();
    // 33.3% is shown as 34%, so a started percent counts as a whole one. The same 34 is reported
    // at the capture, as the second of the two arguments.
    EXPECT_EQ(text("sushiMc.txt_hp") + " " + text("sushiMc.txt_hp_prc"), "333/1000 34%");
    const int turns = fight().agility_bar_manager.turns;
    click("sushiMc.btnClose");
    EXPECT_EQ(fight().agility_bar_manager.turns, turns + 1);
    EXPECT_FALSE(shown("dh_hint") || shown("sushiMc"));

    combat::captureEnemy(fight());
    wait(1200);
    EXPECT_EQ(server.calls("DragonHuntEvent.finishBattle").at(0)[1], 34);
}

TEST_F(BattleScene, ABattleForDamageEndsWithTheSeventhTurn)
{
    server.silent("RamadhanEvent2025.finishBattle");
    beginFight(*this, {{"ene_01"}, {}, pastEvent("RamadhanEvent2025.finishBattle")});
    // With a million points neither of the two falls early, so it is the count of turns that ends
    // the battle.
    for (const Team team : {Team::Player, Team::Enemy})
        fight().at({team, 0})->health_manager.current_hp = fight().at({team, 0})->health_manager.max_hp = 1'000'000;
    QStringList left;
    while (waitForTurn(*this)) {
        left << text("totalDamageHint.turnTxt").section(" remaining.", 0, 0);
        click("actionBar.btnAttack");
    }
    wait(3000);
    EXPECT_EQ(left.join(' '), "7 Turns 6 Turns 5 Turns 4 Turns 3 Turns 2 Turns 1 Turn");
    const std::vector<Value> finishes = server.calls("RamadhanEvent2025.finishBattle");
    ASSERT_EQ(finishes.size(), 1);
    // The screen groups the digits with dots and the call doesn't: 12.345 is compared as 12345.
    EXPECT_EQ(text("totalDamageHint.dmgTxt").remove('.'), finishes[0][3].toString());
    EXPECT_FALSE(shown("actionBar"));
}

TEST_F(BattleScene, ALastTurnWithoutDamageEndsItAtTheStartOfTheNext)
{
    server.silent("RamadhanEvent2025.finishBattle");
    playersTurnIn({{"ene_01"}, {}, pastEvent("RamadhanEvent2025.finishBattle")});
    // The pet could still do damage, so it is dead before the last turn, and the player only
    // dodges.
    fight().at(combat::mainPlayer.pet())->health_manager.setCurrentHP(0);
    fight().agility_bar_manager.player_turns = 0;
    click("actionBar.btnDodge");
    EXPECT_FALSE(waitForTurn(*this));
    wait(3000);
    EXPECT_EQ(server.calls("RamadhanEvent2025.finishBattle").size(), 1);
    EXPECT_FALSE(shown("actionBar") || shown("atk_turnTimerTxt"));
}

TEST_F(BattleScene, AnExamLendsItsClassAndChangesItsStage)
{
    Character.character_class = "skill_4000";
    beginFight(*this, {{"ene_01"}, {}, {.mode = BattleVars::EXAM_MATCH, .lentClass = "skill_4003"}});
    // Only the fighter gets the lent class. The player's own must be left as it was.
    EXPECT_EQ(Character.character_class, "skill_4000");
    EXPECT_EQ(fight().at(combat::mainPlayer)->asCharacter()->actions_manager.class_skill_id, "skill_4003");

    const player::BattleKind kind{.mode = BattleVars::EXAM_MATCH, .twist = combat::Twist::JouninStage4};
    beginFight(*this, {{"ene_98", "ene_98", "ene_98"}, {}, kind, "mission_135"});
    EXPECT_NE(fight().setup.stage_mode, "");
    EXPECT_EQ(static_cast<combat::EnemyModel&>(enemy()).mode, fight().setup.stage_mode);

    const QStringList stages{"wind", "fire", "thunder", "earth", "water"};
    for (int change = 0; change < 3; ++change) {
        // The picture's labels count from 1: fire, at index 1, is bg_2. As the look comes before
        // the change, the three rounds see the first stage and two changes.
        EXPECT_EQ(at("bgHolder").childAt(0).currentLabel(),
                  "bg_" + QString::number(stages.indexOf(fight().setup.stage_mode) + 1));
        combat::setRandomStage(fight());
    }
}

TEST_F(BattleScene, TheFifthStageBreaksOffForItsDialogue)
{
    int breaks = 0;
    const auto goOn = [&](const BattleOutcome&) { ++breaks; };
    beginFight(*this,
               {{"ene_101"}, {}, {.mode = BattleVars::EXAM_MATCH, .twist = combat::Twist::JouninStage5, .next = goOn}});
    // One point above two fifths, 401 of 1000, so that the next loss of health takes it to that
    // mark or below. The break must call goOn just once and show no reward.
    enemy().health_manager.setCurrentHP(enemy().health_manager.max_hp * 2 / 5 + 1);
    fightToTheEnd(*this);
    EXPECT_EQ(breaks, 1);
    EXPECT_FALSE(screen("Popups.MissionReward"));
}

} // namespace
