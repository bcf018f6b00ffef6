/*
 * Drives live battles between players. The party server is steered by named calls, while fighters
 * are fetched by id from the account's service, kept in `usermap` and passed to `BattleLaunch` as
 * opponents. `addFighter` counts them in `PvpState` and tells the party server when the expected
 * number is reached. Chat input is checked here too, against length, pace and repetition.
 */
#include "legacy/client/shell/PartyServerLink.h"

#include "legacy/client/battle/PvpResult.h"
#include "legacy/client/data/Data.h"
#include "legacy/client/data/DataParser.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/data/Timeline.h"
#include "legacy/utils/Out.h"
#include "platform/time/Clock.h"

namespace legacy {

void PartyServerLink::selectServer(unsigned server)
{
    the<PvpState>().selectedPvpServer = server;
}

void PartyServerLink::connect()
{
    PartyServer& server = *the<Outside>().partyServer;
    // One method serves both states: a live connection is asked for its user count instead of
    // being opened again.
    const bool isConnected = server.call("isConnected").toBool();
    Out::debug("Main", isConnected ? "connect :: get user count" : "connect :: connect");
    server.call(isConnected ? "getUserCount" : "connect");
}

void PartyServerLink::disconnect()
{
    the<Outside>().partyServer->call("logout");
}

// Only the result of a battle between strangers can lead to another one.
void PartyServerLink::gotReadyInfo(unsigned characterId)
{
    const auto player = the<Party>().getMainChar();
    // The player's own readiness is ignored, as is any signal that comes while there is no
    // character.
    if (!player || unsigned(player->getCharacterId()) == characterId)
        return;
    // `pvp_win` and `pvp_lose` are the labels of a decided battle; under any other label the
    // signal is dropped.
    const QString result = the<Shell>().getMainMc().find("battleMc").currentLabel();
    const bool isOver = the<Movies>().checkGameStatus() == Timeline::BATTLE &&
                        the<Battle>().type == Battle::TYPE_NETWORK && (result == "pvp_win" || result == "pvp_lose");
    const QString& kind = the<PvpState>().PvpPlayerPost;
    if (isOver && (kind == "quick" || kind == "tournament"))
        the<PvpResult>().showRematch(characterId);
}

// ---- The other fighters

void PartyServerLink::loadDBCharForBattle(unsigned characterId)
{
    the<Requests>().showAmfLoading();
    the<AMFConnector>().service("CharacterDAO.getPvpCharacter", {the<Account>().getAccountSessionKey(), characterId},
                                [this](const Value& reply) {
                                    // The loading sign is hidden before the reply is judged, so it
                                    // goes away after an error too.
                                    the<Requests>().hideAmfLoading();
                                    if (reply["status"].toString() == AMFData::STATUS_ERROR)
                                        the<Requests>().onError(reply["error"].toString());
                                    else
                                        addFighter(reply);
                                });
}

void PartyServerLink::addFighter(const Value& reply)
{
    const auto player = the<Party>().getMainChar();
    if (!player)
        return;
    const DBCharacter record = the<DataParser>().parseRawCharacter(reply["result"], true);
    // A fighter met again replaces the older record, so later look-ups give the latest data.
    usermap.insert_or_assign(unsigned(record[DBCharacterData::ID].toInt()), record);

    // This is a reference: the counting below changes `PvpState` itself and so lasts from one
    // reply to the next.
    int& loaded = the<PvpState>().loadedPvpCharacter;
    const int expected = fightersExpected();
    // With 2 a side, 3 fighters are expected. The third reply brings the count to 3 and sends
    // `loadDBCompleted`; a fourth finds 3 >= 3, starts again at 0, clears the old opponents and
    // ends at 1. With 0 expected, neither the restart nor the message happens.
    if (expected && loaded >= expected)
        loaded = 0; // another battle begins
    if (loaded == 0)
        the<BattleLaunch>().resetOpponent();
    the<BattleLaunch>().addOpponent(record, reply["pet_data"]);
    player->restoreOriginalStatus();
    ++loaded;
    if (expected && loaded >= expected)
        the<Outside>().partyServer->call("loadDBCompleted");
}

int PartyServerLink::fightersExpected() const
{
    const PvpState& state = the<PvpState>();
    const QString& place = state.PvpPlayerPlace;
    const int aSide = place == "quick"        ? state.PvpQMMode
                      : place == "tournament" ? state.PvpTournamentMode
                      : place == "private"    ? state.PvpPVMode
                                              : 0;
    // The player isn't counted: 3 a side make 6 fighters, of whom 5 are to be loaded. A mode of 0
    // would give -1, which is raised to 0.
    return std::max(0, aSide * 2 - 1);
}

DBCharacter PartyServerLink::getDBCharFromMap(unsigned characterId) const
{
    const auto found = usermap.find(characterId);
    return found == usermap.end() ? DBCharacter(Value()) : found->second;
}

QString PartyServerLink::getCharNameFromMap(unsigned characterId) const
{
    const DBCharacter character = getDBCharFromMap(characterId);
    // A character that was never loaded tests false here and gives a null string.
    return character ? character[DBCharacterData::NAME].toString() : QString();
}

// ---- The chat

QString PartyServerLink::verifyChatInput(const QString& input)
{
    constexpr int remembered = 3;
    const auto refuse = [this](int entry, const char* placeholder = "", int number = 0) {
        QString text = the<Shell>().text(entry).toString();
        // An empty placeholder would be found at position 0, so its first character is tested too;
        // otherwise texts without a placeholder would begin with the number 0.
        if (const qsizetype at = text.indexOf(placeholder); at >= 0 && *placeholder)
            text.replace(at, qsizetype(qstrlen(placeholder)), QString::number(number));
        the<Popups>().showInfo(text);
        return QString("");
    };
    const qint64 now = Clock::instance().now();
    // Length and repetition are judged on the trimmed text, so blanks around a message neither
    // count nor make it new. Input of nothing but blanks is dropped without a notice.
    const QString text = input.trimmed(), lowerCase = text.toLower();
    if (text.isEmpty())
        return "";
    if (text.size() > Data::CHAT_INPUT_MAX_CHARACTERS)
        return refuse(216, "[valmaxchar]", Data::CHAT_INPUT_MAX_CHARACTERS);
    // The cooldown is in seconds and the clock in milliseconds. Before the first accepted message
    // there is no time to compare with, so that one never waits.
    if (chatInputTime && now - *chatInputTime < Data::CHAT_INPUT_COOLDOWN * 1000)
        return refuse(217, "[valinputcooldown]", Data::CHAT_INPUT_COOLDOWN);
    if (chatInputArr.contains(lowerCase))
        return refuse(218);

    // Only accepted input gets here: a refused message neither restarts the cooldown nor enters
    // the history.
    chatInputTime = now;
    // With a, b and c remembered, accepting d drops a, which may then be said again.
    while (chatInputArr.size() >= remembered)
        chatInputArr.removeFirst();
    chatInputArr << lowerCase;
    return text;
}

} // namespace legacy
