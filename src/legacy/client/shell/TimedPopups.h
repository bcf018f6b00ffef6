#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/outside/Libraries.h"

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
    void showInviteFriendPopup() { the<Outside>().popup->call("showInviteFriendPopup"); }
    void showNewsfeedRewardPopup() { the<Outside>().popup->call("showNewsfeedRewardPopup"); }
    void hideNewsfeedRewardPopup() { the<Outside>().popup->call("hideNewsfeedRewardPopup"); }
    void showInviteFriendReminderPopup() { the<Outside>().popup->call("showInviteFriendReminderPopup"); }
    void hideInviteFriendReminderPopup() { the<Outside>().popup->call("hideInviteFriendReminderPopup"); }

    void loadIcon(const QString& name, const Clip& holder, const QString& className = {}, const Loaded& done = {});
    void loadAd(const QString& name, const Clip& holder, const QString& className = {}, const Loaded& done = {});

    void confirmPlayerReadRegAccNotice();
    void callback1(); // the page of the lucky draw
    void callback2(); // tells of it on the player's wall

    bool isShowRoulette = false, rouletteShown = true; // allowed by the server; may still open by itself
    bool newMail = false;
    Value specialAds = nullptr;

private:
    struct Greeting;
    static const Greeting greetings[];

    bool isOnMap() const;
    void showPanelOnMap(const char* panel);
    void showClip(const char* holder, const char* className);
    void showDailyLoginGift();
    void redTicketYes();
    void redTicketNo();
    void answerRedTicket(bool yes);

    bool onGameStart = true, hasShownPopup = false; // whether there is more to come
    bool isShowDailyScratch = true;
};

} // namespace legacy
