// Small things to draw, and ways to read the result.
#pragma once

#include "platform/draw/Renderer.h"

#include <gtest/gtest.h>

constexpr QSize smallStage(960, 540);

inline Clip addBlock(const Clip& parent, const QRectF& rect, QColor color, double cornerRadius = 0)
{
    const Clip block = parent.add(Clip::container());
    block.drawRect(rect, color, cornerRadius);
    return block;
}

inline QImage drawnAnew(const Clip& root, QSize size = smallStage)
{
    Renderer renderer;
    renderer.render(root, size, Stage::Quality::Medium);
    return renderer.picture();
}

inline testing::AssertionResult hasColor(const QImage& image, QPoint point, QColor expected, int tolerance = 2)
{
    const QColor found = image.pixelColor(point);
    const int distance =
        std::max({std::abs(found.red() - expected.red()), std::abs(found.green() - expected.green()),
                  std::abs(found.blue() - expected.blue()), std::abs(found.alpha() - expected.alpha())});
    if (distance <= tolerance)
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << point.x() << "," << point.y() << " is "
                                       << found.name(QColor::HexArgb).toStdString();
}

// The rectangle around all that isn't transparent.
inline QRect inkOf(const QImage& image)
{
    QRect ink;
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x)
            if (qAlpha(image.pixel(x, y)) > 0)
                ink |= QRect(x, y, 1, 1);
    return ink;
}
