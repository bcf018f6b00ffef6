/*
 * Runs the game server on a thread of its own, with a `Game` for the state and a `Door` for HTTP,
 * both made, used and destroyed on that thread. The public methods pass a closure to `Inside`,
 * which queues it there and blocks the caller until it has run. Those that read or change state
 * run as a transaction of the game. Those that disturb answers leave a tampering with the door
 * under a name, until it is restored. If the start is refused, `error` stays set, and later calls
 * log it and return their defaults.
 */
#include "server/LocalServer.h"

#include "platform/data/Bytes.h"
#include "server/Accounts.h"
#include "server/Sessions.h"
#include "server/http/Door.h"

#include <QThread>

using namespace server;

// The door is built on the game, so it comes after it in the making and goes before it in every
// teardown.
struct LocalServer::Inside {
    void start(const ServerOptions& options)
    {
        try {
            game.emplace(options);
            // The first transaction runs before the door opens, so no request can meet a village
            // that isn't settled.
            game->transaction([](Call& call) { return settleVillage(call), Value(); });
            door.emplace(*game, options);
            const Result<quint16> port = door->open(options.port);
            // With port 0 there is no number yet that the error message could name.
            const QString place = options.port == 0 ? "127.0.0.1" : QString("127.0.0.1:%1").arg(options.port);
            require(bool(port), "The local server can't listen at " + place + ": " + port.error() + '.');
            // Port 0 is replaced by a real number only on opening, so the address is composed from
            // the door's answer and not from the options.
            url = game->baseUrl = QString("http://127.0.0.1:%1").arg(*port);
        } catch (const Refusal& refusal) {
            // A non-empty `error` is what `control` checks from now on, so nothing touches the two
            // optionals that are emptied here.
            error = refusal.sentence;
            door.reset();
            game.reset();
        }
    }

    // Runs the work on the server's thread, and waits for it.
    void run(const std::function<void()>& work)
    {
        // Qt deadlocks if a blocking call is queued to the caller's own thread. So work that
        // already runs on the server's thread, a rewriting for instance, must not call the public
        // methods. As the caller waits, the work may capture its locals by reference.
        QMetaObject::invokeMethod(&worker, work, Qt::BlockingQueuedConnection);
    }

    // The same for what needs a running server. Values don't cross threads: only copies go in and out.
    void control(const std::function<void()>& work)
    {
        run([&] {
            // A refusal can't travel through Qt's event loop to the waiting caller. It is logged
            // here, and the caller keeps whatever it had set its result to before.
            try {
                // After a failed start `game` and `door` are empty, and the work would dereference
                // them.
                require(error.isEmpty(), error);
                work();
            } catch (const Refusal& refusal) {
                qCritical().noquote() << "The server refused:" << refusal.sentence;
            }
        });
    }

    Value transaction(const std::function<Value(Call&)>& work)
    {
        Value result;
        // The copy is made while still on the server's thread, so what the caller gets shares
        // nothing with the store.
        control([&] { result = game->transaction(work).copy(); });
        return result;
    }

    Value read(Store::Table table, const Value& id)
    {
        return transaction([&](Call& call) { return call.store.state(table, id); });
    }

    void change(Store::Table table, const Value& id, const Value& fields)
    {
        transaction([&](Call& call) {
            // The state is changed in place: the given fields are replaced one by one and the
            // others stay. An id without a record is refused before anything is set.
            Value state = call.store.state(table, id);
            require(state.isRecord(), "Nobody has the id " + id.toString());
            // The fields come from the caller's thread, so the store keeps parts of a copy and not
            // the caller's own values.
            for (const auto& [key, value] : fields.copy().fields())
                state.set(key, value);
            door->sockets.noteChange();
            return Value();
        });
    }

    void tamper(const QString& name, const Door::Tampering& tampering)
    {
        control([&] { door->tamper(name, tampering); });
    }

    void answerWith(const QString& name, const std::function<Answer(const Request&)>& answerTo)
    {
        // `answerTo` is captured by value because the door keeps the tampering long after this
        // call has returned.
        tamper(name, [answerTo](const Request& request, const Door::Asker& asker) { asker.answer(answerTo(request)); });
    }

    QThread thread;
    // Lives on the thread only to receive the closures that `run` queues.
    QObject worker;
    std::optional<Game> game;
    std::optional<Door> door;
    QString url;
    QString error;
};

LocalServer::LocalServer(ServerOptions options) : inside(std::make_unique<Inside>())
{
    inside->thread.setObjectName("server");
    // The worker has to move before the first `run`: while it still belonged to the constructing
    // thread, a blocking call to it would wait for itself.
    inside->worker.moveToThread(&inside->thread);
    inside->thread.start();
    // The constructor returns only when the start has succeeded or failed.
    inside->run([&] { inside->start(options); });
}

