// What the ring shows of other people's matches and of one's own.
#include "RingTest.h"
#include "platform/data/Json.h"

using testing::Contains;
using testing::ElementsAre;

namespace {

// Paths of nested clips. The order matters, because the last is built from the one before it.
const QString stand = "liveMatchesMC.", past = "battleHistoryMC.", closely = past + "battleDetailMC.";

// Matches with ids from 1 to the count, of which number 2 alone asks for a password. The tag in
// the first name is there to show that names appear as plain text and aren't read as markup.
Value matches(int count)
{
    Value list = Value::list();
    for (int number = 1; number <= count; ++number) {
        Value match = *json::read(R"({"mode": "Ranked", "spectators": 3, "players": [
            {"id": 12, "name": "<b>Moss", "trophy": 1240}, {"id": 14, "name": "Wren", "trophy": 990}]})");
        list.push(match.set("id", number).set("requirePassword", number == 2));
    }
    return list;
}

TEST_F(RingTest, RunningMatchesAreListedAndWatched)
{
    enterRing();
    click("btn_live");
    wait(700);
    // The test answers in the server's place, so the list arrives exactly when it is pushed.
    push("System.listLiveMatches", matches(5));
    EXPECT_EQ(text(stand + "matchMC0.playerNameTxt"), "<b>Moss");
    EXPECT_EQ(text(stand + "matchMC0.txt"), "3/10");
    // A page holds four matches, so of five the second page has one, and its second row is hidden.
    click(stand + "btn_next");
    EXPECT_EQ(text(stand + "pageTxt"), "2/2");
    EXPECT_FALSE(shown(stand + "matchMC1"));
    click(stand + "btn_refresh");
    // One request came from opening the panel and the other from the refresh.
    EXPECT_EQ(said("System.listLiveMatches").size(), 2u);
    // Two matches fit on one page, so the panel has to come back from page 2, which no longer
    // exists.
    push("System.listLiveMatches", matches(2));
    EXPECT_EQ(text(stand + "pageTxt"), "1/1");

    // Match 1 needs no password, so the request goes out at once, with null for the password and
    // the id as a string.
    click(stand + "matchMC0.btn_watch");
    EXPECT_EQ(said("Battle.spectator.join").back(), *json::read(R"({"roomId": "1", "password": null})"));
    EXPECT_FALSE(canClick(stand + "btn_refresh")) << "it waits for the server";
    // The refusal ends the wait, and the player reads the server's own words.
    push("Battle.spectator.join.error", Value::record({{"error", "The stand is full."}}));
    EXPECT_THAT(told(), Contains(QString("The stand is full.")));
    click(screen("GetNotice")["btn_close"]);

    // Match 2 needs a password, so the click opens the join panel, and there the button for
    // joining as a fighter is hidden.
    click(stand + "matchMC1.btn_watch");
    EXPECT_FALSE(shown("joinRoomMC.btn_join_room"));
    type("joinRoomMC.password", "no geese");
    click("joinRoomMC.btn_spectate_room");
    EXPECT_EQ(said("Battle.spectator.join").back(), *json::read(R"({"roomId": "2", "password": "no geese"})"));
    // No answer is pushed this time. After fifteen seconds the panel must let go by itself; either
    // button will do as proof.
    wait(15'000);
    EXPECT_TRUE(canClick("joinRoomMC.btn_join_room") || canClick("joinRoomMC.btn_spectate_room"))
        << "a server that has forgotten the question holds nobody";
}

TEST_F(RingTest, TheScrollTellsWhoHasFoughtWhomAndWithWhat)
{
    enterRing();
    // The first request fails and the second is answered, so the panel has to ask again when it is
    // reopened and mustn't stay stuck on the failure.
    server.refuse("PvPService.getBattleActivity", "The ink is still wet.");
    click("btn_battleHistory");
    EXPECT_THAT(told(), ElementsAre("The ink is still wet."));
    click(screen("GetNotice")["btn_close"]);
    click(at(past + "btn_close"));

    // Nine battles fill three pages as 4 + 4 + 1, so the changed ninth stands alone in the first
    // row of page 3.
    Value battles = Value::list();
    for (int number = 1; number <= 9; ++number)
        battles.push(*json::read(R"({"id": 70, "won": true, "type": "Ranked", "trophy": "+24", "date": "14 March",
            "host": {"id": 12, "name": "<b>Moss", "rank": 3, "trophy": 1240, "level": 38},
            "enemy": {"id": 1, "name": "Heron", "rank": 3, "trophy": 900, "level": 40}})"));
    // A battle without a type shows the bare outcome: "DEFEAT" with no dash after it.
    battles[8].set("won", false).set("type", "");
    answer("PvPService.getBattleActivity", Value::record({{"status", 1}, {"battles", battles}}));
    click("btn_battleHistory");
    EXPECT_EQ(text(past + "activityMC0.winLoseTxt"), QString("VICTORY    \u2014    Ranked"));
    EXPECT_EQ(text(past + "activityMC0.playerContent.playerNameTxt"), "<b>Moss");
    click(past + "btn_next");
    click(past + "btn_next");
    EXPECT_EQ(text(past + "pageTxt"), "3/3");
    EXPECT_EQ(text(past + "activityMC0.winLoseTxt"), "DEFEAT");
    EXPECT_FALSE(shown(past + "activityMC1"));

    // One fighter serves as both host and enemy, since arg() fills both places marked %1. Three
    // skills mean that slots 0 to 2 are shown and slot 3 is hidden.
    const QString fighter = R"({"id": 12, "name": "<b>Moss", "trophy": 1240, "level": 38,
        "skills": ["skill_01", "skill_02", "skill_03"], "talents": [], "special_class": null,
        "set": {"clothing": "set_01_0", "accessory": "accessory_00", "weapon": "wpn_01", "hairstyle": "hair_01_0",
                "face": "face_01_0", "hair_color": "null|null", "skin_color": "null|null"}})";
    answer("PvPService.getDetailBattle",
           *json::read(
               QString(R"({"status": 1, "won": true, "trophy": 24, "host": %1, "enemy": %1})").arg(fighter).toUtf8()));
    click(past + "activityMC0");
    // The third argument is the id of the battle in the clicked row.
    EXPECT_EQ(server.calls("PvPService.getDetailBattle").back()[2], 70);
    EXPECT_EQ(text(closely + "playerNameTxt"), "<b>Moss");
    EXPECT_TRUE(shown(closely + "enemy_skill_2"));
    EXPECT_FALSE(shown(closely + "enemy_skill_3"));
    EXPECT_TRUE(shown(closely + "player_item_0"));
    EXPECT_FALSE(shown(closely + "player_item_1")) << "the accessory is none";
    click(closely + "bg_close");
    // Closing the details returns to the list on the page it was left at, the third, so there is
    // still a page to go back to.
    EXPECT_TRUE(canClick(past + "btn_prev"));
}

TEST_F(RingTest, ABattleCoversTheRingAndItsResultLeadsBackOnce)
{
    enterRing();
    push("Battle.started", *json::read(R"({"battleId": "7", "hostId": 12, "enemyId": 14, "spectator": true})"));
    EXPECT_FALSE(ring().isShown());
    // Counted before the result opens, so that the return can be shown to ask for the statistics
    // once and not twice.
    const size_t asked = server.calls("PvPService.getCharacterStats").size();
    // The result is opened directly, without a battle being fought. The winner, 12, is the host of
    // the battle being watched, so the watcher is shown a victory.
    main().openPopup("Popups.PvPBattleResult", Value::record({{"id", 12}, {"trophy", 0}}));
    click(screen("Popups.PvPBattleResult")["victoryMC.btn_claim"]);
    EXPECT_TRUE(canClick("btn_quick"));
    EXPECT_EQ(server.calls("PvPService.getCharacterStats").size(), asked + 1);
}

} // namespace
