#include "RingTest.h"
#include "platform/data/Json.h"

using testing::Contains;
using testing::ElementsAre;

namespace {

class PvPRoom : public RingTest {
protected:
    void enterRoom(const char* event, const char* record)
    {
        enterRing();
        push(event, *json::read(record));
    }
    void hostRoom() { enterRoom("Room.created", R"({"room_id": "4471", "host": true, "allow_scrolls": true})"); }
    void join(const char* name) { push("Room.newPlayerJoined", Value::record({{"enemy_id", characterId(name)}})); }

    // The gong has found Bittern.
    void beMatched(bool isHost)
    {
        click("btn_quick");
        click("matchSelectMC.btn_ranked");
        push(isHost ? "Room.created" : "Room.joinedAsEnemy",
             Value::record({{"room_id", 12}, {"host", isHost}, {"enemy_id", characterId("Bittern")}}));
        if (isHost)
            join("Bittern");
    }
};

TEST_F(PvPRoom, AHostWaitsForAGuestToBeReady)
{
    hostRoom();
    EXPECT_EQ(text(room + "teamA_0.userInfoMc.char_name"), "Heron");
    EXPECT_TRUE(shown(room + "teamB_0.noPlayer"));
    EXPECT_EQ(text(info + "roomPassword"), "-");
    EXPECT_EQ(text(info + "battle_mode"), "1 VS 1");
    EXPECT_EQ(text(info + "allow_scrolls"), "Yes");
    EXPECT_EQ(text(info + "allow_spectators"), "No");

    join("Bittern");
    EXPECT_EQ(text(room + "teamB_0.userInfoMc.char_name"), "Bittern");
    EXPECT_EQ(text(room + "teamB_0.readyTxt"), "Not ready!");
    EXPECT_FALSE(shown(info + "btn_start"));
    push("Room.allReady");
    EXPECT_EQ(text(room + "teamB_0.readyTxt"), "Ready!");
    click(info + "btn_start");
    EXPECT_THAT(said("Battle.start"), ElementsAre(Value("4471")));

    click(room + "teamB_0.userInfoMc.btn_kick");
    EXPECT_EQ(said("Room.kick").back()["charId"], characterId("Bittern"));
    push("Room.kicked", Value::record({{"charId", characterId("Bittern")}}));
    EXPECT_TRUE(shown(room + "teamB_0.noPlayer"));
    EXPECT_FALSE(shown(info + "btn_start"));
    click(at(room + "btn_close"));
    EXPECT_FALSE(shown("roomMC"));
    EXPECT_EQ(said("Room.exit").size(), 1u);
}

TEST_F(PvPRoom, AGuestGetsReadyAndCanBeShownTheDoor)
{
    enterRoom("Room.joinedAsEnemy", R"({"room_id": 4471, "host": false, "enemy_id": 6, "password": "no geese"})");
    EXPECT_EQ(text(room + "teamA_0.userInfoMc.char_name"), "Bittern");
    EXPECT_EQ(text(room + "teamB_0.userInfoMc.char_name"), "Heron");
    EXPECT_FALSE(shown(room + "teamB_0.userInfoMc.btn_kick"));
    click(info + "btn_ready");
    EXPECT_EQ(said("Room.ready").back(), *json::read(R"({"roomId": 4471, "charId": 1})"));
    push("Room.allReady");
    EXPECT_FALSE(shown(info + "btn_ready"));
    EXPECT_FALSE(shown(info + "btn_start"));

    type(info + "chatBoxMc.chatInputTxt", "Is this seat wet?");
    press(Qt::Key_Return);
    EXPECT_EQ(said("Conversation.room.sendMessage").back()["message"], "Is this seat wet?");
    push("Notification.flash", "You are writing too fast.");
    EXPECT_EQ(text(info + "chatBoxMc.chatInputTxt"), "Is this seat wet?");
    push("Conversation.room.newMessage", *json::read(R"({"character": {"name": "<i>B", "id": 6}, "message": "Yes."})"));
    EXPECT_EQ(text(info + "chatBoxMc.pvp_room_chat_outputMC"), "<i>B [6]: Yes.");

    push("Room.kicked", Value::record({{"charId", "1"}}));
    EXPECT_EQ(told().back(), "You have been kicked from the room");
    EXPECT_FALSE(shown("roomMC"));
    EXPECT_TRUE(canClick("btn_quick"));
}

TEST_F(PvPRoom, ALineThatWasLostComesBackWithItsRoom)
{
    const QString field = info + "chatBoxMc.chatInputTxt";
    hostRoom();
    for (const auto& [id, left] : {std::pair{"4471", "Anybody?"}, {"4472", ""}}) {
        type(field, "Anybody?");
        press(Qt::Key_Return);
        server.breakSockets();
        wait(2000);
        push("Room.created", Value::record({{"room_id", id}, {"host", true}}));
        EXPECT_EQ(text(field), left);
    }
}

TEST_F(PvPRoom, TwoWhomTheGongHasBroughtTogetherAreCountedDown)
{
    for (const bool isHost : {true, false}) {
        restart();
        enterRing();
        beMatched(isHost);
        EXPECT_EQ(text(info + "startCountdown"), "Starting match in 6");
        EXPECT_FALSE(canClick(room + "btn_close"));
        push("Room.countdown.start", 30);
        EXPECT_EQ(text(info + "startCountdown"), "Starting match in 30") << "somebody is packing";
        push("Room.countdown.start", 6);
        wait(5900);
        EXPECT_EQ(text(info + "startCountdown"), "Starting match in 1");
        const size_t started = said("Battle.start").size();
        wait(100);
        EXPECT_EQ(said("Battle.start").size() - started, isHost ? 1u : 0u);
        EXPECT_EQ(text(info + "startCountdown"), isHost ? "Starting match..." : "Waiting room master...");
        push("Battle.stopMatchMaking");
        push("Room.kicked");
        EXPECT_FALSE(shown("roomMC")) << "the other has gone";
    }
}

TEST_F(PvPRoom, WhoeverIsLeftAloneInAMatchCanGo)
{
    const std::pair<const char*, Value> kicked{"Room.kicked", *json::read(R"({"charId": 6})")},
        unpaired{"Battle.stopMatchMaking", {}};
    const struct {
        bool isHost;
        std::vector<std::pair<const char*, Value>> events;
    } cases[]{{true, {kicked, unpaired}},
              {true, {unpaired, kicked}},
              {true, {kicked}},
              {true, {unpaired}},
              {false, {unpaired}}};
    enterRing();
    for (const auto& [isHost, events] : cases) {
        beMatched(isHost);
        EXPECT_FALSE(canClick(room + "btn_close"));
        for (const auto& [event, payload] : events)
            push(event, payload);
        const size_t left = said("Room.exit").size();
        click(at(room + "btn_close"));
        EXPECT_FALSE(shown("roomMC"));
        EXPECT_EQ(said("Room.exit").size(), left + 1);
        EXPECT_TRUE(canClick("btn_quick"));
    }
}

TEST_F(PvPRoom, AnotherMayTakeTheSeatOfWhomTheGongHadFound)
{
    enterRing();
    beMatched(true);
    push("Room.kicked", Value::record({{"charId", characterId("Bittern")}}));
    EXPECT_TRUE(shown(room + "teamB_0.noPlayer"));
    join("Crake");
    EXPECT_EQ(text(room + "teamB_0.userInfoMc.char_name"), "Crake");
    EXPECT_FALSE(canClick(room + "btn_close"));
    EXPECT_EQ(text(info + "startCountdown"), "Starting match in 6");
    EXPECT_FALSE(shown(info + "startLater")); // it would lie there, too
}

// The guest isn't the one who has been kicked, but there is no room without its host.
TEST_F(PvPRoom, AGuestWhoseHostIsKickedWaitsOn)
{
    const Value host = Value::record({{"charId", 6}});
    enterRing();
    beMatched(false);
    push("Room.kicked", host);
    EXPECT_FALSE(shown("roomMC"));
    EXPECT_TRUE(canClick("matchMakingMC.btnCancel"));
    push("Room.joinedAsEnemy", *json::read(R"({"room_id": 13, "enemy_id": 6})"));
    EXPECT_EQ(text(info + "startCountdown"), "Starting match in 6");
    push("Battle.stopMatchMaking");

    push("Room.joinedAsEnemy", *json::read(R"({"room_id": 14, "enemy_id": 6})"));
    push("Room.kicked", host);
    EXPECT_TRUE(canClick("btn_quick"));
    push("Conversation.lobby.newMessage", *json::read(R"({"message": "Back so soon?"})"));
    click("chatBoxMc.clickmask");
    EXPECT_EQ(text("chatBoxMc.chatBoxTxt"), "? [?]: Back so soon?");
    EXPECT_EQ(said("Room.exit").size(), 0u);
    EXPECT_THAT(told(), testing::IsEmpty());
}

// Numbers come as texts, and what is empty as null.
TEST_F(PvPRoom, IsReadInOtherWords)
{
    enterRoom("Room.created", R"({"room_id": 7, "host": true, "enemy_id": null, "password": null, "mode": null,
                                  "allow_scrolls": null, "stage": null})");
    EXPECT_EQ(text(info + "roomPassword"), "-");
    EXPECT_EQ(text(info + "battle_mode"), "1 VS 1");
    EXPECT_EQ(at(room + "bgHolder").childCount(), 1);
    push("Room.newPlayerJoined", *json::read(R"({"enemy_id": "6"})"));
    EXPECT_EQ(text(room + "teamB_0.userInfoMc.char_name"), "Bittern");
    push("Room.allReady", nullptr);
    EXPECT_TRUE(shown(info + "btn_start"));
    push("Room.newPlayerJoined", *json::read(R"({"enemy_id": "4"})")); // in the other's place
    EXPECT_EQ(text(room + "teamB_0.readyTxt"), "Not ready!");
    push("Room.newPlayerJoined", *json::read(R"({"enemy_id": null})"));
    EXPECT_THAT(told(), ElementsAre("Failed to get enemy info"));

