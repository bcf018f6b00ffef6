/*
 * Opens the error and ban screens directly through main() and compares the texts they show and the
 * ways out they leave. Both suite names are aliases of GameTest, so they share its set-up and
 * differ in name alone. Texts handed in are expected word for word, tags included, as plain text
 * rather than markup.
 */
#include "app/Probe.h"
#include "support/GameTest.h"

using testing::ElementsAre;

namespace {

using ErrorScreen = GameTest;
using BanScreen = GameTest;

TEST_F(ErrorScreen, ExplainsTheCodesThatItKnows)
{
    // What is no known code, be it empty or a phrase, counts as a connection error and is still
    // shown after the label.
    const std::pair<QString, QString> cases[]{{"110", "Maintenance"},
                                              {"1100", "Banned"},
                                              {"", "Connection Error"},
                                              {"<b>Unknown</b> Error", "Connection Error"}};
    for (const auto& [code, title] : cases) {
        main().getError(code);
        EXPECT_EQ(text("errorTitle"), title);
        EXPECT_EQ(text("errorCode"), "Error Code: " + code);
    }
}

TEST_F(ErrorScreen, LetsAServerSpeakForItself)
{
    const QString sentence = "The disk is full, so the game can't be saved. Please free some space.";
    main().getError(sentence);
    EXPECT_EQ(text("errorTitle"), "Server Error");
    EXPECT_EQ(text("errorMsg"), sentence);
    EXPECT_EQ(text("errorCode"), "");
}

TEST_F(ErrorScreen, LeavesNoWayButLoggingOut)
{
    // Stands in for a running battle, which the way back to the log-in has to clear away together
    // with isHard.
    main().combat = showScreen<Probe>(main().loader, main());
    Character.battle.isHard = true;
    main().getError("666");
    EXPECT_FALSE(canClick("btn"));

    click("btn_refresh");
    EXPECT_THAT(screens(), ElementsAre(screen("Managers.LoginManager")));
    EXPECT_TRUE(canClick("ui_continue.btn_login"));
    EXPECT_FALSE(main().combat || Character.battle.isHard);
}

TEST_F(BanScreen, SaysTheVerdictInTheServersPlainWords)
{
    const QString markup = "<a href='https://elsewhere.example'>15</a>";
    // Type 6 puts the third argument between the dollar sign and the word fee, type 7 shows the
    // second and third as they come, and a type without words of its own, here 8, gets general
    // ones.
    const struct {
        QString type, begins, status;
    } cases[]{{"2", "WARNING!", "Ban Status: Permanent."},
              {"6", "An authorized refund", "Ban Status: $" + markup + " fee required to unlock your account."},
              {"7", "<b>Mods</b>", markup},
              {"8", "Your account has been suspended.", "Please contact support."}};
    for (const auto& [type, begins, status] : cases) {
        main().showBanInfo(type, "<b>Mods</b>", markup, "");
        EXPECT_EQ(text("errorMsg").left(begins.size()), begins);
        EXPECT_EQ(text("errorCode"), status);
        EXPECT_EQ(text("ban_txt").isEmpty(), type != "7");
    }
    click("amnestyMsg");
    click("csMsg");
    EXPECT_THAT(browsed, ElementsAre(QUrl(server.url() + "/go/topup"), QUrl(server.url() + "/go/community")));
}

TEST_F(BanScreen, TellsAReasonOverItselfAndAgainAtEachClick)
{
    Character.account_username = "reed";
    main().showBanInfo("4", "Trading", "", "");
    wait(25);
    EXPECT_EQ(screens().front().className(), "Messages");
    EXPECT_EQ(text("nameTxt"), "Username: reed");
    EXPECT_THAT(told(), ElementsAre("Banned Reason : Trading"));
    // Lets the toast run out, so that the one after the click is known to be new.
    wait(4000);
    EXPECT_THAT(told(), testing::IsEmpty());
    click("errorMsg");
    EXPECT_THAT(told(), ElementsAre("Banned Reason : Trading"));
}

} // namespace
