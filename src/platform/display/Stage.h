#pragma once

#include "platform/display/Event.h"

// The root of what is shown, and the door through which input comes. There is one at a time; while it lives, the
// Clock's frames step every living clip, attached or not.
class Stage {
public:
    static constexpr int width = 1920, height = 1080;
    enum class Quality { Low, Medium, High, Best };

    Stage();
    ~Stage();
    static Stage& current();

    const Clip root;
    Quality quality = Quality::Medium;

    QPointF pointer() const;
    Clip elementAt(QPointF point) const; // the target that a press there would have; the root if nothing is there
    bool showsHand() const;
    Clip focus() const;
    void setFocus(const Clip& element); // empty: none

    // Input, from the window or a test, in stage coordinates.
    void pointerMoved(QPointF point);
    void pointerPressed(QPointF point);
    void pointerReleased(QPointF point);
    void pointerLeft(); // the mouse left the window, or the finger was lifted
    void wheelTurned(QPointF point, double notches);
    void keyPressed(int key, const QString& text = {}, Qt::KeyboardModifiers modifiers = {});
    void keyReleased(int key);

    // Delivers an event to its target and, if its type bubbles, to the ancestors.
    static void dispatch(Event event);
};
