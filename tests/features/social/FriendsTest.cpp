/*
 * Plays the friends panel, its requests and recommendations, the kunai shop, challenges and the
 * hiring of teammates. Friends come about by a real request between two accounts or through
 * befriend, and each step is checked on the screen, in Character or on the server. The team is the
 * thread between the tests: recruiting fills it, and unfriending or beating a friend empties it.
 * Canned, refused and lost replies show what the screens do when the server does not answer as
 * expected.
 */
#include "Combat/Rehearsal.h"
#include "SocialTest.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class FriendsGate : public SocialTest {
protected:
    // Reads down to the first hidden row, so it gives the current page only. The argument must end
    // with a dot, because the row names are appended to it.
    QStringList names(const QString& content = "panelMC.friendMC.")
    {
        QStringList listed;
        for (int row = 0; shown(content + QString("row%1").arg(row)); ++row)
            listed << text(content + QString("row%1.nameTxt").arg(row));
        return listed;
    }

    // The menu of a row has to be opened before its buttons can be clicked. Where a test clicks
    // inside optionMC directly, the menu is still open from an earlier choose.
    void choose(int row, const QString& option)
    {
        click(list + QString("row%1.btn_option").arg(row));
        click(list + QString("row%1.optionMC.btn_").arg(row) + option);
    }

    const QString list = "panelMC.friendMC.", box = "panelMC.addFriendMC.", requests = "panelMC.requestMC.";
};

TEST_F(FriendsGate, ARequestWaitsForOneWhoIsAwayAndTheNewFriendCanBeRecruited)
{
    const int egret = server.createCharacter(server.createAccount("neighbour", "six herons"), "Egret");
    enterVillage();
    click("btn_Social");
    click(list + "btn_addFriend");
    // There is nobody to add until a search has found someone.
    EXPECT_FALSE(shown(box + "btn_add"));
    type(box + "txt_search", QString::number(egret));
    click(box + "btn_search");
    EXPECT_EQ(text(box + "card.nameTxt"), "Egret");
    click(box + "btn_add");
    EXPECT_EQ(lastTold(), "Your request is on its way to Egret.");

    // The same server goes on under another account, so the request sent by Heron is waiting
    // there.
    playOn(server.url(), {"neighbour", "six herons"});
    enterVillage();
    // Stops here if the wrong character came in, since every step below would then act for the
    // wrong side.
    ASSERT_EQ(Character.character_name, "Egret");
    EXPECT_TRUE(shown("notification"));
    click("btn_Mailbox");
    EXPECT_EQ(text("listMC.mail_2.senderTxt"), "Heron");
    click("listMC.mail_2");
    click("readMC.btn_accept");
    EXPECT_EQ(lastTold(), "Heron is now your friend.");

    // Back to the first account, to see the friendship from the side that asked.
    playOn(server.url(), server.readyAccount());
    enterVillage();
    click("btn_Social");
    EXPECT_THAT(names(), ElementsAre("Egret"));
    click(list + "row0.btn_recruit");
    EXPECT_THAT(Character.character_recruit_ids, ElementsAre(QString("char_%1").arg(egret)));
}

TEST_F(FriendsGate, FriendsArePagedSearchedAndFavoured)
{
    enterVillage();
    befriend("Coot", 10);
    open("Social");
    EXPECT_EQ(text(list + "totalTxt"), "Friend(s) : 10/100");
    EXPECT_TRUE(at(list + "row1").find("row1_gradient")); // Coot has a name colour
    click(list + "btn_next");
    // Ten friends fill a page of eight and one of two, so the second click must stay on the last
    // page.
    click(list + "btn_next");
    EXPECT_EQ(text(list + "txt_page"), "2/2");
    EXPECT_EQ(server.calls("FriendService.friends").size(), 3u);
    EXPECT_THAT(names(), ElementsAre("Wafer", "Yarrow"));
    // Rows are used again for each page, so the coloured name drawn for Coot must be gone when
    // Yarrow takes the row.
    EXPECT_FALSE(at(list + "row1").find("row1_gradient"));

    click(list + "btn_search");
    EXPECT_EQ(lastTold(), "Type Friend ID or Name!");
    type(list + "txt_search", "coo");
    press(Qt::Key_Return);
    choose(0, "favorite");
    EXPECT_FALSE(shown(list + "row0.optionMC.btn_unfavorite"));
    click(list + "overlay");
    click(list + "btn_next");
    // Eight names are a full page of the ten, so the search for "coo" no longer narrows the list.
    EXPECT_EQ(names().size(), 8);

    click("panelMC.btn_favorite");
    EXPECT_THAT(names(), ElementsAre("Coot"));
    choose(0, "profile");
    EXPECT_TRUE(shown("skill_1"));
    click("btn_close");
    // The last favourite leaves the list it is shown in, and the menu and its overlay must go with
    // the row.
    click(list + "row0.optionMC.btn_unfavorite");
    EXPECT_THAT(names(), IsEmpty());
    EXPECT_FALSE(shown(list + "overlay"));
}

