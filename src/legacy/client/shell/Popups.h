/*
 * Gives each popup a typed method and hands it on to the clip or library that draws it. Most
 * methods go through `dialog`, which calls an operation of the confirmation clip by name with a
 * list of arguments; the others use the popup library or the daily task's clip. Names and argument
 * order in `dialog` calls aren't checked by the compiler against the clip, so a change must keep
 * both in step with it. The methods return no answer: where one is wanted, it comes back through
 * an action.
 */
#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/outside/DocumentMovie.h"
#include "legacy/client/outside/Libraries.h"

namespace legacy {

// Every dialog, notice and hover text. They are drawn by the confirmation clip and the popup library; a dialog stays
// until it is answered.
class Popups : Member {
public:
    using Action = std::function<void()>;

    explicit Popups(Context& context) : Member(context) {}

    // ---- Questions: the first action agrees, the second refuses.
    void showConfirmation(const QString& question, const Action& confirm, const Action& refuse, bool flag = true)
    {
        // The actions of a question are passed as they are, without `orNothing`; a caller who
        // wants no effect can give a lambda that does nothing.
        dialog("showConfirmation", question, confirm, refuse, flag);
    }
    void showRenameConfirmation(const QString& text, const Action& confirm, const Action& refuse, int first, int second,
                                const QString& last)
    {
        // `first` and `second` are both integers, so swapping them compiles without a word.
        dialog("showRenameConfirmation", text, confirm, refuse, first, second, last);
    }
    void showDeleteConfirmation(const QString& text, const Action& confirm, const Action& refuse,
                                const QString& word = {})
    {
        // `word` is passed even when it is left out, so the operation gets four arguments either
        // way.
        dialog("showDeleteConfirmation", text, confirm, refuse, word);
    }
    void showSecurityPasswordConfirmation(const QString& text, const Action& confirm, const Action& refuse,
                                          bool flag = true)
    {
        // The operation is named differently from the method, so a search for one doesn't find the
        // other.
        dialog("showPasswordPopup", text, confirm, refuse, flag);
    }
    void showSecurityPasswordSignupInvitation(const QString& text, const Action& confirm, const Action& refuse,
                                              bool flag = true, bool second = false)
    {
        // The two flags stand side by side; to set `second`, a caller has to spell out `flag` as
        // well.
        dialog("showPasswordSignupInvitationPopup", text, confirm, refuse, flag, second);
    }
    void showRefreshConfirmation(const QString& title, const QString& text, const Action& done, const QString& last)
    {
        // There is a single action, so the caller gets no separate signal for a refusal.
        dialog("showRefreshConfirmation", title, text, done, last);
    }
    void showResetSkillConfirmation(const QString& text, const Action& confirm, const Action& refuse,
                                    const QString& first, const QString& second)
    {
        dialog("showResetSkillConfirmation", text, confirm, refuse, first, second);
    }
    void showTrainSkillConfirm(const QString& title, const QString& text, const Action& confirm, const Action& refuse)
    {
        dialog("showTrainSkillConfirm", title, text, confirm, refuse);
    }
    void showPayTokenConfirm(const QString& text, int price, const Action& done, const QString& last = "")
    {
        // This only asks. Nothing is taken from the balance here, so paying is up to the code
        // behind `done`.
        dialog("showPayTokenConfirm", text, price, done, last);
    }
    void showPayGoldConfirm(const QString& text, int price, const Action& done, const QString& last = "")
    {
        // The arguments are those of `showPayTokenConfirm` in the same order; the choice of method
        // alone decides between gold and tokens.
        dialog("showPayGoldConfirm", text, price, done, last);
    }
    void getGoldToken(const QString& text, const Action& done, const QString& last)
    {
        dialog("getGoldToken", text, done, last);
    }
    void showShareBox(const QString& text, const Action& accept, const Action& reject)
    {
        dialog("showShareBox", text, accept, reject);
    }
    void showShareBoxNew(const QString& title, const QString& text, const QString& picture, const QString& button,
                         const Action& accept, const Action& reject)
    {
        // Four strings in a row are told apart only by their place: title, text, picture, button.
        dialog("showShareBoxNew", title, text, picture, button, accept, reject);
    }

