// For the tour: a stage as its candidate sees it.
#pragma once

#include "features/exam/ExamManager.h"
#include "features/exam/StoryStage.h"

// Begins the stage and taps its first lines away. Then come the steps, if there are any.
Registry::Steps inStage(ExamManager::Exam exam, const QString& key, int lines = 0, const Registry::Steps& then = {});

// On a map of a walked stage, with that many battles won.
Registry::Steps onMap(ExamManager::Exam exam, const QString& key, int map, int battles = 0);

// After the last battle, once so many of the closing lines have been said.
Registry::Steps afterBattles(ExamManager::Exam exam, const QString& key, int battles, int lines);
