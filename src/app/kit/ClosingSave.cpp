#include "app/kit/ClosingSave.h"

#include "app/popups/Notices.h"

namespace {

void goOn(const Main::Action& next)
{
    if (next)
        next();
}

} // namespace

ClosingSave::ClosingSave(Screen& screen, QString unsaved, Main::Action close, Main::Action leave)
    : ScreenPart(screen), unsaved(std::move(unsaved)), close(std::move(close)), leave(std::move(leave))
{
    scope.on(screen.clip, Event::Press, [this](Event&) { next = {}; }); // they have stayed after all
}

void ClosingSave::closeAndThen(Main::Action then)
{
    next = std::move(then);
    close();
}

void ClosingSave::finish()
{
    const Main::Action then = std::exchange(next, {});
    screen.destroy();
    goOn(then);
}

bool ClosingSave::offerToLeave(const QString& reason)
{
    if (!std::exchange(hasFailed, true)) {
        window.holdAgain();
        return false;
    }
    const auto leaveUnsaved = [leave = leave, then = next] {
        leave();
        goOn(then);
    };
    showScreen<Confirmation>(screen.clip, main, reason + " Leave without saving " + unsaved + "?",
                             scope.guard(leaveUnsaved));
    return true;
}
