/*
 * Checks how counted deeds turn into achievements. Counts are raised on the Achievement object and
 * compared with requirements that a test has first written into the game tables. A met requirement
 * makes the client ask the server, which a scripted gateway stands for, and the reply is what
 * changes the character. Calls to the server are errands, so a test waits for them before it reads
 * the gateway or the log.
 */
#include "legacy/client/social/Achievement.h"
#include "legacy/client/data/AchievementData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/data/AppData.h"
#include "legacy/support/ClientTest.h"

namespace {

using namespace legacy;

struct OldAchievements : ClientTest {
    OldAchievements()
    {
        // It signs so that a test can read what was signed.
        struct Signing : ClientLibrary {
            QString getHash(const QString& key, const QString& text) const override { return key + ':' + text; }
        };
        logIn(Account::FREE);
        the<Outside>().client = std::make_shared<Signing>();
        become(R"({"character_id": 3, "character_level": 12, "character_xp": 9742})");
    }

    // The new character replaces the one before, with its statistics and achievements, so cases
    // can follow each other in one test.
    void become(const char* record) { the<Party>().setMainChar(DBCharacter(*json::read(record))); }
    Character& player() { return *the<Party>().getMainChar(); }

    // The row is stored under the id as text and is worth 10 points, the sum that a grant is later
    // expected to add.
    void define(int id, int kind, const Value& requirement)
    {
        the<GameTables>().ACHIEVEMENT_DATA.set(QString::number(id), Value::record({{"id", id},
                                                                                   {"type", kind},
                                                                                   {"requirement", requirement},
                                                                                   {"achievement_point", 10},
                                                                                   {"name", "A"},
                                                                                   {"description", "B"}}));
    }
    // The ids for which the server was asked.
    Value validated()
    {
        // The questions are complete only once the errands are done. Taking them also removes
        // them, so a second call returns just what was asked since.
        EXPECT_TRUE(awaitErrands());
        Value ids = Value::list();
        for (const Value& call : gateway.take("Achievement.validate"))
            ids.push(call[3]);
        return ids;
    }

