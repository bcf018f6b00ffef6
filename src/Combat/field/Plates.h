// What stands beside a fighter: its name, rank and life; and for the player's own character the main panel.
#pragma once

#include "Storage/FeatureState.h"
#include "platform/display/Clip.h"

namespace combat {
class CharacterModel;
class Fighter;
} // namespace combat

struct PlateOptions {
    bool SHOW_HP_TEXT = false;
};
inline FeatureState<PlateOptions, Lasts::ForTheRun> Plates;

void fillPlayerInfo(const Clip& holder, combat::Fighter& fighter);
void updateHealthBar(const Clip& holder, const combat::Fighter& fighter);
void showPlate(const Clip& holder, const combat::Fighter& fighter, bool shown);
// Puts each plate, with its arrow, by the head of its own fighter, whoever stands there.
void arrangePlates(const Clip& scene);

void fillMainHealthBarInfo(const Clip& panel, combat::CharacterModel& character);
void updateMainHealthBar(const Clip& panel, combat::CharacterModel& character);

// ---- The same without a Fight.
void showLife(const Clip& holder, double hp, double maxHp);
void showPool(const Clip& panel, const QString& pool, qint64 amount, qint64 maximum); // "hp", "cp", "sp" or "xp"
void hideSageInterface(const Clip& scene); // for who is too young for sage skills
