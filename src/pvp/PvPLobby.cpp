/*
 * Shows the player's card and runs the lobby chat. A fighter's record enters through
 * `takeCharacter`, from the server's event or from the PvP screen's statistics, becomes
 * `hub.character` and is then drawn as card, head and figure. Chat events go to `lines`, which
 * also takes what the player types. `activate` must be called again after a reconnection, because
 * these subscriptions don't outlast the socket.
 */
#include "pvp/PvPLobby.h"

#include "Storage/Character.h"
#include "app/kit/Badges.h"
#include "app/kit/Frames.h"
#include "app/kit/GF.h"
#include "app/kit/PlayerArt.h"
#include "app/popups/Notices.h"
#include "pvp/Figures.h"
#include "pvp/Hub.h"
#include "pvp/PvPSocket.h"
#include "pvp/ScreenNotice.h"
#include "pvp/battle/CharacterManager.h"

namespace pvp {
namespace {

constexpr int lobbyLines = 200;

// The PvP screen listens to "Notification.flash" as well and shows its text; here it only tells
// the chat of a refusal.
const QString infoEvent = "Client.characterInfo", historyEvent = "Conversation.lobby.messageHistory",
              messageEvent = "Conversation.lobby.newMessage", refusalEvent = "Notification.flash";

} // namespace

PvPLobby::PvPLobby(Hub& hub, ScreenNotice& notice)
    : ScreenPart(hub), hub(hub), notice(notice), art(hub.clip), chatBoxMc(art["chatBoxMc"]),
      lines(chatBoxMc["chatBoxTxt"], lobbyLines, chatBoxMc["chatInputTxt"], "lobby")
{
    onClick(chatBoxMc["clickmask"], [this] { showChatBox(); });
    onClick(chatBoxMc["bg_close"], [this] {
        chatBoxMc["chatInputTxt"].setText(""); // a lost connection closes the box too, and costs nobody their line
        closeChatBox();
    });
    onClick(art["btn_refill"], [this] { askToRefill(); });
    scope.on(chatBoxMc["chatInputTxt"], Event::Enter, [this](Event&) { sendMessage(); });
    chatBoxMc["placeholderTxt"].setHtml("Kestrova - PvP Chat");
    closeChatBox();
    showEnergy();
}

void PvPLobby::activate()
{
    // The history event fills the lines again. Activating twice is harmless, since `on` replaces
    // the scope's listener for the same event.
    lines.clear();
    PvPSocket.on(infoEvent, scope, [this](const Value& info) { takeCharacter(info["character"]); });
    PvPSocket.on(historyEvent, scope, [this](const Value& history) { lines.replace(history); });
    PvPSocket.on(messageEvent, scope, [this](const Value& message) { lines.add(message); });
    PvPSocket.on(refusalEvent, scope, [this](const Value&) { lines.refuse(); });
}

void PvPLobby::deactivate()
{
    lines.leave();
    for (const QString& event : {infoEvent, historyEvent, messageEvent, refusalEvent})
        PvPSocket.off(event, scope);
}

void PvPLobby::onDestroy()
{
    lines.close();
}

void PvPLobby::takeCharacter(const Value& record)
{
    // A record that isn't a fighter's leaves the present fighter and card untouched.
    if (!CharacterManager::isFighter(record))
        return;
    // A new object is made instead of changing the old one, so whoever shares the old pointer
    // keeps that fighter as it was. It must be set before the two calls below, which dereference
    // it.
    hub.character = std::make_shared<CharacterManager>(record);
    showCard();
    showFighter();
}

void PvPLobby::showCard() const
{
    const CharacterManager& fighter = *hub.character;
    // Both numbers are the maximum, as nobody is hurt in the lobby: 350 gives "350/350".
    const auto full = [](int most) { return QString("%1/%1").arg(most); };
    art["nameTxt"].setText(fighter.getName());
    art["txt_lvl"].setText(fighter.getLevel());
    art["txt_hp"].setText(full(fighter.getMaxHP()));
    art["txt_cp"].setText(full(fighter.getMaxCP()));
    showRank(art["rankMC"], fighter.getRank());
    showClass(art["classMC"], fighter.getSpecialClass());
    safeGoto(art["senjutsuMC"], fighter.getSenjutsu());
    safeGoto(art["titleMC"], "beta");
    // Slots count from 1 to 3, for the clips and the getters alike.
    for (int slot = 1; slot <= 3; ++slot) {
        showElement(art.numbered("element_", slot), fighter.getElementType(slot));
        showTalent(main, art.numbered("talent_", slot), fighter.getTalentType(slot));
    }
}

void PvPLobby::showFighter()
{
    const Clip head = art["headMc.headHolder"];
    // The card is drawn again with each new record, and without this the heads would pile up. A
    // stickman's holder stays empty.
    GF::removeAllChild(head);
    if (!Character.is_stickman)
        getPlayerHead(main, head);
    showOwnFigure(main, art["char_mc"], *hub.character);
}

// The server keeps no energy for live battles: it is always full.
void PvPLobby::showEnergy() const
{
    art["energyTxt"].setText("100/100");
    art["energyBar.bar"].setScaleX(1);
}

void PvPLobby::askToRefill()
{
    // Agreeing only brings up a notice; nothing is asked of the server and no tokens are spent.
    // The guard ties the answer to this lobby's scope, as the confirmation is a screen of its own.
    const auto refill = [this] { notice.showNotice("Energy refill is not available yet"); };
    showScreen<Confirmation>(art, main, "Are you sure to refill full energy for 50 tokens?", scope.guard(refill));
}

void PvPLobby::showChatBox()
{
    for (const char* part : {"chatBg", "chatBoxTxt", "chatInputTxt", "bg_close"})
        chatBoxMc[part].show();
    for (const char* part : {"clickmask", "placeholderTxt"})
        chatBoxMc[part].hide();
    lines.openInput();
    chatBoxMc["chatInputTxt"].focus();
    lines.show();
}

// The same parts as in `showChatBox`, the other way round. A part added to one list belongs in the
// other too, or it stays in sight in both states.
void PvPLobby::closeChatBox()
{
    for (const char* part : {"chatBg", "chatBoxTxt", "chatInputTxt", "bg_close"})
        chatBoxMc[part].hide();
    for (const char* part : {"clickmask", "placeholderTxt"})
        chatBoxMc[part].show();
    lines.closeInput();
}

void PvPLobby::sendMessage()
{
    // Checked ahead of `lines.send`, so without a connection the line isn't handed over at all.
    if (!PvPSocket.connected())
        return main.showMessage("Chat has been disconnected from the server...");
    lines.send([](const QString& line) { PvPSocket.emit("Conversation.lobby.sendMessage", line); });
}

} // namespace pvp
