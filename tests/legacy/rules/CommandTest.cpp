/*
 * Checks what processCommand makes of a command: the action the fighter ends up with, its price in
 * CP, the defender and what a skill does to its user. LegacyCommand hands in commands for the
 * hero, and a refused one shows as the action "pass". LegacyChoice calls processCommand without a
 * command, so that the acting fighter has to supply the action itself. Effects, pools and weapons
 * stay on the fighters between two commands of one test, so the tables set again what a row
 * depends on.
 */
#include "legacy/data/AppData.h"
#include "legacy/support/RulesTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;
using Key = DBCharacterData;

// What becomes of a command before anybody is struck.
struct LegacyCommand : RulesTest {
    // The turn is set anew for each command, because processing may move the defender, as it does
    // for a heal or for a skill with target 1.
    Value chosen(const Value& command)
    {
        turnOf(hero, enemy);
        rules.processCommand(command);
        return hero->getBattleAction();
    }
    Value use(const QString& skill)
    {
        // Cleared so that a test can use one skill twice in a row. To see the cooldown itself, a
        // test has to go through chosen.
        hero->battleSkillCooldown = Value::record();
        return chosen(Value::record({{"action", "skill"}, {"skillId", skill}}));
    }
};

TEST_F(LegacyCommand, EffectsChangeWhatASkillCosts)
{
    // The skill costs 40 CP at first. With reduce_cp_require at 60.9 the price is 60 percent of
    // that, 24, and not 60 percent less, while pet_save_cp at 25 does take a quarter off.
    // cube_illusion makes it 56, and transform makes four times as much, 224. In the last row
    // excitation_cp wins over transform.
    const struct {
        std::vector<std::pair<const char*, double>> buffs, debuffs;
        int cost;
    } cases[] = {
        {{}, {}, 40},
        {{{"reduce_cp_require", 60.9}}, {}, 24},
        {{{"pet_save_cp", 25}}, {}, 30},
        {{}, {{"cube_illusion", 0}}, 56},
        {{}, {{"cube_illusion", 0}, {"transform", 0}}, 224},
        {{}, {{"skill_341", 25}, {"bl_extra_cp_use", 0}}, 100},
        {{{"excitation_cp", 0}}, {{"transform", 0}}, 0},
    };
    const QString spark = skill({{"cp", 40}, {"type", "fire"}, {"damage", 0}});
    for (const auto& [buffs, debuffs, cost] : cases) {
        hero->resetBuff();
        for (const auto& [name, amount] : buffs)
            hero->setBattleBuff(effect(name, amount));
        for (const auto& [name, amount] : debuffs)
            hero->setBattleDebuff(effect(name, amount));
        // Exactly the price must suffice, and one CP less must turn the skill into a pass. A free
        // skill has no such lower step, hence the condition below.
        hero->syncCp(cost);
        EXPECT_EQ(use(spark)["cp"], cost);
        if (cost > 0) {
            hero->syncCp(cost - 1);
            EXPECT_EQ(use(spark)["action"], "pass") << cost;
        }
    }
}

TEST_F(LegacyCommand, AWeaponMayPayForASkill)
{
    const QString spark = skill({{"cp", 25}});
    const auto free = effect("reduce_cp_require", 0, 0, {{"chance", 30}});
    // A chance of 30 holds for a roll of 0.3 and fails at 0.31, so the bound itself counts as a
    // success. Half of 25 is 12.5 and is charged as 13.
    const struct {
        std::vector<Value> weapon;
        double roll;
        int cost;
        bool withoutCP;
    } cases[] = {{{effect("reduce_cp_require", 50)}, -1, 13, false},
                 {{free}, 0.3, 0, true},
                 {{free}, 0.31, 25, false},
                 {{free, effect("reduce_cp_require", 50)}, 0.3, 0, false}};
    for (const auto& [weapon, roll, cost, withoutCP] : cases) {
        arm(hero, weapon);
        // The last ones are for the dodge, the critical hit, two resistances and the feedback.
        std::deque<double> rolls{0.9, 0.9, 0.9, 0.9, 0.9};
        // Rolls are taken in order, so the weapon's has to come first. The row with -1 has an
        // effect without a chance, and a roll queued for it would shift all the others.
        if (roll >= 0)
            rolls.push_front(roll);
        Dice dice(rolls);
        const Value action = use(spark);
        EXPECT_EQ(action["cp"], cost);
        EXPECT_EQ(action["withoutCP"].toBool(), withoutCP) << cost;
    }
}

