// Writes flat art as an SVG of the stage's size, a group for each picture.
#pragma once

#include "platform/movie/Movie.h"

namespace moviec::screens {

class SvgWriter {
public:
    void addGroup(const QString& id, const std::vector<movie::Path>& art);
    QString finished() const;

private:
    QString fillOf(const QBrush& brush);

    QString gradients, groups;
    int gradientCount = 0;
};

// To a tenth of a pixel, unless more digits are asked for.
QString shortNumber(double number, int decimals = 1);

} // namespace moviec::screens
