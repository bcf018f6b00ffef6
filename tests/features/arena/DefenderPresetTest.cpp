#include "features/arena/ArenaTest.h"

namespace defenderPresetTest {
namespace {

using testing::Contains, testing::ElementsAre;

class DefenderPreset : public ArenaTest {
protected:
    void edit(int row)
    {
        enterVillage();
        if (!screen("ArenaPreset"))
            open("ArenaPreset");
        click(QString("panelMC.preset_%1.btn_edit").arg(row));
    }

    void givePets(int count)
    {
        Value pets = Value::list();
        for (int id = 1; id <= count; ++id)
            pets.push(parsed(R"({"pet_swf": "pet_04", "pet_level": 10, "pet_xp": 5, "pet_skills": "1,0,0,0,0,0"})")
                          .set("pet_id", 900 + id)
                          .set("pet_name", "Pet " + QString::number(id)));
        server.setCharacter(Value::record({{"pets", pets}, {"pet", 902}}));
    }

    QString saved(int argument) { return sent("savePreset").section(u';', argument, argument); }
    enum { Name = 1, Weapon, Skills = 8, Pet };
};

TEST_F(DefenderPreset, IsDressedNamedAndPutIntoUseWithoutTouchingTheCharacter)
{
    edit(0);
    EXPECT_FALSE(shown("btn_use"));
    click("btn_close");
    edit(1);
    const QString own = Character.character_weapon;
    EXPECT_EQ(text("txt_title"), "Heron's Wardrobe");
    click("mcWeapon");
    type("txt_search", "no such thing");
    click("btn_search");
    EXPECT_EQ(text("txt_page"), "1/0");
    type("txt_search", "BAMBOO");
    click("btn_search");
    click("item_0.btn_equip");
    EXPECT_TRUE(shown("item_0.txt_equipped") && shown("item_1.btn_equip")) << "the whole list again, the new one first";

    type("txt_presetName", "");
    click("btn_close");
    EXPECT_THAT(told(), ElementsAre("A preset needs a name of 1 to 20 letters."));
    type("txt_presetName", "Stick");
    click("btn_use");
    EXPECT_FALSE(shown("btn_use"));
    click("btn_close");
    EXPECT_FALSE(screen("ArenaPreset").find("txt_presetName"));
    const Value wears = server.character()["wears"];
    EXPECT_EQ(sent("savePreset").section(u';', 0, 7),
              Value({2, "Stick", "wpn_01", wears["clothing"], wears["hairstyle"], wears["back_item"],
                     wears["accessory"], wears["hair_color"]})
                  .toStringList()
                  .join(u';'));
    EXPECT_EQ(Character.character_weapon, own);
    EXPECT_EQ(text("panelMC.currentPresetTxt"), "Current Preset: Stick");

    const size_t asked = server.calls("ShadowWar.getPresets").size();
    click("panelMC.preset_3.btn_use");
    EXPECT_EQ(text("panelMC.currentPresetTxt"), "Current Preset: Night Watch");
    EXPECT_TRUE(shown("panelMC.preset_1.btn_use") && !shown("panelMC.preset_3.btn_use"));
    EXPECT_EQ(server.calls("ShadowWar.getPresets").size(), asked);
}

TEST_F(DefenderPreset, CanBeLeftWhenTheServerIsGone)
{
    edit(0);
    server.breakConnection("ShadowWar.*");
    click("btn_close");
    EXPECT_TRUE(shown("txt_presetName"));
    click("btn_close");
    click("btn_confirm");
    click("panelMC.btnClose");
    EXPECT_FALSE(screen("ArenaPreset"));
}

TEST_F(DefenderPreset, CanBeLeftWithAPieceThatIsRefusedAndCannotBeTakenOff)
{
    edit(0);
    server.refuse("ShadowWar.savePreset", "That is for premium accounts.");
    click("btn_save");
    click("btn_close");
    EXPECT_FALSE(find("btn_confirm"));
    click("btn_close");
    click("btn_confirm");
    EXPECT_EQ(server.calls("ShadowWar.savePreset").size(), 3u);
    EXPECT_TRUE(canClick("panelMC.btnClose"));
}

TEST_F(DefenderPreset, ARefusedNameLeavesTheBoxOpenToBuyABadge)
{
    givePets(2);
    edit(0);
    click("mcPet");
    click("btn_rename");
    type("renameMc.txt_name", "Sentry");
    server.refuse("PetService.renamePet", "That takes a badge.");
    click("renameMc.btn_rename");
    EXPECT_THAT(told(), ElementsAre("That takes a badge."));
    server.restoreAll();

    const int badges = text("renameMc.txt_badges").toInt(), tokens = Character.account_tokens;
    for (const char* button : {"btn_getBadge", "buyItemMC.btnPrev", "buyItemMC.btn_buy"})
        click(QString("renameMc.") + button);
    EXPECT_EQ(text("renameMc.txt_badges").toInt(), badges + 1);
    EXPECT_EQ(Character.account_tokens, tokens - 200);
    for (const char* button : {"renameMc.buyItemMC.btnClose", "mcPet", "btn_rename"})
        click(button);
    type("renameMc.txt_name", "Sentry");
    click("renameMc.btn_rename");
    EXPECT_EQ(text("slot_0.nameTxt"), "Sentry");
}

TEST_F(DefenderPreset, AnElementResetLeadsOutOfTheWholeArena)
{
    server.grant({"material_1001:5"});
    enterArena();
    chooseFromMenu("btn_hint");
    for (const char* button : {"panelMC.preset_0.btn_edit", "btn_skill", "btn_ResetSkill", "secretMc.skill_1",
                               Character.isPremium() ? "panelMC.btn_resetemblem" : "panelMC.btn_reset"})
        click(button);
    type("confirmationMc.txt_reset", "RESET");
    click("confirmationMc.btn_confirm");
    EXPECT_FALSE(screen("ArenaVillage") || screen("ArenaPreset"));
    click("btn_close");
    for (const char* button : {"slot_0", "btn_play"})
        click(button);
    EXPECT_TRUE(screen("Panels.Village").isShown());
}

TEST_F(DefenderPreset, TakesItsSkillsFromThePickerWhichWontCloseEmpty)
{
    edit(0);
    const QString own = Character.character_skill_set;
    click("btn_skill");
    click("btn_clear");
    click("btn_close");
    EXPECT_THAT(told(), ElementsAre("Equipped skill cannot empty"));
    click("btn_close");
    for (const char* button : {"item_1.btn_equip_skill", "item_0.btn_equip_skill", "btn_close", "btn_save"})
        click(button);
    const QStringList two = saved(Skills).split(u',');
    ASSERT_EQ(two.size(), 2);

    for (const char* button : {"btn_skill", "skill_0", "skill_1", "btn_close", "btn_save"})
        click(button);
    EXPECT_EQ(saved(Skills), two[1] + "," + two[0]);
    EXPECT_EQ(Character.character_skill_set, own);
}

TEST_F(DefenderPreset, APreviewedSkillComesToRestWhereItBegan)
{
    edit(0);
    for (const char* button : {"btn_skill", "item_0", "btn_preview"})
        click(button);
    const Clip skill = at("preview.skillMc").childAt(0);
    EXPECT_TRUE(skill.isPlaying());
    wait(skill.totalFrames() * 25);
    EXPECT_EQ(skill.currentFrame(), 1);
    EXPECT_FALSE(skill.isPlaying());
}

TEST_F(DefenderPreset, ChoosesItsPetAndLosesOneThatIsReleased)
{
    givePets(5);
    edit(0);
    click("mcPet");
    EXPECT_EQ(text("nameTxt"), "Pet 2");
    EXPECT_EQ(text("hpTxt") + " " + text("mpTxt") + " " + text("agilityTxt"), "460 460 21");
    type("txt_search", "heron");
    click("btn_search");
    EXPECT_FALSE(shown("btn_equip") || shown("btn_unequip") || shown("btn_delete"));
    click("btn_clearSearch");
    click("btn_next");
    EXPECT_EQ(text("nameTxt"), "Pet 5");
    click("btn_equip");
    EXPECT_TRUE(shown("slot_0.iconActive") && shown("btn_unequip"));
    click("btn_rename");
    click("renameMc.btn_close");
    click("btn_save");
    EXPECT_EQ(saved(Pet), "905");
    EXPECT_EQ(server.character()["pet"], 902);
    EXPECT_TRUE(shown("pet_mc"));

    for (const char* button : {"mcPet", "btn_delete", "btn_confirm", "btn_close"})
        click(button);
    EXPECT_THAT(told(), Contains("Pet 5 Successfully Deleted!"));
    EXPECT_FALSE(shown("pet_mc"));
    click("btn_close");
    EXPECT_EQ(saved(Pet), "0");
}

} // namespace
} // namespace defenderPresetTest
