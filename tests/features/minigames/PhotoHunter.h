#pragma once

#include "MiniGameTest.h"

// Plays the photo hunt as its pictures show it.
class PhotoHunter : public MiniGameTest {
protected:
    static constexpr int countdown = 2200, timeForAPicture = 1250; // milliseconds

    const Chapter byDay{ExamManager::Exam::SpecialJounin, "stage1c1", 11};
    const Chapter byNight{ExamManager::Exam::DiduvTutor, "stage1c1", 24};

    void start(const Chapter& hunt)
    {
        begin(hunt);
        click("panel.noPayBtn");
        wait(countdown);
    }

    std::vector<int> targets()
    {
        std::vector<int> ids;
        for (int pocket = 1; pocket <= 7; ++pocket)
            if (const Clip icon = at("panel.icon" + QString::number(pocket)); icon.isShown())
                ids.push_back(icon["itemPreview"].currentFrame());
        return ids;
    }
    std::vector<Clip> pictures(bool areWanted)
    {
        const std::vector<int> wanted = targets();
        std::vector<Clip> found;
        for (const Clip& each : at("panel.container").children())
            if ((std::ranges::find(wanted, each["wpn.picture"].currentFrame()) != wanted.end()) == areWanted)
                found.push_back(each);
        return found;
    }
    void pick(const Clip& picture)
    {
        click(picture["wpn"]);
        wait(timeForAPicture);
    }
    void clearStage()
    {
        for (const Clip& picture : pictures(true))
            pick(picture);
        wait(500);
    }
    int secondsLeft() { return text("panel.clock.timerTxt").toInt(); }
};
