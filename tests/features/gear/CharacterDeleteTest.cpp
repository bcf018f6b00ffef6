/*
 * Tests deleting a character from the selection screen, which asks for the account's password.
 * SetUp leaves two characters, logs in and opens the popup for the second, so each test begins
 * with it standing. The tests then confirm or close, and check the popup, the messages and what
 * the server holds or was sent.
 */
#include "support/GameTest.h"

using testing::ElementsAre, testing::IsEmpty;

namespace {

const QString deletion = "CharacterService.deleteCharacter";

class CharacterDeleteTest : public GameTest {
protected:
    void SetUp() override
    {
        server.keepOnlyFirstReadyCharacter();
        // Created after the others are cleared and before logging in, so that she is in the list
        // and takes slot_1.
        server.createCharacter(LocalServer::readyId, "Sister");
        logIn();
        open("Panels.CharacterSelect");
        click("slot_1");
        click("btn_delete");
    }

    void confirmWith(const QString& password)
    {
        type("txt_pass", password);
        click("btn_confirm");
    }

    bool stands() { return bool(screen("Popups.CharacterDelete")); }
};

TEST_F(CharacterDeleteTest, OnlyThePickedCharacterGoes)
{
    EXPECT_EQ(text("txt"), "Confirm deleting Sister ?");
    EXPECT_TRUE(at("txt_pass").textSettings().password);
    confirmWith(server.readyAccount().password);
    EXPECT_TRUE(screen("Managers.LoginManager"));
    EXPECT_FALSE(stands());
    EXPECT_THAT(told(), testing::ElementsAre("Sister has been deleted."));

    // Deleting ends at the login screen, so the list is seen afresh after another login: the first
    // character is untouched and the second slot is free.
    click("ui_continue.btn_login");
    EXPECT_EQ(text("slot_0.txt_name"), "Heron");
    EXPECT_EQ(text("slot_1.txt_name"), "Create Character");
}

TEST_F(CharacterDeleteTest, NothingIsSentWithoutAPasswordOrOnClosing)
{
    confirmWith("");
    EXPECT_THAT(told(), ElementsAre("Please enter a password"));
    click("bg");
    EXPECT_FALSE(stands());
    click("btn_delete");
    click("btn_close");
    EXPECT_FALSE(stands());
    // Covers all three attempts above: the missing password, the click on the background and the
    // close button.
    EXPECT_THAT(server.calls(deletion), IsEmpty());
}

TEST_F(CharacterDeleteTest, AWrongPasswordClosesThePopupAndDeletesNothing)
{
    confirmWith("a guess");
    EXPECT_THAT(told(), ElementsAre("The user name or the password is wrong."));
    EXPECT_FALSE(stands());
    EXPECT_TRUE(canClick("btn_play"));
    // An id other than 0 means that the server still has her.
    EXPECT_NE(server.characterId("Sister"), 0);
}

TEST_F(CharacterDeleteTest, AnErrorOpensTheErrorScreen)
{
    // A reply with an error number leads to the error screen, whereas a wrong password only gives
    // a message.
    answer(deletion, Value::record({{"status", 0}, {"error", 2000}}));
    confirmWith("a guess");
    EXPECT_TRUE(screen("ErrorManager"));
}

} // namespace
