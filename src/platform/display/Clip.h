#pragma once

#include "platform/data/Value.h"
#include "platform/movie/Movie.h"

class Element;

// The code behind a clip, such as a screen. Its clip holds it for as long as the clip has a parent.
class ClipOwner {
public:
    virtual ~ClipOwner() = default;
    virtual void destroy() = 0;
};

// A counted reference to an element of the display tree: a clip with a timeline, a shape, a picture or a text.
// It may be empty; then it ignores what it is told and answers 0, "" and false. Like a pointer, a const Clip still
// lets its element be changed. Asking an element for what its kind can't do is logged as an error.
class Clip {
public:
    Clip() = default;
    explicit Clip(std::shared_ptr<Element> element);

    static Clip container(const QString& name = {});
    static Clip of(const movie::Definition& definition);
    static Clip of(const movie::Movie& movie);                           // its root
    static Clip of(const movie::Movie& movie, const QString& className); // empty if it has no such class
    static Clip picture(const QImage& image);
    static Clip textField(const movie::Text& text);
    Clip another() const; // a fresh element from the same definition

    explicit operator bool() const { return bool(node); }
    bool operator==(const Clip&) const = default;
    Element* element() const { return node.get(); }

    // ---- Looking up. A name may be a path, "panel.btn_claim_0". Both also find a child of the art that code has moved
    // to another parent or removed: its clip still holds it, and so must not be put inside it.
    Clip operator[](const QString& name) const;             // must exist: if not, the path is logged once as an error
    Clip find(const QString& name) const;                   // for what art may lack
    Clip numbered(const QString& prefix, int number) const; // (*this)["slot_3"]
    QString name() const;
    void setName(const QString& name) const;
    QString className() const;
    QString path() const; // for messages: "DailyStamp.panel.tick_0"

    // ---- The tree. Adding takes a child from its former parent.
    Clip parent() const;
    std::vector<Clip> children() const; // back to front
    int childCount() const;
    Clip childAt(int index) const;
    int indexOf(const Clip& child) const; // -1 if it is none
    bool contains(const Clip& descendant) const;
    bool isOnStage() const;
    Clip add(const Clip& child) const; // on top; answers the child
    Clip addAt(const Clip& child, int index) const;
    void removeFromParent() const;
    void removeChildren() const;

    // ---- Place and size. Once code has placed an element, its timeline no longer moves it.
    double x() const;
    double y() const;
    QPointF position() const;
    double scaleX() const;
    double scaleY() const;
    double rotation() const; // degrees, clockwise
    double width() const;    // measured in the parent's space
    double height() const;
    QTransform matrix() const;
    void setX(double x) const;
    void setY(double y) const;
    void moveTo(double x, double y) const;
    void setScaleX(double scale) const;
    void setScaleY(double scale) const;
    void setScale(double scale) const;
    void setRotation(double degrees) const;
    void setWidth(double width) const; // scales; of a text, changes its box
    void setHeight(double height) const;
    void setMatrix(const QTransform& matrix) const;
    QRectF boundsIn(const Clip& space) const; // hidden children count
    QPointF toStage(QPointF local) const;
    QPointF fromStage(QPointF point) const;
    bool overlaps(const Clip& other) const; // by their bounds; an empty clip overlaps nothing
    bool covers(QPointF stagePoint) const;  // by its shapes

    // ---- Looks.
    bool isVisible() const;
    bool isShown() const; // on the stage, and neither it nor an ancestor is hidden
    void setVisible(bool visible) const;
    void show() const { setVisible(true); }
    void hide() const { setVisible(false); }
    double alpha() const;
    void setAlpha(double alpha) const;
    ColorTransform colorTransform() const;
    void setColorTransform(const ColorTransform& color) const;
    void tint(QColor color) const; // keeps its alpha
    Filters filters() const;
    void setFilters(Filters filters) const;
    void setMask(const Clip& mask) const; // which isn't drawn then; empty: none

    // ---- Drawing from code, behind the children.
    void draw(movie::Path path) const;
    void drawRect(const QRectF& rect, const QBrush& fill, double cornerRadius = 0) const;
    void drawCircle(QPointF centre, double radius, const QBrush& fill) const;
    void drawPolygon(const QPolygonF& corners, const QBrush& fill) const;
    void drawLine(QPointF from, QPointF to, const movie::Stroke& stroke) const;
    void clearDrawing() const;

    // ---- The timeline. A jump answers false, and changes nothing, if the label is missing.
    struct FrameRange {
        int start = -1, end = -1;
    };
    int currentFrame() const;
    int totalFrames() const;
    QString currentLabel() const; // the last one at or before the current frame
    std::vector<movie::Label> labels() const;
    bool hasLabel(const QString& label) const;
    FrameRange labelFrames(const QString& label) const;
    bool isPlaying() const;
    void play() const;
    void stop() const;
    void gotoAndPlay(int frame) const; // held within its frames
    void gotoAndStop(int frame) const;
    bool gotoAndPlay(const QString& label) const;
    bool gotoAndStop(const QString& label) const;
    void nextFrame() const;
    void playAll() const; // it and all clips within it
    void stopAll() const;
    void stepAll() const; // one frame on, by hand
    void stopAtEndOf(const QString& label) const;
    void loopAtEndOf(const QString& label) const;
    void goOnAtEndOf(const QString& label, const QString& nextLabel) const;

    // ---- Texts.
    QString text() const; // without markup
    void setText(const QString& text) const;
    void setText(qint64 number) const;
    QString html() const;
    void setHtml(const QString& html) const;
    const movie::Text& textSettings() const;
    void changeText(const std::function<void(movie::Text&)>& change) const; // format, wrap, password, limit …
    void setTextColor(QColor color) const;
    void allowCharacters(const QString& ranges) const; // "A-Za-z0-9_"; "^" begins those that are not allowed
    QSizeF textSize() const;                           // of the lines, not of the box
    void scrollTextToEnd() const;
    void focus() const;

    // ---- The pointer. A clip that listens for clicks shows the hand, and follows the pointer through its labels
    // "normal", "over" and "down" while it stands on one of them.
    void setPointerEnabled(bool enabled) const;              // false: it and its children let the pointer through
    void setChildrenAnswer(bool answer) const;               // false: it is the target in place of its children
    void setHitArea(const Clip& area) const;                 // which may be hidden
    void startDrag(std::optional<QRectF> limits = {}) const; // limits of its position, in its parent
    void stopDrag() const;

    // ---- What code hangs on an element.
    Value property(const QString& name) const;
    void setProperty(const QString& name, Value value) const;
    std::shared_ptr<ClipOwner> owner() const;
    void setOwner(const std::shared_ptr<ClipOwner>& owner) const;

private:
    std::shared_ptr<Element> node;
};

// Frames count from 1; what data records and tables call a frame index counts from 0.
constexpr int frameOfIndex(int index)
{
    return index + 1;
}
