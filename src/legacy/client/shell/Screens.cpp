/*
 * Puts panels, popups, overlays and cinematics into named holders on the main clip, and carries
 * out what the village's buildings start. Ordinary panels are left to the panel manager, which is
 * told their name; elements created from loaded movies go through showOver, which empties the
 * holder first. Popup movies are loaded on first use and then kept in the item registry. What
 * needs another frame of the timeline is parked or handed over until that frame comes. The exam
 * and the friend visit check the game's state before they go ahead.
 */
#include "legacy/client/shell/Screens.h"

#include "legacy/client/battle/Battle.h"
#include "legacy/client/data/AchievementData.h"
#include "legacy/client/data/Data.h"
#include "legacy/client/items/ItemRegistry.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Panel.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/TimedPopups.h"
#include "legacy/client/shell/Umbravel.h"
#include "legacy/client/social/Achievement.h"
#include "legacy/client/social/FeatureControl.h"
#include "legacy/client/social/TrackingSystem.h"
#include "legacy/data/Timeline.h"
#include "legacy/utils/NumberUtil.h"
#include "legacy/utils/Out.h"

namespace legacy {

Clip Screens::holder(const char* name) const
{
    // Looked up at each call and not cached, since the main clip can be released after a fatal
    // error.
    return the<Shell>().getMainMc().find(name);
}

// ---- The village

void Screens::initMapButtons()
{
    codeOf<VillageMovie>(the<Umbravel>().mapMc)->initBuildings();
}

void Screens::onClickShop()
{
    the<Panel>().show("shop_new");
}

void Screens::onClickMission()
{
    the<Panel>().show("mission_2");
}

void Screens::gotoSendGift()
{
    loadPopupPanel("popup_sendGift", "umbravel.linkage.popup_sendGift");
}

void Screens::showJouninExam()
{
    the<Panel>().show("jounin_exam");
}

void Screens::showDiduvAssociation(const QString& frame)
{
    the<Panel>().show("diduv_association", frame);
}

void Screens::highlightMap(int frame)
{
    // Does nothing as long as no village map has been placed.
    if (const auto& village = the<Umbravel>().mapMc)
        village->clip["highlightMc"].gotoAndStop(frame);
}

void Screens::onClickRandomBattle()
{
    const auto player = the<Party>().getMainChar();
    if (!player)
        return;
    the<TrackingSystem>().trackStartAction(TrackingSystem::SA_PRACTICE_BATTLE);
    // The practice battle isn't part of a mission, so the current one is cleared before enemies
    // are set.
    the<Mission>().clearMission();

    // The cast cuts off the fraction: 1.4 gives 1 and 3.7 gives 3. The upper bound stays below 4,
    // so there are never four enemies.
    const int count = int(NumberUtil::randomNumber(1, 3.999));
    std::vector<Value> candidates;
    for (const Value& enemy : the<GameTables>().EnemyData["arr"]) {
        // The minimum level is inclusive: an enemy with minLevel 5 may meet a character of level
        // 5, but not one of level 4.
        if (enemy["randomBattle"].toBool() && enemy["minLevel"].toInt() <= int(player->getLevel()))
            candidates.push_back(enemy);
    }
    // The draw below needs at least one candidate to index.
    if (candidates.empty()) {
        Out::error("Main", "Nobody practises with a character of level " + QString::number(player->getLevel()));
        return;
    }
    Value enemies = Value::list();
    // Each draw is independent, so the same enemy can appear more than once. With four candidates,
    // a draw of 2.7 picks index 2.
    for (int index = 0; index < count; ++index)
        enemies.push(candidates[size_t(NumberUtil::randomNumber(0, double(candidates.size())))]);
    the<BattleLaunch>().setEnemy(enemies);
    the<Battle>().setBattleBg(the<Movies>().getLib("practice_bg"));
}

void Screens::visitFriend(unsigned characterId, const QString& socialId)
{
    const auto refuse = [this](int text) { the<Popups>().showInfo(the<Shell>().text(text).toString()); };
    if (!the<Movies>().canVisit())
        return refuse(565);
    // A visit is also refused during a battle or a mission, with a different text from the one
    // above.
    if (the<Movies>().checkGameStatus() == Timeline::BATTLE || !the<Mission>().onMission().isNull())
        return refuse(532);

    Panel& panels = the<Panel>();
    if (const auto current = panels.curPanel())
        current->hide();
    // Stored in the panel manager before the panel is shown, so that the ids of this visit are
    // there when it opens.
    panels.visitCharacterId = characterId;
    panels.visitFacebookId = socialId;
    const FeatureControl& features = the<FeatureControl>();
    // The first switch wins if both are on.
    if (features.PANEL_VISIT_FRIEND_1)
        panels.show("visit_friend");
    else if (features.PANEL_VISIT_FRIEND_2)
        panels.show("visit_friend_2");

    const auto player = the<Party>().getMainChar();
    // Visiting one's own character doesn't count for the achievement. The cast makes both ids
    // unsigned for the comparison.
    if (player && unsigned(player->getCharacterId()) != characterId)
        the<Achievement>().updateCharStat(AchievementData::FRIEND_VISITED);
}

// ---- The special jounin exam

void Screens::confirmActivateHM()
{
    // A negative number means that the exam period hasn't been started. 0 counts as started and
    // shows the exam at once.
    if (the<EventState>().dayleft >= 0)
        return the<TimedPopups>().showExam();
    const auto player = the<Party>().getMainChar();
    if (!player)
        return;
    // A single recorded success or failure in one of the exam's missions is enough, and it changes
    // the question from text 31 to text 32. Declining does nothing.
    const bool hasTried = std::ranges::any_of(Data::EXAM_SPECIAL_JOUNIN_ARR, [&](const QString& mission) {
        const Value record = player->checkMissionRecord(mission);
        return record["success"].toInt() > 0 || record["fail"].toInt() > 0;
    });
    the<Popups>().showConfirmation(
        the<Shell>().text(1437)[hasTried ? 32 : 31].toString(), [this] { confirmStartSJExam(); }, [] {});
}

void Screens::confirmStartSJExam()
{
    the<Requests>().showAmfLoading();
    the<AMFConnector>().service("CharacterService.startSJExam", {the<Account>().getAccountSessionKey()},
                                [this](const Value& reply) { responseStartSJExam(reply); });
}

void Screens::responseStartSJExam(const Value& reply)
{
    // Hidden before the check, so that the indicator is gone whether the reply is accepted or
    // refused.
    the<Requests>().hideAmfLoading();
    if (!the<Requests>().validateAmfResponse(reply))
        return;
    const Value days = reply["sje_end_date"];
    // Only a whole number is taken over: 7 stays 7, while 7.5 or a text becomes 0. Since 0 isn't
    // negative, confirmActivateHM then treats the exam as started and doesn't ask again.
    the<EventState>().dayleft = days.isNumber() && days.toNumber() == days.toInt() ? days.toInt() : 0;
    the<TimedPopups>().showExam();
}

// ---- The panel

void Screens::gotoPanel()
{
    the<Umbravel>().gotoPanel();
}

void Screens::showPanel()
{
    // After a network battle the panel is shown again instead of opened anew. The type is cleared
    // first, so that this happens once per battle.
    if (the<Battle>().type == Battle::TYPE_NETWORK) {
        the<Battle>().type = QString();
        the<Panel>().reshow();
    } else {
        the<Panel>().onShowPanel();
    }
}

void Screens::addPanel(const Clip& panel)
{
    holder("panelHolder").add(panel);
}

Clip Screens::getPanel() const
{
    return the<Movies>().checkGameStatus() == Timeline::PANEL ? holder("panelHolder").childAt(0) : Clip();
}

void Screens::removePanel(const Clip& panel)
{
    // Compares the parent, so a clip that has since been moved to another place, or that was never
    // added here, stays where it is.
    if (panel && panel.parent() == holder("panelHolder"))
        panel.removeFromParent();
}

// ---- Over all else

void Screens::showAchievement()
{
    showOver("overlayHolder", achievementPanel, "umbravel.linkage.panel.Achievement");
}

void Screens::showTessaroPromotion()
{
    showOver("overlayHolder", the<Umbravel>().document, "umbravel.linkage.panel.TessaroPromotion");
}

void Screens::removeOverlayPanel()
{
    holder("overlayHolder").removeChildren();
}

void Screens::onAdminMessage(const QString& text)
{
    Out::debug("Main", "onAdminMessage :: " + text);
    // Stored before the clip plays, so that the text is there for it.
    the<LoginState>().adminMessage = text;
    holder("popupAdminMessage").gotoAndPlay("show");
}

// The holder shows one thing at a time.
void Screens::showOver(const char* holderName, const LoadedMoviePtr& movie, const QString& className)
{
    const Clip place = holder(holderName);
    if (!place)
        return;
    // The old content goes before the new element is created. If that fails, the holder stays
    // empty and the log names the class.
    place.removeChildren();
    const MovieObjectPtr element = movie ? movie->create(className) : nullptr;
    if (!element) {
        Out::error("Main", "There is no " + className);
        return;
    }
    // The element is put into the holder first; only then is its own code told to show itself.
    showIn(place, element);
    codeOf<PopupMovie>(element)->show();
}

void Screens::loadPopupPanel(const QString& movie, const QString& className, const Action& loaded)
{
    the<Requests>().showAmfLoading();
    const PopupPanel request{movie, className, loaded};
    // A registered movie needs no loading, so the same final step runs with an empty set of movies
    // and takes it from the registry. The indicator shown above is hidden there on both paths.
    if (the<ItemRegistry>().hasItem(movie))
        return showPopupPanel({}, request);
    the<Movies>().loadSwf({"swf/panels/" + movie + ".swf"},
                          [this, request](const LoadedMovies& movies) { showPopupPanel(movies, request); });
}

// A movie that couldn't be loaded is asked for again the next time.
void Screens::showPopupPanel(const LoadedMovies& movies, const PopupPanel& request)
{
    the<Requests>().hideAmfLoading();
    ItemRegistry& registry = the<ItemRegistry>();
    const LoadedMoviePtr movie = movies.value("swf/panels/" + request.swfName + ".swf");
    // The second test matters when two requests for the same movie overlap: the one that finishes
    // later uses the registered item and doesn't replace it.
    if (movie && !registry.hasItem(request.swfName)) {
        const auto item = std::make_shared<Item>(request.swfName);
        item->setSwf(movie);
        registry.setItem(item);
    }
    const ItemPtr item = registry.getItem(request.swfName);
    // A callback takes the place of the display and runs only if the movie is available. Without
    // an item neither happens.
    if (item && request.cbFn)
        request.cbFn();
    else if (item)
        showOver("eventPopupHolder", item->itemSwf, request.clsName);
}

void Screens::removeEventPopupPanel()
{
    holder("eventPopupHolder").removeChildren();
}

// ---- Cinematics

void Screens::playCinematics(const Clip& cinematic)
{
    // The holder for cinematics is used at once if the timeline is already on its frame. Otherwise
    // the clip waits in cinematicsMc while the timeline is sent there.
    if (the<Movies>().checkGameStatus() == Timeline::MC_PLAYER) {
        holder("mcHolder").add(cinematic);
    } else {
        cinematicsMc = cinematic;
        the<Umbravel>().gotoMCPlayer();
    }
}

void Screens::removeMC()
{
    holder("mcHolder").removeChildren();
}

} // namespace legacy
