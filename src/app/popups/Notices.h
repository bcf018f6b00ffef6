// The small popups through which the game speaks to the player.
#pragma once

#include "app/Screen.h"
#include "platform/widgets/ScrollPane.h"

// A toast: it slides in, says its line and goes, unless somebody holds it.
class Messages : public Screen {
public:
    // `layer` holds the other toasts; `start` is how far from the stage's upper edge it may begin.
    Messages(Main& main, const QString& text, const Clip& layer, QPointF start);

    Main::Hold hold();

private:
    void leave();

    std::weak_ptr<void> holder;
};

// A message amid the stage.
class Popup_msg : public Screen {
public:
    Popup_msg(Main& main, const QString& text);
};

// A notice that waits to be closed.
class GetNotice : public Screen {
public:
    GetNotice(Main& main, const QString& text, const QString& title = {}, const QString& className = "GetNotice");
};

// In place of a panel that the server has none of for this game.
class ClosedNotice : public GetNotice {
public:
    ClosedNotice(Main& main, const QString& title);
};

// The server's announcements.
class News : public Screen {
public:
    News(Main& main, const Value& announcements);

private:
    std::optional<ScrollPane> pane;
};

// A question with two answers; either closes it. It goes by itself if the place that was tapped for it has changed by
// itself: the player would no longer say yes to what they have read.
class Confirmation : public Screen {
public:
    Confirmation(Main& main, const QString& question, Main::Action confirmed);

private:
    void withdrawIfOutdated();

    const Clip subject;
    const qint64 lastChange; // of it, before the question
};

// The server no longer plays with this version. Nothing closes this.
class Update : public Screen {
public:
    explicit Update(Main& main);
};

// The server can't be reached, and the game can't go on without it.
class ReconnectNotice : public Screen {
public:
    ReconnectNotice(Main& main, Main::Action reconnect);
};

// Notices and rewards fill a box a little larger than the stage. A tap that was meant for something else doesn't close
// them unread.
void fitPopupBox(const Clip& popup);
