#pragma once

#include <QString>

namespace legacy {

// The old client fills the places in its texts, "[valturn]", one at a time.
inline QString replaceFirst(QString text, const QString& what, const QString& by)
{
    const qsizetype place = text.indexOf(what);
    return place < 0 ? text : text.replace(place, what.size(), by);
}

} // namespace legacy
