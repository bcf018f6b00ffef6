// A screen's file as a tree of elements that know where they were written.
#pragma once

#include "moviec/Svg.h"

namespace moviec::screens {

struct Node {
    QString tag;
    std::vector<std::pair<QString, QString>> attributes; // as written, in order
    std::vector<Node> children;
    QString file; // below art/
    int line = 0;
    QString within; // for messages: the component that it comes from, if another file defines that

    bool has(const QString& attribute) const;
    QString get(const QString& attribute) const;
    void set(const QString& attribute, const QString& value);
    QString take(const QString& attribute);

    [[noreturn]] void fail(const QString& message) const;
};

// Words between an element's tags become its attribute `text`. Throws Error.
Node parseXml(const QByteArray& bytes, const QString& file);

QStringList wordsOf(const QString& text);

} // namespace moviec::screens
