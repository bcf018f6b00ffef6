/*
 * Checks enemies and hired helpers whose looks, values and moves come from a loaded movie. The
 * fixture registers a movie that defines a crow with both registries; crow() builds a fighter from
 * it and gives it a place on screen. When setBattleAction() is called without an action, the
 * fighter asks the crow for one unless a debuff holds it, and what it says can be read with
 * heardWords().
 */
#include "legacy/client/objects/Enemy.h"
#include "legacy/client/objects/NPCData.h"
#include "legacy/client/objects/Npc.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/data/AppData.h"
#include "legacy/support/FighterTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;

// Fighters from a movie that defines a crow.
struct MovieFighterTest : FighterTest {
    struct Crow : FighterActionBase {
        Crow()
        {
            // The fighters read their values from here. SP is set to 1500 so that a test can see
            // an enemy ignoring it.
            dbChar.set(DBCharacterData::MAX_HP, 1000);
            dbChar.set(DBCharacterData::MAX_CP, 300);
            dbChar.set(DBCharacterData::LEVEL, 80);
            dbChar.set(DBCharacterData::SP, 1500);
            rewardGold = 12;
        }
        Value getBattleAction() override { return action; }
        Value getEffectResistance() const override { return Value::list({"poison"}); }
        // Open to the tests, which change it to steer what the crow chooses next.
        Value action = Value::record({{"action", "peck"}});
    };
    struct Movie : LoadedMovie {
        // A new crow is made on each call, so fighters from one movie do not share an action base.
        // An unknown class gives null, which is how a failing movie is played.
        MovieObjectPtr create(const QString& className) const override
        {
            if (className == "Crow")
                return std::make_shared<Crow>();
            return className == "StaticFullBody" ? std::make_shared<MovieObject>(Clip::container("still")) : nullptr;
        }
    };

    MovieFighterTest()
    {
        screen.add(Clip::container("petStatus"));
        context.the<EnemyRegistry>().addEnemySwf("crows", std::make_shared<Movie>());
        context.the<NpcRegistry>().addNpcSwf("crows", std::make_shared<Movie>());
    }
    static Value entry(const char* movie, const char* className)
    {
        return Value::record({{"swfName", movie}, {"clsName", className}});
    }
    // One helper serves Enemy and Npc, since both are built from a context and an entry.
    template <class Kind>
    std::shared_ptr<Kind> crow(const QString& frame)
    {
        const auto fighter = std::make_shared<Kind>(context, entry("crows", "Crow"));
        fighter->setCharMc(place(frame));
        return fighter;
    }
    static Value debuff(const char* type) { return Value::record({{"type", type}, {"duration", 2}}); }
};

TEST_F(MovieFighterTest, EachIsOneOfItsOwn)
{
    const auto first = crow<Enemy>("partyMc_1"), second = crow<Enemy>("partyMc_2");
    EXPECT_EQ(first->maxHP(), 1000u);
    EXPECT_EQ(first->hp(), 1000u);
    EXPECT_EQ(first->maxCP(), 300u);
    // An enemy has no SP, whatever its movie says.
    EXPECT_EQ(first->maxSP(), 0u);
    EXPECT_EQ(first->sp(), 0u);
    EXPECT_EQ(first->rewardGold(), 12u);
    EXPECT_EQ(first->effectResistance, Value::list({"poison"}));
    EXPECT_EQ(first->getStaticFullBody().name(), "still");
    // The second fighter must keep its full 1000, which would fail if both drew on one set of
    // values.
    first->updateHP(-400);
    EXPECT_EQ(second->hp(), 1000u);
    EXPECT_NE(first->getActionBase(), second->getActionBase());

    const auto helper = crow<Npc>("partyMc_1");
    EXPECT_EQ(helper->hp(), 1000u);
    EXPECT_EQ(helper->getStaticFullBody().name(), "still");
}

TEST_F(MovieFighterTest, WhoseMovieFailsIsLeftOut)
{
    const BattleLaunch& launch = context.the<BattleLaunch>();
    EXPECT_TRUE(launch.createEnemy(entry("crows", "Crow")));
    // The movie is there but lacks the class; in the next check the movie itself is not
    // registered. Both give null.
    EXPECT_FALSE(launch.createEnemy(entry("crows", "Raven")));
    EXPECT_FALSE(launch.createEnemy(entry("lost", "Crow")));
    // A helper built directly exists all the same, so its user has to ask isLoaded().
    EXPECT_FALSE(Npc(context, entry("lost", "Crow")).isLoaded());
}

