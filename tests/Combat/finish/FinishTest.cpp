// What follows a battle, without the battle.
#include "Combat/finish/Finish.h"
#include "Combat/BattleStates.h"
#include "net/Crew.h"
#include "platform/data/Integrity.h"
#include "support/GameTest.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using CharacterFlag = bool PlayerState::*;
using ExamFlag = bool LauncherState::*;
using P = PlayerState;
using E = LauncherState;

const Value carriedOver = Value::list({Value::record({{"remaining_hp", 70}})});

class Finish : public GameTest {
protected:
    Finish()
    {
        enterVillage();
        server.silent("*");
    }

    // A win with 1234 damage, whose ids can be told apart in a request.
    void finish(const QString& mode, Outcome outcome = {.won = true})
    {
        main().removeAllChildsFromLoader();
        Character.battle_code = "CODE";
        Character.christmas_boss_id = "BOSS";
        Character.christmas_boss_num = "NUM";
        Character.eudemon_boss_num = "EUDEMON";
        Character.hunting_zone = 3;
        outcome.mode = mode;
        outcome.totalDamage = 1234;
        outcome.remainingStatus = carriedOver;
        finishBattle(main(), outcome);
        settle();
    }

    // The arguments of its last call, with words for those that differ from run to run.
    QString sent(const QString& method)
    {
        const std::vector<Value> calls = server.calls(method);
        return calls.empty() ? "nothing" : spelt(calls.back());
    }

    static QString spelt(const Value& arguments)
    {
        QStringList words = arguments.toStringList();
        const qsizetype report = words.indexOf(QRegularExpression("\\{.*"));
        const QString digest = battleDigest(Character.char_id, "CODE", words.value(report));
        for (QString& word : words)
            word = word == digest                 ? "digest"
                   : word == Character.sessionkey ? "key"
                   : word.startsWith('{')         ? "report"
                                                  : word;
        return words.join(' ');
    }

    void enter(const QString& continuation)
    {
        client().registry.continuation(continuation, [this, continuation](Main&, const Value& argument) {
            continued << (continuation + " " + argument.toString()).trimmed();
        });
    }
    QStringList takeContinued() { return std::exchange(continued, {}); }

    void expectResult(const QString& status)
    {
        ASSERT_TRUE(screen("Popups.MissionReward"));
        EXPECT_EQ(text("battleStatus"), status);
    }

    QStringList continued;
};

constexpr auto orderA = "1 BOSS CODE 1234 digest report key", orderB = "1 NUM CODE digest 1234 key report";

TEST_F(Finish, EachModeSendsItsRequest)
{
    Character.mission_id = "msn_7";
    CaptureState.DH_MODE = 2;
    const struct {
        const char *mode, *method, *arguments;
    } modes[]{
        {"FRIENDLY", "FriendService.endBerantem", "1 CODE digest key report"},
        {"MISSION", "BattleSystem.finishMission", "1 msn_7 CODE digest 1234 key report 0"},
        {"DRAGONHUNT", "DragonHuntEvent.finishBattle", "1 BOSS CODE digest 1234 key report 2 34"},
    };
    for (const auto& [mode, method, arguments] : modes) {
        finish(mode, {.won = true, .capturedAt = 34});
        EXPECT_EQ(sent(method), arguments);
    }
    finish("SHADOWWAR");
    EXPECT_EQ(sent("ShadowWar.finishBattle"), "1 key CODE 1234 report digest");
}

