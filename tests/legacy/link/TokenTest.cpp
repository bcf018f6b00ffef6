#include "legacy/client/link/Token.h"
#include "legacy/client/link/Clan.h"
#include "legacy/client/outside/MapMenuMovie.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Umbravel.h"
#include "legacy/client/social/FeatureControl.h"
#include "legacy/objects/PlayerTest.h"

namespace {

using legacy::Timeline;
using testing::ElementsAre;

struct LegacyTokens : PlayerTest {
    // Keeps a reference to the test and tells it of each call, so the order in which the menu is
    // used can be compared.
    struct Menu : legacy::MapMenuMovie {
        explicit Menu(ClientTest& test) : test(test) {}
        void refreshAP() override { test.tell("refreshAP", {}); }
        void stopTrainingTimer() override { test.tell("stopTrainingTimer", {}); }
        void finalizeInstantTrain() override { test.tell("finalizeInstantTrain", {}); }
        ClientTest& test;
    };
    LegacyTokens()
    {
        // The menu must be in place before the document goes to the map. The heard() at the end
        // throws away what that move has logged, so each test starts with an empty log.
        the<legacy::Umbravel>().mapMenuMc = std::make_shared<Menu>(*this);
        document.gotoAndStop(Timeline::MAP);
        heard();
    }
    int balance() { return the<legacy::Account>().getAccountBalance(); }

    legacy::Token& token = the<legacy::Token>();
    const std::shared_ptr<legacy::Character> hero = player({{Key::FIRE, 3}, {Key::WATER, 4}});
};

TEST_F(LegacyTokens, PointsAreGivenBackOnceTheServerAgrees)
{
    token.resetAP();
    // The balance stays at 500 while the call is under way. The reply takes 300, clears the 3 and
    // 4 points and refreshes the menu.
    EXPECT_EQ(balance(), 500);
    awaitReplies();
    EXPECT_THAT(gateway.take("CharacterDAO.resetAPbyToken"), ElementsAre(Value({"key", 500})));
    EXPECT_EQ(balance(), 200);
    EXPECT_EQ(hero->getData(Key::FIRE).toInt() + hero->getData(Key::WATER).toInt(), 0);
    EXPECT_THAT(heard(), ElementsAre("refreshAP"));
    EXPECT_FALSE(indicator->isShown);

    // On status 0 the error code ends the run and the balance stays at 200.
    gateway.answers["CharacterDAO.resetAPbyToken"] = Value::record({{"status", 0}, {"error", "205"}});
    token.resetAP();
    awaitReplies();
    EXPECT_EQ(balance(), 200);
    EXPECT_EQ(the<legacy::Requests>().errorCode(), "205");
}

TEST_F(LegacyTokens, ATrainingEndsAtOnce)
{
    hero->setTrainingSkill(Value::record({{"id", "skill8"}, {"time", 90}}));
    // The status comes as text here and as a number above; both must be understood. The price is
    // 200, and the timer is stopped before the training is completed.
    gateway.answers["CharacterDAO.instantTrainByToken"] = Value::record({{"status", "2"}});
    token.instantTrain();
    awaitReplies();
    EXPECT_THAT(gateway.take("CharacterDAO.instantTrainByToken"), ElementsAre(Value({"key", 500, "skill8"})));
    EXPECT_EQ(balance(), 300);
    EXPECT_THAT(heard(), ElementsAre("stopTrainingTimer", "finalizeInstantTrain"));
}

TEST_F(LegacyTokens, NobodyTrainsAfterAFatalError)
{
    the<legacy::Requests>().onError("100");
    // Empties the log of what the error itself caused, so that the check below sees instantTrain()
    // alone.
    heard();
    token.instantTrain();
    EXPECT_THAT(heard(), testing::IsEmpty());
    EXPECT_TRUE(gateway.take("CharacterDAO.instantTrainByToken").empty());
}

TEST_F(LegacyTokens, AHairStyleCostsWhatItsRecordSays)
{
    // The record gives the price, 500 - 150 = 350, and the swfName 9_0, from which the worn
    // hair_9_0 is made. The inventory keeps the id hair9 instead.
    tables.HAIR_DATA = Value::record({{"hair9", Value::record({{"swfName", "9_0"}, {"token", 150}})}});
    token.buyHair("hair9");
    awaitReplies();
    EXPECT_THAT(gateway.take("CharacterManagement.buyHair"),
                ElementsAre(Value({"key", "key<1>", "key<hair9>", "hair9"})));
    EXPECT_EQ(balance(), 350);
    EXPECT_EQ(hero->getHair(), "hair_9_0");
    EXPECT_TRUE(hero->hasItem(legacy::InventoryData::TYPE_HAIR, "hair9"));
    EXPECT_THAT(heard(), testing::Contains("showInfo text 26"));

    // Putting on a style that is owned costs nothing. The number in the second argument has gone
    // from 1 to 2, as it rises with each of these two calls.
    token.saveHairChange("hair9");
    awaitReplies();
    EXPECT_THAT(gateway.take("CharacterManagement.changeHair"),
                ElementsAre(Value({"key", "key<2>", "key<hair9>", "hair9"})));
    EXPECT_EQ(balance(), 350);

    // A refusal must leave the balance alone even though the hair is already owned.
    gateway.answers["CharacterManagement.buyHair"] = Value::record({{"status", "0"}, {"error", "301"}});
    token.buyHair("hair9");
    awaitReplies();
    EXPECT_EQ(balance(), 350);
}

TEST(LegacyClans, ABuildingHelpsByItsLevel)
{
    using legacy::ClanData;
    legacy::Clan clan;
    // Ids and levels may be numbers or text. The bonuses of 90 and 30 fit levels 3 and 1 at 30 a
    // level, and the building with id 9 adds to none of the bonuses asked for here.
    clan.buildingData = {Value::record({{"id", 2}, {"level", "3"}}), Value::record({{"id", "4"}, {"level", 1}}),
                         Value::record({{"id", 9}, {"level", 1}})};
    EXPECT_EQ(clan.getAttackerBonus(ClanData::CLAN_HP_BONUS), 90);
    EXPECT_EQ(clan.getAttackerBonus(ClanData::CLAN_DAMAGE_BONUS), 30);
    EXPECT_EQ(clan.getAttackerBonus(ClanData::CLAN_CP_BONUS), 0);
    // Attack and defence are kept apart: the same buildings give the defender no HP.
    EXPECT_EQ(clan.getDefenderBonus(ClanData::CLAN_HP_BONUS), 0);
}

} // namespace