    push("System.mapIDs", nullptr);
    push("Room.joinedAsEnemy", *json::read(R"({"room_id": 8})")); // by whom, it doesn't say
    EXPECT_TRUE(canClick(info + "btn_ready"));
    EXPECT_EQ(at(room + "bgHolder").childCount(), 1);
    push("Room.kicked", nullptr);
    EXPECT_FALSE(shown("roomMC"));
}

// It may come without a status, or not at all.
TEST_F(PvPRoom, AProfileCountsByWhatItHoldsAndTheMatchDoesNotWaitForIt)
{
    const QString profile = "CharacterService.getInfo";
    enterRing();
    for (const bool isHost : {true, false}) {
        answer(profile, *json::read(R"({"character_data": {"character_name": "Bittern"}})"));
        beMatched(isHost);
        EXPECT_EQ(text(room + (isHost ? "teamB_0" : "teamA_0") + ".userInfoMc.char_name"), "Bittern");
        EXPECT_THAT(told(), testing::IsEmpty());
        push("Battle.stopMatchMaking");
        click(at(room + "btn_close"));

        answer(profile, *json::read(R"({"status": 0, "error": "302"})"));
        beMatched(isHost);
        EXPECT_TRUE(canClick(room + "btn_skill"));
        push("Battle.stopMatchMaking");
        click(at(room + "btn_close"));
        wait(5000); // the toast
    }
    server.silent(profile);
    hostRoom();
    join("Bittern");
    EXPECT_TRUE(canClick(room + "btn_close"));
}

