/*
 * Passes calls to the game server through one shared ZendAMFClient and turns its failures into an
 * error screen and a report. service() notes each call's name before handing it on, and onFault()
 * puts that name in the report. initAmf() has to come first, since it hooks up the fault handler
 * and then connects.
 */
#include "legacy/client/link/AMFConnector.h"

#include "legacy/client/base/DBCharacter.h"
#include "legacy/client/data/Data.h"
#include "legacy/client/data/ErrorData.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/social/TrackingSystem.h"
#include "legacy/utils/Out.h"

namespace legacy {

namespace {
constexpr const char* errorReport = "ReportService.reportAmfError2";
}

void AMFConnector::initAmf()
{
    ZendAMFClient& client = the<ZendAMFClient>();
    client.onError = [this](const QString& text) { onFault(text); };
    if (!client.isConnected())
        client.connect(the<Data>().AMF_GATEWAY());
}

void AMFConnector::service(const QString& serviceName, const Value& args, Reply callBackFn, const Character* caller)
{
    the<TrackingSystem>().trackAmfService(serviceName);
    lastCalled = serviceName;
    // A character update without its caller ends here: the client never gets it, and the reply
    // handler isn't run.
    if (serviceName == "CharacterService.updateCharacter" && !caller)
        return the<Requests>().onError(ErrorData::CODE_AMF_CONNECTION_REFUSED);
    the<ZendAMFClient>().service(serviceName, args, std::move(callBackFn));
}

void AMFConnector::onFault(const QString& text)
{
    constexpr int longestText = 2000;
    const DBCharacter character = the<Party>().getDBChar(); // the fatal error drops it
    Out::error("AMFConnector", " AMF Client :: " + text);
    the<Requests>().hideAmfLoading();
    the<Requests>().onError("2000");

    // While the server is out of reach, its reports of that fail as well: one is enough.
    if (the<ZendAMFClient>().currentService() == errorReport)
        return;
    const Account& account = the<Account>();
    // The arguments are built before service() overwrites lastCalled, so the report names the call
    // that failed and not itself. Without a character the id goes out as 0.
    service(errorReport,
            {account.getAccountSessionKey(), account.getAccountId(), character[DBCharacterData::ID].orElse(0),
             lastCalled, text.left(longestText)},
            [this](const Value& reply) { the<Requests>().reportServiceResponse(reply); });
}

} // namespace legacy
