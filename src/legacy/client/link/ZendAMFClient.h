#pragma once

#include "legacy/client/Context.h"
#include "platform/data/Value.h"
#include "platform/time/Scope.h"

#include <deque>

struct HttpResponse;

namespace legacy {

// Sends remote calls to one gateway, one at a time and in the order in which they were made. Nothing is repeated: a
// call that fails is dropped, `onError` hears of it, and the next one goes out.
class ZendAMFClient : Member {
public:
    using Reply = std::function<void(const Value& reply)>;

    explicit ZendAMFClient(Context& context) : Member(context) {}

    void connect(const QString& address);
    bool isConnected() const { return !gateway.isEmpty(); } // whether there is an address

    // "Service.method", with each item of the list as a parameter of its own. Made too early, it waits for `connect`
    // and goes out before the next call.
    void service(const QString& serviceName, const Value& args, Reply callBackFn);
    // Gathers calls for ten seconds, the first of each name, and then puts them at the end of the line.
    void queuedService(const QString& serviceName, const Value& args, Reply callBackFn);
    // The call in flight, or else the one sent last.
    const QString& currentService() const { return curService.serviceName; }

    // Records of this class keep its name in replies: see `amf::classField`.
    void registerClassAlias(const QString& alias) { aliases << alias; }

    std::function<void(const QString& text)> onError;   // of a call, or of the connection
    std::function<void(const QString& text)> onIOError; // there is no gateway yet

private:
    struct Call {
        QString serviceName;
        Value args;
        Reply callBackFn;
    };

    void process();
    bool hasGateway() const; // and says so if there is none
    void send();
    void receive(const HttpResponse& response);
    void processQueuedService();
    void fail(const QString& text) const;

    QString gateway;
    QStringList aliases;
    std::deque<Call> serviceArr;
    Call curService;
    bool onService = false;
    std::vector<Call> serviceQueue;
    bool onQueuedService = false;
    Scope scope;
};

} // namespace legacy
