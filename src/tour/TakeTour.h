#pragma once

#include "tour/Accent.h"

struct TourPlan {
    QString contentFolder, pictureFolder;
    QString word;    // only the views whose name has it
    int walkers = 1; // how many views are taken at once
    Habit accent = Habit::None;
};

// Takes a picture of every view of the registry, each in a game of its own. Answers whether all went without an error.
// A process holds one game at a time, so several walkers are copies of this program, started with "--walker".
bool takeTour(const TourPlan& plan);

// What such a copy does: it takes the views that its input names.
void walkForTour(const TourPlan& plan);
