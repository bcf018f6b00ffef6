// The small languages inside SVG's attributes. Each function answers nothing if the text is not of its language.
#pragma once

#include <QPainterPath>
#include <QTransform>

#include <optional>
#include <vector>

namespace moviec {

std::optional<std::vector<double>> parseNumbers(QStringView text);
std::optional<QPainterPath> parseOutline(QStringView text); // all commands but arcs
std::optional<QTransform> parseTransform(QStringView text);

} // namespace moviec
