/*
 * Tests the trunk, where gear is worn, tried on, sorted, sold, used and kept in presets. Putting
 * something on changes the client's Character at once, while the server learns of it through
 * equipSet when the trunk closes, so many tests compare Character with worn(). Others make the
 * server refuse, stay silent or lose a reply, and check that nothing is paid twice and that the
 * player can still get out. Searching first brings the wanted item to item_0, which the later
 * clicks rely on.
 */
#include "Storage/Library.h"
#include "support/GameTest.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class TrunkTest : public GameTest {
protected:
    void openTrunk()
    {
        enterVillage();
        click("btn_UI_Gear");
    }

    // Of the slots on show.
    QStringList shelved(const QString& field)
    {
        QStringList texts;
        for (int place = 0; place < 10; ++place)
            if (const Clip slot = at("item_" + QString::number(place)); slot.isShown())
                texts << slot[field].text();
        return texts;
    }

    void searchFor(const QString& id)
    {
        // Typed in capitals, so the search has to ignore case to find anything.
        type("txt_search", Library.getItemInfo(id)["item_name"].toString().toUpper());
        click("btn_search");
    }

    // Needs the sell mode to be on. The first button opens the sale for the item, the second sells
    // the amount shown there.
    void sell(const QString& id)
    {
        searchFor(id);
        click("item_0.btn_sell");
        click("btn_sell");
    }

    void confirmed(const QString& button)
    {
        click(button);
        // Looked up in the Confirmation screen itself, since other popups, such as the one for
        // renaming, have a btn_confirm too.
        click(screen("Confirmation")["btn_confirm"]);
    }

    // The check for an empty list is needed because last() may not be called on one.
    std::string lastTold() { return told().isEmpty() ? "" : told().last().toStdString(); }
    // What the server has stored, which may lag behind what the client shows as worn.
    Value worn() { return server.character()["wears"]; }
};

TEST_F(TrunkTest, WhatIsPutOnReachesTheServerWhenTheTrunkCloses)
{
    openTrunk();
    EXPECT_TRUE(shown("item_0.txt_equipped"));
    EXPECT_FALSE(shown("item_0.btn_equip"));
    searchFor("wpn_03");
    click("item_0.btn_equip");
    EXPECT_EQ(Character.character_weapon, "wpn_03");
    EXPECT_EQ(shelved("lvlTxt").size(), 6);
    EXPECT_TRUE(shown("item_0.txt_equipped"));

    click("mcBackItem");
    click("btn_unequip");
    EXPECT_FALSE(shown("item_0.txt_equipped"));
    click("mcColor");
    click("colorMC1.cPicker2");
    // The palette is the child added last to the stage's root, so it is found there and not in the
    // trunk.
    click(client().stage.root.children().back()["colorPalette.swatches"]);
    const QString skin = Character.character_color_skin;
    // The colour has two parts and only the second was picked; the first stays null.
    EXPECT_THAT(skin.toStdString(), testing::MatchesRegex("null\\|[0-9]+"));
    click("colorMC0.resetColor");
    // Still the old weapon: none of the changes above have been sent yet.
    EXPECT_EQ(worn()["weapon"], "wpn_38");

    click("btn_close");
    EXPECT_FALSE(screen("Panels.UI_Gear"));
    EXPECT_EQ(worn()["weapon"], "wpn_03");
    EXPECT_EQ(worn()["back_item"], "back_00");
    EXPECT_EQ(worn()["hair_color"], "null|null");
    EXPECT_EQ(worn()["skin_color"], skin);
}

