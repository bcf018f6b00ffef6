#pragma once

#include "platform/text/Markup.h"
#include "platform/text/Measure.h"

#include <QTextLayout>

// A text broken into lines and placed in its box. Points are in the text's own space, before any scrolling.
class TextLayout {
public:
    explicit TextLayout(const movie::Text& text);

    TextMeasure measured() const;
    QRectF box() const { return frame + margin; } // which follows the lines if the text sizes itself
    QSizeF overflow() const;                      // how far it can scroll

    int positionAt(QPointF point) const;
    QRectF caretAt(int position) const;
    QString linkAt(QPointF point) const;

    // The outlines of the letters, and of a highlight behind some of them, that may show within `view`.
    std::vector<movie::Path> letters(const QRectF& view) const;
    QPainterPath highlight(int from, int to, const QRectF& view) const;

private:
    struct Line {
        QTextLine text;
        QRectF rect;
        double baseline = 0;
    };

    void shrinkToFit(const movie::Text& text);
    void breakLines(const movie::Text& text, double scale);
    void placeLines(const movie::Text& text);
    const Line& lineAt(double y) const;
    QPainterPath outlineOf(const Line& line, size_t span, const QRectF& view) const;
    int endOf(size_t span) const;

    StyledText content;
    QTextLayout shaped;
    std::vector<Line> lines; // never empty
    const QMarginsF margin;
    QRectF frame; // within it
    QSizeF size;
    double fontSize = 0;
};
