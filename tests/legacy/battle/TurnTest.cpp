/*
 * Runs single turns and actions and checks who is aimed at, what is sent, and how effects, HP and
 * movement change. characterTurn() chooses the attacker and its target and, for a computer's
 * fighter, sends a command; callBattleAction() then plays an action and applies its costs and
 * effects. Both work on the same shared battle, so playback depends on the attacker that a turn,
 * or the test itself, has set before. Tests look at the log, the messages to the client and the
 * fighters afterwards.
 */
#include "legacy/client/battle/ActionPlayback.h"
#include "legacy/client/battle/Turns.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/PositionType.h"
#include "legacy/client/shell/State.h"
#include "legacy/support/BattleTest.h"
#include "legacy/support/Dice.h"

namespace {

using namespace legacy;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

struct LegacyScreenTurn : BattleTest {
    // Fields are set after the kind, so a caller adds only what its case needs.
    static Value action(const char* kind, const std::vector<Value::Field>& fields = {})
    {
        Value action = Value::record({{"action", kind}});
        for (const auto& [key, value] : fields)
            action.set(key, value);
        return action;
    }
    // Keyed by the character's id as text, which is how an action marks something for one fighter
    // only.
    static Value flagFor(const FighterPtr& fighter, bool flag = true)
    {
        return Value::record({{QString::number(fighter->getCharacterId()), flag}});
    }
    static Value effect(const char* type, int duration = 2)
    {
        return Value::record({{"type", type}, {"duration", duration}});
    }
    // Empties the log and the messages first, so whatever a test reads afterwards belongs to this
    // turn alone.
    void turn(const char* type, const FighterPtr& fighter, const Value& given = {}, const Value& rows = {})
    {
        heard();
        client->messages.clear();
        turns.characterTurn(type, unsigned(fighter->getCharacterId()), Value::record(), given, rows);
    }
    // The command of a computer's fighter goes out at once: this is its target.
    int targetOf(const char* type, const FighterPtr& fighter, std::deque<double> rolls = {})
    {
        // The dice must exist before the turn, as the target is rolled while it runs, and they
        // last until the function returns. A test that gives no rolls expects a target that does
        // not hang on chance.
        Dice dice(std::move(rolls));
        turn(type, fighter);
        const Value command = told();
        EXPECT_EQ(command["state"], "battle_command");
        EXPECT_EQ(command["charId"], fighter->getCharacterId());
        return command["targetId"].toInt();
    }
    // Names the target but no attacker: call turn() first or set battle.attacker, or the action
    // has nobody to come from.
    void play(const Value& action, const FighterPtr& target)
    {
        the<ActionPlayback>().callBattleAction(
            Value::record({{"battleAction", action}, {"targetId", target->getCharacterId()}}));
    }

