/*
 * Plays the academy, where skills are bought, and the advanced academy, where they rise in rank.
 * The server's characters are prepared before enterVillage, and refusals or lost replies are set
 * up just before the click they concern. Results are then compared on the screen, in Character and
 * in the server's own record, which have to agree even when a reply never arrives. The last test
 * needs no game: it holds the table skillChains against the skills of the server's world.
 */
#include "features/skills/SkillChains.h"
#include "features/skills/SkillsTest.h"
#include "server/World.h"

using Academies = SkillsTest;

TEST_F(Academies, TheFirstSkillOfAnElementBringsTheElement)
{
    // One element and two open places: earth becomes the second and leaves room for one more, as
    // the question below says.
    server.setCharacter(Value::record({{"elements", {1, 0, 0}}}));
    enterVillage();
    click("btn_Scroll_Academy");
    click("btn_Academy");
    EXPECT_EQ(at("skill_0.priceMC").currentLabel(), "owned");
    click("skill_0");
    EXPECT_FALSE(shown("skillInfoMC.btn_learn"));

    click("btn_element_3");
    click("skill_0");
    // Worked out before the purchase, while the price is still on show and the gold still whole.
    const qint64 left = Character.gold() - text("skillInfoMC.priceMC.txt_gold").toInt();
    EXPECT_EQ(text("skillInfoMC.elementTxt"), "Makes earth your second element, until you reset it.");
    // Even two clicks only raise the question; buySkill goes out after btn_confirm and not before.
    clickTwice("skillInfoMC.btn_learn");
    EXPECT_TRUE(text("txtMc.txt")
                    .endsWith("It makes earth your second element, until you reset it, and leaves room for one more."));
    EXPECT_TRUE(server.calls("CharacterService.buySkill").empty());
    click("btn_confirm");
    EXPECT_TRUE(lastTold().endsWith("Put it on your fan under Skills!"));
    EXPECT_EQ(text("skillInfoMC.elementTxt"), "");
    EXPECT_EQ(at("skill_0.priceMC").currentLabel(), "owned");
    // The new skill is added at the end of a comma-separated list. The comma in front makes sure
    // that the whole id is matched.
    EXPECT_TRUE(Character.character_skills.endsWith(",skill_04"));
    // Element buttons count from 0 and stored elements from 1, so btn_element_3 gives element 4.
    EXPECT_EQ(Character.character_element_2, "4");
    EXPECT_EQ(text("txt_gold").toLongLong(), left);
    EXPECT_FALSE(shown("skillInfoMC.btn_learn"));
}

TEST_F(Academies, EachRefusalHasItsNoticeAndALostConnectionItsOwn)
{
    enterVillage();
    // The character's three elements are wind, fire and water, so earth finds no place left.
    open("Panels.Academy");
    click("btn_element_3");
    click("skill_0");
    click("skillInfoMC.btn_learn");
    EXPECT_EQ(dismissNotice(), "You cannot learn jutsu from this element.\nYou have no place left for earth.");

    click("btn_element_5");
    click("skill_1");
    // The notice is chosen by the status alone; the server's own "No." is not what the player
    // reads.
    const std::pair<int, QString> cases[]{{2, "You already own this skill."},
                                          {3, "You don't have enough resources to learn this skill."},
                                          {4, "You cannot learn jutsu from this element."},
                                          {5, "Your level is not high enough for this item."}};
    for (const auto& [status, notice] : cases) {
        server.refuse("CharacterService.buySkill", "No.", status);
        click("skillInfoMC.btn_learn");
        EXPECT_EQ(dismissNotice(), notice);
    }
    // A status outside the table brings no notice. The check relies on each earlier notice having
    // been dismissed.
    server.refuse("CharacterService.buySkill", "No.", 6);
    click("skillInfoMC.btn_learn");
    EXPECT_THAT(told(), testing::IsEmpty());

    // The refusals have to go first, so that the purchase succeeds on the server and only its
    // reply is lost.
    server.restoreAll();
    server.loseReply("CharacterService.buySkill");
    click("skillInfoMC.btn_learn");
    EXPECT_TRUE(lastTold().startsWith(sinceThen)) << qPrintable(lastTold());
    // The reward window stands although the reply never came. It is taken down before
    // dismissNotice clicks btn_close.
    screen("GetReward").owner()->destroy();
    dismissNotice();
    EXPECT_EQ(at("skill_1.priceMC").currentLabel(), "owned");
}

