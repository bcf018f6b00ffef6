/*
 * Tests of the automatic battle, driven through the buttons, keys and stored order that a player
 * would use. They check which skill the automatic picks with and without a saved order, when it
 * leaves the turn alone, how the order editor keeps its list, and how the battle speed is applied
 * and dropped. A test starts a fight, switches the automatic on by button or by AutoPlay.autoOn,
 * and then lets turns pass. What was chosen is read from the cooldowns that the turn started, so
 * automaticTurn() has to be called while the player's turn is waiting.
 */
#include "Combat/controls/AutoOrder.h"
#include "ControlsTest.h"
#include "platform/time/Clock.h"

using testing::Contains;
using testing::IsEmpty;

namespace {

class AutoBattles : public ControlsTest {
protected:
    // Reads the same stores that autoSaveOrder writes, so it shows what is kept and not what the
    // editor displays.
    QStringList order() { return autoGetOrder(main().runtime.stores); }

    // The slots of the skills whose cooldowns the waiting turn sets going; none for the weapon or a charge.
    QString automaticTurn()
    {
        // The list is a copy that can be extended, but its entries point to the live skills, so a
        // later isReady() sees what the turn did to them.
        combat::Skills ready = actions().character_skills_mc;
        for (const auto* more : {&actions().character_talent_skills_mc, &actions().character_senjutsu_skills_mc})
            ready.insert(ready.end(), more->begin(), more->end());
        // Entries can be null, and skills that are already cooling must go, or they would be
        // reported as used.
        std::erase_if(ready, [](const auto& skill) { return !skill || !skill->isReady(); });

        const int before = turnsPassed();
        // The counter rises when the player's act is over; the cooldowns are then compared before
        // nextTurn() lets the fight go on.
        rehearsal::waitUntil(*this, [&] { return turnsPassed() > before; });
        QStringList used;
        for (const auto& skill : ready)
            if (!skill->isReady())
                used << skill->slot;
        nextTurn();
        // Full CP keeps the cost of this turn's skill from deciding what is chosen in the next
        // one.
        player().health_manager.current_cp = player().health_manager.max_cp;
        return used.join(' ');
    }
};

TEST_F(AutoBattles, AnOrderIsFollowedPastWhatCannotBeUsed)
{
    autoSaveOrder(main().runtime.stores, {"S:skill_438", "S:skill_02", "S:skill_542", "S:skill_457"});
    begin();
    actions().character_skills_mc[1]->cooldown = 50;
    click("autoBtn");
    EXPECT_THAT(told(), Contains("Auto Battle: ON (urutan dari Options)"));
    EXPECT_EQ(automaticTurn(), "skill_2");
    // Becoming ready doesn't bring this skill forward: skill_0 comes next and skill_1 after it, so
    // the order goes on from where it stood instead of starting over.
    actions().character_skills_mc[1]->cooldown = 0;
    EXPECT_EQ(automaticTurn(), "skill_0");
    EXPECT_EQ(automaticTurn(), "skill_1");

    // Talents and senjutsu are left as they are, so the weapon attack that follows shows that a
    // saved order doesn't fall back on them.
    for (const auto& skill : actions().character_skills_mc)
        skill->cooldown = 50;
    rehearsal::waitUntil(*this, [&] { return !shown("actionBar"); });
    rehearsal::waitUntil(*this, [&] { return battle->fight().vars.isWeaponAttack(); });
    // The enemy can attack with a weapon too, so the attacker has to be checked as well.
    EXPECT_EQ(battle->fight().attacker_model, &player());
    EXPECT_EQ(AutoPlay.autoPtr, 1);
    EXPECT_THAT(logged(), IsEmpty());
}

TEST_F(AutoBattles, WithoutAnOrderItChargesWhenLowAndPrefersTalents)
{
    begin();
    combat::HealthManager& pools = player().health_manager;
    // Nine percent of the maximum; the wait below ends when CP has risen past a quarter of it.
    pools.current_cp = pools.max_cp * 9 / 100;
    click("autoBtn");
    rehearsal::waitUntil(*this, [&] { return pools.current_cp > pools.max_cp / 4; });
    EXPECT_EQ(battle->fight().attacker_model, &player());
    nextTurn();
    pools.current_cp = pools.max_cp;
    // The whole text has to match, so a turn that set two skills going, or a plain skill_0, would
    // fail.
    for (int turn = 0; turn < 3; ++turn)
        EXPECT_THAT(automaticTurn().toStdString(), testing::MatchesRegex("(bl|se|senjutsu)_[0-7]"));
}

TEST_F(AutoBattles, SwitchedOffInTimeOrInAnExceptionalTurnItDoesNothing)
{
    begin();
    click("autoBtn");
    // The automatic is switched off again 400 ms after it was switched on, and the further second
    // shows that no delayed act is left behind.
    wait(400);
    click("autoBtn");
    wait(1000);
    EXPECT_TRUE(shown("actionBar"));

    actions().greyOutActions(true);
    click("autoBtn");
    wait(1000);
    EXPECT_TRUE(shown("actionBar") && shown("atk_turnTimerTxt"));
}

TEST_F(AutoBattles, ItWaitsForTheIntelligenceClassAndThenActs)
{
    server.setCharacter(Value::record({{"class", "skill_4002"}}), server.characterId("Bittern"));
    AutoPlay.autoOn = true;
    // begin() would let 1500 ms of the turn go by, more than the 900 ms after which the bar is
    // expected to be gone.
    battle = &rehearsal::beginFight(*this, {.enemies = {"ene_01"}});
    nextTurn();
    wait(900);
    EXPECT_FALSE(shown("actionBar"));
}

TEST_F(AutoBattles, ItLeavesADragonThatCanBeCaughtToThePlayer)
{
    AutoPlay.autoOn = true; // since the last fight
    begin({.mode = combat::BattleVars::DRAGON_HUNT_MATCH, .capture = combat::Capture{10, 30}});
    // begin() gave the enemy 1'000'000 HP, so this is 20 percent, inside the capture range of 10
    // to 30.
    enemy().health_manager.current_hp = 200'000;
    nextTurn();
    const int before = turnsPassed();
    wait(30'000);
    EXPECT_EQ(turnsPassed(), before);
    EXPECT_EQ(text("autoBtn.label"), "PAUSED");
    EXPECT_TRUE(shown("actionBar"));

    // 40 percent is above the upper bound of 30, so the dragon is no longer left to the player.
    enemy().health_manager.current_hp = 400'000; // it has healed
    click("actionBar.btnDodge");
    // The dodge by hand ends one turn; the count can go on rising past three more only if the
    // automatic has taken over again.
    EXPECT_TRUE(rehearsal::waitUntil(*this, [&] { return turnsPassed() > before + 3; }));
    EXPECT_EQ(text("autoBtn.label"), "AUTO: ON");

    enemy().health_manager.current_hp = 200'000;
    Character.character_consumables = "item_54:1"; // no scroll to seal it with
    EXPECT_TRUE(rehearsal::waitUntil(*this, [&] { return turnsPassed() > before + 9; }));
}

TEST_F(AutoBattles, TheEditorKeepsTwentyStepsOverARestart)
{
    // Of these four stored entries one survives the reading, and the editor shows it as a single
    // question mark.
    main().runtime.stores.open("kv_auto_order").set('c' + Character.char_id.toString(), {":x", 7, "S:skill_02", "Z"});
    open("Panels.UI_Option");
    click("panel.btn_AutoOrder");
    EXPECT_EQ(text("editor.infoTxt"), "Urutan: ?");
    // The surviving entry is the first step, chip_0 adds C as the second, and eighteen clicks on
    // chip_1 fill the list to twenty. The last click is refused with the message.
    for (int step = 0; step < 20; ++step)
        click(step == 0 ? "editor.available.chip_0" : "editor.available.chip_1");
    EXPECT_EQ(text("editor.infoTxt"), "Maksimal 20 langkah.");
    // Takes out the stored entry at the front, which leaves C and eighteen times S:skill_457,
    // nineteen steps.
    click("editor.order.chip_0");

    restart();
    enterVillageAs("Bittern");
    EXPECT_EQ(order(), QStringList{"C"} + QStringList(18, "S:skill_457"));
    open("Panels.UI_Option");
    click("panel.btn_AutoOrder");
    click("editor.btn_clear");
    EXPECT_THAT(order(), IsEmpty());
}

TEST_F(AutoBattles, SpeedIsRememberedAndEndsWithTheBattle)
{
    const Clock& clock = Clock::instance();
    begin();
    click("speedBtn");
    // The button and the key each raise the speed by one, to x3: 40 frames a second become 120.
    press(Qt::Key_F);
    EXPECT_THAT(told(), Contains("Battle Speed: x3"));
    EXPECT_EQ(clock.frameRate(), 120);

    begin();
    EXPECT_EQ(text("speedBtn.label"), "SPEED: x3");
    click("btnOption");
    // The chosen rate is multiplied by the speed still in force, 30 * 3 = 90, and falls back to 30
    // when the battle is removed.
    click("panel.radio_30");
    click("panel.btn_close");
    EXPECT_EQ(clock.frameRate(), 90);
    main().removeAllChildsFromLoader();
    wait(50);
    EXPECT_EQ(clock.frameRate(), 30);
}

} // namespace
