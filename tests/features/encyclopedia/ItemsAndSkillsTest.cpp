/*
 * Covers the books of items and skills: how entries are listed and searched, what their tooltips
 * and details say, and how a skill's preview opens or fails. An item search stays within the
 * chosen kind, whereas a skill search goes across the chapters and leaves title and detail alone.
 * The test of skillsMatching needs no game and fills the skill storages by hand, so it has to
 * empty them again. The other tests go through the pages with the real data.
 */
#include "Storage/Library.h"
#include "Storage/SkillLibrary.h"
#include "features/encyclopedia/LibraryTest.h"
#include "features/encyclopedia/SkillSearch.h"

TEST_F(LibraryTest, ItemsAreListedByKindAndSearchedWithinIt)
{
    openBook("Items");
    const Value weapon = Library.getItemInfo(Library.getItemIds("wpn")[1]);
    EXPECT_TRUE(tooltipOf("item_1").startsWith(weapon["item_name"].toString() + "\n(Weapon)\n\nLevel " +
                                               weapon["item_level"].toString() +
                                               "\nDamage: " + weapon["item_damage"].toString() + "\n\n"));
    click("mcMaterials");
    EXPECT_TRUE(tooltipOf("item_0").contains("(Consumables)"));
    const QString pages = text("txt_page");
    // A weapon's name finds nothing among the materials, so the search keeps to the kind that is
    // open.
    search(weapon["item_name"].toString());
    EXPECT_FALSE(shown("item_0"));
    // Choosing the kind again, even the one that is open, drops the search and brings all its
    // pages back.
    click("mcMaterials");
    EXPECT_EQ(text("txt_page"), pages);

    click("mcWeapon");
    search(weapon["item_name"].toString().toUpper());
    EXPECT_EQ(listed("item_", "lvlTxt"), QStringList{weapon["item_level"].toString()});
}

TEST_F(LibraryTest, TheDollTriesOnWhatThePlayerDoesNotWear)
{
    openBook("Items");
    const QString worn = Character.character_weapon;
    // The clip that hangs in the doll's weapon part. It is looked up anew at each call, since
    // trying something on replaces it.
    const auto held = [&] { return at("char_mc").childAt(0)["weapon"].childAt(0); };
    const Clip before = held();
    click("item_9");
    EXPECT_TRUE(held() && held() != before);
    // The doll alone has changed, the weapon that the character wears is the same.
    EXPECT_EQ(Character.character_weapon, worn);
}

TEST(SkillSearch, WordsAreFoundInTextsAndEffects)
{
    const auto skill = [](const char* id, const char* name, const char* description) {
        return Value::record({{"id", id}, {"name", name}, {"description", description}});
    };
    const auto doing = [](const char* id, const char* key, const char* name, const char* type, const char* target) {
        const Value effect =
            Value::record({{"effect", key}, {"effect_name", name}, {"type", type}, {"target", target}});
        return Value::record({{"skill_id", id}, {"skill_effect", Value::list({effect})}});
    };
    // The skills "c" and "d" have no effects below, so they can be found by their texts alone.
    SkillLibrary.constructData({skill("a", "Fire Clap", "Loud."), skill("b", "Sulk", "A debuff, of a kind."),
                                skill("c", "Scold", "Ends a Debuff."), skill("d", "Cheer", "Very positive. Fire!"),
                                skill("e", "Brace", "Nothing negative.")});
    SkillBuffs.constructData({doing("a", "stun", "Dazed", "Debuff", "enemy"),
                              doing("b", "slow", "Slow", "Debuff", "self"),
                              doing("e", "cp_shield", "Ward", "BUFF", "self")});

    // The right side holds the ids found, in order. Words may come in either case with extra
    // blanks, and all must fit: "fire" finds a and d, "buff" d and e, so "fire buff" leaves d.
    // Effects are found by name and by key, with blanks for the key's underscores. A search for
    // debuffs skips b, whose debuff falls on itself, although its text has the word. "Very
    // positive" makes d a buff.
    const std::pair<const char*, const char*> cases[]{
        {"debuff", "ac"}, {"Buffs", "de"},    {"fire", "ad"},    {"  FIRE   stun ", "a"},
        {"dazed", "a"},   {"cp shield", "e"}, {"cp_shield", ""}, {"fire buff", "d"},
    };
    for (const auto& [query, hits] : cases)
        EXPECT_EQ(skillsMatching({"a", "b", "c", "d", "e"}, query).join(""), hits) << query;
    // The storages outlive this test, and later ones would otherwise find these five skills.
    SkillLibrary.clear();
    SkillBuffs.clear();
}

