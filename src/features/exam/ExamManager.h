// Which class plays which stage of the four rank exams, and how a stage begins. A movie brings no code, so each class
// enters itself:
//
//     void addStage(Registry& registry) { addExamStage<Mission_133>(registry, "Mission_133"); }
#pragma once

#include "features/stages/StageLoad.h"

namespace ExamManager {

enum class Exam { Chunin, Jounin, SpecialJounin, DiduvTutor };

// The menu's key, such as "stage3" or "stage2c1". Without an equipped skill the player is told, and nothing happens.
void loadStage(Main& main, Exam exam, const QString& key);

// "Mission_133", as which the class has entered itself; empty if there is no such stage.
QString getStageClass(Exam exam, const QString& key);

} // namespace ExamManager

// A stage is built with `main`, the content of its movie ("mission/mission_133.swf") and these arguments. One whose
// scenes are all in the game's own art has no movie, and goes without the content.
template <class Kind, class... Arguments>
void addExamStage(Registry& registry, const QString& className, Arguments... arguments)
{
    registry.stage(className, [=](Main& main, const QString& movie) {
        if constexpr (std::constructible_from<Kind, Main&, Clip, Arguments...>)
            loadStage<Kind>(main, movie, arguments...);
        else
            showStage(main, makeScreen<Kind>(main, arguments...));
    });
}
