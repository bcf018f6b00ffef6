/*
 * Takes movie versions and the extra data of the player's character into the running client, and
 * reports failures to the server. The extra data is worked through by an `ExtraDataReader` inside
 * `guarded`, which turns an exception into a log line, a submitted log and the answer false. An
 * error message about skill training goes out through the connector, and only an error in its
 * reply is acted on.
 */
#include "legacy/client/data/DataParser.h"

#include "legacy/client/data/Data.h"
#include "legacy/client/data/ExtraDataReader.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Reports.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/data/AppData.h"
#include "legacy/utils/Out.h"

#include <stdexcept>

namespace legacy {

void DataParser::parseVersionData(const Value& versions)
{
    // A type named twice keeps its last version, and types the list doesn't name keep what they
    // had.
    for (const Value& movie : versions)
        AppData::versions[movie["type"].toString()] = movie["version"].toString();
}

bool DataParser::parseCharacterData(const Value& extraData)
{
    return guarded("parseCharacterData", [&] {
        const auto character = the<Party>().getMainChar();
        // Thrown within the guarded steps, so a missing character reaches the caller as false.
        if (!character)
            throw std::runtime_error("there is no character");
        ExtraDataReader(context, extraData, *character).apply();
    });
}

void DataParser::submitSkillTrainingError(const QString& message)
{
    const DBCharacter character = the<Party>().getDBChar();
    const HostingPage& page = *the<Outside>().page;
    the<AMFConnector>().service("ReportService.submitSkillTrainingError",
                                {the<Account>().getAccountSessionKey(),
                                 unsigned(character[DBCharacterData::ID].toInt()), message, page.runtimeVersion(),
                                 page.hostType(), page.operatingSystem(), the<Data>().BUILD_NO},
                                [this](const Value& reply) { onSubmitLogDumpResult(reply); });
}

void DataParser::onSubmitLogDumpResult(const Value& reply)
{
    if (reply["status"].toString() == AMFData::STATUS_ERROR)
        the<Requests>().onError(reply["error"].toString());
}

bool DataParser::guarded(const char* operation, const std::function<void()>& steps)
{
    // Only exceptions derived from `std::exception` are caught; others pass to the caller.
    try {
        steps();
        return true;
    } catch (const std::exception& failure) {
        // Logged first, so that the line is there when the log is submitted.
        Out::error("DataParser", QString("%1::%2").arg(operation, failure.what()));
        the<Reports>().submitLogDump();
        return false;
    }
}

} // namespace legacy