TEST_F(LibraryTest, TheSkillSearchCrossesChaptersAndLeavesTheDetail)
{
    openBook("Skills");
    click("btn_element_1");
    const QStringList fire = listed("skill_", "txt_name");
    click("skill_2");
    // A search of nothing but blanks is no search, so the chapter stays as it is.
    search("   ");
    EXPECT_EQ(listed("skill_", "txt_name"), fire);

    type("txt_search", "cornered toad");
    press(Qt::Key_Return);
    EXPECT_EQ(listed("skill_", "txt_name"), QStringList{"Cornered Toad"});
    // The hit comes from elsewhere, but the detail still shows the skill chosen before and the
    // title still names the chapter to which clearing the search returns.
    EXPECT_EQ(text("skillInfoMC.txt_name"), fire[2]);
    EXPECT_EQ(text("txt_title"), "Encyclopedia - Fire Jutsu");
    click("btn_clearSearch");
    EXPECT_EQ(listed("skill_", "txt_name"), fire);
}

TEST_F(LibraryTest, ATalentsNumbersAreThoseOfTheReadersLevel)
{
    openBook("Skills");
    Character.character_lvl = "50";
    // These numbers are multiplied by the reader's level. At level 50 the damage is 2.5 * 50 =
    // 125, and the cost is 1.21 * 50 = 60.5, of which the fraction is dropped.
    SkillLibrary.getSkillInfo("skill_1049").set("skill_damage", 2.5).set("skill_cp_cost", 1.21);
    search("Boot in the Door");
    EXPECT_TRUE(tooltipOf("skill_0").contains("Damage: 125\nCP Cost: 60\n"));
    click("skill_0");
    EXPECT_EQ(text("skillInfoMC.txt_dmg") + " " + text("skillInfoMC.txt_cp"), "125 60");
}

// Sage skills have ids of their own, class skills gaps in their texts, and some skills no move.
TEST_F(LibraryTest, EveryUnusualSkillHasItsIconItsWordsAndNoIdleButton)
{
    enterVillageAs("Godwit");
    openBook("Skills");
    // The words to search for, a piece of the finished description, and whether there is a move to
    // preview. The pieces lie where a number or a word has to be filled in or a text put together,
    // so a gap left open would fail.
    const struct {
        const char *words, *says;
        bool hasPreview;
    } cases[]{{"timber call out", "You did call out.", true},
              {"healer leaf", "by 2400 HP", true},
              {"sword master hat", "Deals 1980 damage", true},
              {"cornered toad", "Below 50% HP", true},
              {"last year", "Above 50% SP", true},
              {"marsh diet", "12% more max HP", false}};
    for (const auto& [words, says, hasPreview] : cases) {
        SCOPED_TRACE(words);
        search(words);
        click("skill_0");
        EXPECT_EQ(at("skillInfoMC.iconMC.iconHolder").childCount(), 1);
        EXPECT_TRUE(text("skillInfoMC.txt_description").contains(says));
        EXPECT_TRUE(tooltipOf("skillInfoMC.iconMC").contains(says));
        // An assertion that ends the test, because clicking a button that isn't there would say
        // less about the cause.
        ASSERT_EQ(shown("skillInfoMC.btn_preview"), hasPreview);
        if (hasPreview) {
            click("skillInfoMC.btn_preview");
            EXPECT_EQ(at("preview.skillMc").childCount(), 1);
            // The preview has to go before the next round, which searches on the page beneath it.
            click("preview.exitBtn");
        }
    }
}

TEST_F(LibraryTest, AFailedSkillPreviewSaysSoAndLiftsTheOverlay)
{
    openBook("Skills");
    click("skill_1");
    // Set after the book is open and a first skill is chosen, so that just the loads from here on
    // fail.
    server.refuse("/assets/skills/*", "Gone", 404);
    click("skill_2");
    click("skillInfoMC.btn_preview");
    EXPECT_EQ(lastTold(), "The preview couldn't be loaded. Please try again.");
    // The close button can be reached again, so nothing is left lying over the page.
    EXPECT_TRUE(canClick("btn_close"));
}
