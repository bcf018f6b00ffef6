/*
 * Plays hand-built clips under a PreviewManager and checks what the record's frame numbers set
 * off: full-screen effects, hidden parts, flying pieces and the return to rest. open() builds the
 * clip and its preview, play() moves the shared clock by frames, and the effects appear in a
 * container apart from the clip. A record with a skill_id plays through to its last frame; one
 * without it returns to "standby".
 */
#include "app/figures/PreviewManager.h"

#include "app/figures/FigureTest.h"

namespace {

// Stands in its parent from frame 1 to the given one; its own length is independent of that.
movie::Track child(const QString& name, int frames, int until, std::vector<movie::Track> tracks = {})
{
    return {std::make_shared<movie::Sprite>(movie::Sprite{frames, std::move(tracks)}), name, 1, until, {{}}};
}

class Preview : public FigureTest {
protected:
    // Thirty frames, which the record may call a skill or an enemy.
    void open(const QByteArray& record)
    {
        const movie::Sprite sprite{30,
                                   {child("fullScreenEffect", 50, 30), child("weapon", 1, 30), child("star", 4, 30),
                                    child("shandow1", 1, 30, {child("weapon", 1, 1)}),
                                    child("splash", 1, 30, {child("splash_0", 1, 1), child("splash_1", 1, 1)})},
                                   {{"standby", 1}, {"attack_01", 11}, {"dead", 21}}};
        Character.character_hair.clear(); // it has no head
        clip = stage.root.add(Clip::of(std::make_shared<const movie::Sprite>(sprite)));
        // A second call destroys the earlier preview before the new one is used.
        preview.emplace(screens, clip, parsed(record));
    }

    // A frame lasts 25 ms at 40 frames a second.
    static void play(int frames) { Clock::instance().advance(25 * frames); }

    const Clip screens = stage.root.add(Clip::container());
    Clip clip;
    std::optional<PreviewManager> preview;
};

} // namespace

TEST_F(Preview, ASkillPlaysThroughOnceAndAgain)
{
    // The 99 lies beyond the clip's thirty frames and must do no harm.
    open(R"({"skill_id": "skill_1", "anims": {"hit": [99], "fullscreen": {"add": 4, "remove": 9, "scale": 1.5},
             "splash": {"add": 2}, "bunshin": [3, 6], "effects": [{"add": 5, "name": "star", "type": "fly"}]}})");
    EXPECT_EQ(clip.scaleX(), -0.7);
    for (int time = 0; time < 2; ++time) {
        clip.gotoAndPlay(2);
        // From frame 2 to 5, just past the 4 at which the effect is added.
        play(3);
        const Clip effect = screens.childAt(0);
        EXPECT_EQ(effect.name(), "fullScreenEffect");
        // A skill's effect keeps its size in spite of the 1.5 in the record.
        EXPECT_EQ(effect.scaleX(), 1);
        if (time == 1) {
            EXPECT_TRUE(effect.isPlaying());
            // On the second run the effect must begin afresh and not go on from where it was.
            EXPECT_LE(effect.currentFrame(), 2);
        }
        // Frame 10 is past the 9 at which the effect is removed.
        play(5);
        EXPECT_EQ(screens.childCount(), 0);
        play(40);
        EXPECT_EQ(clip.currentFrame(), 30);
    }
    awaitLoads();
    EXPECT_EQ(clip["weapon"].childCount(), 1);
    EXPECT_EQ(clip["shandow1.weapon"].childCount(), 1);
    EXPECT_TRUE(clip["splash.splash_0"].isVisible());
    EXPECT_FALSE(clip["splash.splash_1"].isVisible());
    // The piece has flown to a fixed point of the stage; the tolerance is for rounding.
    EXPECT_LT(QLineF(clip["star"].toStage({}), {1200, 800}).length(), 0.1);
}

TEST_F(Preview, AStickFigureIsNotDressed)
{
    Character.is_stickman = true;
    open(R"({"skill_id": "skill_1"})");
    awaitLoads();
    EXPECT_EQ(requested, QStringList());
}

TEST_F(Preview, AnEnemyComesBackToItsStand)
{
    // The list of attacks may contain null, which is passed over.
    open(R"({"attacks": [null, {"animation": "attack_01", "anims": {"fullscreen": {"add": 12}}}]})");
    for (const char* label : {"standby", "attack_01", "dead"}) {
        clip.gotoAndPlay(label);
        // Each label spans ten frames. Eight steps stay inside it, from 11 to 19 for the attack,
        // and three more cross its end, where the clip must go to "standby" and not run into the
        // next label. The attack's effect, added at 12, goes with it.
        play(8);
        EXPECT_EQ(clip.currentLabel(), label);
        EXPECT_EQ(screens.childCount() == 1 && screens.childAt(0).scaleX() == 2, label == QString("attack_01"));
        play(3);
        EXPECT_EQ(clip.currentLabel(), "standby");
        EXPECT_EQ(screens.childCount(), 0);
    }
}

TEST_F(Preview, AStalledClipIsBroughtToRest)
{
    struct Case {
        const char* record;
        int stalledAt;
        bool movesOn;
    };
    for (const auto [record, stalledAt, movesOn] : {Case{R"({"skill_id": ""})", 15, true},
                                                    {R"({"skill_id": ""})", 1, false},
                                                    {"{}", 15, true},
                                                    {"{}", 5, false}}) {
        open(record);
        clip.gotoAndStop(stalledAt);
        // A stop of 60 frames is still tolerated; within three more the clip is moved on, unless
        // it already rests, at a skill's first frame or inside an enemy's "standby".
        play(60);
        EXPECT_EQ(clip.currentFrame(), stalledAt);
        play(3);
        EXPECT_EQ(clip.currentFrame() != stalledAt, movesOn) << record << stalledAt;
    }
}

TEST_F(Preview, ItsFullScreenEffectEndsWithIt)
{
    open(R"({"skill_id": "skill_1", "anims": {"fullscreen": {"add": 2, "remove": 20}}})");
    // The jump passes frame 2, so the effect is there without a step of the clock.
    clip.gotoAndPlay(3);
    ASSERT_EQ(screens.childCount(), 1);
    preview->destroy();
    // A second call must be harmless.
    preview->destroy();
    EXPECT_EQ(screens.childCount(), 0);
}
