// Loading movies, pictures, texts and bytes, from files and over HTTP.
#pragma once

#include "platform/display/Clip.h"

#include <functional>

struct LoadRequest {
    enum Kind { Movie, Picture, Text, Bytes };

    QString path; // a file, an http or https address, or whatever the resolver makes one of
    Kind kind = Movie;
    int retries = 2;    // of a download that broke off or met an error of the server
    qint64 largest = 0; // bytes of a download; 0: as many as its kind may have
    QString copy = {};  // a file that keeps a downloaded picture, which then travels again only if it has changed
};

struct Loaded {
    QString path;
    QString error; // empty if it arrived
    movie::MoviePtr movie;
    Clip content; // of a movie or picture: a tree of this request's own
    QString text;
    QByteArray bytes;

    bool ok() const { return error.isEmpty(); }
};

// Loads a few things at a time. A load never completes inside the call that starts it; an emptied or destroyed queue
// calls nobody; a failure always calls somebody. A callback may empty or destroy its queue.
class LoadQueue {
public:
    using Done = std::function<void(const Loaded&)>;

    explicit LoadQueue(int parallel = 10);
    ~LoadQueue();
    LoadQueue(const LoadQueue&) = delete;

    // Made on first use, with ten parallel loads.
    static LoadQueue& named(const QString& name);
    // `resolve` turns a request's path into a file or an address, when its load begins. `renew` is told of a file in
    // which nothing could be read, and answers whether `resolve` has another answer now.
    static void setResolver(std::function<QString(const QString& path)> resolve,
                            std::function<bool(const QString& file)> renew = {});
    // Empties the named queues, and forgets the resolver and the cached definitions.
    static void reset();

    void add(LoadRequest request, Done done = {}, std::function<void(double part)> progress = {});
    void clear();
    int size() const; // of all that was added since it was last emptied
    bool isIdle() const;

    std::function<void(double part)> onProgress;
    std::function<void(const Loaded&)> onError;
    // Each time the last load has ended: all loads since the queue was last idle, in the order in which they were
    // added.
    std::function<void(const std::vector<Loaded>&)> onComplete;

private:
    struct Load;
    struct Round;

    void startWaiting();
    void advance(Load& load, double part);
    void finish(Load& load, const Loaded& loaded);

    const int parallel;
    int added = 0;
    std::shared_ptr<Round> round; // null while idle
};
