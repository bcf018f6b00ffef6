/*
 * Ends missions with success or failure and checks what the character gains, what the server is
 * told and what the player sees. The fixture fills the mission table and the party, then a script
 * of one event ends the mission as soon as it begins. Rewards are worked out from the mission's
 * row, the running features and the back item. Calls to the server run as errands, so they are
 * awaited before the gateway is read. Some missions report to a service of their own and skip the
 * usual save of the character.
 */
#include "legacy/client/data/RankData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/social/FeatureControl.h"
#include "legacy/data/AppData.h"
#include "legacy/missions/MissionTest.h"

namespace {

using legacy::DBCharacterData;
using testing::Contains, testing::ElementsAre, testing::Not;

class MissionResult : public MissionTest {
protected:
    MissionResult()
    {
        legacy::DBCharacter record;
        for (const auto& [key, value] : std::initializer_list<std::pair<const char*, Value>>{
                 {DBCharacterData::LEVEL, 15}, {DBCharacterData::RANK, 1}, {DBCharacterData::GOLD, 0}})
            record.set(key, value);
        the<legacy::Party>().setMainChar(record);
        Value missions = Value::record();
        // Every mission starts from the same row, and the fields listed here replace single values
        // in it: msn300 differs by its grade, msn301 by its sp.
        for (const auto& [id, fields] : std::map<QString, std::vector<Value::Field>>{{"msn5", {}},
                                                                                     {"msn46", {}},
                                                                                     {"msn300", {{"grade", "S"}}},
                                                                                     {"msn301", {{"sp", 1}}},
                                                                                     {"msn284", {}},
                                                                                     {"msn200", {}},
                                                                                     {"msn266", {}}}) {
            // The movie's name takes the number from the ID, so msn5 gets mission_5. A row whose
            // name doesn't fit would put an error into the log.
            Value mission = Value::record({{"id", id},
                                           {"swfName", "mission_" + id.mid(3)},
                                           {"level", 15},
                                           {"xp", "100"},
                                           {"gold", 50},
                                           {"tp", 2},
                                           {"sp", 0},
                                           {"grade", "C"}});
            for (const auto& [key, value] : fields)
                mission.set(key, value);
            missions.set(id, mission);
        }
        the<legacy::GameTables>().MISSION_DATA = missions;
    }

