#pragma once

#include "legacy/client/Context.h"
#include "platform/time/Scope.h"

namespace legacy {

// Two ticks a second drive what is scheduled.
class MainProcess : Member {
public:
    // A member of whoever schedules it: so it can be told from every other, and ends with its owner.
    class State {
    public:
        explicit State(std::function<void()> run) : run(std::make_shared<std::function<void()>>(std::move(run))) {}

    private:
        friend class MainProcess;

        const std::shared_ptr<std::function<void()>> run;
    };

    explicit MainProcess(Context& context) : Member(context) {}

    void start(); // once the shell is wired

    // Again with the same state replaces it. Periods are in milliseconds; one below 500 never comes.
    void addState(const State& state, int period = 0, bool once = false, const QString& name = {});
    void removeState(const State& state);

    std::function<void()> updateClanTimer;   // every 15 seconds
    std::function<void()> updateEnergyTimer; // nobody calls it
    Value fbInviteRecord = nullptr;          // nor reads this: both are left to the panels' movies

private:
    struct Entry {
        std::weak_ptr<std::function<void()>> fn;
        int tick;
        bool once;
        QString refName;
    };
    using EntryPtr = std::shared_ptr<const Entry>; // null once it is removed
    std::vector<EntryPtr>::iterator find(const State& state);
    void updateStateMachine();
    bool call(const Entry& entry) const;

    int gameTick = 0;
    std::vector<EntryPtr> stateArr;
    Scope scope;
};

} // namespace legacy
