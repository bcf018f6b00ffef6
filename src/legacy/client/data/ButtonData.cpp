/*
 * Swaps a button key for its capitalised form where a movie's copy has it so.
 */
#include "legacy/client/data/ButtonData.h"

#include <QStringList>

namespace legacy {

QString ButtonData::in(const Copy& copy, const QString& key)
{
    static const QStringList capitalised{BACK, NEXT, BUY, LIKE, PLAY, SHARE, SKIP, BUYIN, CLAIMOK};
    // `back` becomes `Back`; an empty key isn't in the list, so `key[0]` isn't reached.
    return copy.hasCapitals && capitalised.contains(key) ? key[0].toUpper() + key.mid(1) : key;
}

} // namespace legacy
