// The lobby of live battles and what its battles bring, over real sockets.
#include "net/socket/SocketWire.h"
#include "server/ServerTest.h"
#include "support/Contestant.h"
#include "support/FullDisk.h"

#include <QSqlDatabase>
#include <QSqlQuery>
#include <QTemporaryDir>

#include <list>

using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class PvP : public ServerTest {
protected:
    using ServerTest::ServerTest;

    static inline const Value never = "never came";

    // Any of the ready characters, who share an account.
    Contestant& enter(const QString& name)
    {
        Contestant& contestant = contestants.emplace_back(server, server.characterId(name), sessionKey);
        EXPECT_TRUE(contestant.hear("Conversation.lobby.messageHistory").isList()) << name.toStdString();
        return contestant;
    }

    // Somebody of another account, made on the spot.
    Contestant& enterStranger(const QString& name)
    {
        const int account = server.createAccount(name, "six herons");
        const int id = server.createCharacter(account, name);
        Contestant& contestant = contestants.emplace_back(server, id, server.openSession(account));
        EXPECT_TRUE(contestant.hear("Conversation.lobby.messageHistory").isList()) << name.toStdString();
        return contestant;
    }

    void pass(double seconds) { server.setTime(server.time().addMSecs(qint64(seconds * 1000))); }

    // Turns the clock until somebody hears of it. It stands still while anybody has something to say.
    Value await(Contestant& contestant, const QString& event)
    {
        constexpr int anHour = 3600;
        for (int second = 0; second < anHour; ++second, pass(1)) {
            server.tendSockets();
            SocketWire::catchUpAll();
            if (!awaitErrands())
                return never;
            if (const Value payload = contestant.hear(event, 0); payload != never)
                return payload;
        }
        ADD_FAILURE() << event.toStdString() << " has never come.";
        return never;
    }

    QString open(Contestant& host, const QString& password = "", bool allowsSpectators = true)
    {
        const Value settings = Value::record({{"stage", "mission_1011"},
                                              {"mode", "casual"},
                                              {"allowPets", false},
                                              {"allowScrolls", true},
                                              {"allowSpectators", allowsSpectators}});
        host.say("Room.create", Value::record({{"settings", settings}, {"password", password}}));
        return host.hear("Room.created")["room_id"].toString();
    }

    static void join(Contestant& guest, const QString& room, const QString& password = "")
    {
        guest.say("Room.join", Value::record({{"id", room}, {"password", password}}));
    }

    static void watch(Contestant& spectator, const QString& room, const Value& password = nullptr)
    {
        spectator.say("Battle.spectator.join", Value::record({{"roomId", room}, {"password", password}}));
    }

    void startBattle(Contestant& host, Contestant& guest)
    {
        const QString room = open(host);
        join(guest, room);
        EXPECT_EQ(host.hear("Room.newPlayerJoined")["enemy_id"], guest.id);
        guest.say("Room.ready", Value::record({{"roomId", room}, {"charId", guest.id}}));
        host.hear("Room.allReady");
        host.say("Battle.start", room);
        EXPECT_EQ(host.hear("Battle.started")["battleId"], room);
        EXPECT_EQ(guest.hear("Battle.started")["battleId"], room);
    }

    std::list<Contestant> contestants;
    QObject here;
};

// ---- Who is there.

TEST_F(PvP, NobodyIsHeardWhoHasNotProvedWhoTheyAre)
{
    const int strangersAccount = server.createAccount("stranger", "six herons");
    const struct {
        QString session, build, told;
    } cases[]{{server.openSession(strangersAccount), "1.1.10", "Your session has ended"},
              {"", "1.1.10", "Your session has ended"},
              {sessionKey, "1.0.2", "Please update"}};
    for (const auto& [session, build, told] : cases) {
        Contestant impostor(server, LocalServer::readyId, session, build);
        impostor.say("Battle.startMatchMaking", Value::record({{"mode", "ranked"}}));
        EXPECT_THAT(impostor.hear("Notification.disconnect").toString().toStdString(), HasSubstr(told.toStdString()));
        EXPECT_TRUE(handleEventsUntil([&] { return !impostor.isConnected(); }));
    }

    SocketClient mute(server.url() + "/pvp", {});
    QString told;
    mute.on("Notification.disconnect", [&](const Value& reason) { told = reason.toString(); });
    mute.send("System.listLiveMatches");
    mute.connect();
    EXPECT_TRUE(handleEventsUntil([&] { return !told.isEmpty() && !mute.connected(); }));
}

