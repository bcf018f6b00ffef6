/*
 * Opens toasts, notices, rewards, dialogues and the loading overlay through main() and checks what
 * then lies on the stage. Toasts go by themselves after a time and let the pointer through, while
 * boxed popups stay until a closer is tapped and ignore a tap that comes right after they open. A
 * new dialogue takes the place of the open one. Where a test needs something beneath to be
 * covered, blocked or freed, a Probe stands in as the screen.
 */
#include "app/Probe.h"
#include "app/popups/Notices.h"
#include "platform/display/Stage.h"
#include "support/GameTest.h"

using testing::ElementsAre;

namespace {

// In milliseconds, so 40 frames make a second.
constexpr int frameTime = 25;

class Popups : public GameTest {
protected:
    // Measures in the coordinates of the whole stage, so that elements with different parents can
    // be compared.
    QRectF onStage(const Clip& element) { return element.boundsIn(client().stage.root); }

    // Finds portraits by leaving out the fixed parts of the dialogue. A new named part that is
    // visible has to join the list, or it will count as a portrait.
    QStringList portraitsShown()
    {
        QStringList names;
        for (const Clip& child : screen("Dialogue").children())
            if (child.isVisible() && !QStringList{"", "dialogueTxt", "clickMc", "npcHolder"}.contains(child.name()))
                names << child.name();
        return names;
    }
};

// Looks after 17, 50 and 100 frames, which is 425, 1250 and 2500 ms: first both lines are there,
// then the longer one, then neither.
TEST_F(Popups, MessagesSayTheirLineAndGoByThemselves)
{
    main().showMessage("Short");
    main().giveMessage("Longer");
    wait(17 * frameTime);
    EXPECT_EQ(text("msgTxt"), "Short");
    EXPECT_EQ(text("txt_msg"), "Longer");
    wait(33 * frameTime);
    EXPECT_THAT(told(), ElementsAre("Longer"));
    wait(50 * frameTime);
    EXPECT_TRUE(screens().empty());
}

// The same line comes again after a second and must not stand there twice. It is still up 2400 ms
// after the first call and gone by 3400.
TEST_F(Popups, AToastStaysUntilItIsReadAndComesOnceForEachAnswer)
{
    main().showMessage("Your team is full.");
    wait(1000);
    main().showMessage("Your team is full.");
    EXPECT_THAT(told(), ElementsAre("Your team is full."));
    wait(1400);
    EXPECT_THAT(told(), ElementsAre("Your team is full."));
    wait(1000);
    EXPECT_TRUE(screens().empty());
}

// A popup that has just opened ignores a tap beside it, since that tap was aimed at what was there
// before. After 800 ms the same tap closes it.
TEST_F(Popups, ATapThatWasMeantForAWheelsXLeavesItsPrizeToBeRead)
{
    const QPointF beside(100, 100);
    main().giveReward(Main::Gift::Got, "gold_5");
    click(beside);
    EXPECT_TRUE(screen("GetReward"));
    wait(800);
    click(beside);
    EXPECT_FALSE(screen("GetReward"));
}

TEST_F(Popups, AQuestionStaysThatIsAskedAsANoticeComesUp)
{
    main().getNotice("Not now.");
    click(QPointF(100, 100)); // beside it
    showScreen<Confirmation>(main().loader, main(), "Once more?", [] {});
    // Leaves time for the tap on the notice to do harm late, as by closing the question that has
    // come up since.
    wait(100);
    EXPECT_TRUE(screen("Confirmation"));
}

// Stacked in the order of opening, the reward and the dialogue would cover both toasts.
TEST_F(Popups, ToastsLieAbovePopupsThatComeAfterThem)
{
    main().showMessage("Short");
    main().giveMessage("Longer");
    main().giveReward(Main::Gift::Got, "gold_5");
    main().showDialogue({"Well?"});
    EXPECT_EQ(screens()[0].className(), "Popup_msg");
    EXPECT_EQ(screens()[1].className(), "Messages");
}

TEST_F(Popups, ToastsCoverNeitherEachOtherNorAButton)
{
    const auto probe = showScreen<Probe>(main().loader, main());
    probe->onClick(probe->button, [] {});
    probe->button.moveTo(700, -100); // at the upper edge, where a toast would else begin
    main().showMessage("One");
    main().showMessage("Two");
    wait(20 * frameTime);
    const QRectF one = onStage(screens()[0]["msgTxt"]), two = onStage(screens()[1]["msgTxt"]);
    EXPECT_FALSE(one.intersects(two));
    EXPECT_FALSE(one.intersects(onStage(probe->button)) || two.intersects(onStage(probe->button)));

    // Puts the middle of the button under the middle of the first line. The button is drawn from
    // 100, 100 at 200 by 100, so its middle is 200, 150 from its origin.
    probe->button.moveTo(one.center().x() - 200, one.center().y() - 150);
    const QPointF covered = onStage(probe->button).center();
    // Unless the toast really covers the point, the next check would pass without showing
    // anything.
    ASSERT_TRUE(onStage(screens()[0]).contains(covered));
    EXPECT_EQ(client().stage.elementAt(covered), probe->button) << "a toast lets the pointer through";
}

TEST_F(Popups, BoxedPopupsKeepTheirSizeAndDimTheWholeStage)
{
    // A text this long must make neither the box nor its dimmed ground grow.
    main().getNotice(QString("A long story. ").repeated(40));
    main().giveReward(Main::Gift::Got, "gold_1", "christmas");
    main().getUpdate();
    // Stops here if one didn't open, as the loop would then pass over fewer popups unnoticed.
    ASSERT_EQ(screens().size(), 3);
    for (const Clip& popup : screens())
        EXPECT_EQ(onStage(popup["bg"]).toRect(), QRect(0, 0, 1950, 1100)) << qPrintable(popup.path());
}

TEST_F(Popups, EachCloserClosesItsPopup)
{
    const std::pair<std::function<void()>, QStringList> cases[]{
        {[&] { main().getNotice("Hello"); }, {"btn_close", "bg"}},
        {[&] { main().openPopup("Panels.News", "Hello"); }, {"btn_close", "bg"}},
        {[&] { main().giveReward(Main::Gift::Got, "gold_1"); }, {"btn_close", "btn_confirm", "bg"}},
    };
    // Opens the popup afresh for each closer, because the one before has closed it.
    for (const auto& [show, closers] : cases) {
        for (const QString& closer : closers) {
            show();
            // Waits out the time in which a fresh popup ignores taps.
            wait(800);
            click(closer);
            EXPECT_EQ(main().loader.childCount(), 0) << qPrintable(closer);
        }
    }
}

TEST_F(Popups, OnlyAConfirmedQuestionActs)
{
    const auto probe = showScreen<Probe>(main().loader, main());
    int acted = 0;
    // Closing comes first and must not act, so the single count at the end belongs to btn_confirm.
    for (const char* button : {"btn_close", "btn_confirm"}) {
        probe->confirm("Sure?", [&] { ++acted; });
        EXPECT_EQ(text("txtMc.txt"), "Sure?");
        EXPECT_FALSE(canClick("btn"));
        click(button);
        EXPECT_TRUE(canClick("btn"));
    }
    EXPECT_EQ(acted, 1);
}

TEST_F(Popups, TheUpdatePopupOpensTheDownloadPageOnceAndStays)
{
    main().getUpdate();
    // The second tap must not open the page again, and a tap on the ground must not close this
    // popup as it does others.
    click("btn_site");
    click("btn_site");
    click("bg");
    EXPECT_THAT(browsed, ElementsAre(QUrl(server.url() + "/go/download")));
    EXPECT_TRUE(screen("Update"));
}

TEST_F(Popups, LongNewsScrollsToItsLastLine)
{
    main().openPopup("Panels.News", QString("<b>Line</b><br>").repeated(40));
    // The lower end of the scroll bar stands for the lower edge of what can be seen. The text
    // starts out more than 500 below it, and with the thumb at the bottom its last line has to
    // meet it.
    const double end = onStage(at("scrollBar")).bottom();
    EXPECT_TRUE(text("txt").startsWith("Line\nLine"));
    EXPECT_GT(onStage(at("txt")).bottom(), end + 500);
    drag("scrollBar.thumb", {0, 700});
    EXPECT_NEAR(onStage(at("txt")).bottom(), end, 5);
}

TEST_F(Popups, ALinkInTheNewsOpensInTheBrowser)
{
    main().openPopup("Panels.News", "<a href='https://moor.example/fair'>Come to the fair.</a>");
    // The link is no element with a name of its own, so the test presses a point a little inside
    // the text.
    const QPointF onLink = onStage(at("txt")).topLeft() + QPointF(30, 20);
    client().stage.pointerPressed(onLink);
    client().stage.pointerReleased(onLink);
    EXPECT_THAT(browsed, ElementsAre(QUrl("https://moor.example/fair")));
}

TEST_F(Popups, TheOverlayBlocksAtOnceButShowsOnlyAfterAMoment)
{
    showScreen<Probe>(main().loader, main());
    const QImage before = picture().copy();
    main().loading(true);
    // Asked for twice and taken back once: the overlay keeps no count, so a single loading(false)
    // has to free the button.
    main().loading(true);
    EXPECT_FALSE(canClick("btn"));
    // The button is blocked from the start, but at 200 ms nothing may be seen yet, so that a quick
    // answer doesn't flicker.
    wait(200);
    EXPECT_TRUE(picture() == before);
    wait(2000);
    EXPECT_FALSE(picture() == before);
    main().loading(false);
    EXPECT_TRUE(canClick("btn"));
}

TEST_F(Popups, ADialogueGoesALineATapAndHasClosedWhenItsCallbackRuns)
{
    // The name contains markup, which has to appear as it was typed and not turn the line bold.
    Character.character_name = "<b>Wren";
    int ended = 0;
    main().showDialogue({"[playername], [playername]!", "Go, [playername]."}, [&] {
        // Counts only if the dialogue has gone by the time the callback runs. Otherwise the one
        // opened on the next line might be closed along with the old.
        ended += !screen("Dialogue");
        main().showDialogue({"Next"});
    });
    // Just the first [playername] in a line is filled in, and the second stays as it is.
    EXPECT_EQ(text("dialogueTxt"), "<b>Wren, [playername]!");
    click("clickMc");
    EXPECT_EQ(text("dialogueTxt"), "Go, <b>Wren.");
    click("clickMc");
    EXPECT_EQ(text("dialogueTxt"), "Next");
    click("clickMc");
    EXPECT_FALSE(screen("Dialogue"));
    EXPECT_EQ(ended, 1);
}

TEST_F(Popups, ANewDialogueReplacesTheOpenOneWithItsPortraitAndCallback)
{
    bool ended = false;
    main().showDialogue({"One"}, [&] { ended = true; });
    // No portrait was named, so the default one shows.
    EXPECT_THAT(portraitsShown(), ElementsAre("shin"));
    main().showDialogue({"Two"}, {}, "kara");
    EXPECT_THAT(portraitsShown(), ElementsAre("kara"));
    // An unknown name leaves the place empty and must not keep kara from the dialogue before.
    main().showDialogue({"Three"}, {}, "stranger");
    EXPECT_THAT(portraitsShown(), ElementsAre());

    const Clip head = Clip::container();
    main().showDialogueNew({"Four"}, {}, head);
    EXPECT_THAT(portraitsShown(), ElementsAre());
    // The given clip is hung into npcHolder, which portraitsShown() leaves out.
    EXPECT_EQ(head.parent(), at("npcHolder"));
    click("clickMc");
    EXPECT_TRUE(screens().empty());
    // The callback of a dialogue that was replaced is dropped, even when the player taps through
    // the last one.
    EXPECT_FALSE(ended);
}

TEST_F(Popups, ARewardShowsEachEntryInTheFrameOfItsKind)
{
    startUp();
    const Value rewards{"skill_01", "wpn_01:4", "material_01:3", "item_01", "hair_01_%s", "gold_500"};
    main().giveReward(Main::Gift::Learned, rewards, "winter");
    settle();
    EXPECT_EQ(text("txt_description"), "You learned");
    EXPECT_EQ(at("backgroundMC").currentLabel(), "winter");
    // The caller's list must still have its amount after the popup has split it off for display.
    EXPECT_EQ(rewards[2].toString(), "material_01:3");
    for (int index = 0; index < 6; ++index) {
        SCOPED_TRACE(index);
        const Clip slot = at("rewardMC").numbered("iconMC", index);
        // An amount shows for the material alone: material_01:3 gives x3, while wpn_01:4 gives
        // nothing.
        EXPECT_EQ(slot["amtTxt"].text(), index == 2 ? "x3" : "");
        EXPECT_EQ(slot["skillIcon"].isVisible(), index == 0);
        EXPECT_EQ(slot["icon"].isVisible(), index != 0);
        EXPECT_EQ(slot[index == 0 ? "skillIcon.iconHolder" : "icon.iconHolder"].childCount(), 1);

        const QRectF paper = slot.boundsIn(Stage::current().root);
        // Points near the upper left corner of the slot, a fifth in and 15 hundredths down, where
        // the drawing may have gaps.
        Stage::current().pointerMoved({paper.left() + 0.2 * paper.width(), paper.top() + 0.15 * paper.height()});
        EXPECT_TRUE(main().tooltip().clip.isShown()) << "beside the lines of the drawing, too";
        // Leaves the slot, so that the tooltip of this one can't pass for that of the next.
        Stage::current().pointerMoved({0, 0});
    }
}

TEST_F(Popups, ARewardHasASlotForEachEntryUpToTwelve)
{
    // Goes from none to past the limit: an empty string gives no slot, and 13 or 14 entries still
    // give twelve.
    for (int count = 0; count <= 14; ++count) {
        main().giveReward(Main::Gift::Got, QStringList(count, "gold_1").join(','));
        int slots = 0;
        // Counts up from iconMC0 and stops at the first that isn't shown, so a gap in the row
        // would make the number too small.
        while (shown(QString("rewardMC.iconMC%1").arg(slots)))
            ++slots;
        EXPECT_EQ(slots, std::min(count, 12));
        click("btn_confirm");
    }
}

} // namespace
