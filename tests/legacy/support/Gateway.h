#pragma once

#include "platform/data/Amf.h"
#include "support/Printers.h"
#include "support/Waiting.h"

#include <QHttpServer>
#include <gtest/gtest.h>

// The old client's game server, on this machine: it hears real calls, remembers them, and answers as a test says.
// `context.the<ZendAMFClient>().connect(gateway.address())`, then `awaitErrands()` until all is answered.
class Gateway {
public:
    enum Trouble { Fault, NoService, Gibberish }; // a fault says "no " and the service's name
    struct Call {
        QString service; // "Service.method"
        Value args;
    };

    Gateway()
    {
        server.route("/gateway", [this](const QHttpServerRequest& request) {
            const Result<amf::Packet> packet = amf::read(request.body());
            if (!packet || packet->messages.size() != 1) {
                ADD_FAILURE() << "this is no remote call";
                return QHttpServerResponse(QHttpServerResponse::StatusCode::BadRequest);
            }
            const amf::Message& call = packet->messages.front();
            calls.push_back({call.target, call.body});
            if (const auto trouble = troubles.constFind(call.target); trouble != troubles.cend())
                return answerTo(call, *trouble);
            const Value reply = answers.value(call.target, Value::record({{"status", "1"}}));
            return QHttpServerResponse("application/x-amf",
                                       amf::write({.messages = {{call.response + "/onResult", "null", reply}}}));
        });
        port = server.listen(QHostAddress::LocalHost);
    }

    QString address() const { return QString("http://127.0.0.1:%1/gateway").arg(port); }

    // What was heard of that service, and then forgotten.
    std::vector<Value> take(const QString& service)
    {
        std::vector<Value> taken;
        std::erase_if(calls, [&](const Call& call) {
            if (call.service == service)
                taken.push_back(call.args);
            return call.service == service;
        });
        return taken;
    }

    std::vector<Call> calls;
    QHash<QString, Value> answers; // by service; the others succeed, and bring nothing
    QHash<QString, Trouble> troubles;

private:
    static QHttpServerResponse answerTo(const amf::Message& call, Trouble trouble)
    {
        if (trouble == NoService)
            return QHttpServerResponse(QHttpServerResponse::StatusCode::ServiceUnavailable);
        const Value fault = Value::record({{"description", "no " + call.target}});
        return QHttpServerResponse("application/x-amf",
                                   trouble == Gibberish
                                       ? QByteArray("?")
                                       : amf::write({.messages = {{call.response + "/onStatus", "null", fault}}}));
    }

    QHttpServer server;
    quint16 port = 0;
};
