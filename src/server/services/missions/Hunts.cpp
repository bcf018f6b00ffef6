// The hunting house and the eudemon garden, whose beaten bosses can be skipped. The numbers are in
// world/rules/hunts.json.
#include "platform/data/Integrity.h"
#include "server/Reward.h"
#include "server/Service.h"
#include "server/common/Battle.h"
#include "server/common/Spoils.h"
#include "server/common/Wares.h"
#include "server/services/missions/GradeS.h"

namespace server::huntsService {
namespace {

Value rulesOf(Call& call, const char* part)
{
    return call.world.rules("hunts")[part];
}

// A place with numbered stages: the house's zones, the garden's bosses.
struct Ground {
    QString key; // its battles' mode, and its name to the skip service
    // Zones count from 1 and the garden's bosses from 0. The numbers sent, stored and reported
    // keep to this.
    int firstStage;
    int (*stages)(Call&);
    // Refuses unless the player may have so many hunts; answers the price and the run of one.
    BattleStart (*admit)(Player&, Call&, int stage, int hunts);
    // Takes the number of wins so that skipped hunts can be paid in one go, while a fought one
    // passes 1.
    QStringList (*spoils)(Player&, Call&, int stage, int wins);

    QString nameOf(int stage) const { return key + u'_' + QString::number(stage); }
    // finishHunting() sets this note after a won battle. skip() asks for it but doesn't set it.
    bool isCleared(Player& player, int stage) const { return player.notes("hunts_won").has(nameOf(stage)); }

    int stageOf(Call& call, const Value& sent) const
    {
        const int stage = sent.toInt();
        // The upper bound is exclusive: a first stage of 1 and 8 stages let 1 to 8 pass, and a
        // first stage of 0 lets 0 to 7 pass.
        require(stage >= firstStage && stage < firstStage + stages(call), "Nothing lives there.");
        return stage;
    }

