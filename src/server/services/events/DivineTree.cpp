// A tree for each character: planted, watered, harvested, and planted again. The numbers are in
// world/rules/divine-tree.json.
#include "server/Service.h"
#include "server/common/Energy.h"
#include "server/common/Milestones.h"
#include "server/common/Season.h"
#include "server/common/Villagers.h"
#include "server/services/events/SeasonScores.h"

namespace server::divineTreeService {
namespace {

// What a request needs to know of one player's tree, built anew for each call. The methods below
// check and change it through `tree`, `water` and `harvests`, and most of them end with `reply`,
// which shows the state after the change.
struct Garden {
    Garden(Player& player, Call& call)
        : rules(call.world.rules("divine-tree")), record(call.world.table("gamedata")["divinetree"]["data"]),
          tree(player.notes("divine_tree")), water(player, call, "divine_tree", rules["water"]),
          harvests(player, "divine_tree", record["milestone"])
    {
    }

    int level() const { return tree["level"].toInt(); }
    // The entry at the present level is the experience that leads to the next one.
    int growthToNextLevel() const { return record["experience"][level()].toInt(); }
    // The last entry belongs to the ripe tree: with 6 entries the tree is ripe at level 5.
    bool isRipe() const { return level() >= record["experience"].size() - 1; }

    Value reply() const
    {
        return success({{"data", Value::record({{"level", level()},
                                                {"experience", tree["experience"].toInt()},
                                                {"tree", tree["kind"].toString()},
                                                {"chance", water.amount()},
                                                {"total_harvest", harvests.count()}})}});
    }

