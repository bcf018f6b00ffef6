/*
 * Registers the social screens under their names, along with views that show them in a particular
 * state. A view is a recipe of steps for a Tour: enter the village, open the screen, press buttons
 * in the given order. The helpers at the top build such steps, the add functions hand them to the
 * registry, and `socialScreens` gathers those functions.
 */
#include "Storage/Character.h"
#include "app/kit/Chooser.h"
#include "app/kit/FriendProfile.h"
#include "app/kit/LinkMenu.h"
#include "features/social/Friendship_Shop.h"
#include "features/social/Leaderboard.h"
#include "features/social/Mailbox.h"
#include "features/social/Recruit.h"
#include "features/social/Social.h"
#include "features/social/UI_Friend_Profile.h"

namespace {

// With ten villagers for friends, of whom two have a name colour.
Registry::Steps amongFriends(const QStringList& buttons)
{
    // The steps run after this function has returned, so the lambda keeps its own copy of the
    // button names.
    return [=](Tour& tour) {
        tour.enterVillage();
        const int first = tour.characterId("Coot");
        // Counts on ten characters whose ids follow one another from that of "Coot". They are
        // befriended before the screen opens, because it loads its list on opening.
        for (int id = first; id < first + 10; ++id) {
            tour.main().service("FriendService.addFriend", asPlayer(id));
            tour.wait(1);
        }
        pressed("Social", buttons)(tour);
    };
}

// The search goes by id, so the name is turned into its id before it is typed.
void findACharacter(Tour& tour)
{
    pressed("Social", {"panelMC.friendMC.btn_addFriend"})(tour);
    tour.type("panelMC.addFriendMC.txt_search", QString::number(tour.characterId("Bittern")));
    tour.click("panelMC.addFriendMC.btn_search");
}

void addFriendsGate(Registry& registry)
{
    // The path that the friends' buttons and rows share; a renamed clip needs a change here too.
    const QString list = "panelMC.friendMC.";
    registry.add<Social>("Social");
    registry.view("Social-friends", amongFriends({list + "row1.btn_recruit"}));
    registry.view("Social-options", amongFriends({list + "row5.btn_option"}));
    registry.view("Social-selecting", amongFriends({list + "btn_unfriend", list + "row2.tick"}));
    registry.view("Social-unfriend-all", amongFriends({list + "btn_unfriend", list + "btn_unfriendAll"}));
    registry.view("Social-requests", pressed("Social", {"panelMC.btn_request"}));
    registry.view("Social-recommended", pressed("Social", {"panelMC.btn_recommendation"}));
    registry.view("Social-finding", pressed("Social", {list + "btn_addFriend"}));
    registry.view("Social-found", findACharacter);
    registry.add<Friendship_Shop>("Panels.Friendship_Shop");
    registry.add<Recruit>("Recruit");
    registry.view("Recruit-specialists", pressed("Recruit", {"panelMC.tab1", "panelMC.btn_next"}));
}

// `is_sw` becomes the last argument of openFriendProfile, the one that Social passes as
// `hidesSkills`. An empty `button` leaves the profile as it opened.
Registry::Steps profileOf(const QString& name, bool is_sw, const QString& button = {})
{
    return [=](Tour& tour) {
        tour.enterVillage();
        openFriendProfile(tour.main(), tour.characterId(name), is_sw);
        // The pause gives the profile time to come up before a button on it is clicked.
        tour.wait(100);
        if (!button.isEmpty())
            tour.click(button);
    };
}

void addPublicProfile(Registry& registry)
{
    registry.add<UI_Friend_Profile>("Panels.UI_Friend_Profile");
    // The view under the screen's own name goes through openFriendProfile too, since a profile
    // needs a character to show.
    registry.view("Panels.UI_Friend_Profile", profileOf("Bittern", false));
    registry.view("Panels.UI_Friend_Profile-stranger", profileOf("Nib", true));
    registry.view("Panels.UI_Friend_Profile-detail", profileOf("Bittern", false, "btn_detail"));
}

void addMailbox(Registry& registry)
{
    registry.add<Mailbox>("Panels.Mailbox");
    registry.view("Panels.Mailbox-request", pressed("Panels.Mailbox", {"listMC.mail_0"}));
    registry.view("Panels.Mailbox-deleting", pressed("Panels.Mailbox", {"listMC.btn_delete"}));
    registry.view("Panels.Mailbox-gift", pressed("Panels.Mailbox", {"listMC.mail_1"}));
    // The reply is given here, with a list of no letters, so this view doesn't depend on what the
    // mailbox holds.
    registry.view("Panels.Mailbox-empty", answered("Panels.Mailbox", "MailService.getMails",
                                                   Value::record({{"status", 1}, {"mails", Value::list()}})));
}

void addBoards(Registry& registry)
{
    registry.add<Leaderboard>("Leaderboard");
    registry.view("Leaderboard-rewards", pressed("Leaderboard", {"panelMC.tab1", "panelMC.btnReward"}));
    registry.add<PvpLeaderboard>("PvpLeaderboard");
}

void addArenaChooser(Registry& registry)
{
    // `isOpen` is a function, so the feature is looked up when the chooser asks, not when it is
    // registered.
    Chooser::add(registry, "Scroll_Arena",
                 {{.button = "btn_Arena", .enter = [](Main& main) { LinkMenu::open(main, LinkMenu::ShadowWar); }},
                  {.button = "btn_Pvp",
                   .isOpen = [] { return Character.features.contains("pvp"); },
                   .lock = "pvpLock",
                   .enter = [](Main& main) { LinkMenu::open(main, LinkMenu::PvP); }}});
}

// The functions are local to this file, so one that is missing from this list is never called.
const Screens socialScreens{addFriendsGate, addPublicProfile, addMailbox, addBoards, addArenaChooser};

} // namespace
