/*
 * Dresses real figures and heads through OutfitManager and inspects the resulting clips: which
 * pieces hang in which holder, in what order, and how their regions are tinted. A test states an
 * outfit with wear(), which also waits for the loads; those that call the manager directly must
 * call awaitLoads() before they look. Missing pieces such as "hair_lost" show what happens when a
 * load fails.
 */
#include "app/figures/FigureTest.h"

namespace {

QStringList namesIn(const Clip& holder)
{
    QStringList names;
    for (const Clip& child : holder.children())
        names << child.name();
    return names;
}

// The tints of all regions of that name, each once; "drawn" for one that has none.
QStringList tintsOf(const Clip& clip, const QString& region)
{
    QStringList tints;
    if (const ColorTransform color = clip.colorTransform(); clip.name() == region)
        tints << (color == ColorTransform() ? "drawn"
                                            : QColor(color.offset[0], color.offset[1], color.offset[2]).name());
    // Goes on below a matching clip too, since regions of one name may lie in several pieces.
    for (const Clip& child : clip.children())
        tints << tintsOf(child, region);
    tints.removeDuplicates();
    return tints;
}

// The items of the world that are drawn with a cape, with back hair, and over the face.
const QString capedSet = "set_03_0", longHair = "hair_03_0", mask = "hair_05_0";

class Dressing : public FigureTest {
protected:
    void wear(const Outfit& outfit)
    {
        manager.fillOutfit(figure, outfit);
        awaitLoads();
    }

    const Clip figure = create("CharFigure");
    OutfitManager manager;
};

} // namespace

TEST_F(Dressing, EveryHolderGetsItsPieceForThePlayersGender)
{
    Character.character_gender = 1;
    manager.fillOutfitSelf(figure);
    awaitLoads();
    EXPECT_EQ(requested, QStringList({"items/wpn_01.swf", "items/back_01.swf", "items/set_01_1.swf",
                                      "items/hair_01_1.swf", "items/face_01_1.swf"}));
    // A piece takes the last part of its holder's path as its name: the one in "head.hair" is
    // called "hair". One name in the list also proves that nothing was placed twice.
    for (const QString& holder : OutfitManager::char_bodyArray + QStringList{"weapon", "head.hair", "head.face"})
        EXPECT_EQ(namesIn(figure[holder]), QStringList{holder.section('.', -1)});

    const Clip hair = figure["head.hair.hair"], weapon = figure["weapon.weapon"];
    // A hair that can't be loaded leaves the old one in place, while the new weapon removes its
    // predecessor.
    wear({.weapon = "wpn_02", .hair = "hair_lost"});
    EXPECT_EQ(figure["head.hair"].childAt(0), hair);
    EXPECT_FALSE(weapon.parent());
}

TEST_F(Dressing, EachColourReachesItsOwnRegion)
{
    // Colours are decimal numbers in pairs. "null" leaves a region as drawn and 255 is #0000ff.
    // For the skin, 16711680 (#ff0000) goes to the body and 65280 (#00ff00) to the head.
    Character.character_color_hair = "null|255";
    wear({.set = "set_01_0", .hair = longHair, .face = "face_01_0", .skin_colors = "16711680|65280"});
    EXPECT_EQ(tintsOf(figure, "hair_color_1"), QStringList{"drawn"});
    EXPECT_EQ(tintsOf(figure, "hair_color_2"), QStringList{"#0000ff"});
    EXPECT_EQ(tintsOf(figure["head"], "skin_color"), QStringList{"#00ff00"});
    // With the head gone, the search meets the body's skin alone.
    figure["head"].removeFromParent();
    EXPECT_EQ(tintsOf(figure, "skin_color"), QStringList{"#ff0000"});

    // Recolours the hair already worn. Here 0 means black, unlike "null".
    manager.setHairColors("0|16777215");
    EXPECT_EQ(tintsOf(figure, "hair_color_1"), QStringList{"#000000"});
    EXPECT_EQ(tintsOf(figure, "hair_color_2"), QStringList{"#ffffff"});
}

TEST_F(Dressing, ACapeStaysAboveTheBackItemAndGoesWithItsSet)
{
    wear({.set = capedSet});
    // Later children are drawn on top, so a back item that arrives after the cape has to be put
    // beneath it.
    wear({.back_item = "back_01"});
    wear({.back_item = "back_02"});
    EXPECT_EQ(namesIn(figure["back"]), QStringList({"back_item", "__setBack"}));

    wear({.set = "set_01_0"});
    EXPECT_EQ(namesIn(figure["back"]), QStringList{"back_item"});
}

TEST_F(Dressing, AHairStyleLeavesNothingBehind)
{
    wear({.hair = mask, .face = "face_01_0"});
    // This hair covers the face, which must reappear with the next style.
    EXPECT_FALSE(figure["head.face"].isVisible());
    wear({.hair = longHair});
    EXPECT_TRUE(figure["head.face"].isVisible());
    EXPECT_EQ(figure["back_hair"].childCount(), 1);
    wear({.hair = "hair_01_0"});
    EXPECT_EQ(figure["back_hair"].childCount(), 0);
}

TEST_F(Dressing, WhatIsNoLongerWantedIsNotPlaced)
{
    // Replaced before its load is awaited: the long hair may not land on the figure when it
    // arrives late.
    manager.fillOutfit(figure, {.hair = longHair});
    wear({.hair = "hair_lost"});
    EXPECT_FALSE(figure["head.hair"].find("hair"));

    // Fetched before destroy(), which empties the figure, so that the holder can still be
    // examined.
    const Clip holder = figure["weapon"];
    manager.fillOutfitSelf(figure);
    manager.destroy();
    awaitLoads();
    EXPECT_EQ(holder.childCount(), 0);
    EXPECT_EQ(figure.childCount(), 0);
}

TEST_F(Dressing, HeadsAreFilledInTurnAlsoAfterALostHair)
{
    const Clip first = create("CharHead"), second = create("CharHead");
    manager.fillHead(first, "hair_lost", "face_01_0", "0|0", "0|255");
    manager.fillHead(second, longHair);
    awaitLoads();
    EXPECT_EQ(tintsOf(first, "skin_color"), QStringList{"#0000ff"});
    EXPECT_EQ(second["face"].childCount(), 0);

    // awaitLoads() doesn't move the clock, so the time for the second head's turn is added by
    // hand.
    Clock::instance().advance(200);
    awaitLoads();
    EXPECT_EQ(second["back_hair"].childCount(), 1);
    // Without colours given, a head's hair turns black, although the player's own are "null|null".
    EXPECT_EQ(tintsOf(second, "hair_color_1"), QStringList{"#000000"});

    manager.fillHead(second, longHair);
    // Throws away the load of the head in turn. The next head must be filled nevertheless.
    LoadQueue::named("assets").clear();
    manager.fillHead(first, longHair);
    awaitLoads();
    EXPECT_EQ(first["hair"].childCount(), 1);
}
