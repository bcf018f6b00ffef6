/*
 * Dresses a bare figure through G_Character and Asset while the movies with the graphics are still
 * on their way. SlowPreloader keeps each request until the test calls arrive, so a test decides
 * what happens before, at and after the arrival, or lets the load fail with a null movie. What a
 * slot shows is then read back from the figure by class name and skin colour. Several tests also
 * count the requested paths and the log lines, because a movie should be asked for once and an
 * error told once.
 */
#include "legacy/client/graphic/A_BodySet.h"
#include "legacy/client/graphic/A_Face.h"
#include "legacy/client/graphic/A_Items.h"
#include "legacy/client/graphic/A_Sound.h"
#include "legacy/client/graphic/G_Character.h"
#include "legacy/client/items/Asset.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/utils/Mixer.h"
#include "legacy/utils/Out.h"
#include "platform/display/StageTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;
using testing::IsEmpty;

// Colours are 0xRRGGBB. The log writes them in decimal, so pale appears there as 16768460.
constexpr int pale = 0xffddcc, dark = 0x553322;

// Loads nothing until the test says what has come.
struct SlowPreloader : Preloader {
    // Only one callback is kept for each path, so a second request for a path still waiting would
    // push out the first; paths lists both.
    void dynamicLoad(const QString& path, const std::function<void(const LoadedMoviePtr&)>& done) override
    {
        paths << path;
        waiting[path] = done;
    }
    // The callback is taken out before it is called, so a path can arrive only once for each
    // request. Only a path that was asked for may arrive.
    void arrive(const QString& path, const LoadedMoviePtr& movie) { waiting.take(path)(movie); }

    QStringList paths;
    QHash<QString, std::function<void(const LoadedMoviePtr&)>> waiting;
};

// A movie whose classes all have some skin.
LoadedMoviePtr movieWith(const QStringList& classes)
{
    // Each class becomes a sprite with a single skin_color part, which is the part the dresser
    // tints.
    auto movie = std::make_shared<movie::Movie>();
    for (const QString& name : classes)
        movie->classes[name] =
            sketch::sprite({.tracks = {sketch::track("skin_color", sketch::plate())}, .className = name});
    return std::make_shared<LoadedMovie>(movie);
}

struct LegacyDressing : StageTest {
    LegacyDressing()
    {
        // The log is static and outlives a test, so lines of an earlier one would upset the exact
        // comparisons.
        Out::logger.clear();
        context.the<Outside>().preloader = preloader;
        context.the<Shell>().lib = movieWith({"LoadingMc"});
        context.the<GameTables>().WEAPON_DATA.set("wpn1", Value::record({{"swfName", "wpn_01"}}));
        // The face sits inside the head, which is why it is addressed as head.face.
        figure.add(Clip::container("head")).add(Clip::container("face"));
        for (const QString& name : limbs + QStringList{"skirt", "weapon", "back"})
            figure.add(Clip::container(name));
    }

    // The class of what a slot shows, and the colour of its skin.
    QString shown(const QString& slot) const { return graphicIn(slot).className(); }
    QColor skin(const QString& slot) const
    {
        // The tint is read from the offsets of the transform, which hold red, green and blue from
        // 0 to 255.
        const ColorTransform color = graphicIn(slot)["skin_color"].colorTransform();
        return QColor::fromRgb(int(color.offset[0]), int(color.offset[1]), int(color.offset[2]));
    }
    // A slot holds a holder, and the graphic is the holder's first child. The holder is there
    // before the movie has come; the graphic is not.
    Clip graphicIn(const QString& slot) const { return figure[slot].childAt(0).childAt(0); }

    // The order matters to the last test: dressing goes through the limbs in this order and stops
    // at one that is missing.
    const QStringList limbs{"upper_body",      "lower_body",      "left_upper_arm", "left_lower_arm",
                            "left_hand",       "left_upper_leg",  "left_lower_leg", "left_shoe",
                            "right_upper_arm", "right_lower_arm", "right_hand",     "right_upper_leg",
                            "right_lower_leg", "right_shoe"};
    Context context;
    const std::shared_ptr<SlowPreloader> preloader = std::make_shared<SlowPreloader>();
    const Clip figure = stage.root.add(Clip::container("figure"));
    G_Character& dresser = context.the<G_Character>();
};

TEST_F(LegacyDressing, ClothesAreOnAtOnceAndSeenWhenTheirMovieHasCome)
{
    dresser.setupBodySet(figure, "set1", 1, pale);
    // A body set does not remember a colour given before its movie is there, so the limbs below
    // are pale and not dark.
    dresser.setBodySetColor(figure, dark); // too early
    EXPECT_EQ(preloader->paths, QStringList{"swf/items/set_01_1.swf"});
    preloader->arrive("swf/items/set_01_1.swf", movieWith(limbs + QStringList{"skirt"}));
    for (const QString& limb : limbs + QStringList{"skirt"}) {
        EXPECT_EQ(shown(limb), limb);
        EXPECT_EQ(skin(limb), QColor::fromRgb(pale));
    }
    // 0 is black here and is applied like any other colour. The skirt is not a limb and keeps the
    // colour it was put on with.
    for (const int color : {dark, 0}) {
        dresser.setBodySetColor(figure, color);
        EXPECT_EQ(skin("left_hand"), QColor::fromRgb(QRgb(color)));
        EXPECT_EQ(skin("skirt"), QColor::fromRgb(pale));
    }

    // Put on with colour 0, a set is left untinted, and a later setBodySetColor does not change
    // that.
    dresser.setupBodySet(figure, "set1", 0, 0);
    // This movie has no skirt class, so the skirt from the set before stays in its slot.
    preloader->arrive("swf/items/set_01_0.swf", movieWith(limbs));
    dresser.setBodySetColor(figure, dark);
    EXPECT_EQ(graphicIn("left_hand")["skin_color"].colorTransform(), ColorTransform());
    EXPECT_EQ(shown("skirt"), "skirt"); // nobody took it off
    EXPECT_THAT(Out::logger, IsEmpty());
}

