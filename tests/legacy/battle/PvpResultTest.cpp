/*
 * Follows the panel shown after a network battle, from the verdict through the offer of a rematch
 * to the way out. finish() starts a battle, sets its kind and shows the panel for a win or a loss.
 * Then the tests press buttons or report what the opponent did, and read the result from
 * offered(), message() and the log of heard(). That log is emptied as it is read, so its order of
 * calls matters. The flags of the battle and of PvpState have to be set before finish(), since the
 * panel reads them as it opens.
 */
#include "legacy/client/battle/PvpResult.h"
#include "legacy/support/BattleTest.h"

namespace {

using namespace legacy;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

struct LegacyPvpResult : BattleTest {
    LegacyPvpResult()
    {
        the<Outside>().partyServer = std::make_shared<Server>(*this);
        // The panel picks its message by position: 0 for an agreement, 1 for a request, 3 for an
        // opponent who left and 4 for time that ran out.
        language->entries[1840] = Value{"you agreed", "they ask", "", "they left", "too late"};
        furnishResults();
    }

    static void addText(const Clip& clip, const QString& name)
    {
        clip.add(Clip::textField({.box = {0, 0, 300, 30}})).setName(name);
    }
    void finish(const char* kind, bool won = true)
    {
        begin(Battle::TYPE_NETWORK, {fighter(FighterType::TYPE_PVPCHARACTER)});
        document.gotoAndStop(Timeline::BATTLE);
        the<PvpState>().PvpPlayerPost = kind;
        // Marks the offer as standing. Without it a cancelled rematch changes nothing, as a test
        // below shows.
        battle.bWaitingToStartRematch = true;
        // Drops what starting the battle has logged, so that the checks see the panel's own
        // doings.
        heard();
        if (won)
            result.onShowPvPBattleWin();
        else
            result.onShowPvPBattleLose();
    }
    // The buttons that can be pressed.
    std::string offered() const
    {
        QStringList names;
        for (const char* name : {"okBtn", "noBtn", "backBtn"})
            if (const Clip button = screen->clip[name]; button.isVisible() && hasListener(button, Event::Click))
                names << name;
        return names.join(' ').toStdString();
    }
    std::string message() const { return screen->clip["lbl_rematch_title"].text().toStdString(); }

