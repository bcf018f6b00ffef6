#pragma once

#include "legacy/client/Context.h"
#include "platform/display/Clip.h"

namespace legacy {

// The popups that greet a player in the village, one for each time that they come to it; and the pages of exams,
// rewards and invitations, most of which open on the village map only.
class TimedPopups : Member {
public:
    using Loaded = std::function<void(int loader, const Clip& holder)>;

    explicit TimedPopups(Context& context) : Member(context) {}

    void streamStartEvents();

    void showPaymentStatus();
    void showRoulette();
    void dailyRouletteRotation(const Clip& wheel);
    void displayRouletteButton();
    void showInviteReward();
    void showSpecialReward();
    void showSenninExam();
    void showExam();
    void showjouninExamPage();
    void showchuninExamPage();
    void showInviteFrdEventPopup();
    void showVeteranReturnEventPopup();
    void showInviteFriendPopup();
    void showNewsfeedRewardPopup();
    void hideNewsfeedRewardPopup();
    void showInviteFriendReminderPopup();
    void hideInviteFriendReminderPopup();

    void loadIcon(const QString& name, const Clip& holder, const QString& className = {}, const Loaded& done = {});
    void loadAd(const QString& name, const Clip& holder, const QString& className = {}, const Loaded& done = {});

    void confirmPlayerReadRegAccNotice();

    bool isShowRoulette = false, rouletteShown = true; // allowed by the server; may still open by itself
    bool newMail = false;
    Value specialAds = nullptr;

private:
    bool onGameStart = true, hasShownPopup = false; // whether there is more to come
    bool isShowDailyScratch = true;
};

} // namespace legacy
