#pragma once

#include "platform/display/Stage.h"

#include <QRegion>

// Draws a tree into a picture, again and again; only what has changed since the last time costs anything.
class Renderer {
public:
    Renderer();
    ~Renderer();

    // The stage is scaled to `size`. Answers the part of the picture that changed.
    QRegion render(const Clip& root, QSize size = {Stage::width, Stage::height},
                   Stage::Quality quality = Stage::Quality::Best);
    const QImage& picture() const;
};

// The clip's content, drawn through `matrix` in place of its own onto a transparent picture. Needs no Stage, and may be
// called from several threads for separate trees.
QImage drawClip(const Clip& clip, QSize size, const QTransform& matrix = {});