// With all flags set, each is taken away in its turn, so this holds their order too.
TEST_F(Finish, TheFirstEventFlagChoosesTheRequest)
{
    const struct {
        CharacterFlag flag;
        const char *method, *arguments = orderA;
    } events[]{
        {&P::is_hunting_house, "HuntingHouse.finishHunting", "1 3 CODE digest key report"},
        {&P::is_eudemon_garden, "EudemonGarden.finishHunting", "1 EUDEMON CODE digest key report"},
        {&P::is_hanami_event, "SakuraEvent2023.finishBattle", orderB},
        {&P::is_salus_event, "SalusEvent2023.finishBattle", orderB},
        {&P::is_monster_hunter_event, "MonsterHunterEvent2023.finishBattle"},
        {&P::is_thanksgiving_special_event, "ThanksGivingEvent2023.finishExtremeBattle", orderB},
        {&P::is_valentine_special_event, "ValentineEvent2024.finishSpecialBattle",
         "1 BOSS CODE digest 1234 key report"},
        {&P::is_delivery_event, "DeliveryEvent2024.finishBattle", "1 BOSS CODE 1234 digest report 205 key"},
        {&P::is_summer_special_event, "SummerEvent2024.finishSpecialBattle"},
        {&P::is_poseidon_event, "PoseidonEvent2024.finishBattle"},
        {&P::is_cny_event, "ChineseNewYear2025.finishBattle", "1 BOSS CODE digest 1234 key report -1"},
        {&P::is_valentine_event, "ValentineEvent2025.finishBattle"},
        {&P::is_anniversary_event, "AnniversaryEvent2025.finishBattle"},
        {&P::is_anniversary_spenemy_event, "AnniversaryEvent2025.finishSpecialBattle"},
        {&P::is_ramadhan_event, "RamadhanEvent2025.finishBattle"},
        {&P::is_easter_event, "EasterEvent2025.finishBattle"},
        {&P::is_world_master_games_event, "WorldMasterGames2025.finishBattle"},
        {&P::is_summer_event, "SummerEvent2025.finishBattle"},
        {&P::is_independence_event, "IndependenceEvent2025.finishBattle"},
        {&P::is_yinyang_event, "YinYangEvent.finishBattle"},
        {&P::is_halloween_event, "HalloweenEvent2025.finishBattle"},
        {&P::is_confronting_death_event, "ConfrontingDeathEvent2025.finishBattle"},
        {&P::is_thanksgiving_event, "ThanksGivingEvent2025.finishBattle"},
        {&P::is_christmas_event, "ChristmasEvent2025.finishBattle"},
    };
    server.restoreAll();
    for (const auto& event : events)
        answer(event.method, nullptr);
    main().exam = {.ambushBattleData = Value::record({{"current_engagement", 4}}),
                   .sakura_battle_counter = 2,
                   .thanksgiving_battle_counter = 2,
                   .valentine_battle_counter = 2,
                   .poseidon_battle_counter = 2,
                   .confronting_death_battle_counter = 2};
    for (const auto& event : events) {
        for (const auto& other : events)
            Character.*other.flag = &other >= &event;
        finish("EVENT");
        EXPECT_EQ(sent(event.method), event.arguments) << event.method;
    }
    for (const auto& event : events)
        EXPECT_EQ(server.calls(event.method).size(), 1) << event.method;
    EXPECT_EQ(server.calls("ValentineEvent2024.finishSpecialBattle").at(0)[4], "1234");
}

TEST_F(Finish, AnEventChainReportsOnceAfterItsThirdBattle)
{
    const struct {
        CharacterFlag flag;
        QString starter, method;
        bool carriesOver;
    } chains[]{
        {&P::is_hanami_event, "startSakuraBattle", "SakuraEvent2023.finishBattle", false},
        {&P::is_thanksgiving_special_event, "startThanksgivingBattle", "ThanksGivingEvent2023.finishExtremeBattle",
         true},
        {&P::is_valentine_special_event, "startValentineBattle", "ValentineEvent2024.finishSpecialBattle", true},
    };
    for (const auto& [flag, starter, method, carriesOver] : chains) {
        enter(starter);
        Character.*flag = true;
        finish("EVENT");
        finish("EVENT");
        EXPECT_THAT(takeContinued(), ElementsAre(starter + " 1", starter + " 2"));
        EXPECT_EQ(main().exam.remainingStatus, carriesOver ? carriedOver : Value::list());
        EXPECT_THAT(server.calls(method), IsEmpty());

        finish("EVENT");
        EXPECT_EQ(server.calls(method).size(), 1);
        EXPECT_FALSE(Character.*flag);
        EXPECT_TRUE(main().exam.remainingStatus.isEmpty());
    }
}

