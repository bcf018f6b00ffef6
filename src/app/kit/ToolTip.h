#pragma once

#include "platform/time/Scope.h"

// The one tooltip of the game: a plate of ink with simple HTML, beside the pointer or at a place of the stage.
class ToolTip {
public:
    struct Layout {
        double fixedWidth = 0; // of the text, which wraps there; 0: one line
        bool followMouse = true;
        QPointF place;         // from the pointer while it follows it, else on the stage
        bool isTitled = false; // its first line is written with the brush, in pale gold
    };

    explicit ToolTip(Clip art);

    // Shows it until the element that it explains is left, hidden or gone, or `hide` is called.
    void show(const QString& html, const Layout& layout, const Clip& subject = {});
    void hide();

    const Clip clip;

private:
    void moveBeside(QPointF anchor);

    Scope scope;
    QSizeF size; // of the text
};
