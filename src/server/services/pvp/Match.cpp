#include "server/services/pvp/Match.h"

#include "Combat/rules/Tables.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "server/services/pvp/judge/ActionBar.h"
#include "server/services/pvp/judge/Audience.h"
#include "server/services/pvp/judge/Race.h"
#include "server/services/pvp/judge/Sight.h"
#include "server/services/pvp/judge/Tactics.h"

namespace server {

// A turn is a race, a choice, and one or more deeds that all are to see. Each of these waits is over at `due`, or as
// soon as nobody is left to wait for.
class Match::Judge {
    using Audience = judge::Audience;
    using Phase = judge::Phase;
    using Duel = judge::Duel;

public:
    Judge(const Terms& terms, const Contender& host, const Contender& enemy, World& world, quint32 seed, qint64 now,
          Tell tell);

    void receive(int client, const QString& event, const Value& payload, qint64 now, const TakeItem& takeItem);
    void connectionLost(int client, qint64 now);
    void connectionRestored(int client, qint64 now);
    void pass(qint64 now);
    qint64 nextDue() const;

    Audience audience;
    std::optional<Result> result;

private:
    struct Player {
        int id;
        int scrolls;
        std::optional<judge::Tactics> tactics = {}; // of a villager
        combat::Skills skillsGivenAway = {};        // to an opponent of the class that finds them out
        int idleTurns = 0;                          // in a row
        bool hasActed = false, hasIdled = false;
    };

    Player& playerOf(int id) { return players[id == players[0].id ? 0 : 1]; }
    Player& otherThan(int id) { return players[id == players[0].id ? 1 : 0]; }
    double seconds(const char* rule) const { return rules[rule].toNumber(); }
    qint64 end(qint64 since, const char* rule) const { return since + qint64(seconds(rule) * 1000); }

    void carryOn(qint64 now);
    void goOn(qint64 now);
    void race(qint64 now);
    void beginTurn(qint64 now);
    void offerTurn(qint64 now);
    void timeIsUp(qint64 now);
    void show(qint64 now);
    void await(Phase next, const char* patience, qint64 now);
    void finish(int loser, const QString& reason, bool wasSleptThrough = false);

    void becameReady(int client, int fighter, qint64 now);
    bool isForDeed(const Value& report) const;
    void answered(int client, Phase question, qint64 now);
    void release(int client, qint64 now);
    void choose(const QString& event, const Value& payload, const TakeItem& takeItem, qint64 now);
    QString useScroll(const QString& item, const TakeItem& takeItem);
    void catchUp(int client, bool isBack, qint64 now);
    void update();
    Value viewOf(int client);
    Value turn(qint64 now) const;

    const Terms terms;
    const Value rules;
    const combat::Tables& tables;
    combat::SeededDice dice;
    Duel duel;
    judge::Race bar;
    std::array<Player, 2> players; // host, enemy

    Phase phase = Phase::Loading;
    qint64 due = 0;
    std::map<Phase, qint64> answersDue; // to what all were last asked in each phase
    qint64 parted = 0;                  // when a player last left or came back
    int actor = 0;                      // whose turn it is
    qint64 turnEnds = 0;
    int turns = 0;
    QString shownBackground;
};

Match::Judge::Judge(const Terms& terms, const Contender& host, const Contender& enemy, World& world, quint32 seed,
                    qint64 now, Tell tell)
    : audience(std::move(tell)), terms(terms), rules(world.rules("pvp")["match"]), tables(world.battleTables()),
      dice(seed), duel(tables, terms.background, {host.id, host.record}, {enemy.id, enemy.record}, dice),
      bar(dice.chance(50) ? std::vector{host.id, enemy.id} : std::vector{enemy.id, host.id}),
      shownBackground(terms.background)
{
    const int scrolls = terms.allowsScrolls ? rules["scrolls"].toInt() : 0;
    players = {{{host.id, scrolls}, {enemy.id, scrolls}}};
    for (const Contender& contender : {host, enemy}) {
        playerOf(contender.id).skillsGivenAway = judge::drawSkillsOf(duel.fighter(contender.id), dice);
        playerOf(contender.id).hasActed = contender.isVillager; // who never sleeps
        if (contender.isVillager)
            playerOf(contender.id).tactics.emplace();
        else
            audience.seats[contender.id].isPlayer = true;
    }
    due = audience.awaitPlayers() ? end(now, "loadingSeconds") : now;
}

// ---- Time.

void Match::Judge::pass(qint64 now)
{
    if (const std::vector<int> away = audience.playersAway();
        !result && !away.empty() && now >= end(parted, "awaySeconds"))
        finish(away[0], "absence");
    while (!result && now >= due) {
        audience.giveUp(phase);
        carryOn(now);
    }
}

qint64 Match::Judge::nextDue() const
{
    if (result)
        return never;
    return audience.playersAway().empty() ? due : std::min(due, end(parted, "awaySeconds"));
}

void Match::Judge::carryOn(qint64 now)
{
    switch (phase) {
    case Phase::Loading:
    case Phase::Showing: return goOn(now);
    case Phase::Racing: return beginTurn(now);
    case Phase::Choosing: return timeIsUp(now);
    }
}

// ---- The course of a turn.

void Match::Judge::goOn(qint64 now)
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
        finish(otherThan(duel.winner()).id, "defeat");
}