    Achievement& achievement = the<Achievement>();
};

TEST_F(OldAchievements, CountsGoOutWhenTheyAreMuch)
{
    // 599 isn't enough to be sent. The next call gives no amount and adds one, which makes 600 and
    // sends it.
    achievement.updateCharStat(AchievementData::GOLD_OBTAINED, 599);
    EXPECT_TRUE(awaitErrands());
    EXPECT_TRUE(gateway.take("Achievement.flushCharStat").empty());

    achievement.updateCharStat(AchievementData::GOLD_OBTAINED);
    achievement.updateCharStat(AchievementData::CHALLENGE_DONE, 3);
    achievement.updateBattleStat(AchievementData::DODGE, 1);
    achievement.flushBattleStat();
    EXPECT_TRUE(awaitErrands());
    const auto character = gateway.take("Achievement.flushCharStat"),
               battle = gateway.take("Achievement.flushBattleStat");
    ASSERT_EQ(character.size(), 2u);
    EXPECT_EQ(character[0][0], "key");
    // The signed text is the method's name followed directly by the counts, joined by commas. 600
    // gold comes first, and the three challenges are missing because they were counted after this
    // call.
    EXPECT_EQ(character[0][2], "key:Achievement.flushCharStat600,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0");
    EXPECT_EQ(character[0][3]["12"], 600);
    EXPECT_EQ(character[1][3]["12"], 0); // each count goes out once
    EXPECT_EQ(character[1][3]["14"], 3);
    ASSERT_EQ(battle.size(), 1u);
    EXPECT_EQ(battle[0][2], "key:Achievement.flushBattleStat0,0,0,1,0,0,0,0,0,0");
    // The character keeps the total of 599 + 1, although the count to be sent began again at zero.
    EXPECT_EQ(player().statisticChar["GOLD_OBTAINED"], 600);
}

TEST_F(OldAchievements, TheHighestOneThatIsReachedIsAskedFor)
{
    const struct {
        const char* record;
        std::vector<int> held;
        Value asked;
    } cases[] = {
        {R"({"character_id": 3, "character_level": 12})", {1}, {2}},
        {R"({"character_id": 3, "character_level": 12})", {2}, Value::list()}, // it hides the one below
        {R"({"character_id": 3, "character_level": 1})", {}, Value::list()},
    };
    // 60 days reach the requirements 10 and 50 but not 100. Holding 1 leaves 2 to ask for, and
    // holding 2 leaves nothing. At level 1 nothing is asked, though 60 days would do.
    define(1, AchievementData::DAYS_PLAYED, 10);
    define(2, AchievementData::DAYS_PLAYED, 50);
    define(3, AchievementData::DAYS_PLAYED, 100);
    for (const auto& [record, held, asked] : cases) {
        become(record);
        for (const int id : held)
            player().achievement.push(id);
        player().statisticChar.set("DAYS_PLAYED", 60);
        achievement.checkOfflineAchievement();
        EXPECT_EQ(validated(), asked);
    }
}

TEST_F(OldAchievements, TheServerGrantsThem)
{
    define(5, AchievementData::ENEMY_KILLED, 2);
    define(6, AchievementData::ENEMY_KILLED, 9);
    // The reply names 5 as granted and 8 as an extra. Both end up in the character's list, but 8
    // has no row in the table, so the points are the 10 of achievement 5.
    gateway.answers["Achievement.validate"] = Value::record(
        {{"status", "1"}, {"achievement_id", 5}, {"extra_achievement", {"8"}}, {"recent_achievement", {5, 8}}});
    achievement.updateBattleStat(AchievementData::ENEMY_KILLED, 1);
    achievement.updateBattleStat(AchievementData::ENEMY_KILLED, 1);
    EXPECT_EQ(validated(), Value{5});
    EXPECT_EQ(gateway.take("Achievement.flushBattleStat").size(), 1u);
    EXPECT_EQ(player().achievement, (Value{5, 8}));
    EXPECT_EQ(player().recentAchievement, (Value{5, 8}));
    EXPECT_EQ(player().achievementPoint, 10);
    EXPECT_EQ(log, Log{"showAchievement"});

    // 6 is the next one that isn't held: it needs 9, and 9 - 2 leaves 7. Once 6 is held too, an id
    // of 0 says that none is left.
    const auto next = achievement.getProgress(AchievementData::ENEMY_KILLED, 2);
    EXPECT_EQ(next.achievementId, 6);
    EXPECT_EQ(next.progressValue, 7);
    player().achievement.push(6);
    EXPECT_EQ(achievement.getProgress(AchievementData::ENEMY_KILLED, 2).achievementId, 0);
}

TEST_F(OldAchievements, NothingIsCountedOnceTheGameHasGivenUp)
{
    define(5, AchievementData::DODGE, 1);
    // The one dodge meets the requirement, its flush is answered with this error, and the
    // character is gone before a validation is asked for.
    gateway.answers["Achievement.flushBattleStat"] = Value::record({{"status", "0"}, {"error", "101"}});
    achievement.updateBattleStat(AchievementData::DODGE, 1);
    achievement.flushCharStat(); // its reply finds no character any more
    EXPECT_EQ(validated(), Value::list());
    ASSERT_FALSE(the<Party>().getMainChar());

    achievement.updateCharStat(AchievementData::CHALLENGE_DONE);
    achievement.checkSpecialAchievement(AchievementData::SKILL_TRAINED);
    EXPECT_EQ(validated(), Value::list());
    EXPECT_EQ(gateway.take("Achievement.flushCharStat").size(), 1u);
}

TEST_F(OldAchievements, SomeAreLookedUpInstead)
{
    define(1, AchievementData::SKILL_TRAINED, 2);
    define(2, AchievementData::KINJUTSU_TRAINED, 1);
    define(3, AchievementData::DIDUV_EMBLEM, 0);
    // One mission of a list is enough: msn9 has succeeded and msn8 isn't in the inventory, yet 4
    // is asked for. msn10 is there with 0 successes, so 5 isn't.
    define(4, AchievementData::SPECIFIC_MISSION_COMPLETED, "8,9");
    define(5, AchievementData::SPECIFIC_MISSION_COMPLETED, "10");
    the<GameTables>().SKILL_DATA = *json::read(R"({"skill1": {"rarity": 1}, "skill2": {"rarity": 5}})");
    player().setInventory("skill", {"skill1", "skill2"});
    player().setInventory("mission", *json::read(R"({"msn9": {"success": 2}, "msn10": {"success": 0}})"));

    const std::pair<int, Value> free[] = {{AchievementData::SKILL_TRAINED, {1}},
                                          {AchievementData::KINJUTSU_TRAINED, {2}},
                                          {AchievementData::DIDUV_EMBLEM, Value::list()},
                                          {AchievementData::SPECIFIC_MISSION_COMPLETED, {4}},
                                          {AchievementData::DODGE, Value::list()}};
    for (const auto& [kind, asked] : free) {
        achievement.checkSpecialAchievement(kind);
        EXPECT_EQ(validated(), asked) << kind;
    }
    // The emblem depends on the account: the same requirement of 0 gave nothing while the account
    // was free.
    logIn(Account::PREMIUM);
    achievement.checkSpecialAchievement(AchievementData::DIDUV_EMBLEM);
    EXPECT_EQ(validated(), Value{3});
}

TEST_F(OldAchievements, TheWallHearsOfThemOneAfterAnother)
{
    AppData::type = AppData::FB;
    logIn(Account::PREMIUM);
    for (int id = 1; id <= 5; ++id) {
        define(id, AchievementData::DIDUV_EMBLEM, 0);
        gateway.answers["Achievement.validate"] = Value::record({{"status", "1"}, {"achievement_id", id}});
        achievement.checkSpecialAchievement(AchievementData::DIDUV_EMBLEM);
        // The reply has to be in before the next pass overwrites the scripted answer.
        EXPECT_TRUE(awaitErrands());
    }
    // The first box is open and 2, 3 and 4 wait, while 5 finds no room. Three refusals bring up
    // the waiting boxes, and the fourth closes the last.
    for (int refused = 0; refused < 4; ++refused)
        answer(1);
    std::erase(log, "showAchievement");
    const std::string box = "showShareBoxNew text 1086 text 1087 ach_";
    EXPECT_EQ(log, (Log{box + "1 share", box + "2 share", box + "3 share", box + "4 share"})); // three wait at most
}

} // namespace