    // [character id, stage, session key]; answers the code.
    QString start(Player& player, Call& call) const
    {
        const int stage = stageOf(call, call[1]);
        cancelUnenteredBattle(player, key);
        BattleStart battle = admit(player, call, stage, 1);
        // admit() fills in only what differs between the grounds, the price or the run. The mode
        // and the terms are set here for both, and finishHunting() reads the stage back from these
        // terms.
        battle.mode = key;
        battle.terms = Value::record({{"stage", stage}});
        return openBattle(player, call, battle);
    }
};

// [character id, stage, code, digest, session key, report]. What is paid is the stage that was started.
template <const Ground& ground>
Value finishHunting(Player& player, Call& call)
{
    return settleBattle(player, {ground.key, call[2], call[3], call[5]}, [&](const Value& battle) {
        const int stage = battle["terms"]["stage"].toInt();
        player.notes("hunts_won").set(ground.nameOf(stage), true);
        return victory(player, call, ground.spoils(player, call, stage, 1));
    });
}

// ---- The hunting house.

Value bossesOf(Call& call, int zone)
{
    return rulesOf(call, "house")["zones"][zone - 1];
}

// A zone with more than one boss is a hard one. This decides both its cost and the field under
// which getHouseData() lists it.
bool isHard(const Value& bosses)
{
    return bosses.size() > 1;
}

int costOf(Call& call, int zone)
{
    return rulesOf(call, "house")["cost"][isHard(bossesOf(call, zone)) ? "hard" : "easy"].toInt();
}

QString badges(Call& call, int count)
{
    return rulesOf(call, "house")["badge"].toString() + u':' + QString::number(count);
}

qint64 badgesOf(Player& player, Call& call)
{
    return player.amountOf(rulesOf(call, "house")["badge"].toString());
}

// The answer has experience first and gold second, and getStatus() reads it by these positions.
QStringList payOfHouse(const Player& player, Call& call, int wins = 1)
{
    return missionsPay(call.world, player.level(), rulesOf(call, "house")["pay"], wins);
}

void requireHunter(Player& player, Call& call)
{
    const Value level = rulesOf(call, "house")["level"];
    require(player.level() >= level.toInt(), "The hunting house opens at level " + level.toString() + ".");
}

// The number of hunts isn't needed here: the price is that of one hunt, which skip() pays once for
// each, and a zone has no daily tries to check.
BattleStart admitToZone(Player& player, Call& call, int zone, int)
{
    requireHunter(player, call);
    return {.price = badges(call, costOf(call, zone))};
}

QStringList spoilsOfZone(Player& player, Call& call, int zone, int wins)
{
    const Value rules = rulesOf(call, "house");
    QStringList ids;
    // The rewards of all the zone's bosses go into one list, which is then rolled for the given
    // number of wins.
    for (const QString& boss : bossesOf(call, zone).toStringList())
        ids += rules["rewards"][boss].toStringList();
    return payOfHouse(player, call, wins) + rollDrops(call, ids, rules["chances"], wins);
}

const Ground house{"hunting_house", 1, [](Call& call) { return rulesOf(call, "house")["zones"].size(); }, admitToZone,
                   spoilsOfZone};

Value getHouseData(Player& player, Call& call)
{
    requireHunter(player, call);
    cancelUnenteredBattle(player, house.key);
    Value zones = Value::list(), bosses = Value::record();
    // Each row has both fields and one of them stays null: a zone with a single boss has its ids
    // under easyBoss and null under hardBoss.
    for (const Value& ids : rulesOf(call, "house")["zones"])
        zones.push(Value::record({{"hardBoss", nullptr}, {"easyBoss", nullptr}})
                       .set(isHard(ids) ? "hardBoss" : "easyBoss", ids));
    // The bosses are listed by the keys of the rewards table, not by going through the zones.
    for (const auto& [id, rewards] : rulesOf(call, "house")["rewards"].fields()) {
        const Value enemy = call.world.table("enemy")[id];
        bosses.set(
            id, Value::record({{"name", enemy["name"]}, {"description", enemy["description"]}, {"rewards", rewards}}));
    }
    return success({{"material", badgesOf(player, call)},
                    {"daily_claim", player.today().has("badges")},
                    {"zones", zones},
                    {"bosses", bosses}});
}

Value dailyClaim(Player& player, Call& call)
{
    requireHunter(player, call);
    // The key is the one that getHouseData() looks up in today() to tell whether the badges were
    // claimed.
    player.oncePerDay("badges", "You have had today's badges.");
    player.grant(badges(call, rulesOf(call, "house")["dailyBadges"][player.isPremium() ? "premium" : "free"].toInt()));
    return success({{"material", badgesOf(player, call)}});
}

// [.., amount]
Value buyMaterial(Player& player, Call& call)
{
    const Value rules = rulesOf(call, "house");
    const int amount = call[2].toInt();
    require(amount > 0, "Buy at least one.");
    // Checked before the tokens are paid, so a refusal here costs nothing.
    checkHandOver(call, player, rules["badge"].toString(), amount);
    player.pay("tokens_" + QString::number(amount * rules["tokensPerBadge"].toInt64()));
    player.grant(badges(call, amount));
    return success({{"material", badgesOf(player, call)}});
}

// ---- Tries: so many a day against each boss, which tokens bring back.

struct Tries {
    QString name;
    int bosses, perDay;

    QString run(int boss) const { return name + u'_' + QString::number(boss); }
    // What is stored is the runs used, not the tries left: with 3 a day and 1 run today, 2 are
    // left. A change of the daily number in the rules therefore applies at once.
    int left(Player& player, int boss) const { return perDay - runsToday(player, run(boss)); }

    Value tell(Player& player) const
    {
        Value all = Value::list();
        for (int boss = 0; boss < bosses; ++boss)
            all.push(left(player, boss));
        // The list is sent as text, and a boss's number is its position in it.
        return success({{"data", all.toString()}});
    }

