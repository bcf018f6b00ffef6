// A client can ask for anything. It gets what its fighter may do, in its own turn and once.
#include "server/pvp/MatchTest.h"

namespace matchTest {
namespace {

using testing::HasSubstr;

class Choice : public MatchTest {
protected:
    // Returns nothing because FAIL, which it uses, can only stand in a function without a result.
    void startWithHostsTurn(const QStringList& skills = {"skill_01", "skill_06"}, Match::Terms terms = {})
    {
        start(contender(hostId, skills), contender(enemyId), terms);
        // An empty message means no choice. Both sides keep still from here on, so that what
        // happens is only what the test says for them.
        host().choose = enemy().choose = [] { return Message(); };
        if (!waitForTurnOf(host()))
            FAIL() << "the host never had its turn";
        // Lets everything that is under way arrive, so that later counts don't pick up something
        // from the start.
        settle();
    }

    // What the host is told, if nothing has come of it.
    QString refusalOf(const Message& choice)
    {
        // Copies, because the stats are brought up to date in place and would otherwise be
        // compared with themselves.
        const Value before = host().stats[hostId].copy(), enemyBefore = host().stats[enemyId].copy();
        const size_t heardByEnemy = enemy().heard.size();
        say(hostId, choice);
        settle();
        // The other side mustn't learn of a refused choice, and the host must keep both its turn
        // and its stats.
        EXPECT_EQ(enemy().heard.size(), heardByEnemy);
        EXPECT_TRUE(host().hasActionBar);
        EXPECT_EQ(host().stats[hostId], before);
        EXPECT_EQ(host().stats[enemyId], enemyBefore);
        // The refusal is the last thing the host heard, which holds because settle has let all the
        // rest come in before it.
        return host().heard.back().payload["error"].toString();
    }

    static Message skill(const QString& id) { return {"Battle.action.skill", Value::record({{"skill_id", id}})}; }
    static Message item(const QString& id) { return {"Battle.action.scroll", Value::record({{"scroll_id", id}})}; }
};

TEST_F(Choice, OfWhatTheFighterCantDoIsRefusedAndLeavesItsTurn)
{
    startWithHostsTurn();
    belongings = {"wpn_02", "item_52"};
    // Each is turned down for a different reason or in a different disguise. An id must match one
    // that was brought, so a path around it or an empty one gets the same answer as a skill that
    // was left at home.
    const std::pair<Message, const char*> cases[] = {
        {skill("skill_02"), "You didn't bring that skill."}, // it exists
        {skill("../skill_01"), "You didn't bring that skill."},
        {skill(""), "You didn't bring that skill."},
        {skill("skill_3000"), "Your SP isn't full."},
        {item("item_04"), "You have none left."},
        {item("wpn_02"), "That is no use here."},
        {item("item_52"), "That is no use here."}, // for dragons
    };
    for (const auto& [choice, reason] : cases)
        EXPECT_EQ(refusalOf(choice).toStdString(), reason);
    EXPECT_THAT(belongings, testing::ElementsAre("wpn_02", "item_52"));

    // After all these refusals it is still the host's turn, and an ordinary strike goes through
    // once.
    say(hostId, {"Battle.action.weapon"});
    settle();
    EXPECT_EQ(enemy().count("Battle.action.weapon"), 1);
}

TEST_F(Choice, OfASkillWaitsForItsCooldownAndItsChakra)
{
    startWithHostsTurn({"skill_86"});
    // Both are read before the skill is used, the cost from what the server told the host.
    const int cost = host().cooldowns["skill_86"]["cost"].toInt(), before = host().stats[hostId]["cp"].toInt();
    say(hostId, skill("skill_86"));
    // The enemy chooses nothing, so its turn has to pass before the host's comes round again.
    ASSERT_TRUE(waitForTurnOf(host()));
    settle();
    EXPECT_EQ(host().stats[hostId]["cp"].toInt(), before - cost);
    EXPECT_GT(host().cooldowns["skill_86"]["cd"].toInt(), 0);
    EXPECT_EQ(refusalOf(skill("skill_86")).toStdString(), "Skill is under cooldown");
}

// The clients have no button's movie for it.
TEST_F(Choice, OfTheSageModeTakesAllSageEnergyAndIsShownAsACopy)
{
    Match::Contender sage = contender(hostId);
    // Level and rank must be set before the match starts, as the fighter is made from this record.
    sage.record["character_data"].set("character_level", 80).set("character_rank", 8);
    start(sage, contender(enemyId));
    // Both dodge until the sage energy is full, so the fight goes on without either being struck
    // down.
    host().choose = enemy().choose = [] { return Message{"Battle.action.dodge"}; };
    ASSERT_TRUE(playUntil([this] { return host().stats[hostId]["sp"] == 1000; }));
    // The host stops choosing, or it would dodge away the turn in which the mode is to be called
    // up.
    host().choose = [] { return Message(); };
    ASSERT_TRUE(waitForTurnOf(host()));
    say(hostId, skill("skill_3000"));
    ASSERT_TRUE(playUntil([this] { return enemy().count("Battle.action.skill") == 1; }));
    EXPECT_EQ(enemy().last("Battle.action.skill")["copySkill"], true);
    EXPECT_EQ(enemy().stats[hostId]["sp"].toInt(), 0);
}

TEST_F(Choice, OutOfTurnOrTwiceIsPassedOver)
{
    startWithHostsTurn();
    const Message strike{"Battle.action.weapon"};
    say(enemyId, strike);
    // It is the host's turn, but the message names another battle, so it counts no more than the
    // enemy's.
    say(hostId, {strike.event, Value::record({{"battle_id", "room-6"}})});
    settle();
    EXPECT_EQ(host().count(strike.event) + enemy().count(strike.event), 0);

    say(hostId, strike);
    // The first strike ends the turn, so the second comes too late, although it was sent before
    // any answer.
    say(hostId, strike);
    settle();
    EXPECT_EQ(host().count(strike.event), 1);
    EXPECT_EQ(enemy().count(strike.event), 1);
}

TEST_F(Choice, OfAnItemTakesOneAndEndsTheTurn)
{
    startWithHostsTurn();
    belongings = {"item_04", "item_04"};
    EXPECT_EQ(host().scrolls, 5);
    say(hostId, item("item_04"));
    settle();
    EXPECT_EQ(belongings.size(), 1);
    EXPECT_EQ(host().scrolls, 4);
    EXPECT_EQ(enemy().count("Battle.action.scroll"), 1);
    // Each fighter has its own count, and the host's item takes nothing from the enemy's.
    EXPECT_EQ(enemy().scrolls, 5);
    EXPECT_FALSE(host().hasActionBar);
}

TEST_F(Choice, OfAnItemIsClosedWhereTheRoomAllowsNone)
{
    startWithHostsTurn({}, {.allowsScrolls = false});
    belongings = {"item_04"};
    // The count starts at 0 and not at 5, so the client sees beforehand that nothing can be used.
    // The item is owned, which leaves the room's rule as the only reason, and it must still be
    // there afterwards.
    EXPECT_EQ(host().scrolls, 0);
    EXPECT_EQ(refusalOf(item("item_04")), "No items in this match.");
    EXPECT_EQ(belongings.size(), 1);
}

} // namespace
} // namespace matchTest
