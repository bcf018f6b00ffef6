/*
 * Holds the small messages and notices that lie over the other screens. Toasts and the bell let
 * taps through and first look for a free place: a list of offsets is tried against the visible
 * texts and buttons of the screens, topmost first. The toast then waits on a frame for as long as
 * its text takes to read. The other popups stay until a button closes them, though a confirmation
 * also withdraws itself when its subject changes.
 */
#include "app/popups/Notices.h"

#include "Storage/Character.h"
#include "platform/display/QuickTaps.h"
#include "platform/display/Stage.h"
#include "platform/io/Desktop.h"
#include "platform/text/TextField.h"

#include <ranges>

namespace {

constexpr QRectF stageSize(0, 0, 1920, 1080), toastPlace(524, 3, 776, 72), bellPlace(640, 460, 640, 100);

enum class Spare { Words, WordsAndButtons };

// Whether any of these lie there. A button as large as the stage is a background.
bool isTaken(const QRectF& place, Spare what, const Clip& clip)
{
    const Clip& stage = Stage::current().root;
    // A hidden clip gets an empty rectangle, which intersects nothing, so its children aren't
    // looked at either.
    const QRectF bounds = clip.isVisible() ? clip.boundsIn(stage) : QRectF();
    if (!bounds.intersects(place))
        return false;
    if (const TextField* words = TextField::of(clip)) {
        const double air = words->settings().format.size * 0.35; // above and below the letters
        // Measures the drawn text and not the field, which may be far larger. At a size of 20, 7
        // units come off above and below.
        return words->toStage().mapRect(words->drawing()->bounds.adjusted(0, air, 0, -air)).intersects(place);
    }
    // A background button doesn't count itself, but the search goes on into its children.
    if (what == Spare::WordsAndButtons && hasListener(clip, Event::Click) && !bounds.contains(stageSize))
        return true;
    return std::ranges::any_of(clip.children(), std::bind_front(isTaken, place, what));
}

bool isTakenByScreens(const QRectF& place, Spare what, const Clip& screens)
{
    for (const Clip& screen : screens.children() | std::views::reverse) {
        if (isTaken(place, what, screen))
            return true;
        // Asked only after the screen itself has been searched, since its own words and buttons
        // still count.
        if (screen.isVisible() && screen.boundsIn(Stage::current().root).contains(stageSize))
            return false; // it covers the others, or dims them
    }
    return false;
}

bool isTakenByToasts(const QRectF& place, const Clip& toasts)
{
    return std::ranges::any_of(toasts.children(), [&](const Clip& toast) {
        // A toast's position is its offset from toastPlace, as the constructor of Messages sets
        // it, so moving the rectangle by it gives the place it takes.
        return toast.className() == "Messages" && toastPlace.translated(toast.position()).intersects(place);
    });
}

// In a few rows from `start` down.
std::vector<QPointF> placesBesideToasts(QPointF start, const Clip& toasts)
{
    constexpr int rows = 5;
    std::vector<QPointF> offsets;
    // toastPlace ends at 3 + 72 = 75, so the rows start at offsets 0, 75, 150, 225 and 300 and
    // leave 3 units between toasts.
    for (int row = 0; row < rows; ++row)
        if (const QPointF offset = start + QPointF(0, row * toastPlace.bottom());
            !isTakenByToasts(toastPlace.translated(offset), toasts))
            offsets.push_back(offset);
    // Never empty, because freePlace falls back on the front. With all rows taken, the toast lies
    // over another at `start`.
    return offsets.empty() ? std::vector{start} : offsets;
}

// In the middle of the stage, or beside it.
std::vector<QPointF> placesOfTheBell()
{
    std::vector<QPointF> offsets;
    // The order is the preference: the middle first, then a full width of the bell to either side,
    // then half of it. 640 aside still ends at the stage's edge, 1280 + 640 = 1920.
    for (const double down : {0, 120, -120, 240})
        for (const double aside : {0, 640, -640, 320, -320})
            offsets.emplace_back(aside, down);
    return offsets;
}

// The first at which a message covers nothing that one reads or taps; or else nothing that one reads.
QPointF freePlace(const QRectF& message, const std::vector<QPointF>& offsets, const Clip& screens)
{
    for (const Spare what : {Spare::WordsAndButtons, Spare::Words})
        for (const QPointF& offset : offsets)
            if (!isTakenByScreens(message.translated(offset), what, screens))
                return offset;
    return offsets.front();
}

// The toast's own frames leave time for one word; a sentence has to be noticed, and read.
int timeToRead(const QString& text)
{
    // In milliseconds, 60 for each character after the fifth: 25 characters give 1200, five or
    // fewer give 0, and from 72 on it stays at 4000. The size is signed, so a short text goes
    // below zero and is clamped.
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

Messages::Messages(Main& main, const QString& text, const Clip& layer, QPointF start) : Screen(main, "Messages")
{
    // Before the search for a place, so that the row of the dropped toast is free again.
    dropSame(layer, text);
    clip.setPointerEnabled(false);
    clip.setScale(2);
    const QPointF place = freePlace(toastPlace, placesBesideToasts(start, layer), main.loader);
    clip.moveTo(place.x(), place.y());
    // Set at once, as dropSame compares this property; the visible text follows only at frame 16.
    clip.setProperty("text", text);
    atFrame(16, [this, text] { clip["msgTxt"].setText(text); });
    // The movie rests here until leave() lets it play on to frame 49, where the toast is
    // destroyed.
    atFrame(40, [this, text] {
        clip.stop();
        after(timeToRead(text), &Messages::leave);
    });
    atFrame(49, &Messages::destroy);
    clip.gotoAndPlay("show");
}

Main::Hold Messages::hold()
{
    // The toast lasts at least as long as the caller keeps this pointer. Only its lifetime
    // matters; the value is never read.
    const auto held = std::make_shared<bool>();
    holder = held;
    return held;
}

void Messages::leave()
{
    // While somebody holds the toast, this asks again every 100 ms.
    if (holder.expired())
        clip.play();
    else
        after(100, &Messages::leave);
}

Popup_msg::Popup_msg(Main& main, const QString& text) : Screen(main, "Popup_msg")
{
    clip.setPointerEnabled(false);
    clip.setScale(1.9);
    const QPointF place = freePlace(bellPlace, placesOfTheBell(), main.loader);
    clip.moveTo(place.x(), place.y());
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
    // Taken before the words move into the pane, while both still lie where the art has them. The
    // pane gets the area that covers the two.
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

// Remembers the element under the pointer at the time of asking and when it last changed, so that
// a yes can't apply to something that has become different since.
Confirmation::Confirmation(Main& main, const QString& question, Main::Action confirmed)
    : Screen(main, "Confirmation"), subject(Stage::current().elementAt(Stage::current().pointer())),
      lastChange(lastChangeAt(subject))
{
    clip["txtMc.txt"].setText(question);
    onClick(clip["btn_close"], &Confirmation::destroy);
    onClick(clip["btn_confirm"], [this, confirmed] {
        // Checked once more at the click, since a change may have come after the last frame's
        // check. If it closes the box, the action must not run.
        withdrawIfOutdated();
        if (isClosed())
            return;
        destroy();
        confirmed();
    });
    scope.eachFrame([this] { withdrawIfOutdated(); });
}

void Confirmation::withdrawIfOutdated()
{
    if (lastChangeAt(subject) <= lastChange)
        return;
    main.showMessage("This has changed meanwhile. Please look again.");
    destroy();
}

Update::Update(Main& main) : Screen(main, "Update")
{
    fitPopupBox(clip);
    onClick(clip["btn_site"], [this] {
        this->main.openWebPage("download");
        // The page is opened once; further clicks on this button do nothing.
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
    if (Character.sessionkey.isEmpty()) // as when an account was to be made
        clip["btn_logout.txt"].setText("Back");
    onClick(clip["btn_logout"], [this] {
        confirm("The server hasn't answered yet. If you leave now, what you did last may be lost.",
                [&main = this->main] { main.logout(); });
    });
}

void fitPopupBox(const Clip& popup)
{
    popup.moveTo(55, 55);
    popup.setWidth(1950);
    popup.setHeight(1100);
    keepFromTaps(popup["bg"]);
}
