#include "features/stages/GradeSRun.h"

#include "Combat/Battle.h"
#include "Combat/StartMission.h"
#include "Storage/Character.h"
#include "Storage/MissionLibrary.h"
#include "Storage/NumberUtil.h"
#include "features/stages/Ambush.h"
#include "features/stages/GradeSStage.h"
#include "features/stages/StageLoad.h"

namespace {

struct GradeSChainFields {
    std::array<QStringList, 3> grade_s_battle_enemies;
};
FeatureState<GradeSChainFields> GradeSChain;

constexpr int fullLineup = 3;

int drawIndexIn(const QStringList& pool)
{
    return int(NumberUtil::getRandom() * double(pool.size()));
}

QStringList drawWithRepeats(const QStringList& pool, int count = fullLineup)
{
    QStringList drawn;
    while (drawn.size() < count)
        drawn << pool.value(drawIndexIn(pool));
    return drawn;
}

void beginSingleBattle(Main& main)
{
    QStringList pool{"ene_440", "ene_441", "ene_442", "ene_443", "ene_444"}, drawn;
    while (drawn.size() < fullLineup)
        drawn << pool.takeAt(drawIndexIn(pool));
    fightAgainst(main, drawn, MissionLibrary.getMissionInfo(Character.mission_id.toString())["msn_bg"].toString());
}

void startGradeSBattle(Main& main, const Value& index)
{
    Character.is_hunting_house = Character.is_christmas_event = false;
    fightAgainst(main, GradeSChain.grade_s_battle_enemies.at(index.toInt()), "mission_275");
}

void beginChain(Main& main)
{
    for (QStringList& lineup : GradeSChain.grade_s_battle_enemies)
        lineup = drawWithRepeats({"ene_445", "ene_446", "ene_447"});
    startGradeSBattle(main, 0);
}

void beginAmbushRun(Main& main)
{
    const QStringList enemies{"ene_448", "ene_449", "ene_450"};
    main.exam.ambushBattleData = Value::record({{"random_enemy", enemies},
                                                {"final_enemy", enemies},
                                                {"current_engagement", 0},
                                                {"min_engagement", 3},
                                                {"max_engagement", 6}});
    loadAmbushBattle(main);
}

// The battle stays in `main.combat`, for the goal.
void continueAmbushBattle(Main& main, const Value&)
{
    if (const auto runner = currentStage<Ambush>())
        runner->resume();
    if (const auto battle = std::dynamic_pointer_cast<Battle>(main.combat))
        battle->clearCombatUI();
}

void beginWalk(Main& main, const GradeSStage::Plan& plan)
{
    main.exam.*plan.isRunning = true;
    loadStage<GradeSStage>(main, "mission/" + plan.movie + ".swf", &plan);
}

void continueWalk(Main&, const Value&)
{
    if (const auto stage = currentStage<GradeSStage>())
        stage->continueStage();
}

} // namespace

void beginGradeSRun(Main& main)
{
    main.exam.grade_s_battle_counter = 0;
    switch (Character.stage_grade_s_mission) {
    case 1: return beginSingleBattle(main);
    case 2: return beginChain(main);
    case 3: return beginAmbushRun(main);
    case 4: return beginWalk(main, GradeSStage::Mission_277);
    case 5: return beginWalk(main, GradeSStage::Mission_278);
    }
}

void loadAmbushBattle(Main& main)
{
    loadStage<Ambush>(main, "swfpanels/Ambush.swf");
}

void startAmbushBattle(Main& main)
{
    const Value run = main.exam.ambushBattleData;
    const QStringList pool = run["random_enemy"].toStringList();
    main.exam.is_ambush_battle = true;
    if (Character.is_delivery_event) {
        const QStringList roads{"mission_1032", "mission_1033", "mission_1034"};
        const QStringList lineup = drawWithRepeats(pool, NumberUtil::randomInt(1, fullLineup));
        return fightAgainst(main, lineup, roads[drawIndexIn(roads)], "BattleBG", combat::BattleVars::EVENT_MATCH);
    }
    const bool isLast = run["current_engagement"] == run["max_engagement"];
    fightAgainst(main, isLast ? run["final_enemy"].toStringList() : drawWithRepeats(pool), "mission_04");
}

void addGradeSContinuations(Registry& registry)
{
    registry.continuation("startGradeSBattle", startGradeSBattle);
    registry.continuation("continueAmbushBattle", continueAmbushBattle);
    registry.continuation("continueStage4GradeS", continueWalk);
    registry.continuation("continueStage5GradeS", continueWalk);
}
