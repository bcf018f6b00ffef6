// The compiled assets against the records that they were made from.
#include "moviec/Desk.h"
#include "moviec/assets/Catalog.h"
#include "moviec/assets/Effect.h"
#include "platform/display/Stage.h"
#include "platform/draw/Renderer.h"
#include "platform/io/Files.h"
#include "platform/movie/Swf.h"
#include "support/Checkout.h"
#include "support/Printers.h"

#include <QTemporaryDir>

using namespace moviec;

namespace {

movie::MoviePtr compiled(const QString& path)
{
    // A failure becomes an exception with the reader's own message, which ends the test there, so
    // callers can use the movie without a check.
    const Result<movie::MoviePtr> movie = swf::readFile(inContent(path));
    if (!movie)
        throw std::runtime_error(movie.error().toStdString());
    return *movie;
}

std::vector<Asset> assetsIn(const QString& folder)
{
    std::vector<Asset> assets = listAssets(inContent(""));
    // The argument is the start of a path and need not be a whole folder: "items/wpn" takes the
    // files in items whose names begin with wpn.
    std::erase_if(assets, [&](const Asset& asset) { return !asset.path.startsWith("server/assets/" + folder); });
    // The tests loop over this list, so a prefix that matches nothing would otherwise let them
    // pass without looking at one asset.
    EXPECT_FALSE(assets.empty());
    return assets;
}

int paintedIn(const QImage& picture, const QRect& area)
{
    int painted = 0;
    // A QRect's bottom and right are its last pixels, so both loops include them. The area has to
    // lie within the picture.
    for (int y = area.top(); y <= area.bottom(); ++y)
        for (int x = area.left(); x <= area.right(); ++x)
            painted += qAlpha(picture.pixel(x, y)) > 40;
    return painted;
}

// The effect is there on the frames on which the battle lifts it and takes it down, and at no other time.
void expectFullScreenAt(const Clip& clip, const Value& frames)
{
    // An attack or skill without a full-screen effect has no such record, and there is nothing to
    // compare.
    if (frames.isNone())
        return;
    // Records count frames from 0 and clips from 1: index 937 is frame 938.
    const int add = frameOfIndex(frames["add"].toInt()), remove = frameOfIndex(frames["remove"].toInt());
    // Looks at both sides of both edges. With add at 10 and remove at 20, the effect must be
    // missing on 9, there on 10 and 20, and missing again on 21.
    for (const int frame : {add - 1, add, remove, remove + 1}) {
        // An effect may last until the clip's final frame, and then there is no frame after it to
        // look at.
        if (frame > clip.totalFrames())
            continue;
        clip.gotoAndStop(frame);
        EXPECT_EQ(bool(clip.find("fullScreenEffect")), frame >= add && frame <= remove) << frame;
    }
}

std::string nameOf(const testing::TestParamInfo<const char*>& info)
{
    // GoogleTest allows only letters, digits and underscores in the name of a parameter, so
    // "items/wpn" becomes "items_wpn".
    return QString(info.param).replace('/', '_').toStdString();
}

} // namespace

class Icons : public testing::TestWithParam<const char*> {};

// Drawn at half size with a margin: the icon's box is 5,5 to 55,55.
TEST_P(Icons, NoneIsEmptyClippedOrTheSameAsItsNeighbour)
{
    // Starts as a null image, which no drawn icon equals, so the first asset passes. After that
    // each icon is compared with the one just before it, not with all the others.
    QImage neighbour;
    for (const Asset& asset : assetsIn(GetParam())) {
        SCOPED_TRACE(asset.path.toStdString());
        const QImage picture =
            drawClip(Clip::of(*compiled(asset.path), "icon"), {60, 60}, QTransform(0.5, 0, 0, 0.5, 5, 5));
        // Takes in pixels 4 to 55 both ways, which leaves one pixel around the box for smoothed
        // edges.
        const int inside = paintedIn(picture, {4, 4, 52, 52});
        EXPECT_GT(inside, 120);
        // Equal counts mean that nothing is painted in the margin, so the icon doesn't reach out
        // of its box.
        EXPECT_EQ(paintedIn(picture, picture.rect()), inside);
        EXPECT_FALSE(picture == neighbour);
        neighbour = picture;
    }
}

INSTANTIATE_TEST_SUITE_P(Assets, Icons,
                         testing::Values("items/wpn", "items/set", "items/hair", "items/face", "items/back",
                                         "items/accessory", "materials", "essentials", "consumables", "skill_icons",
                                         "enemy", "npcs", "pets"),
                         nameOf);

