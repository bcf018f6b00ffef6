/*
 * Drives a hero's actions through clicks, forced moves and auto battle, and checks what they cost,
 * when they are refused and what stays usable. The fixture writes the skill, senjutsu and talent
 * records before a character is built from them; inItsTurn then sets the hero against an enemy and
 * fills the agility bar. Tests act through the hero's ActionsManager, let finishTurn play out what
 * was started where that matters, and read the pools, the effects and what the witness noted.
 */
#include "Combat/rules/FightTest.h"
#include "Combat/rules/actions/AutoTurn.h"
#include "Combat/rules/actions/Items.h"

namespace combat {
namespace {

struct Actions : FightTest {
    Actions()
    {
        dice.fallAlways(100);
        given("skills", "{'id': 'skill_01', 'type': '2', 'cp_cost': 100, 'cooldown': 3}");
        given("skills", "{'id': 'skill_06', 'type': '6'}");
        given("skills", "{'id': 'skill_3002', 'type': '11'}");
        given("skills", "{'id': 'skill_4003', 'type': '10', 'cooldown': 2}");
        given("senjutsu", "{'id': 'skill_3002:1', 'type': 'toad', 'cooldown': 2, 'sp_cost': 50}");
        for (const char* id : {"skill_1002", "skill_1004", "skill_1005", "skill_1029"})
            given(
                "talents",
                QString("{'id': '%1:1', 'type': 'extreme', 'skill_cooldown': 4, 'talent_skill_cp_cost': 2.5}").arg(id));
        given("talents", "{'id': 'skill_1034:1', 'type': 'secret', 'skill_cooldown': 4}");
    }

