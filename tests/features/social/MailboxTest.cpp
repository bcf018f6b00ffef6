#include "SocialTest.h"

namespace {

class MailboxScreen : public SocialTest {
protected:
    void deliver(std::initializer_list<int> types, const QString& rewards = {})
    {
        Value mails = Value::list();
        for (const int type : types)
            mails.push(Value::record({{"mail_id", 100 + type}, {"mail_type", type}, {"mail_rewards", rewards}}));
        server.answer("MailService.getMails", reply(1, {{"mails", mails}}));
    }
};

TEST_F(MailboxScreen, AGiftCantBeThrownAwayAndIsClaimedOnceThoughItsReplyIsLost)
{
    enterVillage();
    const qint64 gold = Character.gold();
    click("btn_Mailbox");
    click("listMC.mail_1");
    EXPECT_FALSE(shown("notification"));
    EXPECT_EQ(text("readMC.rewardIcon_0.amtTxt") + text("readMC.rewardIcon_1.amtTxt"), "x2");
    click("readMC.btn_delete");
    EXPECT_EQ(lastTold(), "Claim what is in this letter before you delete it.");
    click("btn_close");
    EXPECT_TRUE(shown("listMC.mail_0.newMC"));
    EXPECT_FALSE(shown("listMC.mail_1.newMC"));

    click("listMC.mail_1");
    server.loseReply("MailService.claimReward");
    click("readMC.btn_claim");
    screen("GetReward").owner()->destroy();
    click("btn_close");
    EXPECT_EQ(Character.gold(), gold + 500);
    click("listMC.mail_1");
    EXPECT_FALSE(shown("readMC.btn_claim"));
    click("readMC.btn_delete");
    EXPECT_EQ(lastTold(), "Mail has been deleted!");
    EXPECT_FALSE(shown("listMC.mail_1"));
}

TEST_F(MailboxScreen, EverythingIsClaimedAndDeletedAtOnce)
{
    enterVillage();
    EXPECT_TRUE(shown("notification"));
    open("Panels.Mailbox");
    click("listMC.btn_delete");
    EXPECT_EQ(screen("Confirmation")["txtMc.txt"].text(), "Are you sure that you want to delete all mail?");
    click("btn_confirm");
    EXPECT_EQ(lastTold(), "What holds rewards has stayed.");
    click("listMC.btn_claim");
    click("btn_confirm");
    EXPECT_FALSE(shown("notification"));
    EXPECT_EQ(Character.getMaterialAmount("material_1002"), 3);
    ASSERT_TRUE(screen("GetReward"));
    screen("GetReward").owner()->destroy();

    click("listMC.btn_claim");
    click("btn_confirm");
    EXPECT_FALSE(screen("GetReward"));
    click("listMC.btn_delete");
    click("btn_confirm");
    EXPECT_FALSE(shown("listMC.mail_0"));
    EXPECT_EQ(text("listMC.txt_page"), "1/1");
}

TEST_F(MailboxScreen, ManyGiftsThatAreClaimedAtOnceAreAllShown)
{
    const Value gifts = reply(1, {{"rewards", QStringList(14, "gold_5").join(u',')}});
    server.answer("MailService.claimReward", gifts);
    server.answer("MailService.claimAllRewards", gifts);
    enterVillage();
    open("Panels.Mailbox");
    for (const auto& [first, second] :
         {std::pair{"listMC.mail_1", "readMC.btn_claim"}, {"listMC.btn_claim", "btn_confirm"}}) {
        click(first);
        click(second);
        for (const int shown : {2, 12}) {
            ASSERT_TRUE(screen("GetReward"));
            EXPECT_EQ(screen("GetReward")["rewardMC"].currentFrame(), shown);
            screen("GetReward").owner()->destroy();
        }
        EXPECT_FALSE(screen("GetReward"));
    }
}

TEST_F(MailboxScreen, WhoComesBackToTheVillageHasWhatALetterSaysIsInThePurse)
{
    enterVillage();
    wait(1500);
    server.setCharacter(Value::record({{"gold", 777}}));
    deliver({4}, "gold_5");
    click("btn_Social");
    wait(1500);
    click("panelMC.btn_close");
    wait(1500);
    EXPECT_EQ(text("txt_gold"), "777");
    const auto questions = server.calls("SystemLogin.getCharacterData").size();
    click("btn_Mailbox");
    EXPECT_EQ(server.calls("SystemLogin.getCharacterData").size(), questions) << "it is known already";
}

TEST_F(MailboxScreen, ALettersTypeSaysWhatItOffers)
{
    enterVillage();
    deliver({1, 3, 4, 5, 6}, "wpn_01");
    open("Panels.Mailbox");
    const char* offers[]{"", "btn_accept", "rewardIcon_0", "btn_claim rewardIcon_0", "btn_accept"};
    for (int index = 0; index < 5; ++index) {
        if (index == 4)
            click("listMC.btn_next");
        click(QString("listMC.mail_%1").arg(index % 4));
        QStringList offered{"btn_accept", "btn_claim", "rewardIcon_0", "rewardIcon_1"};
        offered.removeIf([&](const QString& part) { return !shown("readMC." + part); });
        EXPECT_EQ(offered.join(' '), offers[index]);
        click("readMC.btn_back");
    }

    click("listMC.mail_1");
    click("readMC.btn_accept");
    EXPECT_EQ(server.calls("MailService.acceptInvitation").size(), 1u);
    click("btn_close");

    server.answer("MailService.deleteMail", reply(0));
    click("listMC.mail_0");
    click("readMC.btn_delete");
    EXPECT_EQ(lastTold(), "Unknown Error");
    click("btn_close");

    Character.account_type = 0;
    server.answer("MailService.claimReward", reply(1, {{"rewards", Value::list({"emblem_1"})}}));
    click("listMC.mail_3");
    click("readMC.btn_claim");
    EXPECT_TRUE(Character.isPremium());
}

} // namespace
