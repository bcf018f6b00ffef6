/*
 * Presses the player's commands in battle and checks which message goes out, whom it is aimed at
 * and what the player is told. Each case begins a battle, opens the hero's turn with turn(), calls
 * a command and reads the last message through sent(). An accepted command closes the bar, so
 * another turn() is needed before the next one; a refused command leaves it open. The chosen
 * target lives in the shared battle state and outlasts a turn, which several cases rely on.
 */
#include "legacy/client/battle/CommandBar.h"
#include "legacy/client/base/SkillRegistry.h"
#include "legacy/client/battle/TearDown.h"
#include "legacy/client/battle/Turns.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/outside/MapMenuMovie.h"
#include "legacy/client/shell/Umbravel.h"
#include "legacy/support/BattleTest.h"
#include "legacy/support/Dice.h"

namespace {

using namespace legacy;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

struct LegacyCommandBar : BattleTest {
    // Stands in for the map menu and remembers only the last state it was put in.
    struct Menu : MapMenuMovie {
        void enable() override { isEnabled = true; }
        void disable() override { isEnabled = false; }
        void enableGearBtn() override { offersGear = true; }
        void disableGearBtn() override { offersGear = false; }
        bool isEnabled = false, offersGear = false;
    };

    LegacyCommandBar()
    {
        the<Umbravel>().mapMenuMc = menu;
        // The first text answers a command given while a skill waits for its ally, the second a
        // skill with no ally left to receive it.
        language->entries[1801] = Value{"choose first", "nobody to help"};
        // The target number decides the flow: skill1 with 2 goes out at once against the marked
        // enemy, skill2 with 4 first waits for an ally to be clicked.
        tables.SKILL_DATA = Value::record({{"skill1", skill("skill1", 2)}, {"skill2", skill("skill2", 4)}});
        hero->updateData(Key::SKILLS, Value{"skill1", "skill2"});
        // Each button needs its own redcross child, which the bar shows while that button's skill
        // waits for a choice.
        for (const char* name : {"skill_0", "skill_1"})
            bar.add(Clip::container(name)).add(Clip::container("redcross"));
    }

    static Value skill(const char* id, int target)
    {
        return Value::record({{"id", id}, {"name", id}, {"cp", 10}, {"target", target}});
    }
    static Value effect(const char* type) { return Value::record({{"type", type}, {"duration", 2}}); }
    // The player's turn begins.
    void turn()
    {
        the<Turns>().characterTurn("player", unsigned(hero->getCharacterId()), Value::record(), {});
        heard();
        // Clears older messages as well as reports, so sent() cannot pick up a command from the
        // turn before.
        client->messages.clear();
    }
    // The command that went out, as "skill skill1 101": what, which, and against whom. Empty if there was none.
    std::string sent()
    {
        const Value message = told();
        if (message["state"] != "battle_command")
            return "";
        const Value action = message["battleAction"];
        // An action carries a skill or an item, so joining the two yields whichever is there. With
        // neither, the text is empty and two spaces remain, as in "weapon_attack  101".
        const QString which = action["skillId"].toString() + action["item"].toString();
        return QString("%1 %2 %3")
            .arg(action["action"].toString(), which, message["targetId"].toString())
            .toStdString();
    }
    static bool isMarked(const FighterPtr& fighter)
    {
        // The arrow is a sibling of charMc, so both this look and the click below go through the
        // parent clip.
        return fighter->charMc.parent()["targetArrow"].currentLabel() == "show";
    }
    static void click(const FighterPtr& fighter)
    {
        Stage::dispatch({.type = Event::Click, .target = fighter->charMc.parent()});
    }
    Clip button(const char* name) const { return bar[name]; }

