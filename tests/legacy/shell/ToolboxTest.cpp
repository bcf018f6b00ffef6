/*
 * Checks the helpers of Toolbox and, at the end, the filter for chat messages. Most tests are
 * tables: a row gives the input and the expected numbers, worked out beforehand. Layout and reward
 * ids depend on their arguments, while coins, prices and damage read state that the test sets
 * first. The chat test is one conversation on one clock, so its rows depend on those before them.
 */
#include "legacy/client/shell/Toolbox.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/CoreData.h"
#include "legacy/client/shell/PartyServerLink.h"
#include "legacy/client/shell/State.h"
#include "legacy/objects/PlayerTest.h"
#include "legacy/support/Dice.h"
#include "legacy/support/FighterTest.h"

namespace {

using legacy::Toolbox;
using testing::ElementsAre;

TEST_F(ShellTest, ButtonsAreLinedUp)
{
    const Clip box = stage.root.add(Clip::container());
    // The buttons are 20 by 30 and start at x 10, 50, 90 and y 1, 2, 3, with a gap of 2. To the
    // right that gives 10, 10 + 20 + 2 = 32 and 54; downwards 1, 1 + 30 + 2 = 33 and 65. A
    // startPoint replaces the first button's place, and an unknown direction moves nothing.
    const struct {
        const char* direction;
        Value options;
        std::vector<double> x, y;
    } cases[] = {
        {Toolbox::SHIFT_X_RIGHT, {}, {10, 32, 54}, {1, 2, 3}},
        {Toolbox::SHIFT_X_LEFT, {}, {50, 72, 94}, {1, 2, 3}},
        {Toolbox::SHIFT_Y_DOWN, {}, {10, 50, 90}, {1, 33, 65}},
        {Toolbox::SHIFT_Y_UP, {}, {10, 50, 90}, {-57, -25, 7}},
        {Toolbox::SHIFT_X_RIGHT_TO_LEFT, {}, {-12, 39, 90}, {1, 2, 3}},
        {Toolbox::SHIFT_X_RIGHT, Value::record({{"startPoint", 0}}), {0, 22, 44}, {1, 2, 3}},
        {"sideways", {}, {10, 50, 90}, {1, 2, 3}},
    };
    for (const auto& [direction, options, x, y] : cases) {
        SCOPED_TRACE(direction);
        // The row is built anew for each case, as the one before has moved its buttons.
        box.removeChildren();
        for (int index = 0; index < 3; ++index) {
            const Clip button = box.add(Clip::of(sketch::plate({0, 0, 20, 30})));
            button.setName(QString("button_%1").arg(index));
            button.moveTo(10 + 40 * index, 1 + index);
        }
        Toolbox::shiftBtnPos(box, {"button_0", "button_1", "button_2"}, direction, 2, options);
        for (int index = 0; index < 3; ++index)
            EXPECT_EQ(box.childAt(index).position(), QPointF(x[size_t(index)], y[size_t(index)])) << index;
    }
}

TEST(RewardIds, NameAnItemOrAnAmount)
{
    // An item's id loses its underscore and so becomes a key of the data tables; for gold and pet
    // experience just the amount is left.
    EXPECT_EQ(Toolbox::itemPrototype("wpn_12"), "wpn12");
    EXPECT_EQ(Toolbox::itemPrototype("gold_500"), "500");
    EXPECT_EQ(Toolbox::itemPrototype("petxp_30"), "30");
}

TEST_F(ShellTest, EventCoinsAreCountedAndNeverOwed)
{
    Toolbox& toolbox = the<Toolbox>();
    for (const char* coin : {"item750", "item772", "item773", "item790", "item7"})
        toolbox.addCurrency(coin);
    EXPECT_EQ(the<legacy::EventState>().christmasCoin, 2);
    EXPECT_EQ(the<legacy::EventState>().easterCoin, 1);
    // This coin is kept in a nested list with its id and amount, not in a counter of its own.
    EXPECT_EQ(toolbox.dragonBallList[2][1], Value::record({{"id", "790"}, {"amount", 1}}));

    // Two coins can be taken; the third attempt leaves the count at 0 and writes the error below.
    for (int times = 0; times < 3; ++times)
        toolbox.reduceCurrency("item772");
    EXPECT_EQ(the<legacy::EventState>().christmasCoin, 0);
    EXPECT_THAT(legacy::Out::logger,
                ElementsAre("Out :: Error :: reduceCurrency :: christmas coin can't be less than zero"));
}

TEST_F(PlayerTest, StrongerFriendsCostTokens)
{
    // Up to the player's own level a friend costs gold, by the friend's level: 242 at 10, 41 at 5.
    // Above it the price is in tokens, here one for each level of difference: 14 - 10 = 4.
    const auto price = [&](int own, int level) {
        player({{Key::LEVEL, own}});
        const Value price = the<legacy::Toolbox>().recruitFriendPrice(level);
        return price["recruitPrice"].toString() + " " + price["payType"].toString();
    };
    EXPECT_EQ(price(10, 10), "242 gold");
    EXPECT_EQ(price(10, 5), "41 gold");
    EXPECT_EQ(price(60, 60), "4929 gold");
    EXPECT_EQ(price(10, 14), "4 token");
    EXPECT_EQ(price(1, 2), "1 token");
}

struct SkillDamageTest : legacy::FighterTest {};

TEST_F(SkillDamageTest, FirePointsStrengthenEverySkillAndFireSkillsTwice)
{
    using legacy::DBCharacterData;
    context.the<legacy::CoreData>().SKILL_TYPE_BONUS = 100.025;
    const auto caster = fighter({{DBCharacterData::FIRE, 20}});
    const auto damage = [&](const char* type) {
        // A new die of 0.5 for each calculation keeps chance out of the comparison.
        const Dice middle({0.5});
        return context.the<Toolbox>().calcSkillDamage(caster, Value::record({{"type", type}, {"damage", 100}}));
    };
    // The 20 fire points raise a wind skill of 100 to 108, and a fire skill by 20 more to 128.
    EXPECT_EQ(damage("fire"), 128u);
    EXPECT_EQ(damage("wind"), 108u);
    // Set last, because the effect stays on the caster and would raise the earlier results too.
    caster->setBattleBuff(Value::record({{"type", legacy::BattleData::EFFECT_COMBUSTION}, {"duration", 2}}));
    EXPECT_EQ(damage("taijutsu"), 138u);
}

TEST_F(ShellTest, TheChatRefusesFloodsAndEchoes)
{
    using legacy::PartyServerLink;
    // The placeholders are filled with the limits, which the expected lines show to be 50
    // characters and 2 seconds.
    language->entries[216] = "At most [valmaxchar].";
    language->entries[217] = "Wait [valinputcooldown] seconds.";
    // "after" is the wait in milliseconds since the row before. Blank text is dropped without a
    // word, and surrounding blanks are cut off. Only sent messages start the wait: "Heron" passes
    // at once after a refused echo. The echo is found regardless of case, and is allowed again
    // once "Anyone?", "Heron" and "Crow" have been sent in between.
    const struct {
        int after;
        QString said, sent;
        Log told;
    } cases[] = {
        {0, "   ", "", {}},
        {0, QString(51, 'x'), "", {"showInfo At most 50."}},
        {0, " Hello Moor ", "Hello Moor", {}},
        {1999, "Anyone?", "", {"showInfo Wait 2 seconds."}},
        {1, "Anyone?", "Anyone?", {}},
        {2000, "hello moor", "", {"showInfo text 218"}},
        {0, "Heron", "Heron", {}},
        {2000, "Crow", "Crow", {}},
        {2000, "hello moor", "hello moor", {}}, // three messages later
    };
    for (const auto& [after, said, sent, told] : cases) {
        SCOPED_TRACE(said.toStdString());
        clock.advance(after);
        EXPECT_EQ(the<PartyServerLink>().verifyChatInput(said), sent);
        EXPECT_EQ(heard(), told);
    }
}

} // namespace
