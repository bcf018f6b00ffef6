#include "Combat/finish/Finish.h"

#include "Combat/BattleStates.h"
#include "Combat/finish/Finisher.h"
#include "Combat/rules/fighters/Fighter.h"
#include "Storage/Character.h"
#include "app/Call.h"
#include "app/CatchUp.h"
#include "app/kit/BattleRewards.h"

Outcome outcomeOf(const combat::Fight& fight, bool won)
{
    QStringList team;
    for (const combat::Fighter* fighter : fight.character_team_players)
        team << fighter->player_identification;
    return {.won = won,
            .mode = fight.setup.BATTLE_MODE,
            .totalDamage = fight.total_damage_done,
            .turns = fight.agility_bar_manager.turns,
            .playerTurnsLeft = fight.agility_bar_manager.player_turns,
            .team = team,
            .capturedAt = fight.vars.CAPTURED_AT,
            .remainingStatus = fight.remainingStatus(),
            .againstWorldBoss = fight.setup.worldBoss.has_value(),
            .wbEffect = fight.wbEffect,
            .wbHits = fight.wbHits,
            .wbAllHits = fight.wbAllHits};
}

void finishBattle(Main& main, const Outcome& outcome)
{
    main.loading(false);
    Character.teammate_controllable = false;
    Finisher(main, outcome).dispatch();
    resetGameModes(main);
}

// The connection may be what has failed, so this keeps trying.
void cancelBattle(Main& main)
{
    if (Character.battle_code.toString().isEmpty())
        return;
    const auto onReply = [&main](const Value& reply) {
        if (isSuccess(reply))
            main.catchUp().ask();
    };
    main.service(callingOff(Character.battle_code), onReply, true);
}

void resetGameModes(Main& main)
{
    using E = LauncherState;
    for (bool E::*flag : {&E::is_diduv_tutor_exam_s1c2,
                          &E::is_diduv_tutor_exam_s2c2,
                          &E::is_diduv_tutor_exam_s3c2,
                          &E::is_diduv_tutor_exam_s4c2,
                          &E::is_diduv_tutor_exam_s5c2,
                          &E::is_diduv_tutor_exam_s6c1,
                          &E::is_diduv_tutor_exam_s6c2,
                          &E::is_special_jounin_exam_s1c2,
                          &E::is_special_jounin_exam_s2c2,
                          &E::is_special_jounin_exam_s3c2,
                          &E::is_special_jounin_exam_s4c2,
                          &E::is_special_jounin_exam_s5c2,
                          &E::is_special_jounin_exam_s6c1,
                          &E::is_special_jounin_exam_s6c2,
                          &E::is_special_jounin_exam_s6c3,
                          &E::is_jounin_exam_stage2,
                          &E::is_jounin_exam_stage3,
                          &E::is_jounin_exam_stage4,
                          &E::is_jounin_exam_stage5,
                          &E::is_exam_stage2,
                          &E::is_exam_stage3,
                          &E::is_exam_stage4,
                          &E::is_exam_stage5})
        main.exam.*flag = false;

    using K = player::BattleKind;
    for (bool K::*flag :
         {&K::is_jounin_stage_4, &K::is_jounin_stage_5_1, &K::is_jounin_stage_5_2, &K::is_anniversary_event,
          &K::is_cny_event, &K::is_hunting_house, &K::is_friend_berantem, &K::is_easter_event, &K::is_valentine_event,
          &K::is_thanksgiving_event, &K::is_salus_event, &K::is_monster_hunter_event, &K::is_halloween_event,
          &K::is_halloween_special_event, &K::is_clan_war, &K::is_eudemon_garden})
        Character.*flag = false;
    Character.is_hard_mode = Character.encyclopedia_battle.battle = false;
    WorldBossState.ACTIVE = false; // also after a battle that couldn't begin, or from which the player ran
    Character.temp_recruit_ids.clear();
}

void continueOrReward(Main& main, const QString& continuation, const Value& argument)
{
    if (!main.continueWith(continuation, argument))
        battleRewards(main, "0", "0", Value::list());
}
