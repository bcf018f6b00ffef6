/*
 * Holds the settlements by name and runs those that are due. Both kinds share one map, and each
 * entry has just one of its two functions set. settleAll gets a player or null, and by that picks
 * the kind to run.
 */
#include "server/Settlement.h"

#include <QDebug>

#include <map>

namespace server {
namespace {

struct Way {
    void (*ofEverybody)(Call&) = nullptr;
    void (*ofPlayer)(Player&, Call&) = nullptr;
};

// Filled before `main` begins, and only read after that.
std::map<QString, Way>& settlements()
{
    static std::map<QString, Way> settlements;
    return settlements;
}

void settleAll(Call& call, Player* player)
{
    for (const auto& [name, way] : settlements()) {
        // A rerun of the call gets past the settlement that failed before, because its name is
        // listed here.
        if (call.leftUnsettled.contains(name))
            continue;
        try {
            if (player && way.ofPlayer)
                way.ofPlayer(*player, call);
            else if (!player && way.ofEverybody)
                way.ofEverybody(call);
        } catch (const Refusal& refusal) {
            qCritical().noquote() << "What is due couldn't be settled:" << name << "-" << refusal.sentence;
            // Thrown on with the name, so that the catcher knows which one to leave out. The
            // settlements after it don't run in this attempt.
            throw FailedSettlement{refusal, name};
        }
    }
}

} // namespace

Settlement::Settlement(const QString& name, void (*ofEverybody)(Call&), const char* file)
{
    claimName("settlements", name, file);
    settlements().emplace(name, Way{.ofEverybody = ofEverybody});
}

Settlement::Settlement(const QString& name, void (*ofPlayer)(Player&, Call&), const char* file)
{
    claimName("settlements", name, file);
    settlements().emplace(name, Way{.ofPlayer = ofPlayer});
}

void settleDue(Call& call)
{
    settleAll(call, nullptr);
}

void settleDue(Player& player, Call& call)
{
    settleAll(call, &player);
}

} // namespace server
