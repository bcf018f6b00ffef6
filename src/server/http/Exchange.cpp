#include "server/http/Exchange.h"

#include "platform/data/Json.h"
#include "server/Game.h"

#include <QUrlQuery>

namespace server {

void Request::readBody(const QByteArray& body)
{
    name = path;
    if (path.startsWith("/dev/")) {
        arguments = Value::record();
        for (const auto& [field, value] : QUrlQuery(QString::fromUtf8(body)).queryItems(QUrl::FullyDecoded))
            arguments.set(field, value);
        sentArguments = arguments;
        return;
    }
    if (path != "/amf") {
        const Result<Value> value = json::read(body);
        sentArguments = arguments = value ? *value : nullptr;
        return;
    }

    // The game sends one call a packet, and the list of arguments as that call's one parameter.
    const Result<amf::Packet> packet = amf::read(body);
    if (!packet || packet->messages.size() != 1)
        return;
    const amf::Message& message = packet->messages.front();
    name = target = message.target;
    sentArguments = arguments = message.body[0];
    responseId = message.response;
    if (target.endsWith(".executeService")) {
        name = target.section(u'.', 0, 0) + u'.' + sentArguments[0].toString();
        arguments = sentArguments[1];
    }
}

Answer remoteAnswer(const Request& request, const Value& reply, const char* outcome)
{
    return {200, "application/x-amf", amf::write({{}, {{request.responseId + u'/' + outcome, "null", reply}}})};
}

Answer webAnswer(const Value& reply, int status)
{
    if (reply.isText() || reply.kind() == Value::Kind::Bytes)
        return {.status = status, .body = reply.toBytes()};
    return {status, "application/json", json::write(reply)};
}

// The clan screens read `statusCode`, the crew screens `code`.
Answer webAnswer(const Refusal& refusal)
{
    const int status = refusal.status >= 400 ? refusal.status : refusal.status > 1 ? 400 : 401;
    return webAnswer(Value::record({{"errorMessage", refusal.sentence}, {"statusCode", status}, {"code", status}}),
                     status);
}

Answer refusalOf(const Request& request, const Refusal& refusal)
{
    return request.isRemoteCall() ? remoteAnswer(request, replyTo(refusal)) : webAnswer(refusal);
}

} // namespace server