TEST_F(MovieFighterTest, ItsMovieChoosesUnlessADebuffHoldsIt)
{
    // Each listed debuff holds the enemy, but only bundle and skill_377 hold the helper, who then
    // says text 325. The enemy speaks for bl_meridians_seal alone; with bundle added it passes in
    // silence.
    const struct {
        std::vector<const char*> debuffs;
        const char* enemy;
        Words enemySays;
        const char* helper;
        Words helperSays;
    } cases[] = {
        {{}, "peck", {}, "peck", {}},
        {{"bundle"}, "pass", {}, "pass", {"word: text 325"}},
        {{"skill_377"}, "pass", {}, "pass", {"word: text 325"}},
        {{"meridians_seal"}, "pass", {}, "peck", {}},
        {{"ecstatic_sound"}, "pass", {}, "peck", {}},
        {{"bl_meridians_seal"}, "pass", {"word: text 743"}, "peck", {}},
        {{"bl_meridians_seal", "bundle"}, "pass", {}, "pass", {"word: text 325"}},
    };
    const auto enemy = crow<Enemy>("partyMc_1");
    const auto helper = crow<Npc>("partyMc_2");
    const auto act = [&](CharacterBattle& fighter, const std::vector<const char*>& debuffs) {
        // The fighters are reused, so the debuffs of the previous case have to go first.
        fighter.resetBuff();
        for (const char* type : debuffs)
            fighter.setBattleDebuff(debuff(type));
        // Throws away words spoken while the debuffs were put on, so that only those of the action
        // are compared.
        heardWords();
        fighter.setBattleAction();
        return fighter.getBattleAction()["action"].toString();
    };
    for (const auto& [debuffs, enemyActs, enemySays, helperActs, helperSays] : cases) {
        SCOPED_TRACE(debuffs.empty() ? "free" : debuffs[0]);
        EXPECT_EQ(act(*enemy, debuffs), enemyActs);
        EXPECT_EQ(heardWords(), enemySays);
        EXPECT_EQ(act(*helper, debuffs), helperActs);
        EXPECT_EQ(heardWords(), helperSays);
    }
}

TEST_F(MovieFighterTest, AnEnemyMayActOnItself)
{
    const auto enemy = crow<Enemy>("partyMc_1");
    const FighterPtr hero = fighter();
    battle.setDefender(hero);
    enemy->setBattleAction();
    EXPECT_EQ(battle.getDefender(), hero);
    // The action base is handed out as its base type, hence the cast to reach the crow's action.
    // With the target self the enemy takes the hero's place as defender.
    std::static_pointer_cast<Crow>(enemy->getActionBase())->action.set("target", "self");
    enemy->setBattleAction();
    EXPECT_EQ(battle.getDefender(), enemy);

    enemy->updateHP(-100);
    // A dmg with a debuff as its effect does not heal: 1000 - 100 stays 900.
    enemy->setBattleAction(Value::record({{"action", "peck"}, {"dmg", 70}, {"effect", debuff("poison")}}));
    EXPECT_EQ(enemy->hp(), 900u);
}

// The rules and the screen hand it the same action several times.
TEST_F(MovieFighterTest, AnEnemyHealsItselfOnceAnAction)
{
    const auto enemy = crow<Enemy>("partyMc_1");
    enemy->updateHP(-400);
    // From 600 each round adds 150 once: 750, then 900, then 1050 cut to the maximum of 1000.
    for (const unsigned hp : {750u, 900u, 1000u}) {
        // A new record is made each round. Its content equals the last one, yet it counts as a new
        // action and heals again; handing over the same record three times does not.
        const Value action = Value::record({{"action", "preen"}, {"dmg", 150}, {"effect", "healing"}});
        for (int time = 0; time < 3; ++time)
            enemy->setBattleAction(action);
        EXPECT_EQ(enemy->hp(), hp);
    }
}

TEST_F(MovieFighterTest, HelpersForHireHaveNamesInThePlayersLanguage)
{
    NPCData& helpers = context.the<NPCData>();
    const auto names = [](const Value& all) {
        return QStringList{all[0]["name"].toString(), all[1]["name"].toString()};
    };
    // Taken before the language changes, to compare with the list for PT at the end.
    const Value english = helpers.npcArr();
    EXPECT_EQ(english.size(), 7);
    // The number of the icon does not follow the key of the helper.
    EXPECT_EQ(helpers.npcData()["7"]["icon"], "NpcIcon_9");
    AppData::lang = AppData::ZH;
    // npcArr() keeps its Latin names under ZH, while npcForceArr() is translated and has the first
    // two the other way round. A caller must not match the two lists by position.
    EXPECT_THAT(names(helpers.npcArr()), ElementsAre("Ryuma", "Gekko"));
    EXPECT_THAT(names(helpers.npcForceArr()), ElementsAre("月光", "龍馬"));
    AppData::lang = AppData::CN;
    EXPECT_THAT(names(helpers.npcForceArr()), ElementsAre("月光", "龙马"));
    // PT has no names of its own here, so npcForceArr() gives the same list as npcArr(), order
    // included.
    AppData::lang = AppData::PT;
    EXPECT_EQ(helpers.npcForceArr(), english);
}

} // namespace
