/*
 * Plays the quiz in which a skill is shown and one of four plaques names it, in both chapters.
 * Tests begin a chapter, answer rightly or wrongly through nameSkill, and read the outcome from
 * lanterns, plaques, the time bar and the token balance. A question runs through countdown, skill
 * and glass, so many waits are there to reach one of these. Tests that play several chapters
 * restart after each, so that the next begins anew.
 */
#include "MiniGameTest.h"
#include "Storage/SkillLibrary.h"
#include "features/minigames/QuickHands.h"
#include "legacy/data/AppData.h"
#include "legacy/utils/NumberUtil.h"

namespace skillQuizTest {
namespace {

using quickHands::nameSkill;
using testing::ElementsAre;
using testing::IsEmpty;

const QString service = "SpecialJouninExam.extraTime", pay = "panel.payPanel.confirmBtn";

class SkillQuizTest : public MiniGameTest {
protected:
    static constexpr Chapter inColour{ExamManager::Exam::SpecialJounin, "stage3c1", 15};
    static constexpr Chapter inShadows{ExamManager::Exam::DiduvTutor, "stage3c1", 28};

    void start(const Chapter& chapter)
    {
        begin(chapter);
        click("panel.noPayBtn");
    }
    // The replay button stands for the running glass. There is no limit here, so call it only when
    // a question is on its way.
    void waitForTheGlass()
    {
        while (!shown("panel.btnReplay"))
            wait(50);
    }
    // A full glass gives 1, and it sinks over ten seconds.
    double timeLeft() { return at("panel.perBar").scaleX(); }
    // One letter for each of the ten questions, the first of its lantern's label: r for right, w
    // for wrong, o for one still open. The prefix chooses another row, such as the one shown at
    // the end.
    QString lanterns(const QString& prefix = "panel.quest")
    {
        QString looks;
        for (int question = 1; question <= 10; ++question)
            looks += at(prefix + QString::number(question)).currentLabel()[0];
        return looks;
    }
    // By the picture, which the scroll behind the caster shows: a skill's higher ranks have it too.
    int plaquesLikeThePlayed()
    {
        const auto pictureOf = [](const QString& id) { return SkillLibrary.getSkillInfo(id)["art"]["picture"]; };
        // The animation on show is named after its skill's id, which leads to the type and
        // picture.
        const QString played = at("panel.playedMC.skillHolderMc.animBox").childAt(0).name();
        QStringList alike;
        // Gathers the names of all skills of that type with the same picture. More than one plaque
        // among them would leave the player no way to tell which is right.
        for (const QString& id : SkillLibrary.getEncyIds(SkillLibrary.getSkillInfo(played)["skill_type"]))
            if (pictureOf(id) == pictureOf(played))
                alike << SkillLibrary.getSkillInfo(id)["skill_name"].toString();
        int found = 0;
        for (int number = 1; number <= 4; ++number)
            found += alike.contains(text(QString("panel.option%1.nameTxt").arg(number)));
        return found;
    }
    int plaques()
    {
        int left = 0;
        for (int number = 1; number <= 4; ++number)
            left += shown("panel.option" + QString::number(number));
        return left;
    }
};

TEST_F(SkillQuizTest, WhoNamesEnoughInThreeLevelsHasPassedTheChapter)
{
    struct Difficulty {
        Chapter chapter;
        std::array<int, 3> needed;
    };
    for (const Difficulty& quiz : {Difficulty{inColour, {3, 6, 9}}, {inShadows, {4, 7, 9}}}) {
        start(quiz.chapter);
        for (int level = 1; level <= 3; ++level) {
            const int needed = quiz.needed[size_t(level - 1)];
            for (int right = 0; right < needed; ++right) {
                EXPECT_EQ(text("panel.stageTxt"), QString("Progress%1/3").arg(level));
                EXPECT_EQ(text("panel.passTxt"), QString("%1/%2").arg(right).arg(needed));
                nameSkill(*this);
            }
            // After the first level in colour this is three r and seven o: the level ends as soon
            // as enough are named.
            EXPECT_EQ(lanterns(), QString(needed, 'r') + QString(10 - needed, 'o'));
            if (level == 3 && quiz.chapter.isTutors())
                click("panel.btnClose"); // what is won stays won
            wait(500);
            if (level < 3)
                click("panel.againBtn2");
        }
        wait(1600);
        hearOut();
        EXPECT_TRUE(isInVillage());
        EXPECT_TRUE(isPassed());
        restart();
    }
}

TEST_F(SkillQuizTest, TenQuestionsWithTooFewRightOnesEndIt)
{
    for (const Chapter& chapter : {inColour, inShadows}) {
        start(chapter);
        nameSkill(*this);
        // With the first one right, these seven wrong ones and the ninth left to run out make one
        // r and eight w, with the tenth open.
        for (int question = 2; question <= 8; ++question) {
            waitForTheGlass();
            EXPECT_EQ(plaquesLikeThePlayed(), 1);
            nameSkill(*this, false);
            wait(3000);
        }
        wait(3000);
        waitForTheGlass();
        wait(10'100); // nobody answers the ninth
        EXPECT_EQ(lanterns(), "rwwwwwwwwo");
        // The last right answer makes two, short of the three or four needed, so the quiz ends as
        // lost although its last lantern is right.
        nameSkill(*this);
        wait(500);
        EXPECT_EQ(text("panel.passTxt2"), chapter.isTutors() ? "2/4" : "2/3");
        EXPECT_EQ(lanterns("panel.questans"), "rwwwwwwwwr");
        click("panel.againBtn");
        hearOut();
        EXPECT_TRUE(isInVillage());
        EXPECT_FALSE(isPassed());
        restart();
    }
}

TEST_F(SkillQuizTest, AQuestionTakesOneAnswerAndShowsTheRightOne)
{
    start(inColour);
    nameSkill(*this, false);
    int marks = 0;
    const auto countMarks = [&] {
        marks = 0;
        for (int number = 1; number <= 4; ++number) {
            const QString plaque = "panel.option" + QString::number(number);
            // A visible plaque that still answers must bear a mark, so a second plaque can't be
            // chosen for the same question.
            EXPECT_FALSE(at(plaque).isVisible() && isEnabled(at(plaque)) && !at(plaque + ".rightWrong").childCount());
            marks += at(plaque + ".rightWrong").childCount();
        }
        return marks;
    };
    // At first only the chosen wrong plaque is marked. After 700 milliseconds the right one is
    // too, and two seconds later the next question has cleared both.
    EXPECT_EQ(countMarks(), 1);
    wait(700);
    EXPECT_EQ(countMarks(), 2);
    wait(2000);
    EXPECT_EQ(countMarks(), 0);
    EXPECT_EQ(text("panel.stageReady.txt"), "Question 2");
}

TEST_F(SkillQuizTest, TheHeronTakesAWrongPlaqueAwayAndTurnsTheGlass)
{
    start(inColour);
    // Server and client each keep a balance, so both are set. Three sales at 30 leave 40 of the
    // 130, enough for a fourth: what stops that one is the lack of wrong plaques, not of tokens.
    server.setAccount(Value::record({{"tokens", 130}}));
    Character.account_tokens = 130;
    waitForTheGlass();
    click(pay); // too early
    EXPECT_THAT(server.calls(service), IsEmpty());
    for (int sold = 1; sold <= 3; ++sold) {
        // Just over half of the ten seconds, so the bar is below 0.5 and its return to nearly full
        // is plain to see.
        wait(5100);
        EXPECT_LT(timeLeft(), 0.5);
        click(pay);
        // The second click at once must not be charged: after the second sale, 70 tokens are left
        // and not 40 or less.
        click(pay);
        EXPECT_GT(timeLeft(), 0.95);
        EXPECT_EQ(storedTokens(), 130 - 30 * sold);
        EXPECT_EQ(Character.account_tokens, 130 - 30 * sold);
        wait(800);
        EXPECT_EQ(plaques(), 4 - sold);
    }
    wait(2000);
    click(pay); // nothing is left to take
    EXPECT_THAT(told(), IsEmpty());
    // The one plaque left is the right one and still counts as an answer; the next question has
    // all four again.
    nameSkill(*this);
    EXPECT_EQ(text("panel.passTxt"), "1/3");
    wait(800);
    EXPECT_EQ(plaques(), 4);
}

TEST_F(SkillQuizTest, AFailedPurchaseCostsNothingThoughThePlaqueStaysAway)
{
    start(inColour);
    const int tokens = Character.account_tokens;
    // Only the client's balance is lowered, to one below the price. It is put back before the
    // second attempt, which is to fail on the server instead.
    Character.account_tokens = 29;
    click(pay);
    EXPECT_THAT(told(), ElementsAre("Not enough token"));
    Character.account_tokens = tokens;

    waitForTheGlass();
    server.fault(service);
    wait(3000);
    click(pay);
    EXPECT_EQ(told().size(), 1);
    EXPECT_EQ(Character.account_tokens, tokens);
    EXPECT_EQ(text("panel.payPanel.myTokenTxt").toInt(), tokens);
    // Three of ten seconds have gone, which leaves about 0.7. A glass that had been turned would
    // be nearly full.
    EXPECT_LT(timeLeft(), 0.75);
    wait(800);
    EXPECT_EQ(plaques(), 3);
    // The attempt with 29 tokens never reached the server, so only the failed purchase is counted.
    EXPECT_EQ(server.calls(service).size(), 1);
}

TEST_F(SkillQuizTest, WhoLeavesIsAskedNothingMore)
{
    struct Moment {
        Chapter chapter;
        int later;
    };
    for (const Moment& moment : {Moment{inColour, 500},        // the countdown
                                 Moment{inShadows, 2500},      // the skill
                                 Moment{inColour, 7000},       // the glass runs
                                 Moment{inShadows, 17'500}}) { // it has run out
        start(moment.chapter);
        wait(moment.later);
        click("panel.btnClose");
        const QString state = at("panel").currentLabel();
        // Longer than any one phase of a question, so a timer left running would have changed the
        // panel's state by now.
        wait(20'000);
        EXPECT_EQ(at("panel").currentLabel(), state);
        EXPECT_FALSE(canClick("panel.option1"));
        hearOut();
        EXPECT_TRUE(isInVillage());
        EXPECT_FALSE(isPassed());
        restart();
    }
}

TEST_F(SkillQuizTest, ASkillThatDoesntArriveIsAskedForAllTheSame)
{
    constexpr int countdown = 2200;
    const auto lowest = [] { return 0.0; };
    // With the lowest draw each time, the game picks the first skill of the list and puts its name
    // on the first plaque. That is how the test knows which movie to refuse and which plaque is
    // right.
    legacy::NumberUtil::source = lowest;
    begin(inColour);
    const QString movie = "/assets/skills/" + SkillLibrary.getEncyIds("1").first() + ".swf";
    // Set before the quiz starts, since the movie is asked for from then on.
    server.refuse(movie, "It has been lent.", 404);
    click("panel.noPayBtn");
    wait(countdown + 200);
    EXPECT_TRUE(canClick("panel.option1"));
    EXPECT_LT(timeLeft(), 1);
    EXPECT_FALSE(shown("panel.btnReplay"));
    takeErrors();
    click("panel.option1");
    EXPECT_EQ(lanterns(), "rooooooooo");

    // Now the movie gets no answer at all instead of a refusal. After the marks and the countdown
    // the glass is still full at 14.5 seconds and runs by 15.5, so the game gives up waiting in
    // between.
    server.silent(movie);
    wait(700 + countdown + 14'500);
    EXPECT_EQ(timeLeft(), 1);
    wait(1000);
    EXPECT_LT(timeLeft(), 1);
}

TEST_F(SkillQuizTest, TheWordsFollowTheOldClientsLanguage)
{
    legacy::AppData::lang = legacy::AppData::DE;
    enterVillageAs("Crake");
    ExamManager::loadStage(main(), inColour.exam, inColour.key);
    settle();
    EXPECT_THAT(text("dialogueTxt").toStdString(), testing::StartsWith("Dein drittes Handwerk"));
    // The language is shared by the whole program, and would otherwise stay German for the tests
    // that follow.
    legacy::AppData::lang.clear();
}

} // namespace
} // namespace skillQuizTest
