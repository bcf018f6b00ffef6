/*
 * Tests the claim that five quick clicks on one entry of a book bring up. The helpers click a
 * slot, answer the question and find a skill that the character doesn't have yet. A claim is
 * checked on both sides, in the server's record and in the game's own Character, because a grant
 * must change the two alike. Refusals are checked by their message and by what stays unchanged.
 */
#include "Storage/Library.h"
#include "Storage/SkillLibrary.h"
#include "features/encyclopedia/LibraryTest.h"

class FiveClicks : public LibraryTest {
protected:
    void tap(const QString& slot, int times = 5, int pause = 0)
    {
        for (int done = 0; done < times; ++done) {
            // The pause lies between clicks and not before the first, so five clicks have four
            // pauses.
            wait(done > 0 ? pause : 0);
            click(slot);
        }
    }

    void claim(const QString& slot, int times = 5)
    {
        tap(slot, times);
        wait(500);
        click("btn_confirm");
    }

    // The first of that type that Heron hasn't got, as the only entry of the page.
    QString findUnknownSkill(int type)
    {
        for (const QString& id : SkillLibrary.getEncyIds(type)) {
            const Value skill = SkillLibrary.getSkillInfo(id);
            if (Character.hasSkill(id))
                continue;
            // Name and description together narrow the search to one entry, which is then skill_0.
            // The description is simplified because it may have line breaks and a search has one
            // line.
            search(skill["skill_name"].toString() + " " + skill["skill_description"].toString().simplified());
            return id;
        }
        return {};
    }
};

TEST_F(FiveClicks, TheyMustBeQuickAndOnOneEntry)
{
    openBook("Items");
    tap("item_0", 4);
    tap("item_1", 4);
    // The four clicks on item_1 are forgotten after 801 ms, while pauses of 800 ms still count.
    // The next four therefore make four and not eight, and the single click after them is the
    // fifth.
    wait(801);
    tap("item_1", 4, 800);
    EXPECT_FALSE(shown("btn_confirm"));
    tap("item_1", 1);
    EXPECT_EQ(text("txtMc.txt"), "Do you want to claim this item?");

    wait(500);
    // Closing the question is a no. The count starts again from nothing, so four more clicks don't
    // ask, and the server was never called.
    click(at("btn_confirm").parent()["btn_close"]);
    tap("item_1", 4);
    EXPECT_FALSE(shown("btn_confirm"));
    EXPECT_TRUE(server.calls("CharacterService.addItems").empty());
}

TEST_F(FiveClicks, ADeveloperIsGivenAnItemAndAPet)
{
    openBook("Items");
    const QString id = Library.getItemIds("wpn")[9];
    // The old number of pets is also the index at which the new one must stand, since it is added
    // at the end.
    const int owned = server.character()["inventory"][id].toInt(), pets = Character.pet_count;
    claim("item_9");
    EXPECT_EQ(server.character()["inventory"][id].toInt(), owned + 1);
    EXPECT_EQ(Character.ownedCount(id), owned + 1);

    click("btn_close");
    click("btn_Encyclopedia_Pets");
    claim("panelMC.item_0", 4); // the page has chosen it once
    EXPECT_EQ(lastTold(), "Ink Cat comes along.");
    EXPECT_EQ(Character.pet_count, pets + 1);
    EXPECT_EQ(server.character()["pets"][pets]["pet_swf"], "pet_01");
}

TEST_F(FiveClicks, ASkillBringsItsElementAndIsLearnedOnce)
{
    // Two elements are taken and the third place is free, so a skill of type 4 can bring its
    // element along.
    server.setCharacter(Value::record({{"elements", {1, 2, 0}}}));
    openBook("Skills");
    const QString id = findUnknownSkill(4);
    claim("skill_0");
    EXPECT_EQ(Character.character_skills.section(',', -1), id);
    EXPECT_EQ(server.character()["inventory"][id], 1);
    EXPECT_EQ(Character.character_element_3, "4");
    EXPECT_TRUE(shown("skill_0.txt_learned"));
    // Five clicks on a skill that is already learned don't even ask.
    tap("skill_0");
    EXPECT_FALSE(shown("btn_confirm"));
}

TEST_F(FiveClicks, ASkillThatDoesNotFitIsRefused)
{
    openBook("Skills");
    findUnknownSkill(9);
    claim("skill_0");
    EXPECT_EQ(lastTold(), "That can't be learned from a book.");

    const QString id = findUnknownSkill(4);
    server.breakConnection("CharacterService.learnSkill");
    claim("skill_0");
    EXPECT_EQ(lastTold(), "The connection broke. What you own is as it was.");
    server.restoreAll();
    wait(5000);
    // The search still shows the same skill. With the connection back the server itself answers,
    // and here it refuses the element, as no place was freed for it.
    claim("skill_0");
    EXPECT_EQ(lastTold(), "You cannot learn jutsu from this element.");
    EXPECT_FALSE(Character.hasSkill(id));
}

TEST_F(FiveClicks, NobodyElseIsGivenAnything)
{
    server.setAccount(Value::record({{"developer", false}}));
    openBook("Skills");
    // The whole record is compared at the end, so a change anywhere in it would be noticed, not
    // just in the items, skills or pets.
    const Value before = server.character();
    const auto expectRefused = [&](const QString& slot, const QString& close) {
        claim(slot);
        EXPECT_EQ(told(), QStringList{"Only developers may do that."});
        wait(5000);
        click(close);
    };
    findUnknownSkill(6);
    expectRefused("skill_0", "btn_close");
    click("btn_Encyclopedia_Items");
    expectRefused("item_3", "btn_close");
    click("btn_Encyclopedia_Pets");
    // Unlike the first pet, item_3 hasn't been chosen by the page, so it takes all five clicks.
    expectRefused("panelMC.item_3", "panelMC.btn_close");
    EXPECT_EQ(server.character(), before);
}
