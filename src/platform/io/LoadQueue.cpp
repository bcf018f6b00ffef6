#include "platform/io/LoadQueue.h"

#include "platform/io/Fetch.h"

#include <QDebug>
#include <QStringDecoder>

#include <deque>

struct LoadQueue::Load {
    LoadRequest request;
    Done done;
    std::function<void(double part)> progress;
    size_t number = 0; // within its round
    double part = 0;
    std::unique_ptr<Fetch> fetch;
};

// The loads from one idle moment to the next. Only the queue holds it, so whoever has called out can tell by a weak
// pointer that the queue was emptied or destroyed meanwhile.
struct LoadQueue::Round {
    std::deque<Load> loads;
    std::vector<Loaded> results;
    size_t started = 0, ended = 0;
    double partsDone = 0;

    double progress() const { return ended == loads.size() ? 1 : partsDone / double(loads.size()); }
};

namespace {

std::map<QString, LoadQueue> namedQueues;

Loaded present(const LoadRequest& request, const Result<Fetched>& fetched)
{
    if (!fetched)
        return {request.path, fetched.error()};
    Loaded loaded{.path = request.path, .movie = fetched->movie, .bytes = fetched->bytes};
    switch (request.kind) {
    case LoadRequest::Movie: loaded.content = Clip::of(*fetched->movie); break;
    case LoadRequest::Picture: loaded.content = Clip::of(fetched->picture); break;
    case LoadRequest::Text: loaded.text = QStringDecoder(QStringDecoder::Utf8)(fetched->bytes); break;
    case LoadRequest::Bytes: break;
    }
    return loaded;
}

// Calls a copy, since the callback may destroy its holder. Answers whether the round goes on.
template <class Argument>
bool tell(const std::weak_ptr<void>& round, std::function<void(Argument)> callback,
          std::type_identity_t<Argument> argument)
{
    if (callback)
        std::exchange(callback, {})(argument);
    return !round.expired();
}

} // namespace

LoadQueue::LoadQueue(int parallel) : parallel(std::max(parallel, 1)) {}

LoadQueue::~LoadQueue()
{
    clear();
}

LoadQueue& LoadQueue::named(const QString& name)
{
    return namedQueues[name];
}

void LoadQueue::setResolver(std::function<QString(const QString&)> resolve, std::function<bool(const QString&)> renew)
{
    Fetch::resolve = std::move(resolve);
    Fetch::renew = std::move(renew);
}

void LoadQueue::reset()
{
    for (auto& [name, queue] : namedQueues) {
        queue.clear();
        queue.onProgress = {};
        queue.onError = {};
        queue.onComplete = {};
    }
    setResolver({});
    Fetch::forgetDefinitions();
}

void LoadQueue::add(LoadRequest request, Done done, std::function<void(double)> progress)
{
    if (!round)
        round = std::make_shared<Round>();
    round->loads.push_back({std::move(request), std::move(done), std::move(progress), round->loads.size()});
    round->results.emplace_back();
    ++added;
    startWaiting();
}

void LoadQueue::clear()
{
    added = 0;
    round.reset();
}

int LoadQueue::size() const
{
    return added;
}

bool LoadQueue::isIdle() const
{
    return !round || round->ended == round->loads.size();
}

void LoadQueue::startWaiting()
{
    while (round->started < round->loads.size() && round->started - round->ended < size_t(parallel)) {
        Load& load = round->loads[round->started++];
        load.fetch = std::make_unique<Fetch>(
            load.request,
            [this, &load](const Result<Fetched>& fetched) { finish(load, present(load.request, fetched)); },
            [this, &load](double part) { advance(load, part); });
    }
}

// A second attempt begins at nothing, but progress never runs backwards.
void LoadQueue::advance(Load& load, double part)
{
    if (part <= load.part)
        return;
    round->partsDone += part - std::exchange(load.part, part);
    const std::weak_ptr<void> current = round;
    if (tell(current, load.progress, part))
        tell(current, onProgress, round->progress());
}

void LoadQueue::finish(Load& load, const Loaded& loaded)
{
    const std::weak_ptr<void> current = round;
    ++round->ended;
    round->partsDone += 1 - load.part;
    round->results[load.number] = loaded;
    load.fetch.reset();
    startWaiting();

    if (!loaded.ok() && !load.done && !onError && !onComplete)
        qWarning().noquote() << loaded.error;
    if (loaded.ok() && !tell(current, std::exchange(load.progress, {}), 1))
        return;
    if (!tell(current, std::exchange(load.done, {}), loaded))
        return;
    if (!loaded.ok() && !tell(current, onError, loaded))
        return;
    if (!tell(current, onProgress, round->progress()) || !isIdle())
        return;
    const std::vector<Loaded> results = std::move(std::exchange(round, {})->results);
    tell(current, onComplete, results);
}
