// How far a character has come on the maps of grade S. The numbers are in world/rules/grade-s.json.
#pragma once

#include "server/common/Battle.h"

namespace server {

inline const QString missionMode = "mission";

// The stages open one after another, map by map. Maps and stages count from 1.
class GradeS {
public:
    GradeS(Player& player, Call& call);

    const Value rules;
    Energy energy;

    int mapsUnlocked() const;
    int stagesUnlocked(int map) const;
    Value mapRule(int map) const { return rules["maps"][map - 1]; }

    // A start names no map: it is meant for the one that was opened last.
    void openMap(int map);
    BattleStart startStage(const QString& mission);
    void winStage(const Value& terms); // those of its start

    int spins() const { return notes["spins"].toInt(); }
    void useSpin();

private:
    int stagesCleared() const { return notes["stages_cleared"].toInt(); }
    int stagesBefore(int map) const { return (map - 1) * rules["stages"].size(); }

    Player& player;
    Value notes; // {stages_cleared: of all maps together, map, spins}
};

} // namespace server