TEST_F(PvPRoom, EightSkillsAtMostAreTakenAlongInTheirOrder)
{
    hostRoom();
    click(room + "btn_skill");
    EXPECT_THAT(told(), ElementsAre("Loading skills... Please try again later"));
    Value pool = Value::list();
    for (const QString number : {"01", "02", "03", "411", "39", "161", "85", "412", "413", "285", "414"})
        pool.push(Value::record({{"id", "skill_" + number}, {"type", "1"}, {"cat", 1}}));
    pool.push(*json::read(R"({"id": "skill_86", "type": 2, "cat": 1})"));
    push("Room.skills.list", pool);
    push("Room.skills.set", {"skill_01", "skill_02", "skill_03"});
    click(room + "btn_skill");
    EXPECT_EQ(said("Room.countdown.start").size(), 1u) << "the other may have to wait";
    EXPECT_EQ(text("txt_page"), "1/3");
    EXPECT_EQ(text("btn_clear.total"), "3");
    EXPECT_TRUE(shown("item_0.txt_equipped"));

    click("skill_0");
    click("skill_2");
    click("btn_close_slot1");
    EXPECT_TRUE(shown("item_1.btn_equip_skill"));
    click("btn_next");
    for (int entry = 0; entry < 5; ++entry)
        click(QString("item_%1.btn_equip_skill").arg(entry));
    click("btn_next");
    click("item_0.btn_equip_skill");
    EXPECT_EQ(text("btn_clear.total"), "8");
    click("btn_debuff");
    EXPECT_EQ(text("txt_page"), "1/1");
    click("item_0.btn_equip_skill");
    EXPECT_EQ(text("btn_clear.total"), "8") << "it is full";
    click(screen("SkillSelection")["btn_close"]);
    EXPECT_EQ(said("Room.skills.set").back(), Value({"skill_03", "skill_01", "skill_161", "skill_85", "skill_412",
                                                     "skill_413", "skill_285", "skill_414"}));

    click(room + "btn_skill");
    click("btn_clear");
    click(screen("SkillSelection")["btn_close"]);
    EXPECT_THAT(told(), Contains(QString("Equipped skill cannot empty")));
}

