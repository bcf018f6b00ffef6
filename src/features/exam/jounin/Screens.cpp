#include "features/exam/ExamViews.h"
#include "features/exam/jounin/JouninStages.h"
#include "features/exam/jounin/Mission_132.h"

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
    for (int map = 1; map <= 5; ++map)
        registry.view(QString("Exam.jounin-2-map-%1").arg(map), onMap(jouninExam, "stage2", map, std::max(map - 2, 0)));
}

const Screens jouninStages{addSealMemory, addTower};

} // namespace