TEST_F(LegacyCommand, EffectsForbid)
{
    const QString water = skill({{"type", "water"}}), genjutsu = skill({{"type", "genjutsu"}});
    const Value strike = Value::record({{"action", "weapon_attack"}}), charge = Value::record({{"action", "charge"}});
    const Value talent = Value::record({{"action", "bloodline"}}), sage = Value::record({{"action", "senjutsu"}});
    const auto kind = [](const QString& id) { return Value::record({{"action", "skill"}, {"skillId", id}}); };
    // Both lists matter: barred commands must become a pass and allowed ones must not, so a ban
    // that grows too wide fails as well. For example, meridians_seal stops water but lets genjutsu
    // through, while bl_meridians_seal stops both.
    const struct {
        const char* effect;
        std::vector<Value> barred, allowed;
        bool isBuff = false;
    } cases[] = {
        {"dismantle", {strike}, {charge, kind(water)}},
        {"bl_meridians_seal", {strike, kind(water), kind(genjutsu), talent}, {charge, sage}},
        {"meridians_seal", {charge, kind(water)}, {strike, kind(genjutsu), talent}},
        {"bundle", {kind(water)}, {strike, charge, kind(genjutsu)}},
        {"restrict_charge", {charge}, {strike}},
        {"bl_restrict_charge", {charge}, {strike}},
        {"excitation_charge", {charge}, {strike}, true},
        {"bl_skip_dead_clear_debuff", {kind(genjutsu)}, {strike, talent}, true},
        {"skip_battle_turn", {strike, charge, talent, sage}, {}},
    };
    for (const auto& [name, barred, allowed, isBuff] : cases) {
        for (const bool isBarred : {true, false})
            for (const Value& command : isBarred ? barred : allowed) {
                turnOf(hero, enemy);
                // Without this the bans of earlier rows would add up, and allowed commands would
                // fail.
                hero->resetBuff();
                // setBattleDebuff returns a value and setBattleBuff doesn't, and both arms of the
                // conditional must have the same type, hence the cast.
                isBuff ? hero->setBattleBuff(effect(name)) : void(hero->setBattleDebuff(effect(name)));
                // The two skills come back in several rows, and a cooldown would end in a pass
                // just as a ban does.
                hero->battleSkillCooldown = Value::record();
                hero->setBattleAction(command.copy());
                rules.processCommand(command.copy());
                EXPECT_EQ(hero->getBattleAction()["action"] == "pass", isBarred)
                    << name << " and " << command["action"].toString().toStdString();
            }
    }
    EXPECT_EQ(chosen(Value::record({{"action", "run"}}))["action"], "pass");
    for (const char* skilled : {"skill", "class_skill"})
        EXPECT_EQ(chosen(Value::record({{"action", skilled}, {"skillId", "skill0"}}))["action"], "pass");
}

TEST_F(LegacyCommand, ASkillRestsAfterItsUse)
{
    const QString id = skill({{"type", "wind"}, {"cooldown", 3}});
    const Value command = Value::record({{"action", "skill"}, {"skillId", id}});
    // This calls chosen directly, as use would wipe the cooldown that the second command has to
    // run into.
    EXPECT_EQ(chosen(command.copy())["action"], "skill");
    EXPECT_TRUE(hero->isBattleSkillCooldown(id));
    EXPECT_EQ(chosen(command.copy())["action"], "pass");
}

