/*
 * Plays single blows that carry one effect, and compares the words shown and the state of both
 * fighters with what is expected. begin() sets the kind of battle and puts the fighters back to a
 * known state, strike() plays the blow, heardWords() hands over the words shown since it was last
 * asked, and state() or effectsOn() reads the fighters. The large table plays its effects first in
 * a local battle, where they change nobody, and then in a network battle, where the same blow may
 * also change effects and pools. Words left uncollected would be counted towards the next blow.
 */
#include "legacy/support/DuelTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;
using testing::IsEmpty;

struct LegacyHitEffects : DuelTest {
    // Both battles begin alike: each fighter has a buff, a debuff and half of its pools.
    void begin(const char* type)
    {
        battle.type = type;
        for (const TestFighterPtr& fighter : {hero, enemy}) {
            // This comes before the new effects, or those of the previous case would still be
            // there and spoil the comparison.
            fighter->resetBuff();
            // The qualified calls run the versions of CharacterBase itself, whatever the fighter's
            // own class may override.
            fighter->CharacterBase::setBattleBuff(effect("guard", 0, 2));
            fighter->CharacterBase::setBattleDebuff(effect("burn", 0, 2));
            fighter->updateData(DBCharacterData::HP, 500);
            fighter->updateData(DBCharacterData::CP, 250);
        }
        battle.defender = enemy;
    }
    // Puts the whole outcome into one string, such as "+guard 2, -burn 2 500/250": buffs with a
    // plus and debuffs with a minus, each with its rounds, then HP and CP.
    std::string state(const FighterPtr& fighter) const
    {
        return effectsOn(fighter) + " " + std::to_string(fighter->hp()) + "/" + std::to_string(fighter->cp());
    }
};

TEST_F(LegacyHitEffects, AreShownAndInANetworkBattleHappen)
{
    const std::string asBefore = "+guard 2, -burn 2 500/250";
    // The words are the same in both kinds of battle, but the last two columns hold for the
    // network battle alone. An effect without a duration of its own lasts 3 rounds. Some bring or
    // take others: colliding_wave adds a stun, and flame_eater ends the burn and takes 40 HP, from
    // 500 to 460. burn_hp takes 60 and gives back 10, which leaves 450. For profusion_of_ghosts,
    // 15.3% of the full 500 CP is 76.5, and 77 are lost: 250 becomes 173.
    const struct {
        Value effect;
        Words shown;
        std::string hero, enemy; // what becomes of them
    } cases[] = {
        {effect("dismantle"), {"enemy: text 817"}, asBefore, "+guard 2, -burn 2, -dismantle 3 500/250"},
        {effect("theft_hp", 20), {"enemy: text 2034(20%)(2)"}, asBefore, "+guard 2, -burn 2, -theft_hp 3 500/250"},
        {effect("colliding_wave"),
         {"enemy: text 619"},
         asBefore,
         "+guard 2, -burn 2, -colliding_wave 3, -stun 3 500/250"},
        {effect("clearbuff_damagereduction"),
         {"enemy: text 737", "enemy: text 801"},
         asBefore,
         "-burn 2, -clearbuff_damagereduction 3 500/250"},
        {effect("flame_eater", 0, 0, {{"flameEaten", -40}}), {"enemy: text 482-40"}, asBefore, "+guard 2 460/250"},
        {effect("profusion_of_ghosts", 15.3),
         {"enemy: text 744", "enemy: text 34977"},
         asBefore,
         "+guard 2, -burn 2 500/173"},
        {effect("add_all_cooldown", 3), {"enemy: cooldown + 2"}, asBefore, asBefore},
        {effect("guard", 0, 5), {"enemy: text 636"}, asBefore, asBefore}, // its buff comes with the action
        {effect("skill_285"), {"hero: text 1366", "hero: text 1355"}, "+guard 2, +skill_285 3 500/250", asBefore},
        {effect("sand_guard", 20),
         {"hero: text 2025"},
         "+guard 2, +reactive_force 3, +received_dmg_restore_hp 3, -burn 2 500/250",
         asBefore},
        {effect("monster_hp1", 0, 0, {{"damageHp", 60}}), {"hero: text 596"}, "+guard 2, -burn 2 560/250", asBefore},
        {effect("burn_hp", 0, 0, {{"damageHp", 60}, {"restoreHp", 10}}),
         {"enemy: +10 HP"},
         asBefore,
         "+guard 2, -burn 2 450/250"},
        {effect("pet_freeze"), {}, asBefore, asBefore},
        {effect("pet_freeze", 0, 2, {{"activated", true}}),
         {"enemy: text 820"},
         asBefore,
         "+guard 2, -burn 2, -pet_freeze 2 500/250"},
        {effect("unheard_of"), {}, asBefore, asBefore},
    };
    // The bindings hero and enemy hide the fixture's fighters of the same names, so the fighters
    // are reached through this.
    for (const auto& [effect, shown, hero, enemy] : cases) {
        const std::string name = effect["type"].toString().toStdString();
        begin(Battle::TYPE_LOCAL);
        strike({{"effect", effect}, {"dodge", false}});
        EXPECT_EQ(heardWords(), shown) << name;
        EXPECT_EQ(state(this->hero), asBefore) << name;
        EXPECT_EQ(state(this->enemy), asBefore) << name;

        begin(Battle::TYPE_NETWORK);
        // In a network battle the dodge is a record with a flag for each fighter, where the local
        // one has a plain bool.
        strike({{"effect", effect}, {"dodge", flagFor(this->enemy, false)}});
        EXPECT_EQ(heardWords(), shown) << name;
        EXPECT_EQ(state(this->hero), hero) << name;
        EXPECT_EQ(state(this->enemy), enemy) << name;
    }
}

