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

    // Two ways to ask the server, each behind the loading overlay. `ask` is for what may be asked twice; `change` is
    // for all else, so it leaves once, and if its reply is lost the game finds out what has become of it (`CatchUp`).
    //
    //     ask("FriendService.getFriends", asPlayer(page), &Social::show);
    //     change("FriendService.buyItem", asPlayer(offerId), applyExchange, &Shop::onBought);
    //     change(Clan.createClan(name), paying({"token", 1000}), &ClanCreate::enterClan);
    //
    // On success the first function, if there are two, changes the player's state, whether or not the screen still
    // stands, and the HUD follows; then the handler runs if it does. The handler gets the arguments that follow it, and
    // the reply if it takes one. A failure is told in the screen's `failures`.
    template <class... Handlers>
    PendingCall ask(const Request& request, Handlers... handlers);
    template <class... Handlers>
    PendingCall ask(const QString& method, const Value& arguments, Handlers... handlers);
    template <class... Handlers>
    PendingCall change(const Request& request, Handlers... handlers);
    template <class... Handlers>
    PendingCall change(const QString& method, const Value& arguments, Handlers... handlers);

    // For a screen that changes something on the server: the handler asks anew for what it shows, and keeps the page
    // and the choice. It runs when the reply to one of its changes was lost, as soon as the player's state has caught
    // up with the server's, and when one is refused that is made with `orLookAgain`.
    template <class Handler, class... Arguments>
    void reloadWith(Handler handler, Arguments... arguments)
    {
        setReload(bound(handler, arguments...));
    }

    // For a screen that shows what there is today: it also reloads when the player's next day begins.
    void reloadDaily() { newDay = main.followDay(reload); }

    // Lays a question over the screen; the handler runs if the player confirms.
    template <class Handler, class... Arguments>
    void confirm(const QString& question, Handler handler, Arguments... arguments)
    {
        askToConfirm(question, scope.guard(bound(handler, arguments...)));
    }

    // Shows the player what was won `inSuspense`, as closing the screen does.
    void tellPrize();
    void endSuspense(); // the screen has shown it in a way of its own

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

    // `Later` is what the handler gets after its own arguments, if it takes that.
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
        constexpr bool takesAll = std::is_invocable_v<Handler&, const Arguments&..., Later...>;
        constexpr bool fits = takesAll || std::is_invocable_v<Handler&, const Arguments&...>;
        static_assert(fits, "A handler takes the arguments that follow it and then, if it likes, a call's reply.");
        if constexpr (takesAll)
            return std::bind_front(handler, arguments...);
        else if constexpr (fits)
            return [bound = std::bind_front(handler, arguments...)](const Later&...) mutable { bound(); };
        else
            return {};
    }

    template <class First, class... Rest>
    PendingCall prepare(bool isChange, const Request& request, First first, Rest... rest);
    PendingCall prepareCall(bool isChange, const Request& request, Main::OnReply apply, Main::OnReply show);

    void askToConfirm(const QString& question, Main::Action confirmed);
    void setReload(Main::Action ask);

    std::vector<ScreenPart*> screenParts;
    Main::Hold hubCover, newDay;
    std::vector<Main::Action> untoldPrizes; // each tells one
    bool closed = false;
    // Why it asks: what a reload asks in turn is part of it.
    enum Reason { Anything, Reload, Refusal } reason = Anything;
};

// A request leaves at the end of the statement that makes it; until then it can be told how it differs from the rule.
class Screen::PendingCall {
public:
    PendingCall(Screen& screen, Call call) : screen(screen), call(std::move(call)) {}
    PendingCall(const PendingCall&) = delete;
    ~PendingCall() { std::move(call).send(screen.main); }

    PendingCall& withoutOverlay(); // one comes up only if the reply to a change is lost
    // For what the player hasn't asked for, as when a time is over: no overlay comes up in the middle of something
    // else, and of a failure only the end of the session is told.
    PendingCall& unseen();
    PendingCall& untilAnswered(); // for a change, too, if the server acts on it only once however often it comes
    // It is called off if the start was never answered, and then costs nothing. Where the game chooses the code, it
    // says which.
    PendingCall& startsBattle(const Value& code = {});
    // For a prize that the screen is yet to reveal, which the reply has in that field: the HUD follows only then, or
    // when the screen closes, and in any case the player is told.
    PendingCall& inSuspense(const QString& prize, const QString& background = "default");

    // For the first request of a screen, without which it has nothing to show. Once a failure has been told, the screen
    // closes; or it stands, and this button closes it at once, whatever else it does or is yet to do. In a reload the
    // first leaves it standing.
    PendingCall& orClose();
    PendingCall& closableBy(const Clip& button);
    // The same for a panel that other servers bring with code of their own, and whose service they lack. If it fails or
    // comes without this field, that is told in a notice with that title.
    PendingCall& orUnavailable(const QString& title, const QString& field);

    // For what somebody else may have forestalled. If it is refused, the screen asks anew for what it shows, by its
    // `reloadWith`. If that fails, what stands stays, and no more is said.
    PendingCall& orLookAgain();

    PendingCall& refusedAs(const QString& prefix); // before the words of a refusal
    // What is said if the connection is lost or the server has failed. After a change the first holds only for a server
    // that has failed, and if nothing of the player's has changed.
    PendingCall& orMessage(const QString& text);
    PendingCall& orNotice(const QString& text);

    // The screen deals with a failure itself, and tells the player, if at all, with `reportFailure`.
    template <class Handler>
    PendingCall& otherwise(Handler handler)
    {
        return onFailure(false, screen.bound<const Value&>(handler));
    }
    // The same for a server that says no; what is lost is told as usual.
    template <class Handler>
    PendingCall& ifRefused(Handler handler)
    {
        return onFailure(true, screen.bound<const Value&>(handler));
    }
    // What follows any failure, once it has been told.
    template <class Handler>
    PendingCall& afterFailure(Handler handler)
    {
        call.afterFailure = screen.scope.guard(screen.bound(handler));
        return *this;
    }

private:
    PendingCall& onFailure(bool onlyIfRefused, Main::OnReply handler);

    Screen& screen;
    Call call;
};

template <class First, class... Rest>
Screen::PendingCall Screen::prepare(bool isChange, const Request& request, First first, Rest... rest)
{
    if constexpr (sizeof...(Rest) == 0 || std::is_member_function_pointer_v<First>)
        return prepareCall(isChange, request, nullptr, bound<const Value&>(first, rest...));
    else
        return prepareCall(isChange, request, first, bound<const Value&>(rest...));
}

template <class... Handlers>
Screen::PendingCall Screen::ask(const Request& request, Handlers... handlers)
{
    return prepare(false, request, handlers...);
}

template <class... Handlers>
Screen::PendingCall Screen::ask(const QString& method, const Value& arguments, Handlers... handlers)
{
    return prepare(false, {method, arguments}, handlers...);
}

template <class... Handlers>
Screen::PendingCall Screen::change(const Request& request, Handlers... handlers)
{
    return prepare(true, request, handlers...);
}

template <class... Handlers>
Screen::PendingCall Screen::change(const QString& method, const Value& arguments, Handlers... handlers)
{
    return prepare(true, {method, arguments}, handlers...);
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