// The battle may begin at any moment.
TEST_F(PvPRoom, TheServerHearsOfSkillsAsTheyArePacked)
{
    hostRoom();
    push("Room.skills.list", *json::read(R"([{"id": "skill_03", "type": 1, "cat": 1}])"));
    push("Room.skills.set", {"skill_01", "skill_02"});
    click(room + "btn_skill");
    for (const char* part : {"skill_0", "skill_1", "btn_close_slot0", "btn_clear", "item_0.btn_equip_skill"})
        click(part);
    EXPECT_THAT(said("Room.skills.set"),
                ElementsAre(Value({"skill_02", "skill_01"}), Value::list({"skill_01"}), Value::list({"skill_03"})));
}

TEST_F(PvPRoom, ARoomOfOnesOwnNeedsAStage)
{
    enterRing();
    click("btn_create");
    EXPECT_EQ(text("createRoomMC.txt_allow_scrolls"), "Yes");
    click("createRoomMC.btn_create_room");
    EXPECT_THAT(told(), ElementsAre("Please select a stage."));
    click("createRoomMC.stageMC.bg_1.bgContent");
    click("createRoomMC.stageMC.btn_next_bg");
    click("createRoomMC.btn_prev_scrolls");
    type("createRoomMC.password", "no geese");
    click("createRoomMC.btn_create_room");
    const Value sent = said("Room.create").back();
    EXPECT_EQ(sent["password"], "no geese");
    EXPECT_EQ(sent["settings"]["mode"], "casual");
    EXPECT_EQ(sent["settings"]["allowScrolls"], false);
    EXPECT_EQ(sent["settings"]["allowSpectators"], true);
    EXPECT_THAT(sent["settings"]["stage"].toString().toStdString(), testing::StartsWith("mission_"));
}

} // namespace
