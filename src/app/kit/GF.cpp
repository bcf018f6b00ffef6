#include "app/kit/GF.h"

#include "platform/draw/Renderer.h"

#include <QPainter>

void GF::removeAllChild(const Clip& clip)
{
    clip.stopAll();
    for (const Clip& child : clip.children()) {
        if (const auto owner = child.owner())
            owner->destroy();
        if (child.parent() == clip)
            child.removeFromParent();
    }
}

Clip GF::cloneAsBitmap(const Clip& clip, double scale, QPointF offset, std::optional<QSizeF> size, QColor background)
{
    const QSize pixels = (size.value_or(QSizeF(clip.width(), clip.height())) * scale).toSize();
    QImage picture = drawClip(clip, pixels, QTransform(scale, 0, 0, scale, offset.x(), offset.y()));
    if (background.alpha() > 0 && !picture.isNull()) {
        QPainter painter(&picture);
        painter.setCompositionMode(QPainter::CompositionMode_DestinationOver);
        painter.fillRect(picture.rect(), background);
    }
    const Clip holder = Clip::container();
    holder.add(Clip::picture(picture));
    return holder;
}

Clip GF::duplicateDisplayObject(const Clip& clip, bool addToParent)
{
    const Clip twin = clip.another();
    twin.setMatrix(clip.matrix());
    twin.setColorTransform(clip.colorTransform());
    twin.setFilters(clip.filters());
    twin.moveTo(0, 0);
    if (addToParent)
        clip.parent().add(twin);
    return twin;
}
