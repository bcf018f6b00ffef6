/*
 * Turns an element's attributes and its `key` children into one pose per frame, or a single pose
 * where there are no keys. `putInPlace` first builds the resting place out of scale, anchor and
 * x/y, then asks `changesOf` how the frames differ from rest, and joins both with the element's
 * own look. Keys are gathered in a map by frame, and `changeAt` interpolates between the two
 * around a frame. The drawing's box follows the resting place alone, so motion doesn't change the
 * room it takes.
 */
#include "moviec/screens/Motion.h"

#include "platform/time/Ease.h"

#include <cmath>

namespace moviec::screens {
namespace {

const Attributes::Choices<QPointF> anchors{
    {"top-left", {0, 0}},    {"top", {0.5, 0}},      {"top-right", {1, 0}},
    {"left", {0, 0.5}},      {"center", {0.5, 0.5}}, {"right", {1, 0.5}},
    {"bottom-left", {0, 1}}, {"bottom", {0.5, 1}},   {"bottom-right", {1, 1}},
};

// Without an ease, a key is reached in one jump.
const Attributes::Choices<std::optional<Ease>> eases{
    {"linear", Ease::Linear},  {"in", Ease::QuadIn},        {"out", Ease::QuadOut}, {"in-out", Ease::QuadInOut},
    {"back-in", Ease::BackIn}, {"back-out", Ease::BackOut}, {"jump", std::nullopt},
};

// How a key differs from the element at rest.
struct Change {
    QPointF offset;
    QPointF scale{1, 1};
    double rotation = 0;
    Pose look;
};

struct Key {
    Change change;
    std::optional<Ease> ease;
};

// Lower by 24, shrunk to 86% and clear: "unfolds" starts here and "folds" ends here.
const Change folded{.offset = {0, 24}, .scale = {0.86, 0.86}, .look = {.color = {.multiplier = {1, 1, 1, 0}}}};

// "gold" or "gold 12".
std::pair<QColor, float> colorAndSize(Attributes& element, const QString& name, float standard)
{
    const QString value = element.text(name), size = value.section(' ', 1);
    return {element.colorCalled(value.section(' ', 0, 0)), size.isEmpty() ? standard : element.numberIn(size, name)};
}

Pose lookOf(Attributes& element)
{
    Pose look;
    const QColor tint = element.color("tint", Qt::transparent);
    const float brightness = float(element.number("brightness", 1)), share = tint.alphaF();
    // The tint's alpha is its share of the result, and brightness scales what remains: at
    // brightness 1 a tint red of 200 with share 0.5 turns 100 into 100 * 0.5 + 200 * 0.5 = 150.
    const float kept = (1 - share) * brightness;
    look.color.multiplier = {kept, kept, kept, float(element.number("alpha", 1))};
    look.color.offset = {tint.red() * share, tint.green() * share, tint.blue() * share, 0};
    if (element.has("saturation"))
        look.filters.push_back(ColorMatrix::saturation(float(element.number("saturation"))));
    if (element.has("glow")) {
        const auto [color, blur] = colorAndSize(element, "glow", 12);
        look.filters.push_back(Glow{color, blur, blur});
    }
    if (element.has("outline")) {
        const auto [color, blur] = colorAndSize(element, "outline", 5);
        look.filters.push_back(Glow{color, blur, blur, 10});
    }
    if (element.has("shadow")) {
        const auto [color, distance] = colorAndSize(element, "shadow", 4);
        look.filters.push_back(DropShadow{color, distance, distance, 1, distance});
    }
    return look;
}

Change between(const Change& from, const Change& to, double part)
{
    // Starts as a copy of `from`, whose filters therefore stay until the next key is reached;
    // filters aren't blended.
    Change result = from;
    result.offset += (to.offset - from.offset) * part;
    result.scale += (to.scale - from.scale) * part;
    result.rotation += (to.rotation - from.rotation) * part;
    // A motion may overshoot, a colour may not.
    const float share = float(std::clamp(part, 0.0, 1.0));
    ColorTransform& color = result.look.color;
    for (int channel = 0; channel < 4; ++channel) {
        color.multiplier[channel] = std::lerp(color.multiplier[channel], to.look.color.multiplier[channel], share);
        color.offset[channel] = std::lerp(color.offset[channel], to.look.color.offset[channel], share);
    }
    return result;
}

Change changeAt(const std::map<int, Key>& keys, int frame)
{
    if (keys.empty())
        return {};
    // `upper_bound` passes over a key on this very frame, so that key becomes `previous` and the
    // divisor below is at least 1.
    const auto next = keys.upper_bound(frame);
    if (next == keys.begin())
        return next->second.change;
    const auto& [start, previous] = *std::prev(next);
    // After the last key its change stays. It also stays up to a key without an ease, which takes
    // over on its own frame.
    if (next == keys.end() || !next->second.ease)
        return previous.change;
    // Keys at 10 and 20 give frame 15 a time of 0.5; the ease is that of the key ahead.
    const double time = double(frame - start) / (next->first - start);
    return between(previous.change, next->second.change, eased(*next->second.ease, time));
}

// One for each frame, or a single one if the element has no keys.
std::vector<Change> changesOf(Attributes& element, const Timeline& timeline)
{
    std::map<int, Key> keys;
    std::map<int, Change> held;
    const auto addMotion = [&](const QString& attribute, const Change& from, const Change& to, Ease ease) {
        if (!element.has(attribute))
            return;
        // If both ends fall on one frame, the second assignment replaces the first and the end
        // state wins. `key` elements are read later, so they replace these on a shared frame.
        keys[timeline.firstOf(element.text(attribute), element.node)] = {from};
        keys[timeline.lastOf(element.text(attribute), element.node)] = {to, ease};
    };
    addMotion("unfolds", folded, {}, Ease::BackOut);
    addMotion("folds", {}, folded, Ease::QuadIn);

    for (const Node& child : element.node.children) {
        if (child.tag != "key")
            continue;
        Attributes key(child, element.vocabulary);
        const Change change{{key.number("dx", 0), key.number("dy", 0)},
                            key.pair("scale", {1, 1}),
                            key.number("rotation", 0),
                            lookOf(key)};
        if (key.has("on")) {
            const Frames frames = timeline.select(key.text("on"), child);
            for (int frame = 1; frame <= timeline.frames; ++frame)
                if (frames[frame - 1])
                    held[frame] = change;
        } else {
            keys[timeline.firstOf(key.required("frame"), child)] = {change, key.choice("ease", eases)};
        }
        key.refuseUnread();
    }

    std::vector<Change> changes(keys.empty() && held.empty() ? 1 : timeline.frames);
    // A held change replaces the interpolated one on its frames, without disturbing the keys
    // around it.
    for (int frame = 1; frame <= int(changes.size()); ++frame)
        changes[frame - 1] = held.contains(frame) ? held[frame] : changeAt(keys, frame);
    return changes;
}

QTransform shift(QPointF offset)
{
    return QTransform::fromTranslate(offset.x(), offset.y());
}

} // namespace

void putInPlace(Drawing& drawing, Attributes& element, const Timeline& timeline)
{
    // The pivot is in the drawing's own units, before scale and anchor.
    const QPointF scale = element.pair("scale", {1, 1}), pivot = element.pair("pivot", drawing.box.center());
    const double rotation = element.number("rotation", 0), mirror = element.flag("flip") ? -1 : 1;

    QTransform place = QTransform::fromScale(scale.x(), scale.y());
    if (element.has("anchor")) {
        const QPointF share = element.choice("anchor", anchors);
        const QRectF box = place.mapRect(drawing.box);
        // Brings the anchor to 0,0, measured after scaling: a box of 100 by 40 at 0,0 with scale
        // 2, held by its centre, moves by -100,-40.
        place *= shift(-box.topLeft() - QPointF(box.width() * share.x(), box.height() * share.y()));
    }
    place *= shift({element.number("x", 0), element.number("y", 0)});

    const Pose look = lookOf(element);
    std::vector<Pose> poses;
    for (const Change& change : changesOf(element, timeline)) {
        // Qt applies the last call first: mirror and scale, then rotation.
        const QTransform turn =
            QTransform().rotate(rotation + change.rotation).scale(mirror * change.scale.x(), change.scale.y());
        // The element's own colours and filters come before the key's. The matrix is replaced on
        // the next line.
        Pose pose = look.within(change.look);
        // Read from left to right: the turn about the pivot, the resting place, and the key's
        // offset last, so dx and dy are in the clip's units whatever the element's scale.
        pose.matrix = (turn.isIdentity() ? turn : shift(-pivot) * turn * shift(pivot)) * place * shift(change.offset);
        poses.push_back(std::move(pose));
    }
    drawing.place({std::move(poses)});
    drawing.box = place.mapRect(drawing.box);
}

} // namespace moviec::screens
