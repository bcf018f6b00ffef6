/*
 * Checks passwords against slow PBKDF2 digests without holding up the server's thread. A check
 * that lacks its digest throws a `MissingDigest`; `provide` makes it on a pool, `provideNow` on
 * the spot, and both then run the work again with the digest at hand. Owners on known devices and
 * strangers have separate pools. Wrong guesses are counted apart from this, by guesser and in
 * uptime.
 */
#include "server/Passwords.h"

#include "platform/data/Bytes.h"
#include "platform/data/Counted.h"
#include "server/Refusal.h"
#include "server/Sessions.h"

#include <QScopeGuard>

#include <openssl/crypto.h>
#include <openssl/evp.h>

namespace server {
namespace {

// `mostStrangers` counts those being worked on as well as those that wait.
constexpr int strangersAtOnce = 2, ownersAtOnce = 1, mostStrangers = 50;

// "rounds:salt:digest"; empty if it can't be made.
QByteArray make(const MissingDigest& wanted)
{
    const auto& [password, rounds, salt, isFromKnownDevice] = wanted;
    // 32 bytes are the full length of SHA-256.
    QByteArray digest(32, 0);
    if (!PKCS5_PBKDF2_HMAC(password.constData(), int(password.size()), reinterpret_cast<const uchar*>(salt.constData()),
                           int(salt.size()), rounds, EVP_sha256(), int(digest.size()),
                           reinterpret_cast<uchar*>(digest.data())))
        return {};
    return QByteArray::number(rounds) + ':' + salt + ':' + digest.toHex();
}

} // namespace

Passwords::Passwords(int rounds) : rounds(rounds), secret(randomHex(32).toLatin1())
{
    strangersWorkers.setMaxThreadCount(strangersAtOnce);
    ownersWorkers.setMaxThreadCount(ownersAtOnce);
}

Passwords::~Passwords()
{
    // Drops what hasn't begun. The pools then wait for what runs, and `home` outlives them because
    // it is declared before them.
    strangersWorkers.clear();
    ownersWorkers.clear();
}

QByteArray Passwords::digestOf(const QString& password, const QString& username) const
{
    return digest({password.toUtf8(), rounds, saltFor(username)});
}

bool Passwords::isRight(const QString& password, const QString& username, const QByteArray& stored,
                        bool isFromKnownDevice) const
{
    const QByteArrayList parts = stored.split(':');
    const bool isStored = parts.size() == 3;
    // Rounds and salt come from the stored text, so older accounts are checked with the rounds
    // they were made with.
    const QByteArray given = isStored ? digest({password.toUtf8(), parts[0].toInt(), parts[1], isFromKnownDevice})
                                      : digestOf(password, username);
    // CRYPTO_memcmp needs equal lengths, and takes as long wherever the first difference lies.
    return isStored && given.size() == stored.size() &&
           CRYPTO_memcmp(given.constData(), stored.constData(), given.size()) == 0;
}

// The same each time that a call runs, and different for each account and each start of the server.
QByteArray Passwords::saltFor(const QString& username) const
{
    return bytes::sha256(secret + username.toLower().toUtf8()).left(32).toLatin1();
}

QByteArray Passwords::digest(const MissingDigest& wanted) const
{
    // All four fields must match, so a repeated call has to ask for exactly what it asked for
    // before, or it would throw again.
    if (!atHand || atHand->of != wanted)
        throw wanted;
    require(!atHand->text.isEmpty(), "The server cannot check passwords.", 500);
    return atHand->text;
}

void Passwords::runWith(Digest digest, const std::function<void()>& next)
{
    atHand = std::move(digest);
    // Forgotten even if `next` throws, so a digest serves one run only.
    const auto forget = qScopeGuard([this] { atHand.reset(); });
    next();
}

void Passwords::provideNow(const MissingDigest& missing, const std::function<void()>& next)
{
    runWith({missing, make(missing)}, next);
}

bool Passwords::provide(const MissingDigest& missing, const std::function<void()>& next)
{
    // A second check for the same account, while its first is under way, takes a stranger's place.
    const bool isOwner = missing.isFromKnownDevice && !owners.contains(missing.salt);
    if (!isOwner && strangers == mostStrangers)
        return false;
    if (isOwner)
        owners << missing.salt;
    else
        ++strangers;
    const auto work = [this, missing, next, isOwner] {
        const auto release = qScopeGuard(bytes::releaseThread);
        // The digest is made here on the pool's thread, as the capture is built. The rest runs on
        // the thread of `home`, so the counts and `atHand` need no lock.
        QMetaObject::invokeMethod(
            &home,
            [this, digest = Digest{missing, make(missing)}, next, isOwner] {
                if (isOwner)
                    owners.remove(digest.of.salt);
                else
                    --strangers;
                runWith(digest, next);
            },
            Qt::QueuedConnection);
    };
    (isOwner ? ownersWorkers : strangersWorkers).start(work);
    return true;
}

void Passwords::refuseHaste(const QString& guesser, qint64 uptime, const Value& patience) const
{
    const Guesses made = guesses.value(guesser);
    const int tooMany = made.wrong - patience["free"].toInt();
    if (tooMany < 0)
        return;
    // With 3 free, a first wait of 5 and a longest of 60 seconds, the third wrong guess costs 5,
    // the fourth 10, the fifth 20. The shift stops at 20 so that it can't overflow.
    const qint64 wait =
        std::min(patience["longestWait"].toInt64(), patience["firstWait"].toInt64() << std::min(tooMany, 20));
    // Uptime is in milliseconds and the wait in seconds; a second that has begun doesn't count as
    // passed.
    const qint64 left = wait - (uptime - made.last) / 1000;
    require(left <= 0, "Too many wrong passwords. Please try again in " + counted(left, "second") + '.', 429);
}

void Passwords::noteGuess(const QString& guesser, bool isRight, qint64 uptime, const Value& patience)
{
    // Each guess also sweeps out everybody's old entries, so the table doesn't grow for good.
    guesses.removeIf([&](const auto& entry) {
        return (isRight && entry.key() == guesser) ||
               uptime - entry.value().last > patience["forgottenAfter"].toInt64() * 1000;
    });
    if (!isRight) {
        Guesses& made = guesses[guesser];
        ++made.wrong;
        made.last = uptime;
    }
}

} // namespace server
