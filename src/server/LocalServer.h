// The local game server: the stand-in for the live one, on a thread of its own and on loopback only.
#pragma once

#include "platform/data/Value.h"

#include <QDateTime>

#include <functional>
#include <memory>
#include <optional>

namespace server {
struct Request;
}

// Of the sockets, in milliseconds: who is silent for both together is dropped.
struct Heartbeat {
    int interval = 25'000;
    int timeout = 20'000;
};

struct ServerOptions {
    QString contentFolder;        // holds game_data/, rules/ and assets/
    QString dataFolder;           // empty: the state lives in memory and goes with the server
    quint16 port = 0;             // 0: a free one
    int passwordRounds = 600'000; // of PBKDF2; tests take 1
    Heartbeat heartbeat;
    QDateTime begin;             // the clock starts then, in that time zone; by default both are the machine's
    std::optional<quint32> seed; // the same calls then have the same luck; by default nobody can foretell it
};

// Every method may be called from any thread, and has taken effect when it returns.
class LocalServer {
public:
    explicit LocalServer(ServerOptions options);
    ~LocalServer();

    QString error() const; // why it could not start; empty when it runs
    QString url() const;   // "http://127.0.0.1:PORT", without a slash at the end

    // The account that exists out of the box, as world/rules/start.json names it.
    struct Credentials {
        QString username;
        QString password;
    };
    Credentials readyAccount() const;

    // All that follows is for tests.

    void standBehind(const QString& url); // a door before it, whose address its replies name from now on

    // A `name` is "Service.method", "Service.action" for an action of "Service.executeService", or an HTTP path; "*" at
    // its end stands for any rest. A request that is tampered with doesn't reach its service, until `restore`.
    void answer(const QString& name, const Value& reply, int httpStatus = 200); // a path's text or bytes go as they are
    void refuse(const QString& name, const QString& sentence, int status = 2);  // a path's status is 400 or more
    void fault(const QString& name);           // a remoting fault in place of a reply; status 500 for a path
    void breakConnection(const QString& name); // half of an answer, then the connection closes
    void loseReply(const QString& name);       // the one that is served: then the connection closes without a word
    void damage(const QString& name);          // a whole answer whose bytes make no sense
    void silent(const QString& name);          // the request is held and not answered
    // Served, but its answer carries what `change` makes of the body. That runs on the server's thread.
    using Rewriting = std::function<QByteArray(const server::Request& request, const QByteArray& body)>;
    void rewrite(const QString& name, const Rewriting& change);
    void restore(const QString& name);
    void restoreAll();

    int heldCalls() const;   // silent requests whose senders still wait
    void releaseHeldCalls(); // serves them after all
    // Serves the oldest of them, of whose answer that much arrives. Answers whether the same request waits behind it.
    enum class Arrival { Whole, Half, Nothing };
    bool releaseHeldCall(Arrival arrival);

    // A socket opens by the path "/socket.io/", which can be refused like any other.
    void breakSockets(); // every connection ends without a word
    void rewriteFrames(const std::function<QString(const QString& frame)>& change); // until `restoreAll`
    void tendSockets(); // what would be pushed in a moment is pushed now

    // From now on keeps the arguments of every call, and the body of every other request: JSON as a value, else null.
    void recordCalls();
    std::vector<Value> calls(const QString& name) const;
    QStringList heardSince(int count) const; // a line for each request after the first `count`: its name, its arguments
    // The names of the requests since the last time that have left the character who sent them with less of anything.
    QStringList takePayments();

    // The clock stands at this time from now on. Days begin at midnight in its time zone.
    void setTime(const QDateTime& time);
    QDateTime time() const;

    // Accounts and characters without the screens. A new server's ready account and its first character have the id 1.
    static constexpr int readyId = 1;
    int createAccount(const QString& username, const QString& password);
    int createCharacter(int accountId, const QString& name, int gender = 0, int element = 1);
    int characterId(const QString& name) const; // 0 if nobody has that name
    void keepOnlyFirstReadyCharacter();         // the ready account comes with all its places taken
    QString openSession(int accountId);         // the session key

    // The stored state, whose fields server/Player.h lists. A read gives a copy; `set` replaces the fields it is given.
    Value account(int id = readyId) const;
    Value character(int id = readyId) const;
    void setAccount(const Value& fields, int id = readyId);
    void setCharacter(const Value& fields, int id = readyId);
    void grant(const QStringList& rewards, int characterId = readyId); // {"gold_500", "wpn_2", "material_1:3"}

    // State that belongs to no one player, such as "clan/3".
    Value shared(const QString& key) const;
    void setShared(const QString& key, const Value& fields);

    // All that it keeps of players and between them: {"friend": [{id, character, other, …}, …], …}
    Value books() const;

private:
    struct Inside;
    std::unique_ptr<Inside> inside;
};
