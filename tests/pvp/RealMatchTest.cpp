// Live battles against the server's own judge.
#include "StagedBattle.h"

#include "platform/time/Clock.h"

namespace {

class RealMatch : public GameTest {
protected:
    void enterLobby(const QString& name)
    {
        enterVillageAs(name);
        Character.pvp_socket = server.url().replace("http", "ws") + "/pvp";
        PvPSocket.connect();
        settle();
        foyer = showScreen<Foyer>(main().loader, main());
        PvPSocket.on("Client.characterInfo", scope, [this](const Value& info) {
            foyer->character = std::make_shared<pvp::CharacterManager>(info["character"]);
        });
        PvPSocket.on("Room.created", scope,
                     [](const Value& room) { PvPSocket.emit("Battle.start", room["room_id"].toString()); });
        PvPSocket.on("Battle.started", scope,
                     [this](const Value& record) { pvp::PvPBattleManager.initiateBattle(*foyer, record); });
    }

    // The server's clock goes with the game's.
    bool until(const std::function<bool()>& holds)
    {
        constexpr int step = 200, patience = 120'000;
        for (int waited = 0; !holds(); waited += step) {
            if (waited >= patience)
                return false;
            wait(step);
            server.setTime(server.time().addMSecs(step));
        }
        return true;
    }

    // How long the server has waited at most after each kind of event, in milliseconds. It goes on by itself when a
    // client stays silent, but much later than one needs.
    void timeTheServer()
    {
        for (const char* event : {"startAttackBar", "updateInfo", "action.ambush", "action.skip", "action.weapon",
                                  "action.skill", "action.charge", "action.dodge", "ended"})
            PvPSocket.on(QString("Battle.") + event, scope, [this, event](const Value&) {
                const qint64 now = Clock::instance().now();
                longestWaits[lastEvent] = std::max(longestWaits[lastEvent], now - std::exchange(lastEventAt, now));
                lastEvent = event;
            });
    }

    std::shared_ptr<Foyer> foyer;
    QString lastEvent;
    qint64 lastEventAt = 0;
    std::map<QString, qint64> longestWaits;
    Scope scope;
};

TEST_F(RealMatch, IsPlayedToItsEndWithoutKeepingTheServerWaiting)
{
    enterLobby("Bittern");
    PvPSocket.emit("Battle.startMatchMaking", Value::record({{"mode", "casual"}}));
    ASSERT_TRUE(until([] { return pvp::PvPBattleManager.getBattle(); }));
    timeTheServer();
    const auto isOver = [this] { return bool(screen("Popups.PvPBattleResult")); };
    for (int turn = 0; until([&] { return isOver() || shown("actionBar"); }) && !isOver(); ++turn) {
        const QString slot = "actionBar.skill_" + QString::number(turn % 8);
        click(shown(slot + ".wash") ? "actionBar.btnAttack" : slot);
        if (shown("actionBar"))
            click("actionBar.btnDodge");
    }
    ASSERT_TRUE(isOver());
    EXPECT_LT(longestWaits["startAttackBar"], 3000);
    for (const char* action : {"action.weapon", "action.charge", "action.dodge"})
        EXPECT_LT(longestWaits[action], 5000) << action;
    EXPECT_LT(longestWaits["action.skill"], 10'000);
}

} // namespace
