// Live battles against the server's own judge.
#include "StagedBattle.h"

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
    bool until(const std::function<bool()>& holds, int patience = 120'000)
    {
        constexpr int step = 100;
        for (int waited = 0; !holds(); waited += step) {
            if (waited >= patience)
                return false;
            wait(step);
            server.setTime(server.time().addMSecs(step));
        }
        return true;
    }

    bool isOver() { return bool(screen("Popups.PvPBattleResult")); }

    std::shared_ptr<Foyer> foyer;
    Scope scope;
};

TEST_F(RealMatch, IsPlayedToItsEndAgainstAVillager)
{
    enterLobby("Bittern");
    PvPSocket.emit("Battle.startMatchMaking", Value::record({{"mode", "casual"}}));
    ASSERT_TRUE(until([] { return pvp::PvPBattleManager.getBattle(); }));
    int turn = 0;
    while (until([&] { return isOver() || shown("actionBar"); }) && !isOver()) {
        std::cout << server.time().toString("mm:ss").toStdString() << ' ' << text("char_hpcp.txt_hp").toStdString()
                  << '\n';
        const QString slot = QString("actionBar.skill_%1").arg(turn++ % 8);
        if (shown(slot + ".wash"))
            click("actionBar.btnAttack");
        else
            click(slot);
        if (turn < 6)
            for (int i = 0; i < 14; ++i) {
                until([] { return false; }, 300);
                picture().save(QString("/tmp/t/real%1-%2.png").arg(turn).arg(i));
            }
    }
    EXPECT_TRUE(isOver());
    picture().save("/tmp/t/real-end.png");
}

} // namespace
