/*
 * Sets up the village when the map is entered, and looks after its side buttons and a few checks.
 * onEnterMap restores the player and the pet, places the map, refreshes the menu bar, and then
 * greets with a tutorial, waiting friends or popups, in that order of precedence. The map must be
 * placed before the mission buttons are set, as these are part of it. tutorialArr steers both the
 * greeting and the side buttons: while a tutorial waits, onEnterMap leaves them hidden.
 */
#include "legacy/client/shell/VillageMap.h"

#include "legacy/client/data/ButtonData.h"
#include "legacy/client/data/Formula.h"
#include "legacy/client/data/RankData.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Panel.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Screens.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/TimedPopups.h"
#include "legacy/client/shell/Umbravel.h"
#include "legacy/client/social/TrackingSystem.h"
#include "legacy/client/utils/AssociateArray.h"
#include "legacy/data/AppData.h"
#include "legacy/data/GameEvents.h"
#include "legacy/data/Timeline.h"
#include "legacy/utils/NumberUtil.h"
#include "legacy/utils/Out.h"

namespace legacy {

// One handler serves all visits. initButton is given its address, so it has to live as long as
// this object and not just for one call.
VillageMap::VillageMap(Context& context)
    : Member(context), attentionClick([this](Event&) { the<TimedPopups>().showPaymentStatus(); })
{
}

void VillageMap::onEnterMap()
{
    the<Movies>().dispatchGameEvent(GameEvents::MAP_ENTER);
    const auto player = the<Party>().getMainChar();
    if (!player)
        return;
    if (the<Party>().isNewChar && the<GameTables>().MISSION_DATA_AA)
        the<GameTables>().MISSION_DATA_AA->removeById("msn0");
    showSageMode(*player);
    player->restoreOriginalStatus();
    if (const PetPtr pet = player->pet())
        pet->restoreOriginalStatus();

    placeMap();
    the<Screens>().initMapButtons();
    the<MapMenu>().updateMenu();
    the<MapMenu>().enableMenu();
    // A training is verified here once its time has come down to 0; no training, or one still
    // running, is passed over.
    if (const Value training = player->trainingSkill(); !training.isNone() && training["time"].toInt() == 0) {
        Out::debug("Main", "Main >> onEnterMap");
        player->verifyTrainingSkill();
    }
    showAttention();
    showMissionHouse(player->getLevel() > 2);
    greet();
    invisibleMapSideBtn();
    if (!tutorialArr.isNone())
        return;
    updateMapSideBtn();
    // Reading clears the flag, so a login is tracked once. With a tutorial waiting, the return
    // above comes first and the flag keeps for a later visit.
    if (std::exchange(the<EventState>().daily_login, false))
        the<TrackingSystem>().generalTrack(
            TrackingSystem::TRACK_LOGIN_WEAPON,
            {.label = QString::number(player->getLevel()), .value = player->getWeapon()});
}

// The menu bar has a status for those who know the sage arts, and one for all others.
void VillageMap::showSageMode(Character& player)
{
    BattleFlags& flags = the<BattleFlags>();
    flags.senjutsuFeature = player.getData(DBCharacterData::RANK).toInt() >= int(RankData::TUTOR);
    if (flags.senjutsuFeature)
        flags.senjutsuSlot = unsigned(Formula::getSenjutsuSlot(int(player.getLevel())));
    // The menu is built anew when the status shown does not fit the rank, not on each visit.
    if (the<MapMenu>().clip()["characterStatus"].currentLabel() != (flags.senjutsuFeature ? "status2" : "status1"))
        the<MapMenu>().mapMenu()->init();
}

void VillageMap::placeMap()
{
    const Clip holder = the<Shell>().getMainMc()["mapHolder"];
    holder.removeChildren();
    // A reference into Umbravel, so the map chosen here is also what onMap and showMissionHouse
    // use. It becomes null, and the holder stays empty, if villageMap is not among the loaded
    // maps.
    LoadedMoviePtr& map = the<Umbravel>().mapMc;
    map = mainMapObject.value(villageMap);
    if (map)
        holder.add(map->clip);
}

// An account with payments due is told now and then, and may ask at any time.
void VillageMap::showAttention()
{
    const Clip button = the<Shell>().getMainMc()["attentionBtn"];
    // Hidden first, so that the button goes away once no payment is due.
    button.hide();
    Main::initButton(button, &attentionClick);
    if (!the<LoginState>().paymentStatus)
        return;
    button.show();
    the<Popups>().showDynamicTooltip(button, "<font size='12'>" + the<Shell>().text(953).toString() + "</font>");
    // Holds for roughly one visit in two.
    if (NumberUtil::randomInt(0, 1000) <= 500)
        the<TimedPopups>().showPaymentStatus();
}

void VillageMap::showMissionHouse(bool isOpen)
{
    if (const auto& map = the<Umbravel>().mapMc) {
        map->clip["btnMission.missionBtn1"].setVisible(isOpen);
        map->clip["btnMission.missionBtn2"].setVisible(!isOpen);
    }
}

// The tutorial comes before all else; on the first visit, friends who wait to be recruited come before the popups.
void VillageMap::greet()
{
    const auto& friends = the<Party>().recruitFriendTmpData;
    // Noted before the branches, so the first visit counts as used even when the tutorial takes
    // it. If friends are recruited, loadRecruitFriendFinish starts the popups afterwards.
    const bool isFirst = !std::exchange(hasLoadRecruitFriends, true);
    if (!tutorialArr.isNone())
        the<Popups>().popup().call("showTutorial");
    else if (isFirst && AppData::type == AppData::FB && !friends.empty())
        the<Party>().recruitFriends(friends, [this] { loadRecruitFriendFinish(); });
    else
        the<TimedPopups>().streamStartEvents();
}

void VillageMap::loadRecruitFriendFinish()
{
    the<MapMenu>().updateMenu();
    the<TimedPopups>().streamStartEvents();
}

bool VillageMap::isOnMap() const
{
    return the<Mission>().curMissionID.isNull() && the<Movies>().checkGameStatus() == Timeline::MAP;
}

// ---- The columns of side buttons

static std::vector<Clip> thoseOf(const QStringList& names, const Clip& holder)
{
    std::vector<Clip> buttons;
    for (const QString& name : names) {
        // Keeps the order of the names, on which shiftPosMapSideBtn relies; a name without a clip
        // is skipped.
        if (const Clip button = holder.find(name))
            buttons.push_back(button);
    }
    return buttons;
}

std::vector<Clip> VillageMap::leftButtons() const
{
    return thoseOf(ALL_LEFT_BTN_ARR, the<Shell>().getMainMc());
}

std::vector<Clip> VillageMap::rightButtons() const
{
    return thoseOf(ALL_RIGHT_BTN_ARR, the<MapMenu>().clip());
}

void VillageMap::invisibleMapSideBtn()
{
    the<MapMenu>().hideLvStatusBar();
    for (const Clip& button : leftButtons()) {
        if (button.name() != "tessaroPromoBtn")
            button.stop();
        button.hide();
        if (!AppData::isSN())
            button.find("numMC").hide();
    }
    for (const Clip& button : rightButtons()) {
        button.stop();
        button.hide();
    }
}

void VillageMap::visibleMapSideBtn()
{
    the<MapMenu>().updateLvStatusBar();
    for (const auto& column : {leftButtons(), rightButtons()}) {
        for (const Clip& button : column)
            button.show();
    }
}

void VillageMap::shiftPosMapSideBtn()
{
    for (const auto& column : {leftButtons(), rightButtons()}) {
        // Each column starts at 105 and steps by 70 for visible buttons alone: of three with the
        // second hidden, the first stands at 105 and the third at 175. Visibility must be settled
        // before this runs.
        double y = firstButton;
        for (const Clip& button : column) {
            if (button.isVisible()) {
                button.setY(y);
                y += buttonPitch;
            }
        }
    }
}

// ---- Other checks

void VillageMap::checkExpiryItem()
{
    const auto player = the<Party>().getMainChar();
    if (!isOnMap() || !player)
        return;
    constexpr qint64 soon = 12 * 3600;
    const Value first = player->getData(DBCharacterData::EXPIRY_ITEM_CURRENT_EXPIRY_ARR)[0]; // "item7:1450000000"
    const qint64 now = QDateTime::currentSecsSinceEpoch(), end = first.toString().section(':', 1, 1).toLongLong();
    // The end is the number after the colon, in seconds, and just the first entry is looked at.
    // With an end of 1450000000 and a time of 1449960000, adding 43200 gives 1450003200, so the
    // flag is set. An end already past sets it too, and opens the popup besides.
    changeExpiryItemBtn = !first.isNone() && now + soon >= end;
    if (!first.isNone() && now >= end)
        the<Screens>().loadPopupPanel("popup_expired_item", "umbravel.linkage.ExpiryItemPopupPanel");
}

void VillageMap::checkPVPinvite()
{
    if (pvpstatus.isNone()) {
        Out::error("Main", "pvpstatus is null!");
    } else if (pvpstatus["status"].toBool()) {
        Out::debug("Main", "checkPVPinvite");
        the<Panel>().show("arena");
    } else {
        // Falls back on the English reason if there is none in the player's language.
        const Value reason = pvpstatus["status_" + AppData::lang].orElse(pvpstatus["status_en"]);
        the<Popups>().showGeneralNotice("", reason.toString(), ButtonData::OK);
    }
}

void VillageMap::showCPMStarAd()
{
    Out::debug("Main", "showCPMStarAd");
    the<Popups>().popup().call("showCPMStarAd");
}

} // namespace legacy
