/*
 * Turns experience into levels and keeps the gold count in range. Experience is written first,
 * then a shared step derives the level from the total and refreshes the status if it changed.
 * Gains given as amounts pass the cap and tutor rules on the way, while totals set outright go
 * straight to that step. At low levels the server can also be asked about a level-up reward, and
 * its answer lands in the shared event state.
 */
#include "legacy/client/battle/Battle.h"
#include "legacy/client/data/AchievementData.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/DailyTaskData.h"
#include "legacy/client/data/Formula.h"
#include "legacy/client/data/RankData.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/link/Central.h"
#include "legacy/client/missions/DailyTasks.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/Achievement.h"
#include "legacy/client/social/TrackingSystem.h"
#include "platform/data/Numbers.h"

#include <limits>

namespace legacy {

// ---- Experience, and the level that follows from it

int Character::xp() const
{
    return getData(DBCharacterData::XP).toInt();
}

unsigned Character::rank() const
{
    return unsigned(getData(DBCharacterData::RANK).toInt());
}

bool Character::isLevelCap() const
{
    static constexpr unsigned none = std::numeric_limits<unsigned>::max();
    static constexpr unsigned caps[] = {none,
                                        RankData::GENIN_LEVEL_CAP,
                                        RankData::CHUNIN_LEVEL_CAP,
                                        RankData::CHUNIN_LEVEL_CAP,
                                        RankData::JOUNIN_LEVEL_CAP,
                                        RankData::JOUNIN_LEVEL_CAP,
                                        RankData::SPECIAL_JOUNIN_LEVEL_CAP,
                                        RankData::SPECIAL_JOUNIN_LEVEL_CAP,
                                        RankData::TUTOR_LEVEL_CAP,
                                        RankData::TUTOR_LEVEL_CAP}; // by rank
    // Rank 0 has no cap, since its entry is the largest unsigned. The size test comes first, so a
    // rank above 9 counts as uncapped instead of reading past the table.
    return rank() < std::size(caps) && getLevel() >= caps[rank()];
}

bool Character::updateXP(int amount, bool sharedWithPet, bool forced)
{
    if (!isMainChar())
        return false;
    amount = std::max(amount, 0);
    // The pet gets a fifth, rounded: 13 gives 2.6, so 3. This comes before the cap and tutor
    // checks, so it still learns when its owner can't.
    if (sharedWithPet && _pet && _pet->getLevel() < getLevel())
        _pet->updateXP(int(roundHalfUp(amount * 0.2)));

    const bool isTutor = rank() >= RankData::TUTOR;
    if (isLevelCap() || (isTutor && !forced))
        return false;
    // A forced gain that doesn't count for a tutor becomes 0 but still runs on, so the level is
    // compared with the total again.
    if (isTutor && !gainsAsTutor())
        amount = 0;
    updateData(DBCharacterData::XP, unsigned(xp()) + unsigned(amount));
    the<DailyTasks>().updateDailyTask(DailyTaskData::TYPE_XP, amount);
    return followExperience();
}

// Tutors learn from bosses, and from what they draw.
bool Character::gainsAsTutor() const
{
    return !the<Central>().battle.has_value() || the<Battle>().subType == BattleData::SUBTYPE_BOSS ||
           the<EventState>().addingXPInGashapon;
}

// Whether the level went up.
bool Character::followExperience()
{
    // The old level must be read before the update below. The new one may also be lower: the
    // status is restored then too, but nothing is tracked and the result is false.
    const unsigned before = getLevel(), level = Formula::getLvByXp(unsigned(xp()));
    if (level == before)
        return false;
    updateData(DBCharacterData::LEVEL, level);
    restoreOriginalStatus();
    if (level > before)
        the<TrackingSystem>().trackLevelUp();
    return level > before;
}

void Character::setXp(int total, int petTotal)
{
    // The task counts the difference, so this must come before the total is overwritten: going
    // from 900 to 1000 reports 100.
    the<DailyTasks>().updateDailyTask(DailyTaskData::TYPE_XP, total - xp());
    updateData(DBCharacterData::XP, unsigned(total));
    followExperience();
    // A pet total of 0 leaves the pet as it is. Pets take amounts, hence the subtraction.
    if (petTotal != 0 && _pet)
        _pet->updateXP(petTotal - int(_pet->xp()));
}

void Character::checkLvUpReward()
{
    if (getLevel() > 9)
        return;
    // Captures the services and not the character, which may be gone when the reply arrives.
    const auto take = [&requests = the<Requests>(), &events = the<EventState>(),
                       &popups = the<Popups>()](const Value& reply) {
        if (!requests.validateAmfResponse(reply))
            return;
        const Value result = reply["result"];
        events.hasLvUpReward = result["haslvupreward"].toBool();
        events.lvUpRewardType = result["lvuprewardtype"].toInt();
        events.lvUpTokenClaimed = result["lvuptokenclaimed"].toBool();
        if (events.hasLvUpReward)
            popups.showGuide(true);
    };
    the<AMFConnector>().service("SpecialReward.getLvUpReward", Value::list({the<Account>().getAccountSessionKey()}),
                                take);
}

// ---- Gold

unsigned Character::getGold() const
{
    return unsigned(getData(DBCharacterData::GOLD).toInt64());
}

// Nobody has debts, or more than the count can hold.
void Character::setGold(qint64 gold)
{
    updateData(DBCharacterData::GOLD, std::clamp<qint64>(gold, 0, std::numeric_limits<unsigned>::max()));
}

bool Character::hasEnoughGold(unsigned amount) const
{
    return getGold() >= amount;
}

void Character::updateGold(int amount)
{
    // Widened before the addition so that a loss can go below zero and be clamped: 50 with -80
    // gives -30, stored as 0. In unsigned arithmetic it would wrap to a huge sum.
    setGold(qint64(getGold()) + amount);
    if (isMainChar())
        the<Achievement>().updateCharStat(AchievementData::GOLD_OBTAINED, amount);
}

} // namespace legacy
