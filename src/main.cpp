/*
 * Starts the program in the way that the command line asks for: a game on a server that it sets up
 * itself, a game on a live server, or a tour, tap or monkey run without a display. main() prepares
 * the environment, which must come before Qt starts, then checks the options and hands over to one
 * way, whose result becomes the exit status. Both kinds of game meet in play(), which locks the
 * data folder, joins client and window and runs the event loop. A start that fails there still
 * opens a window to tell the reason.
 */
#include "app/host/AssetRecord.h"
#include "assembly/Client.h"
#include "boot/StartFailure.h"
#include "platform/CommandLine.h"
#include "platform/data/FileShelf.h"
#include "platform/io/Files.h"
#include "platform/io/FolderLock.h"
#include "platform/io/HttpClient.h"
#include "platform/window/EndFromOutside.h"
#include "platform/window/GameWindow.h"
#include "server/LocalServer.h"
#include "tour/TakeTour.h"
#include "tour/TryTaps.h"
#include "tour/monkey/SendMonkeys.h"

#include <QDir>
#include <QGuiApplication>
#include <QStandardPaths>
#include <QTemporaryDir>
#include <QThread>

namespace {

int refuse(const QString& reason)
{
    // The reason goes in as an argument, so a percent sign within it isn't read as a format.
    qCritical("%s", qUtf8Printable(reason));
    return 1;
}

// Who starts the game from a desktop sees no terminal. The data folder isn't touched: it may be the trouble.
int cannotBegin(const QString& reason, const QString& applicationFolder)
{
    const int status = refuse(reason);
    // Declared before the client, the folder is removed only after the client is gone.
    const QTemporaryDir scratch;
    Client client({.applicationFolder = applicationFolder, .dataFolder = scratch.path()}, SecretStore::inMemory());
    GameWindow window(client.stage);
    window.setTitle("Quillmoor");
    showScreen<StartFailure>(client.game.loader, client.game, reason);
    window.show();
    // The loop's own result is dropped: closing this window normally still ends the program with
    // the 1 from refuse().
    QGuiApplication::exec();
    return status;
}

int play(const Settings& settings)
{
    // The lock comes before the first write to the folder. As the first local it is also released
    // last, after the window and the client have been destroyed.
    const FolderLock lock(settings.dataFolder);
    if (!lock.error().isEmpty())
        return cannotBegin(lock.error(), settings.applicationFolder);
    // A live server asks for a wipe where stored pictures are out of date. Those of a server on this machine change
    // whenever the game does, so there the start-up looks after them from the first.
    if (QUrl(settings.server).scheme() == "http" && !QFileInfo::exists(assetRecord(settings)))
        files::write(assetRecord(settings), "{}");
    // The name in the keychain ends with the last part of the data folder, such as "Quillmoor
    // local" for the local game, so the folders that playLocally() and playLive() choose lead to
    // different entries.
    Client client(settings, SecretStore::keychain("Quillmoor " + QDir(settings.dataFolder).dirName()));
    GameWindow window(client.stage);
    window.setTitle("Quillmoor");
    client.runtime.isFullScreen = [&] { return window.isFullScreen(); };
    client.runtime.setFullScreen = [&](bool wanted) { window.setFullScreen(wanted); };
    client.runtime.closeWindow = [&] { // whoever holds it open may let go while being asked
        QMetaObject::invokeMethod(&window, &QWindow::close, Qt::QueuedConnection);
    };
    window.staysOpen = [&] { return client.runtime.staysOpen(); };
    const EndFromOutside ending(window);
    client.launch();
    window.show();
    return QGuiApplication::exec();
}

int playLocally(const QString& content, const QString& data)
{
    // The server must outlive the game. It is a local of this function, and play() returns only
    // when the event loop has ended. Its files lie in "server" and the client's in "local", side
    // by side under the data folder.
    const LocalServer server({.contentFolder = content + "/server", .dataFolder = data + "/server"});
    if (!server.error().isEmpty())
        return cannotBegin(server.error(), content + "/app");
    const auto [user, password] = server.readyAccount();
    return play({server.url(), content + "/app", data + "/local", user, password});
}

// Each server has a folder of its own, so that neither its art nor its saved login meets another's.
int playLive(const QString& address, const QString& sockets, const QString& content, const QString& data)
{
    // In strict mode a malformed address makes an invalid URL, where the tolerant mode would try
    // to mend it.
    const QUrl url(address, QUrl::StrictMode);
    const bool hasSafeSockets = sockets.isEmpty() || isSafeForSecrets(QUrl(sockets, QUrl::StrictMode));
    if (!isWebAddress(address) || !isSafeForSecrets(url) || !hasSafeSockets)
        return refuse("The server's address must begin with https://; http:// is for this machine only.");
    // The port is -1 if the address names none, and then nothing is added. Host "arena" with port
    // 8443 gives "arena-8443" and the folder "at-arena-8443". The colons of an IPv6 host become
    // dashes, to suit a folder name.
    const QString name = url.host().replace(':', '-') + (url.port() > 0 ? "-" + QString::number(url.port()) : "");
    return play({.server = url.toString(QUrl::StripTrailingSlash),
                 .applicationFolder = content + "/app",
                 .dataFolder = data + "/at-" + name,
                 .sockets = sockets});
}

// The ways to start the program, each with what can be said besides. Who forgets --tour shouldn't find themselves in
// the local game.
QString misplacedAmong(const QStringList& said)
{
    // The first word of each row names the way, and the first row whose word was said decides.
    // Hence "server" stands before "data": --server with --data is judged by the row that allows
    // both. With --tour and --seed the third row is found, which lacks "seed", so the answer is
    // "--seed means nothing with --tour." A lone --only finds no row and means nothing "by
    // itself". Without options the loop has nothing to refuse.
    const QStringList ways[]{{"monkey", "only", "jobs", "seed", "diaries", "walker"},
                             {"taps", "only", "jobs", "walker"},
                             {"tour", "only", "jobs", "accent", "walker"},
                             {"server", "sockets", "data"},
                             {"data"}};
    const auto way = std::ranges::find_if(ways, [&](const QStringList& way) { return said.contains(way.first()); });
    for (const QString& name : said)
        if (way == std::end(ways) || !way->contains(name))
            return QString("--%1 means nothing %2.")
                .arg(name, way == std::end(ways) ? "by itself" : "with --" + way->first());
    return {};
}

} // namespace

