/*
 * Runs a chat panel over a socket: it signs in, draws the server's messages as rows in a scroll
 * pane, and lists who is online. What the player writes is taken from line, which also hears the
 * history, the new messages and the losses of connection. After a message is sent, the input is
 * held back for a cooldown. Where closing the panel merely hides it, a lost connection is retried;
 * otherwise the player is told. Construction doesn't connect: init has to be called for that.
 */
#include "features/chat/RealtimeChat.h"

#include "Storage/Character.h"
#include "app/Log.h"
#include "app/kit/Badges.h"
#include "app/kit/FriendProfile.h"
#include "platform/data/Counted.h"
#include "platform/time/Clock.h"

namespace {

// The times are in milliseconds. Ten tries with 1500 before each take at least 15 seconds.
constexpr int maxReconnect = 10, reconnectDelay = 1500;
constexpr int sendCooldown = 3000, onlineUpdateDelay = 4000;
// The limit is applied as a new message comes; the history is drawn as long as it was sent. A
// row's place is its index times the pitch, so the fourth stands at 315.
constexpr int maxMessages = 200, chatRowPitch = 105, scrollThreshold = 50;

void drawNameTag(const Clip& bgMC, QColor color)
{
    QPainterPath outline;
    outline.addRoundedRect(QRectF(5, 0.25, 120, 13.45), 4, 4);
    QColor rim = color;
    color.setAlphaF(0.15f);
    rim.setAlphaF(0.3f);
    bgMC.draw({outline, color, movie::Stroke{rim, 0.5}});
}

} // namespace

RealtimeChat::RealtimeChat(Main& main, const QString& className, const QString& room)
    : Screen(main, className), chatBoxMc(clip["chatBoxMc"]), chatInputMc(chatBoxMc["chatInputDesktop.chatInputMc"]),
      listOnlineUsers(chatBoxMc["listOnlineUsers"]), line(chatInputMc, room),
      pane({441.2, 700.8}, main.create("RewardScrollBar")), onlinePane({232, 480}, main.create("RewardScrollBar"))
{
    for (const char* part : {"btn_clancht", "chatBoxMc.onlineMc.offlineIcon", "chatBoxMc.chatInputAndroid"})
        clip[part].hide();
    // Happens each time the panel returns to the stage, not just the first, because show can add
    // the same clip again.
    on(clip, Event::AddedToStage, [this] {
        chatInputMc.focus();
        line.giveBack();
    });
}

void RealtimeChat::init()
{
    initChatBox();
    initSocket();
}

void RealtimeChat::initChatBox()
{
    onClick(clip["closeChat"], &RealtimeChat::closeChatPanel);
    onClick(clip["btn_back"], &RealtimeChat::closeChatPanel);
    onClick(clip["btn_community"], &RealtimeChat::openSocial, "community");
    onClick(clip["btn_communityPage"], &RealtimeChat::openSocial, "community");
    onClick(clip["btn_discord"], &RealtimeChat::openSocial, "discord");
    onClick(chatBoxMc["chatInputDesktop.send_msg"], &RealtimeChat::send);
    on(chatInputMc, Event::Enter, &RealtimeChat::send);
    on(chatInputMc, Event::KeyDown, &RealtimeChat::tellCooldown);
    pane.setDirections(Qt::Vertical);
    chatBoxMc["scrollPaneHolder"].add(pane.clip);
    onlinePane.setDirections(Qt::Vertical);
    // The pane takes the list's old place, so the position is read before the list moves inside
    // and goes to 0, 0.
    chatBoxMc.add(onlinePane.clip).moveTo(listOnlineUsers.x(), listOnlineUsers.y());
    onlinePane.content.add(listOnlineUsers).moveTo(0, 0);
}

void RealtimeChat::openSocial(const QString& page)
{
    main.openWebPage(page);
}

// One that has given up begins anew; any other goes on as it was.
void RealtimeChat::show()
{
    main.loader.add(clip);
    // There is no socket while a retry is waiting for its delay; initSocket then makes one by
    // itself.
    if (socket)
        socket->connect();
}

void RealtimeChat::closeChatPanel()
{
    // Taking the clip off the stage leaves the socket and the rows alive, so messages keep coming
    // in until show brings the panel back.
    if (manualClosePanel)
        clip.removeFromParent();
    else
        destroy();
}

void RealtimeChat::onDestroy()
{
    line.close();
    // The socket's handlers hold a bare this, so it mustn't outlive the screen.
    socket.reset();
}

// ---- The connection.

