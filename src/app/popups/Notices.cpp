#include "app/popups/Notices.h"

#include "platform/io/Desktop.h"

namespace {

// Toasts that show together stand below each other.
double firstFreeRow(const Clip& layer)
{
    constexpr double rowHeight = 110;
    QSet<int> taken;
    for (const Clip& shown : layer.children())
        if (shown.className() == "Messages")
            taken << qRound(shown.y() / rowHeight);
    int row = 0;
    while (taken.contains(row))
        ++row;
    return row * rowHeight;
}

// The toast's own frames leave time for one word; a sentence has to be noticed, and read.
int timeToRead(const QString& text)
{
    return int(std::clamp<qsizetype>(60 * (text.size() - 5), 0, 4000));
}

// A tap that gets the same answer again doesn't pile it up.
void dropSame(const Clip& layer, const QString& text)
{
    for (const Clip& shown : layer.children())
        if (shown.className() == "Messages" && shown.property("text").toString() == text)
            shown.removeFromParent();
}

} // namespace

Messages::Messages(Main& main, const QString& text, const Clip& layer) : Screen(main, "Messages")
{
    dropSame(layer, text);
    clip.setPointerEnabled(false);
    clip.setScale(2);
    clip.setY(firstFreeRow(layer));
    clip.setProperty("text", text);
    atFrame(16, [this, text] { clip["msgTxt"].setText(text); });
    atFrame(40, [this, text] {
        clip.stop();
        after(timeToRead(text), [this] { clip.play(); });
    });
    atFrame(49, &Messages::destroy);
    clip.gotoAndPlay("show");
}

Popup_msg::Popup_msg(Main& main, const QString& text) : Screen(main, "Popup_msg")
{
    clip.setPointerEnabled(false);
    clip.setScale(1.9);
    clip.setProperty("text", text);
    atFrame(14, [this, text] { clip["txt_msg"].setText(text); });
    atFrame(98, &Popup_msg::destroy);
}

GetNotice::GetNotice(Main& main, const QString& text, const QString& title, const QString& className)
    : Screen(main, className)
{
    fitPopupBox(clip);
    clip.setProperty("text", text);
    clip["txt_msg"].setText(text.trimmed());
    if (!title.isEmpty())
        clip["txt_title"].setText(title);
    onClick(clip["btn_close"], &GetNotice::destroy);
    onClick(clip["bg"], &GetNotice::destroy);
}

ClosedNotice::ClosedNotice(Main& main, const QString& title)
    : GetNotice(main, "This isn't available in this version of the game.", title, "ClosedNotice")
{
}

News::News(Main& main, const Value& announcements) : Screen(main, "News")
{
    const Clip words = clip["txt"], bar = clip["scrollBar"];
    const QRectF room = words.boundsIn(clip) | bar.boundsIn(clip);
    pane.emplace(room.size(), bar);
    clip.add(pane->clip).moveTo(room.x(), room.y());
    pane->content.add(words).moveTo(0, 0);
    words.setHtml(announcements.toString());
    pane->setDirections(Qt::Vertical);

    eventHandler.addListener(words, Event::Link, [](Event& link) { desktop::openInBrowser(link.text); });
    onClick(clip["btn_close"], &News::destroy);
    onClick(clip["bg"], &News::destroy);
}

Confirmation::Confirmation(Main& main, const QString& question, Main::Action confirmed) : Screen(main, "Confirmation")
{
    clip["txtMc.txt"].setText(question);
    onClick(clip["btn_close"], &Confirmation::destroy);
    onClick(clip["btn_confirm"], [this, confirmed] {
        destroy();
        confirmed();
    });
}

Update::Update(Main& main) : Screen(main, "Update")
{
    fitPopupBox(clip);
    onClick(clip["btn_site"], [this] {
        this->main.openWebPage("download");
        offClick(clip["btn_site"]);
    });
}

ReconnectNotice::ReconnectNotice(Main& main, Main::Action reconnect) : Screen(main, "ReconnectNotice")
{
    clip["txt_msg"].setText("Connection error, please reconnect.");
    onClick(clip["btn_reconnect"], [this, reconnect] {
        destroy();
        reconnect();
    });
}

void fitPopupBox(const Clip& popup)
{
    popup.moveTo(55, 55);
    popup.setWidth(1950);
    popup.setHeight(1100);
}
