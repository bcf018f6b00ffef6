#include "server/services/pvp/Match.h"

#include "Combat/rules/Tables.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "server/services/pvp/Race.h"
#include "server/services/pvp/Sight.h"

#include <set>

namespace server {

using judge::Duel;

class Match::Judge {
public:
    Judge(const Terms& terms, const Contender& host, const Contender& enemy, World& world, quint32 seed,
          const QDateTime& now, Tell tell);

    void receive(int client, const QString& event, const Value& payload, const QDateTime& now,
                 const TakeItem& takeItem);
    void join(int spectator) { watchers[spectator]; }
    void leave(int spectator);
    void connectionLost(int client, const QDateTime& now);
    void connectionRestored(int client);
    void pass(const QDateTime& now);
    QDateTime nextDue() const;

    std::optional<Result> result;

private:
    struct Watcher {
        std::set<int> fightersReady;
        bool keepsUp = false; // it is waited for; not while it loads, and not after it has kept the others waiting
    };
    struct Player : Watcher {
        int id;
        bool isVillager;
        int scrolls;
        int idleTurns = 0;
        std::optional<QDateTime> awaySince = {};
        bool missedEndOfTurn = false;
    };
    enum class Phase { Loading, Racing, Choosing, Showing };

    Player* playerOf(int client);
    Watcher* watcherOf(int client);
    Player& otherThan(const Player& player) { return players[&player == &players[0] ? 1 : 0]; }
    double seconds(const char* rule) const { return rules[rule].toNumber(); }

    // ---- Waiting.
    void await(Phase next, double most, std::set<int> whom, const QDateTime& now);
    std::set<int> audience() const;
    void answered(int client, const QDateTime& now);
    void carryOn(const QDateTime& now);

    // ---- The course of a turn.
    void goOn(const QDateTime& now);
    void race(const QDateTime& now);
    void beginTurn(const QDateTime& now);
    void offerTurn(const QDateTime& now);
    void timeIsUp(const QDateTime& now);
    void show(const QDateTime& now);
    void end(const Player& winner, const QString& reason);

    // ---- What clients ask for.
    void becameReady(int client, const Value& fighter, const QDateTime& now);
    void finished(int client, const Value& payload, const QDateTime& now);
    void choose(Player& player, const QString& event, const Value& payload, const TakeItem& takeItem,
                const QDateTime& now);
    QString useScroll(Player& player, const QString& item, const TakeItem& takeItem);
    void actForVillager(const QDateTime& now);
    void catchUp(int client, bool isBack, const QDateTime& now);

    // ---- What they are told.
    void tellAll(const QString& event, const Value& payload);
    void update();
    Value infoFor(int client);

    const Terms terms;
    const Value rules;
    const combat::Tables& tables;
    const Tell tell;
    Duel duel;
    judge::Race bar;
    combat::SeededDice dice;
    std::array<Player, 2> players; // host, enemy
    std::map<int, Watcher> watchers;