LocalServer::~LocalServer()
{
    // The door and the game are destroyed on the thread that made them, and that thread's own byte
    // resources are released last. Only then may its event loop end, and the wait keeps the
    // QThread from being destroyed while it runs.
    inside->run([this] {
        inside->door.reset();
        inside->game.reset();
        bytes::releaseThread();
    });
    inside->thread.quit();
    inside->thread.wait();
}

QString LocalServer::error() const
{
    // Read without going to the server's thread: `error` and `url` are written only by `start`,
    // for which the constructor has waited.
    return inside->error;
}

QString LocalServer::url() const
{
    return inside->url;
}

LocalServer::Credentials LocalServer::readyAccount() const
{
    const Value ready = inside->transaction([](Call& call) { return call.world.rules("start")["readyAccount"]; });
    return {ready["name"].toString(), ready["password"].toString()};
}

void LocalServer::standBehind(const QString& url)
{
    // Changes only the address that the game puts into its replies; `url` goes on naming the door
    // itself.
    inside->control([&] { inside->game->baseUrl = url; });
}

void LocalServer::answer(const QString& name, const Value& reply, int httpStatus)
{
    // The reply is copied, so the caller may change its own value afterwards without changing
    // later answers.
    inside->answerWith(name, [reply = reply.copy(), httpStatus](const Request& request) {
        Answer answer = request.isRemoteCall() ? remoteAnswer(request, reply) : webAnswer(reply);
        // Set last, so it replaces the status that either kind of answer came with.
        answer.status = httpStatus;
        return answer;
    });
}

void LocalServer::refuse(const QString& name, const QString& sentence, int status)
{
    inside->answerWith(
        name, [refusal = Refusal{sentence, status}](const Request& request) { return refusalOf(request, refusal); });
}

void LocalServer::fault(const QString& name)
{
    inside->answerWith(name, [](const Request& request) {
        const QString description = "The server failed.";
        const Value fault =
            Value::record({{"level", "error"}, {"code", "Server.Processing"}, {"description", description}});
        // A remote call gets the fault addressed to `onStatus`; a path gets a refusal with status
        // 500.
        return request.isRemoteCall() ? remoteAnswer(request, fault, "onStatus") : webAnswer(Refusal{description, 500});
    });
}

static void sendHalf(const Answer& answer, const Door::Asker& asker)
{
    // The head is made from the whole answer, but only half of the body follows it: 5 bytes of 11.
    asker.hangUp(answer.head() + answer.body.left(answer.body.size() / 2));
}

void LocalServer::breakConnection(const QString& name)
{
    inside->tamper(name, [](const Request&, const Door::Asker& asker) {
        sendHalf({.body = R"({"status": 1, "result": "never whole"})"}, asker);
    });
}

void LocalServer::loseReply(const QString& name)
{
    inside->tamper(name, [this](const Request& request, const Door::Asker& asker) {
        // The request is really served, and only its answer is thrown away. The asker is captured
        // by value, so it is there however late the answer comes.
        inside->door->serve(request, [asker](const Answer&) { asker.hangUp(); });
    });
}

void LocalServer::damage(const QString& name)
{
    // It begins like a JSON object, but the byte FF can't occur in UTF-8, and neither the string
    // nor the object is closed.
    inside->answerWith(name, [](const Request&) { return Answer{.body = "{\"\xFF\x01\x02"}; });
}

void LocalServer::silent(const QString& name)
{
    inside->tamper(name,
                   [this](const Request& request, const Door::Asker& asker) { inside->door->hold(request, asker); });
}

void LocalServer::rewrite(const QString& name, const Rewriting& change)
{
    inside->tamper(name, [this, change](const Request& request, const Door::Asker& asker) {
        // Only the body is replaced; the rest of the served answer stays. `change` and `request`
        // are captured by value, as they are needed once the answer is there.
        inside->door->serve(request, [asker, change, request](Answer answer) {
            answer.body = change(request, answer.body);
            asker.answer(answer);
        });
    });
}

void LocalServer::restore(const QString& name)
{
    inside->control([&] { inside->door->restore(name); });
}

void LocalServer::restoreAll()
{
    inside->control([&] {
        inside->door->restoreAll();
        // The rewriting of frames isn't kept under a name, so `restore` leaves it alone and it has
        // to be cleared here.
        inside->door->sockets.rewriteFrame = {};
    });
}

int LocalServer::heldCalls() const
{
    // Stays 0 if the server isn't running.
    int count = 0;
    inside->control([&] { count = inside->door->heldCount(); });
    return count;
}

void LocalServer::releaseHeldCalls()
{
    inside->control([&] { inside->door->releaseHeld(); });
}

