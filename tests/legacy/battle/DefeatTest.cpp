/*
 * Ends local battles by flight or death and checks what the player is told, which services are
 * called and where he lands. fight sets up one enemy; flee and fall bring the hero into his final
 * state and run actionFinish_CB, which decides what follows. Replies come later, so calls waits
 * for them before it hands over the log and empties it. Battle, flags and party are shared, so
 * what one step leaves there is seen by the next.
 */
#include "legacy/client/battle/ActionFinish.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/shell/Panel.h"
#include "legacy/support/BattleTest.h"

namespace {

using namespace legacy;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

struct LegacyDefeat : BattleTest {
    LegacyDefeat()
    {
        document.gotoAndStop(Timeline::BATTLE);
        tables.ITEM_DATA = Value::record({{"item1", Value::record({{"effect", "smoke"}})}});
    }
    // begin has to run before the defender can be taken from enemyArr. The last line drops what
    // the opening said, so that a test hears only the ending.
    void fight(unsigned subType = BattleData::SUBTYPE_NORMAL, const QString& boss = "")
    {
        battle.subType = subType;
        begin(Battle::TYPE_LOCAL, {enemy()});
        battle.bossId = boss;
        battle.attacker = hero;
        battle.defender = battle.enemyArr[0];
        heard();
    }
    // The constructor's table gives item1 the smoke effect, and finishing an action with it is the
    // flight.
    void flee()
    {
        hero->setBattleAction(Value::record({{"action", "item"}, {"item", "item1"}}));
        the<ActionFinish>().actionFinish_CB();
    }
    // The balance decides whether a revival for 50 tokens can be offered. updateHP takes a change
    // and not a new value, so the whole HP is given as a loss; the cast comes before the minus, as
    // an unsigned HP would wrap.
    void fall(int tokens)
    {
        the<Account>().setBalance(tokens);
        hero->updateHP(-int(hero->hp()));
        hero->isDead = true;
        hero->setBattleAction(nullptr);
        the<ActionFinish>().actionFinish_CB();
    }
    // The services that were called, without those that every battle calls.
    Log calls()
    {
        awaitReplies();
        Log services;
        for (const auto& call : std::exchange(gateway.calls, {}))
            if (call.service != "Achievement.flushBattleStat")
                services.push_back(call.service.toStdString());
        return services;
    }

