#pragma once

#include <QString>

namespace server {

// Refuses what can't be the name of a character, a group or a pet. Names are shown as HTML, so they may hold no
// mark-up.
void checkName(const QString& name, int status = 2);

// Whether a reader could take one name for the other: "Heron" for one in Cyrillic letters, "Ibis" for "lbis". Nor do
// capitals tell names apart.
bool lookAlike(const QString& name, const QString& other);

} // namespace server