    Phase phase = Phase::Loading;
    std::set<int> awaited;
    QDateTime due;
    int actor = 0; // whose turn it is
    int turns = 0;
    QString shownBackground;
};

Match::Judge::Judge(const Terms& terms, const Contender& host, const Contender& enemy, World& world, quint32 seed,
                    const QDateTime& now, Tell tell)
    : terms(terms), rules(world.rules("pvp")["match"]), tables(world.battleTables()), tell(std::move(tell)),
      duel(tables, terms.background, {host.id, host.record}, {enemy.id, enemy.record}, seed), bar({host.id, enemy.id}),
      dice(~seed), shownBackground(terms.background)
{
    std::set<int> loading;
    for (const auto& [player, contender] : {std::pair(&players[0], &host), std::pair(&players[1], &enemy)}) {
        player->id = contender->id;
        player->isVillager = contender->isVillager;
        player->scrolls = terms.allowsScrolls ? rules["scrolls"].toInt() : 0;
        if (!player->isVillager)
            loading.insert(player->id);
    }
    await(Phase::Loading, seconds("loadingSeconds"), loading, now);
}

Match::Judge::Player* Match::Judge::playerOf(int client)
{
    for (Player& player : players)
        if (player.id == client && !player.isVillager)
            return &player;
    return nullptr;
}

Match::Judge::Watcher* Match::Judge::watcherOf(int client)
{
    const auto watcher = watchers.find(client);
    return watcher == watchers.end() ? playerOf(client) : &watcher->second;
}

// ---- Waiting. Whatever is awaited is over at `due` at the latest, and at once when nobody is left to wait for.

void Match::Judge::await(Phase next, double most, std::set<int> whom, const QDateTime& now)
{
    phase = next;
    awaited = std::move(whom);
    due = awaited.empty() && phase != Phase::Choosing ? now : now.addMSecs(qint64(most * 1000));
}

// The players; where two villagers fight, whoever watches them.
std::set<int> Match::Judge::audience() const
{
    std::set<int> clients;
    for (const Player& player : players)
        if (player.keepsUp)
            clients.insert(player.id);
    if (players[0].isVillager && players[1].isVillager)
        for (const auto& [id, watcher] : watchers)
            if (watcher.keepsUp)
                clients.insert(id);
    return clients;
}

void Match::Judge::answered(int client, const QDateTime& now)
{
    if (awaited.erase(client) && awaited.empty())
        due = now;
}

void Match::Judge::pass(const QDateTime& now)
{
    for (const Player& player : players)
        if (!result && player.awaySince && now >= player.awaySince->addMSecs(qint64(seconds("awaySeconds") * 1000)))
            end(otherThan(player), "absence");
    while (!result && now >= due) {
        for (const int late : std::exchange(awaited, {}))
            if (Watcher* watcher = watcherOf(late))
                watcher->keepsUp = false;
        carryOn(now);
    }
}

QDateTime Match::Judge::nextDue() const
{
    if (result)
        return {};
    QDateTime next = due;
    for (const Player& player : players)
        if (player.awaySince)
            next = std::min(next, player.awaySince->addMSecs(qint64(seconds("awaySeconds") * 1000)));
    return next;
}

void Match::Judge::carryOn(const QDateTime& now)
{
    switch (phase) {
    case Phase::Loading: return goOn(now);
    case Phase::Racing: return beginTurn(now);
    case Phase::Showing: return goOn(now);
    case Phase::Choosing: return timeIsUp(now);
    }
}

// ---- The course of a turn.

void Match::Judge::goOn(const QDateTime& now)
{
    const Duel::Need need = duel.goOn();
    if (need == Duel::Need::Audience)
        return show(now);
    update();
    if (need == Duel::Need::Race)
        race(now);
    else if (need == Duel::Need::Choice)
        offerTurn(now);
    else
        end(players[duel.winner() == players[0].id ? 0 : 1], "defeat");
}

void Match::Judge::race(const QDateTime& now)
{
    for (const Player& player : players)
        bar.setAgility(player.id, combat::cut(duel.fighter(player.id).getAgility()));
    tellAll("Battle.startAttackBar", Value::record({{"x", bar.bar()}}));
    actor = bar.run();
    await(Phase::Racing, seconds("raceSeconds"), audience(), now);
}

void Match::Judge::beginTurn(const QDateTime& now)
{
    ++turns;
    if (const std::optional<QString> hold = duel.beginTurn(actor); hold && !duel.hasEnded()) {
        update();
        tellAll("Battle.action.skip", Value::record({{"id", actor}, {"effect_name", *hold}}));
    }
    goOn(now);
}

void Match::Judge::offerTurn(const QDateTime& now)
{
    const Player& player = players[actor == players[0].id ? 0 : 1];
    tellAll("Battle.action.ambush", Value::record({{"id", actor}, {"t", seconds("turnSeconds")}}));
    const double shortest = rules["thinkingSeconds"][0].toNumber(), longest = rules["thinkingSeconds"][1].toNumber();
    await(Phase::Choosing,
          player.isVillager ? shortest + dice.random() * (longest - shortest)
                            : seconds("turnSeconds") + seconds("lateSeconds"),
          {}, now);
}

void Match::Judge::timeIsUp(const QDateTime& now)
{
    Player& player = players[actor == players[0].id ? 0 : 1];
    if (player.isVillager)
        return actForVillager(now);
    player.missedEndOfTurn = player.awaySince.has_value();
    if (++player.idleTurns >= rules["idleTurns"].toInt())
        return end(otherThan(player), "absence");
    tellAll("Battle.action.skip", Value::record({{"id", actor}, {"effect_name", "Your time is up."}}));
    duel.loseTurn();
    goOn(now);
}

void Match::Judge::show(const QDateTime& now)
{
    const Duel::Deed& deed = duel.deed();
    combat::CharacterModel &doer = duel.fighter(deed.by), &other = duel.other(deed.by);
    const int otherId = players[deed.by == players[0].id ? 1 : 0].id;
    Value payload = Value::record({{"id", deed.by},
                                   {"stat", judge::statsOf(doer)},
                                   {"stats",
                                    {Value::record({{"id", deed.by}, {"stat", judge::statsOf(doer)}}),
                                     Value::record({{"id", otherId}, {"stat", judge::statsOf(other)}})}},
                                   {"overlays", judge::overlaysOf(duel.takeTexts())}});
    if (deed.kind == u"weapon" || deed.kind == u"skill")
        payload.set("action", deed.kind)
            .set("targets", deed.reaction.isEmpty() ? Value::list() : Value::list({otherId}))
            .set("dodged", deed.reaction == u"dodge");
    if (deed.kind == u"skill")
        payload.set("skillId", deed.skillId).set("copySkill", !deed.isOnBar);
    if (!deed.skillName.isEmpty())
        payload.set("skillName", deed.skillName);
    if (deed.kind == u"scroll")
        payload.set("scrolls", players[deed.by == players[0].id ? 0 : 1].scrolls);
    tellAll("Battle.action." + deed.kind, payload);
    await(Phase::Showing, seconds(deed.kind == u"skill" ? "skillSeconds" : "actionSeconds"), audience(), now);
}

void Match::Judge::end(const Player& winner, const QString& reason)
{
    result = Result{winner.id, otherThan(winner).id, reason, turns};
}

// ---- What clients ask for.

void Match::Judge::receive(int client, const QString& event, const Value& payload, const QDateTime& now,
                           const TakeItem& takeItem)
{
    if (result || payload["battle_id"].toString() != terms.id || !watcherOf(client))
        return;
    Player* player = playerOf(client);
    if (event == u"Battle.getPlayerInfo") {
        for (const Player& fighter : players)
            if (payload["char_id"].toInt() == fighter.id)
                tell(client, event, judge::recordOf(duel.fighter(fighter.id), fighter.scrolls));
    } else if (event == u"Battle.readyToFight") {
        becameReady(client, payload["char_id"], now);
    } else if (event == u"Battle.ambush" && phase == Phase::Racing) {
        answered(client, now);
    } else if (event == u"Battle.action.finished") {
        finished(client, payload, now);
    } else if (event == u"Battle.resync") {
        catchUp(client, true, now);
    } else if (event == u"Battle.action.run" && player) {
        tellAll(event, Value::record({{"id", client}}));
        end(otherThan(*player), "run");
    } else if (player && phase == Phase::Choosing && actor == client) {
        choose(*player, event, payload, takeItem, now);
    }
    pass(now);
}

void Match::Judge::becameReady(int client, const Value& fighter, const QDateTime& now)
{
    Watcher& watcher = *watcherOf(client);
    for (const Player& player : players)
        if (fighter.toInt() == player.id)
            watcher.fightersReady.insert(player.id);
    if (watcher.fightersReady.size() < players.size() || watcher.keepsUp)
        return;
    watcher.keepsUp = true;
    if (phase == Phase::Loading)
        answered(client, now);
    else
        catchUp(client, false, now);
}

void Match::Judge::finished(int client, const Value& payload, const QDateTime& now)
{
    if (phase != Phase::Showing || payload["action"] != duel.deed().kind ||
        (payload.has("skillId") && payload["skillId"] != duel.deed().skillId))
        return;
    watcherOf(client)->keepsUp = true;
    answered(client, now);
}

void Match::Judge::choose(Player& player, const QString& event, const Value& payload, const TakeItem& takeItem,
                          const QDateTime& now)
{
    QString refusal;
    if (event == u"Battle.action.weapon")
        refusal = duel.strike();
    else if (event == u"Battle.action.skill")
        refusal = duel.useSkill(payload["skill_id"].toString());
    else if (event == u"Battle.action.charge")
        refusal = duel.charge();
    else if (event == u"Battle.action.dodge")
        duel.pass();
    else if (event == u"Battle.action.scroll")
        refusal = useScroll(player, payload["scroll_id"].toString(), takeItem);
    else
        return;

    if (!refusal.isEmpty())
        return tell(player.id, event, Value::record({{"id", player.id}, {"error", refusal}}));
    player.idleTurns = 0;
    goOn(now);
}

// The item is taken last, when nothing else can be wrong.
QString Match::Judge::useScroll(Player& player, const QString& item, const TakeItem& takeItem)
{
    const Value effects = tables.Library.getItemInfo(item)["effect"];
    if (!terms.allowsScrolls)
        return "No items in this match.";
    if (player.scrolls == 0)
        return "You have used all that you may use in a match.";
    if (!item.startsWith(u"item_") || effects.isEmpty())
        return "That is no use here.";
    if (!takeItem || !takeItem(player.id, item))
        return "You have none left.";
    --player.scrolls;
    duel.useItem(effects);
    return {};
}

void Match::Judge::actForVillager(const QDateTime& now)
{
    if (!duel.strike().isEmpty() && !duel.charge().isEmpty())
        duel.pass();
    goOn(now);
}

void Match::Judge::leave(int spectator)
{
    watchers.erase(spectator);
    awaited.erase(spectator);
}

void Match::Judge::connectionLost(int client, const QDateTime& now)
{
    Player* player = playerOf(client);
    if (!player || player->awaySince)
        return;
    player->awaySince = now;
    player->keepsUp = false;
    answered(client, now);
    pass(now);
}

void Match::Judge::connectionRestored(int client)
{
    if (Player* player = playerOf(client))
        player->awaySince.reset();
}

// A client that was away, or has loaded late, takes part from here.
void Match::Judge::catchUp(int client, bool isBack, const QDateTime& now)
{
    if (phase == Phase::Loading)
        return;
    watcherOf(client)->keepsUp = true;
    Value info = infoFor(client);
    if (duel.background() != terms.background)
        info.set("changeBg", duel.background());
    else if (isBack)
        info.set("resetBg", true);
    tell(client, "Battle.updateInfo", info);

    Player* player = playerOf(client);
    if (phase == Phase::Choosing)
        tell(client, "Battle.action.ambush",
             Value::record({{"id", actor}, {"t", std::max<qint64>(1, now.secsTo(due) - 1)}}));
    else if (player && std::exchange(player->missedEndOfTurn, false))
        tell(client, "Battle.action.skip",
             Value::record({{"id", client}, {"effect_name", "Your turn has passed without you."}}));
}

// ---- What they are told.

void Match::Judge::tellAll(const QString& event, const Value& payload)
{
    for (const Player& player : players)
        if (!player.isVillager && !player.awaySince)
            tell(player.id, event, payload);
    for (const auto& [id, watcher] : watchers)
        tell(id, event, payload);
}

void Match::Judge::update()
{
    const Value overlays = judge::overlaysOf(duel.takeTexts());
    const QString background = duel.background();
    const bool isNew = std::exchange(shownBackground, background) != background;
    const auto tellOne = [&](int client) {
        Value info = infoFor(client).set("overlays", overlays);
        if (isNew && background == terms.background)
            info.set("resetBg", true);
        else if (isNew)
            info.set("changeBg", background);
        tell(client, "Battle.updateInfo", info);
    };
    for (const Player& player : players)
        if (!player.isVillager && !player.awaySince)
            tellOne(player.id);
    for (const auto& [id, watcher] : watchers)
        tellOne(id);
}

// Who only watches sees it from the host's side.
Value Match::Judge::infoFor(int client)
{
    const Player& own = players[client == players[1].id ? 1 : 0];
    const Player& other = otherThan(own);
    combat::CharacterModel& fighter = duel.fighter(own.id);
    return Value::record(
        {{"id", own.id},
         {"skillCooldowns", judge::cooldownsOf(fighter)},
         {"stat", judge::statsOf(fighter)},
         {"scrolls", own.scrolls},
         {"stats",
          Value::list({Value::record({{"id", other.id}, {"stat", judge::statsOf(duel.fighter(other.id))}})})}});
}

// ---- The match.

Match::Match(const Terms& terms, const Contender& host, const Contender& enemy, World& world, quint32 seed,
             const QDateTime& now, Tell tell)
    : judge(std::make_unique<Judge>(terms, host, enemy, world, seed, now, std::move(tell)))
{
}

Match::~Match() = default;

void Match::receive(int client, const QString& event, const Value& payload, const QDateTime& now,
                    const TakeItem& takeItem)
{
    judge->receive(client, event, payload, now, takeItem);
}

void Match::join(int spectator)
{
    judge->join(spectator);
}

void Match::leave(int spectator)
{
    judge->leave(spectator);
}

void Match::connectionLost(int client, const QDateTime& now)
{
    judge->connectionLost(client, now);
}

void Match::connectionRestored(int client, const QDateTime&)
{
    judge->connectionRestored(client);
}

void Match::pass(const QDateTime& now)
{
    judge->pass(now);
}

QDateTime Match::nextDue() const
{
    return judge->nextDue();
}

std::optional<Match::Result> Match::result() const
{
    return judge->result;
}

Value fighterRecord(const Match::Contender& contender, World& world)
{
    const Duel alone(world.battleTables(), {}, {contender.id, contender.record}, {0, contender.record}, 0);
    return judge::recordOf(alone.fighter(contender.id), 0);
}

} // namespace server
