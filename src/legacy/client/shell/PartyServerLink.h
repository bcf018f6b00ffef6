#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/base/DBCharacter.h"

#include <map>
#include <optional>

namespace legacy {

// Live battles between players: the connection to the party server, the fighters it names, and the chat's limits. What
// the battle screen reads of it stands in `PvpState`.
class PartyServerLink : Member {
public:
    explicit PartyServerLink(Context& context) : Member(context) {}

    void selectServer(unsigned server);
    void connect();
    void disconnect();
    void gotReadyInfo(unsigned characterId); // that player would fight again

    // ---- The other fighters, by character id. The records stay for the whole run.
    void loadDBChar(unsigned /*characterId*/) {}
    void loadDBCharForBattle(unsigned characterId);
    DBCharacter getDBCharFromMap(unsigned characterId) const; // none if it was never loaded
    QString getCharNameFromMap(unsigned characterId) const;
    bool isDBCharExist(unsigned characterId) const { return usermap.contains(characterId); }

    // What may be sent of a chat message; empty if nothing. The player is told why.
    QString verifyChatInput(const QString& text);

private:
    void addFighter(const Value& reply);
    int fightersExpected() const; // 0 where nobody counts them

    std::map<unsigned, DBCharacter> usermap;
    std::optional<qint64> chatInputTime; // of the last accepted message
    QStringList chatInputArr;            // the last three, in lower case
};

} // namespace legacy
