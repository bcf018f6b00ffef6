// Asking the server, and the convention by which it answers: status 1 is success, a status above 1 a refusal in words,
// anything else an error with a code.
#pragma once

#include "app/CatchUp.h"

// How a screen tells the player that the server hasn't done what it was asked.
struct FailureStyle {
    enum Popup { Toast, Notice };

    Popup refusal = Toast;
    bool errorScreen = true; // false: an error is told like a refusal
    QString unknown = "Unknown Error";
    QString prefix; // before the words of a refusal
    // For a lost connection or a server that has failed: other words than the usual, and another popup than a
    // refusal's.
    QString lost;
    std::optional<Popup> lostAs;
};

bool isSuccess(const Value& reply);
bool isRefusal(const Value& reply);   // a lost connection is one, too
bool endsSession(const Value& reply); // the only way on is the log-in, whatever a screen's style
void reportFailure(Main& main, const Value& reply, const FailureStyle& style = {});

// For a battle that will never begin: the server gives back what its start has cost. Other servers may not know how.
Request callingOff(const Value& code);

Value withCredentials(bool keyFirst, std::initializer_list<Value> more);

// The arguments of a call made in the character's name: its id and the session key, and then these.
template <class... More>
Value asPlayer(const More&... more)
{
    return withCredentials(false, {Value(more)...});
}

// The same for the services that take the session key before the id.
template <class... More>
Value asPlayerKeyFirst(const More&... more)
{
    return withCredentials(true, {Value(more)...});
}

// Screens make one with `ask` or `change`; what isn't a screen fills it in.
struct Call {
    Request request;
    // It changes something on the server, so it leaves once. If the reply is lost, the game finds out what has become
    // of it (`CatchUp`). Anything else may be sent twice.
    bool isChange = false;

    Main::OnReply apply;     // what success changes in the player's state; the HUD follows
    Main::OnReply onSuccess; // after that
    // Answers whether the player has been told; if not, the convention does it.
    std::function<bool(const Value&)> onFailure;
    Main::Action afterFailure; // once it has been told
    Main::Action reload;       // after a lost reply to a change: shows what the server has now
    Main::Action lookAgain;    // the same after a refusal
    // A battle whose start was never answered is called off, and costs nothing. This is its code, if the game knows it.
    std::optional<Value> startsBattle;

    FailureStyle style;
    CatchUp::Cover cover = CatchUp::Always;
    bool tellsFailure = true;
    bool untilAnswered = false;
    std::weak_ptr<void> suspense; // while it lasts, the HUD doesn't follow

    void send(Main& main) &&;
};
