// A request and its answer, free of sockets.
#pragma once

#include "platform/data/Amf.h"
#include "platform/io/HttpServer.h"
#include "server/Refusal.h"

namespace server {

struct Request {
    QString path;
    QByteArray range;
    QByteArray knownTags; // of the copies that the asker has
    QString bearerToken;

    // What is asked for: "Service.method" at the remoting gateway, else the path.
    QString name;
    Value arguments; // the call's, or the JSON of the body; below /dev/ its form

    // Of a remote call.
    QString target;      // differs from the name where it is "Service.executeService"
    Value sentArguments; // then the action and its arguments
    QString responseId;

    bool isRemoteCall() const { return !target.isEmpty(); }
    void readBody(const QByteArray& body);
};

using Answer = HttpAnswer;
Answer remoteAnswer(const Request& request, const Value& reply, const char* outcome = "onResult");
Answer webAnswer(const Value& reply, int status = 200);
Answer webAnswer(const Refusal& refusal);
Answer refusalOf(const Request& request, const Refusal& refusal);

} // namespace server
