// The server behind its HTTP side: finds the function for a request and runs it as one transaction.
#pragma once

#include "server/Call.h"
#include "server/LocalServer.h"
#include "server/Refusal.h"

#include <optional>

namespace server {

class Game {
public:
    explicit Game(const ServerOptions& options);

    Value callRemote(const QString& name, const Value& arguments);                     // a refusal is a reply too
    Value callWeb(const QString& path, const Value& body, const QString& bearerToken); // throws its Refusal

    template <class Work>
    Value transaction(Work work)
    {
        Call call{store, world, now(), baseUrl, passwordRounds};
        return store.transaction([&] { return work(call); });
    }

    QDateTime now() const { return fixedTime.value_or(QDateTime::currentDateTimeUtc().addMSecs(clockShift)); }

    World world;
    QString baseUrl;
    std::optional<QDateTime> fixedTime;

private:
    Store store;
    const int passwordRounds;
    const qint64 clockShift; // milliseconds
};

Value replyTo(const Refusal& refusal);

} // namespace server
