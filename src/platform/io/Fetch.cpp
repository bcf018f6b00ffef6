#include "platform/io/Fetch.h"

#include "platform/data/Bytes.h"
#include "platform/io/Files.h"
#include "platform/movie/Footprint.h"
#include "platform/movie/Swf.h"

#include <QCache>
#include <QFile>

#include <deque>

namespace {

constexpr qsizetype cachedMemory = 48 << 20;
constexpr qint64 largestMovie = 128 << 20;
constexpr qint64 largestOther = 24 << 20; // the game data's fifteen files come side by side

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

// A downloaded picture, and the server's name for that version of it.
struct Copy {
    QByteArray version, picture;
};

QByteArray digestOf(const Copy& copy)
{
    return bytes::sha256(copy.version + copy.picture).toLatin1();
}

// One that isn't as it was written counts as none.
Copy readCopy(const QString& name)
{
    QFile file(name);
    if (name.isEmpty() || !file.open(QIODevice::ReadOnly))
        return {};
    const QByteArray digest = file.readLine().trimmed();
    const Copy copy{file.readLine().trimmed(), file.readAll()};
    return digest == digestOf(copy) ? copy : Copy();
}

// The log-in page of a hotel may come with a tag or a date, too, and would be taken for the picture ever after.
void keepCopy(const QString& name, const Copy& copy)
{
    if (!name.isEmpty() && !copy.version.isEmpty() && swf::readPicture(copy.picture, name))
        files::write(name, digestOf(copy) + '\n' + copy.version + '\n' + copy.picture);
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

Fetch::Fetch(LoadRequest wanted, Done done, std::function<void(double)> progress)
    : request(std::move(wanted)), done(std::move(done)), progress(std::move(progress))
{
    if (inTurn)
        line.push_back(this);
    if (!inTurn || line.front() == this)
        begin();
}

Fetch::~Fetch()
{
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
    address = resolve ? resolve(request.path) : request.path;
    const std::optional<Fetched> known = recall(address, request.kind);
    if (!isWebAddress(address)) {
        finishWith([address = address, kind = request.kind, known] { return parseFile(address, kind, known); });
    } else if (known) {
        finishWith([known] { return *known; });
    } else {
        const Copy copy = readCopy(request.copy);
        delivery = deliver({address, largestFor(request), request.retries, copy.version},
                           std::bind_front(&Fetch::onResponse, this, copy.picture), progress);
    }
}

void Fetch::forgetDefinitions()
{
    definitions().clear();
}

void Fetch::onResponse(const QByteArray& kept, const HttpResponse& response)
{
    constexpr int notModified = 304;
    finishWith([kept, response, address = address, kind = request.kind, copy = request.copy]() -> Result<Fetched> {
        if (response.status == notModified && !kept.isEmpty())
            return parse(kept, kind, address);
        if (!response.ok())
            return Failure{address + ": " + response.error};
        keepCopy(copy, {response.version, response.body});
        return parse(response.body, kind, address);
    });
}

void Fetch::finishWith(std::function<Result<Fetched>()> work)
{
    const auto tell = [this, address = address, kind = request.kind, done = done](const Result<Fetched>& result) {
        if (!result && renew && renew(address))
            return begin();
        done(result ? remember(address, kind, *result) : result);
    };
    job = background::run(std::move(work), tell);
}
