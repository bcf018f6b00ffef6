/*
 * Plays hits of several kinds, by weapon, item, charge, pet and reflected illusion, and checks the
 * words shown and the changes to pools, cooldowns and threat. strike() starts an action and plays
 * its hit, while strikeAgain() plays another hit of the same action. heardWords() empties the list
 * of words as it returns them, so each check covers what came after the previous one. Where a test
 * plays both kinds of battle, the local one shows the words and leaves HP alone, and the network
 * one also changes the pools. A mission script or a missing attacker can stop a hit before it
 * counts.
 */
#include "legacy/client/missions/Mission.h"
#include "legacy/data/GameEvents.h"
#include "legacy/support/DuelTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;
using testing::IsEmpty;

struct LegacyHitPlayback : DuelTest {
    // A blow with a weapon of these effects.
    Words attackWith(std::vector<Value> effects, std::vector<Value::Field> action)
    {
        // The weapon has to be in hand before the blow is played. Its action is added here, so
        // callers pass only the fields that matter to them.
        arm(hero, std::move(effects));
        action.push_back({"action", "weapon_attack"});
        strike(std::move(action));
        return heardWords();
    }
};

TEST_F(LegacyHitPlayback, GearSpeaksWhenItHasWorked)
{
    // Freezing needs the flag weapon_activated: without it the same weapon is silent. The poison
    // speaks on a dodged blow, and the cooldown effects on one that hits. Two effects needn't give
    // two words: freeze and clear share one, while the two cooldown effects give three.
    const Value freeze = effect("defender_freeze"), clear = effect("defender_clear_buff"),
                poison = effect("defender_poison"), quick = effect("attack_reduce_cooldown", 2),
                quicker = effect("attack_reduce_cooldown.0", 2), kill = effect("instant_kill_below_hp");
    EXPECT_THAT(attackWith({freeze, clear}, {{"weapon_activated", true}}), ElementsAre("enemy: text 820"));
    EXPECT_THAT(attackWith({freeze, clear}, {}), IsEmpty());
    EXPECT_THAT(attackWith({poison, quick, quicker}, {{"dodge", true}}), ElementsAre("enemy: text 321"));
    EXPECT_THAT(attackWith({quick, quicker}, {{"dodge", false}}),
                ElementsAre("hero: text 1609", "hero: text 1609", "hero: text 1609"));
    EXPECT_THAT(attackWith({kill, freeze}, {{"weapon_activated", true}}), ElementsAre("enemy: text 820"));
    // Here the weapon is put into the table and the hero's hand directly, with the killing effect
    // as its only one. The back item has a flag of its own, and its word follows the weapon's.
    tables.WEAPON_DATA.set("wpn332", Value::record({{"effect", Value{kill}}}));
    hero->weapon = "wpn332";
    giveBackItem(hero, {effect("defender_stun")});
    strike({{"action", "weapon_attack"}, {"weapon_activated", true}, {"backitem_activated", true}});
    EXPECT_THAT(heardWords(), ElementsAre("enemy: text 887", "enemy: text 331"));
    // A second hit of the same action doesn't let the gear speak again.
    strikeAgain();
    EXPECT_THAT(heardWords(), IsEmpty());

    battle.type = Battle::TYPE_NETWORK;
    const QString illusion = skill({{"type", "genjutsu"}}), fire = skill({{"type", "fire"}});
    hero->battleSkillCooldown = Value::record({{illusion, 5}, {fire, 5}});
    // The words don't matter here, only the cooldowns. The amount of 2 takes the genjutsu skill
    // from 5 to 3 and leaves the fire skill at 5.
    attackWith({quick}, {{"dodge", flagFor(enemy, false)}});
    EXPECT_EQ(hero->battleSkillCooldown, Value::record({{illusion, 3}, {fire, 5}}));
}

