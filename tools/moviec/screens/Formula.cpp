/*
 * Fills in the formulas and series values of an attribute. fillIn() copies the text letter by
 * letter and, at an opening brace, hands its position to a Formula, which reads on to the closing
 * one. Formula has a method for each level of precedence, from choice(), which binds loosest, down
 * to operand(), and each calls the next to get its operands. Nothing is kept as a tree: a value is
 * worked out as soon as it is read, and a mistake fails at the node given.
 */
#include "moviec/screens/Formula.h"

#include "moviec/screens/Texts.h"

#include <QtMath>

namespace moviec::screens {
namespace {

// Twelve digits hide binary rounding, so 0.1 + 0.2 gives "0.3", which matters as == compares these
// texts.
QString written(double number)
{
    return QString::number(number, 'g', 12);
}

QString written(bool truth)
{
    return truth ? "yes" : "no";
}

// Works a formula out while reading it. All values are texts; arithmetic reads them as numbers.
class Formula {
public:
    Formula(const QString& text, qsizetype& position, const Variables& variables, const Node& where)
        : text(text), position(position), variables(variables), where(where)
    {
    }

    // Expects the position just behind the opening brace and leaves it just behind the closing
    // one.
    QString upToClosingBrace()
    {
        QString value = choice();
        expect("}");
        return value;
    }

private:
    QString choice()
    {
        QString value = either();
        if (!accept("?"))
            return value;
        // Both branches are worked out, since that is how they are read; a mistake in the one not
        // chosen still fails.
        const QString ifTrue = choice();
        expect(":");
        const QString ifFalse = choice();
        return isTrue(value) ? ifTrue : ifFalse;
    }

    QString either()
    {
        // Gives the first true value itself, or else the last one: {title or 'Shop'} is the title
        // unless that counts as false. The right side is read in any case, to get past it.
        QString value = both();
        while (accept("or "))
            if (const QString other = both(); !isTrue(value))
                value = other;
        return value;
    }

    QString both()
    {
        // Gives the first false value, or else the last one.
        QString value = comparison();
        while (accept("and "))
            if (const QString other = comparison(); isTrue(value))
                value = other;
        return value;
    }

    QString comparison()
    {
        // Takes in the whole comparison after it: not a == b means not (a == b).
        if (accept("not "))
            return written(!isTrue(comparison()));
        const QString left = sum();
        // Texts are compared, not numbers, so 1.0 == 1 is "no".
        if (accept("=="))
            return written(left == sum());
        if (accept("!="))
            return written(left != sum());
        // Has to be tried before ">", which would leave the "=" unread.
        if (accept(">="))
            return written(number(left) >= number(sum()));
        if (accept(">"))
            return written(number(left) > number(sum()));
        return left;
    }

    QString sum()
    {
        // Works from left to right, so 10 - 3 - 2 is 5. Without an operator the value passes
        // through as text and needn't be a number.
        for (QString value = product();;) {
            if (accept("+"))
                value = written(number(value) + number(product()));
            else if (accept("-"))
                value = written(number(value) - number(product()));
            else
                return value;
        }
    }

    QString product()
    {
        for (QString value = operand();;) {
            if (accept("*"))
                value = written(number(value) * number(operand()));
            else if (accept("/"))
                value = written(number(value) / number(operand()));
            else
                return value;
        }
    }

    QString operand()
    {
        // Subtracts from 0, as plain negation would turn zero into -0.0, whose text may differ
        // from the "0" that isTrue() looks for.
        if (accept("-"))
            return written(0 - number(operand()));
        if (accept("(")) {
            QString value = choice();
            expect(")");
            return value;
        }
        if (accept("'")) {
            // Spaces within the quotes are kept, and there is no way to write a quote inside them.
            QString words = readWhile([](QChar letter) { return letter != '\''; });
            expect("'");
            return words;
        }
        const QString word =
            accept("%") ? "%" : readWhile([](QChar letter) { return letter.isLetterOrNumber() || letter == '.'; });
        if (word.isEmpty())
            fail("a value is missing");
        // Taken as it stands; number() refuses something like 2x once arithmetic needs it.
        if (word[0].isDigit())
            return word;
        if (accept("("))
            return call(word, arguments());
        if (!variables.contains(word))
            fail(QString("nothing is called '%1'").arg(word));
        return variables[word];
    }