int main(int argc, char** argv)
{
    // Out here the folder lasts until main() returns, longer than the application that uses it. It
    // is made only if emplace() is called below.
    std::optional<QTemporaryDir> runtimeFolder;
    // What needs no window runs on a machine without a display, too.
    if (std::any_of(argv, argv + argc, [](const QByteArray& word) {
            return word.startsWith("--tour") || word.startsWith("--monkey") || word.startsWith("--taps") ||
                   word == "--help" || word == "-h";
        })) {
        // Qt picks its platform plugin while the application object is built, so this must be set
        // before that. The option parser runs only afterwards, which is why the raw words are
        // searched here, by their beginnings, so that "--tour=DIR" is found too.
        qputenv("QT_QPA_PLATFORM", "offscreen");
        qputenv("SDL_AUDIODRIVER", "dummy");
        // Qt complains if there is none, as where nobody has logged in.
        if (qEnvironmentVariableIsEmpty("XDG_RUNTIME_DIR"))
            qputenv("XDG_RUNTIME_DIR", QFile::encodeName(runtimeFolder.emplace().path()));
    }
    QGuiApplication application(argc, argv);
    // Qt builds the default data folder from this name, so it must be set before the "data" option
    // is made.
    QGuiApplication::setApplicationName("Quillmoor");

    const QCommandLineOption server("server", "Play against a live server.", "URL");
    const QCommandLineOption sockets("sockets", "Where a live server's chat and clan board are, if elsewhere.", "URL");
    const QCommandLineOption data("data", "Keep saved games and downloads in this folder.", "DIR",
                                  QStandardPaths::writableLocation(QStandardPaths::AppDataLocation));
    const QCommandLineOption tour("tour", "Write a picture of every screen, without a window.", "DIR");
    const QCommandLineOption only("only", "On the tour, only the screens whose name has this word.", "WORD");
    const QCommandLineOption jobs("jobs", "On the tour, so many screens at once.", "N",
                                  QString::number(QThread::idealThreadCount()));
    const QCommandLineOption accent("accent", "On the tour, what a live server may do: \"text\" or \"null\".", "HABIT");
    const QCommandLineOption monkey("monkey", "Play without sense for so many steps, while the server goes mad.", "N");
    const QCommandLineOption seed("seed", "What the monkeys' chance begins with.", "N", "1");
    const QCommandLineOption diaries("diaries", "Where those who find a fault leave what they did.", "DIR",
                                     QGuiApplication::applicationDirPath() + "/../monkeys");
    const QCommandLineOption taps("taps", "Press every button twice in a hurry, and lose the replies.");
    // Together with --monkey, --taps or --tour it chooses the walking branch of that way instead
    // of the one that reports success or failure.
    QCommandLineOption walker("walker");
    walker.setFlags(QCommandLineOption::HiddenFromHelp);
    const QList all{server, sockets, data, tour, only, jobs, accent, monkey, seed, diaries, taps, walker};
    QCommandLineParser options;
    options.addHelpOption();
    options.addOptions(all);
    options.process(application);
    // Both checks have run before the loop begins; if both find something, the one from faultIn()
    // is told.
    for (const QString& fault : {faultIn(options, all), misplacedAmong(options.optionNames())})
        if (!fault.isEmpty())
            return refuse(fault);
    fileShelvesAreOpen = options.isSet(tour) || options.isSet(monkey) || options.isSet(taps);

    const QString content = QDir::cleanPath(QGuiApplication::applicationDirPath() + "/../content");
    const QHash<QString, Habit> habits{{"", Habit::None}, {"text", Habit::Text}, {"null", Habit::Null}};
    // The lookup for the plan below would quietly answer a default for an unknown word, so such a
    // word has to be refused first.
    if (!habits.contains(options.value(accent)))
        return refuse("There is no such accent: " + options.value(accent));
    const TourPlan plan{content, options.value(tour), options.value(only), options.value(jobs).toInt(),
                        habits[options.value(accent)]};
    if (options.isSet(monkey)) {
        const MonkeyPlan outings{content,
                                 options.value(diaries),
                                 options.value(only),
                                 options.value(monkey).toInt(),
                                 options.value(seed).toUInt(),
                                 options.value(jobs).toInt()};
        if (!options.isSet(walker))
            return sendMonkeys(outings) ? 0 : 1;
        walkForMonkeys(outings);
        return 0;
    }
    if (options.isSet(taps)) {
        if (!options.isSet(walker))
            return tapEverywhere(options.value(only), options.value(jobs).toInt()) ? 0 : 1;
        walkToTap(content);
        return 0;
    }
    // Walkers for monkeys and taps have returned above, and misplacedAmong() refuses a walker
    // without one of the three ways, so one that gets here belongs to the tour.
    if (options.isSet(walker)) {
        walkForTour(plan);
        return 0;
    }
    if (options.isSet(tour))
        return takeTour(plan) ? 0 : 1;
    // A relative folder is resolved once, against the working directory at the start, so every
    // path built from it is absolute.
    const QString dataFolder = QDir(options.value(data)).absolutePath();
    if (options.isSet(server))
        return playLive(options.value(server), options.value(sockets), content, dataFolder);
    return playLocally(content, dataFolder);
}
