/*
 * Plays battles against a boar and against another player, on a clock that the tests move by hand,
 * through to the result and what follows it. In LegacyFight the rules decide, fed with rolls that
 * dice lays out turn by turn. In LegacyDuel the test speaks for the server: turn opens a turn,
 * blowTo writes its outcome and play lets the animations run. Each step builds on the one before,
 * up to a rematch with the same rival.
 */
#include "legacy/support/FightTest.h"
#include "legacy/client/battle/BattleResults.h"
#include "legacy/client/battle/PvpResult.h"
#include "legacy/client/objects/PvPCharacter.h"
#include "legacy/support/Dice.h"

namespace {

using namespace legacy;
using testing::Contains;
using testing::ElementsAre;
using testing::IsSupersetOf;

// Whole battles with real fighters and rules, from the launch to the way home.
struct LegacyFight : FightTest {
    LegacyFight()
    {
        tables.WEAPON_DATA = Value::record({{"wpn1", Value::record({{"animation", "attack_01"}, {"damage", 25}})}});
    }

    // Against one boar, which strikes for so much. The player attacks at every turn, until there is something to say.
    void fightBoar(int damage)
    {
        meet(1, [damage] {
            const auto boar = std::make_shared<LivingFigure>(std::initializer_list<Value::Field>{
                {Key::NAME, "Boar"}, {Key::MAX_HP, 60}, {Key::MAX_CP, 10}, {Key::AGILITY, 10}});
            boar->rewardXP = 30;
            boar->rewardGold = 12;
            boar->next = [damage] {
                return Value::record({{"action", "attack"}, {"posType", "melee1"}, {"dmg", damage}});
            };
            return boar;
        });
        // The limit of 1000 steps keeps a battle without an end from hanging the test. The command
        // bar is used only while it is shown, which is when the player may choose.
        for (int moment = 0; moment < 1000 && buttons.empty() && !isDecided(); ++moment) {
            if (battle.isActionBarShow)
                the<CommandBar>().onAttack();
            clock.advance(25);
        }
        clock.advance(1); // the verdict
    }

    // What a turn draws, for either of them. The third roll is the dodge, the fourth a critical hit.
    using Rolls = std::vector<double>;
    // The round brackets make seven rolls of 0.5; braces would make a list of 7 and 0.5. A dodged
    // turn stops after the third and fourth rolls, as there is no blow left to work out.
    const Rolls blow = Rolls(7, 0.5), critical{0.5, 0.5, 0.5, 0, 0.5, 0.5, 0.5}, dodged{0.5, 0.5, 0, 0.5};
    static std::deque<double> dice(std::initializer_list<Rolls> turns)
    {
        // All turns draw from this one row, so a turn that took a roll more or less would shift
        // every later one.
        std::deque<double> rolls{0.1}; // the boar's number
        for (const Rolls& turn : turns)
            rolls.insert(rolls.end(), turn.begin(), turn.end());
        return rolls;
    }
};

TEST_F(LegacyFight, ThePlayerWinsAndTakesTheSpoils)
{
    const int xp = hero->xp();
    const unsigned gold = hero->getGold();
    {
        // The hero opens. His critical 37 and his plain 25 make 62 against the boar's 60 HP, and
        // he dodges the one blow that comes between them.
        const Dice luck(dice({critical, dodged, blow}));
        fightBoar(10);
    }
    EXPECT_THAT(said(),
                ElementsAre("enemyMc_1 critical: 37", "playerMc_1 word: +5title cp", "playerMc_1 word: text 293!",
                            "enemyMc_1 normal: 25", "playerMc_1 word: +5title cp"));
    EXPECT_THAT(heard(), Contains("gotoWin"));
    the<BattleResults>().onShowBattleWin();
    EXPECT_EQ(screen->clip["xpTxt"].text(), "30");
    EXPECT_EQ(hero->xp(), xp + 30);
    EXPECT_EQ(hero->getGold(), gold + 12);
    press("okBtn");
    EXPECT_EQ(document.currentLabel(), "map");
    awaitReplies();
    // The whole victory is saved with a single call.
    EXPECT_EQ(gateway.take("CharacterService.updateCharacter").size(), 1u);
}

TEST_F(LegacyFight, ThePlayerLosesAndIsCarriedHome)
{
    {
        // The boar dodges first and later loses 25 of its 60 HP, so it lives to strike both of its
        // blows of 60.
        const Dice luck(dice({dodged, blow, blow, blow}));
        fightBoar(60);
    }
    EXPECT_TRUE(hero->isDead);
    EXPECT_THAT(heard(), Contains("showConfirmation Do you want to revive by using 50 token? (Revert 30% HP) true"));
    // Turns the revival down. The way home takes one more step of the clock.
    answer(1);
    clock.advance(1);
    EXPECT_THAT(heard(), Contains("showInfo text 207"));
    EXPECT_EQ(document.currentLabel(), "map");
    EXPECT_FALSE(battle.battleMc);
}

// ---- Players against each other: the server decides, and the screen carries it out.

struct LegacyDuel : FightTest {
    LegacyDuel()
    {
        // Client and server have to be in place before the launch, which reports to the server
        // when loading is done.
        the<Outside>().battleClient = client;
        the<Outside>().partyServer = std::make_shared<Server>(*this);
        the<Shell>().actionBase = std::make_shared<Den>([] { return std::make_shared<LivingFigure>(); });
        the<PvpState>().PvpPlayerPost = "quick";
        the<PvpState>().PvpBattleType = "quickMatch";
        the<BattleLaunch>().addOpponent(record({{Key::ID, 8}, {Key::NAME, "Wren"}}));
        the<BattleLaunch>().initPvPBattle();
        awaitLoads();
        EXPECT_THAT(heard(), Contains("server loadBattleCompelete"));
        // Kept for the whole test: the rematch puts this same object into the battle again.
        rival = the<BattleLaunch>().battleChars().at(0);
        the<PvpState>().PvpAllPlayer = {id, 8};
        the<BattleLaunch>().gotoBattle();
        enter();
    }

