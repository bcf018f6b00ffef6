// The simple HTML that texts may hold. It can come from anyone: it is only ever styled, and loads nothing.
#pragma once

#include "platform/movie/Movie.h"

struct TextStyle {
    movie::TextFormat format;
    bool underline = false;
    QString link;

    bool operator==(const TextStyle&) const = default;
};

struct StyledText {
    // A style holds from its start to that of the next.
    struct Span {
        int start = 0;
        TextStyle style;
    };

    QString text;
    std::vector<Span> spans; // never empty; the first starts at 0

    size_t spanAt(int position) const;
};

// Knows font (color, size, face), b, i, u, a, br, p (align) and entities; other tags are dropped and their content
// kept. White space stays as it is.
StyledText parseMarkup(QStringView html, const movie::TextFormat& format);

// The content of a text, whether it is markup or not.
StyledText styledContent(const movie::Text& text);
