/*
 * Works out what a completed mission pays in `xp`, `gold` and `tp`, from its record, the
 * character's level, rank and gear, and the features that are switched on. The base amounts come
 * first, then the bonuses of weapon and back item, and last the doubling for graded missions.
 * Bonuses are kept apart from the base and reckoned from it, so they add up instead of
 * multiplying. `tp` has no bonus field and is multiplied outright. Nothing is paid here;
 * `completeMission` does that.
 */
#include "legacy/client/data/Data.h"
#include "legacy/client/data/Formula.h"
#include "legacy/client/data/RankData.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Sequences.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/FeatureControl.h"

#include <algorithm>

namespace legacy {

// Back items that double the experience only at some levels. All others do so always.
struct LevelRange {
    const char* backItem;
    unsigned from, to;
};
static constexpr LevelRange xpDoublers[] = {{"back459", 1, 10}, {"back460", 11, 20}, {"back461", 1, 20}};

static bool doublesXp(const QString& backItem, unsigned level)
{
    // "back460" gives false at level 10 and true at 11. An item that is not in the table gives
    // true.
    const auto range = std::ranges::find(xpDoublers, backItem, &LevelRange::backItem);
    return range == std::end(xpDoublers) || (level >= range->from && level <= range->to);
}

Mission::Gains Mission::gainsOf(const Value& mission, const Character& character) const
{
    const FeatureControl& features = the<FeatureControl>();
    const unsigned level = character.getLevel();
    Gains gains;
    gains.gold = mission["gold"].toInt() * (features.FEATURE_DOUBLE_GOLD ? 2 : 1);
    gains.xp = mission["xp"].toInt();
    // From this rank on, the experience depends on how far the character's level is from the
    // mission's: level 25 on a mission of level 20 passes a difference of 5. Lower ranks get the
    // full amount.
    if (unsigned(character.getData(DBCharacterData::RANK).toInt()) >= RankData::CHUNIN)
        gains.xp = Formula::calcXpPenalty(int(level) - mission["level"].toInt(), mission["xp"].toNumber());
    gains.tp = mission["tp"].toInt() * (features.FEATURE_DOUBLE_TP ? 2 : 1);

    static const QStringList neverDoubled{"msn0", "msn46", "msn54", "msn105", "msn106", "msn107"};
    // Added to the bonus, so `gains.xp` stays the base for later doublings: 100 doubled here, by
    // the back item and by the graded bonus becomes 400, not 800.
    if (features.FEATURE_DOUBLE_XP && !neverDoubled.contains(curMissionID))
        gains.xpBonus += gains.xp;

    // The misspelt ones are those of the items' records.
    const auto addFlat = [&](const Value& effect) {
        if (effect["type"] == "xp_bouns")
            gains.xpBonus += effect["amount"].toInt();
        else if (effect["type"] == "gold_bouns")
            gains.goldBonus += effect["amount"].toInt();
    };
    for (const Value& effect : the<GameTables>().WEAPON_DATA[character.getWeapon()]["effect"])
        addFlat(effect);

    bool doublesTp = false;
    const QString backItem = character.getBackItem();
    for (const Value& effect : the<GameTables>().BACK_ITEM_DATA[backItem]["effect"]) {
        addFlat(effect);
        const QString type = effect["type"].toString();
        const double percent = effect["amount"].toNumber();
        // The fraction is cut off: 15 percent of 250 gold adds 37. The gold already includes the
        // feature's doubling.
        if (type == "gold_bonus_percent")
            gains.goldBonus += int(gains.gold * percent / 100);
        else if (type == "xp_bonus_percent")
            gains.xpBonus += int(gains.xp * percent / 100);
        else if (type == "xp_double" && doublesXp(backItem, level))
            gains.xpBonus += gains.xp;
        else if (type == "tp_double")
            doublesTp = true;
    }
    // Applied once after the loop, however many effects ask for it. With the feature on as well, 5
    // becomes 20.
    gains.tp *= doublesTp ? 2 : 1;

    const bool isGraded = Data::GRADE_A_MISSION_ARR.contains(curMissionID) ||
                          Data::GRADE_B_MISSION_ARR.contains(curMissionID) ||
                          Data::GRADE_C_MISSION_ARR.contains(curMissionID);
    if (isGraded && the<Sequences>().isDoubleXP() > 0)
        gains.xpBonus += gains.xp;
    return gains;
}

} // namespace legacy
