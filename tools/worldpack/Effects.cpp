/*
 * Parses the effect lines of an entry against a vocabulary, and makes from each line a record for
 * the game and a phrase for the player. read() does the parsing for inBattle, worn and asStats,
 * which differ in how they choose a target and in how much of the record they keep. The told
 * numbers and the stored ones can differ: asRead adjusts a copy for the battle, while the phrase
 * comes from the unadjusted record. Numbers in a line are scaled by rank and by the size of a
 * plain blow.
 */
#include "worldpack/Effects.h"

#include "platform/data/Numbers.h"

namespace worldpack {
namespace {

struct Receiver {
    const char* target;
    bool wholeSide;
    const char* called;
};

const QHash<QString, Receiver> receivers = {
    {"self", {"self", false, "Self"}},       {"team", {"self", true, "Own side"}},
    {"target", {"enemy", false, "Target"}},  {"all", {"enemy", true, "Each enemy"}},
    {"master", {"master", false, "Master"}},
};

const QRegularExpression namedField(R"(\{(\w+)\})");

QString capitalised(const QString& text)
{
    return text.left(1).toUpper() + text.mid(1);
}

// Phrases about the same fighter share a sentence.
void tell(QStringList& sentences, const QString& who, const QString& phrase)
{
    // The full stop is cut off and the phrase added: "Target: burns." becomes "Target: burns; is
    // slowed." Only the last sentence is looked at, so a change of fighter in between starts a new
    // one.
    if (!sentences.isEmpty() && sentences.last().startsWith(who + ':'))
        sentences.last() = sentences.last().chopped(1) + "; " + phrase + '.';
    else
        sentences << QString("%1: %2.").arg(who, phrase);
}

Value statOf(const Value& field, const Value& effect)
{
    return Value::record({{"field", field}, {"calc", effect["calc_type"]}, {"amount", effect["amount"]}});
}

// The battle takes some shares off twice in a row. This is the share that then comes to what is told.
double halfWay(double percent)
{
    // Solves (1 - x)² = 1 - p for x: a told 19% gives 10%, since 0.9 × 0.9 = 0.81. The cap at 100
    // keeps the root's argument from going negative.
    return double(roundHalfUp(100 * (1 - std::sqrt(1 - std::min(percent, 100.0) / 100))));
}

// From what the player is told to what the battle must read for that to happen.
Value asRead(const Entry& word, const Value& told)
{
    // A copy, because inBattle and worn make the phrase from the told record after this call.
    Value record = told.copy();
    const bool isShare = told["calc_type"] == Value("percent");
    if (isShare && word["twice"].toBool())
        record.set("amount", halfWay(told["amount"].toNumber()));
    if (isShare)
        record.set("calc_type", word["shareAs"].orElse("percent")).set("reduce_type", "MAX");
    // What the battle adds by itself is taken off beforehand: a told 12 with battleAdds 5 is
    // stored as 7.
    if (word.fields.has("battleAdds"))
        record.set("amount", told["amount"].toNumber() - word["battleAdds"].toNumber());
    return record.set("duration", told["duration"].toInt() + word["extraTurns"].toInt());
}

} // namespace

double Scale::number(const QString& word, const Entry& asker) const
{
    // Accepts "5", "5..20" and either with "%" or "x"; a sign or a space fails. At rank 0.2,
    // "5..20" gives 8, and "2x" with a blow of 30 gives 60. The "%" changes nothing here: read()
    // looks at it to set the calc_type.
    static const QRegularExpression form(R"(^(\d+(?:\.\d+)?)(?:\.\.(\d+(?:\.\d+)?))?([%x]?)$)");
    const auto match = form.match(word);
    if (!match.hasMatch())
        asker.fail(QString("\"%1\" is no number").arg(word));
    const double first = match.captured(1).toDouble();
    const double value = std::lerp(first, match.captured(2).isEmpty() ? first : match.captured(2).toDouble(), rank);
    return double(roundHalfUp(match.captured(3) == "x" ? value * blow : value));
}

struct Vocabulary::Line {
    const Entry& word;
    Value record;
    QString receiver;
    bool told = true;

