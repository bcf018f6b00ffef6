/*
 * Checks how loaded skill movies are stored under skill ids and turned into clips. Ordinary,
 * bloodline and senjutsu movies all go in through setSkill, while class skills have a store of
 * their own. A getter then uses the game tables to find the class to build, so the fixture fills
 * those tables before a clip is asked for.
 */
#include "legacy/client/base/SkillRegistry.h"
#include "legacy/client/shell/State.h"
#include "platform/display/StageTest.h"

namespace {

using namespace legacy;

// Builds a movie that holds just the named classes, so a test can leave out the one the registry
// looks for.
LoadedMoviePtr skillMovie(const QStringList& classes)
{
    auto movie = std::make_shared<movie::Movie>();
    for (const QString& name : classes)
        movie->classes[name] = sketch::sprite({.className = name});
    return std::make_shared<LoadedMovie>(movie);
}

struct SkillRegistryTest : StageTest {
    SkillRegistryTest()
    {
        auto& tables = context.the<GameTables>();
        // The table's name may begin with a small letter while the movie's class is Skill_183;
        // both spellings lead to the capital one.
        tables.SKILL_DATA.set("skill183", Value::record({{"swfName", "skill_183"}}));
        tables.SKILL_DATA.set("skill2002", Value::record({{"swfName", "Skill_2002"}}));
        tables.BLOODLINE_SKILL_DATA.set("bloodline_skill1019", Value::record({{"swf_name", "skill_1019"}}));
        tables.SENJUTSU_SKILL_DATA.set("senjutsu_skill3000", Value::record({{"swf_name", "skill_3000"}}));
    }

    Context context;
    SkillRegistry& skills = context.the<SkillRegistry>();
};

TEST_F(SkillRegistryTest, EveryKindOfSkillGetsClipsOfItsOwn)
{
    skills.setSkill("skill183", skillMovie({"Skill_183"}));
    skills.setSkill("skill1019", skillMovie({"Skill_1019"}));
    skills.setSkill("skill3000", skillMovie({"Skill_3000"}));
    skills.setClassSkill("skill2002", skillMovie({"Skill_2002"}));
    EXPECT_FALSE(skills.hasSkill("skill2002"));
    EXPECT_FALSE(skills.hasClassSkill("skill183"));

    // Bloodline and senjutsu skills are asked for by bare number, the others by full id, yet the
    // clips all carry the full id.
    const std::pair<SkillClipPtr, const char*> clips[] = {
        {skills.getSkill("skill183"), "183"},
        {skills.getBloodline("1019"), "1019"},
        {skills.getSenjutsu("3000"), "3000"},
        {skills.getClassSkill("skill2002"), "2002"},
    };
    for (const auto& [clip, number] : clips) {
        ASSERT_TRUE(clip) << number;
        EXPECT_EQ(clip->skillId, QString("skill") + number);
        EXPECT_EQ(clip->className(), QString("Skill_") + number);
    }
    // Asking again builds a new clip, so two users do not share one animation.
    EXPECT_NE(skills.getSkill("skill183")->clip, clips[0].first->clip);
}

TEST_F(SkillRegistryTest, AMovieThatDidNotLoadIsAskedForAgain)
{
    skills.setSkill("skill183", skillMovie({"Skill_183"}));
    // A null movie also removes the one stored before, so hasSkill turns false and the skill can
    // be loaded anew.
    skills.setSkill("skill183", nullptr);
    EXPECT_FALSE(skills.hasSkill("skill183"));
    EXPECT_FALSE(skills.getSkill("skill183"));
    EXPECT_FALSE(skills.getSkill("skill184"));
    // A movie that loaded but lacks the expected class gives no clip either.
    skills.setSkill("skill183", skillMovie({"SomethingElse"}));
    EXPECT_FALSE(skills.getSkill("skill183"));
}

TEST_F(SkillRegistryTest, ASpecialEffectComesFromWhicheverMovieHasIt)
{
    EXPECT_FALSE(skills.getSpecialEffect("skill2002"));
    skills.setClassSkill("skill2002", skillMovie({"specialEffect"}));
    EXPECT_EQ(skills.getSpecialEffect("skill2002").className(), "specialEffect");
    // Once setSkill has stored a movie for the id, that one is used, even though it has no effect
    // and the class movie does.
    skills.setSkill("skill2002", skillMovie({}));
    EXPECT_FALSE(skills.getSpecialEffect("skill2002"));
}

} // namespace
