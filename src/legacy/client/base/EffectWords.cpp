/*
 * Fills in templates for the words an effect shows. write() finds the pieces in braces, pieceOf()
 * turns each into a title, a library text or one of the effect's fields, and fieldOf() formats the
 * field. A library text can have a field put into it, at the place placeFor() names.
 */
#include "legacy/client/base/EffectWords.h"

#include "legacy/client/data/TitleData.h"
#include "legacy/client/utils/Texts.h"
#include "platform/data/Numbers.h"

namespace legacy {

namespace {

// What the library's texts call the places for an effect's fields.
QString placeFor(const QString& field)
{
    if (field == "hp")
        return "[valamount]";
    return field == "duration" || field == "turnsAfter" ? "[valturn]" : "[valamt]";
}

QString fieldOf(const Value& effect, const QString& name)
{
    // The turns left once this one is over: a duration of 3 gives 2.
    if (name == "turnsAfter") // this one
        return QString::number(effect["duration"].toInt() - 1);
    if (name == "percent")
        return Value(effect["amount"].toNumber() * 100).toString();
    if (name == "rounded")
        return QString::number(roundHalfUp(effect["amount"].toNumber()));
    // The sign is taken off and the rest read again, so forms combine: with an amount of 0.25,
    // "percent%" gives "25%".
    if (name.endsWith('%'))
        return fieldOf(effect, name.chopped(1)) + '%';
    if (name.startsWith("whole "))
        return QString::number(effect[name.mid(6)].toInt());
    return effect[name].toString();
}

// "HP", "hp", "330", "2001.4" or "880:duration"
QString pieceOf(const LanguageLibrary& language, const QString& piece, const Value& effect)
{
    if (piece == "HP")
        return language.titleTxt(TitleData::HP);
    if (piece == "CP")
        return language.titleTxt(TitleData::CP);
    const QString entry = piece.section(':', 0, 0), field = piece.section(':', 1);
    // The first character decides: a digit means a library text, anything else a field. So "HP" is
    // the title, but "hp" the effect's own value.
    if (!entry[0].isDigit())
        return fieldOf(effect, entry);
    // "2001.4" is item 4 of text 2001; "880:duration" is text 880 with the duration in place of
    // its first "[valturn]".
    const Value text = language.txt(entry.section('.', 0, 0).toInt());
    const QString words = (entry.contains('.') ? text[entry.section('.', 1).toInt()] : text).toString();
    return field.isEmpty() ? words : replaceFirst(words, placeFor(field), fieldOf(effect, field));
}

} // namespace

QString EffectWords::write(const LanguageLibrary& language, const QString& words, const Value& effect)
{
    // What precedes the first brace is plain text; each later part is a piece up to its "}" and
    // plain text after it. With an amount of 25, "{HP} -{amount}" becomes the HP title followed by
    // " -25".
    QStringList parts = words.split('{');
    QString written = parts.takeFirst();
    for (const QString& part : parts)
        written += pieceOf(language, part.section('}', 0, 0), effect) + part.section('}', 1);
    return written;
}

} // namespace legacy
