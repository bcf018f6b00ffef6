#include "tour/Walkers.h"

#include "platform/data/Json.h"

#include <QProcess>
#include <QThread>

#include <atomic>
#include <iostream>
#include <mutex>

namespace {

constexpr int longestVisit = 600'000;

void dismiss(QProcess& walker)
{
    walker.kill();
    walker.waitForFinished();
}

Visit askWalker(QProcess& walker, const QString& name)
{
    walker.write(name.toUtf8() + '\n');
    while (!walker.canReadLine() && walker.waitForReadyRead(longestVisit)) {
    }
    const Result<Value> answer = json::read(walker.readLine());
    if (answer && (*answer)["errors"].isList()) {
        Visit visit{(*answer)["errors"].toStringList(), (*answer)["remark"].toString()};
        for (const auto& [place, kind] : (*answer)["further"].fields())
            visit.further.emplace(place, kind.toString());
        return visit;
    }
    const QString reason = walker.errorString();
    dismiss(walker);
    return {{"The game crashed or hung: " + reason}};
}

} // namespace

QStringList viewsWith(const QString& word, const QStringList& views)
{
    const QStringList found = views.filter(word, Qt::CaseInsensitive);
    if (found.isEmpty())
        qCritical("No view to begin with has \"%s\" in its name.", qUtf8Printable(word));
    return found;
}

void shareAmongWalkers(const QStringList& names, int count, const QStringList& command,
                       const std::function<void(const QString& name, const Visit&)>& tell)
{
    std::atomic<int> taken = 0;
    std::mutex telling;
    const auto lead = [&] {
        QProcess walker;
        walker.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        for (int next = taken++; next < names.size(); next = taken++) {
            if (walker.state() == QProcess::NotRunning)
                walker.start(command.first(), command.mid(1));
            const Visit visit = askWalker(walker, names[next]);
            const std::scoped_lock lock(telling);
            tell(names[next], visit);
        }
        walker.closeWriteChannel();
        if (!walker.waitForFinished())
            dismiss(walker);
    };
    std::vector<std::unique_ptr<QThread>> leaders(count);
    for (auto& leader : leaders) {
        leader.reset(QThread::create(lead));
        leader->start();
    }
    for (const auto& leader : leaders)
        leader->wait();
}

void answerAsWalker(const std::function<Visit(const QString& name)>& visit)
{
    for (std::string name; std::getline(std::cin, name);) {
        const auto [errors, remark, further] = visit(QString::fromStdString(name));
        Value places = Value::record();
        for (const auto& [place, kind] : further)
            places.set(place, kind);
        const Value answer = Value::record({{"errors", errors}, {"remark", remark}, {"further", places}});
        std::cout << json::write(answer).constData() << std::endl;
    }
}
