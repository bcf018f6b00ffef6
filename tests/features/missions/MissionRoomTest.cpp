/*
 * Plays through the mission room by clicking: the tabs and grades, the paged lists, the order with
 * its accept button, the squad's cards and the maps of grade S. A local server answers, and a test
 * can replace, refuse or lose the reply to a named call. Tests then look at three sides: what the
 * screen shows, what the player was told, and which calls or data the server holds. Character is
 * shared with the game, so a test may write a level or an account type into it directly and see
 * how the room takes it.
 */
#include "Combat/BattleManager.h"
#include "Combat/Rehearsal.h"
#include "Combat/StartMission.h"
#include "Storage/MissionLibrary.h"
#include "features/stages/GradeSRun.h"
#include "support/GameTest.h"
#include "support/Wire.h"

namespace missionRoomTest {
namespace {

using testing::AllOf, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not;

// These are built from top to bottom, and the later paths start with room, so it has to come
// first.
const QString room = "panelMC.missionPanel.", list = room + "rollMC.missionListMc.", maps = room + "rollMC.gradeSList.",
              order = room + "detailMc.";
const QString roomData = "CharacterService.getMissionRoomData", start = "BattleSystem.startMission";

class MissionRoomScreen : public GameTest {
protected:
    // The length of the key chooses the tab: "c" is one letter and lies in menu1 under story,
    // while "tp" or "daily" lies in menu2 under other.
    void chooseGrade(const QString& key)
    {
        const bool isStory = key.size() == 1;
        click(room + (isStory ? "story" : "other"));
        click(room + (isStory ? "menu1" : "menu2") + ".btnGrade_" + key);
        wait(400);
    }

    // The row counts from 0 on the page that is open, not through the whole grade.
    void readOrder(const QString& grade, int row)
    {
        chooseGrade(grade);
        click(list + "btnMission_" + QString::number(row));
        wait(200);
    }

    // A page has three rows, and a hidden one is left out, so a last page may give fewer names.
    QStringList listed()
    {
        QStringList names;
        for (const QString row : {"btnMission_0", "btnMission_1", "btnMission_2"})
            if (shown(list + row))
                names << text(list + row + ".nameTxt");
        return names;
    }