    // A reference to the shared flags, so assigning to it changes them for the game as well.
    BattleFlags& flags = the<BattleFlags>();
};

// ---- Flight

TEST_F(LegacyDefeat, WhoFleesIsBackInTheVillage)
{
    fight();
    flee();
    EXPECT_THAT(heard(), Contains("showInfo text 206"));
    EXPECT_EQ(document.currentLabel(), "map");
    EXPECT_FALSE(battle.battleMc);
    EXPECT_THAT(calls(), IsEmpty());
}

TEST_F(LegacyDefeat, TheServerHearsOfSomeFlights)
{
    // The calls are compared in order. enemy309 in the list of bosses adds the boss reward and the
    // old hunting its own service, each before the character is saved.
    const struct {
        const char* about;
        const char* boss;
        std::function<void(BattleFlags&)> setting;
        Log calls;
    } cases[] = {
        {"a boss", "enemy20", [](auto&) {}, {"CharacterService.updateCharacter"}},
        {"an event's boss",
         "enemy20,enemy309",
         [](auto&) {},
         {"ItemDAO.getBossReward", "CharacterService.updateCharacter"}},
        {"the old hunting",
         "enemy20",
         [](BattleFlags& flags) { flags.isOldHunting = true; },
         {"EudemonGarden.finishHunting", "CharacterService.updateCharacter"}},
    };
    for (const auto& [about, boss, setting, called] : cases) {
        SCOPED_TRACE(about);
        fight(BattleData::SUBTYPE_BOSS, boss);
        setting(flags);
        flee();
        EXPECT_EQ(calls(), called);
        EXPECT_FALSE(indicator->isShown);
        EXPECT_FALSE(flags.isOldHunting.toBool());
    }
}

TEST_F(LegacyDefeat, TheTutorialDecidesWhatAFlightMeans)
{
    fight();
    // During this mission the smoke ends nothing: the battle stays on the screen and no word is
    // said.
    the<Mission>().curMissionID = "msn0";
    flee();
    EXPECT_TRUE(battle.battleMc);
    EXPECT_THAT(heard(), IsEmpty());
}

// ---- Defeat

TEST_F(LegacyDefeat, TheDeadMayBuyTheirWayBack)
{
    fight();
    fall(50);
    EXPECT_THAT(heard(), ElementsAre("showConfirmation Do you want to revive by using 50 token? (Revert 30% HP) true"));
    // The answer has to lie ready before the player agrees. Its token count of 0 becomes the new
    // balance.
    gateway.answers["CharacterService.reviveBattleCharacter"] =
        Value::record({{"status", 1}, {"update_inventory", Value::record({{"token", 0}})}});
    answer(0);
    // Shown while the call is open. The next line waits for the reply, which hides it and revives
    // the hero.
    EXPECT_TRUE(indicator->isShown);
    EXPECT_THAT(calls(), ElementsAre("CharacterService.reviveBattleCharacter"));
    EXPECT_FALSE(indicator->isShown || hero->isDead);
    // Rounded and not cut: a maxHP of 156 gives 46.8 and so 47.
    EXPECT_EQ(hero->hp(), unsigned(std::lround(hero->maxHP() * 0.3)));
    EXPECT_EQ(the<Account>().getAccountBalance(), 0);
    EXPECT_EQ(told()["state"], "action_finish");
}

TEST_F(LegacyDefeat, WhoCantPayOrWontHasLost)
{
    fight();
    // One token short of the price, so the battle is lost without a question. With 50 the question
    // comes, and answer(1) turns it down.
    fall(49);
    EXPECT_THAT(heard(), ElementsAre("battle_lose"));
    fall(50);
    heard();
    flags.challengedFriends = Value{12, 34};
    answer(1);
    EXPECT_THAT(heard(), ElementsAre("battle_lose"));
    EXPECT_TRUE(flags.challengedFriends.isEmpty());
    // The log covers both defeats, and still the character is saved once.
    EXPECT_THAT(calls(), ElementsAre("CharacterService.updateCharacter"));
}

TEST_F(LegacyDefeat, ALostBossBattleIsToldOnce)
{
    using Setting = std::function<void(BattleFlags&)>;
    // The second case sets both flags, and the old hunting wins over the crew war.
    const std::pair<const char*, Setting> cases[] = {
        {"ItemDAO.getBossReward", [](auto&) {}},
        {"EudemonGarden.finishHunting", [](BattleFlags& flags) { flags.isOldHunting = flags.isNewClanWar = true; }},
        {"CrewWar.finishLandHunt", [](BattleFlags& flags) { flags.isNewClanWar = true; }},
    };
    for (const auto& [service, setting] : cases) {
        fight(BattleData::SUBTYPE_BOSS, "enemy20");
        // Without this, isOldHunting from the second case could decide the third.
        flags = {};
        setting(flags);
        fall(0);
        EXPECT_TRUE(indicator->isShown);
        EXPECT_THAT(calls(), ElementsAre(service, "CharacterService.updateCharacter"));
        EXPECT_FALSE(indicator->isShown || flags.isNewClanWar);
    }
}

TEST_F(LegacyDefeat, AfterACrewWarThePartyIsItsOldSelf)
{
    // The party to return to is kept here as plain records, while partyMembers holds somebody
    // else, so that Wren's return can be seen.
    the<Party>().recruitFriendTmpData = {record({{Key::ID, 8}, {Key::NAME, "Wren"}})};
    the<Party>().partyMembers = {enemy()};
    flags.isNewClanWar = true;
    fight(BattleData::SUBTYPE_BOSS, "enemy20");
    flee();
    EXPECT_THAT(calls(), ElementsAre("CrewWar.finishLandHunt", "CharacterService.updateCharacter"));
    EXPECT_EQ(the<Panel>().getCurPanelName(), "newclan_village");
    EXPECT_EQ(document.currentLabel(), "panel");
    ASSERT_THAT(the<Party>().partyMembers, SizeIs(1));
    EXPECT_EQ(the<Party>().partyMembers[0]->getName(), "Wren");
    EXPECT_FALSE(flags.isNewClanWar);
    EXPECT_EQ(the<EventState>().extraData["crew_merit"], 2);
}

} // namespace
