#pragma once

#include "app/Main.h"
#include "app/tasks/ITask.h"
#include "platform/time/Scope.h"

// The first step, before any word with the server: the storage folder, the saved options, the click sound.
class InitTask : public ITask {
public:
    explicit InitTask(Main& main) : main(main) {}

    void start(Splash& splash) override;

private:
    Main& main;
    Scope keys; // F3, for the whole run
};