    Turns& turns = the<Turns>();
};

// ---- Whom a fighter goes against

TEST_F(LegacyScreenTurn, EnemiesStrikeAnyoneOnThePlayersSide)
{
    const auto boar = enemy(), wren = fighter(FighterType::TYPE_NPC), fallen = fighter(FighterType::TYPE_NPC);
    begin(Battle::TYPE_LOCAL, {boar}, {fallen, wren});
    fallen->isDead = true;
    // With the fallen one left out two targets remain, so the choice changes at one half: 0.49
    // gives the hero and 0.51 gives Wren. Were the fallen one still counted, 0.49 of three would
    // land on it.
    EXPECT_EQ(targetOf("enemy", boar, {0.49}), hero->getCharacterId());
    EXPECT_EQ(targetOf("enemy", boar, {0.51}), wren->getCharacterId());
}

TEST_F(LegacyScreenTurn, HelpersLetSleepersLie)
{
    const auto first = enemy(), second = enemy(), third = enemy(), helper = fighter(FighterType::TYPE_NPC);
    begin(Battle::TYPE_LOCAL, {first, second, third}, {helper});
    const auto fox = std::make_shared<Pet>(context, record({{Key::ID, 7}}), "fox", "Fox");
    battle.addPet(fox);
    // The pet joined after the battle had begun, so it is given its figure by hand.
    fox->setCharMc(screen->clip["playerPetMc.charMc"]);
    // With the first enemy asleep the choice is between the other two: a roll of 0 takes the
    // second and 0.99 the third.
    first->setBattleDebuff(effect(BattleData::EFFECT_SLEEP));
    EXPECT_EQ(targetOf("party", helper, {0}), second->getCharacterId());
    EXPECT_EQ(targetOf("pet", fox, {0.99}), third->getCharacterId());

    // Now the only enemies alive are asleep. Sleepers are spared only while someone else can be
    // struck, so both helpers have to aim at them again.
    second->isDead = true;
    third->setBattleDebuff(effect(BattleData::EFFECT_SLEEP));
    EXPECT_EQ(targetOf("party", helper, {0}), first->getCharacterId());
    EXPECT_EQ(targetOf("pet", fox), third->getCharacterId()); // the last, always

    // The side is read anew on each turn, so a pet that changes it turns against the hero.
    fox->side = BattleData::SIDE_HOSTILE;
    EXPECT_EQ(targetOf("pet", fox), hero->getCharacterId());
}

TEST_F(LegacyScreenTurn, ThePlayersTargetStaysUntilItFalls)
{
    const auto first = enemy(), second = enemy();
    begin(Battle::TYPE_LOCAL, {first, second});
    // The arrow belongs to the slot around the figure, which is why it is looked up through the
    // parent.
    const auto arrow = [](const FighterPtr& one) { return one->charMc.parent()["targetArrow"].currentLabel(); };
    // The first enemy is alive as well, so aiming at the second shows that the player's choice is
    // kept and not replaced by the first one standing.
    battle.selectedTarget = second;
    turn("player", hero);
    EXPECT_THAT(heard(), Contains("bar shown"));
    EXPECT_EQ(battle.getDefender(), second);
    EXPECT_EQ(arrow(second), "show");

    second->isDead = true;
    turn("player", hero);
    EXPECT_EQ(battle.getDefender(), first);
    // The two labels are read as one string: "show" for the new target and "idle" for the fallen
    // one, so there is never an arrow on both.
    EXPECT_EQ(arrow(first) + arrow(second), "showidle");

    turns.onBattle();
    EXPECT_THAT(heard(), Contains("bar hidden"));
}

// ---- Turns that are decided already

TEST_F(LegacyScreenTurn, WhoIsHeldActsAsTheRulesSay)
{
    const auto boar = enemy();
    begin(Battle::TYPE_LOCAL, {boar});
    // A turn whose action came with it sends no command: the word appears above the fighter and
    // the turn is reported finished.
    turn("enemy", boar, action("stun", {{"duration", 2}}));
    EXPECT_THAT(said(), ElementsAre("enemyMc_1 word: text 332"));
    EXPECT_EQ(battle.getDefender(), hero);
    EXPECT_EQ(told()["state"], "action_finish"); // at once

    // The text has a place for the number of turns, which is filled from the action's duration,
    // here 3.
    language->entries[677] = "[valturn] turns";
    turn("enemy", boar, action("silver_chain_bundle", {{"duration", 3}}));
    EXPECT_THAT(said(), ElementsAre("enemyMc_1 word: 3 turns"));

    // A dead fighter's turn is also finished at once, so the battle does not wait for it.
    boar->isDead = true;
    turn("enemy", boar);
    EXPECT_EQ(told()["state"], "action_finish");
}

TEST_F(LegacyScreenTurn, ThePlayerIsToldWhatLeavesOnlyAWayOut)
{
    const auto boar = enemy();
    begin(Battle::TYPE_LOCAL, {boar});
    language->entries[1454] = "Held by [valamount]";
    const struct {
        const char *forced, *debuff, *told;
    } cases[] = {
        {"stun", nullptr, "text 281"},
        {"sleep", nullptr, "text 280"},
        {"pass", "bl_hallucinations.skill1020", "text 820"},
        {"pass", BattleData::EFFECT_CHAOS, "text 734"},
    };
    // "stun" and "sleep" name their reason themselves, while "pass" does not, so there the debuff
    // on the hero decides the text. The bar still has to be shown each time, because
    // debuffOverride leaves the player something to do.
    for (const auto& [forced, debuff, name] : cases) {
        if (debuff)
            hero->getBattleDebuff().set(debuff, effect(debuff));
        turn("player", hero, action(forced, {{"debuffOverride", true}}));
        EXPECT_THAT(heard(),
                    testing::IsSupersetOf({std::string("showInfo Held by ") + name, std::string("bar shown")}));
    }
}

TEST_F(LegacyScreenTurn, NobodyActsOnAnUnknownTurn)
{
    const auto boar = enemy();
    begin(Battle::TYPE_LOCAL, {boar});
    // The first kind does not exist, and the second does not fit a fighter of the enemy's side.
    // Neither may set an attacker, though the id of whoever's turn it is gets noted.
    turn("crowd", boar);
    turn("party", boar);
    EXPECT_FALSE(battle.getAttacker());
    EXPECT_EQ(turns.getShowEffectChar(), QString::number(boar->getCharacterId()));
    // Null is not the same as the empty default of turn(): the attacker is set, but no command
    // goes out.
    turns.characterTurn("enemy", unsigned(boar->getCharacterId()), nullptr, nullptr);
    EXPECT_EQ(battle.getAttacker(), boar);
    EXPECT_TRUE(told().isMissing());
}

// ---- Battles between players

TEST_F(LegacyScreenTurn, TheServersPoolsComeWithATurn)
{
    const auto rival = fighter(FighterType::TYPE_PVPCHARACTER), stranger = fighter(FighterType::TYPE_PVPCHARACTER);
    begin(Battle::TYPE_NETWORK, {rival, stranger});
    // Ids may be numbers or text here, and both kinds have to match. The stranger is left out on
    // purpose, so its row must be ignored.
    the<PvpState>().PvpAllPlayer = {hero->getCharacterId(), QString::number(rival->getCharacterId())};
    const unsigned full = rival->hp();
    const auto row = [](int type, const FighterPtr& one, int hp) {
        return Value::record({{"type", type}, {"ID", one->getCharacterId()}, {"HP", hp}, {"CP", 2}, {"SP", 0}});
    };
    // The hero is in the list of players, yet its row of type 2 must leave its HP alone.
    const Value rows{row(1, rival, 30), row(1, stranger, 30), row(2, hero, 30)};

    turn("enemy", rival, {}, rows);
    turn("player", rival, {}, rows);
    EXPECT_EQ(rival->hp(), 30u);
    EXPECT_EQ(stranger->hp(), full);
    EXPECT_EQ(hero->hp(), hero->maxHP());
    EXPECT_THAT(heard(), Not(Contains("battle_command"))); // its own client sends it

    // HP from the server is capped at the fighter's maximum, so a million only fills it up.
    turn("player", rival, {}, Value::list({row(1, rival, 1'000'000)}));
    EXPECT_EQ(rival->hp(), rival->maxHP());
    // Nothing is taken over while the fighter is in chaos, nor on a pet's turn even when its
    // record is empty.
    const Value confused = Value::record({{"debuff", Value::list({effect(BattleData::EFFECT_CHAOS)})}});
    EXPECT_FALSE(Turns::checkCanSync("player", confused));
    EXPECT_FALSE(Turns::checkCanSync("pet", Value::record()));
}

TEST_F(LegacyScreenTurn, TheServerDoesNotWaitForAPlayer)
{
    const auto rival = fighter(FighterType::TYPE_PVPCHARACTER);
    // The type is set by hand because begin() has not run, so the turn arrives before there is
    // anything to show it on.
    battle.type = Battle::TYPE_NETWORK;
    turn("player", hero); // there is no screen yet
    EXPECT_FALSE(battle.getAttacker());

    begin(Battle::TYPE_NETWORK, {rival});
    turn("player", hero);
    EXPECT_THAT(heard(), Contains("bar shown"));
    turn("player", rival);
    EXPECT_THAT(heard(), Contains("bar hidden"));
    EXPECT_FALSE(battle.isActionBarShow);
}

TEST_F(LegacyScreenTurn, ANetworkBattlesActionIsPaidAndTakesHold)
{
    const auto rival = fighter(FighterType::TYPE_PVPCHARACTER);
    begin(Battle::TYPE_NETWORK, {rival});
    tables.SKILL_DATA = Value::record({{"skill3", Value::record({{"id", "skill3"}, {"cooldown", 4}})}});
    // Makes a new record for each play, since playback can write into the action it is given and
    // the second run must not see traces of the first.
    const auto given = [&] {
        return action("skill", {{"skillId", "skill3"},
                                {"cp", 10},
                                {"attackerBuff", Value::list({effect("damage_bonus")})},
                                {"defenderDebuff",
                                 Value::list({effect("burn"), effect("blind").set("resisted", flagFor(rival))})},
                                {"defenderDamageShield", 25}});
    };
    turn("player", hero);
    // Read after the turn has begun, so the difference of 10 is the price of the skill alone.
    const unsigned before = hero->cp();
    // The flag covers one action: the first play leaves the skill ready, and the second starts its
    // cooldown although nothing here resets the flag.
    battle.noCoolDown = true;
    play(given(), rival);
    EXPECT_EQ(hero->cp(), before - 10);
    EXPECT_TRUE(hero->isBattleBuffActive("damage_bonus"));
    EXPECT_TRUE(rival->isBattleDebuffActive("burn"));
    EXPECT_FALSE(rival->isBattleDebuffActive("blind"));
    EXPECT_THAT(said(), Contains("enemyMc_1 word: text 484"));
    EXPECT_EQ(rival->damageShield, 25);
    EXPECT_FALSE(hero->isBattleSkillCooldown("skill3"));
    play(given(), rival);
    EXPECT_TRUE(hero->isBattleSkillCooldown("skill3"));
    EXPECT_EQ(battle.round, 2u);
}

TEST_F(LegacyScreenTurn, WhoeverHasNoHpLeftFallsBeforeItActs)
{
    const auto boar = enemy(), heron = enemy();
    begin(Battle::TYPE_LOCAL, {boar, heron});
    // Sets the HP without marking the fighter dead; its next turn has to notice that and must not
    // send a command. Heron stays alive, so the battle still has an enemy in it.
    boar->syncHp(0); // the poison's work
    turn("enemy", boar);
    EXPECT_TRUE(boar->isDead);
    EXPECT_NE(told()["state"], "battle_command");
    EXPECT_FALSE(heron->isDead);
}

TEST_F(LegacyScreenTurn, WhoComesBackLeavesItsWoundsBehind)
{
    const auto boar = enemy(), heron = enemy();
    begin(Battle::TYPE_LOCAL, {boar, heron});
    // The same record goes with both actions but names only Boar. Struck with "burn", Boar comes
    // back without it, while Heron keeps it.
    const Value risen = Value::record({{QString::number(boar->getCharacterId()), Value::record({{"hp", 1}})}});
    for (const auto& target : {boar, heron}) {
        turn("player", hero);
        play(action("attack", {{"defenderDebuff", Value::list({effect("burn")})}, {"resurrectionObj", risen}}), target);
        EXPECT_EQ(target->isBattleDebuffActive("burn"), target == heron);
    }
}

TEST_F(LegacyScreenTurn, ANetworkEnemysSkillIsItsSpecialAction)
{
    const auto boss = enemy();
    begin(Battle::TYPE_NETWORK, {boss});
    // No turn is run before this action, so the attacker is set by hand. The action names no
    // target either, and its debuff has to reach the hero.
    battle.attacker = boss;
    const Value skill = action("skill", {{"withoutCP", true}, {"defenderDebuff", Value::list({effect("burn")})}});
    the<ActionPlayback>().callBattleAction(Value::record({{"battleAction", skill},
                                                          {"charType", "enemy"},
                                                          {"charId", boss->getCharacterId()},
                                                          {"roundObj", Value::record()}}));
    EXPECT_EQ(boss->actor->move, "special");
    EXPECT_THAT(said(), ElementsAre("enemyMc_1 word: text 1370"));
    EXPECT_TRUE(hero->isBattleDebuffActive("burn"));

    // Clears the move, so the last check cannot pass on what the first action left.
    boss->actor->move = "";
    turn("enemy", boss, action("skill")); // it came with the turn
    EXPECT_EQ(boss->actor->move, "special");
}

// ---- Where it acts

TEST_F(LegacyScreenTurn, AnAttackIsPlayedBesideItsTarget)
{
    const auto boar = enemy();
    begin(Battle::TYPE_LOCAL, {boar});
    hero->charMc.moveTo(100, 320);
    // For a target at 700, MELEE_1 stops two widths before it at 620 and MELEE_2 two widths behind
    // it at 780. RANGE_1 aims half a height up, 300 - 40 = 260, and RANGE_3 keeps half a width
    // away, at 680 or 320. An empty point means that the attacker is given nowhere to go, as for a
    // position that is not known.
    const struct {
        const char* position;
        double from, at; // the attacker, and its target
        TargetPoint point;
    } cases[] = {
        // Each figure is 40 wide and 80 high, as it stands there.
        {PositionType::MELEE_1, 100, 700, QPointF(620, 300)}, {PositionType::MELEE_2, 800, 700, QPointF(780, 300)},
        {PositionType::MELEE_3, 100, 700, QPointF(320, 300)}, {PositionType::MELEE_4, 900, 600, QPointF(280, 320)},
        {PositionType::MELEE_4, 900, 300, QPointF(680, 320)}, {PositionType::MELEE_4, 900, 480, {}},
        {PositionType::RANGE_1, 100, 700, QPointF(700, 260)}, {PositionType::RANGE_2, 100, 700, QPointF(400, 300)},
        {PositionType::RANGE_2, 800, 700, QPointF(820, 300)}, {PositionType::RANGE_3, 100, 700, QPointF(680, 300)},
        {PositionType::RANGE_3, 100, 300, QPointF(320, 300)}, {"nowhere", 100, 700, {}},
    };
    // Made after the battle began and so not placed by it; it borrows the figure of a party slot.
    const auto attacker = fighter(FighterType::TYPE_NPC);
    attacker->setCharMc(screen->clip["partyMc_1.charMc"]);
    battle.attacker = attacker;
    for (const auto& [position, from, at, point] : cases) {
        SCOPED_TRACE(QString("%1 from %2 at %3").arg(position).arg(from).arg(at).toStdString());
        attacker->charMc.moveTo(from, 200);
        boar->charMc.moveTo(at, 300);
        play(action("attack", {{"posType", position}}), boar);
        EXPECT_EQ(attacker->actor->target, point);
    }
}

TEST_F(LegacyScreenTurn, AWeaponSaysHowItStrikes)
{
    const auto boar = enemy();
    begin(Battle::TYPE_LOCAL, {boar});
    // The third weapon used below is missing here on purpose: it has to end with no animation and
    // with melee1.
    tables.WEAPON_DATA = Value::record(
        {{"wpn1", Value::record({{"animation", "attack_01"}})}, {"wpn2", Value::record({{"animation", "attack_05"}})}});
    battle.attacker = boar;
    for (const auto& [weapon, look] : std::initializer_list<std::pair<const char*, const char*>>{
             {"wpn1", "attack_01 melee2"}, {"wpn2", "attack_05 melee1"}, {"wpn3", " melee1"}}) {
        boar->weapon = weapon;
        // Playback writes the animation and the position into this same record, so it is kept in a
        // variable and read after the play.
        const Value strike = action("weapon_attack");
        play(strike, hero);
        EXPECT_EQ(strike["animation"].toString() + ' ' + strike["posType"].toString(), look);
    }
}

} // namespace
