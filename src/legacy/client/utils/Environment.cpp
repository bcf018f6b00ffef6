/*
 * Tells what hosts the client by comparing the page's host type with fixed names, and takes the
 * domain from the page's address.
 */
#include "legacy/client/utils/Environment.h"

#include "legacy/client/outside/Libraries.h"

#include <QUrl>

namespace legacy {

bool Environment::IS_IN_BROWSER() const
{
    const QString host = the<Outside>().page->hostType();
    return host == "ActiveX" || host == "PlugIn";
}

bool Environment::IS_IN_AIR() const
{
    return the<Outside>().page->hostType() == "Desktop";
}

QString Environment::DOMAIN() const
{
    return QUrl(the<Outside>().page->address()).host();
}

} // namespace legacy
