// A fresh server with the game's own world, and the ready character logged in.
#pragma once

#include "platform/ErrorLog.h"
#include "server/LocalServer.h"
#include "support/Checkout.h"
#include "support/Printers.h"
#include "support/Wire.h"

#include <gmock/gmock.h>

// Members are built from top to bottom: errors stands before the server, so it is there while the
// server starts and until the server is gone, and sessionKey comes last because it asks the
// running server for a session.
class ServerTest : public testing::Test {
protected:
    explicit ServerTest(const QString& dataFolder = {})
        : server{{.contentFolder = inContent("server"), .dataFolder = dataFolder, .passwordRounds = 1, .seed = 1}}
    {
        // Each test starts at midnight UTC on 10 March 2026, so days and month ends can be counted
        // from a known moment.
        server.setTime(QDate(2026, 3, 10).startOfDay(utc));
    }
    // An error left in the log fails the test, so a test that expects one has to take it out
    // itself.
    ~ServerTest() override
    {
        cancelAllHttp();
        EXPECT_EQ(errors.take().join('\n'), "");
    }

    Value call(const QString& method, const Value& arguments)
    {
        return remoteReply(fetch(remoteCall(server.url(), method, arguments)));
    }

    // A call that begins with the ready character's id and session key.
    Value play(const QString& method, std::initializer_list<Value> rest = {})
    {
        // Id and key take places 0 and 1, so a service finds the test's own arguments from call[2]
        // on.
        Value arguments = {LocalServer::readyId, sessionKey};
        for (const Value& argument : rest)
            arguments.push(argument);
        return call(method, arguments);
    }

    Value post(const QString& path, const Value& body = Value::record(), const QString& token = {})
    {
        const HttpResponse response = fetch({.url = server.url() + path,
                                             .method = "POST",
                                             .headers = {{"Authorization", "Bearer " + token.toLatin1()}},
                                             .body = json::write(body)});
        // A reply that isn't JSON comes back as plain text, which lets a test compare bare words.
        const Result<Value> value = json::read(response.body);
        return value ? *value : Value(QString::fromUtf8(response.body));
    }

    ErrorLog errors;
    LocalServer server;
    const QString sessionKey = server.openSession(LocalServer::readyId);
};
