/*
 * Ends battles and checks what remains: clips, fighters, flags and times after battleFinish(), the
 * error report when one step fails, the way back into a fight between the same players, and the
 * calls that create a new character. Each test begins a battle, spoils the state that should be
 * put right, and then runs finish() or gotoBattle(). Calls to the server are answered later, so
 * awaitReplies() has to run before their results are read.
 */
#include "legacy/client/battle/TearDown.h"
#include "legacy/client/data/Data.h"
#include "legacy/client/outside/MapMenuMovie.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/client/shell/Umbravel.h"
#include "legacy/support/BattleTest.h"

namespace {

using namespace legacy;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

struct LegacyTearDown : BattleTest {
    // The namespace is needed: inside a fixture the plain name TearDown finds the member function
    // of testing::Test and not this type.
    void finish() { the<legacy::TearDown>().battleFinish(); }
};

TEST_F(LegacyTearDown, NothingOfABattleIsLeft)
{
    const auto boar = enemy();
    begin(Battle::TYPE_NETWORK, {boar});
    // Gives the holder something to lose, so the count of 0 afterwards means that it was emptied.
    screen->clip["specialHolder"].add(Clip::container());
    battle.bossId = "enemy309";
    battle.seal_enemy = true;
    // Puts the start 600'000 back on the battle's own clock. The length measured at the end must
    // come near that, with 10'000 allowed for the time the test itself takes.
    battle.start_battle_time = int(Battle::getTimeStamp() - 600'000);
    the<BattleFlags>().actionChecker = false;
    hero->setBattleBuff(Value::record({{"type", "guard"}, {"duration", 3}}));
    finish();
    EXPECT_EQ(screen->clip.currentLabel(), "idle");
    EXPECT_EQ(screen->clip["specialHolder"].childCount(), 0);
    // All four have to be false for this to pass, so one clip or buff left over is enough to fail
    // it. In the next check actionChecker is negated, as it must be true again.
    EXPECT_FALSE(battle.battleMc || boar->charMc || hero->charMc || hero->isBattleBuffActive("guard"));
    EXPECT_FALSE(battle.seal_enemy || battle.onBattleMusic || !the<BattleFlags>().actionChecker);
    EXPECT_THAT(battle.enemyArr, IsEmpty());
    EXPECT_EQ(battle.bossId, "");
    EXPECT_NEAR(battle.whole_battle_time, 600'000, 10'000);
}

TEST_F(LegacyTearDown, OneFailureDoesntKeepTheRest)
{
    // Throws in the middle of the teardown. The steps run apart from each other: the failure is
    // logged with its step number, and the clips are still released.
    struct Menu : MapMenuMovie {
        void hideChatInput() override { throw std::runtime_error("it is stuck"); }
    };
    const auto boar = enemy();
    begin(Battle::TYPE_NETWORK, {boar});
    the<Umbravel>().mapMenuMc = std::make_shared<Menu>();
    finish();
    EXPECT_THAT(Out::logger, Contains("Out :: Error :: Battle :: battleFinish :: Step 5 :: it is stuck"));
    EXPECT_FALSE(battle.battleMc || boar->charMc);
    // The report leaves as a call to the gateway, so it is counted only after the replies have
    // been handled; one failure makes one report.
    awaitReplies();
    EXPECT_EQ(gateway.take("ReportService.reportLogDump").size(), 1u);
}

TEST_F(LegacyTearDown, PlayersFightAgainOnTheSameScreen)
{
    const auto rival = fighter(FighterType::TYPE_PVPCHARACTER);
    begin(Battle::TYPE_NETWORK, {rival});
    the<PvpState>().PvpPlayerPost = "tournament";
    // Brings the screen by hand to where a finished fight leaves it: the document still in battle,
    // the clip idle, a result set and the rival hurt.
    document.gotoAndStop(Timeline::BATTLE);
    screen->clip.gotoAndStop("idle");
    battle.battleResult = 1;
    rival->updateHP(-5);
    // Drops what begin() logged, since the check after gotoBattle() matches the whole log.
    heard();
    the<BattleLaunch>().gotoBattle();
    EXPECT_THAT(heard(), ElementsAre("countdown cancelled"));
    EXPECT_EQ(screen->clip.currentLabel(), "init");
    EXPECT_FALSE(screen->clip.find("enemyMc_1").parent());
    // The same fighter object stays in the roster with full HP, but its figure is gone, so nothing
    // may use charMc until the next battle gives it a new one.
    EXPECT_EQ(battle.enemyArr, std::vector<FighterPtr>{rival});
    EXPECT_EQ(rival->hp(), rival->maxHP());
    EXPECT_FALSE(rival->charMc);
    EXPECT_EQ(battle.battleResult, 0u);
    EXPECT_EQ(the<PvpState>().PvpPlayerPlace, "tournament");
}

// ---- The first battle of a character that was made in this run

TEST_F(LegacyTearDown, ANewCharacterIsCreatedAfterItsFirstBattle)
{
    // Only getSkill returns an entry, and other operations give an empty record. This makes skill7
    // known to the tables when the new character's free skill is chosen.
    struct Tables : DataLibrary {
        Value records(const QString& operation, int) const override
        {
            return operation == "getSkill" ? Value::record({{"skill7", Value::record({{"type", "wind"}})}})
                                           : Value::record();
        }
    };
    the<Outside>().data = std::make_shared<Tables>();
    gateway.answers["CharacterDAO.getExtraData"] =
        Value::record({{"status", 1},
                       {"result", Value::record({{"player_pet", Value::list()},
                                                 {"bloodline", Value::list()},
                                                 {"character_create_date", ""}})}});
    the<Party>().isNewChar = the<Party>().isNewCharByCreate = true;
    the<LoginState>().ACCESS_TOKEN = "token";
    // These values come back in the createCharacter call below: the hair and face lose their
    // prefix and become 03_1 and 02_1, the third hair colour is sent as its index 2, and the skin
    // colour 5 as -1.
    hero->updateData(Key::HAIR, "hair_03_1");
    hero->updateData(Key::FACE, "face_02_1");
    hero->updateData(Key::HAIR_COLOR, Data::getHairColorArr()[2]);
    hero->updateData(Key::SKIN_COLOR, 5);
    hero->updateData(Key::SKILLS, Value::list({"skill7"}));
    gateway.answers["CharacterDAO.createCharacter"] = Value::record({{"status", 1}, {"character_id", 4321}});
    begin(Battle::TYPE_LOCAL, {enemy()});
    finish();
    // The indicator is up as soon as the battle is finished and stays until the whole chain of
    // calls is through.
    EXPECT_TRUE(indicator->isShown);
    awaitReplies();
    Log calls;
    // Joins each service and its arguments into one string, so a single match checks the calls,
    // their arguments and their order.
    for (const auto& call : gateway.calls)
        calls.push_back((call.service + ' ' + call.args.toString()).toStdString());
    EXPECT_THAT(calls,
                ElementsAre("CharacterDAO.createCharacter key,Kestrel,0,2,-1,03_1,02_1",
                            "SystemData.getCreateCharacter key,false", "CharacterDAO.getExtraData key,key<1>,token",
                            "CharacterService.selectFreeSkill key,skill7"));
    // The id has to come from the reply, as the character had no such number before it was
    // created.
    EXPECT_EQ(hero->getCharacterId(), 4321);
    EXPECT_FALSE(indicator->isShown || the<Party>().isNewChar);
}

} // namespace
