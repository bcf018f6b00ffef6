/*
 * Keeps the number of stages cleared over all maps and derives from it which maps and stages are
 * open. openMap() notes the map that startStage() then uses; the start puts map and stage into the
 * battle's terms, and winStage() reads them from there to record progress and add a spin for
 * useSpin() to take.
 */
#include "server/services/missions/GradeS.h"

#include "server/Refusal.h"

namespace server {

GradeS::GradeS(Player& player, Call& call)
    : rules(call.world.rules("grade-s")), energy(player, call, "grade_s", rules["energy"]), player(player),
      notes(player.notes("grade_s"))
{
    require(player.level() >= call.world.rules("missions")["grades"]["s"]["level"].toInt(), "Level too low!");
}

int GradeS::mapsUnlocked() const
{
    // With 10 stages a map, 9 cleared stages open map 1 only and 10 open map 2. The last map is
    // the limit.
    return std::min(stagesCleared() / rules["stages"].size() + 1, rules["maps"].size());
}

int GradeS::stagesUnlocked(int map) const
{
    // With 10 stages a map and 13 cleared, map 1 gives 10, map 2 gives 4 and map 3 gives 0.
    return std::clamp(stagesCleared() - stagesBefore(map) + 1, 0, rules["stages"].size());
}

void GradeS::openMap(int map)
{
    require(map >= 1 && map <= mapsUnlocked(), "That map hasn't been opened to you.");
    notes.set("map", map);
}

BattleStart GradeS::startStage(const QString& mission)
{
    const int map = notes["map"].orElse(1).toInt();
    const Value stages = rules["stages"];
    const auto found = std::ranges::find_if(stages, [&](const Value& each) { return each["mission"] == mission; });
    // An unknown mission yields one more than the number of stages, which the next check refuses
    // before found is read.
    const int stage = int(found - stages.begin()) + 1;
    require(stage <= stagesUnlocked(map), "Win the stage before it first.");
    require(player.level() >= mapRule(map)["level"].toInt(), "Level too low!");
    return {.mode = missionMode,
            .terms = Value::record(
                {{"mission", mission}, {"map", map}, {"stage", stage}, {"multiplier", mapRule(map)["multiplier"]}}),
            .energy = energy.spend((*found)["energy"].toInt(), "Not enough energy to enter this mission")};
}

void GradeS::winStage(const Value& terms)
{
    const int reached = stagesBefore(terms["map"].toInt()) + terms["stage"].toInt();
    // Winning an earlier stage again doesn't lower the progress, though it still brings a spin.
    notes.set("stages_cleared", std::max(stagesCleared(), reached));
    notes.set("spins", std::min(spins() + 1, rules["mostSpins"].toInt()));
}

void GradeS::useSpin()
{
    require(spins() > 0, "You have no spin left. Each stage that you win brings one.");
    notes.set("spins", spins() - 1);
}

} // namespace server
