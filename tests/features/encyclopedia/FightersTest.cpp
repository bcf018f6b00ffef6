/*
 * Opens the encyclopedia's books on enemies, NPCs and pets and follows what a choice does to the
 * page: names, slots, tooltips, icons and previews. What is expected comes mostly from the same
 * storages that fill the pages, so the tests hold when the data grows. Where a page needs a broken
 * or odd fighter, the server's answer or the stored record is changed first. Paging, searching and
 * a failed preview all end in a page that is built anew with its first entry chosen.
 */
#include "Storage/EnemyInfo.h"
#include "Storage/NpcInfo.h"
#include "Storage/PetInfo.h"
#include "features/encyclopedia/LibraryTest.h"

using testing::HasSubstr;

TEST_F(LibraryTest, EveryBookOpensOverTheShelvesAndClosesAgain)
{
    enterVillage();
    click("btn_Encyclopedia");
    for (const QString book : {"Items", "Skills", "Pets", "Enemy", "Npc", "Effect"}) {
        SCOPED_TRACE(book.toStdString());
        click("btn_Encyclopedia_" + book);
        EXPECT_FALSE(canClick("btn_Encyclopedia_Pets"));
        // Some books have their close button inside panelMC, others at the top, so the one that
        // exists is taken.
        click(find("panelMC.btn_close") ? "panelMC.btn_close" : "btn_close");
        EXPECT_TRUE(canClick("btn_Encyclopedia_Pets"));
        // Closing a book leads back to the shelves and not to the village, where the gold would
        // show.
        EXPECT_FALSE(shown("txt_gold"));
    }
}

TEST_F(LibraryTest, EachPageOfEnemiesBeginsWithItsFirstChosen)
{
    openBook("Enemy");
    const QStringList ids = EnemyInfo.getEncyIds();
    const auto nameAt = [&](int index) { return EnemyInfo.getEnemyStats(ids[index])["enemy_name"].toString(); };
    EXPECT_EQ(text("panelMC.enemy_name"), nameAt(0));
    type("panelMC.txt_goToPage", "003");
    click("panelMC.btn_to_page");
    // Leading zeros don't matter, "003" is page 3. A page holds nine enemies, so the third begins
    // at index 2 * 9 = 18, and item_4 below is index 22.
    EXPECT_EQ(text("panelMC.enemy_name"), nameAt(18));
    click("panelMC.item_4");
    EXPECT_EQ(text("panelMC.enemy_name"), nameAt(22));
    // The movie of the enemy chosen before must be taken away, or the two would lie on top of each
    // other.
    EXPECT_EQ(at("panelMC.enemy_mc").childCount(), 1);

    search("no such creature", "panelMC.");
    EXPECT_EQ(text("panelMC.txt_page"), "1/1");
    EXPECT_FALSE(shown("panelMC.item_0") || shown("panelMC.enemy_name") || shown("panelMC.btn_preview"));
    // Part of a name is enough, in either case and across the blank between two words.
    search("NTERN MO", "panelMC.");
    EXPECT_EQ(text("panelMC.enemy_name"), "Lantern Moth");
    search("", "panelMC.");
    EXPECT_EQ(text("panelMC.enemy_name"), nameAt(0));
}

TEST_F(LibraryTest, AFighterWhoseMovieFailsLeavesAGap)
{
    // This has to be set before the book opens, as the page loads the movies of its fighters then.
    server.refuse("/assets/npcs/npc_1.swf", "Gone", 404);
    openBook("Npc");
    EXPECT_FALSE(shown("panelMC.item_0"));
    EXPECT_FALSE(shown("panelMC.btn_preview"));
    // The slot of the failed fighter stays empty and the others don't move up, so item_1 is still
    // npc_2.
    click("panelMC.item_1");
    EXPECT_EQ(text("panelMC.npc_name"), NpcInfo.getNpcStats("npc_2")["npc_name"].toString());
}

TEST_F(LibraryTest, ATooltipHasALevelLineOnlyForThoseWithALevel)
{
    enterVillage();
    // Wren has no level at all, Moss has level 0. Zero is a level and gets its line, while a level
    // that isn't there leaves the line blank.
    NpcInfo.constructData(
        {Value::record({{"id", "npc_1"}, {"name", "Wren"}, {"description", "Quick."}}),
         Value::record({{"id", "npc_2"}, {"name", "Moss"}, {"level", 0}, {"description", "Quiet."}})});
    openBook("Npc");
    EXPECT_EQ(tooltipOf("panelMC.item_0"), "Wren\n(Npc)\n\n\nQuick.");
    EXPECT_EQ(tooltipOf("panelMC.item_1"), "Moss\n(Npc)\n\nLevel: 0\n\nQuiet.");
}

TEST_F(LibraryTest, APetShowsItsOwnSkillsAndMoves)
{
    openBook("Pets");
    click("panelMC.item_4");
    // Index 1 is the second attack, which belongs to skill_1 on the page and to attack_02 in the
    // preview, as the buttons of the preview count from one.
    const Value attack = PetInfo.getPetStats("pet_05")["attacks"][1];
    EXPECT_EQ(at("panelMC.skill_1.iconHolder").childCount(), 1);
    EXPECT_THAT(tooltipOf("panelMC.skill_1").toStdString(),
                HasSubstr((attack["name"].toString() + "\n(Skill)\n\nLevel: " + attack["level"].toString() +
                           "\nCooldown: " + attack["cooldown"].toString())
                              .toStdString()));

    click("panelMC.btn_preview");
    click("preview.attack_02");
    EXPECT_EQ(at("preview.petMc").childAt(0).currentLabel(), "attack_02");
    EXPECT_EQ(lastTold(), attack["name"].toString());
    click("preview.exitBtn");

    search("no such pet", "panelMC.");
    EXPECT_EQ(at("panelMC.skill_1.iconHolder").childCount(), 0);
}

TEST_F(LibraryTest, APetWithoutAListOfAttacksShowsThoseOfItsClip)
{
    openBook("Pets");
    // Without the list the preview has just the labels of the clip to go by. The move still plays,
    // but there is no name to tell.
    PetInfo.getPetStats("pet_01").set("attacks", nullptr);
    click("panelMC.btn_preview");
    click("preview.attack_06");
    EXPECT_EQ(at("preview.petMc").childAt(0).currentLabel(), "attack_06");
    EXPECT_TRUE(told().isEmpty());
}

TEST_F(LibraryTest, AFailedPreviewBuildsThePageAgain)
{
    QFile somebodyElse(inContent("server/assets/npcs/npc_3.swf"));
    ASSERT_TRUE(somebodyElse.open(QIODevice::ReadOnly));
    // The reply is a readable movie of another fighter. The slot can therefore be chosen, and it
    // is the preview that fails.
    server.answer("/assets/npcs/npc_2.swf", Value::bytes(somebodyElse.readAll()));
    openBook("Npc");
    const QString first = text("panelMC.npc_name");
    click("panelMC.item_1");
    click("panelMC.btn_preview");
    EXPECT_FALSE(shown("preview"));
    // The page has been built again, so its first fighter is chosen and no longer the one clicked.
    EXPECT_EQ(text("panelMC.npc_name"), first);
    EXPECT_TRUE(canClick("panelMC.btn_close"));
}
