#include "server/common/Mail.h"

#include "server/ServerTest.h"
#include "server/Service.h"

namespace server {
namespace {

// [.., to whom, rewards, what comes instead]
Value postLetter(Player&, Call& call)
{
    return success({{"id", mail::send(call, call[2].toInt(),
                                      {.sender = "Rook",
                                       .title = "Found",
                                       .rewards = call[3],
                                       .about = Value::record({{"instead", call[4]}})})}});
}

// An update of the world takes a thing away, or brings it back. [.., its id, its id]
Value updateWorld(Player&, Call& call)
{
    return call.store.query("UPDATE mails SET rewards = replace(rewards, ?, ?)", {call[2], call[3]});
}

Value allLetters(Player&, Call& call)
{
    return call.store.query("SELECT character, type, rewards, claimed FROM mails ORDER BY id");
}

const Service postOffice("TestPostOffice", {{"post", postLetter}, {"all", allLetters}, {"update", updateWorld}});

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
    play("TestPostOffice.post", {sister, {"gold_5", "hair_02_%s"}});
    play("TestPostOffice.post", {sister});
    EXPECT_EQ(play("TestPostOffice.post", {sister, "wpn_nothing"})["status"], 2);

    const auto letter = [&](int type, const char* rewards, int claimed) {
        return Value::record({{"character", sister}, {"type", type}, {"rewards", rewards}, {"claimed", claimed}});
    };
    EXPECT_EQ(play("TestPostOffice.all"), Value({letter(5, "gold_5,hair_02_1", 0), letter(1, "", 1)}));
    EXPECT_EQ(server.character(sister)["gold"], gold);
    EXPECT_EQ(hasUnread(sister), true);
    EXPECT_EQ(hasUnread(LocalServer::readyId), false);

    server.keepOnlyFirstReadyCharacter();
    EXPECT_EQ(play("TestPostOffice.post", {sister})["id"], 0);
    EXPECT_EQ(play("TestPostOffice.all"), Value::list());
}

TEST_F(ServerMail, DeletingAllSparesWhatHasComeSinceTheListWasRead)
{
    const auto letters = [this] { return play("MailService.getMails")["mails"]; };
    play("TestPostOffice.post", {LocalServer::readyId});
    letters();
    const Value late = play("TestPostOffice.post", {LocalServer::readyId})["id"];
    EXPECT_EQ(play("MailService.deleteAllMails")["result"], "");
    EXPECT_EQ(letters()[0]["mail_id"], late);
    EXPECT_EQ(letters().size(), 1);
    play("MailService.deleteAllMails");
    EXPECT_EQ(letters(), Value::list());
}

TEST_F(ServerMail, InPlaceOfWhatIsOfNoUseItsPriceIsEnclosed)
{
    server.grant({"skill_242"});
    for (const char* gift : {"hair_02_%s", "hair_02_%s,material_17", "skill_88"}) // of which skill_242 is a higher rank
        play("TestPostOffice.post", {LocalServer::readyId, gift});
    const auto enclosed = [this] {
        QStringList all;
        for (const Value& letter : play("MailService.getMails")["mails"])
            if (letter["mail_title"] == "Found")
                all.prepend(letter["mail_rewards"].toString());
        return all.join(' ');
    };
    EXPECT_EQ(enclosed(), "hair_02_0 hair_02_0,material_17 gold_390");
    EXPECT_EQ(play("MailService.claimReward", {1})["rewards"], "hair_02_0");
    EXPECT_EQ(enclosed(), "hair_02_0 gold_300,material_17 gold_390");
    EXPECT_EQ(play("MailService.claimAllRewards")["rewards"], "gold_690,material_17");
    EXPECT_EQ(enclosed(), "hair_02_0 gold_300,material_17 gold_390");
}

TEST_F(ServerMail, WhatAnUpdateDropsKeepsNoLetterShut)
{
    const auto post = [this](const Value& rewards, const Value& instead = {}) {
        return play("TestPostOffice.post", {LocalServer::readyId, rewards, instead})["id"];
    };
    const auto letter = [this](const Value& id) {
        for (const Value& each : play("MailService.getMails")["mails"])
            if (each["mail_id"] == id)
                return QString("type %1: %2").arg(each["mail_type"].toString(), each["mail_rewards"].toString());
        return QString("deleted");
    };
    const auto act = [this](const char* action, const Value& id) {
        const Value reply = play(QString("MailService.") + action, {id});
        return reply["rewards"].orElse(reply["result"]).toString();
    };
    const Value mixed = post("gold_5,wpn_02"), lost = post("wpn_02"), bought = post("wpn_02", "gold_900");
    play("TestPostOffice.update", {"wpn_02", "wpn_dropped"});
    EXPECT_EQ(letter(mixed), "type 5: gold_5");
    EXPECT_EQ(letter(lost), "type 1: ");
    EXPECT_EQ(letter(bought), "type 5: gold_900");

    EXPECT_EQ(act("claimReward", lost), "There is nothing left to claim in that letter.");
    EXPECT_EQ(act("deleteMail", mixed), "Claim what is in this letter before you delete it.");
    EXPECT_EQ(act("claimReward", mixed), "gold_5");
    EXPECT_EQ(act("claimReward", bought), "gold_900");
    act("deleteMail", lost);
    EXPECT_EQ(letter(lost), "deleted");

    play("TestPostOffice.update", {"wpn_dropped", "wpn_02"});
    EXPECT_EQ(play("MailService.claimAllRewards")["rewards"], "wpn_02") << "of the mixed letter";
    EXPECT_EQ(letter(mixed), "type 5: wpn_02");
}

TEST_F(ServerMail, ManyGiftsAreToldAsTheirSum)
{
    for (int day = 0; day < 20; ++day)
        play("TestPostOffice.post", {LocalServer::readyId, {"gold_500", "material_02:3", "tokens_1"}});
    EXPECT_EQ(play("MailService.claimAllRewards")["rewards"], "gold_10000,material_02:60,tokens_20");
}

} // namespace
} // namespace server
