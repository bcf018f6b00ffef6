#include "app/kit/LinkMenu.h"
#include "support/GameTest.h"

namespace {

using EndedSession = GameTest;

// Each of these tells other failures in its own way, and leaves the player where they are.
TEST_F(EndedSession, LeadsToTheLogInFromEverywhere)
{
    const std::function<void()> doings[]{[&] { open("Panels.DailyStamp"); }, [&] { open("Panels.DailyRoulette"); },
                                         [&] { open("GiveawayCenter"); },
                                         [&] { LinkMenu::open(main(), LinkMenu::CrewWar); }};
    for (const auto& doing : doings) {
        enterVillage();
        Character.sessionkey = "ended";
        doing();
        settle();
        ASSERT_EQ(text("errorTitle"), "Account Problem");
        click("btn_refresh");
        EXPECT_THAT(screens(), testing::ElementsAre(screen("Managers.LoginManager")));
    }
}

} // namespace
