#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/LoadedMovie.h"
#include "platform/time/Scope.h"

namespace legacy {

// The village: what happens each time the player comes to it, and the two columns of side buttons, the ways to events,
// small games, exams, gifts and mail. The left column stands on the document clip, the right one on the menu bar.
class VillageMap : Member {
public:
    explicit VillageMap(Context& context) : Member(context) {}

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

    QString villageMap = "swf/maps/map_xmas2015.swf", villageNormalMap = villageMap; // the latter on renren
    LoadedMovies mainMapObject;
    Value tutorialArr = nullptr; // a tutorial that waits to be shown
    Value pvpstatus = Value::record({{"status", true}});
    bool Theme_Halloween = false;
    bool changeExpiryItemBtn = false; // something expires within 12 hours

private:
    Scope scope;
    bool hasLoadRecruitFriends = false;
};

} // namespace legacy
