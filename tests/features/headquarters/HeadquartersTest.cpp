/*
 * Plays the headquarters panel and the badge exchange through their buttons and text fields, then
 * compares what is drawn with what the client and the server hold. Levels, badges and dates are
 * put on the server before the village is entered, while a forced reply is set just before the
 * call that meets it. The conversion and code tests share notice(), which reads a message and
 * clears its popup so that the next input is judged by its own words.
 */
#include "Storage/StatManager.h"
#include "support/GameTest.h"

namespace headquartersTest {
namespace {

using testing::Contains, testing::Not;

const QString card = "panelMC.cardMC.", converter = "panelMC.convertMC.", codes = "panelMC.redeemMC.";

class Headquarters : public GameTest {
protected:
    // Reads the notice that stands, and closes it.
    QString notice()
    {
        // Several messages would be joined by a bar and so fail an exact comparison. No message at
        // all gives an empty string, which the cases below use for "nothing was said".
        const QString words = told().join(u'|');
        // Input that is accepted raises no popup, so there may be nothing to close.
        if (const Clip standing = screen("GetNotice"))
            standing.owner()->destroy();
        return words;
    }
};

TEST_F(Headquarters, TheCardTellsWhoThePlayerIsAndAnEmptyElementLeadsToTheAcademy)
{
    enterVillageAs("Godwit");
    click("btn_Headquarter");
    EXPECT_EQ(text(card + "rankTxt"), "Tensai Special Jounin");
    EXPECT_EQ(text(card + "classTxt"), "Medical Class");
    EXPECT_EQ(at(card + "element_3").currentFrame(), 2);
    click("panelMC.btn_close");

    // Changed in the client while the panel is closed, so the second opening has to draw the card
    // from the new values.
    Character.account_type = 0;
    Character.character_class.clear();
    click("btn_Headquarter");
    EXPECT_EQ(text(card + "tierTxt"), "Free User");
    EXPECT_EQ(text(card + "classTxt"), "Special Class Unavailable");
    click(card + "element_3");
    EXPECT_TRUE(screen("Panels.Academy"));
    EXPECT_FALSE(screen("Headquarter"));
}

TEST_F(Headquarters, TokensAreChangedAtTheRateThatIsShown)
{
    enterVillage();
    open("Headquarter");
    click("panelMC.btn_convert");
    // 20000 is all that the player owns, and at 1000 gold for a token it gives 20000000. One more
    // is refused with a message, and text that is no number counts as 0 without one.
    const std::tuple<const char*, const char*, const char*> cases[]{
        {"20000", "20000000", ""}, {"20001", "0", "You Can't Convert More Than Your Owned Token"}, {"1.2.3", "0", ""}};
    for (const auto& [typed, gained, said] : cases) {
        type(converter + "tokenInput", typed);
        EXPECT_EQ(notice(), said);
        EXPECT_EQ(text(converter + "gainedGoldTxt"), gained) << typed;
    }
    // The field still holds "1.2.3" from the last case, which is worth nothing, hence the demand
    // for at least one token.
    click(converter + "btn_submit");
    EXPECT_EQ(notice(), "Please Insert At Least 1 Token!");

    // The fraction is dropped: 2.9 pays for 2 tokens, which leaves 19998 of the 20000.
    type(converter + "tokenInput", "2.9");
    const QString promised = text(converter + "ownedGoldTxt");
    click(converter + "btn_submit");
    EXPECT_EQ(notice(), "Your Token Has Been Converted to Gold!");
    EXPECT_EQ(server.character()["gold"].toString(), promised);
    click("panelMC.btn_info");
    EXPECT_EQ(text(card + "goldTxt"), promised);
    EXPECT_EQ(text(card + "tokenTxt"), "19998");

    // Owning two million keeps the check against owned tokens from answering first, so that
    // 1000001 meets the fixed maximum.
    Character.account_tokens = 2'000'000;
    click("panelMC.btn_convert");
    type(converter + "tokenInput", "1000001");
    EXPECT_EQ(notice(), "Maximum Convert is 1.000.000 Token");
}

TEST_F(Headquarters, AConversionWhoseReplyIsLostIsCaughtUpWith)
{
    enterVillage();
    open("Headquarter");
    click("panelMC.btn_convert");
    type(converter + "tokenInput", "5");
    server.loseReply("CharacterService.convertTokensToGold");
    click(converter + "btn_submit");
    // The exact words are left open. What matters is that the loss is reported, and not as an
    // empty input.
    EXPECT_THAT(notice(), testing::AllOf(Not(""), Not("Please Insert At Least 1 Token!")));
    EXPECT_EQ(text(converter + "tokenInput"), "0");
    // 20000 less 5: the conversion counts although its reply never came.
    EXPECT_EQ(text(converter + "ownedTokenTxt"), "19995");
}

TEST_F(Headquarters, ACodeSendsItsLetterOnce)
{
    enterVillage();
    open("Headquarter");
    click("panelMC.btn_redeem");
    // The order matters: the third case uses the code up, and the fourth is the same code in
    // capitals and without spaces, so it must count as used.
    const std::pair<const char*, const char*> cases[]{
        {"  ", "Please enter a redeem code."},
        {"about", "Invalid or already-used code."},
        {"wet - ink", "Code redeemed! The rewards were sent to your Mailbox. Open the Mailbox and click Claim."},
        {"WET-INK", "Invalid or already-used code."}};
    for (const auto& [typed, said] : cases) {
        type(codes + "codeInput", typed);
        press(Qt::Key_Return);
        EXPECT_EQ(notice(), said) << typed;
    }
    // Four inputs make three calls, because the blank one is turned down before it is sent.
    EXPECT_EQ(server.calls("RedeemCode.redeem").size(), 3u);
}

TEST_F(Headquarters, BadgesBuyWhatTheOfferSaysWhileTheyLast)
{
    const int id = characterId("Crake");
    // One point short of the next level, so that the first XP reward is sure to cross it.
    const int needed = StatManager.calculate_xp(59);
    server.setCharacter(Value::record({{"level", 59}, {"xp", needed - 1}}), id);
    // Eight badges pay for offer 1 at 3 and then offer 0 with the remaining 5, but not for offer 2
    // at the start.
    server.grant({"material_2110:8"}, id);
    enterVillageAs("Crake");
    open("JusticeBadge");
    click("panelMC.exchangeBtn_2");
    EXPECT_FALSE(shown("btn_confirm"));

    const qint64 gold = Character.gold();
    click("panelMC.exchangeBtn_1");
    wait(500);
    EXPECT_EQ(text("txtMc.txt"), "Are you sure that you want to exchange 25.000 Gold for 3 Justice Badge?");
    click("btn_confirm");
    EXPECT_EQ(Character.gold(), gold + 25000);
    screen("GetReward").owner()->destroy();

    EXPECT_EQ(text("panelMC.rewardTxt_0"), "+77.549 XP");
    click("panelMC.exchangeBtn_0");
    wait(500);
    click("btn_confirm");
    EXPECT_TRUE(screen("Popups.LevelUp"));
    // The reward first fills the one missing point, so 77549 leaves 77548 at level 60. The offer
    // is then redrawn with the higher reward of the new level.
    EXPECT_EQ(Value({Character.level(), Character.xp()}), Value({60, 77548}));
    EXPECT_EQ(text("panelMC.rewardTxt_0"), "+85.882 XP");
    EXPECT_EQ(text("panelMC.ownedTxt"), "x0");
    EXPECT_EQ(Character.getMaterialAmount("material_2110"), 0);
    for (const char* popup : {"Popups.LevelUp", "GetReward"})
        screen(popup).owner()->destroy();
    click("panelMC.exchangeBtn_1");
    EXPECT_FALSE(shown("btn_confirm"));
}

TEST_F(Headquarters, TheExchangeClosesAfterItsLastDay)
{
    server.setTime(QDate(2040, 1, 1).startOfDay(utc));
    enterVillage();
    open("JusticeBadge");
    EXPECT_THAT(told(), Contains("The badge exchange has closed."));
    EXPECT_FALSE(screen("JusticeBadge"));
}

TEST_F(Headquarters, ARefusalOfTheExchangeWithoutWordsIsAnError)
{
    enterVillage();
    // The error is a bare code rather than a sentence, so it belongs in the error screen and not
    // in a message to the player.
    answer("JusticeBadgeEvent2024.getEventData", Value::record({{"status", 2}, {"error", "17"}}));
    open("JusticeBadge");
    EXPECT_THAT(told(), testing::IsEmpty());
    EXPECT_TRUE(screen("ErrorManager"));
}

} // namespace
} // namespace headquartersTest
