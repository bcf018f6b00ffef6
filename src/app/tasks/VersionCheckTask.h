#pragma once

#include "app/Main.h"
#include "app/tasks/ITask.h"
#include "platform/time/Scope.h"

// Asks the server whether this build may play, and for what the run needs: the password cipher's values and the
// addresses of assets, chat and PvP. Any answer but yes stops the start-up.
class VersionCheckTask : public ITask {
public:
    // The offer of a newer application package, which runs beside this task and outlives it.
    struct Offer {
        Main::Action check, serverOutdated;
    };

    VersionCheckTask(Main& main, Offer offer) : main(main), offer(std::move(offer)) {}

    void start(Splash& splash) override;

private:
    void onReply(const Value& reply);
    void onError(const Value& error);

    Main& main;
    const Offer offer;
    Splash* splash = nullptr;
    int errorCount = 0;
    Scope scope;
};
