#include "tour/TryTaps.h"

#include "app/Hush.h"
#include "platform/ErrorLog.h"
#include "tour/Attempt.h"

#include <QCoreApplication>
#include <QRegularExpression>
#include <QTextStream>

namespace {

constexpr int mostTaps = 3;           // from a view to a purchase behind a question
constexpr int timeToReconnect = 6000; // by then a reply that was lost has been asked for again
constexpr QChar separator = '\t';

struct Outcome {
    Ledger before, after, afterAgain; // the last tap was then done a second time
    QStringList requests;
    QMap<QString, Ledger> heard;
    QStringList heardInAll; // with what the second time has brought
    bool isCovered, isRepeated;
};

QString listed(const std::vector<Change>& changes)
{
    constexpr int most = 5, longest = 100;
    QStringList lines;
    for (const auto& [name, was, is] : changes)
        lines << QString("%1: %2 -> %3").arg(name, was.left(longest), is.left(longest));
    return lines.mid(0, most).join(", ");
}

const QString sinceThen = "The connection broke. Since then: ";

// "500less"; a pet that has grown is still one pet.
QStringList countedIn(const std::vector<Change>& changes)
{
    QStringList counts;
    for (const Change& change : changes)
        if (const qint64 more = countIn(change.is) - countIn(change.was); more != 0 && change.isPossession())
            counts << QString::number(std::abs(more)) + (more < 0 ? "less" : "more");
    return counts;
}

// "500 tokens less, 1 Bandage more, and 2 other things"
bool tells(const QString& words, const std::vector<Change>& changes)
{
    QStringList counts = countedIn(changes);
    static const QRegularExpression piece("(\\d+) .+? (less|more)(?=[,.])"), others("and (\\d+) other");
    for (const auto& told : piece.globalMatch(words))
        if (!counts.removeOne(told.captured(1) + told.captured(2)))
            return false;
    return counts.size() == others.match(words).captured(1).toInt();
}

// True whatever has happened, or only of the past.
bool isAlwaysSo(const QString& words)
{
    static const QRegularExpression always("^Reconnecting|This is how things stand now|^Unable to get |tomorrow$");
    return words.contains(always);
}

// Who taps again, as they are told to, gets what a good line brings the first time, and hears no more. Who has been led
// elsewhere hasn't paid.
bool isRemedy(const QString& advice, const Outcome& lost, const Outcome& good)
{
    if (!lost.isRepeated)
        return std::ranges::none_of(changesBetween(lost.before, lost.after), &Change::isPossession);
    const auto isSame = [](const Change& one, const Change& other) {
        return one.name == other.name && (one.is == other.is || !one.isPossession());
    };
    return std::ranges::equal(changesBetween(lost.before, lost.afterAgain), changesBetween(good.before, good.after),
                              isSame) &&
           std::ranges::all_of(lost.heardInAll, [&](const QString& words) {
               return words == advice || good.heard.contains(words) || isAlwaysSo(words);
           });
}

// Whatever isn't known here is a refusal, which holds if a good line brings it as well.
bool isTrue(const QString& words, const Outcome& lost, const Outcome& good)
{
    static const QRegularExpression advice("coba lagi|try again", QRegularExpression::CaseInsensitiveOption);
    const std::vector<Change> changes = changesBetween(lost.before, lost.heard[words]);
    if (words == "The connection broke. What you own is as it was.")
        return countedIn(changes).isEmpty();
    if (words.startsWith(sinceThen))
        return tells(words, changes);
    return changes.empty() || isAlwaysSo(words) || good.heard.contains(words) ||
           (words.contains(advice) && isRemedy(words, lost, good));
}

// Who hears what has become of the taps goes on from there, and everybody else taps again.
QStringList faultsOf(const Outcome& lost, const Outcome& good)
{
    QStringList faults;
    if (lost.isCovered)
        faults << "an overlay stays";
    const QStringList heard = lost.heard.keys();
    for (const QString& words : heard)
        if (!isTrue(words, lost, good))
            faults << QString("it says \"%1\" after %2")
                          .arg(words, listed(changesBetween(lost.before, lost.heard[words])));
    const auto isUsual = [&](const QString& words) { return good.heard.contains(words); };
    if (std::ranges::all_of(heard, isUsual))
        for (const QString& words : good.heard.keys())
            if (!heard.contains(words))
                faults << QString("it never says \"%1\"").arg(words);

    const auto end = heard.filter(sinceThen).isEmpty() ? &Outcome::afterAgain : &Outcome::after;
    for (const Change& change : changesBetween(lost.before, lost.*end)) {
        const qint64 left = std::min(countIn(good.after[change.name]), countIn((good.*end)[change.name]));
        if (countIn(change.is) < std::min(countIn(change.was), left)) // a draw may win more than it costs
            faults << QString("it costs more: %1, not %2").arg(listed({change})).arg(left);
    }
    return faults;
}

} // namespace

