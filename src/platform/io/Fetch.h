// One load: from a file or an address to what a request's kind makes of it. Movies and pictures are remembered.
#pragma once

#include "platform/Result.h"
#include "platform/io/Background.h"
#include "platform/io/Delivery.h"
#include "platform/io/LoadQueue.h"

// What a load brings, before any element is made of it.
struct Fetched {
    QByteArray bytes;
    movie::MoviePtr movie;
    movie::PicturePtr picture;
    qsizetype memory = 0; // about what the definitions take
};

// Destroying it calls the load off. Its callbacks never run inside the constructor, and may destroy it.
class Fetch {
public:
    using Done = std::function<void(const Result<Fetched>&)>;

    Fetch(LoadRequest request, Done done, std::function<void(double part)> progress);
    ~Fetch();
    Fetch(const Fetch&) = delete;

    // As LoadQueue::setResolver explains them.
    static inline std::function<QString(const QString& path)> resolve;
    static inline std::function<bool(const QString& file)> renew;
    static void forgetDefinitions();
    // Whether each load begins when the one before it has ended, so that they arrive in the order in which they were
    // asked for. To be set while none is under way.
    static void takeTurns(bool isWanted);

private:
    void begin();
    void onResponse(const QByteArray& kept, const HttpResponse& response);
    void finishWith(std::function<Result<Fetched>()> work);

    const LoadRequest request;
    const Done done;
    const std::function<void(double part)> progress;
    QString address;
    Delivery delivery;
    background::Job job;
};
