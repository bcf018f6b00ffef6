#pragma once

#include "features/groups/GroupScreen.h"
#include "net/GroupService.h"

// The collection box of a clan or a crew, for gold or for tokens.
//
//     showScreen<Donation>(clip, main,
//                          Donation::Setup{Crew, "Crew", "gold", crew["golds"], [this] { refreshData(); }});
class Donation : public GroupScreen {
public:
    struct Setup {
        GroupService& service;
        QString owner;             // "Clan" or "Crew"
        QString currency;          // "gold" or "token"
        Value fund;                // what the treasury holds of it
        Main::Action changed;      // the treasury has, or may have; the popup closes by itself
        bool needsReceipt = false; // only an answer that names the giver's balance is a donation
    };

    Donation(Main& main, Setup setup);

private:
    void onDonate();
    void onDonated(const Value& answer);
    void finish();

    const Setup setup;
    const bool isGold = setup.currency == "gold";
};
