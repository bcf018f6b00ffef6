#pragma once

#include "platform/display/Stage.h"

#include <QRegion>

namespace draw {
class Canvas;
class Flattener;
} // namespace draw

// Draws a tree into a picture, again and again; only what has changed since the last time costs anything.
class Renderer {
public:
    Renderer();
    ~Renderer();

    // The stage is scaled to `size`, on black. Answers the part of the picture that changed. What has changed its scale
    // since the last call is drawn from a stand-in, and is sharp from the next call on.
    QRegion render(const Clip& root, QSize size = {Stage::width, Stage::height},
                   Stage::Quality quality = Stage::Quality::Best);
    const QImage& picture() const;

    // What drawing has cost so far.
    int rastersMade() const;
    qsizetype cachedBytes() const;

private:
    std::unique_ptr<draw::Flattener> flattener;
    std::unique_ptr<draw::Canvas> canvas;
};

// The clip's content, drawn through `matrix` in place of its own onto a transparent picture. Needs no Stage, and may be
// called from several threads for separate trees. Its filters count; its own visibility, colour and mask don't.
QImage drawClip(const Clip& clip, QSize size, const QTransform& matrix = {});