    // ---- Notices. Here a missing action is one that does nothing.
    void showOk(const QString& text, const Action& done = {}, bool flag = true)
    {
        dialog("showOk", text, orNothing(done), flag);
    }
    void showPopup(const QString& title, const QString& text, const Action& first = {}, const Action& second = {})
    {
        dialog("showPopup", title, text, orNothing(first), orNothing(second));
    }
    void showPopupSealFail(const QString& title, const QString& text, const Action& done = {})
    {
        dialog("showPopupSealFail", title, text, orNothing(done));
    }
    void showGeneralNotice(const QString& title, const QString& text, const QString& button, const Action& done = {})
    {
        dialog("showGeneralNotice", title, text, button, orNothing(done));
    }
    // The action goes before the flag in the call, the reverse of the method's own order.
    void showPvpScheduleBox(bool flag, const Action& done = {}) { dialog("showPvpScheduleBox", orNothing(done), flag); }
    void showPvpInfoBox(const QString& text, const Action& first, const Action& second, const Action& third)
    {
        // These three actions have no defaults and go on without `orNothing`.
        dialog("showPvpInfoBox", text, first, second, third);
    }
    void showNoticeBoard(const QString& title, const QString& text, const Action& first, const Action& second,
                         const QString& kind, const Value& details = nullptr)
    {
        // Left out, `details` is still passed as a null value, so the operation gets six arguments
        // each time.
        dialog("showNoticeBoard", title, text, first, second, kind, details);
    }
    void showFAQ(const QString& a, const QString& b, const QString& c, const QString& d, const QString& e,
                 const QString& f, const QString& g)
    {
        dialog("showFAQ", a, b, c, d, e, f, g);
    }
    void showGuide(bool rewardWaits) { dialog("showGuide", rewardWaits); }
    void showMedal(const QString& text) { dialog("showMedal", text); }
    void showEnemyHP(const Action& done) { dialog("showEnemyHP", done); }
    void showPopupSpecialHpBar(const Value& bar, const Action& click) { dialog("showPopupSpecialHpBar", bar, click); }
    void hidePopupSpecialHpBar() { dialog("hidePopupSpecialHpBar"); }
    void showEventDailyLoginGift(const QString& place, const Value& event)
    {
        dialog("showEventDailyLoginGift", place, event);
    }
    void showEventGiftBag(const Value& bag) { dialog("showEventGiftBag", bag); }
    void showEventDailyTicket(const QString& text, const QString& a = "", const QString& b = "", const QString& c = "",
                              const QString& d = "")
    {
        // All five strings are passed each time, the omitted ones as empty text.
        dialog("showEventDailyTicket", text, a, b, c, d);
    }
    // The operation's name lacks the "Get" of the method.
    void showGetHuntingPassport() { dialog("showHuntingPassport"); }
    void showDeadPopup();

    // ---- Hover texts, in HTML; a large one is wrapped in 16 points.
    void showDynamicTooltip(const Clip& target, const QString& html, bool flag = false, bool large = false);
    void hideDynamicTooltip(const Clip& target) { dialog("hideDynamicTooltip", target); }

    // A reward's icon, count and hover text in a slot of `skillIcon`, `rewardIcon` and maybe `amountTxt` and `newMc`.
    void showIconData(const Clip& slot, const QString& id, const QString& amount = "1", bool isNew = false);

    // ---- The popup library.
    PopupLibrary& popup() const { return *the<Outside>().popup; }
    // This goes to the popup library and takes no action; a caller who has to go on after the
    // player's answer can use `showOk`.
    void showInfo(const QString& text) { popup().showInfo(text); }
    void showMissionComplete(const Value& mission, bool levelUp) { popup().showMissionComplete(mission, levelUp); }
    void showLevelUp(const Action& done = {}) { popup().showLevelUp(done); }
    void showReportBugForm() { popup().showBugReportForm(); }
    void showTokenEmblemSelection() { popup().call("showTokenEmblemSelection"); }
    void showRewardAlert(const Value& rewards, const QString& text = "", const Action& done = {})
    {
        // An omitted `done` reaches the library as an empty function, since `orNothing` serves
        // only the notices of the confirmation clip.
        popup().showRewardAlert(rewards, text, done);
    }

    // ---- The daily task's clip. The task itself is only shown on the village map.
    void showGetDailyTask() { the<Outside>().dailyTask->gotoGet(); }
    void showDailyTask();

    // Any operation of the confirmation clip, by its own name.
    template <class... Arguments>
    void dialog(const QString& operation, const Arguments&... arguments)
    {
        // The braces convert the arguments from left to right, so they arrive in the order
        // written. A call without any, such as `hidePopupSpecialHpBar`, passes an empty list.
        the<Outside>().confirmation->call(operation, {DialogArgument(arguments)...});
    }

private:
    static Action orNothing(const Action& action)
    {
        // Calling an empty `std::function` throws `std::bad_function_call`, so an empty one is
        // exchanged for a lambda that can be called without effect.
        return action ? action : [] {};
    }
};

} // namespace legacy
