// What a Clip can do if it is a text.
#include "platform/text/TextField.h"

#include <QDebug>

namespace {

// Answers null for a clip that tests false, silently, and for one that is no text, with a message.
// The callers then do nothing or answer an empty value.
TextField* fieldOf(const Clip& clip)
{
    TextField* field = TextField::of(clip);
    if (clip && !field)
        qCritical().noquote() << clip.path() << "is no text";
    return field;
}

} // namespace

QString Clip::text() const
{
    const TextField* field = fieldOf(*this);
    return field ? field->plainText() : QString();
}

void Clip::setText(const QString& text) const
{
    // false marks the content as plain, so tags in it are shown as they are written.
    if (TextField* field = fieldOf(*this))
        field->setContent(text, false);
}

void Clip::setText(qint64 number) const
{
    setText(QString::number(number));
}

QString Clip::html() const
{
    const movie::Text& settings = textSettings();
    // Plain text is escaped, so that the result means the same when it is given to setHtml: "a <
    // b" becomes "a &lt; b".
    return settings.html ? settings.text : settings.text.toHtmlEscaped();
}

void Clip::setHtml(const QString& html) const
{
    if (TextField* field = fieldOf(*this))
        field->setContent(html, true);
}

const movie::Text& Clip::textSettings() const
{
    // A reference is returned, so the fallback has to outlive the call.
    static const movie::Text none;
    const TextField* field = fieldOf(*this);
    return field ? field->settings() : none;
}

void Clip::changeText(const std::function<void(movie::Text&)>& change) const
{
    if (TextField* field = fieldOf(*this))
        field->change(change);
}

void Clip::setTextColor(QColor color) const
{
    changeText([color](movie::Text& text) { text.format.color = color; });
}

void Clip::allowCharacters(const QString& ranges) const
{
    if (TextField* field = fieldOf(*this))
        field->allowCharacters(ranges);
}

QSizeF Clip::textSize() const
{
    const TextField* field = fieldOf(*this);
    return field ? field->textSize() : QSizeF(0, 0);
}

void Clip::scrollTextToEnd() const
{
    if (TextField* field = fieldOf(*this))
        field->scrollToEnd();
}
