/*
 * Counts clicks on one id and, when enough come quickly, asks a question whose confirmation passes
 * that id on.
 */
#include "features/encyclopedia/GrantGesture.h"

#include "app/popups/Notices.h"
#include "platform/time/Clock.h"

GrantGesture::GrantGesture(Screen& screen, QString question, std::function<void(const QString&)> confirmed)
    : ScreenPart(screen), question(std::move(question)), confirmed(std::move(confirmed))
{
}

void GrantGesture::count(const QString& id)
{
    constexpr int clicksNeeded = 5, longestPause = 800;
    if (id.isEmpty())
        return;
    const qint64 now = Clock::instance().now();
    // The click that breaks a run starts the next one: at 0, 300, 600, 1500 and 1600 the gap of
    // 900 resets the count, which ends at 2.
    if (id != lastId || now - lastTime > longestPause)
        forget();
    lastId = id;
    lastTime = now;
    if (++clicks == clicksNeeded)
        ask(id);
}

void GrantGesture::ask(const QString& id)
{
    forget();
    // The weak pointer lets a popup that is already gone be skipped.
    if (const auto earlier = popup.lock())
        earlier->destroy();
    popup =
        showScreen<Confirmation>(screen.clip, main, question, scope.guard(Main::Action([this, id] { confirmed(id); })));
}

void tellGrant(Main& main, const Value& reply)
{
    if (const QString words = reply["result"].toString(); !words.isEmpty())
        main.showMessage(words);
}
