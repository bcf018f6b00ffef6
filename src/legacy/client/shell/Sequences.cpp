/*
 * Gathers small services for battles, events, pets and friends. For hunts it sends signed reports
 * of the bosses and the outcome; for robot enemies it unpacks a hidden text into a list of actions
 * that is read by position and hashed. It also works out the time to or left in a double xp
 * window, and passes friend updates to registered observers. setEnemyRobotSeq has to run before
 * the sequence or its hash is read, as both use the list it stores.
 */
#include "legacy/client/shell/Sequences.h"

#include "legacy/client/battle/Battle.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Enemy.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/utils/Mixer.h"
#include "legacy/client/utils/Texts.h"
#include "legacy/data/Timeline.h"
#include "legacy/utils/NumberUtil.h"
#include "legacy/utils/Out.h"
#include "platform/time/Clock.h"

namespace legacy {

void Sequences::logHuntingMission(bool start, bool won)
{
    const auto player = the<Party>().getMainChar();
    // Only boss battles of characters from level 5 to level 10, both included, are reported.
    if (!player || the<Battle>().subType != BattleData::SUBTYPE_BOSS || player->getLevel() < 5 ||
        player->getLevel() > 10)
        return;
    Value hunted = Value::list();
    QString signedText;
    for (const FighterPtr& fighter : the<Battle>().getEnemyArr()) {
        const auto enemy = std::dynamic_pointer_cast<Enemy>(fighter);
        if (!enemy)
            continue;
        // An id such as "enemy12" becomes 12. At level 7 it adds "127" to the signed text, in the
        // same order as the list that is sent.
        const int id = replaceFirst(enemy->enemyObj["id"].toString(), "enemy", "").toInt();
        const int level = int(enemy->getLevel());
        hunted.push({id, level});
        signedText += QString::number(id) + QString::number(level);
    }

    // Stays just below the largest int, 2147483647, so that the loop below can step upwards
    // without overflowing.
    constexpr double draws = 2147483645;
    int number = int(NumberUtil::getRandom() * draws);
    // The number itself tells the server the outcome.
    const auto tellsOutcome = [&] { return (number % huntCode.modulus % 2 == huntCode.parityOfWin) == won; };
    // A finished hunt moves the number up until its remainder has the right parity. With modulus 7
    // and parity 1 for a win, 12 leaves 5, which is odd and tells a win; for a loss it moves to
    // 13, which leaves 6. The start of a hunt has no outcome yet and keeps the number as drawn.
    while (!start && !tellsOutcome())
        ++number;

    signedText += QString::number(number);
    the<AMFConnector>().service(
        start ? "CharacterDAO.startHunting" : "CharacterDAO.finishHunting",
        {the<Account>().getAccountSessionKey(), hunted, number, the<Shell>().getHash(signedText)},
        [this](const Value& reply) { the<Requests>().validateAmfResponse(reply); });
}

void Sequences::setEnemyRobotSeq(const QString& hidden)
{
    _enemyRobotSeq.clear();
    // The text consists of a prefix, a filler that is skipped, and the digits. The prefix modulo
    // robotCode.modulus says how many leading digits to drop. With a prefix of 2, a filler of 3
    // and modulus 4, "07abc91234" gives 7 % 4 = 3, so of "91234" only "34" is used.
    const QString digits = hidden.mid(robotCode.prefix + robotCode.filler);
    const int first = hidden.left(robotCode.prefix).toInt() % robotCode.modulus;
    for (const QChar digit : digits.mid(first)) {
        for (int action = 0; action < int(robotCode.actions.size()); ++action) {
            // The action is the index of the group containing the digit. A digit found in no group
            // adds nothing.
            if (robotCode.actions[size_t(action)].contains(digit))
                _enemyRobotSeq.push_back(action);
        }
    }
}

int Sequences::getEnemyRobotSeq(int position) const
{
    // The sequence repeats: with three actions, position 4 gives the one at index 1. An empty
    // sequence gives 0, which also avoids a division by zero.
    return _enemyRobotSeq.empty() ? 0 : _enemyRobotSeq[size_t(position) % _enemyRobotSeq.size()];
}

QString Sequences::getEnemyRobotSeqHash() const
{
    QString codes;
    for (const int action : _enemyRobotSeq)
        codes += QString::number(action);
    // Hashes the decoded action numbers, not the hidden digits: actions 2, 0, 1 give "201"
    // followed by the salt.
    return the<Shell>().getHash(codes + robotCode.salt);
}

int Sequences::isDoubleXP() const
{
    const EventState& events = the<EventState>();
    // Seconds since timeGetExtraData; the windows' bounds are compared on that same scale.
    const int now = int(Clock::instance().now() / 1000) - events.timeGetExtraData;
    for (const Value& window : events.doubleXPArr) {
        const int start = window["start"].toInt(), end = window["end"].toInt();
        // The sign carries the meaning: negative counts down to the start, positive is the time
        // left, 0 means no window is running or to come. For a window from 100 to 400, 40 gives
        // -60 and 150 gives 250, while 400 is already past it. The first window that hasn't ended
        // decides, so the list has to be in order of time.
        if (now < start)
            return now - start;
        if (now < end)
            return end - now;
    }
    return 0;
}

int Sequences::getPetMaturity(unsigned petId) const
{
    const auto player = the<Party>().getMainChar();
    const auto pet = player ? player->getPetById(petId) : nullptr;
    return pet ? pet->maturity : 0;
}

void Sequences::showUpgradePet(const QString& className)
{
    // Set before the jump, so that the choice is in place when the pet frame comes up.
    the<MapMenu>().mapMenu()->preSelectClsName = className;
    the<MapMenu>().clip().gotoAndStop(Timeline::PET);
}

void Sequences::stopMusic()
{
    the<Mixer>().stopMusic();
}

// ---- Friends

template <class Observer>
void Sequences::add(std::vector<MovieObjectPtr>& observers, const MovieObjectPtr& observer, const char* operation)
{
    // Each refusal is logged and leaves the list unchanged. The null test has to come first, as
    // the others use the object. The type test is what the notify methods rely on: their reference
    // casts would throw for an object of another type.
    const auto complain = [&](const QString& what) { Out::error(QString("Main::") + operation, what); };
    if (!observer)
        complain("Object null");
    else if (!dynamic_cast<Observer*>(observer.get()))
        complain("notifyMethodName not founnd in object:" + observer->clip.name());
    else if (std::ranges::count(observers, observer) > 0)
        complain("Object has already been added to the observer list:" + observer->clip.name());
    else
        observers.push_back(observer);
}

void Sequences::addFriendListObserver(const MovieObjectPtr& observer)
{
    add<FriendListObserver>(friendListObserverList, observer, "addFriendListObserver");
}

void Sequences::addFriendPermissionObserver(const MovieObjectPtr& observer)
{
    add<FriendPermissionObserver>(friendPermissionObserverList, observer, "addFriendPermissionObserver");
}

void Sequences::notifyFriendListObserverList(const Value& friends)
{
    // Goes through a copy of the list, so an observer that registers another one during its update
    // doesn't disturb the loop. The newcomer is told from the next update on.
    for (const MovieObjectPtr& observer : std::vector(friendListObserverList))
        dynamic_cast<FriendListObserver&>(*observer).notifyFriendListUpdate(friends);
}

void Sequences::notifyFriendPermissionObserverList(bool granted)
{
    for (const MovieObjectPtr& observer : std::vector(friendPermissionObserverList))
        dynamic_cast<FriendPermissionObserver&>(*observer).notifyFriendPermissionUpdate(granted);
}

} // namespace legacy
