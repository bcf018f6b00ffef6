// How the battles of events begin. What follows a win is in Combat/finish/EventFinishes.cpp, which calls back by name.
#pragma once

#include "Storage/FeatureState.h"
#include "Storage/player/BattleSetup.h"

class Main;
class Registry;

// The player, with the recruits, against these enemies. `Character.battle_code` is the caller's business.
void startEventBattle(Main& main, bool player::BattleKind::*flag, const QString& background,
                      const QStringList& enemies);

// ---- Stories: "scene_1", "battle_1", "scene_2", "battle_2", "scene_3".
void loadConfrontingDeathDialogue(Main& main, const QString& scene);
void startConfrontingDeathBattle(Main& main, const QString& battle);
// No menu tells this year's Christmas as a story. It opens whatever has entered itself as "ChristmasDialogue".
void loadChristmasDialogue(Main& main, const QString& scene);
void startChristmasBattle(Main& main, const QString& battle);

// ---- Series. Whoever opens one fills its table, sets `Character.mission_id` and its counter in `main.exam` to 0, and
// starts battle 0. All but the summer's go on by themselves, for three battles. No season of today has one.
struct EventSeriesFields {
    QStringList sakura_battle_enemies;
    QList<QStringList> summer_battle_enemies, thanksgiving_battle_enemies, valentine_battle_enemies;
};
inline FeatureState<EventSeriesFields> EventSeries;

void startSakuraBattle(Main& main, int index);
void startSummerBattle(Main& main, int index);
void startThanksgivingBattle(Main& main, int index);
void startValentineBattle(Main& main, int index);

void addEventBattles(Registry& registry);
