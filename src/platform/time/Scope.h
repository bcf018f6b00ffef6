#pragma once

#include "platform/display/Event.h"
#include "platform/time/Callback.h"
#include "platform/time/Ease.h"

#include <functional>
#include <memory>
#include <optional>

// Something that a Scope runs: a delay, a timer, a tween, a listener. Letting go of the handle doesn't stop it.
class Running {
public:
    Running() = default;
    explicit Running(std::weak_ptr<timing::Callback> callback) : callback(std::move(callback)) {}

    void stop() const; // silences it, its completion included
    bool isActive() const;

private:
    std::weak_ptr<timing::Callback> callback;
};

// Where a tween takes an element; what is left out stays.
struct Pose {
    std::optional<double> x, y, scaleX, scaleY, rotation, alpha;
};

// The callbacks of one owner. They are held here and nowhere else, and fall silent when the Scope is cleared or
// destroyed, so they may capture `this` freely. A callback may clear or destroy the Scope that runs it.
class Scope {
public:
    using Action = std::function<void()>;

    Scope();
    ~Scope();
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;

    // Silences all that was handed out so far. The Scope can be used again.
    void clear();

    Running after(int milliseconds, Action action);
    Running every(int milliseconds, Action tick, int count = 0, Action done = {}); // count 0: without end
    Running eachFrame(Action action);                                              // after the timelines have stepped
    // A tween applies `from` at once, a step with each frame, and `to` when its time is up.
    Running tween(double from, double to, int milliseconds, Ease ease, std::function<void(double)> apply,
                  Action done = {});
    Running tween(const Clip& clip, const Pose& to, int milliseconds, Ease ease = Ease::Linear, Action done = {});

    Running on(const Clip& clip, Event::Type type, std::function<void(Event&)> listener);
    void off(const Clip& clip, Event::Type type); // this Scope's listeners only
    void off(const Clip& clip);
    bool isOn(const Clip& clip, Event::Type type) const; // likewise

    // Makes this the one action of the frame; an empty action leaves the frame without any.
    void atFrame(const Clip& clip, int frame, Action action);

    // For a callback that others hold (a reply, a load): the same function, silent once the Scope is cleared.
    template <class Function>
    auto guard(Function function) const
    {
        return [alive = std::weak_ptr<void>(life), function = std::move(function)](auto&&... arguments) {
            if (!alive.expired())
                function(std::forward<decltype(arguments)>(arguments)...);
        };
    }
    // For one that answers something: what it answers from then on.
    template <class Function, class Answer>
    auto guard(Function function, Answer onceCleared) const
    {
        return [alive = std::weak_ptr<void>(life), function = std::move(function),
                onceCleared = std::move(onceCleared)](auto&&... arguments) -> Answer {
            return alive.expired() ? onceCleared : function(std::forward<decltype(arguments)>(arguments)...);
        };
    }

private:
    std::shared_ptr<timing::Task> keep(timing::Task::Work work);

    std::shared_ptr<void> life;
    timing::Callback::List callbacks;
};
