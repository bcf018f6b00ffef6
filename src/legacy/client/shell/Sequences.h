#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/LoadedMovie.h"

namespace legacy {

// What a movie registers to hear of friends. It may offer either, or both.
struct FriendListObserver {
    virtual ~FriendListObserver() = default;
    virtual void notifyFriendListUpdate(const Value& friends) = 0;
};
struct FriendPermissionObserver {
    virtual ~FriendPermissionObserver() = default;
    virtual void notifyFriendPermissionUpdate(bool granted) = 0;
};

// What the shell keeps for battles and for the social page.
class Sequences : Member {
public:
    explicit Sequences(Context& context) : Member(context) {}

    // Tells the server of a boss hunt of a character of level 5 to 10.
    void logHuntingMission(bool start, bool won = false);

    // What the enemy does turn by turn, as the server decided it: 0, 1 or 2. It repeats.
    void setEnemyRobotSeq(const QString& hidden);
    int getEnemyRobotSeq(int position) const;
    int eneSeqLength() const { return int(_enemyRobotSeq.size()); }
    QString getEnemyRobotSeqHash() const;

    // What the player's character did.
    void clearCharSeq() { _charSeq.clear(); }
    void setCharSeq(const QString& action) { _charSeq << action; }
    const QStringList& getCharSeq() const { return _charSeq; }
    QString getCharSeqStr() const { return _charSeq.join(QString()); }

    int isDoubleXP() const;                   // seconds left; below 0, until it begins; 0 for none
    int getPetMaturity(unsigned petId) const; // 0 for a pet that isn't theirs
    void showUpgradePet(const QString& className);
    void stopMusic();

    void addFriendListObserver(const MovieObjectPtr& observer);
    void addFriendPermissionObserver(const MovieObjectPtr& observer);
    void notifyFriendListObserverList(const Value& friends);
    void notifyFriendPermissionObserverList(bool granted);

    // Settings that the server shares.
    struct HuntCode {
        int modulus = 7, parityOfWin = 1; // of a number that tells how a hunt ended
    } huntCode;
    struct RobotCode {                         // how the enemy's sequence is hidden
        int prefix = 2, filler = 6;            // characters before the digits
        int modulus = 10;                      // of the prefix: where in the digits to begin
        QStringList actions{"05", "27", "49"}; // the digits that mean 0, 1 and 2; others mean nothing
        QString salt = QString(24, '0');
    } robotCode;

private:
    template <class Observer>
    void add(std::vector<MovieObjectPtr>& observers, const MovieObjectPtr& observer, const char* operation);

    std::vector<int> _enemyRobotSeq;
    QStringList _charSeq;
    std::vector<MovieObjectPtr> friendListObserverList, friendPermissionObserverList;
};

} // namespace legacy
