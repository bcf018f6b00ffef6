// What the figures on the battlefield cover, and where their faces are. It is measured once, when they line up.
#pragma once

#include "platform/display/Clip.h"

// What lies above the fighters, now or in their turn.
std::vector<QRectF> interfaceOf(const Clip& scene);

// Of whoever stands in that holder, on the stage.
std::vector<QRectF> partsOf(const Clip& holder);
QRectF headOf(const Clip& holder);
QRectF faceOf(const Clip& holder); // without what rises from the head

// Whoever stands behind the others steps aside until they no longer hide its face.
void showFaces(const Clip& scene);
