#include "server/Game.h"

#include "server/OwnDays.h"
#include "server/Service.h"
#include "server/Sessions.h"
#include "server/services/account/Achievements.h"
#include "server/services/daily/Attendance.h"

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

constexpr qint64 mostLetters = 1 << 20; // all that a request can bring, once; a long battle's report has many
constexpr qint64 lettersOfAValue = 100;

// Below 0 it no longer counts.
void countAgainst(qint64& left, const Value& value)
{
    left -= lettersOfAValue;
    if (value.isText() || value.kind() == Value::Kind::Bytes)
        left -= value.toString().size();
    for (const Value* item = value.begin(); item != value.end() && left >= 0; ++item)
        countAgainst(left, *item);
    for (const auto& [key, item] : value.fields())
        if ((left -= key.size()) >= 0)
            countAgainst(left, item);
}

// A list may hold one thing a million times over. A service that went through it would keep everybody else waiting.
void requireModest(const Value& arguments)
{
    qint64 left = mostLetters;
    countAgainst(left, arguments);
    require(left >= 0, "That is too much to ask at once.", 413);
}

Value purseOf(const Player& player)
{
    Value purse = player.state["inventory"].copy().set("tokens", player.account["tokens"]);
    for (const char* currency : {"gold", "tp", "ss", "prestige", "merit", "pvp_points"})
        purse.set(currency, player.state[currency]);
    return purse;
}

bool hasLess(const Value& now, const Value& before)
{
    return std::ranges::any_of(before.fields(),
                               [&](const auto& had) { return now[had.key].toInt64() < had.value.toInt64(); });
}

// A machine that names a zone which nobody knows shows its own clock in UTC, too.
QTimeZone zoneOfThisMachine()
{
    const QTimeZone zone = QTimeZone::systemTimeZone();
    return zone.isValid() ? zone : QTimeZone::utc();
}

} // namespace

Game::Game(const ServerOptions& options)
    : world(options.contentFolder), passwords(options.passwordRounds), store(options.dataFolder),
      zone(options.begin.isValid() ? options.begin.timeZone() : zoneOfThisMachine()),
      clockShift(QDateTime::currentDateTimeUtc().msecsTo(options.begin)), // 0 without one
      seed(options.seed)
{
    sinceStart.start();
}

void Game::setTime(const QDateTime& time)
{
    timeTurned = uptime() + std::max<qint64>(0, now().msecsTo(time));
    fixedTime = time;
    zone = time.timeZone();
}

void Game::turnToOwnDays()
{
    const QDate today = now().toUTC().date();
    if (!hasOwnDays && std::exchange(triedOn, today) != today)
        hasOwnDays = transaction([this](Call& call) { return Value(goOverToOwnDays(call, zone)); }).toBool();
}

// With a seed, each name has rolls of its own: two calls that race each other don't take each other's luck.
QRandomGenerator& Game::diceFor(const QString& name)
{
    if (!seed)
        return *QRandomGenerator::system();
    std::vector<quint32> seeds{*seed};
    for (const QChar letter : name)
        seeds.push_back(letter.unicode());
    return seededDice.try_emplace(name, seeds.data(), qsizetype(seeds.size())).first->second;
}

Value Game::callRemote(const QString& name, const Value& arguments)
{
    const Method* method = Service::find(name);
    if (!method) {
        qCritical() << "The server has no method" << name + "(" + kindsOf(arguments) + ")";
        return replyTo({"This server does not offer that."});
    }
    try {
        require(arguments.isList() || arguments.isNone(), "That call makes no sense.");
        requireModest(arguments);
        return request(name, [&](Call& call) {
            call.arguments = arguments;
            if (method->open)
                return method->open(call);
            const auto [id, key] = method->proof;
            Player player = call.player(call[id], call[key < 0 ? arguments.size() + key : key]);
            attend(player, call);
            return serve(*method, player, call, name);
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
    requireModest(body);
    return request(method->name, [&](Call& call) {
        call.arguments = wildPieces;
        call.body = body;
        if (method->open)
            return method->open(call);
        // As on a screen that has outlasted the crew's harbour. The session itself is well.
        require(!bearerToken.isEmpty(), "You have left. Please come in again from the village.", 401);
        Player player = call.character(characterOfToken(store, bearerToken));
        return serve(*method, player, call, path);
    });
}

Value Game::serve(const Method& method, Player& player, Call& call, const QString& name)
{
    const Value had = payments ? purseOf(player) : Value();
    const Value reply = method.ofPlayer(player, call);
    noteAchievements(player, call);
    if (payments && hasLess(purseOf(player), had))
        *payments << name;
    return reply;
}

Value replyTo(const Refusal& refusal)
{
    return Value::record({{"status", refusal.status},
                          {"result", refusal.sentence},
                          {"error", refusal.code.isEmpty() ? refusal.sentence : refusal.code}});
}

} // namespace server