TEST(Assets, ClothesAndWigsWithColoursOfTheirOwnDifferFromTheDrawing)
{
    const auto iconAt = [](const QString& path) {
        return drawClip(Clip::of(*compiled(path), "icon"), {50, 50}, QTransform::fromScale(0.5, 0.5));
    };
    for (const char* kind : {"items/set", "items/hair"}) {
        // Filled in a pass of its own, since a recoloured asset may come in the list before the
        // plain one with the same picture.
        QHash<QString, QImage> asDrawn;
        for (const Asset& asset : assetsIn(kind))
            if (!asset.record["art"].has("main"))
                asDrawn[asset.record["art"]["picture"].toString()] = iconAt(asset.path);
        for (const Asset& asset : assetsIn(kind)) {
            if (!asset.record["art"].has("main"))
                continue;
            SCOPED_TRACE(asset.path.toStdString());
            // Where no plain asset has this picture, value() gives a null image and the comparison
            // holds by itself.
            EXPECT_FALSE(iconAt(asset.path) == asDrawn.value(asset.record["art"]["picture"].toString()));
            EXPECT_FALSE(Clip::of(*compiled(asset.path)).find("hair").find("hair_color_1"));
        }
    }
}

// The tests here that move clips from frame to frame hold a Stage for their whole length.
// GoogleTest builds the fixture anew for each parameter, so each kind of fighter gets its own.
class Fighters : public testing::TestWithParam<const char*> {
    Stage stage;
};

