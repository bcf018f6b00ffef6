/*
 * Plays out battle turns against the rules and checks two stages: who may act and how freely, then
 * what a new round does to HP, CP, SP and effects. In the first stage characterTurn finds the
 * fighter, setupAction tells what its debuffs force on it, and processCommand settles the command
 * it chose. In the second, nextRound applies the effects, rolls for those that depend on chance,
 * ends those that have run out, and returns a record of it under keys such as restore, purify and
 * debuff. The round tests start with the hero at 500 of 1000 HP and 250 of 500 CP, and their
 * expected numbers follow from that.
 */
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/support/RulesTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;
using Key = DBCharacterData;

// Whose turn it is, and whether it may choose.
struct LegacyTurn : RulesTest {
    // Clears earlier effects first, so that in a loop over debuffs each one is judged alone.
    void onlyTheEnemyHas(const Value& debuff)
    {
        enemy->resetBuff();
        enemy->setBattleDebuff(debuff);
        turnOf(enemy, hero);
    }
};

TEST_F(LegacyTurn, BelongsToWhomTheBattleClientNames)
{
    const auto pet = duellist(CharacterBase::TYPE_PET);
    const auto latecomer = duellist(CharacterBase::TYPE_ENEMY);
    battle.petArr = {pet};
    rules.init(); // the fighters are collected once
    EXPECT_FALSE(rules.characterTurn("pet", unsigned(pet->getCharacterId())));

    // Another init by itself would keep the first collection, so the instance has to go before the
    // pet can be found.
    rules.destroyInstance();
    rules.init();
    // Joins after the collection and stays unknown, although enemyArr holds it: the array isn't
    // read again when a turn begins.
    battle.enemyArr.push_back(latecomer);
    const struct {
        const char* type;
        TestFighterPtr fighter;
        bool isFound;
    } cases[] = {{"enemy", enemy, true}, {"party", enemy, true},      {"player", hero, true},    {"pet", pet, true},
                 {"enemy", pet, false},  {"enemy", latecomer, false}, {"passer-by", hero, false}};
    for (const auto& [type, fighter, isFound] : cases) {
        EXPECT_EQ(rules.characterTurn(type, unsigned(fighter->getCharacterId())), isFound) << type;
        // A failed search also clears the attacker left by the row before. A fighter that is found
        // stands as attacker and defender alike at this point.
        EXPECT_EQ(rules.getAttacker(), isFound ? fighter : nullptr) << type;
        EXPECT_EQ(rules.getDefender(), rules.getAttacker()) << type;
    }
}

TEST_F(LegacyTurn, IsSkippedOnceAndNeverGivenToTheDead)
{
    // A skipped turn still counts as found: characterTurn returns true and raises skipBattleTurn.
    // The debuff is used up in the same call, so it costs a single turn.
    enemy->setBattleDebuff(effect("skip_battle_turn"));
    EXPECT_TRUE(rules.characterTurn("enemy", unsigned(enemy->getCharacterId())));
    EXPECT_TRUE(rules.skipBattleTurn);
    EXPECT_FALSE(enemy->isBattleDebuffActive("skip_battle_turn"));
    enemy->isDead = true;
    EXPECT_FALSE(rules.characterTurn("enemy", unsigned(enemy->getCharacterId())));
}

TEST_F(LegacyTurn, IsTakenByDebuffs)
{
    // A forced action bears the name of its debuff, except that dismantle comes out as "pass". The
    // amount matters for silver_chain_bundle: at 2 it binds, at 1 the fighter is free.
    const struct {
        const char* debuff;
        int amount;
        const char *forced, *onASpecialMission; // null if the fighter is free
    } cases[] = {
        {"stun", 0, "stun", nullptr},
        {"fear", 0, "fear", nullptr},
        {"pet_freeze", 0, "pet_freeze", nullptr},
        {"effect_petrification", 0, "effect_petrification", nullptr},
        {"sleep", 0, "sleep", nullptr},
        {"silver_chain_bundle", 2, "silver_chain_bundle", "silver_chain_bundle"},
        {"silver_chain_bundle", 1, nullptr, nullptr},
        {"dismantle", 0, "pass", "pass"},
        {"bundle", 0, nullptr, nullptr},
    };
    for (const bool isSpecial : {false, true}) {
        // With this flag set, the enemy is no longer held by stun, fear, pet_freeze,
        // effect_petrification or sleep, while dismantle and a silver_chain_bundle of 2 still hold
        // it.
        context.the<Mission>().isSpecialActionOfEnemy = isSpecial;
        for (const auto& [debuff, amount, forced, onASpecialMission] : cases) {
            onlyTheEnemyHas(effect(debuff, amount, 2));
            const char* expected = isSpecial ? onASpecialMission : forced;
            const Value action = rules.setupAction();
            // A null pointer makes a null QString, which equals an empty one, so a free fighter is
            // one whose action has no text.
            EXPECT_EQ(action["action"].toString(), QString(expected)) << debuff << isSpecial;
            // The duration is passed on when the action is the debuff itself: a stun of 2 gives 2,
            // but dismantle gives 0, since its action is "pass".
            EXPECT_EQ(action["duration"].toInt(), expected == QString(debuff) ? 2 : 0) << debuff;
        }
    }
}

