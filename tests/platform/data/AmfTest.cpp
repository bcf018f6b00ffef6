/*
 * Checks the reader and writer of AMF packets in both encodings, mostly with bytes written out in
 * hex. Values are written and read back, forms that the writer doesn't use are only read, and
 * harmful or damaged packets must be refused without a crash. A helper wraps the bytes of one body
 * into a packet, so that most cases need to spell out only the value itself.
 */
#include "platform/data/Amf.h"
#include "support/Printers.h"

#include <QRandomGenerator>
#include <gtest/gtest.h>

namespace {

// A packet of one message, "a" to "b", around the body's bytes.
QByteArray packetOf(const QByteArray& hexBody)
{
    // Blanks in the hex are skipped, which lets the cases group their bytes.
    const QByteArray body = QByteArray::fromHex(hexBody);
    // Version 3, no headers and one message, whose two names each follow their length. The size of
    // the body comes last, in four bytes.
    return QByteArray::fromHex("0003 0000 0001 000161 000162" +
                               QByteArray::number(body.size(), 16).rightJustified(8, '0')) +
           body;
}

Value everyKind()
{
    // Goes into the list below two times as the same object, not as two equal ones, so that the
    // writer has a reference to make.
    const Value twice = Value::record({{"größe", "größe"}});
    return Value::record({{"plain", {nullptr, Value(), true, false, "", 0.5, -1, 1e12}},
                          {"when", Value::date(QDateTime::fromMSecsSinceEpoch(1'700'000'000'123, utc))},
                          {"raw", Value::bytes(QByteArray("\0\1", 2))},
                          {"twice", {twice, twice, Value::list(), Value::record()}}});
}

} // namespace

TEST(Amf, WritesTheBytesThatPeersExpect)
{
    // The byte 11 switches to AMF3, where 04 is an integer with seven bits to a byte and the high
    // bit set if more follow: 128 becomes 81 00. A fourth byte holds eight bits, 29 in all, so
    // 268435455 is the largest integer and the next number goes out as a double. In the list, the
    // second "a" is the reference 06 00.
    const std::pair<Value, QByteArray> cases[] = {
        {127, "11 04 7f"},
        {128, "11 04 8100"},
        {16384, "11 04 818000"},
        {2097152, "11 04 80c08000"},
        {268435455, "11 04 bfffffff"},
        {-268435456, "11 04 c0808000"},
        {268435456, "11 05 41b0000000000000"},
        {Value::list({Value({"a", "a"})}), "0a00000001 11 09 05 01 060361 0600"},
        {Value::record({{"a", Value::record()}}), "11 0a 0b 01 0361 0a 01 01 01"},
    };
    for (const auto& [value, bytes] : cases) {
        EXPECT_EQ(amf::write({{}, {{"a", "b", value}}}).toHex().toStdString(), packetOf(bytes).toHex().toStdString());
        EXPECT_EQ(amf::read(packetOf(bytes))->messages[0].body, value);
    }
}