TEST_P(Fighters, ClipsAgreeWithTheirAttacks)
{
    // The members that each kind must have at its root. The width is checked as well, so an empty
    // clip under the right name doesn't pass.
    const QHash<QString, QStringList> pictures{{"enemy", {"enemy_head", "StaticFullBody", "StatichuntingHouse"}},
                                               {"npcs", {"npc_head", "StaticFullBody"}},
                                               {"pets", {"pet_head", "PetStaticFullBody", "Skill_0", "Skill_5"}}};
    for (const Asset& asset : assetsIn(GetParam())) {
        SCOPED_TRACE(asset.path.toStdString());
        const Clip root = Clip::of(*compiled(asset.path));
        for (const QString& name : pictures[GetParam()])
            EXPECT_GT(root.find(name).width(), 20) << name.toStdString();
        // The clip that fights is the member named after the record's id; the pictures above stand
        // beside it.
        const Clip clip = root.find(asset.record["id"].toString());
        for (const char* label : {"standby", "dodge", "hit", "dead"})
            EXPECT_TRUE(clip.hasLabel(label)) << label;
        for (const Value& attack : asset.record["attacks"]) {
            // A hit has to fall strictly inside its animation: in one from frame 20 to 40, only 21
            // to 39 will do.
            const Clip::FrameRange range = clip.labelFrames(attack["animation"].toString());
            for (const Value& hit : attack["anims"]["hit"])
                EXPECT_THAT(frameOfIndex(hit.toInt()),
                            testing::AllOf(testing::Gt(range.start), testing::Lt(range.end)));
            expectFullScreenAt(clip, attack["anims"]["fullscreen"]);
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Assets, Fighters, testing::Values("enemy", "npcs", "pets"), nameOf);

TEST(Assets, SkillClipsHaveTheMembersThatTheirFramesCallFor)
{
    const Stage stage;
    for (const Asset& asset : assetsIn("skills/")) {
        const Value anims = asset.record["anims"];
        if (!anims.has("splash") && !anims.has("bunshin") && !anims.has("effects"))
            continue;
        SCOPED_TRACE(asset.path.toStdString());
        const Clip clip = Clip::of(*compiled(asset.path), asset.record["id"].toString());
        // Moves the clip before it looks, because a member can be found only while the clip stands
        // on a frame that has it. The clip stays on that frame afterwards.
        const auto memberAt = [&](const Value& index, const QString& name) {
            clip.gotoAndStop(frameOfIndex(index.toInt()));
            return clip.find(name);
        };
        // The test for "splash" comes first in the condition, so a skill without one is neither
        // moved nor searched.
        for (const char* portrait : {"splash_0.head.hair", "splash_1.head.hair"})
            EXPECT_TRUE(!anims.has("splash") || memberAt(0, "splash").find(portrait));
        // The members' names count from 1 and the list of frames from 0: shandow2 has to be there
        // at the list's entry 1.
        for (int number = 1; number <= anims["bunshin"].size(); ++number)
            EXPECT_TRUE(memberAt(anims["bunshin"][number - 1], "shandow" + QString::number(number)).find("weapon"));
        for (const Value& flying : anims["effects"])
            EXPECT_TRUE(memberAt(flying["add"], flying["name"].toString()));
    }
}

TEST(Assets, SkillClipsAgreeWithTheirFrames)
{
    const Stage stage;
    QSet<QString> seen;
    for (const Asset& asset : assetsIn("skills/")) {
        SCOPED_TRACE(asset.path.toStdString());
        // Stands before the skip below, so the file of each skill is looked for, even if its clip
        // isn't opened.
        ASSERT_TRUE(QFile::exists(inContent(asset.path)));
        const Value anims = asset.record["anims"];
        // Skills with the same effect and the same text for their hits count as one kind. Only the
        // first of a kind is compiled and stepped through.
        const QString kind = asset.record["art"]["effect"].toString() + anims["hit"].toString();
        if (anims.isNone() || seen.contains(kind))
            continue;
        seen << kind;

        const Clip clip = Clip::of(*compiled(asset.path), asset.record["id"].toString());
        // Both the weapon and the number of children are taken before the clip is first moved; the
        // checks below measure against this state.
        const Clip weapon = clip.find("weapon");
        const int atRest = clip.childCount();
        for (const Value& hit : anims["hit"]) {
            ASSERT_LT(frameOfIndex(hit.toInt()), clip.totalFrames());
            clip.gotoAndStop(frameOfIndex(hit.toInt()));
            // The scroll doesn't count as something to see. With 8 children at rest, 9 are enough
            // without a scroll, but with one there have to be 10.
            EXPECT_GT(clip.childCount(), atRest + bool(clip.find("scroll"))) << "nothing shows at the hit";
        }
        expectFullScreenAt(clip, anims["fullscreen"]);
        // Back to the start after all the jumps, to see that the weapon is still the same object
        // and not a new one in its place. The test of weapon itself keeps two missing clips from
        // counting as equal.
        clip.gotoAndStop(1);
        EXPECT_TRUE(weapon && clip.find("weapon") == weapon) << "it would have to be dressed again";
    }
}

// By the scroll, which a player sees as the skill begins. Many share all else.
TEST(Assets, SkillsWithPicturesOfTheirOwnLookDifferent)
{
    const Stage stage;
    // From the pixels of a scroll to the name of the picture that first gave them.
    QHash<QByteArray, QString> pictures;
    for (const Asset& asset : assetsIn("skills/")) {
        const Value art = asset.record["art"];
        if (!art.has("effect") || art.has("studs")) // a higher rank has that of the first
            continue;
        SCOPED_TRACE(asset.path.toStdString());
        const Clip clip = Clip::of(*compiled(asset.path), asset.record["id"].toString());
        clip.gotoAndStop(frameOfIndex(art["first"].toInt()));
        // The scroll has frames of its own. It is moved apart from the skill's clip, so that all
        // are compared at the same moment.
        clip["scroll"].gotoAndStop(12);
        const QImage shown = drawClip(clip["scroll"], {60, 70}, QTransform(0.25, 0, 0, 0.25, 30, 4));
        // The image has 60 by 70, or 4200 pixels, so over two thirds of it must be painted.
        EXPECT_GT(paintedIn(shown, shown.rect()), 2900);
        // This constructor copies the bytes, so the key outlives the image.
        const QByteArray pixels(reinterpret_cast<const char*>(shown.bits()), shown.sizeInBytes());
        const QString picture = art["picture"].toString();
        // Pixels not seen before fall back to this picture's own name and pass. Pixels seen before
        // must have come from the same picture, so two skills may share a scroll only if they
        // share its name.
        EXPECT_EQ(pictures.value(pixels, picture), picture);
        pictures[pixels] = picture;
        clip.gotoAndStop(frameOfIndex(art["last"].toInt()));
        // By the frame of "last" the scroll must already be gone.
        EXPECT_FALSE(clip.find("scroll"));
    }
}

TEST(Assets, AnEffectsWrongPartIsToldWhereItIsNamed)
{
    const QTemporaryDir art;
    files::write(art.filePath("effects/effects.svg"), R"(<svg><g id="leaf_1"/></svg>)");
    // The line breaks inside the raw string count: the layer with the unknown part is on the third
    // line of the file, and the message has to say so.
    files::write(art.filePath("effects/effects.json"), R"({"effects": {"gust": {"frames": 9, "layers": [
        {"part": "leaf_1", "keys": [[1, 0, 0, 1, 1, 0, 1, "linear"]]},
        {"part": ["leaf_1", "leef_2"], "hold": 2, "keys": [[1, 0, 0, 1, 1, 0, 1, "linear"], [9, 0, 0, 1, 1, 0, 1, "in"]]}]}}})");
    Sources sources(art.path());
    Desk desk(sources, {});
    // Made outside the checked call, so the error has to come from show() and not from loading the
    // effect.
    Effect gust(desk, "gust");
    Scene scene;
    EXPECT_THAT([&] { gust.show(scene, {.first = 1, .last = 9}); },
                testing::ThrowsMessage<Error>("effects/effects.json:3: no part is called \"leef_2\""));
}

