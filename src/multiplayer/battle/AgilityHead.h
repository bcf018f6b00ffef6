#pragma once

#include "Combat/rules/Place.h"
#include "app/Main.h"

// A runner on the agility bar, with that head in its disc: the player's side above the line, the other below it.
inline Clip makeRunner(Main& main, combat::Team team, const Clip& head, bool facesLeft = false)
{
    const bool isOurs = team == combat::Team::Player;
    const Clip disc = main.create("AgilityHead");
    disc.gotoAndStop(isOurs ? "player" : "enemy");
    disc.setY(isOurs ? -30 : 7);
    disc["holder"].add(head);
    head.setScaleX(facesLeft ? -0.5 : 0.5);
    head.setScaleY(0.5);
    return disc;
}