    CharacterModel& inItsTurn(const Build& build)
    {
        CharacterModel& hero = character(Team::Player, build);
        facing(hero, enemy());
        fight.agility_bar_manager.setupHeadsAndAgility();
        return hero;
    }
};

TEST_F(Actions, AClickThatIsRefusedIsToldWhyAndCostsNothing)
{
    CharacterModel& hero = inItsTurn({.level = 80,
                                      .skills = "skill_01",
                                      .talents = "skill_1002:1,skill_1005:1,skill_1029:1",
                                      .sageSkills = "skill_3002:1"});
    ActionsManager& actions = hero.actions_manager;
    const auto skill = [&] { actions.onUseSkill(0, Trigger::Click); };
    const auto talent = [&](int index) { return [&, index] { actions.useTalentSkill(index, Trigger::Click); }; };
    const auto sageSkill = [&] { actions.useSenjutsuSkill(0, Trigger::Click); };
    // skill_01 costs 100 chakra and the first talent 2.5 a level, which is 200 at level 80, so 99
    // chakra is short of both. Each row names the one reason that must be given while its effect
    // is held.
    const std::tuple<const char*, std::function<void()>, const char*> cases[] = {
        {"dismantle", [&] { actions.onWeaponAttack(Trigger::Click); }, "You can not attack with weapon."},
        {"meridian_seal", [&] { actions.onChargeUsed(Trigger::Click); }, "You can not charge."},
        {"numb", skill, "Not enough chakra"},
        {"restriction", skill, "Cannot use that while restricted."},
        {"meridian_seal", talent(0), "Not enough chakra"},
        {"tease", talent(0), "Under Tease!"},
        {"barrier", talent(1), "This skill requires extreme mode!"},
        {"numb", talent(2), "Cannot Revive, Teammates not found!"},
        {"numb", sageSkill, "Not enough SP"},
        {"snake_mark", sageSkill, "Cannot use that while under Snake Mark."},
    };
    hero.health_manager.current_cp = 99;
    for (const auto& [effect, click, reason] : cases) {
        holds(hero, QString("{'effect': '%1', 'duration': 1}").arg(effect));
        click();
        // Taking the messages out leaves the list empty for the next row, and the match demands
        // exactly one, so a click that gives two reasons fails.
        EXPECT_THAT(std::exchange(witness.messages, {}), testing::ElementsAre(reason));
        EXPECT_FALSE(witness.step()) << reason;
        hero.effects_manager.clearAllEffect();
    }
    EXPECT_EQ(hero.health_manager.current_cp, 99);
}

struct Fallback {
    QStringList effects;
    bool strikes;
    const char* outcome;
};
struct ForcedAction : Actions, testing::WithParamInterface<Fallback> {};

TEST_P(ForcedAction, FallsBackOnWhatIsLeft)
{
    CharacterModel& hero = inItsTurn({});
    for (const QString& effect : GetParam().effects)
        holds(hero, QString("{'effect': '%1', 'duration': 1}").arg(effect));
    hero.health_manager.current_cp = 0;
    // A draw below 0.5 asks for a strike and one from 0.5 up for a charge, so these two stand on
    // either side of the border.
    dice.fall({GetParam().strikes ? 0.49 : 0.5});
    hero.handleChaos();
    if (fight.agility_bar_manager.turns == 0)
        finishTurn();

    // The hero starts without chakra, so what he has afterwards tells which action was taken; any
    // other amount makes at() throw and fails the test.
    const std::map<int, QString> byChakra = {{0, "passed"}, {23, "struck"}, {115, "charged"}};
    EXPECT_EQ(byChakra.at(hero.health_manager.current_cp), GetParam().outcome);
    EXPECT_EQ(fight.agility_bar_manager.turns, 1);
}

// With barrier the draw of 0.49 asks for a strike, which is barred, and the hero charges instead.
// With both actions barred, neither draw finds anything to do.
INSTANTIATE_TEST_SUITE_P(Rules, ForcedAction,
                         testing::Values(Fallback{{"barrier"}, true, "charged"},
                                         Fallback{{"charge_disable"}, false, "struck"},
                                         Fallback{{"dismantle", "meridian_seal"}, true, "passed"},
                                         Fallback{{"dismantle", "meridian_seal"}, false, "passed"}));

TEST_F(Actions, TalentsCostChakraByLevelAndTaijutsuCostsLife)
{
    CharacterModel& hero = inItsTurn({.level = 61, .skills = "skill_06", .talents = "skill_1002:1"});
    EXPECT_TRUE(hero.actions_manager.useTalentSkill(0, Trigger::Click));
    EXPECT_TRUE(hero.actions_manager.onUseSkill(0, Trigger::Click));
    // 61 times 2.5 is 152.5, charged as 153. The taijutsu takes no chakra but a twentieth of the
    // 2500 HP, which is 125. Both are gone before any step is played.
    EXPECT_EQ(hero.health_manager.current_cp, 2500 - 153);
    EXPECT_EQ(hero.health_manager.current_hp, 2500 - 125);
}

TEST_F(Actions, ASkillIsReadyAgainAfterAsManyTurnsAsItsCooldown)
{
    ActionsManager& actions = inItsTurn({.skills = "skill_01"}).actions_manager;
    actions.onUseSkill(0, Trigger::Click);
    finishTurn();
    // The first two countdowns leave the skill dimmed and refused, and the third frees it. The
    // refused tries must not start the cooldown of 3 afresh, or the third would fail too.
    for (const bool isReady : {false, false, true}) {
        actions.countCooldownsDown();
        EXPECT_EQ(actions.isDimmed(*actions.character_skills_mc[0]), !isReady);
        EXPECT_EQ(actions.onUseSkill(0, Trigger::Plain), isReady);
    }
}

TEST_F(Actions, HeavyAttackStaysOutOfReachWhileItCoolsDownAndServesOnce)
{
    ActionsManager& actions = inItsTurn({.classSkill = "skill_4003"}).actions_manager;
    // The class skill begins with its cooldown of 2 running, so this leaves one turn to go.
    // Greying the actions and lighting them again must not free it early.
    actions.reduceCooldownToHeavyAttackClass();
    actions.greyOutActions(true);
    actions.greyOutActions(false);
    EXPECT_FALSE(actions.onUseClassSkill(Trigger::Click));
    actions.reduceCooldownToHeavyAttackClass();
    EXPECT_TRUE(actions.onUseClassSkill(Trigger::Click));
    finishTurn();
    // Refused although the cooldown shown is 0: what bars it now is its one use, not a wait.
    EXPECT_FALSE(actions.onUseClassSkill(Trigger::Click));
    EXPECT_EQ(actions.shownCooldown(*actions.class_skill), 0);
}

TEST_F(Actions, SkillsTakeTheirSlotsAndOneWithoutItsMovieIsLeftOut)
{
    // The record is copied from a first hero so that a second character can be built from it and
    // given its own answer about the art in init.
    const Value record =
        inItsTurn({.skills = "skill_01,skill_06", .talents = "skill_1002:1,skill_1005:1,skill_1004:1,skill_1034:1"})
            .character_manager.character;
    fight.setup.teammate_controllable = true;
    ActionsManager& actions = fight.addCharacter(Team::Player, "char_2", record).actions_manager;
    actions.init([](const QString& id) {
        using Art = ActionsManager::Art;
        return id == "skill_01" ? Art::Missing : id == "skill_1005" ? Art::IconOnly : Art::Animated;
    });

    QStringList slots;
    for (const Skills* skills : {&actions.character_skills_mc, &actions.character_talent_skills_mc})
        for (const auto& skill : *skills)
            slots << (skill ? skill->id + '@' + skill->slot : "-");
    // Without skill_01, skill_06 moves up to the first slot, and skill_1004 takes bl_1 because
    // skill_1005 has only an icon. The secret talent stays at place 4, behind two empty places.
    EXPECT_EQ(slots.join(' '), "skill_06@skill_0 skill_1002@bl_0 skill_1004@bl_1 - - skill_1034@se_4");
    ASSERT_EQ(actions.character_talent_passive_skills_mc.size(), 1u);
}

TEST_F(Actions, ASageSkillWithOnlyAnIconKeepsItsSlotAndCannotBeUsed)
{
    given("senjutsu", "{'id': 'skill_3003:1', 'type': 'toad', 'cooldown': 2}");
    const Value record = inItsTurn({.sageSkills = "skill_3003:1,skill_3002:1"}).character_manager.character;
    fight.setup.teammate_controllable = true;
    ActionsManager& actions = fight.addCharacter(Team::Player, "char_2", record).actions_manager;
    actions.init([](const QString& id) {
        return id == "skill_3003" ? ActionsManager::Art::IconOnly : ActionsManager::Art::Animated;
    });

    ASSERT_EQ(actions.senjutsu_icons.size(), 2u);
    // The gap isn't closed as it is among the talents: skill_3002 still stands at senjutsu_1, so
    // the slots follow the order of the record.
    EXPECT_EQ(actions.senjutsu_icons[0]->slot, "senjutsu_0");
    EXPECT_EQ(actions.character_senjutsu_skills_mc[1]->slot, "senjutsu_1");
    EXPECT_FALSE(actions.useSenjutsuSkill(0, Trigger::Click));
}

// After one talent of the bloodline, a secret one's place in the list is not the number of its slot.
TEST_F(Actions, AutoBattleFindsTheExceptionalTalentWhereverItStands)
{
    given("talents", "{'id': 'skill_1059:1', 'type': 'secret', 'skill_cooldown': 4}");
    CharacterModel& hero = inItsTurn({.skills = "skill_06", .talents = "skill_1002:1,skill_1059:1"});
    hero.actions_manager.greyOutActions(true);
    int step = 0;
    std::vector<const Skill*> recent;
    takeAutoTurn(hero,
                 {.order = {"S:skill_06", "T:skill_1002", "T:skill_1059", "C"}, .autoPtr = step, .recent = recent});
    EXPECT_THAT(witness.skillsPlayed, testing::ElementsAre("skill_1059"));
    // The turn passes over places 0 and 1, plays the talent at 2 and leaves the pointer one past
    // it.
    EXPECT_EQ(step, 3);
}

TEST_F(Actions, AutoBattleKeepsOffWhatItsUserWouldDieOf)
{
    given("talents", R"({'id': 'skill_1022:1', 'type': 'extreme', 'skill_cooldown': 5, 'effects': [{'type': 'Debuff',
        'effect': 'instant_reduce_hp', 'target': 'self', 'calc_type': 'percent', 'reduce_type': 'MAX', 'amount': 20}]})");
    CharacterModel& hero = inItsTurn({.skills = "skill_06", .talents = "skill_1022:1"});
    int step = 0;
    std::vector<const Skill*> recent;
    // Of 460 HP the talent takes a fifth, 92, and the taijutsu a twentieth, 23, and each needs at
    // least one HP more than it takes. The talent cools down for 5 turns, so the life that allows
    // it comes last.
    for (const auto& [life, chosen] : {std::pair(23, ""), {24, "skill_06"}, {92, "skill_06"}, {93, "skill_1022"}}) {
        hero.health_manager.current_hp = life;
        vars.IS_CHOOSING = true;
        takeAutoTurn(hero, {.autoPtr = step, .recent = recent});
        finishTurn();
        EXPECT_EQ(std::exchange(witness.skillsPlayed, {}).join(' '), chosen) << life;
    }
}