TEST_F(LegacyCommand, AWeaponStrikesInItsWay)
{
    AppData::type = "facebook";
    arm(hero, {effect("poison", 5, 2, {{"chance", 30}}), effect("add_hp_amount", 5, 2, {{"chance", 100}})},
        {{"animation", "attack_01"}, {"damage", 100}});
    {
        Dice dice({0.5, 0.3, 0.9, 0.9, 0.9, 0.9, 0.9});
        const Value action = chosen(Value::record({{"action", "weapon_attack"}}));
        EXPECT_EQ(action["posType"], "melee2");
        EXPECT_EQ(action["dmg"], -100);
        // The whole record is compared: what lands on the enemy no longer carries the weapon's
        // chance.
        EXPECT_EQ(enemy->getBattleDebuff()["poison"], effect("poison", 5, 2));
    }
    arm(hero, {sure("hamstring", 1.5), sure("add_hp_amount", 5)});
    chosen(Value::record({{"action", "weapon_attack"}}));
    EXPECT_EQ(enemy->getBattleDebuff()["hamstring"]["amount"], 1) << "amounts are whole";

    hero->weapon = "";
    const Value action = chosen(Value::record({{"action", "weapon_attack"}}));
    EXPECT_EQ(action["posType"], "melee1");
    EXPECT_TRUE(action["animation"].isMissing());
    EXPECT_EQ(action["dmg"], 0);

    // The id and AppData::type count together: the same id strikes for 400000 under the type set
    // above, and for 0 after the switch to TS.
    rules.adminArr = {hero->getCharacterId()};
    EXPECT_EQ(chosen(Value::record({{"action", "weapon_attack"}}))["dmg"], -400000);
    AppData::type = AppData::TS; // where others are privileged
    EXPECT_EQ(chosen(Value::record({{"action", "weapon_attack"}}))["dmg"], 0);
}

TEST_F(LegacyCommand, SomeSkillsHurtWhoUsesThem)
{
    const auto with = [](const char* type, double amount) { return effect(type, amount); };
    // The user starts from 1000 HP. The stunning taijutsu costs 5 percent, an amount of 25 costs a
    // quarter, and final_attack leaves a single HP.
    const struct {
        Value effect;
        const char* type;
        int left;
    } cases[] = {{with("stun", 0), "taijutsu", 950},
                 {with("halfhp_damage_reduction", 25), "earth", 750},
                 {with("heal_member", 25), "water", 750},
                 {with("final_attack", 0), "fire", 1}};
    battle.holdTargetIsMember = duellist(CharacterBase::TYPE_NPC);
    for (const auto& [effect, type, left] : cases) {
        hero->syncHp(1000);
        use(skill({{"type", type}, {"effect", effect}}));
        EXPECT_EQ(hero->hp(), left) << effect["type"].toString().toStdString();
    }
    hero->syncHp(1000);
    hero->setBattleBuff(effect("bl_modify_taijutsu_selfhit", 50));
    use(skill({{"type", "taijutsu"}}));
    EXPECT_EQ(hero->hp(), 975);
}

TEST_F(LegacyCommand, AHealGoesToAnAlly)
{
    const auto friendly = duellist(CharacterBase::TYPE_NPC);
    // The turn begins with the enemy as defender, so the heal itself has to move the defender and
    // targetId to this ally.
    battle.holdTargetIsMember = friendly;
    const Value action = use(skill({{"cp", 100}, {"effect", effect("heal_member", 10)}}));
    EXPECT_EQ(rules.getDefender(), friendly);
    EXPECT_EQ(action["targetId"], friendly->getCharacterId());
    EXPECT_EQ(action["heal"], 400);
    // The skill's own 100 and the 40 that cpDisplay tells.
    EXPECT_EQ(action["cp"], 140);
    EXPECT_EQ(action["effect"]["regenCP"], 200);
    EXPECT_EQ(action["effect"]["cpDisplay"], 40);

    // The ally is still held, yet this heal goes to the hero: the kind of effect decides.
    EXPECT_EQ(use(skill({{"effect", effect("all_cp_heal")}}))["heal"], 1000);
    EXPECT_EQ(rules.getDefender(), hero);
}

