/*
 * Shows a version and its news as HTML in a scrolling pane, built once from the screen's own text
 * and scroll bar.
 */
#include "pvp/NewsBoard.h"

namespace pvp {

// The pane takes the room of the text and its bar.
NewsBoard::NewsBoard(Screen& screen) : ScreenPart(screen)
{
    const Clip bar = announcementMC["scrollBar"];
    // Measured before `words` moves into the pane, while both still share one parent.
    const QRectF room = words.boundsIn(announcementMC) | bar.boundsIn(announcementMC);
    pane.emplace(room.size(), bar);
    pane->setDirections(Qt::Vertical);
    announcementMC.add(pane->clip).moveTo(room.x(), room.y());
    pane->content.add(words).moveTo(0, 0);
    onClick(announcementMC["btn_close"], [this] { hide(); });
    hide();
}

void NewsBoard::write(const QString& version, const QString& html)
{
    announcementMC["version_txt"].setText(version);
    words.setHtml(html);
    // New text can change the height to be scrolled.
    pane->update();
}

void NewsBoard::show()
{
    announcementMC.show();
}

void NewsBoard::hide()
{
    announcementMC.hide();
}

} // namespace pvp
