// The pieces that services are made of, tried through a service of the tests' own.
#include "server/Service.h"

#include "server/ServerTest.h"
#include "server/common/Battle.h"

namespace server {
namespace {

// [.., what is given, its price]: grants first, so that a refusal has something to undo.
Value trade(Player& player, Call& call)
{
    // What is granted can pay the price in the same call: item_01 may be given and taken at once.
    const QStringList granted = player.grant(call[2]);
    player.pay(call[3]);
    return success({{"granted", granted}, {"level_up", player.levelUp()}});
}

Value bow(Player& player, Call&)
{
    // A second call on the same day ends here, with these words as its result, and doesn't reach
    // the success below.
    player.oncePerDay("bow", "You have bowed today.");
    return success();
}

// [.., where]
Value takeNote(Player& player, Call& call)
{
    // The notes lie in the character's record under the name that the caller chose, so a name the
    // record already uses has to be refused.
    player.notes(call[2].toString()).set("bows", 1);
    return success();
}

Value whoCalls(Player& player, Call&)
{
    // Answers with the id that the server worked out from the session key, so a test can see who
    // was recognised.
    return player.id;
}

// [.., price, code]
Value startDuel(Player& player, Call& call)
{
    return openBattle(player, call, {.mode = "duel", .price = call[2], .code = call[3].toString()});
}

// The third entry of a method says where its session key stands. Without one, the key follows the
// character's id, as play sends it. keyAt counts from 0, so keyAt(3) means the fourth argument.
const Service service("TestShrine", {{"trade", trade},
                                     {"bow", bow},
                                     {"note", takeNote},
                                     {"duel", startDuel},
                                     {"first", whoCalls, keyFirst},
                                     {"fourth", whoCalls, keyAt(3)},
                                     {"last", whoCalls, keyLast}});
// The path with the star stands first and would match "all" as well, so the order of the list
// can't be what makes the exact path win. call[0] holds what the star stood for. The plus sign
// turns each lambda into a plain function pointer.
const WebService web("/api/test-shrine", {{"/*/ring", +[](Call& call) { return call[0]; }},
                                          {"/all/ring", +[](Call&) { return Value("every bell"); }}});

} // namespace
} // namespace server

using ServerServices = ServerTest;

