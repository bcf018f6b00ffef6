// The till of the shops, and the markets' forges.
#include "server/ServerTest.h"
#include "server/World.h"

namespace {

class Till : public ServerTest {
protected:
    // Without changing anything that the player has.
    void expectRefusal(const QString& method, std::initializer_list<Value> arguments, const QString& words)
    {
        // Both records are read before the call, so that a till which takes the price first and
        // refuses afterwards is found out.
        const Value character = server.character(), account = server.account();
        const Value reply = play(method, arguments);
        EXPECT_EQ(reply["status"], 2) << words.toStdString();
        EXPECT_THAT(reply["result"].toString().toStdString(), testing::HasSubstr(words.toStdString()));
        EXPECT_EQ(server.character(), character);
        EXPECT_EQ(server.account(), account);
    }

    // An item that is used up counts as 0.
    int owned(const QString& id) { return server.character()["inventory"][id].toInt(); }

    // Reads the same content folder as the server, so a test can pick an id from the real shelves.
    server::World world{inContent("server")};
};

TEST_F(Till, RefusesInWordsAndTakesNothing)
{
    const Value shelves = world.table("gamedata")["shop"]["data"]["normal"];
    server.setAccount(Value::record({{"premium", false}}));
    server.setCharacter(Value::record({{"pvp_points", 0}}));
    // Fills the room for back items up to the last two slots: three of back_01 no longer fit, two
    // do.
    server.grant({"back_02:195"});
    // The words tell which rule has refused. skill_601 shows it: two are refused for their number,
    // one for the missing pvp points. Quantities are tried just outside both ends of 1 to 100.
    const std::tuple<Value, Value, QString> cases[]{
        {"material_01", 1, "isn't sold"},
        {"gold_500", 1, "isn't sold"},
        {"item_02,tokens_9", 1, "isn't sold"},
        {"set_02_1", 1, "isn't sold"},
        {shelves["skills"][0], 1, "isn't sold"},
        {"item_02", 0, "1 to 100"},
        {"item_02", -3, "1 to 100"},
        {"item_02", 101, "1 to 100"},
        {"hair_01_0", 1, "already own"},
        {"hair_02_0", 2, "all that you"},
        {"skill_601", 2, "all that you"},
        {"wpn_56", 1, "premium"},
        {"back_01", 3, "no room"},
        {"skill_601", 1, "enough pvp points"},
    };
    for (const auto& [id, quantity, words] : cases)
        expectRefusal("CharacterService.buyItem", {id, quantity}, words);

    EXPECT_EQ(play("CharacterService.buyItem", {"back_01", 2})["status"], 1) << "the last two slots";
    // 100 is the largest quantity allowed, and these items still fit although the slots for back
    // items are now full.
    EXPECT_EQ(play("CharacterService.buyItem", {"item_02", 100})["status"], 1);
}

TEST_F(Till, AForgeIsAllOrNothing)
{
    // Enough for one set_10_0. The refusals come first and must leave this stock whole, or the
    // forging at the end would fail.
    server.grant({"material_27:6", "material_08:2", "material_48:4", "material_16:4", "material_31:4", "material_18:4",
                  "skill_611"});
    expectRefusal("MaterialMarket.forgeItem", {"wpn_30"}, "enough Bamboo");
    expectRefusal("MaterialMarket.forgeItem", {"wpn_19"}, "knows how"); // the hunters do
    // The ending 1 is the cut for the other gender; Heron gets the same set with the ending 0
    // below.
    expectRefusal("HuntingHouse.forgeItem", {"set_10_1"}, "isn't cut for you");
    expectRefusal("HuntingHouse.forgeItem", {"skill_611"}, "already own");

    EXPECT_EQ(play("HuntingHouse.forgeItem", {"set_10_0"})["status"], 1);
    EXPECT_EQ(owned("set_10_0"), 1);
    // Counts don't go below 0, so a sum of 0 means that both materials are used up.
    EXPECT_EQ(owned("material_48") + owned("material_16"), 0);
}

TEST_F(Till, AForgedPetComesAtTheLevelShownAndNotAboveItsMaster)
{
    server.grant({"material_22:6", "material_55:3"});
    server.setCharacter(Value::record({{"level", 19}}));
    // The pet comes at level 20, one above its master here. The refusal keeps the materials, and
    // the same stock pays for the pet once Heron has reached level 20.
    expectRefusal("HuntingHouse.forgeItem", {"pet_09"}, "below level 20");

    server.setCharacter(Value::record({{"level", 20}}));
    EXPECT_EQ(play("HuntingHouse.forgeItem", {"pet_09"})["status"], 1);
    const Value pets = server.character()["pets"];
    // A new pet is put at the end of the list.
    EXPECT_EQ(pets[pets.size() - 1]["pet_swf"], "pet_09");
    EXPECT_EQ(pets[pets.size() - 1]["pet_level"], 20);
}

} // namespace
