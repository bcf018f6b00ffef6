#pragma once

#include "legacy/client/battle/BattlePart.h"

namespace legacy {

// A fighter's turn, from the moment when the battle client names it until its command is on its way.
class Turns : BattlePart {
public:
    using BattlePart::BattlePart;

    // The type is "player", "enemy", "party" or "pet"; the round is as in `CharacterBattle::nextRound`. An action that
    // comes with it is played at once, unless its `debuffOverride` leaves the player a choice. Rows of `syncData` are
    // {type, ID, HP, CP, SP}.
    void characterTurn(const QString& type, unsigned id, const Value& round, const Value& action,
                       const Value& syncData = {});
    static bool checkCanSync(const QString& type, const Value& round);

    void sendCommand(); // the attacker's action, to the battle client
    void onBattle();    // a command was given: no more is taken

    void syncHpCpCommandAction(); // the pools that came with the turn
    void resetHpCpLimitOver();    // what is above a pool's maximum is lost
    QString getShowEffectChar() const { return showEffectCharId; }

private:
    void takePlayersTurn(const Value& round, const Value& action);
    void nextAction(const FighterPtr& fighter, const Value& round, const Value& action);
    void succumb(const FighterPtr& fighter) const;
    void bringToFront(const FighterPtr& fighter) const;

    // ---- What it does, and to whom
    void setupAction(const Value& action);
    void playGivenAction(const Value& action);
    bool isRunHere() const;
    void command(const Value& forced);
    void commandComputer();
    void aimAtPlayersSide();
    void aimAtEnemy();
    void aimAsPet();
    void aimAtSelected();
    std::vector<FighterPtr> enemiesLeft(bool asleep) const;
    FighterPtr weakAlly() const;
    FighterPtr weakFellow() const;
    void explainForcedTurn(const Value& action) const;

    QString showEffectCharId; // null before the first turn
    Value commandActionSyncData = Value::list();
};

} // namespace legacy
