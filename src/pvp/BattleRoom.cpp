/*
 * Runs the room in which two players wait for a battle, driven by socket events and clicks.
 * activate() stores the room's record, registers the listeners and fills the seats; deactivate()
 * takes that back and does nothing while the room is hidden. matchMaking.isMatchMaking() is asked
 * afresh at each step, since a search can end while the room is open. visit numbers the requests
 * for profiles, and onProfile() drops a reply whose number is no longer the current one.
 */
#include "pvp/BattleRoom.h"

#include "Storage/Character.h"
#include "Storage/Lists.h"
#include "app/kit/Badges.h"
#include "app/kit/GF.h"
#include "platform/io/Desktop.h"
#include "pvp/Figures.h"
#include "pvp/Hub.h"
#include "pvp/MatchMaking.h"
#include "pvp/PvPSocket.h"
#include "pvp/SkillSelection.h"
#include "pvp/battle/CharacterManager.h"

namespace pvp {
namespace {

constexpr int autoStartTime = 6, roomLines = 50;

// What a seat's card shows. It is filled from the own CharacterManager or from a server's profile,
// so that showFacts() serves both.
struct Facts {
    QString name;
    Value level, rank;
    std::array<Value, 3> elements;
};

void showFacts(const Clip& slot, const Facts& facts)
{
    const Clip card = slot["userInfoMc"];
    card.show();
    card["char_name"].setText(facts.name);
    // A level that counts as false, such as 0, leaves the text empty.
    card["charLevelMC.levelTxt"].setText(facts.level.toBool() ? facts.level.toString() : QString());
    showRank(card["rankIcon"], facts.rank);
    for (int place = 0; place < 3; ++place) {
        const Clip badge = card.numbered("element_", place + 1);
        showElement(badge, facts.elements[size_t(place)]);
        // The first badge stays even without an element; the other two go when theirs is 0.
        // Elements 3, 0, 0 leave just "element_1", since the art counts from 1 and the array from
        // 0.
        if (place > 0 && facts.elements[size_t(place)].toInt() == 0)
            badge.hide();
    }
}

} // namespace

BattleRoom::BattleRoom(Main& main, Clip art, Hub& hub, MatchMaking& matchMaking)
    : Screen(main, std::move(art)), hub(hub), matchMaking(matchMaking),
      chat(roomInfoMC["chatBoxMc.pvp_room_chat_outputMC"], roomLines, roomInfoMC["chatBoxMc.chatInputTxt"], "room")
{
    onClick(clip["btn_close"], &BattleRoom::leaveRoom);
    onClick(clip["btn_skill"], &BattleRoom::openSkills);
    onClick(roomInfoMC["btn_ready"], &BattleRoom::getReady);
    onClick(roomInfoMC["btn_start"], &BattleRoom::startBattle);
    onClick(roomInfoMC["roomId"], &BattleRoom::copy, QString("roomId"), QString("Room ID Copied!"));
    onClick(roomInfoMC["roomPassword"], &BattleRoom::copy, QString("roomPassword"), QString("Room Password Copied!"));
    onClick(guestSlot["userInfoMc.btn_kick"], &BattleRoom::kick);
    on(roomInfoMC["chatBoxMc.chatInputTxt"], Event::Enter, &BattleRoom::sendMessage);
    hostSlot["userInfoMc.btn_kick"].hide();
    clip.hide();
}

void BattleRoom::activate(const Value& record)
{
    // Compared before roomInfo is replaced. chat.enter() also leaves the former room, so it is
    // called only when the id differs.
    if (record["room_id"] != roomInfo["room_id"])
        chat.enter("room " + record["room_id"].toString());
    roomInfo = record;
    ++visit;
    clip.show();
    chat.clear();
    chat.openInput();
    roomInfoMC["chatBoxMc.pvp_room_chat_outputMC"].setText("Room Chat:\n");
    // Listening begins before the request for the skills goes out, so that the answer finds its
    // handler.
    listen();
    PvPSocket.emit("Room.skills.list");
    showRoomInfo();
    showStage();
    // Clears the guest's seat before anybody is put there. A guest then takes it through showOwn()
    // below; for a host it stays empty until onNewPlayer().
    showEmptySeat();
    if (isHost()) {
        showOwn(hostSlot);
    } else {
        // The host's seat stays hidden until a profile with character data arrives for it.
        hostSlot.hide();
        showOwn(guestSlot);
        askForProfile(roomInfo["enemy_id"]);
    }
    if (matchMaking.isMatchMaking())
        startCountdown(autoStartTime);
}

void BattleRoom::deactivate()
{
    if (!clip.isVisible())
        return;
    if (const auto open = skillSelection.lock())
        open->destroy();
    clip.hide();
    // Takes away what listen() registered under this scope, since activate() registers all of it
    // anew.
    PvPSocket.off(scope);
    autoStartInterval.stop();
    // A profile still on its way must not fill the seats of a room that has been left.
    ++visit;
    stages.clear();
    // To openSkills() an empty list means that nothing has been loaded yet, so it asks the server
    // again.
    customSkills = Value::list();
    chat.closeInput();
    chat.leave();
}

void BattleRoom::listen()
{
    PvPSocket.on("Conversation.room.newMessage", scope, [this](const Value& message) { chat.add(message); });
    PvPSocket.on("Notification.flash", scope, [this](const Value&) { chat.refuse(); });
    PvPSocket.on("Room.skills.list", scope, [this](const Value& list) { customSkills = list; });
    PvPSocket.on("Room.skills.set", scope, [this](const Value& set) { equippedSkills = set.toStringList(); });
    PvPSocket.on("Room.allReady", scope, [this](const Value&) { onAllReady(); });
    PvPSocket.on("Room.kicked", scope, [this](const Value& kicked) { onKicked(kicked); });
    PvPSocket.on("Room.newPlayerJoined", scope, [this](const Value& joined) { onNewPlayer(joined); });
    PvPSocket.on("Battle.stopMatchMaking", scope, [this](const Value&) { onSearchEnded(); });
    PvPSocket.on("Room.countdown.start", scope, [this](const Value& seconds) {
        if (matchMaking.isMatchMaking())
            startCountdown(seconds.toInt());
    });
}

void BattleRoom::showRoomInfo() const
{
    const auto yesOrNo = [](const Value& allowed) { return allowed.toBool() ? "Yes" : "No"; };
    const bool isMatched = matchMaking.isMatchMaking();
    roomInfoMC["roomId"].setText(roomInfo["room_id"].toString());
    roomInfoMC["roomPassword"].setText(roomInfo["password"].orElse("-").toString());
    roomInfoMC["battle_mode"].setText(roomInfo["mode"].orElse("1 VS 1").toString());
    roomInfoMC["allow_scrolls"].setText(yesOrNo(roomInfo["allow_scrolls"]));
    roomInfoMC["allow_spectators"].setText(yesOrNo(roomInfo["allow_spectators"]));
    showCountdown(isMatched);
    clip["btn_close"].setVisible(!isMatched);
    // "btn_ready" comes back in onProfile() for a guest, "btn_start" in onAllReady() for a host.
    for (const char* later : {"btn_ready", "btn_start"})
        roomInfoMC[later].hide();
}

void BattleRoom::showStage()
{
    const Clip holder = clip["bgHolder"];
    holder.removeChildren();
    stages.clear();
    if (roomInfo["stage"].isNone())
        return;
    stages.add({"mission/" + roomInfo["stage"].toString() + ".swf"}, [holder](const Loaded& loaded) {
        if (const Clip backdrop = loaded.content.find("BattleBG"))
            holder.add(backdrop).setWidth(backdrop.width() + 100);
    });
}

void BattleRoom::showOwn(const Clip& slot) const
{
    slot.show();
    slot["noPlayer"].hide();
    slot["char_mc"].show();
    // Until the hub has a character, the seat counts as taken but gets neither facts nor a figure.
    if (!hub.character)
        return;
    const CharacterManager& own = *hub.character;
    showFacts(slot, {own.getName(),
                     own.getLevel(),
                     own.getRank(),
                     {own.getElementType(1), own.getElementType(2), own.getElementType(3)}});
    showOwnFigure(main, slot["char_mc"], own);
}

void BattleRoom::showOther(const Clip& slot, const Value& profile)
{
    const Value data = profile["character_data"];
    slot.show();
    slot["noPlayer"].hide();
    slot["char_mc"].show();
    showFacts(slot, {data["character_name"].toString(),
                     data["character_level"],
                     data["character_rank"],
                     {data["character_element_1"], data["character_element_2"], data["character_element_3"]}});
    showOthersFigure(main, slot["char_mc"], profile["character_sets"]);
}

void BattleRoom::showEmptySeat()
{
    isReady = false;
    guestId = {};
    guestSlot.show();
    guestSlot["noPlayer"].show();
    GF::removeAllChild(guestSlot["char_mc"]);
    // The kick button is hidden by itself, not just with its card: showFacts() brings the card
    // back, and the button must then still wait for onProfile().
    for (const char* occupied : {"char_mc", "userInfoMc", "userInfoMc.btn_kick"})
        guestSlot[occupied].hide();
    guestSlot["readyTxt"].setText(matchMaking.isMatchMaking() ? "Ready" : "Not ready!");
}

// The host goes on arranging the room meanwhile.
void BattleRoom::askForProfile(const Value& characterId)
{
    // There is nobody to ask about, but the countdown or the buttons must follow all the same, so
    // onProfile() runs at once with an empty profile.
    if (characterId.isNone())
        return onProfile(visit, {});
    // The number is copied at the time of asking. Asked as 3, a reply that arrives after a new
    // guest has raised visit to 4 is dropped. Success and failure share this handler.
    const auto onReply = [this, asked = visit](const Value& reply) { onProfile(asked, reply); };
    PendingCall request = ask("CharacterService.getInfo", asPlayer(characterId, "PVP"), onReply);
    request.otherwise(onReply);
    if (isHost())
        request.withoutOverlay();
}

// A profile counts whatever its status. Whoever can't be seen can still be fought.
void BattleRoom::onProfile(int asked, const Value& profile)
{
    if (asked != visit)
        return;
    const bool isMatched = matchMaking.isMatchMaking();
    if (profile["character_data"].isRecord())
        showOther(isHost() ? guestSlot : hostSlot, profile);
    else if (profile.isRecord() && !isSuccess(profile))
        reportFailure(main, profile, {.errorScreen = false});
    // Replaces the countdown that activate() began, so it counts from six again once the reply is
    // in.
    if (isMatched)
        return startCountdown(autoStartTime);
    if (isHost())
        guestSlot["userInfoMc.btn_kick"].show();
    else
        roomInfoMC["btn_ready"].setVisible(!isReady);
}

void BattleRoom::startCountdown(int seconds)
{
    // Stored even when there is nothing to start. Given 0, a timer that is already running finds
    // -1 at its next tick and ends the wait.
    autoStartCount = seconds;
    if (seconds <= 0)
        return;
    autoStartInterval.stop();
    // From 6 the text shows 6 at once, then 5 down to 1, and the sixth tick starts the match.
    autoStartInterval = scope.every(1000, [this] { tick(); });
    tellCountdown("Starting match in " + QString::number(autoStartCount));
}

// A battle isn't started behind the player's back: a hidden room waits until it shows again.
void BattleRoom::tick()
{
    // The search may have ended since the last tick; the timer then stops without starting
    // anything.
    if (!matchMaking.isMatchMaking())
        return autoStartInterval.stop();
    --autoStartCount;
    // The count goes on below zero while the room is hidden, hence "<=" and not "==".
    if (clip.isVisible() && autoStartCount <= 0) {
        autoStartInterval.stop();
        tellCountdown(isHost() ? "Starting match..." : "Waiting room master...");
        // Just the host's side asks for the start, so that one match isn't requested by both.
        if (isHost())
            startBattle();
        return;
    }
    tellCountdown("Starting match in " + QString::number(autoStartCount));
    if (const auto open = skillSelection.lock())
        open->showTime(autoStartCount);
}

void BattleRoom::showCountdown(bool shown) const
{
    roomInfoMC["startCountdown"].setVisible(shown);
    roomInfoMC["startLater"].setVisible(!shown);
}

void BattleRoom::tellCountdown(const QString& words) const
{
    roomInfoMC["startCountdown"].setText(words);
}

void BattleRoom::startBattle() const
{
    if (!roomInfo["room_id"].isNone())
        PvPSocket.emit("Battle.start", roomInfo["room_id"]);
}

void BattleRoom::openSkills()
{
    // At most one selection stands open. The pointer is weak, so one that has already been
    // destroyed yields nothing here.
    if (const auto open = skillSelection.lock())
        open->destroy();
    if (customSkills.isEmpty()) {
        main.showMessage("Loading skills... Please try again later");
        return PvPSocket.emit("Room.skills.list");
    }
    // An answer under the same name reaches listen(), which restarts the countdown for a matched
    // pair with the server's seconds.
    PvPSocket.emit("Room.countdown.start");
    const QStringList equipped =
        equippedSkills.isEmpty() ? lists::split(Character.character_skill_set) : equippedSkills;
    const auto opened =
        showScreen<SkillSelection>(main.loader, main, customSkills, equipped,
                                   scope.guard([this](const QStringList& chosen) { equippedSkills = chosen; }));
    if (matchMaking.isMatchMaking())
        opened->showTime(autoStartCount);
    skillSelection = opened;
}

void BattleRoom::copy(const QString& field, const QString& toast) const
{
    // Takes the text as it is shown, so a room without a password copies "-".
    desktop::copyToClipboard(roomInfoMC[field].text());
    main.showMessage(toast);
}

void BattleRoom::getReady() const
{
    if (!roomInfo["room_id"].isNone())
        PvPSocket.emit("Room.ready", Value::record({{"roomId", roomInfo["room_id"]}, {"charId", Character.char_id}}));
}

void BattleRoom::kick() const
{
    if (!roomInfo["room_id"].isNone() && !guestId.isNone())
        PvPSocket.emit("Room.kick", Value::record({{"roomId", roomInfo["room_id"]}, {"charId", guestId}}));
}

void BattleRoom::onNewPlayer(const Value& joined)
{
    if (!isHost())
        return;
    const Value id = joined["enemy_id"];
    if (id.toInt() == 0)
        return main.showMessage("Failed to get enemy info");
    // The same guest announced again keeps the seat and the readiness. With guest 12 seated,
    // another 12 changes nothing, while 15 empties the seat first. guestId is set afterwards
    // because showEmptySeat() clears it.
    if (id.toInt() != guestId.toInt())
        showEmptySeat();
    guestId = id;
    // A profile asked for on behalf of an earlier guest must not land in this one's seat.
    ++visit;
    if (matchMaking.isMatchMaking())
        clip["btn_close"].hide();
    askForProfile(id);
}

void BattleRoom::onAllReady()
{
    isReady = true;
    roomInfoMC["btn_ready"].hide();
    guestSlot["readyTxt"].setText("Ready!");
    // For a matched pair tick() starts the battle, so the host gets no button.
    roomInfoMC["btn_start"].setVisible(isHost() && !matchMaking.isMatchMaking());
}

// Without a payload the room itself has ended. That of two whom the gong has brought together ends with their waiting.
void BattleRoom::onKicked(const Value& kicked)
{
    if (kicked.isNone()) {
        if (!matchMaking.isMatchMaking())
            leaveRoom();
        return;
    }
    if (kicked["charId"].toInt() == Character.char_id.toInt()) {
        main.showMessage("You have been kicked from the room");
        return leaveRoom();
    }
    if (!isHost())
        return hub.comeOutOfRoom(); // with the host the room has gone
    roomInfoMC["btn_start"].hide();
    // The profile of the one who has gone may still be on its way; with a new number it can't fill
    // the emptied seat.
    ++visit;
    showEmptySeat();
    clip["btn_close"].show();
}

void BattleRoom::onSearchEnded()
{
    autoStartInterval.stop();
    showCountdown(false);
    // showEmptySeat() writes "Ready" for a matched pair without anybody having said so. Once the
    // search is over, the text has to follow isReady.
    if (!isReady)
        guestSlot["readyTxt"].setText("Not ready!");
    clip["btn_close"].show();
}

// Whoever was found for a match and is alone again may still be waiting for the next one.
void BattleRoom::leaveRoom()
{
    if (matchMaking.isMatchMaking())
        matchMaking.cancel();
    // The listeners go before "Room.exit" is sent, so whatever the server answers is no longer
    // handled by this room. deactivate() itself sends nothing, which is why the exit is sent here.
    deactivate();
    PvPSocket.emit("Room.exit");
    hub.goToLobby();
}

void BattleRoom::sendMessage()
{
    chat.send([this](const QString& line) {
        PvPSocket.emit("Conversation.room.sendMessage",
                       Value::record({{"roomId", roomInfo["room_id"]}, {"message", line}}));
    });
}

} // namespace pvp
