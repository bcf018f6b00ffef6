// Files that are damaged, or made to do harm.
#include "platform/data/Bytes.h"
#include "platform/movie/Samples.h"
#include "platform/movie/Soundness.h"
#include "support/Printers.h"

#include <gmock/gmock.h>

using namespace samples;
using testing::HasSubstr;

namespace {

// Each clip holds the one before it.
QByteArray nested(int levels, int copies, const QTransform& matrix = {})
{
    QByteArray tags = sprite(1, {});
    for (int id = 2; id <= levels; ++id) {
        QByteArray children;
        for (int depth = 1; depth <= copies; ++depth)
            children += place(depth, id - 1, matrix);
        tags += sprite(id, children);
    }
    return fileOf(tags);
}

QByteArray jpegThatClaims(const QByteArray& heightAndWidth)
{
    QByteArray jpeg = encoded(checkers(Qt::red, Qt::red), "jpeg");
    return jpeg.replace(jpeg.indexOf("\xff\xc0") + 5, 4, heightAndWidth);
}

TEST(HostileMovie, IsRefusedWithItsNameAndAReason)
{
    const QByteArray sound = swf::write(ownMovie());
    const QByteArray notANumber = hex("0000c07f").repeated(20);
    const std::pair<QByteArray, const char*> cases[] = {
        {"", "no movie"},
        {"<html>Not found</html>", "no movie"},
        {sound.chopped(20), "can't be unpacked"},
        {uncompressed(sound).chopped(2), "cut short"},
        {fileOf(hex("bf00 ffffffff")), "cut short"},
        {sound.left(4) + hex("ffffff7f") + sound.mid(8), "too large"},
        {sound.left(8) + bytes::deflate(QByteArray(swf::limit::unpackedBytes + 1, 0)), "can't be unpacked"},
        {nested(100, 1), "nested too deeply"},
        {nested(30, 2), "too many elements"},
        {nested(4, 1, QTransform::fromScale(1000, 1000)), "absurdly large"},
        {fileOf(tag(1).repeated(70'000)), "too many frames"},
        {fileOf(sprite(1, {}) + (place(1, 1) + tag(1)).repeated(6000)), "too many frames and children"},
        {fileOf(sprite(1, {}) + tag(70, hex("0201"), 1, 1, hex("01 06"), notANumber)), "colour matrix"},
    };
    for (const auto& [file, reason] : cases) {
        const auto read = swf::read(file, "enemy/ene_01.swf");
        EXPECT_FALSE(read) << reason;
        EXPECT_THAT(read.error().toStdString(), AllOf(testing::StartsWith("enemy/ene_01.swf"), HasSubstr(reason)));
    }
}

TEST(HostileMovie, APictureThatCantBeReadLeavesAGap)
{
    const QByteArray pictures[] = {
        tag(36, 1, hex("05"), 0, 0),
        tag(36, 1, hex("05"), 60'000, 60'000),
        tag(36, 1, hex("05"), 8192, 8192),
        tag(36, 1, hex("05"), 2, 2, bytes::deflate("short")),
        tag(36, 1, hex("05"), 2, 2, bytes::deflate(QByteArray(100'000, 0))),
        tag(21, 1, jpegThatClaims(hex("7000 7000"))),
        tag(21, 1),
    };
    const QByteArray sound = tag(36, 2, hex("05"), 1, 1, bytes::deflate(hex("ff102030")));
    for (const QByteArray& picture : pictures) {
        const auto read = swf::read(fileOf(picture + sound + place(1, 1) + place(2, 2)), "gap.swf");
        ASSERT_TRUE(read) << read.error().toStdString();
        EXPECT_EQ((*read)->root->tracks.size(), 1) << &picture - pictures;
    }
}

TEST(HostileMovie, AClipNeverContainsItself)
{
    const QByteArray tags = sprite(1, place(1, 1) + place(2, 2)) + sprite(2, place(1, 1)) + sprite(1, place(1, 2));
    const auto read = swf::read(fileOf(tags + place(1, 1)), "circle.swf");
    ASSERT_TRUE(read);
    EXPECT_TRUE(std::get<movie::SpritePtr>((*read)->root->tracks.at(0).definition)->tracks.empty());
}

// The sanitizers watch the reading; what it lets through must keep the promises that the stage relies on.
TEST(HostileMovie, NoSingleWrongByteYieldsAnUnsoundMovie)
{
    const QtMessageHandler former = qInstallMessageHandler([](auto, const auto&, const auto&) {}); // the decoders'
    for (const QByteArray& sound : {uncompressed(swf::write(ownMovie())), authoredFile()})
        for (qsizetype at = 0; at < sound.size(); ++at) {
            QByteArray file = sound;
            file[at] = char(~file[at]);
            const auto read = swf::read(file, "changed.swf");
            EXPECT_TRUE(!read || isSound(**read)) << at;
        }
    qInstallMessageHandler(former);
}

} // namespace
