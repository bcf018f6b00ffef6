/*
 * Small helpers for the other Hands methods: clicking with a pause, waiting for a condition,
 * turning pages and clearing reward popups.
 */
#include "life/Hands.h"

namespace life {

void Hands::tap(const QString& path, int milliseconds)
{
    click(path);
    wait(milliseconds);
}

void Hands::waitUntil(const std::function<bool()>& holds)
{
    constexpr int step = 250, patience = 600'000;
    for (int waited = 0; !holds(); waited += step) {
        // Running out of time marks the test as failed but returns normally, so the caller goes
        // on.
        if (waited >= patience) {
            ADD_FAILURE() << "Nothing happens.";
            return;
        }
        wait(step);
    }
}

void Hands::acceptReward()
{
    if (screen("Popups.LevelUp")) {
        wait(4000);
        tap("btn_confirm", 500);
    }
    if (screen("GetReward"))
        tap("btn_confirm", 500);
}

void Hands::turnTo(const QString& list, int page, const char* next, const char* number)
{
    // "2/7" is read as 2, so page 4 takes two clicks. It turns forwards only.
    for (int shown = text(list + number).section('/', 0, 0).trimmed().toInt(); shown < page; ++shown)
        click(list + next);
    wait(100);
}

} // namespace life