    // The word's "says", with "#" as the amount, "{field}" as that field and "@" as the turns.
    QString phrase() const
    {
        QString text = word.text("says");
        text.replace('#', record["amount"].toString() + (record["calc_type"] == Value("percent") ? "%" : ""));
        // A placeholder whose field is absent stays in the text with its braces, which read()
        // relies on to find missing fields.
        for (const auto& [key, value] : record.fields())
            text.replace('{' + key + '}', value.toString());
        if (const int turns = record["duration"].toInt(); turns > 0) {
            const QString span = turns == 1 ? QString("for 1 turn") : QString("for %1 turns").arg(turns);
            text = text.contains('@') ? text.replace('@', span) : text + ' ' + span;
        }
        if (const int chance = record["chance"].toInt(); chance < 100)
            text += QString(" (%1% chance)").arg(chance);
        return text;
    }
};

Vocabulary::Vocabulary(std::vector<Entry> words) : words(std::move(words))
{
    // The parameter of the same name has been moved from by now, hence this->.
    for (const Entry& word : this->words)
        word.allow("id name type kind explains says with amountAlso stats takes twice battleAdds shareAs extraTurns "
                   "again comesLast");
}

Vocabulary::Line Vocabulary::read(const QString& text, const Entry& entry, const Scale& scale) const
{
    QStringList rest = text.split(' ');
    const QString key = rest.takeFirst();
    const auto word = std::ranges::find(words, key, &Entry::id);
    if (word == words.end())
        entry.fail(QString("unknown effect \"%1\"").arg(key));

    Line line{*word, Value::record({{"effect", key},
                                    {"effect_name", (*word)["name"].orElse(key)},
                                    {"type", (*word)["type"].orElse("Buff")},
                                    {"calc_type", "number"},
                                    {"amount", 0},
                                    {"duration", 0},
                                    {"chance", 100}})};
    // Further fields are set through record but line is returned, so both must stand for the same
    // record.
    Value record = joined(line.record, (*word)["with"]);
    while (!rest.isEmpty()) {
        // In "burn 3% for 2 chance 40", "3%" matches no earlier case and becomes amount 3 with
        // calc_type percent, while "for" and "chance" each take the word after them. The order
        // matters: "=skill_" comes before the plain "=", whose value must be a number. A "for" at
        // the end of the line falls through to the amount and fails as no number.
        const QString part = rest.takeFirst();
        if (receivers.contains(part))
            line.receiver = part;
        else if (part == "untold")
            line.told = false;
        else if ((part == "for" || part == "chance") && !rest.isEmpty())
            record.set(part == "for" ? "duration" : "chance", scale.number(rest.takeFirst(), entry));
        else if (part.contains("=skill_"))
            record.set(part.section('=', 0, 0), part.section('=', 1));
        else if (part.contains('='))
            record.set(part.section('=', 0, 0), scale.number(part.section('=', 1), entry));
        else
            record.set("amount", scale.number(part, entry)).set("calc_type", part.endsWith('%') ? "percent" : "number");
    }
    if (word->text("says").contains('#') && record["amount"].toInt() == 0)
        entry.fail(QString("\"%1\" needs an amount").arg(key));
    if (word->fields.has("takes") && (*word)["takes"] != record["calc_type"])
        entry.fail(QString("\"%1\" takes a %2").arg(key, word->text("takes")));
    // Braces left in the finished phrase name a field that neither the line nor the word supplied.
    // This runs before amountAlso is applied, so a field filled by that alone still counts as
    // missing here.
    if (const auto open = namedField.match(line.phrase()); open.hasMatch())
        entry.fail(QString("\"%1\" needs \"%2\"").arg(key, open.captured(1)));
    for (const Value& field : (*word)["amountAlso"])
        record.set(field.toString(), record["amount"]);
    for (const Value& field : (*word)["stats"])
        record.set("passive_stats", record["passive_stats"].orElse(Value::list()).push(statOf(field, record)));
    return line;
}

Described Vocabulary::inBattle(const Entry& entry, const Scale& scale, const Reach& reach) const
{
    Described all;
    for (const Value& text : entry["does"]) {
        Line line = read(text.toString(), entry, scale);
        if (line.word["comesLast"].toBool() && !entry["does"].toStringList().last().startsWith(line.word.id()))
            entry.fail(QString("\"%1\" must come last: what follows would undo it").arg(line.word.id()));
        if (line.receiver.isEmpty())
            line.receiver = line.record["type"] == Value("Buff") ? reach.buffs : reach.debuffs;
        const Receiver receiver = receivers[line.receiver];
        line.record.set("target", receiver.target).set("multi_hit", receiver.wholeSide).set("passive", false);
        // Stored before the check for "untold", which hides an effect from the player but not from
        // the battle.
        all.records.push(asRead(line.word, line.record));
        if (!line.told)
            continue;
        tell(all.sentences, receiver.called, line.phrase());
        if (entry["hits"].toInt() > 1 && line.word.fields.has("again"))
            tell(all.sentences, receiver.called, line.word.text("again"));
    }
    return all;
}

Described Vocabulary::worn(const Entry& entry, const Scale& scale) const
{
    Described all;
    for (const Value& text : entry["does"]) {
        Line line = read(text.toString(), entry, scale);
        // A receiver named in the line has no say here: the type alone decides the target.
        line.record.set("target", line.record["type"] == Value("Buff") ? "self" : "enemy").set("passive", true);
        all.records.push(asRead(line.word, line.record));
        all.sentences << capitalised(line.phrase()) + '.';
    }
    return all;
}

Described Vocabulary::asStats(const Entry& entry, const Scale& scale) const
{
    Described all;
    for (const Value& text : entry["does"]) {
        const Line line = read(text.toString(), entry, scale);
        // The effect's key serves as the field's name. Duration and chance don't reach the record,
        // and asRead isn't applied, so the stored amount is the told one.
        all.records.push(statOf(line.record["effect"], line.record));
        all.sentences << capitalised(line.phrase()) + '.';
    }
    return all;
}

Value Vocabulary::explained(const QString& type) const
{
    Value pages = Value::list();
    for (const Entry& word : words) {
        if (word["type"].orElse("Buff") != Value(type) || !word.fields.has("kind"))
            continue;
        pages.push(Value::record(
            {{"name", word.need("name")}, {"description", word.need("explains")}, {"category", word["kind"]}}));
    }
    return pages;
}

QString describe(const Entry& entry, const QStringList& sentences)
{
    QStringList lines = {entry["text"].toString(), sentences.join(' ')};
    // Without this, a missing text or an empty list of sentences would leave a blank line.
    lines.removeAll(QString());
    return lines.join('\n');
}

} // namespace worldpack
