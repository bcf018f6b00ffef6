// A stage is a screen with a movie of its own that stands alone, in place of the village: a map to walk on, a road to
// run along, a mini-game. Its battles open over it.
#pragma once

#include "Storage/FeatureState.h"
#include "app/Registry.h"

struct StageFields {
    std::weak_ptr<Screen> exam_stage; // it lasts until the screens are next emptied
    bool isMission = false;           // begun in the mission room, which offers the exams' games too
    bool endsExam = false;            // the last of its exam: only the promotion comes after it
};
inline FeatureState<StageFields> StageState;

// The stage that stands, if it is of that kind.
template <class Kind>
std::shared_ptr<Kind> currentStage()
{
    return std::dynamic_pointer_cast<Kind>(StageState.exam_stage.lock());
}

using StageMaker = std::function<std::shared_ptr<Screen>(const Clip& content)>;

// Alone, in place of whatever stands there.
void showStage(Main& main, const std::shared_ptr<Screen>& stage);

// If the movie can't be had, the player is told and is back in the village, and what the start has cost comes back.
void loadStageMovie(Main& main, const QString& path, StageMaker make);

// The stage is built with `main`, the movie's content, and these arguments.
template <class Kind, class... Arguments>
void loadStage(Main& main, const QString& path, Arguments... arguments)
{
    loadStageMovie(main, path,
                   [=, &main](const Clip& content) { return makeScreen<Kind>(main, content, arguments...); });
}

// A movie brings no code, so the class must have entered itself.
void loadStageOfClass(Main& main, const QString& className, const QString& path);

// A mission without enemies names its game.
void loadMissionMiniGame(Main& main, const QString& movie, const QString& className, const QString& folder = "mission");
