/*
 * Joins the mini-game fixture with PhotoHands for both hunts, and starts one by beginning its
 * chapter, pressing the button and waiting out the countdown.
 */
#pragma once

#include "MiniGameTest.h"
#include "PhotoHands.h"

class PhotoHunter : public MiniGameTest, protected PhotoHands {
protected:
    using PhotoHands::tap;
    PhotoHunter() : PhotoHands(*static_cast<Playthrough*>(this)) {}

    const Chapter byDay{ExamManager::Exam::SpecialJounin, "stage1c1", 11};
    const Chapter byNight{ExamManager::Exam::DiduvTutor, "stage1c1", 24};

    void start(const Chapter& hunt)
    {
        begin(hunt);
        click("panel.noPayBtn");
        wait(countdown);
    }

    int secondsLeft() { return text("panel.clock.timerTxt").toInt(); }
};
