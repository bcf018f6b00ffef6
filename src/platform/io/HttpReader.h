// Reads one request from the bytes of a connection, as they arrive.
#pragma once

#include <QByteArray>

#include <memory>
#include <vector>

struct HttpQuestion {
    QByteArray method;
    QByteArray address; // path and query, as they were sent
    std::vector<std::pair<QByteArray, QByteArray>> fields;
    QByteArray body;

    QByteArray operator[](const QByteArray& name) const; // of several fields with one name, all
    bool wantsWebSocket() const { return (*this)["Upgrade"].toLower() == "websocket"; }
};

class HttpReader {
public:
    static constexpr int largestHead = 16 << 10; // bytes

    explicit HttpReader(qint64 largestBody);
    ~HttpReader();

    // Answers how many of the bytes it has taken. The others are to be shown again, with more behind them. The head is
    // taken whole, and of a request for a WebSocket nothing is.
    qsizetype read(const QByteArray& bytes);

    bool hasHead() const { return !question.method.isEmpty(); }
    bool isWhole() const;
    int fault() const { return status; } // the status to refuse it with; 0 while all is well
    bool keepsConnection() const;

    HttpQuestion question; // its body is there once the request is whole

private:
    qsizetype readHead(const QByteArray& bytes);
    qsizetype readMore(const char* bytes, qsizetype count);

    struct Parser;
    std::unique_ptr<Parser> parser;
    int status = 0;
};
