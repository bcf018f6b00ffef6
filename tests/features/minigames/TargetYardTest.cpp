/*
 * Plays the yard in which boards rise and fall, and checks hearts, bombs, purchases, help and both
 * endings. Tests close the instructions, wait until play begins, and then shoot by slot or leave
 * it to shootBoards. Slots are read by their board's label, and hearts by counting the full ones.
 * Where a test needs certain boards, it fixes the random source first.
 */
#include "MiniGameTest.h"
#include "features/minigames/QuickHands.h"
#include "legacy/utils/NumberUtil.h"

namespace targetYardTest {
namespace {

using quickHands::shootBoards;
using testing::IsEmpty;

class TargetYardTest : public MiniGameTest {
protected:
    static constexpr Chapter inSecret{ExamManager::Exam::SpecialJounin, "stage4c1", 17};
    static constexpr Chapter beforeAClass{ExamManager::Exam::DiduvTutor, "stage4c1", 30};
    static constexpr int untilPlay = 3100; // milliseconds of title and countdown

    void start(const Chapter& chapter)
    {
        begin(chapter);
        click("panelMC.instMC.btnClose");
        wait(untilPlay);
    }
    // Each draw gives 0.97: the last place, and a bomb unless a face is certain.
    static void drawHigh()
    {
        constexpr double factor = 16807; // of the generator's one step
        // Divided beforehand, so that the generator's multiplication gives 0.97 again; 0.97 itself
        // would come out as some other number.
        legacy::NumberUtil::source = [] { return 0.97 / factor; };
    }
    int hearts()
    {
        int full = 0;
        for (int heart = 1; heart <= 4; ++heart)
            full += at("heartBarMC.heart" + QString::number(heart)).currentLabel() == "full";
        return full;
    }
    // The label tells what is there: enemy for a face, trap for a bomb, heart for a heart, idle
    // for nothing.
    QString stands(int slot) { return at("fieldMC.enemy" + QString::number(slot)).currentLabel(); }
    void shoot(int slot) { click(QString("fieldMC.enemy%1.objectMC").arg(slot)); }
};

TEST_F(TargetYardTest, WhoLastsThroughThreeStagesHasPassedTheChapter)
{
    for (const Chapter& chapter : {inSecret, beforeAClass}) {
        begin(chapter);
        // Leafs through the instructions to their last button, while start closes them at once;
        // both ways lead into play.
        click("panelMC.instMC.btnRight");
        click("panelMC.instMC.btnRight");
        click("panelMC.instMC.btnGo");
        for (int stage = 1; stage <= 3; ++stage) {
            EXPECT_EQ(text("stageTxt"), QString("Stage %1/3").arg(stage));
            EXPECT_EQ(hearts(), 4);
            shootBoards(*this, 325);
            wait(1600);
            if (stage < 3)
                click("panelMC.btnNext");
        }
        wait(1600);
        hearOut();
        EXPECT_TRUE(isInVillage());
        EXPECT_TRUE(isPassed());
        restart();
    }
}

TEST_F(TargetYardTest, FourFacesThatGetAwayEndIt)
{
    start(inSecret);
    // Nobody shoots, so each heart goes with a face that got away.
    while (hearts() > 0)
        wait(25);
    // The button must still be away after 650 milliseconds and be there after 725, so that the
    // last heart is seen to go first.
    wait(650);
    EXPECT_FALSE(shown("panelMC.btnQuit"));
    wait(75);
    click("panelMC.btnQuit");
    hearOut();
    EXPECT_TRUE(isInVillage());
    EXPECT_FALSE(isPassed());
}

TEST_F(TargetYardTest, ABombCostsAHeartOnlyIfItIsShotAndAHeartGivesItBack)
{
    start(inSecret);
    drawHigh();
    wait(1600);
    ASSERT_EQ(stands(10), "enemy");
    shoot(10);
    wait(950); // the next is a bomb, and rises in the place before
    ASSERT_EQ(stands(9), "trap");
    wait(100);
    shoot(9);
    // The bomb takes its heart only after a while: none is gone right after the shot, and one is
    // 650 milliseconds later.
    EXPECT_EQ(hearts(), 4);
    wait(650);
    EXPECT_EQ(hearts(), 3);
    shootBoards(*this, 300); // but no more bombs
    EXPECT_EQ(hearts(), 4);
}

// Of two that overlap, the lower number is shot: else a tap on a board's red mark would hit the bomb behind it.
TEST_F(TargetYardTest, AShotHitsWhatStandsInFront)
{
    begin(inSecret);
    const Clip field = at("fieldMC");
    // Slot 3 shows a bomb only while its area is measured, and is idle again before the pairs are
    // compared.
    field["enemy3"].gotoAndStop("trap");
    EXPECT_FALSE(field["enemy3.area"].overlaps(field["enemy6.area"])) << "a face over a bomb is safe to shoot";
    field["enemy3"].gotoAndStop("idle");
    for (int slot = 1; slot <= 10; ++slot)
        for (int other = slot + 1; other <= 10; ++other) {
            const Clip shot = field.numbered("enemy", slot), spared = field.numbered("enemy", other);
            // Each pair is looked at once, with the lower number as the one shot. If the two
            // overlap, it needs the higher index, for later children lie in front.
            EXPECT_TRUE(!shot["area"].overlaps(spared["area"]) || field.indexOf(shot) > field.indexOf(spared))
                << slot << ' ' << other;
        }
}

TEST_F(TargetYardTest, TheHeronsLightSweepsTheYardAndIsSoldOnlyDuringPlay)
{
    begin(inSecret);
    click("panelMC.instMC.btnClose");
    const QString confirm = "payPanel.confirmBtn";
    // Play has not begun, so this click must not reach the server.
    click(confirm);
    EXPECT_THAT(server.calls("SpecialJouninExam.extraTime"), IsEmpty());
    // Leaves 1600 milliseconds of play, by which time there can be a board for the light to sweep
    // away.
    wait(untilPlay + 1600);
    const int tokens = Character.account_tokens;
    click(confirm);
    // A second click during the same sweep must not cost another 30.
    click(confirm);
    EXPECT_EQ(Character.account_tokens, tokens - 30);
    wait(900);
    // The boards swept away count as neither missed faces nor shot bombs, so no heart is lost.
    EXPECT_EQ(hearts(), 4);
    for (int slot = 1; slot <= 10; ++slot)
        EXPECT_EQ(stands(slot), "idle") << slot;
}

TEST_F(TargetYardTest, TheHelpStopsTheBoardsAndTheTime)
{
    start(inSecret);
    wait(2000);
    // The icon moves along the bar as time passes, so an unchanged x means that the clock stood
    // still.
    const double time = at("runBarMC.iconMC").x();
    EXPECT_TRUE(client().stage.isPointerHidden());
    click("btnHelp");
    EXPECT_FALSE(client().stage.isPointerHidden());
    // In a minute of play, enough faces would get away to take all four hearts.
    wait(60'000);
    EXPECT_EQ(hearts(), 4);
    EXPECT_EQ(at("runBarMC.iconMC").x(), time);
    click("helpMC.instructionMC.btnClose");
    // The stage can be played to its end after the help, so boards and time do go on.
    shootBoards(*this, 300);
    EXPECT_EQ(hearts(), 4);
}

} // namespace
} // namespace targetYardTest
