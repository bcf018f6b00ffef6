#pragma once

#include "Storage/player/Battle.h"
#include "features/stages/WalkableMaps.h"

#include <set>

// A stage of grade S that is walked: enemies stand on its maps, and beating them opens the way to the last.
class GradeSStage : public Screen {
public:
    // Battles and maps count from 1.
    struct Battle {
        QStringList lineup; // the first is seen on the map
        QString background; // an element of the stage's movie
        int map;
        QString holder = "enemy_mc";
        int after = 0; // the battle that must be won before it appears
    };
    struct Exit {
        int map, link, to;
        std::vector<int> needs; // battles
    };
    struct Plan {
        QString movie;
        int maps;
        std::vector<Battle> battles;
        std::vector<Exit> exits;
    };
    static const Plan Mission_277, Mission_278; // stages 4 and 5

    GradeSStage(Main& main, Clip content, const Plan* plan, player::BattleKind kind);

    WalkableMaps maps{*this, clip["panelMC"]};

private:
    WalkableMaps::Map describeMap(int map);
    void getMapEnemies(int map);
    void startBattle(int number);
    void continueStage(int number); // after a battle that wasn't the last

    const Plan& plan;
    const player::BattleKind kind;
    std::set<int> won;
};
