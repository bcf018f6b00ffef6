// The stats of a character in a battle, worked out afresh from its record, its gear and the effects that it holds.
// Talents and sage skills count once its skills are there.
#pragma once

namespace combat {

class CharacterManager;

namespace StatsManager {

int getHp(const CharacterManager& character);
int getCp(const CharacterManager& character);
int getSp(const CharacterManager& character); // below 0 under level 55
int getAgility(const CharacterManager& character);

// Percent, and not held within 0 and 100.
int getPurify(const CharacterManager& character);
int getBlockChance(const CharacterManager& character);
int getIgnoreBlockChance(const CharacterManager& character);
int getConvertChance(const CharacterManager& character);

} // namespace StatsManager

} // namespace combat
