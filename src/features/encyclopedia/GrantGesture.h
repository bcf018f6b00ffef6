#pragma once

#include "app/kit/ScreenPart.h"

// Five quick clicks on one entry of a book ask whether the player wants to have it. Whether they may is for the server
// to say.
class GrantGesture : public ScreenPart {
public:
    GrantGesture(Screen& screen, QString question, std::function<void(const QString& id)> confirmed);

    void count(const QString& id);
    void forget() { clicks = 0; }

private:
    void ask(const QString& id);

    const QString question;
    const std::function<void(const QString& id)> confirmed;
    QString lastId;
    qint64 lastTime = 0;
    int clicks = 0;
    std::weak_ptr<Screen> popup;
};

// What the server says to a grant, if anything.
void tellGrant(Main& main, const Value& reply);
