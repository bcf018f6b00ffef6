#pragma once

#include <QString>

#include <vector>

// A plain text with a caret and a selection, and the rules for what may be typed into it.
class TextEditor {
public:
    const QString& text() const { return content; }
    int caret() const { return caretAt; }
    int anchor() const { return anchorAt; } // the selection's other end
    QString selection() const;

    void reset(const QString& text);   // with the caret at its end
    void allow(const QString& ranges); // "A-Za-z0-9_"; "^" begins those that are not allowed; empty: all

    void moveTo(int position, bool selecting = false);
    void select(int from, int to);
    // The next place for the caret in a direction (-1 or 1), by a whole letter or a word.
    int neighbour(int direction, bool byWord) const;

    // Replaces the selection with as much of `typed` as is allowed and has room (`limit` 0: any length).
    void insert(const QString& typed, int limit, bool multiline);
    void eraseSelection();

private:
    struct Range {
        char32_t first, last;
        bool allowed;
    };

    bool allows(char32_t character) const;
    QString admitted(const QString& typed, qsizetype room, bool multiline) const;

    QString content;
    int caretAt = 0, anchorAt = 0;
    std::vector<Range> ranges; // the last that holds a character decides
    bool allowsOthers = true;
};
