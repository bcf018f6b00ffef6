/*
 * Loads icons into the slot of a Probe and checks which holder they fill, which request they send
 * and what the tooltip says. The fixture starts the client, clears the loader and leaves one Probe
 * standing there. Icons arrive some time after they are asked for, so a test has to settle()
 * before it counts the children of a holder. The tooltip is a single clip that belongs to main()
 * and is shared by the screens, which is why closing one screen must not take away the words of
 * another.
 */
#include "Storage/Library.h"
#include "Storage/PetInfo.h"
#include "Storage/SkillLibrary.h"
#include "app/Probe.h"
#include "build/Theme.h"
#include "platform/io/Fetch.h"
#include "support/GameTest.h"

namespace {

class Icons : public GameTest {
protected:
    Icons()
    {
        startUp();
        main().removeAllChildsFromLoader();
        probe = showScreen<Probe>(main().loader, main());
    }

    // Takes the screen as an argument because one test has two of them. It looks into rewardIcon,
    // so it is no use for a skill, whose icon goes into skillIcon.
    static Clip holderOf(const std::shared_ptr<Probe>& screen) { return screen->slot["rewardIcon.iconHolder"]; }
    // A hidden plate reads as "none", so one comparison covers both the words and whether they
    // show.
    QString tooltip() { return plate().isShown() ? plate()["label_txt"].text() : "none"; }
    Clip plate() { return main().tooltip().clip; }