TEST_F(LegacyHitEffects, SomeAreOfOneKindOfBattle)
{
    // Starts afresh each time, so a guard cleared by one play is back for the next.
    const auto play = [this](const char* type, const Value& effect) {
        begin(type);
        strike({{"effect", effect}, {"dodge", flagFor(enemy, false)}});
        return heardWords();
    };
    EXPECT_THAT(play(Battle::TYPE_LOCAL, effect("sleep")), IsEmpty());
    // One blow shows this word twice.
    EXPECT_THAT(play(Battle::TYPE_NETWORK, effect("sleep")), ElementsAre("enemy: text 280", "enemy: text 280"));

    const Value clearing = effect("clear_buff", 0, 0, {{"activated", true}});
    // Unlike the effects in the table above, these two change the fighters in a local battle as
    // well: the first takes the enemy's guard, the second gives the hero two buffs.
    for (const char* type : {Battle::TYPE_LOCAL, Battle::TYPE_NETWORK}) {
        EXPECT_THAT(play(type, clearing), ElementsAre("enemy: text 877"));
        EXPECT_EQ(effectsOn(enemy), "-burn 2");
        EXPECT_THAT(play(type, effect("thunder_mode_n_debuff_resist")), ElementsAre("hero: text 601"));
        EXPECT_EQ(effectsOn(hero), "+guard 2, +pet_debuff_resist 3, +thunderstorm_mode 3, -burn 2");
    }
}

