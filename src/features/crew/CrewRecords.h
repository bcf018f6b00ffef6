// The crew and the player as its member. All the crew's screens read the one copy in `CrewState`.
#pragma once

#include "net/Crew.h"
#include "net/GroupStates.h"

namespace crew {

inline const QString GOLDEN_ONIGIRI = "material_941";

struct Building {
    const char* key; // its button, and its entry in the game data
    const char* levelField;

    int level() const { return CrewState.crew_data[levelField].toInt(); }
    Value data() const;
    QString bonusAt(int level) const;
};

inline constexpr Building buildings[]{{"teahouseBtn", "tea_house"},
                                      {"KushiDangoBtn", "kushi_dango"},
                                      {"bathhouseBtn", "bath_house"},
                                      {"trainingBtn", "training_centre"}};

Value gameData(); // building, token_pool, damage_bonus, minigame_rewards, castle, boss

bool isMaster();
bool isMasterOrElder();

void keepRecords(const Value& answer); // `crew` and `char`
bool keepStamina(const Value& answer); // `char` and `season`; false without `char`

// Enters the harbour, or the screen of one without a crew, in place of the one that may stand: the shop, which opens
// over both, leads here again.
void becomeHome(const Clip& screen);

QString withId(const Value& id, const Value& name); // "[12] Sedge"
QString outOf(const Value& part, const Value& whole, const QString& separator = "/");
QString levelLabel(int level);
double staminaShare();

} // namespace crew
