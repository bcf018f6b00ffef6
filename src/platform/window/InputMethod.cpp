#include "platform/window/InputMethod.h"

#include "platform/text/TextField.h"
#include "platform/time/Clock.h"
#include "platform/window/Letterbox.h"

#include <QGuiApplication>
#include <QInputMethodEvent>

namespace {

QInputMethod& systemMethod()
{
    return *QGuiApplication::inputMethod();
}

int hintsFor(const movie::Text& text)
{
    Qt::InputMethodHints hints = text.multiline ? Qt::ImhMultiLine : Qt::ImhNoAutoUppercase;
    if (text.password)
        hints |= Qt::ImhHiddenText | Qt::ImhSensitiveData | Qt::ImhNoPredictiveText;
    return hints.toInt();
}

} // namespace

InputMethod::InputMethod(Stage& stage) : stage(stage)
{
    QObject::connect(&systemMethod(), &QInputMethod::visibleChanged, &connections, [&stage] {
        if (!systemMethod().isVisible())
            Clock::instance().runEvent([&] { Stage::dispatch({.type = Event::KeyboardClosed, .target = stage.root}); });
    });
}

TextField* InputMethod::input() const
{
    TextField* field = TextField::of(stage.focus());
    return field && field->settings().input ? field : nullptr;
}

// As Qt does, it speaks to the system only while the window has the focus. Without any keyboard or mouse nobody may be
// there to listen.
void InputMethod::follow()
{
    if (!QGuiApplication::focusObject())
        return;
    TextField* field = input();
    if (hadInput != bool(field) || followed.lock().get() != field) {
        hadInput = field;
        followed = field ? field->weak_from_this() : std::weak_ptr<Element>();
        told = {};
        systemMethod().reset();
        systemMethod().update(Qt::ImQueryAll);
        systemMethod().setVisible(hadInput);
    } else if (field) {
        const std::tuple now(field->plainText(), field->caret(), field->anchor());
        if (std::exchange(told, now) != now)
            systemMethod().update(Qt::ImQueryInput);
    }
}

void InputMethod::showKeyboardFor(const Clip& tapped) const
{
    if (input() && input() == tapped.element())
        systemMethod().show();
}

void InputMethod::answer(QInputMethodQueryEvent& query, const Letterbox& letterbox) const
{
    const TextField* field = input();
    query.setValue(Qt::ImEnabled, bool(field));
    query.accept();
    if (!field)
        return;
    const movie::Text& settings = field->settings();
    const QString text = settings.password ? QString(field->plainText().size(), u'*') : field->plainText();
    const auto [from, to] = std::minmax({field->caret(), field->anchor()});
    query.setValue(Qt::ImHints, hintsFor(settings));
    query.setValue(Qt::ImSurroundingText, text);
    query.setValue(Qt::ImCurrentSelection, text.mid(from, to - from));
    query.setValue(Qt::ImCursorPosition, field->caret());
    query.setValue(Qt::ImAnchorPosition, field->anchor());
    query.setValue(Qt::ImCursorRectangle, letterbox.toWindow(field->toStage().mapRect(field->caretRect())));
    if (settings.maxChars > 0)
        query.setValue(Qt::ImMaximumTextLength, settings.maxChars);
}

void InputMethod::deliver(const QInputMethodEvent& event) const
{
    Clock::instance().runEvent([&] {
        if (TextField* field = input())
            field->compose(event.commitString(), event.preeditString(), event.replacementStart(),
                           event.replacementLength());
    });
}
