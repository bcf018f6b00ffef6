#pragma once

#include "app/Main.h"
#include "app/tasks/ITask.h"
#include "platform/time/Scope.h"

// Keeps the stored assets true to the server, through the asset sync. Where that can't be done, they are thrown away if
// the server asks for it: once for each build. What the launcher has verified stays.
class StorageDeleteTask : public ITask {
public:
    using Done = std::function<void(bool hasFinished)>;
    struct Sync {
        std::function<void(Splash&, bool reset, const Done& done)> run; // `reset`: the server asks for a wipe
        Main::Action abort;
    };

    StorageDeleteTask(Main& main, Sync sync) : main(main), sync(std::move(sync)) {}

    void start(Splash& splash) override;

private:
    bool isWipeDue() const;
    void onSynced(Splash& splash, bool hasFinished);
    void wipe();

    Main& main;
    const Sync sync;
    Scope scope;
};
