/*
 * Drives the character creation panel by clicks and typed text and checks what the local server
 * was asked to register. A test opens the panel through a log-in, makes its choices, presses
 * btn_create and then reads the recorded call, the toasts or the screen that follows. The choices
 * depend on their order, since a change of gender puts the hair style back to the first. Failures
 * are set on the server before the click that is to meet them.
 */
#include "support/GameTest.h"

using testing::ElementsAre, testing::IsEmpty;

namespace {

const QString registration = "CharacterService.characterRegister";

class CharacterCreateTest : public GameTest {
protected:
    void openCreation()
    {
        logIn();
        open("Panels.CharacterCreate");
    }

    Clip hair() { return at("char_mc").childAt(0)["head.hair"].childAt(0); }

    // Gender, element, hair colours and hair style.
    QStringList lastChoice() { return server.calls(registration).back()[0].toStringList().mid(3); }
};

TEST_F(CharacterCreateTest, ANewPlayerMakesACharacterAndSeesItStand)
{
    const auto logInAsNewcomer = [&] {
        type("ui_continue.txt_user", "newcomer");
        type("ui_continue.txt_pass", "six herons");
        click("ui_continue.btn_login");
    };
    server.createAccount("newcomer", "six herons");
    startUp();
    logInAsNewcomer();
    click("slot_0.btn_create");
    type("char_name", "Io");
    // Gender goes first because it resets the style. One step back from the first style wraps to
    // 18, which gives hair_18_1 below, and the element clicked last takes the place of the one
    // before.
    for (const char* button : {"btn_gen_prev", "btn_hair_prev", "btn_element_2", "btn_element_5", "color2_2"})
        click(button);
    EXPECT_EQ(at("btn_element_2").currentFrame(), 1);
    EXPECT_EQ(at("btn_element_5").currentFrame(), 3);
    click("btn_create");
    ASSERT_TRUE(screen("Managers.LoginManager"));

    if (shown("ui_login"))
        click("ui_login.btn_login");
    logInAsNewcomer();
    click("slot_0");
    EXPECT_EQ(at("figure").childAt(0)["head.hair"].childCount(), 1);
    click("btn_play");
    EXPECT_EQ(Character.character_name, "Io");
    EXPECT_EQ(Character.character_gender, 1);
    EXPECT_EQ(Character.character_element_1, "5");
    EXPECT_EQ(Character.character_hair, "hair_18_1");
    EXPECT_EQ(Character.character_color_hair, "0|11744555");
}

TEST_F(CharacterCreateTest, EveryHairStyleIsWornInTurn)
{
    openCreation();
    for (const char* gender : {"Male", "Female"}) {
        EXPECT_EQ(text("txt_gender"), gender);
        // Eighteen clicks go once round: the label reads 1 to 18 before them and 1 again
        // afterwards.
        for (int style = 1; style <= 18; ++style) {
            EXPECT_EQ(text("txt_hair"), QString("%1 /18").arg(style));
            const Clip before = hair();
            click("btn_hair_next");
            EXPECT_TRUE(hair() && hair() != before) << gender << " after " << style;
        }
        EXPECT_EQ(text("txt_hair"), "1 /18");
        click("btn_gen_next");
    }
}

TEST_F(CharacterCreateTest, AnotherGenderKeepsTheColoursButNotTheStyle)
{
    openCreation();
    const ColorTransform black = hair()["hair_color_1"].colorTransform();
    click("cPicker1");
    Stage& stage = client().stage;
    stage.root.childAt(stage.root.childCount() - 1)["colorPalette.hex"].focus();
    // Selects the old hex value, so that the six digits replace it instead of joining it.
    stage.keyPressed(Qt::Key_A, {}, Qt::ControlModifier);
    for (const QChar digit : QString("FF0000"))
        stage.keyPressed(Qt::Key_unknown, digit);
    stage.keyPressed(Qt::Key_Return);
    const ColorTransform red = hair()["hair_color_1"].colorTransform();
    EXPECT_FALSE(red == black);
    EXPECT_EQ(text("cPicker1.txt"), "FF0000");

    click("btn_hair_next");
    click("btn_gen_next");
    EXPECT_TRUE(hair()["hair_color_1"].colorTransform() == red);
    type("char_name", "Ember");
    click("btn_create");
    // FF0000 is 16711680, and the second colour stays 0. The style had gone to 2 and is 1 again
    // through the change of gender.
    EXPECT_THAT(lastChoice(), ElementsAre("1", "1", "16711680|0", "1"));
}

TEST_F(CharacterCreateTest, ABadNameCanBeMended)
{
    server.keepOnlyFirstReadyCharacter();
    openCreation();
    type("char_name", "H");
    click("btn_create");
    // A name of one letter is stopped in the client; the taken one below has to reach the server
    // to be refused.
    EXPECT_THAT(server.calls(registration), IsEmpty());
    type("char_name", "Heron");
    click("btn_create");
    EXPECT_THAT(told(), ElementsAre("Character's name at least have 2 characters", "That name is taken."));

    type("char_name", "Egret");
    click("btn_create");
    EXPECT_THAT(lastChoice(), ElementsAre("0", "1", "0|0", "1"));
    EXPECT_NE(server.characterId("Egret"), 0);
}

TEST_F(CharacterCreateTest, AfterALostReplyTheListSaysWhetherTheCharacterStands)
{
    server.keepOnlyFirstReadyCharacter();
    openCreation();
    type("char_name", "Egret");
    server.breakConnection(registration);
    click("btn_create");
    EXPECT_THAT(told(), ElementsAre("Koneksi ke server terputus, silakan coba lagi."));

    // The server registers Egret but its answer is lost, and the list that could tell is cut off
    // too. The panel has to stay until the list can be had again.
    server.loseReply(registration);
    server.breakConnection("SystemLogin.getAllCharacters");
    click("btn_create");
    EXPECT_TRUE(screen("Panels.CharacterCreate"));
    server.restoreAll();
    wait(5000);
    EXPECT_THAT(told(), ElementsAre("Egret is ready. Log in to play!"));
    EXPECT_TRUE(screen("Managers.LoginManager"));
    // One call for each click: finding out what became of the second must not register again.
    EXPECT_EQ(server.calls(registration).size(), 2);
}

TEST_F(CharacterCreateTest, ARefusalWithoutWordsOpensTheErrorScreen)
{
    openCreation();
    answer(registration, Value::record({{"status", 2}, {"error", 2000}}));
    type("char_name", "Egret");
    click("btn_create");
    EXPECT_TRUE(screen("ErrorManager"));
}

TEST_F(CharacterCreateTest, BackLeadsToTheSelection)
{
    openCreation();
    click("btn_close");
    EXPECT_FALSE(screen("Panels.CharacterCreate"));
    EXPECT_EQ(text("slot_0.txt_name"), "Heron");
}

} // namespace
