/*
 * Checks that the encyclopedia's effect pages show, order and search the stored effects, and that
 * the stored texts agree with the rest of the game. The fixture swaps a handful of made-up effects
 * into GameData, so the page tests can name the rows they expect. The last two tests use the real
 * data instead: one goes from the skills to the book, the other from the text files to the combat
 * rules. The tests that use EffectBooks must not depend on real effects, since the constructor has
 * replaced them.
 */
#include "Combat/rules/effects/Effects.h"
#include "Storage/GameData.h"
#include "Storage/SkillLibrary.h"
#include "features/encyclopedia/LibraryTest.h"
#include "platform/data/Json.h"

class EffectBooks : public LibraryTest {
protected:
    EffectBooks()
    {
        enterVillage();
        const auto effect = [](const char* name, const char* category, const QString& description = "Soggy.") {
            return Value::record({{"name", name}, {"category", category}, {"description", description}});
        };
        // The order is deliberately not alphabetical, and "brisk" is lower case: a sort by
        // character code would put it last, after "Wet". The two long texts, 264 and 3600
        // characters, are for the test of the text size.
        const Value buffs{effect("Wet", "defense"), effect("brisk", "offense", QString("Very long. ").repeated(24)),
                          effect("Cosy", "defense", QString("Endless. ").repeated(400)), effect("Odd", "other")};
        GameData.get("encyclopedia")
            .set("effect", Value::record({{"buffs", buffs}, {"debuffs", Value::list({effect("Late", "control")})}}));
    }

    QStringList names() { return listed("panelMC.content.effect_", "txt_effect_title"); }
};

TEST_F(EffectBooks, TheBookSortsByNameWithinTabAndCategory)
{
    openBook("Effect");
    EXPECT_EQ(names(), (QStringList{"brisk", "Cosy", "Odd", "Wet"}));
    EXPECT_FALSE(shown("panelMC.btn_4"));
    click("panelMC.btn_2");
    // The second button narrows the list to the category "defense", still in order of name.
    EXPECT_EQ(names(), (QStringList{"Cosy", "Wet"}));
    EXPECT_TRUE(at("panelMC.content.effect_0.txt_effect_title").html().contains("#ff9900"));

    search("S", "panelMC.");
    // A search leaves the chosen category: "brisk" is an offense effect, yet it is listed. It
    // looks at names alone, otherwise "Wet" would be found through the S in "Soggy.".
    EXPECT_EQ(names(), (QStringList{"brisk", "Cosy"}));
    EXPECT_EQ(text("panelMC.content.txt_title_1"), "All Buff");
    click("panelMC.btn_clearSearch");
    EXPECT_EQ(names().size(), 4);

    click("panelMC.btn_debuff");
    click("panelMC.btn_3");
    EXPECT_EQ(text("panelMC.content.txt_title_0"), "Control Debuff");
    EXPECT_EQ(names(), QStringList{"Late"});
}

TEST_F(EffectBooks, ATallDescriptionIsSetSmallerButNotBelowEight)
{
    openBook("Effect");
    const auto field = [&](int row) {
        return at(QString("panelMC.content.effect_%1.txt_effect_description").arg(row));
    };
    const auto size = [&](int row) { return field(row).textSettings().format.size; };
    // Rows follow the sorted names, so row 0 is "brisk" and row 1 is "Cosy". The first text fits
    // at some size between 8 and 20, the second would need less than 8 and stops there.
    EXPECT_THAT(size(0), testing::AllOf(testing::Gt(8), testing::Lt(20)));
    EXPECT_LE(field(0).textSize().height(), field(0).textSettings().box.height() + 1);
    EXPECT_EQ(size(1), 8);
    click("panelMC.btn_2");
    // Among the defense effects row 1 is "Wet", whose short text gets the full size again. A row
    // that kept the size of its former text would still have 8.
    EXPECT_EQ(size(1), 20);
}

TEST_F(EffectBooks, TheScrollKeepsTheOrderOfTheData)
{
    open("Panels.Encyclopedia_Effect");
    EXPECT_TRUE(text("effectTxt").startsWith("Wet\nSoggy.\n\nbrisk\n"));
    search("OD");
    EXPECT_EQ(text("effectTxt"), "Odd\nSoggy.\n");
    click("btn_debuff");
    // "Late" doesn't contain "OD", so changing to the debuffs has dropped the search.
    EXPECT_EQ(text("effectTxt"), "Late\nSoggy.\n");
}

TEST_F(LibraryTest, EveryEffectThatASkillHasIsInTheBookOnce)
{
    enterVillage();
    for (const QString type : {"Buff", "Debuff"}) {
        QStringList explained;
        // The type gives the key of the list, as "Buff" leads to "buffs". The names of all pages
        // are gathered first, and the skills are then held against them.
        for (const Value pages = GameData.get("encyclopedia")["effect"][type.toLower() + "s"];
             const Value& page : pages)
            explained << page["name"].toString();
        for (int chapter = 1; chapter <= 11; ++chapter)
            for (const QString& id : SkillLibrary.getEncyIds(chapter))
                for (const Value effects = SkillBuffs.getSkillBuff(id)["skill_effect"]; const Value& effect : effects)
                    if (effect["type"].toString() == type) {
                        // A count of 0 means that the book doesn't explain the effect, 2 or more
                        // that it has several pages of one name.
                        EXPECT_EQ(explained.count(effect["effect_name"].toString()), 1)
                            << effect["effect"].toString().toStdString();
                    }
    }
}

TEST(EffectTexts, TheyAgreeWithTheRulesOnWhatHoldsAndWhatStays)
{
    for (const char* name : {"buffs", "debuffs"}) {
        QFile file(inCheckout(QString("world/effects/battle/%1.json").arg(name)));
        ASSERT_TRUE(file.open(QIODevice::ReadOnly));
        for (const Value words = *json::read(file.readAll()); const Value& word : words) {
            const QString key = word["id"].toString(), says = word["explains"].toString();
            // An effect without an explanation promises nothing, so there is nothing to compare.
            if (says.isEmpty())
                continue;
            SCOPED_TRACE(key.toStdString());
            using namespace combat::Effects;
            // Both sides are compared as booleans, so a text that promises too much fails just
            // like one that leaves the rule out.
            if (word["type"] == "Buff")
                EXPECT_EQ(says.contains("Can't be dispersed."), doesEffectCannotDisperse(key));
            else
                EXPECT_EQ(says.contains("Can't be purified."), doesEffectCannotPurified(key));
            EXPECT_EQ(says.contains("loses its turns", Qt::CaseInsensitive), doesEffectSkipTurns(key));
        }
    }
}
