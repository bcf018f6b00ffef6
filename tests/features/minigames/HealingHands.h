#pragma once

#include "support/GameTest.h"

// Heals whoever lies in the tent, as the icons over them ask.
class HealingHands {
public:
    explicit HealingHands(Playthrough& game) : game(game) {}

    static constexpr int introAndCountdown = 3250; // milliseconds

    Clip patient(int slot) { return game.find(QString("panel.npc%1.npc").arg(slot)); }
    static bool isWaiting(const Clip& patient) { return patient.find("btn1").isShown(); }
    // What the icon that is marked as the next one shows; 0 if there is none.
    static int nextRemedy(const Clip& patient)
    {
        for (int place = 1; const Clip icon = patient.find("step" + QString::number(place)); ++place)
            if (icon.currentLabel() == "select")
                return icon["iconMC"].currentFrame();
        return 0;
    }
    int firstWaiting()
    {
        for (int slot = 1; slot <= 4; ++slot)
            if (isWaiting(patient(slot)))
                return slot;
        return 0;
    }

    // One tap that a careful player would make.
    void treat()
    {
        const Clip next = patient(std::max(1, firstWaiting()));
        if (const int remedy = nextRemedy(next))
            game.click(next.numbered("btn", remedy));
    }
    void heal(int slot)
    {
        while (const int remedy = nextRemedy(patient(slot)))
            game.click(patient(slot).numbered("btn", remedy));
        game.wait(200);
    }

    // Whether the stage was won by somebody who needs so long for each tap.
    bool playStage(int millisecondsATap)
    {
        while (!game.shown("panel.winNoPay") && !game.shown("panel.againBtn") && !game.shown("panel.completeMC")) {
            treat();
            game.wait(millisecondsATap);
        }
        return !game.shown("panel.againBtn");
    }

private:
    Playthrough& game;
};