    // Looks the character up anew on each call, so it is the party's current one.
    legacy::Character& player() { return *the<legacy::Party>().getMainChar(); }
    Value record(const QString& id) { return the<legacy::GameTables>().MISSION_DATA[id]; }
    // The single event ends the mission during begin, and the server calls that follow from it are
    // finished when this returns.
    void run(const QString& id, const char* end)
    {
        script->id = id;
        begin(id, {{event(end)}});
        awaitErrands();
    }
    // What the game server heard of that service, once.
    Value reported(const QString& service)
    {
        const auto calls = gateway.take(service);
        EXPECT_EQ(calls.size(), 1u) << service.toStdString();
        // With no call the expectation above has already failed; an empty value then avoids
        // reading the front of an empty list.
        return calls.empty() ? Value() : calls.front();
    }
};

TEST_F(MissionResult, ACompletedMissionPaysAndIsSaved)
{
    run("msn5", "finish");
    EXPECT_EQ(player().xp(), 100);
    EXPECT_EQ(player().getData(DBCharacterData::GOLD), 50);
    // Talent points are kept as text, unlike the gold above.
    EXPECT_EQ(player().getData(DBCharacterData::BLOODLINE), "2");
    EXPECT_EQ(player().checkMissionRecord("msn5")["success"], 1);
    EXPECT_EQ(gateway.take("CharacterService.updateCharacter").size(), 1u);
    EXPECT_THAT(heard(), Contains("showMissionComplete msn5 "));
    EXPECT_EQ(screen(), legacy::Timeline::MAP);
    // The mission is over by now, so no ID may be left behind.
    EXPECT_TRUE(mission.curMissionID.isNull());
}

// One case of rewards: the conditions first, then the totals expected for a character who starts
// with no experience or gold. An empty effect means a back item that adds nothing.
struct Bonus {
    // Becomes part of the test's name, so it must be unique and consist of letters, digits or
    // underscores.
    const char* name;
    const char* mission;
    unsigned level;
    bool features; // all that double something
    const char *backItem, *effect;
    int amount;
    int xp, gold, tp;
};
class MissionBonus : public MissionResult, public testing::WithParamInterface<Bonus> {};

TEST_P(MissionBonus, AddsUp)
{
    const Bonus& bonus = GetParam();
    auto& features = the<legacy::FeatureControl>();
    // One flag drives all three features, so a case tests them together and the back item
    // separately.
    features.FEATURE_DOUBLE_XP = features.FEATURE_DOUBLE_GOLD = features.FEATURE_DOUBLE_TP = bonus.features;
    player().updateData(DBCharacterData::LEVEL, bonus.level);
    player().updateData(DBCharacterData::RANK, int(legacy::RankData::CHUNIN)); // who may learn beyond level 20
    // The table holds just the item of this case, with a single effect, so no other bonus can
    // enter the sum.
    the<legacy::GameTables>().BACK_ITEM_DATA = Value::record(
        {{bonus.backItem,
          Value::record({{"effect", {Value::record({{"type", bonus.effect}, {"amount", bonus.amount}})}}})}});
    player().setBackItem(bonus.backItem);
    run(bonus.mission, "finish");
    EXPECT_EQ(player().xp(), bonus.xp);
    EXPECT_EQ(player().getData(DBCharacterData::GOLD), bonus.gold);
    EXPECT_EQ(player().getData(DBCharacterData::BLOODLINE).toInt(), bonus.tp);
}

// The row pays 100 experience, 50 gold and 2 talent points. Features double first and the item
// works on the result: gold goes from 50 to 100, and 10 percent of that makes 110, where a share
// of the plain 50 would end at 105. Talent points go from 2 to 4 to 8. For 29 percent, 0.29 times
// 100 falls just below 29 in floating point, so cutting it off would give 128 instead of 129. The
// item back460 doubles at level 20 but not at 21, while back7 still does.
INSTANTIATE_TEST_SUITE_P(
    Of, MissionBonus,
    testing::Values(Bonus{"Features", "msn5", 15, true, "back1", "", 0, 200, 100, 4},
                    Bonus{"ALessonThatIsNeverDoubled", "msn46", 15, true, "back1", "", 0, 100, 100, 4},
                    Bonus{"AShareOfTheDoubledGold", "msn5", 15, true, "back1", "gold_bonus_percent", 10, 200, 110, 4},
                    Bonus{"AShareThatIsNoExactFraction", "msn5", 15, false, "back1", "xp_bonus_percent", 29, 129, 50,
                          2},
                    Bonus{"AFixedAmount", "msn5", 15, false, "back1", "xp_bouns", 7, 107, 50, 2},
                    Bonus{"TalentPoints", "msn5", 15, true, "back1", "tp_double", 0, 200, 100, 8},
                    Bonus{"ABackItemForItsLevels", "msn5", 20, false, "back460", "xp_double", 0, 200, 50, 2},
                    Bonus{"ABackItemBeyondItsLevels", "msn5", 21, false, "back460", "xp_double", 0, 100, 50, 2},
                    Bonus{"ABackItemForAllLevels", "msn5", 21, false, "back7", "xp_double", 0, 200, 50, 2}),
    [](const auto& info) { return info.param.name; });

TEST_F(MissionResult, TheEmblemsBonusIsTheServersToGive)
{
    // This value shares its contents with the table, so setting the experience here changes what
    // the mission pays.
    Value mission = record("msn5");
    mission.set("xp", 95);
    the<legacy::EventState>().extraData = Value::record({{"emblem_xp_bonus_times", 3}});
    run("msn5", "finish");
    // The character in the client gains the plain 95, while the call to the server carries 109.
    EXPECT_EQ(player().xp(), 95);
    EXPECT_THAT(reported("CharacterService.updateCharacter").toStringList(), Contains("109"));
}

TEST_F(MissionResult, SomeMissionsHaveAServiceOfTheirOwn)
{
    // Items used in battle are part of the report and are cleared once it is made, which is why
    // the next mission reports an empty list.
    player().itemUsedInBattle = {"item1", "item2"};
    // The answer mixes a real item with rewards written as items: xp500_1 and gold250_1 end up as
    // 500 and 250 in the mission's row, and wpn9 is kept as the reward item.
    gateway.answers["SLevelMission.finishMission"] =
        Value::record({{"status", "1"},
                       {"reward_list", {"a", "b"}},
                       {"update_inventory", Value::record({{"add_item_id", {"wpn9", "xp500_1", "gold250_1"}}})}});
    run("msn300", "finish");
    // The last argument is the signature, in brackets: the mission ID, the 0 and the items joined
    // by a comma. The 0 is sent for a finished mission, and a failed one sends 1.
    EXPECT_EQ(reported("SLevelMission.finishMission"),
              Value({"", "msn300", {"item1", "item2"}, 0, "<msn3000item1,item2>"}));
    EXPECT_TRUE(player().itemUsedInBattle.isEmpty());
    EXPECT_EQ(record("msn300")["xp"], "500");
    EXPECT_EQ(record("msn300")["gold"], "250");
    EXPECT_EQ(the<legacy::MissionFlags>().sMissionRewardItem, "wpn9");

    run("msn301", "finish");
    EXPECT_EQ(reported("SSTraining.finishSSMission"), Value({"", "msn301", Value::list(), 0, "<msn3010>"}));
    the<legacy::MissionFlags>().Halloween2015EnemyList = {"ene1", "ene2"};
    run("msn284", "fail");
    // Here the list of enemies takes the place of the mission ID, both as an argument and in the
    // signature.
    EXPECT_EQ(reported("HalloweenEvent2015.finishBattle"),
              Value({"", {"ene1", "ene2"}, Value::list(), 1, "<ene1,ene21>"}));
    EXPECT_FALSE(the<legacy::MissionFlags>().showHalloween2015Reward);
    // This covers all three runs: a service of its own replaces the usual save.
    EXPECT_TRUE(gateway.take("CharacterService.updateCharacter").empty());
}

TEST_F(MissionResult, AFailureIsToldAndCounted)
{
    run("msn5", "fail");
    EXPECT_THAT(heard(), testing::IsSupersetOf({"step 0", "showInfo text 410"}));
    EXPECT_EQ(the<legacy::Outside>().confirmation->clip.currentLabel(), "deadPopup");
    EXPECT_EQ(player().checkMissionRecord("msn5")["fail"], 1);
    EXPECT_EQ(player().xp(), 0);
    // A failure is saved too, although it pays nothing.
    EXPECT_EQ(gateway.take("CharacterService.updateCharacter").size(), 1u);
    // A second failure after the end must not count again, so the record stays at 1.
    mission.failMission(); // it has ended
    EXPECT_EQ(player().checkMissionRecord("msn5")["fail"], 1);
}

TEST_F(MissionResult, AnExamIsTracked)
{
    player().setClassSkillListArr("skill2003");
    // The stage goes into the name of the tracked event: 2 gives Part2Fail.
    script->setting.set("curStage", 2);
    run("msn200", "fail");
    EXPECT_THAT(heard(), testing::IsSupersetOf({testing::HasSubstr("eventTracking ExamFailFree Exam_new msn200"),
                                                testing::HasSubstr("eventTracking Part2Fail Exam_new msn200")}));
    // The log was emptied by the check before, so the failure of msn200 can't be found here. This
    // exam tracks no such event for a failure, but does track its success.
    run("msn266", "fail");
    EXPECT_THAT(heard(), Not(Contains(testing::HasSubstr("ExamFail"))));
    run("msn266", "finish");
    EXPECT_THAT(heard(), testing::IsSupersetOf({testing::HasSubstr("eventTracking ExamSuccessFree Exam_new msn266"),
                                                testing::HasSubstr("eventTracking Try1_Free Exam_new msn266")}));
}

TEST_F(MissionResult, ClassSkillsAreSetAsideForSomeBattles)
{
    player().setClassSkillListArr("skill2003");
    run("msn200", "fail"); // without such a battle
    EXPECT_EQ(player().getClassSkillListArr(), QStringList("skill2003"));
    // Hiding leaves the mission running, where run would have ended it, so the list can be seen
    // while it is set aside. The failure afterwards brings it back.
    begin("msn205", {{event("hide")}});
    EXPECT_TRUE(player().getClassSkillListArr().isEmpty());
    mission.failMission();
    EXPECT_EQ(player().getClassSkillListArr(), QStringList("skill2003"));
}

} // namespace
