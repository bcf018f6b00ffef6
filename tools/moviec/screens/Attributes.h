// Reads an element's attributes by their types. An empty one counts as not given; one that nobody reads is a mistake.
#pragma once

#include "moviec/screens/Vocabulary.h"

#include <QSet>

namespace moviec::screens {

class Attributes {
public:
    Attributes(const Node& node, const Vocabulary& vocabulary) : node(node), vocabulary(vocabulary) {}

    bool has(const QString& name) { return !text(name).isEmpty(); }
    QString text(const QString& name, const QString& standard = {});
    QString required(const QString& name);
    double number(const QString& name, double standard);
    double number(const QString& name);
    std::vector<double> numbers(const QString& name);
    QPointF pair(const QString& name, QPointF standard); // one number stands for both
    bool flag(const QString& name, bool standard = false);
    QColor color(const QString& name, QColor standard = {});
    QColor colorCalled(const QString& color) const;
    double numberIn(const QString& word, const QString& name) const;

    template <class T>
    using Choices = std::vector<std::pair<QString, T>>;
    // The first is the default.
    template <class T>
    T choice(const QString& name, const Choices<T>& choices)
    {
        const QString word = text(name, choices.front().first);
        QStringList known;
        for (const auto& [key, value] : choices) {
            if (key == word)
                return value;
            known << key;
        }
        node.fail(QString("'%1' is one of %2, not '%3'").arg(name, known.join(", "), word));
    }

    void refuseUnread() const;

    const Node& node;
    const Vocabulary& vocabulary;

private:
    QSet<QString> read;
};

} // namespace moviec::screens
