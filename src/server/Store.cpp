#include "server/Store.h"

#include "platform/data/Json.h"
#include "server/Refusal.h"

#include <QDir>
#include <QSqlError>
#include <QSqlRecord>
#include <QUuid>

namespace server {
namespace {

constexpr const char* setUp[] = {
    "PRAGMA journal_mode = WAL",
    "PRAGMA synchronous = FULL",
    "PRAGMA foreign_keys = ON",
    R"(CREATE TABLE IF NOT EXISTS accounts (
         id INTEGER PRIMARY KEY AUTOINCREMENT, username TEXT NOT NULL UNIQUE COLLATE NOCASE,
         password TEXT NOT NULL, state TEXT NOT NULL))",
    R"(CREATE TABLE IF NOT EXISTS characters (
         id INTEGER PRIMARY KEY AUTOINCREMENT, account INTEGER NOT NULL REFERENCES accounts, state TEXT NOT NULL,
         name TEXT COLLATE NOCASE AS (json_extract(state, '$.name')) UNIQUE))",
    R"(CREATE TABLE IF NOT EXISTS sessions (
         digest TEXT NOT NULL UNIQUE, account INTEGER NOT NULL REFERENCES accounts,
         character INTEGER REFERENCES characters ON DELETE CASCADE))",
    "CREATE TABLE IF NOT EXISTS shared (id TEXT PRIMARY KEY, state TEXT NOT NULL)",
};

// By Store::Table.
constexpr struct {
    const char* read;
    const char* write;
} statements[] = {
    {"SELECT state FROM accounts WHERE id = ?", "UPDATE accounts SET state = ? WHERE id = ?"},
    {"SELECT state FROM characters WHERE id = ?", "UPDATE characters SET state = ? WHERE id = ?"},
    {"SELECT state FROM shared WHERE id = ?", "REPLACE INTO shared (state, id) VALUES (?, ?)"},
};

[[noreturn]] void fail(const QString& reason)
{
    qCritical().noquote() << "The server's database failed:" << reason;
    throw Refusal{"The server cannot reach its saved games.", 500, "500"};
}

[[noreturn]] void fail(const QSqlError& error)
{
    const QStringList noRoom{"13", "4874"}; // SQLITE_FULL, SQLITE_IOERR_SHMSIZE
    if (!noRoom.contains(error.nativeErrorCode()))
        fail(error.text());
    qCritical().noquote() << "The server's database failed:" << error.text();
    throw Refusal{"The disk is full, so the game can't be saved. Please free some space.", 507, "507"};
}

QVariant toSql(const Value& value)
{
    if (value.isNone())
        return {};
    if (value.identity())
        return QString::fromUtf8(json::write(value));
    return value.isNumber() ? QVariant(value.toNumber()) : QVariant(value.toString());
}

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
    const QString name = std::exchange(database, {}).connectionName();
    QSqlDatabase::removeDatabase(name);
}

Store::Store(const QString& folder)
{
    if (!folder.isEmpty())
        QDir().mkpath(folder);
    connection.database.setDatabaseName(folder.isEmpty() ? ":memory:" : folder + "/server.sqlite");
    if (!connection.database.open())
        fail(connection.database.lastError().text());
    for (const char* statement : setUp)
        query(statement);
}

Value Store::query(const char* statement, const Value& parameters)
{
    const auto [entry, isNew] = prepared.try_emplace(statement, connection.database);
    QSqlQuery& sql = entry->second;
    if (isNew && !sql.prepare(statement)) {
        const QString reason = sql.lastError().text();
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
    if (sql.lastError().isValid())
        fail(sql.lastError());
    sql.finish();
    return rows;
}

Value Store::state(Table table, const Value& id)
{
    const Value key = table == Table::Shared ? Value(id.toString()) : Value(id.toInt64());
    for (const OpenState& known : open)
        if (known.table == table && known.id == key)
            return known.state;

    const Value text = query(statements[int(table)].read, Value::list({key}))[0]["state"];
    if (text.isMissing() && table != Table::Shared)
        return {};
    const Result<Value> state = json::read(text.orElse("{}").toBytes());
    if (!state)
        fail(state.error());
    open.push_back({table, key, *state, state->copy()});
    return *state;
}

void Store::commit()
{
    for (const auto& [table, id, state, asRead] : std::exchange(open, {}))
        if (state != asRead)
            query(statements[int(table)].write, {state, id});
    query("COMMIT");
}

void Store::rollBack()
{
    open.clear();
    connection.database.rollback();
}

} // namespace server
