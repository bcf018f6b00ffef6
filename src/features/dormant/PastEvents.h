// The battles of other years' events. No season of today brings them back: they wait for a menu that does.
#pragma once

#include "Storage/FeatureState.h"
#include "features/stages/Ambush.h"

// By its finish request, "SalusEvent2023.finishBattle". The menu adds the code, and as the target
// the boss: its id, or until 2023 its number.
player::BattleKind pastEvent(const QString& finish);

// Bands of one to three on three roads. `enemies` are those who may lie in wait.
Ambush::Plan deliveryRun(const QStringList& enemies);

// A story with battles between its scenes, as ConfrontingDeath.h has one.
void loadChristmasDialogue(Main& main, const QString& scene); // whatever has entered itself as "ChristmasDialogue"
void startChristmasBattle(Main& main, const QString& battle, player::BattleKind kind);

// ---- Series. Whoever opens one fills this in and starts battle 0. All but the summer's go on by themselves, for three
// battles, of which the last reports them all.
struct EventSeriesFields {
    QStringList sakura_battle_enemies;
    QList<QStringList> summer_battle_enemies, thanksgiving_battle_enemies, valentine_battle_enemies;
    QString background;
    Value code, target; // of the start request; the boss, as above
};
inline FeatureState<EventSeriesFields> EventSeries;

using SeriesStart = void(Main& main, int index, const Value& remainingStatus);
SeriesStart startSakuraBattle, startSummerBattle, startThanksgivingBattle, startValentineBattle;

// ---- The ways home from a battle that ends without a reward screen.
void backToVillage(Main& main);
void backToClan(Main& main);
