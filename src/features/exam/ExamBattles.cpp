// Every battle of the four exams.
#include "features/exam/ExamBattles.h"

#include "Combat/BattleManager.h"
#include "Combat/rules/actions/ActionsManager.h"
#include "Storage/Character.h"
#include "Storage/MissionLibrary.h"
#include "app/Log.h"
#include "features/exam/ExamStage.h"

namespace {

// One row of the tables below. The name is what a stage asks for, and it must be unique across all
// four exams.
struct ExamBattle {
    QString name;
    std::vector<int> enemies; // "ene_31" is 31; without any, it is fought against the player's own double

    // What a battle may set for itself. A row names only what differs from these defaults, so most
    // rows are short.
    struct Terms {
        int place = 0;        // "mission_205" is 205; else it is that of its mission,
        QString mission = {}; // which mostly has the same name
        QString picture = "BattleBG";
        // Copied and completed by examKindOf, which overwrites the mode, the enemies' level and
        // keepsStage whatever a row says.
        player::BattleKind kind = {};
    } own = {};
};

// The special jounin exam lets the player try each class once, and ends without any.
player::BattleKind lending(QStringView classId)
{
    return {.lentClass = classId.toString()};
}

// The three battles of stage 3 have names of their own but take their place from the one mission
// "stage3".
const std::vector<ExamBattle> ofChunin{
    {"stage2_1", {31, 31, 31}},
    {"stage2_2", {36, 36, 36}},
    {"stage3_1", {65}, {.mission = "stage3", .kind = {.company = player::nobody}}},
    {"stage3_2", {63}, {.mission = "stage3", .kind = {.company = player::nobody}}},
    {"stage3_3", {64}, {.mission = "stage3", .kind = {.company = player::nobody}}},
    {"stage4", {68, 67, 66}},
    {"stage5", {45, 59}, {.kind = {.company = QStringList{"npc_1", "npc_2"}}}},
};

// The fourth battle of stage 2 lists no enemies, so enemiesOf puts the player's double there.
// Likewise jounin_stage5_2 has no mission under its own name and borrows that of jounin_stage5.
const std::vector<ExamBattle> ofJounin{
    {"jounin_stage2_1", {95}, {.kind = {.company = player::nobody}}},
    {"jounin_stage2_2", {96}, {.kind = {.company = player::nobody}}},
    {"jounin_stage2_3", {97}, {.kind = {.company = player::nobody}}},
    {"jounin_stage2_4", {}, {.picture = "BattleBG1", .kind = {.company = player::nobody}}},
    {"jounin_stage4",
     {98, 98, 98},
     {.place = 135, .kind = {.commandsTeam = true, .twist = combat::Twist::JouninStage4}}},
    {"jounin_stage5", {101}, {.kind = {.commandsTeam = true, .twist = combat::Twist::JouninStage5}}},
    {"jounin_stage5_2",
     {101, 99, 100},
     {.mission = "jounin_stage5", .kind = {.commandsTeam = true, .twist = combat::Twist::JouninStage5Again}}},
};

// Battles of one chapter share a place and differ in their picture where they are fought on
// another map.
const std::vector<ExamBattle> ofSpecialJounin{
    {"special_jounin_s1c2_1", {145}, {.place = 205}},
    {"special_jounin_s1c2_2", {144, 145}, {.place = 205, .picture = "BattleBG2"}},
    {"special_jounin_s1c2_3",
     {184, 186, 187},
     {.place = 205, .picture = "BattleBG3", .kind = lending(combat::INTELLIGENCE_CLASS)}},
    {"special_jounin_s2c2_1", {145, 144}, {.place = 206}},
    {"special_jounin_s2c2_2", {144, 145}, {.place = 206}},
    {"special_jounin_s2c2_3", {183, 144, 145}, {.place = 206, .kind = lending(combat::SURPRISE_ATTACK_CLASS)}},
    {"special_jounin_s3c2_1", {144, 145}, {.place = 207}},
    {"special_jounin_s3c2_2", {185}, {.place = 207, .picture = "BattleBG2", .kind = lending(combat::SENSOR_CLASS)}},
    {"special_jounin_s4c2_1", {181}, {.place = 208, .kind = lending(combat::HEAVY_ATTACK_CLASS)}},
    {"special_jounin_s5c2_1", {182}, {.place = 209, .kind = lending(combat::MEDICAL_CLASS)}},
    {"special_jounin_s6c1_1", {180}, {.place = 210, .kind = lending({})}},
    {"special_jounin_s6c2_1", {188}, {.place = 211, .kind = lending({})}},
    {"special_jounin_s6c3_1", {189}, {.place = 212, .kind = lending({})}},
};

// The five battles of stage6c1 have the same place, 264, and are told apart by BattleBG1 to
// BattleBG5.
const std::vector<ExamBattle> ofNinjaTutor{
    {"diduv_tutor_s1c2_1", {348}, {.place = 259}},
    {"diduv_tutor_s1c2_2", {349}, {.place = 259}},
    {"diduv_tutor_s1c2_3", {350}, {.place = 259}},
    {"diduv_tutor_s1c2_4", {356, 347, 346}, {.place = 259, .kind = {.twist = combat::Twist::GuardedBoss}}},
    {"diduv_tutor_s2c2_1", {357, 345, 345}, {.place = 260}},
    {"diduv_tutor_s2c2_2", {358, 345, 345}, {.place = 260}},
    {"diduv_tutor_s3c2_1", {359, 345, 345}, {.place = 261}},
    {"diduv_tutor_s4c2_1", {360, 345, 345}, {.place = 262}},
    {"diduv_tutor_s5c2_1", {361, 345, 345}, {.place = 263}},
    {"diduv_tutor_s6c1_1", {352, 352, 352}, {.place = 264, .picture = "BattleBG1"}},
    {"diduv_tutor_s6c1_2", {354, 354, 354}, {.place = 264, .picture = "BattleBG2"}},
    {"diduv_tutor_s6c1_3", {353, 353, 353}, {.place = 264, .picture = "BattleBG3"}},
    {"diduv_tutor_s6c1_4", {351, 351, 351}, {.place = 264, .picture = "BattleBG4"}},
    {"diduv_tutor_s6c1_5", {355, 355, 355}, {.place = 264, .picture = "BattleBG5"}},
    {"diduv_tutor_s6c2_1", {362, 345, 345}, {.place = 265}},
    {"diduv_tutor_s6c2_2", {363, 362}, {.place = 265}},
};

// What all battles of an exam have in common.
struct ExamRules {
    const std::vector<ExamBattle>& battles;
    std::optional<int> enemiesLevel = {}; // of those without stats of their own; unset: the player's
    bool stageAnswersDefeat = true;       // somebody has a word to say about it; else it is over, as anywhere
};

// The two upper exams leave the level unset, and only the chunin exam leaves a defeat to the usual
// ending.
const ExamRules exams[]{
    {.battles = ofChunin, .enemiesLevel = 20, .stageAnswersDefeat = false},
    {.battles = ofJounin, .enemiesLevel = 20},
    {.battles = ofSpecialJounin},
    {.battles = ofNinjaTutor},
};

// Refers to rows of the tables above, which last as long as the program, so it can be returned and
// kept freely.
struct Found {
    const ExamRules& exam;
    const ExamBattle& battle;
};

Found findExamBattle(const QString& name)
{
    // Searches every table to the end instead of stopping at the first hit, so that a name used
    // twice is noticed as well as one that is missing. Either ends the program at once.
    std::vector<Found> found;
    for (const ExamRules& exam : exams)
        for (const ExamBattle& battle : exam.battles)
            if (battle.name == name)
                found.push_back({exam, battle});
    if (found.size() != 1)
        qFatal("%s exam battle is called %s.", found.empty() ? "No" : "More than one", qPrintable(name));
    return found.front();
}

QString placeOf(const ExamBattle& battle)
{
    // A numbered place needs no lookup: 205 gives "mission_205". Otherwise the mission's record
    // tells: stage3_2 reads the background of "stage3", while stage4 reads that of its own name.
    if (battle.own.place > 0)
        return QString("mission_%1").arg(battle.own.place);
    const QString mission = battle.own.mission.isEmpty() ? battle.name : battle.own.mission;
    return MissionLibrary.getMissionInfo(mission)["msn_bg"].toString();
}

} // namespace