TEST_F(Academies, AMovieThatFailsLeavesAGapAndTheRestWorking)
{
    enterVillage();
    // skill_04 is the first skill behind btn_element_3, so skill_0 is the place that stays empty.
    // The refusal has to be set before the panel opens and asks for the movie.
    server.refuse("/assets/skills/skill_04.swf", "Gone", 404);
    open("Panels.Academy");
    click("btn_element_3");
    EXPECT_FALSE(shown("skill_0"));
    EXPECT_TRUE(shown("skill_6"));
    click("btn_next");
    EXPECT_THAT(text("txt_page").toStdString(), testing::StartsWith("2 / "));
}

TEST_F(Academies, AnUpgradeTakesThePlaceOfTheOldRankEverywhere)
{
    // The preset holds skill_39 too, to show that an upgrade also reaches sets that are saved but
    // not worn.
    server.setCharacter(Value::record({{"skill_presets", Value::record({{"1", {"skill_06", "skill_39"}}})}}));
    enterVillage();
    click("btn_Scroll_Academy");
    click("btn_AdvancedAcademy");
    EXPECT_EQ(text("skill_0.lvTxt"), "1 / 6");
    EXPECT_EQ(text("skill_4.maxTxt"), "LEARN.");
    click("skill_0");
    // Taken before the click, because the cost bar is hidden once the upgrade is done.
    const int left = storedTokens() - text("costBar.tokenTxt").toInt();
    click("costBar.btn_upgrade");

    EXPECT_EQ(text("skill_0.lvTxt"), "2 / 6");
    EXPECT_FALSE(shown("costBar"));
    EXPECT_EQ(text("txt_token").toInt(), left);
    EXPECT_TRUE(Character.hasSkill("skill_271") && !Character.hasSkill("skill_39"));
    // The new rank keeps the place of the old: skill_39 is second in heronsSet, so skill_271 has
    // to be second now.
    EXPECT_EQ(storedSet()[1], "skill_271");
    EXPECT_EQ(Character.character_skill_set, storedSet().join(','));
    EXPECT_EQ(server.character()["skill_presets"]["1"].toString(), "skill_06,skill_271");

    // The third rank is reached on the server alone, and the screen and the set still have to
    // catch up with it.
    server.loseReply("AdvanceAcademy.upgradeSkill");
    click("skill_0");
    click("costBar.btn_upgrade");
    EXPECT_EQ(text("skill_0.lvTxt"), "3 / 6");
    EXPECT_EQ(Character.character_skill_set.section(',', 1, 1), "skill_272");
}

TEST_F(Academies, AnUpgradeIsOfferedOnlyWithTheLevelAndTheTokens)
{
    server.grant({"skill_286"});
    enterVillage();
    open("Panels.AdvancedAcademy");
    click("skill_4");
    EXPECT_EQ(text("skill_4.maxTxt"), "MAX.");
    EXPECT_FALSE(shown("costBar"));

    click("skill_0");
    const int level = text("costBar.levelTxt").toInt(), price = text("costBar.tokenTxt").toInt();
    // Exactly the level and the tokens asked for are enough, while one short of either hides the
    // button. The skill is clicked again in each round so that the bar is worked out from the
    // changed values.
    for (const auto& [levelsShort, tokensShort] : {std::pair{0, 0}, {1, 0}, {0, 1}}) {
        Character.character_lvl = QString::number(level - levelsShort);
        Character.account_tokens = price - tokensShort;
        click("skill_0");
        EXPECT_EQ(shown("costBar.btn_upgrade"), levelsShort + tokensShort == 0);
    }
}

TEST(SkillChains, AreThoseOfTheWorld)
{
    const Value skills = server::World(inContent("server")).table("skills");
    for (const SkillChain& chain : skillChains) {
        for (qsizetype rank = 0; rank < chain.skills.size(); ++rank) {
            const Value skill = skills[chain.skills[rank]];
            EXPECT_EQ(skill["type"].toInt(), chain.type) << chain.key;
            // For rank 0, value(-1) is out of range and gives an empty string, so the first skill
            // of a chain must follow none. Each later one must follow its neighbour.
            EXPECT_EQ(skill["follows"].toString(), chain.skills.value(rank - 1)) << chain.key;
        }
    }
}
