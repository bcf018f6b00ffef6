/*
 * Puts a group's history into a scrolling pane, newest entry first, and moves it with two buttons.
 * Every `show` goes back to the top.
 */
#include "features/groups/HistoryPane.h"

namespace {

constexpr int historyLineHeight = 44, historyLinesAStep = 10;

// A text has its oldest entry first, each after a break; a list is in its order already.
QString newestEntryFirst(const Value& histories)
{
    if (histories.isList())
        return histories.toStringList().join("<br/>");
    // "<br />a<br />b" splits into an empty piece, "a" and "b"; the empty one is dropped, and the
    // rest becomes "b<br />a<br />".
    QStringList entries = histories.toString().split("<br />");
    if (entries.size() > 1)
        entries.removeFirst();
    std::ranges::reverse(entries);
    return entries.join("<br />") + "<br />";
}

} // namespace

HistoryPane::HistoryPane(Screen& screen, const Clip& words) : ScreenPart(screen), words(words)
{
    // Taken before `words` moves into the pane, since its parent changes then.
    const Clip art = words.parent();
    const QRectF room = art["room"].boundsIn(art);
    pane.setSize(room.size());
    pane.setDirections(Qt::Vertical);
    art.add(pane.clip).moveTo(room.x(), room.y());
    pane.content.add(words).moveTo(0, 0);
    onClick(art["btn_prev"], [this] { scroll(-historyLinesAStep); });
    onClick(art["btn_next"], [this] { scroll(historyLinesAStep); });
}

void HistoryPane::show(const Value& histories)
{
    words.setHtml(newestEntryFirst(histories));
    pane.update();
    pane.scrollTo({});
}

void HistoryPane::scroll(int lines)
{
    // One click moves 10 lines of 44, which is 440.
    pane.scrollTo(pane.position() + QPointF(0, lines * historyLineHeight));
}
