/*
 * Checks the HUD against the player's state: what its texts, bar and buttons show, what it offers,
 * how it makes way for windows, and when it turns to the server. The fixture enters the village
 * first, so a test starts with the HUD and the village standing. Tests write to Character directly
 * and then refresh the standing HUD or rebuild it before they read the screen. Two helpers turn
 * the rank bar and the exam buttons into plain strings, so that a table of levels and ranks can be
 * compared line by line.
 */
#include "support/GameTest.h"

class Hud : public GameTest {
protected:
    Hud() { enterVillage(); }

    // Takes the panel down and opens it anew, so that whatever is decided while the HUD is built
    // is decided again from the present Character.
    void rebuild()
    {
        main().removeLoadedPanel("Panels.HUD");
        open("Panels.HUD");
    }

    // Character keeps level and rank as strings, hence the conversion. Both have to be set before
    // the rebuild, which reads them.
    void rebuildAs(int level, int rank)
    {
        Character.character_lvl = QString::number(level);
        Character.character_rank = QString::number(rank);
        rebuild();
    }

    // "lv18, 2 levels to go, Chunin rank2, Jounin rank5"
    QString rankBar()
    {
        // A hidden bar is reported as a word of its own, so that texts left on an unseen clip
        // cannot be taken for a result.
        const Clip bar = at("lvStatusBar.bar");
        if (!bar.isShown())
            return "hidden";
        // The single arg() call with six values fills the places in one pass, so a text that
        // itself held "%1" would not be filled again.
        return QString("%1, %2, %3 %4, %5 %6")
            .arg(bar.currentLabel(), bar["txt"].text(), bar["rankbasetxt"].text(), bar["iconBase"].currentLabel(),
                 bar["ranktxt"].text(), bar["icon"].currentLabel());
    }

    // Gives the names of the visible exam buttons in the fixed order of the list, joined by
    // spaces. None visible gives an empty string, and two at once would give two words and so fail
    // against a single expected name.
    QString exams()
    {
        QStringList offered{"Chunin", "Jounin", "SpecialJounin", "DiduvTutor"};
        offered.removeIf([this](const QString& exam) { return !shown("btn_" + exam + "Exam"); });
        return offered.join(' ');
    }

    // Cuts out the upper left corner, so that movement elsewhere in the picture does not count as
    // a change of the head.
    QImage portrait() { return picture().copy(0, 0, 180, 140); }

    const QString getInfo = "CharacterService.getInfo";
};

TEST_F(Hud, FollowsThePlayersState)
{
    EXPECT_EQ(text("frame.txt_name"), "Heron");
    EXPECT_EQ(text("rekrut"), "0/2");
    EXPECT_TRUE(shown("notification")); // the first letters
    // Kept for comparison: the new level must change the life text, whatever the exact numbers
    // are.
    const QString life = text("frame.txt_hp");

    // The name holds markup on purpose and is expected back letter for letter, so it must be shown
    // as plain text.
    Character.character_name = "<b>Wren</b>";
    Character.character_lvl = "41";
    // Experience and gold both lie above the range of a 32-bit integer. The gold must come out
    // digit for digit, and the bar must stop at full width instead of growing with the surplus.
    Character.character_xp = "99999999999";
    Character.character_gold = "12345678901";
    Character.account_tokens = 7;
    Character.character_recruit_ids = QStringList{"npc_1", "npc_2"};
    Character.has_notification = false;
    main().refreshHud();
    main().HUD().checkNotification();

    EXPECT_EQ(text("frame.txt_name"), "<b>Wren</b>");
    EXPECT_EQ(text("frame.txt_lvl"), "41");
    EXPECT_NE(text("frame.txt_hp"), life);
    EXPECT_EQ(at("frame.xpBar").scaleX(), 1);
    EXPECT_EQ(text("txt_gold"), "12345678901");
    EXPECT_EQ(text("txt_token"), "7");
    EXPECT_EQ(text("rekrut"), "2/2");
    EXPECT_FALSE(shown("notification"));

    // The text reads "have / need", and section() takes the part after the slash. A quarter of
    // that as experience must scale the bar to 0.25; the integer division drops a remainder, hence
    // the tolerance.
    Character.character_xp = QString::number(text("frame.txt_xp").section(" / ", 1).toInt() / 4);
    main().HUD().loadFrame();
    EXPECT_NEAR(at("frame.xpBar").scaleX(), 0.25, 0.001);
}

