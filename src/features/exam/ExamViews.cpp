/*
 * Builds steps for the tour that bring a stage to a chosen point: past its first lines, onto one
 * of its maps, or beyond some battles. inStage does the entering and loading for the other two,
 * which ask it for no taps and pass their own steps along. Battles are not fought but entered as
 * won through StoryStage::win, so onMap and afterBattles need a stage of that class.
 */
#include "features/exam/ExamViews.h"

Registry::Steps inStage(ExamManager::Exam exam, const QString& key, int lines, const Registry::Steps& then)
{
    return [=](Tour& tour) {
        const QStringList candidates{"Stint", "Avocet", "Crake", "Godwit"};
        // The exam's value is the index, so the names must keep the order of the enum: Jounin is 1
        // and takes the second.
        tour.enterVillageAs(candidates[int(exam)]);
        ExamManager::loadStage(tour.main(), exam, key);
        tour.wait(100);
        for (int line = 0; line < lines; ++line)
            tour.click("clickMc");
        if (then)
            then(tour);
        tour.wait(300);
    };
}

namespace {

void tapOpeningAway(Tour& tour)
{
    // Taps are counted by texts, not by boxes: one box of four texts needs four, and a scene
    // without texts none.
    for (const ExamStage::Words& words : currentStage<StoryStage>()->plan.opening)
        for (size_t line = 0; line < words.texts.size(); ++line)
            tour.click("clickMc");
}

void winBattles(int count)
{
    for (int battle = 1; battle <= count; ++battle)
        currentStage<StoryStage>()->win(battle);
}

} // namespace

Registry::Steps onMap(ExamManager::Exam exam, const QString& key, int map, int battles)
{
    return inStage(exam, key, 0, [=](Tour& tour) {
        tapOpeningAway(tour);
        winBattles(battles);
        currentStage<StoryStage>()->maps->initMap(map);
    });
}

Registry::Steps afterBattles(ExamManager::Exam exam, const QString& key, int battles, int lines)
{
    return inStage(exam, key, 0, [=](Tour& tour) {
        winBattles(battles);
        for (int line = 0; line < lines; ++line)
            tour.click("clickMc");
    });
}
