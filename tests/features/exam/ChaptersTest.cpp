// The walked chapters of the two upper exams, each as somebody would play it who has passed all before it.
#include "features/exam/Candidate.h"
#include "legacy/data/AppData.h"

namespace chaptersTest {
namespace {

class Chapters : public Candidate {
protected:
    const Exam specialJounin{ExamManager::Exam::SpecialJounin, "SpecialJouninExam", "Crake", "exam_specialJounin", 11};
    const Exam tutor{ExamManager::Exam::DiduvTutor, "DiduvTutorExam", "Godwit", "exam_tutor", 24};

    struct Chapter {
        QString key;
        int id;
        int opening;   // lines
        QString route; // what is walked to, in order: a holder and whom it brings, or an exit and the lines beyond it
        int closing;
    };

    void play(const Exam& exam, const Chapter& chapter)
    {
        SCOPED_TRACE(qPrintable(chapter.key));
        const int before = chapter.id - exam.firstStage;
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

    void startChapter(const Exam& exam, const Chapter& chapter)
    {
        if (Character.character_name != exam.candidate)
            enterVillageAs(exam.candidate);
        const bool isKeyFirst = exam.which == ExamManager::Exam::SpecialJounin;
        main().service(exam.service + ".startStage", isKeyFirst ? asPlayerKeyFirst(chapter.id) : asPlayer(chapter.id));
        settle();
        ExamManager::loadStage(main(), exam.which, chapter.key);
        settle();
    }

    // "enemy_mc=145", or "linkAreaMc+2".
    void take(const QString& step)
    {
        const bool isFight = step.contains('=');
        const QString element = step.section(isFight ? '=' : '+', 0, 0), rest = step.section(isFight ? '=' : '+', 1);
        if (!element.isEmpty())
            walkTo(isFight ? map()[element].position() : map()[element].boundsIn(map()).center());
        if (!isFight) {
            EXPECT_EQ(listen(), rest.toInt());
            return;
        }
        listenToTheEnd();
        EXPECT_EQ(endBattle().join(u' ').remove("ene_"), rest);
    }

    // Some of it plays itself.
    int listenToTheEnd()
    {
        int lines = listen();
        for (int seconds = 0; seconds < 14 && !isFighting() && !canClick("btn_MissionRoom"); ++seconds) {
            wait(1000);
            lines += listen();
        }
        return lines;
    }
};

TEST_F(Chapters, OfTheSpecialJouninExamArePassed)
{
    const Chapter chapters[]{
        {"stage1c2", 12, 1,
         "linkAreaMc+0, enemy_mc=145, linkAreaMc+0, enemy_mc=144 145, linkAreaMc.link_1+0, "
         "npcMc=184 186 187",
         1},
        {"stage2c2", 14, 1, "enemy_mc0=145 144, enemy_mc1=144 145, npcMc=183 144 145", 1},
        {"stage3c2", 16, 3, "enemy_mc=144 145, linkAreaMc.link_1+0, npcMc=185", 1},
        {"stage4c2", 18, 1, "npcMc=181", 1},
        {"stage5c2", 20, 4, "npcMc=182", 1},
        {"stage6c1", 21, 2, "npcMc=180", 1},
        {"stage6c2", 22, 4, "npcMc=188", 2},
        {"stage6c3", 23, 9, "npcMc=189", 3},
    };
    for (const Chapter& chapter : chapters)
        play(specialJounin, chapter);
}

TEST_F(Chapters, OfTheTutorExamArePassed)
{
    const Chapter chapters[]{
        {"stage1c2", 25, 3, "enemy_mc0=348, enemy_mc1=349, enemy_mc2=350, linkAreaMc+2, enemy_mc=356 347 346", 1},
        {"stage2c2", 27, 7, "enemy_mc=357 345 345, =358 345 345", 1},
        {"stage3c2", 29, 7, "enemy_mc=359 345 345", 2},
        {"stage4c2", 31, 7, "enemy_mc=360 345 345", 3},
        {"stage5c2", 33, 4, "enemy_mc=361 345 345", 6},
        {"stage6c1", 34, 13,
         "enemy_mc=352 352 352, linkAreaMc.link_1+2, enemy_mc=354 354 354, linkAreaMc.link_1+2, enemy_mc=353 353 353, "
         "linkAreaMc.link_1+2, enemy_mc=351 351 351, linkAreaMc.link_1+2, enemy_mc=355 355 355",
         1},
        {"stage6c2", 35, 4, "enemy_mc=362 345 345, =363 362", 2},
    };
    for (const Chapter& chapter : chapters)
        play(tutor, chapter);
}

TEST_F(Chapters, WhoLosesIsToldWhyAndTheClassLentToThemIsGone)
{
    const Chapter division{"stage4c2", 18, 1, "", 0};
    server.setCharacter(Value::record({{specialJounin.notes, Value::record({{"passed", 7}})}}),
                        characterId(specialJounin.candidate));
    startChapter(specialJounin, division);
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
    const std::pair<QString, const char*> openings[]{{"es", "El mismo patio"}, {"zh", "還是"}, {"de", "The same yard"}};
    for (const auto& [language, opening] : openings) {
        legacy::AppData::lang = language;
        startChapter(tutor, {"stage4c1", 30, 2, "", 0});
        EXPECT_THAT(text("dialogueTxt").toStdString(), testing::StartsWith(opening));
    }
    legacy::AppData::lang.clear();
}

} // namespace
} // namespace chaptersTest