    CommandBar& commands = the<CommandBar>();
    const std::shared_ptr<Menu> menu = std::make_shared<Menu>();
    const Clip bar = screen->actionBar->clip;
};

TEST_F(LegacyCommandBar, ACommandClosesTheBarAndGoesOut)
{
    const auto first = enemy(), second = enemy(); // 101 and 102
    begin(Battle::TYPE_LOCAL, {first, second});
    const struct {
        std::function<void()> press;
        const char* sent;
    } cases[] = {
        {[&] { commands.onAttack(); }, "weapon_attack  101"},
        {[&] { click(second), commands.onCharge(); }, "charge  102"},
        {[&] { commands.onDodge(); }, "dodge  102"},
        {[&] { commands.onPass(); }, "pass  102"},
        {[&] { commands.onSkill(button("skill_0")); }, "skill skill1 102"},
        {[&] { commands.useItem("item7"); }, "item item7 102"},
    };
    // The click on the second enemy happens in the second case only, yet all later cases expect
    // 102, because the target is kept from turn to turn.
    for (const auto& [press, command] : cases) {
        turn();
        EXPECT_TRUE(menu->isEnabled);
        press();
        EXPECT_EQ(sent(), command);
        EXPECT_THAT(heard(), Contains("bar hidden"));
        EXPECT_FALSE(menu->isEnabled || battle.isActionBarShow);
        click(first); // too late
        // Pointers are compared here, which works because command is the very pointer stored in
        // the table. The first case has to end on the first enemy and the others on the second, so
        // the late click must not have changed the target.
        EXPECT_NE(battle.getDefender(), command == cases[0].sent ? second : first);
    }
    // Of all the commands above only the item is entered as used, and once.
    EXPECT_EQ(hero->itemUsedInBattle, Value::list({"item7"}));
}

TEST_F(LegacyCommandBar, WhatBarsACommandIsTold)
{
    begin(Battle::TYPE_LOCAL, {enemy()});
    using Command = void (CommandBar::*)();
    // Each row names one command and the single effect that bars it; isBuff says on which of the
    // hero's two lists the effect is placed.
    const struct {
        Command press;
        const char* effect;
        bool isBuff;
        const char* told;
    } cases[] = {
        {&CommandBar::onAttack, "dismantle", false, "showInfo text 797"},
        {&CommandBar::onCharge, "meridians_seal", false, "showInfo text 526"},
        {&CommandBar::onCharge, "bl_restrict_charge", false, "showInfo text 796"},
        {&CommandBar::onCharge, "excitation_charge", true, "showInfo text 621"},
    };
    for (const auto& [press, key, isBuff, said] : cases) {
        turn();
        // Clears the effect of the row before, so that the message can only come from this row's
        // own effect.
        hero->resetBuff();
        (isBuff ? hero->getBattleBuff() : hero->getBattleDebuff()).set(key, effect(key));
        (commands.*press)();
        EXPECT_THAT(heard(), ElementsAre(said));
        // A barred command does not cost the turn: the bar stays for another choice.
        EXPECT_TRUE(battle.isActionBarShow);
    }
}

// ---- A skill for an ally

TEST_F(LegacyCommandBar, ASkillForAnAllyWaitsForTheChoice)
{
    const auto boar = enemy(), heron = enemy(), wren = fighter(FighterType::TYPE_NPC),
               finch = fighter(FighterType::TYPE_NPC);
    begin(Battle::TYPE_LOCAL, {boar, heron}, {wren, finch});
    turn();
    // Marks heron, which is not the default target, so that the test can tell whether this mark
    // comes back later.
    click(heron);
    commands.onSkill(button("skill_1"));
    EXPECT_EQ(sent(), "");
    // While the skill waits, the arrows pass from the enemies to the allies, the pressed button
    // shows its cross and gear is out of reach.
    EXPECT_TRUE(isMarked(wren) && !isMarked(heron));
    EXPECT_TRUE(button("skill_1.redcross").isVisible());
    EXPECT_FALSE(button("skill_0.redcross").isVisible() || menu->offersGear);
    heard();
    // Attack, flight and another skill are all refused until the choice is made or taken back,
    // each with its own message.
    commands.onAttack();
    commands.onRun();
    commands.onSkill(button("skill_0"));
    EXPECT_THAT(heard(), ElementsAre("showInfo choose first", "showInfo choose first", "showInfo choose first"));

    commands.onSkill(button("skill_1")); // taken back
    // Taking the skill back restores the earlier enemy mark, not merely the first enemy.
    EXPECT_TRUE(isMarked(heron) && !isMarked(wren) && menu->offersGear);
    EXPECT_EQ(battle.getDefender(), heron);
    // With no skill waiting, a click on an ally must not turn him into the target of the next
    // attack.
    click(wren);
    EXPECT_EQ(battle.getDefender(), heron);

    commands.onSkill(button("skill_1"));
    click(finch);
    EXPECT_EQ(sent(), QString("skill skill2 %1").arg(finch->getCharacterId()).toStdString());
    // The ally is held apart from the enemy target, so the choice for the skill can be told from a
    // target for attacks.
    EXPECT_EQ(battle.holdTargetIsMember, finch);

    // The kept target is checked when a turn begins: heron has fallen, so the mark goes to boar,
    // who still lives.
    heron->isDead = true;
    turn();
    EXPECT_EQ(battle.getDefender(), boar); // whom the player had marked has fallen

    // The hero himself does not count as an ally to choose, so with both companions dead the skill
    // is refused at once.
    wren->isDead = finch->isDead = true;
    commands.onSkill(button("skill_1"));
    EXPECT_THAT(heard(), ElementsAre("showInfo nobody to help"));
}

TEST_F(LegacyCommandBar, ATargetIsForgottenWithItsBattle)
{
    const auto wren = fighter(FighterType::TYPE_NPC);
    begin(Battle::TYPE_LOCAL, {enemy()}, {wren});
    turn();
    commands.onSkill(button("skill_1"));
    click(wren);
    // The ally chosen above must not survive this, or the attack in the next battle would go out
    // against wren instead of heron.
    the<legacy::TearDown>().battleFinish();

    const auto heron = enemy();
    begin(Battle::TYPE_LOCAL, {heron});
    turn();
    commands.onAttack();
    EXPECT_EQ(sent(), QString("weapon_attack  %1").arg(heron->getCharacterId()).toStdString());
}

// ---- Items and flight

TEST_F(LegacyCommandBar, PlayersHaveFiveItemsEach)
{
    language->entries[339] = "no more than [valconsumablelimit]";
    the<PvpState>().PvpBattleType = "quickMatch";
    // The limit holds for the network battle only, though the same match type is set for both
    // rounds.
    for (const char* type : {Battle::TYPE_LOCAL, Battle::TYPE_NETWORK}) {
        begin(type, {enemy()});
        for (int item = 0; item < 6; ++item) {
            turn();
            commands.useItem("item7");
        }
        // Every turn() empties the reports, so what is heard here comes from the sixth use alone.
        // The local battle accepts it, the network one refuses it and fills 5 into the
        // placeholder.
        EXPECT_EQ(heard().front(), type == Battle::TYPE_LOCAL ? "bar hidden" : "showInfo no more than 5");
    }
    EXPECT_EQ(screen->clip["scrollDisplayMc_1.scroll_5"].currentFrame(), 2);

    // The count has to start again from zero, or the limit reached above would refuse this use as
    // well.
    battle.consumablesUsed = 0;
    hero->itemUsedInBattle = Value::list();
    // With this flag set the item is not entered on the hero's list of used items.
    the<BattleFlags>().checkUseTokenInsteadItem = true;
    commands.useItem("item7"); // paid for
    EXPECT_TRUE(hero->itemUsedInBattle.isEmpty());
}

TEST_F(LegacyCommandBar, RunningSucceedsByChance)
{
    const auto boar = enemy();
    begin(Battle::TYPE_NETWORK, {boar});
    turn();
    commands.onRun();
    // In a network battle there is no question to answer; the command is refused directly.
    EXPECT_THAT(heard(), ElementsAre("showInfo text 343"));

    begin(Battle::TYPE_LOCAL, {boar});
    turn();
    commands.onRun();
    EXPECT_THAT(heard(), ElementsAre("showConfirmation text 285 true"));
    {
        // The rolls are fixed only within this block. 0.51 fails, so the turn is spent without a
        // command; 0.49 below succeeds, which puts the border between the two.
        Dice dice({0.51});
        answer(0);
        EXPECT_EQ(told()["state"], "action_finish");
        EXPECT_THAT(heard(), Contains("showInfo text 345"));
    }
    turn();
    {
        Dice dice({0.49});
        answer(0);
        // A successful flight goes out as the use of item1.
        EXPECT_EQ(sent(), "item item1 101");
    }
    // In this mission the hero gets away without a question and without a roll, so neither
    // answer() nor Dice is needed.
    the<Mission>().curMissionID = "msn0";
    turn();
    commands.onRun();
    EXPECT_EQ(sent(), "item item1 101");
}

// ---- Skills with a button of their own

TEST_F(LegacyCommandBar, AClassSkillComesOnce)
{
    hero->setClassSkillListArr("skill2001");
    hero->setClassSkillListArr("skill2002");
    const auto boar = enemy();
    begin(Battle::TYPE_LOCAL, {boar});
    battle.isTriggerSkill2002 = false;
    // The number in the button's name picks from the hero's class skills, counted from 1: skill_1
    // stands for skill2001 and skill_2 for skill2002.
    const Clip first = Clip::container("skill_1"), second = Clip::container("skill_2");
    turn();
    commands.onClassSkill(second); // comes by itself
    EXPECT_EQ(sent(), "");
    commands.onClassSkill(first);
    EXPECT_EQ(sent(), "class_skill skill2001 101");
    turn();
    // A fresh turn does not bring the skill back, as it has been used in this battle.
    commands.onClassSkill(first);
    EXPECT_EQ(sent(), "");

    const Clip details = screen->clip["detail_box_1"];
    // The spent skill shows no details any more, while the one not yet used still does.
    commands.onClassSkillMouseOver(first);
    EXPECT_FALSE(details.isVisible());
    commands.onClassSkillMouseOver(second);
    EXPECT_TRUE(details.isVisible());
    commands.onClassSkillMouseOut(second);
    EXPECT_FALSE(details.isVisible());
}

TEST_F(LegacyCommandBar, TheSageModeOpensWithFullSp)
{
    BattleFlags& flags = the<BattleFlags>();
    flags.senjutsuFeature = true;
    flags.senninModeBtn = stage.root.add(Clip::of(sketch::plate()));
    flags.senninModeBtn.setProperty("skillData",
                                    Value::record({{"id", "skill3000"}, {"sp", 0}, {"effect", Value::record()}}));
    hero->updateData(Key::RANK, 8);
    begin(Battle::TYPE_LOCAL, {enemy()});
    const auto look = [&] {
        // Brightness and reaction are read separately, because the button can look ready and still
        // let clicks through.
        const bool answers = stage.elementAt({50, 50}) == flags.senninModeBtn;
        return std::string(flags.senninModeBtn.filters().empty() ? "bright" : "dim") + (answers ? ", answers" : "");
    };
    turn();
    // The hero's SP at the start is not fixed by this test, so the expected look is worked out
    // from it before SP is filled up.
    const bool isFull = hero->sp() >= hero->maxSP();
    EXPECT_EQ(look(), isFull ? "bright, answers" : "dim");
    hero->syncSp(int(hero->maxSP()));
    commands.updateSPButton();
    EXPECT_EQ(look(), "bright, answers");
    EXPECT_TRUE(commands.enableSageMode());

    // Full SP is not enough: an action with debuffOverride dims the button until the action is
    // taken away again.
    hero->setBattleAction(Value::record({{"debuffOverride", true}}));
    commands.updateSPButton();
    EXPECT_EQ(look(), "dim");
    hero->setBattleAction(nullptr);
    commands.updateSPButton();
    commands.onSenjutsu(flags.senninModeBtn);
    EXPECT_EQ(sent(), "senjutsu 8 101");
    // After use the button keeps its brightness but no longer takes clicks, so the mode cannot be
    // opened twice.
    EXPECT_EQ(look(), "bright");
}

TEST_F(LegacyCommandBar, AClassSkillThatComesByItselfHoldsTheMenu)
{
    // The effect is placed on this layer, so it has to be in the document before the turn begins.
    const Clip layer = document.add(Clip::container("battleEffectMc"));
    document.gotoAndStop(Timeline::BATTLE);
    auto art = std::make_shared<movie::Movie>();
    art->classes["specialEffect"] = sketch::sprite({.frames = 10});
    hero->setClassSkillListArr("skill2002");
    begin(Battle::TYPE_LOCAL, {enemy()});
    // The movie is registered after the battle has begun but before the turn, which is when the
    // skill sets itself off.
    the<SkillRegistry>().setClassSkill("skill2002", std::make_shared<LoadedMovie>(art));
    turn();
    EXPECT_EQ(layer.childCount(), 1);
    EXPECT_FALSE(menu->isEnabled);
    // The effect lasts 10 frames, so 20 are enough for it to end, leave the layer and give the
    // menu back.
    frames(20);
    EXPECT_EQ(layer.childCount(), 0);
    EXPECT_TRUE(menu->isEnabled);

    // With no movie there would be no last frame to release the menu, so it must not be held in
    // the first place.
    the<SkillRegistry>().setClassSkill("skill2002", nullptr);
    commands.triggerSkill2002();
    EXPECT_TRUE(menu->isEnabled); // there is nothing to wait for
}

TEST_F(LegacyCommandBar, ABossThatIsWeakEnoughGlowsAndCanBeSealed)
{
    the<BattleFlags>().battleModeSpecial = true;
    tables.battleRuleArr = Value::list({Value::record({{"amount_over", 10}, {"amount_less", 30}})});
    const auto boss = enemy();
    // Beginning a battle fills in the texts and limits but leaves the itemId, which the button
    // press further down depends on.
    battle.specialHpData = Value::record({{"itemId", "item77"}}); // after an earlier battle
    begin(Battle::TYPE_LOCAL, {boss});
    EXPECT_EQ(battle.specialHpData["textRangeLess"], 30);
    EXPECT_EQ(battle.specialHpData["textButton"], "catch now");
    // Both ends of the range belong to it: 10 and 30 percent glow, 9 and 31 do not.
    for (const auto& [percent, glows] : {std::pair{31, false}, {30, true}, {10, true}, {9, false}}) {
        // Multiplying first matters with whole numbers: 30 percent of 250 is 75 this way, but 60
        // if 250 were divided by 100 first.
        boss->syncHp(int(boss->maxHP()) * percent / 100);
        turn();
        EXPECT_EQ(battle.specialHpData["showGlowBackground"], glows) << percent;
    }
    const auto press = buttons.at(0);
    // These two lines imitate a skill waiting for its ally, the same state that holds back the
    // other commands.
    battle.canSelectparty = true;
    battle.setSelectedPartySkillID(1);
    press(); // while a skill waits for its ally
    EXPECT_TRUE(hero->itemUsedInBattle.isEmpty());
    commands.disablePartySelection();
    press();
    // The second press comes after the command has gone out and must not use up another item.
    press(); // in haste
    EXPECT_EQ(told()["battleAction"]["item"], "item77");
    EXPECT_EQ(hero->itemUsedInBattle, Value::list({"item77"}));
}

TEST_F(LegacyCommandBar, ASkippedTurnGoesOn)
{
    begin(Battle::TYPE_LOCAL, {enemy()});
    const Clip marker = screen->clip["atbBar.holder.main_char"];
    // 600 is the end of the bar; a skipped turn still has to send the marker back to 0, as a
    // played one would.
    marker.setX(600);
    commands.processSkipBattleTurn();
    EXPECT_EQ(told()["state"], "action_finish");
    EXPECT_EQ(marker.x(), 0);
    heard();
    commands.enableButtons({"skill_1", "attack"});
    // Only the named buttons are reported, in the order in which they were given.
    EXPECT_THAT(heard(), ElementsAre("bar skill_1", "bar attack"));
}

} // namespace
