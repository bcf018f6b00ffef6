/*
 * Collects rankings under their page and title as they are constructed, and turns those of one
 * page into HTML, calling each one's function afresh on every request.
 */
#include "server/PageBoard.h"

#include <map>

namespace server {
namespace {

// By page and title.
std::map<std::pair<QString, QString>, PageBoard::Rows>& pageBoards()
{
    // Boards may be constructed as globals in any order, so the map is made on its first use.
    static std::map<std::pair<QString, QString>, PageBoard::Rows> boards;
    return boards;
}

} // namespace

PageBoard::PageBoard(const QString& page, const QString& title, Rows rows, const char* file)
{
    claimName("boards", page + '/' + title, file);
    pageBoards()[{page, title}] = rows;
}

QString PageBoard::htmlOf(Call& call, const QString& page)
{
    QString html;
    for (const auto& [place, rows] : pageBoards()) {
        if (place.first != page)
            continue;
        html += "<h2>" + place.second.toHtmlEscaped() + "</h2><ol>";
        // Names come from players, so they are escaped; the score is forced into a number.
        for (const Value& row : rows(call))
            html += "<li>" + row[0].toString().toHtmlEscaped() + "<b style=\"float:right\">" +
                    QString::number(row[1].toInt64()) + "</b></li>";
        html += "</ol>";
    }
    return html;
}

} // namespace server
