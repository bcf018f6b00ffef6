#pragma once

#include "Combat/rules/effects/Words.h"
#include "app/Main.h"
#include "platform/time/Scope.h"

#include <deque>

// A clip with these words, for the next.
Clip makeWords(Main& main, const combat::Words& words);

// The numbers and words that rise from the fighters and then go. A new one pushes those that it would cover out of its
// way.
class RisingWords {
public:
    explicit RisingWords(Clip scene);
    ~RisingWords();

    void add(const Clip& words, QPointF place);

private:
    struct Rising {
        Clip clip;
        QRectF room; // of its words, in the clip
        double startY;
        qint64 since;
    };

    void makeRoomForNewest();
    void rise();
    static double risen(const Rising& text);

    const Clip scene;
    std::deque<Rising> rising; // the oldest first
    Scope scope;
};
