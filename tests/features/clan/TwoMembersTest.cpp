#include "features/clan/ClanTest.h"
#include "support/MeetingTest.h"

namespace {

class TwoMembers : public ClanPlay<MeetingTest> {
protected:
    void clickAll(const QStringList& buttons)
    {
        for (const QString& button : buttons)
            click(button);
    }

    void findClan(const QString& id)
    {
        type("panel.txt_search", id);
        clickAll({"panel.btn_search", "panel.clan_0"});
    }

    // Heron stands before the requests then.
    void foundAndJoin()
    {
        const QString clanId = "17"; // the first after the villagers'
        as("Heron", [&] {
            const int tokens = Character.account_tokens;
            click("clanBtn");
            type("clan_name", "Slow Herons");
            confirmed("btn_create");
            EXPECT_EQ(text("txt_tokens").toInt(), tokens - 1000);
        });
        as("Egret", [&] {
            clickAll({"clanBtn", "btn_clan_list"});
            findClan(clanId);
            click("panel.btn_request");
            EXPECT_EQ(heard(), "Your request has been sent to Slow Herons.");
            clickAll({"panel.btn_close", "btn_close"});
        });
        as("Heron", [&] {
            clickAll({"btn_clanHall", "generalMC.btn_invite", "member_0"});
            EXPECT_EQ(text("member_0.member_name"), "Egret");
            confirmed("btn_accept");
            EXPECT_EQ(heard(), "Member accepted");
        });
    }

    void promoteEgret()
    {
        as("Heron", [&] {
            clickAll({"btn_close", "btn_members", "membersMC.member_1", "membersMC.btn_promote"});
            EXPECT_EQ(heard(), "Egret is promoted as elder!");
        });
    }
};

TEST_F(TwoMembers, OneFoundsAndTheOtherJoinsIsPromotedDonatesAttacksAndIsKicked)
{
    const QString won = "2"; // a beginner's part of the worth
    meet({"Heron", "Egret"}, [](LocalServer& saved) { saved.grant({"gold_700"}, saved.characterId("Egret")); });
    foundAndJoin();
    as("Egret", [&] {
        clickAll({"clanBtn", "btn_clanHall"});
        EXPECT_FALSE(shown("generalMC.btn_manage"));
        click("btn_close");
    });
    promoteEgret();
    as("Egret", [&] {
        const qint64 gold = Character.gold();
        click("btn_clanHall");
        EXPECT_EQ(text("generalMC.txt_master") + ' ' + text("generalMC.txt_elder"), "Heron Egret");
        EXPECT_TRUE(shown("generalMC.btn_manage"));
        donate("btn_gold", 700);
        EXPECT_EQ(heard(), "Golds has been donated!");
        EXPECT_EQ(Character.gold(), gold - 700);
        clickAll({"btn_close", "btn_clanRamen"});
        EXPECT_TRUE(screen("ClanUpgrade"));
        clickAll({"btn_close", "btn_clanBattle"});
        findClan("15");
        clickAll({"panel.btn_fight", "btn_quick"});
        EXPECT_EQ(text("winRepTxt"), won);
        click("okBtn");
        EXPECT_EQ(text("txt_stamina"), "90 / 100");
        EXPECT_EQ(text("txt_prestige").toInt(), Character.prestige());
    });
    as("Heron", [&] {
        click("btn_members");
        for (const auto& [column, figure] :
             {std::pair{"gold_donated", QString("700")}, {"stamina", "90"}, {"reputation", won}})
            EXPECT_EQ(text(QString("membersMC.member_1.member_") + column), figure);
        confirmed("membersMC.btn_remove");
        EXPECT_EQ((Value{text("txt_members"), text("txt_rep"), text("txt_clan_gold")}), (Value{"1 / 20", won, "700"}));
        clickAll({"btn_clanHall", "btn_history"});
        EXPECT_THAT(text("historyMC.historyTxt").toStdString(),
                    testing::ContainsRegex("Egret was removed by Heron.*Egret donated 700 gold.*Heron founded"));
    });
    as("Egret", [&] {
        wait(10'000);
        EXPECT_EQ(heard(), "You are not in a clan.");
        EXPECT_TRUE(canClick("clanBtn"));
        click("btn_Mailbox");
        EXPECT_EQ(text("listMC.mail_0.titleTxt"), "You are no longer in Slow Herons");
        click("btn_close");
    });

    // All is forgiven, by post.
    as("Heron", [&] {
        clickAll({"btn_general", "generalMC.btn_invite", "btn_invite_member"});
        type("addMemberMC.search", QString::number(characterId("Egret")));
        clickAll({"addMemberMC.btn_search", "addMemberMC.btn_invite_member"});
        EXPECT_EQ(heard(), "Invitation has been sent");
    });
    as("Egret", [&] {
        for (const char* button : {"btn_Mailbox", "listMC.mail_0", "readMC.btn_accept", "btn_close", "btn_close"}) {
            click(button);
            wait(600);
        }
        click("clanBtn");
        EXPECT_EQ(text("txt_members"), "2 / 20");
    });
}

TEST_F(TwoMembers, NeitherPayForNorEndWhatTheyHaveNotRead)
{
    meet({"Heron", "Egret"}, [](LocalServer& saved) { saved.grant({"gold_2000000"}, saved.characterId("Heron")); });
    foundAndJoin();
    promoteEgret();
    as("Heron", [&] {
        click("btn_general");
        donate("btn_gold", 2'000'000);
        EXPECT_EQ(heard(), "Golds has been donated!");
        click("btn_close");
    });
    as("Egret", [&] {
        clickAll({"clanBtn", "btn_clanRamen"});
        EXPECT_EQ(text("next.txt_level"), "1");
    });
    as("Heron", [&] { clickAll({"btn_clanRamen", "btn_upgrade"}); });
    as("Egret", [&] {
        click("btn_upgrade");
        EXPECT_EQ(heard(), "Somebody else has raised this building meanwhile.");
        EXPECT_EQ(text("txt_clan_gold"), "1000000");
        click("btn_clanRamen");
        EXPECT_EQ(text("next.txt_level"), "2");
        click("btn_close");
    });

    as("Heron", [&] {
        clickAll({"btn_clanHall", "generalMC.btn_quit"});
        EXPECT_EQ(text("quitMC.txt_title"), "Type QUIT to Confirm");
        type("quitMC.txt_word", "QUIT");
    });
    as("Egret", [&] {
        clickAll({"btn_clanHall", "generalMC.btn_quit"});
        type("quitMC.txt_word", "QUIT");
        confirmed("quitMC.btn_confirm");
        EXPECT_TRUE(canClick("clanBtn"));
    });
    as("Heron", [&] {
        confirmed("quitMC.btn_confirm");
        EXPECT_EQ(heard(), "Error: Slow Herons would end with your leaving now.");
        EXPECT_EQ(text("quitMC.txt_title"), "Type DISBAND to Confirm");
    });
}

} // namespace
