// How the tour gets to see a mini-game.
#pragma once

#include "features/exam/ExamManager.h"

struct TapInGame {
    QString button;
    int then = 500; // milliseconds until the next, or the picture
};

// Whoever stands before that exam begins the chapter and hears its opening words, of so many taps.
inline Registry::Steps inMiniGame(ExamManager::Exam exam, const QString& key, int words, std::vector<TapInGame> taps)
{
    return [=](Tour& tour) {
        tour.enterVillageAs(exam == ExamManager::Exam::DiduvTutor ? "Godwit" : "Crake");
        ExamManager::loadStage(tour.main(), exam, key);
        tour.wait(0);
        for (int word = 0; word < words; ++word)
            tour.click("clickMc");
        tour.wait(500);
        for (const TapInGame& tap : taps) {
            tour.click(tap.button);
            tour.wait(tap.then);
        }
    };
}