TEST_F(Finish, AGradeSStageGoesOnUntilItsLastBattle)
{
    const struct {
        int stage, counter;
        bool inAmbush;
        QString continuation; // without one, the mission is reported
    } steps[]{
        {2, 1, false, "startGradeSBattle 2"},  {2, 2, false}, {3, 0, true, "continueAmbushBattle"},  {3, 0, false},
        {4, 6, false, "continueStage4GradeS"}, {4, 7, false}, {5, 3, false, "continueStage5GradeS"}, {5, 4, false},
    };
    size_t reports = 0;
    for (const auto& [stage, counter, inAmbush, continuation] : steps) {
        enter(continuation.section(' ', 0, 0));
        Character.stage_grade_s_mission = stage;
        main().exam.grade_s_battle_counter = counter;
        main().exam.is_ambush_battle = inAmbush;
        finish("MISSION");
        reports += continuation.isEmpty();
        EXPECT_EQ(takeContinued().join(""), continuation);
        EXPECT_EQ(server.calls("BattleSystem.finishMission").size(), reports);
        EXPECT_EQ(main().exam.remainingStatus.size(), stage < 4 && !continuation.isEmpty());
    }
}

TEST_F(Finish, AnExamGoesOnAfterAWinAndMostFailAfterALoss)
{
    const struct {
        ExamFlag flag;
        QString continuation;
        bool hasFailDialog = true;
    } stages[]{
        {&E::is_diduv_tutor_exam_s1c2, "continueDiduvTutorExamS1C2"},
        {&E::is_diduv_tutor_exam_s6c2, "continueDiduvTutorExamS6C2"},
        {&E::is_special_jounin_exam_s3c2, "continueSpecialJouninExamS3C2"},
        {&E::is_special_jounin_exam_s4c2, "finishSpecialJouninExam"},
        {&E::is_special_jounin_exam_s6c3, "finishSpecialJouninExam"},
        {&E::is_jounin_exam_stage2, "continueJouninExamStage2"},
        {&E::is_jounin_exam_stage4, "finishStage4Jounin"},
        {&E::is_jounin_exam_stage5, "finishStage5Jounin"},
        {&E::is_exam_stage3, "continueStage3", false},
        {&E::is_exam_stage5, "continueStage5", false},
    };
    enter("showFailDialog");
    for (const auto& [flag, continuation, hasFailDialog] : stages) {
        enter(continuation);
        main().exam.*flag = true;
        finish("EXAM");
        EXPECT_THAT(takeContinued(), ElementsAre(continuation));
        EXPECT_FALSE(main().exam.*flag);

        main().exam.*flag = true;
        finish("EXAM", {.won = false});
        EXPECT_EQ(takeContinued().size(), hasFailDialog) << qPrintable(continuation);
        EXPECT_EQ(bool(screen("Popups.MissionReward")), !hasFailDialog);
    }

    enter("continueStage2");
    main().exam.exam_enemy = "ene_36";
    finish("EXAM");
    EXPECT_THAT(takeContinued(), ElementsAre("continueStage2 2"));
    EXPECT_EQ(main().exam.exam_enemy, "");
}

TEST_F(Finish, NoWinLeavesADeadScreen)
{
    for (const char* mode : {"ARENA", "EVENT", "EXAM", "TEST", "no such mode"}) {
        finish(mode);
        expectResult("Victory!");
    }
    // Nobody has entered these continuations.
    main().exam.is_exam_stage4 = true;
    finish("EXAM");
    expectResult("Victory!");
    main().exam.is_jounin_exam_stage4 = true;
    finish("EXAM", {.won = false});
    expectResult("You've died !");
    EXPECT_EQ(server.heldCalls(), 0);
}

TEST_F(Finish, AWorldBossIsReportedWonOrLostAndAKageOnlyWon)
{
    WorldBossState.ACTIVE = Character.is_ramadhan_event = true;
    WorldBossState.BOSS_ID = "WORLD";
    WorldBossState.MAX_TURNS = 10;
    finish("EVENT", {.playerTurnsLeft = -1,
                     .team = {"char_1", "npc_1"},
                     .againstWorldBoss = true,
                     .wbEffect = 2000,
                     .wbHits = 5,
                     .wbAllHits = 6});
    const Value report = server.calls("WorldBoss.finishBattle").at(0);
    EXPECT_EQ(report[1], "WORLD");
    EXPECT_EQ(report[5], "0,1234,2,10,5,6");
    EXPECT_FALSE(WorldBossState.ACTIVE || Character.is_ramadhan_event);

    for (const bool won : {false, true}) {
        KageState.ACTIVE = true;
        KageState.CODE = "CODE";
        finish("EVENT", {.won = won});
        EXPECT_EQ(sent("KageEvent.finishBattle"), won ? orderA : "nothing");
        EXPECT_FALSE(KageState.ACTIVE);
    }
}