TEST_F(PvP, ASecondConnectionTakesThePlaceOfTheFirstAndFindsItsRoom)
{
    Contestant& heron = enter("Heron");
    const QString room = open(heron);
    Contestant& stint = enter("Stint");
    join(stint, room);
    stint.say("Room.ready");
    EXPECT_NE(heron.hear("Room.allReady"), never);

    Contestant& again = enter("Heron");
    EXPECT_THAT(heron.hear("Notification.disconnect").toString().toStdString(), HasSubstr("another door"));
    EXPECT_TRUE(handleEventsUntil([&] { return !heron.isConnected(); }));
    EXPECT_EQ(again.hear("Room.created")["room_id"], room);
    EXPECT_EQ(again.hear("Room.newPlayerJoined")["enemy_id"], stint.id);
    EXPECT_NE(again.hear("Room.allReady"), never);
    again.say("Battle.start", room);
    EXPECT_NE(stint.hear("Battle.started"), never);
}

TEST_F(PvP, TheThreeChatsKeepPaceAndStayWhereTheyBelong)
{
    Contestant &heron = enter("Heron"), &stint = enter("Stint"), &crake = enter("Crake");
    const QString room = open(heron);
    join(stint, room);
    stint.hear("Room.joinedAsEnemy");
    for (int line = 0; line < 50; ++line)
        crake.say("Conversation.lobby.sendMessage", "Any letters?");
    EXPECT_EQ(heron.hear("Conversation.lobby.newMessage")["message"], "Any letters?");
    EXPECT_THAT(crake.hear("Notification.flash").toString().toStdString(), HasSubstr("too fast"));
    heron.say("Conversation.room.sendMessage", Value::record({{"roomId", room}, {"message", QString(201, 'a')}}));
    EXPECT_THAT(heron.hear("Notification.flash").toString().toStdString(), HasSubstr("200"));
    heron.say("Conversation.room.sendMessage", Value::record({{"roomId", room}, {"message", "No? Then we fight."}}));
    const Value line = stint.hear("Conversation.room.newMessage");
    EXPECT_EQ(line["message"], "No? Then we fight.");
    EXPECT_EQ(line["character"], Value::record({{"id", heron.id}, {"name", "Heron"}}));
    EXPECT_EQ(crake.hear("Conversation.room.newMessage", 100), never);

    Contestant avocet(server, server.characterId("Avocet"), sessionKey);
    EXPECT_EQ(avocet.hear("Conversation.lobby.messageHistory").size(), 1);
}

// ---- The way to a battle.

TEST_F(PvP, TwoFromAQueueFightAndBothArePaidOnce)
{
    Contestant &heron = enter("Heron"), &stint = enter("Stint");
    Contestant::match(heron, stint, "ranked");
    const Value hosts = heron.hear("Room.created"), guests = stint.hear("Room.joinedAsEnemy");
    EXPECT_EQ(hosts["host"], true);
    EXPECT_EQ(guests["host"], false);
    EXPECT_EQ(guests["enemy_id"], heron.id);
    EXPECT_EQ(heron.hear("Room.newPlayerJoined")["enemy_id"], stint.id);

    stint.say("Battle.start", guests["room_id"]); // which isn't the guest's to say
    for (int tap = 0; tap < 2; ++tap)
        stint.say("Room.countdown.start");
    stint.say("Room.skills.list");
    EXPECT_EQ(heron.hear("Room.countdown.start"), 25);
    EXPECT_EQ(stint.hear("Room.countdown.start"), 25);
    EXPECT_EQ(stint.hear("Room.countdown.start", 100), never);

    heron.say("Battle.start", hosts["room_id"]);
    heron.say("Battle.start", hosts["room_id"]);
    const Value before = server.character();
    const Value won = await(heron, "Battle.ended"), lost = stint.hear("Battle.ended");
    EXPECT_EQ(won["id"], heron.id);
    EXPECT_EQ(lost["id"], heron.id);
    EXPECT_EQ(won["trophy"], 20);
    EXPECT_EQ(lost["trophy"], 0) << "there was none to lose";
    EXPECT_GT(lost["rewards"]["gold"].toInt(), 0);

    const Value after = server.character();
    EXPECT_EQ(after["gold"].toInt64() - before["gold"].toInt64(), won["rewards"]["gold"].toInt64());
    EXPECT_EQ(after["pvp_points"].toInt() - before["pvp_points"].toInt(), won["rewards"]["points"].toInt());
    EXPECT_EQ(won["rewards"]["etc"], Value({"tokens_15", "material_2110:2"})) << "for the day's first win";

    const Value standing = play("PvPService.getCharacterStats")["data"];
    EXPECT_EQ(standing["played"], 1);
    EXPECT_EQ(standing["trophy"], 20);
    EXPECT_EQ(standing["season_battles"], 1);
    EXPECT_EQ(play("PvpSeason.claimMilestone", {0})["rewards"], Value::list({"gold_5000"})) << "for the first belt";
    EXPECT_EQ(play("PvpSeason.claimMilestone", {0})["result"], "You have claimed this reward already.");
    EXPECT_EQ(play("BattlePass.getRoad")["progress"]["battles"], 1);
    const Value battle = play("PvPService.getBattleActivity")["battles"][0];
    EXPECT_EQ(battle["trophy"], "+20");
    const Value detail = play("PvPService.getDetailBattle", {battle["id"]});
    EXPECT_EQ(detail["won"], true);
    EXPECT_EQ(detail["host"]["skills"], before["equipped_skills"]);
    EXPECT_EQ(detail["enemy"]["name"], "Stint");
    EXPECT_EQ(call("PvPService.getDetailBattle", {server.characterId("Crake"), sessionKey, battle["id"]})["status"], 2);
}

