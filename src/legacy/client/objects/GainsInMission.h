#pragma once

#include "legacy/client/Context.h"
#include "platform/data/Value.h"

namespace legacy {

class Character;

// Reports to the server what the player's character has earned. What the battles of a mission bring is held back, and
// goes out with what the mission itself brings.
class GainsInMission : Member {
public:
    struct Gains {
        quint64 xp = 0, gold = 0;
        Gains& operator+=(const Gains& more)
        {
            xp += more.xp;
            gold += more.gold;
            return *this;
        }
    };

    GainsInMission(Context& context, Character& earner) : Member(context), earner(earner) {}

    // Without a mission's id it is a battle that has ended.
    void save(const Gains& earned, const QString& missionId, int result, const QString& state);

private:
    void sendBeforeCap(const Gains& earned, const QString& missionId, int result);
    void finishMission(const QString& missionId, int result, const QString& state);
    void send(const Gains& earned, const QString& missionId, int result, const Value& state);
    void resetCacheBattle();
    void updateCharacterResponse(const Value& reply);
    void drawScratchCard();

    Character& earner;
    Gains held;
};

} // namespace legacy
