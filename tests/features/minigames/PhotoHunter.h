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
    // Where the player sees it, and not one that lies over it.
    QPointF seenAt(const Clip& picture)
    {
        const std::vector<Clip> pictures = at("panel.container").children();
        const QRectF area = picture["wpn"].boundsIn(client().stage.root);
        for (double y = area.top(); y < area.bottom(); y += 5)
            for (double x = area.left(); x < area.right(); x += 5) {
                const auto isThere = [&](const Clip& each) { return each["wpn"].covers({x, y}); };
                if (const auto top = std::ranges::find_if(pictures.rbegin(), pictures.rend(), isThere);
                    top != pictures.rend() && *top == picture)
                    return {x, y};
            }
        ADD_FAILURE() << "A picture can't be seen.";
        return {};
    }
    void tap(const Clip& picture)
    {
        const QPointF point = seenAt(picture);
        client().stage.pointerPressed(point);
        client().stage.pointerReleased(point);
    }
    void pick(const Clip& picture)
    {
        tap(picture);
        wait(timeForAPicture);
    }
    void clearStage()
    {
        for (const Clip& picture : pictures(true))
            pick(picture);
        wait(500);
    }
    void clearAllStages()
    {
        for (int stage = 1; stage <= 7; ++stage) {
            clearStage();
            if (stage < 7)
                click("panel.winNoPay");
            wait(countdown);
        }
    }
    int secondsLeft() { return text("panel.clock.timerTxt").toInt(); }
};
