// The nodes behind Clip, as the renderer and the pointer see them. Game code uses Clip.
#pragma once

#include "platform/display/Event.h"

class Element : public std::enable_shared_from_this<Element> {
public:
    enum class Kind { Sprite, Shape, Picture, Text };

    explicit Element(Kind kind) : kind(kind) {}
    virtual ~Element() = default;

    // Of what it draws itself, in its own space; children aside.
    virtual QRectF ownBounds() const
    {
        return shape ? shape->bounds : picture ? QRectF(picture->image.rect()) : QRectF();
    }
    // What its kind does about an event, after the listeners: a text takes keys, presses and the wheel.
    virtual void react(Event&) {}
    virtual bool takesFocus() const { return false; }

    const Kind kind;
    QString name;
    Element* parent = nullptr;
    std::vector<std::shared_ptr<Element>> children; // back to front

    QTransform matrix;
    ColorTransform color; // its alpha multiplier is the element's alpha
    Filters filters;
    bool visible = true;
    std::weak_ptr<Element> mask; // somewhere in the tree, or else placed as if in this element's parent
    bool isMask = false;         // not drawn

    movie::ShapePtr shape; // of a shape; of a sprite, what code has drawn
    movie::PicturePtr picture;
};