TEST_F(PvP, ARoomKeepsOutWhoIsNotWanted)
{
    Contestant &heron = enter("Heron"), &stint = enter("Stint"), &crake = enter("Crake");
    const QString room = open(heron, "reeds");
    const auto refusal = [](Contestant& who) { return who.hear("Notification.flash").toString().toStdString(); };
    join(stint, "999");
    EXPECT_THAT(refusal(stint), HasSubstr("no such room"));
    join(stint, room, "herons");
    EXPECT_THAT(refusal(stint), HasSubstr("not the password"));
    join(stint, room, "reeds");
    EXPECT_EQ(stint.hear("Room.joinedAsEnemy")["enemy_id"], heron.id);
    join(crake, room, "reeds");
    EXPECT_THAT(refusal(crake), HasSubstr("full"));

    heron.say("Battle.start", room);
    EXPECT_THAT(refusal(heron), HasSubstr("isn't ready"));
    crake.say("Battle.start", room);
    crake.say("Room.ready",
              Value::record({{"roomId", room}, {"charId", stint.id}})); // neither room nor name is Crake's
    crake.say("Room.kick", Value::record({{"roomId", room}, {"charId", stint.id}}));
    EXPECT_EQ(stint.hear("Room.kicked", 100), never);

    heron.say("Room.kick", Value::record({{"roomId", room}, {"charId", stint.id}}));
    EXPECT_EQ(stint.hear("Room.kicked")["charId"], stint.id);
    EXPECT_EQ(heron.hear("Room.kicked")["charId"], stint.id);
    stint.say("Room.exit");
    join(stint, room, "reeds");
    EXPECT_THAT(refusal(stint), HasSubstr("shown out"));

    join(crake, room, "reeds");
    crake.hear("Room.joinedAsEnemy");
    heron.say("Room.exit");
    EXPECT_EQ(crake.hear("Room.kicked"), Value()) << "which sends a client back to the lobby";
}

TEST_F(PvP, AMatchedRoomEndsWhenOneDropsOutOrNobodyStarts)
{
    Contestant &heron = enter("Heron"), &stint = enter("Stint");
    const auto meet = [&] {
        Contestant::match(heron, stint, "casual");
        EXPECT_NE(heron.hear("Room.newPlayerJoined"), never);
    };
    const auto expectTheEnd = [&](Contestant& contestant) { // a goodbye may be lost with its line
        EXPECT_NE(await(contestant, "Battle.stopMatchMaking"), never);
        EXPECT_EQ(contestant.hear("Room.kicked"), Value());
        EXPECT_NE(contestant.hear("Notification.popUp"), never);
    };
    meet();
    pass(61);
    expectTheEnd(heron);
    expectTheEnd(stint);
    meet();
    stint.leave();
    expectTheEnd(heron);
}

TEST_F(PvP, SkillsAreChosenFromWhatACharacterOwns)
{
    Contestant &bittern = enter("Bittern"), &stint = enter("Stint");
    bittern.say("Room.skills.list");
    const Value pool = bittern.hear("Room.skills.list");
    EXPECT_EQ(bittern.hear("Room.skills.set"), server.character(bittern.id)["equipped_skills"]);
    QStringList offered;
    std::set<std::pair<int, int>> tabs;
    for (const Value& skill : pool) {
        offered << skill["id"].toString();
        tabs.insert({skill["type"].toInt(), skill["cat"].toInt()});
    }
    EXPECT_EQ(tabs.size(), 4u) << "each tab has something";
    ASSERT_GT(offered.size(), 8);

    for (const QStringList& wrong : {QStringList{"skill_601"}, QStringList{offered[0], offered[0]}, offered, {}}) {
        bittern.say("Room.skills.set", wrong);
        EXPECT_NE(bittern.hear("Notification.flash"), never) << wrong.join(' ').toStdString();
    }
    const QStringList chosen = offered.mid(2, 3);
    bittern.say("Room.skills.set", chosen);
    EXPECT_EQ(bittern.hear("Room.skills.set"), Value(chosen));
    startBattle(bittern, stint);
    EXPECT_EQ(bittern.hear("Battle.getPlayerInfo")["set"]["skills"].toString(), chosen.join(','));
}

