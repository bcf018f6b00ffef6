#pragma once

#include "platform/data/Value.h"

// Where the player stands in an exam or a chain of event battles. The launchers set it before they open a battle.
struct LauncherState {
    bool is_exam_stage2 = false, is_exam_stage3 = false, is_exam_stage4 = false, is_exam_stage5 = false;

    bool is_jounin_exam_stage2 = false, is_jounin_exam_stage3 = false;
    bool is_jounin_exam_stage4 = false, is_jounin_exam_stage5 = false;

    bool is_special_jounin_exam_s1c2 = false, is_special_jounin_exam_s2c2 = false;
    bool is_special_jounin_exam_s3c2 = false, is_special_jounin_exam_s4c2 = false;
    bool is_special_jounin_exam_s5c2 = false, is_special_jounin_exam_s6c1 = false;
    bool is_special_jounin_exam_s6c2 = false, is_special_jounin_exam_s6c3 = false;

    bool is_diduv_tutor_exam_s1c2 = false, is_diduv_tutor_exam_s2c2 = false, is_diduv_tutor_exam_s3c2 = false;
    bool is_diduv_tutor_exam_s4c2 = false, is_diduv_tutor_exam_s5c2 = false;
    bool is_diduv_tutor_exam_s6c1 = false, is_diduv_tutor_exam_s6c2 = false;

    bool is_ambush_battle = false, is_grade_s_stage_4 = false, is_grade_s_stage_5 = false;
    int grade_s_battle_counter = 0;
    Value ambushBattleData; // current_engagement, max_engagement …

    int sakura_battle_counter = 0, thanksgiving_battle_counter = 0, valentine_battle_counter = 0;
    int poseidon_battle_counter = 0, confronting_death_battle_counter = 0;

    QString exam_enemy;
    Value remainingStatus = Value::list(); // of each fighter of the player's side, carried into a chained battle

    // Whether the next battle is fought on top of a stage, which goes on afterwards.
    bool keepsStageUnderBattle() const
    {
        return is_exam_stage2 || is_exam_stage3 || is_exam_stage4 || is_exam_stage5 || is_jounin_exam_stage2 ||
               is_jounin_exam_stage3 || is_jounin_exam_stage4 || is_jounin_exam_stage5 || is_special_jounin_exam_s1c2 ||
               is_special_jounin_exam_s2c2 || is_special_jounin_exam_s3c2 || is_special_jounin_exam_s4c2 ||
               is_special_jounin_exam_s5c2 || is_special_jounin_exam_s6c1 || is_special_jounin_exam_s6c2 ||
               is_special_jounin_exam_s6c3 || is_diduv_tutor_exam_s1c2 || is_diduv_tutor_exam_s2c2 ||
               is_diduv_tutor_exam_s3c2 || is_diduv_tutor_exam_s4c2 || is_diduv_tutor_exam_s5c2 ||
               is_diduv_tutor_exam_s6c1 || is_diduv_tutor_exam_s6c2 || is_ambush_battle || is_grade_s_stage_4 ||
               is_grade_s_stage_5;
    }
};
