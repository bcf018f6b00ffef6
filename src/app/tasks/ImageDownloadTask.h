#pragma once

#include "app/Main.h"
#include "app/tasks/ITask.h"
#include "platform/io/LoadQueue.h"
#include "platform/time/Scope.h"

// Fetches the running events into `EventHubState.event_data`. A seasonal event whose picture arrives gets it as
// `image`: the bytes of its file, which swf::readPicture is known to take. The game does without any of this if it
// must, and without the pictures that are too large, or too many, to be kept.
class ImageDownloadTask : public ITask {
public:
    explicit ImageDownloadTask(Main& main) : main(main) {}

    void start(Splash& splash) override;

private:
    void onReply(const Value& reply);
    void onError();
    void onPicture(Value event, const Loaded& loaded);
    void finish();

    Main& main;
    Splash* splash = nullptr;
    Value events;
    int handled = 0;
    qint64 room = 64 << 20; // bytes, for all pictures together
    LoadQueue queue{12};
    Scope scope;
};
