/*
 * Sends a title and a description to the server and shows the answer as a notice. submit() refuses
 * if either is empty; tellAnswer() serves success and failure alike, preferring the server's own
 * words to the fallback it is given.
 */
#include "pvp/BugReport.h"

#include "pvp/ScreenNotice.h"

namespace pvp {

BugReport::BugReport(Main& main, Clip art, ScreenNotice& notice) : Screen(main, std::move(art)), notice(notice)
{
    onClick(clip["btn_close"], &BugReport::close);
    onClick(clip["btn_submit"], &BugReport::submit);
    clip.hide();
}

void BugReport::open()
{
    clip.show();
}

// What is hidden by a lost connection keeps its words.
void BugReport::close()
{
    for (const char* field : {"title_txt", "desc_txt"})
        clip[field].setText("");
    clip.hide();
}

void BugReport::submit()
{
    const QString title = clip["title_txt"].text(), description = clip["desc_txt"].text();
    if (title.isEmpty() || description.isEmpty())
        return notice.showNotice("Please Input Report Title or Description");
    // Sending neither closes the form nor clears it, so after a failure the same words can be
    // submitted again; just close() empties the fields.
    ask("PvPService.reportBug", asPlayer(title, description), &BugReport::tellAnswer,
        QString("Bug report submitted successfully"))
        .withoutOverlay()
        .otherwise([this](const Value& reply) { tellAnswer("Unknown Error", reply); });
}

void BugReport::tellAnswer(const QString& otherwise, const Value& reply)
{
    const QString said = reply["result"].toString();
    notice.showNotice(said.isEmpty() ? otherwise : said);
}

} // namespace pvp
