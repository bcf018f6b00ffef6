// Util::calculateFromString: an operator-precedence evaluator, which applies each operator as it leaves the stack.
#include "Storage/Util.h"

#include <limits>

namespace {

struct Operator {
    char sign;
    int precedence;
    // Decides between equals: 8-3-2 is (8-3)-2 = 3, but 2^3^2 is 2^(3^2) = 512.
    bool groupsToTheRight;
    double (*apply)(double left, double right);
};

constexpr Operator operators[] = {
    {'+', 2, false, [](double left, double right) { return left + right; }},
    {'-', 2, false, [](double left, double right) { return left - right; }},
    {'*', 3, false, [](double left, double right) { return left * right; }},
    {'/', 3, false, [](double left, double right) { return left / right; }},
    {'%', 3, false, [](double left, double right) { return std::fmod(left, right); }},
    {'^', 4, true, [](double left, double right) { return std::pow(left, right); }},
};
// Its 0 lies below the operators' 2 to 4, so no incoming operator applies anything beyond an open
// bracket.
constexpr Operator bracket = {'(', 0, false, nullptr};

class Evaluation {
public:
    void takeNumber(double number) { values.push_back(number); }

    void takeSign(QChar sign)
    {
        if (sign == '(')
            return waiting.push_back(bracket);
        if (sign == ')')
            return closeBracket();
        // The token pattern lets through only these six signs and the brackets handled above, so
        // the search finds an entry. A new operator needs a place in both the table and the
        // pattern.
        const Operator& next = *std::ranges::find(operators, sign.toLatin1(), &Operator::sign);
        // In 2*3+4 the `+` first turns 2*3 into 6; in 2+3*4 the `*` leaves the `+` waiting, as 2
        // is below 3. For `^` the limit is 5, so an earlier `^` waits too.
        applyDownTo(next.groupsToTheRight ? next.precedence + 1 : next.precedence);
        waiting.push_back(next);
    }

    double result()
    {
        applyDownTo(bracket.precedence);
        return pop();
    }

private:
    void closeBracket()
    {
        // The limit of 1 stops at the opening bracket, which is then dropped without being
        // applied.
        applyDownTo(bracket.precedence + 1);
        if (!waiting.empty())
            waiting.pop_back();
    }

    // A bracket that was never closed swallows two operands.
    void applyDownTo(int precedence)
    {
        for (; !waiting.empty() && waiting.back().precedence >= precedence; waiting.pop_back()) {
            // The right operand was pushed last, so it comes off first; `-`, `/`, `%` and `^`
            // depend on that.
            const double right = pop();
            const double left = pop();
            if (waiting.back().apply)
                values.push_back(waiting.back().apply(left, right));
        }
    }

    // A missing operand counts as NaN, as in an empty formula or before a leading `-`.
    double pop()
    {
        if (values.empty())
            return std::numeric_limits<double>::quiet_NaN();
        const double top = values.back();
        values.pop_back();
        return top;
    }

    std::vector<double> values;
    std::vector<Operator> waiting;
};

} // namespace

double Util::calculateFromString(const QString& formula, const Value& variables)
{
    static const QRegularExpression tokens(R"([A-Za-z]+|[0-9]+(\.[0-9]+)?|[-+*/%^()])");
    // Without its spaces, "1 2" is read as 12.
    const QString compact = formula.simplified().remove(' ');
    Evaluation evaluation;
    for (const QRegularExpressionMatch& match : tokens.globalMatch(compact)) {
        const QString token = match.captured();
        if (token[0].isDigit())
            evaluation.takeNumber(token.toDouble());
        else if (!token[0].isLetter())
            evaluation.takeSign(token[0]);
        else if (variables.has(token))
            evaluation.takeNumber(variables[token].toNumber());
    }
    return evaluation.result();
}
