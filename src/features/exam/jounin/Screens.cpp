/*
 * Registers the walked stages of the jounin exam and gives names to moments within them. Each view
 * is a list of steps that a tour carries out: go to a stage, map or battle, then click and wait
 * until the wanted picture stands. onSeals and atBarrier build such steps for moments that several
 * views share, and the Screens object at the end hands over the four functions that register
 * everything.
 */
#include "features/exam/ExamViews.h"
#include "features/exam/jounin/JouninStages.h"
#include "features/exam/jounin/Mission_132.h"
#include "features/exam/jounin/Mission_134.h"

namespace {

constexpr auto jouninExam = ExamManager::Exam::Jounin;

// To the first question, and so many milliseconds on.
Registry::Steps onSeals(int time)
{
    return inStage(jouninExam, "stage1", 9, [=](Tour& tour) {
        tour.click("panelMC.mc_Result");
        tour.wait(time);
    });
}

void addSealMemory(Registry& registry)
{
    addExamStage<Mission_132>(registry, "Mission_132");
    registry.view("Exam.jounin-1", inStage(jouninExam, "stage1", 4));
    registry.view("Exam.jounin-1-rules", inStage(jouninExam, "stage1", 8));
    registry.view("Exam.jounin-1-begin", inStage(jouninExam, "stage1", 9));
    registry.view("Exam.jounin-1-seals", onSeals(4000));
    registry.view("Exam.jounin-1-answer", onSeals(11'000));
}

void addTower(Registry& registry)
{
    addStoryStage(registry, "Mission_133", Mission_133);
    registry.view("Exam.jounin-2", inStage(jouninExam, "stage2"));
    // The last argument trails the map by two and stops at 0, so maps 1 to 5 get 0, 0, 1, 2 and 3.
    for (int map = 1; map <= 5; ++map)
        registry.view(QString("Exam.jounin-2-map-%1").arg(map), onMap(jouninExam, "stage2", map, std::max(map - 2, 0)));
}

// Before the barrier of that level, with some tries made: each is a list of runes.
Registry::Steps atBarrier(int level, const QStringList& tries)
{
    // The tries are captured by value, because the steps outlive this call and the lists passed in
    // are temporaries.
    return [=](Tour& tour) {
        // Level 1 is on map 3 with 0 as the last argument, level 4 on map 9 with 3.
        onMap(jouninExam, "stage3", 2 * level + 1, level - 1)(tour);
        tour.click("panelMC.Map_" + QString::number(2 * level + 1) + ".npcMc");
        tour.wait(4000);
        for (const QString& runes : tries) {
            for (const QChar rune : runes)
                tour.click(QString("panelMC.Kekkai.runeBtn_") + rune);
            // The seal is pressed when a try has more runes than the level. At level 4 that is
            // five runes, so "12345" is sealed and "12" stays unfinished on the screen.
            if (runes.size() > level)
                tour.click("panelMC.Kekkai.sealMc.sealBtnMc");
            tour.wait(1100);
        }
    };
}

void addQuietWood(Registry& registry)
{
    addExamStage<Mission_134>(registry, "Mission_134");
    // The division drops the remainder: maps 1, 3, 5, 7 and 9 get 0, 0, 1, 2 and 3, which agrees
    // with what atBarrier passes for the same maps.
    for (const int map : {1, 3, 5, 7, 9})
        registry.view(QString("Exam.jounin-3-map-%1").arg(map),
                      onMap(jouninExam, "stage3", map, std::max(map / 2 - 1, 0)));
    registry.view("Exam.jounin-3-barrier", atBarrier(1, {}));
    registry.view("Exam.jounin-3-tries", atBarrier(4, {"12345", "23456", "34561", "12"}));
}

void addLastStages(Registry& registry)
{
    addStoryStage(registry, "Mission_135", Mission_135);
    registry.view("Exam.jounin-4", inStage(jouninExam, "stage4"));
    registry.view("Exam.jounin-4-called", inStage(jouninExam, "stage4", 2));
    addStoryStage(registry, "Mission_136", Mission_136);
    registry.view("Exam.jounin-5", onMap(jouninExam, "stage5", 1));
    for (const int line : {0, 3, 5})
        registry.view(QString("Exam.jounin-5-won-%1").arg(line), afterBattles(jouninExam, "stage5", 2, line));
    registry.view("Exam.jounin-certificate", [](Tour& tour) {
        // afterBattles returns steps, which are run here on the same tour so that the wait comes
        // after them.
        afterBattles(jouninExam, "stage5", 2, 12)(tour);
        tour.wait(3000);
    });
}

const Screens jouninStages{addSealMemory, addTower, addQuietWood, addLastStages};

} // namespace
