/*
 * Reads three attribute languages of SVG: lists of numbers, path outlines and transform lists. A
 * Scanner splits the text into letters and numbers, and a Pen turns each path command into a call
 * on a QPainterPath, remembering what the next command may refer to. The transform parser cuts out
 * the text between brackets and hands it to the number parser. A single bad piece makes the whole
 * text fail, so no half-read result comes back.
 */
#include "moviec/SvgSyntax.h"

#include <QtMath>

#include <array>
#include <charconv>

namespace moviec {
namespace {

// Numbers and letters, with any blanks and commas between them.
class Scanner {
public:
    // `at` and `end` point into `bytes`, so `bytes` has to be declared, and thereby initialised,
    // before them.
    explicit Scanner(QStringView text) : bytes(text.toLatin1()), at(bytes.constData()), end(at + bytes.size()) {}

    // The next character, or 0 at the end.
    char peek()
    {
        while (at < end && (*at == ',' || std::isspace(uchar(*at))))
            ++at;
        return at < end ? *at : 0;
    }

    void skip() { ++at; }

    // Reading stops at the first character that can't continue the number, so "10-5" gives 10 and
    // then -5 without a separator.
    bool number(double& value)
    {
        // std::from_chars accepts neither leading blanks nor a plus sign.
        if (peek() == '+')
            skip();
        const auto result = std::from_chars(at, end, value);
        at = result.ptr;
        // std::from_chars also reads "inf" and "nan", which are refused here.
        return result.ec == std::errc() && std::isfinite(value);
    }

private:
    const QByteArray bytes;
    const char* at;
    const char* end;
};

class Pen {
public:
    // How many numbers the command takes, or -1 for a letter that isn't in the list. The character
    // 0 isn't found either, which parseOutline relies on.
    static int argumentsOf(char command)
    {
        static constexpr std::string_view commands = "zhvmltqsc";
        static constexpr std::array counts{0, 1, 1, 2, 2, 2, 4, 4, 6};
        const size_t index = commands.find(char(std::tolower(uchar(command))));
        return index == commands.npos ? -1 : counts[index];
    }

    void draw(char command, const std::array<double, 6>& n)
    {
        const QPointF here = path.currentPosition();
        // Lower-case commands count from the current point, upper-case ones from 0,0.
        const QPointF origin = std::islower(command) ? here : QPointF();
        const auto point = [&](int i) { return origin + QPointF(n[2 * i], n[2 * i + 1]); };
        // The smooth commands continue the curve before them: from a control point at 8,6 and an
        // end at 10,10 the next control point is 12,14. After a command of another kind it is the
        // current point.
        const auto mirrored = [&](char first, char second) {
            return previous == first || previous == second ? 2 * here - control : here;
        };
        const char kind = char(std::tolower(command));
        switch (kind) {
        case 'm': path.moveTo(point(0)); break;
        case 'l': path.lineTo(point(0)); break;
        case 'h': path.lineTo(origin.x() + n[0], here.y()); break;
        case 'v': path.lineTo(here.x(), origin.y() + n[0]); break;
        case 'q': path.quadTo(control = point(0), point(1)); break;
        case 't': path.quadTo(control = mirrored('q', 't'), point(0)); break;
        case 'c': path.cubicTo(point(0), control = point(1), point(2)); break;
        case 's':
            path.cubicTo(mirrored('c', 's'), point(0), point(1));
            // Stored only after the call, because `mirrored` needs the control point of the
            // previous curve.
            control = point(0);
            break;
        default: path.closeSubpath();
        }
        previous = kind;
    }

    QPainterPath path;

private:
    QPointF control;
    char previous = 0;
};

std::optional<QTransform> oneTransform(QStringView name, const std::vector<double>& n)
{
    const size_t count = n.size();
    if (name == u"translate" && (count == 1 || count == 2))
        return QTransform::fromTranslate(n[0], count == 2 ? n[1] : 0);
    // With one number, `back()` is that same number, so both axes scale alike.
    if (name == u"scale" && (count == 1 || count == 2))
        return QTransform::fromScale(n[0], n.back());
    if (name == u"rotate" && count == 1)
        return QTransform().rotate(n[0]);
    // A turn around a point. QTransform applies the last call first: the point goes to 0,0, is
    // turned, and goes back.
    if (name == u"rotate" && count == 3)
        return QTransform().translate(n[1], n[2]).rotate(n[0]).translate(-n[1], -n[2]);
    if (name == u"matrix" && count == 6)
        return QTransform(n[0], n[1], n[2], n[3], n[4], n[5]);
    return {};
}

} // namespace

// An empty text gives an empty list, not nothing.
std::optional<std::vector<double>> parseNumbers(QStringView text)
{
    std::vector<double> numbers;
    for (Scanner scanner(text); scanner.peek();)
        if (!scanner.number(numbers.emplace_back()))
            return {};
    return numbers;
}

std::optional<QPainterPath> parseOutline(QStringView text)
{
    Scanner scanner(text);
    Pen pen;
    char implied = 0; // what numbers without a letter before them mean
    while (const char next = scanner.peek()) {
        const bool named = std::isalpha(uchar(next));
        const char command = named ? next : implied;
        if (named)
            scanner.skip();
        const int count = Pen::argumentsOf(command);
        if (count < 0)
            return {};
        std::array<double, 6> numbers{};
        for (int i = 0; i < count; ++i)
            if (!scanner.number(numbers[i]))
                return {};
        pen.draw(command, numbers);
        // Further pairs after a move are lines, so "M0 0 10 0 10 10" is one move and two lines.
        // After a closing command a letter must follow: if it were implied again, it would consume
        // nothing and the loop would never end.
        implied = count == 0 ? 0 : command == 'M' ? 'L' : command == 'm' ? 'l' : command;
    }
    return pen.path;
}

std::optional<QTransform> parseTransform(QStringView text)
{
    QTransform all;
    for (text = text.trimmed(); !text.isEmpty();) {
        const qsizetype open = text.indexOf(u'('), close = text.indexOf(u')');
        if (open < 0 || close < open)
            return {};
        const auto numbers = parseNumbers(text.sliced(open + 1, close - open - 1));
        const auto one = numbers ? oneTransform(text.first(open).trimmed(), *numbers) : std::nullopt;
        if (!one)
            return {};
        // The transform written last acts first: "translate(10,0) scale(2)" takes 1,0 to 2,0 and
        // then to 12,0.
        all = *one * all;
        text = text.sliced(close + 1);
        while (!text.isEmpty() && (text[0].isSpace() || text[0] == u','))
            text = text.sliced(1);
    }
    return all;
}

} // namespace moviec
