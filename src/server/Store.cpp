/*
 * Keeps the states of rows as JSON in SQLite and hands them out as values to be changed in place.
 * A state goes from its table through `saved`, which keeps parsed rows, into `open`, which pairs a
 * working copy with what was read; `saveStates` writes those that differ. Work runs as one
 * transaction, or as pieces within a shared one, where a piece gets a savepoint only when `query`
 * is about to write. A failed statement ends in `fail`, which throws and marks shared work as lost
 * until `saveShared` has cleared up.
 */
#include "server/Store.h"

#include "platform/data/Json.h"
#include "server/Refusal.h"
#include "server/Schema.h"

#include <QCoreApplication>
#include <QFile>
#include <QSqlError>
#include <QSqlRecord>
#include <QUuid>

#include <clocale>

namespace server {
namespace {

// SQLite may read the 0.7 of a state as 0 where the system writes decimals with a comma. Each program that has this
// file goes over to the point once its application object has taken on the system's ways.
void writeDecimalsWithAPoint()
{
    std::setlocale(LC_NUMERIC, "C");
}
Q_COREAPP_STARTUP_FUNCTION(writeDecimalsWithAPoint)

constexpr const char* setUp[] = {
    "PRAGMA journal_mode = WAL",
    "PRAGMA synchronous = FULL",
    "PRAGMA foreign_keys = ON",
};

// By Store::Table.
constexpr struct {
    const char* read;
    // Each takes the state first and then the id, so that `saveStates` can bind them alike.
    // REPLACE also creates a shared row that isn't there yet.
    const char* write;
} statements[] = {
    {"SELECT state FROM accounts WHERE id = ?", "UPDATE accounts SET state = ? WHERE id = ?"},
    {"SELECT state FROM characters WHERE id = ?", "UPDATE characters SET state = ? WHERE id = ?"},
    {"SELECT state FROM shared WHERE id = ?", "REPLACE INTO shared (state, id) VALUES (?, ?)"},
};

// It holds password digests and sessions. SQLite gives the files that it makes beside it the same permissions.
void keepFromOthers(const QString& path)
{
    constexpr QFile::Permissions ownerAlone = QFile::ReadOwner | QFile::WriteOwner;
    // NewOnly creates the file with these permissions before SQLite writes to it, and leaves an
    // existing one as it is. The loop then narrows files from an earlier run.
    QFile(path).open(QFile::WriteOnly | QFile::NewOnly, ownerAlone);
    for (const char* ending : {"", "-wal", "-shm"})
        QFile::setPermissions(path + ending, ownerAlone);
}

QVariant toSql(const Value& value)
{
    if (value.isNone())
        return {};
    if (value.identity())
        return QString::fromUtf8(json::write(value));
    return value.isNumber() ? QVariant(value.toNumber()) : QVariant(value.toString());
}

// Whatever is neither NULL nor text comes back as a double, so whole numbers are exact only up to
// 2^53.
Value fromSql(const QVariant& cell)
{
    if (cell.isNull())
        return nullptr;
    return cell.typeId() == QMetaType::QString ? Value(cell.toString()) : Value(cell.toDouble());
}

} // namespace

Store::Connection::Connection() : database(QSqlDatabase::addDatabase("QSQLITE", QUuid::createUuid().toString())) {}

Store::Connection::~Connection()
{
    // Qt wants no handle left when a connection is removed, so the member is emptied first.
    const QString name = std::exchange(database, {}).connectionName();
    QSqlDatabase::removeDatabase(name);
}

Store::Store(const QString& folder)
{
    const QString path = folder.isEmpty() ? ":memory:" : folder + "/server.sqlite";
    if (!folder.isEmpty()) {
        // Taken before the file is touched. As it is declared before the connection, it is let go
        // only after the database has closed.
        lock.emplace(folder);
        require(lock->error().isEmpty(), lock->error(), 500);
        keepFromOthers(path);
    }
    connection.database.setDatabaseName(path);
    if (!connection.database.open())
        fail(connection.database.lastError());
    if (const Value verdict = query("PRAGMA quick_check(1)")[0]["quick_check"]; verdict != "ok")
        failAsDamaged(verdict.toString());
    // The foreign key setting lasts only as long as the connection and has no effect inside a
    // transaction, so it is given at each start, before the upgrade.
    for (const char* statement : setUp)
        query(statement);
    upgradeTables(*this);
}

// Some failures, such as a full disk, make the database undo the whole transaction by itself. So after any of them all
// pieces of shared work count as lost.
void Store::fail(const QSqlError& error)
{
    isShareLost = isSharing;
    constexpr int corrupt = 11, noDatabase = 26; // SQLite's codes; the higher bytes tell kinds of them apart
    constexpr int full = 13, noRoomToShare = 4874;
    const int code = error.nativeErrorCode().toInt();
    const bool isUnreadable = error.databaseText().contains("malformed JSON"); // a state that SQLite was to look into
    // The low byte names the family: 267 is 256 + 11, so it counts as corrupt too. 4874 has the
    // low byte 10 and is compared whole below, as other errors share that byte.
    if ((code & 0xFF) == corrupt || code == noDatabase || isUnreadable)
        failAsDamaged(error.text());
    qCritical().noquote() << "The server's database failed:" << error.text();
    if (code == full || code == noRoomToShare)
        throw Refusal{"The disk is full, so the game can't be saved. Please free some space.", 507};
    throw Refusal{"The server cannot reach its saved games.", 500};
}

void Store::failAsDamaged(const QString& reason) const
{
    qCritical().noquote() << "The server's database is damaged:" << reason;
    const QString advice = "The saved game is damaged. Put a copy of it back, or move it away to begin anew:\n";
    throw Refusal{advice + connection.database.databaseName(), 500};
}

int Store::version()
{
    return query("PRAGMA user_version")[0]["user_version"].toInt();
}

// A pragma takes no "?".
void Store::setVersion(int version)
{
    // This text is built at run time, so it can't go through `run`, which knows statements by
    // their address.
    QSqlQuery sql(connection.database);
    if (!sql.exec("PRAGMA user_version = " + QString::number(version)))
        fail(sql.lastError());
}

Value Store::query(const char* statement, const Value& parameters)
{
    // Whatever doesn't begin with SELECT counts as a write: it may change rows that `saved` holds,
    // and a piece must be able to go back to the moment before it.
    if (!QByteArrayView(statement).startsWith("SELECT")) {
        saved.clear();
        if (std::exchange(needsSavepoint, false)) {
            run("SAVEPOINT piece");
            hasSavepoint = true;
        }
    }
    return run(statement, parameters);
}

Value Store::run(const char* statement, const Value& parameters)
{
    // The key is the pointer, not the text. A buffer filled with another statement would find the
    // old query.
    const auto [entry, isNew] = prepared.try_emplace(statement, connection.database);
    QSqlQuery& sql = entry->second;
    if (isNew)
        sql.setForwardOnly(true);
    if (isNew && !sql.prepare(statement)) {
        // Copied first, because `sql` lives in the entry that is erased. Without the erasing, the
        // next call would run a query that was never prepared.
        const QSqlError reason = sql.lastError();
        prepared.erase(entry);
        fail(reason);
    }
    for (int index = 0; index < parameters.size(); ++index)
        sql.bindValue(index, toSql(parameters[index]));
    if (!sql.exec())
        fail(sql.lastError());

    Value rows = Value::list();
    const QSqlRecord columns = sql.record();
    while (sql.next()) {
        Value row;
        for (int column = 0; column < columns.count(); ++column)
            row.set(columns.fieldName(column), fromSql(sql.value(column)));
        rows.push(row);
    }
    // `next` answers false at the end of the rows and on an error alike; only this tells them
    // apart.
    if (sql.lastError().isValid())
        fail(sql.lastError());
    sql.finish();
    return rows;
}

Value Store::state(Table table, const Value& id)
{
    // One form of id for each table, so that 7 and "7" find the same open state and two callers
    // change the same value.
    const Value key = table == Table::Shared ? Value(id.toString()) : Value(id.toInt64());
    for (const OpenState& known : open)
        if (known.table == table && known.id == key)
            return known.state;

    const Value asSaved = savedState(table, key);
    if (asSaved.isMissing())
        return {};
    // The working copy is separate, so changes to it reach neither `asSaved` nor the cache.
    return open.emplace_back(OpenState{table, key, asSaved.copy(), asSaved}).state;
}

Value Store::savedState(Table table, const Value& key)
{
    constexpr size_t mostKept = 300;
    const std::pair place(table, key.toString());
    if (const auto known = saved.find(place); known != saved.end())
        return known->second;

    const Value text = run(statements[int(table)].read, Value::list({key}))[0]["state"];
    if (text.isMissing() && table != Table::Shared)
        return {};
    const Result<Value> state = json::read(text.orElse("{}").toBytes());
    if (!state)
        failAsDamaged(state.error());
    // Dropping everything is harmless: open states hold their own values, and the rest is read
    // again.
    if (saved.size() >= mostKept)
        saved.clear();
    return saved[place] = *state;
}

void Store::saveStates()
{
    // `open` is emptied even if a write fails. A state handed out earlier is no longer watched, so
    // later changes to it aren't saved.
    for (const auto& [table, id, state, asSaved] : std::exchange(open, {}))
        if (state != asSaved) {
            run(statements[int(table)].write, {state, id});
            saved[{table, id.toString()}] = json::asRead(state);
        }
}

void Store::commit()
{
    saveStates();
    run("COMMIT");
}

void Store::rollBack()
{
    open.clear();
    // It may hold states that were written or read within the transaction that is now undone.
    saved.clear();
    connection.database.rollback();
}

void Store::beginPiece()
{
    if (!isSharing)
        run("BEGIN IMMEDIATE");
    // Set only after BEGIN has worked, so that a failure there doesn't count as the loss of shared
    // work.
    isSharing = needsSavepoint = true;
}

// From here on only the database can fail, and takes the other pieces along.
void Store::endPiece()
{
    needsSavepoint = false;
    saveStates();
    if (std::exchange(hasSavepoint, false))
        run("RELEASE piece");
}

void Store::undoPiece()
{
    open.clear();
    needsSavepoint = false;
    const bool hasWritten = std::exchange(hasSavepoint, false);
    try {
        // Without a savepoint the piece has changed only `open`, which is already empty. After a
        // loss the transaction may be gone, and the savepoint with it.
        if (hasWritten && !isShareLost) {
            saved.clear();
            run("ROLLBACK TO piece");
            // ROLLBACK TO leaves the savepoint standing; this removes it before the next piece
            // sets its own.
            run("RELEASE piece");
        }
    } catch (const Refusal&) {
        // `fail` has noted what it means
    }
    // Takes the place of the error that `share` was about to pass on.
    if (isShareLost)
        throw ShareLost();
}

bool Store::saveShared()
{
    if (!isSharing)
        return true;
    try {
        if (!isShareLost)
            run("COMMIT");
    } catch (const Refusal&) {
        // `fail` has noted what it means
    }
    // Not earlier, because `fail` marks a failed COMMIT as a loss only while this is true.
    isSharing = false;
    if (isShareLost)
        rollBack();
    return !std::exchange(isShareLost, false);
}

} // namespace server
