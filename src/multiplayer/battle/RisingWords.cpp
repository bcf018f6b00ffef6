#include "multiplayer/battle/RisingWords.h"

#include "platform/display/Stage.h"
#include "platform/time/Clock.h"

namespace {

constexpr int timeOfRise = 1500;
constexpr double heightOfRise = 200;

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
    for (const Rising& text : rising)
        text.clip.removeFromParent();
}

void RisingWords::add(const Clip& clip, QPointF place)
{
    const Clip words = clip["txt"];
    scene.add(clip);
    clip.stop();
    clip.setPointerEnabled(false);
    clip.moveTo(place.x(), place.y());

    QRectF room({}, QSizeF(words.textSize().width() + 20, words.textSettings().format.size + 2));
    room.moveCenter(words.boundsIn(clip).center());
    clip.setX(std::max(-room.left(), std::min(clip.x(), Stage::width - room.right()))); // wholly on the stage
    rising.push_back({clip, room, clip.y(), Clock::instance().now()});
    makeRoomForNewest();
    rise();
}

// All rise at one speed, so those that are apart now stay apart.
void RisingWords::makeRoomForNewest()
{
    std::vector<QRectF> taken;
    for (auto text = rising.rbegin(); text != rising.rend(); ++text) {
        QRectF room = text->room.translated(text->clip.x(), text->startY - risen(*text));
        const auto covers = [&room](const QRectF& other) { return other.adjusted(0, 1, 0, -1).intersects(room); };
        for (auto other = std::ranges::find_if(taken, covers); other != taken.end();
             other = std::ranges::find_if(taken, covers)) {
            const double push = room.bottom() - other->top();
            room.translate(0, -push);
            text->startY -= push;
        }
        taken.push_back(room);
    }
}

double RisingWords::risen(const Rising& text)
{
    return heightOfRise * double(Clock::instance().now() - text.since) / timeOfRise;
}

void RisingWords::rise()
{
    while (!rising.empty() && risen(rising.front()) >= heightOfRise) {
        rising.front().clip.removeFromParent();
        rising.pop_front();
    }
    for (const Rising& text : rising)
        text.clip.setY(std::round(text.startY - risen(text)));
}
