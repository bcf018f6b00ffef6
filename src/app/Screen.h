#pragma once

#include "app/Call.h"
#include "app/kit/EventHandler.h"
#include "app/kit/Kestrova.h"

class ScreenPart;

// A screen or popup: a clip and the code behind it. Its constructor wires, its handlers act, and whatever it has
// started through the members here ends with it.
//
// A handler is a method of the screen or any function; the arguments that follow it are handed to it.
class Screen : public ClipOwner, public std::enable_shared_from_this<Screen> {
public:
    Screen(Main& main, const QString& className) : Screen(main, main.create(className)) {}
    Screen(Main& main, Clip content);
    ~Screen() override;

    // Closes it; a second call does nothing.
    void destroy() final;
    bool isClosed() const { return closed; }

    const Clip clip;

protected:
    class PendingCall;

    // What else must happen when it closes. It runs first, with everything still in place.
    virtual void onDestroy() {}

    template <class Handler, class... Arguments>
    void onClick(const Clip& button, Handler handler, Arguments... arguments)
    {
        on(button, Event::Click, handler, arguments...);
    }
    void offClick(const Clip& button) { eventHandler.removeListener(button, Event::Click); }

    // `onClick` for a button that also gets its label and wakes from grey; see EventHandler. The handler may be
    // nullptr.
    template <class Handler, class... Arguments>
    void initButton(const Clip& button, Handler handler, const QString& label = {}, Arguments... arguments)
    {
        if constexpr (std::is_null_pointer_v<Handler>)
            eventHandler.initButton(button, {}, label);
        else
            eventHandler.initButton(button, bound(handler, arguments...), label);
    }
    void initButtonDisable(const Clip& button, const QString& label = {})
    {
        eventHandler.initButtonDisable(button, label);
    }
    void removeButtonListener(const Clip& button) { eventHandler.removeButtonListener(button); }

    template <class Handler, class... Arguments>
    void on(const Clip& target, Event::Type type, Handler handler, Arguments... arguments)
    {
        eventHandler.addListener(target, type, [action = bound(handler, arguments...)](Event&) { action(); });
    }

    template <class Handler>
    void atFrame(int frame, Handler handler)
    {
        atFrame(clip, frame, handler);
    }
    template <class Handler, class... Arguments>
    void atFrame(const Clip& timeline, int frame, Handler handler, Arguments... arguments)
    {
        scope.atFrame(timeline, frame, bound(handler, arguments...));
    }

    template <class Handler, class... Arguments>
    Running after(int milliseconds, Handler handler, Arguments... arguments)
    {
        return scope.after(milliseconds, bound(handler, arguments...));
    }

    // Asks the server behind the loading overlay. On success `apply` changes the player's state, whether or not the
    // screen still stands, the HUD follows, and `show` runs if it does. A failure is told in the screen's `failures`.
    template <class Show, class... Before> // `show` gets these before the reply
    PendingCall call(const QString& method, const Value& arguments, Main::OnReply apply, Show show, Before... before);
    template <class Show>
    PendingCall call(const QString& method, const Value& arguments, Show show);

    // For a screen that changes something on the server: the handler asks for what it shows. It runs when the reply to
    // one of its changes was lost, as soon as the player's state has caught up with the server's.
    template <class Handler, class... Arguments>
    void reloadWith(Handler handler, Arguments... arguments)
    {
        setReload(bound(handler, arguments...));
    }

    // Lays a question over the screen; the handler runs if the player confirms.
    template <class Handler, class... Arguments>
    void confirm(const QString& question, Handler handler, Arguments... arguments)
    {
        askToConfirm(question, scope.guard(bound(handler, arguments...)));
    }

    // Hides the village and the HUD for as long as this screen stands.
    void coverHub() { hubCover = main.coverHub(); }

    template <class Member, class Owner>
    static Owner* ownerOf(Member Owner::*);

    Main& main;
    Scope scope;
    EventHandler eventHandler;
    Kestrova icons;
    FailureStyle failures;
    Main::Action reload; // see `reloadWith`

private:
    friend ScreenPart;

    // `Later` is what the handler gets after its own arguments.
    template <class... Later, class Handler, class... Arguments>
    std::function<void(Later...)> bound(Handler handler, Arguments... arguments)
    {
        if constexpr (std::is_member_function_pointer_v<Handler>)
            return boundIfItFits<Later...>(handler, static_cast<decltype(ownerOf(handler))>(this), arguments...);
        else
            return boundIfItFits<Later...>(handler, arguments...);
    }

