/*
 * Sums the bonuses that talents, sage skills and held effects list, and turns them into
 * percentages or flat amounts for the damage and reaction rules. Entries from a character's
 * records are read once into a list kept on the character, while those of effects are read anew on
 * every call because effects come and go. Both kinds pass through the same filter in talentStat,
 * where conditions are tested against the attack then in progress. The same question can therefore
 * have another answer during the next attack.
 */
#include "Combat/rules/reactions/PassiveStats.h"

#include "Combat/rules/fighters/CharacterModel.h"
#include "Storage/SenjutsuStats.h"

namespace combat {
namespace {

constexpr Key STONEHEART_FORTITUDE = u"skill_3208";

// Leaving `conditions` missing is what makes an entry count at all times, so talentStat needs no
// flag for where it came from.
PassiveStat readPassiveStat(const Value& entry, bool conditionsCount)
{
    const QString calc = entry["calc"].toString();
    return {.field = entry["field"].toString(),
            .calc = calc == u"percent" ? Calc::Percent : (calc == u"number" ? Calc::Number : Calc::Any),
            .amount = entry["amount"].toNumber(),
            .conditions = conditionsCount && SenjutsuInfo::hasConditions(entry) ? entry : Value()};
}

// A talent's entries count whatever conditions they carry.
const std::vector<PassiveStat>& learnedPassiveStats(CharacterModel& character)
{
    // A reference, so filling it fills the character's own list. While it holds a value, changed
    // records are not read again.
    std::optional<std::vector<PassiveStat>>& stats = character.talents.passiveStats;
    if (!stats) {
        stats.emplace();
        for (const Value& level : character.character_manager.talentRecords)
            for (const Value& entry : level["passive_stats"])
                stats->push_back(readPassiveStat(entry, false));
        for (const Value& level : character.character_manager.sageRecords)
            for (const Value& entry : level["passive_stats"])
                stats->push_back(readPassiveStat(entry, true));
    }
    return *stats;
}

// Whether the attack in progress is one that the entry is meant for.
bool psCond(const Value& entry, const BattleVars& vars)
{
    // No conditional entry counts for a weapon attack, whatever it lists.
    if (vars.isWeaponAttack())
        return false;
    const Value types = entry["types"], skills = entry["skills"];
    // A list that is absent sets no limit. The skill id is compared up to its first colon, so
    // "a:b" is looked up as "a".
    return (!types.isList() || types.contains(vars.SKILL_USED_TYPE)) &&
           (!skills.isList() || skills.contains(vars.SKILL_USED_ID.section(':', 0, 0))) &&
           (!entry["taijutsu"].toBool() || vars.isTaijutsuAttack());
}

// The flat entries of the sage skills that count at all times.
double sageFlatModel(Fighter& fighter, const QString& field)
{
    const CharacterModel* character = fighter.asCharacter();
    if (!character)
        return 0;
    double sum = 0;
    for (const Value& level : character->character_manager.sageRecords)
        sum += SenjutsuInfo::levelFlat(level, field);
    return sum;
}

} // namespace

double talentStat(Fighter& fighter, Key field, Calc calc, std::optional<double> base)
{
    double sum = 0;
    const auto count = [&](const PassiveStat& stat) {
        if (stat.field != field || (calc != Calc::Any && stat.calc != calc))
            return;
        // With a base of 200, an entry of 15 percent adds 30 and a flat 15 adds 15. Without a base
        // both add 15, so a caller that must keep the kinds apart has to pass `calc`.
        if (stat.conditions.isMissing() || psCond(stat.conditions, fighter.fight.vars))
            sum += base && stat.calc == Calc::Percent ? *base * stat.amount / 100 : stat.amount;
    };

    if (CharacterModel* character = fighter.asCharacter())
        std::ranges::for_each(learnedPassiveStats(*character), count);
    for (const EffectList* held : {&fighter.effects_manager.dataBuff, &fighter.effects_manager.dataDebuff})
        for (const Effect& effect : *held)
            if (const Value entries = effect["passive_stats"]; entries.isList() && effect.isActive())
                for (const Value& entry : entries)
                    count(readPassiveStat(entry, true));
    return sum;
}

int passiveShareOf(Fighter& fighter, Key field, int base)
{
    // For a base of 250, 10 percent and a flat 3.4 give 25 + 3 = 28.
    return cut(double(percentOf(base, talentStat(fighter, field, Calc::Percent))) +
               roundOf(talentStat(fighter, field, Calc::Number)));
}

double maxHpBonus(Fighter& fighter, int base)
{
    return percentOf(base, fighter.senjutsu(STONEHEART_FORTITUDE)["increase_max_hp"].toNumber()) +
           sageFlatModel(fighter, "max_hp");
}

double maxCpPct(Fighter& fighter)
{
    return fighter.senjutsu(STONEHEART_FORTITUDE)["increase_max_cp"].toNumber();
}

} // namespace combat
