/*
 * Lets words rise from a place on the stage and vanish after a fixed height. add() finds them a
 * free course and queues them; each frame, rise() removes those that have arrived, moves the
 * others and lets waiting ones start where there is room. Height is reckoned from the clock, so
 * slow frames don't slow the words.
 */
#include "multiplayer/battle/RisingWords.h"

#include "platform/display/Stage.h"
#include "platform/time/Clock.h"

namespace {

constexpr int timeOfRise = 1500;
constexpr double heightOfRise = 200;

// A face at the end of the way is left free by beginning lower, one in the middle by going beside it.
void passBy(const QRectF& face, const Clip& clip, const QRectF& room)
{
    constexpr double mostDown = 60;
    const QRectF way = room.translated(clip.position()).adjusted(0, -heightOfRise, 0, 0);
    if (!way.intersects(face))
        return;
    // Each is the distance that just clears the face. With the top of the way at 100 and the
    // face's bottom at 140, the words drop by 40; with the bottom at 180 it would be 80, over the
    // limit, so they go sideways.
    const double down = face.bottom() - way.top(), left = way.right() - face.left(), right = face.right() - way.left();
    // Left is taken only if it stays on the stage, and then if it is shorter or the right has no
    // room.
    const bool goesLeft = way.left() >= left && (left < right || way.right() + right > Stage::width);
    if (down <= mostDown)
        clip.setY(clip.y() + down);
    else
        clip.setX(clip.x() + (goesLeft ? -left : right));
}

} // namespace

Clip makeWords(Main& main, const combat::Words& words)
{
    const Clip clip = main.create(words.isHealing ? "healing" : "damagedeal");
    clip["txt"].changeText([&](movie::Text& settings) {
        if (words.color)
            settings.format.color = QColor::fromRgb(*words.color);
        settings.format.italic = words.isItalic;
    });
    clip["txt"].setText(words.text);
    return clip;
}

RisingWords::RisingWords(Clip itsScene) : scene(std::move(itsScene))
{
    scope.eachFrame([this] { rise(); });
}

RisingWords::~RisingWords()
{
    // Waiting words haven't been added to the scene yet, so only the rising ones need removing.
    for (const Rising& text : rising)
        text.clip.removeFromParent();
}

void RisingWords::add(const Clip& clip, QPointF place, const QRectF& face)
{
    const Clip words = clip["txt"];
    clip.stop();
    clip.setPointerEnabled(false);
    clip.moveTo(place.x(), place.y());

    QRectF room({}, QSizeF(words.textSize().width() + 20, words.textSettings().format.size + 2));
    room.moveCenter(words.boundsIn(clip).center());
    passBy(face, clip, room);
    clip.setX(std::max(-room.left(), std::min(clip.x(), Stage::width - room.right()))); // wholly on the stage
    // The height is noted after passBy(), since the rise is counted from the lowered place.
    waiting.push_back({clip, room, clip.y()});
    rise();
}

// All rise at one speed, so those that begin apart stay apart. Whoever has waited for longer goes first, also past
// those who stand lower.
void RisingWords::letWaitingRise()
{
    std::vector<QRectF> taken, promised;
    for (const Rising& text : rising)
        taken.push_back(text.place());
    std::erase_if(waiting, [&](Rising& text) {
        const QRectF place = text.place(), way = place.adjusted(0, -heightOfRise, 0, 0);
        const auto covers = [](const QRectF& area) {
            return [&area](const QRectF& other) { return other.intersects(area); };
        };
        // Words wait if a rising text covers their place now, or if their way up would cross the
        // place of one that has waited longer.
        if (std::ranges::any_of(taken, covers(place)) || std::ranges::any_of(promised, covers(way))) {
            promised.push_back(place);
            return false;
        }
        taken.push_back(place);
        // Set before the copy into `rising`, as risen() counts from it.
        text.since = Clock::instance().now();
        scene.add(text.clip);
        rising.push_back(text);
        return true;
    });
}

double RisingWords::risen(const Rising& text)
{
    // Halfway through the time, at 750 of 1500, this is 100.
    return heightOfRise * double(Clock::instance().now() - text.since) / timeOfRise;
}

void RisingWords::rise()
{
    // Words join at the back as they start and all take equally long, so the front one is done
    // first and the search can stop there.
    while (!rising.empty() && risen(rising.front()) >= heightOfRise) {
        rising.front().clip.removeFromParent();
        rising.pop_front();
    }
    for (const Rising& text : rising)
        text.clip.setY(std::round(text.startY - risen(text)));
    letWaitingRise();
}
