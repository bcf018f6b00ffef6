// What a launcher may demand of the battle's rules.
#pragma once

#include <QStringView>

namespace combat {

// By whose rules it is fought.
struct Modes {
    static constexpr QStringView FRIENDLY_MATCH = u"FRIENDLY", MISSION_MATCH = u"MISSION", EVENT_MATCH = u"EVENT",
                                 CLAN_MATCH = u"CLAN", CREW_MATCH = u"CREW", EXAM_MATCH = u"EXAM",
                                 ARENA_MATCH = u"ARENA", DRAGON_HUNT_MATCH = u"DRAGONHUNT", TEST_MATCH = u"TEST",
                                 SHADOWWAR_MATCH = u"SHADOWWAR";
};

// A rule that holds in few battles. In those of the jounin exam the fall of any one of the player's side loses, and
// that of the first enemy wins.
enum class Twist {
    None,
    GuardedBoss,       // can't be hurt while one of its escorts lives
    JouninStage4,      // the stage changes its element, and the enemies theirs with it
    JouninStage5,      // breaks off when the boss has had enough
    JouninStage5Again, // the boss has two helpers, and the life that was left
};

// A boss that outlives the battle: even a defeat is reported.
struct WorldBoss {
    double REF_HP = 0;   // what percentages are taken of, and the most that an effect may take
    double LOCAL_HP = 0; // what it starts with
};

// A boss that can be sealed while its life is within this range, in percent.
struct Capture {
    int CAPTURE_RANGE_START = 0, CAPTURE_RANGE_END = 0;
    int DH_MODE = -1; // the way of a dragon hunt; in 2 the player is told when it is weak enough
};

} // namespace combat