    // A handler that doesn't fit goes no further than this, where it would otherwise fill pages with errors.
    template <class... Later, class Handler, class... Arguments>
    static std::function<void(Later...)> boundIfItFits(Handler& handler, const Arguments&... arguments)
    {
        constexpr bool fits = std::is_invocable_v<Handler&, const Arguments&..., Later...>;
        static_assert(fits, "A handler takes the arguments that follow it and then, if it is a call's, the reply.");
        if constexpr (fits)
            return std::bind_front(handler, arguments...);
        else
            return {};
    }

    void askToConfirm(const QString& question, Main::Action confirmed);
    void setReload(Main::Action ask);

    std::vector<ScreenPart*> screenParts;
    Main::Hold hubCover;
    Main::Hold suspense;
    bool closed = false;
    bool isReloading = false;
};

// A call leaves at the end of the statement that makes it; until then it can be told how it differs from the rule.
class Screen::PendingCall {
public:
    PendingCall(Screen& screen, Call call) : screen(screen), call(std::move(call)) {}
    PendingCall(const PendingCall&) = delete;
    ~PendingCall() { std::move(call).send(screen.main); }

    PendingCall& withoutOverlay(); // unless a reply is lost
    PendingCall& whilePlaying();   // not even then: a game goes on that can't wait
    PendingCall& changing();       // something on the server, but not what the player has, as one with an `apply` does
    PendingCall& idempotent();     // sent twice it does what it does once, so a lost reply is a failure like any other
    PendingCall& reconnecting();
    PendingCall& calledOffBy(const QString& method); // see `Call::callOff`
    // For a prize that is yet to be revealed: the HUD follows only when the screen refreshes it, or closes.
    PendingCall& inSuspense();

    // For the first call of a screen, without which it has nothing to show. Once a failure has been told, the screen
    // closes; or it stands, and this button closes it at once, whatever else it does or is yet to do. In a reload the
    // first leaves it standing, and so does `expecting`.
    PendingCall& orClose();
    PendingCall& closableBy(const Clip& button);

    // For the first call of a panel that other servers bring with code of their own, and whose service they lack.
    // Without this field in the answer the panel closes, on a notice with that title; after a failure, too, it closes.
    PendingCall& expecting(const QString& field, const QString& title);

    // The screen deals with a failure itself, and tells the player, if at all, with `reportFailure`.
    template <class Handler>
    PendingCall& otherwise(Handler handler)
    {
        return onFailure(screen.bound<const Value&>(handler));
    }

    // For what the player hasn't asked for, as when a time is over: no overlay comes up in the middle of something
    // else, and of a failure only the end of the session is told.
    void unseen()
    {
        whilePlaying();
        call.isUnseen = true;
    }

private:
    PendingCall& onFailure(Main::OnReply handler);

    Screen& screen;
    Call call;
};

template <class Show, class... Before>
Screen::PendingCall Screen::call(const QString& method, const Value& arguments, Main::OnReply apply, Show show,
                                 Before... before)
{
    return {*this, Call{.method = method,
                        .arguments = arguments,
                        .effect = apply ? CatchUp::OnPurse : CatchUp::Nothing,
                        .apply = std::move(apply),
                        .onSuccess = scope.guard(bound<const Value&>(show, before...)),
                        .reload = reload,
                        .style = failures}};
}

template <class Show>
Screen::PendingCall Screen::call(const QString& method, const Value& arguments, Show show)
{
    return call(method, arguments, nullptr, show);
}

// Builds a screen, which its clip holds from the moment it has a parent.
template <class Kind, class... Arguments>
std::shared_ptr<Kind> makeScreen(Main& main, Arguments&&... arguments)
{
    auto screen = std::make_shared<Kind>(main, std::forward<Arguments>(arguments)...);
    screen->clip.setOwner(screen);
    return screen;
}

// Builds a screen and lays it on top within `parent`, unless it has closed in its constructor.
template <class Kind, class... Arguments>
std::shared_ptr<Kind> showScreen(const Clip& parent, Main& main, Arguments&&... arguments)
{
    auto screen = makeScreen<Kind>(main, std::forward<Arguments>(arguments)...);
    if (!screen->isClosed())
        parent.add(screen->clip);
    return screen;
}
