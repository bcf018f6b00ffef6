#include "platform/io/Files.h"
#include "support/Checkout.h"

#include <QDirIterator>
#include <gtest/gtest.h>

namespace {

// A room may include its own headers and those of lower floors. Rooms that aren't named hold screens.
int floorOf(const QString& room)
{
    static const QHash<QString, int> floors{{"platform", 0}, {"Storage", 1},  {"net", 2},  {"server", 2},
                                            {"app", 3},      {"assembly", 5}, {"tour", 6}, {"main.cpp", 7}};
    return floors.value(room, 4);
}

bool mayInclude(const QString& room, const QString& header)
{
    static const QStringList doors{"app/Main.h", "app/LauncherState.h", "app/tasks/ITask.h"};
    const QString other = header.section('/', 0, 0);
    if (other == "server")
        return room == "server" || floorOf(room) > floorOf("assembly");
    return floorOf(other) <= floorOf(room) || (doors.contains(header) && room != "platform" && room != "server");
}

TEST(Rooms, CallsGoDownwards)
{
    const QDir sources(inCheckout("src"));
    const QRegularExpression include("^#include \"(.+)\"", QRegularExpression::MultilineOption);
    int seen = 0;
    for (QDirIterator file(sources.path(), {"*.h", "*.cpp"}, QDir::Files, QDirIterator::Subdirectories);
         file.hasNext();) {
        const QString path = sources.relativeFilePath(file.next());
        for (const QRegularExpressionMatch& line : include.globalMatch(*files::read(file.filePath()))) {
            ++seen;
            EXPECT_TRUE(mayInclude(path.section('/', 0, 0), line.captured(1)))
                << qPrintable(path + " includes " + line.captured(1));
        }
    }
    EXPECT_GT(seen, 0);
}

} // namespace
