// What the pointer, the keys and input methods do to a text field.
#include "platform/text/TextField.h"

#include "platform/display/Stage.h"
#include "platform/text/TextLayout.h"
#include "platform/time/Scope.h"

#include <QClipboard>
#include <QGuiApplication>

namespace {

constexpr int linesPerNotch = 3;
constexpr double slipOfATap = 12;

void collectInputs(const Clip& clip, std::vector<Clip>& inputs)
{
    if (!clip.isVisible())
        return;
    if (const TextField* field = TextField::of(clip); field && field->settings().input)
        inputs.push_back(clip);
    for (const Clip& child : clip.children())
        collectInputs(child, inputs);
}

// Control together with Alt is how some keyboards type their third letter of a key.
bool isShortcut(Qt::KeyboardModifiers modifiers)
{
    return modifiers & Qt::ControlModifier && !(modifiers & Qt::AltModifier);
}

} // namespace

Clip TextField::self() const
{
    return Clip(std::const_pointer_cast<Element>(shared_from_this()));
}

void TextField::announce(Event::Type type, const QString& text)
{
    Stage::dispatch({.type = type, .target = self(), .text = text});
}

void TextField::react(Event& event)
{
    switch (event.type) {
    case Event::Press: return press(event.stagePoint);
    case Event::Wheel: return turnWheel(event);
    case Event::FocusIn: return setFocused(true);
    case Event::FocusOut: return setFocused(false);
    case Event::KeyDown: return pressKey(event);
    case Event::Click:
        if (const QString link = linkAt(event.stagePoint); !link.isEmpty())
            announce(Event::Link, link);
        return;
    default: return;
    }
}

QPointF TextField::inLayout(QPointF stagePoint) const
{
    return self().fromStage(stagePoint) + scroll;
}

QString TextField::linkAt(QPointF stagePoint) const
{
    return current.html ? layout().linkAt(inLayout(stagePoint)) : QString();
}

void TextField::press(QPointF stagePoint)
{
    pressedAt = dragged = stagePoint;
    dragging = std::make_unique<Scope>();
    dragging->on(Stage::current().root, Event::Move, [this](Event& event) { drag(event.stagePoint); });
    dragging->on(Stage::current().root, Event::Release, [this](Event&) { dragging->clear(); });
    if (!takesFocus())
        return;
    editor.moveTo(layout().positionAt(inLayout(stagePoint)));
    followCaret();
}

// A finger has no wheel, so a text that can only be read scrolls in preference to being selected.
void TextField::drag(QPointF stagePoint)
{
    if (!Stage::current().isPointerDown())
        return dragging->clear();
    if (!current.input && canScroll()) {
        scrollTo(scroll + QPointF(0, inLayout(dragged).y() - inLayout(stagePoint).y()));
        if (std::abs(stagePoint.y() - pressedAt.y()) > slipOfATap)
            Stage::current().cancelClick();
    } else if (takesFocus()) {
        editor.moveTo(layout().positionAt(inLayout(stagePoint)), true);
        followCaret();
    }
    dragged = stagePoint;
}

void TextField::turnWheel(Event& event)
{
    if (!canScroll())
        return;
    scrollTo(scroll -
             QPointF(0, event.wheel * linesPerNotch * (layout().caretAt(0).height() + current.format.leading)));
    event.stop();
}

void TextField::setFocused(bool focused)
{
    hasFocus = focused;
    composition.clear();
    invalidate();
    if (current.input)
        focused ? followCaret() : scrollTo({0, scroll.y()});
}

void TextField::pressKey(const Event& event)
{
    const bool shortcut = isShortcut(event.modifiers);
    if (event.key == Qt::Key_Tab || event.key == Qt::Key_Backtab)
        return focusNextInput(event.key == Qt::Key_Backtab || event.modifiers & Qt::ShiftModifier);
    if (shortcut && (event.key == Qt::Key_C || event.key == Qt::Key_X) && !current.password && caret() != anchor())
        QGuiApplication::clipboard()->setText(editor.selection());
    if (moveCaret(event.key, event.modifiers))
        followCaret();
    else if (current.input)
        edit(event);
}

