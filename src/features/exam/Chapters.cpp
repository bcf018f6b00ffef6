// The walked chapters of the two upper exams.
#include "features/exam/ExamViews.h"
#include "features/exam/ninjatutor/ChapterStages.h"
#include "features/exam/specialjounin/ChapterStages.h"

namespace {

using ExamManager::Exam;

// One chapter of an exam and what to register for it. Exam and key together find its stage class.
struct Chapter {
    Exam exam;
    const char* key;
    // Only a reference, so the plan must live as long as the registered steps.
    const StoryStage::Plan& plan;
    // The maps that get a view of their own; most chapters are content with map 1.
    std::vector<int> maps = {1};
};
const Chapter chapters[]{
    {Exam::SpecialJounin, "stage1c2", Mission_205, {0, 1, 2, 3}},
    {Exam::SpecialJounin, "stage2c2", Mission_206},
    {Exam::SpecialJounin, "stage3c2", Mission_207, {1, 2}},
    {Exam::SpecialJounin, "stage4c2", Mission_208},
    {Exam::SpecialJounin, "stage5c2", Mission_209},
    {Exam::SpecialJounin, "stage6c1", Mission_210},
    {Exam::SpecialJounin, "stage6c2", Mission_211},
    {Exam::SpecialJounin, "stage6c3", Mission_212},

    {Exam::DiduvTutor, "stage1c2", Mission_259, {1, 2}},
    {Exam::DiduvTutor, "stage2c2", Mission_260},
    {Exam::DiduvTutor, "stage3c2", Mission_261},
    {Exam::DiduvTutor, "stage4c2", Mission_262},
    {Exam::DiduvTutor, "stage5c2", Mission_263},
    {Exam::DiduvTutor, "stage6c1", Mission_264, {1, 2, 3, 4, 5}},
    {Exam::DiduvTutor, "stage6c2", Mission_265},
};

// How many must be won to get to that map.
int battlesBefore(const StoryStage::Plan& plan, int map)
{
    int count = 0;
    // Looks at each exit leading to the map and keeps the highest battle number it needs. Exits
    // that need battles 1 and 3 give 3, as battles are won in order; a map that no exit leads to
    // gives 0.
    for (const StoryStage::Exit& exit : plan.exits)
        for (const int battle : exit.to == map ? exit.needs : std::vector<int>())
            count = std::max(count, battle);
    return count;
}

// Before that battle, as its words begin.
Registry::Steps atMeeting(const Chapter& chapter, int battle)
{
    // Copies the chapter, since the steps run later.
    return [=](Tour& tour) {
        // Battles are counted from 1 but stored from 0: the third is battles[2], and two have been
        // won before it.
        const StoryStage::Battle& next = chapter.plan.battles[battle - 1];
        onMap(chapter.exam, chapter.key, next.map, battle - 1)(tour);
        tour.click(QString("panelMC.Map_%1.%2").arg(next.map).arg(next.holder));
        tour.wait(4000);
    };
}

void addChapters(Registry& registry)
{
    for (const Chapter& chapter : chapters) {
        addStoryStage(registry, ExamManager::getStageClass(chapter.exam, chapter.key), chapter.plan);
        const bool isTutors = chapter.exam == Exam::DiduvTutor;
        // Gives names such as "Exam.special-jounin-stage3c2", to which the views below add
        // "-map-2" and the like.
        const QString name = QString("Exam.%1-%2").arg(isTutors ? "tutor" : "special-jounin", chapter.key);
        registry.view(name, inStage(chapter.exam, chapter.key));
        for (const int map : chapter.maps)
            registry.view(QString("%1-map-%2").arg(name).arg(map),
                          onMap(chapter.exam, chapter.key, map, battlesBefore(chapter.plan, map)));
        for (int number = 0; const StoryStage::Battle& battle : chapter.plan.battles)
            if (++number; battle.map != 0 && !battle.words.empty() && battle.words.front().scene.clip.isEmpty())
                registry.view(name + "-met", atMeeting(chapter, number));
        registry.view(name + "-won", afterBattles(chapter.exam, chapter.key, int(chapter.plan.battles.size()), 0));
    }
}

Registry::Steps atScene(const QString& key, const QString& scene, int frame)
{
    return [=](Tour& tour) {
        onMap(Exam::SpecialJounin, key, 1)(tour);
        // Looked up while the steps run, because the stage exists only once onMap has opened it.
        const Clip story = currentStage<StoryStage>()->clip[scene];
        story.show();
        story.gotoAndStop(frame);
    };
}

void addScenes(Registry& registry)
{
    for (const int frame : {100, 240})
        registry.view(QString("Exam.special-jounin-scene-1-%1").arg(frame), atScene("stage6c2", "storyMC", frame));
    // The number in the name isn't the clip's: scene 2 is storyMC1 and scene 3 is storyMC2, both
    // in stage6c3.
    for (const int frame : {50, 115})
        registry.view(QString("Exam.special-jounin-scene-2-%1").arg(frame), atScene("stage6c3", "storyMC1", frame));
    for (const int frame : {140, 400})
        registry.view(QString("Exam.special-jounin-scene-3-%1").arg(frame), atScene("stage6c3", "storyMC2", frame));
}

const Screens chapterStages{addChapters, addScenes};

} // namespace
