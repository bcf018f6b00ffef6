#pragma once

#include "platform/widgets/Pan.h"
#include "platform/widgets/ScrollBar.h"

// A view onto content that may be larger than it: scrolled by dragging, by the wheel and by its bars. A bar lies within
// the view's edge, and shows only while there is something to scroll.
class ScrollPane {
public:
    // The pane takes `barArt` (see ScrollBar) from where it is. Without it there are no bars.
    explicit ScrollPane(QSizeF size = {}, const Clip& barArt = {});

    const Clip clip = Clip::container("pane");       // to be placed on a screen
    const Clip content = Clip::container("content"); // to be filled, from its origin to the right and down
    std::function<void()> scrolled;                  // after every change of the position

    void setSize(QSizeF size);
    void setDirections(Qt::Orientations directions); // in which it scrolls; at first both
    void showBars(bool show);
    void update(); // measures the content again, after it has changed

    QPointF position() const { return -content.position(); }
    QPointF range() const { return farthest; } // the highest position
    void scrollTo(QPointF position);           // held within the range

private:
    void drag(QPointF way);
    void turnWheel(Event& event);
    void placeBars() const;
    void moveTo(QPointF position);

    const Clip view = Clip::container("view");
    const Clip window = Clip::container();
    QSizeF size;
    QPointF farthest;
    Qt::Orientations directions = Qt::Horizontal | Qt::Vertical;
    bool barsWanted = true;
    Pan pan;
    ScrollBar upright, level;
    Scope scope;
};