void Match::Judge::race(qint64 now)
{
    for (const Player& player : players)
        bar.setAgility(player.id, combat::cut(duel.fighter(player.id).getAgility()));
    audience.tellAll("Battle.startAttackBar", Value::record({{"x", bar.bar()}}));
    actor = bar.run();
    await(Phase::Racing, "raceSeconds", now);
}

void Match::Judge::beginTurn(qint64 now)
{
    ++turns;
    if (const std::optional<QString> hold = duel.beginTurn(actor); hold && !duel.hasEnded()) {
        update();
        audience.tellAll("Battle.action.skip", Value::record({{"id", actor}, {"effect_name", *hold}}));
    }
    goOn(now);
}

void Match::Judge::offerTurn(qint64 now)
{
    phase = Phase::Choosing;
    turnEnds = end(now, "turnSeconds");
    audience.tellAll("Battle.action.ambush", turn(now));
    due = end(turnEnds, "lateSeconds");
    if (playerOf(actor).tactics) {
        const Value range = rules["thinkingSeconds"];
        due = now + qint64(1000 * std::lerp(range[0].toNumber(), range[1].toNumber(), dice.random()));
    }
}

void Match::Judge::timeIsUp(qint64 now)
{
    Player& player = playerOf(actor);
    if (player.tactics) {
        player.tactics->takeTurn(duel);
        return goOn(now);
    }
    player.hasIdled = true;
    const bool isAway = audience.seats[actor].isAway; // then it has its own time to come back
    if (++player.idleTurns >= rules["idleTurns"].toInt() && !isAway)
        return finish(actor, "absence", !player.hasActed);
    audience.tellAll("Battle.action.skip", Value::record({{"id", actor}, {"effect_name", "Your time is up."}}));
    duel.loseTurn();
    goOn(now);
}

void Match::Judge::show(qint64 now)
{
    const Duel::Deed& deed = duel.deed();
    Value payload = judge::deedOf(duel, otherThan(deed.by).id);
    if (deed.kind == u"scroll")
        payload.set("scrolls", playerOf(deed.by).scrolls);
    audience.tellAll("Battle.action." + deed.kind, payload);
    await(Phase::Showing, deed.kind == u"skill" ? "skillSeconds" : "actionSeconds", now);
}

void Match::Judge::await(Phase next, const char* patience, qint64 now)
{
    phase = next;
    answersDue[phase] = end(now, patience);
    due = audience.await() ? answersDue[phase] : now;
}

// Whose turn never came in a match that the other has slept through hasn't fought either.
void Match::Judge::finish(int loser, const QString& reason, bool wasSleptThrough)
{
    const bool isOutage = reason == u"absence" && audience.playersAway().size() == players.size();
    result = Result{otherThan(loser).id, loser, isOutage ? "outage" : reason, turns, {}};
    for (const Player& player : players)
        if (!player.hasActed && (player.hasIdled || wasSleptThrough))
            result->idle.insert(player.id);
}

// ---- What clients say.

