// moviec: compiles art/ into the movies of the content folder.
#include "moviec/Build.h"
#include "moviec/Desk.h"
#include "moviec/assets/Sheet.h"
#include "moviec/screens/Show.h"
#include "platform/CommandLine.h"
#include "platform/io/Files.h"

#include <QCryptographicHash>
#include <QDir>
#include <QGuiApplication>

#include <cstdio>

namespace {

using namespace moviec;

// Another compiler may make other movies of the same art.
QByteArray ownDigest()
{
    // The path of the program is known only once the application object exists, so this can't run
    // before main has made it.
    QFile program(QCoreApplication::applicationFilePath());
    program.open(QIODevice::ReadOnly);
    return QCryptographicHash::hash(program.readAll(), QCryptographicHash::Md5);
}

int compile(const Folders& folders)
{
    std::vector<Job> jobs;
    for (const auto jobsOf : {screenJobs, assetJobs})
        std::ranges::move(jobsOf(folders), std::back_inserter(jobs));
    const BuildReport report = build(folders, jobs, ownDigest());
    for (const QString& error : report.errors)
        std::fprintf(stderr, "%s\n", qUtf8Printable(error));
    return report.errors.isEmpty() ? 0 : 1;
}

int writeSheet(const Folders& folders, const QString& file)
{
    // The sheet is drawn from the movies in the content folder, so they are compiled first. After
    // an error there is no sheet, as it could show movies that are missing or out of date.
    if (compile(folders) != 0)
        return 1;
    if (!files::writePicture(file, contactSheet(folders.content)))
        throw Error(file, 0, "can't be written");
    return 0;
}

int showScreen(const Folders& folders, const QString& file)
{
    Sources sources(folders.art);
    // The desk is built on the sources, which are declared before it and so are destroyed after
    // it.
    Desk desk(sources, folders.content);
    // The file is given as seen from the working directory and passed on as seen from the art
    // folder: with the art in /q/art, /q/art/a/b becomes a/b.
    const QString belowArt = QDir(folders.art).relativeFilePath(QFileInfo(file).absoluteFilePath());
    // The pictures go beside the content folder: build/content leads to build/show.
    for (const QString& picture : screens::show(desk, belowArt, QDir::cleanPath(folders.content + "/../show")))
        std::puts(qUtf8Printable(picture));
    return 0;
}

} // namespace

int main(int argc, char** argv)
{
    // Has to be set before the application is constructed, which picks its platform then. This way
    // drawing needs no display.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);

    // The defaults expect the program two folders below the checkout.
    const QString checkout = QCoreApplication::applicationDirPath() + "/../..";
    const QCommandLineOption art("art", "The art to compile.", "folder", QDir::cleanPath(checkout + "/art"));
    const QCommandLineOption content("content", "Where the movies go.", "folder",
                                     QDir::cleanPath(checkout + "/build/content"));
    const QCommandLineOption show("show", "Draws each labelled frame of a screen into build/show.", "file");
    const QCommandLineOption sheet("sheet", "Also writes a contact sheet of the generated pictures.", "file.png");
    QCommandLineParser arguments;
    arguments.setApplicationDescription("Compiles Quillmoor's art into movies.");
    arguments.addHelpOption();
    arguments.addOptions({art, content, sheet, show});
    // Answers --help and unknown options by itself and ends the program then.
    arguments.process(application);
    if (const QString fault = faultIn(arguments, {art, content, sheet, show}); !fault.isEmpty()) {
        std::fprintf(stderr, "%s\n", qUtf8Printable(fault));
        return 1;
    }

    const Folders folders{arguments.value(art), arguments.value(content)};
    // Errors that the build reports are printed by compile, while an Error that is thrown ends
    // here. Both lead to the exit code 1.
    try {
        // With both options given, --sheet goes before --show. Only --show compiles nothing: it
        // works from the art and the content folder as they are.
        if (arguments.isSet(sheet))
            return writeSheet(folders, arguments.value(sheet));
        if (arguments.isSet(show))
            return showScreen(folders, arguments.value(show));
        return compile(folders);
    } catch (const Error& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
