#include "app/kit/EventHandler.h"

#include "app/kit/GF.h"
#include "platform/io/Sound.h"

void EventHandler::addListener(const Clip& target, Event::Type type, std::function<void(Event&)> listener)
{
    if (!target || hasListener(target, type))
        return;
    if (type != Event::Click) {
        scope.on(target, type, std::move(listener));
        return;
    }
    scope.on(target, type, [this, listener = std::move(listener)](Event& click) {
        if (!isEnabled(click.current))
            return;
        sound.play("sfx:click", 0.3);
        listener(click);
    });
}

void enableButton(const Clip& button, bool enabled)
{
    button.setProperty("is_enabled", enabled);
    button.setFilters(enabled ? Filters() : Filters{CreateFilter::getSaturationFilter(0)});
}

bool isEnabled(const Clip& button)
{
    return button.property("is_enabled").orElse(true).toBool();
}