TEST_F(LegacyTurn, CanBeWonBackByOneClassSkill)
{
    tables.SKILL_DATA = Value::record({{"skill2001", Value::record()}});
    hero->classSkillList = {"skill2001"};
    // The index is that of the skill in classSkillList, so the list has to be filled first.
    hero->setIsClassSkillAvailable(0, true);
    hero->setBattleDebuff(effect("stun"));
    EXPECT_TRUE(rules.setupAction()["debuffOverride"].toBool());
    // While stunned, the hero may use the one class skill he has, or dodge. A weapon attack, or a
    // class skill that isn't in his list, is turned into "pass" instead of being refused.
    const struct {
        const char *action, *skill, *becomes;
    } cases[] = {{"weapon_attack", "", "pass"},
                 {"class_skill", "skill2000", "pass"},
                 {"class_skill", "skill2001", "class_skill"},
                 {"dodge", "", "dodge"}};
    for (const auto& [action, skill, becomes] : cases) {
        rules.processCommand(Value::record({{"action", action}, {"skillId", skill}}));
        EXPECT_EQ(hero->getBattleAction()["action"].toString(), becomes) << action << skill;
    }
}

TEST_F(LegacyTurn, IsWastedByTheConfused)
{
    // A talent's effect carries its skill after a dot, and is recognised as confusion all the
    // same.
    for (const char* debuff : {"chaos", "bl_hallucinations.skill1020"}) {
        onlyTheEnemyHas(effect(debuff));
        const Value action = rules.setupAction();
        EXPECT_EQ(action["action"].toString(), "pass") << debuff;
        // Though the turn is lost, the action still names the opponent by id and type.
        EXPECT_EQ(action["targetId"], hero->getCharacterId()) << debuff;
        EXPECT_EQ(action["targetType"].toInt(), CharacterBase::TYPE_CHARACTER) << debuff;
    }
    // At zero HP the hero is no longer a target. The action then has neither targetId nor
    // targetType, which the comparison of whole records makes sure of.
    hero->updateHP(-1000); // and now there is nobody left to aim at
    onlyTheEnemyHas(effect("chaos"));
    EXPECT_EQ(rules.setupAction(), Value::record({{"action", "pass"}, {"debuffOverride", false}}));
}

// ---- What the round brings.

struct LegacyRoundStart : RulesTest {
    // The client writes into the fixture's own agility, which is already initialised, as members
    // are set before the constructor's body runs. Half-empty pools leave room both ways, so that
    // no gain or loss in these tests is cut off at a limit.
    LegacyRoundStart()
    {
        struct Client : BattleClient {
            explicit Client(int& agility) : agility(agility) {}
            void updateCharacterAgility(const Value&, int now) override { agility = now; }
            int& agility;
        };
        context.the<Outside>().battleClient = std::make_shared<Client>(agility);
        hero->updateHP(-500);
        hero->updateCP(-250);
    }

    int agility = 0;
};

