/*
 * Puts calls in a line and posts them as AMF packets to the gateway over HTTP, one reply starting
 * the next call. `service` adds to the line and runs `process` when nothing is in flight;
 * `process` moves the front call into `curService`, `send` posts it, and `receive` hands the
 * answer to the callback or to `onError`. `onService` stays true until `process` finds the line
 * empty. `queuedService` gathers calls in a list of its own, which a timer later feeds to
 * `service`.
 */
#include "legacy/client/link/ZendAMFClient.h"

#include "platform/data/Amf.h"
#include "platform/io/HttpClient.h"

#include <algorithm>

namespace legacy {

void ZendAMFClient::connect(const QString& address)
{
    gateway = address;
    if (!isWebAddress(address))
        fail("Error:\"" + address + "\" is no web address.");
}

void ZendAMFClient::service(const QString& serviceName, const Value& args, Reply callBackFn)
{
    serviceArr.push_back({serviceName, args, std::move(callBackFn)});
    if (!onService)
        process();
}

void ZendAMFClient::process()
{
    if (!hasGateway())
        return;
    onService = !serviceArr.empty();
    if (!onService)
        return;
    curService = std::move(serviceArr.front());
    serviceArr.pop_front();
    send();
}

bool ZendAMFClient::hasGateway() const
{
    if (!isConnected() && onIOError)
        onIOError("Connection not available");
    return isConnected();
}

void ZendAMFClient::send()
{
    const amf::Message call{curService.serviceName, "/1", curService.args.orElse(Value::list())};
    sendHttp({.url = gateway,
              .method = "POST",
              .headers = {{"Content-Type", "application/x-amf"}},
              .body = amf::write({.messages = {call}})},
             scope.guard([this](const HttpResponse& response) {
                 // `receive` must come first: `process` overwrites `curService`, whose callback is
                 // still needed.
                 receive(response);
                 process();
             }));
}

void ZendAMFClient::receive(const HttpResponse& response)
{
    // Taken out at once, so that a failed call lets go of its callback too. A call made from
    // within the reply just joins the line, as `onService` is still true.
    const Reply reply = std::exchange(curService.callBackFn, {});
    if (response.isUntrusted)
        return fail("Security Error:" + response.error);
    if (response.status == 0)
        return fail("IO Error:" + response.error);
    if (!response.ok())
        return fail("NetStatus Error:Call.Failed");

    const Result<amf::Packet> packet = amf::read(response.body, aliases);
    if (!packet || packet->messages.empty())
        return fail("NetStatus Error:Call.BadVersion");
    const amf::Message& answer = packet->messages.front();
    // The call gave "/1" as its response name, so success comes back to "/1/onResult". Other
    // targets are taken as an error with a description.
    if (!answer.target.endsWith("/onResult"))
        return fail(answer.body["description"].toString());
    if (reply)
        reply(answer.body);
}

void ZendAMFClient::fail(const QString& text) const
{
    if (onError)
        onError(text);
}

void ZendAMFClient::queuedService(const QString& serviceName, const Value& args, Reply callBackFn)
{
    if (std::ranges::find(serviceQueue, serviceName, &Call::serviceName) == serviceQueue.end())
        serviceQueue.push_back({serviceName, args, std::move(callBackFn)});
    // The gateway is checked first: without one the flag stays false, and a later call can still
    // start the timer.
    if (!hasGateway() || std::exchange(onQueuedService, true))
        return;
    constexpr int gathering = 10'000;
    scope.after(gathering, [this] { processQueuedService(); });
}

void ZendAMFClient::processQueuedService()
{
    onQueuedService = false;
    for (Call& call : std::exchange(serviceQueue, {}))
        service(call.serviceName, call.args, std::move(call.callBackFn));
}

} // namespace legacy
