/*
 * Checks how long a fighter's skills rest after use. The fixture fills the skill table and equips
 * one fighter with four skills; the tests then start, shorten, count down and extend rests. Most
 * compare the whole battleSkillCooldown record, so a stray entry fails as surely as a wrong
 * number. That record carries over from call to call within a test, which makes the order of calls
 * part of what is checked.
 */
#include "legacy/client/data/BattleData.h"
#include "legacy/client/shell/State.h"
#include "legacy/support/Dice.h"
#include "legacy/support/FighterTest.h"

namespace {

using namespace legacy;
using Key = DBCharacterData;

struct LegacyCooldowns : FighterTest {
    LegacyCooldowns()
    {
        Value& skills = context.the<GameTables>().SKILL_DATA;
        for (const auto& [number, type, group] : std::initializer_list<std::tuple<int, const char*, int>>{
                 {1, "fire", 7}, {2, "wind", 7}, {3, "fire", 0}, {4, "wind", 2}}) {
            const QString id = "skill" + QString::number(number);
            skills.set(id,
                       Value::record({{"id", id}, {"type", type}, {"skill_cooldown_group", group}, {"cooldown", 3}}));
        }
        // The table has to be filled first, because a list naming a skill that a present table
        // lacks is emptied. The member hides the inherited helper of the same name, hence the
        // qualified call.
        fighter = FighterTest::fighter({{Key::SKILLS, {"skill1", "skill2", "skill3", "skill4"}}});
    }
    Value skill(const QString& id) { return context.the<GameTables>().SKILL_DATA[id]; }

    TestFighterPtr fighter;
};

TEST_F(LegacyCooldowns, AnInvalidListOfSkillsIsEmptied)
{
    const auto known = std::exchange(context.the<GameTables>().SKILL_DATA, {});
    // One bad entry empties the whole list. The pet's numbers 0 and 3 pass but 6 and an id do not;
    // an enemy needs ids. Null and "" fail even without a table, while skill99 fails only when
    // there is a table to look it up in.
    const struct {
        CharacterBase::Type type;
        Value skills;
        bool hasTable, isValid;
    } cases[] = {
        {CharacterBase::TYPE_PET, {0, 3}, true, true},
        {CharacterBase::TYPE_PET, {6}, true, false},
        {CharacterBase::TYPE_PET, {"skill1"}, true, false},
        {CharacterBase::TYPE_ENEMY, {"skill1", "skill2"}, true, true},
        {CharacterBase::TYPE_ENEMY, {"skill1", 0}, true, false},
        {CharacterBase::TYPE_ENEMY, {"skill1", ""}, false, false},
        {CharacterBase::TYPE_ENEMY, {"skill1", nullptr}, false, false},
        {CharacterBase::TYPE_ENEMY, {"skill1", "skill99"}, true, false},
        {CharacterBase::TYPE_ENEMY, {"skill1", "skill99"}, false, true},
    };
    for (const auto& [type, skills, hasTable, isValid] : cases) {
        context.the<GameTables>().SKILL_DATA = hasTable ? known : Value();
        const auto owner = FighterTest::fighter({{Key::SKILLS, skills}}, type);
        EXPECT_EQ(owner->getSkillListArr(), isValid ? skills : Value::list()) << skills.toString().toStdString();
        // The stored field is emptied as well, not just the list handed out.
        EXPECT_EQ(owner->getData(Key::SKILLS), isValid ? skills : Value::list());
    }
}

TEST_F(LegacyCooldowns, AUsedSkillRestsWithItsGroup)
{
    fighter->setSkillCooldown(skill("skill1"));
    fighter->setSkillCooldown(skill("skill3"));
    // skill2 rests too because it shares group 7 with skill1. Group 0 ties nothing together, so
    // skill3 rests alone.
    EXPECT_EQ(fighter->battleSkillCooldown, Value::record({{"skill1", 3}, {"skill2", 3}, {"skill3", 3}}));
}

TEST_F(LegacyCooldowns, TheFirstUseOfEachSkillMayRestLess)
{
    const auto shorten = [&](int amount) {
        fighter->setBattleBuff(
            Value::record({{"type", "skill_first_use_cd_reduce"}, {"duration", 5}, {"amount", amount}}));
    };
    // The first use gives 3 - 1 = 2. The second gives the full 3, which replaces the 2 still left.
    shorten(1);
    fighter->setSkillCooldown(skill("skill3"));
    EXPECT_EQ(fighter->getBattleSkillCooldown("skill3"), 2);
    fighter->setSkillCooldown(skill("skill3"));
    EXPECT_EQ(fighter->getBattleSkillCooldown("skill3"), 3);
    shorten(3);
    fighter->setSkillCooldown(skill("skill4"));
    // 3 - 3 leaves no rest, and then no entry is made at all.
    EXPECT_FALSE(fighter->battleSkillCooldown.has("skill4"));
}

TEST_F(LegacyCooldowns, TurnsGoByForSomeOrAll)
{
    context.the<GameTables>().BLOODLINE_SKILL_DATA = Value::record({{"bloodline_skill1019", Value::record()}});
    const struct {
        int kind;
        QString type;
        Value left;
    } cases[] = {
        {BattleData::REDUCETYPE_ALL, {}, Value::record({{"skill1", 1}, {"skill1019", 1}})},
        {BattleData::REDUCETYPE_SKILL, {}, Value::record({{"skill1", 1}, {"skill1019", 2}})},
        {BattleData::REDUCETYPE_SKILL, "wind", Value::record({{"skill1", 2}, {"skill1019", 2}})},
        {BattleData::REDUCETYPE_TALENT, {}, Value::record({{"skill1", 2}, {"skill2", 1}, {"skill1019", 1}})},
        {99, {}, Value::record({{"skill1", 2}, {"skill2", 1}, {"skill1019", 2}})},
    };
    // Whatever is not above zero afterwards is dropped: skill2 goes from 1 to 0, and skill3 at -1
    // disappears even for kind 99, which reduces nothing.
    for (const auto& [kind, type, left] : cases) {
        fighter->battleSkillCooldown = Value::record({{"skill1", 2}, {"skill2", 1}, {"skill3", -1}, {"skill1019", 2}});
        fighter->reduceSkillCooldown(1, kind, type);
        EXPECT_EQ(fighter->battleSkillCooldown, left) << kind << type.toStdString();
    }
}

TEST_F(LegacyCooldowns, TurnsAreAddedToEquippedSkills)
{
    fighter->setBattleSkillCooldown("3", -2); // a number is enough
    EXPECT_EQ(fighter->getBattleSkillCooldown("skill3"), -2);
    EXPECT_FALSE(fighter->isBattleSkillCooldown("skill3"));
    fighter->addSkillCooldown(2, "fire");
    // -2 + 2 stays as an entry of 0; skill1 had none and counts from 0.
    EXPECT_EQ(fighter->battleSkillCooldown, Value::record({{"skill3", 0}, {"skill1", 2}}));
    fighter->addAllSkillCooldown(1);
    {
        // The highest roll picks the last equipped skill, so skill4 gets 1 + 5 = 6.
        Dice dice({0.999});
        fighter->addRandomSkillCooldown(5);
    }
    // Only skill2 changes: the 0 leaves skill3 at 1, and skill77 is not equipped.
    battle.syncCoolDownObj = Value::record({{"skill2", 9}, {"skill3", 0}, {"skill77", 4}});
    fighter->syncCoolDown();
    EXPECT_EQ(fighter->battleSkillCooldown,
              Value::record({{"skill3", 1}, {"skill1", 3}, {"skill2", 9}, {"skill4", 6}}));
}

} // namespace
