#include "bench/Figure.h"
#include "boot/ContentUpdate.h"
#include "boot/DesktopDevice.h"
#include "platform/io/Files.h"
#include "server/LocalServer.h"
#include "support/Checkout.h"
#include "support/Waiting.h"

#include <QProcess>
#include <QTemporaryDir>

namespace {

// Starts the program, and waits until it says that the log-in screen stands.
bool startGame(QProcess& game, const QString& dataFolder)
{
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert("QT_LOGGING_RULES", "quillmoor.info=true");
    environment.insert("QT_FORCE_STDERR_LOGGING", "1");
    game.setProcessEnvironment(environment);
    game.setReadChannel(QProcess::StandardError);
    game.start(QCoreApplication::applicationDirPath() + "/quillmoor", {"--data", dataFolder});
    for (QByteArray said; !said.contains("The start-up is done."); said += game.readAll())
        if (!game.waitForReadyRead(60'000))
            return false;
    return true;
}

void stop(QProcess& game)
{
    game.kill();
    game.waitForFinished();
}

} // namespace

// The second start on a device, with the local server's own start and a window that is drawn but not shown.
FIGURE_ONCE("start-to-login", kSecond)
{
    const QTemporaryDir data;
    QProcess game;
    startGame(game, data.path());
    stop(game);
    for (auto _ : state)
        if (!startGame(game, data.path()))
            state.SkipWithError("the log-in screen didn't come");
    stop(game);
}

// From the question for the manifest to the last file in place: fetched over loopback, verified, moved and recorded.
FIGURE_ONCE("update-1000-files", kSecond)
{
    const QTemporaryDir folder;
    for (int number = 0; number < 1000; ++number)
        files::write(folder.filePath(QString("assets/mission/%1.swf").arg(number)),
                     QByteArray::number(number).leftJustified(100'000, '.'));
    for (const QString shared : {"rules", "game_data"})
        QFile::link(inContent("server/" + shared), folder.filePath(shared));
    const LocalServer server({.contentFolder = folder.path(), .passwordRounds = 1});
    Runtime runtime({server.url(), folder.filePath("app"), folder.filePath("data")}, nullptr);
    DesktopDevice device(runtime);
    ContentUpdate update(runtime.settings, "1.1.10", device);

    for (auto _ : state) {
        update.check();
        if (!awaitErrands() || update.hot.record().files.size() != 1000)
            state.SkipWithError("files are missing");
    }
}
