// The server has paid, and its reply never comes.
#include "support/GameTest.h"

namespace {

// One row for each claim: name ends up in the test's name, screen is opened, method is the call
// whose reply gets lost, and button is the path to click.
struct LostClaim {
    const char *name, *screen, *method, *button;
};

class LostReply : public GameTest {
protected:
    LostReply() { enterVillage(); }

    void expectTheServersFigures()
    {
        const Value kept = server.character();
        EXPECT_EQ(kept["gold"], Character.gold());
        EXPECT_EQ(kept["xp"], Character.xp());
        EXPECT_EQ(kept["level"], Character.level());
        // Tokens are compared with the text on show and not with Character, so this also proves
        // that the screen was brought up to date.
        EXPECT_EQ(server.account()["tokens"].toString(), text("txt_token"));
        // The check goes from the server's inventory to the player's: each item or material the
        // server holds must have the same count here.
        for (const auto& [id, count] : kept["inventory"].fields())
            if (id.startsWith("item_") || id.startsWith("material_")) {
                EXPECT_EQ(count, Character.ownedCount(id)) << qPrintable(id);
            }
    }
};

class EveryLostReply : public LostReply, public testing::WithParamInterface<LostClaim> {};

TEST_P(EveryLostReply, EndsInTheTrueStateWithoutASecondClaim)
{
    const auto& [name, panel, method, button] = GetParam();
    open(panel);
    // The loss is set up after the panel has loaded its data and before the click, so it hits the
    // claim itself.
    server.loseReply(method);
    server.grant({"gold_1", "tokens_1", "item_02"}); // every total differs then, whatever the prize
    click(button);
    wait(1000);
    // After the loss the game has to find out for itself what has changed and say so, whichever
    // panel made the claim.
    EXPECT_THAT(told(),
                testing::Contains(testing::Truly([](const QString& line) { return line.contains("Since then: "); })));
    expectTheServersFigures();

    // Popups left on the screen could lie over the button, so they are taken away without a click.
    for (const char* popup : {"GetNotice", "GetReward"})
        if (const Clip open = screen(popup))
            open.owner()->destroy();
    // A claimed button may be gone or may still show. If it shows, clicking it must not send the
    // call again, so the count stays at 1.
    if (shown(button))
        click(button);
    wait(1000);
    EXPECT_EQ(server.calls(method).size(), 1) << "it is still offered";
}

const LostClaim lostClaims[]{{"Stamp", "Panels.DailyStamp", "DailyReward.claimAttendanceReward", "panel.btn_claim_0"},
                             {"Tokens", "Panels.DailyRewards", "DailyReward.getDailyTokenData", "claim_0"},
                             {"Experience", "Panels.DailyRewards", "DailyReward.claimDailyXP", "claim_1"},
                             {"Roulette", "Panels.DailyRoulette", "DailyRoulette.spin", "panel.btn_spin"},
                             {"Scratch", "Panels.DailyScratch", "DailyScratch.scratch", "scratch_0"},
                             {"Welcome", "WelcomeLogin", "WelcomeLogin.claim", "panelMC.day_0.claimBtn"},
                             {"Giveaway", "GiveawayCenter", "GiveawayService.participate", "panelMC.btn_join"}};
// GoogleTest builds the test names from these words, so they must be unique and made of letters,
// digits or underscores.
INSTANTIATE_TEST_SUITE_P(Daily, EveryLostReply, testing::ValuesIn(lostClaims),
                         [](const auto& each) { return each.param.name; });

} // namespace
