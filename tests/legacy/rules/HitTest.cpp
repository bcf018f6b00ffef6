/*
 * Follows a blow from the question whether it hits to what the defender does in return. The first
 * part sets up an action and runs the dodge or critical check alone, with rolls just beside the
 * expected chance. The second sends whole commands through processCommand and reads the hero's
 * action afterwards, since that is where rebounds, copied skills, feedback and the titan's blow
 * are recorded. Extra turns take a second step: the command leaves a mark in the action, and
 * checkExtraTurn then acts on it.
 */
#include "legacy/client/battle/rules/HitChecks.h"
#include "legacy/client/data/CoreData.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/support/RulesTest.h"

namespace {

using namespace legacy;
using Key = DBCharacterData;

struct LegacyHit : RulesTest {
    // With both base chances at 5 %, an expected chance is 0.05 plus or minus what the effect
    // contributes. The base also leaves room to see a reduction: 3 points less give 0.02.
    LegacyHit()
    {
        context.the<CoreData>().BASE_DODGE_CHANCE = 0.05;
        context.the<CoreData>().BASE_CRITICAL_CHANCE = 0.05;
    }
    static Value blow(const char* kind = "weapon_attack", const Value& effect = {})
    {
        return Value::record({{"action", kind}, {"dmg", 100}, {"effect", effect}});
    }
    // Whether a roll of just that much still succeeds, and one of a bit more doesn't.
    void expectChance(double chance, const Value& action, void (HitChecks::*check)(), const char* field,
                      const std::string& what)
    {
        // For a chance of 0.25 the rolls are 0.249, which has to succeed, and 0.251, which has to
        // fail.
        for (const double off : {-0.001, 0.001}) {
            // Rolls lie in the range from 0 up to but not including 1. A chance of 0 is therefore
            // tested just with 0.001, which must fail, and a chance of 1 just with 0.999, which
            // must succeed.
            if (chance + off < 0 || chance + off >= 1)
                continue;
            // The check writes its result into the action. Without a copy the second round would
            // start with the mark of the first.
            hero->setBattleAction(action.copy());
            std::deque<double> rolls{chance + off};
            if (hero->getBattleBuff()["ss_critical_chance_bonus"]["chancetoeffect"].toInt() > 0)
                rolls.push_back(0.9); // it might help in another way, too
            Dice dice(rolls);
            (context.the<HitChecks>().*check)();
            EXPECT_EQ(hero->getBattleAction()[field].toBool(), off < 0) << what << " at " << chance + off;
        }
    }
};

TEST_F(LegacyHit, MayBeDodged)
{
    enum Holder { Attacker, Defender, Weapon, BackItem };
    // Most amounts are percentage points on top of 0.05. all_cp_dodge_bonus drops its fraction,
    // 20.9 counting as 20, but blind keeps it, 20.5 giving 0.255. The same effect can depend on
    // who holds it: darkness lowers the defender's chance and raises it when the attacker suffers
    // from it. Gear effects depend on the slot, so reduce_dodge_random does nothing on a weapon
    // and add_dodge_bonus nothing on a back item.
    const struct {
        Holder holder;
        const char* effect;
        double amount, chance;
        bool isBuff = false;
    } cases[] = {
        {Defender, "guard", 0, 0.05, true},
        {Defender, "dodge_bonus", 20, 0.45, true}, // it also counts for the dodge chance itself
        {Defender, "all_cp_dodge_bonus", 20.9, 0.25, true},
        {Defender, "dodge_reduction", 3, 0.02},
        {Defender, "effect_darkness", 3, 0.02},
        {Attacker, "effect_darkness", 20, 0.25},
        {Attacker, "blind", 20.5, 0.255},
        {Attacker, "effect_accurate", 3.9, 0.02, true},
        {Attacker, "skill_234", 3, 0.02, true},
        {Weapon, "add_dodge_bonus", 20, 0.25},
        {Weapon, "add_dodge_random", 3, 0.02},
        {Weapon, "add_dodge_reduction_above_hp", 3, 0.02},
        {Weapon, "reduce_dodge_random", 20, 0.05},
        {BackItem, "reduce_dodge_random", 20, 0.25},
        {BackItem, "add_dodge_bonus", 20, 0.05},
    };
    for (const auto& [holder, name, amount, chance, isBuff] : cases) {
        hero->resetBuff();
        enemy->resetBuff();
        const auto& fighter = holder == Defender ? enemy : hero;
        const Value change = effect(name, amount);
        // Both slots are filled anew in every round, with an empty list if need be, so that the
        // gear of the previous case is gone.
        arm(hero, holder == Weapon ? std::vector{change} : std::vector<Value>());
        giveBackItem(hero, holder == BackItem ? std::vector{change} : std::vector<Value>());
        if (holder == Attacker || holder == Defender)
            isBuff ? fighter->setBattleBuff(change) : void(fighter->setBattleDebuff(change));
        expectChance(chance, blow(), &HitChecks::checkDodge, "dodge", name);
    }
}

TEST_F(LegacyHit, SomeActionsCanNotBeDodged)
{
    // Together with the roll of 0 below this makes a dodge certain unless a rule forbids it. The
    // plain blow that comes first proves that.
    enemy->dodgeBonus = 0.9;
    const auto dodges = [&](const Value& action) {
        hero->setBattleAction(action);
        Dice dice({0});
        context.the<HitChecks>().checkDodge();
        return hero->getBattleAction()["dodge"].toBool();
    };
    EXPECT_TRUE(dodges(blow()));
    EXPECT_FALSE(dodges(blow("skill", effect("hundred_percent_attack"))));
    EXPECT_FALSE(dodges(blow("class_skill", effect("skill_2004"))));
    Value aimed = blow("skill");
    EXPECT_FALSE(dodges(aimed.set("skill_hit_chance", 999)));
    // A reduction of 100 points outweighs 0.05 + 0.9, so the chance is below zero and even a roll
    // of 0 fails.
    hero->setBattleBuff(effect("skill_234", 100));
    EXPECT_FALSE(dodges(blow()));
    hero->resetBuff();

    // In the lesson the blow isn't marked as dodged, yet the defender's weapon still grants its
    // reward for a dodge, with amount 30 and duration 2 taken over into damage_bonus.
    arm(enemy, {effect("dodge_success_damage_bonus", 30, 2)});
    hero->setBattleAction(blow());
    context.the<Mission>().curMissionID = "msn0"; // a lesson for beginners
    EXPECT_FALSE(dodges(blow()));
    EXPECT_EQ(hero->getBattleAction()["defenderBuff"], Value::list({effect("damage_bonus", 30, 2)}));
    // The mission has to be cleared again, or it would prevent the dodges below by itself and hide
    // what they test.
    context.the<Mission>().curMissionID = QString();

    enemy->updateData(Key::AGILITY, 0);
    EXPECT_FALSE(dodges(blow()));

    // Nobody rolls for these.
    hero->setBattleAction(Value::record({{"action", "skill"}, {"skillId", skill({{"effect_nature", 1}})}}));
    context.the<HitChecks>().checkDodge();
    EXPECT_FALSE(hero->getBattleAction()["dodge"].toBool());
    enemy->side = hero->side;
    hero->setBattleAction(blow());
    context.the<HitChecks>().checkDodge();
    EXPECT_FALSE(hero->getBattleAction()["dodge"].toBool());
}

TEST_F(LegacyHit, MayBeCritical)
{
    // distract takes a plain fraction, 0.05 - 0.02, where the others take percentages.
    // ss_critical_chance_bonus uses its amount as a limit for HP and its chancetoeffect as the
    // bonus: at 50 % HP a limit of 50 isn't undercut, while 51 is and adds 10 points.
    const struct {
        Value effect;
        bool isBuff;
        double chance;
    } cases[] = {{effect("guard"), true, 0.05},
                 {effect("distract", 0.02), false, 0.03},
                 {effect("crit_chance_dmg", 70), true, 0.2},
                 {effect("add_critical_chance", 10.5), true, 0.155},
                 {effect("low_hp_critical_bonus", 10), true, 0.15},
                 {effect("ss_critical_n_dodge_reduction", 10), true, 0.15},
                 {effect("ss_critical_chance_bonus", 50, 3, {{"chancetoeffect", 10}}), true, 0.05},
                 {effect("ss_critical_chance_bonus", 51, 3, {{"chancetoeffect", 10}}), true, 0.15}};
    // Half of the full 1000 HP, which is what the last two cases are measured against.
    hero->syncHp(500);
    for (const auto& [change, isBuff, chance] : cases) {
        hero->resetBuff();
        isBuff ? hero->setBattleBuff(change) : void(hero->setBattleDebuff(change));
        expectChance(chance, blow(), &HitChecks::checkCritical, "critical", change["type"].toString().toStdString());
    }
    hero->resetBuff();
    giveAccessory(hero, {effect("add_critical_chance", 10)});
    expectChance(0.15, blow(), &HitChecks::checkCritical, "critical", "an accessory");
    // The buff and the skill's effect work as a pair here and lift the chance to 1.
    hero->setBattleBuff(effect("skill_302"));
    expectChance(1, blow("skill", effect("skill_304")), &HitChecks::checkCritical, "critical", "a sure hit");
    Value dodged = blow();
    expectChance(0, dodged.set("dodge", true), &HitChecks::checkCritical, "critical", "a dodged hit");
    expectChance(0, Value::record({{"action", "skill"}}), &HitChecks::checkCritical, "critical", "no blow at all");
}

// The defender resists one kind in half of all cases. The skill's own record keeps nothing of that.
TEST_F(LegacyHit, TalentsCanBeResisted)
{
    enemy->setBattleBuff(
        effect("bl_resist_debuff.skill1", 50, 3, {{"chancetoeffect", 100}, {"requirement", "bundle"}}));
    // Two slots of the resisted kind surround one of another kind, to show that a resistance
    // covers all slots of its kind and leaves the rest without any mark.
    const Value level =
        Value::record({{"effect_type_1", "bundle"}, {"effect_type_2", "stun"}, {"effect_type_3", "bundle"}});
    // level is handed over without copying, so a mark written straight into it would show up
    // against this separate copy.
    const Value untouched = level.copy();
    for (const auto& [roll, resists] : {std::pair{0.5, true}, {0.51, false}}) {
        // Two for the dodge, one for the critical hit, two for resistances at large; the last ones are for the effects
        // themselves and for the feedback.
        Dice dice({0.9, 0.9, 0.9, 0.9, 0.9, roll, 0.9, 0.9});
        // The sixth roll decides for both bundle slots at once. At 50 % a roll of 0.5 still
        // resists and 0.51 doesn't. The marks are then false, not missing.
        rules.processCommand(Value::record({{"action", "bloodline"}, {"effect", level}}));
        const Value marked = hero->getBattleAction()["effect"];
        EXPECT_EQ(marked["effect_resisted_1"], resists);
        EXPECT_EQ(marked["effect_resisted_3"], resists);
        EXPECT_TRUE(marked["effect_resisted_2"].isMissing());
        EXPECT_EQ(level, untouched);
    }
}

// ---- What the defender answers.

struct LegacyCountermove : RulesTest {
    // Both chances are 100, so a talent built here doesn't fail for want of luck.
    static Value talent(const QString& type, double amount = 0)
    {
        return effect(type, amount, 3, {{"chancetoeffect", 100}, {"chancetohit", 100}});
    }
    // Lets the hero use a newly made skill on the enemy and returns the hero's action. HP,
    // cooldowns and the turn are reset first, so HP can be compared with 1000 after each call.
    // Buffs, debuffs, gear and dodgeBonus are not touched here and stay in force for the next cast
    // of the same test.
    Value cast(const Value& effect, const char* type = "genjutsu", int damage = 100)
    {
        enemy->syncHp(1000);
        hero->syncHp(1000);
        hero->battleSkillCooldown = Value::record();
        turnOf(hero, enemy);
        const QString id = skill({{"type", type}, {"cp", 40}, {"damage", damage}, {"effect", effect}});
        rules.processCommand(Value::record({{"action", "skill"}, {"skillId", id}}));
        return hero->getBattleAction();
    }