TEST_F(Finish, TheReplyBringsTheLevelOrSaysWhatFailed)
{
    server.restoreAll();
    const qint64 gold = Character.gold();
    Character.character_lvl = "40";
    Character.atrrib_free = 3;
    enter("loadConfrontingDeathDialogue");
    Character.is_confronting_death_event = true;
    finish("EVENT");
    main().exam.confronting_death_battle_counter = 2;
    answer(
        "ConfrontingDeathEvent2025.finishBattle",
        Value::record(
            {{"status", 1}, {"xp", 15}, {"level", 42}, {"level_up", true}, {"result", {"900", "50", Value::list()}}}));
    finish("EVENT");
    EXPECT_THAT(takeContinued(),
                ElementsAre("loadConfrontingDeathDialogue scene_2", "loadConfrontingDeathDialogue scene_3"));
    EXPECT_EQ(Character.level(), 42);
    EXPECT_EQ(Character.atrrib_free, 5) << "the unspent points, and one for each new level";
    EXPECT_EQ(Character.xp(), 15);
    EXPECT_EQ(Character.gold(), gold + 50);
    EXPECT_TRUE(screen("LevelUp"));

    answer("FriendService.endBerantem", Value::record({{"status", 2}, {"result", "That battle is over."}}));
    finish("FRIENDLY");
    EXPECT_THAT(told(), Contains("That battle is over."));
    EXPECT_EQ(text("errorCode"), "Error Code: 2000");
    EXPECT_EQ(Character.level(), 42);
}

TEST_F(Finish, WhoeverTakesTheReportThePrizeIsSeenToBeAwaited)
{
    Crew.setPhase(1);
    for (const char* mode : {"MISSION", "CLAN", "CREW"}) {
        SCOPED_TRACE(mode);
        finish(mode);
        wait(30'000);
        EXPECT_TRUE(shown("notice.btn_logout"));
        server.releaseHeldCalls();
        settle();
        EXPECT_FALSE(screen("AwaitedPrize"));
    }
}

TEST_F(Finish, TheWindowStaysUntilThePlayerKnowsWhatItCosts)
{
    EXPECT_FALSE(main().runtime.staysOpen());
    finish("MISSION");
    bool isClosed = false;
    main().runtime.closeWindow = [&] { isClosed = !main().runtime.staysOpen(); };
    EXPECT_TRUE(main().runtime.staysOpen());
    click("btn_confirm");
    EXPECT_TRUE(isClosed);

    server.releaseHeldCalls();
    settle();
    EXPECT_FALSE(main().runtime.staysOpen());
}

TEST_F(Finish, ClanAndCrewReportToTheirOwnServices)
{
    server.restoreAll();
    enter("showClanBattleResults");
    Character.clan_attack_id = 9;
    answer("/clan/battle/manual/finish", Value::record({{"gain", 12}}));
    finish("CLAN", {.won = true, .playerTurnsLeft = 4});
    const Value clan = server.calls("/clan/battle/manual/finish").at(0);
    EXPECT_EQ(spelt({clan["id"], clan["code"], clan["stats"], clan["hash"], clan["turns"], clan["dmg"]}),
              "9 CODE report digest 3 1234");
    EXPECT_EQ(takeContinued().size(), 1);
    EXPECT_TRUE(screen("Animation"));
    server.refuse("/clan/battle/manual/finish", "You have left the clan.", 406);
    finish("CLAN");
    EXPECT_THAT(told(), Contains("You have left the clan."));
    EXPECT_TRUE(screen("Popups.MissionReward")) << "the way back to the village";

    Crew.setPhase(1);
    Crew.setBattleData(Value::record({{"b", "CODE"}, {"c", 2}, {"t", 5000}}));
    Character.temp_recruit_ids = QStringList{"char_7"};
    answer("/crew/battle/phase1/finish", Value::record({{"data", Value::record({{"m", 120}, {"d", 1234}})}}));
    finish("CREW");
    const Value crew = server.calls("/crew/battle/phase1/finish").at(0);
    EXPECT_EQ(spelt({crew["b"], crew["s"], crew["c"], crew["t"], crew["f"], crew["h"]}),
              "CODE report 2 5000 char_7 digest");
    EXPECT_EQ(text("txt_merit"), "+120");
}

} // namespace
