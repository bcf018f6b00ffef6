// The typefaces, and how much room a text takes. May be used from any thread.
#pragma once

#include "platform/movie/Movie.h"

#include <QFont>

// "Kaushan Script", or else Lato. Unhinted, so that a text breaks into the same lines at any scale.
QFont fontOf(const movie::TextFormat& format);

struct TextMeasure {
    QSizeF size;         // of the lines, not of the box
    double baseline = 0; // of the first line, below the top of the box
    int lines = 0;
    double fontSize = 0; // less than the format's if the text has shrunk
    bool fits = true;    // nothing is cut off; a single line may be higher than its box
};

// Exactly as a text field lays it out.
TextMeasure measure(const movie::Text& text);
