// A hurried hand taps twice before it can see what the first tap has done. So the second doesn't count if something
// else lies there by now, or if what the first has asked for has come.
#pragma once

#include "platform/display/Listeners.h"

class Stage;

namespace display {

class LastTap {
public:
    explicit LastTap(const Stage& stage) : stage(stage) {}

    // Whether a press counts that comes so many milliseconds after the one before. If so it is now the last.
    bool accept(QPointF press, qint64 pause);

    std::function<void()> expectReply() const; // to be called when it has come
    void forget() { age = longAgo; }           // it was no tap
    bool isNear(QPointF place) const;

private:
    // What a tap acts on, and by which listeners.
    struct Aim {
        std::weak_ptr<Element> thing;
        std::vector<std::weak_ptr<Listener>> listeners;
        Value meaning; // of the slot that it is in
        bool isNothing = true, isQuick = false;
    };
    Aim aimAt(QPointF place) const;
    bool isBlind(QPointF press) const;

    static constexpr qint64 longAgo = 1'000'000;

    const Stage& stage;
    QPointF point;
    qint64 age = longAgo; // milliseconds
    Aim aim;
    std::shared_ptr<bool> hasReply = std::make_shared<bool>();
};

} // namespace display
