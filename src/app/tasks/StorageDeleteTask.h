#pragma once

#include "app/Main.h"
#include "app/tasks/ITask.h"

// Throws away the assets that earlier runs have stored, if the server asks for it: once for each build.
// What the launcher has verified stays.
class StorageDeleteTask : public ITask {
public:
    explicit StorageDeleteTask(Main& main) : main(main) {}

    void start(Splash& splash) override;

private:
    Main& main;
};
