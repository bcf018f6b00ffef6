/*
 * Turns attribute texts into typed values and reports what is wrong through the node. Each lookup
 * by name ends in `text`, which notes the name as read, so that refuseUnread can tell which
 * attributes nobody asked for. It therefore has to run after the last lookup.
 */
#include "moviec/screens/Attributes.h"

#include <cmath>

namespace moviec::screens {

QString Attributes::text(const QString& name, const QString& standard)
{
    // Noted even if the attribute is absent or empty, so an empty one that was asked for is no
    // mistake.
    read.insert(name);
    const QString value = node.get(name);
    return value.isEmpty() ? standard : value;
}

QString Attributes::required(const QString& name)
{
    if (!has(name))
        node.fail(QString("<%1> needs '%2'").arg(node.tag, name));
    return text(name);
}

double Attributes::numberIn(const QString& word, const QString& name) const
{
    bool isNumber = false;
    const double value = word.toDouble(&isNumber);
    if (!isNumber || !std::isfinite(value))
        node.fail(QString("'%1' needs a number, not '%2'").arg(name, word));
    return value;
}

double Attributes::number(const QString& name, double standard)
{
    return has(name) ? number(name) : standard;
}

double Attributes::number(const QString& name)
{
    return numberIn(required(name), name);
}

std::vector<double> Attributes::numbers(const QString& name)
{
    std::vector<double> values;
    // "3,4" and "3 4" both give 3 and 4; an absent attribute gives no values.
    for (const QString& word : wordsOf(text(name).replace(',', ' ')))
        values.push_back(numberIn(word, name));
    return values;
}

QPointF Attributes::pair(const QString& name, QPointF standard)
{
    const std::vector<double> values = numbers(name);
    if (values.size() > 2)
        node.fail(QString("'%1' takes one or two numbers").arg(name));
    // With a single number, front and back are the same: "5" gives (5, 5).
    return values.empty() ? standard : QPointF(values.front(), values.back());
}

bool Attributes::flag(const QString& name, bool standard)
{
    // `choice` would take its first entry, "yes", for an absent flag, so `standard` is settled
    // before it is asked.
    return has(name) ? choice<bool>(name, {{"yes", true}, {"no", false}}) : standard;
}

QColor Attributes::color(const QString& name, QColor standard)
{
    return has(name) ? colorCalled(text(name)) : standard;
}

QColor Attributes::colorCalled(const QString& color) const
{
    const QColor found = vocabulary.color(color);
    if (!found.isValid())
        node.fail(QString("'%1' is no colour").arg(color));
    return found;
}

void Attributes::refuseUnread() const
{
    for (const auto& [name, value] : node.attributes)
        if (!read.contains(name))
            node.fail(QString("<%1> has no attribute '%2'").arg(node.tag, name));
}

} // namespace moviec::screens
