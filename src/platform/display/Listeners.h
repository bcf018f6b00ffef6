// How an event reaches those who listen for it.
#pragma once

#include "platform/display/Element.h"
#include "platform/time/Callback.h"

namespace display {

struct Listener : timing::Callback {
    Listener(Event::Type type, std::function<void(Event&)> hear) : type(type), hear(std::move(hear)) {}

    const Event::Type type;
    const std::function<void(Event&)> hear;
};

using Elements = std::vector<std::shared_ptr<Element>>;

bool listens(const Element& element, Event::Type type);
Elements lineage(Element* element); // it and its ancestors, the innermost first

// Takes an event along a route, whose first element is the target. Route and listeners are fixed before the first is
// called, so handlers may change the tree as they like.
void deliver(Event event, const Elements& route);

// Tells an element and all within it that they have come onto the stage, or have left it.
void announceStage(const std::shared_ptr<Element>& element, bool onStage);

// It and all within it, parents before their children.
template <class Visit>
void visitTree(Element& element, const Visit& visit)
{
    visit(element);
    for (const auto& child : element.children)
        visitTree(*child, visit);
}

} // namespace display
