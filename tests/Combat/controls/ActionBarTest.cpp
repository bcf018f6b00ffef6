/*
 * Tests the player's controls in a running battle: what ends a turn, what is refused, and what the
 * bars and tooltips show. Each test calls begin, and most then act by clicks, keys or hovering and
 * look at the number of turns passed, the battle log or the clips on screen. Battle time is moved
 * on by waiting, so a check made straight after a click sees the state which that click left
 * behind.
 */
#include "ControlsTest.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using ActionBars = ControlsTest;

// A turn that was passed twice shows as two runs at once, and one that was never passed as none.
TEST_F(ActionBars, EveryWayOfActingEndsTheTurnOnce)
{
    // The inner lambda keeps its own copy of paths, as it runs after the call to clicks has
    // returned.
    const auto clicks = [this](QStringList paths) {
        return [=, this] {
            for (const QString& path : paths)
                click(path);
        };
    };
    // log holds the entries that a way of acting should leave. An empty list means that the turn
    // ends without one, as it does when the time runs out.
    const struct {
        const char* way;
        std::function<void()> act;
        QStringList log;
    } ways[] = {
        {"attack", clicks({"actionBar.btnAttack"}), {"weapon"}},
        {"wait", clicks({"actionBar.btnDodge"}), {"skip"}},
        {"Q", [&] { press(Qt::Key_Q); }, {"charge"}},
        {"W under the question", [&] { click("actionBar.btnRun"), press(Qt::Key_W); }, {"weapon"}},
        {"W under the items", [&] { click("btn_UI_Gear"), press(Qt::Key_W); }, {"weapon"}},
        {"skill", clicks({"actionBar.skill_0"}), {"skill skill_457"}},
        {"class", clicks({"actionBar.btnClassSkill_1"}), {"special-class skill_4004"}},
        {"item", clicks({"btn_UI_Gear", "item_1.btn_use"}), {"DH item_06"}},
        {"timer under the question", [&] { click("actionBar.btnRun"), wait(20'000); }, {}},
        {"sage mode",
         [&] {
             player().health_manager.addSP(100'000);
             click("char_hpcp.btn_activate_senjutsu");
         },
         {}},
    };
    begin();
    // All the ways share one battle, so each round has to end on the player's next turn, and the
    // log is emptied before each.
    for (const auto& [way, act, log] : ways) {
        SCOPED_TRACE(way);
        Character.battle_logs = Value::list();
        const int before = turnsPassed();
        act();
        // Checked without a wait: the bar, the timer, the gear button and the open windows must be
        // gone as soon as the action is taken.
        ASSERT_FALSE(shown("actionBar"));
        EXPECT_FALSE(shown("atk_turnTimerTxt") || shown("btn_UI_Gear"));
        EXPECT_FALSE(screen("Confirmation") || screen("Battle_UI_Gear"));
        press(Qt::Key_W); // too late
        press(Qt::Key_Q);

        ASSERT_TRUE(rehearsal::waitUntil(*this, [&] { return turnsPassed() > before; }));
        wait(700); // the heads are still on their way
        // A turn passed twice would make this two. The wait before it is shorter than the 750 ms
        // which the test of stray clicks demands between turns, so an ordinary next turn is not
        // counted.
        EXPECT_EQ(turnsPassed(), before + 1);
        EXPECT_EQ(logged(), log);
        nextTurn();
        EXPECT_EQ(text("atk_turnTimerTxt.txt"), "20");
    }
}

TEST_F(ActionBars, ARefusedClickLeavesTheTurnOpenAndIsNotLogged)
{
    begin();
    click("actionBar.skill_0");
    nextTurn();
    const int cooldown = actions().character_skills_mc[0]->cooldown;
    // The skill must still be cooling down on the next turn, or the second click would not be
    // refused.
    ASSERT_GT(cooldown, 0);
    EXPECT_EQ(text("actionBar.skill_0.cdTxt"), QString::number(cooldown));
    EXPECT_TRUE(shown("actionBar.skill_0.wash"));
    EXPECT_FALSE(shown("actionBar.skill_1.wash"));

    click("actionBar.skill_0");
    EXPECT_THAT(told(), Contains("Skill is under cooldown"));
    wait(3000);
    // Three seconds off the 20: the refused click has neither stopped the clock nor set it back.
    EXPECT_EQ(text("atk_turnTimerTxt.txt"), "17");
    EXPECT_THAT(logged(), ElementsAre("skill skill_457"));
}

TEST_F(ActionBars, ATestBattleHasNoTimeLimit)
{
    begin({.mode = combat::BattleVars::TEST_MATCH});
    const int before = turnsPassed();
    // Longer than the 20 seconds that an ordinary turn lasts.
    wait(25'000);
    EXPECT_EQ(turnsPassed(), before);
    EXPECT_TRUE(shown("actionBar"));
}

TEST_F(ActionBars, TheSagePageTurnsBackWithTheTurnAndIsShutInAnExceptionalOne)
{
    begin();
    player().health_manager.addSP(1000);
    click("actionBar.btn_senjutsu");
    wait(1100);
    EXPECT_FALSE(shown("actionBar.skill_0"));
    click("actionBar.senjutsu_0");
    EXPECT_THAT(logged(), ElementsAre("senjutsu " + actions().character_senjutsu_skills_mc[0]->id));
    nextTurn();
    EXPECT_TRUE(shown("actionBar.skill_0"));

    actions().greyOutActions(true);
    for (const char* button : {"btn_senjutsu", "btnAttack", "btnCharge", "skill_1", "bl_0", "btnClassSkill_1"})
        click(QString("actionBar.") + button);
    EXPECT_TRUE(shown("actionBar.skill_0"));
    // Still just the senjutsu from before: none of the six clicks on the greyed-out bar was taken.
    EXPECT_EQ(logged().size(), 1);
}

TEST_F(ActionBars, AJouninHasNoSagePage)
{
    server.setCharacter(Value::record({{"level", 60}, {"rank", 5}}), server.characterId("Bittern"));
    // The record is changed before the restart, so the village is entered with the new level and
    // rank.
    restart();
    enterVillageAs("Bittern");
    begin();
    EXPECT_FALSE(shown("actionBar.btn_senjutsu") || shown("char_hpcp.btn_activate_senjutsu"));
}

TEST_F(ActionBars, AStunnedSensorMayUseHerClassSkillButNoItem)
{
    server.setCharacter(Value::record({{"class", "skill_4001"}}), server.characterId("Bittern"));
    begin();
    click("actionBar.btnDodge");
    // The condition acts each time it is asked: it passes a turn that is free and renews the stun
    // once it has worn off, until a turn comes with the actions greyed out.
    ASSERT_TRUE(rehearsal::waitUntil(*this, [&] { // she may shake it off
        if (shown("actionBar") && !actions().isGreyedOut())
            click("actionBar.btnDodge");
        if (!player().hadEffect(u"stun"))
            player().effects_manager.addDebuff(
                combat::Effect::of({{"effect", "stun"}, {"type", "Debuff"}, {"duration", 3}, {"chance", 100}}));
        return actions().isGreyedOut();
    }));
    EXPECT_FALSE(shown("btn_UI_Gear"));
    press(Qt::Key_C); // the interface goes and comes back
    press(Qt::Key_C);
    EXPECT_FALSE(shown("btn_UI_Gear"));
    // The button is hidden, so the gear is opened directly, to prove that the item itself is
    // refused as well.
    battle->onOpenGear();
    click("item_1.btn_use");
    click("actionBar.btnClassSkill_1");
    EXPECT_EQ(logged().last(), "special-class skill_4001");
    EXPECT_THAT(server.calls("CharacterService.useBattleItem"), IsEmpty());
}

// However the player's hands stray, the agility bar never sets out again before its heads have arrived, and never
// rests.
TEST_F(ActionBars, StrayClicksAndKeysNeitherDoubleNorLoseATurn)
{
    static const QStringList targets{"actionBar.btnAttack",
                                     "actionBar.btnDodge",
                                     "actionBar.btnRun",
                                     "actionBar.skill_1",
                                     "actionBar.se_4",
                                     "actionBar.btn_senjutsu",
                                     "actionBar.senjutsu_1",
                                     "btn_UI_Gear",
                                     "item_2.btn_use",
                                     "btn_close",
                                     "autoBtn",
                                     "speedBtn",
                                     "char_hpcp.btn_activate_senjutsu"};
    combat::SeededDice hands(11);
    begin();
    // since starts at 1500 so that the first turn, however early, meets the least gap of 750.
    int lastTurn = turnsPassed(), since = 1500;
    for (int step = 0; step < 6000; ++step, since += 50) {
        // There are 13 targets, so draws from 13 to 59 do nothing and leave quiet steps between
        // the strays.
        const int choice = hands.randomInt(0, 60);
        if (choice < targets.size() && canClick(targets[choice]))
            click(targets[choice]);
        else if (choice == 60)
            press(Qt::Key_W);
        // Full health at each step keeps the match from ending.
        for (combat::HealthManager* pools : {&player().health_manager, &enemy().health_manager})
            pools->current_hp = pools->max_hp;
        wait(50);
        // The limit lies beyond the 20 seconds of the turn timer, so only a bar that has come to
        // rest reaches it.
        ASSERT_LT(since, 30'000) << "step " << step;
        if (turnsPassed() == lastTurn)
            continue;
        ASSERT_EQ(turnsPassed(), ++lastTurn) << "step " << step;
        ASSERT_GE(std::exchange(since, 0), 750) << "step " << step;
    }
    // 6000 steps of 50 ms are 300 seconds, so more than 80 turns means less than 3.75 seconds for
    // each on average.
    EXPECT_GT(lastTurn, 80);
}

TEST_F(ActionBars, RunningAwayAsksFirstAndEndsTheMatch)
{
    begin();
    click("actionBar.btnRun");
    click("btn_close");
    EXPECT_TRUE(shown("actionBar"));

    click("actionBar.btnRun");
    click("btn_confirm");
    const int before = turnsPassed();
    press(Qt::Key_W);
    // Longer than a turn: after the player has run, neither the key nor the timer may pass one.
    wait(25'000);
    EXPECT_TRUE(screen("MissionReward"));
    EXPECT_EQ(turnsPassed(), before);
    EXPECT_THAT(logged(), IsEmpty());
}

TEST_F(ActionBars, ATeammateIsSteeredFromABarOfItsOwnAndNotByTheKeys)
{
    begin({.mode = combat::BattleVars::FRIENDLY_MATCH, .commandsTeam = true}, {"ene_01"}, {"char_1"});
    // Passes the player's own turns, five at most, until a turn comes without the player's bar.
    for (int waited = 0; waited < 5 && shown("actionBar"); ++waited) {
        click("actionBar.btnDodge");
        nextTurn();
    }
    ASSERT_TRUE(shown("actionBar1"));
    EXPECT_FALSE(shown("actionBar1.btn_senjutsu") || shown("actionBar1.shelf")) << "Heron is no sage";
    Character.battle_logs = Value::list();
    press(Qt::Key_W);
    // Read before the click, since whoMayAct can name someone else once the turn is over.
    const QString own = battle->controls().whoMayAct()->actions_manager.character_skills_mc[0]->id;
    click("actionBar1.skill_0");
    EXPECT_THAT(logged(), ElementsAre("skill " + own));
}

TEST_F(ActionBars, TooltipsTellWhatASkillWouldDoNow)
{
    begin();
    enemy().health_manager.current_hp = 500'000;
    hover("actionBar.btnClassSkill_1");
    EXPECT_THAT(tooltip().toStdString(), testing::HasSubstr("will deal 1630 damage")); // (64 * 40 + 700) / 2

    const Value talent = actions().character_talent_skills_mc[0]->skill_info;
    hover("actionBar.bl_0");
    // Whole lines are compared, so an expected damage of 12 would not be met by 120.
    EXPECT_THAT(
        tooltip().split(QRegularExpression("[\r\n]")),
        testing::IsSupersetOf({QString("(Talent Skill)"),
                               QString("Damage: %1").arg(int(talent["talent_skill_damage"].toNumber() * 100))}));

    hover("actionBar.pass_0");
    EXPECT_TRUE(tooltip().contains("(Passive Skill)") && !tooltip().contains("CP Cost")) << qPrintable(tooltip());

    player().effects_manager.addBuff(combat::Effect::of({{"effect", "boundless"}, {"type", "Buff"}, {"duration", 3}}));
    hover("actionBar.skill_0");
    EXPECT_THAT(tooltip().split(QRegularExpression("[\r\n]")), Contains("CP Cost: 0"));
}

TEST_F(ActionBars, TheIntelligenceClassShowsTheEnemies)
{
    server.setCharacter(Value::record({{"class", "skill_4002"}}), server.characterId("Bittern"));
    begin({.mode = combat::BattleVars::FRIENDLY_MATCH}, {"ene_01", "char_1"});
    EXPECT_TRUE(shown("btn_UI_Gear"));
    enemy().health_manager.current_hp = 10'001;
    nextTurn();
    hover("actionBar.btnClassSkill_1");
    // 10001 shows as 10.0k: thousands are cut to one decimal, which stays even when it is zero.
    EXPECT_EQ(text("actionBar.enemyMcInfo_0.txt_hp"), "10.0k/1000.0k");
    EXPECT_FALSE(shown("actionBar.enemyMcInfo_0.skill_1"));
    EXPECT_TRUE(shown("actionBar.enemyMcInfo_1.skill_4"));
    EXPECT_FALSE(shown("actionBar.enemyMcInfo_2"));
    hover("actionBar.btnDodge");
    EXPECT_FALSE(shown("actionBar.enemyMcInfo_0"));
}

} // namespace
