#include "features/exam/ExamViews.h"
#include "features/exam/jounin/JouninStages.h"

namespace {

constexpr auto jouninExam = ExamManager::Exam::Jounin;

void addTower(Registry& registry)
{
    addStoryStage(registry, "Mission_133", Mission_133);
    registry.view("Exam.jounin-2", inStage(jouninExam, "stage2"));
    for (int map = 1; map <= 5; ++map)
        registry.view(QString("Exam.jounin-2-map-%1").arg(map), onMap(jouninExam, "stage2", map, std::max(map - 2, 0)));
}

const Screens jouninStages{addTower};

} // namespace
