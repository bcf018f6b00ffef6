#include "support/Checkout.h"

#include <QRegularExpression>
#include <gtest/gtest.h>

namespace {

const QString rulesRoom = "Combat/rules";

QString roomOf(const QString& path)
{
    return path.startsWith(rulesRoom + '/') ? rulesRoom : path.section('/', 0, 0);
}

// A room may include its own headers and those of lower floors. Rooms that aren't named hold screens.
int floorOf(const QString& room)
{
    static const QHash<QString, int> floors{{"build", 0},    {"platform", 0}, {"legacy", 1},  {"Storage", 2},
                                            {rulesRoom, 3},  {"net", 4},      {"server", 4},  {"app", 5},
                                            {"assembly", 7}, {"tour", 8},     {"main.cpp", 9}};
    return floors.value(room, 6);
}

bool mayInclude(const QString& room, const QString& header)
{
    static const QStringList doors{"app/Main.h", "app/tasks/ITask.h"};
    static const QStringList doorless{"platform", "legacy", "server"};
    const QString other = roomOf(header);
    if (other == "server")
        return room == "server" || floorOf(room) > floorOf("assembly");
    return floorOf(other) <= floorOf(room) || (doors.contains(header) && !doorless.contains(room));
}

// The rules run on the server too, for many fighters at once: they know no clip, no clock, no file and no one player.
bool rulesMayKnow(const QString& header)
{
    static const QRegularExpression known(R"(^(Combat/rules/|platform/data/|platform/Result\.h|Storage/))");
    static const QRegularExpression thePlayers(R"(^Storage/(Character\.h|player/))");
    return header.contains(known) && !header.contains(thePlayers);
}

// For each file below src/, the project's headers that it names.
QMap<QString, QStringList> readIncludes()
{
    const QRegularExpression include("^#include \"(.+)\"", QRegularExpression::MultilineOption);
    QMap<QString, QStringList> includes;
    for (const auto& [path, text] : readCode().toStdMap())
        for (const QRegularExpressionMatch& line : include.globalMatch(text))
            includes[path] << line.captured(1);
    EXPECT_FALSE(includes.isEmpty());
    return includes;
}

TEST(Rooms, CallsGoDownwards)
{
    for (const auto& [path, headers] : readIncludes().toStdMap())
        for (const QString& header : headers)
            EXPECT_TRUE(mayInclude(roomOf(path), header)) << qPrintable(path + " includes " + header);
}

TEST(Rooms, TheBattlesRulesKnowOnlyDataEvenThroughOtherHeaders)
{
    const QMap<QString, QStringList> includes = readIncludes();
    QStringList reached = includes.keys().filter(QRegularExpression('^' + rulesRoom + '/'));
    for (int next = 0; next < reached.size(); ++next) {
        const QString path = reached[next];
        for (const QString& header : includes[path]) {
            if (!rulesMayKnow(header))
                ADD_FAILURE() << qPrintable("The rules reach " + header + " through " + path);
            else if (!reached.contains(header))
                reached << header;
        }
    }
}

} // namespace
