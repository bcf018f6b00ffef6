#include "server/Game.h"

#include "server/Service.h"
#include "server/Sessions.h"

#include <QDebug>

namespace server {
namespace {

// Never the arguments themselves: they hold passwords and session keys.
QString kindsOf(const Value& arguments)
{
    constexpr const char* names[] = {"missing", "null", "flag", "number", "text", "bytes", "date", "list", "record"};
    QStringList kinds;
    for (const Value& argument : arguments)
        kinds << names[int(argument.kind())];
    return kinds.join(", ");
}

} // namespace

Game::Game(const ServerOptions& options)
    : world(options.contentFolder), store(options.dataFolder), passwordRounds(options.passwordRounds),
      clockShift(QDateTime::currentDateTimeUtc().msecsTo(options.firstDay.startOfDay(Qt::UTC))) // 0 without one
{
}

Value Game::callRemote(const QString& name, const Value& arguments)
{
    const Method* method = Service::find(name);
    if (!method) {
        qCritical() << "The server has no method" << name + "(" + kindsOf(arguments) + ")";
        return replyTo({"This server does not offer that."});
    }
    try {
        return transaction([&](Call& call) {
            call.arguments = arguments;
            if (method->open)
                return method->open(call);
            const auto [id, key] = method->proof;
            Player player = call.player(call[id], call[key < 0 ? arguments.size() + key : key]);
            return method->ofPlayer(player, call);
        });
    } catch (const Refusal& refusal) {
        return replyTo(refusal);
    }
}

Value Game::callWeb(const QString& path, const Value& body, const QString& bearerToken)
{
    Value wildPieces;
    const Method* method = WebService::find(path, wildPieces);
    if (!method) {
        qCritical() << "The server has no path" << path;
        refuse("This server does not offer that.", 501);
    }
    return transaction([&](Call& call) {
        call.arguments = wildPieces;
        call.body = body;
        if (method->open)
            return method->open(call);
        Player player = call.character(characterOfToken(store, bearerToken));
        return method->ofPlayer(player, call);
    });
}

Value replyTo(const Refusal& refusal)
{
    return Value::record({{"status", refusal.status},
                          {"result", refusal.sentence},
                          {"error", refusal.code.isEmpty() ? refusal.sentence : refusal.code}});
}

} // namespace server
