#include "app/Main.h"

void Main::refreshHud()
{
    HUD().loadFrame();
    HUD().setBasicData();
    for (const auto& follower : std::vector(hudFollowers))
        if (const auto refresh = follower.lock())
            (*refresh)();
}

Main::Hold Main::followHud(Action refresh)
{
    std::erase_if(hudFollowers, [](const auto& follower) { return follower.expired(); });
    const auto follower = std::make_shared<Action>(std::move(refresh));
    hudFollowers.push_back(follower);
    return follower;
}
