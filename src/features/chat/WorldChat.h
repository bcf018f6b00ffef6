#pragma once

#include "features/chat/RealtimeChat.h"

// The chat that slides in from the left edge: the world's ("global") or the clan's ("clan").
class WorldChat final : public RealtimeChat {
public:
    explicit WorldChat(Main& main, QString chatType = "global");

    void show() override;

private:
    QString getSocketAddress() const override;
    void closeChatPanel() override;
    void slideTo(double x, Scope::Action arrived = {});

    const QString chatType;
    const double panelWidth;
    Running slide;
};
