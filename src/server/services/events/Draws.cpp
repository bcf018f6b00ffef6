// The six lucky draws. Their prices and odds are in world/rules/draws.json; their prizes and milestones are the very
// lists that the game shows.
#include "server/Service.h"
#include "server/common/Milestones.h"
#include "server/common/Villagers.h"
#include "server/common/Wares.h"

namespace server::drawsService {
namespace {

// Named arrays rather than plain literals, because they are template arguments of `at` and
// `seasonal`, where a string literal isn't allowed. Their texts are also the keys of the stalls
// and of the stored histories, so changing one cuts a draw off from its past.
constexpr char halloween[] = "halloween", summer[] = "summer", independence[] = "independence",
               christmas[] = "christmas", daily[] = "daily", dragon[] = "dragon";

// One draw with its rules and prize lists, built for each request by `at`. `rules` must stay
// declared before `stall`, which is read from it.
struct Draw {
    Draw(Call& call, const QString& name) : name(name), rules(call.world.rules("draws")), stall(rules["stalls"][name])
    {
        const Value record = call.world.table("gamedata")[stall["record"].toString()]["data"];
        // A stall that names a record takes its lists from there, from `gacha` if the record has
        // one and else from the record itself. A stall without a record holds the lists in its own
        // rules.
        lists = stall.has("record") ? record["gacha"].orElse(record) : stall;
    }

    // Each draw has a track of its own, such as "draw_summer", so spins in one don't count for
    // another.
    Milestones milestonesOf(Player& player) const { return {player, "draw_" + name, lists["milestone"]}; }
    qint64 coinsOf(const Player& player) const { return player.amountOf(stall["coin"].toString()); }