TEST_F(PvP, OutOfTurnAndFromOutsideNobodyStrikes)
{
    Contestant &heron = enter("Heron"), &stint = enter("Stint"), &crake = enter("Crake");
    heron.choose = stint.choose = [] {};
    startBattle(heron, stint);
    const bool isHerons = await(heron, "Battle.action.ambush")["id"] == heron.id;
    Contestant &acting = isHerons ? heron : stint, &waiting = isHerons ? stint : heron;
    crake.battle = heron.battle;
    for (Contestant* stranger : {&waiting, &crake})
        for (int blow = 0; blow < 50; ++blow)
            stranger->act("Battle.action.weapon");
    EXPECT_EQ(acting.hear("Battle.action.weapon", 200), never);

    acting.act("Battle.action.skill", Value::record({{"skill_id", "skill_601"}}));
    EXPECT_TRUE(acting.hear("Battle.action.skill").has("error"));
    for (int tap = 0; tap < 2; ++tap)
        acting.act("Battle.action.weapon");
    EXPECT_EQ(waiting.hear("Battle.action.weapon")["id"], acting.id);
    EXPECT_EQ(waiting.hear("Battle.action.weapon", 200), never);
}

// ---- Villagers.

TEST_F(PvP, AloneOneFightsAVillager)
{
    Contestant& heron = enter("Heron");
    heron.say("Battle.startMatchMaking", Value::record({{"mode", "ranked"}}));
    const Value room = await(heron, "Room.created");
    const int villager = heron.hear("Room.newPlayerJoined")["enemy_id"].toInt();
    EXPECT_LE(std::abs(server.character(villager)["level"].toInt() - server.character()["level"].toInt()), 15);
    heron.say("Battle.start", room["room_id"]);
    EXPECT_NE(await(heron, "Battle.ended"), never);
    EXPECT_EQ(play("PvPService.getBattleActivity")["battles"][0]["enemy"]["id"], villager);
}

TEST_F(PvP, AVillagerKeepsAnOpenRoomCompanyAndMakesWayForAPlayer)
{
    Contestant &heron = enter("Heron"), &stint = enter("Stint");
    const QString room = open(heron);
    const Value villager = await(heron, "Room.newPlayerJoined")["enemy_id"];
    EXPECT_NE(await(heron, "Room.allReady"), never);
    join(stint, room);
    EXPECT_EQ(heron.hear("Room.kicked")["charId"], villager);
    EXPECT_EQ(heron.hear("Room.newPlayerJoined")["enemy_id"], stint.id);
    heron.say("Battle.start", room);
    EXPECT_THAT(heron.hear("Notification.flash").toString().toStdString(), HasSubstr("isn't ready"));
}

// ---- Who watches.

TEST_F(PvP, ThereIsAlwaysABattleToWatchAndItPaysNothing)
{
    Contestant& heron = enter("Heron");
    heron.say("System.listLiveMatches");
    const Value battles = heron.hear("System.listLiveMatches");
    ASSERT_EQ(battles.size(), 3);
    EXPECT_EQ(battles[0]["players"].size(), 2);
    const Value before = server.character();
    watch(heron, battles[0]["id"].toString());
    EXPECT_EQ(heron.hear("Battle.started")["spectator"], true);
    EXPECT_EQ(heron.hear("Battle.spectator.count"), 1);
    const Value end = await(heron, "Battle.ended");
    EXPECT_FALSE(end.has("rewards"));
    EXPECT_EQ(end["trophy"], 0);
    EXPECT_EQ(server.character(), before);
}

TEST_F(PvP, ABattleHasTenSpectatorsAtMostAndMayHaveAPassword)
{
    Contestant &heron = enter("Heron"), &stint = enter("Stint");
    heron.choose = stint.choose = [] {};
    const QString room = open(heron, "reeds");
    const auto refusal = [](Contestant& who) {
        return who.hear("Battle.spectator.join.error")["message"].toString().toStdString();
    };
    Contestant& first = enterStranger("Watcher0");
    watch(first, room, "reeds");
    EXPECT_THAT(refusal(first), HasSubstr("yet to begin"));
    join(stint, room, "reeds");
    stint.say("Room.ready");
    heron.hear("Room.allReady");
    heron.say("Battle.start", room);
    heron.hear("Battle.started");

    watch(first, room);
    EXPECT_THAT(refusal(first), HasSubstr("password"));
    watch(stint, room, "reeds");
    EXPECT_THAT(refusal(stint), HasSubstr("isn't over"));
    watch(first, room, "reeds");
    EXPECT_NE(first.hear("Battle.started"), never);
    for (int number = 1; number < 10; ++number) {
        Contestant& next = enterStranger("Watcher" + QString::number(number));
        watch(next, room, "reeds");
        EXPECT_NE(next.hear("Battle.started"), never);
    }
    Contestant& last = enterStranger("Latecomer");
    watch(last, room, "reeds");
    EXPECT_THAT(refusal(last), HasSubstr("full"));
    first.say("Battle.spectator.leave");
    first.say("System.listLiveMatches");
    EXPECT_EQ(first.hear("System.listLiveMatches")[0]["spectators"], 9);
    watch(last, room, "reeds");
    EXPECT_NE(last.hear("Battle.started"), never);
}

