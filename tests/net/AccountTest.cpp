/*
 * Feeds server replies to the functions that apply them and then reads the global Character and
 * CharacterSlots, where the results are kept. A character list fills the slots, picking copies one
 * slot into Character, and a character's full record sets belongings, pet, clan and recruits.
 * Sorting belongings looks up levels in the libraries, so these have to be filled before the
 * record is applied.
 */
#include "net/Account.h"

#include "platform/data/Json.h"
#include "support/GameTest.h"

#include "Storage/Library.h"
#include "Storage/SkillLibrary.h"
#include "net/CharacterSlots.h"

using testing::Each, testing::ElementsAre, testing::IsEmpty;

namespace {

using AccountTest = GameTest;

Value parsed(const char* text)
{
    // The result is dereferenced unchecked, so the text must be valid JSON.
    return *json::read(text);
}

TEST_F(AccountTest, TheListFillsSixSlotsAtMost)
{
    // The list holds eight records in all three cases. The number of slots therefore follows the
    // stated total, capped at six, and not the length of the list.
    Value records = Value::list();
    for (int id = 1; id <= 8; ++id)
        records.push(Value::record({{"char_id", id}}));
    for (const auto& [total, filled] : {std::pair{8, 6}, {2, 2}, {0, 0}}) {
        applyCharacterList(Value::record({{"total_characters", total}, {"account_data", records}}));
        EXPECT_EQ(CharacterSlots.char_ids.size(), filled);
    }
}

TEST_F(AccountTest, PickingCopiesTheSlot)
{
    // The first record has nothing but an id, so missing fields must be accepted. The second mixes
    // numbers and texts, has a null talent, and has more gold than 32 bits can hold.
    applyCharacterList(parsed(R"({"total_characters": 2, "account_data": [{"char_id": 7}, {
        "char_id": "9", "character_name": "Io", "character_level": 12, "character_xp": 340, "character_gender": 1,
        "character_rank": 2, "character_element_1": 5, "character_element_2": 3, "character_element_3": 0,
        "character_talent_1": "eye", "character_talent_2": "bone", "character_talent_3": null,
        "character_gold": "9000000000", "character_tp": 40, "character_prestige": 55}]})"));
    // Slots are counted from 0, so this is the second record.
    pickCharacter(1);

    const PlayerState& now = Character;
    EXPECT_EQ(now.char_id, "9");
    EXPECT_EQ(now.character_gender, 1);
    // Numbers arrive as text in these fields, the null talent turns into an empty text, and the
    // gold keeps all its digits.
    EXPECT_THAT(QStringList({now.character_name, now.character_lvl, now.character_xp, now.character_rank,
                             now.character_element_1, now.character_element_2, now.character_element_3,
                             now.character_talent_1, now.character_talent_2, now.character_talent_3, now.character_gold,
                             now.character_tp, now.character_prestige}),
                ElementsAre("Io", "12", "340", "2", "5", "3", "0", "eye", "bone", "", "9000000000", "40", "55"));
}

TEST_F(AccountTest, BelongingsAreSortedByLevel)
{
    // wpn_0 and skill_0 are left out on purpose, to show where belongings go that the libraries
    // don't know.
    Library.constructData(parsed(R"([{"id": "wpn_2", "level": 5}, {"id": "wpn_10", "level": 20},
                                     {"id": "hair_1_0", "level": 1}, {"id": "hair_2_0", "level": 9}])"));
    SkillLibrary.constructData(parsed(R"([{"id": "skill_1", "level": 0}, {"id": "skill_2", "level": 2}])"));
    applyCharacterData(parsed(R"({"character_inventory": {"char_weapons": "wpn_0:1,wpn_2:1,wpn_10:3", "char_sets": "",
        "char_hairs": "hair_1_0:1,hair_2_0", "char_skills": "skill_1,skill_0,skill_2"}})"));

    // The highest level comes first: 20, 5, then the unknown weapon. Levels are looked up by the
    // id before the colon, and the amount behind it travels along. An entry without an amount,
    // such as hair_2_0, is sorted just the same.
    EXPECT_EQ(Character.character_weapons, "wpn_10:3,wpn_2:1,wpn_0:1");
    EXPECT_EQ(Character.character_sets, "");
    EXPECT_EQ(Character.character_hairs, "hair_2_0,hair_1_0");
    // Counting as level 1 puts the unknown skill between skill_2 at level 2 and skill_1 at level
    // 0.
    EXPECT_EQ(Character.character_skills, "skill_2,skill_0,skill_1") << "an unknown skill has level 1";
}

