/*
 * Keeps a flag that is never reset, so that from the second offer on a confirmation over the
 * screen's clip asks about leaving.
 */
#include "app/kit/LastResort.h"

#include "app/popups/Notices.h"

LastResort::LastResort(Screen& screen, QString unsaved, Main::Action leave)
    : ScreenPart(screen), unsaved(std::move(unsaved)), leave(std::move(leave))
{
}

bool LastResort::offer(const QString& reason)
{
    if (!std::exchange(hasFailed, true))
        return false;
    showScreen<Confirmation>(screen.clip, main, reason + " Leave without saving " + unsaved + "?", scope.guard(leave));
    return true;
}