void RealtimeChat::initSocket()
{
    // Runs again for each retry. The old socket is dropped with its handlers, so they are all set
    // anew here, before connect, lest an early event be missed.
    socket = std::make_unique<SocketClient>(getSocketAddress(), SocketClient::Settings{.revision = 3});
    socket->onConnect = [this] { onConnected(); };
    socket->onDisconnect = [this](const QString&) { onDisconnected(); };
    socket->onError = [this](const QString&) { onSocketError(); };
    socket->on("nickname-colors", std::bind_front(&RealtimeChat::onNicknameColors, this));
    socket->on("online-users", std::bind_front(&RealtimeChat::onOnlineUsers, this));
    socket->on("history", std::bind_front(&RealtimeChat::onHistory, this));
    socket->on("message", std::bind_front(&RealtimeChat::onNewMessage, this));
    socket->on("announcement", [this](const Value& text) {
        // Line is told even when the announcement is empty; the player sees it just when it has
        // text.
        line.refuse();
        if (!text.toString().isEmpty())
            main.showMessage(text.toString());
    });
    socket->connect();
}

// Without a connection the event is dropped silently. A caller who cares must check for itself, as
// send does.
void RealtimeChat::emit(const QString& event, const Value& payload)
{
    if (socket && socket->connected())
        socket->send(event, payload);
}

void RealtimeChat::onConnected()
{
    // Once connected, the count starts over, so a later loss has ten tries again.
    reconnectTries = 0;
    chatBoxMc["onlineMc.offlineIcon"].hide();
    // Signing in goes out before the chatbox is opened.
    emit("auth", Value::record({{"character_id", Character.char_id}, {"session_key", Character.sessionkey}}));
    emit("open-chatbox");
}

void RealtimeChat::onDisconnected()
{
    line.lose();
    chatBoxMc["onlineMc.offlineIcon"].show();
    // The player is told just when no retry has been scheduled.
    if (!reconnect())
        main.showMessage("Chat has been disconnected from the server...");
}

// An attempt to get a lost connection back may fail: there are ten.
void RealtimeChat::onSocketError()
{
    chatBoxMc["onlineMc.offlineIcon"].show();
    // A count of 0 means that no retry is under way, so the error is reported at once and
    // reconnect isn't called. During retries, a failure leads to the next try until they run out.
    if (reconnectTries == 0 || !reconnect())
        main.showMessage("Something wrong with our end, please re-open the chat menu");
}

// True means that another attempt is scheduled. The count rises before the wait, so the tries are
// 1 to 10 and an eleventh call is turned down.
bool RealtimeChat::reconnect()
{
    if (!manualClosePanel)
        return false;
    if (reconnectTries >= maxReconnect) {
        Log::debug("RealtimeChat", "Could not connect to server: Reconnect tries exceeded");
        return false;
    }
    socket.reset();
    ++reconnectTries;
    after(reconnectDelay, &RealtimeChat::initSocket);
    return true;
}

// ---- Names.

void RealtimeChat::onNicknameColors(const Value& colors)
{
    // The digits later go into markup unescaped, so nothing but six hex digits is kept: "#A1B2C3"
    // becomes "A1B2C3", and "#fff" is ignored. \z is used since $ would let a trailing line break
    // through.
    static const QRegularExpression sixDigits(R"(\A[0-9A-Fa-f]{6}\z)");
    for (const auto& [id, color] : colors.fields())
        if (const QString digits = color.toString().mid(1); digits.contains(sixDigits))
            nicknameColors[id] = digits;
}

QString RealtimeChat::colorOf(const Value& id) const
{
    // A player without a colour of their own is shown in black.
    return u'#' + nicknameColors.value(id.toString(), "000000");
}

QString RealtimeChat::inColorOf(const Value& id, const QString& text) const
{
    // Names are shown as HTML, so they are escaped lest their characters be read as tags.
    return "<font color=\"" + colorOf(id) + "\">" + text.toHtmlEscaped() + "</font>";
}

// ---- Messages.

void RealtimeChat::onHistory(const Value& history)
{
    // The history replaces what is shown, so one that comes after a reconnect doesn't double the
    // rows.
    for (const Clip& row : pane.content.children())
        dropRow(row);
    for (const Value& message : history)
        drawRow(message);
    line.hearHistory(history);
    refreshPane(true);
}

// A reader who has scrolled up keeps their line, also when the oldest rows go.
void RealtimeChat::onNewMessage(const Value& message)
{
    line.hear(message);
    // Measured before rows come or go, since both change the range. Within 50 of the end counts as
    // being at the bottom.
    const bool isUserAtBottom = pane.range().y() - pane.position().y() <= scrollThreshold;
    // Makes room for the row about to be added: with 200 rows the surplus is 200 + 1 - 200 = 1.
    // The oldest goes, and the rest and the view move up by 105, so the same text stays in sight.
    if (const int surplus = pane.content.childCount() + 1 - maxMessages; surplus > 0) {
        for (int count = 0; count < surplus; ++count)
            dropRow(pane.content.childAt(0));
        for (const Clip& row : pane.content.children())
            row.setY(row.y() - surplus * chatRowPitch);
        pane.scrollTo(pane.position() - QPointF(0, surplus * chatRowPitch));
    }
    drawRow(message);
    refreshPane(isUserAtBottom);
}

