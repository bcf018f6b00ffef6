#pragma once

#include "Storage/player/Battle.h"
#include "app/Main.h"

// Begins a battle of an exam. Its server knows nothing of it: only the stage reports itself.
void startExamBattle(Main& main, const QString& battle);

QStringList enemiesOf(const QString& battle);
player::BattleKind examKindOf(const QString& battle);
