// Asking the server, and the convention by which it answers: status 1 is success, a status above 1 a refusal in words,
// anything else an error with a code.
#pragma once

#include "app/CatchUp.h"

// How a screen tells the player that a call has failed.
struct FailureStyle {
    enum Popup { Toast, Notice };

    Popup refusal = Toast;
    bool errorScreen = true; // false: an error is told like a refusal
    QString unknown = "Unknown Error";
};

bool isSuccess(const Value& reply);
bool isRefusal(const Value& reply);   // a lost connection is one, too
bool endsSession(const Value& reply); // the only way on is the log-in, whatever a screen's style
void reportFailure(Main& main, const Value& reply, const FailureStyle& style = {});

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

struct Call {
    QString method;
    Value arguments;

    CatchUp::Effect effect = CatchUp::Nothing; // whatever has one is never sent twice, unless it is to `reconnect`

    Main::OnReply apply;     // what success changes in the player's state; the HUD follows
    Main::OnReply onSuccess; // after that
    // Answers whether the player has been told; if not, the convention does it.
    std::function<bool(const Value&)> onFailure;
    Main::Action afterFailure; // once it has been told
    Main::Action reload;       // after a lost reply to a change: shows what the server has now
    QString callOff;           // and before that, this call gives back the price of a battle that will never begin

    FailureStyle style;
    CatchUp::Cover cover = CatchUp::Always;
    bool reconnect = false;
    bool isUnseen = false;        // the player hasn't asked for it, and hears of no failure but the end of the session
    std::weak_ptr<void> suspense; // while it lasts, the HUD doesn't follow

    void send(Main& main) &&;
};