TEST_F(LegacyHitPlayback, ItemsAndChargingServeTheAttacker)
{
    const struct {
        const char* effect;
        Words shown;
        int hp, cp; // what the network battle adds
    } cases[] = {
        {"restore_percent_hp", {"hero (heal): +30 HP"}, 30, 0},
        {"restore_percent_hpcp", {"hero (heal): +30 HP", "hero: +20 CP"}, 30, 20},
        {"spy_cp", {"hero: spied", "hero: +20 CP"}, 0, 20},
        {"damage_bonus_n_accurate", {"hero: text 735", "hero: text 745"}, 0, 0},
        {"restore_pet_cp_present", {}, 0, 0}, // the hero has none
        {"smoke", {}, 0, 0},
    };
    // The text is a list, and spy_cp takes its second entry.
    language->texts[1725] = Value{"sealed", "spied"};
    // Each play starts from 500 HP and 100 CP, so what it adds can be read off directly. The
    // action carries the same amounts every time, and the item's effect decides which of them are
    // used.
    const auto play = [&](const char* type, std::vector<Value::Field> action) {
        battle.type = type;
        hero->updateData(DBCharacterData::HP, 500);
        hero->updateData(DBCharacterData::CP, 100);
        action.insert(action.end(), {{"restoreHp", 30}, {"restoreCp", 20}, {"cpRestore", 25}});
        strike(std::move(action));
    };
    for (const auto& [effect, shown, hp, cp] : cases) {
        // Each round puts another effect under the same id, so the action itself can stay as it
        // is.
        tables.ITEM_DATA.set("item", Value::record({{"effect", effect}}));
        play(Battle::TYPE_LOCAL, {{"action", "item"}, {"item", "item"}});
        EXPECT_EQ(heardWords(), shown) << effect;
        EXPECT_EQ(hero->hp(), 500u) << effect;
        play(Battle::TYPE_NETWORK, {{"action", "item"}, {"item", "item"}});
        EXPECT_EQ(heardWords(), shown) << effect;
        EXPECT_EQ(hero->hp(), 500u + hp) << effect;
        EXPECT_EQ(hero->cp(), 100u + cp) << effect;
    }
    play(Battle::TYPE_NETWORK, {{"action", "charge"}});
    EXPECT_THAT(heardWords(), ElementsAre("hero (heal): +30 HP"));
    EXPECT_EQ(hero->hp(), 530u);
    // Charging gives the 25 of cpRestore and not the 20 of restoreCp, which the items use. It also
    // lowers the threat that the enemy feels from the hero.
    EXPECT_EQ(hero->cp(), 125u);
    EXPECT_EQ(enemy->getThreat()["1"]["accuthreat"], -1500);
}

TEST_F(LegacyHitPlayback, APetsSpecialMoveBringsOneOfItsEffects)
{
    const auto one = [](const char* type, double chance, bool isDebuff) {
        return effect(type, 20, 3, {{"chance", chance}, {"isDebuff", isDebuff}});
    };
    // Plays the special move with one fixed roll and returns what the enemy has afterwards. Its
    // buffs are reset first, so nothing is left from the move before.
    const auto move = [&](const char* kind, const Value& choice, double roll, const Value& dodge = {}) {
        Dice dice({roll});
        enemy->resetBuff();
        const Value special = Value::record({{"type", kind}, {"EffectArray", choice}});
        strike({{"action", "special"}, {"effect", special}, {"dodge", dodge}});
        return effectsOn(enemy);
    };
    const char* onDefender = BattleData::EFFECT_PET_RANDOM_EFFECT_ON_DEFENDER;
    // The rolls fit chances that are added up in order, with bounds at 0.2, 0.7 and 1.5: 0.1 falls
    // to the poison, 0.6 to regen_hp and 0.9 to colliding_wave. The first two take hold with no
    // dodge given, while a dodge of true keeps the last one off.
    const Value choice{one("poison", 0.2, true), one("regen_hp", 0.5, false), one("colliding_wave", 0.8, true)};
    EXPECT_EQ(move(onDefender, choice, 0.1), "-poison 3");
    EXPECT_EQ(move(onDefender, choice, 0.6), "+regen_hp 3");
    EXPECT_EQ(move(onDefender, choice, 0.9, false), "-colliding_wave 3, -stun 3");
    EXPECT_EQ(move(onDefender, choice, 0.9, true), "");
    heardWords();

    const char* onMaster = BattleData::EFFECT_PET_RANDOM_EFFECT_ON_MASTER;
    const QString known = skill({{"type", "fire"}});
    enemy->updateData(DBCharacterData::SKILLS, Value{known});
    // The amount is 20 throughout, so a cooldown of 30 becomes 10, and 100 CP become 120 below.
    enemy->battleSkillCooldown.set(known, 30);
    enemy->updateData(DBCharacterData::CP, 100);
    // A single effect is chosen even with a chance of 0.
    move(onMaster, Value{one("cooldown_reduction", 0, false)}, 0.5);
    EXPECT_EQ(enemy->getBattleSkillCooldown(known), 10);
    // The dodge doesn't matter when the effect goes to the master.
    move(onMaster, Value{one("restore_cp", 0, false)}, 0.5, true);
    EXPECT_EQ(enemy->cp(), 120u);
    EXPECT_EQ(heardWords().size(), 2u);
}

