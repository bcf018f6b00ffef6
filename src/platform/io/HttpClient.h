// Requests over HTTP and HTTPS.
#pragma once

#include <QByteArray>
#include <QList>
#include <QUrl>

#include <functional>
#include <memory>

class QNetworkProxy;

struct HttpRequest {
    QUrl url;
    QByteArray method = "GET";                        // or "POST"
    QList<std::pair<QByteArray, QByteArray>> headers; // of two with one name, the later is sent
    QByteArray body;
    // As every GET may. It then goes over a connection that has served before, if there is one, and is sent again where
    // that proves dead. Anything else leaves once: over one that was busy less than two seconds ago, which hardly any
    // server has given up, or over a new one, which costs two more round trips.
    bool mayArriveTwice = false;
    QByteArray knownVersion; // of a copy that is at hand: if it is still the latest, the answer has status 304
    // Milliseconds of real time without a byte; twice that must bring 32 KB. No limit if 0. A line on which even the
    // server's machine isn't heard from counts as broken after ten seconds.
    int idleTimeout = 30'000;
    int deadline = 60'000;         // milliseconds for the whole of it; likewise
    qint64 largestBody = 32 << 20; // of a body that comes with the response, unpacked
    std::function<void(qint64 received, qint64 total)> onProgress;
    // If set, the body of a successful answer comes here piece by piece, as it is sent, and not with the response.
    std::function<void(int status, const QByteArray& piece)> onData;
};

struct HttpResponse {
    int status = 0; // 0: no whole answer came
    QByteArray body;
    QString error;            // empty for a status of 200 to 299
    QByteArray version;       // what the server calls this version of the body, if it gives it a tag or a date
    bool isUntrusted = false; // the server's certificate was refused, and nothing was sent
    bool isEndless = false;   // it was too large or too slow, and would be so again

    bool ok() const { return error.isEmpty(); }
    bool mayPass() const; // whether a failure may be gone by the next try
};

// A request under way. Letting go of the handle doesn't stop it.
class HttpCall {
public:
    HttpCall() = default;
    explicit HttpCall(int number) : number(number) {}

    void cancel() const; // nobody is called

private:
    int number = 0;
};

// Certificates are checked, compressed answers unpacked. `done` runs once, on the game's thread, never inside this
// call. What hadn't arrived when its connection broke, or when it was given up, never will.
HttpCall sendHttp(HttpRequest request, std::function<void(const HttpResponse&)> done);

// Milliseconds before the next try, after so many failures in a row: the third outlasts a short break of the line.
int pauseBeforeRetry(int failures);

// Cancels every request under way.
void cancelAllHttp();

bool isWebAddress(const QString& address); // http or https

// Whether a password may be sent there: over HTTPS or a secure WebSocket, or plainly to this machine.
bool isSafeForSecrets(const QUrl& address);

QNetworkProxy proxyFor(const QUrl& address); // the system's, and none for this machine
