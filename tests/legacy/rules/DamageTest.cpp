/*
 * Strikes with a ready-made action and checks what processDamage takes from whom. beginAgain
 * brings both fighters to known pools without effects or gear, give puts an effect on a fighter or
 * its gear, and strike sets the action, has it processed and returns it with the results written
 * in, such as dmgArr and the sums for the attacker. Damage goes in as a positive number and is
 * reported as a negative one. The fighters keep what a blow did to them, so the tables begin again
 * before each row.
 */
#include "legacy/client/battle/rules/DamageProcessing.h"
#include "legacy/client/data/CoreData.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/support/RulesTest.h"

namespace {

using namespace legacy;
using Key = DBCharacterData;

// The hero strikes the enemy, who has 600 of 1000 HP and 400 of 500 CP.
struct LegacyBlow : RulesTest {
    // Names the place of an effect, so that a table row can hold it as plain data and give can
    // find the right call. The place matters: one effect name may work differently on a weapon and
    // on a back item.
    enum Holder {
        HeroBuff,
        HeroDebuff,
        EnemyBuff,
        EnemyDebuff,
        HeroWeapon,
        HeroBackItem,
        HeroAccessory,
        EnemyWeapon,
        EnemyBackItem,
        EnemyAccessory
    };

    LegacyBlow()
    {
        // With this factor a critical hit makes 375 of 250, and the critical rows below are worked
        // out from that.
        context.the<CoreData>().BASE_CRITICAL_MULTIPLIER = 1.5;
        beginAgain();
    }

    // Restores the pools, effects, gear, shield, turn and the two conditions, and nothing else.
    // Level, rank, talents, seal_enemy, the mission and the stun resistance stay as a test left
    // them, so a test that goes on after changing those has to deal with them itself.
    void beginAgain()
    {
        for (const TestFighterPtr& fighter : {hero, enemy}) {
            fighter->resetBuff();
            fighter->damageShield = 0;
            fighter->weapon = fighter->backItem = fighter->accessory = "";
        }
        turnOf(hero, enemy);
        hero->syncHp(500);
        hero->syncCp(250);
        enemy->syncHp(600);
        enemy->syncCp(400);
        rules.HpCondition = rules.CpCondition = true;
    }

    void give(Holder holder, const Value& effect)
    {
        switch (holder) {
        case HeroBuff: return hero->setBattleBuff(effect);
        case HeroDebuff: return void(hero->setBattleDebuff(effect));
        case EnemyBuff: return enemy->setBattleBuff(effect);
        case EnemyDebuff: return void(enemy->setBattleDebuff(effect));
        case HeroWeapon: return arm(hero, {effect});
        case HeroBackItem: return giveBackItem(hero, {effect});
        case HeroAccessory: return giveAccessory(hero, {effect});
        case EnemyWeapon: return arm(enemy, {effect});
        case EnemyBackItem: return giveBackItem(enemy, {effect});
        case EnemyAccessory: return giveAccessory(enemy, {effect});
        }
    }

    // The action, when it has landed.
    Value strike(int damage, std::vector<Value::Field> more = {}, std::vector<FighterPtr> targets = {})
    {
        // The defaults go in front, so that a field from the caller with the same key comes later
        // and wins. That is how a test turns the weapon attack into a skill.
        more.insert(more.begin(), {{"action", "weapon_attack"}, {"dmg", damage}, {"stun", true}});
        hero->setBattleAction(Value::recordOf(std::move(more)));
        // Without a list of targets the blow goes to the enemy alone.
        context.the<DamageProcessing>().processDamage(targets.empty() ? std::vector<FighterPtr>{enemy} : targets);
        return hero->getBattleAction();
    }
    Value strikeWith(const Value& effect) // and no damage
    {
        // The null takes the place of the 0 that strike puts in, so the action carries no damage
        // at all, which is not the same as a damage of 0.
        return strike(0, {{"dmg", nullptr}, {"effect", effect}});
    }
    Value skillOf(const char* kind, const char* type)
    {
        return skill({{"type", type}, {"effect", Value::record({{"type", kind}})}});
    }

