/*
 * Packs a remote call into an AMF packet, unpacks its reply, and makes a blocking call out of the
 * asynchronous sendHttp().
 */
#include "support/Wire.h"

#include "platform/data/Amf.h"
#include "support/Waiting.h"

HttpRequest remoteCall(const QString& serverUrl, const QString& method, const Value& arguments)
{
    return {.url = serverUrl + "/amf",
            .method = "POST",
            .headers = {{"Content-Type", "application/x-amf"}},
            .body = amf::write({{}, {{method, "/1", Value::list().push(arguments)}}})};
}

Value remoteReply(const HttpResponse& response)
{
    const Result<amf::Packet> packet = amf::read(response.body);
    // The target answers the "/1" that remoteCall() sends. A packet with another target or more
    // messages counts as no reply.
    const bool isReply = packet && packet->messages.size() == 1 && packet->messages[0].target == "/1/onResult";
    return isReply ? packet->messages[0].body : Value();
}

HttpResponse fetch(HttpRequest request)
{
    // The callback writes to this local variable, so the call is cancelled before the function
    // returns.
    std::optional<HttpResponse> response;
    const HttpCall call = sendHttp(std::move(request), [&](const HttpResponse& given) { response = given; });
    handleEventsUntil([&] { return response.has_value(); });
    call.cancel();
    return response.value_or(HttpResponse{.error = "No answer came."});
}
