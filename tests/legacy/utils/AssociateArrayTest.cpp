/*
 * Sorts a keyed list by fields of its records, removes entries from it by id and by position, and
 * calls functions with arguments bound beforehand. The list keeps an order beside the record it
 * was made from, so the removals check both. Names joined by blanks show the order.
 */
#include "legacy/client/utils/AssociateArray.h"
#include "legacy/client/utils/Delegate.h"
#include "support/Printers.h"

#include <gmock/gmock.h>

namespace {

using legacy::AssociateArray;

Value mission(const char* name, const Value& level)
{
    return Value::record({{"name", name}, {"level", level}});
}

// An item without a name leaves an empty word, so a number in the list shows as a trailing blank.
QString namesOf(const AssociateArray& array)
{
    QStringList names;
    for (const Value& item : array.arr())
        names << item["name"].toString();
    return names.join(' ');
}

TEST(LegacyKeyedList, SortsByFieldsInTheirOrders)
{
    const Value missions = Value::record({{"msn1", mission("b", 10)},
                                          {"msn2", mission("B", 9)},
                                          {"msn3", mission("a", "9")},
                                          {"msn4", mission("c", 9)}});
    // A field without an order of its own compares as text, with capitals first: "B a b c". By
    // number the text "9" equals 9, and equals keep their places: "B a c b". With case ignored, b
    // and B tie, and level 9 puts B before b.
    const struct {
        QStringList fields;
        std::vector<int> orders;
        QString names;
    } cases[] = {
        {{}, {}, "b B a c"},
        {{"level"}, {AssociateArray::NUMERIC}, "B a c b"},
        {{"level"}, {}, "b B a c"}, // "10" before "9"
        {{"level", "name"}, {AssociateArray::NUMERIC | AssociateArray::DESCENDING}, "b B a c"},
        {{"name"}, {}, "B a b c"},
        {{"name", "level"}, {AssociateArray::CASEINSENSITIVE, AssociateArray::NUMERIC}, "a B b c"},
    };
    for (const auto& [fields, orders, names] : cases)
        EXPECT_EQ(namesOf(AssociateArray(missions, fields, orders)), names);
}

TEST(LegacyKeyedList, WhatIsRemovedLeavesBothItsPlaces)
{
    // One object goes in under both "a" and "c", so removing by id has two equal places to choose
    // from.
    const Value twin = mission("twin", 1), other = mission("other", 2), source = Value::record({{"a", twin}});
    AssociateArray array(source);
    array.addItem("b", other);
    array.addItem("c", twin);
    array.addItem("zero", 0);
    EXPECT_EQ(source["b"], other) << "the record itself is used";

    EXPECT_TRUE(array.removeById("c").isSameAs(twin));
    EXPECT_EQ(namesOf(array), "other twin ") << "the first of the same goes";
    EXPECT_EQ(array.getById("a"), twin);
    EXPECT_EQ(array.removeById("c"), nullptr);
    EXPECT_EQ(array.removeById("zero"), nullptr) << "it counts as nothing";

    // The order is now other, twin, 0. Taking position 1 also ends the list's hold on "a", though
    // the record keeps that key. The 0 that removeById passed over still counts, hence the length
    // of 2.
    EXPECT_TRUE(array.removeByPos(1).isSameAs(twin));
    EXPECT_FALSE(array.contains("a"));
    EXPECT_TRUE(source.keys().contains("a"));
    EXPECT_EQ(array.removeByPos(7), nullptr);
    EXPECT_EQ(array.length(), 2);
}

TEST(LegacyDelegate, PutsItsOwnArgumentsBehindTheCalls)
{
    // Joining isn't symmetric, so a wrong order of arguments would show: the call's "1" comes
    // first, then the bound "2" and "3".
    const auto join = [](const QString& a, const QString& b, const QString& c) { return a + b + c; };
    EXPECT_EQ(legacy::Delegate::create(join, "2", "3")(QString("1")), "123");
    EXPECT_EQ(legacy::Delegate::create(join, "1", "2", "3")(), "123");
}

} // namespace
