// A file doesn't hold outlines but loose edges, each with a fill to its left, a fill to its right and a stroke. A layer
// is the edges that share one list of styles; this joins them into paths.
#pragma once

#include "platform/movie/Movie.h"

namespace swf {

class Layer {
public:
    // Styles count from 1; 0 is none.
    struct Pen {
        size_t leftFill = 0, rightFill = 0, stroke = 0;
    };

    // Points are in twips.
    void begin(QPoint from, Pen pen);
    void addLine(QPoint to) { addCurve(to, to); }
    void addCurve(QPoint control, QPoint to);

    // The same layer with its edges on their way to those of another, which correspond to them.
    Layer towards(const Layer& other, double part) const;
    size_t size() const { return edges.size(); }

    // Back to front: all fills, then all strokes.
    void appendPaths(std::vector<movie::Path>& paths, Qt::FillRule rule) const;

    std::vector<QBrush> fills;
    std::vector<movie::Stroke> strokes;

private:
    struct Edge {
        QPoint from, control, to;
        bool isStraight() const { return control == to; }
    };

    // Edges that follow one another with the same pen.
    struct Run {
        Pen pen;
        size_t first = 0, end = 0;
        bool backwards = false;
    };
    using Runs = std::vector<Run>;

    QPoint startOf(const Run& run) const;
    QPoint endOf(const Run& run) const;
    void trace(QPainterPath& outline, const Run& run) const;
    QPainterPath separately(const Runs& runs) const;
    QPainterPath inSequence(const Runs& runs) const;
    QPainterPath inLoops(const Runs& runs) const;
    Runs coveredEdges(size_t lower) const;
    bool isOnePath() const;

    std::vector<Edge> edges;
    Runs runs;
    QPoint position;
    std::optional<Pen> nextPen; // of a run that has no edge yet
};

} // namespace swf
