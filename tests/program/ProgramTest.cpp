// The program itself, started as from a desktop.
#include "platform/io/Files.h"
#include "platform/io/FolderLock.h"
#include "support/Waiting.h"

#include <QProcess>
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
    program.setWorkingDirectory(pictures.path());
    program.start(QCoreApplication::applicationDirPath() + "/quillmoor", arguments);

    const auto hasWindow = [&] { return QFile::exists(pictures.filePath("output0000.png")); };
    handleEventsUntil([&] { return hasWindow() || program.state() == QProcess::NotRunning; });
    EXPECT_TRUE(hasWindow());
    program.kill();
    program.waitForFinished();
    return program.readAllStandardError().toStdString();
}

TEST(Program, KeepsOutOfAFolderThatIsInUse)
{
    const std::pair<QString, QStringList> cases[]{
        {"server", {}}, {"local", {}}, {"at-127.0.0.1-9", {"--server", "http://127.0.0.1:9"}}};
    for (const auto& [folder, arguments] : cases) {
        const QTemporaryDir data;
        const FolderLock first(data.filePath(folder));
        EXPECT_THAT(reasonBesideAWindow(arguments + QStringList{"--data", data.path()}),
                    testing::HasSubstr(folder.toStdString() + " is in use"));
        EXPECT_EQ(QDir(data.filePath(folder)).entryList(QDir::AllEntries | QDir::NoDotAndDotDot),
                  QStringList{"in-use.lock"});
    }
}

TEST(Program, SaysThatTheSavedGameIsDamaged)
{
    const QTemporaryDir data;
    ASSERT_TRUE(files::write(data.filePath("server/server.sqlite"), QByteArray(4096, 'x')));
    EXPECT_THAT(reasonBesideAWindow({"--data", data.path()}), testing::HasSubstr("The saved game is damaged"));
}

} // namespace
