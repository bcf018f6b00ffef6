#pragma once

#include "legacy/Main.h"
#include "legacy/client/Context.h"
#include "legacy/client/LoadedMovie.h"

namespace legacy {

class Character;
struct Visit;

// The village: what happens each time the player comes to it, and the two columns of side buttons, the ways to events,
// small games, exams, gifts and mail. The left column stands on the document clip, the right one on the menu bar.
class VillageMap : Member {
public:
    explicit VillageMap(Context& context);

    void onEnterMap();

    void updateMapSideBtn();    // decides anew which of them are offered
    void invisibleMapSideBtn(); // all of them, and the level bar
    void visibleMapSideBtn();   // likewise, whatever is offered
    void shiftPosMapSideBtn();  // closes the gaps
    void checkisLearnSkill();   // after the server was asked about a training

    void checkExpiryItem(); // what of the player's is about to expire
    void checkPVPinvite();
    void showCPMStarAd();
    void addPortalXmasGift();
    void onSJENoticeResult(const Value& reply);

    static const QStringList ALL_LEFT_BTN_ARR, ALL_RIGHT_BTN_ARR; // from the top
    static constexpr int firstButton = 105, buttonPitch = 70;
    std::vector<Clip> leftButtons() const;
    std::vector<Clip> rightButtons() const;

    QString villageMap = "swf/maps/map_xmas2015.swf", villageNormalMap = villageMap; // the latter on renren
    LoadedMovies mainMapObject;
    Value tutorialArr = nullptr; // a tutorial that waits to be shown
    Value pvpstatus = Value::record({{"status", true}});
    bool Theme_Halloween = false;
    bool changeExpiryItemBtn = false; // something expires within 12 hours

    // The portal's popup panel for the days before Christmas, a setting.
    QString portalGiftMovie = "popup_portal_xmas_gift", portalGiftClass = "umbravel.linkage.PortalXmasGift";

private:
    struct SideButton;
    static const SideButton sideButtons[];

    bool isOnMap() const; // and on no mission
    void showSageMode(Character& player);
    void placeMap();
    void showAttention();
    void showMissionHouse(bool isOpen);
    void greet();
    void loadRecruitFriendFinish();

    void decide(const SideButton& button, const Visit& visit);
    void decideDailyRoulette(const Visit& visit);
    void showHover(const Clip& button, const QString& words, bool spaced = false);
    void clickMapSideBtn(const QString& name);
    void showPortalGift(const Visit& visit);
    void showExamNotice(const Visit& visit);
    void SJENoticeOk();

    Handler sideClick{[this](Event& event) { clickMapSideBtn(event.current.name()); }};
    Handler attentionClick;
    Scope clicks;
    bool hasLoadRecruitFriends = false;
};

} // namespace legacy
