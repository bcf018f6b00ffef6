/*
 * Tests the rules for outfits, sales, points, presets, the forge and names by calling the server
 * as its ready character. Refusals go through expectRefused, which compares the saved character
 * and account before and after the call. Accepted calls are checked by their status or by what is
 * saved afterwards. Tests set up state with grant, setCharacter and setAccount first, so that a
 * case fails for the one reason it names.
 */
#include "server/ServerTest.h"

namespace {

class GearServiceTest : public ServerTest {
protected:
    // The ready character's outfit, with one piece changed.
    Value equip(int argument, const QString& piece)
    {
        // After the id and key come seven pieces, so argument 0 is the weapon at index 2, 4 the
        // hair at index 6, and 5 and 6 the two colour pairs.
        Value arguments{LocalServer::readyId, sessionKey,  "wpn_38",    "back_15",  "set_11_0",
                        "accessory_24",       "hair_08_0", "null|null", "null|null"};
        return call("CharacterService.equipSet", arguments.setAt(2 + argument, piece));
    }

    void expectRefused(const std::function<Value()>& ask, const char* reason)
    {
        // Both are read before asking, because a refused call must leave no trace in either.
        const Value character = server.character(), account = server.account();
        const Value reply = ask();
        EXPECT_EQ(reply["status"], 2) << reason;
        EXPECT_THAT(reply["result"].toString().toStdString(), testing::HasSubstr(reason));
        EXPECT_EQ(server.character(), character) << reason;
        EXPECT_EQ(server.account(), account) << reason;
    }
};

TEST_F(GearServiceTest, OnlyWhatIsThePlayersToWearIsPutOn)
{
    // Owning these takes "don't own" out of the way, so the level, the cut and the premium account
    // are what refuse them.
    server.grant({"wpn_107", "set_01_1", "set_16_0"});
    const std::tuple<int, const char*, const char*> cases[]{
        {0, "wpn_02", "don't own"},     {0, "back_01", "can't be worn"}, {0, "wpn_00", "can't be worn"},
        {0, "wpn_107", "needs level"},  {2, "set_01_1", "isn't cut"},    {5, "red|null", "no such colour"},
        {6, "1|2|3", "no such colour"},
    };
    for (const auto& [argument, piece, reason] : cases)
        expectRefused([&] { return equip(argument, piece); }, reason);

    // Level 100 lifts the bar that stopped wpn_107 above, and leaves the missing premium as the
    // only obstacle to set_16_0.
    server.setCharacter(Value::record({{"level", 100}}));
    server.setAccount(Value::record({{"premium", false}}));
    expectRefused([&] { return equip(2, "set_16_0"); }, "premium");

    EXPECT_EQ(equip(0, "wpn_107")["status"], 1);
    EXPECT_EQ(play("CharacterService.getInfo", {LocalServer::readyId})["character_sets"]["weapon"], "wpn_107");
}

TEST_F(GearServiceTest, WhatMakesNoSenseIsRefusedInWords)
{
    server.setCharacter(Value::record({{"wears", server.character()["wears"].set("weapon", "wpn_03")}}));
    // Selling 41 is within 1 to 100, so it fails on the stock instead. The points 41 and -1 still
    // add up to 40, so a check of the sum alone would miss them, while four tens and a one make
    // 41.
    const std::tuple<const char*, Value, const char*> cases[]{
        {"CharacterService.sellItem", {"material_01", 0}, "1 to 100"},
        {"CharacterService.sellItem", {"material_01", 101}, "1 to 100"},
        {"CharacterService.sellItem", {"material_01", 41}, "enough"},
        {"CharacterService.sellItem", {"skill_05", 1}, "Nobody buys"},
        {"CharacterService.sellItem", {"hair_08_0", 1}, "wearing"},
        {"CharacterService.useItem", {"essential_01"}, "can't be used"},
        {"CharacterService.useItem", {"essential_08"}, "enough"},
        {"CharacterService.renameGearPreset", {1, "Mine"}, "no such preset"},
        {"CharacterService.setPoints", {41, -1, 0, 0, 0, 0}, "one point"},
        {"CharacterService.setPoints", {-1, 41, 0, 0, 0, 0}, "one point"},
        {"CharacterService.setPoints", {10, 10, 10, 10, 1, 0}, "one point"},
        {"CharacterService.changeSpecialClass", {"skill_01"}, "no such class"},
        {"CharacterService.changeSpecialClass", {"skill_4000"}, "exam"},
        {"CharacterService.buyAnimation", {"ani_1"}, "already"},
        {"CharacterService.useAnimation", {"ani_2"}, "haven't learned"},
        {"Blacksmith.forgeItem", {"wpn_01", "gold"}, "knows how"},
        {"Blacksmith.forgeItem", {"wpn_164", "xp"}, "gold or tokens"},
        {"Blacksmith.forgeItem", {"wpn_119", "tokens"}, "enough"},
        {"Blacksmith.forgeItem", {"wpn_609", "gold"}, "wearing"},
    };
    for (const auto& [method, own, reason] : cases) {
        // The key goes in first and the id then in front of it, which gives id, key and the case's
        // own arguments.
        Value arguments = own.copy().insertAt(0, sessionKey).insertAt(0, LocalServer::readyId);
        expectRefused([&] { return call(method, arguments); }, reason);
    }
}

TEST_F(GearServiceTest, ASpareOfWhatIsWornCanBeSold)
{
    server.grant({"wpn_38"});
    EXPECT_EQ(play("CharacterService.sellItem", {"wpn_38", 1})["status"], 1);
    EXPECT_EQ(server.character()["inventory"]["wpn_38"], 1);
}

TEST_F(GearServiceTest, ThereAreFourPresetsAndTheyForgetWhatWasSold)
{
    // Each slot costs 500 tokens, and after these four a fifth is refused.
    for (const int tokens : {20000, 19500, 19000, 18500})
        EXPECT_EQ(play("CharacterService.unlockGearPresetSlot")["tokens"], tokens);
    expectRefused([&] { return play("CharacterService.unlockGearPresetSlot"); }, "all the presets");

    // Another weapon has to be put on first, since the only wpn_38 can't be sold while it is worn.
    equip(0, "wpn_01");
    play("CharacterService.sellItem", {"wpn_38", 1});
    const Value preset = play("CharacterService.getGearPresets")["presets"][3];
    EXPECT_EQ(preset["weapon"], "");
    EXPECT_EQ(preset["hair"], "hair_08_0");
}

TEST_F(GearServiceTest, ANewNameFollowsTheRuleOfTheFirst)
{
    const auto rename = [this](const char* name) {
        return call("CharacterService.rename", {sessionKey, LocalServer::readyId, name});
    };
    // Capitals and Cyrillic look-alikes count as the same name. "<b>Heron" has only 8 characters,
    // so its signs are what is refused.
    for (const auto& [name, reason] :
         {std::pair{"<b>Heron", "2 to 20"}, {"STINT", "taken"}, {"Ѕtіnt", "taken"}, {"Stint ", "blanks"}})
        expectRefused([&] { return rename(name); }, reason);
    EXPECT_EQ(rename("HERON")["status"], 1);
    EXPECT_EQ(server.character()["inventory"]["essential_01"], 2);
}

} // namespace
