/*
 * Runs helper programs that end with the test, and joins several processes of one test into a
 * company. Seat 0 starts the same test again for each further seat, and passes seat, socket name
 * and news through the environment. `meet` is where they wait for each other: guests send a line,
 * seat 0 collects them and sends all the words back.
 */
#include "support/Processes.h"

#include "support/Waiting.h"

#include <gtest/gtest.h>

#include <csignal>
#include <sys/prctl.h>

namespace {

constexpr const char *seatVariable = "QUILLMOOR_TEST_SEAT", *doorVariable = "QUILLMOOR_TEST_DOOR",
                     *newsVariable = "QUILLMOOR_TEST_NEWS";

} // namespace

ChildProcess::ChildProcess()
{
    // Runs in the child before its program is loaded. The kernel then kills it when the thread
    // that started it ends, even if a crash skips the destructor.
    setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
}

ChildProcess::~ChildProcess()
{
    kill();
    waitForFinished();
}

QByteArray ChildProcess::line()
{
    // What arrives may be half a line, so it reads on until one is whole, the program has ended or
    // patience runs out.
    while (!canReadLine() && waitForReadyRead(longPatience())) {
    }
    EXPECT_TRUE(canReadLine() || state() == NotRunning) << program().toStdString() << " says nothing.";
    return readLine().trimmed();
}

ServerProgram::ServerProgram(const QString& dataFolder, const QStringList& moreArguments)
{
    start(QCoreApplication::applicationDirPath() + "/quillmoor-server",
          QStringList{"--data", dataFolder} + moreArguments);
    // The first line that the server prints, so nobody gets hold of the object before the server
    // has had its chance to speak.
    url = line();
}

int Company::seat()
{
    // An unset variable gives 0, so a process that no company has started takes the first seat.
    return qEnvironmentVariableIntValue(seatVariable);
}

QString Company::gather(int seats, const QString& news)
{
    if (seat() > 0) {
        lines.push_back(std::make_unique<QLocalSocket>());
        lines.back()->connectToServer(qEnvironmentVariable(doorVariable));
        lines.back()->waitForConnected(longPatience());
        // A guest's own `news` is ignored in favour of what seat 0 passed on.
        return qEnvironmentVariable(newsVariable);
    }
    // Has to listen before the guests start, as they are given its full name.
    door.listen(folder.filePath("door"));
    for (int guest = 1; guest < seats; ++guest)
        startGuest(guest, news);
    if (!admitGuests())
        leave();
    return news;
}

void Company::startGuest(int seat, const QString& news)
{
    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert(seatVariable, QString::number(seat));
    environment.insert(doorVariable, door.fullServerName());
    environment.insert(newsVariable, news);

    ChildProcess& guest = guests.emplace_back();
    guest.setProcessEnvironment(environment);
    guest.setProcessChannelMode(QProcess::MergedChannels);
    // The guest runs this one test from its beginning, and so reaches `gather` by itself with a
    // seat above 0.
    guest.start(QCoreApplication::applicationFilePath(),
                {QString("--gtest_filter=%1.%2").arg(test.test_suite_name(), test.name()), "--gtest_brief=1"});
}

bool Company::admitGuests()
{
    handleEventsUntil([this] {
        while (QLocalSocket* line = door.nextPendingConnection())
            lines.emplace_back(line);
        // A guest that has ended may never have knocked, so the wait stops there too.
        return lines.size() == guests.size() || std::ranges::count(guests, QProcess::NotRunning, &QProcess::state) > 0;
    });
    door.close();
    return lines.size() == guests.size();
}

// The guests report to the first, which answers them when it has heard all.
QStringList Company::meet(const QString& brought)
{
    // The seat fills three places, so that sorting goes by seat and `mid(4)` cuts it off: "Hi"
    // from seat 2 is "  2 SGk=". Base64 contains no comma or line break, which part the words and
    // the lines.
    const QString own = QString("%1 %2").arg(seat(), 3).arg(QString(brought.toUtf8().toBase64()));
    if (seat() > 0)
        tellAll(own);
    QStringList words = hearAll();
    if (words.isEmpty())
        leave();
    if (seat() == 0)
        tellAll((words << own).join(u','));
    if (!isWhole())
        return {};
    // A guest holds one line with all the words, seat 0 one entry for each. Joined and split
    // again, both are the same list.
    words = words.join(u',').split(u',');
    words.sort(); // they have come in any order
    for (QString& word : words)
        word = QString::fromUtf8(QByteArray::fromBase64(word.mid(4).toLatin1()));
    return words;
}

// The others may be playing a long step meanwhile.
QStringList Company::hearAll()
{
    const auto hasSpoken = [](const auto& line) { return line->canReadLine(); };
    const auto hasLeft = [&](const auto& line) {
        // Someone who spoke and then hung up still counts as heard.
        return !hasSpoken(line) && line->state() != QLocalSocket::ConnectedState;
    };
    const auto isDecided = [&] { return std::ranges::all_of(lines, hasSpoken) || std::ranges::any_of(lines, hasLeft); };
    handleEventsUntil(isDecided);
    QStringList words;
    if (std::ranges::all_of(lines, hasSpoken))
        for (const auto& line : lines)
            words << QString::fromLatin1(line->readLine().chopped(1));
    // Empty if somebody left without a word, which `meet` takes as the end of the company.
    return words;
}

void Company::tellAll(const QString& words)
{
    for (const auto& line : lines) {
        line->write(words.toLatin1() + '\n');
        // Otherwise the words could lie in the buffer through a long step that handles no events.
        line->flush();
    }
}

QString Company::disband()
{
    // Comes first, so that guests still waiting at a `meet` notice it and finish, instead of being
    // waited for in turn.
    leave();
    QString failures;
    for (int seat = 1; ChildProcess & guest : guests) {
        guest.waitForFinished(longPatience());
        if (guest.state() != QProcess::NotRunning || guest.exitStatus() != QProcess::NormalExit || guest.exitCode())
            failures += QString("---- The game in seat %1:\n").arg(seat) + guest.readAll();
        ++seat;
    }
    // Destroying a guest also kills one that is still running.
    guests.clear();
    return failures;
}
