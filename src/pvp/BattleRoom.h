#pragma once

#include "app/Screen.h"
#include "pvp/ChatLines.h"

namespace pvp {

class Hub;
class MatchMaking;
class SkillSelection;

// The stage on which two wait for their match: the host on the left, the guest on the right. In a room of one's own the
// guest gets ready and the host starts; two whom the gong has brought together are counted down.
class BattleRoom : public Screen {
public:
    BattleRoom(Main& main, Clip art, Hub& hub, MatchMaking& matchMaking);

    // {room_id, host: whether it's the player's, enemy_id, password, mode, allow_scrolls, allow_spectators, stage}
    void activate(const Value& record);
    void deactivate(); // tells the server nothing

private:
    void onDestroy() override { deactivate(); }

    void listen();
    void showRoomInfo() const;
    void showStage();
    void showOwn(const Clip& slot) const;
    void showOther(const Clip& slot, const Value& profile);
    void showEmptySeat();
    void askForProfile(const Value& characterId);
    void onProfile(int visit, const Value& profile);

    void startCountdown(int seconds);
    void tick();
    void showCountdown(bool shown) const;
    void tellCountdown(const QString& words) const;
    void startBattle() const;

    void openSkills();
    void copy(const QString& field, const QString& toast) const;
    void getReady() const;
    void kick() const;
    void onNewPlayer(const Value& joined);
    void onAllReady();
    void onKicked(const Value& kicked);
    void onSearchEnded();
    void leaveRoom();
    void sendMessage();

    bool isHost() const { return roomInfo["host"].toBool(); }

    Hub& hub;
    MatchMaking& matchMaking;
    const Clip roomInfoMC = clip["roomInfoMC"], hostSlot = clip["teamA_0"], guestSlot = clip["teamB_0"];
    ChatLines chat;
    LoadQueue stages;

    Value roomInfo;
    int visit = 0; // a profile that comes too late is no longer wanted
    Value guestId;
    bool isReady = false; // the guest
    Value customSkills = Value::list();
    QStringList equippedSkills; // go along into the next room
    std::weak_ptr<SkillSelection> skillSelection;
    Running autoStartInterval;
    int autoStartCount = 0;
};

} // namespace pvp
