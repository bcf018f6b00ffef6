/*
 * Equips the hero or the enemy with a single effect or a few, lets the hero act and checks what
 * the gear did to either side. Most checks read a summary from outcome(), in which "-" marks a
 * debuff, "+" a buff, and HP or CP appear where they changed. beginAgain() comes between cases so
 * that nothing from the last blow is carried over; where it is left out, the next result builds on
 * the previous one. Further tests cover resistance, protection from fire and shortened cooldowns.
 */
#include "legacy/rules/ActionTest.h"
#include "legacy/utils/Out.h"

namespace {

using namespace legacy;
using Key = DBCharacterData;

struct LegacyGearOnHit : ActionTest {
    enum Holder { HeroWeapon, HeroBackItem, EnemyWeapon, EnemyBackItem, EnemyAccessory };

    void give(Holder holder, std::vector<Value> effects)
    {
        switch (holder) {
        case HeroWeapon: return arm(hero, effects);
        case HeroBackItem: return giveBackItem(hero, effects);
        case EnemyWeapon: return arm(enemy, effects);
        case EnemyBackItem: return giveBackItem(enemy, effects);
        case EnemyAccessory: return giveAccessory(enemy, effects);
        }
    }
    Value strike(const char* kind = "weapon_attack") { return act({{"action", kind}}); }
};

// The hero is no character that gains CP by each attack.
TEST_F(LegacyGearOnHit, Acts)
{
    // A player's weapon attack brings 25 CP, which would otherwise show up in the outcomes below,
    // as it does in the next test.
    hero->type = CharacterBase::TYPE_NPC;
    // Fighters start with 500 of 1000 HP and 250 of 500 CP. A flat effect of 10 thus leads to 510
    // HP or 240 CP, while the kinds ending in "present" take 10 % of the full value: 100 HP or 50
    // CP. byChance is false for effects that act without asking for a roll, whatever chance they
    // carry.
    const struct {
        Holder holder;
        const char *effect, *outcome;
        bool byChance = true;
    } cases[] = {
        {HeroWeapon, "chaos_percent", "enemy -chaos 10"},
        {HeroWeapon, "transform", "enemy -transform 10"},
        {HeroWeapon, "defender_burning", "enemy -burning 10"},
        {HeroWeapon, "defender_bundle", "enemy -bundle 10"},
        {HeroWeapon, "defender_freeze", "enemy -pet_freeze 10"},
        {HeroWeapon, "defender_poison", "enemy -poison 10", false},
        {HeroWeapon, "bleeding", "enemy -bleeding 10", false},
        {HeroWeapon, "attacker_damage_bonus", "hero +damage_bonus 10", false},
        {HeroWeapon, "reduce_self_cp_consume", "hero +pet_save_cp 10", false},
        {HeroWeapon, "attacker_restore_hp", "hero 510 HP", false},
        {HeroWeapon, "defender_damage_cp", "enemy 240 CP", false},
        {HeroBackItem, "attacker_restore_cp_present", "hero 300 CP", false},
        {EnemyWeapon, "defender_critical_chance", "enemy +critical_chance_bonus_weapon 10"},
        {EnemyWeapon, "defender_restore_hp_present", "enemy 600 HP"},
        {EnemyWeapon, "attacker_bleeding", "hero -bleeding 10", false},
        {EnemyWeapon, "received_damage_burn_target", "hero -burning 10"},
        {EnemyWeapon, "received_dmg_parry", "enemy +complete_guard"},
        {EnemyBackItem, "attacker_freeze", "hero -pet_freeze 10"},
        {EnemyAccessory, "attacker_bundle", "hero -bundle"},
        {EnemyAccessory, "absorb_attacker_hp_present", "hero 400 HP, enemy 600 HP"},
    };
    // A chance of 30 includes the roll of exactly 0.3 and excludes 0.31, so the two rolls pin down
    // the limit from both sides.
    for (const auto& [holder, name, expected, byChance] : cases)
        for (const double roll : {0.3, 0.31}) {
            beginAgain();
            give(holder, {effect(name, 10, 3, {{"chance", 30}})});
            // Effects that don't depend on chance get no rolls at all, and have to act in both
            // rounds.
            Dice dice(byChance ? std::deque{roll} : std::deque<double>());
            strike();
            EXPECT_EQ(outcome(), byChance && roll > 0.3 ? "" : expected) << name;
        }
}

TEST_F(LegacyGearOnHit, ActsOnlyWhereItIsConcerned)
{
    give(HeroWeapon, {sure("bleeding", 10)});
    give(EnemyWeapon, {sure("attacker_bleeding", 10)});
    act({{"action", "skill"}});
    EXPECT_EQ(outcome(), "hero -bleeding 10") << "the weapon was not used";
    beginAgain();
    give(HeroWeapon, {sure("bleeding", 10)});
    give(EnemyWeapon, {sure("attacker_bleeding", 10)});
    // A dodged blow sets off neither weapon, but the hero still gets its CP for attacking: 250 +
    // 25 = 275.
    act({{"action", "weapon_attack"}, {"dodge", true}});
    EXPECT_EQ(outcome(), "hero 275 CP");
    // Against a fighter of its own side the hero's weapon still works, while the other's doesn't
    // answer. There was no new beginning, so the CP go on from 275 to 300.
    enemy->side = hero->side;
    strike();
    EXPECT_EQ(outcome(), "hero 300 CP, enemy -bleeding 10");
}

// The game's own record keeps nothing of a blow.
TEST_F(LegacyGearOnHit, StaysAsItWas)
{
    give(HeroWeapon, {sure("bleeding", 10), sure("transform")});
    // This has to be a real copy. A plain assignment would share the table's record and then agree
    // with it even after a change.
    const Value before = tables.WEAPON_DATA.copy();
    // Full resistance makes the blow write a "resisted" mark into the debuff taken from the
    // weapon, which is just the kind of change that must not reach the table.
    enemy->setBattleBuff(effect("pet_debuff_resist", 100));
    EXPECT_EQ(strike()["defenderDebuff"][1]["resisted"], true);
    EXPECT_EQ(tables.WEAPON_DATA, before);
}

TEST_F(LegacyGearOnHit, KeepsFireOff)
{
    // The protection's chance of 30 includes 0.3 but not 0.31. It concerns burning alone: the
    // bleeding from the same blow lands either way, and costs no roll.
    for (const auto& [roll, burns] : {std::pair{0.3, false}, {0.31, true}}) {
        beginAgain();
        give(HeroWeapon, {effect("burn_fix_num", 10), effect("bleeding", 10)});
        give(EnemyBackItem, {effect("burn_protection", 0, 0, {{"chance", 30}})});
        Dice dice({roll});
        strike();
        EXPECT_EQ(enemy->isBattleDebuffActive("burn_fix_num"), burns);
        EXPECT_TRUE(enemy->isBattleDebuffActive("bleeding"));
    }
}

TEST_F(LegacyGearOnHit, ShortensCooldowns)
{
    // One skill of each sort that the effect's suffix can tell apart: an elemental one, a genjutsu
    // and a talent, which is looked up in a table of its own.
    const QString fire = skill({{"type", "fire"}}), genjutsu = skill({{"type", "genjutsu"}}), talent = "skill1011";
    tables.BLOODLINE_SKILL_DATA.set("bloodline_" + talent, Value::record());
    place("playerMc_1").setOwner(nullptr);
    // The suffix selects which cooldowns drop from 5 to 3. None means genjutsu, ".0" all three,
    // ".2" talents, and ".1." with a further number one kind of skill, fire for 0. A bare ".1"
    // names no kind and changes nothing.
    const struct {
        const char* effect;
        std::vector<int> turns; // of the three
    } cases[] = {
        {"attack_reduce_cooldown", {5, 3, 5}},     {"attack_reduce_cooldown.0", {3, 3, 3}},
        {"attack_reduce_cooldown.1.0", {3, 5, 5}}, {"attack_reduce_cooldown.1.9", {5, 5, 5}},
        {"attack_reduce_cooldown.1", {5, 5, 5}},   {"attack_reduce_cooldown.2", {5, 5, 3}},
    };
    for (const auto& [name, turns] : cases) {
        beginAgain();
        give(HeroWeapon, {effect(name, 2)});
        for (const QString& id : {fire, genjutsu, talent})
            hero->setBattleSkillCooldown(id, 5);
        strike();
        EXPECT_EQ((std::vector{hero->getBattleSkillCooldown(fire), hero->getBattleSkillCooldown(genjutsu),
                               hero->getBattleSkillCooldown(talent)}),
                  turns)
            << name;
    }
}

} // namespace
