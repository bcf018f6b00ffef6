/*
 * Refreshes the HUD and runs the callbacks of those who follow it or the start of a day. The lists
 * hold callbacks weakly, so a follower hears of changes only while it keeps the hold it was given.
 */
#include "app/Main.h"

void Main::refreshHud()
{
    HUD().loadFrame();
    HUD().setBasicData();
    tell(hudFollowers);
}

Main::Hold Main::followHud(Action refresh)
{
    return follow(hudFollowers, std::move(refresh));
}

Main::Hold Main::followDay(Action refresh)
{
    return follow(dayFollowers, std::move(refresh));
}

void Main::beginDay()
{
    tell(dayFollowers);
}

Main::Hold Main::follow(Followers& followers, Action refresh)
{
    std::erase_if(followers, [](const auto& follower) { return follower.expired(); });
    const auto follower = std::make_shared<Action>(std::move(refresh));
    followers.push_back(follower);
    return follower;
}

// The lock keeps a callback alive while it runs, even if it drops its own hold.
void Main::tell(Followers followers)
{
    for (const auto& follower : followers)
        if (const auto refresh = follower.lock())
            (*refresh)();
}
