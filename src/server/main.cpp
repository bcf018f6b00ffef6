// The local server alone, for several games to meet on.
#include "server/LocalServer.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QStandardPaths>
#include <QTextStream>

int main(int argc, char** argv)
{
    QCoreApplication application(argc, argv);
    const QCommandLineOption port("port", "The port on 127.0.0.1; by default a free one.", "N", "0");
    const QCommandLineOption data("data", "Where the saved games are kept.", "DIR",
                                  QStandardPaths::writableLocation(QStandardPaths::AppDataLocation));
    const QCommandLineOption date("date", "The day on which its clock starts, in place of the real time.",
                                  "YYYY-MM-DD");
    QCommandLineParser parser;
    parser.setApplicationDescription("Quillmoor's local game server. Prints its address once it listens.");
    parser.addHelpOption();
    parser.addOptions({port, data, date});
    parser.process(application);

    bool isPort = false;
    const quint16 portNumber = parser.value(port).toUShort(&isPort);
    const QDate firstDay = QDate::fromString(parser.value(date), Qt::ISODate);
    if (!isPort || parser.isSet(date) != firstDay.isValid() || parser.value(data).isEmpty() ||
        !parser.positionalArguments().isEmpty())
        parser.showHelp(2);

    const LocalServer server({.contentFolder = application.applicationDirPath() + "/../content/server",
                              .dataFolder = parser.value(data),
                              .port = portNumber,
                              .begin = firstDay.startOfDay()});
    if (!server.error().isEmpty()) {
        QTextStream(stderr) << server.error() << Qt::endl;
        return 1;
    }
    QTextStream(stdout) << server.url() << Qt::endl;
    return application.exec();
}
