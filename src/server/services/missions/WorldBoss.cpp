// The creature of the week, fought a few times a day for so many turns. What a fight has taken counts, won or lost.
// The numbers are in world/rules/world-boss.json.
#include "Storage/EnemyInfo.h"
#include "server/Service.h"
#include "server/common/Battle.h"
#include "server/common/Spoils.h"
#include "server/services/missions/BossWeek.h"

namespace server::worldBossService {
namespace {

const QString bossMode = "world_boss";

// The damage of a usual fight at that level.
double usualDamage(Call& call, int level)
{
    const Value rules = call.world.rules("world-boss"), levels = call.world.rules("levels");
    return levels["skillDamage"][level - 1].toNumber() * rules["usualHits"].toNumber();
}

int triesLeft(Player& player, const BossWeek& week)
{
    cancelUnenteredBattle(player, bossMode);
    return std::max(0, week.rules["triesPerDay"].toInt() - runsToday(player, bossMode));
}

Value getData(Player& player, Call& call)
{
    const BossWeek week = BossWeek::settled(call);
    const std::vector<SeasonScore> standings = week.standings();
    const auto [blows, place] = standingOf(player, standings);
    const int promised = place ? place : week.hasFallen() ? 1 : int(standings.size()) + 1;
    return success({{"boss_id", week.creature()["enemy"]},
                    {"life", week.life()},
                    {"life_left", week.lifeLeft()},
                    {"fallen", week.hasFallen()},
                    {"seconds", call.now.secsTo(week.end())},
                    {"level", week.rules["level"]},
                    {"turns", week.rules["turns"]},
                    {"tries", triesLeft(player, week)},
                    {"blows", blows},
                    {"place", place},
                    {"prize", week.prizeOf(promised, player)},
                    {"data", boardRows(call, standings, "blows")}});
}

// [.., the creature]
Value startBattle(Player& player, Call& call)
{
    const BossWeek week = BossWeek::settled(call);
    const Value creature = week.creature(), rules = week.rules;
    require(call[2] == creature["enemy"], "It has gone with the tide, and something else has come in.");
    require(!week.hasFallen(), "It has fallen. The next tide comes on Monday.");
    require(player.level() >= rules["level"].toInt(),
            "The wall takes ninja from level " + rules["level"].toString() + ".");
    require(triesLeft(player, week) > 0, "Your torches have burned down. There are new ones tomorrow.");

    const Value terms = Value::record({{"week", week.name()}, {"level", player.level()}});
    const QString code = openBattle(player, call, {.mode = bossMode, .terms = terms, .run = bossMode});
    const double life = double(week.lifeLeft()) / BossWeek::usualFight * usualDamage(call, player.level());
    const Value enemy = call.world.table("enemy")[creature["enemy"].toString()];
    return success({{"code", code},
                    {"background", creature["background"]},
                    {"max_turns", rules["turns"]},
                    {"ref_hp", numberAtLevel(enemy["calculation"], player.level()) * player.level()},
                    {"local_hp", std::ceil(life)}});
}

QString outcomeOf(const BossWeek& week, const Value& weekOfTheFight, double damage)
{
    if (weekOfTheFight != week.name())
        return "It has left!";
    if (week.hasFallen())
        return "It has fallen!";
    return damage > 0 ? "It felt that!" : "It felt nothing.";
}

// [character id, creature, code, total damage, digest, statistics, session key]. The statistics begin with the damage
// of hits and that of effects; nobody is believed to have done more than anybody could. Then come the size of the team
// and the turns used: whoever strikes it and stands to the last of them has won.
Value finishBattle(Player& player, Call& call)
{
    return settleBattle(player, {bossMode, call[2], call[4], call[5], false}, [&](const Value& battle) {
        BossWeek week = BossWeek::settled(call);
        const Value terms = battle["terms"];
        const QStringList statistics = call[5].toString().split(u',');
        const double damage = double(statistics.value(0).toLongLong()) + double(statistics.value(1).toLongLong());
        const double fights =
            std::clamp(damage / usualDamage(call, terms["level"].toInt()), 0.0, week.rules["mostFights"].toNumber());
        if (terms["week"] == week.name())
            week.strike(player, std::llround(fights * BossWeek::usualFight));
        if (fights > 0 && (statistics.value(3).toInt() >= week.rules["turns"].toInt() || week.hasFallen()))
            countWins(player, bossMode, 1);
        const int percent = int(100 * fights); // a usual fight pays as a mission does
        const Value pay = Value::record({{"xp", percent}, {"gold", percent}});
        Value reply = victoryAlone(player, call, missionsPay(call.world, player.level(), pay));
        return reply.set("headline", outcomeOf(week, terms["week"], damage))
            .set("data", Value::record({{"d", damage}}));
    });
}

const Service service("WorldBoss",
                      {{"getData", getData}, {"startBattle", startBattle}, {"finishBattle", finishBattle, keyAt(6)}});

} // namespace
} // namespace server::worldBossService
