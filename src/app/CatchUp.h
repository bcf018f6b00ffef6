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

    // What a request to any service does there.
    enum Effect { Nothing, OnPurse, Elsewhere };

    // When it has the loading overlay. Never is for what the player hasn't asked for, or can't stop playing for.
    enum Cover { Always, InDoubt, Never };

    // What it keeps until it is answered, and after a lost reply until the truth is known.
    struct Errand {
        Effect effect = Nothing;
        Cover cover = Never;
        // Nobody has tapped since the last change. So this comes of it, and what is on show is out of date: it is sent
        // again until there is an answer, behind an overlay if that takes longer.
        bool mustHear = false;
        Main::Hold overlay, change, turn;
        Holdings had; // at the tap

        void end() { *this = {}; }
    };
    std::shared_ptr<Errand> begin(Effect effect, Cover cover);

    // For a change whose reply was lost. `tell` gets the words for the player, and lets the screen read what it shows.
    // What has arrived is then shown over it.
    using Tell = std::function<void(const QString& words)>;
    void clearUp(const std::shared_ptr<Errand>& errand, Tell tell);

    // For a change that no overlay guards against a second tap, and that holds this until its end is known: while one
    // of the same name is under way, it gets none.
    Main::Hold takeTurn(const QString& name);

    // Reads money, level and belongings anew, unseen.
    void ask();

    // For any other total that is asked for now. When it comes, this says whether a change has crossed with it, which
    // the total may or may not hold.
    std::function<bool()> watchForChanges() const;

private:
    struct Unclear {
        std::shared_ptr<Errand> errand;
        Tell tell;
    };

    bool isChanging() const { return changes.use_count() > 1; }
    void read();
    void readAgain();
    void askFor(const QString& method, const Value& id, const Main::OnReply& onSuccess);
    void tellThem(bool isKnown);

    Main& main;
    const Main::Hold changes = std::make_shared<bool>();
    int changesBegun = 0;
    bool isFollowing = false, isReading = false;
    std::vector<Unclear> unclear;
    std::map<QString, std::weak_ptr<void>> turns;
    Scope scope;
};
