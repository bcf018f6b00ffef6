/*
 * Pins down how numbers are converted and spelled, how Value behaves when read, shared, compared
 * and copied, and how json carries values to text and back. The groups lean on each other:
 * equality lets a number match its spelling and ignores the order of keys, so tests that care
 * about kind or order compare those separately.
 */
#include "platform/data/JsonItems.h"
#include "platform/data/Numbers.h"
#include "support/Printers.h"

#include <gtest/gtest.h>

TEST(Numbers, BecomeWholeNumbers)
{
    // wrapToInt32 keeps the remainder modulo 2^32, so -4294967297 becomes -1, while the 64-bit
    // conversions stop at INT64_MAX. NAN and infinity give 0. Adding 0.5 to 0.49999999999999994
    // yields 1 in a double, so rounding by a bare floor(x + 0.5) would fail here.
    const struct {
        double number;
        qint32 wrapped;
        qint64 rounded, cut;
    } cases[] = {
        {2.5, 2, 3, 2},
        {-2.5, -2, -2, -2},
        {-2.9, -2, -3, -2},
        {0.49999999999999994, 0, 0, 0},
        {2147483648.0, INT32_MIN, 2147483648, 2147483648},
        {-4294967297.0, -1, -4294967297, -4294967297},
        {1e20, 1661992960, INT64_MAX, INT64_MAX},
        {NAN, 0, 0, 0},
        {-INFINITY, 0, 0, 0},
    };
    for (const auto& [number, wrapped, rounded, cut] : cases) {
        EXPECT_EQ(wrapToInt32(number), wrapped) << number;
        EXPECT_EQ(roundHalfUp(number), rounded) << number;
        EXPECT_EQ(cutTowardZero(number), cut) << number;
    }
}

TEST(Numbers, AreWrittenPlainlyAndReadBack)
{
    const std::pair<double, QString> cases[] = {{3, "3"},
                                                {-0.0, "0"},
                                                {1e-7, "0.0000001"},
                                                {0.1 + 0.2, "0.30000000000000004"},
                                                {1e21, "1000000000000000000000"},
                                                {-INFINITY, "-Infinity"}};
    // Reading back -0.0 works although its sign is lost, since 0 == -0.0.
    for (const auto& [number, text] : cases) {
        EXPECT_EQ(numberText(number), text);
        EXPECT_EQ(readNumber(text), number);
    }
    EXPECT_EQ(readNumber(" +1.5e2 "), 150);
    EXPECT_EQ(readNumber("0xff"), 255);
    // Empty text counts as 0, unlike the malformed texts below, which give NAN.
    EXPECT_EQ(readNumber(""), 0);
    for (const char* text : {"12px", "1,000", "-", "--1", "inf", "1 2"})
        EXPECT_TRUE(std::isnan(readNumber(text))) << text;
}

TEST(Value, ReadsOfWhatIsMissingAreSafe)
{
    // A null entry is stored yet has() denies it, and it still differs from a key that was never
    // there. Lookups can be chained through missing values.
    const Value reply = Value::record({{"gone", nullptr}, {"list", {7, "8"}}, {"3", "three"}, {"größe", 2}});
    EXPECT_EQ(reply["char"]["level"][4].toInt(), 0);
    EXPECT_FALSE(reply.has("gone"));
    EXPECT_FALSE(reply.has("char"));
    EXPECT_NE(reply["gone"], reply["char"]);
    EXPECT_TRUE(reply["list"][-1].isMissing());
    // Only the plain spelling of an index reaches a list item: "1" does, "01" doesn't.
    EXPECT_TRUE(reply["list"]["01"].isMissing());
    EXPECT_EQ(reply["list"]["1"].toInt(), 8);
    EXPECT_EQ(reply["list"].toString(), "7,8");
    EXPECT_EQ(reply[3], "three");
    EXPECT_EQ(reply["größe"], 2);
    // This is 2^53 + 1, which a double can't hold, so the text must not pass through one on its
    // way to an integer.
    EXPECT_EQ(Value("9007199254740993").toInt64(), 9007199254740993);
    EXPECT_EQ(Value("many").toNumber(), 0);
}

TEST(Value, IsSharedUntilCopied)
{
    // Assignment shares the contents, so both the nested push and the new key show in `shared`;
    // copy() goes deep, so neither reaches `copied`. The expected record names gold first although
    // it was set last: equality ignores the order.
    Value original = Value::record({{"items", {1}}});
    const Value shared = original;
    const Value copied = original.copy();
    original["items"].push(2);
    original.set("gold", 5);
    EXPECT_EQ(shared, Value::record({{"gold", 5}, {"items", {1, 2}}}));
    EXPECT_EQ(copied, Value::record({{"items", {1}}}));
}

