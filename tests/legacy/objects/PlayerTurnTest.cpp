/*
 * Follows a player's character through its turns: playing a skill's clip, counting turns until a
 * class skill is ready, and answering a new buff with a weapon's effect. The actors let a test
 * decide when a clip strikes or ends, and the hero's callbacks note "hit" and "finished", which
 * heard() hands over. A character clip has to be set before anything is played, and setting it
 * again begins a new battle.
 */
#include "legacy/client/base/SkillRegistry.h"
#include "legacy/objects/ChallengeTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;
using testing::IsEmpty;

struct PlayerTurnTest : ChallengeTest {
    // A movie of one skill.
    struct SkillMovie : LoadedMovie {
        explicit SkillMovie(const std::shared_ptr<SkillActor>& skill) : skill(skill) {}
        // Ignores the name and returns the actor it was given, so a test can compare the clip on
        // show with one it holds.
        MovieObjectPtr create(const QString&) const override { return skill; }
        const std::shared_ptr<SkillActor> skill;
    };

    PlayerTurnTest()
    {
        // The tables know three skills but the hero has just the first two, which leaves "skill3"
        // for the case of a skill not his own.
        for (const char* id : {"skill1", "skill2", "skill3"})
            tables.SKILL_DATA.set(id, Value::record({{"id", id}}));
        hero->setActionBase(pose);
        hero->setBattleActionCB(note("finished"));
        hero->setBattleAttackHitCB(note("hit"));
    }
    static Value playing(const char* id, const char* from = "range1")
    {
        return Value::record({{"skillId", id}, {"posType", from}});
    }
    // The lowest child of the hero's own clip, where the playing skill is expected to be.
    Clip shown() { return hero->getSwf().childAt(0); }

    const std::shared_ptr<Character> hero = player({{Key::SKILLS, {"skill1", "skill2"}}});
    const std::shared_ptr<Actor> pose = std::make_shared<Actor>();
    const std::shared_ptr<SkillActor> first = std::make_shared<SkillActor>(1), second = std::make_shared<SkillActor>(2),
                                      other = std::make_shared<SkillActor>(3);
};

TEST_F(PlayerTurnTest, ASkillIsPlayedInItsOwnClip)
{
    hero->setCharMc(place("playerMc_1"));
    // The clips are handed over in the order of SKILLS, so the second one has to be found for
    // "skill2".
    hero->setSkillSwf(first);
    hero->setSkillSwf(second);
    hero->playSkill(playing("skill2", "melee1"), QPointF(300, 40));
    EXPECT_EQ(shown(), second->clip);
    EXPECT_EQ(second->played["skillId"], "skill2");
    // The character stands at the given point while the skill plays and is back at the origin once
    // it ends.
    EXPECT_EQ(hero->charMc.position(), QPointF(300, 40));
    EXPECT_TRUE(hero->isPlayingAnimation);
    second->hits();
    second->ends();
    EXPECT_THAT(heard(), ElementsAre("hit", "finished"));
    EXPECT_EQ(hero->charMc.position(), QPointF(0, 0));
    EXPECT_EQ(pose->move, "standby");

    // One that was copied from somebody else.
    context.the<SkillRegistry>().setSkill("skill3", std::make_shared<SkillMovie>(other));
    hero->playSkill(playing("skill3"), {});
    EXPECT_EQ(shown(), other->clip);
    // This clip ends without having struck. No "hit" is made up for it, unlike for a skill that
    // has no clip at all.
    other->ends();
    EXPECT_THAT(heard(), ElementsAre("finished"));

    // The id is announced before its clip is handed over.
    hero->setClassSkillListArr("skill2001");
    hero->setClassSkillSwf(first);
    hero->playClassSkill(playing("skill2001"), {});
    EXPECT_EQ(first->played["skillId"], "skill2001");
}

TEST_F(PlayerTurnTest, ASkillWithoutAClipStillStrikes)
{
    hero->setCharMc(place("playerMc_1"));
    hero->playClassSkill(playing("skill2001"), {});
    // With no clip to report anything, both callbacks come from the clock instead. Without them,
    // whoever waits for the turn to end would wait forever.
    clock.advance(1);
    EXPECT_THAT(heard(), ElementsAre("hit", "finished"));
    EXPECT_FALSE(hero->isPlayingAnimation);
}

TEST_F(PlayerTurnTest, OneClassSkillIsReadyAtTheEighthTurnOnceInABattle)
{
    hero->setClassSkillListArr("skill2001");
    hero->setClassSkillListArr("skill2003");
    const Clip charMc = place("playerMc_1");
    hero->setCharMc(charMc);
    EXPECT_TRUE(hero->isClassSkillActive("skill2001"));
    // Each round asks first and counts afterwards, so the eighth question comes after seven
    // updates and is still refused; the eighth update makes the skill ready.
    for (int turn = 1; turn <= 8; ++turn) {
        EXPECT_FALSE(hero->isClassSkillActive("skill2003")) << turn;
        hero->updateSkill2003Lv();
    }
    EXPECT_TRUE(hero->isClassSkillActive("skill2003"));

    // Index 1 is skill2003, the second id announced. Once it is used up, twelve further turns must
    // not bring it back.
    hero->setIsClassSkillAvailable(1, false); // it is used
    for (int turn = 9; turn <= 20; ++turn)
        hero->updateSkill2003Lv();
    EXPECT_FALSE(hero->isClassSkillActive("skill2003"));

    // A new battle puts the counter back to -1, however far it had run.
    hero->setCharMc(charMc);
    EXPECT_EQ(hero->skill_2003_lv, -1);
}

TEST_F(PlayerTurnTest, SomeWeaponsAnswerABuff)
{
    // Of two effects of the same type the first counts: the hero gains 5, not 50 or 55. The burn
    // in front must be passed over.
    tables.WEAPON_DATA.set("wpn1", Value::record({{"effect",
                                                   {effect("burn", 9), effect("add_hp_cp_recieve_buff", 5),
                                                    effect("add_hp_cp_recieve_buff", 50)}}}));
    hero->setCharMc(place("playerMc_1"));
    // A buff of 99 turns is answered and one of 100 is not, nor is any in a network battle. The
    // words say +5 CP although 98 CP can rise only to 100.
    const struct {
        const char* type;
        int duration;
        Words words;
    } cases[] = {{"local", 99, {"word: +5 HP", "word: +5 CP"}}, {"local", 100, {}}, {"network", 3, {}}};
    for (const auto& [type, duration, words] : cases) {
        battle.type = type;
        // Both pools are set anew for each case, or the gain of the first would show in the next
        // ones.
        hero->updateData(Key::HP, 50);
        hero->updateData(Key::CP, 98);
        hero->setBattleBuff(effect("guard", 0, duration));
        EXPECT_EQ(heardWords(), words) << type << duration;
        EXPECT_EQ(hero->hp(), words.empty() ? 50u : 55u);
        EXPECT_EQ(hero->cp(), words.empty() ? 98u : 100u);
    }
}

} // namespace
