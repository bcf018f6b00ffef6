/*
 * Checks socketio::read and socketio::write against literal frames in both directions, then
 * against frames that only the reader has to cope with and frames it must refuse.
 */
#include "platform/data/SocketIo.h"

#include "support/Printers.h"

#include <gtest/gtest.h>

using socketio::Packet;

namespace {

// As a server and a client of revision 3 that we didn't write have sent them, and two of revision 4.
TEST(SocketIo, FramesOfOtherMakesAreReadAndWrittenAlike)
{
    const std::pair<const char*, Packet> cases[]{
        {R"(0{"sid":"ycuz","upgrades":[],"pingInterval":100})",
         {Packet::Open, "/", Value::record({{"sid", "ycuz"}, {"upgrades", Value::list()}, {"pingInterval", 100}})}},
        {"2", {Packet::Ping, "/", ""}},
        {"3probe", {Packet::Pong, "/", "probe"}},
        {"40", {Packet::Connect}},
        {"40/global-chat,", {Packet::Connect, "/global-chat"}},
        {R"(42/global-chat,0["auth",{"character_id":1}])",
         socketio::event("/global-chat", "auth", Value::record({{"character_id", 1}}), 0)},
        {R"(42/global-chat,["open-chatbox"])", socketio::event("/global-chat", "open-chatbox", {})},
        {R"(43/global-chat,0["ok"])", {Packet::Acknowledgement, "/global-chat", Value::list({"ok"}), 0}},
        {R"(42["message","é, \"x\""])", socketio::event("/", "message", "é, \"x\"")},
        {"41/global-chat,", {Packet::Disconnect, "/global-chat"}},
        {R"(44/nope,"Invalid namespace")", {Packet::Refusal, "/nope", "Invalid namespace"}},
        {R"(40/pvp,{"sid":"Q6K7"})", {Packet::Connect, "/pvp", Value::record({{"sid", "Q6K7"}})}},
        {R"(44{"message":"No"})", {Packet::Refusal, "/", Value::record({{"message", "No"}})}},
    };
    // Writing starts from the expected packet, not from the one just read, so an error that
    // reading and writing share can't cancel itself out.
    for (const auto& [frame, packet] : cases) {
        SCOPED_TRACE(frame);
        const std::optional<Packet> read = socketio::read(frame);
        ASSERT_TRUE(read);
        EXPECT_EQ(std::tie(read->kind, read->space, read->data, read->id),
                  std::tie(packet.kind, packet.space, packet.data, packet.id));
        EXPECT_EQ(socketio::write(packet), frame);
    }
    // The reader is more lenient than the writer: it drops a query after the namespace and does
    // without the closing comma that write puts there.
    for (const char* frame : {"40/global-chat?x=1,", "40/global-chat"})
        EXPECT_EQ(socketio::read(frame)->space, "/global-chat");
    // A binary event is recognised as a packet but not taken for an Event.
    EXPECT_EQ(socketio::read(R"(451-/global-chat,["bin",{"_placeholder":true,"num":0}])")->kind, Packet::Other);
}

TEST(SocketIo, WhatMakesNoSenseIsNoPacket)
{
    // Among these are an id too long for an integer, an event whose name is a number and a
    // namespace without its comma.
    for (const char* frame : {"", "4", "9", "47[]", "0", "0[]", "42", "42[]", "42[1]", R"(42{"0":"a"})", R"(42["a")",
                              "43[]", R"(4299999999999999999999["a"])", R"(42/a["b"])"})
        EXPECT_FALSE(socketio::read(frame)) << frame;
    // The brackets balance, 10,001 opened and as many closed, so nothing but the depth can be the
    // reason for refusal.
    EXPECT_FALSE(socketio::read("42[\"a\"," + QString(10'000, '[') + QString(10'001, ']')));
}

} // namespace