    const EvenLuck luck;
};

// 250 damage, of which 15 percent are 37.5: so each way of rounding shows.
TEST_F(LegacyBlow, IsBentByGearAndEffects)
{
    // The enemy stands at exactly 60 percent of its HP, so instant_kill_below_hp does nothing at
    // 60 and kills at 61. reduce_hp_present adds 10 percent of the 600 HP that are there, which
    // makes 310.
    const struct {
        Holder holder;
        const char* effect;
        // A percentage, a fixed number or a limit, depending on the effect. On a weapon
        // reduce_damage_amount at 15 lets 15 percent through, 37; on a back item it takes 15
        // percent off, which leaves 213.
        double amount;
        // What the enemy loses of its 600 HP. With a bonus of 15 percent the exact loss is 287.5,
        // so 287 means cut off and 288 means rounded up. A reduction of 300 ends at 0.
        int lost;
        // Some bonuses work on a critical hit alone: crit_chance_dmg leaves 250 as it is but makes
        // 431 of 375. Others take from the critical part: light_impluse brings 375 down by a
        // quarter to 281, and hamstring at 0.5 brings it back to 250.
        bool isCritical = false; // 375
    } cases[] = {
        {HeroWeapon, "damage_bonus_weapon_fix_num", 15, 265},
        {HeroWeapon, "add_damage_bonus", 15, 287},
        {HeroWeapon, "reduce_hp_present", 10, 310},
        {HeroWeapon, "instant_kill_below_hp", 60, 250},
        {HeroWeapon, "instant_kill_below_hp", 61, 600},
        {HeroWeapon, "cri_dmg_bonus_wpn_fix_num", 15, 250},
        {HeroWeapon, "cri_dmg_bonus_wpn_fix_num", 15, 390, true},
        {EnemyWeapon, "reduce_damage_bonus", 15, 235},
        {EnemyWeapon, "reduce_damage_bonus", 300, 0},
        {EnemyWeapon, "reduce_damage_bonus_present", 15, 212},
        {EnemyWeapon, "reduce_damage_amount", 15, 37},
        {EnemyWeapon, "weapon_mana_shield", 15, 213},
        {HeroBackItem, "attacker_damage_bonus", 15, 287},
        {HeroAccessory, "attacker_critical_damage_bonus", 15, 250},
        {HeroAccessory, "attacker_critical_damage_bonus", 15, 431, true},
        {HeroAccessory, "dmgbonus_fix_num", 15, 265},
        {EnemyBackItem, "reduce_damage_amount", 15, 213},
        {EnemyAccessory, "reduce_damage_bonus", 300, 0},
        {EnemyAccessory, "reduce_damage_bonus_present", 15, 212},

        {HeroBuff, "damage_bonus", 15, 288},
        {HeroBuff, "bl_dmg_bonus_dodge_reduction", 15, 288},
        {HeroBuff, "dmgbonus_fix_num", 15, 265},
        {HeroBuff, "gate_opening", 15, 375},
        {HeroBuff, "battle_bunny_frenzy", 15, 313},
        {HeroBuff, "bunny_frenzy", 15, 500},
        {HeroBuff, "defence_mode", 15, 125},
        {HeroBuff, "crit_chance_dmg", 15, 250},
        {HeroBuff, "crit_chance_dmg", 15, 431, true},
        {HeroDebuff, "damage_reduction", 15, 180}, // 212, and 32 less
        {HeroDebuff, "fear_weaken", 15, 213},
        {HeroDebuff, "fear_weaken", 0, 212},
        {HeroDebuff, "battle_internal_injury_fear", 0, 125},
        {HeroDebuff, "pet_fear_weaken", 15, 212},
        {HeroDebuff, "ecstatic_sound", 15.1, 212}, // 212.25
        {HeroDebuff, "ecstatic_sound", 14.9, 212}, // 212.75
        {HeroDebuff, "pet_weaken", 15.9, 212},
        {HeroDebuff, "pet_weaken_fix_num", 300, 0},
        {HeroDebuff, "light_impluse", 0, 250},
        {HeroDebuff, "light_impluse", 0, 281, true},
        {HeroDebuff, "hamstring", 0.5, 250, true},

        {EnemyBuff, "damage_reduction", 15, 212},
        {EnemyBuff, "bunny_frenzy", 15, 300},
        {EnemyBuff, "attack_mode", 15, 375},
        {EnemyBuff, "skill_251", 15, 212},
        {EnemyBuff, "skill_335", 15, 212},
        {EnemyBuff, "skill_307", 15, 0},
        {EnemyDebuff, "bleeding", 15.9, 287},
        {EnemyDebuff, "bleeding_fix_num", 15.9, 265},
        {EnemyDebuff, "pet_freeze", 15, 50},
        {EnemyDebuff, "berserker_mode", 15, 288},
    };
    for (const auto& [holder, name, amount, lost, isCritical] : cases) {
        beginAgain();
        give(holder, sure(name, amount));
        strike(250, {{"critical", isCritical}});
        // The pools are unsigned, so the cast keeps the subtraction signed: an enemy that gained
        // HP would show as a negative loss and not as a huge one.
        EXPECT_EQ(600 - int(enemy->hp()), lost) << name << ' ' << amount << (isCritical ? ", critical" : "");
    }
}

TEST_F(LegacyBlow, HeedsTheMomentOfAnEffect)
{
    // One effect does different things by the turns it has left. For the striker among_rocks adds
    // 15 percent in its last turn and nothing before; for the one who is struck it blocks
    // everything before its last turn and nothing in it.
    const auto lostWhile = [&](Holder holder, int duration, const char* name = "among_rocks") {
        beginAgain();
        give(holder, effect(name, 15, duration));
        strike(250);
        return 600 - int(enemy->hp());
    };
    EXPECT_EQ(lostWhile(HeroBuff, 1), 288);
    EXPECT_EQ(lostWhile(HeroBuff, 2), 250);
    EXPECT_EQ(lostWhile(EnemyBuff, 1), 250);
    EXPECT_EQ(lostWhile(EnemyBuff, 2), 0);
    EXPECT_EQ(lostWhile(HeroBuff, 0, "damage_bonus"), 250) << "it has run out";

    beginAgain();
    // The critical 375 grows by the 20 of chancetoeffect to 450. The amount of 51 is the limit:
    // the hero is at 50 percent of its HP, just below it.
    give(HeroBuff, effect("critical_dmg_bonus", 51, 3, {{"chancetoeffect", 20}}));
    strike(250, {{"critical", true}});
    EXPECT_EQ(enemy->hp(), 150) << "450, since the hero has only half of its HP";
}

TEST_F(LegacyBlow, GoesByTheCpThatIsLeft)
{
    // One talent holds both an attacking and a defending effect, so the same record can be given
    // to either side. Each side must feel just the half that fits its part in the blow.
    tables.BLOODLINE_SKILL_DATA.set(
        "bloodline_skill1005",
        Value::record({{"effect", Value::list({Value::record({{"skill_level", 1},
                                                              {"effect_type_1", "bl_add_dmg_bonus_relate_cp"},
                                                              {"effect_amount_1", 50},
                                                              {"effect_type_2", "reduce_dmg_by_cp_percent"},
                                                              {"effect_amount_2", 50}})})}}));
    tables.BLOODLINE_DATA.set("bloodline1", Value::record({{"type", 0}}));
    const Value talents = Value::list({Value::record({{"skill_id", 1005}, {"level", 1}, {"bloodline_id", 1}})});
    hero->updateData(Key::BLOODLINE_SKILL, talents);
    // The enemy's CP counts here, not the hero's. The enemy lacks 20 percent, and half of that is
    // 10, so 250 becomes 275. The hero lacks half of its own CP, which would have given 25
    // percent.
    strike(250);
    EXPECT_EQ(enemy->hp(), 325) << "a fifth is gone: 10 percent more";

    beginAgain();
    // beginAgain leaves talents alone, and the hero's bonus would otherwise mix with the enemy's
    // reduction.
    hero->updateData(Key::BLOODLINE_SKILL, nullptr);
    enemy->updateData(Key::BLOODLINE_SKILL, talents);
    // The enemy has 80 percent of its CP, and half of that is 40 percent, so 150 of the 250 get
    // through.
    strike(250);
    EXPECT_EQ(enemy->hp(), 450) << "four fifths are there: 40 percent less";
}

TEST_F(LegacyBlow, TakesItsToll)
{
    // Costs and gains of the attacker are collected in the action, and the sums are read from
    // there. Most follow the 250 damage: 15 percent are 37.5 and count as 38. senjutsu_burn_hpcpsp
    // goes by 1000 HP instead, so its 10 percent make 100, and serene_mind sends back the whole
    // 250.
    const struct {
        Holder holder;
        const char* effect;
        double amount;
        const char* sum;
        int expected;
    } cases[] = {
        {HeroDebuff, "lighting_bundle_2", 0, "attackerDamageCp", 40},
        {HeroDebuff, "lighting_bundle_3", 0, "attackerDamageCp", 45},
        {HeroDebuff, "skill_311", 33, "attackerDamageCp", 33},
        {EnemyBuff, "skill_268", 0, "attackerDamageCp", 25},
        {EnemyBuff, "skill_268_2", 0, "attackerDamageCp", 38},
        {EnemyBuff, "skill_335", 15, "attackerDamageHp", 38},
        {EnemyBuff, "senjutsu_burn_hpcpsp", 10, "attackerDamageHp", 100},
        {EnemyBuff, "serene_mind", 0, "attackerDamageHp", 250},
        {EnemyDebuff, "blood_drinker", 15, "attackerRestoreHp", 38},
        {HeroBuff, "blood_feed", 15, "attackerRestoreHp", 38},
        {HeroBuff, "pet_drain_hp_kekkai", 15, "attackerRestoreHp", 38},
    };
    for (const auto& [holder, name, amount, sum, expected] : cases) {
        beginAgain();
        give(holder, effect(name, amount));
        EXPECT_EQ(strike(250)[sum].toInt(), expected) << name;
    }

    beginAgain();
    give(EnemyBuff, effect("pet_reflect_attack", 7));
    give(EnemyWeapon, effect("attacker_blind", 30.5, 2));
    give(HeroWeapon, effect("critical_success_to_add_chance", 5, 2));
    const Value action = strike(100, {{"critical", true}});
    // The lists are compared in order, so the weapon's blind has to come before the burn from the
    // buff. The 30.5 is cut to 30.
    EXPECT_EQ(action["attackerDebuff"], Value::list({effectEntry("blind", 2, 30), effectEntry("pet_burn", 2, 7)}));
    EXPECT_EQ(action["attackerBuff"], Value::list({effectEntry("critical_chance_bonus", 2, 5)}));
}

// What the enemy has left of 600 HP and 400 CP after 250 damage.
TEST_F(LegacyBlow, MeetsGuardsAndShields)
{
    // mana_shield pays with CP: at 2 each CP stops 2 damage, so 250 damage cost 125 of the 400 CP.
    // all_cp_drain_hp turns the blow into a gain of 37 HP, while received_dmg_restore_hp lets it
    // land and then gives 38 back. reduce_target_cp takes 10 percent of the full 500 CP, not of
    // the 400 that are left.
    const struct {
        Holder holder;
        const char* effect;
        double amount;
        int hp, cp;
    } cases[] = {
        {EnemyBuff, "complete_guard", 0, 600, 400},
        {EnemyBuff, "all_cp_guard_resist", 0, 600, 400},
        {EnemyDebuff, "effect_petrification", 0, 600, 400},
        {HeroDebuff, "silver_chain_bundle", 1, 600, 400},
        {HeroDebuff, "silver_chain_bundle", 2, 350, 400},
        {EnemyWeapon, "weapon_full_guard", 0, 600, 400},
        {EnemyWeapon, "guard_below_damage", 60, 350, 400},
        {EnemyWeapon, "guard_below_damage", 61, 600, 400},
        {EnemyWeapon, "recieve_damage_cp", 15, 350, 438},
        {EnemyWeapon, "received_dmg_restore_hp", 15, 388, 400},
        {EnemyWeapon, "weapon_mana_shield", 15, 387, 381}, // 37 for 19 CP
        {EnemyBackItem, "convert_fulldmg_to_hp", 0, 850, 400},
        {EnemyBackItem, "recieve_damage_cp", 15, 350, 438},
        {EnemyAccessory, "recieve_damage_cp", 15, 350, 438},
        {EnemyBuff, "all_cp_drain_hp", 15, 637, 400},
        {EnemyBuff, "pet_damage_to_cp", 15, 350, 438},
        {EnemyBuff, "mana_shield", 2, 600, 275},
        {EnemyBuff, "mana_shield", 0.5, 600, 400},
        {HeroWeapon, "reduce_target_cp", 10, 350, 350},
    };
    for (const auto& [holder, name, amount, hp, cp] : cases) {
        beginAgain();
        give(holder, sure(name, amount));
        strike(250);
        EXPECT_EQ(enemy->hp(), hp) << name << ' ' << amount;
        EXPECT_EQ(enemy->cp(), cp) << name << ' ' << amount;
    }

    // A plain guard depends on a roll: the upper half stops the blow and the lower half lets it
    // through.
    for (const auto& [roll, hp] : {std::pair{0.51, 600u}, {0.49, 350u}}) {
        beginAgain();
        give(EnemyBuff, effect("guard"));
        Dice dice({roll});
        strike(250);
        EXPECT_EQ(enemy->hp(), hp);
    }
}

TEST_F(LegacyBlow, GoesOnWhereAShieldEnds)
{
    // The shield takes 50 of the 80, and 30 reach the HP. A smaller blow uses up part of the
    // shield, and 20 remain for the next one.
    enemy->damageShield = 50;
    strike(80);
    EXPECT_EQ(enemy->hp(), 570);
    enemy->damageShield = 50;
    strike(30);
    EXPECT_EQ(enemy->hp(), 570);
    EXPECT_EQ(enemy->damageShield, 20);

    beginAgain();
    enemy->syncCp(200);
    // At 2 damage for each CP, 200 CP stop 400. The other 300 of the 700 go to the HP, and the CP
    // end at 0.
    give(EnemyBuff, effect("mana_shield", 2));
    strike(700);
    EXPECT_EQ(enemy->hp(), 300);
    EXPECT_EQ(enemy->cp(), 0);

    beginAgain();
    // intmem1 holds the damage put off so far, as a negative number, and intmem2 the most it may
    // hold. There is room for 50 more, so half of the 100 is put off and the other half lands at
    // once.
    give(EnemyBuff, effect("damage_delay", 0, 3, {{"intmem1", -250}, {"intmem2", 300}}));
    strike(100);
    EXPECT_EQ(enemy->hp(), 550);
    EXPECT_EQ(enemy->getBattleBuff()["damage_delay"]["intmem1"], -300);
}

TEST_F(LegacyBlow, IsReported)
{
    const Value hit = strike(250, {{"critical", true}})["dmgArr"][0];
    EXPECT_EQ(hit["characterId"], enemy->getCharacterId());
    EXPECT_EQ(hit["dmg"], -375);
    EXPECT_EQ(battle.battleDamageLog, -375);

    // What was dodged, and what brings no damage, is told without any.
    beginAgain();
    // Both blows are struck before the loop begins, since the whole list is built first. So the HP
    // are checked after both of them in either pass.
    for (const Value& action : {strike(250, {{"dodge", true}}), strikeWith(effect("poison"))}) {
        EXPECT_EQ(action["dmgArr"].size(), 1);
        EXPECT_TRUE(action["dmgArr"][0]["dmg"].isMissing());
        EXPECT_EQ(enemy->hp(), 600);
    }
    // A negative damage must not slip through as a heal, and it leaves no entry in the report.
    EXPECT_TRUE(strike(-50)["dmgArr"].isEmpty());
}

TEST_F(LegacyBlow, FollowsTheRulesOfItsBattle)
{
    // Whoever fails them does no harm, but its effects land.
    rules.CpCondition = false;
    strike(250, {{"effect", effect("poison", 5)}});
    EXPECT_EQ(enemy->hp(), 600);
    EXPECT_TRUE(enemy->isBattleDebuffActive("poison"));
    // The failed condition holds for one blow: processing sets it back to true.
    EXPECT_TRUE(rules.CpCondition);

    battle.seal_enemy = true;
    // Under seal_enemy neither the dodge nor the damage of 1 counts. The report tells the full
    // 1000 HP, though the enemy has 600.
    EXPECT_EQ(strike(1, {{"dodge", true}})["dmgArr"][0]["dmg"], -1000);
    battle.seal_enemy = false;

    beginAgain();
    context.the<Mission>().curMissionID = "msn0";
    // In this mission a skill does its plain damage, but a weapon attack takes whatever is left:
    // after the loss of 1 that is 599.
    EXPECT_EQ(strike(1, {{"action", "skill"}})["dmgArr"][0]["dmg"], -1);
    EXPECT_EQ(strike(1)["dmgArr"][0]["dmg"], -599);

    beginAgain();
    context.the<Mission>().curMissionID = "msn135";
    // Which modifier counts depends on the striker's side. From the hero's own side the enemy's
    // 150 percent apply and 100 becomes 150; the hostile striker's 10 percent make it 10. If both
    // applied at once, either blow would take 15.
    enemy->setSufferDamageModifier(150);
    hero->setDealDamageModifier(10);
    strike(100);
    EXPECT_EQ(enemy->hp(), 450);
    hero->side = BattleData::SIDE_HOSTILE;
    strike(100);
    EXPECT_EQ(enemy->hp(), 440);
}

TEST_F(LegacyBlow, IsNeverAGift)
{
    // Reductions above 100 percent stop at no damage, and what is given back never exceeds what
    // the blow took: 70 percent would leave 75 damage and return 175, yet the enemy stays at 600.
    // Behind a complete guard nothing is given back. In the last row the damage drops to 0 before
    // the fixed 20 are added, so those 20 still land.
    const struct {
        std::vector<std::pair<Holder, Value>> held;
        int left; // of 600 HP
    } cases[] = {
        {{{EnemyBuff, effect("bl_modify_defence_all.skill1", 40)}}, 550}, // 150, and 100 back
        {{{EnemyBuff, effect("bl_modify_defence_all.skill1", 70)}}, 600},
        {{{EnemyBuff, effect("bl_modify_defence_all.skill1", 170)}}, 600},
        {{{EnemyBuff, effect("bl_modify_defence_all.skill1", 40)}, {EnemyBuff, effect("complete_guard")}}, 600},
        {{{EnemyWeapon, sure("reduce_damage_bonus_present", 170)}}, 600},
        {{{EnemyBuff, effect("damage_reduction", 170)}, {EnemyDebuff, effect("bleeding_fix_num", 20)}}, 580},
    };
    for (const auto& [held, left] : cases) {
        beginAgain();
        for (const auto& [holder, effect] : held)
            give(holder, effect);
        EXPECT_LE(strike(250)["dmgArr"][0]["dmg"].toInt(), 0);
        EXPECT_EQ(enemy->hp(), left) << held[0].second["type"].toString().toStdString();
    }
}

// Of HP, past what would delay it.
TEST_F(LegacyBlow, MayTakeAShareOfHp)
{
    // The share depends on the kind of action as well as on the effect: skill_2004 counts for a
    // class skill, where it grows with the hero's level, and adds nothing for a plain skill. At
    // 600 of 1000 HP the enemy takes 60 percent of the full value, so 1020 becomes 612.
    const struct {
        const char *action, *effect;
        int level, lost;
    } cases[] = {{"class_skill", "skill_2004", 50, 420}, // 700 at full HP
                 {"class_skill", "skill_2004", 65, 612}, // 1020
                 {"skill", "skill_345", 1, 160},         // 100, and a tenth of what the enemy has …
                 {"skill", "skill_368", 1, 200},         // … or could have
                 {"skill", "skill_2004", 1, 100}};
    for (const auto& [action, name, level, lost] : cases) {
        beginAgain();
        hero->updateData(Key::LEVEL, level);
        // The report is compared, not the pool, because 612 is more than the enemy has.
        EXPECT_EQ(strike(100, {{"action", action}, {"effect", effect(name, 10)}})["dmgArr"][0]["dmg"], -lost) << name;
    }
}

TEST_F(LegacyBlow, TeachesTheHighRanks)
{
    enemy->updateData(Key::LEVEL, 80);
    enemy->updateData(Key::RANK, 7);
    strike(155);
    EXPECT_EQ(enemy->sp(), 0);
    enemy->updateData(Key::RANK, 8);
    // From rank 8 on the one who is struck earns SP, and a roll decides how much: 30 percent of
    // 155 is 46.5 and gives 46, 40 percent gives 62. The enemy isn't reset in between, so the
    // second sum includes the first.
    for (const auto& [roll, sp] : {std::pair{0.4, 46u}, {0.6, 46u + 62}}) {
        Dice dice({roll});
        strike(155);
        EXPECT_EQ(enemy->sp(), sp);
    }
}

// ---- Effects that land with it.

TEST_F(LegacyBlow, BringsItsEffect)
{
    // The amount on the enemy may differ from the one given: burn at 3 is stored as 3 percent of
    // 1000 HP, 30, and blind without an amount gets 70. drain_chakra takes 10 percent of the 400
    // CP that are there and hands them to the hero; chakra_sucker takes 10 percent of the full 500
    // and hands over nothing. A name the rules don't know leaves no trace.
    const struct {
        const char* effect;
        double amount;
        const char*
            left; // the enemy's HP and CP, the hero's, and what is on the enemy: "+buff amount", "-debuff amount"
    } cases[] = {
        {"poison", 5, "600 400 500 250 -poison 5"},
        {"stun", 0, "600 400 500 250 -stun 0"},
        {"burn", 3, "600 400 500 250 -burn 30"},
        {"blind", 0, "600 400 500 250 -blind 70"},
        {"all_cp_blind", 40, "600 400 500 250 -all_cp_blind 40"},
        {"transform", 9, "600 400 500 250 -transform 9"},
        {"wind_peace_3", 9, "600 400 500 250 +wind_peace_3 9"},
        {"drain_hp", 50, "510 400 590 250"},
        {"drain_chakra", 10, "600 360 500 290"},
        {"drain_hp_cp", 10, "540 360 560 290"},
        {"chakra_sucker", 10, "600 350 500 250"},
        {"skill_336", 10, "600 360 500 290 -chaos 0"},
        {"skill_359", 9, "600 25 500 250 -skill_359 9"},
        {"burn_cp", 10, "600 400 500 250"}, // with the damage
        {"battle_internal_injury_fear", 9, "600 400 500 250 -fear_weaken 50 -battle_internal_injury 0"},
        {"battle_internalinjury_darkness", 9, "600 400 500 250 -effect_darkness 9 -battle_internal_injury 0"},
        {"internal_injury_bleeding", 9, "600 400 500 250 -bleeding 9 -battle_internal_injury 100"},
        {"heal_overtime", 9, "600 400 500 250 +heal_overtime 9 -effect_darkness 5"},
        {"clearbuff_stun", 9, "600 400 500 250 -stun 0"},
        {"damage_delay", 20, "600 400 500 250 +damage_delay 20 +pet_debuff_resist 100"},
        {"unheard_of", 9, "600 400 500 250"},
    };
    for (const auto& [name, amount, left] : cases) {
        beginAgain();
        strikeWith(effect(name, amount));
        QStringList seen;
        // The order of the pools must match the order of the numbers in the table, because the
        // whole state is compared as one string. So a side effect that the row doesn't list fails
        // too.
        for (const unsigned pool : {enemy->hp(), enemy->cp(), hero->hp(), hero->cp()})
            seen << QString::number(pool);
        for (const auto& [sign, effects] : {std::pair{'+', enemy->getBattleBuff()}, {'-', enemy->getBattleDebuff()}})
            for (const auto& [key, entry] : effects.fields())
                seen << sign + key << entry["amount"].toString();
        EXPECT_EQ(seen.join(' '), left);
    }
}

TEST_F(LegacyBlow, HindersJutsuOfOneElement)
{
    const struct {
        const char *effect, *element;
        int turns;
        const char* preparation;                             // which the hero may have made
        int lost;                                            // and then, of 100 damage
    } cases[] = {{"skill_236", "wind", 4, "skill_234", 180}, // 80 of them are a share of all HP
                 {"skill_287", "lightning", 3, "skill_285", 120},
                 {"skill_270", "fire", 4, "skill_268", 100},
                 {"skill_304", "earth", 4, "skill_302", 100}};
    for (const auto& [name, element, turns, preparation, lost] : cases) {
        beginAgain();
        const QString hindered = skill({{"type", element}}), other = skill({{"type", "water"}});
        // The enemy knows one skill of the hindered element and one of another, which shows that
        // the cooldown goes by element.
        enemy->updateData(Key::SKILLS, Value::list({hindered, other}));
        strike(100, {{"effect", effect(name, 5)}});
        EXPECT_EQ(enemy->getBattleSkillCooldown(hindered), turns) << name;
        EXPECT_EQ(enemy->getBattleSkillCooldown(other), 0);
        EXPECT_EQ(enemy->hp(), 500) << name;

        // The same blow once more, now with the preparation on the hero. Before, the enemy lost
        // the plain 100 in each row; now two of the effects take more.
        beginAgain();
        give(HeroBuff, effect(preparation));
        const Value landed = strike(100, {{"effect", effect(name, 5)}})["effect"];
        EXPECT_EQ(600 - int(enemy->hp()), lost) << name;
        // The flag has to agree with what is really on the enemy, whichever rows bring the extra
        // debuff.
        EXPECT_EQ(landed["extraEffect"].toBool(), enemy->isBattleDebuffActive("damage_reduction"));
    }
}

TEST_F(LegacyBlow, ClearsOtherEffects)
{
    const auto clearWith = [&](const char* name, double roll = -1) {
        // Beginning again at the start, not at the end, lets the caller look at the pools after
        // the call.
        beginAgain();
        give(EnemyBuff, effect("regen_hp"));
        give(EnemyDebuff, effect("poison"));
        give(HeroDebuff, effect("poison"));
        Dice dice(roll < 0 ? std::deque<double>() : std::deque{roll});
        // The same list goes along with each effect, and the effect decides whether it is heeded:
        // after clearbuff the enemy still has the poison that the list names.
        const Value removed = Value::list({Value::record({{"targetId", enemy->getCharacterId()}, {"type", "poison"}}),
                                           Value::record({{"targetId", -1}, {"type", "regen_hp"}})});
        strike(1, {{"effect", effect(name, 30)}, {"removedEffectList", removed}});
        QStringList left;
        if (enemy->isBattleBuffActive("regen_hp"))
            left << "buff";
        if (enemy->isBattleDebuffActive("poison"))
            left << "debuff";
        if (hero->isBattleDebuffActive("poison"))
            left << "hero's debuff";
        return left.join(", ");
    };
    EXPECT_EQ(clearWith("clearbuff"), "debuff, hero's debuff");
    EXPECT_EQ(clearWith("skill_307"), "buff, hero's debuff");
    EXPECT_EQ(clearWith("clear_self_debuff_def_buff"), "debuff");
    EXPECT_EQ(clearWith("burn_cp_clear_buff", 0.99), "hero's debuff");
    EXPECT_EQ(enemy->cp(), 380) << "5 percent";
    EXPECT_EQ(clearWith("burn_cp_clear_buff_weak", 0.99), "buff, hero's debuff");
    EXPECT_EQ(enemy->cp(), 260) << "35 percent";
    EXPECT_EQ(clearWith("final_attack", 0.5), "buff, debuff");
    EXPECT_EQ(enemy->hp(), 0) << "100 and half of 2900";
}

TEST_F(LegacyBlow, DoesNotBurnTheFireproof)
{
    // Either piece of gear is enough. It takes the effect out of the action too, but the 100
    // damage still land, and a poison isn't held off.
    for (const Holder holder : {EnemyBackItem, EnemyAccessory}) {
        beginAgain();
        give(holder, sure("burn_protection"));
        EXPECT_TRUE(strike(100, {{"effect", effect("burning", 5)}})["effect"].isNone());
        EXPECT_FALSE(enemy->isBattleDebuffActive("burning"));
        EXPECT_EQ(enemy->hp(), 500);
        strikeWith(effect("poison", 5));
        EXPECT_TRUE(enemy->isBattleDebuffActive("poison"));
    }
}

// What becomes of the effect on one is no matter of the others.
TEST_F(LegacyBlow, LandsOnEachTargetAnew)
{
    const TestFighterPtr big = fighter({{Key::HP, 3000}, {Key::MAX_HP, 3000}, {Key::LEVEL, 1}});
    const std::vector<FighterPtr> targets{enemy, big};
    giveBackItem(enemy, {sure("burn_protection")});
    // The action shows what became of the effect on the defender, here none, while the second
    // target still burns for 3 percent of its own 3000 HP.
    EXPECT_TRUE(strike(10, {{"effect", effect("burn", 3)}}, targets)["effect"].isNone());
    EXPECT_FALSE(enemy->isBattleDebuffActive("burn"));
    EXPECT_EQ(big->getBattleDebuff()["burn"]["amount"], 90);

    giveBackItem(enemy, {});
    const Value burn = effect("burn", 3);
    EXPECT_EQ(strike(10, {{"effect", burn}}, targets)["effect"]["amount"], 30) << "the defender's";
    EXPECT_EQ(big->getBattleDebuff()["burn"]["amount"], 90);
    // The amounts are worked out on something other than the caller's record. If they were written
    // into it, the second target would start from 30 and not from 3.
    EXPECT_EQ(burn["amount"], 3);

    enemy->isStunResistBoo = true;
    EXPECT_TRUE(strike(10, {{"effect", effect("stun")}}, targets)["effect"]["resisted"].toBool());
    EXPECT_FALSE(enemy->isBattleDebuffActive("stun"));
    EXPECT_TRUE(big->isBattleDebuffActive("stun"));

    // Some effects have been tried on the defender before.
    enemy->isStunResistBoo = false;
    // The stun from the blow before would otherwise pass for a new one.
    big->resetBuff();
    strike(10, {{"effect", effect("stun", 0, 3, {{"resisted", true}})}}, targets);
    EXPECT_FALSE(enemy->isBattleDebuffActive("stun"));
    EXPECT_TRUE(big->isBattleDebuffActive("stun"));

    // And so with what comes back.
    beginAgain();
    // Each target takes the 50 that are left after the rebound, and the hero gets 50 back for each
    // of them. The sum of 100 is written into the action as a negative number and brings the hero
    // from 500 to 400 HP.
    const Value action = strike(100, {{"rebound", true}, {"reboundDamage", 50}}, targets);
    EXPECT_EQ(action["dmgArr"][0]["dmg"], -50);
    EXPECT_EQ(action["dmgArr"][1]["dmg"], -50);
    EXPECT_EQ(action["reboundDamage"], -100);
    EXPECT_EQ(hero->hp(), 400);
}

} // namespace
