/*
 * Reads from a comment the size and the stretch lines of a drawn piece, and gives a copy of the
 * piece at another size. The difference between the two sizes is the growth; it is handed down the
 * tree, and each point is shifted by all of it, half of it or nothing, as its pin or its side of
 * the lines says.
 */
#include "moviec/screens/Stretch.h"

#include <QRegularExpression>

namespace moviec::screens {
namespace {

// Where a piece shrinks, points that would pass each other meet at the seam instead.
double moved(double value, double line, double growth)
{
    // With the line at 100 and a growth of 20, 90 stays and 110 becomes 130. With a growth of -40
    // the seam is at 80: 90 and 110 both land there, 50 stays and 130 becomes 90.
    if (growth >= 0)
        return value > line ? value + growth : value;
    const double seam = line + growth / 2;
    return value > line ? std::max(value + growth, seam) : std::min(value, seam);
}

void stretchChildren(SvgNode& group, QPointF lines, QSizeF growth, const QString& outerPin)
{
    std::erase_if(group.children, [](const SvgNode& child) { return child.kind == SvgNode::Kind::Text; });
    for (SvgNode& child : group.children) {
        // A pin holds for everything inside a group until a child has its own. Its letters settle
        // each axis apart: 'l' keeps x, 'c' and 'm' move by half the growth, and an axis without
        // its letter follows the lines.
        const QString pin = child.data.value("pin", outerPin);
        const auto place = [&](double x, double y) {
            return QPointF(pin.contains('l')   ? x
                           : pin.contains('c') ? x + growth.width() / 2
                                               : moved(x, lines.x(), growth.width()),
                           pin.contains('m') ? y + growth.height() / 2 : moved(y, lines.y(), growth.height()));
        };
        // What has a transform moves as a whole, by the shift of its origin. Its points are in
        // coordinates of their own, which can't be compared with the lines.
        if (!child.transform.isIdentity()) {
            const QPointF origin(child.transform.dx(), child.transform.dy());
            const QPointF offset = place(origin.x(), origin.y()) - origin;
            child.transform *= QTransform::fromTranslate(offset.x(), offset.y());
        } else if (child.kind == SvgNode::Kind::Group) {
            stretchChildren(child, lines, growth, pin);
        } else {
            QPainterPath& outline = child.path.outline;
            // The control points of curves are elements too, so a corner that lies on one side of
            // the lines moves without changing shape.
            for (int index = 0; index < outline.elementCount(); ++index) {
                const QPointF point = place(outline.elementAt(index).x, outline.elementAt(index).y);
                outline.setElementPositionAt(index, point.x(), point.y());
            }
        }
    }
}

} // namespace

std::optional<StretchRule> StretchRule::inComment(const QString& comment)
{
    static const QRegularExpression form(R"(^\s*\S+: (\d+) x (\d+)(; lines x (\d+), y (\d+))?)");
    const auto match = form.match(comment);
    if (!match.hasMatch())
        return {};
    const auto number = [&](int group) { return match.captured(group).toDouble(); };
    // "button: 280 x 88; lines x 140, y 40" gives the size 280 x 88 and lines at 140, 40. Group 3
    // is the whole optional part, so the numbers in 4 and 5 are there only if it is.
    StretchRule rule{{number(1), number(2)}};
    if (match.hasCaptured(3))
        rule.lines = QPointF(number(4), number(5));
    return rule;
}

SvgNode stretched(SvgNode piece, const StretchRule& rule, QSizeF size)
{
    stretchChildren(piece, rule.lines.value_or(QPointF()), size - rule.size, piece.data.value("pin"));
    return piece;
}

} // namespace moviec::screens
