#include "platform/text/TextEditor.h"

#include <QList>
#include <QTextBoundaryFinder>

#include <algorithm>

QString TextEditor::selection() const
{
    return content.mid(std::min(caretAt, anchorAt), std::abs(caretAt - anchorAt));
}

void TextEditor::reset(const QString& text)
{
    content = text;
    moveTo(int(text.size()));
}

void TextEditor::allow(const QString& written)
{
    const QList<uint> characters = written.toUcs4();
    ranges.clear();
    allowsOthers = written.isEmpty() || written.startsWith(u'^');
    bool allowed = true;
    qsizetype at = 0;
    const auto take = [&]() -> char32_t {
        if (characters[at] == '\\' && at + 1 < characters.size())
            ++at;
        return characters[at++];
    };
    while (at < characters.size()) {
        if (characters[at] == '^') {
            allowed = !allowed;
            ++at;
            continue;
        }
        const char32_t first = take();
        const bool isRange = at + 1 < characters.size() && characters[at] == '-';
        at += isRange;
        ranges.push_back({first, isRange ? take() : first, allowed});
    }
}

bool TextEditor::allows(char32_t character) const
{
    bool allowed = allowsOthers;
    for (const Range& range : ranges)
        if (range.first <= character && character <= range.last)
            allowed = range.allowed;
    return allowed;
}

void TextEditor::moveTo(int position, bool selecting)
{
    caretAt = std::clamp(position, 0, int(content.size()));
    if (!selecting)
        anchorAt = caretAt;
}

void TextEditor::select(int from, int to)
{
    moveTo(from);
    moveTo(to, true);
}

int TextEditor::neighbour(int direction, bool byWord) const
{
    QTextBoundaryFinder finder(byWord ? QTextBoundaryFinder::Word : QTextBoundaryFinder::Grapheme, content);
    finder.setPosition(caretAt);
    while ((direction < 0 ? finder.toPreviousBoundary() : finder.toNextBoundary()) >= 0)
        if (!byWord || finder.boundaryReasons() & QTextBoundaryFinder::StartOfItem)
            return int(finder.position());
    return direction < 0 ? 0 : int(content.size());
}

QString TextEditor::admitted(const QString& typed, qsizetype room, bool multiline) const
{
    QString text;
    for (const char32_t character : typed.toUcs4()) {
        const bool isControl = QChar::category(character) == QChar::Other_Control;
        if (isControl ? !(character == '\n' && multiline) : !allows(character))
            continue;
        const QString letter = QString::fromUcs4(&character, 1);
        if (text.size() + letter.size() > room)
            break;
        text += letter;
    }
    return text;
}

void TextEditor::insert(const QString& typed, int limit, bool multiline)
{
    const qsizetype room = limit > 0 ? limit - content.size() + selection().size() : typed.size();
    const QString text = admitted(typed, room, multiline);
    if (text.isEmpty())
        return;
    eraseSelection();
    content.insert(caretAt, text);
    moveTo(caretAt + int(text.size()));
}

void TextEditor::eraseSelection()
{
    const int start = std::min(caretAt, anchorAt);
    content.remove(start, std::abs(caretAt - anchorAt));
    moveTo(start);
}