TEST_F(AccountTest, ALevelThatArrivesUnseenBringsItsPoint)
{
    Character.char_id = 7;
    Character.character_lvl = "12";
    Character.atrrib_free = 2;
    const Value list = parsed(R"({"total_characters": 1, "account_data": [{"char_id": 7, "character_level": 13}]})");
    // The same list is applied twice. The first time raises the level from 12 to 13 and the free
    // points from 2 to 3, and the second finds no difference, so the points must not reach 4.
    for (int time = 0; time < 2; ++time)
        applyPossessions(list, {});
    EXPECT_EQ(Character.character_lvl, "13");
    EXPECT_EQ(Character.atrrib_free, 3);
}

TEST_F(AccountTest, ARecordLeavesNothingOfTheLastCharacter)
{
    applyCharacterData(parsed(R"({"character_sets": {"anims": {"win": "ani_20", "bow": "ani_21"}},
        "character_inventory": {"char_items": "item_01:2", "char_animations": "ani_20"},
        "pet_data": {"pet_swf": "pet_05", "pet_id": 31}, "pet_count": 2, "clan": {"id": 3, "name": "Reeds", "banner": "b"},
        "recruiters": [[{"recruited_char_id": "char_4"}, {"recruited_char_id": "npc_1"}], [{"recruited_char_id": "x"}]],
        "recruit_data": [{"recruiter_id": "npc_1", "amount": 3, "more": 1}]})"));
    // Only "win" comes from the record and the other six are defaults. "bow" is no slot of the
    // equipment and is dropped.
    EXPECT_EQ(Character.equipped_animations, parsed(R"({"dodge": "ani_1", "standby": "ani_5", "win": "ani_20",
        "dead": "ani_3", "charge": "ani_9", "hit": "ani_10", "run": "ani_11"})"));
    // Just the first of the inner lists is taken, so "x" is missing, and below, the recruit data
    // keeps its two known fields without "more".
    EXPECT_THAT(Character.character_recruit_ids, ElementsAre("char_4", "npc_1"));
    EXPECT_EQ(Character.character_recruit_npc_amount, parsed(R"([{"recruiter_id": "npc_1", "amount": 3}])"));
    EXPECT_EQ(Character.character_pet_id, 31);
    EXPECT_EQ(Character.clan_name, "Reeds");

    // This record lacks or empties what the first one had set. Its pet has an id but no pet_swf,
    // which counts as no pet, so even the id has to become 0.
    applyCharacterData(parsed(R"({"pet_data": {"pet_id": 31}, "clan": null, "recruiters": [], "recruit_data": []})"));
    EXPECT_EQ(Character.equipped_animations["win"], "ani_7");
    // The record owns no animations, so the text starts with the comma that precedes the seven
    // default ones.
    EXPECT_EQ(Character.character_animations, ",ani_1,ani_3,ani_5,ani_7,ani_9,ani_10,ani_11");
    EXPECT_THAT(QStringList({Character.character_consumables, Character.character_pet, Character.clan_name,
                             Character.clan_banner}),
                Each(""));
    EXPECT_THAT(QList({Character.character_pet_id, Character.pet_count, Character.clan_id}), Each(0));
    EXPECT_THAT(Character.character_recruit_ids, IsEmpty());
}

} // namespace
