// The clips that every kind of battle shares, without a battle.
#include "Storage/AnimationLibrary.h"
#include "Storage/EnemyInfo.h"
#include "Storage/NpcInfo.h"
#include "Storage/PetInfo.h"
#include "Storage/SkillLibrary.h"
#include "multiplayer/battle/CharacterModelBase.h"
#include "multiplayer/battle/FullScreenLayer.h"
#include "multiplayer/battle/PetModelBase.h"
#include "multiplayer/battle/SkillHandlerBase.h"
#include "support/GameTest.h"

namespace {

using combat::Team;

// 1000 ms at 40 frames a second. wait() takes milliseconds, so 4 * timeOfOneFrame lets four frames
// go by.
constexpr int timeOfOneFrame = 25;

// Builds a movie in memory, so that a test can set its length, its labels and what lies on it
// without a file.
movie::SpritePtr timeline(int frames, std::vector<movie::Track> tracks = {}, std::vector<movie::Label> labels = {})
{
    return std::make_shared<movie::Sprite>(movie::Sprite{frames, std::move(tracks), std::move(labels)});
}

// Writes "h" for a hit and "." for the end.
class NotingSkill : public SkillHandlerBase {
public:
    using SkillHandlerBase::SkillHandlerBase;

    QString notes;
    // Read through getTarget(), so it has to be set before setPositionAndAttack() works out where
    // to stand.
    int target = 0;
    // Takes the place of the stage: the full-screen effect is moved in here, where a test can find
    // and count it.
    Clip screens = Clip::container();

private:
    void handleHitAnimation() override { notes += 'h'; }
    void handleEndAnimation() override
    {
        // The base does its work first, so a \".\" in the notes means that the ending is complete.
        SkillHandlerBase::handleEndAnimation();
        notes += '.';
    }
    void addFullScreen() override
    {
        SkillHandlerBase::addFullScreen();
        // Moves the effect out of the skill's own clip into `screens`; removeFullScreen() undoes
        // this through the same layer.
        layer.add(skill_mc, screens);
    }
    void removeFullScreen() override { layer.remove(); }
    int getTarget() const override { return target; }

    FullScreenLayer layer;
};

// The counterpart of NotingSkill for creatures, with the same two marks, so that runOut() serves
// both.
class NotingCreature : public PetModelBase {
public:
    using PetModelBase::PetModelBase;

    QString notes;

private:
    void attackHit() override { notes += 'h'; }
    void attackFinish() override
    {
        PetModelBase::attackFinish();
        notes += '.';
    }
};

class BattleBases : public GameTest {
protected:
    // Each movie of the folder that has a clip named by its id.
    void forEachClip(const QString& folder, const std::function<void(const QString& id, const Clip&)>& check)
    {
        // Counts the clips that were really checked. Without the expectation at the end, an empty
        // or misnamed folder would pass.
        int seen = 0;
        for (const QFileInfo& file : QDir(inContent("server/assets/" + folder)).entryInfoList({"*.swf"})) {
            LoadQueue queue;
            Clip clip;
            // The callback fills `clip`, so settle() has to come before it is read. A failed
            // assertion leaves just the callback: the failure is noted, the clip stays empty and
            // the file is passed over.
            queue.add({folder + '/' + file.fileName()}, [&](const Loaded& loaded) {
                ASSERT_EQ(loaded.error, "");
                clip = Clip::of(*loaded.movie, file.baseName());
            });
            settle();
            if (clip && ++seen)
                check(file.baseName(), clip);
        }
        EXPECT_GT(seen, 0) << folder.toStdString();
    }

