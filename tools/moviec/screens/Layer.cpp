/*
 * Gathers what elements draw as layers with poses. Parts are joined with `add`, and a call of
 * `place` wraps one more outer pose around what is already there, so the innermost placement has
 * to come first. Loose art takes a plain matrix straight into its outlines; other layers keep it
 * in their poses.
 */
#include "moviec/screens/Layer.h"

#include <cmath>

namespace moviec::screens {
namespace {

// True for one pose without colour or filters, which outlines can absorb.
bool onlyMoves(const Poses& poses)
{
    return poses.all.size() == 1 && poses.all[0] == Pose{poses.all[0].matrix};
}

} // namespace

Pose Pose::within(const Pose& outer) const
{
    // Qt applies the left matrix first: the own one, then the outer.
    Pose result{matrix * outer.matrix, color, filters};
    for (int channel = 0; channel < 4; ++channel) {
        result.color.multiplier[channel] *= outer.color.multiplier[channel];
        // The outer multiplier acts on the inner offset too: 100 becomes 60 under an outer 0.5 and
        // +10.
        result.color.offset[channel] =
            color.offset[channel] * outer.color.multiplier[channel] + outer.color.offset[channel];
    }
    result.filters.insert(result.filters.end(), outer.filters.begin(), outer.filters.end());
    return result;
}

Drawing Drawing::of(const Node& source, std::vector<movie::Path> art, const QRectF& box)
{
    return {{{.source = &source, .art = std::move(art)}}, box};
}

void Drawing::add(Drawing other)
{
    std::ranges::move(other.layers, std::back_inserter(layers));
    box |= other.box;
}

void Drawing::place(const Poses& poses)
{
    if (poses == Poses{})
        return;
    for (Layer& layer : layers) {
        if (!layer.definition && layer.poses == Poses{} && onlyMoves(poses)) {
            transformArt(layer.art, poses.all[0].matrix);
            continue;
        }
        // A single pose stands for all frames, so one against 30 gives 30.
        std::vector<Pose> combined(std::max(poses.all.size(), layer.poses.all.size()));
        for (int frame = 1; frame <= int(combined.size()); ++frame)
            combined[frame - 1] = layer.poses.at(frame).within(poses.at(frame));
        layer.poses.all = std::move(combined);
    }
}

void Drawing::move(QPointF offset)
{
    place({{Pose{QTransform::fromTranslate(offset.x(), offset.y())}}});
    box.translate(offset);
}

void Drawing::limitTo(const Frames& frames)
{
    for (Layer& layer : layers) {
        Frames common = frames;
        for (int frame = 1; frame <= int(frames.size()); ++frame)
            common[frame - 1] = frames[frame - 1] && layer.isOn(frame);
        layer.frames = std::move(common);
    }
}

void transformArt(std::vector<movie::Path>& art, const QTransform& matrix)
{
    for (movie::Path& path : art) {
        path.outline = matrix.map(path.outline);
        if (path.fill.gradient())
            path.fill.setTransform(path.fill.transform() * matrix);
        // A stroke has one width, so uneven scaling takes the geometric mean: 2 by 8 widens it 4
        // times.
        if (path.stroke)
            path.stroke->width *= std::sqrt(std::abs(matrix.determinant()));
    }
}

QRectF boundsOf(const std::vector<movie::Path>& art)
{
    return movie::Shape(art).bounds;
}

} // namespace moviec::screens
