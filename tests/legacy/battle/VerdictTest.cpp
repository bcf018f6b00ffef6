/*
 * Ends battles through callBattleFinishHAV and checks what follows: the request that reaches the
 * gateway, compared as one comma-separated string, and the flags, gains and messages left for the
 * player. A test begins a battle, adjusts the battle and its flags, then finishes it; awaitReplies
 * comes before the gateway is read. The flags, party and event state belong to the shared context,
 * so whatever one case leaves behind is still there for the next case in the same test.
 */
#include "legacy/client/battle/BattleFinish.h"
#include "legacy/client/battle/FinishRequests.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/objects/Npc.h"
#include "legacy/support/BattleTest.h"

namespace {

using namespace legacy;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

struct LegacyVerdict : BattleTest {
    // Someone has to win, so a loss is a result whose winner is "5" in place of this player's id.
    // The fields in more are set last and can replace winnerIDs.
    void finish(bool won, std::initializer_list<Value::Field> more = {})
    {
        Value result = Value::record({{"winnerIDs", Value::list({won ? QString::number(id) : "5"})}});
        for (const auto& [key, value] : more)
            result.set(key, value);
        the<BattleFinish>().callBattleFinishHAV(result);
    }
    // Gain lists are keyed by player id as text, so a bare amount is put under this player's id
    // first.
    static Value mine(const Value& gain) { return Value::record({{QString::number(id), gain}}); }

    // A reference, so that assigning flags = {} resets the context's own flags and not a copy.
    BattleFlags& flags = the<BattleFlags>();
};

TEST_F(LegacyVerdict, ABossBattleIsToldAsItWasFought)
{
    using Setting = std::function<void(LegacyVerdict&)>;
    // The setting picks the request: isNewClanWar, isOldHunting or neither. In the first row 31,32
    // are the recruited members and 3 is selectedNewClanWar; the last key text joins the same
    // values with nothing between them, so "item4,item5", "31,32", "3" and "0" become
    // item4,item531,3230.
    const struct {
        const char* service;
        Setting setting;
        const char* arguments;
    } cases[] = {
        {"CrewWar.finishLandHunt", [](LegacyVerdict& test) { test.flags.isNewClanWar = true; },
         "key,item4,item5,31,32,3,0,key<1>,key<item4,item531,3230>"},
        {"ItemDAO.getBossReward", [](auto&) {}, "key,key<enemy309|0|tower,1>,enemy309,0,tower,1"},
        {"ItemDAO.getBossReward",
         [](LegacyVerdict& test) {
             // In this mode the round 6, a 0, the level 30 and the battle id b2 go in before the
             // closing 1, both in the key text and in the arguments, so the two have to change
             // together.
             test.flags.battleModeSpecial = true;
             test.flags.battleId = "b2";
             test.battle.battleRoundCounter = 6;
             test.battle.specialHpData = Value::record({{"lv", 30}});
         },
         "key,key<enemy309|0|tower,6,0,30,b2,1>,enemy309,0,tower,6,0,30,b2,1"},
        {"EudemonGarden.finishHunting", [](LegacyVerdict& test) { test.flags.isOldHunting = true; },
         "key,8,item4,item5,0,key<80>"},
    };
    for (const auto& [service, setting, arguments] : cases) {
        SCOPED_TRACE(arguments);
        begin(Battle::TYPE_LOCAL, {enemy()});
        battle.subType = BattleData::SUBTYPE_BOSS;
        battle.bossId = "enemy309";
        battle.roomId = 8;
        battle.seal_enemy = true;
        battle.connectingAmf = false;
        // Cleared before the setting runs; otherwise isNewClanWar from the first row would still
        // hold in the later ones.
        flags = {};
        flags.eventBattleMethod = "tower";
        flags.selectedNewClanWar = 3;
        hero->itemUsedInBattle = {"item4", "item5"};
        the<Party>().recruitedMembers = {31, 32};
        the<EventState>().extraData = Value::record({{"crew_merit", 5}});
        setting(*this);
        // The party needs a member here, or finding it empty after the finish would prove nothing.
        the<Party>().partyMembers = {enemy()};

        finish(true);
        finish(true); // the first request counts
        EXPECT_TRUE(indicator->isShown);
        EXPECT_THAT(the<Party>().partyMembers, IsEmpty());
        EXPECT_FALSE(flags.isOldHunting.toBool());
        // The row with isNewClanWar earns 10 on top of the 5 set above, and the second finish must
        // not make it 25.
        EXPECT_EQ(the<EventState>().extraData["crew_merit"], flags.isNewClanWar ? 15 : 5);
        awaitReplies();
        const auto calls = gateway.take(service);
        // ASSERT rather than EXPECT, because calls[0] must not be read from an empty list.
        ASSERT_THAT(calls, SizeIs(1));
        EXPECT_EQ(calls[0].toString(), arguments);
    }
}

TEST_F(LegacyVerdict, AfterAnEventItsBossesPayAsBefore)
{
    // Calls the request directly, with no battle finished. The empty id leaves an empty field, and
    // a 1 stands where the won battles above send 0.
    the<FinishRequests>().getBossReward(FinishRequests::LostOrFled, {}, false);
    awaitReplies();
    EXPECT_EQ(gateway.take("ItemDAO.getBossReward").at(0).toString(), "key,key<|1|>,,1");
}

TEST_F(LegacyVerdict, AClanHearsOfAShortBattleRoundByRound)
{
    battle.subType = BattleData::SUBTYPE_CLAN;
    // The outcome goes out as 1 for a win and 2 for a loss. Round 6 sends an empty text, round 3
    // sends "Round 3 || ", and the key text repeats outcome and text without a separator.
    const struct {
        bool won;
        unsigned round;
        const char* arguments;
    } cases[] = {{true, 6, "key,key<1>,1,,key<1key>"}, {false, 3, "key,key<2>,2,Round 3 || ,key<2Round 3 || key>"}};
    for (const auto& [won, round, arguments] : cases) {
        begin(Battle::TYPE_LOCAL, {enemy()});
        battle.connectingAmf = false;
        battle.round = round;
        finish(won);
        awaitReplies();
        EXPECT_EQ(gateway.take("ClanWar.generateBattleResult").at(0).toString(), arguments);
    }
}

TEST_F(LegacyVerdict, PlayersGainWhatTheServerSays)
{
    begin(Battle::TYPE_NETWORK, {enemy()});
    heard();
    finish(true, {{"currencyGainList", mine(0)}, {"pointGainList", mine(12)}, {"reward", mine(Value{"xp40"})}});
    EXPECT_THAT(heard(), Contains("gotoPvPWin"));
    // The currency gain is 0 and is still displayed: an entry for the player is enough, whatever
    // its amount.
    EXPECT_TRUE(battle.pvpshowMyDisconnectText && battle.pvpCurrencyGainDisplay && battle.bWaitingToStartRematch);
    EXPECT_EQ(battle.myPointGain, 12);
    EXPECT_EQ(battle.myPvEReward, Value{"xp40"});

    finish(false);
    EXPECT_THAT(heard(), Contains("gotoPvPLose"));
    // This result brings no gain lists, so the displays must not linger from the win before it.
    EXPECT_FALSE(battle.pvpshowMyDisconnectText || battle.pvpPointGainDisplay);
    EXPECT_TRUE(battle.myPvEReward.isMissing()); // nothing is paid twice

    finish(true, {{"disconnect", 8}});
    EXPECT_THAT(heard(), Contains("showInfo text 214"));
    awaitReplies();
}

} // namespace
