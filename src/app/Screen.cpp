/*
 * Closes screens in order and prepares the calls they make to the server. prepareCall fills a Call
 * from the screen's present state, and the chained methods of PendingCall then alter that same
 * Call. Some of them do nothing unless `reason` is Anything, so a call made during a reload reacts
 * to failure differently from one made at first. Prizes held in suspense wait in untoldPrizes
 * until tellPrize, endSuspense or destroy deals with them.
 */
#include "app/Screen.h"

#include "app/kit/GF.h"
#include "app/kit/Grants.h"
#include "app/kit/ScreenPart.h"
#include "app/popups/Notices.h"
#include "net/AmfManager.h"
#include "platform/display/QuickTaps.h"
#include "platform/display/Stage.h"
#include "platform/time/Clock.h"

#include <QScopedValueRollback>

Screen::Screen(Main& main, Clip content)
    : clip(std::move(content)), main(main), eventHandler(main.runtime.sound), icons(main)
{
}

Screen::~Screen() = default;

void Screen::destroy()
{
    // The flag is set before anything else, so a call to destroy from onDestroy or from a part
    // returns here.
    if (std::exchange(closed, true))
        return;
    // It may be closing inside one of its own handlers.
    Clock::instance().releaseLater(weak_from_this().lock());

    onDestroy();
    for (ScreenPart* part : screenParts)
        part->destroy();
    scope.clear();
    eventHandler.removeAllEventListeners();
    icons.clearLoader();
    icons.clearEventListener();
    hubCover.reset();
    GF::removeAllChild(clip);
    clip.removeFromParent();
    if (!untoldPrizes.empty())
        tellPrize();
}

// The list is emptied before anything is told, so a prize added meanwhile waits for the next time
// and none is told twice.
void Screen::tellPrize()
{
    const auto prizes = std::exchange(untoldPrizes, {});
    main.refreshHud();
    for (const Main::Action& tell : prizes)
        tell();
}

// Drops the waiting prizes untold. Their replies have been applied already, so the HUD still has
// to catch up.
void Screen::endSuspense()
{
    untoldPrizes.clear();
    main.refreshHud();
}

void Screen::askToConfirm(const QString& question, Main::Action confirmed)
{
    showScreen<Confirmation>(clip, main, question, std::move(confirmed));
}

// `reason` is raised only while `ask` runs, and max keeps one that ranks above Reload. Replies
// come later, which is why prepareCall copies it. The call also copies `reload`, so this must be
// set before the call is prepared.
void Screen::setReload(Main::Action ask)
{
    reload = scope.guard([this, ask] {
        const QScopedValueRollback reloading(reason, std::max(reason, Reload));
        ask();
    });
}

Screen::PendingCall Screen::prepareCall(bool isChange, const Request& request, Main::OnReply apply, Main::OnReply show)
{
    // The captured `reason` is the one from when the call was prepared. It is put back while the
    // reply is shown, so calls made from there count as part of the same reload.
    auto showFor = [this, reason = reason, show = std::move(show)](const Value& reply) {
        const QScopedValueRollback asBefore(this->reason, reason);
        if (reason == Reload)
            noteChange(clip);
        show(reply);
    };
    return {*this, Call{.request = request,
                        .isChange = isChange,
                        .apply = std::move(apply),
                        .onSuccess = scope.guard(std::move(showFor)),
                        // Once it has closed, nobody waits for what was only asked, and no failure of that is told.
                        .onFailure = scope.guard([](const Value&) { return false; }, !isChange),
                        .reload = reload,
                        .style = failures,
                        .tellsFailure = reason != Refusal}};
}

Screen::PendingCall& Screen::PendingCall::withoutOverlay()
{
    call.cover = CatchUp::InDoubt;
    return *this;
}

Screen::PendingCall& Screen::PendingCall::unseen()
{
    call.cover = CatchUp::Unseen;
    return *this;
}

Screen::PendingCall& Screen::PendingCall::untilAnswered()
{
    call.untilAnswered = true;
    return *this;
}

Screen::PendingCall& Screen::PendingCall::startsBattle(const Value& code)
{
    call.startsBattle = code;
    return *this;
}