bool TextField::moveCaret(int key, Qt::KeyboardModifiers modifiers)
{
    const bool selecting = modifiers & Qt::ShiftModifier, far = isShortcut(modifiers);
    const QRectF place = layout().caretAt(caret()), box = ownBounds();
    const double lineStep = place.height() + current.format.leading;
    const auto beside = [&](int direction) {
        if (caret() != anchor() && !selecting)
            return direction < 0 ? std::min(caret(), anchor()) : std::max(caret(), anchor());
        return editor.neighbour(direction, far && !current.password);
    };
    const auto towards = [&](double x, double y) { return layout().positionAt({x, place.center().y() + y}); };
    const double beyondEnd = box.right() + layout().overflow().width() + 1;
    switch (key) {
    case Qt::Key_Left: editor.moveTo(beside(-1), selecting); return true;
    case Qt::Key_Right: editor.moveTo(beside(1), selecting); return true;
    case Qt::Key_Up: editor.moveTo(towards(place.x(), -lineStep), selecting); return true;
    case Qt::Key_Down: editor.moveTo(towards(place.x(), lineStep), selecting); return true;
    case Qt::Key_Home: editor.moveTo(far ? 0 : towards(box.left(), 0), selecting); return true;
    case Qt::Key_End: editor.moveTo(far ? int(plainText().size()) : towards(beyondEnd, 0), selecting); return true;
    case Qt::Key_A:
        if (far)
            editor.select(0, int(plainText().size()));
        return far;
    default: return false;
    }
}

void TextField::edit(const Event& event)
{
    const bool shortcut = isShortcut(event.modifiers);
    const bool enters = event.key == Qt::Key_Return || event.key == Qt::Key_Enter;
    if (enters && !current.multiline)
        return announce(Event::Enter);

    if (event.key == Qt::Key_Backspace || event.key == Qt::Key_Delete) {
        if (caret() == anchor())
            editor.moveTo(editor.neighbour(event.key == Qt::Key_Delete ? 1 : -1, shortcut && !current.password), true);
        editor.eraseSelection();
    } else if (!shortcut) {
        editor.insert(enters ? QStringLiteral("\n") : event.text, current.maxChars, current.multiline);
    } else if (event.key == Qt::Key_V) {
        editor.insert(QGuiApplication::clipboard()->text(), current.maxChars, current.multiline);
    } else if (event.key == Qt::Key_X && !current.password) {
        editor.eraseSelection();
    }
    finishEdit();
}

void TextField::compose(const QString& committed, const QString& unfinished, int replaceFrom, int replaceLength)
{
    if (!current.input)
        return;
    if (replaceLength > 0)
        editor.select(caret() + replaceFrom, caret() + replaceFrom + replaceLength);
    if (replaceLength > 0 || !unfinished.isEmpty())
        editor.eraseSelection();
    editor.insert(committed, current.maxChars, current.multiline);
    composition = unfinished;
    finishEdit();
}

// What the player has edited is plain text from then on.
void TextField::finishEdit()
{
    const bool changed = editor.text() != styledContent(current).text;
    if (changed) {
        current.text = editor.text();
        current.html = false;
    }
    invalidate();
    followCaret();
    if (changed)
        announce(Event::Change);
}

// Among the inputs that a press could reach, so not those behind a dialogue.
void TextField::focusNextInput(bool backwards)
{
    Stage& stage = Stage::current();
    std::vector<Clip> inputs;
    collectInputs(stage.root, inputs);
    std::erase_if(inputs, [&](const Clip& input) {
        return input != self() && stage.elementAt(input.boundsIn(stage.root).center()) != input;
    });
    if (backwards)
        std::ranges::reverse(inputs);
    const auto here = std::ranges::find(inputs, self());
    if (here == inputs.end())
        return;
    const Clip next = here + 1 == inputs.end() ? inputs.front() : *(here + 1);
    TextField& field = *of(next);
    field.editor.select(0, int(field.plainText().size()));
    field.drawn.reset();
    stage.setFocus(next);
}
