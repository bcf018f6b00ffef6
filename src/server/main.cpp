// The local server alone, for several games to meet on.
#include "platform/CommandLine.h"
#include "server/LocalServer.h"

#include <QCoreApplication>
#include <QStandardPaths>
#include <QTextStream>

namespace {

// Reasons go to stderr, which leaves stdout to the address alone. The 1 becomes the exit code.
int refuse(const QString& reason)
{
    QTextStream(stderr) << reason << Qt::endl;
    return 1;
}

} // namespace

int main(int argc, char** argv)
{
    // Must exist before the options: the default data folder is derived from the application's
    // name.
    QCoreApplication application(argc, argv);
    const QCommandLineOption port("port", "The port on 127.0.0.1; by default a free one.", "PORT", "0");
    const QCommandLineOption data("data", "Where the saved games are kept.", "DIR",
                                  QStandardPaths::writableLocation(QStandardPaths::AppDataLocation));
    const QCommandLineOption date("date", "The day on which its clock starts, in place of the real time.",
                                  "YYYY-MM-DD");
    QCommandLineParser parser;
    parser.setApplicationDescription("Quillmoor's local game server. Prints its address once it listens.");
    parser.addHelpOption();
    parser.addOptions({port, data, date});
    // Ends the program itself for --help and for unknown options.
    parser.process(application);
    if (const QString fault = faultIn(parser, {port, data, date}); !fault.isEmpty())
        return refuse(fault);

    bool isPort = false;
    // Takes 0 to 65535, so 70000, -1 and words are refused. The default 0 passes and asks for a
    // free port.
    const quint16 portNumber = parser.value(port).toUShort(&isPort);
    if (!isPort)
        return refuse("There is no port " + parser.value(port) + ".");
    // Without --date this is an invalid day and is passed on as such; only a day that was given,
    // such as 2026-02-30, is refused for it.
    const QDate firstDay = QDate::fromString(parser.value(date), Qt::ISODate);
    if (parser.isSet(date) && !firstDay.isValid())
        return refuse("There is no day " + parser.value(date) + ": it looks like 2026-12-31.");

    // The content is found from the program's own folder, so the working directory doesn't matter.
    const LocalServer server({.contentFolder = application.applicationDirPath() + "/../content/server",
                              .dataFolder = parser.value(data),
                              .port = portNumber,
                              .begin = firstDay.startOfDay()});
    if (!server.error().isEmpty())
        return refuse(server.error());
    // Qt::endl also flushes, so a program that reads the address through a pipe gets it at once.
    QTextStream(stdout) << server.url() << Qt::endl;
    return application.exec();
}