TEST_F(ServerServices, GrantAndChargeOrChangeNothing)
{
    // Four thousand million gold is more than a signed 32-bit number holds, so a sum kept in an
    // int would show up here as a wrong total.
    server.setCharacter(Value::record({{"gold", 4'000'000'000}, {"gender", 1}, {"inventory", Value::record()}}));
    server.setAccount(Value::record({{"tokens", 10}}));
    // For gender 1, hair_02_%s becomes hair_02_1, so the second hair_02_1 is a duplicate and is
    // paid out in gold. The total grows by 305: 5 from golds_5 and 300 for the duplicate. item_01
    // is granted and spent in one call and so is missing from the inventory.
    const Value reply =
        play("TestShrine.trade", {"golds_5,hair_02_%s,hair_02_1,material_01:3,item_01", {"token_10", "item_01"}});
    EXPECT_EQ(reply["granted"][1], "hair_02_1");
    EXPECT_EQ(server.character()["inventory"], Value::record({{"hair_02_1", 1}, {"material_01", 3}}));
    EXPECT_EQ(play("CharacterService.getInfo", {1})["character_data"]["character_gold"], "4000000305")
        << "with the price of the second hair style";
    EXPECT_EQ(server.account()["tokens"], 0);

    const Value before = server.character();
    // Three of material_01 are held and no tokens. Two entries of 2 could each be paid alone, but
    // together they ask for 4, so the price has to be added up before it is judged. A negative
    // amount mustn't turn a price into a gift.
    for (const char* price : {"tokens_1", "material_01:4", "material_01:2,material_01:2", "gold_-5", "material_01:x"}) {
        EXPECT_EQ(play("TestShrine.trade", {"wpn_02,gold_1", price})["status"], 2) << price;
        // wpn_02 and the gold were granted before the price was refused, so an unchanged character
        // means that the grant was taken back.
        EXPECT_EQ(server.character(), before) << price;
    }
}

// Level 1 takes 15 experience: 14 stays as it is, 15 leaves 0, and 1015 leaves 1000 with a rise of
// one level in that call. Level 20 waits at 12433 until the rank is 2. From level 99, 150611087 is
// used up and 249388913 of the 400000000 remains; at level 100 nothing is taken off any more.
TEST_F(ServerServices, LevelsComeOneAtATimeWaitForTheExamAndEndWhereExperienceCountsOn)
{
    const struct {
        int level, rank, gained, levelAfter, xpAfter;
    } cases[] = {{1, 1, 14, 1, 14},
                 {1, 1, 15, 2, 0},
                 {1, 1, 1015, 2, 1000},
                 {20, 1, 12433, 20, 12433},
                 {20, 2, 12433, 21, 0},
                 {99, 9, 400'000'000, 100, 249'388'913},
                 {100, 9, 200'000'000, 100, 200'000'000}};
    for (const auto& [level, rank, gained, levelAfter, xpAfter] : cases) {
        server.setCharacter(Value::record({{"level", level}, {"rank", rank}, {"xp", 0}}));
        // No price is sent here, so the trade is a plain gift of experience.
        EXPECT_EQ(play("TestShrine.trade", {"xp_" + QString::number(gained)})["level_up"], levelAfter > level);
        EXPECT_EQ(server.character()["level"], levelAfter);
        EXPECT_EQ(server.character()["xp"], xpAfter);
    }
}

TEST_F(ServerServices, TheSessionKeyCountsOnlyInItsPlace)
{
    const std::pair<const char*, Value> cases[] = {{"TestShrine.first", {sessionKey, 2, "x"}},
                                                   {"TestShrine.fourth", {2, "x", "x", sessionKey, "x"}},
                                                   {"TestShrine.last", {2, "x", sessionKey}}};
    // Uses call and not play, since play would put id and key in front. In the second request the
    // key stands second of four, which is neither the first, the fourth nor the last place, so all
    // three methods turn it down with error 666.
    for (const auto& [method, arguments] : cases) {
        EXPECT_EQ(call(method, arguments), 2) << method;
        EXPECT_EQ(call(method, {2, sessionKey, "x", "x"})["error"], "666") << method;
    }
}

TEST_F(ServerServices, ABattleOpensOnlyIfItsPriceIsPaid)
{
    // Fifteen tokens pay for one duel at 10 but not for a second: 5 are left, and the refused duel
    // must leave both them and the first battle alone.
    server.setAccount(Value::record({{"tokens", 15}}));
    EXPECT_EQ(play("TestShrine.duel", {"tokens_10", "first"}), "first");
    play("CharacterService.getInfo", {LocalServer::readyId, "EVENT"});
    EXPECT_EQ(play("TestShrine.duel", {"tokens_10", "second"})["status"], 2);
    EXPECT_EQ(server.account()["tokens"], 5);
    EXPECT_EQ(server.character()["battle"]["code"], "first");

    // What is given back has not been spent.
    EXPECT_EQ(play("IndependenceEvent2025.getSpendingRewards")["spent"], 10);
    // Cancelling gives the 10 tokens back, so the sum of what was spent falls from 10 to 0.
    play("BattleSystem.cancelBattle", {"first"});
    EXPECT_EQ(play("IndependenceEvent2025.getSpendingRewards")["spent"], 0);
}

TEST_F(ServerServices, ADayEndsAtMidnight)
{
    EXPECT_EQ(play("TestShrine.bow")["status"], 1);
    // The clock began at midnight, so 86399 seconds later it is 23:59:59 on the same day. The one
    // second added below starts the next day, and the bow is allowed again.
    server.setTime(server.time().addSecs(86399));
    EXPECT_EQ(play("TestShrine.bow")["result"], "You have bowed today.");
    server.setTime(server.time().addSecs(1));
    EXPECT_EQ(play("TestShrine.bow")["status"], 1);
}

TEST_F(ServerServices, NotesTakeNoFieldOfTheCharactersOwn)
{
    EXPECT_EQ(play("TestShrine.note", {"shrine"})["status"], 1);
    const Value before = server.character();
    EXPECT_EQ(before["shrine"]["bows"], 1);
    for (const char* field : {"pets", "inventory", "gold", "name"}) {
        EXPECT_EQ(play("TestShrine.note", {field})["status"], 2);
        // Taking the errors does two things: it checks that the log names the field, and it
        // empties the log, which would otherwise fail the test at its end.
        EXPECT_THAT(errors.take().join("").toStdString(), testing::HasSubstr(field));
        EXPECT_EQ(server.character(), before);
    }
}

TEST_F(ServerServices, TheClosestPathServes)
{
    EXPECT_EQ(post("/api/test-shrine/east/ring"), "east");
    EXPECT_EQ(post("/api/test-shrine/all/ring"), "every bell");
}

TEST_F(ServerServices, AnUnknownMethodIsLoggedWithoutItsArguments)
{
    EXPECT_EQ(play("TestShrine.dance", {Value::list()})["status"], 2);
    // The log shows the kinds of the arguments and not their values, so the session key, here just
    // "text", doesn't end up in it.
    EXPECT_THAT(errors.take().join("").toStdString(), testing::HasSubstr("TestShrine.dance(number, text, list)"));
}

TEST_F(ServerServices, DevelopersGetWhatExists)
{
    // The blank after the comma is part of the test: both ids have to be read without it.
    EXPECT_EQ(play("CharacterService.addItems", {"wpn_02, pet_01"})["items"], Value({"wpn_02", "pet_01"}));
    const Value record = play("SystemLogin.getCharacterData");
    // The new pet is added behind the one that Heron already had, and pet_data still describes the
    // first.
    EXPECT_EQ(record["pet_count"], 2);
    EXPECT_EQ(record["pet_data"]["pet_id"], server.character()["pets"][0]["pet_id"]);
    EXPECT_EQ(server.character()["pets"][1]["pet_swf"], "pet_01");
    EXPECT_EQ(play("CharacterService.addItems", {"wpn_nothing"})["status"], 2);
    // 2147483647 is the largest signed 32-bit number. Shared among seven kinds it gives 306783378
    // each with 1 left over, and the first kind gets that one.
    const Value balls = play("CharacterService.addItems", {"material_819:2147483647"})["items"];
    EXPECT_EQ(balls[0], "material_775:306783379") << "one of its seven balls for each box";
    EXPECT_EQ(balls[6], "material_781:306783378");
    EXPECT_EQ(play("CharacterService.setCharInfo", {"101", "1"})["status"], 2);
    EXPECT_EQ(play("CharacterService.setCharInfo", {"81", "9"})["status"], 1);
    EXPECT_EQ(server.character()["level"], 81);
}