    // The clip stands at its beginning.
    void enter()
    {
        battle.initBattle(screen);
        battle.addEnemy(rival);
        battle.onBattleStart();
        battle.startBattle();
        heard();
    }
    // The server's lists go by player id, written as a string; 8 is the rival.
    static Value forEach(const Value& mine, const Value& rivals)
    {
        return Value::record({{QString::number(id), mine}, {"8", rivals}});
    }
    // A blow as the server sends it. It goes on until all of its animations have ended.
    Value blowTo(const FighterPtr& target, int damage, bool dodged)
    {
        Value hit = Value::record({{"characterId", target->getCharacterId()}, {"characterType", target->type}});
        // A dodged hit has no dmg at all, not a zero.
        if (!dodged)
            hit.set("dmg", -damage);
        // The row gives the HP that remain and not the loss. They are worked out from the present
        // HP, so the blow has to be built just before it is played.
        const Value row = Value::record({{"type", 1},
                                         {"ID", target->getCharacterId()},
                                         {"HP", int(target->hp()) - (dodged ? 0 : damage)},
                                         {"CP", target->cp()},
                                         {"SP", 0}});
        return Value::record({{"action", "weapon_attack"},
                              {"targetType", target->type},
                              {"targetId", target->getCharacterId()},
                              {"dodge", forEach(dodged, dodged)},
                              {"dmgArr", Value::list({hit})},
                              {"syncData", Value::list({row})}});
    }
    // Without an action the fighter is left to choose one; with an action the turn carries it out
    // at once.
    void turn(const FighterPtr& fighter, const Value& action = {})
    {
        the<Turns>().characterTurn("player", unsigned(fighter->getCharacterId()), Value::record(), action);
    }
    void play() { clock.advance(500); }

    std::shared_ptr<PvPCharacter> rival;
};

TEST_F(LegacyDuel, PlayersFightToTheResultAndAgain)
{
    const unsigned full = rival->hp();
    turn(hero);
    the<CommandBar>().onAttack();
    const Value command = told();
    EXPECT_EQ(command["state"], "battle_command");
    EXPECT_EQ(command["targetId"], 8);
    // Attacking only sent a command. The rival's HP fall when the server's answer is played.
    the<ActionPlayback>().callBattleAction(
        Value::record({{"battleAction", blowTo(rival, 40, false)}, {"targetId", command["targetId"]}}));
    play();
    EXPECT_EQ(rival->hp(), full - 40);
    EXPECT_EQ(told()["state"], "action_finish");

    turn(rival, blowTo(hero, 40, true));
    play();
    EXPECT_EQ(hero->hp(), hero->maxHP());
    EXPECT_THAT(said(), Contains("playerMc_1 word: text 293!"));
    EXPECT_EQ(told()["char_dead"], false);

    heard();
    // The first number of each pair is the player's: 12 points for him, none for the rival.
    the<BattleFinish>().callBattleFinishHAV(Value::record(
        {{"winnerIDs", Value::list({id})}, {"currencyGainList", forEach(5, 1)}, {"pointGainList", forEach(12, 0)}}));
    EXPECT_THAT(heard(), Contains("gotoPvPWinQuick"));
    the<PvpResult>().onShowPvPBattleWin();
    EXPECT_EQ(hero->pvpRecord["pvp_point"], 12);
    press("okBtn");
    EXPECT_THAT(heard(), IsSupersetOf({"reset", "server rematch"}));

    the<BattleLaunch>().gotoBattle(); // the other one agrees
    EXPECT_EQ(screen->clip.currentLabel(), "init");
    // The clip is back at its beginning and needs its parts again before the battle can be
    // entered.
    furnish(screen->clip);
    enter();
    // The rival ended the last battle 40 HP short, so this shows that he was restored.
    EXPECT_EQ(rival->hp(), full);
    turn(hero);
    the<CommandBar>().onAttack();
    EXPECT_EQ(told()["state"], "battle_command");
    // Lets the replies still under way arrive before the fixture is taken down.
    awaitReplies();
}

} // namespace