TEST_F(LegacyHitPlayback, AReflectedIllusionStrikesTheAttacker)
{
    battle.type = Battle::TYPE_NETWORK;
    const Value dodge = flagFor(enemy, false);
    const auto reflect = [&](const Value& resisted) {
        strike(
            {{"dodge", dodge},
             {"reflectEffect", effect("silver_chain_bundle", 1, 2,
                                      {{"attackerDamageHp", -25}, {"defenderRestoreCp", 0}, {"resisted", resisted}})}});
        return heardWords();
    };
    // The resistance is looked up under the attacker's id, since the effect now turns on the hero.
    // He keeps his 1000 HP, but the enemy's word of the reflection is shown all the same.
    EXPECT_THAT(reflect(Value::record({{"1", true}})), ElementsAre("enemy: text 752", "hero: text 484"));
    EXPECT_EQ(hero->hp(), 1000u);
    // Without resistance he loses 25 HP and is bound for 2 rounds. The restored CP of 0 gets no
    // word.
    EXPECT_THAT(reflect({}), ElementsAre("enemy: text 752", "hero: -25hp", "hero: text 676"));
    EXPECT_EQ(hero->hp(), 975u);
    EXPECT_EQ(effectsOn(hero), "-silver_chain_bundle 2");
}

TEST_F(LegacyHitPlayback, PoolsChangeBesideTheDamage)
{
    const auto play = [this](const char* type) {
        battle.type = type;
        // This damage waits on the fighter and not in the action. Playing the hit uses it up, so
        // it has to be set again for each play.
        enemy->setDamageHp(-40);
        hero->setRestoreSp(0);
        // Zeros are passed over, and so is the positive 5, as damage is negative here. Of the
        // extra restores only the first counts: the second has a type that is no pool, and the
        // third belongs to nobody in the battle.
        strike({{"bl_attackerRestoreHp", 0},
                {"bl_defenderDamageCp", 5},
                {"bl_defenderDamageHp", -7},
                {"sen_defenderDamageCp", -30},
                {"attackerExtraHp", 9},
                {"defenderExtraCp", 0},
                {"extraRestore", Value{Value::record({{"charId", 2}, {"type", "cp"}, {"amount", 11}}),
                                       Value::record({{"charId", 2}, {"type", "xp"}, {"amount", 11}}),
                                       Value::record({{"charId", 9}, {"type", "hp"}, {"amount", 11}})}}});
        return heardWords();
    };
    EXPECT_THAT(play(Battle::TYPE_LOCAL), ElementsAre("enemy: -7hp", "enemy: -30cp", "enemy: -40hp", "hero: +9hp"));
    EXPECT_EQ(enemy->DamageHp(), 0);
    EXPECT_EQ(enemy->hp(), 1000u);
    EXPECT_THAT(play(Battle::TYPE_NETWORK), ElementsAre("enemy: -7hp", "enemy: -30cp", "enemy: -40hp", "enemy: +11cp"));
    // 1000 less 7 and 40 is 953 HP, and 500 CP less 30 and plus 11 is 481.
    EXPECT_EQ(enemy->hp(), 953u);
    EXPECT_EQ(enemy->cp(), 481u);
}

TEST_F(LegacyHitPlayback, AMissionMayHoldAHit)
{
    struct Script : MissionClip {
        Script() : MissionClip(std::make_shared<movie::Movie>()) {}
        // Answering the hit event with a list, even an empty one, holds the hit back. An invalid
        // Value lets it go on.
        Value getData(unsigned, const QString& event) override
        {
            return event == GameEvents::BATTLE_ATK_HIT ? Value::list() : Value();
        }
    };
    const auto hitsSoFar = [this] { return hero->getBattleAction()["hitNum"].toInt(); };
    const Value stun{effect("bl_passive_stun")};
    context.the<Mission>().curMission = std::make_shared<Script>();
    strike({{"action", "attack"}, {"feedback", stun}});
    // A held hit is neither counted nor put into words.
    EXPECT_EQ(hitsSoFar(), 0);
    EXPECT_THAT(heardWords(), IsEmpty());

    // The action is still there, so once the mission is gone its hits count and bring the feedback
    // each time.
    context.the<Mission>().curMission = nullptr;
    strikeAgain();
    strikeAgain();
    EXPECT_EQ(hitsSoFar(), 2);
    EXPECT_THAT(heardWords(), ElementsAre("hero: text 1870", "hero: text 1870"));

    battle.attacker = nullptr; // the battle has ended under the animation
    strikeAgain();
    EXPECT_EQ(hitsSoFar(), 2);
}

} // namespace