TEST_F(PvP, WhoseCharacterIsDeletedMeanwhileKeepsNobodyFromAMatch)
{
    const int account = server.createAccount("Rail", "six herons"), id = server.createCharacter(account, "Rail");
    const QString session = server.openSession(account);
    Contestant rail(server, id, session);
    Contestant& heron = enter("Heron");
    rail.say("Battle.startMatchMaking", Value::record({{"mode", "casual"}}));
    EXPECT_NE(rail.hear("Notification.queue"), never);
    EXPECT_EQ(call("CharacterService.deleteCharacter", {id, session, "Rail", "six herons"})["status"], 1);
    heron.say("Battle.startMatchMaking", Value::record({{"mode", "ranked"}}));
    EXPECT_NE(await(heron, "Room.created"), never);
}

// ---- Lost connections.

// A gap in the line, as on a train: nobody says goodbye. Who comes in time goes on, and else reads why not.
TEST_F(PvP, WhoIsCutOffBeforeTheBattleLosesNothingInAMoment)
{
    Contestant &heron = enter("Heron"), &stint = enter("Stint");
    heron.choose = stint.choose = [] {};
    const auto cut = [&](Contestant& lost, Contestant& other, int seconds, const char* meanwhile = nullptr) {
        server.breakSockets();
        handleEventsUntil([&] { return !heron.isConnected() && !stint.isConnected(); });
        other.comeBack(false);
        other.hear("Conversation.lobby.messageHistory");
        for (int second = 0; second < seconds; ++second) {
            pass(1);
            server.tendSockets();
        }
        if (meanwhile) {
            other.say(meanwhile);
            other.say("System.listLiveMatches");
            other.hear("System.listLiveMatches");
        }
        lost.comeBack(false);
    };
    const QString farewell = "You were away for too long, so your place in the room is gone.";
    for (Contestant* lost : {&heron, &stint}) {
        Contestant& other = lost == &heron ? stint : heron;
        for (const int seconds : {2, 20}) {
            SCOPED_TRACE(seconds);
            Contestant::match(heron, stint, "casual");
            heron.hear("Room.newPlayerJoined");
            cut(*lost, other, seconds);
            EXPECT_NE(await(*lost, "Battle.started"), never);
            EXPECT_NE(other.hear("Battle.started"), never);
            other.act("Battle.action.run");
            EXPECT_NE(lost->hear("Battle.ended"), never);
        }
        Contestant::match(heron, stint, "casual");
        heron.hear("Room.newPlayerJoined");
        cut(*lost, other, 50);
        EXPECT_EQ(lost->hear("Notification.popUp"), farewell);
        EXPECT_EQ(other.hear("Notification.popUp"), "Your opponent has left.");

        Contestant::match(heron, stint, "casual");
        heron.hear("Room.newPlayerJoined");
        cut(*lost, other, 2, "Room.exit");
        EXPECT_EQ(lost->hear("Notification.popUp"), "Your opponent has left.");
    }

    heron.say("Battle.startMatchMaking", Value::record({{"mode", "casual"}}));
    heron.hear("Notification.queue");
    cut(heron, stint, 50);
    EXPECT_EQ(heron.hear("Notification.popUp"),
              "The search for an opponent ended with your connection. The gong is free.");
}

TEST_F(PvP, WhoWatchesLosesTheirPlaceOnlyAfterAWhileAndHearsOfIt)
{
    Contestant &heron = enter("Heron"), &stint = enter("Stint"), &crake = enter("Crake");
    heron.choose = stint.choose = [] {};
    startBattle(heron, stint);
    watch(crake, heron.battle["battleId"].toString());
    EXPECT_NE(crake.hear("Battle.started"), never);
    crake.leave();
    for (int second = 0; second < 40; ++second, pass(1))
        server.tendSockets();
    crake.comeBack();
    EXPECT_EQ(crake.hear("Battle.gone")["message"], "You were away for too long, so your place at the fence is gone.");
}

