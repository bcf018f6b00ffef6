/*
 * Checks what the effects of bloodline and senjutsu skills do to the one who uses them, to the one
 * struck and to the player's own character. Effects are written as slots, packed by level() into
 * the numbered fields of a skill level, and sent through a whole action by use() or useSage();
 * some tests call EffectTriggers directly instead. Tables of cases compare outcome(), a line of
 * text about hero and enemy, and the fields that the action brings back. Where chance matters, a
 * Dice with a fixed roll must stand before the action.
 */
#include "legacy/client/battle/rules/EffectTriggers.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Party.h"
#include "legacy/rules/ActionTest.h"

namespace {

using namespace legacy;
using Key = DBCharacterData;

struct LegacyTalentRules : ActionTest {
    // One effect of a level of a skill. Without a duration it acts at once.
    struct Slot {
        const char* type;
        // As the cases below show: 0 is a buff for the user, 1 and 2 a debuff for the one struck,
        // 3 a debuff for the user, 4 goes to the player's character and 5 is a debuff for both.
        int target = 0;
        double amount = 0;
        // One chance fills both fields, the one to hit and the one to take effect.
        int duration = 0, chance = 100;
        const char* requirement = "";
    };
    static Value level(const std::vector<Slot>& slots)
    {
        Value level = Value::record({{"skill_level", 1}});
        int number = 0;
        for (const Slot& slot : slots) {
            // Counted from 1 in the order of the list. A slot with an empty type still takes its
            // number.
            const QString end = '_' + QString::number(++number);
            level.set("effect_type" + end, slot.type);
            level.set("effect_target" + end, slot.target);
            level.set("effect_amount" + end, slot.amount);
            level.set("duration" + end, slot.duration);
            level.set("effect_chancetohit" + end, slot.chance);
            level.set("effect_chancetoeffect" + end, slot.chance);
            level.set("effect_requirement" + end, slot.requirement);
        }
        return level;
    }
    // more holds further fields of the action, such as damage or a dodge. What comes back is the
    // action after the rules have worked on it.
    Value use(const std::vector<Slot>& slots, std::vector<Value::Field> more = {}, const char* skill = "skill1050")
    {
        more.insert(more.end(), {{"action", "bloodline"}, {"BLSKILLID", skill}, {"effect", level(slots)}});
        return act(more);
    }
    // The same for a sage skill, with a single effect and its own field for the skill's id.
    Value useSage(const Slot& slot, std::vector<Value::Field> more = {}, const char* skill = "skill3001")
    {
        more.insert(more.end(), {{"action", "senjutsu"}, {"SENSKILLID", skill}, {"effect", level({slot})}});
        return act(more);
    }
    // From the same context as the rules, so direct calls see the same fighters.
    EffectTriggers& triggers = context.the<EffectTriggers>();
};

TEST_F(LegacyTalentRules, OneRollIsForAllOfTheirEffects)
{
    // The chances are 30 and 60. A roll of 0.2 is within both, 0.5 only within the second and 0.7
    // within neither; with a roll for each effect, the middle case could not be told from luck. A
    // dodge of the first effect also stops the second, though that one is for the hero. When both
    // are for the hero, the dodge stops nothing.
    const struct {
        double roll;
        bool dodged;
        int target;
        bool first, second;
    } cases[] = {{0.2, false, 1, true, true},
                 {0.5, false, 1, false, true},
                 {0.7, false, 1, false, false},
                 {0.2, true, 1, false, false},
                 {0.2, true, 3, true, true}};
    for (const auto& [roll, dodged, target, first, second] : cases) {
        beginAgain();
        Dice dice({roll});
        // The empty slot in the middle shows that numbers are kept: the third effect reports as
        // effect_hit_3.
        const Value marks =
            use({{"stun", target, 0, 3, 30}, {""}, {"bl_restrict_charge", 0, 0, 3, 60}}, {{"dodge", dodged}})["effect"];
        // Target 3 turns the stun on the hero who uses it.
        const FighterPtr struck = target == 1 ? FighterPtr(enemy) : hero;
        EXPECT_EQ(struck->isBattleDebuffActive("stun"), first) << roll;
        EXPECT_EQ(hero->isBattleBuffActive("bl_restrict_charge"), second) << roll;
        EXPECT_EQ(marks["effect_hit_1"], first);
        // An empty slot leaves no mark at all, not even a false one.
        EXPECT_TRUE(marks["effect_hit_2"].isMissing());
        EXPECT_EQ(marks["effect_hit_3"], second);
    }
}

TEST_F(LegacyTalentRules, Last)
{
    // A character apart from hero and enemy. outcome() doesn't speak of it, so the cases with
    // target 4 expect an empty line and it is looked at after the loop.
    context.the<Party>().setMainChar(DBCharacter());
    const auto player = context.the<Party>().getMainChar();
    const struct {
        Slot effect;
        const char *outcome, *skill = "skill1050";
    } cases[] = {
        {{"bl_update_hp", 0, 5, 3}, "hero +bl_update_hp.skill1050 5"},
        {{"bl_update_hp", 1, -5, 3}, "enemy -bl_update_hp.skill1050 -5"},
        {{"bl_update_hp", 2, -5, 3}, "enemy -bl_update_hp.skill1050 -5"},
        {{"stun", 1, 0, 3}, "enemy -stun"},
        {{"bl_update_hp", 3, -5, 3}, "hero -bl_update_hp.skill1050 -5"},
        {{"bl_dodge", 5, -5, 3}, "hero -bl_dodge.skill1050 -5, enemy -bl_dodge.skill1050 -5"},
        {{"bl_reactive_debuff_defender", 0, 0, 3, 100, "stun|2"},
         "hero +bl_reactive_debuff_defender.skill1050stun|2, enemy -stun for 2"},
        {{"bl_speed", 4, 5, 3}, ""},
        {{"bl_dodge", 4, 5, 3}, ""},
    };
    for (const auto& [slot, expected, skill] : cases) {
        beginAgain();
        use({slot}, {}, skill);
        // A blow of 1 afterwards sets off what waits for one. Only the reactive debuff answers:
        // "stun|2" puts a stun of 2 turns on the enemy.
        triggers.reactiveBufforDebuffTarget(
            hero->getBattleAction().set("dmgArr", Value::list({Value::record({{"dmg", -1}})})));
        EXPECT_EQ(outcome(), expected) << slot.type << ' ' << slot.target;
    }
    // beginAgain() doesn't touch the player, so what the cases gave it is still there.
    EXPECT_TRUE(player->isBattleBuffActive("bl_dodge.skill1050"));
    EXPECT_EQ(player->getBattleBuff().size(), 1) << "its speed goes by what it has learned";

    beginAgain();
    enemy->setBattleDebuff(effect("bl_capture"));
    use({{"bl_update_hp", 1, -5, 3}}, {}, "skill1011");
    // The capture makes the -5 of this skill three times as strong.
    EXPECT_EQ(enemy->getBattleDebuff()["bl_update_hp.skill1011"]["amount"], -15);

    beginAgain();
    // With the hero on the other side, target 4 falls back on the hero.
    hero->side = BattleData::SIDE_HOSTILE; // whoever is against the player doesn't help it
    use({{"bl_critical", 4, 5, 3}});
    useSage({"ss_critical_chance_bonus", 4, 5, 3});
    EXPECT_EQ(outcome(), "hero +bl_critical.skill1050 5, hero +ss_critical_chance_bonus 5");
    // Still only the dodge from the loop above: neither of the two new buffs has reached it.
    EXPECT_EQ(player->getBattleBuff().size(), 1);
}

TEST_F(LegacyTalentRules, ActAtOnce)
{
    // Both start with 500 of 1000 HP and 250 of 500 CP, and most amounts are percentages of the
    // full value: 10 is 100 HP or 50 CP. The party's healing is in plain points, 500 to 510. At
    // 60, bl_dmg_hp_cp wants 300 CP but finds 250; the hero gets those, and the missing 50 come
    // out of the enemy's HP.
    const struct {
        Slot effect;
        const char* outcome;
        std::vector<Value::Field> told;
    } cases[] = {
        {{"bl_clear_buff", 0}, "enemy +dodge_bonus"},
        {{"bl_clear_buff", 1}, "hero +dodge_bonus"},
        {{"bl_update_cp", 0, 10}, "hero 300 CP, hero +dodge_bonus, enemy +dodge_bonus", {{"bl_attackerRestoreCp", 50}}},
        {{"bl_update_cp", 1, 10}, "hero +dodge_bonus, enemy 300 CP, enemy +dodge_bonus", {{"defenderRestoreCp", 50}}},
        {{"bl_update_cp", 1, -10}, "hero +dodge_bonus, enemy 200 CP, enemy +dodge_bonus", {{"defenderDamageCp", 50}}},
        {{"bl_update_hp", 0, -10},
         "hero 400 HP, hero +dodge_bonus, enemy +dodge_bonus",
         {{"bl_attackerDamageHp", -100}}},
        {{"bl_update_hp", 1, 10},
         "hero +dodge_bonus, enemy 600 HP, enemy +dodge_bonus",
         {{"bl_defenderRestoreHp", 100}}},
        {{"bl_update_hp", 2, 10}, "hero +dodge_bonus, enemy +dodge_bonus"},
        {{"bl_clear_all_target_buff", 2}, "hero +dodge_bonus, enemy +dodge_bonus", {{"target", "allEnemy"}}},
        {{"bl_restore_all_party", 0, 10}, "hero 510 HP, hero +dodge_bonus, enemy +dodge_bonus"},
        {{"bl_dmg_hp_cp", 0, 10}, "hero 300 CP, hero +dodge_bonus, enemy 200 CP, enemy +dodge_bonus"},
        {{"bl_dmg_hp_cp", 0, 60}, "hero 500 CP, hero +dodge_bonus, enemy 450 HP, enemy 0 CP, enemy +dodge_bonus"},
        {{"bl_drain_hp", 0, 50}, "hero 550 HP, hero +dodge_bonus, enemy 400 HP, enemy +dodge_bonus", {{"dmg", -100}}},
    };
    for (const auto& [slot, expected, told] : cases) {
        beginAgain();
        // Both get a buff first, so that the clearing effects have something to take and the rest
        // can be seen to leave it alone.
        for (const TestFighterPtr& fighter : {hero, enemy})
            fighter->setBattleBuff(effect("dodge_bonus"));
        // Only the drain needs a blow: half of its 100 goes to the hero. The name is compared as a
        // std::string because two plain pointers would compare addresses.
        const Value action =
            use({slot}, slot.type == std::string("bl_drain_hp") ? std::vector<Value::Field>{{"dmg", 100}}
                                                                : std::vector<Value::Field>());
        EXPECT_EQ(outcome(), expected) << slot.type << ' ' << slot.target;
        for (const auto& [field, value] : told)
            EXPECT_EQ(action[field], value) << slot.type;
    }
}

TEST_F(LegacyTalentRules, ChangeACooldown)
{
    hero->updateData(Key::SKILLS, Value::list({"skill1", "skill2"}));
    const struct {
        Value slot;
        int amount;
        std::vector<int> turns;
    } cases[] = {{{}, 3, {5, 2}}, {1, -1, {2, 1}}, {1, -3, {2, 0}}, {999, 3, {2, 2}}};
    // No slot counts as the first, so skill1 goes from 2 to 5. Slot 1 is skill2: -1 leaves 1, and
    // -3 stops at 0 and not below. A slot beyond the list changes nothing.
    for (const auto& [slot, amount, turns] : cases) {
        // Set anew for each case, as the changes would otherwise add up.
        hero->battleSkillCooldown = Value::record({{"skill1", 2}, {"skill2", 2}});
        // The cast is needed: braces don't let an int variable become a double by itself.
        use({{"bl_modify_cooldown", 0, double(amount)}}, {{"AttackerRandomSkillSlot", slot}});
        // The extra brackets keep the macro from taking the comma in the braces for its own.
        EXPECT_EQ((std::vector{hero->getBattleSkillCooldown("skill1"), hero->getBattleSkillCooldown("skill2")}), turns);
    }
    rules.defender = hero; // who is struck by its own talent
    // For target 1 the defender's slot counts, not the attacker's. That is skill2, which the last
    // case left at 2, so 2 + 3 = 5.
    use({{"bl_modify_cooldown", 1, 3}}, {{"AttackerRandomSkillSlot", 0}, {"DefenderRandomSkillSlot", 1}});
    EXPECT_EQ(hero->getBattleSkillCooldown("skill2"), 5);
}

TEST_F(LegacyTalentRules, AmountsDependOnWhatTheAttackerHas)
{
    // Without either buff the amount comes back as it was.
    EXPECT_EQ(triggers.applySkill268HpEffect(100), 100);
    hero->setBattleBuff(effect("skill_268", 50));
    // Half as much again would be -10.5; the result is a whole number, -10.
    EXPECT_EQ(triggers.applySkill268HpEffect(-7), -10);
    hero->setBattleBuff(effect("skill_268_2", 20));
    // The two buffs multiply: 100 * 1.5 * 1.2 = 180, where adding them would give 170.
    EXPECT_EQ(triggers.applySkill268HpEffect(100), 180);

    const auto learned = [](int skill, int level) { return Value::record({{"skill_id", skill}, {"level", level}}); };
    hero->updateData(Key::BLOODLINE_SKILL, Value::list({learned(1011, 9), learned(1012, 5), learned(1013, 5)}));
    EXPECT_DOUBLE_EQ(triggers.GetShadowCaptureBonus(), 12.7);

    const QString twice = skill({{"skill_hit_num", 2}}), once = skill({{"skill_hit_num", 1}});
    const auto hit = [&](const char* kind, const QString& id) {
        return triggers.updateDamageByHitNum(Value::record({{"action", kind}, {"skillId", id}}), 25);
    };
    // 25 over two hits is 12.5, rounded up to 13.
    EXPECT_EQ(hit("skill", twice), 13);
    EXPECT_EQ(hit("skill", once), 25);
    // A plain attack isn't divided, even when the action names a skill with two hits.
    EXPECT_EQ(hit("attack", twice), 25);
}

// ---- Debuffs that a blow brings with it.

TEST_F(LegacyTalentRules, ABlowBringsDebuffs)
{
    // All three are of fire: one with damage, one without, and one that has damage but heals.
    const QString fire = skill({{"type", "fire"}, {"damage", 10}}), calm = skill({{"type", "fire"}}),
                  heal = skill({{"type", "fire"}, {"damage", 10}, {"effect", effect("heal")}});
    enum { OnDefender, OnAttacker };
    // Without a list of types, a defender's debuff needs an attack that has really hurt, while an
    // attacker's comes even at 0. With a list, only a skill of one of those types will do, and it
    // is the skill's own damage that counts: fire works with a blow of 0, calm doesn't. A healing
    // skill brings none, and neither does using an item.
    const struct {
        int side;
        const char *requirement, *action;
        QString skill;
        int damage;
        bool comes;
    } cases[] = {
        {OnDefender, "blind|2|1|20", "attack", "", -5, true},
        {OnDefender, "blind|2|1|20", "attack", "", 0, false},
        {OnDefender, "blind|2|1|20", "item", "", -5, false},
        {OnDefender, "", "attack", "", -5, false},
        {OnDefender, "blind|2|1|20||||fire,wind", "skill", fire, 0, true},
        {OnDefender, "blind|2|1|20||||fire,wind", "skill", heal, 0, false},
        {OnDefender, "blind|2|1|20||||fire,wind", "skill", calm, 0, false},
        {OnDefender, "blind|2|1|20||||water", "skill", fire, -5, false},
        {OnDefender, "blind|2|1|20||||fire,wind", "attack", "", -5, false},
        {OnAttacker, "blind|2|1|20", "attack", "", 0, true},
        {OnAttacker, "blind|2|1|20||||fire", "skill", fire, 0, true},
        {OnAttacker, "blind|2|1|20||||fire", "skill", calm, 0, false},
    };
    for (const auto& [side, requirement, kind, id, damage, comes] : cases) {
        beginAgain();
        // The hero strikes in every case. Either the hero carries the buff and the enemy gets the
        // debuff, or the enemy carries it and the hero suffers for striking.
        const char* type = side == OnDefender ? "bl_reactive_debuff_defender" : "bl_reactive_debuff_attacker";
        (side == OnDefender ? hero : enemy)
            ->setBattleBuff(
                effect(type + QString(".skill1024"), 0, 3, {{"chancetoeffect", 100}, {"requirement", requirement}}));
        const Value action = triggers.reactiveBufforDebuffTarget(Value::record(
            {{"action", kind}, {"skillId", id}, {"dmgArr", Value::list({Value::record({{"dmg", damage}})})}}));
        const Value debuff = (side == OnDefender ? enemy : hero)->getBattleDebuff()["blind"];
        // 20 is the fourth part of the requirement. A debuff that isn't there reads as 0.
        EXPECT_EQ(debuff["amount"].toInt(), comes ? 20 : 0) << requirement << ' ' << kind;
        const Value told =
            action[side == OnDefender ? "EFFECT_REACTIVE_DEBUFF_DEFENDER" : "EFFECT_REACTIVE_DEBUFF_ATTACKER"];
        // One entry when it comes, none otherwise. It must hold before the first entry is read.
        ASSERT_EQ(told.size(), comes);
        // The id is the part of the buff's name after the dot.
        EXPECT_EQ(told[0]["BLSkillID"], comes ? Value("skill1024") : Value());
    }
}

TEST_F(LegacyTalentRules, ShadowsComeMoreOften)
{
    // Level 10 of this talent adds 10 to the chance of skill1034, so 30 becomes 40: a roll of 0.4
    // just comes and 0.41 doesn't. skill1024 gets nothing from it and fails at 0.31.
    hero->updateData(Key::BLOODLINE_SKILL, Value::list({Value::record({{"skill_id", 1011}, {"level", 10}})}));
    for (const auto& [skill, roll, comes] :
         {std::tuple{".skill1034", 0.4, true}, {".skill1034", 0.41, false}, {".skill1024", 0.31, false}}) {
        beginAgain();
        // The requirement takes 10 in the hundred of both: 100 of 1000 HP and 50 of 500 CP.
        hero->setBattleBuff(effect(QString("bl_reactive_debuff_defender") + skill, 0, 3,
                                   {{"chancetoeffect", 30}, {"requirement", "bl_update_hp_cp|1|1|-10"}}));
        Dice dice({roll});
        // Only the triggers run here, so the blow of 1 itself isn't taken off and the enemy has
        // 400 left, not 399.
        const Value action = triggers.reactiveBufforDebuffTarget(
            Value::record({{"action", "attack"}, {"dmgArr", Value::list({Value::record({{"dmg", -1}})})}}));
        EXPECT_EQ(enemy->hp(), comes ? 400 : 500);
        EXPECT_EQ(enemy->cp(), comes ? 200 : 250);
        EXPECT_EQ(action["bl_defenderDamageCp"].toInt(), comes ? -50 : 0);
    }
}

// ---- Sage skills.

TEST_F(LegacyTalentRules, SageSkillsActAtOnce)
{
    const auto other = duellist(CharacterBase::TYPE_ENEMY);
    other->side = BattleData::SIDE_HOSTILE;
    // A second opponent, so that an effect on all enemies differs from one on the enemy struck.
    rules.characterArr.push_back(other);
    hero->spBonus = 100;
    // The bonuses differ so that each one's share can be told: draining the enemy gives the hero
    // 25, and the other one adds 15 to make 40.
    enemy->spBonus = 500;
    other->spBonus = 300;
    const struct {
        Slot effect;
        const char* outcome;
        std::vector<Value::Field> told;
        int sp = 0;
    } cases[] = {
        {{"senjutsu_restore_hp_cp", 0, 10}, "hero 600 HP, hero 300 CP", {{"sen_attackerRestoreHp", 100}}},
        {{"ss_burn_cp_hp", 1, 10}, "enemy 400 HP, enemy 200 CP", {{"sen_defenderDamageHp", -100}}},
        {{"loss_hp_dmg_bonus", 1, 10}, "enemy 350 HP", {{"dmg", -150}}},
        {{"drain_max_sp", 1, 10}, "", {}, 25},
        {{"drain_max_sp", 2, 10}, "", {{"target", "allEnemy"}}, 40},
        {{"senjutsu_absorb_hptosp", 1, 0, 0, 10}, "enemy 400 HP", {}, 50},
        {{"dodge_ignore", 1, 10}, ""},
    };
    for (const auto& [slot, expected, told, sp] : cases) {
        beginAgain();
        // SP is set by hand for each case. The hero starts with none, so what it has afterwards is
        // exactly what it gained.
        for (const TestFighterPtr& fighter : {enemy, other})
            fighter->syncSp(300);
        hero->syncSp(0);
        Dice dice({0.1}); // its chance is also what is absorbed
        // The bonus needs a blow to add to: 100 becomes 150, and the enemy falls from 500 to 350.
        const Value action =
            useSage(slot, slot.type == std::string("loss_hp_dmg_bonus") ? std::vector<Value::Field>{{"dmg", 100}}
                                                                        : std::vector<Value::Field>());
        EXPECT_EQ(outcome(), expected) << slot.type;
        EXPECT_EQ(hero->sp(), sp) << slot.type;
        for (const auto& [field, value] : told)
            EXPECT_EQ(action[field], value) << slot.type;
    }

    beginAgain();
    enemy->setBattleDebuff(effect("reduce_agility"));
    // The action still tells of 100, though 200 are lost.
    EXPECT_EQ(useSage({"ss_burn_cp_hp", 1, 10})["sen_defenderDamageHp"], -100);
    EXPECT_EQ(enemy->hp(), 300) << "the slow lose twice as much";
    useSage({"damage_shield", 0, 70});
    EXPECT_EQ(hero->damageShield, 70);
}

TEST_F(LegacyTalentRules, ASkillIsStolenFromCharactersOnly)
{
    const QString spark = skill({{"type", "fire"}});
    enemy->updateData(Key::SKILLS, Value::list({spark}));
    // The enemy has the skill but is of the ordinary enemy type, so nothing is taken.
    EXPECT_TRUE(useSage({"justu_steal", 1, 4})["stealSkillId"].isNone());
    enemy->type = CharacterBase::TYPE_PVPCHARACTER;
    EXPECT_EQ(useSage({"justu_steal", 1, 4})["stealSkillId"], spark);
    // The amount of the effect becomes the cooldown of the stolen skill for the one who owned it.
    EXPECT_EQ(enemy->getBattleSkillCooldown(spark), 4);
}

TEST_F(LegacyTalentRules, OneSageSkillGoesByPoison)
{
    for (const bool poisoned : {false, true}) {
        beginAgain();
        if (poisoned)
            enemy->setBattleDebuff(effect("poison"));
        // Both effects are used every time and just one takes hold: the plain one on a healthy
        // enemy, the extra one on a poisoned enemy.
        useSage({"ss_max_cp_change", 1, 10, 3}, {}, "skill3103");
        useSage({"ss_max_cp_change_extra", 1, 10, 3}, {}, "skill3103");
        EXPECT_NE(enemy->isBattleDebuffActive("ss_max_cp_change"), poisoned);
        EXPECT_EQ(enemy->isBattleDebuffActive("ss_max_cp_change_extra"), poisoned);
    }
}

} // namespace