void RealtimeChat::drawRow(const Value& message)
{
    const Value sender = message["character"];
    const Value id = sender["id"];
    // The count before adding gives both the name and the place, so the rows must stand without
    // gaps, which the shift in onNewMessage sees to.
    const int index = pane.content.childCount();
    const Clip row = pane.content.add(main.create("ChatDisplay"));
    row.setName("chatMC" + QString::number(index + 1));
    row.setY(index * chatRowPitch);

    drawNameTag(row["bgMC"], QColor(colorOf(id)));
    row["txt_name"].setHtml(inColorOf(id, "[ID " + id.toString() + "] " + sender["name"].toString()));
    row["txt_lvl"].setText("Lv. " + sender["level"].toString());
    row["chatContents"].setText(message["message"].toString());
    showRank(row["rankMC"], sender["rank"]);
    row["emblemMC"].gotoAndStop(frameOfIndex(sender["premium"].toInt()));
    // No button for the player's own messages or for a sender without an id. The ids are compared
    // as text, so a number and a string of the same digits match.
    row["btn_AddFriend"].setVisible(!id.isNone() && id.toString() != Value(Character.char_id).toString());
    onClick(row["btn_AddFriend"], [this, id] { openFriendProfile(main, id, true); });
}

void RealtimeChat::dropRow(const Clip& row)
{
    offClick(row["btn_AddFriend"]);
    row.removeFromParent();
}

void RealtimeChat::refreshPane(bool toTheEnd)
{
    chatBoxMc["emptyMC"].setVisible(pane.content.childCount() == 0);
    // The pane has to measure its new content first, or the scroll would go to the old end.
    pane.update();
    if (toTheEnd)
        pane.scrollTo(pane.range());
}

// ---- Who is online. The list may be long and comes often, so it is drawn every four seconds at most.

void RealtimeChat::onOnlineUsers(const Value& online)
{
    // The total is shown at once; just the list of names waits its turn.
    chatBoxMc["onlineMc.onlineTxt"].setText(counted(online["total"].toInt64(), "Player") + " Online");
    pendingOnlineData = online;
    // A redraw still waiting is called off, as the newer list has taken the place of the one it
    // would have drawn.
    onlineRedraw.stop();
    // If the last drawing was at 10000 and a list comes at 11500, the wait is 10000 + 4000 - 11500
    // = 2500. The first list is drawn at once.
    const qint64 wait = lastOnlineUpdateTime ? *lastOnlineUpdateTime + onlineUpdateDelay - Clock::instance().now() : 0;
    if (wait <= 0)
        drawOnlineUsers();
    else
        onlineRedraw = after(int(wait), &RealtimeChat::drawOnlineUsers);
}

void RealtimeChat::drawOnlineUsers()
{
    QStringList lines;
    // Takes the list out of the member, so it isn't kept once drawn.
    for (const Value users = std::exchange(pendingOnlineData, {})["users"]; const Value& user : users)
        lines << "[" + user["id"].toString().toHtmlEscaped() + "] " + inColorOf(user["id"], user["name"].toString());
    listOnlineUsers.setHtml(lines.join("<br>"));
    onlinePane.update();
    lastOnlineUpdateTime = Clock::instance().now();
}

// ---- Writing.

void RealtimeChat::send()
{
    // The cooldown is asked about first, so that a line entered during it is put aside rather than
    // sent.
    if (tellCooldown() || chatInputMc.text().isEmpty())
        return;
    // The line is taken even without a connection, where emit drops it; lose then tells line that
    // it didn't get out.
    emit("sendMessage", line.take());
    if (!socket || !socket->connected())
        line.lose();
    timeOut = true;
    after(sendCooldown, [this] {
        timeOut = false;
        // The field is locked only if the player tried to write during the cooldown. The notice is
        // then cleared and the field opened before line gives back what was put aside.
        if (!chatInputMc.textSettings().input)
            setInput("", true);
        line.giveBack();
    });
}

// Some keyboards write without a key being pressed, so a whole line may stand there.
bool RealtimeChat::tellCooldown()
{
    // Acts once per cooldown: the notice locks the field, and later keys find it locked. Otherwise
    // the notice itself would be put aside as the player's line.
    if (timeOut && chatInputMc.textSettings().input) {
        line.putAside();
        setInput("Cooldown for 3 seconds", false);
    }
    return timeOut;
}

void RealtimeChat::setInput(const QString& text, bool editable) const
{
    chatInputMc.changeText([=](movie::Text& field) { field.input = editable; });
    chatInputMc.setText(text);
}