TEST_F(LegacyDressing, AFaceKeepsTheLastColourItWasGiven)
{
    dresser.setupFace(figure, "face_01", pale);
    // Unlike a body set, a face takes a colour given early and applies it on arrival.
    dresser.setFaceColor(figure, dark);
    preloader->arrive("swf/items/face_01.swf", movieWith({"face"}));
    EXPECT_EQ(skin("head.face"), QColor::fromRgb(dark));

    const Clip first = graphicIn("head.face");
    // The face already worn is not built again; its graphic stays and only takes the new colour.
    dresser.setupFace(figure, "face_01", pale);
    // For a face, 0 changes nothing, where a body set would turn black.
    dresser.setFaceColor(figure, 0);
    EXPECT_EQ(graphicIn("head.face"), first);
    EXPECT_EQ(skin("head.face"), QColor::fromRgb(pale));
    dresser.setupFace(figure, "face_02", pale);
    // The new face takes the old one's place at once, though its movie never comes in this test.
    EXPECT_EQ(figure["head.face"].childCount(), 1);
    EXPECT_NE(graphicIn("head.face"), first);
}

TEST_F(LegacyDressing, EachWhoHoldsAWeaponHasOneOfTheirOwn)
{
    dresser.setupWeapon(figure, "wpn1");
    const Clip icon = context.the<Asset>().getWeaponIcon("wpn1");
    // Until the movie has come, the icon shows the loading clip; afterwards its one child is the
    // real icon.
    EXPECT_EQ(icon.className(), "LoadingMc");
    EXPECT_EQ(icon.childCount(), 1);
    preloader->arrive("swf/items/wpn_01.swf", movieWith({"weapon", "icon"}));
    EXPECT_EQ(shown("weapon"), "weapon");
    EXPECT_EQ(icon.childCount(), 1);
    EXPECT_EQ(icon.childAt(0).className(), "icon");

    // Asked for after the arrival, the graphic is there at once, built anew from the movie already
    // loaded.
    const Clip other = context.the<Asset>().getWeaponGraphic("wpn1");
    EXPECT_EQ(other.childAt(0).className(), "weapon");
    EXPECT_NE(other.childAt(0), graphicIn("weapon"));
    // One request served the worn weapon, the icon and the separate graphic.
    EXPECT_EQ(preloader->paths.size(), 1);
}

TEST_F(LegacyDressing, WhatCannotBeLoadedIsAskedForAndToldOnce)
{
    const Clip icon = context.the<Asset>().getWeaponIcon("wpn1");
    dresser.setupFace(figure, "face_01", pale);
    // A null movie stands for a failed load.
    preloader->arrive("swf/items/wpn_01.swf", nullptr);
    preloader->arrive("swf/items/face_01.swf", nullptr);
    // The failure is remembered: this neither asks for the movie again nor adds a log line.
    dresser.setupWeapon(figure, "wpn1");
    EXPECT_EQ(icon.childCount(), 0);
    EXPECT_EQ(preloader->paths.size(), 2);
    // Takes the lines out while comparing, so that the check at the end sees only what follows.
    EXPECT_THAT(std::exchange(Out::logger, {}),
                ElementsAre("Out :: Error :: A_Weapon :: swf/items/wpn_01.swf can't be loaded",
                            "Out :: Error :: A_Face :: swf/items/face_01.swf can't be loaded"));

    // An unknown weapon gives an empty clip without a request or a log line.
    EXPECT_EQ(context.the<Asset>().getWeaponIcon("wpn404").childCount(), 0);
    dresser.setupBodySet(figure, "set1", 0, pale);
    preloader->arrive("swf/items/set_01_0.swf", movieWith(limbs));
    // The movie has come but has no icon class, so the clip stays empty and the log names the
    // movie.
    EXPECT_FALSE(context.the<Asset>().getClothingIcon("set1").childAt(0));
    EXPECT_THAT(Out::logger, ElementsAre("Out :: Error :: A_BodySet :: refreshDisplay :: displayIconList :: "
                                         "swf/items/set_01_0.swf has no icon"));
}

TEST_F(LegacyDressing, AFigureWithoutAHandIsDressedUpToThere)
{
    const auto isDressed = [this](const char* limb) { return figure[limb].childCount() > 0; };
    // Renaming hides the hand from the lookup. The lower arm comes before it and is dressed; the
    // upper leg and the skirt come after it and are not.
    figure["left_hand"].setName("left_hook");
    dresser.setupBodySet(figure, "set1", 1, pale);
    EXPECT_TRUE(isDressed("left_lower_arm"));
    EXPECT_FALSE(isDressed("left_upper_leg"));
    EXPECT_FALSE(isDressed("skirt"));
    EXPECT_THAT(
        Out::logger,
        ElementsAre("Out :: Error :: G_Character :: setupBodySet :: figure :: set1 :: 16768460 :: no left_hand"));
}

} // namespace