TEST_F(LegacyCommand, SkillsHaveTheirTargets)
{
    // These numbers change the word in the action but leave the defender alone; target 1 below
    // makes the hero its own defender.
    for (const auto& [target, expected] : {std::pair{2, "allEnemy"}, {3, "friendly"}, {4, ""}}) {
        EXPECT_EQ(use(skill({{"target", target}}))["target"].toString(), expected);
        EXPECT_EQ(rules.getDefender(), enemy);
    }
    use(skill({{"target", 1}}));
    EXPECT_EQ(rules.getDefender(), hero);
}

// ---- Who chooses for themselves.

struct LegacyChoice : RulesTest {
    // Its movie has one action, and hands it out again and again.
    struct Beast : TestFighter {
        using TestFighter::TestFighter;
        // Being given none means that the beast has to choose, and it takes its stored choice. A
        // healing action works as soon as it is set, by adding its dmg to the HP, so the rules
        // must set it once and with a positive dmg.
        void setBattleAction(const Value& action) override
        {
            CharacterBattle::setBattleAction(action.isNone() ? choice : action);
            if (!action.isNone() && action["effect"] == "healing")
                updateHP(action["dmg"].toInt());
        }
        Value choice;
    };
    std::shared_ptr<Beast> beast(CharacterBase::Type type, const Value& choice)
    {
        const auto fighter = std::make_shared<Beast>(
            context, type, TestFighter::Fields{{Key::ID, 77}, {Key::HP, 500}, {Key::MAX_HP, 1000}, {Key::LEVEL, 1}});
        fighter->choice = choice;
        fighter->side = BattleData::SIDE_HOSTILE;
        battle.enemyArr.push_back(fighter);
        battle.petArr = {fighter};
        // The rules are built again after the lists have changed, so that they start with the
        // beast in the battle. The turn is given last, on the new state.
        rules.destroyInstance();
        rules.init();
        turnOf(fighter, hero);
        return fighter;
    }
};

TEST_F(LegacyChoice, AnEnemyStrikesWhomTheScreenShows)
{
    const Value choice = Value::record({{"action", "attack"}, {"dmg", 100}, {"effect", effect("poison")}});
    // A copy taken beforehand, since the action must get -100 while the choice keeps its 100.
    const Value untouched = choice.copy();
    const auto wolf = beast(CharacterBase::TYPE_ENEMY, choice);
    rules.characterTurn("enemy", 77);
    rules.processCommand();
    EXPECT_EQ(hero->hp(), 900);
    EXPECT_EQ(wolf->getBattleAction()["dmg"], -100);
    EXPECT_EQ(choice, untouched) << "the movie's own record was written into";
}

TEST_F(LegacyChoice, AnEnemyHealsItselfAndStrikes)
{
    const auto snail =
        beast(CharacterBase::TYPE_ENEMY, Value::record({{"action", "special"}, {"dmg", 100}, {"effect", "healing"}}));
    // One dmg of 100 serves twice: the snail goes from 500 to 600 HP, and the hero loses as much.
    rules.processCommand();
    EXPECT_EQ(snail->hp(), 600);
    EXPECT_EQ(hero->hp(), 900);
}

TEST_F(LegacyChoice, APetLetsASleeperLie)
{
    const auto cat = beast(CharacterBase::TYPE_PET, Value::record({{"action", "attack"}, {"dmg", 100}}));
    hero->setBattleDebuff(effect("sleep", 0, 1));
    rules.processCommand();
    EXPECT_EQ(cat->getBattleAction()["action"], "pass");
    // The same debuff with no turns left doesn't count as sleep, so now the pet strikes. The 900
    // HP also prove that the pass before did no harm.
    hero->setBattleDebuff(effect("sleep", 0, 0));
    rules.processCommand();
    EXPECT_EQ(hero->hp(), 900);
}

} // namespace