TEST_F(LegacyRoundStart, EffectsGiveAndTake)
{
    // Most amounts are percentages of the maximum: regen_hp 10 gives 100 of 1000 HP, regen_chakra
    // 10 gives 50 of 500 CP. heal_overtime_fix_num and burn count plain points. Fractions differ
    // by effect: 10.5 is 11 points for burn but 10 for soul_chain_bundle, poison takes 10 percent,
    // and colliding_wave takes the full 10.5 percent, 105 HP and 52.5 CP rounded to 53. Effects
    // that change nothing, such as bleeding, are still listed, with zeros.
    const struct {
        const char* effect;
        double amount;
        bool isBuff;
        int hp, cp;
    } cases[] = {
        {"regen_chakra", 10, true, 0, 50},
        {"regen_hp", 10, true, 100, 0},
        {"pet_heal", 10, true, 100, 0},
        {"wind_peace_2", 50, true, 0, 40},
        {"wind_peace_3", 50, true, 0, 45},
        {"skill_335", 50, true, 80, 0},
        {"catalytic_matter", 50, true, -20, 0},
        {"gate_opening", 50, true, -20, 0},
        {"heal_hp_n_dmg_bonus", 50, true, 250, 0},
        {"heal_overtime", 10, true, 100, 0},
        {"heal_overtime_fix_num", 10, true, 10, 0},
        {"battle_heal_over_time_darkness", 10, true, 10, 0},
        {"damage_bonus", 10, true, 0, 0},
        {"burn", 10.5, false, -11, 0},
        {"soul_chain_bundle", 10.5, false, -10, 0},
        {"poison", 10.5, false, -100, 0},
        {"clearbuff_reduce_cp", 10, false, 0, -50},
        {"colliding_wave", 10.5, false, -105, -53},
        {"bleeding", 10, false, 0, 0},
    };
    for (const auto& [name, amount, isBuff, hp, cp] : cases) {
        hero->resetBuff();
        // Both branches of the conditional have to be void, hence the cast around the call that
        // returns something.
        isBuff ? hero->setBattleBuff(effect(name, amount)) : void(hero->setBattleDebuff(effect(name, amount)));
        // Every row starts from the same values, or the changes would add up from row to row.
        hero->syncHp(500);
        hero->syncCp(250);
        const Value restored = rules.nextRound()["restore"];
        EXPECT_EQ(restored["arr"], Value::list({Value::record({{"type", name}, {"hp", hp}, {"cp", cp}})}));
        EXPECT_EQ(int(hero->hp()), 500 + hp) << name;
        EXPECT_EQ(int(hero->cp()), 250 + cp) << name;
    }
}

// "heal_overtime" has no time to be thwarted by a poison.
TEST_F(LegacyRoundStart, AHealClearsWhatWouldHurtAfterIt)
{
    // At ten percent for an amount of 10, this poison would take 500 HP. The heal comes first,
    // though, and removes it, so the hero ends at 500 + 100, even though the poison was there
    // earlier.
    hero->setBattleDebuff(effect("poison", 50));
    hero->setBattleBuff(effect("heal_overtime", 10));
    rules.nextRound();
    EXPECT_EQ(hero->hp(), 600);
    EXPECT_FALSE(hero->isBattleDebuffActive("poison"));
}

TEST_F(LegacyRoundStart, TalentsActByChance)
{
    // The chance is 40, so a roll of 0.39 acts and one of 0.41 doesn't. A talent that fails is
    // still reported, with zeros. The name is split at the dot into type and skill, but the
    // fix_num talent is told without its skill.
    const struct {
        const char* effect;
        double amount, roll;
        Value told;
    } cases[] = {
        {"bl_update_hp_fix_num.skill1019", 30, 0.39,
         Value::record({{"type", "bl_update_hp_fix_num"}, {"hp", 30}, {"cp", 0}})},
        {"bl_update_hp.skill1019", -10, 0.39,
         Value::record({{"type", "bl_update_hp"}, {"skill", "skill1019"}, {"hp", -100}, {"cp", 0}})},
        {"bl_update_cp.skill1020", -10, 0.41,
         Value::record({{"type", "bl_update_cp"}, {"skill", "skill1020"}, {"hp", 0}, {"cp", 0}})},
    };
    for (const auto& [name, amount, roll, told] : cases) {
        hero->resetBuff();
        const Value talent = effect(name, amount, 3, {{"chancetoeffect", 40}});
        // The expected record also decides the kind: the rows that tell a skill are set as
        // debuffs, the other as a buff.
        told.has("skill") ? void(hero->setBattleDebuff(talent)) : hero->setBattleBuff(talent);
        // The others are for purification, and for a limit whenever CP change.
        Dice dice({0.9, 0.9, 0.9, roll, 0.9});
        EXPECT_EQ(rules.nextRound()["restore"]["arr"], Value{told}) << name;
    }
}

