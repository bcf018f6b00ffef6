#pragma once

#include "Storage/Character.h"
#include "app/Call.h"
#include "app/kit/ToolTip.h"
#include "support/GameTest.h"

class SocialTest : public GameTest {
protected:
    // So many villagers, from that one on.
    void befriend(const QString& first, int count = 1)
    {
        for (int id = characterId(first); id < characterId(first) + count; ++id) {
            main().service("FriendService.addFriend", asPlayer(id));
            settle();
        }
    }

    QString lastTold() { return told().isEmpty() ? QString() : told().last(); }
    QString tooltipOf(const QString& path)
    {
        hover(path);
        return main().tooltip().clip["label_txt"].text();
    }

    static Value reply(int status, std::initializer_list<Value::Field> fields = {})
    {
        return Value::record(fields).set("status", status);
    }
};
