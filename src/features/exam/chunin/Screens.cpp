/*
 * Registers the stages of the chunin exam and the views in which a tour shows them. Three
 * functions do this, one for the written test, one for the maps and one for the talked stages, and
 * the constant at the end passes them on. A view is a name with steps that bring a Tour to the
 * wanted moment.
 */
#include "features/exam/ExamViews.h"
#include "features/exam/chunin/ChuninStages.h"
#include "features/exam/chunin/Mission_55.h"

namespace {

constexpr auto chuninExam = ExamManager::Exam::Chunin;

// Answers with the second option each time.
Registry::Steps onSheet(int answers)
{
    return inStage(chuninExam, "stage1", 0, [=](Tour& tour) {
        tour.wait(500);
        tour.click("panelMC.startBtn");
        tour.wait(400);
        // Questions count from 0, so the fifth is 4 and has resultBtn instead of nextBtn.
        // onSheet(1) therefore stops at the second question, and onSheet(5) at the marks.
        for (int question = 0; question < answers; ++question) {
            tour.click("panelMC.answer_2");
            tour.click(question == 4 ? "panelMC.resultBtn" : "panelMC.nextBtn");
        }
        tour.wait(800);
    });
}

void addWrittenTest(Registry& registry)
{
    addExamStage<Mission_55>(registry, "Mission_55");
    registry.view("Exam.chunin-1", inStage(chuninExam, "stage1", 0, [](Tour& tour) { tour.wait(500); }));
    registry.view("Exam.chunin-1-question", onSheet(1));
    registry.view("Exam.chunin-1-marks", onSheet(5));
}

void addScrollWar(Registry& registry)
{
    addStoryStage(registry, "Mission_56", Mission_56);
    for (const int map : {1, 6, 9, 5, 10})
        registry.view(QString("Exam.chunin-2-map-%1").arg(map), onMap(chuninExam, "stage2", map));
    registry.view("Exam.chunin-2-gate", onMap(chuninExam, "stage2", 10, 2));
}

// The scene changes with what is said.
void addScenes(Registry& registry, const QString& key, const QString& className, const StoryStage::Plan& plan,
               const std::vector<int>& lines)
{
    addStoryStage(registry, className, plan);
    for (const int line : lines)
        registry.view(QString("Exam.chunin-%1-line-%2").arg(key.back()).arg(line), inStage(chuninExam, key, line));
}

void addTalkedStages(Registry& registry)
{
    addScenes(registry, "stage3", "Mission_57", Mission_57, {0, 4});
    addScenes(registry, "stage4", "Mission_58", Mission_58, {0, 3, 7, 11});
    addScenes(registry, "stage5", "Mission_59", Mission_59, {0, 4});
    registry.view("Exam.chunin-3-won", afterBattles(chuninExam, "stage3", 3, 0));
    registry.view("Exam.chunin-4-won", afterBattles(chuninExam, "stage4", 1, 0));
    registry.view("Exam.chunin-5-won", afterBattles(chuninExam, "stage5", 1, 3));
    registry.view("Exam.chunin-certificate", [](Tour& tour) {
        // afterBattles returns steps, which are run here at once so that a wait can follow. The 7
        // matches the seven closing lines of Mission_59.
        afterBattles(chuninExam, "stage5", 1, 7)(tour);
        tour.wait(3000);
    });
}

const Screens chuninStages{addWrittenTest, addScrollWar, addTalkedStages};

} // namespace
