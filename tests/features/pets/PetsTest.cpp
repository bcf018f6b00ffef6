#include "PetKeeper.h"

using testing::Contains;
using testing::ElementsAre;

namespace {

class Pen : public PetKeeper {
protected:
    QStringList boards() { return listed("slot_", "nameTxt"); }
    QStringList skillLooks()
    {
        QStringList looks;
        for (int skill = 1; skill <= 6; ++skill)
            looks << at("skill_" + QString::number(skill)).currentLabel();
        return looks;
    }
};

TEST_F(Pen, OpensFromTheHudOnTheEquippedPet)
{
    enterVillage();
    click("btn_Pets");
    EXPECT_THAT(boards(), ElementsAre("Maple", "Blot", "Legend", "Owl"));
    EXPECT_EQ(text("txt_page"), "1/2");
    EXPECT_EQ(text("hpTxt"), "660 / 660");
    EXPECT_EQ(text("xpTxt"), "7 / 6306");
    EXPECT_THAT(skillLooks(), ElementsAre("learned", "learned", "learnable", "learnable", "locked", "locked"));
    EXPECT_EQ(text("skill_5_lvTxt"), "Lv. 20");
    EXPECT_TRUE(shown("btn_unequip"));
    click("slot_2");
    EXPECT_FALSE(shown("btn_feed"));
}

TEST_F(Pen, ASearchLooksPastTheFilterAndActionsKeepToTheSelectedPet)
{
    visit("Panels.Pets");
    tap({"slot_1", "btn_show"});
    EXPECT_THAT(boards(), ElementsAre("Maple", "Blot", "Owl", "Sock"));
    type("txt_search", "GEN");
    click("btn_search");
    EXPECT_THAT(boards(), ElementsAre("Legend"));
    EXPECT_FALSE(shown("btn_show.filter_on"));

    tap({"btn_equip", "btn_show", "btn_clearSearch"});
    EXPECT_EQ(Character.character_pet, "pet_01");
    EXPECT_EQ(server.character()["pet"].toInt(), Blot);
    EXPECT_EQ(text("txt_page"), "1/2");
    EXPECT_TRUE(shown("slot_1.iconActive"));
    click("btn_unequip");
    EXPECT_EQ(at("slot_1").currentLabel(), "selected");
    EXPECT_EQ(Character.character_pet_id, 0);
    EXPECT_FALSE(shown("slot_1.iconActive"));
}

TEST_F(Pen, ReleasingTheLastPetClearsItsPlaceAndClosesThePen)
{
    server.setCharacter(Value::record({{"pets", Value::list({pet(Maple, "Maple", "pet_05", 15, 0)})}}));
    visit("Panels.Pets");
    tap({"btn_delete", "btn_confirm"});
    EXPECT_THAT(told(), Contains("You don't have any pets yet."));
    EXPECT_FALSE(screen("Panels.Pets"));
    EXPECT_EQ(Character.character_pet_id, 0);
    EXPECT_EQ(Character.pet_count, 0);
}

TEST_F(Pen, ALessonIsPaidEitherWayAndARefusalLeavesTheBoxOpen)
{
    visit("Panels.Pets");
    tap({"skill_3", "confMC.btn_learn_1", "skill_4", "confMC.btn_learn_2"});
    expectMoney(startGold - 20'000, startTokens - 120);
    EXPECT_EQ(Character.getMaterialAmount("material_01"), 35);
    EXPECT_THAT(skillLooks(), ElementsAre("learned", "learned", "learned", "learned", "locked", "locked"));

    server.refuse("PetService.learnSkill", "School is out.");
    tap({"slot_1", "skill_6", "confMC.btn_learn_2"});
    EXPECT_THAT(told(), Contains("School is out."));
    EXPECT_TRUE(shown("confMC"));
    expectMoney(startGold - 20'000, startTokens - 120);
}

TEST_F(Pen, TheServerChargesForEveryLessonWhatTheGameTakes)
{
    Value pets{pet(Blot, "Blot", "pet_01", 30, 0), pet(Owl, "Owl", "pet_03", 30, 0)};
    for (Value pupil : pets)
        pupil.set("pet_skills", "1,0,0,0,0,0");
    server.setCharacter(Value::record({{"pets", pets}}));
    visit("Panels.Pets");
    for (const QString skill : {"skill_2", "skill_3", "skill_4", "skill_5", "skill_6"}) {
        tap({"slot_0", skill, "confMC.btn_learn_1", "slot_1", skill, "confMC.btn_learn_2"});
        expectMoney(Character.gold(), Character.account_tokens);
        for (const char* id : {"material_01", "material_02", "material_03", "material_04", "material_05"})
            EXPECT_EQ(Character.getMaterialAmount(id), server.character()["inventory"][id].toInt()) << id;
    }
    expectMoney(startGold - 150'000, startTokens - 600);
}

TEST_F(Pen, FoodRaisesMaturityUpToTheBrim)
{
    visit("Panels.Pets");
    tap({"btn_feed", "feederMC.feed_1.btn_feed"});
    EXPECT_EQ(text("mpTxt"), "95 / 100");
    tap({"feederMC.feed_0.btn_feed", "feederMC.feed_0.btn_feed"});
    EXPECT_THAT(told(), Contains("Your pet is full."));
    EXPECT_THAT(listed("feederMC.feed_", "icon.amtTxt"), ElementsAre("x9", "x4"));
    tap({"feederMC.btn_close", "slot_1", "slot_0"});
    EXPECT_EQ(text("mpTxt"), "100 / 100");
}

TEST_F(Pen, ANewNameTakesABadge)
{
    visit("Panels.Pets");
    tap({"btn_rename", "renameMc.btn_getBadge", "renameMc.buyItemMC.btn_buy"});
    tap({"renameMc.buyItemMC.btnPrev", "renameMc.buyItemMC.btnPrev", "renameMc.buyItemMC.btn_buy"});
    EXPECT_THAT(told(), Contains("Take at least one, and only whole ones."));
    click("renameMc.buyItemMC.btnClose");
    EXPECT_EQ(text("renameMc.txt_badges"), "4");
    click("renameMc.btn_rename");
    EXPECT_THAT(told(), Contains("Name cannot be empty!"));
    type("renameMc.txt_name", "Postage");
    click("renameMc.btn_rename");
    EXPECT_EQ(boards().first(), "Postage");
    EXPECT_EQ(Character.getEssentialAmount("essential_01"), 3);
}

TEST_F(Pen, ALostReplyStillBringsThePetAlong)
{
    visit("Panels.Pets");
    server.loseReply("PetService.equipPet");
    tap({"slot_3", "btn_equip"});
    EXPECT_EQ(Character.character_pet_id, Owl);
    EXPECT_EQ(boards().first(), "Owl");
}

TEST_F(Pen, ALateMovieIsNotDrawnForAnotherPet)
{
    server.silent("/assets/pets/pet_13.swf");
    visit("Panels.Pets");
    tap({"slot_2", "slot_0"});
    const QRectF maple = at("pet_mc").boundsIn(at("pet_mc"));
    server.releaseHeldCalls();
    settle();
    EXPECT_EQ(at("pet_mc").boundsIn(at("pet_mc")), maple);
    EXPECT_EQ(skillLooks().last(), "locked");
}

} // namespace
