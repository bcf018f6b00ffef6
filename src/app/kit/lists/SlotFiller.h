#pragma once

#include "app/kit/ScreenPart.h"

// Loads the movies of a row of slots, one at a time and in their order.
class SlotFiller : public ScreenPart {
public:
    using Fill = std::function<void(int place, const Loaded&)>;

    explicit SlotFiller(Screen& screen) : ScreenPart(screen) {}

    // Drops the fill under way. `each` also hears of a movie that has failed, or hasn't come in twenty seconds, and the
    // fill goes on with the next. Without any paths, `done` runs at once.
    void fill(const QStringList& paths, Fill each, Main::Action done = {});
    void stop();
    bool isFilling() const { return bool(running); }

private:
    struct Round {
        QStringList paths;
        Fill each;
        Main::Action done;
        int place = 0;
    };

    void onDestroy() override { stop(); }
    void loadNext();
    void take(const Loaded& loaded);

    LoadQueue queue{1};
    std::shared_ptr<Round> running;
    Running watchdog;
};
