/*
 * Each test hands DataParser a record shaped like a server reply and checks the DBCharacter that
 * comes back, along with what parsing leaves in the party, the event state and the error log. The
 * records come from aNinja, which fills in enough plain fields that a test need only name the ones
 * it is about. The two tests at the end turn to the parser's other calls, parsePetData and
 * submitSkillTrainingError.
 */
#include "legacy/client/data/Data.h"
#include "legacy/client/data/DataParser.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/FeatureControl.h"
#include "legacy/support/ClientTest.h"

namespace {

using namespace legacy;
using Key = DBCharacterData;

// Starts from blank fields and then lays the given ones over them, so a test can also replace a
// default, even with a null value.
Value aNinja(std::initializer_list<Value::Field> others)
{
    Value raw = Value::record({{"character_mission", ""}});
    // These must be texts, not absent: a character_weapon that is no text is logged as an error,
    // and TextsBecomeLists expects an empty log.
    for (const char* list : {"character_equipped_skills", "character_item", "character_diduv_essence",
                             "character_weapon", "character_back_item", "character_accessory", "character_skill"})
        raw.set(list, "");
    raw.set("bloodline", Value::list());
    for (const auto& [key, value] : others)
        raw.set(key, value);
    return raw;
}

struct LegacyRawCharacter : ClientTest {
    DataParser& parser = the<DataParser>();
};

TEST_F(LegacyRawCharacter, TextsBecomeLists)
{
    const Value none = Value::list();
    // A null group means that the key lies at the top of the character. Ids below 3000 go to
    // SKILLS and the rest to SENJUTSU, so "1,,2999,3000" gives skill1 and skill2999, with the
    // blank entry dropped. For material, "5:3,7,9:0,4:x" gives item5 three times: an entry with no
    // count, a zero count or an unreadable one adds nothing. An equipped weapon sent as the number
    // 0 becomes wpn1, but the text "0" becomes wpn0.
    const struct {
        const char* field;
        Value sent;
        const char *group, *key;
        Value read;
    } cases[] = {
        {"character_equipped_skills", "1,,2999,3000", nullptr, Key::SKILLS, {"skill1", "skill2999"}},
        {"character_equipped_skills",
         "1,3000,3105",
         nullptr,
         Key::SENJUTSU,
         {"senjutsu_skill3000", "senjutsu_skill3105"}},
        {"character_equipped_weapon", 0, Key::BODY_PARTS, "weapon", "wpn1"},
        {"character_equipped_weapon", "0", Key::BODY_PARTS, "weapon", "wpn0"},
        {"character_equipped_back_item", 4, Key::BODY_PARTS, "back", "back4"},
        {"character_body_set", "2,3", Key::INVENTORY, "body_set", none}, // none is worn
        {"character_item", "2,2", Key::INVENTORY, "item", {"item2", "item2"}},
        {"character_material", "5:3,7,9:0,4:x", Key::INVENTORY, "material", {"item5", "item5", "item5"}},
        {"character_common_currency", Value(), Key::INVENTORY, "currency", none},
        {"character_inv_hair", "9_0", Key::INVENTORY, "hair", {"hair9_0"}},
        {"character_hair", "9_0", nullptr, Key::HAIR, "hair_9_0"},
        {"character_skill", "3001", Key::INVENTORY, "skill", {"skill3001"}},
        {"character_mission", "12:3:1:40,13", Key::INVENTORY, "mission",
         Value::record({{"msn12", Value::record({{"success", 3}, {"fail", 1}, {"time", 40}})},
                        {"msn13", Value::record({{"success", 0}, {"fail", 0}, {"time", 0}})}})},
        {"character_magatama", "", Key::INVENTORY, "magatama", nullptr},
        {"character_magatama", "2:5,3:1", Key::INVENTORY, "magatama", Value::record({{"2", 5}, {"3", 1}})},
        {"character_hair_color", 1, nullptr, Key::HAIR_COLOR, {0xA40000, 0x660000}},
        {"character_hair_color", 20, nullptr, Key::HAIR_COLOR, nullptr},
        {"character_gender", "1", nullptr, Key::GENDER, 1},
    };
    // Every case is parsed from a fresh record, so no field of one case can leak into the next.
    for (const auto& [field, sent, group, key, read] : cases) {
        const DBCharacter character = parser.parseRawCharacter(aNinja({{field, sent}}));
        EXPECT_EQ(group ? character[group][key] : character[key], read)
            << field << " " << sent.toString().toStdString();
    }
    // Odd entries such as 4:x, the null currency and colour 20 are passed over without an error
    // line.
    EXPECT_THAT(Out::logger, testing::IsEmpty());

    // A colour is told from its equals when a new character is saved.
    const DBCharacter character = parser.parseRawCharacter(aNinja({{"character_hair_color", 3}}));
    // Equality would not be enough here: the character must hold the table's own entry, not a copy
    // with the same numbers.
    EXPECT_TRUE(character[Key::HAIR_COLOR].isSameAs(Data::getHairColorArr()[3]));
}

// The null weapon field costs one log line and leaves an empty place of the right type, while the
// name and the skills are still read.
TEST_F(LegacyRawCharacter, ADamagedFieldCostsOnlyItself)
{
    const DBCharacter character = parser.parseRawCharacter(
        aNinja({{"character_name", "Mo"}, {"character_weapon", Value()}, {"character_skill", "7"}}));
    EXPECT_EQ(character[Key::NAME], "Mo");
    EXPECT_TRUE(character[Key::INVENTORY]["weapon"].isList());
    EXPECT_EQ(character[Key::INVENTORY]["skill"], Value({"skill7"}));
    EXPECT_THAT(Out::logger, testing::ElementsAre("Out :: Error :: DataParser :: parseRawCharacter :: inventory weapon "
                                                  "error :: character_weapon is no text"));
    // Even with no record at all a character comes back, wearing the default weapon.
    EXPECT_EQ(parser.parseRawCharacter(nullptr)[Key::BODY_PARTS]["weapon"], "wpn1");
}

TEST_F(LegacyRawCharacter, TheDailyTaskIsTheServersRecord)
{
    const Value task = Value::record({{"type", "XP Gained"}, {"amount", "20"}, {"total", "50"}});
    const DBCharacter character = parser.parseRawCharacter(aNinja({{"daily", task}}));
    EXPECT_TRUE(character[Key::INVENTORY]["daily_task"].isSameAs(task));
    // Reads the record that was sent, which by the line above is also the one the character holds.
    EXPECT_EQ(task["total"], 50);
}

// Expired items are taken over only if the feature is on and the third argument is true. The calls
// below first leave out one condition at a time, then meet both.
TEST_F(LegacyRawCharacter, OnlyThePlayersOwnItemsExpire)
{
    const Value expiry = Value::record({{"remove_inv_arr", {"wpn_12"}}, {"expiry_pet_data", {"pet_3"}}});
    const Value raw = aNinja({{"expiry_data", expiry}});
    // A reference, so the checks below see the flag as the latest parse left it.
    bool& expired = the<EventState>().ItemExpiried;
    EXPECT_TRUE(parser.parseRawCharacter(raw, false, true)[Key::EXPIRY_ITEM_REMOVE_INV_ARR].isEmpty());
    the<FeatureControl>().FEATURE_EXPIRY_ITEM = true;
    EXPECT_TRUE(parser.parseRawCharacter(raw, true)[Key::EXPIRY_ITEM_REMOVE_INV_ARR].isEmpty());
    // Both conditions hold here, but a record with only current_expiry_arr does not raise the
    // flag.
    parser.parseRawCharacter(aNinja({{"expiry_data", Value::record({{"current_expiry_arr", {"wpn_12"}}})}}), false,
                             true);
    EXPECT_FALSE(expired);

    const DBCharacter character = parser.parseRawCharacter(raw, false, true);
    EXPECT_EQ(character[Key::EXPIRY_ITEM_EXPIRED_PET_ARR], Value({"pet_3"}));
    EXPECT_TRUE(expired);
}

// Of "99,3,1,2", 99 gives no helper, 3 and 1 fill the two places, and 2 is left out. The order
// sent is the order hired.
TEST_F(LegacyRawCharacter, TwoHelpersAreHiredAtMost)
{
    const Value& hired = the<Party>().activeNpc;
    parser.parseRawCharacter(aNinja({{"character_npc", "99,3,1,2"}}));
    // Stops the test here if the size is wrong, since the next lines index into the list.
    ASSERT_EQ(hired.size(), 2);
    EXPECT_EQ(hired[0]["id"], 3);
    EXPECT_EQ(hired[1]["id"], 1);
    parser.parseRawCharacter(aNinja({}));
    EXPECT_EQ(hired.size(), 2); // nobody spoke of helpers
}

TEST_F(LegacyRawCharacter, APetWithoutSkillsHasTheFirst)
{
    const DBCharacter pet = parser.parsePetData(Value::record({{"id", 4}, {"level", "7"}}));
    EXPECT_EQ(pet[Key::ID], 4);
    EXPECT_EQ(pet[Key::LEVEL], 7);
    EXPECT_EQ(pet[Key::SKILLS], Value({0}));
    // Unlike a damaged character field, which is logged and skipped, skills sent as text make
    // parsePetData throw.
    EXPECT_THROW(parser.parsePetData(Value::record({{"skills", "3"}})), std::invalid_argument);
}

TEST_F(LegacyRawCharacter, ATrainingErrorIsReported)
{
    parser.submitSkillTrainingError("the skill went missing");
    // The report has to be let through before the gateway is asked for it.
    awaitErrands();
    const auto reports = gateway.take("ReportService.submitSkillTrainingError");
    ASSERT_EQ(reports.size(), 1);
    EXPECT_EQ(reports[0][1], 0); // there is no character
    EXPECT_EQ(reports[0][2], "the skill went missing");
    EXPECT_EQ(reports[0][6], "3.2.00551");
}

} // namespace
