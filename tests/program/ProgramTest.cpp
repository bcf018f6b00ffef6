// The programs themselves, started as from a desktop or a terminal.
#include "platform/io/Files.h"
#include "platform/io/FolderLock.h"
#include "support/Processes.h"
#include "support/Waiting.h"

#include <QDirIterator>
#include <QTemporaryDir>
#include <gmock/gmock.h>

namespace {

// What it says on the terminal. Qt's minimal platform saves what a window shows, which proves that there is one.
std::string reasonBesideAWindow(const QStringList& arguments)
{
    const QTemporaryDir pictures;
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert("QT_QPA_PLATFORM", "minimal");
    environment.insert("QT_DEBUG_BACKINGSTORE", "1");
    QProcess program;
    program.setProcessEnvironment(environment);
    // The pictures land in the working directory, where hasWindow looks for the first, and vanish
    // with the temporary folder.
    program.setWorkingDirectory(pictures.path());
    program.start(QCoreApplication::applicationDirPath() + "/quillmoor", arguments);

    const auto hasWindow = [&] { return QFile::exists(pictures.filePath("output0000.png")); };
    // Also stops when the program has ended, so that an early exit fails the next check instead of
    // being waited for.
    handleEventsUntil([&] { return hasWindow() || program.state() == QProcess::NotRunning; });
    EXPECT_TRUE(hasWindow());
    // The window would stay open, so the program is killed and its exit code tells nothing.
    program.kill();
    program.waitForFinished();
    return program.readAllStandardError().toStdString();
}

TEST(Program, KeepsOutOfAFolderThatIsInUse)
{
    // Without arguments the program uses both server and local, so a lock on either must be
    // noticed. A named server gets a folder made from its address, in which the colon before the
    // port becomes a dash.
    const std::pair<QString, QStringList> cases[]{
        {"server", {}}, {"local", {}}, {"at-127.0.0.1-9", {"--server", "http://127.0.0.1:9"}}};
    for (const auto& [folder, arguments] : cases) {
        const QTemporaryDir data;
        // Held while the program runs. Declared after the folder, it is let go before the folder
        // is removed.
        const FolderLock first(data.filePath(folder));
        EXPECT_THAT(reasonBesideAWindow(arguments + QStringList{"--data", data.path()}),
                    testing::HasSubstr(folder.toStdString() + " is in use"));
        // Nothing but the lock file may be there, which shows that the program left the folder as
        // it was.
        EXPECT_EQ(QDir(data.filePath(folder)).entryList(QDir::AllEntries | QDir::NoDotAndDotDot),
                  QStringList{"in-use.lock"});
    }
}

TEST(Program, SaysThatTheSavedGameIsDamaged)
{
    const QTemporaryDir data;
    // A page full of x lacks the header that an SQLite file begins with. The server folder is new,
    // so the write has to make it as well.
    ASSERT_TRUE(files::write(data.filePath("server/server.sqlite"), QByteArray(4096, 'x')));
    EXPECT_THAT(reasonBesideAWindow({"--data", data.path()}), testing::HasSubstr("The saved game is damaged"));
}

// Nobody gets something else than they asked for, such as a local game without having named a server.
TEST(Program, SaysWhatMakesNoSenseAndDoesNothing)
{
    // Each answer is a part of what must appear on standard error. The cases cover words that
    // belong to no option, empty values, options that need or exclude another, and values out of
    // range, such as port 87000 above 65535 or a 30th of February.
    const struct {
        QString program;
        QStringList words;
        const char* answer;
    } cases[]{
        {"quillmoor", {"http://127.0.0.1:9"}, "\"http://127.0.0.1:9\" belongs to no option"},
        {"quillmoor", {"--data", ""}, "--data needs a value"},
        {"quillmoor", {"--server", "example.org"}, "must begin with https://"},
        {"quillmoor", {"--server", "http://127.0.0.1:9", "--sockets", "there"}, "must begin with https://"},
        {"quillmoor", {"--sockets", "https://example.org"}, "--sockets means nothing by itself"},
        {"quillmoor", {"--only", "Panels"}, "--only means nothing by itself"},
        {"quillmoor", {"--monkey", "x"}, "\"x\" is none"},
        {"quillmoor", {"--monkey", "3", "--jobs", "0"}, "\"0\" is none"},
        {"quillmoor", {"--monkey", "3", "--only", "Typo"}, "\"Typo\""},
        {"quillmoor", {"--taps", "--only", "Typo"}, "\"Typo\""},
        {"quillmoor", {"--taps", "--seed", "3"}, "--seed means nothing with --taps"},
        {"quillmoor", {"--tour", "pictures", "--only", "Typo"}, "\"Typo\""},
        {"quillmoor", {"--tour", "pictures", "--accent", "Welsh"}, "no such accent: Welsh"},
        {"quillmoor-server", {"8700"}, "\"8700\" belongs to no option"},
        {"quillmoor-server", {"--data", ""}, "--data needs a value"},
        {"quillmoor-server", {"--port", "87000"}, "no port 87000"},
        {"quillmoor-server", {"--date", "2026-02-30"}, "no day 2026-02-30"},
        {"moviec", {"art"}, "\"art\" belongs to no option"},
        {"moviec", {"--content", ""}, "--content needs a value"},
        {"moviec", {"--art", "nowhere", "--content", "movies"}, "No such file"},
        {"worldpack", {"world", "art"}, "usage"},
        {"worldpack", {"nowhere", "art", "data"}, "nowhere"},
    };
    for (const auto& [name, words, answer] : cases) {
        const QTemporaryDir home;
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        // Gives the program an empty home, so that the run neither finds nor changes the
        // developer's own saved games. XDG_DATA_HOME has to go because it would take precedence
        // over HOME for the data folder.
        environment.insert("HOME", home.path());
        environment.remove("XDG_DATA_HOME");
        ChildProcess program;
        program.setProcessEnvironment(environment);
        program.setWorkingDirectory(home.path());
        program.start(QCoreApplication::applicationDirPath() + "/" + name, words);
        // Words taken for valid would open a window or start a server, and the program would not
        // end by itself. Running out of patience is therefore a failure too.
        ASSERT_TRUE(program.waitForFinished(longPatience())) << name.toStdString() << ' ' << answer;
        EXPECT_NE(program.exitCode(), 0) << name.toStdString() << ' ' << answer;
        EXPECT_THAT(program.readAllStandardError().toStdString(), testing::HasSubstr(answer));
        // Each file found is reported by its path; an empty folder is no failure.
        for (QDirIterator file(home.path(), QDir::Files, QDirIterator::Subdirectories); file.hasNext();)
            ADD_FAILURE() << file.next().toStdString() << " was written";
    }
}

} // namespace