TEST(Value, RecordsOfAnySizeKeepTheirOrder)
{
    for (const int size : {5, 25, 26, 3000}) {
        Value record;
        QStringList keys;
        // Keys go in from the highest number down, so a record that sorted them would be caught.
        // With size 5 the order ends as key5, key3, key2, key1: replacing key3 leaves it in its
        // place.
        for (int number = size; number > 0; --number) {
            keys << "key" + QString::number(number);
            record.set(keys.last(), number);
        }
        record.set("key3", "again");
        record.remove("key4");
        keys.removeOne("key4");
        EXPECT_EQ(record.keys(), keys);
        EXPECT_EQ(record["key3"], "again");
        EXPECT_EQ(record.copy()["key1"], 1);
        EXPECT_FALSE(record.has("key4"));
    }
}

TEST(Value, ANumberEqualsTheTextThatSpellsIt)
{
    // The id also sits in a nested list, so the loose comparison has to hold at depth.
    const auto reply = [](const Value& id) { return Value::record({{"id", id}, {"zones", {id, nullptr}}}); };
    EXPECT_EQ(reply(12), reply("12"));
    EXPECT_TRUE(Value({"1", "2.5"}).contains(2.5));
    // Only the exact spelling matches, even where reading the text as a number would give an equal
    // value, as with "" and 0.
    for (const auto& [text, number] : {std::pair("012", 12), {"", 0}, {"12 ", 12}, {"true", 1}})
        EXPECT_NE(Value(text), Value(number));
    EXPECT_NE(Value(true), Value(1));
}

TEST(Value, MayHoldItself)
{
    Value ring = {1};
    // The list now contains itself, so copying, comparing and writing must each notice the cycle
    // or never end. The copy has to point at itself, not at the original.
    ring.push(ring);
    Value copied = ring.copy();
    EXPECT_TRUE(copied[1].isSameAs(copied));
    EXPECT_TRUE(copied == ring);
    EXPECT_EQ(ring.toString(), "1,");
    EXPECT_EQ(json::write(ring), "[1,null]");
    // Takes each list out of itself, so that neither is left in a cycle.
    ring.removeAt(1);
    copied.removeAt(1);
}

TEST(Json, ComesBackAsItWasWritten)
{
    const QByteArray text = R"({"z":[1,-2.5,true,null,[],{}],"a":"é\n\"\\\u0001😀","":{"b":4294967296,"c":0.1}})";
    // The byte order mark is skipped when reading and isn't written back.
    const Result<Value> value = json::read("\xEF\xBB\xBF" + text);
    ASSERT_TRUE(value);
    EXPECT_EQ(json::write(*value), text);
    EXPECT_EQ(*json::read(json::write(*value, json::Layout::Indented)), *value);
    // A repeated key takes the last value but keeps the place of the first.
    EXPECT_EQ(json::write(*json::read(R"({"a":1,"b":2,"a":3})")), R"({"a":3,"b":2})");
    EXPECT_EQ(json::write({NAN, INFINITY, Value::record({{"absent", Value()}})}), "[null,null,{}]");
}

TEST(Json, ACopyCanBeHadAsItWouldBeRead)
{
    const Value odd = Value::list({"", -0.5, false, nullptr, Value(), NAN, INFINITY, Value::bytes("ré"),
                                   Value::date(QDateTime::fromMSecsSinceEpoch(5, utc)),
                                   Value::record({{"a", Value()}, {"b", Value::list({Value::record()})}})});
    const Value copied = json::asRead(odd), read = *json::read(json::write(odd));
    EXPECT_EQ(copied, read);
    // Equality alone would let a number pass for its text, hence the check of each kind.
    for (int index = 0; index < read.size(); ++index)
        EXPECT_EQ(copied[index].kind(), read[index].kind()) << index;
    EXPECT_EQ(copied[9].keys(), read[9].keys());
    EXPECT_FALSE(copied[9].isSameAs(odd[9]));
}

TEST(Json, AListIsReadItemByItem)
{
    // Items before the damage are still delivered, as in [1,2,nope], and the failure is reported
    // afterwards. Gaps in a nested record are closed on the way: keys 0 and 2 become a list of
    // two.
    const std::tuple<const char*, const char*, bool> cases[] = {
        {R"([1,[2,[3]],{"a":{"0":4,"2":5},"b":null},null])", R"([1,[2,[3]],{"a":[4,5],"b":null},null])", true},
        {"[]", "[]", true},
        {"[1,2,nope]", "[1,2]", false},
        {R"({"a":1,"b":[2]})", "[]", false},
        {"7", "[]", false},
    };
    for (const auto& [text, expected, isSound] : cases) {
        Value taken = Value::list();
        json::Allowance allowance = json::mostValues;
        // readItems returns something that is true on failure, hence the negation.
        EXPECT_EQ(!json::readItems(text, allowance, [&](const Value& item) { taken.push(item); }), isSound) << text;
        EXPECT_EQ(json::write(taken), expected);
    }
}

TEST(Json, DamageIsAFailureWithItsLine)
{
    // 1e999 is well formed but exceeds a double, and the last text is nested too deeply.
    for (const QByteArray& text : QByteArrayList{"", "{", "[1,]", "1 2", "1e999", QByteArray(100'000, '[')})
        EXPECT_FALSE(json::read(text)) << text.left(10).toStdString();
    EXPECT_TRUE(json::read("[\n1,\nnope]").error().startsWith("line 3"));
}
