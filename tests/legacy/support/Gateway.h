#pragma once

#include "platform/data/Amf.h"
#include "platform/io/HttpServer.h"
#include "support/Printers.h"
#include "support/Waiting.h"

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

    Gateway() : port(*server.open()) {}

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
    HttpAnswer answerTo(const QByteArray& body)
    {
        const Result<amf::Packet> packet = amf::read(body);
        if (!packet || packet->messages.size() != 1) {
            ADD_FAILURE() << "this is no remote call";
            return {.status = 400};
        }
        const amf::Message& call = packet->messages.front();
        calls.push_back({call.target, call.body});
        if (const auto trouble = troubles.constFind(call.target); trouble != troubles.cend())
            return answerTo(call, *trouble);
        const Value reply = answers.value(call.target, Value::record({{"status", "1"}}));
        return {.body = amf::write({.messages = {{call.response + "/onResult", "null", reply}}})};
    }

    static HttpAnswer answerTo(const amf::Message& call, Trouble trouble)
    {
        if (trouble == NoService)
            return {.status = 503};
        const Value fault = Value::record({{"description", "no " + call.target}});
        return {.body = trouble == Gibberish
                            ? QByteArray("?")
                            : amf::write({.messages = {{call.response + "/onStatus", "null", fault}}})};
    }

    HttpServer server{
        [this](const HttpQuestion& question, const auto& asker) { asker.answer(answerTo(question.body)); }};
    const quint16 port;
};