    std::shared_ptr<Probe> probe;
};

TEST_F(Icons, EachKindComesFromItsFolder)
{
    // The gender takes the place of %s in an id: hair_01_%s is fetched as hair_01_1.
    Character.character_gender = 1;
    // The start of the id picks the folder, and an amount after a colon is no part of the file
    // name: material_01:3 fetches materials/material_01.
    const std::pair<QString, QString> cases[]{
        {"skill_01", "skills/skill_01"},
        {"pet_01", "pets/pet_01"},
        {"material_01:3", "materials/material_01"},
        {"essential_01", "essentials/essential_01"},
        {"item_01", "consumables/item_01"},
        {"hair_01_%s", "items/hair_01_1"},
    };
    for (const auto& [id, movie] : cases) {
        SCOPED_TRACE(qPrintable(id));
        probe->icons.loadItemIcon(probe->slot, id);
        settle();
        const bool isSkill = id == "skill_01";
        EXPECT_FALSE(server.calls("/assets/" + movie + ".swf").empty());
        EXPECT_EQ(shown("slot.skillIcon"), isSkill);
        EXPECT_EQ(shown("slot.rewardIcon"), !isSkill);
        // The five ids after the skill share one holder that nobody empties in between, so a
        // single child also shows that the icon before has gone.
        EXPECT_EQ(at(isSkill ? "slot.skillIcon.iconHolder" : "slot.rewardIcon.iconHolder").childCount(), 1);
    }
}

TEST_F(Icons, ARefilledHolderShowsOnlyWhatWasAskedForLast)
{
    probe->icons.loadItemIcon(probe->slot, "wpn_01");
    probe->icons.loadItemIcon(probe->slot, "gold_5000");
    settle();
    ASSERT_EQ(holderOf(probe).childCount(), 1);
    EXPECT_EQ(holderOf(probe).childAt(0)["txt"].text(), "5000");

    Fetch::takeTurns(false); // the first comes last
    // Holds back the answer for wpn_02, so that the icon asked for first arrives after the one
    // that replaced it.
    server.silent("/assets/items/wpn_02.swf");
    probe->icons.loadItemIcon(probe->slot, "wpn_02");
    probe->icons.loadItemIcon(probe->slot, "wpn_01");
    settle();
    // Keeps the clips and not just their number: a latecomer that took the place of wpn_01 would
    // still leave one child.
    const std::vector<Clip> last = holderOf(probe).children();
    ASSERT_EQ(last.size(), 1);
    server.releaseHeldCalls();
    settle();
    EXPECT_TRUE(holderOf(probe).children() == last);
}

TEST_F(Icons, AClosingScreenClearsOnlyItsOwnIconsAndTooltip)
{
    const auto other = showScreen<Probe>(main().loader, main());
    // Fetched while the screen stands, so that its holder can still be counted after destroy().
    const Clip othersHolder = holderOf(other);
    other->icons.loadItemIcon(other->slot, "wpn_02");
    // Moves the second slot out from under the pointer. The first covers 600 to 700 across and 400
    // to 500 down, so a pointer at 650, 450 is over that one alone.
    other->slot.setX(900);
    probe->icons.loadItemIcon(probe->slot, "wpn_01");
    client().stage.pointerMoved({650, 450});
    // Closed without a settle() since its icon was asked for, so an icon still on its way must not
    // fill the holder afterwards.
    other->destroy();
    settle();
    EXPECT_EQ(othersHolder.childCount(), 0);
    EXPECT_EQ(holderOf(probe).childCount(), 1);
    EXPECT_TRUE(plate().isShown());

    probe->destroy();
    EXPECT_FALSE(plate().isShown());
}

TEST_F(Icons, AFailedIconLeavesItsHolderEmptyAndTheOthersArrive)
{
    server.damage("/assets/items/wpn_02.swf");
    const Clip row = Clip::container();
    // The good icon is asked for last, so a failure that stopped the ones behind it would show.
    for (const char* id : {"wpn_99999", "wpn_02", "wpn_01"})
        probe->icons.loadIconSWF("items", id, row.add(Clip::container(id)));
    settle();
    EXPECT_EQ(row["wpn_99999"].childCount(), 0);
    EXPECT_EQ(row["wpn_02"].childCount(), 0);
    EXPECT_EQ(row["wpn_01"].childCount(), 1);
}

TEST_F(Icons, ATooltipSaysWhatItsKindHasToSay)
{
    // The records have the same fields whatever their kind, so a line that is absent was left out
    // for the kind: the damage of 9 is told for a weapon and not for a hair.
    const auto item = [](const char* id) {
        return Value::record({{"id", id}, {"name", "Name"}, {"level", 7}, {"damage", 9}, {"description", "Words"}});
    };
    Value skill = item("skill_01");
    skill.set("cp_cost", 20).set("cooldown", 3);
    Library.constructData({item("wpn_01"), item("hair_01_0"), item("material_01")});
    SkillLibrary.constructData(Value::list({skill}));
    // The owned number is looked up by id, past the entry for material_02. It gives "Owned: 5" and
    // not the 3 that the icon's own id carries.
    Character.character_materials = "material_02:1,material_01:5";
    const Value pet = PetInfo.getPetStats("pet_01");

    const std::pair<QString, QString> cases[]{
        {"skill_01", "Name\n(Skill)\n\nLevel 7\nDamage: 9\nCP Cost: 20\nCooldown: 3\n\nWords"},
        {"wpn_01", "Name\n(Weapon)\n\nLevel 7\nDamage: 9\n\nWords"},
        {"hair_01_%s", "Name\n(Hair)\n\nLevel 7\n\nWords"},
        {"material_01:3", "Name\n(Material)\n\nLevel 7\nOwned: 5\n\nWords"},
        {"pet_01", "Ink Cat\n(Pet)\n\n" + pet["description"].toString()},
        {"ani_1", "(Dodge Animation)\nStep Aside"},
        {"gold_5000", "(Gold)\n5000 Gold"},
        {"tokens_5", "(Token)\n5 Tokens"},
        {"emblem", "(Emblem)\nEmblem"},
        {"face_01_0", "none"},
    };
    for (const auto& [id, words] : cases) {
        probe->icons.loadItemIcon(probe->slot, id);
        hover("slot");
        EXPECT_EQ(tooltip(), words);
        // Leaving the slot has to hide the plate, or the words of one id could pass for those of
        // the next.
        hover("btn");
        EXPECT_EQ(tooltip(), "none");
    }
}

TEST_F(Icons, AnItemsTooltipHasItsFirstLineAloneInGold)
{
    probe->icons.loadItemIcon(probe->slot, "gold_5");
    hover("slot");
    EXPECT_TRUE(plate()["label_txt"].html().endsWith(QString("\"%1\">(Gold)</font>\n5 Gold").arg(theme::goldLight)));
}

TEST_F(Icons, APlainTooltipIsReplacedAndGoesWithItsSubject)
{
    // Two ways for a tooltip to end. Hiding comes second because nothing shows the button again.
    for (const auto& end : {std::function([&] { probe->icons.clearDynamicTooltip(probe->button); }),
                            std::function([&] { probe->button.hide(); })}) {
        probe->icons.showDynamicTooltip(probe->button, "First");
        probe->icons.showDynamicTooltip(probe->button, "Second");
        // Leaves the button first, since the pointer is still on it in the second round and has to
        // enter it anew. The slot holds no icon here and has no words of its own.
        hover("slot");
        hover("btn");
        EXPECT_EQ(tooltip(), "Second");
        end();
        wait(40);
        EXPECT_EQ(tooltip(), "none");
    }
}

TEST_F(Icons, TheTooltipOpensUpAndRightUnlessTheStageEndsThere)
{
    double width = 350;
    // Reads width by reference, so the value set further down counts for the last checks.
    const auto place = [&] {
        return QRectF(plate().x(), plate().y(), width, plate()["label_txt"].textSize().height());
    };
    const QString words = QString("several words ").repeated(8);
    // Pairs a pointer with the corner of the tooltip that should touch it. At 1900 a width of 350
    // would reach 2250, past the stage's 1950, so the tooltip opens to the left and its right
    // corner meets the pointer. At a height of 20 there is no room above, so it hangs below.
    const std::pair<QPointF, QPointF (QRectF::*)() const> cases[]{{{500, 500}, &QRectF::bottomLeft},
                                                                  {{1900, 500}, &QRectF::bottomRight},
                                                                  {{100, 20}, &QRectF::topLeft},
                                                                  {{1900, 20}, &QRectF::topRight}};
    main().tooltip().show(words, {.fixedWidth = 350});
    for (const auto& [pointer, corner] : cases) {
        client().stage.pointerMoved(pointer);
        wait(20);
        EXPECT_LE(((place().*corner)() - pointer).manhattanLength(), 1) << pointer.x() << ", " << pointer.y();
    }
    EXPECT_LT(plate()["bg_mc"].width(), 400);

    main().tooltip().show(words, {.followMouse = false, .place = {300, 400}});
    width = plate()["label_txt"].textSize().width();
    // With followMouse off the plate has to stay at its place while the pointer moves away.
    client().stage.pointerMoved({900, 900});
    wait(40);
    EXPECT_LE((place().bottomLeft() - QPointF(300, 400)).manhattanLength(), 1);
    EXPECT_GT(place().width(), 800) << "without a width it is one line";
}

} // namespace
