// The nodes behind Clip, as the renderer and the pointer see them. Game code uses Clip.
#pragma once

#include "platform/display/Event.h"

#include <QHash>

namespace display {
struct Listener;
}

class Element : public std::enable_shared_from_this<Element> {
public:
    enum class Kind { Sprite, Shape, Picture, Text };

    explicit Element(Kind kind) : kind(kind) {}
    Element(const Element&) = delete;
    virtual ~Element();

    // Of what it draws itself, in its own space; children aside.
    virtual QRectF ownBounds() const
    {
        return shape ? shape->bounds : picture ? QRectF(picture->image.rect()) : QRectF();
    }
    // What its kind does about an event, after the listeners: a text takes keys, presses and the wheel.
    virtual void react(Event&) {}
    virtual bool takesFocus() const { return false; }

    bool contains(const Element& other) const; // or is it
    bool isOnStage() const;
    QTransform toStage() const;
    QRectF boundsThrough(const QTransform& transform) const; // of it and its children, from its own space

    // The bare changes of the tree, of which no listener hears.
    void insert(std::shared_ptr<Element> child, size_t index);
    void detach(); // the caller holds it meanwhile

    const Kind kind;
    QString name;
    Element* parent = nullptr;
    std::vector<std::shared_ptr<Element>> children; // back to front

    QTransform matrix;
    ColorTransform color; // its alpha multiplier is the element's alpha
    Filters filters;
    Blend blend = Blend::Normal;
    QRgb ground = 0; // behind it, as large as its bounds
    bool visible = true;
    std::weak_ptr<Element> mask; // somewhere in the tree, or else placed as if in this element's parent
    bool isMask = false;         // not drawn

    movie::ShapePtr shape; // of a shape; of a sprite, what code has drawn
    movie::PicturePtr picture;

    // ---- The rest is the display tree's own.
    struct {
        bool matrix = false, color = false, filters = false, visible = false;
    } setByCode;
    int depth = 0; // children are sorted by it; see Sprite
    bool isStageRoot = false;
    bool pointerEnabled = true;
    bool childrenAnswer = true;
    std::vector<std::weak_ptr<display::Listener>> listeners;

    // A matrix forgets which axis was mirrored, and its angle at a scale of 0.
    struct Axes {
        double scaleX = 1, scaleY = 1, rotation = 0, skew = 0;
    };
    std::optional<Axes> axes; // as code has set them

    movie::TextPtr textDefinition;
    std::shared_ptr<Element> heldMask, hitArea; // neither needs a parent
    QHash<QString, Value> properties;
    std::weak_ptr<ClipOwner> owner;
    std::shared_ptr<ClipOwner> heldOwner; // while it has a parent

protected:
    void dropChildren();

private:
    void forgetParent();
};

namespace display {

// Set by whatever may have changed what lies under the pointer, so that a still screen is never searched.
inline thread_local bool treeChanged = false;

std::shared_ptr<Element> makeElement(const movie::Definition& definition);

} // namespace display