TEST_F(LegacyRoundStart, EffectsRunOut)
{
    // A duration of 1 ends with this round, and one of 2 outlives it. The 901 of bl_titan isn't
    // counted down at all.
    hero->setBattleBuff(effect("damage_bonus", 10, 1));
    hero->setBattleBuff(effect("guard", 0, 2));
    hero->setBattleBuff(effect("bl_titan", 0, 901));
    hero->setBattleDebuff(effect("bleeding", 10, 1));
    hero->setBattleDebuff(effect("divide_chaos", 0, 4));
    rules.nextRound();
    EXPECT_THAT(hero->getBattleBuff().keys(), ElementsAre("guard", "bl_titan"));
    EXPECT_EQ(hero->getBattleBuff()["bl_titan"]["duration"], 901);
    EXPECT_THAT(hero->getBattleDebuff().keys(), ElementsAre("divide_chaos", "chaos")); // on every other turn
    rules.nextRound();
    // The chaos that divide_chaos brought has lasted one round, and this round brings no new one.
    EXPECT_THAT(hero->getBattleDebuff().keys(), ElementsAre("divide_chaos"));
}

TEST_F(LegacyRoundStart, SomeEffectsEndBadly)
{
    hero->setBattleBuff(effect("gate_opening", 0, 1));
    // When the delay runs out, intmem1 is what it does to HP: 500 - 120 = 380. Its entry comes
    // first in the list and has no cp key, unlike those of ordinary effects.
    hero->setBattleBuff(effect("damage_delay", 0, 1, {{"intmem1", -120}, {"intmem2", 0}}));
    const Value round = rules.nextRound();
    EXPECT_EQ(hero->hp(), 380);
    EXPECT_EQ(round["restore"]["arr"][0], Value::record({{"type", "damage_delay"}, {"hp", -120}}));
    // Both buffs are gone by now, and what they leave behind is reported under the round's
    // "debuff" key as well.
    EXPECT_THAT(hero->getBattleDebuff().keys(), testing::UnorderedElementsAre("stun", "damage_delay_injury"));
    EXPECT_EQ(round["debuff"].size(), 2);
}

// Whoever can't be harmed is safe from delayed damage only if that protection runs out after it.
TEST_F(LegacyRoundStart, EffectsEndInTheOrderInWhichTheyCame)
{
    const Value protection = effect("bl_skip_dead_clear_debuff", 0, 1);
    const Value delayed = effect("damage_delay", 0, 1, {{"intmem1", -120}, {"intmem2", 0}});
    for (const bool endsBefore : {true, false}) {
        hero->resetBuff();
        hero->syncHp(500);
        // Both last one round and so end together, which leaves the order of setting them as the
        // only difference.
        for (const Value& buff : {endsBefore ? protection : delayed, endsBefore ? delayed : protection})
            hero->setBattleBuff(buff);
        rules.nextRound();
        EXPECT_EQ(hero->hp(), endsBefore ? 380 : 500);
    }
}