TEST_F(Actions, SageModeTakesAFullPoolAndAPoolOfNothingIsNotFull)
{
    given("skills", "{'id': 'skill_3000', 'type': '11', 'target': 'Self'}");
    CharacterModel& sage = inItsTurn({.level = 80, .rank = 8});
    sage.health_manager.current_sp = 999;
    EXPECT_FALSE(sage.actions_manager.canUseSageMode());
    sage.health_manager.current_sp = 1000;
    sage.actions_manager.useSageMode();
    finishTurn();
    EXPECT_TRUE(sage.hadEffect(u"sage_mode"));
    EXPECT_EQ(sage.health_manager.current_sp, 0);
    EXPECT_THAT(witness.skillsPlayed, testing::ElementsAre("skill_3000"));

    // At level 55 there is no SP to hold, and 0 of 0 must not pass for full.
    EXPECT_FALSE(character(Team::Player, {.level = 55, .rank = 8}).actions_manager.canUseSageMode());
}

TEST_F(Actions, InTheArenaTheLeadingSquadIsHandicappedAndItsChallengerHelped)
{
    given("arena-effect", R"({'id': 'assault', 'buff': {'effect': {'effect': 'protection', 'duration': 5}},
                                               'debuff': {'effect': {'effect': 'weaken', 'duration': 5}}})");
    fight.setup.leadingSquad = "assault";
    // rank_1 holds the number of the leading squad. In the first row that is the hero's own, so he
    // gets the debuff; in the second it is the enemy's, so he gets the buff; in the third it is
    // neither.
    const std::pair<const char*, const char*> cases[] = {
        {"{'ranks': [1, 2], 'player': 0, 'enemy': 3, 'rank_1': 0}", "weaken"},
        {"{'ranks': [2, 1], 'player': 3, 'enemy': 0, 'rank_1': 0}", "protection"},
        {"{'ranks': [2, 3], 'player': 3, 'enemy': 1, 'rank_1': 0}", ""},
    };
    for (const auto& [battle, effect] : cases) {
        fight.setup.shadow_war_battle_data = parsed(battle);
        CharacterModel& hero = character(Team::Player);
        hero.actions_manager.checkEffectForShadowWar();
        const EffectList held = hero.effects_manager.getActiveEffects();
        EXPECT_EQ(held.empty() ? "" : held[0].key(), effect);
    }
}

