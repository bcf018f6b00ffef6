#pragma once

#include "app/kit/EventHandler.h"
#include "multiplayer/battle/BattleAnimationEvent.h"
#include "pvp/ChatLines.h"
#include "pvp/battle/BattleTimer.h"

#include <deque>

class Screen;

namespace pvp {

class Battle;
class Fighter;

// Plays a live battle as the server drives it: shows each action and what it has done, and tells the server when its
// animation is over, or has failed, or takes too long. The server waits for that.
class PvPBattleHandler {
public:
    explicit PvPBattleHandler(Battle& battle); // the end of the battle and the way out answer from now on
    ~PvPBattleHandler();

    void setup(); // both fighters stand

    void handleHit(); // what the oldest open action has done shows now
    void handleSkillFinished(const QString& skillId);
    void onSkillAnimationFailed(const QString& skillId, int actorId);
    void stopTurnTimer();
    void pauseTurnTimer(); // until the server answers

    // It is the server's move, within so many milliseconds. The player is told when it is late, until it speaks again.
    void awaitServer(int milliseconds = 0);

private:
    void listen();
    void on(const char* event, void (PvPBattleHandler::*handler)(const Value&));
    void onConnect(const Value&);
    void onDisconnect(const Value& reason);
    void hearServer();

    // ---- The turns.
    void handleRace(const Value&);
    void handleAmbushAction(const Value& turn);
    void showSeconds(int seconds);
    void resumeTurnTimer();
    void onTimeUp();

    // ---- The actions.
    using Play = void (PvPBattleHandler::*)(const Value& action, Fighter& actor);
    void onAct(const char* event, std::function<void(const Value&, Fighter&)> act); // of one of the two
    void onAction(const char* event, Play play);                                    // an act that the server may refuse
    bool isRefused(const Value& action, const Fighter& actor);
    void handleDodgeAction(const Value& action, Fighter& actor);
    void handleChargeAction(const Value& action, Fighter& actor);
    void handleWeaponAction(const Value& action, Fighter& actor);
    void handleSkillAction(const Value& action, Fighter& actor);
    void handleScrollAction(const Value& action, Fighter& actor);
    void handleSkipAction(const Value& action, Fighter& actor);
    void handleRunAction(const Value& action, Fighter& actor);

    void begin(const QString& kind, Fighter& actor);
    void flush();
    void applyStats(const Value& list);
    void onAnimation(const BattleAnimationEvent& event);
    void acknowledge(const QString& kind, const QString& skillId = {});
    void forceFinish(const QString& kind);
    void restore(int actorId);
    void clearPending();

    // ---- Between the turns.
    void handleUpdateInfo(const Value& update);
    void handleChatMessage(const Value& message);
    void handleRefusedLine(const Value&);
    void handleSpectatorCount(const Value& count);
    void fitSlate();
    void sendChatMessage();

    // ---- The end, and what opens over the battle (WaysOut.cpp).
    void onBattleEnded(const Value& result);
    void onBattleGone(const Value& notice);
    void confirmLeave();
    void leave();
    void closePopups();

    bool mayChoose() const;
    void openItems();
    void useItem(const QString& itemId);
    void takeUsedItem(); // once the match has accepted it, the game server hears of it too
    void askForUsedItem();
    void openOptions();

    Battle& battle;
    const Clip timerDisplay, chatInput, line;
    EventHandler eventHandler;
    BattleTimer turnTimer;
    ChatLines chat;
    const QRectF chatRoom;

    int turnOwner = 0;
    std::deque<Value> actionQueue; // those whose outcome doesn't show yet
    struct Pending {
        QString kind; // empty: nothing is awaited
        int actorId = 0;
    } pending;
    Running deadline;
    Running silence;

    bool isSetUp = false, hasEnded = false, wasDisconnected = false;
    QString usedItem; // until the server has answered
    std::weak_ptr<Screen> confirmation, gear, options, result;
    Scope scope;
};

} // namespace pvp
