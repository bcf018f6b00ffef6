#include "app/kit/EventHandler.h"

#include "app/Log.h"
#include "app/kit/GF.h"
#include "app/kit/QuietClicks.h"
#include "platform/display/Faces.h"
#include "platform/io/Sound.h"

namespace {

// Ink and paper have no colour to lose, so the word fades as well.
void dimButton(const Clip& button, bool dimmed)
{
    button.setFilters(dimmed ? Filters{CreateFilter::getSaturationFilter(0)} : Filters());
    if (const Clip word = button.find("txt"))
        word.setAlpha(dimmed ? 0.45 : 1);
}

void showButtonAtRest(const Clip& button, const QString& label)
{
    if (button.totalFrames() > 1)
        button.gotoAndStop(1);
    if (!label.isEmpty())
        button["txt"].setText(label);
}

// Two frames that nothing stops are a button's two faces, whoever wires it.
bool flickers(const Clip& button)
{
    return button.totalFrames() == 2 && button.isPlaying() && button.labels().empty();
}

} // namespace

void EventHandler::addListener(const Clip& target, Event::Type type, std::function<void(Event&)> listener)
{
    idle.off(target, type);
    if (!target || scope.isOn(target, type))
        return;
    if (hasListener(target, type))
        return Log::error("EventHandler", target.path() +
                                              " has a listener of that type already, which is another's: "
                                              "use that owner's hook, or listen beside it with `scope.on`.");
    if (type != Event::Click) {
        scope.on(target, type, std::move(listener));
        return;
    }
    if (flickers(target)) {
        target.gotoAndStop(1);
        setFaces(target, Faces::Numbered);
    } else if (facesOf(target) == Faces::None) {
        setFaces(target, Faces::Labelled);
    }
    scope.on(target, type, [this, listener = std::move(listener)](Event& click) {
        if (!clicksQuietly(click.current))
            sound.play("sfx:click", 0.3);
        listener(click);
    });
}

void EventHandler::removeListener(const Clip& target, Event::Type type)
{
    scope.off(target, type);
    idle.off(target, type);
}

void EventHandler::removeAllEventListeners()
{
    scope.clear();
    idle.clear();
}

void EventHandler::initButton(const Clip& button, std::function<void()> handler, const QString& label)
{
    showButtonAtRest(button, label);
    dimButton(button, false);
    if (handler) {
        addListener(button, Event::Click, [handler = std::move(handler)](Event&) { handler(); });
        setFaces(button, Faces::Numbered);
    } else if (!hasListener(button, Event::Click)) {
        keepHand(button);
        setFaces(button, Faces::None);
    }
}

void EventHandler::initButtonDisable(const Clip& button, const QString& label)
{
    showButtonAtRest(button, label);
    dimButton(button, true);
    removeListener(button, Event::Click);
    keepHand(button);
    setFaces(button, Faces::Numbered);
}

void EventHandler::removeButtonListener(const Clip& button)
{
    dimButton(button, false);
    removeListener(button, Event::Click);
}

void EventHandler::keepHand(const Clip& button)
{
    idle.on(button, Event::Click, [](Event&) {});
}

void enableButton(const Clip& button, bool enabled)
{
    button.setProperty("is_enabled", enabled);
    dimButton(button, !enabled);
}

bool isEnabled(const Clip& button)
{
    return button.property("is_enabled").orElse(true).toBool();
}
