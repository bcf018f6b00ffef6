#pragma once

#include "app/Main.h"

// When the reply to a claim or a purchase is lost, the server may have paid or charged all the same. Sending it again
// could do that twice, so the game asks instead what the character has now: at once, and after every later answer until
// it knows.
class CatchUp {
public:
    explicit CatchUp(Main& main) : main(main) {}

    // Every call that changes the player's state is announced, and holds this until it is answered.
    Main::Hold beginChange();

    // Reads money, level and belongings anew, unseen. `then` runs only if that has worked.
    void ask(Main::Action then = {});
    void askIfInDoubt();

    // For any other total that is asked for now. When it comes, this says whether a change has crossed with it, which
    // the total may or may not hold.
    std::function<bool()> watchForChanges() const;

private:
    void onRecord(int round, const Value& list, const Value& record, const Main::Action& then);

    Main& main;
    const Main::Hold changes = std::make_shared<bool>();
    int changesBegun = 0;
    bool isInDoubt = false;
};
