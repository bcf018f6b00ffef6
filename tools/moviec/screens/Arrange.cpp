/*
 * Places finished cells and joins them into one drawing. The largest width and height among the
 * cells are found first; a row or column then adds up the cells' own sizes, while a grid gives
 * each cell the largest size. In a row or column, align shares out the room that a smaller cell
 * leaves crosswise; in a grid it shifts a last line that isn't full.
 */
#include "moviec/screens/Arrange.h"

namespace moviec::screens {
namespace {

const Attributes::Choices<double> alignments{{"start", 0}, {"center", 0.5}, {"end", 1}};

void put(Drawing& whole, Cell& cell, QPointF corner)
{
    // The nudge moves what is drawn, but the box is then set to the plain corner, so it stays
    // where the layout put it.
    cell.drawing.move(corner + cell.nudge - cell.drawing.box.topLeft());
    cell.drawing.box.moveTopLeft(corner);
    whole.add(std::move(cell.drawing));
}

} // namespace

bool isArrangement(const QString& tag)
{
    return tag == "row" || tag == "column" || tag == "grid";
}

Drawing arrange(std::vector<Cell> cells, Attributes& element)
{
    const QString& tag = element.node.tag;
    const QPointF gap = element.pair("gap", {});
    const double align = element.choice("align", alignments);
    // Rows and columns pass the check below with a 1 that they don't use otherwise.
    const int count = int(cells.size()), columns = tag == "grid" ? int(element.number("columns")) : 1;
    if (columns < 1)
        element.node.fail("a grid needs at least one column");

    QSizeF largest(0, 0);
    for (const Cell& cell : cells)
        largest = largest.expandedTo(cell.drawing.box.size());

    Drawing whole;
    double reached = 0;
    for (int index = 0; index < count; ++index) {
        Cell& cell = cells[index];
        const QSizeF size = cell.drawing.box.size(), spare = (largest - size) * align;
        if (tag == "row") {
            put(whole, cell, {reached, spare.height()});
            reached += size.width() + gap.x();
        } else if (tag == "column") {
            put(whole, cell, {spare.width(), reached});
            reached += size.height() + gap.y();
        } else {
            const int line = index / columns;
            const int emptyCells = std::min(columns, count) - std::min(columns, count - line * columns);
            put(whole, cell,
                {(index % columns + emptyCells * align) * (largest.width() + gap.x()),
                 line * (largest.height() + gap.y())});
        }
    }
    return whole;
}

} // namespace moviec::screens
