// A request and its answer, free of sockets.
#pragma once

#include "platform/data/Amf.h"
#include "server/Refusal.h"

namespace server {

struct Request {
    QString path;
    QByteArray range;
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

struct Answer {
    int status = 200;
    QByteArray type = "text/plain; charset=utf-8";
    QByteArray body;
    QByteArray moreHeaders; // whole lines

    static Answer remote(const Request& request, const Value& reply, const char* outcome = "onResult");
    static Answer web(const Value& reply, int status = 200);
    static Answer web(const Refusal& refusal);

    QByteArray head() const;
};

} // namespace server