    void buyBack(Player& player, const QString& price) const
    {
        int restored = 0;
        for (int boss = 0; boss < bosses; ++boss) {
            const int used = runsToday(player, run(boss));
            // Counting the negative of what was used brings the day's count to zero: 3 runs and
            // then -3.
            countRun(player, run(boss), -used);
            restored += used;
        }
        // The price is the same however many tries come back, so a player who has used none is
        // refused before paying.
        require(restored > 0, "You still have all your tries.");
        // Asked before pay() so that a shortage is told in this sentence.
        require(player.amountOf("tokens") >= Reward::read(price).amount,
                "You don't have enough tokens to reset the hunting attempts.");
        player.pay(price);
    }
};

// ---- The house as it was. Its calls have the names of the new one's, but ask with the session key first. Its hunts
// end as missions do.

Value olderBosses(Call& call)
{
    return rulesOf(call, "olderHouse")["bosses"];
}

Tries olderTries(Call& call)
{
    return {"older_house", olderBosses(call).size(), rulesOf(call, "olderHouse")["tries"].toInt()};
}

Value getOlderData(Player& player, Call& call)
{
    cancelUnenteredBattle(player, missionMode);
    return olderTries(call).tell(player);
}

Value buyOlderTries(Player& player, Call& call)
{
    cancelUnenteredBattle(player, missionMode);
    olderTries(call).buyBack(player, rulesOf(call, "olderHouse")["price"].toString());
    // Read again after the purchase, so the answer shows the restored tries.
    return getOlderData(player, call);
}

Value startInOlderHouse(Player& player, Call& call)
{
    const int number = call[1].toInt();
    const Value boss = olderBosses(call)[number];
    // A number outside the list gives no record and is refused here, before a level or a reward is
    // read from it.
    require(boss.isRecord(), "Nothing lives there.");
    require(player.level() >= boss["level"].toInt(), "Level too low!");
    cancelUnenteredBattle(player, missionMode);
    const Tries tries = olderTries(call);
    require(tries.left(player, number) > 0, "No tries left!");
    // The drops are rolled at the start and kept in the battle's terms, so they are settled before
    // the fight. The newer house and the garden roll theirs at the finish.
    const QStringList spoils = experienceAndGold(boss["xp"].toInt64(), boss["gold"].toInt64()) +
                               rollDrops(call, boss["drops"].toStringList(), rulesOf(call, "olderHouse")["chances"]);
    return success(
        {{"code",
          openBattle(player, call,
                     {.mode = missionMode, .terms = Value::record({{"spoils", spoils}}), .run = tries.run(number)})}});
}

// Which of the two houses the player stands in is known by what was asked last.
Value getDataOfEither(Call& call)
{
    // This works because a session key is longer than a character id: with 5 characters first and
    // 32 second it is the newer house. Equal lengths count as the newer one too.
    const bool isOlder = call[0].toString().size() > call[1].toString().size(); // it sends the session key first
    // The place of the session key isn't known until here, so the player is looked up in this
    // function and not handed in as for the other calls.
    Player player = call.player(call[isOlder ? 1 : 0], call[isOlder ? 0 : 1]);
    player.notes("hunts").set("in_older_house", isOlder);
    return isOlder ? getOlderData(player, call) : getHouseData(player, call);
}

Value startInEither(Player& player, Call& call)
{
    if (player.notes("hunts")["in_older_house"].toBool())
        return startInOlderHouse(player, call);
    // Started before the reply is put together, so that the badges are counted after the start.
    const QString code = house.start(player, call);
    return success(
        {{"material", badgesOf(player, call)}, {"code", code}, {"hash", digestOf({call[1], player.id, code})}});
}

// ---- The garden.

Value eudemons(Call& call)
{
    return call.world.table("gamedata")["eudemon"]["data"]["bosses"];
}

Tries gardenTries(Call& call)
{
    return {"eudemon", eudemons(call).size(), rulesOf(call, "garden")["tries"].toInt()};
}

// A fought hunt asks for one try and a skip for as many as it covers: with 2 left, a skip of 3 is
// refused as a whole. The answer names a run to count and no price.
BattleStart admitToGarden(Player& player, Call& call, int boss, int hunts)
{
    require(player.level() >= eudemons(call)[boss]["lvl"].toInt(), "Level too low!");
    require(gardenTries(call).left(player, boss) >= hunts, "No tries left!");
    return {.run = gardenTries(call).run(boss)};
}

QStringList spoilsOfGarden(Player&, Call& call, int number, int wins)
{
    const Value boss = eudemons(call)[number];
    // Experience and gold are multiplied by the wins, while the drops are given the number of wins
    // to roll for.
    return experienceAndGold(wins * boss["xp"].toInt64(), wins * boss["gold"].toInt64()) +
           rollDrops(call, boss["rewards"].toStringList(), rulesOf(call, "garden")["chances"], wins);
}

// The first stage is 0 because a boss's number is used directly as its index, whereas a zone's
// number is lowered by one.
const Ground garden{"eudemon", 0, [](Call& call) { return eudemons(call).size(); }, admitToGarden, spoilsOfGarden};

Value getGardenData(Player& player, Call& call)
{
    cancelUnenteredBattle(player, garden.key);
    return gardenTries(call).tell(player);
}

Value buyTries(Player& player, Call& call)
{
    cancelUnenteredBattle(player, garden.key);
    const auto isReached = [&](const Value& row) { return player.level() >= row["level"].toInt(); };
    const Value prices = rulesOf(call, "garden")["restore"];
    // The first row whose level the player has reached sets the price, so the rows must run from
    // the highest level down and end with one that everybody reaches. With rows for 60, 40 and 1,
    // a player of level 45 pays the price of the second.
    gardenTries(call).buyBack(player, (*std::ranges::find_if(prices, isReached))["price"].toString());
    return getGardenData(player, call);
}

Value startInGarden(Player& player, Call& call)
{
    const QString code = garden.start(player, call);
    // The parts of this hash stand in another order than those of the house's, so the two can't be
    // merged without changing what is sent.
    return success({{"code", code}, {"hash", digestOf({player.id, code, call[1]})}});
}

// ---- Skipping. Skips are counted as runs of the day: the free ones by stage, and all of them by ground.

// [.., ground, ..]
const Ground& groundOf(Call& call)
{
    // The answer refers to one of the two constants themselves. The functions below tell the
    // grounds apart by address, so a copy would never be taken for the house.
    const Value key = call[1];
    require(key == house.key || key == garden.key, "Nothing can be skipped there.");
    return key == house.key ? house : garden;
}

int freeSkipsLeft(Player& player, Call& call, const Ground& ground, int stage)
{
    // Zone 3 of the house is counted as "skip_hunting_house_3", the whole house as
    // "skip_hunting_house", so the two counts don't mix.
    return rulesOf(call, "skips")["free"].toInt() - runsToday(player, "skip_" + ground.nameOf(stage));
}

int skipsLeftToday(Player& player, Call& call, const Ground& ground)
{
    return rulesOf(call, "skips")["perDay"].toInt() - runsToday(player, "skip_" + ground.key);
}

Value withWhatSkipsCost(Value reply, Player& player, Call& call, const Ground& ground)
{
    const QString ticket = rulesOf(call, "skips")["ticket"].toString();
    reply.set("ticket_item", ticket).set("tickets", player.amountOf(ticket));
    // Badges are told for the house alone, since the garden's hunts have no price in them.
    return &ground == &house ? reply.set("material", badgesOf(player, call)) : reply;
}

// [character id, ground, session key]
Value getStatus(Player& player, Call& call)
{
    const Ground& ground = groundOf(call);
    const Value rules = rulesOf(call, "skips");
    Value stages = Value::list();
    for (int stage = ground.firstStage; stage < ground.firstStage + ground.stages(call); ++stage) {
        Value row = Value::record({{"key", stage},
                                   {"cleared", ground.isCleared(player, stage)},
                                   {"free_left", freeSkipsLeft(player, call, ground, stage)}});
        stages.push(&ground == &house ? row.set("cost", costOf(call, stage)) : row);
    }
    Value reply = success({{"enabled", true},
                           {"free_max", rules["free"]},
                           {"daily_left", skipsLeftToday(player, call, ground)},
                           {"max_per_call", rules["perCall"]},
                           {"stages", stages}});
    if (&ground == &house) {
        // This is the pay for a single win at the player's present level, without drops.
        const QStringList pay = payOfHouse(player, call);
        reply.set("reward_xp", Reward::read(pay[0]).amount).set("reward_gold", Reward::read(pay[1]).amount);
    }
    return withWhatSkipsCost(reply, player, call, ground);
}

void spendSkips(Player& player, Call& call, const Ground& ground, int stage, int count)
{
    require(count <= skipsLeftToday(player, call, ground), "You have reached today's skip limit.");
    // Free skips go first and tickets cover the rest: 5 skips with 2 free ones left cost 3
    // tickets.
    const int free = std::min(count, freeSkipsLeft(player, call, ground, stage));
    if (count > free)
        player.pay(rulesOf(call, "skips")["ticket"].toString() + u':' + QString::number(count - free));
    // The stage counts only the free skips, so those paid with tickets don't use them up, while
    // the ground counts all. In the example above the stage gains 2 and the ground 5.
    countRun(player, "skip_" + ground.nameOf(stage), free);
    countRun(player, "skip_" + ground.key, count);
}

// [character id, ground, stage, count, session key]
Value skip(Player& player, Call& call)
{
    const Ground& ground = groundOf(call);
    const int stage = ground.stageOf(call, call[2]), count = call[3].toInt();
    require(count >= 1 && count <= rulesOf(call, "skips")["perCall"].toInt(), "You can't skip that many at once.");
    // The count has been held to at least 1 by now, so a negative one can't reach the counters or
    // the prices.
    require(ground.isCleared(player, stage), "Beat this boss once before you skip it.");
    cancelUnenteredBattle(player, ground.key);
    spendSkips(player, call, ground, stage, count);
    // A skip must meet the same conditions as a fight: the level and, in the garden, enough tries
    // for all its hunts.
    const BattleStart one = ground.admit(player, call, stage, count);
    // The price is that of one hunt, so 3 skips of a zone that costs 2 badges take 2 badges three
    // times, on top of any tickets.
    for (int hunt = 0; hunt < count; ++hunt)
        player.pay(one.price);
    // Skipped hunts use up the garden's daily tries just as fought ones do.
    countRun(player, one.run, count);

    // All the hunts are paid as one victory with their spoils together, and the wins are then
    // counted by the number skipped.
    const Value reply = victoryAlone(player, call, ground.spoils(player, call, stage, count));
    countWins(player, ground.key, count);
    return withWhatSkipsCost(reply, player, call, ground);
}

// getData is listed without a place for the session key, as getDataOfEither() finds it itself.
// Buying tries belongs to the older house alone, since the newer one limits hunts by badges.
const Service huntingHouse("HuntingHouse", {{"getData", getDataOfEither},
                                            {"buyTries", buyOlderTries, keyFirst},
                                            {"dailyClaim", dailyClaim},
                                            {"buyMaterial", buyMaterial},
                                            {"startHunting", startInEither, keyAt(2)},
                                            {"finishHunting", finishHunting<house>, keyAt(4)}});
const Service eudemonGarden("EudemonGarden", {{"getData", getGardenData, keyFirst},
                                              {"buyTries", buyTries, keyFirst},
                                              {"startHunting", startInGarden, keyAt(2)},
                                              {"finishHunting", finishHunting<garden>, keyAt(4)}});
const Service skipBattle("SkipBattle", {{"getStatus", getStatus, keyAt(2)}, {"skip", skip, keyAt(4)}});

} // namespace
} // namespace server::huntsService