TEST_F(FriendsGate, ASelectionSpansPagesAndAllGoOnlyForTheExactWords)
{
    enterVillage();
    befriend("Coot", 10);
    open("Social");
    // This friend is hired first, so that unfriending can be seen to empty the team as well.
    click(list + "row0.btn_recruit");
    click(list + "btn_unfriend");
    EXPECT_FALSE(shown(list + "btn_removeRecruit"));
    click(list + "btn_unfriendSelected");
    EXPECT_EQ(lastTold(), "Please select at least one friend to unfriend");

    // One is ticked on page one, pageTick adds both on page two, and one of these is taken back.
    // Two are left, which brings 10 down to 8, and pageTick turns normal because its page is no
    // longer wholly chosen.
    click(list + "row0.tick");
    click(list + "btn_next");
    click(list + "pageTick");
    EXPECT_EQ(at(list + "row1.tick").currentLabel(), "selected");
    click(list + "row1.tick");
    EXPECT_EQ(at(list + "pageTick").currentLabel(), "normal");
    click(list + "btn_unfriendSelected");
    EXPECT_EQ(text(list + "totalTxt"), "Friend(s) : 8/100");
    EXPECT_THAT(Character.character_recruit_ids, IsEmpty());

    click(list + "btn_unfriendAll");
    type("panelMC.unfriendAllMC.inputTxt", "unfriend all");
    click("panelMC.unfriendAllMC.btn_confirm");
    EXPECT_THAT(told(), testing::Contains("Wrong Input! Must Type UNFRIEND ALL in Uppercase"));
    // The wrong case is caught before anything is sent; the server must not have been asked.
    EXPECT_THAT(server.calls("FriendService.unfriendAll"), IsEmpty());
    click("btn_close");
    type("panelMC.unfriendAllMC.inputTxt", "UNFRIEND ALL");
    click("panelMC.unfriendAllMC.btn_confirm");
    EXPECT_EQ(text(list + "totalTxt"), "Friend(s) : 0/100");
}

TEST_F(FriendsGate, StrangersAreAcceptedAndAskedWithoutShowingTheirSkills)
{
    enterVillage();
    open("Social");
    click("panelMC.btn_request");
    click(requests + "row0.btn_profile");
    EXPECT_FALSE(shown("skill_1"));
    click("btn_close");

    // A reply with status 0 carries no words of its own, so a general notice stands in. The
    // request has to stay in its row, since the same button is used again once the server answers
    // properly.
    server.answer("FriendService.acceptFriend", reply(0));
    click(requests + "row0.btn_accept");
    EXPECT_EQ(lastTold(), "Unknown Error");
    server.restoreAll();
    click(requests + "row0.btn_accept");
    EXPECT_EQ(text(requests + "totalTxt"), "Request(s) : 0");

    click("panelMC.btn_recommendation");
    click("panelMC.recommendationMC.row4.btn_add");
    click("panelMC.btn_allfriend");
    EXPECT_EQ(names().size(), 2);
}

TEST_F(FriendsGate, ATeamChangesOnlyByAReplyThatFitsItsDigest)
{
    enterVillage();
    befriend("Coot");
    open("Social");
    click(list + "recruitableTick");
    EXPECT_EQ(at(list + "recruitableTick").currentLabel(), "normal");
    EXPECT_FALSE(shown(list + "btn_removeRecruit"));
    click(list + "row0.btn_recruit");
    // The counter and the label on the button are checked together, as both have to follow the
    // team.
    EXPECT_EQ(text("rekrut") + ' ' + text(list + "row0.btn_recruit.txt"), "1/2 Hired");
    click(list + "btn_removeRecruit");
    EXPECT_EQ(text("rekrut") + ' ' + text(list + "row0.btn_recruit.txt"), "0/2 Recruit");

    // The list names char_9 but the digest "0" does not match it, so the client must raise an
    // error and leave the team empty instead of taking the list over.
    server.answer("FriendService.recruitFriend", reply(1, {{"recruiters", {Value::list({"char_9"}), "0"}}}));
    click(list + "row0.btn_recruit");
    EXPECT_TRUE(screen("ErrorManager"));
    EXPECT_THAT(Character.character_recruit_ids, IsEmpty());
}

