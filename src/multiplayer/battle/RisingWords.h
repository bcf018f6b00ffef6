#pragma once

#include "Combat/rules/effects/Words.h"
#include "app/Main.h"
#include "platform/time/Scope.h"

#include <deque>

// A clip with these words, for the next.
Clip makeWords(Main& main, const combat::Words& words);

// The numbers and words that rise from the fighters and then go. A new one waits until those before it have made room.
class RisingWords {
public:
    explicit RisingWords(Clip scene);
    ~RisingWords();

    // They pass that face by.
    void add(const Clip& words, QPointF place, const QRectF& face = {});

private:
    struct Rising {
        Clip clip;
        QRectF room; // of its words, in the clip
        double startY;
        qint64 since = 0;

        QRectF place() const { return room.translated(clip.position()); }
    };

    void letWaitingRise();
    void rise();
    static double risen(const Rising& text);

    const Clip scene;
    std::deque<Rising> waiting, rising; // the oldest first
    Scope scope;
};
