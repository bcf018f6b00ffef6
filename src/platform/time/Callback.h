// What a Scope holds. Whoever calls it (the clock, an element) holds it weakly, and strongly only during the call.
#pragma once

#include <functional>
#include <list>
#include <memory>

namespace timing {

class Callback {
public:
    using List = std::list<std::shared_ptr<Callback>>;

    virtual ~Callback() = default;

    static void keep(std::shared_ptr<Callback> callback, List& list);
    static void stopAll(List& list);

    bool isActive() const { return home != nullptr; }
    bool isIn(const List& list) const { return home == &list; }
    void stop(); // leaves its list, which frees it unless it is running

private:
    List* home = nullptr;
    List::iterator place;
};

// Work for the clock or for a timeline. It is handed itself, to stop or to ask whether it was stopped meanwhile.
struct Task : Callback {
    using Work = std::function<void(const std::shared_ptr<Task>&)>;

    explicit Task(Work work) : work(std::move(work)) {}
    const Work work;
};

void run(const std::weak_ptr<Task>& task); // unless it was stopped

template <class Kind>
void stop(const std::weak_ptr<Kind>& callback)
{
    if (const auto held = callback.lock())
        held->stop();
}

} // namespace timing
