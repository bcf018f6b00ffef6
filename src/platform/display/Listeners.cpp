/*
 * Elements hold their listeners weakly, so a lookup first locks those that are alive, active and
 * of the wanted type. An event then walks its route from the innermost element outwards, and at
 * each one the listeners hear it before the element itself reacts. Stage announcements go to each
 * hearer alone and so don't bubble.
 */
#include "platform/display/Listeners.h"

namespace display {

namespace {

using Listeners = std::vector<std::shared_ptr<Listener>>;

Listeners listenersOf(const Element& element, Event::Type type)
{
    Listeners found;
    for (const auto& entry : element.listeners) {
        if (auto listener = entry.lock(); listener && listener->isActive() && listener->type == type)
            found.push_back(std::move(listener));
    }
    return found;
}

} // namespace

bool listens(const Element& element, Event::Type type)
{
    return !listenersOf(element, type).empty();
}

Elements lineage(Element* element)
{
    Elements line;
    for (; element; element = element->parent)
        line.push_back(element->shared_from_this());
    return line;
}

void deliver(Event event, const Elements& route)
{
    if (route.empty())
        return;
    std::vector<Listeners> waiting;
    for (const auto& element : route)
        waiting.push_back(listenersOf(*element, event.type));

    event.target = Clip(route.front());
    // All share this one event, so a stop() by one listener is seen here. The other listeners of
    // that element, and its own reaction, still run.
    for (size_t step = 0; step < route.size() && !event.stopped; ++step) {
        event.current = Clip(route[step]);
        for (const auto& listener : waiting[step]) {
            // An earlier listener may have stopped this one since the lists were made.
            if (listener->isActive())
                listener->hear(event);
        }
        route[step]->react(event);
    }
}

void announceStage(const std::shared_ptr<Element>& element, bool onStage)
{
    const Event::Type type = onStage ? Event::AddedToStage : Event::RemovedFromStage;
    // Gathered before anyone is called, since a listener may add or remove children.
    Elements audience;
    visitTree(*element, [&](Element& within) {
        if (listens(within, type))
            audience.push_back(within.shared_from_this());
    });
    for (const auto& hearer : audience) {
        if (hearer->isOnStage() == onStage) // an earlier listener may have moved it again
            deliver({.type = type}, {hearer});
    }
}

} // namespace display

bool hasListener(const Clip& element, Event::Type type)
{
    return element && display::listens(*element.element(), type);
}
