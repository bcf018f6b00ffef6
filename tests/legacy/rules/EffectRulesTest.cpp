/*
 * Puts buffs, debuffs and gear on a hero and an enemy, calls one battle rule directly, and
 * compares what it returns with what it leaves on the fighters or in the hero's action. The rules
 * covered change HP and CP, resist debuffs, compute skill damage and talent bonuses, choose
 * targets, revive the fallen and pick removable effects. Changes of HP are signed: damage is
 * negative and healing positive. Where chance matters, a local Dice supplies the rolls in the
 * order in which the rules ask for them, so a rule that rolls once more or once less shifts the
 * results after it.
 */
#include "legacy/client/battle/rules/EffectRules.h"
#include "legacy/client/battle/rules/EffectBonuses.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/support/RulesTest.h"

namespace {

using namespace legacy;
using Key = DBCharacterData;

// The references reach the rule objects of the fixture's own context, so they see the same hero
// and enemy as the tests. luck lives as long as the fixture, and a test that needs particular
// rolls declares a Dice in a narrower scope.
struct LegacyEffectRules : RulesTest {
    EffectRules& effects = context.the<EffectRules>();
    EffectBonuses& bonuses = context.the<EffectBonuses>();
    const EvenLuck luck;
};

// ---- HP, debuffs and SP.

TEST_F(LegacyEffectRules, LetHpThrough)
{
    // change is what the caller asks for, passed is what updateHP lets through. With 400 HP,
    // pet_perseverance 40 turns -500 into -399 and so leaves 1 HP, while 41 doesn't help, since
    // 400 of 1000 HP are just 40 %. skill_268 raises healing by half, 101 to 151.5 and rounded to
    // 152, but leaves damage alone.
    const struct {
        const char* effect;
        bool isBuff;
        double amount;
        int change, passed;
    } cases[] = {
        {"internal_injury", false, 0, 100, 0},
        {"battle_internal_injury", false, 0, 100, 0},
        {"battle_internal_injury", false, 0, -100, -100},
        {"damage_delay_injury", false, 0, 100, 0},
        {"skill_312", false, 30, 100, 0},
        {"skill_312", false, 100, 100, 100},
        {"skill_312", false, 150, 100, 200},
        {"skill_312", false, 100, -100, 0},
        {"bl_skip_dead_clear_debuff", true, 0, -100, 0},
        {"bl_skip_dead_clear_debuff", true, 0, 100, 0},
        {"skill_268", true, 50, 101, 152},
        {"skill_268", true, 50, -101, -101},
        {"pet_perseverance", true, 40, -500, -399},
        {"pet_perseverance", true, 40, -399, -399},
        {"pet_perseverance", true, 41, -500, -500},
    };
    for (const auto& [name, isBuff, amount, change, passed] : cases) {
        enemy->resetBuff();
        // The cases need the same start: the expected HP is 400 plus what passed, with a floor of
        // 0 for a blow of 500.
        enemy->syncHp(400);
        // setBattleBuff returns nothing, and a conditional expression then needs void on both
        // sides, hence the cast.
        isBuff ? enemy->setBattleBuff(effect(name, amount)) : void(enemy->setBattleDebuff(effect(name, amount)));
        EXPECT_EQ(effects.updateHP(enemy, change), passed) << name << ' ' << amount;
        EXPECT_EQ(enemy->hp(), std::max(0, 400 + passed)) << name << ' ' << amount;
    }

    // The same injury blocked 100 HP in the table above. Here the healed fighter's own action is
    // an item, and the 100 pass in full.
    enemy->resetBuff();
    enemy->setBattleDebuff(effect("internal_injury"));
    enemy->setBattleAction(Value::record({{"action", "item"}}));
    EXPECT_EQ(effects.updateHP(enemy, 100), 100) << "an item helps";

    // damage_delay swallows damage while the sum it holds is below its limit. The sum before the
    // blow counts: at -299 of 300 all 10 points vanish, though they exceed the limit, and at -300
    // the full -10 comes through.
    for (const auto& [held, passed] : {std::pair{-299, 0}, {-300, -10}}) {
        enemy->setBattleBuff(effect("damage_delay", 0, 3, {{"intmem1", held}, {"intmem2", 300}}));
        EXPECT_EQ(effects.updateHP(enemy, -10), passed);
    }
}

TEST_F(LegacyEffectRules, MarkWhatIsResisted)
{
    enemy->syncHp(400);
    arm(enemy, {effect("debuff_restore_hp_present", 10), effect("debuff_restore_cp_present", 10)});
    // Resistance through this flag marks the debuff as resisted but doesn't set off the weapon's
    // restoring effects, unlike the buff further down.
    enemy->isStunResistBoo = true;
    Value landed = effects.setDebuff(enemy, effect("stun"));
    EXPECT_EQ(landed["resisted"], true);
    EXPECT_EQ(enemy->hp(), 400) << "the weapon doesn't notice";

    // The poison lands, and the weapon restores 10 % of the full values: 100 of 1000 HP and 50 of
    // 500 CP. The amounts are noted in the returned debuff.
    landed = effects.setDebuff(enemy, effect("poison"));
    EXPECT_EQ(landed["resisted"], false);
    EXPECT_EQ(landed["restoreHp"], 100);
    EXPECT_EQ(landed["restoreCp"], 50);

    // This resistance does set off the weapon: 400 HP, 100 from the poison and another 100 from
    // the resisted blindness make 600.
    enemy->setBattleBuff(effect("pet_debuff_resist", 100));
    EXPECT_EQ(effects.setDebuff(enemy, effect("blind"))["resisted"], true);
    EXPECT_EQ(enemy->hp(), 600);
    EXPECT_FALSE(enemy->isBattleDebuffActive("blind"));
}

TEST_F(LegacyEffectRules, KnowThePetsMaster)
{
    // The lookup goes from a pet's ID to the character that owns it, so the master has to be among
    // the fighters in characterArr. An ID that nobody's pet has gives a null pointer, which
    // callers must expect.
    const auto master = std::make_shared<Character>(context, DBCharacter());
    DBCharacter pet;
    pet.set(Key::ID, 77);
    master->initPet(pet, "pet1", "Pet1");
    rules.characterArr.push_back(master);
    EXPECT_EQ(effects.getPetMasterById(77), master);
    EXPECT_EQ(effects.getPetMasterById(78), nullptr);
}

TEST_F(LegacyEffectRules, StrengthenSages)
{
    // The first of the four lists holds the mode, which adds 10 % to any of the two actions tried
    // here. The weapon's 20 % join in for senjutsu alone. Fractions are dropped: 155 * 1.1 = 170.5
    // gives 170, and 155 * 1.3 = 201.5 gives 201.
    const EffectRules::Effects held{
        Value::record({{"senjutsu_sennin_mode", effect("senjutsu_sennin_mode", 10)}}), {}, {}, {}};
    arm(hero, {effect("seninjutsu_damage_bonus", 20)});
    hero->setBattleAction(Value::record({{"action", "skill"}}));
    EXPECT_EQ(effects.calcSenjutsuDamageBonus(-155, held), -170);
    hero->setBattleAction(Value::record({{"action", "senjutsu"}}));
    EXPECT_EQ(effects.calcSenjutsuDamageBonus(-155, held), -201);

    hero->updateData(Key::LEVEL, 80);
    // The back item adds 50 to the 3 points when the call names round_start. Without that argument
    // the 3 come back unchanged.
    giveBackItem(hero, {effect("add_sp_amount_present", 5)});
    EXPECT_EQ(effects.calcSenjutsuRecoverSPBonus(3, {}, "round_start"), 53);
    EXPECT_EQ(effects.calcSenjutsuRecoverSPBonus(3, {}), 3);
}

// ---- Who strikes how hard, and whom, and who rises again.

TEST_F(LegacyEffectRules, RollTheDamageOfASkill)
{
    // The bounds fit a spread of 80 to 120 % around a raised damage, rounded. The element's own
    // points add 1 % each, fire adds another 0.4 % a point to whatever type is used, and
    // combustion adds 30 %. For water that is 250 * (1 + 0.4 + 0.04 + 0.3) = 435, hence 348 to
    // 522. For taijutsu just the 4 % of fire remain: 1040, hence 832 to 1248.
    const struct {
        const char* type;
        int damage, fire, water;
        bool burns;
        int lowest, highest;
    } cases[] = {{"fire", 100, 20, 0, false, 102, 154},
                 {"water", 250, 10, 40, true, 348, 522},
                 {"taijutsu", 1000, 10, 40, false, 832, 1248}};
    for (const auto& [type, damage, fire, water, burns, lowest, highest] : cases) {
        hero->updateData(Key::FIRE, fire);
        hero->updateData(Key::WATER, water);
        hero->setBattleBuff(effect("combustion", 0, burns ? 1 : 0));
        // Both calls below take one roll each, the first for the lower end and the second for the
        // upper.
        Dice dice({0, 0.9999999});
        const Value skill = Value::record({{"type", type}, {"damage", damage}});
        EXPECT_EQ(effects.calcSkillDamage(hero, skill), lowest) << type;
        EXPECT_EQ(effects.calcSkillDamage(hero, skill), highest) << type;
    }
}

TEST_F(LegacyEffectRules, PickALivingOpponent)
{
    // The fallen one stands between two living opponents in the list. The low roll has to find the
    // first living one and the high roll the last.
    const TestFighterPtr fallen = duellist(CharacterBase::TYPE_ENEMY), other = duellist(CharacterBase::TYPE_ENEMY);
    fallen->syncHp(0);
    for (const TestFighterPtr& fighter : {fallen, other}) {
        fighter->side = BattleData::SIDE_HOSTILE;
        rules.characterArr.push_back(fighter);
    }
    for (const auto& [roll, target] : {std::pair{0.1, enemy}, {0.9, other}}) {
        Dice dice({roll});
        EXPECT_TRUE(effects.randomTarget());
        EXPECT_EQ(rules.defender, target);
    }
    // With nobody left alive there is no target, and randomTarget reports that by returning false.
    enemy->syncHp(0);
    other->syncHp(0);
    EXPECT_FALSE(effects.randomTarget());
}

TEST_F(LegacyEffectRules, LetTheFallenRise)
{
    // Kills the enemy, gives it the effect in question and returns the entry that
    // checkResurrection wrote for it into the hero's action, keyed by character ID. The action is
    // replaced on each call, so an entry from an earlier call can't be mistaken for a new one.
    const auto rise = [&](const char* key, double amount) {
        enemy->resetBuff();
        enemy->syncHp(0);
        enemy->syncCp(400);
        enemy->setBattleBuff(effect(key, amount, 901, {{"chancetoeffect", 1}}));
        enemy->setBattleDebuff(effect("poison", 0, 901));
        hero->setBattleAction(Value::record());
        effects.checkResurrection();
        return hero->getBattleAction()["resurrectionObj"][QString::number(enemy->getCharacterId())];
    };
    // Resurrection restores a share of both full values and overwrites the 400 CP: 30.9 % of 1000
    // HP is 309, and 30.9 % of 500 CP is 154.5, rounded to 155. It also removes the poison,
    // whatever its duration. Rebirth below leaves 1 HP and the CP as they were.
    EXPECT_EQ(rise("bl_resurrection.skill1", 30.9),
              Value::record({{"hp", 309}, {"cp", 155}, {"type", "bl_resurrection"}}));
    EXPECT_EQ(enemy->hp(), 309);
    EXPECT_FALSE(enemy->isBattleDebuffActive("poison"));
    EXPECT_EQ(rise("bl_reborn.skill1", 30), Value::record({{"hp", 1}, {"cp", 400}, {"type", "bl_reborn"}}));
    EXPECT_TRUE(rise("regen_hp", 30).isMissing());
    EXPECT_EQ(enemy->hp(), 0);
    // Having 0 HP and being marked dead are different states, and the second rules out any return.
    // The helper doesn't clear the flag, so this check has to come last.
    enemy->isDead = true;
    EXPECT_TRUE(rise("bl_reborn.skill1", 30).isMissing()) << "it has been carried away";
}

// ---- Talents.

TEST_F(LegacyEffectRules, AddWhatTalentsDoToADamage)
{
    enum Holder { HeroBuff, HeroDebuff, EnemyBuff, EnemyDebuff };
    struct Held {
        Holder holder;
        const char* effect;
        double amount;
        const char* requirement = "";
    };
    const Value wind = Value::record({{"type", "wind"}});
    // For a bloodline action the type comes from this table, by BLSKILLID, and not from the skill
    // passed along. That is why the "earth" case below matches although the skill itself is wind.
    tables.BLOODLINE_SKILL_DATA.set("bloodline_skill1012", Value::record({{"type", "earth"}}));
    // Percentages of attacker and defender are summed before they are applied: 20 - 15 = 5 % of
    // -1000 is -50, and 25 - 10 = 15 % of -800 is -120. A negative bonus deepens the damage, a
    // positive one softens it. A type requirement is a comma-separated list, and an empty one
    // matches nothing. Positive changes, which are healing, get no bonus.
    const struct {
        std::vector<Held> held;
        const char* command;
        int damage, bonus;
        const char* talent = "";
    } cases[] = {
        {{{HeroBuff, "bl_modify_damage_all.skill1", 20}, {EnemyBuff, "bl_modify_defence_all.skill1", 15}},
         "skill",
         -1000,
         -50},
        {{{HeroBuff, "bl_modify_damage_critical.skill1", 25}, {HeroDebuff, "bl_modify_damage_critical.skill1", -10}},
         "bloodline",
         -800,
         -120},
        {{{HeroBuff, "bl_modify_damage_bytype.skill1", 10, "fire,wind"}}, "skill", -100, -10},
        {{{HeroBuff, "bl_modify_damage_bytype.skill1", 10, "fire,wind"}}, "class_skill", -100, 0},
        {{{HeroBuff, "bl_modify_damage_bytype.skill1", 10, "earth"}}, "bloodline", -100, -10, "skill1012"},
        {{{HeroBuff, "bl_modify_damage_bytype.skill1", 10}}, "weapon_attack", -100, 0},
        {{{EnemyDebuff, "bl_modify_defence_bytype.skill1", 10, "fire,wind"}}, "skill", -100, 10},
        {{{EnemyDebuff, "bl_capture", 0}}, "bloodline", -500, -1500, "skill1012"},
        {{{EnemyDebuff, "bl_capture", 0}}, "bloodline", -500, 0, "skill1011"},
        {{{HeroBuff, "bl_modify_damage_all.skill1", 20}}, "skill", 1000, 0},
    };
    for (const auto& [held, command, damage, bonus, talent] : cases) {
        hero->resetBuff();
        enemy->resetBuff();
        for (const auto& [holder, name, amount, requirement] : held) {
            const Value entry = effect(name, amount, 3, {{"requirement", requirement}});
            const auto& fighter = holder == HeroBuff || holder == HeroDebuff ? hero : enemy;
            holder == HeroBuff || holder == EnemyBuff ? fighter->setBattleBuff(entry)
                                                      : void(fighter->setBattleDebuff(entry));
        }
        const Value action = Value::record({{"action", command}, {"critical", true}, {"BLSKILLID", talent}});
        EXPECT_EQ(bonuses.CalculateBloodlineDamagebonus(action, wind, damage), bonus)
            << held[0].effect << ' ' << command;
    }

    // The attacker loses 10 % of its 500 CP even if the blow does no damage. The loss is written
    // into the action, which works on a const Value because copies of a Value share one record.
    enemy->setBattleBuff(effect("bl_reduce_attacker_cp.skill1", 10));
    const Value action = Value::record({{"action", "skill"}});
    EXPECT_EQ(bonuses.CalculateBloodlineDamagebonus(action, wind, 0), 0);
    EXPECT_EQ(action["bl_attackerDamageCp"], -50);
    EXPECT_EQ(hero->cp(), 450);
}

TEST_F(LegacyEffectRules, TurnDamageIntoSomethingBetter)
{
    // Damage of 400 is converted by percentage: 30 % give 120 HP and 20 % give 80 CP, 200 in all.
    // The return value is that sum. With 130 % for HP it stops at the 400 points of damage there
    // were, so HP ends at 500 and not at 620.
    const auto convert = [&](double toHp, double toCp) {
        enemy->syncHp(100);
        enemy->syncCp(0);
        enemy->setBattleBuff(effect("bl_convert_dmg_hp.skill1", toHp));
        enemy->setBattleDebuff(effect("bl_convert_dmg_cp.skill1", toCp));
        return bonuses.CalculateBloodlineDamageConvert(Value::record(), -400);
    };
    EXPECT_EQ(convert(30, 20), 200);
    EXPECT_EQ(enemy->hp(), 220);
    EXPECT_EQ(enemy->cp(), 80);
    EXPECT_EQ(convert(130, 20), 400);
    EXPECT_EQ(enemy->hp(), 500);

    EXPECT_EQ(bonuses.calculateSkillDamageReduction(-999), 0);
    enemy->setBattleBuff(effect("halfhp_damage_reduction", 0, 0));
    // The reduction runs from a quarter to three quarters of the damage, by roll, and fractions
    // are dropped: 249.75 becomes 249. Without the buff it is 0, as checked above.
    Dice dice({0, 0.9999});
    EXPECT_EQ(bonuses.calculateSkillDamageReduction(-999), 249);
    EXPECT_EQ(bonuses.calculateSkillDamageReduction(-999), 749);
}

TEST_F(LegacyEffectRules, LowerTheChanceToDodge)
{
    // amount and chancetoeffect are separate: the chance of 40 % decides whether the bonus
    // applies, and the 25 then become -0.25 on the dodge chance.
    hero->setBattleBuff(effect("bl_accurate.skill1", 25, 3, {{"chancetoeffect", 40}}));
    for (const auto& [roll, bonus] : {std::pair{0.39, -0.25}, {0.41, 0.0}}) {
        Dice dice({roll});
        EXPECT_EQ(bonuses.CalculateBloodlineDodgebonus(), bonus);
    }
    hero->setBattleAction(Value::record({{"action", "senjutsu"}}));
    EXPECT_EQ(bonuses.CalculateSenjutsuDodgebonus(), 0);
    // Type and chance belong together by the number at the end of their keys. dodge_ignore sits in
    // the second slot, so its 40 is read from effect_chancetoeffect_2 and the poison in the first
    // slot has no part in it.
    hero->getBattleAction().set("effect", Value::record({{"effect_type_1", "poison"},
                                                         {"effect_type_2", "dodge_ignore"},
                                                         {"effect_chancetoeffect_2", 40}}));
    EXPECT_EQ(bonuses.CalculateSenjutsuDodgebonus(), -0.4);
}

TEST_F(LegacyEffectRules, PickWhatCanBeRemoved)
{
    // None of these may be picked: two are excluded by type, one counts as passive by its duration
    // of 901, and a null entry has to be skipped.
    const Value lasting = Value::record({{"senjutsu_sennin_mode", effect("senjutsu_sennin_mode")},
                                         {"damage_delay", effect("damage_delay")},
                                         {"bl_titan", effect("bl_titan", 0, 901)},
                                         {"guard", nullptr}});
    EXPECT_TRUE(bonuses.getOneRandomNonPassiveEffectFromLists({lasting}).isMissing());
    const Value others = Value::record({{"frenzy", effect("frenzy")}, {"regen_hp", effect("regen_hp")}});
    // The candidates are the two removable effects, so 0.4 falls into the first half and 0.6 into
    // the second. If the lasting effects were counted too, both rolls would land elsewhere.
    Dice dice({0.4, 0.6});
    EXPECT_EQ(bonuses.getOneRandomNonPassiveEffectFromLists({lasting, others})["type"], "frenzy");
    EXPECT_EQ(bonuses.getOneRandomNonPassiveEffectFromLists({lasting, others})["type"], "regen_hp");
}

} // namespace
