/*
 * Gathers what the battle rules need from the client. setupOf copies the settings of
 * Character.battle and the background of the line-up into a combat::Setup, while the other two
 * functions hand out the shared game tables and the random source. The settings are read at the
 * moment of the call, so Character.battle has to describe this battle before setupOf runs.
 */
#include "Combat/scene/FightSetup.h"

#include "Storage/Character.h"
#include "Storage/NumberUtil.h"

namespace {

constexpr int firstRankWithClass = 6;

// Lower ranks have none.
std::optional<Value> classInPlaceOfOwn()
{
    // Unset leaves the decision to the rank, an empty text means no class at any rank, and a
    // filled one counts even below rank 6.
    const std::optional<QString>& lent = Character.battle.lentClass;
    if (lent && !lent->isEmpty())
        return Value(*lent);
    if (lent || Character.rank() < firstRankWithClass)
        return Value(nullptr);
    // No value differs from the null above: nothing replaces the player's own class, whereas the
    // null puts none in its place.
    return std::nullopt;
}

class ClientDice : public combat::Dice {
    double random() override { return NumberUtil::getRandom(); }
    int randomInt(int low, int high) override { return NumberUtil::randomInt(low, high); }
};

} // namespace

combat::Setup setupOf(const Lineup& lineup)
{
    const player::BattleKind& kind = Character.battle;
    return {
        .BATTLE_MODE = kind.mode.toString(),
        .background = lineup.background,
        .teammate_controllable = kind.commandsTeam,
        .intel_class_animation = Character.intel_class_animation,
        .twist = kind.twist,
        .examClass = classInPlaceOfOwn(),
        .remainingStatus = kind.remainingStatus,
        .capture = kind.capture,
        .worldBoss = kind.worldBoss,
        .MAX_TURNS = kind.MAX_TURNS,
        .shadow_war_battle_data = Character.shadow_war_battle_data,
        .leadingSquad = Character.getSquadName(Character.shadow_war_battle_data["rank_1"].toInt()),
    };
}

const combat::Tables& clientTables()
{
    // Built at the first call and kept until the program ends, so callers may hold on to the
    // reference.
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
