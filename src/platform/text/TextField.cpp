// A text field's content and how it shows. What the player does to it is in TextInput.cpp.
#include "platform/text/TextField.h"

#include "platform/text/TextLayout.h"
#include "platform/time/Clock.h"
#include "platform/time/Scope.h"

namespace {

constexpr int blinkMilliseconds = 500;
constexpr double caretWidth = 2;
constexpr float hintOpacity = 0.65f;
constexpr QColor selectionColor(0x4a, 0x90, 0xd9, 0x70);

// Letters may hang over an edge of the box, unless there is more text beyond it.
QRectF cutToBox(QRectF ink, const QRectF& box, QSizeF overflow)
{
    if (overflow.width() > 0)
        ink &= QRectF(box.left(), ink.top(), box.width(), ink.height());
    if (overflow.height() > 0)
        ink &= QRectF(ink.left(), box.top(), ink.width(), box.height());
    return ink;
}

} // namespace

TextField::TextField(const movie::TextPtr& definition) : Element(Kind::Text), current(*definition)
{
    editor.reset(styledContent(current).text);
}

TextField::~TextField() = default;

TextField* TextField::of(const Clip& clip)
{
    return clip && clip.element()->kind == Kind::Text ? static_cast<TextField*>(clip.element()) : nullptr;
}

void TextField::change(const std::function<void(movie::Text&)>& change)
{
    const movie::Text before = current;
    change(current);
    if (current == before)
        return;
    invalidate();
    if (current.text != before.text || current.html != before.html) {
        editor.reset(styledContent(current).text);
        composition.clear();
        scroll = {};
    }
    if (hasFocus && current.input)
        followCaret();
    else if (!scroll.isNull())
        scrollTo(scroll);
}

void TextField::setContent(const QString& text, bool html)
{
    change([&](movie::Text& settings) {
        settings.text = text;
        settings.html = html;
    });
}

void TextField::setBoxSize(QSizeF size)
{
    change([size](movie::Text& settings) { settings.box.setSize(size); });
}

void TextField::invalidate()
{
    display::treeChanged = true;
    laidOut.reset();
    drawn.reset();
}

bool TextField::showsHint() const
{
    return current.input && editor.text().isEmpty() && composition.isEmpty() && !current.hint.isEmpty();
}

bool TextField::showsCaret() const
{
    return hasFocus && current.input && (Clock::instance().now() - caretMovedAt) / blinkMilliseconds % 2 == 0;
}

const TextLayout& TextField::layout() const
{
    if (!laidOut) {
        movie::Text shown = current;
        if (!composition.isEmpty()) {
            shown.html = true;
            shown.text = editor.text().left(caret()).toHtmlEscaped() + "<u>" + composition.toHtmlEscaped() + "</u>" +
                         editor.text().mid(caret()).toHtmlEscaped();
        }
        laidOut = std::make_unique<TextLayout>(shown);
    }
    return *laidOut;
}

QRectF TextField::ownBounds() const
{
    return current.autoSize ? layout().box() : current.box;
}

QSizeF TextField::textSize() const
{
    return editor.text().isEmpty() ? QSizeF(0, 0) : layout().measured().size;
}

QRectF TextField::caretRect() const
{
    QRectF rect = layout().caretAt(caret() + int(composition.size())).translated(-scroll);
    rect.moveLeft(std::min(std::round(rect.left()), ownBounds().right() - caretWidth));
    rect.setWidth(caretWidth);
    return rect;
}

void TextField::scrollTo(QPointF offset)
{
    const QSizeF range = layout().overflow();
    offset = {qBound(0.0, std::round(offset.x()), range.width()), qBound(0.0, std::round(offset.y()), range.height())};
    if (std::exchange(scroll, offset) != offset)
        drawn.reset();
}

bool TextField::canScroll() const
{
    return layout().overflow().height() > 0;
}

void TextField::scrollToEnd()
{
    scrollTo({scroll.x(), layout().overflow().height()});
}

void TextField::followCaret()
{
    const QRectF place = layout().caretAt(caret() + int(composition.size())), box = ownBounds();
    const QPointF least = place.bottomRight() - box.bottomRight(), most = place.topLeft() - box.topLeft();
    scrollTo(
        {std::min(std::max(scroll.x(), least.x()), most.x()), std::min(std::max(scroll.y(), least.y()), most.y())});
    caretMovedAt = Clock::instance().now();
    drawn.reset();
}

std::vector<movie::Path> TextField::hintLetters() const
{
    movie::Text hint = current;
    hint.text = current.hint;
    hint.html = hint.password = false;
    hint.shrinks = true;
    hint.format.color.setAlphaF(hint.format.color.alphaF() * hintOpacity);
    return TextLayout(hint).letters(hint.box);
}

const movie::ShapePtr& TextField::drawing() const
{
    const bool withCaret = showsCaret();
    if (drawn && drawnWithCaret == withCaret)
        return drawn;

    const QRectF view = ownBounds().translated(scroll);
    std::vector<movie::Path> paths = showsHint() ? hintLetters() : layout().letters(view);
    if (hasFocus && caret() != anchor()) {
        const auto [from, to] = std::minmax({caret(), anchor()});
        paths.insert(paths.begin(), {layout().highlight(from, to, view), selectionColor});
    }
    for (movie::Path& path : paths)
        path.outline.translate(-scroll);
    if (withCaret) {
        paths.push_back({{}, current.format.color});
        paths.back().outline.addRect(caretRect());
    }
    if (current.framed) {
        const movie::Stroke hairline{.color = Qt::black, .scales = false, .thinnest = 1};
        paths.insert(paths.begin(), {{}, Qt::white, hairline});
        paths.front().outline.addRect(ownBounds());
    }
    auto letters = std::make_shared<movie::Shape>(std::move(paths));
    if (!current.framed)
        letters->bounds = cutToBox(letters->bounds, ownBounds(), layout().overflow());
    drawnWithCaret = withCaret;
    return drawn = std::move(letters);
}
