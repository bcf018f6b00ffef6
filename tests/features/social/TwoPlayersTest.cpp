#include "Combat/BattleManager.h"
#include "Combat/Rehearsal.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "support/MeetingTest.h"

namespace {

class TwoPlayers : public MeetingTest {
protected:
    void clickThrough(const QStringList& buttons)
    {
        for (const QString& button : buttons) {
            click(button);
            wait(600);
        }
    }

    void askToBeFriends(const QString& name)
    {
        clickThrough({"btn_Social", friends + "btn_addFriend"});
        type(box + "txt_search", QString::number(characterId(name)));
        click(box + "btn_search");
        EXPECT_EQ(text(box + "card.nameTxt"), name);
        click(box + "btn_add");
        EXPECT_EQ(told().last(), "Your request is on its way to " + name + ".");
        clickThrough({box + "btn_close", "panelMC.btn_close"});
    }

    void chooseFromMenu(const QString& entry)
    {
        if (!shown("panelMC.dropdownMc"))
            click("panelMC.dropdownBtn");
        clickThrough({"panelMC.dropdownMc." + entry});
    }

    void say(const QString& line)
    {
        type("chatBoxMc.chatInputDesktop.chatInputMc", line);
        press(Qt::Key_Return);
    }

    void expectChatRow(int number, const QString& speaker, const QString& line)
    {
        const QString row = "chatBoxMc.scrollPaneHolder.pane.view.content.chatMC" + QString::number(number);
        ASSERT_TRUE(comesTrue([&] { return shown(row); }));
        EXPECT_EQ(text(row + ".txt_name"), QString("[ID %1] %2").arg(characterId(speaker)).arg(speaker));
        EXPECT_EQ(text(row + ".chatContents"), line);
    }

    const QString friends = "panelMC.friendMC.", box = "panelMC.addFriendMC.";
};

TEST_F(TwoPlayers, SeeNewsOnComingBackAndTheirOwnDeedsAtOnce)
{
    meet({"Heron", "Egret"});
    as("Egret", [&] {
        clickThrough({"btn_Mailbox", "listMC.mail_0", "readMC.btn_back", "btn_close"});
        wait(1500);
        EXPECT_FALSE(shown("notification")) << "the other letter is an old one";
    });
    as("Heron", [&] { askToBeFriends("Egret"); });
    as("Egret", [&] {
        clickThrough({"btn_Social"});
        EXPECT_FALSE(shown("notification"));
        EXPECT_TRUE(shown(friends + "emptyMC"));
        clickThrough({"panelMC.btn_close"});
        wait(30'000); // the village has asked a moment ago
        EXPECT_TRUE(shown("notification"));

        clickThrough({"btn_Social", friends + "btn_addFriend"});
        type(box + "txt_search", QString::number(characterId("Heron")));
        clickThrough({box + "btn_search", box + "btn_add"});
        EXPECT_EQ(told().last(), "Heron is now your friend.");
        click(box + "btn_close");
        EXPECT_EQ(text(friends + "row0.nameTxt"), "Heron");
        clickThrough({friends + "row0.btn_option", friends + "row0.optionMC.btn_profile", "btn_unfriend"});
        click("btn_confirm");
        EXPECT_TRUE(shown(friends + "emptyMC"));
    });
    as("Heron", [&] {
        clickThrough({"btn_Social"});
        EXPECT_TRUE(shown(friends + "emptyMC"));
    });
}

TEST_F(TwoPlayers, BefriendEachOtherChatAndOneFightsTheOthersPreset)
{
    meet({"Heron", "Egret"}, [](LocalServer& saved) {
        saved.setCharacter(Value::record({{"level", 25}, {"rank", 3}}), saved.characterId("Egret"));
        saved.grant({"wpn_03"}, saved.characterId("Egret"));
    });

    as("Heron", [&] { askToBeFriends("Egret"); });
    as("Egret", [&] {
        clickThrough({"btn_Mailbox", "listMC.mail_0", "readMC.btn_accept"});
        EXPECT_EQ(told().last(), "Heron is now your friend.");
        clickThrough({"btn_close", "btn_close"});
    });
    all([&] {
        click("btn_Social");
        EXPECT_EQ(text("panelMC.friendMC.row0.nameTxt"), player == "Heron" ? "Egret" : "Heron");
        clickThrough({"panelMC.btn_close", "btn_Scroll_Arena", "btn_Arena"});
        wait(600);
        click("panelMC.cardMC.confirmBtn");
        chooseFromMenu("btn_WorldChat");
        EXPECT_TRUE(comesTrue([&] { return text("chatBoxMc.onlineMc.onlineTxt") == "2 Players Online"; }));
    });

    as("Heron", [&] { say("Is your defender dressed?"); });
    all([&] { expectChatRow(1, "Heron", "Is your defender dressed?"); });
    as("Egret", [&] { say("In a moment."); });
    all([&] {
        expectChatRow(2, "Egret", "In a moment.");
        clickThrough({"closeChat"});
    });

    as("Egret", [&] {
        chooseFromMenu("btn_hint");
        clickThrough({"panelMC.preset_2.btn_edit", "mcWeapon", "item_1.btn_equip", "btn_use", "btn_close"});
        EXPECT_NE(Character.character_weapon, "wpn_03");
    });
    as("Heron", [&] {
        clickThrough({"panelMC.btn_battle"}); // the weakest stands first
        click("panelMC.battleMC.btn_fight");
        ASSERT_TRUE(rehearsal::waitForTurn(*this));
        const auto& defender = *BattleManager.getBattle()->fight().team(combat::Team::Enemy).front()->asCharacter();
        EXPECT_EQ(defender.character_manager.getWeapon(), "wpn_03");
        click("autoBtn");
        rehearsal::waitUntil(*this, [&] { return bool(screen("Popups.MissionReward")); });
        wait(4000);
        EXPECT_EQ(text("txt_trophy"), "25 (+25)");
    });
}

} // namespace
