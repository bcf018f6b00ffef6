/*
 * Sends remote calls as AMF over HTTP POST and turns what comes back into a reply record for the
 * caller. `service` packs the message once, `connectAmf` sends it and sorts the response, and
 * `tryReconnect` either gives up with the lost-connection refusal or plans the same send again.
 * The shared `amfConnect` carries the bytes, the handlers and the state of the retries from one
 * round to the next; the closures keep it alive. Answers and retries hang on `scope`, so clearing
 * that silences them.
 */
#include "net/AmfManager.h"

#include "platform/data/Amf.h"
#include "platform/data/Gaps.h"
#include "platform/io/HttpClient.h"

struct AmfManager::amfConnect {
    const Request request;
    QByteArray message;
    OnReply onReply, onError;
    bool untilAnswered = false;
    Trouble::Attempt attempt = {};

    void deliver(const Value& reply) const
    {
        if (onReply)
            onReply(reply);
    }
};

static const QString faultMark = "fault", lossMark = "hasNotCome"; // no server has a field of that name

static Value failure(const QString& code, const QString& description)
{
    return Value::record({{"code", code}, {"description", description}});
}

Value AmfManager::connectionLost()
{
    return Value::record(
        {{"status", 2}, {"error", 0}, {"result", "Koneksi ke server terputus, silakan coba lagi."}, {lossMark, true}});
}

Value AmfManager::serverFault()
{
    return serverFault(connectionLost());
}

Value AmfManager::serverFault(const Value& refusal)
{
    // Sets both marks, because `isServerFault` asks for the loss mark too. The copy keeps them out
    // of the caller's record.
    return refusal.copy().set(lossMark, true).set(faultMark, true);
}

bool AmfManager::isConnectionLost(const Value& reply)
{
    return reply.has(lossMark);
}

bool AmfManager::isServerFault(const Value& reply)
{
    return isConnectionLost(reply) && reply.has(faultMark);
}

void AmfManager::service(const Request& request, OnReply onReply, bool untilAnswered, OnReply onError)
{
    const Value parameters = Value::list({request.arguments.orElse(nullptr)});
    const QByteArray message = amf::write({.messages = {{request.method, "/1", parameters}}});
    connectAmf(std::make_shared<amfConnect>(
        amfConnect{request, message, std::move(onReply), std::move(onError), untilAnswered}));
}

void AmfManager::connectAmf(const Connection& call)
{
    // The body is taken from the call, not moved out of it, since a later round sends the same
    // bytes again.
    HttpRequest request{.url = gateway,
                        .method = "POST",
                        .headers = {{"Content-Type", "application/x-amf"}},
                        .body = call->message,
                        .mayArriveTwice = call->request.mayArriveTwice || call->untilAnswered};
    const auto answered = [this, call](const HttpResponse& response) {
        if (response.isUntrusted)
            trouble.showMessage(response.error);
        if (!response.ok())
            return tryReconnect(call, failure("Call.Failed", response.error));
        const Result<amf::Packet> packet = amf::read(response.body);
        if (!packet || packet->messages.empty())
            return tryReconnect(call, failure("Call.BadVersion", "The server's answer can't be read."));

        // A target such as "/1/onResult" is a success; anything else counts as a fault.
        const amf::Message& answer = packet->messages.front();
        if (answer.target.endsWith("/onResult"))
            call->deliver(withoutGaps(answer.body));
        else if (call->untilAnswered && !call->request.mayBeUnknown)
            tryReconnect(call, answer.body);
        else if (call->onError)
            call->onError(answer.body);
        else
            call->deliver(serverFault());
    };
    sendHttp(std::move(request), scope.guard(answered));
}

void AmfManager::tryReconnect(const Connection& call, const Value& error)
{
    // Without `untilAnswered`, a lost connection reaches both handlers, `onError` first.
    if (call->onError)
        call->onError(error);
    if (!call->untilAnswered)
        return call->deliver(connectionLost());
    trouble.tryAgain(scope, call->attempt, [this, call] { connectAmf(call); });
}
