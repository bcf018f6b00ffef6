#pragma once

#include "Storage/Holdings.h"
#include "app/Main.h"
#include "platform/time/Scope.h"

// When the reply to a change is lost, the server may have acted all the same. Sending it again could do that twice, and
// no guess at what became of it is safe. So the game reads until it knows what the character has now, and says what is
// different since the tap.
class CatchUp {
public:
    explicit CatchUp(Main& main);

    // When a request has the loading overlay. Unseen is for what the player hasn't asked for, who then hears of no
    // failure but the end of the session.
    enum Cover { Always, InDoubt, Unseen };

    // What a request keeps until it is answered, and after a lost reply to a change until the truth is known.
    struct Errand {
        // Nobody has tapped since a change came about. So this comes of it, and what is on show is out of date: it is
        // sent again until there is an answer, behind an overlay if that takes longer.
        bool untilAnswered = false;
        Main::Hold overlay, change;

        void end() { *this = {}; }
    };
    // None for a change that is under way already, as at a second tap where no overlay keeps it away. What is unseen
    // may be sent any number of times, as two of an item that is used up.
    std::shared_ptr<Errand> begin(const Request& request, bool isChange, Cover cover);

    // A change has come about, so what is asked before the next tap comes of it.
    void follow() { isFollowing = true; }

    // For a change whose reply was lost. `tell` gets the words for the player, and whether anything of theirs has
    // changed, and lets the screen read what it shows. What has arrived is then shown over it.
    using Tell = std::function<void(const QString& words, bool hasChanged)>;
    void clearUp(const std::shared_ptr<Errand>& errand, Tell tell);

    // Reads money, level and belongings anew, unseen.
    void ask();

    // For any other total that is asked for now. When it comes, this says whether a change has crossed with it, which
    // the total may or may not hold.
    std::function<bool()> watchForChanges() const;
    bool isChanging() const; // is one under way now?

private:
    struct Unclear {
        std::shared_ptr<Errand> errand;
        Tell tell;
    };

    Main::Hold holdChange(const Request& request, Cover cover);
    void read();
    void readAgain();
    void askFor(const QString& method, const Value& id, const Main::OnReply& onSuccess);
    void tellThem(const Holdings* had); // none if the server won't say what the character has now

    Main& main;
    std::vector<std::pair<Request, std::weak_ptr<void>>> changes; // under way, each held by its errand
    int changesBegun = 0;
    bool isFollowing = false, isReading = false;
    std::vector<Unclear> unclear;
    Scope scope;
};
