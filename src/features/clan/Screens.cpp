/*
 * Registers the clan's screens under their panel names, and names views of them together with the
 * steps by which a `Tour` reaches each. The steps are built in layers: `withoutClan` enters the
 * village and presses the clan button, `asClanMaster` goes on to found a clan and `asClanMember`
 * to join one, and `inGrownClan` changes the founded clan's records. Each layer takes the further
 * buttons to press, so a view is mostly a starting point and a list. Building the steps plays
 * nothing; they run when the tour calls them.
 */
#include "Storage/Character.h"
#include "app/kit/Chooser.h"
#include "features/clan/ClanBattleResults.h"
#include "features/clan/ClanCreate.h"
#include "features/clan/ClanList.h"
#include "features/clan/ClanVillage.h"
#include "features/clan/OnigiriPackages.h"
#include "features/clan/Standings.h"

namespace {

void pressInClan(Tour& tour, const QStringList& buttons)
{
    for (const QString& button : buttons) {
        tour.click(button);
        // Waited after the last button too, so whatever follows finds the screen settled.
        tour.wait(1300);
    }
}

Registry::Steps withoutClan(const QStringList& buttons)
{
    // Copies the list, since the steps run after this function has returned and a reference to it
    // would dangle.
    return [=](Tour& tour) {
        tour.enterVillage();
        pressInClan(tour, QStringList{"clanBtn"} + buttons);
    };
}

Registry::Steps asClanMaster(const QStringList& buttons)
{
    return [=](Tour& tour) {
        // With no further buttons this stops at the panel where a clan is created, which has the
        // name field that is filled next.
        withoutClan({})(tour);
        tour.type("clan_name", "Slow Herons");
        pressInClan(tour, QStringList{"btn_create", "btn_confirm"} + buttons);
    };
}

// Of the villagers' first clan, which has built the most.
Registry::Steps asClanMember(const QStringList& buttons)
{
    // The clan button is pressed twice: `withoutClan` presses it to reach the list, and the one at
    // the end leads a member into the clan village. The three closing presses between them clear
    // away what the request left open. `buttons` are therefore looked for in the clan village.
    return withoutClan(QStringList{"btn_clan_list", "panel.clan_0", "panel.btn_request", "btn_close", "panel.btn_close",
                                   "btn_close", "clanBtn"} +
                       buttons);
}

// The hall's door asks for it anew.
void keepClanRecord(Tour& tour)
{
    // The answer holds the records as they are at this moment, so a walk must change `ClanState`
    // first and call this after. Otherwise the next request would bring back the server's own
    // figures.
    tour.answer("/clan/player/clan",
                Value::record({{"clan", ClanState.clan_data}, {"char", ClanState.clan_char_data}}));
}

// With a record that would take a season's play to come by.
Registry::Steps inGrownClan(const QStringList& buttons)
{
    return [=](Tour& tour) {
        // The clan has to be founded before there is a record of it to change.
        asClanMaster({})(tour);
        ClanState.clan_data.set("temple", ClanBuilding::topLevel).set("max_members", 45);
        ClanState.clan_char_data.set("stamina", 200).set("max_stamina", 200);
        keepClanRecord(tour);
        pressInClan(tour, buttons);
    };
}

void manageClanAsElder(Tour& tour)
{
    asClanMember({})(tour);
    // Writing the player's own id into the clan's record spares the walk a promotion by the
    // master.
    ClanState.clan_data.set("elder_id", Character.char_id).set("elder_name", Character.character_name);
    keepClanRecord(tour);
    pressInClan(tour, {"btn_clanHall", "generalMC.btn_manage"});
}

void addClanEntrance(Registry& registry)
{
    // `add` ties a panel's name to its class, while `view` ties a name to a walk; a screen that
    // others open directly, such as `ClanHall`, has views alone.
    registry.add<ClanCreate>("Panels.ClanCreate");
    registry.add<ClanRequest>("Panels.ClanRequest");
    registry.view("Panels.ClanCreate", withoutClan({}));
    registry.view("Panels.ClanRequest", withoutClan({"btn_clan_list", "panel.clan_2"}));
}

void addClanVillage(Registry& registry)
{
    registry.add<ClanVillage>("Panels.ClanVillage");
    Chooser::add(registry, "Scroll_Clan_Shop",
                 {{"btn_ClanShop", "Panels.ClanShop"}, {"btn_ClanItemUpgrade", "Panels.ClanItemUpgrade"}});
    registry.view("Panels.ClanVillage", asClanMember({}));
    // Goes through the booster's panel and closes it, so that the village itself is what is seen
    // at the end.
    registry.view("Panels.ClanVillage-new",
                  asClanMaster({"btn_prestigeBooster", "panelMC.btn_boost", "panelMC.btn_close"}));
    registry.view("Panels.ClanVillage-rewards", asClanMaster({"btn_clanReward"}));
    registry.view("ClanStamina", asClanMaster({"btn_staminaPanel"}));
    registry.add<OnigiriPackages>("Popups.OnigiriPackages");
    registry.view("Popups.OnigiriPackages-chosen", pressed("Popups.OnigiriPackages", {"p2"}));
    registry.view("ClanUpgrade", asClanMaster({"btn_clanTemple"}));
    // The "-top" views need the grown clan: the temple is at `topLevel` there and the stamina is
    // full, at 200 of 200.
    registry.view("ClanStamina-top", inGrownClan({"btn_staminaPanel"}));
    registry.view("ClanUpgrade-top", inGrownClan({"btn_clanTemple"}));
    registry.view("ClanPrestigeBooster", asClanMaster({"btn_prestigeBooster"}));
}

void addClanHall(Registry& registry)
{
    registry.view("ClanHall", asClanMember({"btn_clanHall"}));
    registry.view("ClanHall-members", asClanMember({"btn_clanHall", "btn_members", "membersMC.member_1"}));
    registry.view("ClanHall-profile",
                  asClanMember({"btn_clanHall", "btn_members", "membersMC.member_1", "membersMC.btn_profile"}));
    // Leaves the clan village first, so the profile is opened from outside it, by a player who has
    // a clan.
    registry.view("Panels.UI_Profile-crest", [](Tour& tour) {
        asClanMember({"btn_village"})(tour);
        tour.open("Panels.UI_Profile");
    });
    registry.view("ClanHall-history", asClanMember({"btn_clanHall", "btn_history"}));
    // The lists start inside the hall, as the loop below puts its door in front: "ClanHall-gift"
    // becomes btn_clanHall, btn_members, membersMC.member_0, membersMC.btn_send.
    const std::pair<const char*, QStringList> mastersViews[]{
        {"ClanHall-announcement", {"btn_announcement"}},
        {"ClanHall-donation", {"generalMC.btn_token"}},
        {"ClanHall-management", {"generalMC.btn_manage"}},
        {"ClanHall-rename", {"generalMC.btn_manage", "clanManagementMC.btn_rename"}},
        {"ClanHall-disband", {"generalMC.btn_quit"}},
        {"ClanHall-gift", {"btn_members", "membersMC.member_0", "membersMC.btn_send"}},
        {"ClanIncreaseMembers", {"generalMC.btn_manage", "clanManagementMC.btn_increaseMember"}},
        {"ClanMemberRequest", {"generalMC.btn_invite", "member_1"}},
        {"ClanMemberRequest-nobody", {"generalMC.btn_invite", "btn_rejectAll", "btn_confirm", "btn_close"}},
    };
    for (const auto& [name, buttons] : mastersViews)
        registry.view(name, asClanMaster(QStringList{"btn_clanHall"} + buttons));
    // Given as it is, without a call, since it is itself a function that takes a `Tour`.
    registry.view("ClanHall-elder", manageClanAsElder);
    registry.view("ClanIncreaseMembers-top",
                  inGrownClan({"btn_clanHall", "generalMC.btn_manage", "clanManagementMC.btn_increaseMember"}));
    registry.view("ClanMemberRequest-invitation", [](Tour& tour) {
        asClanMaster({"btn_clanHall", "generalMC.btn_invite", "btn_invite_member"})(tour);
        // The id is looked up while the tour is playing, not when the view is registered.
        tour.type("addMemberMC.search", QString::number(tour.characterId("Bittern")));
        pressInClan(tour, {"addMemberMC.btn_search"});
    });
}

void addClanWar(Registry& registry)
{
    registry.add<ClanBattleResults>("Popups.ClanBattleResults");
    registry.add<WallOfFame>("Panels.WallOfFame");
    registry.add<ClanWarLeaderboard>("Panels.ClanWarLeaderboard");

    // `attack` is `choice` and one press more, so a change of opponent here reaches each view
    // built on either. The lambdas below copy them, being run after these locals are gone.
    const QStringList choice{"btn_clanBattle", "panel.clan_4"}, attack = choice + QStringList{"panel.btn_fight"};
    registry.view("ClanBattle", asClanMember(choice));
    registry.view("ClanBattleMode", asClanMember(attack));
    registry.view("ClanRecruitManual", asClanMember(attack + QStringList{"btn_manual", "member_1", "member_3"}));
    registry.view("Popups.ClanBattleResults", asClanMember(attack + QStringList{"btn_quick"}));
    registry.view("Popups.ClanBattleResults-surrender", [=](Tour& tour) {
        tour.enterVillageAs("Bittern");
        asClanMember({"btn_clanBattle"})(tour);
        // After the search, `clan_0` is the first of the hits, not of the full list.
        tour.type("panel.txt_search", "15");
        pressInClan(tour, {"panel.btn_search", "panel.clan_0", "panel.btn_fight", "btn_manual", "btn_fight"});
    });
    registry.view("ClanBattle-manual", [=](Tour& tour) {
        asClanMember(attack + QStringList{"btn_manual", "member_1", "member_3", "btn_fight"})(tour);
        tour.wait(2000);
    });
    registry.view("Panels.WallOfFame", asClanMaster({"btn_fame"}));
    registry.view("Panels.WallOfFame-empty", [](Tour& tour) {
        // Set before the walk starts, because `WallOfFame` asks for the histories as soon as it is
        // constructed.
        tour.answer("/clan/season-histories", Value::record({{"histories", Value::list()}}));
        asClanMaster({"btn_fame"})(tour);
    });
    // There is no button of its own in the village: the way leads through the rewards and a press
    // on their picture.
    registry.view("Panels.ClanWarLeaderboard", asClanMaster({"btn_clanReward", "imageHolder"}));
}

// Constructed at start-up with the functions above; a new group of clan screens has to be named
// here as well.
const Screens clanScreens{addClanEntrance, addClanVillage, addClanHall, addClanWar};

} // namespace
