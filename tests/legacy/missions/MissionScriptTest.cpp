/*
 * Plays scripts step by step and checks what the mission asks of them, where the timeline goes and
 * what is logged. A game event fetches the next step, and the step's events then run in order.
 * Dialogues and cinematics interrupt this, until dialogueFinish or finishCinematics carries on
 * with the event after them. Other tests follow the signature that builds up over a run, pausing,
 * failing functions and scripts that don't fit.
 */
#include "legacy/client/objects/AICharacter.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/client/shell/Party.h"
#include "legacy/missions/MissionTest.h"

namespace {

using legacy::MissionData, legacy::Timeline;
using testing::ElementsAre, testing::IsEmpty;

using MissionScript = MissionTest;

TEST_F(MissionScript, EventsArePlayedOneAfterTheOtherAndThenTheMapGoesOn)
{
    // The first list is step 0, the second step 1. The end event closes the first step, so the
    // text after it is not shown.
    begin("msn5", {{event("text", {{"text", "Who goes there?"}}), event("text", {{"text", "Nobody."}}),
                    event("mc", {{"name", "Arrival"}, {"fn", "dress"}}), event("end", {{"fn", "remember"}}),
                    event("text", {{"text", "Never reached"}})},
                   {event("text", {{"text", "Again you?"}})}});
    EXPECT_THAT(heard(), ElementsAre("step 0", "dialogue Who goes there?"));
    // The argument is the index of the last event shown. After 1 the mission goes on with event 2,
    // the cinematic, and gives its clip to the function.
    mission.dialogueFinish(1); // the box went on to the second by itself
    EXPECT_THAT(heard(), ElementsAre("dress Arrival"));
    EXPECT_EQ(screen(), Timeline::MC_PLAYER);
    mission.finishCinematics();
    EXPECT_THAT(heard(), ElementsAre("remember"));

    // Index 4 is the last event of the step, so nothing is left to play and the map returns.
    mission.dialogueFinish(4);
    EXPECT_EQ(screen(), Timeline::MAP);
    heard();
    EXPECT_TRUE(mission.dispatchGameEvent("EnterMap"));
    EXPECT_THAT(heard(), ElementsAre("step 1 EnterMap", "dialogue Again you?"));
    // There is no step 2, and the answer false tells the caller that the mission did nothing with
    // the event.
    EXPECT_FALSE(mission.dispatchGameEvent("EnterMap")); // the script has nothing more to say
}

TEST_F(MissionScript, TheFirstEventOfAStepDecidesWhatHappens)
{
    const Value enemies = {Value::record({{"swfName", "goose"}})};
    struct {
        const char* type;
        // INIT is where each case starts, so it means that the event left the timeline alone.
        const char* screen;
        // The step moves on by one as the event is played, except for the battle button, which
        // leaves it at 0.
        unsigned nextStep;
    } const cases[] = {
        {MissionData::EVT_BATTLE, Timeline::INIT, 1},
        {MissionData::EVT_BATTLE_BUTTON, Timeline::INIT, 0},
        {MissionData::EVT_MAP_MISSION, Timeline::MAP_MISSION, 1},
        {MissionData::EVT_ENGAGE, Timeline::ENGAGE, 1},
        {MissionData::EVT_MC, Timeline::MC_PLAYER, 1},
        {MissionData::EVT_END, Timeline::INIT, 1},
        {MissionData::EVT_HIDE, Timeline::INIT, 1},
        {"no such event", Timeline::INIT, 1},
    };
    for (const auto& [type, where, nextStep] : cases) {
        SCOPED_TRACE(type);
        document.gotoAndStop(Timeline::INIT);
        // A mission that is still running would not start over under the same ID, so each case has
        // to clear the one before.
        mission.clearMission();
        // Just the battle gets enemies; the other types receive an empty list.
        const Value met = type == QString(MissionData::EVT_BATTLE) ? enemies : Value::list();
        begin("msn5", {{event(type, {{"enemies", met}, {"fn", "not yet"}, {"name", "Arrival"}})}});
        awaitLoads();
        EXPECT_EQ(screen(), where);
        EXPECT_EQ(mission.curMissionStep, nextStep);
    }
    // The enemies of the first case are still the ones set for battle after all the others have
    // run.
    EXPECT_TRUE(the<legacy::BattleLaunch>().getEnemy().isSameAs(enemies));
}

TEST_F(MissionScript, ThePlayerFightsACopyOfThemselves)
{
    the<legacy::Party>().setMainChar(legacy::DBCharacter());
    const Value profile = Value::record({{"character_name", "Mo"}}); // who has 100 of everything, like all others
    gateway.answers["CharacterDAO.getCharacterProfileById"] = Value::record({{"status", "1"}, {"result", profile}});
    // The fraction of a modifier is dropped: 2.9 counts as 2 and turns 100 HP into 200, while 1
    // leaves CP at 100.
    begin("msn5", {{event("battle", {{"enemySelf", {Value::record({{"hpmod", 2.9}, {"cpmod", 1}, {"ispet", 1}})}}})}});
    // The profile has to come from the server first, so the indicator stays up until the reply is
    // in.
    EXPECT_TRUE(indicator->isShown);
    awaitReplies();
    EXPECT_FALSE(indicator->isShown);
    // Must stop the test on failure, because the next line reads the first element.
    ASSERT_EQ(the<legacy::BattleLaunch>().getAIChars().size(), 1u);
    const legacy::DBCharacter copy = the<legacy::BattleLaunch>().getAIChars()[0]->getDBChar();
    EXPECT_EQ(copy["character_id"], 1);
    EXPECT_EQ(copy["character_name"], "Mo");
    EXPECT_EQ(copy["character_hp"], 200);
    EXPECT_EQ(copy["character_max_hp"], 200);
    EXPECT_EQ(copy["character_cp"], 100);
}

TEST_F(MissionScript, AFunctionThatFailsStopsNothing)
{
    begin("msn5", {{event("mc", {{"name", "Arrival"}, {"fn", "broken"}})}});
    // The timeline moves to the cinematic although its function threw. The log says step 1, as the
    // step has already been counted on.
    EXPECT_EQ(screen(), Timeline::MC_PLAYER);
    EXPECT_THAT(legacy::Out::logger,
                ElementsAre("Out :: Error :: Mission :: playCinematics :: Step 1 :: it is broken"));
    awaitErrands();
    EXPECT_EQ(gateway.take("ReportService.reportLogDump").size(), 1u);

    mission.clearMission();
    begin("msn5", {{event("hide"), event("end", {{"fn", "broken"}})}});
    // Goes on after the hide event at index 0 and so reaches the end event, whose failure is
    // logged under the function's own name.
    mission.dialogueFinish(0);
    EXPECT_EQ(legacy::Out::logger.last(), "Out :: Error :: Mission :: broken :: it is broken");
    mission.clearMission();
    mission.setEventData({event("mc", {{"name", "Arrival"}})}); // there is nothing to play it from
}

TEST_F(MissionScript, TheSignatureLinksTheStepsOfOneRun)
{
    // Single letters keep the signature readable. The brackets mark what is hashed, so nested ones
    // show each earlier signature inside the next.
    mission.stateWords = {.start = "S", .mission = "m", .data = "d", .complete = "c", .separator = "|"};
    mission.startState();
    EXPECT_EQ(mission.stateHash, "<S>");
    begin("msn5", {{event("hide")}, {event("hide")}});
    // Beginning adds two links. The inner one joins 1, the mission word, the object's text, the
    // separator and the start signature; the outer one puts 2 and the data word before that.
    EXPECT_EQ(mission.stateHash, "<2d<1m[object ]|<S>>>");
    mission.dispatchGameEvent("EnterMap");
    // Setting the running mission again neither extends the signature nor returns to step 0.
    mission.setMission("msn5", script); // it runs already
    EXPECT_EQ(mission.stateHash, "<2d<1m[object ]|<S>>>");
    EXPECT_EQ(mission.curMissionStep, 2u);
}

TEST_F(MissionScript, APausedMissionDoesntStart)
{
    script->steps = {{event("hide")}};
    mission.setMission("msn5", script);
    mission.pause();
    mission.start();
    // Nothing is asked of the script while the mission is paused.
    EXPECT_THAT(heard(), IsEmpty());
    mission.resume();
    mission.start();
    EXPECT_THAT(heard(), ElementsAre("step 0"));
}

TEST_F(MissionScript, AWrongMovieIsLoggedAndThoseWithoutAMissionAreRefused)
{
    the<legacy::GameTables>().MISSION_DATA = Value::record(
        {{"msn5", Value::record({{"swfName", "mission_7"}})}, {"msn6", Value::record({{"swfName", "mission_6"}})}});
    // The number in the movie's name agrees with the ID, so nothing is logged.
    mission.setMission("msn6", std::make_shared<Script>(*this));
    EXPECT_THAT(legacy::Out::logger, IsEmpty());
    // A name that disagrees is logged, but the mission is still set. Without a script it is
    // refused, and msn5 stays the current one.
    mission.setMission("msn5", script);
    mission.setMission("msn8", nullptr);
    EXPECT_THAT(legacy::Out::logger, ElementsAre("Out :: Error :: Mission :: Error >> 1105",
                                                 "Out :: Error :: Mission :: There is no script for msn8"));
    EXPECT_EQ(mission.curMissionID, "msn5");
}

} // namespace