TEST_F(Hud, TheHeadWearsWhatTheCharacterWears)
{
    const QImage before = portrait();
    // std::exchange puts on the new hair and hands back the old one, which is needed for the way
    // back.
    const QString hair = std::exchange(Character.character_hair, "hair_01_0");
    main().refreshHud();
    wait(500);
    EXPECT_NE(portrait(), before);

    Character.character_hair = hair;
    main().refreshHud();
    wait(500);
    // Going back must give the very same pixels, so nothing of the other hair may stay behind.
    EXPECT_EQ(portrait(), before);
}

TEST_F(Hud, LevelAndRankDecideTheBarTheExamAndSagePower)
{
    // The number after "lv" and the levels to go add up to 20: level 38 gives lv18 with 2 to go.
    // At a border the rank decides: level 20 with rank 1 is still a full bar with the exam on
    // offer, with rank 2 it is lv0 of the next stretch. Rows that leave out the last field expect
    // no sage power.
    const struct {
        int level, rank;
        const char *bar, *exam;
        bool hasSp = false;
    } cases[]{
        {1, 1, "lv1, 19 levels to go, Genin rank1, Chunin rank3", ""},
        {19, 3, "lv19, 1 levels to go, Genin rank1, Chunin rank3", ""},
        {20, 1, "lv20, Take the exam now!, Genin rank1, Chunin rank3", "Chunin"},
        {20, 2, "lv0, 20 levels to go, Chunin rank2, Jounin rank5", ""},
        {38, 1, "lv18, 2 levels to go, Chunin rank1, Jounin rank5", ""},
        {40, 2, "lv20, Take the exam now!, Chunin rank3, Jounin rank5", ""},
        {40, 3, "lv20, Take the exam now!, Chunin rank3, Jounin rank5", "Jounin"},
        {60, 5, "lv20, Take the exam now!, Jounin rank5, Special Jounin rank7", "SpecialJounin"},
        {60, 6, "lv0, 20 levels to go, Special Jounin rank6, Diduv Tutor rank9", ""},
        {80, 6, "lv20, Take the exam now!, Special Jounin rank6, Diduv Tutor rank9", ""},
        {80, 7, "lv20, Take the exam now!, Special Jounin rank7, Diduv Tutor rank9", "DiduvTutor"},
        {80, 8, "hidden", "", true},
        {85, 7, "lv20, Take the exam now!, Special Jounin rank7, Diduv Tutor rank9", "", true},
        {101, 9, "hidden", "Chunin", true},
    };
    for (const auto& [level, rank, bar, exam, hasSp] : cases) {
        SCOPED_TRACE(testing::Message() << "level " << level << ", rank " << rank);
        rebuildAs(level, rank);
        EXPECT_EQ(rankBar(), bar);
        EXPECT_EQ(exams(), exam);
        EXPECT_EQ(shown("frame.txt_sp"), hasSp);
    }
}

TEST_F(Hud, OffersDependOnTheAccountAndLeaveTheOthersInPlace)
{
    EXPECT_TRUE(shown("btn_DailyRewards"));
    EXPECT_TRUE(shown("btn_WelcomeLogin"));
    EXPECT_TRUE(canClick("btn_LimitedStore"));
    // Measured before the offers go, since the auction button must not slide into the space they
    // leave.
    const QPointF auction = at("btn_Auction").position();

    // Three states change together, so the test proves that the three offers go, not which state
    // removes which offer.
    Character.account_type = 0;
    Character.welcome_status = 1;
    Character.hide_event = QStringList{"special-deals"};
    rebuild();
    EXPECT_FALSE(shown("btn_DailyRewards"));
    EXPECT_FALSE(shown("btn_WelcomeLogin"));
    EXPECT_FALSE(shown("btn_LimitedStore"));
    EXPECT_EQ(at("btn_Auction").position(), auction);
}

