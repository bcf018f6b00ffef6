#pragma once

#include <QString>

namespace server {

// Whether a reader could take one name for the other: "Heron" for one in Cyrillic letters, "Ibis" for "lbis". Nor do
// capitals tell names apart.
bool lookAlike(const QString& name, const QString& other);

} // namespace server