    QString name;
    Value rules, stall;
    Value lists; // {top, mid, common, milestone}
};

// A tier by its weight, and any of its prizes that the player can still win. `luck` is from 0 to below 1.
QString pickPrize(const Draw& draw, const Player& player, double luck)
{
    // Each prize with the upper end of its stretch on a line from 0 to `total`. A weight of 10
    // over 2 prizes and then one of 90 over 3 gives the ends 5, 10, 40, 70 and 100; a luck of 0.07
    // points at 7 and picks the second.
    std::vector<std::pair<QString, double>> odds;
    double total = 0;
    // A weight is shared among all the prizes of its tier, also those left out. One that is left
    // out takes its share with it, so the total shrinks and its tier becomes rarer, while the
    // other prizes keep their odds against each other.
    for (const auto& [tier, weight] : draw.rules["weights"].fields())
        for (const Value& prize : draw.lists[tier])
            if (!hasTheOnlyOne(player, prize.toString()))
                odds.emplace_back(prize.toString(), total += weight.toNumber() / draw.lists[tier].size());
    require(!odds.empty(), "You have won everything that there is.");
    // Rounding can bring the product up to the total itself, where no end lies above it; the last
    // prize is taken then.
    const auto won = std::ranges::find_if(odds, [&](const auto& each) { return luck * total < each.second; });
    return player.gendered((won == odds.end() ? odds.back() : *won).first);
}

// One row as the histories show it, for players and villagers alike. `spin` is the number of draws
// bought together, not the number of the row, and `currency` is 1 for tokens and 0 for coins.
Value historyRow(const Player& player, const QDateTime& time, int draws, bool wasForTokens, const QString& prize)
{
    return Value::record({{"id", player.id},
                          {"name", player.state["name"]},
                          {"level", player.level()},
                          {"obtained_at", time.toString("yyyy-MM-dd HH:mm")},
                          {"spin", draws},
                          {"currency", int(wasForTokens)},
                          {"reward", prize}});
}

// The newest first.
void remember(Value histories, const Draw& draw, const Value& row)
{
    Value rows = histories[draw.name].orElse(Value::list());
    // The same row goes into the player's history and the shared one, so each gets a copy of its
    // own.
    rows.insertAt(0, row.copy());
    while (rows.size() > draw.rules["historyLength"].toInt())
        rows.removeAt(rows.size() - 1);
    // Needed for the first draw, when `rows` is a fresh list that isn't yet part of the histories.
    histories.set(draw.name, rows);
}

// Today's and yesterday's: one each of those who were about.
std::vector<Value> drawsOfVillagers(const Draw& draw, Call& call)
{
    constexpr int secondsOfADay = 86'400;
    std::vector<Value> rows;
    for (const Villager& villager : villagers(call))
        for (const QDate day : {call.now.date(), call.now.date().addDays(-1)}) {
            const auto luck = [&](const char* topic) { return villager.luck(draw.name + topic, day); };
            // The luck is a share of the day: 0.25 is 21,600 seconds, six hours after its start.
            const QDateTime time = call.startOf(day).addSecs(qint64(luck(" draw's time") * secondsOfADay));
            // A draw of today whose time hasn't come yet stays hidden until then. The other test
            // makes zeal times the daily rate the chance of a draw: 0.8 * 0.5 lets those with a
            // luck below 0.4 through.
            if (time > call.now || luck(" draw") >= villager.zeal * draw.rules["villagerDrawsPerDay"].toNumber())
                continue;
            const Player drawing = call.character(villager.id);
            // Tokens are only possible where the stall takes them, and then for about half of the
            // draws.
            const bool wasForTokens = draw.stall.has("tokens") && luck(" draw's money") < 0.5;
            rows.push_back(historyRow(drawing, time, 1, wasForTokens, pickPrize(draw, drawing, luck(" prize"))));
        }
    return rows;
}

Value getGachaData(Player& player, Call&, const Draw& draw)
{
    return success({{"coin", draw.coinsOf(player)}});
}

Value getRewardList(Player&, Call&, const Draw& draw)
{
    return success({{"top", draw.lists["top"]}, {"mid", draw.lists["mid"]}, {"common", draw.lists["common"]}});
}

// [.., "coins" or "tokens", number of draws]
Value getGachaRewards(Player& player, Call& call, const Draw& draw)
{
    const bool isForTokens = call[2] == "tokens";
    const int draws = call[3].toInt();
    // The price list is keyed by the number of draws, so only the numbers listed there can be
    // bought. This also keeps zero, negative and huge numbers away from the loop below.
    const Value price = draw.stall[isForTokens ? "tokens" : "coins"][draws];
    require((isForTokens || call[2] == "coins") && price.isNumber(), "That draw isn't on offer.");
    // Tokens are written as "tokens_50", a draw's own coin as its id, a colon and the price.
    player.pay((isForTokens ? "tokens_" : draw.stall["coin"].toString() + u':') + price.toString());

    QStringList rewards;
    for (int drawn = 0; drawn < draws; ++drawn) {
        // Each prize is granted before the next is picked, so something that can be owned only
        // once can't be won twice in the same purchase.
        rewards << player.grant(pickPrize(draw, player, call.dice.generateDouble()));
        const Value row = historyRow(player, call.now, draws, isForTokens, rewards.last());
        remember(player.notes("draws"), draw, row);
        remember(call.shared("draws"), draw, row);
    }
    // Counts the draws, not the purchases: ten bought at once move the milestones by ten.
    draw.milestonesOf(player).advance(draws);
    return success({{"rewards", rewards}, {"coin", draw.coinsOf(player)}});
}

Value getPersonalGachaHistory(Player& player, Call&, const Draw& draw)
{
    return success({{"histories", player.notes("draws")[draw.name].orElse(Value::list())}});
}

Value getGlobalGachaHistory(Player&, Call& call, const Draw& draw)
{
    const Value ofPlayers = call.shared("draws")[draw.name];
    std::vector<Value> rows = drawsOfVillagers(draw, call);
    // Players' rows go in front, so that the stable sort leaves them ahead of villagers' rows of
    // the same minute.
    rows.insert(rows.begin(), ofPlayers.begin(), ofPlayers.end());
    // The times compare as text because year, month, day, hour and minute stand in that order with
    // fixed widths.
    std::ranges::stable_sort(rows, std::greater(), [](const Value& row) { return row["obtained_at"].toString(); });
    // Without the minimum a short history would be filled up with empty rows.
    rows.resize(std::min(rows.size(), size_t(draw.rules["historyLength"].toInt())));
    return success({{"histories", Value::list(rows)}});
}

Value getBonusGachaRewards(Player& player, Call&, const Draw& draw)
{
    const Milestones milestones = draw.milestonesOf(player);
    const Value claimed = milestones.claimed();
    Value data = Value::list();
    for (const Value& row : draw.lists["milestone"]) {
        // A quantity above 1 is appended to the id, as in ":3"; a single piece has no suffix.
        const QString count = row["quantity"].toInt() > 1 ? u':' + row["quantity"].toString() : QString();
        data.push(Value::record({{"id", player.gendered(row["id"].toString()) + count},
                                 {"req", row["requirement"]},
                                 {"claimed", claimed[data.size()]}}));
    }
    return success({{"total_spins", milestones.count()}, {"data", data}});
}

// [.., index]
Value claimBonusGachaRewards(Player& player, Call& call, const Draw& draw)
{
    return success({{"reward", draw.milestonesOf(player).claim(call[2])}});
}

// Turns a method that needs a draw into a plain handler of player and call. Name and method are
// template arguments, so each pair is a function of its own that the service tables can hold.
template <const char* name, Value (*method)(Player&, Call&, const Draw&)>
Value at(Player& player, Call& call)
{
    return method(player, call, Draw(call, name));
}

// The methods that the four seasonal draws share. EventShops.cpp registers further methods under
// three of the same service names.
template <const char* name>
Service seasonal(const QString& service)
{
    return {service,
            {{"getGachaData", at<name, getGachaData>},
             {"getGachaRewards", at<name, getGachaRewards>},
             {"getPersonalGachaHistory", at<name, getPersonalGachaHistory>},
             {"getGlobalGachaHistory", at<name, getGlobalGachaHistory>},
             {"getBonusGachaRewards", at<name, getBonusGachaRewards>},
             {"claimBonusGachaRewards", at<name, claimBonusGachaRewards>}}};
}

// The last two don't use `seasonal`, since their method names or their choice of methods differ.
// The daily draw offers `getData` and `getBonusRewards` for what the seasonal ones call
// `getGachaData` and `getBonusGachaRewards`, and the dragon's has no methods for milestones or a
// personal history, though its draws are noted there as well.
const Service services[]{
    seasonal<halloween>("HalloweenEvent2025"),
    seasonal<summer>("SummerEvent2025"),
    seasonal<independence>("IndependenceEvent2025"),
    seasonal<christmas>("ChristmasEvent2025"),
    {"ChristmasEvent2021",
     {{"getData", at<daily, getGachaData>, keyFirst},
      {"getRewardList", at<daily, getRewardList>, keyFirst},
      {"getGachaRewards", at<daily, getGachaRewards>, keyFirst},
      {"getPersonalGachaHistory", at<daily, getPersonalGachaHistory>},
      {"getGlobalGachaHistory", at<daily, getGlobalGachaHistory>},
      {"getBonusRewards", at<daily, getBonusGachaRewards>, keyFirst},
      {"claimBonusGachaRewards", at<daily, claimBonusGachaRewards>, keyFirst}}},
    {"DragonHuntEvent",
     {{"getGachaData", at<dragon, getGachaData>},
      {"getGachaRewards", at<dragon, getGachaRewards>},
      {"getGlobalGachaHistory", at<dragon, getGlobalGachaHistory>}}},
};

} // namespace
} // namespace server::drawsService
