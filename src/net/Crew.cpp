#include "net/Crew.h"

void CrewService::removeUI(const QString& key)
{
    if (const auto entry = ui.extract(key))
        if (const auto screen = entry.mapped().owner())
            screen->destroy();
}

// A closing screen may call `destroy` in its turn.
void CrewService::onDestroy()
{
    while (!ui.empty())
        removeUI(ui.begin()->first);
    war = {};
}
