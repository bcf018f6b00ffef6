/*
 * Runs the map of the war: it polls the castles, draws their owners and the notice, and opens the
 * window that fits a tapped castle. `castles` is replaced whole by a poll and in one place by
 * refreshCastle; either way updateCastleOwner redraws the map and, through initStatusDisplay, has
 * the open window follow. Windows read castle() by way of selectedCastle, so that position has to
 * be set before one is opened.
 */
#include "features/crew/war/CrewBattle.h"

#include "app/kit/GF.h"
#include "features/crew/CrewStamina.h"
#include "features/crew/CrewVillage.h"
#include "features/crew/war/BossCastle.h"
#include "features/crew/war/Defence.h"
#include "features/crew/war/Siege.h"
#include "features/crew/war/Standings.h"

namespace {

// Positions run from 0 to 6, alike in the list of castles, in the game data and in the numbered
// art.
constexpr int castleCount = 7;
constexpr int warPollSeconds = 5, castleRetryDelay = 500;
// Where the notice stands when shown, and where it waits out of the way.
constexpr double notifPosX = 1366, parkedX = 2000;

} // namespace

CrewBattle::CrewBattle(Main& main, const std::shared_ptr<CrewVillage>& village, Clip content)
    : CrewPlace(main, std::move(content), warPollSeconds), village(village)
{
    village->panelMC.hide();
    initButton(panelMC["backBtn"], &CrewBattle::closePanel);
    initButton(clanStatusMc["btn_buystamina"], &CrewBattle::openStamina);
    initButton(panelMC["rewardListHomeBtn"], [this, &main] { showScreen<SeasonRewardList>(views, main); });
    initButton(panelMC["lastseasonrewardBtn"], &CrewBattle::askForLastSeason);
    for (int position = 0; position < castleCount; ++position) {
        initButton(panelMC.numbered("clan_btn_", position), &CrewBattle::checkBattlePopup, {}, position);
        // The name would otherwise take taps meant for the castle beneath it.
        panelMC.numbered("name_", position).setPointerEnabled(false);
    }
    panelMC["creatures"].setPointerEnabled(false);
    onClick(panelMC["popupNotification"], &CrewBattle::slideNotification, parkedX);
    wireAttackAnimation();

    reloadWith(&CrewBattle::refreshWar);
    // The empty text parks the notice, and with the list still empty updateCastleOwner takes the
    // names from the game data. The map is thus filled before the first reply.
    updateNotification({});
    updateCastleOwner();
    updateTimeleft();
    initStatusDisplay();
    initPlayerHead();
    getMiniGameData();
    Crew.addUI("battle", clip);
}

void CrewBattle::initStatusDisplay()
{
    CrewPlace::initStatusDisplay();
    panelMC["status"].gotoAndStop(role());
    panelMC["creatures"].setVisible(Crew.getPhase() == 1);
    // A closed window may still be held somewhere, so a successful lock doesn't prove that it is
    // open.
    if (const auto view = castleView.lock(); view && !view->isClosed())
        view->follow();
}

bool CrewBattle::isOurs(const Value& castle)
{
    // Without a record there is no owner to compare, and two absent ids could pass for equal.
    return castle.isRecord() && castle["owner_id"].toInt() == CrewState.crew_data["id"].toInt();
}

void CrewBattle::updateTimeleft()
{
    if (!tickClock())
        return;
    askForStamina("Unable to get stamina");
    askForCastles();
}

// A service that is asked too often is asked again once in the screen's life; otherwise the next poll will do.
void CrewBattle::askForCastles()
{
    const auto retryOnce = [this](const Value& refusal) {
        // The order matters: the exchange runs on a 429 alone, so a refusal for another reason
        // doesn't use up the single retry.
        if (refusal["code"].toInt() == 429 && !std::exchange(hasRetried, true))
            retry = after(castleRetryDelay, &CrewBattle::askForCastles);
    };
    ask(Crew.getCastles(), &CrewBattle::onInitCastle).unseen().ifRefused(retryOnce);
}

void CrewBattle::onInitCastle(const Value& reply)
{
    // A reply without a list leaves the last known castles standing.
    if (!reply["castles"].isList())
        return;
    // The list is here, so a retry still waiting would ask for nothing new.
    retry.stop();
    castles = reply["castles"];
    updateNotification(reply["a"].toString());
    updateCastleOwner();
}

void CrewBattle::refreshCastle()
{
    // The position is copied when asking. If castle 2 is asked for and the player taps 5 before
    // the reply, the record still goes to place 2.
    const auto replace = [this, position = selectedCastle](const Value& reply) {
        if (reply["castles"].isEmpty())
            return;
        castles.setAt(position, reply["castles"][0]);
        updateCastleOwner();
    };
    ask(Crew.getCastles(castle()["id"].toInt()), replace).withoutOverlay().otherwise([] {});
}