TEST_F(TrunkTest, WhatIsAboveOnesLevelCanOnlyBeTriedOn)
{
    server.grant({"wpn_107"});
    openTrunk();
    // Measures the weapon in the figure's hand; a different width shows that another one is being
    // held.
    const auto held = [this] { return at("char_mc").childAt(0)["weapon"].childAt(0).width(); };
    const double own = held();
    searchFor("wpn_107");
    EXPECT_TRUE(shown("item_0.lockMc"));
    EXPECT_FALSE(shown("item_0.btn_equip"));
    click("item_0.clickmask");
    EXPECT_NE(held(), own);
    // Trying on alters the preview alone, not what the character wears.
    EXPECT_EQ(Character.character_weapon, "wpn_38");
    click("btn_clear");
    EXPECT_EQ(held(), own);
}

TEST_F(TrunkTest, ASortKeepsOneCategoryUntilTheTabChanges)
{
    enterVillage();
    // Items are listed as id:amount. The clan weapon gets 7 so that the amounts alone tell which
    // item is on the shelf; this must be set before the trunk opens.
    Character.character_weapons = "wpn_38:1," + Library.getItemIds("wpn", 0, "clan").first() + ":7";
    open("Panels.UI_Gear");
    click("sortMC.btn_sort");
    click("sortMC.sort_list.sort_1");
    EXPECT_THAT(shelved("amtTxt"), ElementsAre("x7"));
    click("mcWeapon");
    EXPECT_THAT(shelved("amtTxt"), ElementsAre("x1", "x7"));
    EXPECT_EQ(text("sortMC.btn_sort.txt"), "Default");
}