TEST_F(PvP, WhoComesBackFindsTheBattleOrItsResult)
{
    Contestant &heron = enter("Heron"), &stint = enter("Stint");
    heron.choose = stint.choose = [] {};
    startBattle(heron, stint);
    heron.leave();
    heron.comeBack();
    EXPECT_NE(heron.hear("Battle.updateInfo"), never);
    EXPECT_EQ(heron.hear("Battle.started", 100), never) << "it still shows the battle";
    heron.leave();
    heron.comeBack(false);
    EXPECT_EQ(await(heron, "Battle.started"), stint.battle) << "a new game is led back to it";

    heron.leave();
    EXPECT_EQ(await(stint, "Conversation.battle.newMessage")["character"]["name"], "Referee");
    const Value won = await(stint, "Battle.ended");
    EXPECT_EQ(won["id"], stint.id);
    heron.comeBack();
    const Value lost = heron.hear("Battle.ended");
    EXPECT_EQ(lost["id"], stint.id);
    EXPECT_EQ(lost["rewards"]["gold"], 0) << "who stays away isn't paid";
    EXPECT_EQ(play("PvPService.getCharacterStats")["data"]["disconnected"], 1);

    startBattle(heron, stint);
    heron.leave();
    EXPECT_NE(await(stint, "Battle.ended"), never);
    for (const Value& news : {Value("Your battle against Stint went on without you, and you have lost it."), never}) {
        heron.comeBack(false);
        heron.hear("Conversation.lobby.messageHistory");
        pass(2);
        server.tendSockets();
        EXPECT_EQ(heron.hear("Notification.popUp", 200), news) << "a new game is told once";
        heron.leave();
    }
    heron.comeBack(false);

    heron.act("Battle.resync", Value::record());
    heron.battle = Value::record({{"battleId", "7"}}); // of the server that ran before this one
    heron.act("Battle.resync");
    EXPECT_EQ(heron.hear("Battle.gone")["message"],
              "The server has started anew, and the battle ended with it. Nobody has won.");
}

TEST_F(PvP, NobodyHasWonIfBothLinesAreLostAndBothHearOfIt)
{
    const QString reason = "Both had lost the connection, so nobody has won and nobody has lost.";
    Contestant &heron = enter("Heron"), &stint = enter("Stint"), &crake = enter("Crake");
    heron.choose = stint.choose = [] {};
    startBattle(heron, stint);
    watch(crake, heron.battle["battleId"].toString());
    EXPECT_NE(crake.hear("Battle.started"), never);
    heron.leave();
    stint.leave();
    EXPECT_EQ(await(crake, "Battle.gone")["message"], reason);

    heron.comeBack();
    EXPECT_EQ(heron.hear("Battle.gone")["message"], reason);
    stint.comeBack(false); // a new game
    EXPECT_EQ(await(stint, "Notification.popUp"), "Your battle against Heron is over. " + reason);
    const Value standing = play("PvPService.getCharacterStats")["data"];
    EXPECT_EQ((Value{standing["played"], standing["disconnected"]}), (Value{0, 0}));
}

TEST_F(PvP, ABattleThatIsCutAtAnyStepEndsWithOneResult)
{
    for (const QString step : {"Battle.started", "Battle.getPlayerInfo", "Battle.startAttackBar", "Battle.updateInfo",
                               "Battle.action.ambush", "Battle.action.weapon"}) {
        Contestant &heron = enter("Heron"), &stint = enter("Stint");
        bool isCut = false;
        heron.onEvent = [&](const QString& event, const Value&) {
            if (event == step && !std::exchange(isCut, true))
                QTimer::singleShot(0, &here, [&] {
                    heron.leave();
                    heron.comeBack();
                });
        };
        startBattle(heron, stint);
        const Value end = await(stint, "Battle.ended");
        EXPECT_TRUE(isCut) << step.toStdString();
        EXPECT_TRUE(end["id"].isNumber()) << step.toStdString();
        EXPECT_EQ(heron.hear("Battle.ended")["id"], end["id"]) << step.toStdString();
    }
    EXPECT_EQ(play("PvPService.getCharacterStats")["data"]["played"], 6);
}

// It may be put right at any time, and here is by an hour.
TEST_F(PvP, AClockThatIsSetBackHoldsNobodyUp)
{
    const auto setBack = [this] { pass(-3600); };
    Contestant& heron = enter("Heron");
    heron.say("Conversation.lobby.sendMessage", "One.");
    heron.hear("Conversation.lobby.newMessage");
    heron.say("Battle.startMatchMaking", Value::record({{"mode", "casual"}}));
    heron.hear("Notification.queue");
    setBack();
    const Value room = await(heron, "Room.created")["room_id"];
    heron.say("Conversation.lobby.sendMessage", "Two.");
    EXPECT_EQ(heron.hear("Conversation.lobby.newMessage")["message"], "Two.");

    int turns = 0;
    heron.choose = [&] {
        heron.act("Battle.action.weapon");
        if (++turns == 2)
            setBack();
    };
    heron.say("Battle.start", room);
    EXPECT_NE(await(heron, "Battle.ended"), never);
}

// ---- The saved game fails.

struct DataFolder {
    const QTemporaryDir data;
};