void Match::Judge::receive(int client, const QString& event, const Value& payload, qint64 now, const TakeItem& takeItem)
{
    const Audience::Seat* seat = audience.find(client);
    // Whoever comes back while the result is still being saved finds the fighters standing.
    const bool isOver = result && event != u"Battle.getPlayerInfo";
    if (isOver || !seat || payload["battle_id"].toString() != terms.id)
        return;
    const bool isOwnTurn = phase == Phase::Choosing && actor == client;
    if (event == u"Battle.getPlayerInfo") {
        for (const Player& player : players)
            if (payload["char_id"].toInt() == player.id)
                audience.tell(client, event, judge::recordOf(duel.fighter(player.id), player.scrolls));
    } else if (event == u"Battle.readyToFight") {
        becameReady(client, payload["char_id"].toInt(), now);
    } else if (event == u"Battle.ambush") {
        answered(client, Phase::Racing, now);
        if (isOwnTurn) // which has begun without it
            audience.tell(client, "Battle.action.ambush", turn(now));
    } else if (event == u"Battle.action.finished") {
        if (phase != Phase::Showing || isForDeed(payload))
            answered(client, Phase::Showing, now);
    } else if (event == u"Battle.resync") {
        catchUp(client, true, now);
    } else if (event == u"Battle.action.run" && seat->isPlayer) {
        audience.tellAll(event, Value::record({{"id", client}}));
        finish(client, "run");
    } else if (isOwnTurn && event == u"Battle.action.timeout") {
        due = std::max(now, turnEnds); // nothing more is on its way
    } else if (isOwnTurn) {
        choose(event, payload, takeItem, now);
    }
    pass(now);
}

void Match::Judge::becameReady(int client, int fighter, qint64 now)
{
    Audience::Seat& seat = audience.seats[client];
    if (fighter == players[0].id || fighter == players[1].id)
        seat.fightersReady.insert(fighter);
    if (seat.fightersReady.size() < players.size() || !seat.owes)
        return;
    if (phase != Phase::Loading)
        return catchUp(client, false, now);
    seat.owes.reset(); // however late: it says so only once
    release(client, now);
}

// A target that dodges reports the end of that, too.
bool Match::Judge::isForDeed(const Value& report) const
{
    const Duel::Deed& deed = duel.deed();
    return report["action"] == deed.kind && (!report.has("skillId") || report["skillId"] == deed.skillId);
}

// Also one that nobody waits for: it may have fallen behind, and keeps up again.
void Match::Judge::answered(int client, Phase question, qint64 now)
{
    std::optional<Phase>& owes = audience.seats[client].owes;
    if (owes == question && now <= answersDue[question])
        owes.reset();
    if (phase == question)
        release(client, now);
}

void Match::Judge::release(int client, qint64 now)
{
    if (audience.release(client))
        due = now;
}

void Match::Judge::choose(const QString& event, const Value& payload, const TakeItem& takeItem, qint64 now)
{
    QString refusal;
    if (event == u"Battle.action.weapon")
        refusal = duel.strike();
    else if (event == u"Battle.action.skill")
        refusal = duel.useSkill(payload["skill_id"].toString());
    else if (event == u"Battle.action.charge")
        refusal = duel.charge();
    else if (event == u"Battle.action.scroll")
        refusal = useScroll(payload["scroll_id"].toString(), takeItem);
    else if (event == u"Battle.action.dodge")
        duel.pass();
    else
        return;

    playerOf(actor).idleTurns = 0;
    if (!refusal.isEmpty())
        return audience.tell(actor, event, Value::record({{"id", actor}, {"error", refusal}}));
    playerOf(actor).hasActed = true;
    goOn(now);
}

// The item is taken last, when nothing else can be wrong.
QString Match::Judge::useScroll(const QString& item, const TakeItem& takeItem)
{
    const Value effects = tables.Library.getItemInfo(item)["effect"];
    int& scrolls = playerOf(actor).scrolls;
    if (!terms.allowsScrolls)
        return "No items in this match.";
    if (duel.chooser()->actions_manager.isGreyedOut())
        return "You can't reach your bag.";
    if (scrolls == 0)
        return "You have used all that you may use in a match.";
    if (!item.startsWith(u"item_") || effects.isEmpty())
        return "That is no use here.";
    if (!takeItem || !takeItem(actor, item))
        return "You have none left.";
    --scrolls;
    duel.useItem(effects);
    return {};
}

