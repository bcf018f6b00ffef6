/*
 * Ends a network battle: picks the result screen, adds the gains to the player's record and runs
 * the choice of fighting again. showResult moves the battle clip to a result, and fillPanel or
 * onShowPvEBattleWin then fills what came up there. Only a quick match goes on to offerRematch.
 * Presses and news of the other players set flags on the shared battle, and both the message and
 * the panel's status are worked out from those flags, so a flag has to be set before the message
 * is written. The ways out meet in leave, which tears the battle down.
 */
#include "legacy/client/battle/PvpResult.h"

#include "legacy/client/battle/TearDown.h"
#include "legacy/client/data/AchievementData.h"
#include "legacy/client/data/PvPData.h"
#include "legacy/client/data/TitleData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/Achievement.h"
#include "legacy/client/utils/Texts.h"
#include "legacy/utils/CreateFilter.h"

namespace legacy {

const QString& PvpResult::kind() const
{
    return the<PvpState>().PvpPlayerPost;
}

void PvpResult::showResult(bool won)
{
    if (!battle.isNetwork() || !battle.battleMc)
        return;
    // 1 stands for won and 2 for lost.
    battle.battleResult = won ? 1 : 2;
    if (won && kind() == "PVE")
        return battle.battleMc->gotoResult("gotoPveWin");
    // A lost tournament gives "gotoPvPLoseTournament". A private room adds no ending, and neither
    // does a defeat by the computer, which ends at plain "gotoPvPLose" because only its victory
    // was handled above.
    const QString place = kind() == "quick" ? "Quick" : kind() == "tournament" ? "Tournament" : "";
    battle.battleMc->gotoResult((won ? "gotoPvPWin" : "gotoPvPLose") + place);
}

// ---- The panel of a battle between players.

static void grow(Value& record, const char* key, int amount)
{
    record.set(key, record[key].toInt() + amount);
}

void PvpResult::fillPanel(bool won)
{
    if (!battle.isNetwork())
        return;
    // Held by reference, so the counts go into the player's own record and not into a copy.
    Value& record = player()->pvpRecord;
    grow(record, PvPData::PLAY, 1);
    grow(record, won ? PvPData::WIN : PvPData::LOSE, 1);
    // Stands ahead of the branch for quick matches, so that they are paid as well. Each call adds
    // the gains again, so the panel should be filled once for a battle.
    updatePvpBattleFinishResult();
    if (won)
        the<Achievement>().updateBattleStat(AchievementData::LIVE_BATTLE_WIN, 1);

    const bool isQuick = kind() == "quick";
    write("lbl_rematch_title", "");
    part("lbl_rematch_title").setVisible(isQuick);
    write("lbl_battle_result", text(won ? 183 : 347));
    if (isQuick)
        return offerRematch(won);
    // Without a rematch there is nothing to choose, and only the way back remains.
    for (const char* name : {"defeatBarTxt", "signalMc", "okBtn", "noBtn"})
        part(name).hide();
    allowBack();
}

void PvpResult::updatePvpBattleFinishResult()
{
    // A panel whose clip has no txt_value is passed over. A gain not yet given leaves its clip
    // hidden, with "TBA" as its text.
    const auto show = [this](const char* clip, bool isGiven, int gain) {
        const Clip amount = battle.battleMc->clip.find(clip);
        if (!amount.find("txt_value"))
            return;
        amount.setVisible(isGiven);
        amount["txt_value"].setText(isGiven ? QString::number(gain) : "TBA");
    };
    show("mc_pvp_currency", battle.pvpCurrencyGainDisplay, battle.myCurrencyGain);
    show("mc_pvp_point", battle.pvpPointGainDisplay, battle.myPointGain);
    Value& record = player()->pvpRecord;
    grow(record, PvPData::PVP_CURRENCY, battle.myCurrencyGain);
    grow(record, PvPData::PVP_POINT, battle.myPointGain);
    battle.isCompletedDailyFirstBonus = true;
}

void PvpResult::offerRematch(bool won)
{
    // The choice is opened first and taken back below if somebody has already gone. The other way
    // round, the buttons would end up lit with nobody left to fight.
    enableButtonsOnRematchRequest();
    battle.battleMc->startRematchCountdown(Battle::REMATCH_TIME_LIMIT);
    if (!won) {
        // Reads the flag and clears it in one step, so the notice belongs to this defeat alone.
        // After a victory the flag is left untouched.
        const bool hasLeft = std::exchange(battle.pvpshowMyDisconnectText, false);
        part("lbl_disconnect").setVisible(hasLeft);
        if (hasLeft)
            write("lbl_disconnect", "Disconnect");
    }
    if (the<PvpState>().PvphavePlayerDisconnect) {
        disableButtonsOnRematchTimerCompleted();
        // Comes before showMessage, which finds its text through this flag.
        pvpWinLossPanelSomeoneLeft();
        showMessage();
    }
}

// ---- The panel of a victory over the computer. Where gold is said to stand, the experience does, and the other way
// round: the art has it so.

void PvpResult::onShowPvEBattleWin()
{
    if (!battle.isNetwork())
        return;
    constexpr int slots = 10;
    const auto winner = player();
    const Clip panel = part("skin_0_reward");
    the<Achievement>().updateBattleStat(AchievementData::LIVE_BATTLE_WIN, 1);
    panel["lbl_ninjaemblem_title"].setText("Defeat Success!");
    panel["MissionTxt"].setText("Reward");
    panel["nameTxt"].setText("Reward");

    QStringList items;
    for (const QString& reward : battle.myPvEReward.toStringList()) {
        // Cuts the unit out and reads the rest as a number: "xp120" gives 120 and "gold50" gives
        // 50.
        const auto amount = [&](const char* unit) { return replaceFirst(reward, unit, "").toInt(); };
        // Experience is tested first, so an entry holding both words counts as experience. What
        // names neither is taken for an item and gets an icon below.
        if (reward.contains("xp")) {
            panel["goldTxt.txt"].setText(amount("xp"));
            winner->showLevelUp(winner->updateXP(amount("xp"), true, true));
        } else if (reward.contains("gold")) {
            panel["xpTxt.txt"].setText(amount("gold"));
            winner->updateGold(amount("gold"));
        } else {
            items << reward;
        }
    }
    panel["scoreTxt.txt"].setText(battle.myPvEScore);
    // With three items, slots 0 to 2 show them and 3 to 9 are hidden. Items after the tenth get no
    // icon.
    for (int slot = 0; slot < slots; ++slot) {
        const Clip icon = panel.numbered("rewardIcon_", slot);
        icon.setVisible(slot < items.size());
        if (slot < items.size())
            the<Popups>().showIconData(icon, items[slot]);
    }
    // The share button serves as the way out here: it is labelled OK and given the handler that
    // calls onBackBtn.
    Main::disableButton(panel["shareBtn"], &back);
    Main::initButton(panel["shareBtn"], &back, "OK");
    the<MapMenu>().updateMenu(false);
}

// ---- What the others do.

void PvpResult::showRematch(unsigned)
{
    // The id of the player is not used: whoever asks, the message is the same.
    pvpWinLossPanelSomeoneWantRematch();
    showMessage();
}

void PvpResult::setRematchPanelOnCancelReadyResponse()
{
    // Somebody leaving matters only while a rematch is awaited. startBattle clears that flag in
    // network battles, so once the next fight runs the news is ignored here.
    if (!battle.bWaitingToStartRematch || !battle.battleMc)
        return;
    disableButtonsOnRematchTimerCompleted();
    pvpWinLossPanelSomeoneLeft();
    showMessage();
}

void PvpResult::showDisconnect()
{
    allowBack();
    for (const char* name : {"rematchMc", "okBtn", "noBtn"})
        part(name).hide();
    showInfo(text(214));
}

// ---- Whether to fight again.

QString PvpResult::getPvpWinLossPanelStatus() const
{
    // Somebody leaving or the time running out outranks the player's own OK. Otherwise one who had
    // agreed would stay "confirmed", with no button to leave by.
    if (battle.bRematchAnyPlayerOpponentLeft || battle.bRematchTimedOut)
        return "allow_go_away";
    return battle.bRematchPressedOk ? "confirmed" : "unstated";
}

QString PvpResult::getPvpWinLossPanelMessage() const
{
    // A gain that was given but is 0 counts as a disconnect. Asking for the message is then more
    // than a question: each call also runs pvpPlayerDisconnect on the player.
    if (battle.pvpCurrencyGainDisplay && battle.myCurrencyGain == 0) {
        player()->pvpPlayerDisconnect();
        return title(TitleData::DISCONNECT);
    }
    // The first flag that holds decides. If the player pressed OK and the opponent then left, the
    // message is 3 and not 0; with no flag set it is -1, and nothing is said.
    const int message = battle.bRematchAnyPlayerOpponentLeft  ? 3
                        : battle.bRematchTimedOut             ? 4
                        : battle.bRematchPressedOk            ? 0
                        : battle.bRematchOnePlayerWantRematch ? 1
                                                              : -1;
    return message < 0 ? "" : text(1840, message);
}

void PvpResult::showMessage() const
{
    if (const Clip title = battle.battleMc ? battle.battleMc->clip.find("lbl_rematch_title") : Clip())
        title.setText(getPvpWinLossPanelMessage());
}

void PvpResult::updatePvpRematchPanel()
{
    // Brings text and buttons in line with the flags, whichever of them has changed.
    showMessage();
    const QString status = getPvpWinLossPanelStatus();
    if (status == "allow_go_away")
        disableButtonsOnRematchTimerCompleted();
    else if (status == "confirmed")
        disableButtonsNoExitOnRematchTimerCompleted();
    else
        enableButtonsOnRematchRequest();
}

void PvpResult::enableButtonsOnRematchRequest()
{
    for (const char* name : {"okBtn", "noBtn"}) {
        part(name).show();
        part(name).setAlpha(1);
    }
    onClick(part("okBtn"), [this] { onOkBtn(); });
    onClick(part("noBtn"), [this] { onNoBtn(); });
    allowBack();
    // allowBack has just shown this button. It is hidden again but keeps its click, since yes and
    // no are the answers for now.
    part("backBtn").hide();
    part("signalMc").gotoAndPlay(Timeline::SHOW);
    part("signalMc").show();
}

void PvpResult::disableButtonsOnRematchTimerCompleted()
{
    dimChoice();
    allowBack();
    part("lbl_rematch_title").show();
}

// For a player who has agreed and waits: the way back loses its click and is hidden, until
// disableButtonsOnRematchTimerCompleted gives it back.
void PvpResult::disableButtonsNoExitOnRematchTimerCompleted()
{
    dimChoice();
    clicks.off(part("backBtn"));
    part("backBtn").hide();
    part("lbl_rematch_title").show();
}

void PvpResult::dimChoice()
{
    for (const char* name : {"okBtn", "noBtn"}) {
        const Clip button = part(name);
        clicks.off(button);
        button.setAlpha(0.5);
        button.setFilters({CreateFilter::getSaturationFilter(0.5)});
        button.setPointerEnabled(false);
    }
}

void PvpResult::allowBack()
{
    part("backBtn").show();
    onClick(part("backBtn"), [this] { onBackBtn(); });
}

// ---- Its buttons

void PvpResult::onOkBtn()
{
    // The buttons go dead before anything is sent, so a second press cannot ask twice. The flag
    // then has to precede the message, which turns to number 0 through it.
    dimChoice();
    pvpWinLossPanelPressedOk();
    showMessage();
    battle.tellClient("reset");
    the<Outside>().partyServer->call("rematch");
}

void PvpResult::leave(const QStringList& withRoom)
{
    clicks.clear();
    // The caller lists the kinds of battle whose room is given up. "No" leaves out "PVE", which
    // the back button includes; a kind in neither list sends no leaveRoom.
    if (withRoom.contains(kind()))
        the<Outside>().partyServer->call("leaveRoom");
    // The battle is torn down before the launcher is told. This path serves defeats too, in spite
    // of the name battleWin.
    the<TearDown>().battleFinish();
    the<BattleLaunch>().battleWin();
}

} // namespace legacy
