// The walked chapters of the two upper exams, each as somebody would play it who has passed all before it.
#include "features/exam/StageHands.h"
#include "legacy/data/AppData.h"

namespace chaptersTest {
namespace {

// Plays chapters from tables: each gives its id, the lines at its beginning and end, and the route
// between them.
class Chapters : public StageHands {
protected:
    void play(const Exam& exam, const Chapter& chapter)
    {
        SCOPED_TRACE(qPrintable(chapter.key));
        // Ids run on through the exams. Chapter 21 of the special jounin exam, which begins at 11,
        // has 21 - 11 = 10 chapters before it.
        const int before = chapter.id - exam.firstStage;
        // Progress is set anew for each chapter, so a chapter that fails doesn't spoil the ones
        // after it.
        server.setCharacter(Value::record({{exam.notes, Value::record({{"passed", before}})}}),
                            characterId(exam.candidate));
        startChapter(exam, chapter);
        EXPECT_EQ(listen(), chapter.opening);
        for (const QString& step : chapter.route.split(", "))
            take(step);
        EXPECT_EQ(listenToTheEnd(), chapter.closing);
        expectBackInTheVillage();
        EXPECT_EQ(passed(exam), before + 1);
    }

    // Goes round the menu: it reports the start to the server itself and then loads the stage, in
    // that order.
    void startChapter(const Exam& exam, const Chapter& chapter)
    {
        if (Character.character_name != exam.candidate)
            enterVillageAs(exam.candidate);
        // The special jounin service expects its arguments in another order than the tutors'
        // service.
        const bool isKeyFirst = exam.which == ExamManager::Exam::SpecialJounin;
        main().service(exam.service + ".startStage", isKeyFirst ? asPlayerKeyFirst(chapter.id) : asPlayer(chapter.id));
        settle();
        ExamManager::loadStage(main(), exam.which, chapter.key);
        settle();
    }
};

TEST_F(Chapters, OfTheSpecialJouninExamArePassed)
{
    for (const Chapter& chapter : divisions)
        play(specialJounin, chapter);
}

TEST_F(Chapters, OfTheTutorExamArePassed)
{
    for (const Chapter& chapter : lessons)
        play(tutor, chapter);
}

TEST_F(Chapters, WhoeverIsMetStaysToSpeakAndIsMetOnce)
{
    server.setCharacter(Value::record({{specialJounin.notes, Value::record({{"passed", 10}})}}),
                        characterId(specialJounin.candidate));
    server.silent("/assets/enemy/ene_180.swf");
    startChapter(specialJounin, {"stage6c1", 21, 2, "", 0});
    listen();
    const QPointF place = map()["npcMc"].position();
    // Looks for visible clips at exactly the spot of the npcMc. Two figures there would give two
    // names, which is how a double would be noticed.
    const auto whoIsThere = [&] {
        QStringList classes;
        for (const Clip& each : map().children())
            if (each.isVisible() && each.childCount() > 0 && each.position() == place)
                classes << each.childAt(0).className();
        return classes.join(", ");
    };
    EXPECT_EQ(whoIsThere(), "UnseenEnemy");
    walkTo(place);
    EXPECT_TRUE(shown("dialogueTxt"));
    // The marker is hidden once met, while the figure stays for the talk.
    EXPECT_FALSE(map()["npcMc"].isVisible());
    EXPECT_EQ(whoIsThere(), "UnseenEnemy");
    server.releaseHeldCalls();
    settle();
    EXPECT_EQ(whoIsThere(), "ene_180");
    EXPECT_EQ(listen(), 1);
    EXPECT_THAT(endBattle(), testing::ElementsAre("ene_180"));
    EXPECT_EQ(whoIsThere(), "");
}

TEST_F(Chapters, WhoLosesIsToldWhyAndTheClassLentToThemIsGone)
{
    // Chapter 18 has 18 - 11 = 7 before it, and a defeat must leave the count at 7.
    const Chapter division{"stage4c2", 18, 1, "", 0};
    server.setCharacter(Value::record({{specialJounin.notes, Value::record({{"passed", 7}})}}),
                        characterId(specialJounin.candidate));
    startChapter(specialJounin, division);
    // Noted before the battle, which is where a class may be lent.
    const QString ownClass = Character.character_class;
    listen();
    walkTo(map()["npcMc"].position());
    EXPECT_EQ(listen(), 1);
    endBattle(false);
    EXPECT_EQ(listen(), 1);
    expectBackInTheVillage();
    EXPECT_EQ(Character.character_class, ownClass);
    EXPECT_EQ(passed(specialJounin), 7);
}

TEST_F(Chapters, TheLessonInTheYardFollowsTheOldClientsLanguage)
{
    // German has no text of its own in this lesson and gets the English one.
    const std::pair<QString, const char*> openings[]{{"es", "El mismo patio"}, {"zh", "還是"}, {"de", "The same yard"}};
    for (const auto& [language, opening] : openings) {
        legacy::AppData::lang = language;
        startChapter(tutor, {"stage4c1", 30, 2, "", 0});
        EXPECT_THAT(text("dialogueTxt").toStdString(), testing::StartsWith(opening));
    }
    // The language is shared by the whole program, so it is cleared for the tests that follow.
    legacy::AppData::lang.clear();
}

} // namespace
} // namespace chaptersTest