bool LocalServer::releaseHeldCall(Arrival arrival)
{
    bool isRepeated = false;
    inside->control([&] {
        // The oldest request is served first, and the chosen arrival decides only how much of its
        // answer is sent.
        isRepeated = inside->door->releaseOldest([arrival](const Answer& answer, const Door::Asker& asker) {
            if (arrival == Arrival::Whole)
                asker.answer(answer);
            else if (arrival == Arrival::Half)
                sendHalf(answer, asker);
            else
                asker.hangUp();
        });
    });
    return isRepeated;
}

void LocalServer::breakSockets()
{
    inside->control([&] { inside->door->sockets.dropAll(); });
}

void LocalServer::rewriteFrames(const std::function<QString(const QString& frame)>& change)
{
    inside->control([&] { inside->door->sockets.rewriteFrame = change; });
}

void LocalServer::tendSockets()
{
    inside->control([&] { inside->door->sockets.look(); });
}

QStringList LocalServer::takePayments()
{
    QStringList names;
    // Leaves an empty list behind, so each name is handed out once. The first call finds no list
    // at all, answers with an empty one, and leaves `payments` set from then on.
    inside->control([&] { names = std::exchange(inside->game->payments, QStringList()).value_or(QStringList()); });
    return names;
}

void LocalServer::recordCalls()
{
    inside->control([&] { inside->door->startRecording(); });
}

std::vector<Value> LocalServer::calls(const QString& name) const
{
    std::vector<Value> found;
    inside->control([&] { found = inside->door->recorded(name); });
    return found;
}

QStringList LocalServer::heardSince(int count) const
{
    QStringList lines;
    inside->control([&] { lines = inside->door->heardSince(count); });
    return lines;
}

void LocalServer::setTime(const QDateTime& time)
{
    inside->control([&] {
        inside->game->setTime(time);
        inside->door->sockets.noteChange();
    });
}

QDateTime LocalServer::time() const
{
    // The time passes through a transaction as a date value, so it is read on the server's thread
    // and in the zone of the game's clock.
    return inside->transaction([](Call& call) { return Value::date(call.now); }).toDate();
}

int LocalServer::createAccount(const QString& username, const QString& password)
{
    // The qualification is needed: inside the class the method hides the free function of the same
    // name.
    return inside->transaction([&](Call& call) { return server::createAccount(call, username, password); }).toInt();
}

int LocalServer::createCharacter(int accountId, const QString& name, int gender, int element)
{
    const Newcomer newcomer{name, gender, element};
    return inside->transaction([&](Call& call) { return server::createCharacter(call, accountId, newcomer).id; })
        .toInt();
}

int LocalServer::characterId(const QString& name) const
{
    return inside
        ->transaction(
            [&](Call& call) { return call.store.query("SELECT id FROM characters WHERE name = ?", {name}); })[0]["id"]
        .toInt();
}

void LocalServer::keepOnlyFirstReadyCharacter()
{
    inside->transaction([](Call& call) {
        // `readyId` serves twice here, as the account's id and as that of its first character: of
        // account 1, all but character 1 go.
        return call.store.query("DELETE FROM characters WHERE account = ? AND id != ?", {readyId, readyId});
    });
}

QString LocalServer::openSession(int accountId)
{
    return inside->transaction([&](Call& call) { return server::openSession(call.store, accountId); }).toString();
}

Value LocalServer::account(int id) const
{
    return inside->read(Store::Table::Accounts, id);
}

Value LocalServer::character(int id) const
{
    return inside->read(Store::Table::Characters, id);
}

Value LocalServer::shared(const QString& key) const
{
    return inside->read(Store::Table::Shared, key);
}

void LocalServer::setAccount(const Value& fields, int id)
{
    inside->change(Store::Table::Accounts, id, fields);
}

void LocalServer::setCharacter(const Value& fields, int id)
{
    inside->change(Store::Table::Characters, id, fields);
}

void LocalServer::setShared(const QString& key, const Value& fields)
{
    inside->change(Store::Table::Shared, key, fields);
}

void LocalServer::grant(const QStringList& rewards, int characterId)
{
    // Goes the way of any reward in `Player::grant`, so boxes are opened and doubled experience
    // applies here too.
    inside->transaction([&](Call& call) { return call.character(characterId).grant(rewards); });
}

Value LocalServer::books() const
{
    return inside->transaction([](Call& call) {
        // All five lists are read in one transaction, so they agree with each other. SQLite leaves
        // an undeclared rowid out of `*`, so friends get theirs by name.
        return Value::record({{"account", call.store.query("SELECT id, state FROM accounts")},
                              {"character", call.store.query("SELECT id, state FROM characters")},
                              {"friend", call.store.query("SELECT rowid AS id, * FROM friends")},
                              {"mail", call.store.query("SELECT * FROM mails")},
                              {"shared", call.store.query("SELECT id, state FROM shared")}});
    });
}