TEST_F(TrunkTest, ItStaysOpenUntilTheServerHasTakenTheGear)
{
    const QString method = "CharacterService.equipSet";
    openTrunk();
    // Three failures in turn: a refusal with a message and a missing reply both leave the trunk
    // open for another try, while a reply with an error number closes it for the error screen.
    server.refuse(method, "Not in that hat.");
    click("btn_close");
    EXPECT_EQ(lastTold(), "Not in that hat.");

    server.silent(method);
    click("btn_close");
    // While the reply is awaited the button is dead, so closing can't be sent twice; after 25
    // seconds the player is told to press again.
    EXPECT_FALSE(canClick("btn_close"));
    wait(25'100);
    EXPECT_EQ(lastTold(), "Server tidak merespons, tekan Close sekali lagi.");

    server.answer(method, Value::record({{"status", 0}, {"error", 282}}));
    click("btn_close");
    EXPECT_EQ(text("errorTitle"), "Invalid Equipped Gear");
    EXPECT_FALSE(screen("Panels.UI_Gear"));
}

TEST_F(TrunkTest, WithoutAServerItCanBeLeftInWhatWasWornBefore)
{
    openTrunk();
    searchFor("wpn_03");
    click("item_0.btn_equip");
    click("mcColor");
    click("colorMC0.resetColor");
    server.loseReply("CharacterService.equipSet"); // which has saved it all the same
    // The first failed closing offers no way out yet. Only the second one asks whether to leave
    // without saving.
    click("btn_close");
    EXPECT_FALSE(screen("Confirmation"));
    confirmed("btn_close");
    EXPECT_FALSE(screen("Panels.UI_Gear"));
    EXPECT_EQ(Character.character_weapon, "wpn_38");
    // The lost call did store wpn_03, so leaving has to bring the server back to the old gear as
    // well, not just the client.
    EXPECT_EQ(worn()["weapon"], "wpn_38");
    EXPECT_EQ(worn()["hair_color"], Character.character_color_hair);
}

TEST_F(TrunkTest, ASaleWhoseReplyWasLostIsNotOfferedAgain)
{
    openTrunk();
    click("mcMaterials");
    click("btn_sell_mode");
    server.loseReply("CharacterService.sellItem");
    sell("material_04");
    EXPECT_FALSE(screen("ItemBuyConfirmation"));
    // One of the eight was sold although no reply came, so the shelf must show seven and the sale
    // popup must be gone, or the player might sell again.
    EXPECT_THAT(shelved("amtTxt"), Contains("x7"));
}

TEST_F(TrunkTest, ASaleIsHeldToWhatIsOwnedAndPaidAtThePriceShown)
{
    openTrunk();
    const qint64 gold = Character.gold();
    click("mcMaterials");
    click("btn_sell_mode");
    searchFor("material_04");
    click("item_0.btn_sell");
    click("btn_next_10");
    // Ten more were asked for, but the amount stops at the 8 that are owned.
    EXPECT_EQ(text("txt_quality"), "8");

    server.refuse("CharacterService.sellItem", "Closed for lunch.");
    click("btn_sell");
    // A refused sale keeps the popup open and sets the amount back to 1.
    EXPECT_EQ(text("txt_quality"), "1");

    server.restoreAll();
    click("btn_next_10");
    // Read before selling, so that the gold received is held against the price the player saw.
    const qint64 total = text("txt_gold").toLongLong();
    click("btn_sell");
    EXPECT_EQ(lastTold(), "8 Moon Ore successfully sold!");
    EXPECT_FALSE(screen("ItemBuyConfirmation"));
    EXPECT_EQ(Character.gold(), gold + total);
    EXPECT_EQ(Character.getMaterialAmount("material_04"), 0);
}

TEST_F(TrunkTest, NeitherWhatWasWornNorWhatWasJustPutOnCanBeSold)
{
    openTrunk();
    searchFor("wpn_03");
    click("item_0.btn_equip");
    click("btn_sell_mode");
    // wpn_38 is still worn as far as the server knows, and wpn_03 will be once the trunk closes,
    // so selling either would leave the character wearing something it no longer owns.
    for (const QString id : {"wpn_03", "wpn_38"}) {
        sell(id);
        EXPECT_THAT(lastTold(), HasSubstr("wearing"));
        EXPECT_EQ(server.character()["inventory"][id], 1);
        click("btn_close");
    }
    // The closings in the loop only dismiss the sale; this one closes the trunk and saves the
    // gear.
    click("btn_close");
    EXPECT_EQ(worn()["weapon"], "wpn_03");
}

TEST_F(TrunkTest, ABoxIsOpenedOnceForTwoTaps)
{
    openTrunk();
    click("mcEssentials");
    searchFor("essential_05");
    // Holds back the reply so that the second tap falls while the first is still under way.
    // Released afterwards, only one box may be gone on both sides.
    server.silent("CharacterService.useItem");
    click("item_0.btn_use");
    click("item_0.btn_use");
    server.releaseHeldCalls();
    settle();
    EXPECT_TRUE(screen("GetReward"));
    EXPECT_EQ(Character.getEssentialAmount("essential_05"), 1);
    EXPECT_EQ(server.character()["inventory"]["essential_05"], 1);
    EXPECT_EQ(Character.gold(), server.character()["gold"].toInt64());
}

TEST_F(TrunkTest, AScrollOfWisdomThatIsReadLeavesTheShelf)
{
    openTrunk();
    click("mcEssentials");
    searchFor("essential_10");
    click("item_0.btn_use");
    for (const QString button : {"tab2.btn_learn", "confirmMC.btn_confirm", "btn_close"})
        click("panelMC." + button);
    // The amounts of the two other items are left; the slot of the scroll is gone, not shown as
    // x0.
    EXPECT_EQ(shelved("amtTxt"), (QStringList{"x3", "x2"}));
}

TEST_F(TrunkTest, APresetIsUnlockedSavedRenamedAndUsed)
{
    openTrunk();
    const int tokens = Character.account_tokens;
    const auto wear = [this](const QString& id) {
        searchFor(id);
        click("item_0.btn_equip");
        // Leaves the presets open, so they must be closed before wear is called again.
        click("btn_preset");
    };
    wear("wpn_03");
    confirmed("plusHolder0");
    confirmed("plusHolder1");
    // Two presets were unlocked, yet only 500 tokens are gone: the first is free and the second
    // costs 500.
    EXPECT_EQ(Character.account_tokens, tokens - 500);
    EXPECT_TRUE(shown("presetItem0.yellowBorder") && shown("presetItem1.yellowBorder"));
    // Whether the status is 2 or 0, the server's own words are shown, even with an error number
    // beside them, and no tokens are taken.
    for (const int status : {2, 0}) {
        const QString refusal = QString("Not in hat %1.").arg(status);
        server.answer("CharacterService.equipSet",
                      Value::record({{"status", status}, {"error", 102}, {"result", refusal}}));
        confirmed("plusHolder2");
        EXPECT_EQ(lastTold(), refusal.toStdString());
    }
    EXPECT_EQ(server.account()["tokens"].toInt(), tokens - 500);
    server.restoreAll();

    click("btnClose");
    wear("wpn_38");
    confirmed("presetItem1.btnSave");
    // The border marks the presets that match what is worn. Preset 0 still holds wpn_03, while
    // preset 1 has just been saved with wpn_38.
    EXPECT_FALSE(shown("presetItem0.yellowBorder"));
    EXPECT_TRUE(shown("presetItem1.yellowBorder"));
    click("presetItem0.btnRename");
    type("renameMC.nameTxt", "Sunday");
    confirmed("renameMC.btn_confirm");
    EXPECT_EQ(text("presetItem0.nameTxt"), "Sunday");

    const size_t timesSent = server.calls("CharacterService.equipSet").size();
    click("presetItem0.btnUsePreset");
    EXPECT_EQ(Character.character_weapon, "wpn_03");
    EXPECT_TRUE(shown("presetItem0.yellowBorder"));
    // Using a preset only dresses the client; like any other change, it is sent when the trunk
    // closes.
    EXPECT_EQ(server.calls("CharacterService.equipSet").size(), timesSent);
}

TEST_F(TrunkTest, TheSecondPresetIsNeverOfferedForNothing)
{
    openTrunk();
    click("btn_preset");
    // The list can't be fetched after the first unlock. The used holder must not be clickable
    // meanwhile, and once the connection is back the second still names its price.
    server.breakConnection("CharacterService.getGearPresets");
    confirmed("plusHolder0");
    EXPECT_FALSE(canClick("plusHolder0"));
    server.restoreAll();
    wait(5000);
    click("plusHolder1");
    EXPECT_THAT(text("txtMc.txt").toStdString(), HasSubstr("500 tokens"));
}

TEST_F(TrunkTest, WhatAPresetDoesNotNameIsTakenOffOrKept)
{
    const Value preset = Value::record({{"id", 1}, {"name", "Light"}, {"weapon", ""}, {"clothing", "set_01_0"}});
    server.answer("CharacterService.getGearPresets",
                  Value::record({{"status", 1}, {"presets", Value::list({preset})}}));
    openTrunk();
    click("btn_preset");
    EXPECT_TRUE(shown("presetItem0.iconMC3.rewardIcon.noItem"));
    click("presetItem0.btnUsePreset");
    click("btnClose");
    click("btn_close");
    // The clothing comes from the preset and the weapon is kept, while the back item and the
    // accessory end as the _00 ids that mean nothing is worn.
    for (const auto& [place, id] : {std::pair{"weapon", "wpn_38"},
                                    {"hairstyle", "hair_08_0"},
                                    {"clothing", "set_01_0"},
                                    {"back_item", "back_00"},
                                    {"accessory", "accessory_00"}})
        EXPECT_EQ(worn()[place], id);
}

TEST_F(TrunkTest, PresetsThatDoNotComeLeaveTheTrunkInReach)
{
    server.answer("CharacterService.getGearPresets", Value::record({{"status", 2}}));
    openTrunk();
    click("btn_preset");
    EXPECT_THAT(told(), Contains("Preset belum tersedia."));
    EXPECT_FALSE(screen("GearPresets"));
    // Without presets the trunk has to stay usable, or the player couldn't leave it.
    EXPECT_TRUE(canClick("btn_close"));
}

} // namespace
