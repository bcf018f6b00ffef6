/*
 * Compiles a screen's file for preview and writes pictures of the classes in its movies. For each
 * class the frames worth showing are chosen first, from its labels and rules; then a new clip is
 * put on each of them, measured, drawn over a plain backdrop and saved. The clip has to reach its
 * frame before it is measured, because its bounds decide the size of the picture.
 */
#include "moviec/screens/Show.h"

#include "moviec/screens/Screens.h"
#include "platform/display/Clip.h"
#include "platform/draw/Renderer.h"
#include "platform/io/Files.h"

#include <QDir>
#include <QPainter>

namespace moviec::screens {
namespace {

const QRect stage(0, 0, Stage::width, Stage::height);
const QColor backdrop(0x8a, 0x93, 0x84);
constexpr int margin = 20;

// Adds up the fourth colour multiplier of the tracks that cover the frame, each taken from the
// track's last key at or before it. Keys have to be in order of frame, and a covering track needs
// one no later than the frame, or std::prev would step before the first.
double fullness(const movie::Sprite& sprite, int frame)
{
    double sum = 0;
    for (const movie::Track& track : sprite.tracks)
        if (track.first <= frame && frame <= track.last)
            sum += std::prev(std::ranges::upper_bound(track.keys, frame, {}, &movie::Key::frame))->color.multiplier[3];
    return sum;
}

// A label often begins with nothing to see, so each is shown by the last of its fullest frames.
std::map<int, QString> framesToShow(const movie::Sprite& sprite)
{
    std::map<int, QString> starts;
    for (const movie::Label& label : sprite.labels)
        starts.try_emplace(label.frame, '-' + label.name);
    // With a rule for every frame the clip is a row of states, so those without a label are shown
    // too, under their number.
    if (sprite.frames > 1 && int(sprite.rules.size()) == sprite.frames)
        for (int frame = 1; frame <= sprite.frames; ++frame)
            starts.try_emplace(frame, QString("-%1").arg(frame));
    starts.try_emplace(1);

    std::map<int, QString> chosen;
    for (auto start = starts.begin(); start != starts.end(); ++start) {
        // A start reaches up to the next one: labels at 1 and 10 of 20 frames give 1 to 9 and 10
        // to 20.
        const int end = std::next(start) == starts.end() ? sprite.frames + 1 : std::next(start)->first;
        int best = start->first;
        for (int frame = best; frame < end; ++frame)
            if (fullness(sprite, frame) >= fullness(sprite, best))
                best = frame;
        chosen[best] = start->second;
    }
    return chosen;
}

// A screen is shown as the stage shows it; anything small by itself.
QImage pictureOf(const Clip& clip)
{
    const QRect bounds = clip.boundsIn(clip).toAlignedRect();
    const bool isScreen = bounds.width() > stage.width() / 2 && bounds.intersects(stage);
    const QRect view = isScreen ? stage : bounds.adjusted(-margin, -margin, margin, margin);
    QImage picture(view.size(), QImage::Format_RGB32);
    picture.fill(backdrop);
    // The shift brings the view's corner to the picture's 0, 0. The painter is a temporary, so it
    // has finished before the picture is returned.
    QPainter(&picture).drawImage(0, 0, drawClip(clip, view.size(), QTransform::fromTranslate(-view.x(), -view.y())));
    return picture;
}

} // namespace

QStringList show(Workbench& bench, const QString& file, const QString& folder)
{
    QDir().mkpath(folder);
    QStringList written;
    for (const auto& [path, movie] : compile(bench, file, Purpose::Preview)) {
        for (const auto& [className, definition] : movie.classes) {
            for (const auto& [frame, suffix] : framesToShow(*std::get<movie::SpritePtr>(definition))) {
                const Clip clip = Clip::of(definition);
                clip.gotoAndStop(frame);
                written << QString("%1/%2%3.png").arg(folder, className, suffix);
                if (!files::writePicture(written.last(), pictureOf(clip), 90))
                    throw Error(written.last(), 0, "can't be written");
            }
        }
    }
    return written;
}

} // namespace moviec::screens
