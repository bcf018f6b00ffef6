#pragma once

#include "app/Main.h"
#include "app/tasks/ITask.h"
#include "platform/io/LoadQueue.h"

// Fetches the colours that some players' names are written in. The game does without them if it must.
class ColorCheckTask : public ITask {
public:
    explicit ColorCheckTask(Main& main) : main(main) {}

    void start(Splash& splash) override;

private:
    void onLoaded(const Loaded& loaded);

    Main& main;
    LoadQueue queue{1};
};
