/*
 * Checks the character record: how a field converts what is stored in it, which defaults a new
 * record has, and how a record survives being made plain, rebuilt from a damaged object or sent as
 * AMF. The tests pay most attention to absent and ill-typed values, since set, parseObject and the
 * constructor each treat them differently.
 */
#include "legacy/client/base/DBCharacter.h"

#include "platform/data/Amf.h"

#include <gmock/gmock.h>

namespace {

using legacy::DBCharacter;
using Key = legacy::DBCharacterData;

TEST(LegacyCharacterRecord, AFieldKeepsItsType)
{
    // XP is an unsigned 32-bit number, so -5 wraps to 4294967296 - 5 = 4294967291. DAMAGE_HP is
    // signed and drops its fraction toward zero. An absent value turns into null for a name or a
    // list, but ID and unknown keys hold what they are given.
    const struct {
        const char* key;
        Value stored, held;
    } cases[] = {{Key::XP, -5, 4294967291.0},
                 {Key::XP, 7.9, 7},
                 {Key::XP, "12", 12},
                 {Key::XP, "some", 0},
                 {Key::DAMAGE_HP, -5.5, -5},
                 {Key::NAME, 12, "12"},
                 {Key::NAME, Value(), nullptr},
                 {Key::ID, "c1", "c1"},
                 {Key::ID, Value(), Value()},
                 {Key::SKILLS, {"skill3"}, {"skill3"}},
                 {Key::SKILLS, Value(), nullptr},
                 {Key::SKIN_COLOR, nullptr, 0},
                 {"unknown to it", "text", "text"}};
    for (const auto& [key, stored, held] : cases) {
        DBCharacter character;
        character.set(key, stored);
        EXPECT_EQ(character[key], held) << key;
    }
    DBCharacter character;
    character.set(Key::SKIN_COLOR, Value());
    // NaN is unequal to itself, so comparing the field with itself is the test for it.
    EXPECT_NE(character[Key::SKIN_COLOR], character[Key::SKIN_COLOR]); // not a number
    EXPECT_THROW(character.set(Key::SKILLS, "skill3"), std::invalid_argument);
}

TEST(LegacyCharacterRecord, NewOnesShareNothing)
{
    DBCharacter first;
    first[Key::SKILLS].push("skill3");
    first[Key::INVENTORY].set("item", {"item1"});
    // Made only after the first was changed: defaults held in common would show skill3 and the
    // item here.
    const DBCharacter second;
    EXPECT_TRUE(second[Key::SKILLS].isEmpty());
    EXPECT_TRUE(second[Key::INVENTORY].isEmpty());
    EXPECT_EQ(second[Key::HP], 100);
    EXPECT_EQ(second[Key::FACE], "face_01_0");
    EXPECT_EQ(second[Key::HAIR_COLOR], (Value{0, 0}));
}

TEST(LegacyCharacterRecord, APlainOneBeginsItsBattlesAnew)
{
    DBCharacter character;
    character.set(Key::NAME, "Mo");
    character.set(Key::SP, 50);
    character.set(Key::RESTORE_HP, 20);
    const Value plain = DBCharacter::parseDBCharacter(character);
    EXPECT_EQ(plain[Key::SP], 0);
    EXPECT_EQ(plain[Key::MAX_SP], 1);
    EXPECT_EQ(plain[Key::RESTORE_HP], 0);
    EXPECT_FALSE(plain.has(Key::INVENTORY));
    // The plain record holds the very same list, so a change made through one shows in the other.
    EXPECT_TRUE(plain[Key::SKILLS].isSameAs(character[Key::SKILLS]));

    Value damaged = plain.copy();
    damaged.remove(Key::LEVEL);
    damaged.remove(Key::BODY_SET);
    const DBCharacter back = DBCharacter::parseObject(damaged);
    EXPECT_EQ(back[Key::NAME], "Mo");
    // parseObject gives a missing level 0, not the default of 1 that the constructor fills in
    // below.
    EXPECT_EQ(back[Key::LEVEL], 0);
    EXPECT_EQ(back[Key::BODY_SET], nullptr);
    EXPECT_EQ(back[Key::SESSION_PLAYTIME], 100);
}

TEST(LegacyCharacterRecord, ItKeepsItsTypeOnTheWire)
{
    DBCharacter sent;
    sent.set(Key::NAME, "Mo");
    const auto packet =
        amf::read(amf::write({.messages = {{"Any.call", "/1", {sent.asValue()}}}}), {DBCharacter::ALIAS});
    // Stops here on a failed read, as the next line dereferences the packet.
    ASSERT_TRUE(packet);
    Value arrived = packet->messages.front().body[0];
    EXPECT_EQ(arrived, sent.asValue());

    arrived.remove(Key::LEVEL);
    arrived.set(Key::GOLD, "250");
    arrived.set(Key::SKILLS, "damaged");
    // A record that still carries its type is mended: the missing level takes its default, the
    // text becomes a number and the bad list is replaced, where set would throw.
    const DBCharacter character(arrived);
    EXPECT_EQ(character[Key::LEVEL], 1);
    EXPECT_EQ(character[Key::GOLD], 250);
    EXPECT_TRUE(character[Key::SKILLS].isList());

    EXPECT_EQ(DBCharacter(Value::record({{Key::LEVEL, "3"}})).asValue(), Value::record({{Key::LEVEL, "3"}})); // plain
    EXPECT_FALSE(DBCharacter(Value()));
}

} // namespace