TEST(Assets, BackgroundsCoverTheShakingStageOnceWidened)
{
    for (const Asset& asset : assetsIn("mission")) {
        const Clip picture = Clip::of(*compiled(asset.path)).find("BattleBG");
        picture.setWidth(picture.width() + 100);
        // The new width is a scale on the picture itself, so it shows only in the bounds measured
        // from a parent.
        const Clip holder = Clip::container();
        holder.add(picture);
        // The 100 added to a stage of 1920 by 1080 makes 2020 by 1080. The rectangle runs from 1
        // to 2019 and from 1 to 1079, which forgives one pixel at each edge.
        EXPECT_TRUE(picture.boundsIn(holder).contains(QRectF(1, 1, 2018, 1078))) << asset.path.toStdString();
    }
}

TEST(Assets, CharacterCreationFindsAllThatItOffers)
{
    QStringList ids{"wpn_01", "back_00", "back_01", "set_01_0", "set_01_1", "face_01_0", "face_01_1"};
    for (int style = 1; style <= 18; ++style)
        for (const int gender : {0, 1})
            ids << QString::asprintf("hair_%02d_%d", style, gender);
    for (const QString& id : ids)
        EXPECT_TRUE(QFile::exists(inContent("server/assets/items/" + id + ".swf"))) << id.toStdString();
}

TEST(Assets, TheCharacterClipHasTheSectionsThatTheBattleCountsOn)
{
    const Stage stage;
    const Clip clip = Clip::of(*compiled("app/game/CharacterModel.swf"), "CharacterModel");
    EXPECT_EQ(clip.labelFrames("attack_11").end, 938); // further stances follow, and loop by themselves
    // The index, from 0, of the last frame of each section, grouped by the part of its label
    // before the first underscore.
    const QHash<QString, QList<int>> lastIndexes{{"standby", {32, 453, 831, 880}},
                                                 {"run", {45}},
                                                 {"attack", {77, 112, 142, 171, 203, 231, 259, 518, 795, 907, 937}},
                                                 {"dodge", {283, 598, 643, 693, 717, 861}},
                                                 {"hit", {299}},
                                                 {"dead", {319, 481}},
                                                 {"win", {338, 578}},
                                                 {"stand", {339}},
                                                 {"smoke", {365}},
                                                 {"charge", {396}},
                                                 {"item", {425}}};
    for (auto kind = lastIndexes.cbegin(); kind != lastIndexes.cend(); ++kind) {
        for (const int index : *kind) {
            // Kept in a variable because next and the one before it point into this list.
            const auto labels = clip.labels();
            // Finds the first label after the frame, so the one before it names the section that
            // the frame is in. This needs the labels in order of their frames. For "run", index 45
            // is frame 46, and the next label must start at 47.
            const auto next = std::ranges::upper_bound(labels, frameOfIndex(index), {}, &movie::Label::frame);
            EXPECT_EQ(std::prev(next)->name.section('_', 0, 0), kind.key()) << index;
            EXPECT_EQ(next == labels.end() ? 939 : next->frame, frameOfIndex(index) + 1);
        }
    }
    for (const Value& pose : readTable(inContent(""), "animation")) {
        EXPECT_TRUE(clip.hasLabel(pose["label"].toString()));
        // A pose needs both a label in this clip and a movie of its own, whose symbol has the same
        // name as the file.
        const QString id = pose["id"].toString();
        EXPECT_GT(Clip::of(*compiled("app/game/" + id + ".swf"), id).width(), 20);
    }
    for (const Asset& weapon : assetsIn("items/wpn"))
        EXPECT_TRUE(clip.hasLabel(weapon.record["attack_type"].toString()));
}

TEST(Assets, TheWeaponStaysInTheHandUntilItIsThrown)
{
    const Stage stage;
    const Clip clip = Clip::of(*compiled("app/game/CharacterModel.swf"), "CharacterModel");
    // Taken once, before the clip moves. The check of the parent at each frame would fail if the
    // timeline took this weapon off or put another in its place.
    const Clip weapon = clip["weapon"], hand = clip["right_hand"];
    for (int frame = 1; frame <= clip.totalFrames(); ++frame) {
        clip.gotoAndStop(frame);
        ASSERT_EQ(weapon.parent(), clip);
        const bool thrown = clip.currentLabel() == "attack_08" && frame > 503;
        // The distance is between the origins of the two clips and says nothing of their outlines.
        // The sections of dying are left out along with the throw.
        if (!thrown && clip.currentLabel() != "dead" && clip.currentLabel() != "dead_02") {
            EXPECT_LT(QLineF(weapon.position(), hand.position()).length(), 30) << frame;
        }
    }
}
