/*
 * Collects pictures as SVG text. Each call of addGroup appends a group of paths, and any gradient
 * that their fills need goes to a second string; finished joins the two, with the gradients as
 * definitions ahead of the art. Groups keep the order of the calls, so later ones are painted over
 * earlier ones.
 */
#include "moviec/screens/SvgWriter.h"

#include <cmath>

namespace moviec::screens {
namespace {

QString attribute(const QString& name, double value, int decimals = 1)
{
    return QString(R"( %1="%2")").arg(name, shortNumber(value, decimals));
}

QString colorAttributes(const QString& name, const QString& opacityName, const QColor& color)
{
    // QColor::name leaves out the alpha, so opacity is an attribute of its own, written only where
    // the colour isn't solid: an alpha of 128 gives 0.5.
    return QString(R"( %1="%2")").arg(name, color.name()) +
           (color.alpha() < 255 ? attribute(opacityName, color.alphaF(), 2) : QString());
}

QString commandsOf(const QPainterPath& outline)
{
    QString commands;
    for (int index = 0; index < outline.elementCount(); ++index) {
        const QPainterPath::Element point = outline.elementAt(index);
        // The type of a path element is the index of its letter. A curve is one CurveTo and two
        // data elements, so it comes out as "C" and a point, then two points that each begin with
        // a space.
        commands += "MLC "[point.type] + shortNumber(point.x) + ' ' + shortNumber(point.y);
    }
    return commands;
}

QString gradientElement(const QString& id, const QBrush& brush)
{
    const QGradient& gradient = *brush.gradient();
    QString tag = "linearGradient", place;
    // A gradient that isn't linear has to be radial, because the other branch casts it without a
    // check.
    if (gradient.type() == QGradient::LinearGradient) {
        const auto& line = static_cast<const QLinearGradient&>(gradient);
        place = attribute("x1", line.start().x(), 4) + attribute("y1", line.start().y(), 4) +
                attribute("x2", line.finalStop().x(), 4) + attribute("y2", line.finalStop().y(), 4);
    } else {
        const auto& circle = static_cast<const QRadialGradient&>(gradient);
        tag = "radialGradient";
        place = attribute("cx", circle.center().x(), 4) + attribute("cy", circle.center().y(), 4) +
                attribute("r", circle.radius(), 4);
    }
    // The gradient is in the units of the path, and the brush's own transform goes along with it.
    // Qt's six values in this order are the a to f of an SVG matrix.
    const QTransform matrix = brush.transform();
    QStringList numbers;
    for (const double number : {matrix.m11(), matrix.m12(), matrix.m21(), matrix.m22(), matrix.dx(), matrix.dy()})
        numbers << shortNumber(number, 4);
    QString stops;
    for (const auto& [offset, color] : gradient.stops())
        stops += "<stop" + attribute("offset", offset, 3) + colorAttributes("stop-color", "stop-opacity", color) + "/>";
    return QString(R"svg(<%1 id="%2" gradientUnits="userSpaceOnUse" gradientTransform="matrix(%3)"%4>%5</%1>)svg")
        .arg(tag, id, numbers.join(' '), place, stops);
}

} // namespace

QString shortNumber(double number, int decimals)
{
    const double unit = std::pow(10, decimals);
    // Adding 0.0 turns a negative zero into a plain one, so -0.04 is written as "0" and not "-0".
    // The 'g' format drops needless zeros: 12.04 becomes "12".
    return QString::number(std::round(number * unit) / unit + 0.0, 'g', 10);
}

QString SvgWriter::fillOf(const QBrush& brush)
{
    // Without the attribute SVG would fill the path with black.
    if (brush.style() == Qt::NoBrush)
        return R"( fill="none")";
    if (!brush.gradient())
        return colorAttributes("fill", "fill-opacity", brush.color());
    // The number goes up for each gradient fill, so ids stay unique across all groups of one
    // writer. Equal gradients aren't shared.
    const QString id = QString("gradient%1").arg(++gradientCount);
    gradients += gradientElement(id, brush) + '\n';
    return QString(" fill=\"url(#%1)\"").arg(id);
}

void SvgWriter::addGroup(const QString& id, const std::vector<movie::Path>& art)
{
    groups += QString("<g id=\"%1\">\n").arg(id);
    for (const movie::Path& path : art) {
        groups += QString(R"(<path d="%1")").arg(commandsOf(path.outline)) + fillOf(path.fill);
        // SVG's own default is the nonzero rule, under which holes in the art could be filled in.
        if (path.outline.fillRule() == Qt::OddEvenFill)
            groups += R"( fill-rule="evenodd")";
        if (path.stroke)
            groups += colorAttributes("stroke", "stroke-opacity", path.stroke->color) +
                      attribute("stroke-width", path.stroke->width);
        groups += "/>\n";
    }
    groups += "</g>\n";
}

QString SvgWriter::finished() const
{
    // The joins and caps are set once on the outer group, and every path inherits them.
    return R"(<svg xmlns="http://www.w3.org/2000/svg" width="1920" height="1080" viewBox="0 0 1920 1080">)"
           "\n<defs>\n" +
           gradients + "</defs>\n<g stroke-linejoin=\"round\" stroke-linecap=\"round\">\n" + groups + "</g>\n</svg>\n";
}

} // namespace moviec::screens
