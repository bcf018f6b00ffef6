/*
 * Takes actions through the battle rules and checks what they do to HP, CP, SP and effects. The
 * first test sends whole commands through processCommand(); the others hand act() a prepared
 * action and read the results written into it. Hero and enemy start at 500 of 1000 HP and 250 of
 * 500 CP, and beginAgain() brings them back there. Further fighters and the tables are not reset
 * by it, so tests set those themselves.
 */
#include "legacy/rules/ActionTest.h"
#include "legacy/client/missions/Mission.h"

namespace {

using namespace legacy;
using Key = DBCharacterData;

struct LegacyAction : ActionTest {
    // Puts the kind in front of the other fields, giving a record like the one a player's command
    // leaves behind.
    Value command(const char* kind, std::vector<Value::Field> more = {})
    {
        more.insert(more.begin(), {"action", kind});
        return Value::recordOf(std::move(more));
    }
    // Rewrites "item1" at each call, so a test can use one item after another under the same id.
    Value useItem(const char* effect, double amount = 20)
    {
        tables.ITEM_DATA.set("item1", Value::record({{"effect", effect}, {"amount", amount}, {"duration", 3}}));
        return act({{"action", "item"}, {"item", "item1"}});
    }
    // Joins characterArr, where the rules look for those beside hero and enemy. At 500 HP there is
    // room both for a heal and for a blow.
    FighterPtr ally(unsigned side = BattleData::SIDE_FRIENDLY)
    {
        const auto fighter = duellist(CharacterBase::TYPE_NPC);
        fighter->side = side;
        fighter->syncHp(500);
        rules.characterArr.push_back(fighter);
        return fighter;
    }
};

// From the command to its end.
TEST_F(LegacyAction, TakesTheCourseOfItsKind)
{
    hero->spBonus = 100;
    // The fields are numbered because a talent can have several effects. This one stuns the enemy
    // for 2 turns at a chance of 30.
    const Value talent = Value::record(
        {{"effect_type_1", "stun"}, {"effect_target_1", 1}, {"effect_chancetohit_1", 30}, {"duration_1", 2}});
    const QString spark = skill({{"type", "fire"}, {"cp", 40}, {"damage", 100}, {"effect", effect("dark_curse")}});
    const QString patience = skill({{"effect", effect("skill_2003", 5)}});
    tables.ITEM_DATA.set("item1", Value::record({{"effect", "restore_hp"}, {"amount", 120}}));
    // The roll before the checks spreads the damage: 0.5 leaves the weapon's 100 as it is, 0.75
    // makes 110 of the spark's 100. Among the later ones, 0.3 lets the talent's stun land and 0.31
    // doesn't. The price is taken on the way: 40 CP leave 210, 60 CP leave 190, and 60 SP leave
    // 40. An attack earns 25 CP and a charge 125.
    const struct {
        Value command;
        std::deque<double> before, after; // the rolls of the checks
        const char* outcome;
        int sp = 100;
    } cases[] = {
        {command("weapon_attack"), {0.5}, {0.9}, "hero 275 CP, enemy 400 HP"},
        {command("skill", {{"skillId", spark}}), {0.75}, {0.9}, "hero 210 CP, enemy 390 HP, enemy -dark_curse"},
        {command("class_skill", {{"skillId", patience}}), {}, {0.9}, "hero +skill_2003 5"},
        {command("item", {{"item", "item1"}}), {}, {0.9}, "hero 620 HP"},
        {command("bloodline", {{"cp", 60}, {"effect", talent}, {"dmg", 70}}),
         {},
         {0.9, 0.3, 0.9},
         "hero 190 CP, enemy 430 HP, enemy -stun for 2"},
        {command("senjutsu", {{"sp", 60}, {"effect", talent}, {"dmg", 70}}), {}, {0.9, 0.31, 0.9}, "enemy 430 HP", 40},
        {command("charge"), {}, {0.9}, "hero 375 CP"},
        {command("dodge"), {}, {0.9}, ""},
    };
    for (const auto& [given, before, after, expected, sp] : cases) {
        beginAgain();
        hero->syncSp(100);
        arm(hero, {}, {{"damage", 100}});
        // Processing writes into the action, so the hero and the rules each get a copy and the
        // table of cases stays as it is.
        hero->setBattleAction(given.copy());
        std::deque<double> rolls = before;
        // The rolls have to lie in the order in which they are used: damage, these four checks,
        // then the case's own. At 0.9 nothing is dodged, critical or resisted.
        rolls.insert(rolls.end(), {0.9, 0.9, 0.9, 0.9}); // the dodge, the critical hit, resistances
        rolls.insert(rolls.end(), after.begin(), after.end());
        Dice dice(rolls);
        rules.processCommand(given.copy());
        EXPECT_EQ(outcome(), expected) << given["action"].toString().toStdString();
        EXPECT_EQ(hero->sp(), sp);
    }
}

TEST_F(LegacyAction, ChargesByGearAndEffects)
{
    // A charge gives 25 percent of 500 CP, which is 125. Bonuses add to the percentage: 25 + 10 +
    // 5 makes 200, and gear with 10 makes 175. A reduction of 100 leaves nothing. The 10 for HP is
    // a share of the 1000, hence 600.
    const struct {
        std::vector<Value> buffs, debuffs, gear;
        int cp, hp = 500;
    } cases[] = {
        {{}, {}, {}, 125},
        {{effect("bl_extra_charge_recover", 10), effect("effect_extra_cp_recover", 5)}, {}, {}, 200},
        {{}, {effect("pet_reduce_charge", 100)}, {}, 0},
        {{}, {}, {effect("charge_cp_bonus", 10), effect("charge_recover_hp", 10)}, 175, 600},
    };
    for (const auto& [buffs, debuffs, gear, cp, hp] : cases) {
        beginAgain();
        for (const Value& buff : buffs)
            hero->setBattleBuff(buff);
        for (const Value& debuff : debuffs)
            hero->setBattleDebuff(debuff);
        giveAccessory(hero, gear);
        const Value action = act({{"action", "charge"}});
        EXPECT_EQ(action["cpRestore"], cp);
        EXPECT_EQ(hero->cp(), 250 + cp);
        EXPECT_EQ(hero->hp(), hp);
        // The field is left out, not set to 0, when no HP is gained.
        EXPECT_EQ(action["restoreHp"].isMissing(), hp == 500);
    }
}

TEST_F(LegacyAction, SkillsGainFromWhatWasPrepared)
{
    const QString rock = skill({{"type", "earth"}, {"effect", effect("sleep")}}),
                  spark = skill({{"type", "lightning"}});
    const QString all = skill({{"effect", effect("all_cp_guard_resist")}});
    // The prepared buff is taken off before outcome() is asked, so the text shows what it brought
    // about and not the buff itself.
    const auto use = [&](const QString& id, const char* buff) {
        beginAgain();
        hero->setBattleBuff(effect(buff));
        act({{"action", "skill"}, {"skillId", id}, {"cp", 40}});
        hero->removeBuff(buff);
        return outcome();
    };
    // The same prepared buff can matter for one skill and not for another: skill_302 adds a stun
    // to the lightning skill and nothing to the earth skill.
    EXPECT_EQ(use(rock, "skill_251"), "hero 210 CP, hero +complete_guard for 2");
    EXPECT_EQ(use(rock, "skill_302"), "hero 210 CP");
    EXPECT_EQ(use(spark, "skill_302"), "hero 210 CP, enemy -stun for 2");
    // A skill with this effect costs whatever CP is left, not the 40 named in the action.
    EXPECT_EQ(use(all, "guard"), "hero 0 CP");

    beginAgain();
    // Half of the 41 CP spent is 20.5, which comes back as 21 HP.
    arm(hero, {effect("cp_consume_to_hp", 50)});
    context.the<Mission>().curMissionID = "msn0";
    act({{"action", "skill"}, {"skillId", spark}, {"cp", 41}});
    EXPECT_EQ(outcome(), "hero 521 HP, hero 209 CP");
    EXPECT_EQ(context.the<BattleFlags>().tutorialMsnStep, 1);
}

TEST_F(LegacyAction, AClassSkillBreaksFree)
{
    hero->setBattleDebuff(effect("stun"));
    // The stun is missing from the outcome, so the class skill has removed it as well as giving
    // its buff.
    act({{"action", "class_skill"}, {"effect", effect("skill_2001", 10)}});
    EXPECT_EQ(outcome(), "hero +skill_2001 10");
}

// ---- Items.

TEST_F(LegacyAction, ItemsHelpTheirUser)
{
    // The amount is 20. restore_hp and restore_cp add it as it is, while restore_percent_hpcp and
    // spy_cp take it as a percentage: 200 of 1000 HP, 100 of 500 CP. Several items give effects
    // under other names than their own, and some pair a gain with a drawback.
    const struct {
        const char *item, *outcome;
    } cases[] = {
        {"restore_hp", "hero 520 HP"},
        {"restore_cp", "hero 270 CP"},
        {"special_rune_scroll", "hero 1000 HP, hero 500 CP"},
        {"restore_percent_hpcp", "hero 700 HP, hero 350 CP"},
        {"effect_accurate", "hero +effect_accurate 20"},
        {"dodge_bonus_n_critical_chance", "hero +dodge_bonus 20, hero +add_critical_chance 20"},
        {"strengthen_n_bleeding", "hero +damage_bonus 20, hero -bleeding 20"},
        {"both_damage_reduction", "hero +damage_reduction 20, hero -pet_weaken 20"},
        {"spy_cp", "hero 350 CP"},
        {"smoke", ""},
    };
    for (const auto& [item, expected] : cases) {
        beginAgain();
        useItem(item);
        EXPECT_EQ(outcome(), expected) << item;
        // smoke comes after spy_cp, so this also checks that the flag doesn't stay on for the next
        // item.
        EXPECT_EQ(battle.spy_enemy, item == std::string("spy_cp"));
    }
    beginAgain();
    hero->setBattleDebuff(effect("stun"));
    // Clears the stun and gives a resistance of 100, whatever the item's amount of 20.
    useItem("clearbuff_resist");
    EXPECT_EQ(outcome(), "hero +pet_debuff_resist 100");

    beginAgain();
    // While this buff lasts, a healing item restores nothing and reports nothing.
    hero->setBattleBuff(effect("bl_skip_dead_clear_debuff"));
    EXPECT_TRUE(useItem("restore_hp")["restoreHp"].isMissing());
    EXPECT_EQ(hero->hp(), 500);
}

TEST_F(LegacyAction, GearAndTalentsGetMoreOutOfItems)
{
    // The same effect stands in slots 1 and 3 with slot 2 left out. Both must be found, and each
    // counts on its own.
    const Value level = Value::record({{"skill_level", 2},
                                       {"effect_type_1", "bl_skill_item_add_hp_per"},
                                       {"effect_amount_1", 10},
                                       {"effect_type_3", "bl_skill_item_add_hp_per"},
                                       {"effect_amount_3", 10}});
    tables.BLOODLINE_SKILL_DATA.set("bloodline_skill1017", Value::record({{"effect", Value::list({level})}}));
    hero->updateData(Key::BLOODLINE_SKILL, Value::list({Value::record({{"skill_id", 1017}, {"level", 2}})}));
    giveBackItem(hero, {effect("item_restore_bonus_present", 50), effect("item_restore_bonus", 5)});
    giveAccessory(hero, {effect("item_restore_cp_bonus_present", 10)});
    // Half of 20 added gives 30, then 5 more, then 10 percent twice. The result is rounded after
    // each step: 38.5 becomes 39 and 42.9 becomes 43, whereas rounding once at the end would give
    // 42.
    EXPECT_EQ(useItem("restore_hp")["restoreHp"], 43); // 30, 35, 39, 43
    // The bonuses for HP don't reach CP; the accessory's 10 percent alone turns 20 into 22.
    EXPECT_EQ(useItem("restore_cp")["restoreCp"], 22);
}

TEST_F(LegacyAction, AWeakenedBossCanBeSealed)
{
    const auto rule = [](int over, int less) {
        return Value::record({{"attribute", "seal_gan"}, {"amount_over", over}, {"amount_less", less}});
    };
    // Has to come before the rules and the special mode are set, since it shows that the item does
    // nothing without them.
    EXPECT_EQ(useItem("seal_gan")["dmg"], Value()); // it is no such boss
    EXPECT_FALSE(battle.use_seal_enemy);
    tables.battleRuleArr = Value::list({rule(50, 100), rule(10, 30)});
    context.the<BattleFlags>().battleModeSpecial = true;
    // These HP lie around both ends of the second range: 304 and 91 can be sealed, 310 and 90
    // can't. One fitting range is enough, as none of them reaches the first.
    for (const auto& [hp, isSealed] : {std::pair{310, false}, {304, true}, {91, true}, {90, false}}) {
        beginAgain();
        enemy->syncHp(hp);
        useItem("seal_gan");
        // The attempt is noted even when it fails; seal_enemy tells whether it worked, and then
        // the boss has no HP left.
        EXPECT_TRUE(battle.use_seal_enemy);
        EXPECT_EQ(battle.seal_enemy, isSealed) << hp;
        EXPECT_EQ(enemy->hp(), isSealed ? 0 : hp);
    }
    // The HP from just before the last seal that worked. The failed attempt at 90 came later and
    // didn't overwrite it.
    EXPECT_EQ(battle.specialHpData["finalHP"], 91);
}

// ---- Heals and damage.

TEST_F(LegacyAction, AHealIsForTheOwnSide)
{
    const FighterPtr friendly = ally();
    // Each point of water adds 1 percent to a heal: 110 becomes 115.5, rounded to 116.
    hero->updateData(Key::WATER, 5);
    rules.defender = friendly;
    EXPECT_EQ(act({{"heal", 110}})["heal"], 116);
    EXPECT_EQ(friendly->hp(), 616);

    // A heal aimed at an enemy turns back to the hero, and the defender is changed with it, so the
    // enemy gains nothing.
    rules.defender = enemy;
    const Value action = act({{"heal", 100}, {"critical", true}});
    EXPECT_EQ(action["target"], "self");
    EXPECT_EQ(action["heal"], int(std::lround(105 * hero->criticalBonus())));
    EXPECT_EQ(rules.getDefender(), hero);
    EXPECT_EQ(enemy->hp(), 500);
}

TEST_F(LegacyAction, AClassSkillHealsTheWholeSide)
{
    const FighterPtr friendly = ally();
    // There is no new beginning between the two levels. The ally is full after the first heal, yet
    // the second still reports its whole 1700, so "heal" is what was offered and not what was
    // gained.
    for (const auto& [level, heal] : {std::pair{50, 1000}, {70, 1700}}) {
        hero->updateData(Key::LEVEL, level);
        const Value healed = act({{"action", "class_skill"}, {"effect", effect("skill_2000")}})["healTarget"];
        // Hero and ally; the enemy is not among them. It is asserted because the next line reads
        // the second entry.
        ASSERT_EQ(healed.size(), 2);
        EXPECT_EQ(healed[1], Value::record({{"target", friendly->getCharacterId()}, {"heal", heal}}));
    }
    EXPECT_EQ(friendly->hp(), 1000);
    EXPECT_EQ(enemy->hp(), 500);
}

TEST_F(LegacyAction, StrikesWhomItIsFor)
{
    const FighterPtr friendly = ally(), other = ally(BattleData::SIDE_HOSTILE);
    // With no target the blow strikes the defender alone. "all" means the same as "allEnemy",
    // "map" spares nobody, the hero included, and "friendly" turns the blow against the own side.
    const struct {
        const char* target;
        int hero, ally, enemy, other;
    } cases[] = {{"", 500, 500, 400, 500},
                 {"all", 500, 500, 400, 400},
                 {"allEnemy", 500, 500, 400, 400},
                 {"map", 400, 400, 400, 400},
                 {"friendly", 400, 400, 500, 500}};
    for (const auto& [target, heroLeft, allyLeft, enemyLeft, otherLeft] : cases) {
        beginAgain();
        friendly->syncHp(500);
        other->syncHp(500);
        const Value action = act({{"dmg", 100}, {"target", target}});
        EXPECT_THAT((std::vector{hero->hp(), friendly->hp(), enemy->hp(), other->hp()}),
                    testing::ElementsAre(heroLeft, allyLeft, enemyLeft, otherLeft))
            << target;
        // The damage is turned negative once the defender has been struck. Under "friendly" the
        // enemy is left out and the number keeps its sign.
        EXPECT_EQ(action["dmg"], enemyLeft == 400 ? -100 : 100);
    }
}

TEST_F(LegacyAction, OnlyCountsByTheRulesOfTheBattle)
{
    const auto rule = [](const char* pool, int type, int amount) {
        return Value::record({{"attribute", pool}, {"type", type}, {"amount", amount}});
    };
    // The enemy has exactly 50 percent of both pools. Type 1 asks for at least the amount, type 0
    // for at most. For the same pool one fitting rule is enough, but each pool named has to be
    // satisfied, so the last case fails on CP.
    const struct {
        std::vector<Value> rules;
        int left;
    } cases[] = {
        {{rule("hp", 1, 50)}, 400},
        {{rule("hp", 1, 51)}, 500},
        {{rule("hp", 1, 51), rule("hp", 0, 50)}, 400},
        {{rule("hp", 1, 50), rule("cp", 0, 49)}, 500},
    };
    for (const auto& [rules, left] : cases) {
        beginAgain();
        tables.battleRuleArr = Value::list(rules);
        act({{"dmg", 100}});
        EXPECT_EQ(enemy->hp(), left);
    }
}

TEST_F(LegacyAction, ASageMayNotBeThere)
{
    enemy->spBonus = 100;
    const Value buff = effect("senjutsu_ignore_dmg_effect", 80, 3, {{"chancetohit", 30}});
    // With 80 SP the blow is avoided at a roll within the 30 percent; at 79 SP it strikes. In
    // sennin mode SP don't matter. A pet strikes in any case and no roll is made, which a roll of
    // -1 stands for here.
    const struct {
        double roll;
        int sp;
        bool isSage, hits;
        CharacterBase::Type attacker = CharacterBase::TYPE_CHARACTER;
    } cases[] = {{0.29, 80, false, false},
                 {0.31, 80, false, true},
                 {0.29, 79, false, true},
                 {0.29, 0, true, false},
                 {-1, 100, true, true, CharacterBase::TYPE_PET}};
    for (const auto& [roll, sp, isSage, hits, attacker] : cases) {
        beginAgain();
        // Set in each case because the hero is used again for the next one.
        hero->type = attacker;
        enemy->syncSp(sp);
        enemy->setBattleBuff(buff);
        if (isSage)
            enemy->setBattleBuff(effect("senjutsu_sennin_mode"));
        Dice dice(roll < 0 ? std::deque<double>() : std::deque{roll});
        act({{"dmg", 100}, {"effect", effect("dark_curse")}});
        EXPECT_EQ(enemy->hp(), hits ? 400 : 500) << roll << ' ' << sp;
        // The effect shares the fate of the blow: what is avoided brings no curse either.
        EXPECT_EQ(enemy->isBattleDebuffActive("dark_curse"), hits);
    }
}

// ---- What is gathered until the end.

TEST_F(LegacyAction, ItsSumsComeAtTheEnd)
{
    // Gains and losses are added up per fighter: 500 + 20 - 30 HP and 250 + 25 - 35 CP for the
    // hero, 500 - 40 HP and 250 + 5 - 15 CP for the enemy.
    const Value action = act({{"action", "attack"},
                              {"attackerRestoreHp", 20},
                              {"attackerDamageHp", 30},
                              {"attackerDamageCp", 35},
                              {"defenderRestoreCp", 5},
                              {"defenderDamageHp", 40},
                              {"defenderDamageCp", 15}});
    EXPECT_EQ(outcome(), "hero 490 HP, hero 240 CP, enemy 460 HP, enemy 240 CP"); // 25 CP are for the attack
    // As with the effects, lost HP are written back as negative and lost CP as positive.
    EXPECT_EQ(action["attackerDamageHp"], -30);
    EXPECT_EQ(action["attackerDamageCp"], 35);

    beginAgain();
    // The illusion costs its bearer 30 HP and 15 CP, which is 3 percent of each maximum, even if
    // the action itself does nothing.
    hero->setBattleDebuff(effect("cube_illusion"));
    act({});
    EXPECT_EQ(outcome(), "hero 470 HP, hero 235 CP, hero -cube_illusion");
}

} // namespace
