/*
 * Plays the three reset screens, for elements, talents and senjutsu, from buying the seals they
 * cost to the state they leave behind. A reset needs a selection, enough seals and the word RESET,
 * in that order, and resetWith covers the last step for the screens that open with
 * btn_resetemblem. Each outcome is checked both in Character and in the server's record. Several
 * tests lose the reply on purpose, since a reset that is done on the server must not be offered or
 * carried out a second time.
 */
#include "Storage/Lists.h"
#include "features/skills/SkillsTest.h"
#include "platform/display/Stage.h"

class Resets : public SkillsTest {
protected:
    void enterAsBittern(const QStringList& seals)
    {
        // Seals are granted before the village is entered, so that the character is loaded with
        // them.
        server.grant(seals, bittern);
        enterVillageAs("Bittern");
    }
    void resetWith(const QString& word)
    {
        click("panelMC.btn_resetemblem");
        // The field has to hold the focus as soon as the panel opens, so that the player can type
        // at once.
        EXPECT_EQ(Stage::current().focus(), at("confirmationMc.txt_reset"));
        type("confirmationMc.txt_reset", word);
        click("confirmationMc.btn_confirm");
    }

    // Set as the fixture is built, after the base class, so server can already be asked.
    const int bittern = server.characterId("Bittern");
};

TEST_F(Resets, AFreeAccountBuysItsFifthSealAndThenMayReset)
{
    // The account is one token short of two seals at 400, yet can pay 200 for one, which leaves
    // 199. With four seals btn_reset leads to the purchase, and with the fifth to the
    // confirmation.
    server.setAccount(Value::record({{"premium", false}, {"tokens", 399}}));
    server.grant({"material_1001:4"});
    enterVillage();
    open("ResetSkill");
    click("secretMc.skill_1");
    click("panelMC.btn_reset");
    click("buyItemMC.btnNext");
    EXPECT_EQ(text("buyItemMC.TokenCost.txt_token"), "400");
    click("buyItemMC.btn_buy");
    EXPECT_EQ(lastTold(), "You Don't Have Enough Token");
    wait(5000);

    click("buyItemMC.btnPrev");
    click("buyItemMC.btn_buy");
    EXPECT_EQ(lastTold(), "1 Essence Gan Successfully Bought!");
    EXPECT_EQ(text("essenceSkillTxt"), "5");
    EXPECT_EQ(Character.account_tokens, 199);
    EXPECT_EQ(storedTokens(), 199);
    wait(5000);

    // The purchase has emptied the basin, and nothing unseen is sent.
    click("buyItemMC.btnClose");
    click("panelMC.btn_reset");
    type("confirmationMc.txt_reset", "RESET");
    click("confirmationMc.btn_confirm");
    EXPECT_EQ(lastTold(), "Please Select Element First!");
    // The refused reset has cost nothing: the four seals and the bought one are still there.
    EXPECT_EQ(server.character()["inventory"]["material_1001"].toInt(), 5);
}

TEST_F(Resets, ALostPurchaseIsNotTakenForALackOfTokens)
{
    enterVillage();
    open("ResetSkill");
    // The server sells the seal but its reply is lost, so the player has to be told what happened
    // since and see the count of 1, not a complaint about tokens.
    server.loseReply("CharacterService.buyGanMaterial");
    click("btn_getessence");
    click("buyItemMC.btn_buy");
    EXPECT_TRUE(lastTold().startsWith(sinceThen)) << qPrintable(lastTold());
    EXPECT_EQ(text("essenceSkillTxt"), "1");
}

TEST_F(Resets, ElementsGoOnTheRightWordAndTheCharacterIsChosenAnew)
{
    server.grant({"material_1001"});
    enterVillage();
    click("btn_UI_Skillset");
    click("btn_ResetSkill");
    // Clicking a chosen tag again neither drops it nor moves it. With the elements 1, 2 and 5, the
    // clicks on places 2, 1, 2 and 3 send 2, 1, 5, in the order of the first clicks.
    for (const char* tag : {"secretMc.skill_2", "secretMc.skill_1", "secretMc.skill_2", "secretMc.skill_3"})
        click(tag);
    resetWith("reset");
    EXPECT_EQ(lastTold(), "Wrong Input! Must Type RESET in Uppercase");
    wait(5000);
    click("confirmationMc.btn_close");
    resetWith("RESET");

    // A single call shows that the lower-case word sent nothing.
    ASSERT_EQ(server.calls("CharacterService.resetElements").size(), 1);
    EXPECT_EQ(server.calls("CharacterService.resetElements")[0][2], Value({"2", "1", "5"}));
    EXPECT_TRUE(screen("Panels.CharacterSelect"));
    EXPECT_EQ(dismissNotice(), "Your Element Has Been Reset");

    // Without any element, the village and the screens about skills still work.
    click("slot_0");
    click("btn_play");
    // skill_06 is not in heronsSet, so it is no remainder: without elements the character still
    // gets a set that is not empty.
    EXPECT_EQ(Character.character_skill_set, "skill_06");
    open("Panels.AdvancedAcademy");
    EXPECT_EQ(text("txt_type"), "Taijutsu");
    click("btn_close");
    click("btn_UI_Skillset");
    EXPECT_TRUE(shown("emptyMC"));
}