TEST_F(FriendsGate, AWonChallengeBringsAKunaiThatTheShopTakes)
{
    enterVillage();
    befriend("Nib");
    click("btn_Social");
    // Lowers the level just below the limit of 10 and keeps the old one, which is put back for the
    // real challenge.
    const QString level = std::exchange(Character.character_lvl, "9");
    choose(0, "challenge");
    EXPECT_EQ(lastTold(), "You must be at least Lv. 10 to Challenge your friend");
    Character.character_lvl = level;
    click(list + "row0.optionMC.btn_challenge");
    EXPECT_FALSE(screen("Social"));
    rehearsal::fightToTheEnd(*this);
    wait(4000);
    click("btn_claim");
    EXPECT_FALSE(screen("Social"));

    click("btn_Social");
    click("panelMC.btn_shop");
    EXPECT_EQ(text("txt_kunai"), "1");
    const int bowls = Character.getConsumableAmount("item_16");
    click("btn_fk1");
    click("btn_confirm");
    // The first offer tried costs more than the one kunai, so it must be refused without taking
    // anything; the next costs exactly one.
    EXPECT_EQ(text("txt_kunai"), "1");
    click("btn_fk0");
    click("btn_confirm");
    EXPECT_EQ(text("txt_kunai"), "0");
    EXPECT_EQ(Character.getConsumableAmount("item_16"), bowls + 1);
}

TEST_F(FriendsGate, AFriendInTheTeamCanBeChallengedAndTheWinSendsThemHome)
{
    enterVillage();
    befriend("Nib");
    click("btn_Social");
    // The opponent is also a teammate here. After the win the team has to be empty both in
    // Character and on the server, or the two would disagree about who is hired.
    click(list + "row0.btn_recruit");
    choose(0, "challenge");
    rehearsal::fightToTheEnd(*this);
    wait(4000);
    click("btn_claim");
    EXPECT_EQ(Character.getMaterialAmount("material_1002"), 1);
    EXPECT_THAT(Character.character_recruit_ids, IsEmpty());
    EXPECT_TRUE(server.character()["recruits"].isEmpty());
    EXPECT_TRUE(canClick("btn_Social"));
}

TEST_F(FriendsGate, TheShopShowsOnlyItsOffersAndClosesWithoutAny)
{
    enterVillage();
    // A single offer with its own id and price shows that the shop draws its buttons from the
    // reply: the first carries the price 4 and the second is hidden.
    const Value offer = Value::record({{"id", 7}, {"item", "item_02"}, {"price", 4}});
    server.answer("FriendService.getItems", reply(1, {{"items", Value::list({offer})}}));
    open("Panels.Friendship_Shop");
    EXPECT_EQ(text("btn_fk0.txt"), "4");
    EXPECT_FALSE(shown("btn_fk1"));
    click("banner");
    EXPECT_FALSE(screen("Panels.Friendship_Shop"));

    server.refuse("FriendService.getItems", "Shut.");
    main().loadPanel("Panels.Friendship_Shop");
    settle();
    EXPECT_FALSE(screen("Panels.Friendship_Shop"));
    EXPECT_EQ(lastTold(), "Shut.");
}

TEST_F(FriendsGate, PeopleAreHiredForTheirPriceEvenIfTheReplyIsLost)
{
    enterVillage();
    // Noted before any hiring, so that each price on show can be held against what was really
    // taken.
    const qint64 gold = Character.gold(), tokens = Character.account_tokens;
    click("btn_Recruit");
    click("panelMC.btn_next");
    EXPECT_FALSE(shown("panelMC.npcMC3"));
    click("panelMC.npcMC0.btn_recruit");
    EXPECT_EQ(lastTold(), "Successfully recruited teammate!");
    EXPECT_EQ(Character.gold(), gold - text("panelMC.npcMC0.priceTxt").toInt());
    EXPECT_EQ(server.character()["gold"], Character.gold());

    click("panelMC.tab1");
    click("panelMC.btn_next");
    // Lifts premium in the client alone; the second of these people needs it and the first does
    // not.
    Character.account_type = 0;
    click("panelMC.npcMC1.btn_recruit");
    EXPECT_EQ(lastTold(), "You need to be premium user to recruit this NPC!");
    // The server hires and charges although its reply is lost, so the tokens must fall once by the
    // price and npc_7 must join npc_4 in the team.
    server.loseReply("CharacterService.recruitTeammate");
    click("panelMC.npcMC0.btn_recruit");
    EXPECT_EQ(Character.account_tokens, tokens - text("panelMC.npcMC0.priceTxt").toInt());
    EXPECT_THAT(Character.character_recruit_ids, ElementsAre("npc_4", "npc_7"));
}

} // namespace
