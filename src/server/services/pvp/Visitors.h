// Who is in the lobby of live battles. What happens there is told to characters, whatever connection they have now.
#pragma once

#include "server/SocketService.h"

#include <map>
#include <optional>

namespace server::pvp {

struct Visitor {
    int id = 0;
    QString name;
    int level = 0;
    QString key;          // of its session
    Peer* peer = nullptr; // none while the connection is lost
    bool saidGoodbye = false;
    std::optional<qint64> awaySince = 0; // once it is missed
    QStringList skills;                  // chosen for live battles; none: what it has equipped

    bool isHere() const { return peer; }
};

class Visitors {
public:
    Visitor* find(int id)
    {
        const auto found = all.find(id);
        return found == all.end() ? nullptr : &found->second;
    }
    bool isHere(int id)
    {
        const Visitor* visitor = find(id);
        return visitor && visitor->isHere();
    }

    // Who isn't here doesn't hear it, and neither does a villager.
    void tell(int id, const QString& event, const Value& payload = {})
    {
        if (const Visitor* visitor = find(id); visitor && visitor->peer)
            visitor->peer->send(event, payload);
    }

    // Who has lost something reads why: at once, or on coming back.
    void explain(int id, const QString& news)
    {
        if (isHere(id))
            tell(id, "Notification.popUp", news);
        else if (find(id))
            newsOnReturn[id] = news;
    }
    void tellWhatWasLost(int id)
    {
        if (const auto news = newsOnReturn.extract(id))
            tell(id, "Notification.popUp", news.mapped());
    }

    std::map<int, Visitor> all;

private:
    std::map<int, QString> newsOnReturn;
};

} // namespace server::pvp