Screen::PendingCall& Screen::PendingCall::inSuspense(const QString& prize, const QString& background)
{
    call.suspense = screen.weak_from_this();
    // The reply is applied at once and only the telling waits. If the screen is gone or closed by
    // then, nobody would end the suspense, so the HUD is refreshed and the prize told right away.
    call.apply = [&main = screen.main, waiting = screen.weak_from_this(), apply = call.apply, prize,
                  background](const Value& reply) {
        apply(reply);
        const auto tell = [&main, reply, prize, background] { showGranted(main, reply, reply[prize], background); };
        if (const auto screen = waiting.lock(); screen && !screen->isClosed())
            return screen->untoldPrizes.push_back(tell);
        main.refreshHud();
        tell();
    };
    return *this;
}

Screen::PendingCall& Screen::PendingCall::orClose()
{
    // A failed reload leaves the screen open with what it already shows.
    if (screen.reason == Anything)
        call.afterFailure = screen.scope.guard([&screen = screen] { screen.destroy(); });
    return *this;
}

// Shares afterFailure with orClose, so whichever is called last counts. The button's former
// listener goes first, or a press would do its old work as well as close the screen.
Screen::PendingCall& Screen::PendingCall::closableBy(const Clip& button)
{
    call.afterFailure = screen.scope.guard([&screen = screen, button] {
        button.show();
        screen.removeButtonListener(button);
        screen.onClick(button, &Screen::destroy);
    });
    return *this;
}

Screen::PendingCall& Screen::PendingCall::orUnavailable(const QString& title, const QString& field)
{
    if (screen.reason != Anything)
        return *this;
    // The notice goes into the loader and not into this screen's clip, which destroy empties.
    const Main::Action giveUp = screen.scope.guard([&screen = screen, title] {
        showScreen<ClosedNotice>(screen.main.loader, screen.main, title);
        screen.destroy();
    });
    call.request.mayBeUnknown = true;
    // A reply counts as a success only if it has `field`; otherwise the screen gives up as it does
    // when the server fails. A plain refusal isn't handled here.
    call.onSuccess = [=, show = call.onSuccess](const Value& reply) { reply.has(field) ? show(reply) : giveUp(); };
    const auto onFailure = [giveUp](const Value& reply) {
        const bool isUnknownThere = !isRefusal(reply) || AmfManager::isServerFault(reply);
        if (isUnknownThere)
            giveUp();
        return isUnknownThere;
    };
    call.onFailure = screen.scope.guard(onFailure, true);
    return orClose();
}

Screen::PendingCall& Screen::PendingCall::orLookAgain()
{
    if (screen.reason == Anything)
        call.lookAgain = screen.scope.guard([&screen = screen] {
            // With Refusal as the reason, calls prepared during this reload don't tell of their
            // failure, and orLookAgain doesn't arm them again. So a second refusal can't start an
            // endless round.
            const QScopedValueRollback lookingAgain(screen.reason, Refusal);
            Stage::current().runByItself(screen.reload); // others have changed it
        });
    return *this;
}

Screen::PendingCall& Screen::PendingCall::refusedAs(const QString& prefix)
{
    call.style.prefix = prefix;
    return *this;
}

Screen::PendingCall& Screen::PendingCall::orMessage(const QString& text)
{
    call.style.lost = text;
    call.style.lostAs = FailureStyle::Toast;
    return *this;
}

Screen::PendingCall& Screen::PendingCall::orNotice(const QString& text)
{
    call.style.lost = text;
    call.style.lostAs = FailureStyle::Notice;
    return *this;
}

Screen::PendingCall& Screen::PendingCall::onFailure(bool onlyIfRefused, Main::OnReply handler)
{
    const auto tell = [onlyIfRefused, handler](const Value& reply) {
        // A lost connection may look like a refusal too, so it is ruled out by name. The result
        // says whether the handler has dealt with the failure.
        const bool isItsBusiness = !onlyIfRefused || (isRefusal(reply) && !AmfManager::isConnectionLost(reply));
        if (isItsBusiness)
            handler(reply);
        return isItsBusiness;
    };
    call.onFailure = screen.scope.guard(tell, !call.isChange);
    return *this;
}
