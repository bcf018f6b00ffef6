/*
 * Plays a match against simulated clients on a clock that moves only when a test lets it. All
 * letters, to the match and from it, wait in one queue: start() puts in the clients' first
 * questions, and deliverNext() hands one letter at a time to the match or to Client::hear(), whose
 * answers go back in through say(). wait() and playUntil() move the clock to the match's next due
 * time only when the queue is empty, so delivery itself takes no time. Whenever it is empty, the
 * clients that are in step must agree about both fighters.
 */
#include "server/pvp/MatchTest.h"

namespace matchTest {

// ---- A client.

std::vector<Message> Client::begin() const
{
    // Asks for the host alone; hear() asks for the enemy when the host's answer is in, and then
    // says ready for both.
    return {{"Battle.getPlayerInfo", Value::record({{"char_id", QString::number(hostId)}})}};
}

std::vector<Message> Client::readyForBoth()
{
    return {{"Battle.readyToFight", Value::record({{"char_id", hostId}})},
            {"Battle.readyToFight", Value::record({{"char_id", enemyId}})}};
}

std::vector<Message> Client::comeBack()
{
    // A race may have gone by unheard, so the client's own heads can't be relied on, and hear()
    // stops comparing them with the ambush for good.
    missedRaces = true;
    std::vector<Message> said = stats.size() < 2 ? begin() : readyForBoth();
    said.insert(said.begin(), {"Battle.resync"});
    return said;
}

int Client::count(const QString& event) const
{
    return int(std::ranges::count(heard, event, &Message::event));
}

Value Client::last(const QString& event) const
{
    for (auto message = heard.rbegin(); message != heard.rend(); ++message)
        if (message->event == event)
            return message->payload;
    return {};
}

void Client::apply(int fighter, const Value& changes)
{
    Value held = stats[fighter];
    for (const auto& [name, value] : changes.fields())
        if (held.has(name))
            held.set(name, value);
}

// As the bar does it, step by step. Answers who gets to the end.
int Client::race(const Value& list)
{
    std::array<int, 2> agilities{};
    for (int index = 0; index < 2; ++index) {
        apply(list[index]["i"].toInt(), Value::record({{"agility", list[index]["a"]}}));
        agilities[index] = stats[list[index]["i"].toInt()]["agility"].toInt();
        // Players carry their heads on from race to race. A spectator may have joined late, so it
        // takes the places from the list: p in its first race, s in later ones.
        if (!isPlayer)
            heads[index].position = list[index][runs == 0 ? "p" : "s"].toInt();
    }
    ++runs;
    // Scales the steps: agilities 100 and 60 give the divisor 5 and steps of 20 and 12, so from 0
    // the first is at 600 after 30 rounds, with the other at 360. Up to a divisor of 2 the agility
    // itself is the step, which also avoids dividing by 0.
    const int divisor = std::max(agilities[0], agilities[1]) / 20;
    // Without any agility no head would move and the loop would never end; 0 tells hear() that
    // nobody got there.
    if (std::max(agilities[0], agilities[1]) <= 0)
        return 0;
    while (true) {
        std::array<int, 2> reached;
        for (int index = 0; index < 2; ++index) {
            Head& head = heads[index];
            // Whoever won the last race starts over from its surplus: 610 was kept as 600 and 10,
            // so it sets off from 10. The exchange empties carryOver, or the surplus would be
            // added again below. Only the first round does this, as lastAmbush is then cleared.
            const int from = lastAmbush == index ? std::exchange(head.carryOver, 0) : head.position;
            reached[index] = from + (divisor <= 2 ? agilities[index] : agilities[index] / divisor) +
                             std::exchange(head.carryOver, 0);
        }
        lastAmbush = -1;
        // At a tie the first in the list wins.
        const int leader = reached[1] > reached[0] ? 1 : 0;
        for (int index = 0; index < 2; ++index) {
            heads[index].position = std::min(reached[index], 600);
            heads[index].carryOver = std::max(0, reached[index] - 600);
        }
        if (reached[leader] >= 600) {
            lastAmbush = leader;
            return list[leader]["i"].toInt();
        }
    }
}

std::vector<Message> Client::useActionBar()
{
    const Message choice = choose();
    return choice.event.isEmpty() ? std::vector<Message>() : std::vector{choice};
}

std::vector<Message> Client::hear(const Message& message)
{
    heard.push_back(message);
    const auto& [event, payload] = message;
    const int by = payload["id"].toInt();
    // The answers are worked out before this decides, so a quiet client still runs its race and
    // uses up its choice; only its letters are missing.
    const auto unlessQuiet = [&](std::vector<Message> answers) {
        return keepsQuietAbout(event) ? std::vector<Message>() : answers;
    };

    if (event == u"Battle.getPlayerInfo") {
        stats[by] = payload["stat"].copy();
        if (by == id)
            scrolls = payload["scrolls"].toInt();
        if (by == hostId)
            return {{event, Value::record({{"char_id", QString::number(enemyId)}})}};
        return unlessQuiet(readyForBoth());
    }
    if (stats.size() < 2)
        return {}; // it still loads, and hears nothing of the battle yet

    if (event == u"Battle.startAttackBar") {
        reachedTheEnd = race(payload["x"]);
        return unlessQuiet({{"Battle.ambush", Value::record({{"char_id", reachedTheEnd}})}});
    }
    if (event == u"Battle.action.ambush") {
        if (runs > 0 && reachedTheEnd != 0 && !missedRaces) {
            EXPECT_EQ(by, reachedTheEnd) << "the bar showed client " << id << " somebody else in front";
        }
        hasActionBar = by == id;
        turns += hasActionBar;
        return hasActionBar ? unlessQuiet(useActionBar()) : std::vector<Message>();
    }
    if (event == u"Battle.action.skip" && by == id && !payload["effect_name"].toString().isEmpty())
        hasActionBar = false;
    if (payload.has("error")) {
        EXPECT_EQ(by, id) << "a refusal of somebody else's action";
        // The refused client gets its bar back and chooses anew. If it is refused every time, this
        // goes on without the clock moving, so choose must arrive at something the match accepts.
        hasActionBar = true;
        return unlessQuiet(useActionBar());
    }

    static const QHash<QString, QStringList> fieldsRead = {
        {"Battle.updateInfo", {"stat", "stats", "scrolls", "skillCooldowns"}},
        {"Battle.action.weapon", {"stat", "stats"}},
        {"Battle.action.skill", {"stat", "stats"}},
        {"Battle.action.charge", {"stat"}},
        {"Battle.action.scroll", {"stats", "scrolls"}},
        {"Battle.action.dodge", {}},
    };
    if (!fieldsRead.contains(event))
        return {};
    const auto read = [&](const char* field) { return fieldsRead[event].contains(field) ? payload[field] : Value(); };
    apply(by, read("stat"));
    for (const Value& entry : read("stats"))
        apply(entry["id"].toInt(), entry["stat"]);
    if (by == id && !read("scrolls").isMissing())
        scrolls = read("scrolls").toInt();
    if (by == id && !read("skillCooldowns").isMissing())
        cooldowns = read("skillCooldowns");
    if (event == u"Battle.updateInfo")
        return {};

    const QString kind = event.section('.', 2);
    std::vector<Message> answers;
    if (payload["dodged"].toBool()) // the end of the target's own animation is told, too
        answers.push_back({"Battle.action.finished", Value::record({{"action", "dodge"}})});
    // Has to come last, since the skillId below is put into the last answer.
    answers.push_back({"Battle.action.finished", Value::record({{"action", kind}})});
    if (kind == u"skill")
        answers.back().payload.set("skillId", payload["skillId"]);
    return unlessQuiet(answers);
}

// ---- The match.

Match::Contender MatchTest::contender(int id, const QStringList& skills)
{
    const Value points = Value::record(
        {{"atrrib_wind", 8}, {"atrrib_fire", 8}, {"atrrib_lightning", 8}, {"atrrib_earth", 8}, {"atrrib_water", 8}});
    return {id, Value::record({
                    {"char_id", id},
                    {"character_data", Value::record({{"character_name", QString("Player %1").arg(id)},
                                                      {"character_level", 40},
                                                      {"character_rank", 5}})},
                    {"character_sets", Value::record({{"weapon", "wpn_01"},
                                                      {"back_item", "back_00"},
                                                      {"accessory", "accessory_00"},
                                                      {"skills", skills.join(',')},
                                                      {"senjutsu_skills", ""}})},
                    {"character_points", points},
                    {"character_inventory", Value::record({{"char_talent_skills", ""}, {"char_senjutsu_skills", ""}})},
                })};
}

void MatchTest::start(const Match::Contender& host, const Match::Contender& enemy, Match::Terms terms)
{
    // The clock and the clients stay as they are: try_emplace keeps a client that is already
    // there, with its turns and fighters, so a test that starts several matches clears clients
    // first.
    onTheWay.clear(); // of a former match
    terms.id = "room-7";
    terms.background = "mission_1011";
    match = std::make_unique<Match>(terms, host, enemy, world, 7, now,
                                    [this](int client, const QString& event, const Value& payload) {
                                        // What is sent to a cut client is lost, not kept for its
                                        // return. A villager has no client, so at() throws if the
                                        // match writes to one.
                                        if (!clients.at(client).isCutOff)
                                            onTheWay.push_back({client, {event, payload.copy()}, false});
                                    });
    for (const Match::Contender& contender : {host, enemy})
        if (!contender.isVillager)
            for (const Message& message : clients.try_emplace(contender.id, contender.id, true).first->second.begin())
                say(contender.id, message);
}

Client& MatchTest::join(int spectator)
{
    Client& client = clients.try_emplace(spectator, spectator, false).first->second;
    match->join(spectator);
    for (const Message& message : client.begin())
        say(spectator, message);
    return client;
}

void MatchTest::say(int client, const Message& message)
{
    Value payload = message.payload.copy();
    if (!payload.has("battle_id"))
        payload.set("battle_id", "room-7");
    // The bar closes as soon as the client acts; a refusal opens it again in hear().
    if (message.event.startsWith(u"Battle.action.") && message.event != u"Battle.action.finished")
        clients.at(client).hasActionBar = false;
    onTheWay.push_back({client, {message.event, payload}, true});
}

bool MatchTest::deliverNext()
{
    if (onTheWay.empty()) {
        expectAgreement();
        return false;
    }
    const Letter letter = std::move(onTheWay.front());
    onTheWay.pop_front();
    Client& client = clients.at(letter.client);
    if (client.isLineSilent)
        return heldUp.push_back(letter), true;
    // Comes before the check for a cut line, so that this very letter is lost. The reset lets the
    // same event pass after the return.
    if (letter.client == hostId && fatal == std::pair(letter.message.event, letter.isToServer)) {
        fatal.reset();
        cut(hostId);
    }
    if (client.isCutOff)
        return true;
    if (letter.isToServer)
        match->receive(letter.client, letter.message.event, letter.message.payload, now, takeItem);
    else
        for (const Message& answer : client.hear(letter.message))
            say(letter.client, answer);
    return true;
}

void MatchTest::settle()
{
    while (deliverNext()) {
    }
}

void MatchTest::expectAgreement() const
{
    const Client* first = nullptr;
    for (const auto& [id, client] : clients) {
        if (client.isCutOff || client.isLineSilent || client.stats.size() < 2)
            continue;
        // first moves along, so each client is compared with the one before it; equal neighbours
        // make all equal.
        for (const int fighter : first ? std::vector{hostId, enemyId} : std::vector<int>())
            for (const char* pool : {"hp", "cp", "sp", "maxHp"})
                EXPECT_EQ(client.stats[fighter][pool], first->stats[fighter][pool])
                    << "clients " << first->id << " and " << id << " see another " << pool << " of " << fighter;
        first = &client;
    }
}

void MatchTest::wait(double seconds)
{
    const qint64 until = now + qint64(seconds * 1000);
    settle();
    for (qint64 due = match->nextDue(); due <= until; due = match->nextDue()) {
        // A due time may already lie in the past, and the clock must not go back.
        now = std::max(now, due);
        match->pass(now);
        settle();
    }
    now = until;
}

bool MatchTest::playUntil(const std::function<bool()>& isReached, int mostSeconds)
{
    const qint64 patience = now + mostSeconds * 1000;
    while (!isReached()) {
        if (deliverNext())
            continue;
        // Asked only once the queue is empty, so that a condition met by the last letters of an
        // ended match still counts.
        if (match->result() || now > patience)
            return false;
        now = std::max(now, match->nextDue());
        match->pass(now);
    }
    return true;
}

void MatchTest::cut(int client)
{
    // Set first, so that whatever the match sends this client on hearing of the loss is dropped;
    // reconnect() clears it first to let such letters through.
    clients.at(client).isCutOff = true;
    match->connectionLost(client, now);
}

void MatchTest::reconnect(int client)
{
    clients.at(client).isCutOff = false;
    match->connectionRestored(client, now);
    for (const Message& message : clients.at(client).comeBack())
        say(client, message);
}

void MatchTest::endSilence(int client)
{
    clients.at(client).isLineSilent = false;
    for (const Letter& letter : std::exchange(heldUp, {}))
        onTheWay.push_back(letter);
}

bool MatchTest::waitForTurnOf(Client& client)
{
    // A client that chooses at once closes its bar within the same delivery, before the condition
    // is asked.
    return playUntil([&client] { return client.hasActionBar; });
}

} // namespace matchTest
