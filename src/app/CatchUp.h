#pragma once

#include "Storage/Holdings.h"
#include "app/kit/Price.h"
#include "platform/time/Scope.h"

// When the reply to a claim or a purchase is lost, the server may have paid or charged all the same. Sending it again
// could do that twice, so the game asks instead what the character has now, and tells from that what became of it.
class CatchUp {
public:
    explicit CatchUp(Main& main) : main(main) {}

    // Every call that changes the player's state is announced, and holds this until it is answered.
    Main::Hold beginChange();

    // For a change that no overlay guards, and that holds this until its end is known: while one of the same name is
    // under way it gets none, and `refused` runs in a moment.
    Main::Hold takeTurn(const QString& name, Main::Action refused);

    enum class Fate { Unknown, NothingHappened, Happened };

    // For a change of that price, if it has one, whose reply was lost, and which holds `beginChange` no more. `tell`
    // gets the words for the player once it is known what has become of it. What has arrived is shown over the screen.
    // After a quarter of a minute it hears that nothing is known yet; the player is then told later.
    using Tell = std::function<void(const QString& words, Fate fate)>;
    void clearUp(const Price& price, Tell tell);

    // Reads money, level and belongings anew, unseen: now, or after the next answer. `then` runs only if it works at
    // once.
    void ask(Main::Action then = {});
    void askIfInDoubt();

    // For any other total that is asked for now. When it comes, this says whether a change has crossed with it, which
    // the total may or may not hold.
    std::function<bool()> watchForChanges() const;

private:
    struct Unclear {
        Price price;
        Holdings had; // when the reply was lost
        Tell tell;

        Fate fate(const Holdings& before, const Holdings& now) const;
    };

    void askUnseen(const QString& method, const Value& id, Main::OnReply onSuccess);
    void onRecord(int round, const Value& list, const Value& record, const Main::Action& then);
    void tellWhatBecameOfThem(const Holdings& before);

    Main& main;
    const Main::Hold changes = std::make_shared<bool>();
    int changesBegun = 0;
    bool isInDoubt = false;
    std::weak_ptr<void> question; // while it is under way
    std::vector<std::shared_ptr<Unclear>> unclear;
    std::map<QString, std::weak_ptr<void>> turns;
    Scope scope;
};
