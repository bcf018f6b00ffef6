#pragma once

#include "Combat/rules/Place.h"
#include "platform/io/LoadQueue.h"
#include "platform/time/Scope.h"

namespace pvp {

class Battle;

// Brings a live battle from its start to the moment when both fighters stand: asks for their records, the player's side
// first, and keeps asking when the server is silent.
class PvPBattleLoader {
public:
    explicit PvPBattleLoader(Battle& battle);

    void loadBackground(const QString& id); // in place of the one that is shown
    void loadPlayer();
    void stopWaiting();

    // Tells the server of a failure of this client, 20 times at most in one run of the game.
    static void reportError(const Battle& battle, const QString& where, const QString& message);

private:
    void startCycle(combat::Team team);
    void request();
    void onSilence();
    void onConnect();
    void onFighterInfo(const Value& record);
    QString awaitedId() const;

    Battle& battle;
    std::optional<combat::Team> awaited;
    int tries = 0;
    Running retry;
    LoadQueue backgrounds;
    Scope scope;
};

} // namespace pvp