class SavedPvP : DataFolder, public PvP {
protected:
    SavedPvP() : PvP(data.path()) {}
    ~SavedPvP() override { EXPECT_THAT(errors.take().join('\n').toStdString(), HasSubstr("database failed")); }

    void alter(const std::function<void(QSqlDatabase&)>& change) const
    {
        {
            QSqlDatabase database = QSqlDatabase::addDatabase("QSQLITE", "another program");
            database.setDatabaseName(data.filePath("server.sqlite"));
            ASSERT_TRUE(database.open());
            change(database);
        }
        QSqlDatabase::removeDatabase("another program");
    }
};

TEST_F(SavedPvP, NoResultIsToldBeforeItIsSaved)
{
    Contestant &heron = enter("Heron"), &stint = enter("Stint");
    heron.choose = stint.choose = [] {};
    const auto gold = [&] { return server.character(heron.id)["gold"].toInt64(); };
    const qint64 before = gold();
    {
        const FullDisk disk;
        startBattle(heron, stint);
        stint.act("Battle.action.run");
        EXPECT_EQ(heron.hear("Notification.flash"), stint.hear("Notification.flash")) << "the reason";
        heron.leave();
        heron.comeBack();
        pass(10);
        server.tendSockets();
        EXPECT_EQ(heron.hear("Battle.ended", 300), never);
        stint.say("Battle.startMatchMaking", Value::record({{"mode", "casual"}}));
        EXPECT_EQ(stint.hear("Notification.flash"), "Your battle isn't over.");
    }
    EXPECT_EQ(gold(), before);
    const Value won = await(heron, "Battle.ended");
    EXPECT_GT(won["rewards"]["gold"].toInt64(), 0);
    EXPECT_EQ(gold(), before + won["rewards"]["gold"].toInt64());
    EXPECT_EQ(stint.hear("Battle.ended")["id"], heron.id);
    EXPECT_EQ(play("PvPService.getCharacterStats")["data"]["won"], 1);
}

TEST_F(SavedPvP, AnItemThatCannotBeTakenIsNotUsed)
{
    Contestant &heron = enter("Heron"), &stint = enter("Stint");
    heron.choose = [&] { heron.act("Battle.action.scroll", Value::record({{"scroll_id", "item_02"}})); };
    stint.choose = [&] { stint.act("Battle.action.dodge"); };
    {
        const FullDisk disk;
        startBattle(heron, stint);
        EXPECT_TRUE(await(heron, "Battle.action.scroll")["error"].isText());
    }
    heron.choose(); // it is still its turn
    EXPECT_EQ(heron.hear("Battle.action.scroll")["scrolls"], 4);
}

// As a backup may hold it, for longer than the server waits.
TEST_F(SavedPvP, WhoLeavesIsLetGoThoughTheSavedGameIsLocked)
{
    Contestant &heron = enter("Heron"), &stint = enter("Stint");
    alter([&](QSqlDatabase& database) {
        QSqlQuery sql(database);
        ASSERT_TRUE(sql.exec("BEGIN IMMEDIATE"));
        heron.say("Battle.stopMatchMaking"); // which its game shows as done
        EXPECT_NE(heron.hear("Notification.disconnect"), never);
        stint.leave();
        handleEventsUntil([] { return false; }, 8000);
        ASSERT_TRUE(sql.exec("ROLLBACK"));
    });
    heron.comeBack();
    heron.say("Conversation.lobby.sendMessage", "Is anybody there?");
    EXPECT_NE(heron.hear("Conversation.lobby.newMessage"), never);
    stint.comeBack();
    EXPECT_EQ(stint.hear("Conversation.lobby.messageHistory").size(), 1);
}

// ---- What the game server remembers.

TEST_F(PvP, ABattleBringsTheLevelsThatItsExperienceReaches)
{
    Contestant &heron = enter("Heron"), &stint = enter("Stint");
    server.setCharacter(Value::record({{"xp", 10'000'000}}));
    const int before = server.character()["level"].toInt();
    startBattle(heron, stint);
    stint.act("Battle.action.run");
    const Value won = heron.hear("Battle.ended"), after = server.character();
    EXPECT_GT(after["level"].toInt(), before);
    EXPECT_EQ((Value{won["level_up"], won["level"], won["xp"]}), (Value{true, after["level"], after["xp"]}));
    EXPECT_EQ(play("PvPService.getCharacterStats")["data"]["character"]["level"], after["level"]) << "for the card";
}