TEST(Amf, EveryKindComesBackInBothEncodings)
{
    for (const amf::Encoding encoding : {amf::Encoding::Amf0, amf::Encoding::Amf3}) {
        // 70,000 characters are more than the 65,535 that AMF0's short string can hold, so its
        // long form is needed too.
        const Value body = {everyKind(), QString(70'000, 'x'), everyKind()};
        const auto packet =
            amf::read(amf::write({{{"key", true, 7}}, {{"A.b", "/1", body}, {"A.c", "/2", body}}}, encoding));
        ASSERT_TRUE(packet) << packet.error().toStdString();
        // The version takes two bytes, of which this is the lower.
        EXPECT_EQ(amf::write({}, encoding)[1], encoding == amf::Encoding::Amf3 ? 3 : 0) << "the version";
        EXPECT_EQ(packet->headers.at(0).value, 7);
        const amf::Message& second = packet->messages.at(1);
        EXPECT_EQ(second.target, "A.c");
        // The same body went out in the first message. References count anew in each message, so
        // the second must be complete by itself.
        EXPECT_TRUE(second.body == body);
        // Equal contents would not be enough: the reference has to lead back to one shared object.
        EXPECT_TRUE(second.body[2]["twice"][0].isSameAs(second.body[2]["twice"][1]));
    }
}

TEST(Amf, ReadsWhatOnlyOthersWrite)
{
    // Keys that count from 0 without a gap make a list, and others make a record. A list that
    // holds itself gets null in that place, since it could never be written out as JSON.
    const std::pair<QByteArray, QByteArray> cases[] = {
        {"10 000154 000161 0101 000009", R"({"a":true})"},                       // typed object
        {"03 0000 0101 000161 05 000009", R"({"":true,"a":null})"},              // an empty key
        {"08 00000001 000130 05 000009", "[null]"},                              // keyed array from 0
        {"08 00000000 000161 05 000009", R"({"a":null})"},                       // keyed array
        {"11 09 05 01 0a 13 0354 0361 0401 0a 01 0402", R"([{"a":1},{"a":2}])"}, // sealed traits, referred to
        {"11 0a 1b 0354 0361 0401 0362 0402 01", R"({"a":1,"b":2})"},            // sealed and dynamic
        {"11 09 03 0361 0401 01 0402", R"({"a":1,"0":2})"},                      // keys and a dense part
        {"11 09 03 0332 0401 01 0402", R"({"2":1,"0":2})"},                      // a list with a gap
        {"11 0d 03 00 ffffffff", "[-1]"},                                        // vectors
        {"11 0e 03 00 ffffffff", "[4294967295]"},
        {"11 0f 03 01 3fe0000000000000", "[0.5]"},
        {"11 10 03 00 032a 03", "[true]"},
        {"11 11 05 00 0407 02 060361 03", R"({"7":false,"a":true})"}, // dictionary
        {"11 09 05 01 0b 093c612f3e 0b 02", R"(["<a/>","<a/>"])"},    // XML, referred to
        {"11 09 03 01 09 00", "[null]"},                              // holds itself
    };
    for (const auto& [bytes, expected] : cases) {
        const auto packet = amf::read(packetOf(bytes));
        ASSERT_TRUE(packet) << bytes.toStdString();
        EXPECT_EQ(json::write(packet->messages[0].body).toStdString(), expected.toStdString());
    }
}

TEST(Amf, ARecordKeepsTheClassThatBothEndsKnow)
{
    const auto hero = [](const char* name) { return Value::record({{amf::classField, "a.Hero"}, {"name", name}}); };
    const Value body = {hero("Yuna"), Value::record({{"name", "nobody"}}), hero("Ren")};
    for (const amf::Encoding encoding : {amf::Encoding::Amf0, amf::Encoding::Amf3}) {
        const QByteArray bytes = amf::write({{}, {{"a", "b", body}}}, encoding);
        // The name of this field is a matter between reader and program. Only the class itself
        // goes over the wire.
        EXPECT_FALSE(bytes.contains(amf::classField.toUtf8()));
        EXPECT_TRUE(amf::read(bytes, {"a.Hero"})->messages[0].body == body);
        // A class that the reader wasn't told of is dropped, and the record keeps its other
        // fields.
        EXPECT_EQ(amf::read(bytes, {"b.Hero"})->messages[0].body[2].keys(), QStringList("name"));
    }
}

TEST(Amf, RefusesWhatWouldExhaustTheReader)
{
    // Lists that each refer to the one before them: small on the wire, vast or deep when walked.
    const auto chain = [](int length, int references) {
        // The outer list is object 0 and the empty list object 1, so each list made in the loop
        // refers to the object with its own index, which is the one before it.
        QByteArray hex = "0a" + QByteArray::number(length + 1, 16).rightJustified(8, '0') + "0a00000000";
        for (int index = 1; index <= length; ++index)
            hex += "0a0000000" + QByteArray::number(references) +
                   ("07" + QByteArray::number(index, 16).rightJustified(4, '0')).repeated(references);
        return hex;
    };
    // Ten doublings make about a thousand paths, which is still accepted.
    EXPECT_TRUE(amf::read(packetOf(chain(10, 2))));
    // In turn: 60 doublings, 300 levels by reference, 50,000 levels written out, two lengths with
    // no bytes behind them, and a reference to a text that never came.
    for (const QByteArray& hex : {chain(60, 2), chain(300, 1), QByteArray("0a00000001").repeated(50'000),
                                  QByteArray("0a ffffffff"), QByteArray("11 0c ffffffff"), QByteArray("11 06 02")})
        EXPECT_FALSE(amf::read(packetOf(hex))) << hex.left(60).toStdString();

    // A long text, byte array, key or sealed key that thousands of values refer to.
    const auto manyTimes = [](const QByteArray& head, const QByteArray& item) {
        // 82b841 holds 40,001, which is twice 20,000 plus the bit that says the list follows here
        // and is no reference.
        return QByteArray("11 09 82b841 01") + head + item.repeated(19'999); // 20,000 items in all
    };
    // The length 8c9a41 is 200,001, for 100,000 characters in the same manner. Unfolded 20,000
    // times they would come to two billion.
    const QByteArray longText = "8c9a41" + QByteArray("78").repeated(100'000);
    // As many references to a short text are fine, so it is the size behind them that counts and
    // not their number.
    EXPECT_TRUE(amf::read(packetOf(manyTimes("06 0361", "0600"))));
    for (const QByteArray& hex : {manyTimes("06" + longText, "0600"), manyTimes("0c" + longText, "0c02"),
                                  manyTimes("0a 0b 01" + longText + "0101", "0a 01 00 0101"),
                                  manyTimes("0a 13 01" + longText + "01", "0a 01 01")}) {
        const auto packet = amf::read(packetOf(hex));
        ASSERT_FALSE(packet) << hex.left(60).toStdString();
        // The reason matters: a slip in the hex above would also be refused, but with other words.
        EXPECT_TRUE(packet.error().contains("too many values")) << packet.error().toStdString();
    }

    // A value of one byte takes many in memory.
    EXPECT_FALSE(amf::read(packetOf("0a 00400000") + QByteArray(0x400000, '\x05')));
}

TEST(Amf, DamagedBytesNeverCrash)
{
    // The fixed seed makes every run do the same damage, so that a failure can be repeated.
    QRandomGenerator random(1);
    for (const amf::Encoding encoding : {amf::Encoding::Amf0, amf::Encoding::Amf3}) {
        const QByteArray whole = amf::write({{}, {{"a", "b", everyKind()}}}, encoding);
        for (int length = 0; length < whole.size(); ++length)
            EXPECT_FALSE(amf::read(whole.left(length)));
        for (int round = 0; round < 2000; ++round) {
            QByteArray damaged = whole;
            // Every other round uses only bytes below 18, the range of AMF0's type markers, so
            // that more of the damage still looks like a value and gets deeper into the reader.
            for (int hits = 0; hits < 2; ++hits)
                damaged[random.bounded(int(whole.size()))] = char(random.bounded(round % 2 ? 256 : 18));
            // Damage may leave a packet readable. What was read must then be sound enough to be
            // written and read again.
            if (const auto packet = amf::read(damaged)) {
                EXPECT_TRUE(amf::read(amf::write(*packet)));
            }
        }
    }
}
