/*
 * Exercises the character list from the log-in to the entry into the village, against a local
 * server whose answers can be replaced, held back or cut off. Picking a slot fills the shared
 * Character state and dresses the figure; btn_play then asks for the character's data and puts the
 * village in place of the selection. Looks arrive on their own, later than the list, so a late
 * answer must not disturb a newer pick. A second entry must carry over nothing from the first.
 */
#include "app/figures/OutfitManager.h"
#include "net/AmfManager.h"
#include "net/CharacterSlots.h"
#include "net/GroupStates.h"
#include "support/GameTest.h"

using testing::ElementsAre, testing::IsEmpty, testing::SizeIs;

namespace {

class CharacterSelectTest : public GameTest {
protected:
    // Leaves Heron alone in slot_0, so that addSister() fills slot_1 and slot_2 stays free. A test
    // has to call addSister() before the selection opens, as the list is fetched then.
    CharacterSelectTest() { server.keepOnlyFirstReadyCharacter(); }

    void openSelection()
    {
        logIn();
        open("Panels.CharacterSelect");
    }

    // The second character of the ready account. Unlike the first, it has no pet.
    int addSister() { return server.createCharacter(LocalServer::readyId, "Sister", 1, 4); }

    bool isDressed() { return find("figure").childCount() == 1 && figure()["upper_body"].childCount() == 1; }
    Clip figure() { return at("figure").childAt(0); }
};

TEST_F(CharacterSelectTest, ListsTheCharactersAndOffersTheOtherSlots)
{
    addSister();
    openSelection();

    const auto lines = [&](const QString& slot) {
        return QStringList{text(slot + ".txt_name"), text(slot + ".txt_lvl"), text(slot + ".txt_gender")};
    };
    EXPECT_THAT(lines("slot_0"), ElementsAre("Heron", "Level  40", "Male"));
    EXPECT_THAT(lines("slot_1"), ElementsAre("Sister", "Level  1", "Female"));
    EXPECT_THAT(lines("slot_5"), ElementsAre("Create Character", "", ""));
    EXPECT_EQ(at("slot_1.head").childAt(0)["hair"].childCount(), 1);
    EXPECT_EQ(text("txt_account"), "Premium User");
    EXPECT_EQ(Character.account_tokens, server.account()["tokens"].toInt());
    // Nothing is picked yet, so there is nobody to play or delete; slot_1 is taken and so offers
    // no creation.
    EXPECT_FALSE(shown("btn_play") || shown("btn_delete") || shown("slot_1.btn_create"));

    click("slot_5.btn_create");
    EXPECT_TRUE(screen("Panels.CharacterCreate"));
    EXPECT_FALSE(screen("Panels.CharacterSelect"));
}

TEST_F(CharacterSelectTest, AFreeAccountPlaysAllItHasButCreatesNoMore)
{
    // Two characters on an account without premium: slot_2 must refuse a third, while slot_1 stays
    // playable.
    addSister();
    server.setAccount(Value::record({{"premium", false}}));
    openSelection();
    EXPECT_EQ(text("txt_account"), "Free User");

    click("slot_2.btn_create");
    EXPECT_FALSE(screen("Panels.CharacterCreate"));
    click("slot_1");
    EXPECT_TRUE(canClick("btn_play"));
}

TEST_F(CharacterSelectTest, TheLastPickCounts)
{
    const int sister = addSister();
    openSelection();
    click("slot_0");
    EXPECT_EQ(at("pet").childCount(), 1);
    click("slot_1");
    // Pointing at the picked slot must leave it on frame 3 rather than show it as merely hovered.
    hover("slot_1");

    EXPECT_EQ(at("slot_0").currentFrame(), 1);
    EXPECT_EQ(at("slot_1").currentFrame(), 3);
    EXPECT_EQ(Character.char_id.toInt(), sister);
    EXPECT_EQ(CharacterSlots.selected_char, 1);
    EXPECT_EQ(Character.character_element_1, "4");
    EXPECT_EQ(text("card.txt_name"), "Sister");
    EXPECT_FALSE(shown("card.element_2"));
    EXPECT_EQ(at("pet").childCount(), 0);

    ASSERT_TRUE(isDressed());
    const QTransform chest = figure()["upper_body"].matrix();
    wait(400);
    EXPECT_NE(figure()["upper_body"].matrix(), chest) << "it breathes";
    // Two characters were listed and both were picked, yet there are two calls: looks once fetched
    // are used again.
    EXPECT_THAT(server.calls("CharacterService.getInfo"), SizeIs(2)) << "each one's looks are kept";
}

TEST_F(CharacterSelectTest, LateLooksShowOnlyForThePickedSlot)
{
    addSister();
    server.breakConnection("CharacterService.getInfo");
    openSelection();
    EXPECT_THAT(told(), IsEmpty());

    // Calls from here on are held without an answer. The restore below lets Sister's through but
    // leaves Heron's waiting until releaseHeldCalls().
    server.silent("CharacterService.getInfo");
    click("slot_0");
    EXPECT_TRUE(canClick("btn_play")) << "no overlay";
    EXPECT_TRUE(shown("nobody"));

    server.restore("CharacterService.getInfo");
    click("slot_1");
    ASSERT_TRUE(isDressed());
    const Clip sister = figure();

    ASSERT_EQ(server.heldCalls(), 1);
    server.releaseHeldCalls();
    settle();
    // Heron's head in the slot proves that the late answer was handled. Without that, the
    // unchanged figure and the empty pet holder below would prove nothing.
    EXPECT_EQ(at("slot_0.head").childCount(), 1) << "the answer has come";
    EXPECT_TRUE(figure() == sister);
    EXPECT_EQ(at("pet").childCount(), 0);
}

TEST_F(CharacterSelectTest, ALostConnectionIsNotAnEmptyAccount)
{
    server.breakConnection("SystemLogin.getAllCharacters");
    openSelection();
    EXPECT_THAT(told(), ElementsAre(AmfManager::connectionLost()["result"].toString()));
    EXPECT_FALSE(shown("slot_0"));
    EXPECT_EQ(text("txt_account"), "");

    server.restoreAll();
    click("btn_retry");
    EXPECT_EQ(text("slot_0.txt_name"), "Heron");
    EXPECT_FALSE(shown("btn_retry"));
}

TEST_F(CharacterSelectTest, ARefusedListIsNotAnEmptyAccount)
{
    const Value refusal = Value::record({{"status", 2}, {"result", "The auction has lost its hammer."}});
    // Status 2 alone doesn't settle it. An error or a result without account fields is a refusal,
    // and fields that are null don't count as present, while account_type beside a result makes it
    // an account. Numbers may come as text, and a bare status 2 is an empty account.
    const struct {
        Value reply;
        bool isAccount;
    } answers[]{
        {refusal, false},
        {Value::record({{"status", 2}, {"error", 2000}}), false},
        {refusal.copy().set("total_characters", nullptr).set("account_type", nullptr), false},
        {Value::record({{"status", 2}, {"total_characters", 0}, {"account_type", 0}, {"tokens", 0}}), true},
        {Value::record({{"status", "2"}, {"account_type", "1"}, {"result", "No characters yet."}}), true},
        {Value::record({{"status", 2}}), true},
    };
    logIn();
    for (const auto& [reply, isAccount] : answers) {
        answer("SystemLogin.getAllCharacters", reply);
        open("Panels.CharacterSelect");
        SCOPED_TRACE(json::write(reply).toStdString());
        EXPECT_EQ(canClick("slot_0.btn_create"), isAccount);
        EXPECT_EQ(canClick("btn_retry"), !isAccount);
        EXPECT_EQ(told().isEmpty(), isAccount);
        server.restoreAll();
    }
}

TEST_F(CharacterSelectTest, AnErrorOfTheListOpensTheErrorScreen)
{
    // Status 0 leads to the error screen, whereas the same error with status 2 above keeps the
    // panel and offers btn_retry.
    answer("SystemLogin.getAllCharacters", Value::record({{"status", 0}, {"error", 2000}}));
    openSelection();
    EXPECT_TRUE(screen("ErrorManager"));
}

TEST_F(CharacterSelectTest, PlayingEntersTheVillageWithThePickedCharacter)
{
    const int sister = addSister();
    openSelection();
    click("slot_0");
    click("btn_play");
    EXPECT_EQ(Character.character_pet, "pet_05");
    EXPECT_FALSE(screen("Panels.CharacterSelect") || screen("Panels.News"));
    // Kept to compare with the village of the second entry, which has to be a new one.
    const Clip firstVillage = screen("Panels.Village");
    ASSERT_TRUE(firstVillage && screen("Panels.HUD"));

    open("Panels.CharacterSelect");
    click("slot_1");
    click("btn_play");
    EXPECT_EQ(Character.character_set, server.character(sister)["wears"]["clothing"].toString());
    EXPECT_EQ(Character.character_pet, "");
    EXPECT_EQ(Character.character_pet_id, 0);
    EXPECT_FALSE(screen("Panels.Village") == firstVillage);
}

TEST_F(CharacterSelectTest, NewsAndBannersLieOverTheVillage)
{
    openSelection();
    // A banner may be a bare address or a record with a url; one of each gives the two
    // GetPromotion panels below.
    Character.banners = {server.url() + "/fair.png", Value::record({{"url", server.url() + "/hunt.png"}})};
    answer("SystemLogin.getCharacterData",
           Value::record({{"status", 1}, {"announcements", "<b>Lanterns</b> are lit"}}));
    click("slot_0");
    click("btn_play");

    QStringList opened;
    for (const Clip& standing : main().loader.children())
        opened << standing.name();
    EXPECT_THAT(opened, ElementsAre("Panels.Village", "Panels.HUD", "Panels.News", "Panels.GetPromotion",
                                    "Panels.GetPromotion"));
    EXPECT_EQ(screen("Panels.News")["txt"].text(), "Lanterns are lit");
}

TEST_F(CharacterSelectTest, ARefusedEntryLeavesTheSelectionUsable)
{
    openSelection();
    server.refuse("SystemLogin.getCharacterData", "The gate is shut.");
    click("slot_0");
    click("btn_play");
    EXPECT_THAT(told(), ElementsAre("The gate is shut."));

    click("btn_logout");
    EXPECT_TRUE(screen("Managers.LoginManager"));
    EXPECT_FALSE(screen("Panels.CharacterSelect"));
}

TEST_F(CharacterSelectTest, TheNextCharacterInheritsNothingAndALogOutEndsTheSession)
{
    enterVillage();
    // Leftovers of the first character, set by hand, which the next entry has to clear.
    ClanState.clan_data = ArenaState.squad_data = Value::record({{"id", 3}});
    Character.battle.isHard = true;
    main().returnPanel = "HuntingHouse";
    main().showDialogue({"Where to?"});

    open("Panels.CharacterSelect");
    click("slot_0");
    click("btn_play");
    EXPECT_TRUE(screen("Panels.Village"));
    EXPECT_TRUE(ClanState.clan_data.isNone() && ArenaState.squad_data.isNone());
    EXPECT_FALSE(Character.battle.isHard);
    EXPECT_FALSE(screen("Dialogue"));
    EXPECT_EQ(main().rpTake(), "");

    main().logout();
    // The joined text is empty just when the three parts are.
    EXPECT_EQ(Character.sessionkey + Character.account_id + Character.character_name, "");
}

// Built on GameTest itself, because the constructor of CharacterSelectTest keeps just the first
// ready character, and this one enters as Bittern.
TEST_F(GameTest, TheCharacterAtTheTopEntersWithAllItHasLearned)
{
    enterVillageAs("Bittern");
    EXPECT_EQ(Character.level(), 100);
    EXPECT_EQ(Character.character_class + ' ' + Character.character_senjutsu + ' ' + Character.character_pet,
              "skill_4004 toad pet_12");
    EXPECT_EQ(Character.character_talent_1, "carbon_copy");
}

} // namespace