Visit tryTaps(const QString& contentFolder, const Registry::Steps& steps, const QStringList& taps)
{
    ErrorLog errors;
    if (taps.isEmpty()) {
        const auto buttons = Attempt(contentFolder, steps).whatCameUp();
        return {errors.take(), {}, buttons};
    }
    const QStringList way = taps.mid(0, taps.size() - 1);
    using Loss = void (LocalServer::*)(const QString& request);
    const auto play = [&](Loss lose, const QString& request) {
        Attempt game(contentFolder, steps, way);
        const Ledger before = game.ledger();
        if (lose)
            (game.server.*lose)(request);
        game.tap(taps.last());
        game.server.restoreAll();
        game.listen(timeToReconnect);
        Outcome outcome{before, game.ledger(), {}, game.requests(), game.heard, {}, game.isCovered()};
        outcome.isRepeated = game.repeat(taps);
        outcome.afterAgain = game.ledger();
        outcome.heardInAll = game.heard.keys();
        return outcome;
    };

    QStringList faults;
    Ledger before, between, twice;
    std::map<QString, QString> further;
    {
        Attempt game(contentFolder, steps, way);
        before = game.ledger();
        if (game.tapTwice(taps.last(), [&] { between = game.ledger(); }))
            faults << "The second of two quick taps meets something else";
        twice = game.ledger();
        if (taps.size() < mostTaps)
            further = game.whatCameUp();
    }
    if (!changesBetween(before, twice).empty()) {
        const Outcome good = play(nullptr, {});
        std::vector<Change> more = changesBetween(between, twice);
        std::erase_if(more, [&](const Change& change) { return change.is == good.after[change.name]; });
        if (!more.empty())
            faults << "The second of two quick taps does more: " + listed(more);
        for (const QString& request : good.requests)
            for (const auto& [lose, what] :
                 {std::pair<Loss, const char*>(&LocalServer::loseReply, "Without the reply to "),
                  {&LocalServer::breakConnection, "Without "},
                  {&LocalServer::fault, "With a fault in "}})
                for (const QString& fault : faultsOf(play(lose, request), good))
                    faults << what + request + ' ' + fault;
    }
    faults << errors.take();
    faults.removeDuplicates();
    return {faults, {}, further};
}

bool tapEverywhere(const QString& word, int walkers)
{
    QStringList ways;
    for (const auto& [name, steps] : Registry::whole().views())
        ways << name;
    ways = viewsWith(word, ways);

    QTextStream out(stdout);
    qsizetype buttons = 0, faults = 0;
    QSet<QString> known;
    const QStringList command{QCoreApplication::applicationFilePath(), "--taps", "--walker"};
    for (int taps = 0; !ways.isEmpty(); ++taps) {
        std::map<QString, QStringList> next; // by the kind of the last button
        shareAmongWalkers(ways, walkers, command, [&](const QString& way, const Visit& visit) {
            faults += visit.errors.size();
            if (!visit.errors.isEmpty())
                out << QString(way).replace(separator, " > ") << Qt::endl;
            for (const QString& fault : visit.errors)
                out << "    FAILED: " << fault << Qt::endl;
            for (const auto& [button, kind] : visit.further)
                next[kind] << way + separator + button;
        });
        ways.clear();
        for (const auto& [kind, all] : next)
            if (taps == 0)
                ways << all;
            else if (!known.contains(kind))
                ways << *std::ranges::min_element(all);
        for (const auto& [kind, all] : next)
            known.insert(kind);
        buttons += ways.size();
    }
    out << "taps: " << buttons << " buttons, " << faults << " faults" << Qt::endl;
    return buttons > 0 && faults == 0;
}

void walkToTap(const QString& contentFolder)
{
    const Hush hush;
    const auto views = Registry::whole().views();
    answerAsWalker([&](const QString& way) {
        const QStringList steps = way.split(separator);
        return tryTaps(contentFolder, views.at(steps.first()), steps.mid(1));
    });
}
