#pragma once

#include <QRect>

// Where the stage stands in a window: as large as its proportions allow, in the middle, on whole device pixels.
class Letterbox {
public:
    Letterbox(QSize windowSize, double devicePixelRatio);

    QRect pixels() const { return stage; } // of the device
    QPointF toStage(QPointF inWindow) const;
    QRectF toWindow(const QRectF& onStage) const;
    QRect windowRectAround(const QRect& stagePixels) const;

private:
    double ratio;
    QRect stage;
};