TEST_F(PvP, TheSameTwoAreNotPaidAllDayAndHearOfItBeforeAndAfter)
{
    Contestant &heron = enter("Heron"), &stint = enter("Stint");
    const auto meet = [&] {
        Contestant::match(heron, stint, "ranked");
        return heron.hear("Room.created")["room_id"];
    };
    for (int battle = 1; battle <= 5; ++battle) {
        heron.say("Battle.start", meet());
        EXPECT_NE(stint.hear("Battle.started"), never);
        stint.act("Battle.action.run");
        const Value won = heron.hear("Battle.ended"), lost = stint.hear("Battle.ended");
        EXPECT_EQ((Value{won["rewards"]["points"], won["note"]}), (Value{12, ""})) << battle;
        EXPECT_GT(won["trophy"].toInt(), 0);
        EXPECT_EQ((Value{lost["rewards"]["points"], lost["note"]}),
                  (Value{0, "Who leaves before the end gets nothing."}));
    }
    const QString ofStint = "You have fought Stint 5 times today. Until tomorrow, more brings you nothing.";
    const Value room = meet();
    EXPECT_EQ(heron.hear("Conversation.room.newMessage")["message"], ofStint);
    EXPECT_TRUE(stint.hear("Conversation.room.newMessage")["message"].toString().contains("fought Heron"));
    heron.say("Battle.start", room);
    EXPECT_NE(stint.hear("Battle.started"), never);
    stint.act("Battle.action.run");
    const Value won = heron.hear("Battle.ended");
    EXPECT_EQ((Value{won["trophy"], won["rewards"]["points"], won["note"]}), (Value{0, 0, ofStint}));

    server.setTime(server.time().addDays(1));
    meet();
    EXPECT_EQ(heron.hear("Conversation.room.newMessage", 100), never);
}

TEST_F(PvP, WhoNeverActsWinsNothingAndTwoSleepersHaveNotFought)
{
    Contestant &heron = enter("Heron"), &stint = enter("Stint");
    server.setCharacter(Value::record({{"pvp", Value::record({{"trophy", 50}, {"season", 3}})}}), stint.id);
    const auto standing = [this](const Contestant& who) {
        const Value data = call("PvPService.getCharacterStats", {who.id, sessionKey})["data"];
        return Value{data["played"], data["trophy"], data["season_battles"]};
    };
    const auto fight = [&] {
        Contestant::match(heron, stint, "ranked");
        heron.say("Battle.start", heron.hear("Room.created")["room_id"]);
    };
    heron.choose = stint.choose = [] {};
    fight();
    EXPECT_TRUE(await(heron, "Battle.gone")["message"].isText());
    EXPECT_NE(stint.hear("Battle.gone"), never);
    EXPECT_EQ(standing(heron), (Value{0, 0, 0}));
    EXPECT_EQ(standing(stint), (Value{0, 50, 0}));

    bool hasSlept = false;
    heron.choose = [&] { hasSlept = true; };
    stint.choose = [&] { stint.act(hasSlept ? "Battle.action.run" : "Battle.action.dodge"); };
    fight();
    const Value won = await(heron, "Battle.ended");
    EXPECT_EQ(won["id"], heron.id);
    EXPECT_EQ((Value{won["trophy"], won["rewards"]}),
              (Value{0, Value::record({{"gold", 0}, {"xp", 0}, {"points", 0}})}));
    EXPECT_EQ(won["note"], "You never lifted a hand, so this brings you nothing.");
    EXPECT_EQ(standing(heron), (Value{0, 0, 0}));
    EXPECT_EQ(standing(stint), (Value{1, 38, 1}));
}

TEST_F(PvP, ASeasonPaysWhoHasFoughtEnoughOnce)
{
    const auto standing = [this] { return play("PvPService.getCharacterStats")["data"]; };
    EXPECT_EQ(standing()["show_news"], true);
    EXPECT_EQ(standing()["show_news"], false) << "it was shown";
    play("DailyReward.claimAttendanceReward", {1}); // or it comes by post, too
    const auto letters = [this] { return play("MailService.getMails")["mails"].size(); };
    const int before = letters();
    server.setCharacter(
        Value::record({{"pvp", Value::record({{"trophy", 450}, {"season", 3}, {"season_battles", 10}})}}));
    EXPECT_EQ(standing()["league_name"], "Jounin");
    server.setTime(server.time().addMonths(1));
    EXPECT_EQ(standing()["season_battles"], 0);
    EXPECT_EQ(standing()["trophy"], 450);
    EXPECT_EQ(letters(), before + 1);
}

TEST_F(PvP, ABugReportIsKeptOnceAndSoManyADay)
{
    const auto report = [this](const QString& title) {
        return play("PvPService.reportBug", {title, "The heron looks at me."})["status"].toInt();
    };
    EXPECT_EQ(report(""), 2);
    EXPECT_EQ(report(QString(101, 'a')), 2);
    for (int tap = 0; tap < 20; ++tap)
        EXPECT_EQ(report("Heron"), 1);
    for (int number = 1; number < 10; ++number)
        EXPECT_EQ(report(QString::number(number)), 1);
    EXPECT_EQ(report("One more"), 2);
}

} // namespace
