#include "life/Life.h"

namespace life {
namespace {

TEST_F(Life, LeadsANewCharacterToTheFirstPromotion)
{
    beBorn(1);
    EXPECT_TRUE(reachRank(3));
}

class WholeLife : public Life {
    void TestBody() override
    {
        beBorn(qEnvironmentVariableIntValue("QUILLMOOR_LIFE"));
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
