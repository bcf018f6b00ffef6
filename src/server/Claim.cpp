/*
 * Keeps the claims in a function-local static map, which therefore exists however early before
 * `main` the first claim comes.
 */
#include "server/Claim.h"

#include <map>

namespace server {

void claimName(const char* kind, const QString& name, const char* file)
{
    static std::map<std::pair<QString, QString>, const char*> claims;
    const auto [claim, isFree] = claims.emplace(std::pair(kind, name), file);
    if (!isFree)
        qFatal("Two %s are called %s: in %s and %s", kind, qPrintable(name), claim->second, file);
}

} // namespace server
