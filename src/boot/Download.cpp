/*
 * Fetches one file into a ".part" beside its target, and gives it its name only once size and
 * digest are right. `begin` either requests what is wanting or, if enough is saved, goes straight
 * to `verify`. Pieces are appended as they come; a broken transfer pauses and returns to `begin`,
 * while wrong content goes through `discard`. `end` reports the outcome through `ended`.
 */
#include "boot/Download.h"

#include <QDir>
#include <openssl/evp.h>

namespace {

constexpr int mostFailuresInARow = 3;
constexpr int mostTries = 100;
constexpr int partialContent = 206;

} // namespace

// Gives lower-case hexadecimal, so the digest compared with it must be lower case too. Failure
// gives an empty string, which matches no digest.
QString sha256OfFile(const QString& path)
{
    QFile file(path);
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> hash(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    if (!file.open(QIODevice::ReadOnly) || !EVP_DigestInit(hash.get(), EVP_sha256()))
        return {};
    char block[64 << 10];
    for (qint64 length; (length = file.read(block, sizeof block)) > 0;)
        EVP_DigestUpdate(hash.get(), block, size_t(length));
    QByteArray digest(32, 0);
    EVP_DigestFinal(hash.get(), reinterpret_cast<uchar*>(digest.data()), nullptr);
    // A read error ends the loop just as the end of the file does; without this check, half a file
    // would get a digest.
    return file.error() == QFile::NoError ? digest.toHex() : QString();
}

Download::Download(Order wanted, std::function<void()> ended)
    : order(std::move(wanted)), ended(std::move(ended)), current{.total = order.size}, part(order.file + ".part")
{
    // A file that has its name already must prove itself like any other.
    if (QFile::exists(order.file)) {
        // `QFile::rename` doesn't replace a file, so an older part has to go first.
        part.remove();
        QFile::rename(order.file, part.fileName());
    }
    begin();
}

bool Download::isUnderWay() const
{
    return current.state != "done" && current.state != "error" && current.state != "cancelled";
}

void Download::cancel()
{
    // Stops the request, the hashing or the pause before a retry, and doesn't call `ended`. The
    // part stays for a later download to go on from.
    if (!isUnderWay())
        return;
    call.cancel();
    hashing.reset();
    scope.clear();
    part.close();
    current.state = "cancelled";
}

void Download::begin()
{
    ++current.attempt;
    // With 400 of 1,000 bytes on disk, the request asks for "bytes=400-". With 1,200, nothing is
    // requested: `onDigest` finds the size wrong, and `discard` starts over from 0.
    current.saved = part.size();
    isPieced = current.saved > 0;
    if (current.saved >= order.size)
        verify();
    else
        request();
}

void Download::request()
{
    current.state = current.attempt > 1 ? "reconnect" : "running";
    askedFrom = current.saved;
    HttpRequest request{.url = order.address, .deadline = 0};
    if (askedFrom > 0)
        request.headers.append({"Range", "bytes=" + QByteArray::number(askedFrom) + '-'});
    request.onData = [this](int httpStatus, const QByteArray& piece) { onPiece(httpStatus, piece); };
    call = sendHttp(std::move(request), [this](const HttpResponse& response) { onResponse(response); });
}

void Download::onPiece(int httpStatus, const QByteArray& piece)
{
    // The part is opened by the first piece, because only the status tells whether to append or to
    // overwrite. A request that brings nothing leaves the saved bytes alone.
    if (!part.isOpen()) {
        // A server that knows no ranges sends the whole file.
        isPieced = isPieced && httpStatus == partialContent;
        QDir().mkpath(QFileInfo(part).path());
        if (!part.open(QIODevice::Unbuffered | (isPieced ? QIODevice::Append : QIODevice::WriteOnly)))
            return end("error", part.errorString());
        current.saved = part.size();
        current.state = "running";
    }
    if (current.saved + piece.size() > order.size)
        return discard(QString("ukuran %1 != %2").arg(current.saved + piece.size()).arg(order.size));
    if (part.write(piece) != piece.size())
        return end("error", part.errorString());
    current.saved += piece.size();
}

void Download::onResponse(const HttpResponse& response)
{
    part.close();
    // The size comes before the status: if the connection broke after the last byte, the file is
    // still complete.
    if (current.saved == order.size)
        return verify();
    if (response.ok() || response.status == 416) // the file on the server ends too early
        return discard(QString("ukuran %1 != %2").arg(current.saved).arg(order.size));

    // Progress starts the count again: two tries without a byte make 1 and 2, one that brings some
    // makes 1, and two more without any make 3, which ends it.
    failures = current.saved > askedFrom ? 1 : failures + 1;
    if (!response.mayPass() || failures >= mostFailuresInARow || current.attempt >= mostTries) {
        current.isCutOff = response.status == 0;
        return end("error", response.error);
    }
    current.state = "retry";
    scope.after(pauseBeforeRetry(failures), [this] { begin(); });
}

void Download::verify()
{
    current.state = "verifying";
    hashing = background::run([file = part.fileName()] { return sha256OfFile(file); },
                              [this](const QString& digest) { onDigest(digest); });
}

void Download::onDigest(const QString& digest)
{
    if (current.saved != order.size || digest != order.sha256)
        return discard("sha256 tidak cocok");
    if (!QDir().rename(part.fileName(), order.file))
        return end("error", "berkas tidak bisa diberi nama");
    end("done");
}

// What was saved earlier may be to blame; then the file gets another chance, from its first byte.
void Download::discard(const QString& reason)
{
    call.cancel();
    const bool isGone = part.remove();
    // If the part couldn't be removed, `begin` would only meet the same bytes again. After a
    // removal it starts with `isPieced` false, so a file that comes wrong in one go ends in an
    // error instead of a loop.
    if (isPieced && isGone && current.attempt < mostTries)
        return begin();
    current.saved = 0;
    end("error", reason);
}

void Download::end(const QString& state, const QString& message)
{
    call.cancel();
    part.close();
    current.state = state;
    current.message = message;
    // This must stay last: the listener reads the state set above and may destroy this download,
    // so neither this method nor its callers may touch a member afterwards.
    std::function(this->ended)(); // a copy, which outlives this download
}
