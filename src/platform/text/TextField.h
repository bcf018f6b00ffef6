#pragma once

#include "platform/display/Element.h"
#include "platform/text/TextEditor.h"

class Scope;
class TextLayout;

// A text in its box, which the player may be able to scroll, select or type into.
class TextField : public Element {
public:
    explicit TextField(const movie::TextPtr& definition);
    ~TextField() override;

    static TextField* of(const Clip& clip); // null if it is no text

    const movie::Text& settings() const { return current; }
    void change(const std::function<void(movie::Text&)>& change);
    void setContent(const QString& text, bool html);
    void setBoxSize(QSizeF size);
    void allowCharacters(const QString& ranges) { editor.allow(ranges); }
    void scrollToEnd();
    bool canScroll() const; // up and down, by the player

    const QString& plainText() const { return editor.text(); }
    QSizeF textSize() const;
    QString linkAt(QPointF stagePoint) const;
    // The letters as outlines, with selection and caret: the same shape until something changes.
    const movie::ShapePtr& drawing() const;

    // For input methods: `committed` replaces the selection, or else the given stretch counted from the caret;
    // `unfinished` is shown at the caret until the next call.
    void compose(const QString& committed, const QString& unfinished, int replaceFrom = 0, int replaceLength = 0);
    int caret() const { return editor.caret(); }
    int anchor() const { return editor.anchor(); }
    QRectF caretRect() const;

    QRectF ownBounds() const override;
    void react(Event& event) override;
    bool takesFocus() const override { return current.input || current.selectable; }

private:
    const TextLayout& layout() const;
    bool showsHint() const;
    bool showsCaret() const;
    std::vector<movie::Path> hintLetters() const;
    void invalidate();
    void scrollTo(QPointF offset);
    void followCaret();

    QPointF inLayout(QPointF stagePoint) const;
    void press(QPointF stagePoint);
    void drag(QPointF stagePoint);
    void turnWheel(Event& event);
    void setFocused(bool focused);
    void pressKey(const Event& event);
    bool moveCaret(int key, Qt::KeyboardModifiers modifiers);
    void edit(const Event& event);
    void finishEdit();
    void focusNextInput(bool backwards);
    void announce(Event::Type type, const QString& text = {});
    Clip self() const;

    movie::Text current;
    TextEditor editor;
    QString composition;
    QPointF scroll;
    bool hasFocus = false;
    qint64 caretMovedAt = 0;
    QPointF pressedAt, dragged;      // where the held pointer first and last was, on the stage
    std::unique_ptr<Scope> dragging; // follows it, also outside the box

    mutable std::unique_ptr<TextLayout> laidOut;
    mutable movie::ShapePtr drawn;
    mutable bool drawnWithCaret = false;
};
