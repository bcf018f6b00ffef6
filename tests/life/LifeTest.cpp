/*
 * Lets the life be played from several starting points: from birth to the first promotion, from a
 * ready character before each later exam, or whole, from birth to sage. The last is registered
 * only when an environment variable asks for it.
 */
#include "life/Life.h"

namespace life {
namespace {

TEST_F(Life, LeadsANewCharacterToTheFirstPromotion)
{
    beBorn(1);
    EXPECT_TRUE(reachRank(3));
}

struct Stand {
    const char* name; // of the ready character who stands before the exam
    int newRank;
};

class LaterRanks : public Life, public testing::WithParamInterface<Stand> {};

TEST_P(LaterRanks, AreReachedFromWhereTheReadyCharactersStand)
{
    enterVillageAs(GetParam().name);
    EXPECT_TRUE(reachRank(GetParam().newRank));
}

INSTANTIATE_TEST_SUITE_P(Life, LaterRanks, testing::Values(Stand{"Avocet", 5}, Stand{"Crake", 7}, Stand{"Godwit", 9}),
                         [](const auto& stand) { return stand.param.name; });

class WholeLife : public Life {
    void TestBody() override
    {
        // The variable is the seed as well as the switch. A value that is no number counts as seed
        // 0.
        beBorn(qEnvironmentVariableIntValue("QUILLMOOR_LIFE"));
        // Each rank needs the one before, so the first that is missed ends the test.
        for (const int rank : {3, 5, 7, 9})
            ASSERT_TRUE(reachRank(rank));
        EXPECT_TRUE(becomeSage());
    }
};

// `./check life` asks for it; there is no such test otherwise.
const bool isAsked = qEnvironmentVariableIsSet("QUILLMOOR_LIFE") &&
                     testing::RegisterTest("Life", "Whole", nullptr, nullptr, __FILE__, __LINE__,
                                           []() -> Life* { return new WholeLife; });

} // namespace
} // namespace life
