#include "Combat/scene/FightSetup.h"

#include "Combat/BattleStates.h"
#include "Combat/rules/actions/ActionsManager.h"
#include "Storage/Character.h"
#include "Storage/NumberUtil.h"
#include "app/LauncherState.h"

namespace {

constexpr int firstRankWithClass = 6;

// The special jounin exam lets the player try each class once, and ends without any. Lower ranks have none.
std::optional<Value> classInPlaceOfOwn(const LauncherState& exam)
{
    const QString mission = Character.mission_id.toString();
    const std::pair<bool, QStringView> chapters[]{
        {exam.is_special_jounin_exam_s1c2 && mission == "special_jounin_s1c2_3", combat::INTELLIGENCE_CLASS},
        {exam.is_special_jounin_exam_s2c2 && mission == "special_jounin_s2c2_3", combat::SURPRISE_ATTACK_CLASS},
        {exam.is_special_jounin_exam_s3c2 && mission == "special_jounin_s3c2_2", combat::SENSOR_CLASS},
        {exam.is_special_jounin_exam_s4c2, combat::HEAVY_ATTACK_CLASS},
        {exam.is_special_jounin_exam_s5c2, combat::MEDICAL_CLASS},
    };
    for (const auto& [isRunning, classId] : chapters)
        if (isRunning)
            return Value(classId.toString());
    if (exam.is_special_jounin_exam_s6c1 || exam.is_special_jounin_exam_s6c2 || exam.is_special_jounin_exam_s6c3 ||
        Character.rank() < firstRankWithClass)
        return Value(nullptr);
    return std::nullopt;
}

class ClientDice : public combat::Dice {
    double random() override { return NumberUtil::getRandom(); }
    int randomInt(int low, int high) override { return NumberUtil::randomInt(low, high); }
};

} // namespace

combat::Setup setupOf(const Lineup& lineup, const LauncherState& exam)
{
    combat::Setup setup{
        .BATTLE_MODE = lineup.mode,
        .background = lineup.background,
        .mission_id = Character.mission_id.toString(),
        .teammate_controllable = Character.teammate_controllable,
        .intel_class_animation = Character.intel_class_animation,
        .is_clan_war = Character.is_clan_war,
        .is_thanksgiving_event = Character.is_thanksgiving_event,
        .is_jounin_stage_4 = Character.is_jounin_stage_4,
        .is_jounin_stage_5_1 = Character.is_jounin_stage_5_1,
        .is_jounin_stage_5_2 = Character.is_jounin_stage_5_2,
        .stage_mode = Character.stage_mode.toString(),
        .examClass = classInPlaceOfOwn(exam),
        .remainingStatus = exam.remainingStatus,
        .CAPTURE_RANGE_START = CaptureState.CAPTURE_RANGE_START,
        .CAPTURE_RANGE_END = CaptureState.CAPTURE_RANGE_END,
        .DH_MODE = CaptureState.DH_MODE,
        .shadow_war_battle_data = Character.shadow_war_battle_data,
        .leadingSquad = Character.getSquadName(Character.shadow_war_battle_data["rank_1"].toInt()),
    };
    if (const WorldBossFields& boss = WorldBossState; boss.ACTIVE)
        setup.worldBoss = combat::WorldBoss{boss.MAX_TURNS, boss.REF_HP, boss.LOCAL_HP};
    return setup;
}

const combat::Tables& clientTables()
{
    static const combat::Tables tables{Library,     SkillLibrary,  SkillBuffs,     TalentSkillLevel, SenjutsuSkillLevel,
                                       WeaponBuffs, BackItemBuffs, AccessoryBuffs, NpcInfo,          PetInfo,
                                       ArenaBuffs};
    return tables;
}

combat::Dice& clientDice()
{
    static ClientDice dice;
    return dice;
}