TEST_F(Hud, NoButtonCoversAnotherOrABuilding)
{
    // Takes the direct children that listen for a click; buttons nested deeper are not compared.
    const auto buttonsOf = [this](const QString& name) {
        std::vector<Clip> buttons = screen(name).children();
        std::erase_if(buttons, [](const Clip& child) { return !hasListener(child, Event::Click); });
        return buttons;
    };
    const std::vector<Clip> buttons = buttonsOf("Panels.HUD");
    std::vector<Clip> others = buttonsOf("Panels.Village");
    // With an empty list the loops below would compare nothing and the test would pass without
    // having checked anything.
    ASSERT_FALSE(buttons.empty() || others.empty());
    // The HUD's own buttons join the others, so they are compared with one another as well as with
    // the buildings. That is why a button also meets itself below and has to be let through.
    others.insert(others.end(), buttons.begin(), buttons.end());

    for (const Clip& button : buttons) {
        for (const Clip& other : others) {
            // Two exam buttons may share a place, as they are not offered at the same time.
            const bool neverTogether = button.name().endsWith("Exam") && other.name().endsWith("Exam");
            EXPECT_TRUE(button == other || neverTogether || !button.overlaps(other))
                << qPrintable(button.path() + " and " + other.path());
        }
    }
}

TEST_F(Hud, TheFrameStepsBackBehindAWindowButNotBehindANotice)
{
    const Clip frame = screen("Panels.HUD")["frame"];
    main().getNotice("Rain later.");
    wait(100);
    EXPECT_TRUE(frame.isVisible());
    click("btn_close");
    open("Panels.UI_Profile");
    wait(100);
    EXPECT_FALSE(frame.isVisible());
    // The window is taken off the stage directly and not through its close button; the frame has
    // to return all the same.
    screen("Panels.UI_Profile").removeFromParent();
    wait(100);
    EXPECT_TRUE(frame.isVisible());
}

TEST_F(Hud, GoldThatIsNoNumberIsAskedForOnce)
{
    server.setCharacter(Value::record({{"gold", 750}}));
    // The reply is held back, so the second nonsense value comes while the first request is still
    // on its way. It must show "0" meanwhile and send no second request.
    server.silent(getInfo);
    for (const char* nonsense : {"12abc", "NaN"}) {
        Character.character_gold = nonsense;
        main().HUD().setBasicData();
        settle();
        EXPECT_EQ(text("txt_gold"), "0");
    }
    server.releaseHeldCalls();
    settle();
    EXPECT_EQ(server.calls(getInfo).size(), 1);
    EXPECT_EQ(text("txt_gold"), "750");
}

TEST_F(Hud, AFailedGoldRequestStaysSilentEvenWithoutTheHud)
{
    answer(getInfo, Value::record({{"status", 0}}));
    for (const bool hudGoes : {false, true}) {
        Character.character_gold = "12abc";
        main().HUD().setBasicData();
        // In the second round the HUD goes after the request was sent and before its reply is
        // handled, so the reply must cope without the panel.
        if (hudGoes)
            main().removeLoadedPanel("Panels.HUD");
        settle();
        EXPECT_EQ(Character.character_gold, "0");
        // Village and HUD make two screens, the village alone one. A notice about the failure
        // would raise the count.
        EXPECT_EQ(screens().size(), hudGoes ? 1 : 2);
    }
    EXPECT_EQ(server.calls(getInfo).size(), 2);
}

TEST_F(Hud, AsksForNewLettersOnEachReturnButNotAtEveryClosedWindow)
{
    // Three quick visits to a window. The single call counted afterwards stems from before or
    // during them, so the closed windows have not added one each.
    for (int visit = 0; visit < 3; ++visit) {
        click("btn_Social");
        wait(1000);
        click("panelMC.btn_close");
        wait(1000);
    }
    const QString getMails = "MailService.getMails";
    EXPECT_EQ(server.calls(getMails).size(), 1);
    // One further request covers all three returns together. The minute after that brings none, so
    // this is no plain repeating timer.
    wait(30'000);
    EXPECT_EQ(server.calls(getMails).size(), 2);
    wait(60'000);
    EXPECT_EQ(server.calls(getMails).size(), 2) << "nobody has been away since";
}
