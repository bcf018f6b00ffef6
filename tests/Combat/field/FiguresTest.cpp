/*
 * Tests of what a fight looks like on the field: bodies, skill clips, rising words, name plates
 * and the status panel. begin() starts a fight with fixed chance and very large pools and waits
 * for the player's turn. Many tests then call the figures directly, past the buttons, and compare
 * the fight's counters of hits and turns with what is drawn. Since an act spends the turn, a test
 * that needs another one has to wait for it with waitForTurn().
 */
#include "Combat/field/Figures.h"
#include "Combat/field/Faces.h"

#include "Combat/Rehearsal.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/fighters/Creature.h"
#include "Combat/rules/flow/FollowUps.h"
#include "Storage/NumberUtil.h"
#include "platform/display/Stage.h"
#include "support/GameTest.h"

namespace {

using combat::Team;
using combat::Trigger;

class OnTheField : public GameTest {
protected:
    // The number source is shared by the whole program, so it has to be given back, or later tests
    // would draw the fixed value too.
    ~OnTheField() override { NumberUtil::replaceSource({}); }

    // The player's first turn. No chance comes off, and nobody falls of a few blows.
    void begin(const rehearsal::Match& match)
    {
        // Replaced before the fight is built, so that whatever is drawn while it is being set up
        // is fixed as well.
        NumberUtil::replaceSource([] { return 0.995; });
        battle = &rehearsal::beginFight(*this, match);
        // Later expectations rest on these figures: 1'000'000 HP, 10'000 CP and an empty third
        // pool. A loss of 2'000'000 HP therefore fells anyone.
        for (const Team team : {Team::Player, Team::Enemy})
            for (combat::Fighter* fighter : fight().team(team))
                fighter->health_manager.fillHealth(1'000'000, 10'000, 0);
        ASSERT_TRUE(rehearsal::waitForTurn(*this));
        wait(2000);
    }

    combat::Fight& fight() { return battle->fight(); }
    Figures& figures() { return battle->figures(); }
    combat::CharacterModel& hero() { return *fight().at(combat::mainPlayer)->asCharacter(); }
    // The cast isn't checked, so this is just for slots that hold a creature. A character among
    // the enemies is reached through asCharacter().
    combat::Creature& enemy(int slot = 0) { return static_cast<combat::Creature&>(*fight().at({Team::Enemy, slot})); }
    Clip holderOf(const combat::Fighter& fighter) { return battle->getObjectHolder(fighter.place); }
    // The drawn body is the first child of charMc. The holder around it keeps its place when the
    // body steps forward.
    Clip bodyOf(const combat::Fighter& fighter) { return holderOf(fighter)["charMc"].childAt(0); }

    // Begins an action and lets it run, with `meanwhile` at each frame. Answers the losses of life on the other side,
    // or -1 if the turn isn't passed, once, within four seconds.
    int hitsOf(
        const std::function<void()>& action, const std::function<void()>& meanwhile = [] {})
    {
        const int turns = fight().agility_bar_manager.turns, hits = fight().wbAllHits;
        action();
        // The hit has to come from the running animation and not from the call that starts it.
        EXPECT_EQ(fight().wbAllHits, hits) << "within the call";
        // 160 frames of 25 ms make the four seconds. The loop ends early once the turn has passed.
        for (int frame = 0; frame < 160 && fight().agility_bar_manager.turns == turns; ++frame) {
            meanwhile();
            wait(25);
        }
        // Gives a second end or a late hit the time to show itself. Two turns passed give turns +
        // 2 and so -1.
        wait(700);
        return fight().agility_bar_manager.turns == turns + 1 ? fight().wbAllHits - hits : -1;
    }

    // Gives the text inside each rising clip, in the order of the scene's children; the tests take
    // the last for the newest.
    std::vector<Clip> risingWords()
    {
        std::vector<Clip> words;
        for (const Clip& child : battle->clip.children())
            if (child.className() == "damagedeal" || child.className() == "healing")
                words.push_back(child["txt"]);
        return words;
    }

    // Those on whom an effect shows that is drawn on somebody else.
    QString withACopy()
    {
        QStringList names;
        // The holders of both sides have names such as charMc_0 and enemyMc_1; other children of
        // the scene are passed over.
        for (const Clip& holder : battle->clip.children())
            if (holder.name().contains("Mc_") && holder.find("front").isShown())
                names << holder.name();
        return names.join(' ');
    }

    Battle* battle = nullptr;
};

TEST_F(OnTheField, NoPoseKeepsAnActFromItsHitAndItsEnd)
{
    begin({{"ene_06"}});
    combat::ActionsManager& actions = hero().actions_manager;
    const std::tuple<const char*, std::function<void()>, int> acts[]{
        {"weapon", [&] { hero().attackWithWeapon(); }, 1},
        {"charge", [&] { hero().chargePlayer(); }, 0},
        {"skill", [&] { figures().playTheSkillAnimation(hero(), actions.character_skills_mc[0]); }, 1}};
    for (const char* pose : {"hit", "dodge", "standby"})
        for (const auto& [name, act, hits] : acts) {
            // Nine acts are played in one fight, and each of them spends a turn.
            ASSERT_TRUE(rehearsal::waitForTurn(*this));
            // The act is called directly and not by its button, so the bar has to be hidden by
            // hand.
            actions.setActionBarVisible(false);
            // The pose is forced on the body at every frame, the hardest case for an act that
            // relies on its animation to reach the hit and the end.
            EXPECT_EQ(hitsOf(act, [&] { figures().playAnimation(hero(), pose); }), hits) << name << ' ' << pose;
            EXPECT_TRUE(bodyOf(hero()).isShown());
            EXPECT_EQ(bodyOf(hero()).position(), QPointF());
        }
}

TEST_F(OnTheField, ABoughtStandbyPoseRepeatsAndIsTakenUpAgainAfterABlow)
{
    // Set on the server before the fight is built from the character.
    server.setCharacter(Value::record({{"poses", Value::record({{"standby", "ani_22"}})}}));
    begin({{"ene_06"}});
    EXPECT_EQ(bodyOf(hero()).currentLabel(), "standby_09");
    EXPECT_EQ(hitsOf([&] { hero().attackWithWeapon(); }), 1);
    ASSERT_TRUE(rehearsal::waitForTurn(*this));
    wait(3000);
    EXPECT_EQ(bodyOf(hero()).currentLabel(), "standby_09");
    EXPECT_TRUE(bodyOf(hero()).isPlaying());
}

TEST_F(OnTheField, AnActEndsWithoutItsArt)
{
    begin({{"ene_06"}});
    const Value known = hero().actions_manager.character_skills_mc[0]->skill_info;
    // A copy of a working record, so that the changes don't reach the skill she really has. Only
    // the name leads to a missing movie; the hit is still expected.
    const auto unloaded = std::make_shared<combat::Skill>("skill_05", known.copy().set("skill_cooldown", 3));
    const auto beyondTheClip =
        std::make_shared<combat::Skill>("skill_01", known.copy().set("anims", Value::record({{"hit", {900, 901}}})));
    const auto stoppedOnItsWay = [&] {
        hero().attackWithWeapon();
        // Lets the attack begin before its body is stopped, so that it is interrupted and not
        // prevented.
        wait(0);
        bodyOf(hero()).stop();
    };
    const std::tuple<const char*, std::function<void()>, int> cases[]{
        {"no movie", [&] { figures().playTheSkillAnimation(hero(), unloaded); }, 1},
        {"no such frames", [&] { figures().playTheSkillAnimation(hero(), beyondTheClip); }, 2},
        {"no label", [&] { figures().playWeaponAttack(hero(), "attack_99", 0); }, 1},
        {"stopped", stoppedOnItsWay, 1},
        {"no label of a creature's",
         [&] {
             // No hit is expected of the creature, but the turn must still pass, or hitsOf() would
             // give -1 and not 0.
             figures().playAttack(enemy(), Value::record({{"animation", "x"}}), 0);
         },
         0},
    };
    for (const auto& [name, act, hits] : cases) {
        ASSERT_TRUE(rehearsal::waitForTurn(*this));
        hero().actions_manager.setActionBarVisible(false);
        EXPECT_EQ(hitsOf(act), hits) << name;
    }
    // The cooldown comes from the record's skill_cooldown, although no movie was played.
    EXPECT_EQ(unloaded->cooldown, 3);
}

TEST_F(OnTheField, AReviveEndsOnceWhateverItsMovieDoes)
{
    begin({{"ene_06"}});
    // This movie is asked for but never answered, so the revive has to end without it.
    server.silent("/assets/skills/skill_06.swf");
    for (combat::Fighter* fighter : std::initializer_list<combat::Fighter*>{&hero(), &enemy()})
        for (const char* skillId : {"skill_1023", "skill_none", "../skill_01", "skill_06"}) {
            int ends = 0;
            const int hits = fight().wbAllHits;
            figures().playRevive(*fighter, skillId, [&] { ++ends; });
            EXPECT_EQ(ends, 0);
            // The wait of sixteen seconds is for the movie alone; a running turn timer could end
            // the turn meanwhile.
            fight().controls.stopTurnTimer();
            wait(16'000);
            // Exactly one end: none would leave the fight hanging, and two would go on from the
            // same revive twice.
            EXPECT_EQ(ends, 1) << skillId;
            EXPECT_EQ(fight().wbAllHits, hits);
            EXPECT_TRUE(bodyOf(*fighter).isShown());
        }
}

TEST_F(OnTheField, ASkillsEffectLandsWhereItsTargetStands)
{
    // How far from the clip's origin the effect is drawn. The clip therefore has to stand 620 to
    // the left of its target.
    constexpr double reachOfTheArt = 620;
    begin({{"ene_06", "ene_02", "ene_03"}});
    for (const int slot : {0, 1, 2}) {
        ASSERT_TRUE(rehearsal::waitForTurn(*this));
        hero().actions_manager.setActionBarVisible(false);
        // Set after the turn has begun and before the skill is played, because the clip's place
        // depends on the target.
        fight().vars.PLAYER_TARGET = slot;
        figures().playTheSkillAnimation(hero(), hero().actions_manager.character_skills_mc[0]);
        wait(700);
        const Clip clip = holderOf(hero())["skillMc"].childAt(0);
        // Compared on the stage, since the clip and the target lie in different holders with
        // coordinates of their own.
        EXPECT_EQ(clip.toStage({}) + QPointF(reachOfTheArt, 0), holderOf(enemy(slot)).toStage({}));
        // The skill's clip brings its own figure, which wears her hair and weapon while her real
        // body is hidden.
        EXPECT_TRUE(clip.find("head.hair.hair") && clip.find("weapon.weapon"));
        EXPECT_FALSE(bodyOf(hero()).isShown());
    }
}

TEST_F(OnTheField, ASkillOnAWholeSideShowsOnAllWhoStillStand)
{
    begin({{"ene_06", "ene_02", "ene_03"}, {"npc_3"}});
    // Enemy 2 has fallen, so enemyMc_2 must not appear in any of the expected lists.
    enemy(2).health_manager.reduceHealth(2'000'000, "HP -");
    // The target itself isn't listed, as the effect is drawn on it anyway: with target 0 the copy
    // is on enemy 1, and with target 1 it is on enemy 0. A skill for a single target gives no copy
    // at all.
    const std::tuple<const char*, int, const char*> cases[]{{"skill_86", 0, "enemyMc_1"}, // flies
                                                            {"skill_473", 1, "enemyMc_0"},
                                                            {"skill_88", 0, "charMc_1"}, // on the own side
                                                            {"skill_01", 0, ""}};
    for (const auto& [id, target, others] : cases) {
        ASSERT_TRUE(rehearsal::waitForTurn(*this));
        hero().actions_manager.setActionBarVisible(false);
        fight().vars.PLAYER_TARGET = target;
        combat::copySkill(fight(), id);
        wait(800);
        EXPECT_EQ(withACopy(), others) << id;
        ASSERT_TRUE(rehearsal::waitForTurn(*this));
        // The copies must be gone by the next turn.
        EXPECT_EQ(withACopy(), "") << id;
    }
}

TEST_F(OnTheField, ACreatureThatStrikesAllStandsBeforeTheFirstWhoHasNotFallen)
{
    begin({{"ene_06", "ene_02", "ene_03"}, {"npc_9"}});
    combat::Creature& recruit = static_cast<combat::Creature&>(*fight().at({Team::Player, 1}));
    // With enemy 0 fallen, the creature stands before enemy 1, and the copy is left for enemy 2.
    enemy(0).health_manager.reduceHealth(2'000'000, "HP -");
    hero().actions_manager.setActionBarVisible(false);
    // Picks the attack that strikes all from the creature's record, rather than relying on its
    // place in the list.
    for (const Value& attack : recruit.info["attacks"])
        if (attack["multi_hit"].toBool())
            figures().playAttack(recruit, attack, 0);
    wait(800);
    EXPECT_EQ(withACopy(), "enemyMc_2");
}

TEST_F(OnTheField, WhatAPetDoesToAnEnemyWithoutOneIsToldAllTheSame)
{
    begin({{"ene_06"}});
    // The attacker counts as a pet, while the enemy addressed has none; the word must then rise
    // over the enemy itself.
    fight().vars.ATTACKER_TYPE = combat::BattleVars::AttackerType::Pet;
    fight().showEffectInfo(enemy().place, "Purify", true);
    wait(200);
    // An assertion, because back() on an empty list is undefined.
    ASSERT_EQ(risingWords().size(), 1);
    EXPECT_EQ(risingWords().back().text(), "Purify");
}

TEST_F(OnTheField, WhoActsStandsBeforeItsTargetAndBehindItsPet)
{
    begin({{"ene_06", "ene_02"}});
    press(Qt::Key_Tab);
    // A later child is drawn over an earlier one, so a greater index means nearer to the viewer.
    const auto depthOf = [&](const combat::Fighter& fighter) { return battle->clip.indexOf(holderOf(fighter)); };
    EXPECT_LT(depthOf(enemy(0)), depthOf(enemy(1)));
    EXPECT_LT(depthOf(enemy(1)), depthOf(hero()));
    EXPECT_LT(depthOf(hero()), depthOf(*hero().pet_model));

    fight().agility_bar_manager.ambush = enemy(0).place; // in whose turn she answers
    press(Qt::Key_Tab);
    EXPECT_LT(depthOf(enemy(0)), depthOf(hero()));
}

TEST_F(OnTheField, TheFallenLieWithTheirPetsUntilTheyAreRevived)
{
    begin({{"ene_06", "Snipe"}});
    combat::CharacterModel& master = *fight().at({Team::Enemy, 1})->asCharacter();
    const combat::Fighter& pet = *master.pet_model;
    // Emptying the pool and playing the death are two separate steps here, and the poses below are
    // tried after both.
    master.health_manager.reduceHealth(2'000'000, "HP -");
    master.health_manager.playDeadAnimation();
    // None of these poses may raise a fallen fighter, not even a second later.
    for (const char* pose : {"hit", "dodge", "standby", "win"}) {
        master.playAnimation(pose);
        wait(1000);
        EXPECT_EQ(bodyOf(master).currentLabel(), "dead") << pose;
    }
    EXPECT_EQ(bodyOf(pet).currentLabel(), "dead");
    EXPECT_EQ(holderOf(pet)["hpBar"].scaleX(), 0);

    // Life has to come back first; the same standby call that was refused above is then obeyed.
    master.health_manager.addHealth(100, combat::Cause::revival());
    master.playAnimation("standby");
    EXPECT_EQ(bodyOf(master).currentLabel(), "standby");
}

TEST_F(OnTheField, AGiantFallsOnItsOwnSideBehindWhoeverStandsAndWithoutAWordMore)
{
    begin({{"ene_28", "ene_02"}});
    enemy(0).health_manager.reduceHealth(2'000'000, "HP -");
    // The dodge spends the turn without a blow, and two seconds after the next one begins the fall
    // is over.
    hero().actions_manager.onDodgeTurn(Trigger::Click);
    ASSERT_TRUE(rehearsal::waitForTurn(*this));
    wait(2000);
    const Clip fallen = holderOf(enemy(0));
    // The enemies stand at greater x, so the left edge of the fallen body has to keep 200 clear of
    // the hero's place.
    EXPECT_GT(bodyOf(enemy(0)).boundsIn(battle->clip).left(), holderOf(hero()).x() + 200);
    EXPECT_LT(battle->clip.indexOf(fallen), battle->clip.indexOf(holderOf(enemy(1))));

    enemy(0).createDisplay("Guard");
    wait(200);
    EXPECT_TRUE(risingWords().empty());
}

TEST_F(OnTheField, AnEffectOnTheWholeStageGoesWithTheScene)
{
    enterVillageAs("Bittern");
    begin({{"ene_06"}});
    hero().actions_manager.onUseSkill(1, Trigger::Click);
    ASSERT_TRUE(rehearsal::waitUntil(*this, [&] { return bool(battle->clip.find("fullScreenEffect")); }));
    const Clip layer = at("fullScreenEffect");
    // Holds the scene beyond destroy(), because `battle` is a bare pointer and the fight is still
    // read afterwards.
    const auto scene = battle->shared_from_this();
    const int hits = fight().wbAllHits;
    battle->destroy();
    EXPECT_FALSE(layer.isOnStage());
    // Time enough for the hits of the interrupted skill; none may be counted once the scene is
    // gone.
    wait(5000);
    EXPECT_EQ(fight().wbAllHits, hits);
}

TEST_F(OnTheField, WordsAreColouredByWhatTheySay)
{
    begin({{"ene_06"}});
    // The plain colour is taken from the art itself, so the test doesn't depend on its value.
    const QColor green(0x00ff00), red(0xff0000), plain = main().create("damagedeal")["txt"].textSettings().format.color;
    // The columns are the text given, the text shown and its colour. The HealMC form loses its
    // prefix and its unit, so \"HealMC 120 HP\" shows 120. \"Dodge\" has to match exactly, as
    // \"Dodge!\" stays plain.
    const std::tuple<const char*, const char*, QColor> cases[]{
        {"HealMC 120 HP", "120", green},   {"Critical -90 HP", "Critical -90 HP", red},
        {"-90 HP", "-90 HP", plain},       {"Dodge", "Dodge", QColor(0x00ffff)},
        {"Dodge!", "Dodge!", plain},       {"Strengthen 2", "Strengthen 2", green},
        {"Poison 3", "Poison 3", red},     {"+ CP Consumption", "+ CP Consumption", green},
        {"HP +40 HP", "HP +40 HP", green}, {"SP -1000", "SP -1000", red}};
    for (const auto& [text, shown, color] : cases) {
        enemy().createDisplay(text);
        wait(400);
        const Clip words = risingWords().back();
        EXPECT_EQ(words.text(), shown);
        EXPECT_EQ(words.textSettings().format.color, color) << text;
    }
    // Together with the 400 ms in the loop, the last words have had two seconds to rise and
    // vanish.
    wait(1600);
    EXPECT_TRUE(risingWords().empty());
}

TEST_F(OnTheField, ManyWordsAtOnceCoverNeitherEachOtherNorTheirFightersFaces)
{
    begin({{"ene_06", "ene_02", "ene_03"}});
    // Four rounds for three fighters give twelve texts at once. The last digit of the number is
    // the slot: \"Critical -1232 HP\" belongs to enemy 2.
    for (int round = 0; round < 4; ++round)
        for (const int slot : {0, 1, 2})
            enemy(slot).createDisplay("Critical -" + QString::number(1230 + slot) + " HP");

    std::vector<Clip> seen;
    // 240 frames of 25 ms, six seconds, with the layout checked at each frame and not just at the
    // end.
    for (int frame = 0; frame < 240; ++frame) {
        wait(25);
        std::vector<QRectF> lines;
        for (const Clip& words : risingWords()) {
            // The line as it is seen: the width of its text and the height of its font, centred on
            // the clip.
            QRectF line({}, QSizeF(words.textSize().width(), words.textSettings().format.size));
            line.moveCenter(words.boundsIn(battle->clip).center());
            EXPECT_TRUE(QRectF(0, 0, Stage::width, Stage::height).contains(line));
            EXPECT_TRUE(std::ranges::none_of(lines, [&](const QRectF& other) { return other.intersects(line); }));
            const int slot = words.text().section(' ', 1, 1).right(1).toInt();
            // The face is made ten smaller on every side, so that a line may touch its edge.
            EXPECT_FALSE(faceOf(holderOf(enemy(slot))).adjusted(10, 10, -10, -10).intersects(line)) << slot;
            lines.push_back(line);
            // Words stay for many frames, so each clip is counted once; at the end all twelve must
            // have appeared.
            if (std::ranges::find(seen, words) == seen.end())
                seen.push_back(words);
        }
    }
    EXPECT_EQ(seen.size(), 12);
}

TEST_F(OnTheField, PlatesShowNamesAsTheyAreAndKeepOffFaces)
{
    const int rival = server.characterId("Nib");
    // The name holds markup, which the plate must print as it stands.
    server.setCharacter(Value::record({{"name", "<b>&Nib"}}), rival);
    begin({{"ene_30", "ene_19", "char_" + QString::number(rival)}});
    EXPECT_EQ(text("enemyMc_2.nameTxt"), "Lv.5 <b>&Nib");
    for (const int giant : {0, 1}) {
        const Clip bar = holderOf(enemy(giant))["hpBar"];
        // The centre of the bar must lie beside the giant's drawn shape, not merely outside a box
        // around it.
        EXPECT_FALSE(bodyOf(enemy(giant)).covers(bar.boundsIn({}).center())) << giant;
        EXPECT_FALSE(bar.overlaps(at("atbBar"))) << giant;
    }
    EXPECT_NEAR(at("charPetMc_0.hpBar").width() / at("charPetMc_0.wood").width(), 0.71, 0.03);

    // Takes off whatever leaves 250'000. Of 1'000'000 that is a quarter, hence the bar's scale of
    // 0.25.
    hero().health_manager.reduceHealth(hero().health_manager.current_hp - 250'000, "HP -");
    EXPECT_EQ(text("char_hpcp.txt_hp"), "250000/1000000");
    EXPECT_EQ(at("charMc_0.hpBar").scaleX(), 0.25);
    EXPECT_EQ(at("char_hpcp.spBar").scaleX(), 0);
    EXPECT_FALSE(shown("charMc_0.hpText"));
    press(Qt::Key_H);
    EXPECT_TRUE(shown("charMc_0.hpText"));
    EXPECT_EQ(text("charMc_0.hpText"), "250000/1000000");
}

TEST_F(OnTheField, TheStatusPanelFollowsItsFighterAndClosesByEveryWay)
{
    begin({{"ene_06", "ene_02"}});
    // The panel hangs on the stage's root and not on the battle's clip, so it is looked up there
    // anew at each call.
    const auto panel = [] { return Stage::current().root.find("statusInfo").childAt(0).text(); };
    click("enemyMc_1.statusInfoBtn");
    EXPECT_EQ(panel(), "1000000 / 1000000 HP\n10000 / 10000 CP\nNo active status");
    // Looking at enemy 1 must not make it the target.
    EXPECT_EQ(fight().vars.PLAYER_TARGET, 0);

    using combat::Effect;
    // A duration of 99 is shown as permanent, and an effect with duration 0 is left out. The name
    // \"<i>\" is printed as it stands, and an effect without a name is called by its key, odd_luck
    // becoming \"Odd luck\".
    enemy(1).effects_manager.dataBuff = {
        Effect::of({{"effect", "odd_luck"}, {"amount", 150}, {"duration", 99}}),
        Effect::of({{"effect", "protection"}, {"duration", 0}}),
        Effect::of({{"effect_name", "<i>"}, {"amount", 30}, {"calc_type", "number"}, {"duration", 1}})};
    enemy(1).effects_manager.dataDebuff = {Effect::of({{"effect", "poison"}, {"amount", 10}, {"duration", 3}})};
    // The panel isn't clicked again; it has to take up the new effects by itself.
    wait(400);
    // Section 2 onwards leaves out the HP and CP lines. Debuffs come before buffs, although the
    // buffs were set first.
    EXPECT_EQ(panel().section('\n', 2), "Poison (10%) (3 Turn)\nOdd luck (150) (Permanent)\n<i> (30) (1 Turn)");

    // What the player gives himself for three turns lasts through the one in which he is choosing.
    for (const auto& [bearer, turns] : {std::pair<combat::Fighter*, int>(&hero(), 3), {&enemy(1), 4}}) {
        bearer->effects_manager.dataDebuff.clear();
        bearer->effects_manager.dataBuff = {Effect::of({{"effect", "protection"}, {"duration", turns}})};
        click(bearer == &hero() ? "charMc_0.statusInfoBtn" : "enemyMc_1.statusInfoBtn");
        EXPECT_EQ(panel().section('\n', 2), "Protection (3 Turn)");
    }
    enemy(1).effects_manager.dataBuff.clear();

    // The same button again, her own plate, the C key twice, and the end of the fight. That one
    // has to stay last, since the others need a running battle.
    const std::function<void()> ways[]{[&] { click("enemyMc_0.statusInfoBtn"); }, [&] { click("char_hpcp"); },
                                       [&] { press(Qt::Key_C), wait(400), press(Qt::Key_C); },
                                       [&] { fight().endBattle(true), wait(400); }};
    for (const auto& close : ways) {
        // Opened anew for each way, because the one before has closed it.
        click("enemyMc_0.statusInfoBtn");
        EXPECT_TRUE(panel().endsWith("No active status"));
        close();
        EXPECT_FALSE(Stage::current().root.find("statusInfo"));
    }
}

} // namespace