void CrewBattle::refreshWar()
{
    ask(Crew.getStamina(), &CrewBattle::onGetStamina);
    refreshCastle();
}

void CrewBattle::updateCastleOwner()
{
    for (int position = 0; position < castleCount; ++position) {
        const Value record = castles[position];
        panelMC.numbered("name_", position)
            .setText(record["name"].orElse(crew::gameData()["castle"][position]).toString());
        if (const QString owner = record["owner_name"].toString(); !owner.isEmpty())
            panelMC.numbered("clan_btn_", position)["txt"].setText(owner);
        panelMC.numbered("clan_btn_", position)["ours"].setVisible(isOurs(record));
    }
    initStatusDisplay();
}

void CrewBattle::updateNotification(const QString& text)
{
    const Clip notice = panelMC["popupNotification"];
    if (text.isEmpty()) {
        // A slide still running would pull the notice out of its parking place again.
        sliding.stop();
        return notice.setX(parkedX);
    }
    notice["txt"].setHtml(text);
    // A notice already in place just gets the new text. One that was tapped away slides back in
    // with the next poll that brings a text.
    if (notice.x() != notifPosX)
        slideNotification(notifPosX);
}

void CrewBattle::slideNotification(double x)
{
    sliding.stop();
    sliding = scope.tween(panelMC["popupNotification"], {.x = x}, 1200, Ease::BackOut);
}

void CrewBattle::checkBattlePopup(int position)
{
    // Set before the branches, since castle() and the windows' constructors depend on it.
    selectedCastle = position;
    // Phase 1 is tested first because its window opens even for a castle without a record. In the
    // other phases the owner decides between attack and defence.
    if (Crew.getPhase() == 1)
        castleView = showScreen<BossCastle>(views, main, *this);
    else if (!castle().isRecord())
        main.showMessage("Nothing is known of this castle yet.");
    else if (isOurs(castle()))
        askForDefenders(true);
    else
        castleView = showScreen<Siege>(views, main, *this);
}

// True comes from a tap on the map, and its reply opens the view in any case. False comes from the
// view's own refresh or from closing the recovery popup; its reply counts only while the window
// that was open at the time of asking still is.
void CrewBattle::askForDefenders(bool withOverlay)
{
    const auto onRefusal = [this](const Value& refusal) {
        tellWarRefusal(main, refusal);
        refreshCastle();
    };
    // A refresh doesn't open the view again if it has been closed meanwhile.
    const auto show = [this, withOverlay, asker = castleView](const Value& reply) {
        if (const auto view = asker.lock(); withOverlay || (view && !view->isClosed()))
            onDefenders(reply);
    };
    PendingCall asking = ask(Crew.getDefenders(castle()["id"]), show);
    asking.orNotice("Unable to get castle defenders").ifRefused(onRefusal);
    if (!withOverlay)
        asking.withoutOverlay();
}

void CrewBattle::onDefenders(const Value& reply)
{
    // The old window goes before the owner is checked, so that it doesn't stay open on a castle
    // lost while the reply was on its way.
    if (const auto view = castleView.lock())
        view->destroy();
    if (!isOurs(castle()))
        return main.showMessage("This castle has been taken over");
    castleView = showScreen<Defence>(views, main, *this, reply["defenders"]);
    // Asked for once castleView points to the new window, which then gets the fresh record through
    // follow.
    refreshCastle();
}

void CrewBattle::openStamina()
{
    showScreen<CrewStamina>(views, main, CrewStamina::InWar);
}

void CrewBattle::askForLastSeason()
{
    const auto show = [this](const Value& season) {
        // Without an overlay the player can open another window while waiting; the reply is then
        // dropped instead of covering it.
        if (views.childCount() == 0)
            showScreen<LastSeason>(views, main, season);
    };
    ask(Crew.getLastSeasonRewards(), show)
        .withoutOverlay()
        .refusedAs("Server Error: ")
        .orMessage("Unable to get the last season");
}

void CrewBattle::closePanel()
{
    // The village was hidden by the constructor, so it has to be shown again here, unless it has
    // been closed in the meantime.
    if (const auto harbour = village.lock(); harbour && !harbour->isClosed()) {
        harbour->showAgain();
        harbour->updateTimeleft();
    }
    destroy();
}

void CrewBattle::onDestroy()
{
    CrewPlace::onDestroy();
    GF::removeAllChild(views);
}
