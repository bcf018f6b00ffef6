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

    void findMatch()
    {
        PvPSocket.emit("Battle.startMatchMaking", Value::record({{"mode", "casual"}}));
        ASSERT_TRUE(until([] { return pvp::PvPBattleManager.getBattle(); }));
    }
    void listen(const std::function<void(const QString& event)>& listener)
    {
        for (const QString event : {"startAttackBar", "updateInfo", "action.ambush", "action.skip", "action.weapon",
                                    "action.skill", "action.charge", "action.dodge", "ended"})
            PvPSocket.on("Battle." + event, scope, [=](const Value&) { listener(event); });
    }

    bool isOver() { return bool(screen("Popups.PvPBattleResult")); }
    // A skill if one is ready.
    void act()
    {
        const QString slot = "actionBar.skill_" + QString::number(turn++ % 8);
        click(shown(slot + ".wash") ? "actionBar.btnAttack" : slot);
        if (shown("actionBar"))
            click("actionBar.btnDodge");
    }

    std::shared_ptr<Foyer> foyer;
    int turn = 0;
    Scope scope;
};

// The server goes on by itself when a client stays silent, but much later than one needs.
TEST_F(RealMatch, IsPlayedToItsEndWithoutKeepingTheServerWaiting)
{
    enterLobby("Bittern");
    findMatch();
    std::map<QString, qint64> longestWaits; // after each kind of event
    listen([&, last = QString(), since = qint64(0)](const QString& event) mutable {
        const qint64 now = Clock::instance().now();
        longestWaits[last] = std::max(longestWaits[last], now - std::exchange(since, now));
        last = event;
    });
    while (until([&] { return isOver() || shown("actionBar"); }) && !isOver())
        act();
    ASSERT_TRUE(isOver());
    EXPECT_LT(longestWaits["startAttackBar"], 3000);
    for (const char* action : {"action.weapon", "action.charge", "action.dodge"})
        EXPECT_LT(longestWaits[action], 5000) << action;
    EXPECT_LT(longestWaits["action.skill"], 10'000);
}

TEST_F(RealMatch, EndsOnceThoughTheConnectionIsCutAtEveryStep)
{
    enterLobby("Bittern");
    findMatch();
    QStringList steps;
    size_t cuts = 0;
    listen([&](const QString& event) {
        if (!steps.contains(event))
            steps << event;
    });
    const auto isDue = [&] { return cuts < size_t(steps.size()); };
    while (until([&] { return isOver() || isDue() || shown("actionBar"); }) && !isOver()) {
        if (isDue()) {
            ++cuts;
            server.breakSockets();
            until([] { return PvPSocket.connected(); });
        } else {
            act();
        }
    }
    ASSERT_TRUE(isOver());
    EXPECT_GE(cuts, 4);
    click(screen("Popups.PvPBattleResult")[shown("victoryMC") ? "victoryMC.btn_close" : "defeatMC.btn_close"]);
    until([] { return !pvp::PvPBattleManager.getBattle(); });
    wait(5000);
    EXPECT_FALSE(isOver() || screen("PvPBattle"));
    EXPECT_EQ(foyer->returns, 1);
}

TEST_F(RealMatch, AnItemIsPaidForOnce)
{
    enterLobby("Bittern");
    findMatch();
    const QString before = Character.character_consumables;
    ASSERT_TRUE(until([&] { return shown("actionBar"); }));
    click("btn_UI_Gear");
    click("item_1.btn_use"); // the first one is a way out of other battles
    ASSERT_TRUE(until([&] { return Character.character_consumables != before; }));
    settle();
    const QString after = Character.character_consumables;
    main().catchUp().ask();
    settle();
    EXPECT_EQ(Character.character_consumables, after);
}

} // namespace