    PvpResult& result = the<PvpResult>();
};

TEST_F(LegacyPvpResult, EachKindOfBattleHasItsPanel)
{
    const struct {
        const char *kind, *won, *lost;
    } cases[] = {
        {"quick", "gotoPvPWinQuick", "gotoPvPLoseQuick"},
        {"tournament", "gotoPvPWinTournament", "gotoPvPLoseTournament"},
        {"PVE", "gotoPveWin", "gotoPvPLose"},
        {"private", "gotoPvPWin", "gotoPvPLose"},
    };
    // An ordinary enemy is enough here, as these calls only log where the display would go.
    begin(Battle::TYPE_NETWORK, {enemy()});
    heard();
    for (const auto& [kind, won, lost] : cases) {
        the<PvpState>().PvpPlayerPost = kind;
        result.showPvPBattleWin();
        EXPECT_EQ(battle.battleResult, 1u);
        result.showPvPBattleLose();
        EXPECT_EQ(battle.battleResult, 2u);
        EXPECT_THAT(heard(), ElementsAre(won, lost));
    }
    // In a local battle the verdict goes nowhere.
    battle.type = Battle::TYPE_LOCAL;
    result.showPvPBattleWin();
    EXPECT_THAT(heard(), IsEmpty());
}

TEST_F(LegacyPvpResult, GainsAreShownAndRemembered)
{
    // The record has no "play" yet, so it counts from nothing to 1. A win makes 4 into 5, and the
    // 12 points make 100 into 112. The currency is entered as 0 but its clip stays hidden, because
    // its display flag isn't set.
    hero->pvpRecord = Value::record({{"win", 4}, {"pvp_point", 100}});
    battle.pvpPointGainDisplay = true;
    battle.myPointGain = 12;
    finish("private");
    EXPECT_EQ(hero->pvpRecord, Value::record({{"play", 1}, {"win", 5}, {"pvp_point", 112}, {"pvp_currency", 0}}));
    EXPECT_EQ(screen->clip["mc_pvp_point.txt_value"].text(), "12");
    EXPECT_TRUE(screen->clip["mc_pvp_point"].isVisible());
    EXPECT_FALSE(screen->clip["mc_pvp_currency"].isVisible());
    EXPECT_EQ(screen->clip["lbl_battle_result"].text(), "text 183");
    EXPECT_EQ(offered(), "backBtn");
}

TEST_F(LegacyPvpResult, StrangersMayAgreeToFightAgain)
{
    finish("quick");
    EXPECT_THAT(heard(), ElementsAre("countdown 31"));
    EXPECT_EQ(offered(), "okBtn noBtn");
    EXPECT_EQ(message(), "");
    result.showRematch(5);
    EXPECT_EQ(message(), "they ask");
    // The second press must do nothing: one agreement sends one request to the server.
    press("okBtn");
    press("okBtn");
    EXPECT_THAT(heard(), ElementsAre("reset", "server rematch"));
    EXPECT_EQ(message(), "you agreed");
    EXPECT_EQ(offered(), "");
    // Refreshing the panel doesn't bring the buttons back once the player has agreed.
    result.updatePvpRematchPanel();
    EXPECT_EQ(offered(), "");

    result.pvpWinLossPanelTimedOut();
    // The timeout shows once the panel is refreshed, while an opponent who leaves replaces the
    // message at once.
    result.updatePvpRematchPanel();
    EXPECT_EQ(message(), "too late");
    EXPECT_EQ(offered(), "backBtn");
    result.onPlayerLeaveQuickMatch();
    EXPECT_EQ(message(), "they left");
    // Again two presses leave the room once. The battle is then taken down and the document is
    // back at its panel.
    press("backBtn");
    press("backBtn");
    EXPECT_THAT(heard(), ElementsAre("server leaveRoom"));
    EXPECT_FALSE(battle.battleMc);
    EXPECT_EQ(document.currentLabel(), "panel");
}

TEST_F(LegacyPvpResult, ALeaverEndsTheOfferOnlyWhileItStands)
{
    finish("quick");
    // Nothing is being waited for, so the cancellation leaves the buttons and the status alone.
    battle.bWaitingToStartRematch = false;
    result.cancelReadyResponse();
    EXPECT_EQ(offered(), "okBtn noBtn");
    EXPECT_EQ(result.getPvpWinLossPanelStatus(), "unstated");

    // The opponent was gone before the panel opened, so there is no offer at all, only the way
    // back.
    the<PvpState>().PvphavePlayerDisconnect = true;
    finish("quick");
    EXPECT_EQ(offered(), "backBtn");
    EXPECT_EQ(message(), "they left");
}

TEST_F(LegacyPvpResult, WhoGainedNothingIsTheOneWhoLeft)
{
    battle.pvpCurrencyGainDisplay = battle.pvpshowMyDisconnectText = true;
    finish("quick", false);
    // Kept across both battles, as the same clip serves both panels.
    const Clip label = screen->clip["lbl_disconnect"];
    EXPECT_TRUE(label.isVisible());
    EXPECT_EQ(label.text(), "Disconnect");
    // A request that comes now doesn't replace the message about the lost connection.
    result.showRematch(5);
    EXPECT_EQ(message(), "title disconnect");
    // Nobody sets the flags again, so this second loss shows that the first panel has used them
    // up.
    finish("quick", false);
    EXPECT_FALSE(label.isVisible());
}

TEST_F(LegacyPvpResult, ALostConnectionLeavesTheWayOut)
{
    finish("quick");
    heard();
    result.showDisconnect();
    EXPECT_EQ(offered(), "backBtn");
    EXPECT_THAT(heard(), ElementsAre("showInfo text 214"));
}

TEST_F(LegacyPvpResult, TheComputersSpoilsAreTakenAlong)
{
    // The panel finds its parts by name, so they have to be there before the result is shown.
    const Clip panel = screen->clip.add(Clip::container("skin_0_reward"));
    for (const char* name : {"lbl_ninjaemblem_title", "MissionTxt", "nameTxt"})
        addText(panel, name);
    for (const char* name : {"goldTxt", "xpTxt", "scoreTxt"})
        addText(panel.add(Clip::container(name)), "txt");
    for (int slot = 0; slot < 10; ++slot)
        panel.add(Clip::container("rewardIcon_" + QString::number(slot)));
    panel.add(Clip::of(documents::button())).setName("shareBtn");

    begin(Battle::TYPE_NETWORK, {enemy()});
    document.gotoAndStop(Timeline::BATTLE);
    the<PvpState>().PvpPlayerPost = "PVE";
    // Each entry is a kind with its number or id behind it. "xp40" and "gold50" are added to the
    // hero's own, and "item4" fills the first icon. "xpgold7" begins like experience, but "gold7"
    // is no number and adds nothing.
    battle.myPvEReward = Value{"xp40", "gold50", "item4", "xpgold7"};
    battle.myPvEScore = 900;
    const unsigned gold = hero->getGold();
    const int xp = hero->xp();
    result.onShowPvEBattleWin();
    EXPECT_EQ(hero->getGold(), gold + 50);
    EXPECT_EQ(hero->xp(), xp + 40); // the last one is no number
    EXPECT_EQ(panel["xpTxt.txt"].text(), "50");
    EXPECT_EQ(panel["scoreTxt.txt"].text(), "900");
    // One item fills one slot, and the other icon checked is hidden.
    EXPECT_TRUE(panel["rewardIcon_0"].isVisible());
    EXPECT_FALSE(panel["rewardIcon_1"].isVisible());
    heard();
    // The click goes to the mask inside the button. Sharing ends the visit to the room like going
    // back does.
    Stage::dispatch({.type = Event::Click, .target = panel["shareBtn.clickMask"]});
    EXPECT_THAT(heard(), ElementsAre("server leaveRoom"));
    EXPECT_EQ(document.currentLabel(), "panel");
}

} // namespace
