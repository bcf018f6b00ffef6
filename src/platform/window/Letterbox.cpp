#include "platform/window/Letterbox.h"

#include "platform/display/Stage.h"

Letterbox::Letterbox(QSize windowSize, double devicePixelRatio) : ratio(devicePixelRatio)
{
    const QSize room = windowSize * ratio;
    const QSize size =
        QSizeF(Stage::width, Stage::height).scaled(room, Qt::KeepAspectRatio).toSize().expandedTo({1, 1});
    stage = {QPoint((room.width() - size.width()) / 2, (room.height() - size.height()) / 2), size};
}

QPointF Letterbox::toStage(QPointF inWindow) const
{
    const QPointF pixel = inWindow * ratio - stage.topLeft();
    return {pixel.x() * Stage::width / stage.width(), pixel.y() * Stage::height / stage.height()};
}

QRectF Letterbox::toWindow(const QRectF& onStage) const
{
    const double scale = double(stage.width()) / Stage::width;
    return {(onStage.topLeft() * scale + stage.topLeft()) / ratio, onStage.size() * scale / ratio};
}

QRect Letterbox::windowRectAround(const QRect& stagePixels) const
{
    return QRectF(QPointF(stagePixels.topLeft() + stage.topLeft()) / ratio, QSizeF(stagePixels.size()) / ratio)
        .toAlignedRect();
}
