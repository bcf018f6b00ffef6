/*
 * Loads the movies of one fill several at a time and hands them out strictly by place. Arrivals
 * wait in the round's map until `next` reaches them; placeArrived passes on the unbroken run from
 * there and ends the fill after the last place. A timer, renewed by progress, gives up the place
 * that holds back the rest.
 */
#include "app/kit/lists/SlotFiller.h"

#include "app/Log.h"

SlotFiller::SlotFiller(Screen& screen) : ScreenPart(screen)
{
    queue.onProgress = [this](double) { renewPatience(); };
}

void SlotFiller::fill(const QStringList& paths, Fill each, Main::Action done)
{
    stop();
    running = std::make_shared<Round>(Round{paths, std::move(each), std::move(done), {}});
    loadRest();
    placeArrived();
}

void SlotFiller::stop()
{
    running.reset();
    patience.stop();
    queue.clear();
}

void SlotFiller::loadRest()
{
    for (int place = running->next; place < running->paths.size(); ++place)
        if (!running->arrived.contains(place))
            queue.add({running->paths[place]}, [this, place](const Loaded& loaded) {
                loaded.content.stopAll();
                running->arrived[place] = loaded;
                placeArrived();
            });
    renewPatience();
}

void SlotFiller::placeArrived()
{
    // A hold of its own on the round: `each` may stop this fill or start another, which replaces
    // `running`, and the comparison after the call then ends the loop.
    const auto round = running;
    while (const auto arrived = round->arrived.extract(round->next)) {
        Loaded& loaded = arrived.mapped();
        if (loaded.ok())
            loaded.content = Clip::of(*loaded.movie); // the first would have played on while it waited
        else
            Log::warning("SlotFiller", loaded.error);
        round->each(round->next++, loaded);
        loaded.content.stopAll(); // what the slot hasn't taken of it
        if (running != round)
            return;
    }
    if (round->next < round->paths.size())
        return;
    // Ended before `done` runs, so that `done` can start the next fill without having it stopped
    // here.
    stop();
    if (round->done)
        round->done();
}

// A slow line is shared by all that is under way, so whatever comes of it counts.
void SlotFiller::renewPatience()
{
    constexpr int longestSilence = 20'000;
    patience.stop();
    patience = scope.after(longestSilence, [this] { giveUpNext(); });
}

void SlotFiller::giveUpNext()
{
    const QString path = running->paths[running->next];
    running->arrived[running->next] = {.path = path, .error = path + " takes too long"};
    // Without this, movies still under way would be queued twice: loadRest asks again for each
    // place that has no entry in `arrived`.
    queue.clear();
    loadRest();
    placeArrived();
}
