#include "legacy/client/shell/MainProcess.h"

#include "legacy/client/data/CoreData.h"
#include "legacy/utils/Out.h"

namespace legacy {

namespace {
constexpr int ticksASecond = 2, ticksACycle = ticksASecond * 60 * 10, clanTicks = 30;
}

void MainProcess::start()
{
    CoreData& core = the<CoreData>();
    core.ZERO_NUMBER = 0;
    core.BASE_CRITICAL_CHANCE = 0.05;
    core.BASE_DODGE_CHANCE = 0.05;
    core.BASE_CRITICAL_MULTIPLIER = 1.5;
    core.DAMAGE_LIMIT = 10000;
    core.SKILL_TYPE_BONUS = 20.001 * 5.001;
    scope.clear();
    scope.every(1000 / ticksASecond, [this] { updateStateMachine(); });
}

// A state is due whenever its `tick` divides the counter. The counter is part of it, so that the first time comes after
// a whole period; near the end of a cycle it may come sooner, as everything is due at 0.
void MainProcess::addState(const State& state, int period, bool once, const QString& name)
{
    Out::debug("MainProcess", "addState :: tick >> " + QString::number(period));
    const int ticks = int(qint64(period) * ticksASecond / 1000);
    const int tick = ticks != 0 ? ticks + gameTick % ticks : 0;
    if (period != 0)
        Out::debug("MainProcess", "addState :: new tick >> " + QString::number(tick));

    const auto entry = std::make_shared<const Entry>(state.run, tick, once, name);
    if (const auto place = find(state); place != stateArr.end())
        *place = entry;
    else
        stateArr.push_back(entry);
}

// The place stays empty until the next tick, which may be passing over the list right now.
void MainProcess::removeState(const State& state)
{
    if (const auto place = find(state); place != stateArr.end()) {
        Out::debug("MainProcess", "removeState :: fn >> " + (*place)->refName + " found and removed.");
        place->reset();
    }
}

std::vector<MainProcess::EntryPtr>::iterator MainProcess::find(const State& state)
{
    return std::ranges::find_if(stateArr,
                                [&](const EntryPtr& entry) { return entry && entry->fn.lock() == state.run; });
}

void MainProcess::updateStateMachine()
{
    gameTick = (gameTick + 1) % ticksACycle;
    std::erase(stateArr, nullptr);
    for (size_t index = 0; index < stateArr.size(); ++index) { // it may grow meanwhile
        const EntryPtr entry = stateArr[index];
        if (entry && entry->tick != 0 && gameTick % entry->tick == 0 && !call(*entry) && stateArr[index] == entry)
            stateArr[index].reset();
    }
    if (const auto tellClan = updateClanTimer; tellClan && gameTick % clanTicks == 0) // it may take itself off
        tellClan();
}

// Whether it stays scheduled.
bool MainProcess::call(const Entry& entry) const
{
    const auto run = entry.fn.lock();
    if (!run)
        return false;
    Out::debug("MainProcess", "stateMachine :: calling >> " + entry.refName);
    try {
        (*run)();
        return !entry.once;
    } catch (const std::exception& error) {
        Out::error("MainProcess", QString("updateStateMachine :: err >> ") + error.what());
        return false;
    }
}

} // namespace legacy