    static QString nameOf(const QString& id) { return MissionLibrary.getMissionInfo(id)["msn_name"].toString(); }
    // Place 0 is the player's own card; the recruits follow at 1 and 2.
    static QString member(int place, const QString& path)
    {
        return QString("panelMC.recruitPanel.recruit%1.%2").arg(place).arg(path);
    }
};

TEST_F(MissionRoomScreen, ANewCharacterFightsItsWayToTheNextLevelAndKeepsIt)
{
    server.keepOnlyFirstReadyCharacter();
    const int id = server.createCharacter(LocalServer::readyId, "Dabchick");
    enterVillageAs("Dabchick");
    // Level, experience, gold and materials are put into one value, so that a single comparison
    // after the restart shows whether they were kept.
    const auto standing = [] {
        return Value(
            {Character.character_lvl, Character.character_xp, Character.gold(), Character.character_materials});
    };
    const qint64 gold = Character.gold();

    click("btn_MissionRoom");
    readOrder("c", 1);
    click(order + "btnAccept");
    EXPECT_THAT(told(), ElementsAre("Level too low!"));

    click(list + "btnMission_0");
    // The pay must be read now, because accepting closes the room and the order with it.
    const qint64 pay = text(order + "goldTxt").toInt();
    click(order + "btnAccept");
    EXPECT_FALSE(screen("MissionRoom"));
    EXPECT_FALSE(screen("Panels.Village").isShown());
    rehearsal::waitForTurn(*this);
    click("autoBtn");
    rehearsal::waitUntil(*this, [&] { return bool(screen("Popups.MissionReward")); });
    wait(4000);
    EXPECT_EQ(text("txt_lvl"), "2");
    // The new level's popup covers the rewards, so this click has to come before the claim.
    click("btn_confirm");
    click("btn_claim");
    EXPECT_EQ(Character.level(), 2);
    EXPECT_EQ(Character.gold(), gold + pay);
    EXPECT_EQ(server.character(id)["inventory"]["material_01"], 6);

    // Back in the room, the second mission has opened.
    chooseGrade("c");
    // The lock's frame 1 stands for an open mission and frame 2 for one that is still closed, here
    // by its level.
    EXPECT_EQ(at(list + "btnMission_1.lockMc").currentFrame(), 1);
    EXPECT_EQ(at(list + "btnMission_2.lockMc").currentFrame(), 2);
    click(room + "btnExit");
    EXPECT_TRUE(canClick("btn_MissionRoom"));

    const QString before = standing().toString();
    // After the restart the client has to get the standing from the server again, so a match means
    // that it was saved there.
    restart();
    enterVillageAs("Dabchick");
    EXPECT_EQ(standing().toString(), before);
}

TEST_F(MissionRoomScreen, GradesOpenWithTheLevel)
{
    enterVillage();
    // The pairs stand on both sides of each threshold: b opens at 20, a and tp at 40, s and ss at
    // 80.
    const std::pair<const char*, const char*> cases[]{
        {"19", "c special daily"},        {"20", "c b special daily"},      {"39", "c b special daily"},
        {"40", "c b a special daily tp"}, {"79", "c b a special daily tp"}, {"80", "c b a s special daily tp ss"}};
    for (const auto& [level, expected] : cases) {
        Character.character_lvl = level;
        open("MissionRoom");
        QStringList opened;
        for (const QString key : {"c", "b", "a", "s", "special", "daily", "tp", "ss"}) {
            chooseGrade(key);
            // A closed grade leaves the menu in place without a way back, so there is nothing to
            // leave before the next key.
            if (!shown(room + "rollMC.backBtn"))
                continue;
            opened << key;
            click(room + "rollMC.backBtn");
        }
        EXPECT_EQ(opened.join(u' '), expected) << level;
        click(room + "btnExit");
    }
}

TEST_F(MissionRoomScreen, AnOrderGoesBackToItsPageAndTheListToItsTab)
{
    enterVillage();
    open("MissionRoom");
    chooseGrade("daily");
    // Three turns at most lead to the last of four pages, so one click or more falls on the last
    // page and must change nothing.
    for (int turned = 0; turned < 4; ++turned)
        click(list + "nextPageBtn");
    EXPECT_EQ(text(list + "pageTxt"), "4/4");
    EXPECT_THAT(listed(), ElementsAre(nameOf("msn_110"), nameOf("msn_111")));

    click(list + "btnMission_1");
    wait(200);
    EXPECT_EQ(text(order + "nameTxt"), nameOf("msn_111"));
    EXPECT_EQ(text(order + "lbl_completed_detail"), "Remaining: 2");
    EXPECT_TRUE(shown(order + "rewardItem1"));
    EXPECT_FALSE(shown(order + "rewardItem2"));
    EXPECT_EQ(at(order + "foes").children().size(), 2u);
    click(order + "btnBack");
    EXPECT_FALSE(shown(order + "btnAccept"));
    // The order goes back to the page it was taken from, not to the first one.
    EXPECT_EQ(text(list + "pageTxt"), "4/4");

    click(room + "rollMC.backBtn");
    EXPECT_TRUE(shown(room + "menu2"));
    readOrder("c", 0);
    // The page belongs to the grade that was left; another grade starts at its first page. Its
    // missions show no remaining runs either.
    EXPECT_EQ(text(list + "pageTxt").left(2), "1/");
    EXPECT_EQ(text(order + "lbl_completed_detail"), "");
}

TEST_F(MissionRoomScreen, TrainingShowsItsPointsAndLeavesTheListWhenUsedUp)
{
    enterVillageAs("Godwit");
    // No run is left for msn_121, so it drops out and msn_122 becomes row 0 of its grade. Missions
    // that the reply doesn't name, such as msn_123, stay listed.
    answer(roomData, Value::record({{"status", 1}, {"daily", Value::record({{"msn_121", 0}, {"msn_122", 1}})}}));
    open("MissionRoom");
    for (const auto& [grade, id, mark, other] :
         {std::tuple("ss", "msn_131", "sp", "tp"), {"tp", "msn_122", "tp", "sp"}}) {
        readOrder(grade, 0);
        // The row in the list and the order itself must agree on the points and on the mark beside
        // them.
        for (const QString& paper : {list + "btnMission_0.", order}) {
            EXPECT_EQ(text(paper + "tpTxt"), MissionLibrary.getMissionInfo(id)["msn_rewards"][grade].toString());
            EXPECT_TRUE(shown(paper + mark) && !shown(paper + other)) << grade;
        }
    }
    EXPECT_THAT(listed(), ElementsAre(nameOf("msn_122"), nameOf("msn_123")));
}

TEST_F(MissionRoomScreen, WhatStandsInTheWayIsToldInOrderAndNothingIsSent)
{
    enterVillageAs("Stint");
    open("MissionRoom");
    readOrder("special", 2);
    EXPECT_EQ(at(list + "btnMission_2.lockMc").currentFrame(), 3);
    // Several things stand in the way at once, and the first is told. Each case removes one, which
    // brings up the next: skills, then the account, then the level.
    const std::tuple<const char*, int, const char*> cases[]{{"", 0, "Please equip at least 1 skill"},
                                                            {"skill_01", 0, "Must Premium User to play this mission!"},
                                                            {"skill_01", 1, "Level too low!"}};
    for (const auto& [skills, accountType, sentence] : cases) {
        Character.character_skill_set = skills;
        Character.account_type = accountType;
        click(order + "btnAccept");
        EXPECT_THAT(told(), ElementsAre(sentence));
        wait(5000);
    }
    // The refusals come from the client alone, before a start is asked for.
    EXPECT_THAT(server.calls(start), IsEmpty());
}

TEST_F(MissionRoomScreen, AStartThatFailsLeavesTheOrderInHand)
{
    enterVillage();
    open("MissionRoom");
    readOrder("c", 0);
    const auto noChance = HasSubstr("You have 0 chance");
    const auto accept = [&] {
        wait(5000);
        click(order + "btnAccept");
        EXPECT_TRUE(canClick(order + "btnAccept"));
        return told().join(u'|').toStdString();
    };
    // None of these passes for a battle's code: nine characters, eleven characters, a number of
    // ten digits instead of text, and a record with an error.
    for (const Value& code :
         Value({"123456789", "12345678901", 1234567890, Value::record({{"status", 0}, {"error", "302"}})})) {
        answer(start, code);
        EXPECT_THAT(accept(), noChance);
    }
    answer(start, Value::record({{"result", "The ferry is full."}}));
    EXPECT_EQ(accept(), "The ferry is full.");
    server.breakConnection(start);
    // A broken connection must say something, but not the sentence for a bad code.
    EXPECT_THAT(accept(), AllOf(Not(IsEmpty()), Not(noChance)));
    EXPECT_FALSE(BattleManager.getBattle());
}

TEST_F(MissionRoomScreen, AStartWhoseReplyIsLostUsesUpNoRun)
{
    enterVillage();
    // This asks the server by a call of its own, past the game's client, so it gives the server's
    // count and not a remembered one.
    const auto runsLeft = [this] {
        return remoteReply(fetch(remoteCall(server.url(), roomData, asPlayer())))["daily"]["msn_121"].toInt();
    };
    const int runs = runsLeft();
    server.loseReply(start);
    // One attempt more than there are runs: with 2 left, three starts are tried. If lost replies
    // were charged, the count could not stay the same.
    for (int attempt = 0; attempt <= runs; ++attempt) {
        startMission(main(), "msn_121");
        wait(100);
    }
    EXPECT_EQ(runsLeft(), runs);

    server.restoreAll();
    startMission(main(), "msn_121");
    wait(100);
    EXPECT_TRUE(main().combat);
    // Once the reply arrives, the start costs exactly one run.
    EXPECT_EQ(runsLeft(), runs - 1);
}

TEST_F(MissionRoomScreen, ARefusedOpeningLeadsBackToTheVillage)
{
    enterVillage();
    server.refuse(roomData, "Sorrel is at lunch.");
    click("btn_MissionRoom");
    EXPECT_THAT(told(), ElementsAre("Sorrel is at lunch."));
    EXPECT_TRUE(canClick("btn_MissionRoom"));
}

TEST_F(MissionRoomScreen, AMissionWithoutEnemiesAsksForItsGame)
{
    const QString startGame = "BattleSystem.startSageScrollMiniGame";
    enterVillage();
    // The change is made to the library's own record, before the room opens, so that the first
    // mission of grade C has no foes and leads to a game.
    MissionLibrary.getMissionInfo("msn_1").set("msn_enemy", Value::list()).set("msn_bg", "kiteRace");
    open("MissionRoom");
    readOrder("c", 0);
    // The refusal keeps the order open, which is why the same button can be clicked again below.
    server.refuse(startGame, "No wind.");
    click(order + "btnAccept");
    EXPECT_THAT(told(), ElementsAre("No wind."));

    QString path;
    // The game is registered as Kiterace, with one capital, while the path of its movie keeps the
    // spelling kiteRace.
    client().registry.standIn("Kiterace", [&](Main&, const QString& movie) { path = movie; });
    answer(startGame, Value::record({{"status", 1}, {"code", "abc"}}));
    click(order + "btnAccept");
    EXPECT_EQ(server.calls(startGame).back()[2], "msn_1");
    EXPECT_EQ(Character.battle.code, "abc");
    EXPECT_EQ(path, "mission/kiteRace.swf");
    EXPECT_FALSE(screen("MissionRoom"));
    EXPECT_THAT(server.calls(start), IsEmpty());
}

TEST_F(MissionRoomScreen, TheSquadStandsReadyUntilItIsDismissed)
{
    const int myrtle = server.characterId("Myrtle");
    // Two kinds of recruits stand side by side: one of the game's own, npc_10, and another
    // player's character, marked by char_ before the id.
    server.setCharacter(Value::record({{"recruits", Value({"npc_10", "char_" + QString::number(myrtle)})}}));
    enterVillage();
    open("MissionRoom");
    EXPECT_EQ(text(member(1, "card.char_name")), "Sorrel");
    EXPECT_FALSE(at(member(1, "holder")).children().empty());
    EXPECT_FALSE(shown(member(1, "card.emblemIcon")));
    EXPECT_EQ(text(member(2, "card.charLevelMC.levelTxt")), server.character(myrtle)["level"].toString());
    EXPECT_EQ(at(member(0, "card.skillBtn3")).currentFrame(), 5);

    // The squad may leave the screen only after the server has agreed, so a refusal must keep the
    // cards.
    server.refuse("CharacterService.removeRecruitments", "They won't go.");
    click("panelMC.btn_removeRecruit");
    EXPECT_TRUE(shown(member(2, "card")));

    server.restoreAll();
    click("panelMC.btn_removeRecruit");
    // Both the client's list and the server's record have to be empty, or the squad would be back
    // after the next log-in.
    EXPECT_THAT(Character.character_recruit_ids, IsEmpty());
    EXPECT_TRUE(server.character()["recruits"].isEmpty());
    for (const QString& gone :
         {member(1, "holder"), member(1, "card"), member(2, "card"), QString("panelMC.btn_removeRecruit")})
        EXPECT_FALSE(shown(gone)) << gone.toStdString();
    EXPECT_TRUE(at(member(2, "charMc")).children().empty());
    EXPECT_EQ(text(member(0, "card.char_name")), "Heron");
}

// No battle could begin with that recruit.
TEST_F(MissionRoomScreen, ARecruitWhoIsGoneCanStillBeDismissed)
{
    enterVillage();
    // The id is written into the client's list and not into the server's record.
    Character.character_recruit_ids = QStringList{"char_9999"};
    open("MissionRoom");
    click("panelMC.btn_removeRecruit");
    EXPECT_THAT(Character.character_recruit_ids, IsEmpty());
}

TEST_F(MissionRoomScreen, TheMapsOfGradeSOpenOnThePageOfTheNewest)
{
    enterVillageAs("Godwit");
    open("MissionRoom");
    chooseGrade("s");
    EXPECT_TRUE(shown(maps + "eightymission_0.newMc"));
    EXPECT_EQ(at(maps + "eightymission_1").currentLabel(), "off");
    EXPECT_FALSE(shown(maps + "eightymission_3"));
    click(room + "other");
    EXPECT_FALSE(shown(room + "menu2"));

    // A page holds four maps, so map 5 of 9 comes first on the second page. One turn leads to the
    // last page, where map 9 stands alone and is still closed; clicking it leaves the room open.
    answer("BattleSystem.getMissionSData", Value::record({{"status", 1}, {"maps_unlocked", 5}, {"maps_total", 9}}));
    chooseGrade("s");
    EXPECT_EQ(text(maps + "eightymission_0.txt"), "Mission 5");
    click(maps + "btnEightyNextPage");
    EXPECT_FALSE(shown(maps + "btnEightyNextPage"));
    click(maps + "eightymission_0");
    ASSERT_TRUE(screen("MissionRoom"));

    // This refusal is passed over in silence, and the maps from the last good reply stay in use.
    // Place 0 on the second page is therefore still map 5.
    server.refuse("BattleSystem.getMissionSData", "Not now.");
    chooseGrade("s");
    EXPECT_THAT(told(), IsEmpty());
    click(maps + "eightymission_0");
    EXPECT_EQ(GradeSState.gsMap, 5);
    EXPECT_FALSE(screen("MissionRoom"));
}

TEST_F(MissionRoomScreen, TheBattleGateLeadsHereAndKeepsBeginnersFromTheHunt)
{
    enterVillage();
    // Leaving the room leads back to the village, so the gate can be clicked again for the second
    // level.
    for (const auto& [level, isLocked] : {std::pair("19", true), {"20", false}}) {
        Character.character_lvl = level;
        click("btn_Scroll_Battle");
        EXPECT_EQ(shown("huntingLock"), isLocked);
        click("btn_Mission_Room");
        click(room + "btnExit");
    }
}

} // namespace
} // namespace missionRoomTest
