// A Scope's dealings with clips: listeners, frame actions and tweens. None of them holds its element.
#include "platform/display/Complaints.h"
#include "platform/display/Sprite.h"
#include "platform/time/Scope.h"

using namespace display;

namespace {

// Ties an optional goal in a Pose to the getter and setter of the same part in Clip, so that a
// tween can handle all parts in one loop.
struct PosePart {
    std::optional<double> Pose::*goal;
    double (Clip::*read)() const;
    void (Clip::*write)(double) const;
};

constexpr std::array<PosePart, 6> poseParts{{
    {&Pose::x, &Clip::x, &Clip::setX},
    {&Pose::y, &Clip::y, &Clip::setY},
    {&Pose::scaleX, &Clip::scaleX, &Clip::setScaleX},
    {&Pose::scaleY, &Clip::scaleY, &Clip::setScaleY},
    {&Pose::rotation, &Clip::rotation, &Clip::setRotation},
    {&Pose::alpha, &Clip::alpha, &Clip::setAlpha},
}};

// Touches only listeners that are among the given callbacks; those of other scopes on the same
// clip go on. Without a type it stops them whatever they listen for.
void stopListeners(const Clip& clip, const timing::Callback::List& callbacks, std::optional<Event::Type> type)
{
    if (!clip)
        return;
    std::vector<std::shared_ptr<Listener>> leaving; // freed last, since they may hold the element
    for (const auto& entry : clip.element()->listeners) {
        if (auto listener = entry.lock(); listener && listener->isIn(callbacks) && (!type || listener->type == type)) {
            listener->stop();
            leaving.push_back(std::move(listener));
        }
    }
    // Whether an element answers the pointer itself depends on its listeners, so what lies under
    // the pointer must be looked up again.
    treeChanged = true;
}

} // namespace

// It runs to its end, and completes, even if the element is gone by then.
Running Scope::tween(const Clip& clip, const Pose& to, int milliseconds, Ease ease, Action done)
{
    Pose from;
    for (const PosePart& part : poseParts)
        from.*part.goal = (clip.*part.read)();
    // The start is copied when the tween begins, and the element is held weakly so that the tween
    // doesn't keep it alive.
    const auto apply = [from, to,
                        element = clip ? clip.element()->weak_from_this() : std::weak_ptr<Element>()](double way) {
        const Clip moved(element.lock());
        for (const PosePart& part : poseParts) {
            // Parts without a goal are never written, so other code may move them meanwhile. From
            // x 100 to 200, a way of 0.25 gives 125.
            if (const auto goal = to.*part.goal)
                (moved.*part.write)(std::lerp(*(from.*part.goal), *goal, way));
        }
    };
    return tween(0, 1, milliseconds, ease, apply, std::move(done));
}

Running Scope::on(const Clip& clip, Event::Type type, std::function<void(Event&)> listener)
{
    if (!clip || !listener)
        return {};
    const auto kept = std::make_shared<Listener>(type, std::move(listener));
    timing::Callback::keep(kept, callbacks);
    auto& listeners = clip.element()->listeners;
    // Elements hold weak entries, which outlive their listeners; sweeping them here keeps the list
    // from growing with each listener that comes and goes.
    std::erase_if(listeners, [](const auto& entry) { return entry.expired(); });
    listeners.push_back(kept);
    treeChanged = true;
    return Running(kept);
}

void Scope::off(const Clip& clip, Event::Type type)
{
    stopListeners(clip, callbacks, type);
}

void Scope::off(const Clip& clip)
{
    stopListeners(clip, callbacks, std::nullopt);
}

bool Scope::isOn(const Clip& clip, Event::Type type) const
{
    // Counts this scope's listeners alone, whereas hasListener() counts anybody's.
    return clip && std::ranges::any_of(clip.element()->listeners, [&](const auto& entry) {
               const auto listener = entry.lock();
               return listener && listener->isIn(callbacks) && listener->type == type;
           });
}

void Scope::atFrame(const Clip& clip, int frame, Action action)
{
    Sprite* sprite = needSprite(clip, "have frame actions");
    if (!sprite)
        return;
    // Even an empty action leaves an entry for the frame, and runAction then looks no further, so
    // the art's own rule for that frame no longer applies.
    if (action)
        sprite->setAction(frame, {keep([action = std::move(action)](const auto&) { action(); })});
    else
        sprite->setAction(frame, {});
}
