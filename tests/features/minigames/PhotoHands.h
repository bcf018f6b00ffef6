/*
 * Reads from the panel's icons which pictures are wanted, finds them on the bench by frame number
 * and taps them where they can be seen. A picture is a tap and a wait, a stage is its wanted
 * pictures in turn, and a game is seven stages with a countdown between. Nothing is kept but the
 * game itself, so each call reads the screen as it is then.
 */
#pragma once

#include "support/GameTest.h"

// Plays the photo hunt as its pictures show it.
class PhotoHands {
public:
    explicit PhotoHands(Playthrough& game) : game(game) {}

    static constexpr int countdown = 2200, timeForAPicture = 1250; // milliseconds

    std::vector<int> targets()
    {
        std::vector<int> ids;
        for (int pocket = 1; pocket <= 7; ++pocket)
            if (const Clip icon = game.at("panel.icon" + QString::number(pocket)); icon.isShown())
                ids.push_back(icon["itemPreview"].currentFrame());
        return ids;
    }
    // The comparison with areWanted turns the search round: with icons on frames 3 and 5 and
    // pictures on 3, 4 and 5, true gives the first and last, false the middle one.
    std::vector<Clip> pictures(bool areWanted)
    {
        const std::vector<int> wanted = targets();
        std::vector<Clip> found;
        for (const Clip& each : game.at("panel.container").children())
            if ((std::ranges::find(wanted, each["wpn.picture"].currentFrame()) != wanted.end()) == areWanted)
                found.push_back(each);
        return found;
    }
    // Where the player sees it, and not one that lies over it.
    QPointF seenAt(const Clip& picture)
    {
        // Children run from back to front, so the search from the end meets the topmost picture
        // first.
        const std::vector<Clip> pictures = game.at("panel.container").children();
        const QRectF area = picture["wpn"].boundsIn(game.client().stage.root);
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
        game.client().stage.pointerPressed(point);
        game.client().stage.pointerReleased(point);
    }
    void pick(const Clip& picture)
    {
        tap(picture);
        game.wait(timeForAPicture);
    }
    void clearStage()
    {
        for (const Clip& picture : pictures(true))
            pick(picture);
        game.wait(500);
    }
    void reachLastStage()
    {
        // Ends with the seventh stage begun but not cleared, so a test can finish it in its own
        // way.
        for (int stage = 1; stage < 7; ++stage) {
            clearStage();
            game.click("panel.winNoPay");
            game.wait(countdown);
        }
    }
    void clearAllStages()
    {
        reachLastStage();
        clearStage();
        game.wait(countdown);
    }

private:
    Playthrough& game;
};
