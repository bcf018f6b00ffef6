// The server's memory: an SQLite database whose rows hold their state as JSON.
#pragma once

#include "platform/data/Value.h"
#include "platform/io/FolderLock.h"

#include <QSqlDatabase>
#include <QSqlQuery>

#include <map>
#include <optional>

namespace server {

// Thrown when a piece of shared work has failed and taken the others along.
struct ShareLost {};

// What the database fails to do is logged and thrown as a Refusal.
class Store {
public:
    enum class Table { Accounts, Characters, Shared };

    explicit Store(const QString& folder); // an empty folder: in memory

    // Rows as records by column name. The statement is a literal: outside input goes in through "?" only.
    Value query(const char* statement, const Value& parameters = {});

    // A row's state, to be changed in place: the commit saves what differs. Missing if there is no such row, except
    // that a shared state begins as an empty record. `query` sees a change only after the commit.
    Value state(Table table, const Value& id);

    // How far the tables have come; see Schema.cpp.
    int version();
    void setVersion(int version);

    // Runs the work as one transaction: on disk when this returns, undone when the work throws.
    template <class Work>
    Value transaction(Work work)
    {
        run("BEGIN IMMEDIATE");
        try {
            const Value result = work();
            commit();
            return result;
        } catch (...) {
            rollBack();
            throw;
        }
    }

    // In the middle of a transaction: on disk when this returns, with what was done before it. When the work throws, it
    // is undone alone. Whatever was looked up before must be looked up anew.
    template <class Work>
    void apart(Work work)
    {
        commit();
        try {
            transaction([&] { return work(), Value(); });
        } catch (...) {
            run("BEGIN");
            throw;
        }
        run("BEGIN"); // which waits for nobody
    }

    // The same as one piece of work of several that share the way to the disk: undone alone when it throws, and on disk
    // with the others once `saveShared` has returned true. If that answers false, nothing remains of any of them.
    template <class Work>
    Value share(Work work)
    {
        beginPiece();
        try {
            const Value result = work();
            endPiece();
            return result;
        } catch (...) {
            undoPiece();
            throw;
        }
    }
    bool saveShared();
    bool hasShared() const { return isSharing; }

private:
    struct Connection {
        Connection();
        ~Connection();
        QSqlDatabase database;
    };
    struct OpenState {
        Table table;
        Value id;
        Value state;
        Value asSaved;
    };

    Value run(const char* statement, const Value& parameters = {});
    Value savedState(Table table, const Value& key);
    void saveStates();
    void commit();
    void rollBack();
    void beginPiece();
    void endPiece();
    void undoPiece();
    [[noreturn]] void fail(const QSqlError& error);
    [[noreturn]] void failAsDamaged(const QString& reason) const;

    std::optional<FolderLock> lock;
    Connection connection;
    std::map<const char*, QSqlQuery> prepared;
    std::vector<OpenState> open;
    // What some of the rows hold, so that they needn't be read again. Whatever may change one in another way empties
    // it.
    std::map<std::pair<Table, QString>, Value> saved;
    bool isSharing = false, isShareLost = false;
    bool needsSavepoint = false, hasSavepoint = false; // of the piece that is under way
};

} // namespace server
