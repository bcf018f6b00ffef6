// Other processes that a test starts.
#pragma once

#include <QLocalServer>
#include <QLocalSocket>
#include <QProcess>
#include <QTemporaryDir>

#include <list>

// It ends with this object, and with the test's process if that crashes.
class ChildProcess : public QProcess {
public:
    ChildProcess();
    ~ChildProcess() override;

    QByteArray line(); // the next one that it prints; empty if none comes
};

// `quillmoor-server`, on the saved game in that folder.
class ServerProgram : public ChildProcess {
public:
    explicit ServerProgram(const QString& dataFolder, const QStringList& moreArguments = {});

    QString url; // empty if it hasn't started
};

// The processes in which one test runs at once. The first starts the test program again for each further seat.
class Company {
public:
    static int seat(); // of this process, from 0

    // The first one's `news` is what all of them get.
    QString gather(int seats, const QString& news);
    // Handles events until all have come here, and answers what each has brought along, by seat. Nothing from the
    // moment that one of them has left.
    QStringList meet(const QString& brought = {});
    bool isWhole() const { return !lines.empty(); }
    void leave() { lines.clear(); }
    // Leaves, and waits for the others to end. Answers what those printed whose test has failed.
    QString disband();

private:
    void startGuest(int seat, const QString& news);
    bool admitGuests();
    QStringList hearAll();
    void tellAll(const QString& words);

    QTemporaryDir folder;
    QLocalServer door;
    std::list<ChildProcess> guests;
    std::vector<std::unique_ptr<QLocalSocket>> lines; // the first has one to each guest, a guest one to the first
};
