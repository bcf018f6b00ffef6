/*
 * Checks how a fighter's HP, CP, SP and pet pools stop at their limits, react to status effects
 * and get refilled. The tests build fighters from field lists, change a pool through update or
 * sync calls, then read the returned value or the getter. The battle type sits in the fixture's
 * shared battle object and changes some outcomes, so tests that depend on it set it before the
 * change.
 */
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/shell/State.h"
#include "legacy/support/Dice.h"
#include "legacy/support/FighterTest.h"

namespace {

using namespace legacy;
using Key = DBCharacterData;
using LegacyPools = FighterTest;

Value effect(const QString& type, double amount, int duration = 3)
{
    return Value::record({{"type", type}, {"duration", duration}, {"amount", amount}, {"chancetoeffect", 100}});
}

TEST_F(LegacyPools, StayWithinTheirLimits)
{
    const auto fighter = this->fighter({{Key::HP, 300},
                                        {Key::MAX_HP, 700},
                                        {Key::CP, 90},
                                        {Key::MAX_CP, 100},
                                        {Key::LEVEL, 1},
                                        {Key::PET_CP, 990},
                                        {Key::PET_EP, 5},
                                        {Key::PET_MAX_EP, 10}});
    EXPECT_EQ(fighter->updateHP(1000), 700);
    EXPECT_EQ(fighter->updateHP(-5000), 0);
    EXPECT_EQ(fighter->updateCP(50), 100);
    EXPECT_EQ(fighter->updateCP(-101), 0);
    // No maximum is given for the pet's CP, yet 990 + 50 stops at 1000.
    EXPECT_EQ(fighter->updatePetCP(50), 1000);
    EXPECT_EQ(fighter->updatePetEP(-6), 0);
    fighter->syncHp(-5);
    EXPECT_EQ(fighter->hp(), 0);
    fighter->syncHp(701);
    EXPECT_EQ(fighter->hp(), 700);
}

TEST_F(LegacyPools, TheDeadOfALocalBattleStayDown)
{
    const auto fallen = fighter({{Key::HP, 0}, {Key::MAX_HP, 700}});
    fallen->isDead = true;
    // The dead flag holds HP at 0 in a local battle; in a network battle the same call heals to
    // 100.
    battle.type = Battle::TYPE_LOCAL;
    EXPECT_EQ(fallen->updateHP(100), 0);
    battle.type = Battle::TYPE_NETWORK;
    EXPECT_EQ(fallen->updateHP(100), 100);
}

TEST_F(LegacyPools, ARoundGivesATenthOfTheMostSP)
{
    const auto sage = fighter({{Key::LEVEL, 85}}); // 1200 SP
    sage->spBonus = 5;
    // A tenth of 1200 is 120, so the bonus of 5 does not show in the round's gain.
    sage->updateSPstatus(SenjutsuData::SP_UPDATE_ROUND);
    EXPECT_EQ(sage->sp(), 120);
    sage->updateSPstatus(SenjutsuData::SP_UPDATE_EXTRA, 30);
    sage->updateSPstatus("sunshine", 30);
    EXPECT_EQ(sage->sp(), 150);
}

TEST_F(LegacyPools, ABlowEndsSleep)
{
    const auto sleeper = fighter({{Key::HP, 0}});
    sleeper->setBattleDebuff(effect(BattleData::EFFECT_SLEEP, 0));
    // A change of zero is no blow. The HP are 0 already, so what wakes the sleeper below is the
    // negative change asked for, not HP really lost.
    sleeper->updateHP(0);
    sleeper->syncHp(0);
    EXPECT_TRUE(sleeper->isBattleDebuffActive(BattleData::EFFECT_SLEEP));
    sleeper->updateHP(-1);
    EXPECT_FALSE(sleeper->isBattleDebuffActive(BattleData::EFFECT_SLEEP));
}

TEST_F(LegacyPools, AnEffectMayLowerTheMostCP)
{
    const auto fighter = this->fighter({{Key::CP, 900}, {Key::MAX_CP, 1000}});
    const QString capped = BloodlineData::EFFECT_MAX_CP_RECOVER + QString(".skill1040");
    fighter->setBattleDebuff(effect(capped, -25));
    // Even a change of 0 applies the lowered maximum: 25% off 1000 cuts 900 CP down to 750.
    EXPECT_EQ(fighter->updateCP(0), 750);
    // This replaces the record of the same type. A positive amount does not raise the maximum,
    // which stays 1000 and not 1250.
    fighter->setBattleDebuff(effect(capped, 25));
    EXPECT_EQ(fighter->updateCP(5000), 1000);
}

TEST_F(LegacyPools, AFighterIsRefilledOrComesWeakened)
{
    const TestFighter::Fields pools{{Key::MAX_HP, 1001}, {Key::HP, 7}, {Key::MAX_CP, 400}, {Key::CP, 7}, {Key::SP, 50}};
    // The playtime picks the outcome: 100 fills HP and CP and empties SP, while -1 gives half the
    // HP (1001 / 2 = 500), no CP, and leaves the 50 SP alone.
    const struct {
        int playtime;
        unsigned hp, cp, sp, petCP;
    } cases[] = {{100, 1001, 400, 0, 1000}, {-1, 500, 0, 50, 0}};
    for (const auto& [playtime, hp, cp, sp, petCP] : cases) {
        auto fields = pools;
        fields.push_back({Key::SESSION_PLAYTIME, playtime});
        const auto fighter = this->fighter(fields);
        fighter->restoreOriginalStatus();
        EXPECT_THAT((std::vector{fighter->hp(), fighter->cp(), fighter->sp(), fighter->petCP()}),
                    testing::ElementsAre(hp, cp, sp, petCP))
            << playtime;
    }
}

// One talent strikes back at whoever takes its holder's CP.
TEST_F(LegacyPools, TakenCPIsPaidBackToTheAttacker)
{
    const auto holder = fighter({{Key::CP, 500}, {Key::MAX_CP, 500}}), attacker = fighter();
    attacker->setBattleAction(Value::record({{"action", "skill"}}));
    holder->setBattleBuff(effect("bl_cpdmg.skill1039", 50));
    Value stun = effect("bl_cpdmg_stun.skill1039", 0);
    stun.set("chancetohit", 40);
    holder->setBattleBuff(stun);
    const auto strike = [&](int change) { holder->updateCP(change, true, attacker); };

    battle.type = Battle::TYPE_NETWORK;
    strike(-37);
    EXPECT_TRUE(attacker->getBattleAction()["feedback_skipcheck"].isMissing());

    battle.type = Battle::TYPE_LOCAL;
    {
        // Three rolls go to each strike: two for the CP limits of the two buffs, then one against
        // the stun's 40% chance. So 0.39 stuns and 0.41 does not.
        Dice dice({0.9, 0.9, 0.39, 0.9, 0.9, 0.41}); // each effect might have limited CP
        strike(-37);
        EXPECT_TRUE(attacker->isBattleDebuffActive(BattleData::EFFECT_STUN));
        strike(-10);
    }
    // Paybacks pile up in the attacker's action in the order they happen. Half of 37 is 18.5 and
    // counts as 18; half of 10 is 5.
    EXPECT_EQ(attacker->getBattleAction()["feedback_skipcheck"],
              (Value{Value::record({{"type", "bl_cpdmg"}, {"damage", 18}}), Value::record({{"type", "bl_cpdmg_stun"}}),
                     Value::record({{"type", "bl_cpdmg"}, {"damage", 5}})}));
}

} // namespace
