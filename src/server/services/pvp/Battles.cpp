/*
 * Runs the battles between two players, from the first message to the settled result, together
 * with those who watch them. Each battle is an entry in one map: begin() adds it, receive() passes
 * clients' events to its match, and look() does what the clock brings. Both then try to close it,
 * which settles a decided result in the store before anybody is told and the entry goes. Two kinds
 * of notes cover lost connections: a deadline in the battle for a client that has come back, and a
 * player's last ending, kept for whoever may not have seen it.
 */
#include "server/services/pvp/Battles.h"

#include "server/CharacterRecord.h"
#include "server/common/Battle.h"
#include "server/services/pvp/Honours.h"
#include "server/services/pvp/Loadout.h"

namespace server::pvp {
namespace {

bool takesPart(const Terms& terms, int id)
{
    return terms.host == id || terms.guest == id;
}

// Asked for by the match while it judges. An item that is gone doesn't end the transaction.
Match::TakeItem takingItems(Call& call)
{
    // Holds a reference to the call, so it is made anew for each event and mustn't be kept beyond
    // it.
    return [&call](int character, const QString& item) {
        bool hasOne = false;
        call.store.apart([&] {
            Player player = call.character(character);
            hasOne = player.amountOf(item) > 0;
            if (hasOne)
                takeItemInMatch(player, item);
        });
        return hasOne;
    };
}

QString newsOf(const QString& opponent, bool hasWon, int trophies)
{
    // One call fills in both places, so an opponent's name that itself contains %2 stays as it is.
    const QString outcome = QString("Your battle against %1 went on without you, and you have %2 it.")
                                .arg(opponent, hasWon ? "won" : "lost");
    if (trophies == 0)
        return outcome;
    // The sign picks the sentence and is then dropped from the number: -1 gives "It cost you 1
    // trophy." and 3 gives "It brought you 3 trophies."
    return outcome + QString(trophies > 0 ? " It brought you %1 %2." : " It cost you %1 %2.")
                         .arg(qAbs(trophies))
                         .arg(qAbs(trophies) == 1 ? "trophy" : "trophies");
}

// Empty if somebody has.
QString whyNobodyHasWon(const Match::Result& result)
{
    if (result.reason == u"outage")
        return "Both had lost the connection, so nobody has won and nobody has lost.";
    // It takes two idle players to call a battle off; with only one, the result stands and is
    // settled.
    if (result.idle.size() == 2)
        return "Neither has lifted a hand, so nobody has won and nobody has lost.";
    return {};
}

} // namespace

Value refereeSays(const QString& text)
{
    return Value::record({{"character", Value::record({{"name", "Referee"}, {"id", 0}})}, {"message", text}});
}

bool Battles::isFighting(int id) const
{
    // Spectators don't count here, unlike in battleOf().
    return std::ranges::any_of(battles, [&](const auto& entry) { return takesPart(entry.second.terms, id); });
}

std::set<int> Battles::fighters() const
{
    std::set<int> ids;
    for (const auto& [id, battle] : battles)
        ids.insert({battle.terms.host, battle.terms.guest});
    return ids;
}

Battles::Entry Battles::battleOf(int id)
{
    // Finds fighters and spectators alike, and gives battles.end() for anybody else. It stops at
    // the first battle that fits, so it counts on nobody being in two at once.
    return std::ranges::find_if(battles, [&](const auto& entry) {
        return takesPart(entry.second.terms, id) || entry.second.spectators.contains(id);
    });
}

void Battles::begin(const Terms& terms, Call& call)
{
    std::map<int, QStringList> skills;
    Value players = Value::list();
    const auto contender = [&](int id) {
        const Player player = call.character(id);
        const Visitor* visitor = visitors.find(id);
        skills[id] = skillsFor(player, visitor ? visitor->skills : QStringList());
        players.push(Value::record({{"id", id}, {"name", player.state["name"]}, {"trophy", trophiesOf(call, player)}}));
        const Value record = characterRecord(call, player);
        // The match reads the skills from this record and the settling gets them from the battle,
        // so both must hold the same list.
        record["character_sets"].set("skills", skills[id].join(u','));
        return Match::Contender{id, record, player.isVillager()};
    };
    // The host is evaluated before the guest, which also puts the host first in the list of
    // players.
    const Match::Contender host = contender(terms.host), guest = contender(terms.guest);
    // Captures this object, which therefore has to stay in place for as long as a match may call
    // it.
    const auto tell = [this](int client, const QString& event, const Value& payload) {
        visitors.tell(client, event, payload);
    };
    // The id must be new, because try_emplace leaves an entry that is already there as it was.
    const auto [entry, isNew] =
        battles.try_emplace(terms.id, terms,
                            std::make_unique<Match>(Match::Terms{terms.id, terms.stage, terms.allowsScrolls}, host,
                                                    guest, call.world, call.dice.generate(), call.uptime, tell),
                            players, skills);
    // Told only when the battle is in the map, so that battleOf() finds it for whatever the
    // clients answer.
    for (const int id : {terms.host, terms.guest})
        visitors.tell(id, "Battle.started", startRecord(entry->second, false));
}

Value Battles::startRecord(const Battle& battle, bool isSpectator) const
{
    return Value::record({{"battleId", battle.terms.id},
                          {"hostId", battle.terms.host},
                          {"enemyId", battle.terms.guest},
                          {"background", battle.terms.stage},
                          {"spectator", isSpectator}});
}

void Battles::tellAll(const Battle& battle, const QString& event, const Value& payload)
{
    for (const int id : {battle.terms.host, battle.terms.guest})
        visitors.tell(id, event, payload);
    for (const int id : battle.spectators)
        visitors.tell(id, event, payload);
}

void Battles::receive(const Visitor& visitor, const QString& event, const Value& payload, Call& call)
{
    const Entry entry = battleOf(visitor.id);
    // An event has to name the battle its sender is in now, so a late one from an earlier battle
    // is dropped. Only a resync gets an answer, since that client still shows a battle it is no
    // longer part of.
    if (entry == battles.end() || payload["battle_id"].toString() != entry->first) {
        if (event == "Battle.resync")
            tellItIsOver(visitor.id, payload["battle_id"]);
        return;
    }
    Battle& battle = entry->second;
    // An event for this battle proves that the client still shows it. Without this, look() would
    // start the battle again for a fighter, or take a spectator from the fence.
    battle.returning.erase(visitor.id);
    battle.match->receive(visitor.id, event, payload, call.uptime, takingItems(call));
    if (event == "Battle.readyToFight") // it listens from now on
        visitors.tell(visitor.id, "Battle.spectator.count", battle.spectators.size());
    // This may erase the entry, so the battle mustn't be touched afterwards.
    endIfDecided(entry, call);
}

void Battles::speak(const Visitor& visitor, const Value& message)
{
    // Words from somebody who neither fights nor watches go nowhere.
    if (const Entry entry = battleOf(visitor.id); entry != battles.end())
        tellAll(entry->second, "Conversation.battle.newMessage", message);
}

// ---- Who watches.

Value Battles::list() const
{
    // Battles closed to spectators are left out, while those with a password are listed and
    // marked. The players are the records made in begin(), so their trophies are those from before
    // the fight.
    Value records = Value::list();
    for (const auto& [id, battle] : battles)
        if (battle.terms.allowsSpectators)
            records.push(Value::record({{"id", id},
                                        {"requirePassword", !battle.terms.password.isEmpty()},
                                        {"mode", battle.terms.shownMode()},
                                        {"spectators", battle.spectators.size()},
                                        {"players", battle.players}}));
    return records;
}

void Battles::watch(const Visitor& visitor, const QString& id, const QString& password, Call& call)
{
    const Entry entry = battles.find(id);
    require(entry != battles.end(), "There is no such battle. It may be over, or yet to begin.");
    Battle& battle = entry->second;
    require(battle.terms.allowsSpectators, "These two want to be alone.");
    require(battle.terms.password.isEmpty() || battle.terms.password == password, "That is not the password.");
    // Whoever watches this battle already takes up no further place: with a limit of 10 and 10 at
    // the fence, one of those ten may still come in again.
    require(battle.spectators.contains(visitor.id) ||
                int(battle.spectators.size()) < call.world.rules("pvp")["spectators"].toInt(),
            "The fence is full. Please try another battle.");
    // Comes after the checks, so a refused visitor keeps the old place. Leaving first also keeps a
    // spectator at one fence at a time.
    stopWatching(visitor.id);
    battle.spectators.insert(visitor.id);
    // Sent before join(), so that anything the match has to say to the newcomer follows the start.
    visitors.tell(visitor.id, "Battle.started", startRecord(battle, true));
    battle.match->join(visitor.id);
    tellCount(battle);
}

void Battles::stopWatching(int id)
{
    for (auto& [name, battle] : battles)
        if (battle.spectators.erase(id)) {
            battle.match->leave(id);
            // A deadline left behind would later make look() call this method again, and so take
            // the visitor from a fence they have gone to since.
            battle.returning.erase(id);
            tellCount(battle);
        }
}

// ---- Who has lost the connection.

// Nobody fights on meanwhile, so those who wait hear why, in the battle's chat.
void Battles::announce(const Battle& battle, int id, const QString& news)
{
    // The comings and goings of spectators aren't announced, nor is anything once the match has a
    // result.
    if (!takesPart(battle.terms, id) || battle.match->result())
        return;
    tellAll(battle, "Conversation.battle.newMessage", refereeSays(battle.nameOf(id) + news));
}

void Battles::connectionLost(int id, Call& call)
{
    if (const Entry entry = battleOf(id); entry != battles.end()) {
        // A client that is lost again can't answer, so its old deadline goes. Coming back sets a
        // new one.
        entry->second.returning.erase(id);
        entry->second.match->connectionLost(id, call.uptime);
        const QString time = call.world.rules("pvp")["match"]["awaySeconds"].toString();
        announce(entry->second, id, " has lost the connection, and has " + time + " seconds to come back.");
    }
}

// A client that still shows the battle says so at once. Another one is a new game: it is led back to its fight, and
// has stopped watching.
void Battles::connectionRestored(int id, Call& call)
{
    const int patience = call.world.rules("pvp")["resyncMilliseconds"].toInt();
    if (const Entry entry = battleOf(id); entry != battles.end()) {
        entry->second.match->connectionRestored(id, call.uptime);
        announce(entry->second, id, " is back.");
        // With a patience of 2,000, a client back at 60,000 has until 62,000. If receive() hears
        // from it before then, the deadline is erased; otherwise look() acts on it.
        entry->second.returning[id] = call.uptime + patience;
    } else if (const auto end = lastEnds.find(id); end != lastEnds.end() && !end->second.isTold) {
        // The battle ended while the player was away. A client that still shows it asks with a
        // resync and gets the full record; the popup is for one that doesn't ask in time.
        end->second.newsDue = call.uptime + patience;
    }
}

// One that hasn't ended here was under way when the server stopped.
void Battles::tellItIsOver(int id, const Value& battle)
{
    const auto end = lastEnds.find(id);
    // Only a player's latest ending is kept, and none for spectators, so other battles get a
    // general sentence. It depends on whether the battle is still running, has ended here, or is
    // unknown.
    if (end == lastEnds.end() || end->second.record["battle_id"] != battle) {
        const QString name = battle.toString();
        const QString news = battles.contains(name) ? "You were away for too long, so your place at the fence is gone."
                             : ended.contains(name) ? "That battle went on without you, and is over."
                                                    : "The server has started anew, and the battle ended with it. "
                                                      "Nobody has won.";
        return visitors.tell(id, "Battle.gone", Value::record({{"message", news}}));
    }
    visitors.tell(id, end->second.event, end->second.record);
    // Keeps tellNews() from telling the same ending again in a popup.
    end->second.isTold = true;
}

void Battles::tellNews(Call& call)
{
    for (auto& [id, end] : lastEnds) {
        if (call.uptime < end.newsDue)
            continue;
        // Cleared even if the player has gone again. The ending then stays untold, and the next
        // return sets a new time.
        end.newsDue = never;
        if (!end.isTold && visitors.isHere(id)) {
            visitors.tell(id, "Notification.popUp", end.news);
            end.isTold = true;
        }
    }
}

// ---- What the clock brings.

void Battles::look(Call& call)
{
    tellNews(call);
    for (auto entry = battles.begin(); entry != battles.end();) {
        // The step forward comes first because endIfDecided() may erase the current entry, which
        // would leave the loop without a valid iterator.
        const Entry current = entry++;
        Battle& battle = current->second;
        // Collected before acting, since both erase() and stopWatching() change the map that is
        // being read here.
        std::vector<int> forgetful;
        for (const auto& [id, until] : battle.returning)
            if (call.uptime >= until)
                forgetful.push_back(id);
        for (const int id : forgetful) {
            battle.returning.erase(id);
            if (takesPart(battle.terms, id))
                visitors.tell(id, "Battle.started", startRecord(battle, false));
            else
                stopWatching(id);
        }
        // Time alone can decide a match. The check after it also makes the next attempt at a
        // result that couldn't be settled before.
        battle.match->pass(call.uptime);
        endIfDecided(current, call);
    }
}

qint64 Battles::nextDue() const
{
    // Must cover each deadline that look() acts on: the battles' own, those of returning clients
    // and those of untold news. If none is set, the answer is never.
    qint64 next = never;
    for (const auto& [name, battle] : battles) {
        next = std::min(next, battle.nextDue());
        for (const auto& [id, until] : battle.returning)
            next = std::min(next, until);
    }
    for (const auto& [id, end] : lastEnds)
        next = std::min(next, end.newsDue);
    return next;
}

void Battles::endIfDecided(Entry entry, Call& call)
{
    Battle& battle = entry->second;
    // The order matters: end() runs only with a result at hand and once the wait after a failed
    // attempt is over. If it fails, the battle stays in the map.
    if (battle.match->result() && call.uptime >= battle.endDue && end(battle, call)) {
        // The id is noted first, because erasing the entry destroys it.
        ended.insert(entry->first);
        battles.erase(entry);
    }
}

// Nobody hears of a result before it is on disk, and until then the battle isn't over.
bool Battles::end(Battle& battle, Call& call)
{
    constexpr int betweenAttempts = 5'000;
    const Terms& terms = battle.terms;
    const Match::Result result = *battle.match->result();
    // A battle without a winner is never settled, so it changes no trophies and counts as over at
    // once.
    if (const QString reason = whyNobodyHasWon(result); !reason.isEmpty())
        return callOff(battle, reason), true;
    std::map<int, Value> ends;
    try {
        call.store.apart([&] {
            ends = settle(call, {terms.id, terms.mode, terms.host, terms.guest, battle.skills, result});
        });
    } catch (const Refusal& refusal) {
        // The old value is 0 only at the first failure, so the players read the refusal once.
        // Failing at 100,000 sets the next attempt to 105,000, and events that arrive in between
        // don't try again.
        if (std::exchange(battle.endDue, call.uptime + betweenAttempts) == 0)
            tellAll(battle, "Notification.flash", refusal.sentence);
        return false;
    }
    tellResult(battle, result, ends);
    return true;
}

void Battles::callOff(const Battle& battle, const QString& reason)
{
    const Value notice = Value::record({{"battle_id", battle.terms.id}, {"message", reason}});
    // Players go through tellEnd(), which remembers the ending for those who are away. Spectators
    // get the notice and nothing is kept for them.
    for (const int player : {battle.terms.host, battle.terms.guest})
        tellEnd(battle, player, "Battle.gone", notice,
                QString("Your battle against %1 is over. %2").arg(battle.opponentOf(player), reason));
    for (const int spectator : battle.spectators)
        visitors.tell(spectator, "Battle.gone", notice);
}

// The result popup grants what it is told, so who has only watched is told of no reward.
void Battles::tellResult(const Battle& battle, const Match::Result& result, std::map<int, Value>& ends)
{
    const Value plainEnd = Value::record({{"id", result.winner}, {"battle_id", battle.terms.id}, {"trophy", 0}});
    for (const int player : {battle.terms.host, battle.terms.guest}) {
        // Keeps the record that settling made for this player, and falls back on the plain one if
        // there is none.
        const Value end = ends.try_emplace(player, plainEnd).first->second;
        tellEnd(battle, player, "Battle.ended", end,
                newsOf(battle.opponentOf(player), result.winner == player, end["trophy"].toInt()));
    }
    for (const int spectator : battle.spectators)
        visitors.tell(spectator, "Battle.ended", plainEnd);
}

void Battles::tellEnd(const Battle& battle, int player, const QString& event, const Value& record, const QString& news)
{
    visitors.tell(player, event, record);
    const auto back = battle.returning.find(player); // whose game may not show the battle
    const bool isBack = back != battle.returning.end();
    // Counts as told only if the player is here and not still within a return deadline. That
    // deadline moves into the ending, because the battle that held it is about to be erased. For a
    // player who is away it is never, until connectionRestored() sets a time.
    if (visitors.find(player))
        lastEnds[player] = {event, record, news, visitors.isHere(player) && !isBack, isBack ? back->second : never};
}

} // namespace server::pvp
