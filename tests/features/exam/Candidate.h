/*
 * Gives the exam tests their candidates and the steps they share: opening a menu, starting a
 * stage, listening to the dialogue and claiming the promotion. Progress is set and read on the
 * server, while the steps themselves are taken by clicks on the screen. A test usually calls
 * startStage or skipToStage first, then plays the stage and ends with expectBackInTheVillage.
 */
#pragma once

#include "app/Call.h"
#include "features/exam/ExamManager.h"
#include "features/stages/Wanderer.h"

// A test that sits an exam. The two lower ones are begun in their menus.
class Candidate : public Wanderer {
protected:
    struct Exam {
        ExamManager::Exam which;
        QString service, candidate, notes;
        int firstStage;
    };
    // The last number is the id of the exam's first stage. The ids run on through all four exams,
    // so the third stage of the jounin exam is 6 + 2 = 8.
    const Exam chunin{ExamManager::Exam::Chunin, "ChuninExam", "Stint", "exam_chunin", 1};
    const Exam jounin{ExamManager::Exam::Jounin, "JouninExam", "Avocet", "exam_jounin", 6};
    const Exam specialJounin{ExamManager::Exam::SpecialJounin, "SpecialJouninExam", "Crake", "exam_specialJounin", 11};
    const Exam tutor{ExamManager::Exam::DiduvTutor, "DiduvTutorExam", "Godwit", "exam_tutor", 24};

    int passed(const Exam& exam) { return server.character(characterId(exam.candidate))[exam.notes]["passed"].toInt(); }

    void openMenu(const Exam& exam)
    {
        // Whoever is already in the village stays there, so several stages can follow one another
        // in one session.
        if (Character.character_name != exam.candidate)
            enterVillageAs(exam.candidate);
        click("btn_" + exam.service);
        wait(2000);
    }

    void startStage(const Exam& exam, int stage)
    {
        openMenu(exam);
        click("panelMC.panel.stage" + QString::number(stage));
        click("panelMC.panel.rightPanel.tabMc.btnStart");
    }

    void expectPromotion(const Exam& exam, int rank)
    {
        openMenu(exam);
        click("panelMC.panel.btnClaim");
        EXPECT_EQ(Character.rank(), rank);
    }

    // With all stages before it passed.
    void skipToStage(const Exam& exam, int stage)
    {
        // Written before the village is entered. To begin at stage 4, three stages are noted as
        // passed.
        server.setCharacter(Value::record({{exam.notes, Value::record({{"passed", stage - 1}})}}),
                            characterId(exam.candidate));
        startStage(exam, stage);
    }

    static int alliesInBattle() { return int(BattleManager.getBattle()->fight().team(combat::Team::Player).size()); }

    // Taps on for as long as anybody speaks. Answers how many lines that were.
    int listen()
    {
        int lines = 0;
        // Ends when the dialogue has closed, so it answers 0 if nobody spoke.
        for (; shown("dialogueTxt"); ++lines)
            click("clickMc");
        return lines;
    }

    void expectBackInTheVillage()
    {
        EXPECT_TRUE(canClick("btn_MissionRoom"));
        EXPECT_EQ(currentStage<Screen>(), nullptr);
    }
};