    QStringList arguments()
    {
        QStringList values;
        // Reads at least one value, so empty parentheses fail.
        do
            values << choice();
        while (accept(","));
        expect(")");
        return values;
    }

    QString call(const QString& function, const QStringList& values) const
    {
        // The count is part of the match, so a known name with too many or too few values ends at
        // fail() below.
        const auto is = [&](const char* name, int count) { return function == name && values.size() == count; };
        const auto at = [&](int index) { return number(values[index]); };
        if (is("min", 2))
            return written(std::min(at(0), at(1)));
        if (is("max", 2))
            return written(std::max(at(0), at(1)));
        if (is("mod", 2))
            return written(std::fmod(at(0), at(1)));
        if (is("floor", 1))
            return written(std::floor(at(0)));
        if (is("sin", 1))
            return written(std::sin(qDegreesToRadians(at(0))));
        if (is("cos", 1))
            return written(std::cos(qDegreesToRadians(at(0))));
        if (is("textWidth", 2))
            return written(lineWidth(values[0], {.weight = 900, .size = at(1)}));
        if (is("titleWidth", 2))
            return written(lineWidth(values[0], {.font = "Kaushan Script", .weight = 400, .size = at(1)}));
        // Counts from 0: pick(1, 'a', 'b', 'c') gives "b", and so does 1.9, as fractions are cut
        // off.
        if (function == "pick" && at(0) >= 0 && at(0) < double(values.size() - 1))
            return values[1 + int(at(0))];
        fail(QString("can't work out %1(%2)").arg(function, values.join(", ")));
    }

    double number(const QString& value) const
    {
        bool isNumber = false;
        const double result = value.toDouble(&isNumber);
        // An empty value passes as 0; other texts that don't read as a number fail.
        if (!isNumber && !value.isEmpty())
            fail(QString("'%1' is no number").arg(value));
        return result;
    }

    QString readWhile(bool (*belongs)(QChar))
    {
        const qsizetype start = position;
        while (position < text.size() && belongs(text[position]))
            ++position;
        return text.mid(start, position - start);
    }

    bool accept(const char* token)
    {
        // Spaces are skipped even if the token isn't there. Only the beginning is compared, so the
        // word tokens end in a space: "order" isn't taken for "or".
        readWhile([](QChar letter) { return letter.isSpace(); });
        const QLatin1String wanted(token);
        if (!QStringView(text).mid(position).startsWith(wanted))
            return false;
        position += wanted.size();
        return true;
    }

    void expect(const char* token)
    {
        if (!accept(token))
            fail(QString("%1 is missing").arg(token));
    }

    [[noreturn]] void fail(const QString& message) const { where.fail(QString("\"%1\": %2").arg(text, message)); }

    const QString& text;
    // Belongs to the loop in fillIn(), which goes on from where the formula ends.
    qsizetype& position;
    const Variables& variables;
    const Node& where;
};

} // namespace

QString fillIn(const QString& text, const Variables& variables, const Node& where)
{
    QString result;
    // With index 2 and % as red, "icon-{index + 1}-%" becomes "icon-3-red". Within a series "%%"
    // stands for a plain percent sign, while outside one "50%" stays as it is. Values put in are
    // not searched again for braces or percent signs.
    for (qsizetype position = 0; position < text.size();) {
        const QChar letter = text[position++];
        if (letter == '{')
            result += Formula(text, position, variables, where).upToClosingBrace();
        else if (letter != '%' || !variables.contains("%"))
            result += letter;
        else if (QStringView(text).mid(position).startsWith('%'))
            result += text[position++];
        else
            result += variables["%"];
    }
    return result;
}

bool isTrue(const QString& value)
{
    // Goes by the text alone, so "0.0" counts as true.
    return !value.isEmpty() && value != "no" && value != "0";
}

} // namespace moviec::screens
