/*
 * Checks how the enemies of one mission take their attributes and modifiers from the element of
 * the background, and in which rounds that background changes. The fixture fills the mission's
 * rules with small distinct numbers and makes a background whose frames are labelled by element.
 * begin() gives the enemies their elements by dice, and Mission135_SpecialAction() may change the
 * background of the current round. The mission id and the rules must be set before the battle
 * begins.
 */
#include "legacy/client/battle/Mission135.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/support/BattleTest.h"
#include "legacy/support/Dice.h"

namespace {

using namespace legacy;

struct LegacyElementsMission : BattleTest {
    LegacyElementsMission()
    {
        rules->NoofTurnChange = 4;
        rules->NoofTurnChangeBG_Modifier = 1;
        rules->MinAttribute = 1;
        rules->SecondAttribute = 2;
        rules->NormalAttribute = 3;
        rules->MaxAttribute = 4;
        rules->SuperDealDamageModifier = 150;
        rules->WeakenSufferDamageModifier = 130;
        rules->EnemyDealDamageModifier_2 = 1.25;
        the<Mission>().curMissionID = "msn135";
        the<Mission>().curMission = rules;

        movie::Sprite art{.frames = 5};
        for (int element = 1; element <= 5; ++element)
            art.labels.push_back({"bg_" + QString::number(element), element});
        background = Clip::of(sketch::sprite(std::move(art)));
        battle.setBattleBg(background);
    }

    // The five attributes, and what the enemy deals and suffers: "31221 100 100".
    static std::string strengthOf(const FighterPtr& enemy)
    {
        QString strength;
        for (const char* element : {Key::FIRE, Key::WIND, Key::LIGHTNING, Key::EARTH, Key::WATER})
            strength += enemy->getData(element).toString();
        return QString("%1 %2 %3")
            .arg(strength)
            .arg(enemy->getDealDamageModifier())
            .arg(enemy->getSufferDamageModifier())
            .toStdString();
    }

    // It is made before the constructor's body runs, which fills it.
    const std::shared_ptr<ElementalMission> rules = std::make_shared<ElementalMission>();
    Clip background;
};

TEST_F(LegacyElementsMission, EnemiesGoWithTheBackground)
{
    const auto first = enemy(), second = enemy(), third = enemy();
    {
        // It is fire already, and so becomes wind. The second enemy gets that, too. The first gets fire; that the third
        // can't have.
        Dice dice({0, 0.5, 0.1, 0.1, 0.9});
        begin(Battle::TYPE_LOCAL, {first, second, third});
    }
    EXPECT_EQ(background.currentLabel(), "bg_2");
    EXPECT_EQ(strengthOf(first), "31221 100 100");
    EXPECT_EQ(strengthOf(second), "24223 150 100");
    EXPECT_EQ(strengthOf(third), "11123 100 100");
    EXPECT_EQ(second->getElemental_Mode(), 2);

    Mission135& mission = the<Mission135>();
    // The background is water and the enemy fire: its attributes fall to the minimum, and it
    // suffers 130.
    mission.Mission135_SetElementalMan_attribute(5, first, 1, 3);
    EXPECT_EQ(strengthOf(first), "11111 100 130"); // weakened
    // With the background's own element, earth rises to 4. With two enemies left the damage dealt
    // is 150 times 1.25, which is 187.5 and becomes 188.
    mission.Mission135_SetElementalMan_attribute(4, first, 4, 2);
    EXPECT_EQ(strengthOf(first), "32242 188 100"); // one of two
}

TEST_F(LegacyElementsMission, ItChangesTheOftenerTheFewerAreLeft)
{
    // Goes through eight rounds and writes down those in which the label changed. The battle's own
    // round is the counter, because the mission reads it from there.
    const auto changesIn = [this](std::vector<TestFighterPtr> enemies) {
        begin(Battle::TYPE_LOCAL, enemies);
        std::string rounds;
        for (battle.round = 1; battle.round <= 8; ++battle.round) {
            const QString before = background.currentLabel();
            the<Mission135>().Mission135_SpecialAction();
            if (background.currentLabel() != before)
                rounds += std::to_string(battle.round);
        }
        return rounds;
    };
    // The interval is 4 rounds less 1 for each enemy short of three: 4 for three enemies, 3 for
    // two and 2 for one.
    EXPECT_EQ(changesIn({enemy(), enemy(), enemy()}), "48");
    EXPECT_EQ(changesIn({enemy(), enemy()}), "36");
    EXPECT_EQ(changesIn({enemy()}), "2468");
    // 2 less 2 leaves an interval of 0, and then the background stays as it is.
    rules->NoofTurnChange = 2;
    EXPECT_EQ(changesIn({enemy()}), "");
    the<Mission>().curMissionID = "msn136";
    rules->NoofTurnChange = 4;
    EXPECT_EQ(changesIn({enemy()}), "");
}

} // namespace
