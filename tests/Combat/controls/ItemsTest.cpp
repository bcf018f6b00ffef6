/*
 * Tests of using items in a battle through the gear panel and the server call behind it. An item
 * is put into the character's consumables, clicked in the panel, and the outcome is read from the
 * server's calls, the messages, the battle log and the turn counter. The cases cover a late
 * answer, a refusal, an item used out of turn, capturing a dragon, leaving the battle, and a panel
 * whose uses go to a handler of its own.
 */
#include "Combat/controls/Battle_UI_Gear.h"
#include "ControlsTest.h"

using combat::BattleVars;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class BattleItems : public ControlsTest {
protected:
    const QString method = "CharacterService.useBattleItem";

    // Two are put in stock, so a use that counts leaves \":1\" and a refused one leaves \":2\".
    // The item is the sole consumable and therefore stands in item_0.
    void use(const QString& itemId)
    {
        Character.character_consumables = itemId + ":2";
        click("btn_UI_Gear");
        click("item_0.btn_use");
    }
};

TEST_F(BattleItems, TheTurnIsHeldUntilTheServerAnswers)
{
    begin();
    const int before = turnsPassed();
    player().health_manager.current_hp = 100;
    // Has to come before the use, so that the call is held and stays without an answer until
    // releaseHeldCalls().
    server.silent(method);
    use("item_27");
    // Neither this key nor the thirty seconds after it may end the turn while the answer is
    // outstanding.
    press(Qt::Key_W);
    wait(30'000);
    EXPECT_EQ(turnsPassed(), before);

    server.releaseHeldCalls();
    wait(700);
    EXPECT_EQ(player().health_manager.current_hp, player().health_manager.max_hp);
    EXPECT_EQ(Character.character_consumables, "item_27:1");
    EXPECT_THAT(logged(), ElementsAre("DH item_27"));
    // The effect, the stock and the log are there after 700 ms; the turn itself has passed after
    // 800.
    wait(100);
    EXPECT_EQ(turnsPassed(), before + 1);
}

TEST_F(BattleItems, ARefusalCostsNothingAndGivesTheTurnBack)
{
    begin();
    use("item_52");
    EXPECT_THAT(told(), Contains("Sealing Scroll can be used during Dragon Hunt Battles."));
    use("item_58");
    EXPECT_THAT(told(), Contains("Chinese Sealing Scroll can be used during Chinese New Year Battles."));
    // Both scrolls are turned down by the client, before a call is made.
    EXPECT_THAT(server.calls(method), IsEmpty());

    server.refuse(method, "Not today.");
    use("item_27");
    EXPECT_THAT(told(), Contains("Not today."));
    EXPECT_EQ(Character.character_consumables, "item_27:2");
    wait(2000);
    EXPECT_EQ(text("atk_turnTimerTxt.txt"), "17");
    // The turn is still hers after the refusal, so an ordinary attack goes through and is the one
    // entry in the log.
    click("actionBar.btnAttack");
    EXPECT_THAT(logged(), ElementsAre("weapon"));
}

TEST_F(BattleItems, NoneIsUsedOutOfTurn)
{
    begin();
    click("actionBar.btnAttack");
    // Opened by a direct call, since her turn is already spent on the attack.
    battle->onOpenGear();
    click("item_1.btn_use");
    EXPECT_THAT(server.calls(method), IsEmpty());
}

TEST_F(BattleItems, ADragonIsScoutedMissedAndCaught)
{
    begin({.mode = BattleVars::DRAGON_HUNT_MATCH, .capture = combat::Capture{10, 30}});
    const int before = turnsPassed();
    use("item_54");
    // The turn stays held for as long as the scouting panel is open, and passes when it is closed.
    wait(5000);
    EXPECT_EQ(turnsPassed(), before);
    click("sushiMc.btnClose");
    EXPECT_EQ(turnsPassed(), before + 1);

    nextTurn();
    // The enemy still has its full 1'000'000 HP, which is outside the range of 10 to 30 percent.
    use("item_52");
    EXPECT_THAT(told(), Contains("Capture failed, try again"));

    nextTurn();
    // 200'000 of 1'000'000 is 20 percent, the figure that CAPTURED_AT holds after the success.
    enemy().health_manager.current_hp = 200'000;
    use("item_52");
    EXPECT_THAT(told(), Contains("Capture Success!"));
    wait(1250);
    EXPECT_EQ(battle->fight().vars.CAPTURED_AT, 20);
    EXPECT_FALSE(battle->fight().vars.MATCH_RUNNING);
}

TEST_F(BattleItems, TheSmokeBombLeavesABattle)
{
    begin({.mode = BattleVars::EXAM_MATCH});
    use("item_01");
    wait(300);
    EXPECT_TRUE(screen("MissionReward"));
}

TEST_F(BattleItems, ALiveBattlesOwnServerTakesTheItem)
{
    QStringList heard;
    Character.character_lvl = "45";
    Character.character_consumables = "material_01:4,item_27:1,item_28:1";
    const auto open = [&] {
        const auto panel = std::dynamic_pointer_cast<Battle_UI_Gear>(main().loadPanel("Panels.Battle_UI_Gear", true));
        // The panel is loaded without a battle, and this handler receives the use in place of the
        // service call.
        panel->onItemUse = [&](const BattleAnimationEvent& event) { heard << event.type.toString() + ' ' + event.id; };
        return panel;
    };
    const auto panel = open();
    // Three consumables give two entries: the material isn't listed, item_27 can be used and
    // item_28 is locked.
    EXPECT_TRUE(shown("item_1.lockMc") && !shown("item_1.btn_use") && !shown("item_2"));
    click("item_0.btn_use");
    EXPECT_TRUE(panel->isClosed());

    // The second panel adds nothing to `heard`, so item_52 isn't passed on to the handler.
    Character.character_consumables = "item_52:1";
    open();
    click("item_0.btn_use");
    EXPECT_THAT(heard, ElementsAre("item_use item_27"));
    EXPECT_THAT(server.calls(method), IsEmpty());
}

} // namespace
