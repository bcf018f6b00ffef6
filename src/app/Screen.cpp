#include "app/Screen.h"

#include "app/kit/GF.h"
#include "app/kit/ScreenPart.h"
#include "app/popups/Notices.h"
#include "net/AmfManager.h"
#include "platform/time/Clock.h"

#include <QScopedValueRollback>

Screen::Screen(Main& main, Clip content)
    : clip(std::move(content)), main(main), eventHandler(main.runtime.sound), icons(main)
{
}

Screen::~Screen() = default;

void Screen::destroy()
{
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
    if (std::exchange(suspense, nullptr))
        main.refreshHud();
    GF::removeAllChild(clip);
    clip.removeFromParent();
}

void Screen::askToConfirm(const QString& question, Main::Action confirmed)
{
    showScreen<Confirmation>(clip, main, question, std::move(confirmed));
}

void Screen::setReload(Main::Action ask)
{
    reload = scope.guard([this, ask] {
        const QScopedValueRollback reloading(isReloading, true);
        ask();
    });
}

Screen::PendingCall& Screen::PendingCall::withoutOverlay()
{
    call.cover = CatchUp::InDoubt;
    return *this;
}

Screen::PendingCall& Screen::PendingCall::whilePlaying()
{
    call.cover = CatchUp::Never;
    return *this;
}

Screen::PendingCall& Screen::PendingCall::changing()
{
    call.effect = CatchUp::Elsewhere;
    return *this;
}

Screen::PendingCall& Screen::PendingCall::idempotent()
{
    call.effect = CatchUp::Nothing;
    return *this;
}

Screen::PendingCall& Screen::PendingCall::reconnecting()
{
    call.reconnect = true;
    return *this;
}

Screen::PendingCall& Screen::PendingCall::calledOffBy(const QString& method)
{
    call.callOff = method;
    return *this;
}

Screen::PendingCall& Screen::PendingCall::inSuspense()
{
    screen.suspense = std::make_shared<bool>();
    call.suspense = screen.suspense;
    return *this;
}

Screen::PendingCall& Screen::PendingCall::orClose()
{
    if (!screen.isReloading)
        call.afterFailure = screen.scope.guard([&screen = screen] { screen.destroy(); });
    return *this;
}

Screen::PendingCall& Screen::PendingCall::closableBy(const Clip& button)
{
    call.afterFailure = screen.scope.guard([&screen = screen, button] {
        button.show();
        screen.removeButtonListener(button);
        screen.onClick(button, &Screen::destroy);
    });
    return *this;
}

Screen::PendingCall& Screen::PendingCall::expecting(const QString& field, const QString& title)
{
    if (screen.isReloading)
        return *this;
    const Main::Action giveUp = screen.scope.guard([&screen = screen, title] {
        showScreen<ClosedNotice>(screen.main.loader, screen.main, title);
        screen.destroy();
    });
    call.onSuccess = [=, show = call.onSuccess](const Value& reply) { reply.has(field) ? show(reply) : giveUp(); };
    call.onFailure = [=](const Value& reply) {
        const bool isUnknownThere = !isRefusal(reply) || AmfManager::isServerFault(reply);
        if (isUnknownThere)
            giveUp();
        return isUnknownThere;
    };
    return orClose();
}

Screen::PendingCall& Screen::PendingCall::onFailure(Main::OnReply handler)
{
    const auto ifScreenStands = screen.scope.guard([handler](const Value& reply, bool& told) {
        told = true;
        handler(reply);
    });
    call.onFailure = [ifScreenStands](const Value& reply) {
        bool told = false;
        ifScreenStands(reply, told);
        return told;
    };
    return *this;
}
