// The mouse or the finger: turns moves, presses and releases into the events of the elements under it.
#pragma once

#include "platform/display/LastTap.h"

class Stage;

namespace display {

class Pointer {
public:
    explicit Pointer(Stage& stage) : stage(stage), lastTap(stage) {}

    QPointF position() const { return point; }
    bool isDown() const { return down; }
    bool showsHand() const;

    void move(QPointF to);
    void press(QPointF at, qint64 pause);
    void release(QPointF at);
    void leave();
    void turnWheel(QPointF at, double notches);
    void lookAgain(); // at what lies under it, since the tree has changed

    void cancelClick();
    std::function<void()> expectReply() const;
    void startDrag(const Clip& clip, std::optional<QRectF> limits);
    void stopDrag(const Clip& clip);

private:
    using Trail = std::vector<std::weak_ptr<Element>>; // a lineage as it was, which keeps nothing alive

    struct Drag {
        std::weak_ptr<Element> element;
        QPointF grip; // from the pointer to the element, in its parent
        std::optional<QRectF> limits;
    };

    void arriveAt(QPointF to);
    void send(Event::Type type, const Elements& route) const;
    Elements clickRoute(const Elements& released) const;
    void showButtonFaces();
    void pullDragged() const;

    Stage& stage;
    QPointF point;
    bool present = false, down = false;
    Trail hovered, pressed, litButtons;
    std::weak_ptr<Element> pressedButton;
    qint64 pressedAt = 0; // by the Clock
    Drag drag;
    LastTap lastTap;
    bool isTapping = false; // tells of a press or a release
};

} // namespace display