QStringList enemiesOf(const QString& battle)
{
    QStringList ids;
    // Repeated numbers stay repeated, as each is a fighter: stage2_1 gives "ene_31" three times.
    for (const int enemy : findExamBattle(battle).battle.enemies)
        ids << QString("ene_%1").arg(enemy);
    return ids.isEmpty() ? QStringList{Character.fighterId()} : ids;
}

player::BattleKind examKindOf(const QString& name)
{
    const auto& [exam, battle] = findExamBattle(name);
    // A copy, so that completing it leaves the table as it was.
    player::BattleKind kind = battle.own.kind;
    kind.mode = combat::BattleVars::EXAM_MATCH;
    kind.mission_level = exam.enemiesLevel;
    kind.keepsStage = true;
    return kind;
}

// The stage reports itself, so a battle sends nothing.
void startExamBattle(Main& main, const QString& name)
{
    const auto& [exam, battle] = findExamBattle(name);
    player::BattleKind kind = examKindOf(name);
    kind.code = Character.battle.code; // of the mission, where the stage is one
    // Runs after a win. Whether the company was replaced is worked out now and carried along as a
    // plain flag. Only a company that names somebody, as that of stage5 does with npc_1 and npc_2,
    // clears the recruits; one left unset keeps them.
    kind.next = [&main, areReplaced = !kind.company.value_or(player::nobody).isEmpty()](const BattleOutcome&) {
        if (areReplaced)
            Character.character_recruit_ids.clear(); // who didn't come along has gone home
        ExamStage::goOnAfterBattle(main, true);
    };
    // Set only where the stage has an answer to defeat. It tells the stage false instead of true,
    // and leaves the recruits alone.
    if (exam.stageAnswersDefeat)
        kind.afterLoss = [&main] { ExamStage::goOnAfterBattle(main, false); };
    fightAgainst(main, kind, enemiesOf(name), placeOf(battle), battle.own.picture);
}