TEST_F(LegacyHitEffects, OnlyStrikeWhomTheyHit)
{
    // The keys are the ids of the fighters: "1" is the hero and "2" the enemy. So the last record
    // says nothing about the one who is struck.
    const Value hit = Value::record({{"2", false}}), missed = Value::record({{"2", true}}),
                other = Value::record({{"1", false}});
    const Words word{"enemy: text 817"}, resisted{"enemy: text 484"};
    // A blow hits only where the dodge is plainly false. A dodge that is missing, or that doesn't
    // name the defender, counts like a successful one and shows nothing. Resistance replaces the
    // word by another and keeps the effect off. In the local battle the effect doesn't take hold
    // even when its word is shown.
    const struct {
        const char* type;
        Value dodge, resisted;
        Words shown;
        bool takesHold = false;
    } cases[] = {
        {Battle::TYPE_LOCAL, false, {}, word},
        {Battle::TYPE_LOCAL, true, {}, {}},
        {Battle::TYPE_LOCAL, {}, {}, {}},
        {Battle::TYPE_LOCAL, false, true, resisted},
        {Battle::TYPE_NETWORK, hit, {}, word, true},
        {Battle::TYPE_NETWORK, hit, hit, word, true},
        {Battle::TYPE_NETWORK, hit, missed, resisted},
        {Battle::TYPE_NETWORK, missed, {}, {}},
        {Battle::TYPE_NETWORK, other, {}, {}},
    };
    // This has to be a reference: the row number below comes from the distance between its address
    // and the start of the table, which a copy would not have.
    for (const auto& one : cases) {
        begin(one.type);
        strike({{"effect", effect("dismantle", 0, 3, {{"resisted", one.resisted}})}, {"dodge", one.dodge}});
        const int number = int(&one - cases);
        EXPECT_EQ(heardWords(), one.shown) << number;
        EXPECT_EQ(enemy->isBattleDebuffActive("dismantle"), one.takesHold) << number;
    }
}

TEST_F(LegacyHitEffects, MayReachAWholeSide)
{
    begin(Battle::TYPE_NETWORK);
    const TestFighterPtr second = duellist(CharacterBase::TYPE_ENEMY), fallen = duellist(CharacterBase::TYPE_ENEMY);
    // Both join the hostile side and the two lists of the battle, so that a blow at a whole side
    // can find them.
    for (const auto& [fighter, name] : {std::pair{second, "second"}, std::pair{fallen, "fallen"}}) {
        enter(fighter, name);
        fighter->side = BattleData::SIDE_HOSTILE;
        battle.enemyArr.push_back(fighter);
        battle.characterArr.push_back(fighter);
    }
    fallen->isDead = true;
    // The flag names the defender alone, yet the blows at the whole side reach the second enemy,
    // too.
    const Value dodge = flagFor(enemy, false);
    strike({{"effect", effect("flame")}, {"dodge", dodge}, {"target", "allEnemy"}});
    strike({{"effect", effect("internal_injury_chaos")}, {"dodge", dodge}, {"target", "friendly"}});
    // The first comes from the flame and the other two from internal_injury_chaos. The dead
    // fighter gets none of them.
    const std::string injuries = "-flame 3, -chaos 3, -battle_internal_injury 3";
    EXPECT_EQ(effectsOn(enemy), "+guard 2, -burn 2, " + injuries);
    EXPECT_EQ(effectsOn(second), injuries);
    EXPECT_EQ(effectsOn(fallen), "");
    strike({{"effect", effect("flame", 0, 9)}, {"dodge", dodge}}); // alone it does nothing
    EXPECT_EQ(effectsOn(second), injuries);
    // Drops the words of the blows so far, so that the next check sees only those about peace.
    heardWords();

    // A member of the party who brings peace hears of it twice. The enemies fear it for that.
    strike({{"effect", effect("wind_peace")}, {"dodge", dodge}});
    EXPECT_THAT(heardWords(), ElementsAre("hero: text 611", "hero: text 611"));
    strike({{"effect", effect("dodge_bonus_all_friendly")}, {"dodge", dodge}});
    EXPECT_THAT(heardWords(), ElementsAre("hero: text 306"));
    // The dodge bonus has shown its word but isn't listed among the hero's effects.
    EXPECT_EQ(effectsOn(hero), "+guard 2, +wind_peace 3, -burn 2");
    // Threat is kept by the id of the one who is feared, here the hero's.
    EXPECT_EQ(second->getThreat()["1"]["accuthreat"], 4000);
}

} // namespace
