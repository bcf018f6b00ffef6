#include "app/kit/lists/SlotFiller.h"

#include "app/Log.h"

void SlotFiller::fill(const QStringList& paths, Fill each, Main::Action done)
{
    stop();
    running = std::make_shared<Round>(Round{paths, std::move(each), std::move(done)});
    loadNext();
}

void SlotFiller::stop()
{
    running.reset();
    watchdog.stop();
    queue.clear();
}

void SlotFiller::loadNext()
{
    if (running->place == running->paths.size()) {
        if (const auto ended = std::exchange(running, nullptr); ended->done)
            ended->done();
        return;
    }
    constexpr int patience = 20'000;
    const QString path = running->paths[running->place];
    queue.add({path}, [this](const Loaded& loaded) { take(loaded); });
    watchdog = scope.after(patience, [this, path] {
        queue.clear();
        take({.path = path, .error = path + " takes too long"});
    });
}

void SlotFiller::take(const Loaded& loaded)
{
    watchdog.stop();
    if (!loaded.ok())
        Log::warning("SlotFiller", loaded.error);
    const auto round = running;
    round->each(round->place++, loaded);
    loaded.content.stopAll(); // what the slot hasn't taken of it
    if (running == round)
        loadNext();
}
