// Every battle of the four exams.
#include "features/exam/ExamBattles.h"

#include "Combat/StartMission.h"
#include "Storage/Character.h"
#include "Storage/MissionLibrary.h"
#include "app/Log.h"

namespace {

using E = LauncherState;
using K = player::BattleKind;

struct ExamBattle {
    QString name;
    bool E::*flag;
    QString battle_code;
    QStringList enemies;     // without any, it is fought against the player's own double
    QString background = {}; // a movie; else the mission's
    QString element = "BattleBG";
    std::vector<bool K::*> rules = {}; // that hold in this battle alone
    QString mission_id = name;         // some are parts of one mission
};

// "ene_" and each of these numbers.
QStringList enemies(std::initializer_list<int> numbers)
{
    QStringList ids;
    for (const int number : numbers)
        ids << QString("ene_%1").arg(number);
    return ids;
}

const std::vector<ExamBattle>& battles()
{
    static const std::vector<ExamBattle> all{
        {"stage2_1", &E::is_exam_stage2, "stage2", enemies({31, 31, 31})},
        {"stage2_2", &E::is_exam_stage2, "stage2", enemies({36, 36, 36})},
        {"stage3_1", &E::is_exam_stage3, "stage_3", enemies({65}), "", "BattleBG", {}, "stage3"},
        {"stage3_2", &E::is_exam_stage3, "stage_3", enemies({63}), "", "BattleBG", {}, "stage3"},
        {"stage3_3", &E::is_exam_stage3, "stage_3", enemies({64}), "", "BattleBG", {}, "stage3"},
        {"stage4", &E::is_exam_stage4, "stage4", enemies({68, 67, 66})},
        {"stage5", &E::is_exam_stage5, "stage5", enemies({45, 59})},

        {"jounin_stage2_1", &E::is_jounin_exam_stage2, "stage2", enemies({95})},
        {"jounin_stage2_2", &E::is_jounin_exam_stage2, "stage2", enemies({96})},
        {"jounin_stage2_3", &E::is_jounin_exam_stage2, "stage2", enemies({97})},
        {"jounin_stage2_4", &E::is_jounin_exam_stage2, "stage2", {}, "", "BattleBG1"},
        {"jounin_stage4",
         &E::is_jounin_exam_stage4,
         "stage4",
         enemies({98, 98, 98}),
         "mission_135",
         "BattleBG",
         {&K::is_jounin_stage_4}},
        {"jounin_stage5",
         &E::is_jounin_exam_stage5,
         "stage5",
         enemies({101}),
         "",
         "BattleBG",
         {&K::is_jounin_stage_5_1}},
        {"jounin_stage5_2",
         &E::is_jounin_exam_stage5,
         "stage5",
         enemies({101, 99, 100}),
         "",
         "BattleBG",
         {&K::is_jounin_stage_5_2, &K::is_jounin_stage_5_2_set},
         "jounin_stage5"},

        {"special_jounin_s1c2_1", &E::is_special_jounin_exam_s1c2, "jounin_s1c2_1", enemies({145}), "mission_205"},
        {"special_jounin_s1c2_2", &E::is_special_jounin_exam_s1c2, "jounin_s1c2_2", enemies({144, 145}), "mission_205",
         "BattleBG2"},
        {"special_jounin_s1c2_3", &E::is_special_jounin_exam_s1c2, "jounin_s1c2_3", enemies({184, 186, 187}),
         "mission_205", "BattleBG3"},
        {"special_jounin_s2c2_1", &E::is_special_jounin_exam_s2c2, "jounin_s2c2_1", enemies({145, 144}), "mission_206"},
        {"special_jounin_s2c2_2", &E::is_special_jounin_exam_s2c2, "jounin_s2c2_2", enemies({144, 145}), "mission_206"},
        {"special_jounin_s2c2_3", &E::is_special_jounin_exam_s2c2, "jounin_s2c2_3", enemies({183, 144, 145}),
         "mission_206"},
        {"special_jounin_s3c2_1", &E::is_special_jounin_exam_s3c2, "jounin_s3c2_1", enemies({144, 145}), "mission_207"},
        {"special_jounin_s3c2_2", &E::is_special_jounin_exam_s3c2, "jounin_s3c2_2", enemies({185}), "mission_207",
         "BattleBG2"},
        {"special_jounin_s4c2_1", &E::is_special_jounin_exam_s4c2, "jounin_s4c2_1", enemies({181}), "mission_208"},
        {"special_jounin_s5c2_1", &E::is_special_jounin_exam_s5c2, "jounin_s5c2_1", enemies({182}), "mission_209"},
        {"special_jounin_s6c1_1", &E::is_special_jounin_exam_s6c1, "jounin_s6c1_1", enemies({180}), "mission_210"},
        {"special_jounin_s6c2_1", &E::is_special_jounin_exam_s6c2, "jounin_s6c2_1", enemies({188}), "mission_211"},
        {"special_jounin_s6c3_1", &E::is_special_jounin_exam_s6c3, "jounin_s6c3_1", enemies({189}), "mission_212"},

        {"diduv_tutor_s1c2_1", &E::is_diduv_tutor_exam_s1c2, "tutor_s1c2_1", enemies({348}), "mission_259"},
        {"diduv_tutor_s1c2_2", &E::is_diduv_tutor_exam_s1c2, "tutor_s1c2_2", enemies({349}), "mission_259"},
        {"diduv_tutor_s1c2_3", &E::is_diduv_tutor_exam_s1c2, "tutor_s1c2_3", enemies({350}), "mission_259"},
        {"diduv_tutor_s1c2_4", &E::is_diduv_tutor_exam_s1c2, "tutor_s1c2_4", enemies({356, 347, 346}), "mission_259"},
        {"diduv_tutor_s2c2_1", &E::is_diduv_tutor_exam_s2c2, "tutor_s2c2_1", enemies({357, 345, 345}), "mission_260"},
        {"diduv_tutor_s2c2_2", &E::is_diduv_tutor_exam_s2c2, "tutor_s2c2_2", enemies({358, 345, 345}), "mission_260"},
        {"diduv_tutor_s3c2_1", &E::is_diduv_tutor_exam_s3c2, "tutor_s3c2_1", enemies({359, 345, 345}), "mission_261"},
        {"diduv_tutor_s4c2_1", &E::is_diduv_tutor_exam_s4c2, "tutor_s4c2_1", enemies({360, 345, 345}), "mission_262"},
        {"diduv_tutor_s5c2_1", &E::is_diduv_tutor_exam_s5c2, "tutor_s5c2_1", enemies({361, 345, 345}), "mission_263"},
        {"diduv_tutor_s6c1_1", &E::is_diduv_tutor_exam_s6c1, "tutor_s6c1_1", enemies({352, 352, 352}), "mission_264",
         "BattleBG1"},
        {"diduv_tutor_s6c1_2", &E::is_diduv_tutor_exam_s6c1, "tutor_s6c1_2", enemies({354, 354, 354}), "mission_264",
         "BattleBG2"},
        {"diduv_tutor_s6c1_3", &E::is_diduv_tutor_exam_s6c1, "tutor_s6c1_3", enemies({353, 353, 353}), "mission_264",
         "BattleBG3"},
        {"diduv_tutor_s6c1_4", &E::is_diduv_tutor_exam_s6c1, "tutor_s6c1_4", enemies({351, 351, 351}), "mission_264",
         "BattleBG4"},
        {"diduv_tutor_s6c1_5", &E::is_diduv_tutor_exam_s6c1, "tutor_s6c1_5", enemies({355, 355, 355}), "mission_264",
         "BattleBG5"},
        {"diduv_tutor_s6c2_1", &E::is_diduv_tutor_exam_s6c2, "tutor_s6c2_1", enemies({362, 345, 345}), "mission_265"},
        {"diduv_tutor_s6c2_2", &E::is_diduv_tutor_exam_s6c2, "tutor_s6c2_2", enemies({363, 362}), "mission_265"},
    };
    return all;
}

const ExamBattle& findExamBattle(const QString& name)
{
    const auto battle = std::ranges::find(battles(), name, &ExamBattle::name);
    if (battle == battles().end())
        qFatal("There is no exam battle %s.", qPrintable(name));
    return *battle;
}

constexpr int levelOfLowerExams = 20; // of enemies without stats of their own

} // namespace

QStringList enemiesOf(const QString& battle)
{
    const QStringList enemies = findExamBattle(battle).enemies;
    return enemies.isEmpty() ? QStringList{Character.fighterId()} : enemies;
}

void startExamBattle(Main& main, const QString& name)
{
    const ExamBattle& battle = findExamBattle(name);
    const QStringList lineup = enemiesOf(name);
    main.exam.*battle.flag = true;
    main.exam.exam_enemy = lineup.first();
    for (bool K::*const rule : battle.rules)
        Character.*rule = true;
    Character.mission_id = battle.mission_id;
    Character.battle_code = battle.battle_code;
    if (!name.startsWith("special_") && !name.startsWith("diduv_"))
        Character.mission_level = levelOfLowerExams;
    const QString ownPlace = MissionLibrary.getMissionInfo(battle.mission_id)["msn_bg"].toString();
    fightAgainst(main, lineup, battle.background.isEmpty() ? ownPlace : battle.background, battle.element,
                 combat::BattleVars::EXAM_MATCH);
}