TEST_F(LegacyRoundStart, GearAndTalentsRestore)
{
    // Both pools are at 50 percent, just under the 51 that the effects here carry and the 60 of
    // the talent below.
    arm(hero, {effect("add_hp_amount", 7), effect("add_cp_amount", 9), sure("add_hp_amount_present", 10),
               effect("add_cp_below_cp", 10, 0, {{"chance", 51}})});
    giveBackItem(hero, {effect("add_cp_amount", 9), effect("add_cp_below_cp", 10, 0, {{"chance", 51}})});
    giveAccessory(hero, {sure("add_cp_amount_present", 1)});
    // A talent that gives CP for HP while there is little CP, and HP while there is little HP.
    tables.BLOODLINE_SKILL_DATA.set(
        "bloodline_skill1",
        Value::record(
            {{"effect", Value::list({Value::record({{"skill_level", 1}, {"effect_type_1", "bl_add_hp_passive"}}),
                                     Value::record({{"skill_level", 2},
                                                    {"effect_type_1", "bl_reduce_hp_restore_cp_lt_cpp"},
                                                    {"effect_amount_1", 20},
                                                    {"effect_chancetohit_1", 3},
                                                    {"effect_chancetoeffect_1", 60},
                                                    {"effect_type_3", "bl_add_hp_below_cp"},
                                                    {"effect_amount_3", 11},
                                                    {"effect_chancetohit_3", 51}})})}}));
    // At level 2 the second row counts, and bl_add_hp_passive of the first adds nothing. Numbers 1
    // and 3 are both read, although there is no effect_type_2 between them.
    hero->Add_Dbchar_Bloodline(Value::list({Value::record({{"skill_id", 1}, {"level", 2}})}));
    const Value restored = rules.nextRound()["restore"];
    // The gear gives 7 and 10 percent of 1000. The talent takes 3 percent, 30, as the price of its
    // CP, and gives 11 back.
    EXPECT_EQ(restored["hp"], 7 + 100 - 30 + 11);
    // The talent gives 20 percent of 500, which is 100, and the accessory one percent, 5. The
    // weapon and the back item both carry the 9 and the 10 percent, yet the sum has each of them
    // once.
    EXPECT_EQ(restored["cp"], 50 + 9 + 5 + 100);
    EXPECT_EQ(hero->hp(), 588);
    EXPECT_EQ(hero->cp(), 414);
}

TEST_F(LegacyRoundStart, WaterPurifiesAndFireBurns)
{
    hero->updateData(Key::WATER, 25); // a tenth
    hero->updateData(Key::FIRE, 25);
    arm(hero, {effect("purify_restore_hp", 5), effect("damage_bonus_weapon", 20, 2, {{"chance", 30}}),
               effect("low_hp_critical_bonus", 20, 2, {{"chance", 51}})});
    hero->setBattleDebuff(effect("poison", 10));
    {
        // Each roll is one hundredth too high: 0.31 against a chance of 30, 0.11 against the
        // tenths of water and fire. Nothing is purified, so the poison takes 100.
        // low_hp_critical_bonus comes without a roll.
        Dice dice({0.31, 0.11, 0.11});
        const Value round = rules.nextRound();
        EXPECT_THAT(hero->getBattleBuff().keys(), ElementsAre("low_hp_critical_bonus"));
        EXPECT_TRUE(round["purify"].isNone());
        EXPECT_EQ(hero->hp(), 400);
    }
    // The same rolls right at the limit succeed, so a chance includes its own value. Purifying
    // restores 5 percent, 50 HP, on top of the 400 left by the first round.
    Dice dice({0.3, 0.1, 0.1});
    const Value round = rules.nextRound();
    EXPECT_THAT(hero->getBattleBuff().keys(),
                ElementsAre("low_hp_critical_bonus", "damage_bonus_weapon", "combustion"));
    EXPECT_EQ(round["purify"], Value::record({{"restoreHp", 50}, {"purify", true}}));
    EXPECT_EQ(hero->hp(), 450); // the poison came too late
}

TEST_F(LegacyRoundStart, TellsHowFastTheFighterIsNow)
{
    hero->updateData(Key::AGILITY, 50);
    // The amount works as the percentage that remains, not the one that is lost: 100 leaves all
    // 50, and 30 leaves 15. At 0 the fighter still keeps 10.
    for (const auto& [amount, expected] : {std::pair{100, 50}, {30, 15}, {0, 10}}) {
        hero->setBattleDebuff(effect("reduce_agility", amount));
        rules.nextRound();
        EXPECT_EQ(agility, expected) << amount;
    }
}

TEST_F(LegacyRoundStart, HighRanksGainSP)
{
    hero->updateData(Key::LEVEL, 80); // 1000 SP at most
    // The rank is set before the round begins, as the gain depends on it: nothing at 7, a tenth of
    // the maximum at 8. Under senjutsu_sennin_mode even rank 9 gains nothing.
    const auto gainedAs = [&](int rank) {
        const unsigned before = hero->sp();
        hero->updateData(Key::RANK, rank);
        rules.nextRound();
        return hero->sp() - before;
    };
    EXPECT_EQ(gainedAs(7), 0);
    EXPECT_EQ(gainedAs(8), 100);
    hero->setBattleBuff(effect("senjutsu_sennin_mode"));
    EXPECT_EQ(gainedAs(9), 0);
}

} // namespace
