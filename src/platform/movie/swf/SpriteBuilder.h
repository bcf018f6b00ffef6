// A file tells a timeline as commands, frame by frame: put this at a depth, move it, take it away. This follows them
// and keeps, for each child, its range of frames and its keys.
#pragma once

#include "platform/movie/swf/Dictionary.h"

namespace swf {

// What is left out stays as it is, if the placement changes a child that is there.
struct Placement {
    int depth = 0;
    bool changes = false;
    std::optional<int> id;
    std::optional<QTransform> matrix;
    std::optional<ColorTransform> color;
    std::optional<Filters> filters;
    std::optional<QString> name;
    std::optional<int> ratio; // of a morphing shape
    std::optional<Blend> blend;
    std::optional<bool> visible;
    std::optional<QRgb> ground;
    std::optional<int> clipDepth; // it is the mask of the depths up to this one
};

class SpriteBuilder {
public:
    explicit SpriteBuilder(Dictionary& dictionary) : dictionary(dictionary) {}

    void place(const Placement& placement);
    void remove(int depth);
    void label(const QString& name);
    void showFrame();
    void setRule(int frame, movie::EndRule rule) { sprite.rules[frame] = rule; }
    void setStopped(bool stopped); // from this frame on
    void setClassName(const QString& name) { sprite.className = name; }

    Entry finish();

private:
    struct Child {
        int depth = 0, clipDepth = 0;
        const Entry* entry = nullptr;
        movie::Track track;
    };

    Child* childAt(int depth);
    Child* enter(const Placement& placement);
    void change(Child& child, const Placement& placement);
    void collectTracks();

    Dictionary& dictionary;
    movie::Sprite sprite;
    int frame = 1;
    std::vector<Child> children;
    std::unordered_map<int, size_t> present; // by depth
    qint64 presentElements = 0;
    Entry whole;
};

} // namespace swf
