#pragma once

#include "net/Request.h"
#include "net/Trouble.h"

// Remote calls: each is one AMF message to the gateway, whose only parameter is the list of arguments.
class AmfManager {
public:
    using OnReply = std::function<void(const Value&)>;

    AmfManager(QString gateway, Trouble trouble) : trouble(std::move(trouble)), gateway(std::move(gateway)) {}

    const Trouble trouble;

    // `onReply` runs once at most: with the reply, or with `connectionLost()`. Until it is answered, the call is sent
    // again after a broken connection and after a server's fault, and `onError` hears of both each time. Else that
    // hears alone of a fault.
    void service(const Request& request, OnReply onReply, bool untilAnswered = false, OnReply onError = {});

    // No call made so far is answered or tried again.
    void dropCalls() { scope.clear(); }

    // The refusal that stands in for a reply that didn't come.
    static Value connectionLost();
    static Value serverFault();
    static Value serverFault(const Value& refusal); // of a server that says why, with a `code`
    static bool isConnectionLost(const Value& reply);
    static bool isServerFault(const Value& reply); // one that did come, but said only that the server has failed

private:
    struct amfConnect;
    using Connection = std::shared_ptr<amfConnect>;

    void connectAmf(const Connection& call);
    void tryReconnect(const Connection& call, const Value& error);

    const QString gateway;
    Scope scope;
};
