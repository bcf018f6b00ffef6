// What an element adds to the clip in which it stands, before that clip is put together.
#pragma once

#include "moviec/screens/Timeline.h"

namespace moviec::screens {

struct Pose {
    QTransform matrix;
    ColorTransform color;
    Filters filters;

    Pose within(const Pose& outer) const;
    bool operator==(const Pose&) const = default;
};

// One pose for all frames, or one for each.
struct Poses {
    std::vector<Pose> all{Pose{}};

    const Pose& at(int frame) const { return all[all.size() == 1 ? 0 : frame - 1]; }
    bool operator==(const Poses&) const = default;
};

struct Layer {
    const Node* source = nullptr;
    std::vector<movie::Path> art;                // still loose, so that neighbours can become one shape
    std::optional<movie::Definition> definition; // or else a text or a clip
    QString name;
    Frames frames; // empty: all
    Poses poses;
    bool isMask = false;
    const Node* maskedBy = nullptr;

    bool isOn(int frame) const { return frames.empty() || frames[frame - 1]; }
};

struct Drawing {
    std::vector<Layer> layers; // back to front
    QRectF box;                // the room that it takes

    static Drawing of(const Node& source, std::vector<movie::Path> art, const QRectF& box);
    void add(Drawing other);
    void place(const Poses& poses); // leaves the box alone
    void move(QPointF offset);
    void limitTo(const Frames& frames);
};

void transformArt(std::vector<movie::Path>& art, const QTransform& matrix);
QRectF boundsOf(const std::vector<movie::Path>& art);

} // namespace moviec::screens