TEST_F(Actions, ItemsRestoreAndAScrollCapturesWithinTheRange)
{
    CharacterModel& hero = inItsTurn({.accessory = "[{'effect': 'item_restore_hp_bonus', 'amount': 50}]"});
    hero.health_manager.current_hp = hero.health_manager.current_cp = 1;
    applyItemEffects(hero, parsed(R"([{'name': 'hp_percent', 'recover': 10}, {'name': 'cp_number', 'recover': 30},
                                      {'effect': 'protection', 'type': 'Buff', 'duration': 2}])"));
    // A tenth of 460 HP is 46, raised by half through the accessory to 69, on top of the 1 he had.
    // The accessory leaves the restored chakra at 30.
    EXPECT_EQ(hero.health_manager.current_hp, 70);
    EXPECT_EQ(hero.health_manager.current_cp, 31);
    EXPECT_TRUE(hero.hadEffect(u"protection"));

    fight.setup.capture = Capture{20, 35};
    // The enemy has 1000 HP, so 199 is 19.9% and too low, and 351 is 35.1% and too high. 333 has
    // to come last: the capture below happens at that life, and its 33.3% is recorded as 34.
    for (const auto& [life, isInRange] : {std::pair(199, false), {200, true}, {351, false}, {350, true}, {333, true}}) {
        fight.defender_model->health_manager.current_hp = life;
        EXPECT_EQ(checkSealEnemy(fight), isInRange) << life;
    }
    captureEnemy(fight);
    EXPECT_EQ(vars.CAPTURED_AT, 34);
    EXPECT_EQ(witness.won, true);
}

} // namespace
} // namespace combat
