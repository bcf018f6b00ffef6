#pragma once

#include "platform/display/Clip.h"

struct Event {
    enum Type {
        // The pointer: mouse and touch alike. These bubble.
        Press,
        Release,
        Click,
        Move,
        Over,
        Out,
        Wheel,
        // The pointer enters or leaves an element together with its children. These don't bubble.
        RollOver,
        RollOut,
        // From the focused element, or else the stage; they bubble.
        KeyDown,
        KeyUp,
        FocusIn,
        FocusOut,
        // From a text: the player changed it, pressed Enter in it, clicked a link in it. They bubble.
        Change,
        Enter,
        Link,
        // To an element and all within it.
        AddedToStage,
        RemovedFromStage,
        // To the stage's root.
        Activate,
        Deactivate,
        KeyboardClosed,
    };

    Type type;
    Clip target;  // where it began
    Clip current; // whose listener is running
    QPointF stagePoint;
    double wheel = 0; // notches; above 0 is away from the player
    int key = 0;      // a Qt::Key
    Qt::KeyboardModifiers modifiers;
    QString text; // what a key types; a link's address
    bool stopped = false;

    void stop() { stopped = true; } // it bubbles no further
};

// Whether anybody listens for that type on the element itself.
bool hasListener(const Clip& element, Event::Type type);