    // `notes` refers to the member that the handlers write to while the clip is stepped. The loop
    // ends at the \".\" or after as many steps as the clip has frames, so a clip without an end
    // can't hold it. No time has to pass.
    static void runOut(const Clip& clip, const QString& notes)
    {
        for (int frames = clip.totalFrames(); frames > 0 && !notes.endsWith('.'); --frames)
            clip.nextFrame();
    }
};

TEST_F(BattleBases, ASkillStepsUpByItsKeyAndTheTwoSlots)
{
    // The keys occur with both spellings, meele and melee. An empty key does the same as startpos
    // and leaves the skill where it is; the other cases step to positive x for the player's side
    // and to negative x for the enemy's.
    const struct {
        Team team;
        int slot, target;
        const char *key, *id;
        QPointF position;
    } cases[]{
        {Team::Player, 1, 2, "meele_2", "skill_01", {670, 160}},
        {Team::Enemy, 0, 1, "range_1", "skill_01", {-290, -80}},
        {Team::Player, 2, 1, "startpos", "skill_01", {0, 0}},
        {Team::Player, 2, 1, "", "skill_01", {0, 0}},
        {Team::Player, 2, 0, "custom:-40", "skill_01", {130, -80}},
        {Team::Player, 1, 0, "melee_1", "skill_01", {170, 80}},
        {Team::Enemy, 2, 1, "meele_1", "skill_7038", {-800, -160}},
    };
    for (const auto& [team, slot, target, key, id, position] : cases) {
        NotingSkill skill(Clip::of(timeline(9)), team, slot,
                          Value::record({{"skill_id", id}, {"attack_hit_position", key}}));
        skill.target = target;
        skill.setPositionAndAttack(true);
        skill.play();
        // Four of the nine frames: the position has to be read on the way, because the clip goes
        // back to its place at the end.
        wait(4 * timeOfOneFrame);
        EXPECT_EQ(skill.skill_mc.position(), position) << key;
    }
}

TEST_F(BattleBases, ASkillPlaysAlikeEachTimeEvenWithAHitOnItsLastFrame)
{
    // The clip has ten frames, so the hit at 40 never comes and one run gives \"hh.\".
    const Value anims = Value::record({{"hit", {5, 9, 40}},
                                       {"position", 1},
                                       {"fullscreen", Value::record({{"add", 3}, {"remove", 7}, {"scale", 1.5}})}});
    // The effect is a 30-frame clip that lies on the skill's timeline from frame 1 to 10, so it is
    // there before frame 3 lifts it out.
    NotingSkill skill(Clip::of(timeline(10, {{timeline(30), "fullScreenEffect", 1, 10, {{1}}}})), Team::Player, 0,
                      Value::record({{"anims", anims}, {"cooldown", 4}, {"attack_hit_position", "meele_1"}}));
    // The same object is used twice and its notes add up, so anything left over from the first run
    // would show in the second.
    for (const char* notes : {"hh.", "hh.hh."}) {
        // The first run leaves a cooldown of 4, during which setPositionAndAttack() refuses, as
        // the last line of the loop checks.
        skill.setCurrentCooldown(0);
        wait(1000);
        EXPECT_TRUE(skill.setPositionAndAttack());
        skill.play();
        // Between the frames 3 and 7, while the effect is on the screen. If it starts afresh at
        // frame 3, it can be no further than its fourth frame by frame 6. Its scale is 1 although
        // the record says 1.5.
        wait(6 * timeOfOneFrame);
        const Clip layer = skill.screens.find("fullScreenEffect");
        EXPECT_TRUE(layer.isPlaying() && layer.currentFrame() <= 4 && layer.scaleX() == 1);
        wait(1000);
        EXPECT_EQ(skill.notes, notes);
        EXPECT_EQ(skill.screens.childCount(), 0);
        EXPECT_EQ(skill.skill_mc.position(), QPointF());
        EXPECT_EQ(skill.getCurrentCooldown(), 4);
        EXPECT_FALSE(skill.setPositionAndAttack());
    }
}

TEST_F(BattleBases, ACharacterStepsUpAndTakesItsOwnPoses)
{
    startUp();
    // The gun attack is made from where the character stands; the other labels lead to a place
    // that depends on both slots.
    const std::tuple<int, int, const char*, QPointF> cases[]{{0, 0, "attack_01", {-400, 0}},
                                                             {0, 2, "attack_01", {-525, 70}},
                                                             {2, 1, "attack_02", {-700, -170}},
                                                             {1, 2, "attack_gun", {0, 0}}};
    for (const auto& [slot, target, label, position] : cases) {
        const CharacterModelBase model(main().create("CharacterModel"), Team::Player, slot);
        EXPECT_EQ(model.calculateAttackPosition(target, label), position);
    }

    CharacterModelBase model(main().create("CharacterModel"), Team::Enemy, 0);
    // ani_999 isn't known, so the dodge keeps its ordinary label, while the standby and the death
    // take theirs from the chosen poses.
    model.setAnimations(Value::record({{"standby", "ani_6"}, {"dead", "ani_4"}, {"dodge", "ani_999"}}));
    // A dodge runs out into the standby pose; death has the same label first and last, because it
    // isn't left again.
    for (const auto& [pose, atFirst, atLast] :
         {std::tuple("dodge", "dodge", "standby_02"), {"dead", "dead_02", "dead_02"}}) {
        model.playAnimation(pose);
        EXPECT_EQ(model.clip.currentLabel(), atFirst);
        wait(3000);
        EXPECT_EQ(model.clip.currentLabel(), atLast);
    }

    // Every standby pose on offer has to repeat: after three seconds it must still have its label
    // and still be playing.
    for (const Value& pose : AnimationLibrary.getCategory("standby")) {
        model.setAnimations(Value::record({{"standby", pose["id"]}}));
        model.gotoStandby();
        wait(3000);
        EXPECT_EQ(model.clip.currentLabel(), pose["label"].toString());
        EXPECT_TRUE(model.clip.isPlaying());
    }
}

TEST_F(BattleBases, APetStepsUpForAnAttackThatItHasAndComesBack)
{
    const Value attack = Value::record({{"animation", "attack_1"}, {"posType", "melee_2"}});
    // attack_9 has a label in the art but no entry among the attacks, so it plays without a step
    // forward.
    const auto art = timeline(30, {}, {{"standby", 1}, {"attack_1", 11}, {"attack_9", 21}});
    for (const auto& [team, label, position] : {std::tuple(Team::Player, "attack_1", QPointF(580, 80)),
                                                {Team::Enemy, "attack_1", {-580, 80}},
                                                {Team::Player, "attack_9", {0, 0}}}) {
        PetModelBase pet(Clip::of(art), Value::record({{"attacks", Value::list({attack})}}), team, 1);
        EXPECT_TRUE(pet.playAnimation(label));
        EXPECT_EQ(pet.object_mc.position(), position);
        // Each attack has ten frames, 11 to 20 or 21 to 30, so twelve frames are enough to end it
        // and bring the pet back to its place.
        wait(12 * timeOfOneFrame);
        EXPECT_EQ(pet.object_mc.position(), QPointF());
        EXPECT_EQ(pet.object_mc.currentLabel(), "standby");
    }
}

// A frame has one cue, so a hit that shared its frame with anything else would be lost.
TEST_F(BattleBases, EveryClipOfTheWorldStrikesAsOftenAsItsRecordSays)
{
    logIn();
    // One \"h\" for each hit in the record and then the end: three hits give \"hhh.\", none gives
    // \".\".
    const auto expected = [](const Value& move) { return QString(move["anims"]["hit"].size(), 'h') + '.'; };
    forEachClip("skills", [&](const QString& id, const Clip& clip) {
        NotingSkill skill(clip, Team::Player, 0, SkillLibrary.getCopy(id));
        runOut(clip, skill.notes);
        EXPECT_EQ(skill.notes, expected(skill.skill_info)) << id.toStdString();
    });

    const std::pair<QString, std::function<Value(const QString&)>> kinds[]{
        {"enemy", [](const QString& id) { return EnemyInfo.getCopy(id); }},
        {"npcs", [](const QString& id) { return NpcInfo.getCopy(id); }},
        {"pets", [](const QString& id) { return PetInfo.getCopy(id); }}};
    // The three kinds differ in where their records come from; the check itself is the same.
    for (const auto& kind : kinds)
        forEachClip(kind.first, [&](const QString& id, const Clip& clip) {
            NotingCreature creature(clip, kind.second(id), Team::Enemy, 0);
            for (const Value& attack : creature.pet_info["attacks"]) {
                // One creature plays all its attacks in turn, so the marks of the last one have to
                // go first.
                creature.notes.clear();
                creature.playAnimation(attack["animation"].toString());
                runOut(clip, creature.notes);
                EXPECT_EQ(creature.notes, expected(attack)) << id.toStdString();
            }
        });
}

} // namespace
