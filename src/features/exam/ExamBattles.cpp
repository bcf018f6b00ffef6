// Every battle of the four exams.
#include "features/exam/ExamBattles.h"

#include "Combat/BattleManager.h"
#include "Combat/rules/actions/ActionsManager.h"
#include "Storage/Character.h"
#include "Storage/MissionLibrary.h"
#include "app/Log.h"
#include "features/exam/ExamStage.h"

namespace {

struct ExamBattle {
    QString name;
    QStringList enemies;     // without any, it is fought against the player's own double
    QString background = {}; // a movie; else that of the mission
    QString element = "BattleBG";
    player::BattleKind kind = {}; // what it has of its own
    QString mission = name;       // some are parts of one
};

// "ene_" and each of these numbers.
QStringList enemies(std::initializer_list<int> numbers)
{
    QStringList ids;
    for (const int number : numbers)
        ids << QString("ene_%1").arg(number);
    return ids;
}

// The special jounin exam lets the player try each class once, and ends without any.
player::BattleKind lending(QStringView classId)
{
    return {.lentClass = classId.toString()};
}

const std::vector<ExamBattle>& battles()
{
    using combat::Twist;
    static const std::vector<ExamBattle> all{
        {"stage2_1", enemies({31, 31, 31})},
        {"stage2_2", enemies({36, 36, 36})},
        {"stage3_1", enemies({65}), "", "BattleBG", {.company = player::nobody}, "stage3"},
        {"stage3_2", enemies({63}), "", "BattleBG", {.company = player::nobody}, "stage3"},
        {"stage3_3", enemies({64}), "", "BattleBG", {.company = player::nobody}, "stage3"},
        {"stage4", enemies({68, 67, 66})},
        {"stage5", enemies({45, 59}), "", "BattleBG", {.company = QStringList{"npc_1", "npc_2"}}},

        {"jounin_stage2_1", enemies({95}), "", "BattleBG", {.company = player::nobody}},
        {"jounin_stage2_2", enemies({96}), "", "BattleBG", {.company = player::nobody}},
        {"jounin_stage2_3", enemies({97}), "", "BattleBG", {.company = player::nobody}},
        {"jounin_stage2_4", {}, "", "BattleBG1", {.company = player::nobody}},
        {"jounin_stage4",
         enemies({98, 98, 98}),
         "mission_135",
         "BattleBG",
         {.commandsTeam = true, .twist = Twist::JouninStage4}},
        {"jounin_stage5", enemies({101}), "", "BattleBG", {.commandsTeam = true, .twist = Twist::JouninStage5}},
        {"jounin_stage5_2",
         enemies({101, 99, 100}),
         "",
         "BattleBG",
         {.commandsTeam = true, .twist = Twist::JouninStage5Again},
         "jounin_stage5"},

        {"special_jounin_s1c2_1", enemies({145}), "mission_205"},
        {"special_jounin_s1c2_2", enemies({144, 145}), "mission_205", "BattleBG2"},
        {"special_jounin_s1c2_3", enemies({184, 186, 187}), "mission_205", "BattleBG3",
         lending(combat::INTELLIGENCE_CLASS)},
        {"special_jounin_s2c2_1", enemies({145, 144}), "mission_206"},
        {"special_jounin_s2c2_2", enemies({144, 145}), "mission_206"},
        {"special_jounin_s2c2_3", enemies({183, 144, 145}), "mission_206", "BattleBG",
         lending(combat::SURPRISE_ATTACK_CLASS)},
        {"special_jounin_s3c2_1", enemies({144, 145}), "mission_207"},
        {"special_jounin_s3c2_2", enemies({185}), "mission_207", "BattleBG2", lending(combat::SENSOR_CLASS)},
        {"special_jounin_s4c2_1", enemies({181}), "mission_208", "BattleBG", lending(combat::HEAVY_ATTACK_CLASS)},
        {"special_jounin_s5c2_1", enemies({182}), "mission_209", "BattleBG", lending(combat::MEDICAL_CLASS)},
        {"special_jounin_s6c1_1", enemies({180}), "mission_210", "BattleBG", lending({})},
        {"special_jounin_s6c2_1", enemies({188}), "mission_211", "BattleBG", lending({})},
        {"special_jounin_s6c3_1", enemies({189}), "mission_212", "BattleBG", lending({})},

        {"diduv_tutor_s1c2_1", enemies({348}), "mission_259"},
        {"diduv_tutor_s1c2_2", enemies({349}), "mission_259"},
        {"diduv_tutor_s1c2_3", enemies({350}), "mission_259"},
        {"diduv_tutor_s1c2_4", enemies({356, 347, 346}), "mission_259", "BattleBG", {.twist = Twist::GuardedBoss}},
        {"diduv_tutor_s2c2_1", enemies({357, 345, 345}), "mission_260"},
        {"diduv_tutor_s2c2_2", enemies({358, 345, 345}), "mission_260"},
        {"diduv_tutor_s3c2_1", enemies({359, 345, 345}), "mission_261"},
        {"diduv_tutor_s4c2_1", enemies({360, 345, 345}), "mission_262"},
        {"diduv_tutor_s5c2_1", enemies({361, 345, 345}), "mission_263"},
        {"diduv_tutor_s6c1_1", enemies({352, 352, 352}), "mission_264", "BattleBG1"},
        {"diduv_tutor_s6c1_2", enemies({354, 354, 354}), "mission_264", "BattleBG2"},
        {"diduv_tutor_s6c1_3", enemies({353, 353, 353}), "mission_264", "BattleBG3"},
        {"diduv_tutor_s6c1_4", enemies({351, 351, 351}), "mission_264", "BattleBG4"},
        {"diduv_tutor_s6c1_5", enemies({355, 355, 355}), "mission_264", "BattleBG5"},
        {"diduv_tutor_s6c2_1", enemies({362, 345, 345}), "mission_265"},
        {"diduv_tutor_s6c2_2", enemies({363, 362}), "mission_265"},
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

player::BattleKind examKindOf(const QString& battle)
{
    player::BattleKind kind = findExamBattle(battle).kind;
    kind.mode = combat::BattleVars::EXAM_MATCH;
    kind.keepsStage = true;
    return kind;
}

// The stage reports itself, so a battle sends nothing. One that is lost ends the chunin exam like any other; in the
// later ones somebody has a word to say about it.
void startExamBattle(Main& main, const QString& name)
{
    const ExamBattle& battle = findExamBattle(name);
    player::BattleKind kind = examKindOf(name);
    if (!name.startsWith("special_") && !name.startsWith("diduv_"))
        kind.mission_level = levelOfLowerExams;
    kind.code = Character.battle.code; // of the mission, where the stage is one
    kind.next = [&main, areReplaced = !kind.company.value_or(player::nobody).isEmpty()](const BattleOutcome&) {
        if (areReplaced)
            Character.character_recruit_ids.clear(); // who didn't come along has gone home
        ExamStage::goOnAfterBattle(main, true);
    };
    if (!name.startsWith("stage"))
        kind.afterLoss = [&main] { ExamStage::goOnAfterBattle(main, false); };
    const QString ownPlace = MissionLibrary.getMissionInfo(battle.mission)["msn_bg"].toString();
    fightAgainst(main, kind, enemiesOf(name), battle.background.isEmpty() ? ownPlace : battle.background,
                 battle.element);
}
