#pragma once

#include "platform/display/Event.h"

namespace display {
class Pointer;
class Timelines;
} // namespace display

// The root of what is shown, and the door through which input comes. There is one at a time; while it lives, the
// Clock's frames step every living clip, attached or not.
class Stage {
public:
    static constexpr int width = 1920, height = 1080;
    static constexpr int unhurried = 1000; // milliseconds between two taps of a hand that looks first
    enum class Quality { Low, Medium, High, Best };

    Stage();
    ~Stage();
    Stage(const Stage&) = delete;
    static bool exists(); // on this thread
    static Stage& current();

    const Clip root;
    Quality quality = Quality::Medium;

    QPointF pointer() const;
    bool isPointerDown() const;
    void cancelClick();                  // the press under way has become a gesture: its release is no click
    Clip elementAt(QPointF point) const; // the target that a press there would have; the root if nothing is there
    bool showsHand() const;
    // A game that draws a pointer of its own hides the window's for as long as it holds the answer.
    std::shared_ptr<void> hidePointer();
    bool isPointerHidden() const { return !pointerHider.expired(); }
    Clip focus() const;
    void setFocus(const Clip& element); // empty: none

    // Whether the player brings about what happens now, by an input or by a question that an input has sent to a
    // server. All else happens by itself.
    bool isPlayersDoing() const { return playersDoing; }
    // For what a tap only makes the game notice: what `act` changes, or asks for, isn't the player's doing.
    void runByItself(const std::function<void()>& act);
    // For whoever asks a server: the answer is to be called with what hears the reply, when it has come. If a tap asks,
    // a hurried second one doesn't count from then on.
    using Reply = std::function<void(const std::function<void()>& hear)>;
    Reply expectReply();

    // Input, from the window or a test, in stage coordinates. Each call is a whole event of the Clock.
    // `pause` is the time since the press before, in milliseconds: a hurried second tap may not count, see LastTap.
    void pointerMoved(QPointF point);
    void pointerPressed(QPointF point, qint64 pause = unhurried);
    void pointerReleased(QPointF point);
    void pointerLeft(); // the mouse left the window, or the finger was lifted
    void wheelTurned(QPointF point, double notches);
    void keyPressed(int key, const QString& text = {}, Qt::KeyboardModifiers modifiers = {});
    void keyReleased(int key);

    // Delivers an event to its target and, if its type bubbles, to the ancestors.
    static void dispatch(Event event);

private:
    friend class Clip;

    void input(const std::function<void()>& handle);
    void catchUp();
    Clip keyTarget();

    std::unique_ptr<display::Timelines> timelines;
    std::unique_ptr<display::Pointer> hand;
    std::weak_ptr<Element> focused;
    std::weak_ptr<void> pointerHider;
    bool playersDoing = false;
};
