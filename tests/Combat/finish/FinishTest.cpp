// What follows a battle, without the battle.
#include "Combat/finish/Finish.h"
#include "Combat/StartMission.h"
#include "features/dormant/PastEvents.h"
#include "platform/data/Integrity.h"
#include "support/GameTest.h"

using combat::BattleVars;
using testing::Contains;

namespace {

// Feeds made-up outcomes to finishBattle and checks what the server is sent, what the result
// window says and what becomes of the character, without a fight taking place. The constructor
// enters the village and silences the server, so calls are recorded but stay unanswered until a
// test restores the server or releases what it holds. finish fills in a fixed code, target and
// damage, and sent spells out the last call for comparison.
class Finish : public GameTest {
protected:
    Finish()
    {
        enterVillage();
        server.silent("*");
    }

    // A win with 1234 damage.
    void finish(player::BattleKind kind, BattleOutcome outcome = {.won = true})
    {
        // Clears away the result before, so that a test finishing several battles in a row looks
        // at the newest one.
        main().removeAllChildsFromLoader();
        kind.code = "CODE";
        kind.target = "BOSS";
        outcome.kind = kind;
        outcome.totalDamage = 1234;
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
        // The digest is worked out again from the report that was really sent, so the word digest
        // stands only for one that matches it. Without a report the index is -1, for which
        // words.value gives an empty text.
        const qsizetype report = words.indexOf(QRegularExpression("\\{.*"));
        const QString digest = battleDigest(Character.char_id, "CODE", words.value(report));
        for (QString& word : words)
            word = word == digest                 ? "digest"
                   : word == Character.sessionkey ? "key"
                   : word.startsWith('{')         ? "report"
                                                  : word;
        return words.join(' ');
    }

    void expectResult(const QString& status)
    {
        ASSERT_TRUE(screen("Popups.MissionReward"));
        EXPECT_EQ(text("battleStatus"), status);
    }
};

TEST_F(Finish, TheEventsOfOtherYearsAreReportedInTheirOrders)
{
    const QString usual = "1 BOSS CODE 1234 digest report key", older = "1 BOSS CODE digest 1234 key report";
    const std::pair<QString, QString> events[]{{"SalusEvent2023.finishBattle", older},
                                               {"SummerEvent2024.finishSpecialBattle", usual},
                                               {"PoseidonEvent2024.finishBattle", usual},
                                               {"ChineseNewYear2025.finishBattle", older + " 34"},
                                               {"ValentineEvent2025.finishBattle", usual},
                                               {"AnniversaryEvent2025.finishBattle", usual},
                                               {"AnniversaryEvent2025.finishSpecialBattle", usual},
                                               {"RamadhanEvent2025.finishBattle", usual},
                                               {"EasterEvent2025.finishBattle", usual},
                                               {"WorldMasterGames2025.finishBattle", usual}};
    for (const auto& [method, arguments] : events) {
        // Each event is given the 34, but only ChineseNewYear2025 is expected to pass it on, as
        // the last word.
        finish(pastEvent(method), {.won = true, .capturedAt = 34});
        EXPECT_EQ(sent(method), arguments) << method.toStdString();
    }
}

TEST_F(Finish, NoWinLeavesADeadScreen)
{
    for (const QStringView mode : {BattleVars::ARENA_MATCH, BattleVars::EVENT_MATCH, BattleVars::TEST_MATCH}) {
        finish({.mode = mode});
        expectResult("Victory!");
    }
    // The server is still silent here, so a call made by one of these modes would be held and
    // counted.
    EXPECT_EQ(server.heldCalls(), 0);
}

TEST_F(Finish, AWorldBossIsReportedWonOrLostAndAnyOtherOnlyWon)
{
    // The defeat has to come first. Calls are kept from round to round, so after a win sent would
    // find the old call instead of nothing, and at(won) takes the first report for the defeat and
    // the second for the win.
    for (const bool won : {false, true}) {
        finish({.worldBoss = combat::WorldBoss(), .MAX_TURNS = 10, .finish = "WorldBoss.finishBattle"},
               {.won = won,
                .playerTurnsLeft = -1,
                .team = {"char_1", "npc_1"},
                .wbEffect = 2000,
                .wbHits = 5,
                .wbAllHits = 6});
        const Value report = server.calls("WorldBoss.finishBattle").at(won);
        // Here 1234 is the damage, 10 the MAX_TURNS, and 5 and 6 the two counts of hits. As this
        // report does not begin with a brace, sent would not recognize it, so the digest is
        // checked separately.
        EXPECT_EQ(report[5], "0,1234,2,10,5,6");
        EXPECT_EQ(report[4], battleDigest(Character.char_id, "CODE", report[5]));

        finish({.finish = "KageEvent.finishBattle"}, {.won = won});
        EXPECT_EQ(sent("KageEvent.finishBattle"), won ? "1 BOSS CODE 1234 digest report key" : "nothing");
    }
}

TEST_F(Finish, TheReplyBringsTheLevelOrSaysWhatFailed)
{
    server.restoreAll();
    const qint64 gold = Character.gold();
    Character.character_lvl = "40";
    Character.atrrib_free = 3;
    int epilogues = 0;
    answer(
        "ConfrontingDeathEvent2025.finishBattle",
        Value::record(
            {{"status", 1}, {"xp", 15}, {"level", 42}, {"level_up", true}, {"result", {"900", "50", Value::list()}}}));
    finish({.finish = "ConfrontingDeathEvent2025.finishBattle", .epilogue = [&] { ++epilogues; }});
    EXPECT_EQ(epilogues, 1);
    EXPECT_EQ(Character.level(), 42);
    EXPECT_EQ(Character.atrrib_free, 5) << "the unspent points, and one for each new level";
    EXPECT_EQ(Character.xp(), 15);
    EXPECT_EQ(Character.gold(), gold + 50);
    EXPECT_TRUE(screen("LevelUp"));

    answer("FriendService.endBerantem", Value::record({{"status", 2}, {"result", "That battle is over."}}));
    // A refused battle must leave the character as the first reply left it, so the level and the
    // count of epilogues are looked at again.
    finish({.finish = "FriendService.endBerantem", .epilogue = [&] { ++epilogues; }});
    EXPECT_THAT(told(), Contains("That battle is over."));
    EXPECT_EQ(text("errorCode"), "Error Code: 2000");
    EXPECT_EQ(Character.level(), 42);
    EXPECT_EQ(epilogues, 1);
}

TEST_F(Finish, TheWindowStaysUntilThePlayerKnowsWhatItCosts)
{
    EXPECT_FALSE(main().runtime.staysOpen());
    finish(missionKind("msn_1", ""));
    bool isClosed = false;
    // Closing is only noted, together with whether the window is already free to close at that
    // moment.
    main().runtime.closeWindow = [&] { isClosed = !main().runtime.staysOpen(); };
    EXPECT_TRUE(main().runtime.staysOpen());
    wait(30'000);
    EXPECT_TRUE(shown("notice.btn_logout"));
    click("btn_confirm");
    EXPECT_TRUE(isClosed);

    // The reply comes after the player has confirmed, and must not hold the window again.
    server.releaseHeldCalls();
    settle();
    EXPECT_FALSE(main().runtime.staysOpen());
    EXPECT_FALSE(screen("AwaitedPrize"));
}

} // namespace