void Match::Judge::connectionLost(int client, qint64 now)
{
    Audience::Seat* seat = audience.find(client);
    if (!seat || seat->isAway)
        return;
    release(client, now);
    seat->isAway = true;
    seat->owes = Phase::Loading;
    if (seat->isPlayer)
        parted = now;
    pass(now);
}

// Only then does anybody begin to wait for the other, if both were away. What went by meanwhile was no idleness.
void Match::Judge::connectionRestored(int client, qint64 now)
{
    Audience::Seat* seat = audience.find(client);
    if (!seat || !std::exchange(seat->isAway, false) || !seat->isPlayer)
        return;
    parted = now;
    playerOf(client).idleTurns = 0;
}

// A client that was away, or has loaded late, takes part from here.
void Match::Judge::catchUp(int client, bool isBack, qint64 now)
{
    Audience::Seat& seat = audience.seats[client];
    if (phase == Phase::Loading || seat.fightersReady.size() < players.size())
        return;
    seat.owes.reset();
    Value view = viewOf(client);
    if (duel.background() != terms.background)
        view.set("changeBg", duel.background());
    else if (isBack)
        view.set("resetBg", true);
    audience.tell(client, "Battle.updateInfo", view);

    if (phase == Phase::Choosing)
        audience.tell(client, "Battle.action.ambush", turn(now));
}

// ---- What they see.

void Match::Judge::update()
{
    const Value overlays = judge::overlaysOf(duel.takeTexts());
    const QString background = duel.background();
    const bool hasChanged = std::exchange(shownBackground, background) != background;
    audience.tellEach("Battle.updateInfo", [&](int client) {
        Value view = viewOf(client).set("overlays", overlays);
        if (hasChanged && background == terms.background)
            view.set("resetBg", true);
        else if (hasChanged)
            view.set("changeBg", background);
        return view;
    });
}

// Who only watches sees it from the host's side.
Value Match::Judge::viewOf(int client)
{
    const Player& own = client == players[1].id ? players[1] : players[0];
    const Player& other = otherThan(own.id);
    combat::CharacterModel& fighter = duel.fighter(own.id);
    Value opponent = Value::record({{"id", other.id}, {"stat", judge::statsOf(duel.fighter(other.id))}});
    if (fighter.actions_manager.class_skill_id == combat::INTELLIGENCE_CLASS) {
        Value skills = Value::record();
        for (const auto& skill : other.skillsGivenAway)
            skills.set(skill->id, std::max(0, skill->cooldown));
        opponent.set("es", skills);
    }
    return Value::record({{"id", own.id},
                          {"skillCooldowns", judge::cooldownsOf(fighter)},
                          {"stat", judge::statsOf(fighter)},
                          {"scrolls", own.scrolls},
                          {"stats", Value::list({opponent})}});
}

// With the seconds that are left of it.
Value Match::Judge::turn(qint64 now) const
{
    return Value::record({{"id", actor}, {"t", std::max<qint64>(1, (turnEnds - now) / 1000)}});
}

// ---- The match.

Match::Match(const Terms& terms, const Contender& host, const Contender& enemy, World& world, quint32 seed, qint64 now,
             Tell tell)
    : judge(std::make_unique<Judge>(terms, host, enemy, world, seed, now, std::move(tell)))
{
}

Match::~Match() = default;

void Match::receive(int client, const QString& event, const Value& payload, qint64 now, const TakeItem& takeItem)
{
    judge->receive(client, event, payload, now, takeItem);
}

void Match::join(int spectator)
{
    judge->audience.seats.try_emplace(spectator);
}

void Match::leave(int spectator)
{
    judge->audience.leave(spectator);
}

void Match::connectionLost(int client, qint64 now)
{
    judge->connectionLost(client, now);
}

void Match::connectionRestored(int client, qint64 now)
{
    judge->connectionRestored(client, now);
}

void Match::pass(qint64 now)
{
    judge->pass(now);
}

qint64 Match::nextDue() const
{
    return judge->nextDue();
}

std::optional<Match::Result> Match::result() const
{
    return judge->result;
}

Value fighterRecord(const Match::Contender& contender, World& world)
{
    combat::SeededDice dice(0);
    const judge::Duel alone(world.battleTables(), {}, {contender.id, contender.record}, {0, contender.record}, dice);
    return judge::recordOf(alone.fighter(contender.id), 0);
}

} // namespace server
