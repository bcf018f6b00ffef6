// What is read from a movie's scripts, none of which ever runs.
#include "platform/movie/Samples.h"
#include "support/Printers.h"

#include <gmock/gmock.h>

using namespace samples;

namespace {

// Returns a copy of the end rules of the sprite on the root's first track. An unreadable file, a
// root without tracks or another kind of definition throws, which fails the test at once.
std::map<int, movie::EndRule> rulesOf(const QByteArray& file)
{
    const auto read = swf::read(file, "scripted.swf");
    if (!read)
        throw std::runtime_error(read.error().toStdString());
    return std::get<movie::SpritePtr>((*read)->root->tracks.at(0).definition)->rules;
}

// A class "fx.Hero" that gives the third frame a method of its own.
QByteArray heroWhose(const QByteArray& thirdFrame)
{
    // One byte holds the length, which suffices below 128; from there on the number would continue
    // in a second byte.
    const auto text = [](const QByteArray& letters) { return char(letters.size()) + letters; };
    const auto method = [](char number, const QByteArray& code) {
        return number + hex("01010101") + char(code.size()) + code + hex("0000");
    };
    // The strings are numbered from 1 in this order, and the names below refer to them: 070201 is
    // string 1 in package 2, fx.Hero. Each count in these pools is one above its entries, as 06
    // for five strings. The test cases call stop by its place as the fourth name, so inserting a
    // name before it would break them.
    return hex("10002e00 00 00 00 06") + text("Hero") + text("addFrameScript") + text("frame3") + text("stop") +
           text("fx") + hex("03 1600 1605 00") +             // the packages "" and "fx"
           hex("05 070201 070102 070103 070104") +           // the qualified names
           hex("03 00000000 00000000 00000000 00") +         // three methods without parameters
           hex("01 01000000 00 01 03010001 02 00 00 02") +   // the class and its one method
           method(0, hex("d030 5d02 2402 6003 4f0202 47")) + // addFrameScript(2, frame3)
           method(1, hex("d030") + thirdFrame + hex("47"));
}

} // namespace

TEST(MovieScript, AFrameWhoseActionsStopItsClipIsAnEndRule)
{
    // What counts is how the clip stands at the end of every path: a jump over play still reaches
    // the stop, a jump over stop leaves it open. A stop inside a function or for another target
    // makes no rule, while one ahead of a cut does.
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"stop();", "07 00", true},
        {"trace('x'); stop();", "96 0300 00 78 00 26 07 00", true},
        {"stop(); play();", "07 06 00", false},
        {"stop(); gotoAndPlay(3);", "07 81 0200 0200 06 00", false},
        {"if (x) stop();", "96 0200 05 00 9d 0200 0100 07 00", false},
        {"if (x) play(); stop();", "96 0200 05 00 9d 0200 0100 06 07 00", true},
        {"function f() { stop(); }", "9b 0600 66 00 0000 0100 07 00", false},
        {"tellTarget('other') stop();", "8b 0200 78 00 07 8b 0100 00 00", false},
        {"cut short", "07 96 ff00", true},
    };
    for (const auto& [script, actions, stops] : cases) {
        // The first frame is shown empty, so the actions belong to the second, which sprite()
        // itself shows.
        const QByteArray clip = sprite(1, tag(1) + tag(12, hex(actions)));
        EXPECT_EQ(rulesOf(fileOf(clip + place(1, 1))).contains(2), stops) << script;
    }
}

TEST(MovieScript, AClassStopsItsClipsWhereAFrameMethodSaysSo)
{
    // The jump skips 5 bytes, exactly the length of 5d04 4f0400. In the last case the call lacks
    // its operands, and the 47 that heroWhose() appends falls into their place.
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"stop();", "5d04 4f0400", true},
        {"this.stop();", "d0 4f0400", true},
        {"frame3.stop();", "d0 6603 4f0400", false},
        {"if (false) stop();", "27 12050000 5d04 4f0400", false},
        {"cut short", "5d04 4f", false},
    };
    for (const auto& [script, code, stops] : cases) {
        const QByteArray classes = tag(82, 1, 0, QString("main"), heroWhose(hex(code)));
        const QByteArray clip = sprite(1, tag(1).repeated(3)) + tag(76, 1, 1, QString("fx.Hero"));
        // The script counts frames from zero, so its 2 is frame 3 here. A default EndRule stands
        // for a plain stop.
        const auto expected = stops ? std::map<int, movie::EndRule>{{3, {}}} : std::map<int, movie::EndRule>{};
        EXPECT_EQ(rulesOf(fileOf(clip + classes + place(1, 1))), expected) << script;
    }
}

// The sanitizers watch.
TEST(MovieScript, NoDamagedScriptHarmsItsMovie)
{
    const QByteArray sound = heroWhose(hex("5d04 4f0400"));
    // One byte is damaged at a time: the lowest bit moves a number by one, the highest can make a
    // one-byte number run on into the next byte, and ff inverts everything. Only the success of
    // reading is checked, since a damaged script may rightly lose its stop.
    for (qsizetype at = 0; at < sound.size(); ++at)
        for (const char change : {'\x01', '\x80', '\xff'}) {
            QByteArray script = sound;
            script[at] = char(script[at] ^ change);
            const QByteArray clip = sprite(1, tag(1).repeated(3)) + tag(76, 1, 1, QString("fx.Hero"));
            EXPECT_TRUE(swf::read(fileOf(clip + tag(82, 1, 0, QString(), script)), "damaged.swf")) << at;
        }
}
