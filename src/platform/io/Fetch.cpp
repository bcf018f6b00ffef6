#include "platform/io/Fetch.h"

#include "platform/io/Files.h"
#include "platform/movie/Footprint.h"
#include "platform/movie/Swf.h"

#include <QCache>

#include <deque>

namespace {

constexpr qsizetype cachedMemory = 48 << 20;
constexpr qint64 largestMovie = 128 << 20;
constexpr qint64 largestOther = 24 << 20; // the game data's fifteen files come side by side
constexpr int longestDownload = 10 * 60'000;

using Definitions = QCache<std::pair<QString, int>, Fetched>; // by address and kind

Definitions& definitions()
{
    static Definitions cache(cachedMemory);
    return cache;
}

std::optional<Fetched> recall(const QString& address, LoadRequest::Kind kind)
{
    const Fetched* known = definitions().object({address, kind});
    return known ? std::optional(*known) : std::nullopt;
}

// Loads of one thing that ran side by side end up with the same definitions, which are then drawn only once.
Fetched remember(const QString& address, LoadRequest::Kind kind, const Fetched& fetched)
{
    if (const auto known = recall(address, kind); known && known->bytes == fetched.bytes)
        return *known;
    if (fetched.movie || fetched.picture)
        definitions().insert({address, kind}, new Fetched(fetched), fetched.bytes.size() + fetched.memory);
    return fetched;
}

Result<Fetched> parse(const QByteArray& bytes, LoadRequest::Kind kind, const QString& address)
{
    if (kind == LoadRequest::Movie) {
        const auto movie = swf::read(bytes, address);
        if (!movie)
            return Failure{movie.error()};
        return Fetched{bytes, *movie, {}, movie::footprint(**movie)};
    }
    if (kind == LoadRequest::Picture) {
        const auto picture = swf::readPicture(bytes, address);
        if (!picture)
            return Failure{picture.error()};
        return Fetched{bytes, {}, *picture, (*picture)->image.sizeInBytes()};
    }
    return Fetched{bytes};
}

// A file is read every time: that is cheap beside parsing it, and its time stamp is too coarse to tell every change.
Result<Fetched> parseFile(const QString& path, LoadRequest::Kind kind, const std::optional<Fetched>& known)
{
    if (path.isEmpty())
        return Failure{"Its path names nothing that may be loaded."};
    const auto bytes = files::read(path);
    if (!bytes)
        return Failure{bytes.error()};
    return known && known->bytes == *bytes ? *known : parse(*bytes, kind, path);
}

bool mayPass(const HttpResponse& failure)
{
    constexpr int requestTimeout = 408;
    return (failure.status == 0 && !failure.isTooSlow) || failure.status == requestTimeout || failure.status >= 500;
}

qint64 largestFor(const LoadRequest& request)
{
    if (request.largest > 0)
        return request.largest;
    return request.kind == LoadRequest::Movie ? largestMovie : largestOther;
}

bool inTurn = false;
std::deque<Fetch*> line; // who takes turns: the first is under way

} // namespace

Fetch::Fetch(const QString& address, const LoadRequest& request, Done done, std::function<void(double)> progress)
    : address(address), kind(request.kind), largest(largestFor(request)), retriesLeft(request.retries),
      done(std::move(done)), progress(std::move(progress))
{
    if (inTurn)
        line.push_back(this);
    if (!inTurn || line.front() == this)
        begin();
}

Fetch::~Fetch()
{
    call.cancel();
    const bool hadItsTurn = !line.empty() && line.front() == this;
    std::erase(line, this);
    if (hadItsTurn && !line.empty())
        line.front()->begin();
}

void Fetch::takeTurns(bool isWanted)
{
    inTurn = isWanted;
}

void Fetch::begin()
{
    const std::optional<Fetched> known = recall(address, kind);
    if (!isWebAddress(address))
        finishWith([address = address, kind = kind, known] { return parseFile(address, kind, known); });
    else if (known)
        finishWith([known] { return *known; });
    else
        download();
}

void Fetch::forgetDefinitions()
{
    definitions().clear();
}

void Fetch::download()
{
    received.clear();
    HttpRequest request{.url = address, .deadline = longestDownload};
    request.onData = [this](int, const QByteArray& piece) { onPiece(piece); };
    request.onProgress = [progress = progress](qint64 arrived, qint64 total) {
        if (arrived < total)
            progress(double(arrived) / double(total));
    };
    call = sendHttp(std::move(request), [this](const HttpResponse& response) { onResponse(response); });
}

void Fetch::onPiece(const QByteArray& piece)
{
    if (received.size() + piece.size() > largest)
        return fail("it is too large");
    received += piece;
}

void Fetch::onResponse(const HttpResponse& response)
{
    if (response.ok())
        finishWith([bytes = received, kind = kind, address = address] { return parse(bytes, kind, address); });
    else if (mayPass(response) && retriesLeft-- > 0)
        download();
    else
        fail(response.error);
}

void Fetch::fail(const QString& reason)
{
    call.cancel();
    finishWith([message = address + ": " + reason] { return Failure{message}; });
}

void Fetch::finishWith(std::function<Result<Fetched>()> work)
{
    job = background::run(std::move(work), [address = address, kind = kind, done = done](Result<Fetched> result) {
        done(result ? remember(address, kind, *result) : result);
    });
}
