/*
 * Brings a game to a chosen state, then tries taps in it and notes what they do to the screen and
 * to the server's books. The constructor plays the steps and the leading taps, then clears what
 * was heard and starts recording calls, so later findings belong to the attempt alone. Each aim
 * notes the buttons there at that moment, and whatCameUp compares the present ones with them, so
 * it has to be asked after the tap and before the next aim.
 */
#include "tour/Attempt.h"

#include "Storage/Character.h"
#include "platform/display/Element.h"
#include "platform/display/QuickTaps.h"
#include "platform/draw/Renderer.h"
#include "platform/text/TextField.h"

#include <QRegularExpression>

namespace {

constexpr int timeToAct = 2000;

QString wordsIn(const Clip& clip)
{
    QString words = TextField::of(clip) ? clip.text() : QString();
    for (const Clip& child : clip.children())
        if (child.isVisible())
            words += wordsIn(child);
    return words;
}

// Rows of a list differ in their number, and a purse in what is in it.
QString kindOf(const Clip& button)
{
    // Digits, dots and commas go from path and words alike, so buttons ending in slot_0 and slot_2
    // are of one kind if their screens say the same.
    static const QRegularExpression digits("[\\d.,]+");
    Clip screen = button;
    while (screen.parent() && !screen.owner())
        screen = screen.parent();
    return QString(button.path() + ' ' + wordsIn(screen)).remove(digits);
}

QImage lookUnderHand(const Clip& clip, QPointF point)
{
    constexpr int reach = 100; // in pixels
    // Moves the tapped point to the middle of the picture: a point at 340, 250 is shifted by -240,
    // -150 and lands at 100, 100.
    const QTransform window = QTransform::fromTranslate(reach - point.x(), reach - point.y());
    return drawClip(clip, {2 * reach, 2 * reach}, clip.element()->toStage() * window);
}

} // namespace

Attempt::Attempt(const QString& contentFolder, const Registry::Steps& steps, const QStringList& taps)
    : Playthrough(contentFolder)
{
    steps(*this);
    server.restoreAll();
    player = Character.char_id;
    main().catchUp().ask(); // a view may make believe that the character has more
    settle();
    // Taken before the taps, so that closeWhatCameUp also closes the screens that these open.
    screensAtFirst = main().loader.children();
    for (const QString& button : taps)
        tap(button);
    heard.clear();
    server.recordCalls();
}

std::optional<QPointF> Attempt::aimAt(const QString& path)
{
    std::optional<QPointF> aim;
    known.clear();
    // The loop runs on after a match, because known needs every button. If a button of that path
    // has no point in reach, the next one of the same path is tried.
    for (const Clip& button : buttons()) {
        known.insert(button.path());
        if (button.path() == path && !aim)
            aim = pointOn(button);
    }
    return aim;
}

bool Attempt::tap(const QString& button)
{
    const auto point = aimAt(button);
    if (point) {
        click(*point);
        listen(timeToAct);
    }
    return point.has_value();
}

// Only what stands in a numbered row moves up under the hand. A switch looks different itself once it is tapped.
bool Attempt::tapTwice(const QString& path, const std::function<void()>& between)
{
    const auto point = aimAt(path);
    if (!point)
        return false;
    // Matches a path whose last part ends in a digit, or the part before it: "row_3" and
    // "row_3.btn_buy", but not "row_3.box.btn_buy".
    static const QRegularExpression inARow("\\d(\\.\\w+)?$");
    const std::vector<Clip> all = buttons();
    // The search can be dereferenced unchecked because aimAt has just found this path among the
    // same buttons.
    const Clip button = *std::ranges::find(all, path, &Clip::path), row = button.parent();
    const bool mayMove = path.contains(inARow) && !takesQuickTaps(button);
    const auto look = [&](const Clip& clip) { return mayMove ? lookUnderHand(clip, *point) : QImage(); };

    // If the button can't move, these pictures are empty and equal, so hasMoved stays false and so
    // does the answer.
    const QImage itself = look(button), before = look(row);
    QImage after;
    bool hasMoved = false;
    clickTwice(*point, [&] {
        between();
        after = look(row);
        // The row has changed while the button still shows and looks as before: something else has
        // come to stand under the hand.
        hasMoved = after != before && button.isShown() && look(button) == itself;
    });
    const bool meetsAnother = hasMoved && look(row) != after;
    wait(timeToAct);
    return meetsAnother;
}

bool Attempt::repeat(const QStringList& taps)
{
    closeWhatCameUp();
    // Goes back from the last tap to the nearest one in reach. Of A, B and C, if C is hidden and B
    // isn't, B and C are tapped. The first tap is tried without this check, and a failed tap ends
    // the row.
    qsizetype first = taps.size() - 1;
    while (first > 0 && !aimAt(taps[first]))
        --first;
    return std::ranges::all_of(taps.mid(first), std::bind_front(&Attempt::tap, this));
}

void Attempt::listen(int milliseconds)
{
    constexpr int shortest = 500; // no words go sooner
    // With 2000 it looks five times, at 0, 500, 1000, 1500 and 2000, and has waited 2500 by the
    // end. A message keeps the ledger of its first appearance.
    for (int passed = 0; passed <= milliseconds; passed += shortest) {
        for (const QString& words : told())
            if (!heard.contains(words))
                heard[words] = ledger();
        wait(shortest);
    }
}

Ledger Attempt::ledger() const
{
    return ledgerOf(server.books(), player);
}

QStringList Attempt::requests() const
{
    QStringList names;
    for (const QString& line : server.heardSince(0))
        if (!line.endsWith(" null"))
            names << line.section(' ', 0, 0);
    names.removeDuplicates();
    return names;
}

std::map<QString, QString> Attempt::whatCameUp()
{
    std::map<QString, QString> found;
    for (const Clip& button : buttons())
        if (const QString path = button.path(); !known.contains(path) && pointOn(button))
            found.emplace(path, kindOf(button));
    return found;
}

bool Attempt::isCovered()
{
    const Clip layers = main().loader.parent();
    return layers["loaderMC"].childCount() + layers["reconnect"].childCount() > 0;
}

void Attempt::closeWhatCameUp()
{
    for (const Clip& screen : main().loader.children())
        if (screen.owner() && std::ranges::find(screensAtFirst, screen) == screensAtFirst.end())
            screen.owner()->destroy();
    wait(timeToAct);
}
