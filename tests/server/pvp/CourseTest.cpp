// How a match goes on, whatever its clients do or leave undone.
#include "server/pvp/MatchTest.h"

namespace matchTest {
namespace {

using testing::AllOf, testing::Ge, testing::Le;

Message choose(const char* action, const char* skill = "")
{
    return {QString("Battle.action.") + action, Value::record({{"skill_id", skill}})};
}

class Course : public MatchTest {
protected:
    // An empty event makes useActionBar() answer with no letter, so the turn's time runs on.
    static Message nothing() { return {}; }

    // Seconds on the test's own clock, which playUntil() moves. Whole milliseconds divided by 1000
    // give the very double that a literal such as 6.1 stands for, so EXPECT_EQ will do.
    double secondsUntil(const std::function<bool()>& isReached)
    {
        const qint64 since = now;
        EXPECT_TRUE(playUntil(isReached));
        return double(now - since) / 1000;
    }
};

TEST_F(Course, EndsWhenOneFallsAndWhoCameLaterSeesTheSame)
{
    start(contender(hostId), contender(enemyId));
    host().choose = [turn = 0]() mutable { return ++turn % 3 ? choose("skill", "skill_01") : choose("charge"); };
    ASSERT_TRUE(playUntil([this] { return enemy().turns == 3; }));
    join(spectatorId);
    ASSERT_TRUE(playOut());
    EXPECT_EQ(match->result()->reason.toStdString(), "defeat");
    // playOut() has delivered the last letters too, so the spectator, who loaded its fighters only
    // after the enemy's third turn had begun, must also hold 0.
    for (const auto& [id, client] : clients)
        EXPECT_EQ(client.hpOf(match->result()->loser), 0);
}

TEST_F(Course, WaitsOnceForAClientThatDoesntAnswer)
{
    for (const int quietId : {hostId, enemyId}) {
        SCOPED_TRACE(quietId);
        clients.clear();
        start(contender(hostId), contender(enemyId));
        Client &quiet = clients.at(quietId), &other = clients.at(quietId == hostId ? enemyId : hostId);
        // It still plays its turns but doesn't report any blow as finished.
        quiet.keepsQuietAbout = [&](const QString& event) {
            return event == u"Battle.action.weapon" || quiet.turns > 9;
        };
        const auto blows = [&](int count) {
            // count is copied, since the lambda outlives this call; the clients live through the
            // whole pass.
            return [&, count] { return other.count("Battle.action.weapon") == count; };
        };
        secondsUntil(blows(1));
        say(other.id, {"Battle.action.finished", Value::record({{"action", "weapon"}})}); // once more, for the other
        // The other's second report must not pass for the missing one: the match still waits its 7
        // seconds. After that it no longer waits for the quiet client, and three more blows take
        // no time.
        EXPECT_EQ(secondsUntil(blows(2)), 7);
        EXPECT_EQ(secondsUntil(blows(5)), 0);
    }
}

TEST_F(Course, WaitsAgainForWhoHasFallenBehindAndKeepsUpSince)
{
    for (const bool isAlone : {false, true}) {
        SCOPED_TRACE(isAlone ? "with a villager" : "with a player");
        Match::Contender other = contender(enemyId);
        other.isVillager = isAlone;
        clients.clear();
        start(contender(hostId), other);
        const auto missARace = [this] {
            const int races = host().count("Battle.startAttackBar");
            // The client still runs the race in hear(), so its own bar stays in step and only its
            // answer is missing.
            host().keepsQuietAbout = [](const QString& event) { return event == u"Battle.startAttackBar"; };
            EXPECT_TRUE(playUntil([&] { return host().count("Battle.startAttackBar") > races; }));
            const int turns = host().count("Battle.action.ambush");
            const double wait = secondsUntil([&] { return host().count("Battle.action.ambush") > turns; });
            host().keepsQuietAbout = [](const QString&) { return false; };
            return wait;
        };
        EXPECT_EQ(missARace(), 6);
        // Two turns with answers lie in between. That is why the second missed race costs 6
        // seconds again, where a client that stays quiet costs nothing after the first wait.
        const int turns = host().turns;
        EXPECT_TRUE(playUntil([&] { return host().turns > turns + 1; }));
        EXPECT_EQ(missARace(), 6);
    }
}

TEST_F(Course, TellsWhoseLineWasSilentWhatIsLeftOfTheirTurn)
{
    start(contender(hostId), contender(enemyId));
    host().choose = nothing;
    ASSERT_TRUE(waitForTurnOf(host()));
    say(hostId, choose("charge"));
    ASSERT_TRUE(playUntil([this] { return host().count("Battle.action.charge") == 1; }));
    host().isLineSilent = true;
    const int turns = enemy().count("Battle.action.ambush");
    ASSERT_TRUE(playUntil([&] { return enemy().count("Battle.action.ambush") == turns + 2; })); // the host's again
    wait(15.4);
    endSilence(hostId);
    settle();
    // 15.4 of the turn's 20 seconds are gone, which leaves 4.6, and t says 4. The bar closes 21.5
    // seconds after a turn has begun, as the next test shows, so 21.5 - 15.4 = 6.1 remain.
    EXPECT_EQ(host().last("Battle.action.ambush"), Value::record({{"id", hostId}, {"t", 4}}));
    EXPECT_EQ(secondsUntil([this] { return !host().hasActionBar; }), 6.1);
}

TEST_F(Course, TakesTheTurnFromWhoLetsTheTimeRunOutAndAtLastTheMatch)
{
    start(contender(hostId), contender(enemyId));
    host().choose = nothing;
    ASSERT_TRUE(waitForTurnOf(host()));
    // The skip itself comes after 20 seconds, as below. It names no effect, so the client keeps
    // its bar until the next ambush, 1.5 seconds later.
    EXPECT_EQ(secondsUntil([this] { return !host().hasActionBar; }), 21.5);
    settle();
    EXPECT_EQ(enemy().last("Battle.action.skip")["id"], hostId);

    ASSERT_TRUE(waitForTurnOf(host()));
    say(hostId, {"Battle.action.timeout"}); // it can't end its turn before its time
    // Measured by what the enemy hears, because say() has already closed the host's own bar with
    // the timeout it sent.
    EXPECT_EQ(secondsUntil([this] { return enemy().count("Battle.action.skip") == 2; }), 20);

    ASSERT_TRUE(playOut());
    EXPECT_EQ(match->result()->reason.toStdString(), "absence");
    EXPECT_EQ(match->result()->loser, hostId);
    EXPECT_EQ(host().turns, 4);
    EXPECT_EQ(match->result()->idle, std::set{hostId});
}

TEST_F(Course, IsNoneIfOneSleepsThroughAllOfItBeforeTheOthersTurnComes)
{
    Match::Contender hare = contender(hostId), tortoise = contender(enemyId);
    // Fast enough for the hare to win every race until the match ends, which the count of ambushes
    // below confirms.
    hare.record["character_points"].set("atrrib_wind", 200);
    tortoise.record["character_data"].set("character_level", 1);
    const struct {
        const char* description;
        bool hasHareActed, isTortoiseVillager;
        // Who is to be named as idle. The tortoise counts although it never had a turn, but a
        // single action of the hare's clears them both.
        std::set<int> idle;
    } cases[]{{"both have slept", false, false, {hostId, enemyId}},
              {"the hare has begun, and left", true, false, {}},
              {"a villager never sleeps", false, true, {hostId}}};
    for (const auto& [description, hasHareActed, isTortoiseVillager, idle] : cases) {
        SCOPED_TRACE(description);
        tortoise.isVillager = isTortoiseVillager;
        clients.clear();
        start(hare, tortoise);
        host().choose = [=, this] { return hasHareActed && host().turns == 1 ? choose("charge") : nothing(); };
        ASSERT_TRUE(playOut());
        EXPECT_EQ(host().count("Battle.action.ambush"), host().turns) << "the tortoise's turn never comes";
        EXPECT_EQ(match->result()->winner, enemyId);
        EXPECT_EQ(match->result()->idle, idle);
    }
}

TEST_F(Course, TellsWhoNeverActsFromWhoHasStopped)
{
    start(contender(hostId), contender(enemyId));
    host().choose = nothing;
    // One charge in its first turn is enough to keep the enemy out of idle, though it does nothing
    // from then on.
    enemy().choose = [this] { return enemy().turns > 1 ? Message{} : Message{"Battle.action.charge"}; };
    ASSERT_TRUE(playOut());
    EXPECT_EQ(match->result()->idle, std::set{hostId});
}

TEST_F(Course, IsLostByWhoeverRuns)
{
    start(contender(hostId), contender(enemyId));
    enemy().choose = host().choose = nothing;
    say(enemyId, {"Battle.action.run"}); // before its fighters have loaded
    settle();
    EXPECT_EQ(match->result()->reason.toStdString(), "run");
    EXPECT_EQ(match->result()->winner, hostId);
    EXPECT_EQ(host().count("Battle.action.run"), 1);
    // Once the match has ended nothing more falls due, so no timer is left that could end it
    // again.
    EXPECT_EQ(match->nextDue(), server::never);
}

TEST_F(Course, NamesWhatTakesATurnAway)
{
    start(contender(hostId, {"skill_560"}), contender(enemyId)); // a sure stun
    host().choose = [] { return choose("skill", "skill_560"); };
    enemy().choose = nothing;
    ASSERT_TRUE(playUntil([this] { return enemy().count("Battle.action.skip") == 1; }));
    // Time running out gives a skip as well, and the enemy chooses nothing, so only the effect's
    // name proves that the stun took the turn.
    EXPECT_EQ(enemy().last("Battle.action.skip"), Value::record({{"id", enemyId}, {"effect_name", "Stun"}}));
    EXPECT_EQ(host().last("Battle.action.skill")["targets"], Value::list({enemyId}));
}

TEST_F(Course, WritesOverTheTargetWhatHasHappenedToIt)
{
    start(contender(hostId), contender(enemyId));
    ASSERT_TRUE(playOut());
    for (const auto& [event, payload] : host().heard) {
        if (event != u"Battle.action.weapon")
            continue;
        // Several overlays may belong to the target, so their texts are joined and searched as
        // one; those over anybody else are left out.
        QString texts;
        for (const Value& overlay : payload["overlays"])
            if (overlay["id"] == payload["targets"][0])
                texts += overlay["txt"].toString();
        EXPECT_THAT(texts.toStdString(), testing::HasSubstr(payload["dodged"].toBool() ? "Dodge" : " HP"));
    }
}

TEST_F(Course, ShowsAHunterSomeOfTheOthersSkills)
{
    Match::Contender hunter = contender(hostId);
    hunter.record["character_data"].set("character_class", "skill_4002");
    start(hunter, contender(enemyId, {"skill_01", "skill_02", "skill_03", "skill_04", "skill_05", "skill_86"}));
    enemy().choose = [] { return choose("skill", "skill_86"); };
    ASSERT_TRUE(playUntil([this] { return enemy().turns == 2; }));
    // Four of the enemy's six skills are listed in es; the enemy, who is no hunter, gets no such
    // field.
    EXPECT_EQ(host().last("Battle.updateInfo")["stats"][0]["es"].size(), 4);
    EXPECT_FALSE(enemy().last("Battle.updateInfo")["stats"][0].has("es"));
}

// ---- Villagers.

TEST_F(Course, AVillagerThinksAndThenPlaysToWin)
{
    Match::Contender villager = contender(enemyId, {"skill_01", "skill_02", "skill_86"});
    villager.isVillager = true;
    start(contender(hostId), villager);
    host().choose = [] { return choose("charge"); };
    ASSERT_TRUE(playUntil([this] { return host().last("Battle.action.ambush")["id"] == enemyId; }));
    // Runs from the ambush, so it is the time for thinking alone, and the villager must then open
    // with a skill.
    EXPECT_THAT(secondsUntil([this] { return host().last("Battle.action.skill")["id"] == enemyId; }),
                AllOf(Ge(1.2), Le(2.8)));
    ASSERT_TRUE(playOut());
    EXPECT_EQ(match->result()->winner, enemyId);
}

TEST_F(Course, TwoVillagersFightWhetherOrNotAnybodyWatches)
{
    Match::Contender one = contender(hostId), other = contender(enemyId);
    one.isVillager = other.isVillager = true;
    start(one, other);
    // Without clients the queue stays empty, and only the match's own due times move the clock.
    ASSERT_TRUE(playUntil([this] { return now > 10'000; }));
    const Client& spectator = join(spectatorId);
    ASSERT_TRUE(playUntil(
        [&] { return spectator.count("Battle.action.weapon") + spectator.count("Battle.action.skill") > 4; }));
    match->leave(spectatorId);
    EXPECT_TRUE(playOut());
}

} // namespace
} // namespace matchTest
