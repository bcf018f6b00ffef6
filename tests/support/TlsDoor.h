// HTTPS and secure WebSockets before a plain server on this machine, as live servers have them.
//
//     TlsDoor door(server.url());
//     server.standBehind(door.url()); // or its replies would lead the game around the door
//     playOn(door.url(), server.readyAccount());
//
// While it stands, SSL_CERT_FILE names its certificate, so the game trusts it. It has a thread of its own.
#pragma once

#include <QByteArray>
#include <QString>

#include <memory>

class TlsDoor {
public:
    // Every packet takes `delay` milliseconds of real time, each way, however many are under way: 60 is a server across
    // the ocean. As there, a connection costs a round trip, TLS another, and so does each request. A connection ends
    // when it has been idle for `patience` milliseconds, if that isn't 0.
    explicit TlsDoor(const QString& server, int delay = 0, int patience = 0);
    ~TlsDoor();

    QString url() const; // "https://127.0.0.1:PORT", without a slash at the end

    // Ends all idle connections, as servers do after some seconds: with TLS's goodbye, and before it with these words,
    // if there are any. When this returns, the news has reached the game's machine.
    void hangUp(const QByteArray& lastWords = {});

private:
    struct Inside;
    std::unique_ptr<Inside> inside;
};
