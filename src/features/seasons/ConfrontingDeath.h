// The story of Confronting Death: a scene, a battle, a scene, the battle that is reported, and a scene over the prize.
#pragma once

#include "app/Main.h"

namespace player {
struct BattleKind;
}

void beginConfrontingDeath(Main& main, const player::BattleKind& kind);

// "scene_1" to "scene_3", of art and words of its own.
void loadConfrontingDeathDialogue(
    Main& main, const QString& scene, Main::Action done = [] {});
