/*
 * Issues random keys and finds the account or character that one belongs to. Session keys and
 * character tokens share one table: a row without a character is a session, a row with one is a
 * token. Each lookup tests for that, so neither can stand in for the other. Whatever finds no row
 * ends in refuseSession.
 */
#include "server/Sessions.h"

#include "platform/data/Bytes.h"
#include "server/Refusal.h"

#include <QRandomGenerator>

namespace server {
namespace {

constexpr int keptAtOnce = 10; // sessions of an account, and tokens of a character

QString hashed(const QString& text)
{
    return bytes::sha256(text.toUtf8());
}

// Hashed twice, because one call shows the key's plain digest as its proof: what is stored must not serve as that.
QString insert(Store& store, int account, const Value& character)
{
    // The plain key exists only here and in the answer; the table can't give it back later.
    const QString key = randomHex(32);
    store.query("INSERT INTO sessions VALUES (?, ?, ?)", {hashed(hashed(key)), account, character});
    // The new row is already in and counts among those kept: with ten present, this insert removes
    // the oldest. IS rather than = is needed because a session's character is NULL, which = never
    // matches. LIMIT -1 sets no limit, so all rows past the offset go.
    store.query("DELETE FROM sessions WHERE rowid IN (SELECT rowid FROM sessions WHERE account = ? AND character IS ? "
                "ORDER BY rowid DESC LIMIT -1 OFFSET ?)",
                {account, character, keptAtOnce});
    return key;
}

int idOrRefusal(const Value& rows)
{
    if (rows.isEmpty())
        refuseSession();
    return rows[0]["id"].toInt();
}

} // namespace

QString openSession(Store& store, int account)
{
    return insert(store, account, nullptr);
}

int accountOfSession(Store& store, const QString& key)
{
    return accountOfHashedKey(store, hashed(key));
}

int accountOfSession(Store& store, const QString& key, const Value& character)
{
    // The join lets the row through only if the character exists and has the same account as the
    // session.
    return idOrRefusal(store.query("SELECT account AS id FROM sessions JOIN characters USING (account) "
                                   "WHERE digest = ? AND character IS NULL AND characters.id = ?",
                                   {hashed(hashed(key)), character.toInt64()}));
}

int accountOfHashedKey(Store& store, const QString& sha256OfKey)
{
    // The caller's text has been hashed once already, so one more round gives the stored digest.
    return idOrRefusal(store.query("SELECT account AS id FROM sessions WHERE digest = ? AND character IS NULL",
                                   {hashed(sha256OfKey)}));
}

QString issueToken(Store& store, int account, int character)
{
    return insert(store, account, character);
}

int characterOfToken(Store& store, const QString& token)
{
    return idOrRefusal(store.query("SELECT character AS id FROM sessions WHERE digest = ? AND character IS NOT NULL",
                                   {hashed(hashed(token))}));
}

void refuseSession()
{
    throw Refusal{"Your session has ended. Please log in again.", 0, "666"};
}

QString randomHex(int digits)
{
    QString text;
    // Each round adds eight digits, padded with zeros so that small numbers don't shorten the
    // text; 32 digits take four rounds.
    while (text.size() < digits)
        text += QString("%1").arg(QRandomGenerator::system()->generate(), 8, 16, QChar(u'0'));
    return text.left(digits);
}

} // namespace server