TEST_F(Resets, ATalentTakesItsSkillsAlongAndTheLastMovesUp)
{
    // Two seals for two rounds of one each, which is why none is left at the end.
    enterAsBittern({"essential_02:2"});
    // The text has three places between its commas. Resetting the second talent moves the third up
    // into its place; resetting the first afterwards leaves a gap in front and moves nothing.
    const std::pair<const char*, QString> rounds[]{{"secretMc.skill_2", "carbon_copy,bad_news,"},
                                                   {"secretMc.skill_1", ",bad_news,"}};
    for (const auto& [tag, left] : rounds) {
        open("Panels.ResetTalent");
        click("panelMC.btn_resetemblem");
        EXPECT_EQ(dismissNotice(), "Please Select Talent First!");
        // The later click replaces the earlier one, so only the talent behind tag is lost.
        click("secretMc.skill_3");
        click(tag);
        resetWith("RESET");
        EXPECT_EQ(dismissNotice(), "Your Talent Has Been Reset.");
        EXPECT_EQ(server.character(bittern)["talents"].toString(), left);
        EXPECT_EQ(Character.character_talent_1 + ',' + Character.character_talent_2 + ',' +
                      Character.character_talent_3,
                  left);
    }
    EXPECT_THAT(lists::ids(Character.character_talent_skills), testing::SizeIs(3));
    // The list in Character and the server's record must name the same skills, or the client would
    // go on offering some that are gone.
    EXPECT_EQ(lists::ids(Character.character_talent_skills), server.character(bittern)["talent_skills"].keys());
    EXPECT_EQ(Character.getEssentialAmount("essential_02"), 0);
}

TEST_F(Resets, OneWhoseReplyIsLostEndsAsIfItHadCome)
{
    enterAsBittern({"material_1001:1"});
    open("Panels.UI_Skillset");
    click("btn_ResetSkill");
    click("secretMc.skill_1");
    // The reset itself takes place, so the player must end with the same notice and on the same
    // screen as with a reply.
    server.loseReply("CharacterService.resetElements");
    resetWith("RESET");
    EXPECT_THAT(told(), testing::Contains("Your Element Has Been Reset"));
    EXPECT_TRUE(screen("Panels.CharacterSelect"));
}

TEST_F(Resets, AfterALostReplyTheTalentThatMovedUpIsNotOffered)
{
    enterAsBittern({"essential_02:2"});
    open("Panels.ResetTalent");
    click("secretMc.skill_2");
    server.loseReply("CharacterService.resetTalents");
    // With the list of characters out of reach as well, the client cannot find out whether the
    // reset took place.
    server.breakConnection("SystemLogin.getAllCharacters");
    resetWith("RESET");
    wait(16'000);
    // The server has already moved the third talent into the second place, so a second
    // confirmation would reset the wrong one. The button therefore stays shut, and the panel
    // closes by itself once the connection is back.
    EXPECT_FALSE(canClick("confirmationMc.btn_confirm"));
    server.restoreAll();
    wait(5000);
    EXPECT_FALSE(screen("Panels.ResetTalent"));
    EXPECT_EQ(server.character(bittern)["talents"].toString(), "carbon_copy,bad_news,");
}

TEST_F(Resets, ASageModeLeavesTheCommonSkillsBehind)
{
    const QString common = "skill_3500";
    // One skill belongs to the mode and one is common to all, and both are learned and worn, so
    // the reset has something to take and something to leave in each list.
    server.setCharacter(Value::record({{"senjutsu_skills", Value::record({{"skill_3002", 4}, {common, 2}})},
                                       {"equipped_senjutsu_skills", QStringList{"skill_3002", common}}}),
                        bittern);
    enterAsBittern({});
    open("ResetSenjutsu");
    click("panelMC.btn_resetemblem");
    click("buyItemMC.btn_buy");
    EXPECT_FALSE(shown("buyItemMC"));
    // The seal was bought in between, so the client's tokens are held against the server's.
    EXPECT_EQ(Character.account_tokens, storedTokens());
    click("secretMc.skill_1");
    resetWith("RESET");

    EXPECT_THAT(told(), testing::Contains("Your Senjutsu Has Been Reset"));
    EXPECT_EQ(Character.character_senjutsu, "");
    // Skills are kept as id:level, and the common one keeps its level 2.
    EXPECT_EQ(Character.character_senjutsu_skills, common + ":2");
    EXPECT_EQ(Character.character_equipped_senjutsu_skills, common);
    EXPECT_EQ(server.character(bittern)["senjutsu_skills"].keys(), QStringList{common});
    EXPECT_FALSE(server.character(bittern).has("senjutsu"));
}
