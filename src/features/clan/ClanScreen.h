// What the clan's screens share: one record of the clan and of the player as its member, which is in `ClanState`.
#pragma once

#include "features/groups/GroupScreen.h"
#include "net/Clan.h"
#include "net/GroupStates.h"

void keepClanRecords(const Value& answer); // `clan` and `char`; the clan village redraws with the HUD
// Tells `Character` its clan, for the profile; nothing for none.
void belongTo(const Value& clan);

bool isClanMaster();
bool leadsClan(); // as master or elder

// Closes the clan village, which ends the log-in, and opens the village.
void leaveClanVillage(Main& main);
// For a failure to get the records.
inline const FailureStyle noWordOfClan{
    .refusal = FailureStyle::Notice, .lost = "Unable to get info from Clan Server", .lostAs = FailureStyle::Notice};
// For whoever is a member no more.
void turnOut(Main& main, const Value& refusal);

struct ClanBuilding {
    static constexpr int topLevel = 3;

    const char* field;  // of its level in the clan's record; its upgrade is named "clan_" and this
    const char* button; // in the clan village
    const char* boosts[topLevel + 1];

    int level() const { return std::clamp(ClanState.clan_data[field].toInt(), 0, topLevel); }
};

inline constexpr ClanBuilding clanBuildings[]{
    {"ramen",
     "btn_clanRamen",
     {"No boosts", "+10 Stamina every 30 minutes", "+20 Stamina every 30 minutes", "+30 Stamina every 30 minutes"}},
    {"hot_spring", "btn_clanHotSpring", {"No boosts", "+30% maximum HP", "+60% maximum HP", "+90% maximum HP"}},
    {"temple", "btn_clanTemple", {"No boosts", "+30% maximum CP", "+60% maximum CP", "+90% maximum CP"}},
    {"training_hall",
     "btn_clanTrainingHall",
     {"No boosts", "+30% damage for all attacks", "+60% damage for all attacks", "+90% damage for all attacks"}},
};

inline const QString onigiriId = "material_69";

// "12 / 20"
QString outOf(const Value& amount, const Value& most);
// Into `txt_stamina` and `stamBar`.
void showClanStamina(const Clip& art);

// A screen within the clan village.
class ClanScreen : public GroupScreen {
public:
    ClanScreen(Main& main, const QString& className);

protected:
    // Asks for the records anew, and runs `then` with them, or `withoutRecords` if they don't come.
    void refreshData(Main::Action then = {}, bool behindOverlay = false, Main::Action withoutRecords = {});
};
