#pragma once

#include "app/Screen.h"
#include "app/kit/ChatField.h"
#include "net/socket/SocketClient.h"
#include "platform/widgets/ScrollPane.h"

// A live chat: its connection, its messages, who is online, and the line to write in.
class RealtimeChat : public Screen {
public:
    // Makes it a kept panel: closing only takes it off the screen, and it connects anew after a loss.
    void manualClose() { manualClosePanel = true; }
    virtual void show();

protected:
    RealtimeChat(Main& main, const QString& className, const QString& room);

    void init();
    virtual QString getSocketAddress() const = 0;
    virtual void closeChatPanel();
    void onDestroy() override;

private:
    void initChatBox();
    void openSocial(const QString& page);

    void initSocket();
    void emit(const QString& event, const Value& payload = {});
    void onConnected();
    void onDisconnected();
    void onSocketError();
    bool reconnect();

    void onNicknameColors(const Value& colors);
    QString colorOf(const Value& id) const;
    QString inColorOf(const Value& id, const QString& text) const;

    void onHistory(const Value& history);
    void onNewMessage(const Value& message);
    void drawRow(const Value& message);
    void dropRow(const Clip& row);
    void refreshPane(bool toTheEnd);

    void onOnlineUsers(const Value& online);
    void drawOnlineUsers();

    void send();
    bool tellCooldown();
    void setInput(const QString& text, bool editable) const;

    const Clip chatBoxMc, chatInputMc, listOnlineUsers;
    ChatField line;
    ScrollPane pane, onlinePane;
    std::unique_ptr<SocketClient> socket;
    bool manualClosePanel = false;
    bool timeOut = false;
    int reconnectTries = 0;
    QHash<QString, QString> nicknameColors;
    Value pendingOnlineData;
    std::optional<qint64> lastOnlineUpdateTime;
    Running onlineRedraw;
};
