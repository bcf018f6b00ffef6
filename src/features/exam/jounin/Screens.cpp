#include "features/exam/ExamManager.h"
#include "features/exam/jounin/JouninStages.h"

namespace {

// With the first battles won, and on that map.
Registry::Steps onTowerMap(int map)
{
    return [map](Tour& tour) {
        tour.enterVillageAs("Avocet");
        ExamManager::loadStage(tour.main(), ExamManager::Exam::Jounin, "stage2");
        tour.wait(100);
        if (map == 1)
            return;
        for (size_t line = 0; line < Mission_133.opening[0].texts.size(); ++line)
            tour.click("clickMc");
        const auto stage = currentStage<StoryStage>();
        for (int battle = 1; battle < map - 1; ++battle)
            stage->win(battle);
        stage->maps->initMap(map);
        tour.wait(300);
    };
}

void addJouninStages(Registry& registry)
{
    addStoryStage(registry, "Mission_133", Mission_133);
    for (int map = 1; map <= 5; ++map)
        registry.view(QString("Exam.jounin-2-map-%1").arg(map), onTowerMap(map));
}

const Screens jouninStages{addJouninStages};

} // namespace
