// Asking the clan or the crew service from a screen: what `Screen::call` is to the remote calls.
//
//     Clan.kickMember(id, answer(&ClanHall::onKicked).refusedAs("Error: "));
//     Crew.restoreStamina(answer(&Popup::onRestored).applying(bookRefill).withoutOverlay().onFailure(…));
#pragma once

#include "app/Screen.h"
#include "net/GroupService.h"

// What becomes of the answer to one request. Unless it is told otherwise, the overlay covers the wait, a refusal is a
// notice, and a failure (no answer, or one that makes no sense) is a toast. Whether the session has ended is for the
// game server to say.
class GroupAnswer {
public:
    GroupAnswer(Main& main, Scope& screen, Main::OnReply show, Main::Action reload);

    // What success changes in the player's state, whether or not the screen still stands; the HUD follows. A request
    // that changes something on the server says so: with no answer, or one that makes no sense, it may have done it all
    // the same, so the wait lasts until the truth is known (`CatchUp`). No other failure is told then.
    GroupAnswer& applying(Main::OnReply apply);
    GroupAnswer& changing();                   // the same for a request that changes nothing of the player's own
    GroupAnswer& keeping(Main::OnReply apply); // the same for one that only reads
    GroupAnswer& withoutOverlay();
    GroupAnswer&
    unseen(); // the player hasn't asked for it: neither an overlay nor any word, unless it comes later here
    GroupAnswer& expecting(std::function<bool(const Value& answer)> isExpected); // any other answer is a failure
    GroupAnswer& expecting(const QString& field);                                // so is one without it
    GroupAnswer& expectingOk(); // and one that neither is "ok" nor has that `status`

    GroupAnswer& refusedAs(const QString& prefix); // before the sentence in the notice
    GroupAnswer& onRefusal(Main::OnReply tell);    // in place of the notice
    GroupAnswer& onFailure(Main::Action tell);     // in place of the toast
    GroupAnswer& silently();                       // neither is told, unless a later word here says how
    GroupAnswer& afterFailure(Main::Action then);  // once either has been told

    operator GroupService::Listener() const;

private:
    bool isFailure(const Value& answer, const QString& error) const;
    void take(const Value& answer, const QString& error) const;

    Main& main;
    Scope& screen;
    Main::OnReply show, apply, refused;
    Main::Action failed, reload, afterEither;
    std::function<bool(const Value& answer)> isExpected;
    CatchUp::Effect effect = CatchUp::Nothing;
    CatchUp::Cover cover = CatchUp::Always;
};

// Its `errorMessage`, or else "Error Code: " and its code; empty for an answer that is no refusal.
QString refusalIn(const Value& answer);

class GroupScreen : public Screen {
public:
    using Screen::Screen;

protected:
    // `show` runs on success, if the screen still stands. It gets these arguments, and then the answer if it takes one.
    template <class Show, class... Before>
    GroupAnswer answer(Show show, Before... before)
    {
        return {main, scope, std::bind_front(&GroupScreen::hand<Show, Before...>, this, show, before...), reload};
    }

private:
    template <class Show, class... Before>
    void hand(const Show& show, const Before&... before, const Value& reply)
    {
        const auto run = [&](const auto&... arguments) {
            if constexpr (std::is_invocable_v<const Show&, decltype(arguments)..., const Value&>)
                std::invoke(show, arguments..., reply);
            else
                std::invoke(show, arguments...);
        };
        if constexpr (std::is_member_function_pointer_v<Show>)
            run(static_cast<decltype(ownerOf(show))>(this), before...);
        else
            run(before...);
    }
};
