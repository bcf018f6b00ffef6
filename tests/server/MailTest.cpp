#include "server/common/Mail.h"

#include "server/ServerTest.h"
#include "server/Service.h"

namespace server {
namespace {

// [.., to whom, rewards]
Value postLetter(Player&, Call& call)
{
    return success(
        {{"id", mail::send(call, call[2].toInt(), {.sender = "Rook", .title = "Found", .rewards = call[3]})}});
}

Value allLetters(Player&, Call& call)
{
    return call.store.query("SELECT character, type, rewards, claimed FROM mails ORDER BY id");
}

const Service postOffice("PostOffice", {{"post", postLetter}, {"all", allLetters}});

using ServerMail = ServerTest;

TEST_F(ServerMail, AGiftWaitsUnreadAndGoesWithItsCharacter)
{
    const int sister = server.characterId("Stint");
    for (const int id : {sister, LocalServer::readyId})
        server.setCharacter(Value::record({{"friends", Value::record({{"greeted", true}})}}), id);
    const auto hasUnread = [&](int id) {
        return call("SystemLogin.getCharacterData", {id, sessionKey})["has_unread_mails"];
    };
    const Value gold = server.character(sister)["gold"];
    play("PostOffice.post", {sister, {"gold_5", "hair_02_%s"}});
    play("PostOffice.post", {sister});
    EXPECT_EQ(play("PostOffice.post", {sister, "wpn_nothing"})["status"], 2);

    const auto letter = [&](int type, const char* rewards, int claimed) {
        return Value::record({{"character", sister}, {"type", type}, {"rewards", rewards}, {"claimed", claimed}});
    };
    EXPECT_EQ(play("PostOffice.all"), Value({letter(5, "gold_5,hair_02_1", 0), letter(1, "", 1)}));
    EXPECT_EQ(server.character(sister)["gold"], gold);
    EXPECT_EQ(hasUnread(sister), true);
    EXPECT_EQ(hasUnread(LocalServer::readyId), false);

    server.keepOnlyFirstReadyCharacter();
    EXPECT_EQ(play("PostOffice.post", {sister})["id"], 0);
    EXPECT_EQ(play("PostOffice.all"), Value::list());
}

} // namespace
} // namespace server