    const EvenLuck luck;
};

TEST_F(LegacyCountermove, TurnsDamageAndIllusionsBack)
{
    enemy->setBattleBuff(talent("bl_reflect_damage.skill1", 50));
    enemy->setBattleBuff(talent("bl_reflect_genjutsu.skill1024"));
    // A reflected effect moves from "effect" to "reflectEffect" in the action, and lands on the
    // caster instead of the defender.
    Value action = cast(effect("blind", 20));
    EXPECT_TRUE(action["rebound"].toBool());
    EXPECT_EQ(action["reflectEffect"]["type"], "blind");
    EXPECT_TRUE(action["effect"].isNone());
    EXPECT_TRUE(hero->isBattleDebuffActive("blind"));
    EXPECT_FALSE(enemy->isBattleDebuffActive("blind"));

    hero->setBattleBuff(effect("regen_hp"));
    cast(effect("calm_target"), "genjutsu", 0); // it ends what helps its target
    EXPECT_FALSE(hero->isBattleBuffActive("regen_hp"));
    EXPECT_TRUE(enemy->isBattleBuffActive("bl_reflect_genjutsu.skill1024"));
    // The skill has no damage of its own, so the loss is the reflected effect alone: 20 % of 1000
    // HP.
    cast(effect("burn_hp", 20), "genjutsu", 0);
    EXPECT_EQ(hero->hp(), 800);
    EXPECT_EQ(enemy->hp(), 1000);

    // Just the illusion is turned back: the same effect from a fire skill goes its normal way.
    EXPECT_TRUE(cast(effect("blind", 20), "fire")["reflectEffect"].isNone());
    enemy->setBattleDebuff(effect("bundle")); // it can't speak
    EXPECT_TRUE(cast(effect("blind", 20))["reflectEffect"].isNone());
}

TEST_F(LegacyCountermove, CopiesWhatItCanAfford)
{
    enemy->setBattleBuff(talent("bl_copy_jutsu.skill1023"));
    EXPECT_TRUE(cast(effect("poison"), "taijutsu")["copyJutsu"].toBool());
    // The stun lands before the copy is decided, and a stunned defender can't copy. It has to be
    // removed before the next check, which would otherwise fail for the same reason.
    EXPECT_FALSE(cast(effect("stun"))["copyJutsu"].toBool());
    enemy->removeDebuff("stun");
    EXPECT_FALSE(cast(effect("poison"), "summon")["copyJutsu"].toBool());
    // The skill costs 40 CP, one more than the defender has.
    enemy->syncCp(39);
    EXPECT_FALSE(cast(effect("poison"))["copyJutsu"].toBool());

    // And then uses it, with its own weapon, though it rests.
    enemy->syncCp(50);
    // The two weapons change the price of 40 CP to 200 % for the hero, 80, and to 50 % for the
    // enemy, 20. Whether the enemy can afford the copy is measured by the hero's 80, so 50 CP are
    // too few and 80 suffice, but its own use of the skill then costs 20.
    arm(hero, {effect("reduce_cp_require", 200)});
    arm(enemy, {effect("reduce_cp_require", 50)});
    const Value action = cast(effect("poison"), "fire");
    enemy->setBattleSkillCooldown(action["skillId"].toString(), 5);
    ASSERT_FALSE(action["copyJutsu"].toBool()) << "the hero paid 80";
    enemy->syncCp(80);
    ASSERT_TRUE(cast(effect("poison"), "fire")["copyJutsu"].toBool());
    // The copied skill is carried out in this call: the enemy becomes the attacker and the hero
    // loses 100 HP. The mark is used up by it, so a second call at the end grants no further turn.
    EXPECT_TRUE(rules.checkExtraTurn());
    EXPECT_EQ(rules.getAttacker(), enemy);
    EXPECT_EQ(enemy->getBattleAction()["cp"], 20);
    EXPECT_EQ(hero->hp(), 900);
    EXPECT_FALSE(enemy->isBattleSkillCooldown(enemy->getBattleAction()["skillId"].toString()));
    EXPECT_FALSE(rules.checkExtraTurn());
}

TEST_F(LegacyCountermove, AStolenSkillIsUsedAtOnce)
{
    const QString spark = skill({{"type", "fire"}, {"cp", 5}, {"damage", 70}});
    // cast returns the hero's live action and not a copy, so the stolen skill can be entered into
    // it afterwards. The enemy then loses 100 to the first skill and 70 to the stolen one.
    cast(effect("poison")).set("stealSkillId", spark);
    EXPECT_TRUE(rules.checkExtraTurn());
    EXPECT_EQ(hero->getBattleAction()["skillId"], spark);
    EXPECT_EQ(enemy->hp(), 830);
}

TEST_F(LegacyCountermove, StrikesBack)
{
    // Joins type and damage of the feedback entries in their order. An entry without damage leaves
    // a space at its end, as the stun does below.
    const auto feedbackOf = [](const Value& action) {
        QStringList lines;
        for (const Value& entry : action["feedback"])
            lines << entry["type"].toString() + ' ' + entry["damage"].toString();
        return lines.join(", ");
    };
    enemy->setBattleBuff(effect("reactive_force", 0, 3, {{"chance", 100}}));
    // The force returns 30 % of the damage, rounded: 31.5 becomes 32.
    EXPECT_EQ(feedbackOf(cast(effect("poison"), "fire", 105)), "reactive_force 32");
    EXPECT_EQ(hero->hp(), 968);
    enemy->setBattleBuff(effect("berserker_mode"));
    enemy->setBattleBuff(talent("bl_passive_stun.skill1039"));
    // The answers add up and keep this order. 30 and 100 take 130 HP from the hero, and the third
    // stuns it without damage.
    EXPECT_EQ(feedbackOf(cast(effect("poison"), "fire")), "reactive_force 30, berserker_mode 100, bl_passive_stun ");
    EXPECT_EQ(hero->hp(), 870);
    EXPECT_TRUE(hero->isBattleDebuffActive("stun"));

    // A blow of 1000 kills the defender. The three entries are still recorded, but none of their
    // damage reaches the hero.
    EXPECT_EQ(cast(effect("poison"), "fire", 1000)["feedback"].size(), 3);
    EXPECT_EQ(hero->hp(), 1000) << "the fallen strike nobody";
    enemy->dodgeBonus = 1;
    const Value dodged = cast(effect("poison"), "fire");
    EXPECT_TRUE(dodged["feedback"].isNone());
    EXPECT_EQ(dodged["AttackerRandomSkillSlot"], 999);
}

TEST_F(LegacyCountermove, AfflictsItsAttackerOnce)
{
    enemy->setBattleBuff(effect("reactive_debuff", 4));
    // The amount of the buff becomes the duration of the debuff. Its type isn't fixed by this
    // test, so it is read back from the action.
    const Value debuff = cast(effect("poison"), "fire")["reactiveEffect"];
    EXPECT_EQ(debuff["duration"], 4);
    EXPECT_TRUE(hero->isBattleDebuffActive(debuff["type"].toString()));
    EXPECT_TRUE(cast(effect("poison"), "taijutsu")["reactiveEffect"].isNone());
}

// ---- The titan.

struct LegacyTitan : LegacyCountermove {
    // Makes the hero the owner of a talent whose parts refer to each other: skill_id 1021 leads to
    // "bloodline_skill1021", bloodline_id 1 to "bloodline1", and level 10 agrees with the
    // skill_level of the entry with 150 damage. The buff then calls the titan. Changing one of
    // these numbers means changing its counterpart.
    LegacyTitan()
    {
        const Value level = Value::record({{"skill_level", 10}, {"skill_damage", 150}});
        tables.BLOODLINE_SKILL_DATA.set("bloodline_skill1021",
                                        Value::record({{"bloodline_type", 1}, {"effect", Value::list({level})}}));
        tables.BLOODLINE_DATA.set("bloodline1", Value::record({{"type", 0}}));
        hero->updateData(Key::BLOODLINE_SKILL,
                         Value::list({Value::record({{"skill_id", 1021}, {"level", 10}, {"bloodline_id", 1}})}));
        hero->updateData(Key::LEVEL, 20);
        hero->setBattleBuff(effect("bl_titan"));
    }
};

TEST_F(LegacyTitan, StrikesAfterABlow)
{
    // The first is for the damage, the seventh stuns, and those after it are to resist that.
    Dice dice({0.5, 0.9, 0.9, 0.9, 0.9, 0.9, 0.1, 0.9, 0.5, 0.5});
    const Value action = cast(effect("poison"), "fire");
    // 30 fits 150 % of the hero's level of 20. It comes on top of the skill's 100, which leaves
    // 870 HP.
    EXPECT_EQ(action["titanDamage"], 30);
    EXPECT_EQ(enemy->hp(), 870);
    EXPECT_TRUE(enemy->isBattleDebuffActive("stun"));
}

TEST_F(LegacyTitan, StaysAwayIfNobodyWasHurt)
{
    EXPECT_FALSE(cast(effect("poison"), "fire", 0)["titan"].toBool());
    enemy->dodgeBonus = 1;
    EXPECT_FALSE(cast(effect("poison"), "fire")["titan"].toBool());
    // The dodge has to be taken back first, since cast doesn't do it and the last two blows must
    // hit.
    enemy->dodgeBonus = 0;
    EXPECT_FALSE(cast(effect("poison"), "fire", 1000)["titan"].toBool()) << "it is over";
    // 999 leaves the enemy 1 HP, the least with which the titan still has somebody to strike.
    EXPECT_TRUE(cast(effect("poison"), "fire", 999)["titan"].toBool());
}

} // namespace
