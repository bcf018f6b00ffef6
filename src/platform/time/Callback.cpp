#include "platform/time/Callback.h"

#include <utility>

namespace timing {

void Callback::keep(std::shared_ptr<Callback> callback, List& list)
{
    Callback& kept = *callback;
    kept.home = &list;
    kept.place = list.insert(list.end(), std::move(callback));
}

// Freeing what a callback has captured can run any code, so all are silent before the first is freed.
void Callback::stopAll(List& list)
{
    const List leaving = std::exchange(list, {});
    for (const auto& callback : leaving)
        callback->home = nullptr;
}

void Callback::stop()
{
    if (!home)
        return;
    const auto self = std::move(*place);
    std::exchange(home, nullptr)->erase(place);
}

void run(const std::weak_ptr<Task>& task)
{
    if (const auto held = task.lock(); held && held->isActive())
        held->work(held);
}

} // namespace timing
