#include "server/services/pvp/Queues.h"

namespace server::pvp {

// The nearest in level, if anybody waits. Who has waited is the host.
void Queues::enter(const Visitor& visitor, const QString& mode, Call& call)
{
    leave(visitor.id);
    const Waiting* nearest = nullptr;
    const auto gap = [&](const Waiting& other) { return std::abs(other.level - visitor.level); };
    for (const Waiting& other : queue)
        if (other.mode == mode && visitors.isHere(other.id) && (!nearest || gap(other) < gap(*nearest)))
            nearest = &other;
    if (!nearest) {
        queue.push_back({visitor.id, visitor.level, mode, call.uptime});
        return look(call);
    }
    rooms.openFor(nearest->id, visitor.id, mode, call);
    leave(nearest->id);
}

bool Queues::leave(int id)
{
    return std::erase_if(queue, [&](const Waiting& waiting) { return waiting.id == id; }) > 0;
}

void Queues::tell(Waiting& waiting, const QString& news)
{
    if (std::exchange(waiting.told, news) != news)
        visitors.tell(waiting.id, "Notification.queue", news);
}

// If nobody comes, a villager does.
void Queues::look(Call& call)
{
    due = never;
    const Value rules = call.world.rules("pvp")["queue"];
    std::vector<int> served;
    for (Waiting& waiting : queue) {
        const qint64 asksAround = waiting.since + rules["askAfterMilliseconds"].toInt();
        const qint64 findsOne = waiting.since + rules["villagerAfterMilliseconds"].toInt();
        tell(waiting, call.uptime < asksAround ? "Looking for somebody in the same mood…"
                                               : "Nobody yet. The reeds are passing it on.");
        if (call.uptime < findsOne)
            due = std::min(due, call.uptime < asksAround ? asksAround : findsOne);
        else if (const std::vector<int> willing = rooms.freeVillagers(waiting.level, 1, call); !willing.empty()) {
            rooms.openFor(waiting.id, willing[0], waiting.mode, call);
            served.push_back(waiting.id);
        }
    }
    for (const int id : served)
        leave(id);
}

} // namespace server::pvp