    // These two stay the first members. Members are initialised in the order of their declaration,
    // and `water` and `harvests` are built from them.
    const Value rules, record;
    Value tree; // {kind, level, experience}
    Energy water;
    Milestones harvests;
};

// Used for the seed a player asks for and for the one already planted. `refuse` doesn't return, so
// the caller always gets a real kind.
Value kindCalled(const Garden& garden, const Value& id)
{
    for (const Value& kind : garden.record["trees"])
        if (kind["id"] == id)
            return kind;
    refuse("Choose a seed first.");
}

// In per cent, as its text ("+10%") promises.
int bonusOf(const Garden& garden)
{
    // The last buff reached replaces those before it rather than adding to them, so the list has
    // to run from the lowest requirement to the highest. "+10%" loses its sign of per cent and is
    // read as 10.
    int bonus = 0;
    for (const Value& buff : garden.record["buffs"])
        if (garden.harvests.count() >= buff["harvest_requirement"].toInt())
            bonus = buff["rewards"].toString().remove(u'%').toInt();
    return bonus;
}

Value getData(Player& player, Call& call)
{
    return Garden(player, call).reply();
}

// [.., the id of a kind]
Value plant(Player& player, Call& call)
{
    Garden garden(player, call);
    // Until the first level is reached another seed may be chosen, and the experience gathered so
    // far stays.
    require(garden.level() == 0, "This tree has taken root.");
    garden.tree.set("kind", kindCalled(garden, call[2])["id"]);
    return garden.reply();
}

Value water(Player& player, Call& call)
{
    Garden garden(player, call);
    require(garden.tree.has("kind"), "Choose a seed first.");
    require(!garden.isRipe(), "The tree is ready to be harvested.");
    // Spent only after the other checks, so watering without a seed or on a ripe tree costs no
    // water.
    garden.water.spend(1, "The can is empty. Buy water, or come back later.");
    int experience = garden.tree["experience"].toInt() + garden.rules["growth"].toInt();
    // One watering can bring several levels, and the rest carries over. With steps of 10 and 20,
    // an experience of 35 leaves 25 at level 1 and 5 at level 2. The step has to be subtracted
    // before the level is raised, since the level decides which step is read.
    while (!garden.isRipe() && experience >= garden.growthToNextLevel()) {
        experience -= garden.growthToNextLevel();
        garden.tree.set("level", garden.level() + 1);
    }
    // A ripe tree shows the last entry of the list as its experience, and what was left over is
    // dropped.
    garden.tree.set("experience", garden.isRipe() ? garden.growthToNextLevel() : experience);
    return garden.reply();
}

Value buyWater(Player& player, Call& call)
{
    Garden garden(player, call);
    player.pay(garden.rules["waterPrice"]);
    garden.water.add(1);
    return garden.reply();
}

Value harvest(Player& player, Call& call)
{
    Garden garden(player, call);
    require(garden.isRipe(), "The tree isn't fully grown yet.");
    // Multiplies before dividing, in whole numbers: 105 with a bonus of 10 gives 11550 / 100, so
    // 115. The bonus is worked out when this is called, which is before the harvest is counted, so
    // a harvest that reaches a buff doesn't profit from it yet.
    const auto raised = [&](qint64 amount) { return QString::number(amount * (100 + bonusOf(garden)) / 100); };
    QStringList crop = kindCalled(garden, garden.tree["kind"])["rewards"].toStringList();
    crop << "gold_" + raised(player.level() * garden.rules["goldPerLevel"].toInt64());
    // At the highest level there is no next level to take a share of, so the crop has no
    // experience.
    if (!player.isAtTheTop())
        crop << "xp_" + raised(player.experienceForNextLevel() * garden.rules["experiencePercent"].toInt() / 100);

    garden.harvests.advance();
    // Has to come after the crop is made, which reads the kind. Without a kind `water` refuses, so
    // the player must plant again first.
    garden.tree.set("level", 0).set("experience", 0).remove("kind");
    // The reply is made after the reset and so shows the bare tree, with the new number of
    // harvests.
    Value reply = garden.reply().set("rewards", player.grant(crop));
    // The level is raised after the grant, which may have brought the experience for it, and `xp`
    // is read last, so that it fits the new level.
    reply.set("level_up", player.levelUp());
    return reply.set("xp", player.amountOf("xp"));
}

Value getBonusRewards(Player& player, Call& call)
{
    const Garden garden(player, call);
    return success({{"milestone", garden.harvests.count()}, {"rewards", garden.harvests.claimed()}});
}

// [.., index]
Value claimBonusRewards(Player& player, Call& call)
{
    return success({{"reward", Garden(player, call).harvests.claim(call[2])}});
}

// The best first, and nobody who has harvested nothing.
std::vector<SeasonScore> harvestsOfAll(Call& call)
{
    std::vector<SeasonScore> scores;
    // A character who has never harvested has no count in the state. That reads as NULL, which
    // isn't above 0, so the row drops out.
    for (const Value& row :
         call.store.query("SELECT id, json_extract(state, '$.milestones.divine_tree.count') AS count "
                          "FROM characters WHERE count > 0 ORDER BY id"))
        scores.push_back({row["id"].toInt(), row["count"].toInt64()});
    // Villagers have no stored harvests; theirs are estimated from the days since the first
    // season. After 40 days at 0.5 a day the usual number is 20, and a villager with a zeal of 0.8
    // and a luck of 0.25 gets 20 * 0.8 * 0.75 = 12.
    const QDate since = firstSeason(call);
    const double usual =
        since.daysTo(call.now.date()) * call.world.rules("divine-tree")["villagerHarvestsPerDay"].toNumber();
    // The luck is asked for with the date of the first season, not today's, so the passing days
    // alone raise the count. Fractions are cut off, and a villager below one harvest is left out.
    for (const Villager& villager : villagers(call))
        if (const auto count = qint64(usual * villager.zeal * (0.5 + villager.luck("tree", since))); count > 0)
            scores.push_back({villager.id, count});
    // Players were added first, by id, so at equal counts they stay ahead of villagers and the
    // lower id leads.
    std::ranges::stable_sort(scores, std::greater(), &SeasonScore::score);
    return scores;
}

// Without a harvest, the `player_rank` is 0.
Value getLeaderboard(Player& player, Call& call)
{
    const std::vector<SeasonScore> scores = harvestsOfAll(call);
    const auto [harvests, place] = standingOf(player, scores);
    // The counts are harvests, though the reply's fields speak of kills.
    return success({{"data", boardRows(call, scores, "kill")}, {"player_kill", harvests}, {"player_rank", place}});
}

const Service service("DivineTree", {{"getData", getData},
                                     {"plant", plant},
                                     {"water", water},
                                     {"buyWater", buyWater},
                                     {"harvest", harvest},
                                     {"getBonusRewards", getBonusRewards},
                                     {"claimBonusRewards", claimBonusRewards},
                                     {"getLeaderboard", getLeaderboard}});

} // namespace
} // namespace server::divineTreeService
