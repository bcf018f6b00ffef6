/*
 * Checks a pet's level, experience, battle actions and training time. pet() has the owner create
 * it without a movie; a test that needs one hands it over with setLoadedSwf(), after which the
 * movie is told the pet's skills and level. The fox in that movie writes what it is told to the
 * log, which shows when a change reaches the movie and when it does not.
 */
#include "legacy/client/battle/Battle.h"
#include "legacy/objects/PlayerTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;

struct PetTest : PlayerTest {
    // It notes what it is told.
    struct Movie : LoadedMovie {
        struct Fox : PetActionBase {
            explicit Fox(PetTest& test) : test(test) {}
            // The class named here is what the pet asks the movie for when it needs the icon of
            // skill 0.
            Value skillData() const override { return Value::list({Value::record({{"cls", "BiteIcon"}})}); }
            void setupAvailableSkills(const Value& skills) override { test.tell("skills", {skills.toString()}); }
            void setupDamage(unsigned level) override { test.tell("level", {QString::number(level)}); }
            Value getBattleAction(unsigned petId) override
            {
                return Value::record({{"action", "bite"}, {"by", petId}});
            }
            PetTest& test;
        };
        explicit Movie(PetTest& test) : test(test) {}
        // Other classes give null.
        MovieObjectPtr create(const QString& className) const override
        {
            if (className == "Fox")
                return std::make_shared<Fox>(test);
            return className == "BiteIcon" ? std::make_shared<MovieObject>(Clip::container(className)) : nullptr;
        }
        PetTest& test;
    };

    PetTest()
    {
        // The row is found by its swfName, fox, and gives the pet its own id 4; the 12 in the
        // record made by pet() is a different number.
        tables.PET_DATA = Value::record({{"pet4", Value::record({{"id", 4}, {"swfName", "fox"}, {"ep_max", 60}})}});
    }

    std::shared_ptr<Pet> pet(int xp, int level = 1)
    {
        owner->initPet(record({{Key::ID, 12}, {Key::XP, xp}, {Key::LEVEL, level}, {Key::SKILLS, {0, 3}}}), "fox",
                       "Fox");
        return owner->pet();
    }

    const std::shared_ptr<Character> owner = player();
};

TEST_F(PetTest, ItsLevelFollowsItsExperience)
{
    // The record says level 7, but 89 experience makes it 3. The stored level is not trusted.
    const auto fox = pet(89, 7);
    EXPECT_EQ(fox->getLevel(), 3u);
    EXPECT_EQ(fox->id, 4u);
    EXPECT_EQ(fox->petMaxEp(), 60u);

    // A level written from outside lasts until the next gain, which works it out again. The result
    // is false, as 90 is still level 3.
    fox->updateData(Key::LEVEL, 9);
    EXPECT_FALSE(fox->updateXP(1));
    EXPECT_EQ(fox->getLevel(), 3u);
    // Neither zero nor a negative gain changes anything, so the experience stays at 90.
    EXPECT_FALSE(fox->updateXP(0));
    EXPECT_FALSE(fox->updateXP(-50));
    EXPECT_EQ(fox->xp(), 90u);
}

TEST_F(PetTest, OnlyTheActiveOneLearnsFromBattlesAndAnyFromTraining)
{
    const auto fox = pet(27);
    fox->setLoadedSwf(std::make_shared<Movie>(*this));
    EXPECT_THAT(heard(), ElementsAre("skills 0,3", "level 1"));
    // 27 + 1 = 28 reaches level 2. The result is true because the level rose, and the movie is
    // told at once.
    EXPECT_TRUE(fox->updateXP(1));
    EXPECT_THAT(heard(), ElementsAre("level 2"));

    owner->deactivatePet();
    EXPECT_FALSE(fox->isEquipped());
    // A pet that is not active gains nothing from battles, however much is offered.
    EXPECT_FALSE(fox->updateXP(1000));
    // Training counts all the same: 28 + 61 = 89 is level 3. The movie is not told while the pet
    // is inactive.
    EXPECT_TRUE(fox->trainUpdateXP(61));
    EXPECT_EQ(fox->xp(), 89u);
    EXPECT_EQ(fox->getLevel(), 3u);
    EXPECT_THAT(heard(), testing::IsEmpty());
}

TEST_F(PetTest, ItActsByItselfUnlessItIsBound)
{
    const auto fox = pet(0);
    EXPECT_FALSE(fox->isLoaded());
    // Without a movie there is nobody to choose, so it passes.
    fox->setBattleAction();
    EXPECT_EQ(fox->getBattleAction()["action"], "pass");

    fox->setLoadedSwf(std::make_shared<Movie>(*this));
    EXPECT_TRUE(fox->isLoaded());
    EXPECT_EQ(fox->getSkillIcon(0).name(), "BiteIcon");
    // meridians_seal leaves the pet free, while the other two hold it.
    const std::pair<const char*, const char*> cases[] = {
        {"meridians_seal", "bite"}, {"skill_377", "pass"}, {"bundle", "pass"}};
    for (const auto& [debuff, action] : cases) {
        fox->resetBuff();
        fox->setBattleDebuff(Value::record({{"type", debuff}, {"duration", 2}}));
        fox->setBattleAction();
        EXPECT_EQ(fox->getBattleAction()["action"], action) << debuff;
    }
    // An action handed in is taken as it is, even though bundle from the last round still holds
    // the pet.
    fox->setBattleAction(Value::record({{"action", "scratch"}}));
    EXPECT_EQ(fox->getBattleAction()["action"], "scratch");
}

TEST_F(PetTest, ItsTrainingCountsDown)
{
    const auto fox = pet(0);
    // With no training set there is nothing to count, and the result is false.
    EXPECT_FALSE(fox->decRemainTimer());
    fox->training = Value::record({{"remainTimer", 1}});
    // True marks the one step that brings the time from 1 to 0. Later calls give false and leave
    // it at 0, so the end is reported once.
    EXPECT_TRUE(fox->decRemainTimer());
    EXPECT_FALSE(fox->decRemainTimer());
    EXPECT_EQ(fox->training["remainTimer"], 0);
}

} // namespace
