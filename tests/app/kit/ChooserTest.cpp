#include "app/kit/Chooser.h"

#include "support/GameTest.h"

class ChooserTest : public GameTest {
protected:
    ChooserTest() { enterVillage(); }

    std::shared_ptr<Screen> show(const std::vector<Chooser::Choice>& choices)
    {
        return showScreen<Chooser>(main().loader, main(), "Scroll_Academy", choices);
    }
};

TEST_F(ChooserTest, ADoorOpensItsScreenAndTheChooserGoes)
{
    for (const QString name : {"Panels.DailyStamp", "WelcomeLogin"}) {
        const auto chooser = show({{"btn_Academy", name}});
        click("btn_Academy");
        EXPECT_TRUE(screen(name)) << name.toStdString();
        EXPECT_TRUE(chooser->isClosed());
    }
}

TEST_F(ChooserTest, AShutDoorDoesNothingAndTheBackgroundCloses)
{
    bool entered = false;
    const auto chooser =
        show({{.button = "btn_Academy", .isOpen = [] { return false; }, .enter = [&](Main&) { entered = true; }}});
    click("btn_Academy");
    EXPECT_FALSE(chooser->isClosed());
    click("bg");
    EXPECT_TRUE(chooser->isClosed());
    EXPECT_FALSE(entered);
}
