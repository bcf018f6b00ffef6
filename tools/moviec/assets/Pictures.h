// What all generators do with still pictures: find them, stack them, fit them into a box, and offer them in a movie.
#pragma once

#include "moviec/Job.h"

namespace moviec {

inline const QTransform facingLeft = QTransform::fromScale(-1, 1);

// The group of that id in a drawing below art/. Throws if there is none.
const SvgNode& drawingOf(Workbench& bench, const QString& file, const QString& id);

// Fills by class: "main", "skin_color" … The class "main_far" gets the colour of "main" in the shade, and so on.
using Colors = QHash<QString, QColor>;
Colors colorsOf(const Value& art); // those that a record names
SvgNode recolored(SvgNode drawing, const Colors& colors);
movie::ShapePtr shapeOf(const SvgNode& drawing);

movie::Track still(movie::Definition definition, const QTransform& matrix = {}, const QString& name = {});
movie::SpritePtr stack(std::vector<movie::Track> layers = {}); // one frame, back to front

// Of its first frame, strokes included.
QRectF boundsOf(const movie::Definition& definition, const QTransform& matrix = {});
// As large as the box allows, in its middle or at its lower edge.
movie::SpritePtr fitted(const movie::Definition& definition, const QRectF& box, Qt::Alignment place = Qt::AlignVCenter);
movie::SpritePtr iconOf(const movie::Definition& definition); // within 0,0 to 100,100

// A movie whose members can be had in both ways: as named children of its root, and as classes.
using Members = std::vector<std::pair<QString, movie::SpritePtr>>;
movie::Movie movieOf(const Members& members);

// Writes a class of the game's own art.
void writeClass(Workbench& bench, const QString& name, const movie::SpritePtr& sprite);

} // namespace moviec
