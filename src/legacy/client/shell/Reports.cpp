/*
 * Reports events and logs to the server through the AMF connector, with the account's session key
 * as the first argument. Challenge and recruit records share one check of the reply, while a
 * rank-up looks for an explicit error alone. The two log dumps go through sendLog, which locks the
 * game and ends in the fatal error of Requests. saveLog, in contrast, ignores its reply and lets
 * the game go on.
 */
#include "legacy/client/shell/Reports.h"

#include "legacy/client/data/Data.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/data/AppData.h"
#include "legacy/utils/Out.h"

namespace legacy {

void Reports::saveChallengeRecord(unsigned number, unsigned result)
{
    // The result is the index into this list, so 1 sends "lose" and both 2 and 3 send "run". A
    // number beyond the list sends an empty text.
    const QStringList results{"win", "lose", "run", "run"};
    the<AMFConnector>().service("FacebookService.saveChallengeRecord",
                                {the<Account>().getAccountSessionKey(), the<BattleFlags>().challengeFriendUID, number,
                                 results.value(result, "")},
                                [this](const Value& reply) { checkRecord(reply); });
}

void Reports::saveRecruitRecord(const QString& id, unsigned first, unsigned second)
{
    the<AMFConnector>().service(
        AppData::isSN() ? "SocialNetwork.saveRecruitRecord" : "FacebookService.saveRecruitRecord",
        {the<Account>().getAccountSessionKey(), id, first, second}, [this](const Value& reply) { checkRecord(reply); });
}

void Reports::checkRecord(const Value& reply)
{
    // A refused reply has already been through onError inside the check. The first code is kept
    // there, so this call doesn't replace it.
    if (!the<Requests>().validateAmfResponse(reply))
        the<Requests>().onError(reply["error"].toString());
}

void Reports::rankup()
{
    the<AMFConnector>().service("CharacterDAO.rankup", Value::list({the<Account>().getAccountSessionKey()}),
                                [this](const Value& reply) {
                                    // Only an explicit error counts; a reply with any other status
                                    // is passed over without a word.
                                    if (reply["status"].toString() != AMFData::STATUS_ERROR)
                                        return;
                                    const QString code = reply["error"].toString();
                                    Out::error("Main", "rankupResult :: error code " + code);
                                    the<Requests>().onError(code);
                                });
}

void Reports::submitLogDump()
{
    sendLog("ReportService.reportLogDump", Out::getLoggerDump());
}

void Reports::submitData()
{
    sendLog("ReportService.submitData", Out::dataLogger());
}

// Whatever the server answers, the game is over.
void Reports::sendLog(const char* service, const QString& log)
{
    // Set before the request goes out, so the game is locked even while no answer has come.
    the<Shell>().gameLockout = true;
    const DBCharacter character = the<Party>().getDBChar();
    const HostingPage& page = *the<Outside>().page;
    // Without a character, as before one is chosen, the id is sent as 0. The reply's content isn't
    // looked at: its arrival raises the error with the default code "0".
    the<AMFConnector>().service(service,
                                {the<Account>().getAccountSessionKey(),
                                 character ? character[DBCharacterData::ID] : Value(0), log, page.runtimeVersion(),
                                 page.hostType(), page.operatingSystem(), the<Data>().BUILD_NO},
                                [this](const Value&) { the<Requests>().onError(); });
}

void Reports::saveLog(unsigned code, const QString& text)
{
    the<AMFConnector>().service("ReportService.saveLog",
                                {the<Account>().getAccountSessionKey(), QString::number(code), text},
                                [](const Value&) {});
}

} // namespace legacy
