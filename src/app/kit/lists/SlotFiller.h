#pragma once

#include "app/kit/ScreenPart.h"

// Fills a row of slots with their movies, in their order: several travel at a time, and one that comes early waits for
// those before it.
class SlotFiller : public ScreenPart {
public:
    using Fill = std::function<void(int place, const Loaded&)>;

    explicit SlotFiller(Screen& screen);

    // Drops the fill under way. `each` also hears of a movie that has failed, or that holds up the others when nothing
    // has come for twenty seconds, and the fill goes on with the next. Without any paths, `done` runs at once.
    void fill(const QStringList& paths, Fill each, Main::Action done = {});
    void stop();
    bool isFilling() const { return bool(running); }

private:
    struct Round {
        QStringList paths;
        Fill each;
        Main::Action done;
        std::map<int, Loaded> arrived; // by place, and not yet in their slots
        int next = 0;
    };

    void onDestroy() override { stop(); }
    void loadRest();
    void placeArrived();
    void renewPatience();
    void giveUpNext();

    LoadQueue queue{6};
    std::shared_ptr<Round> running;
    Running patience;
};
