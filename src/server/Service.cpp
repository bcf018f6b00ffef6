/*
 * Keeps one table of methods for remote calls and one for web paths, and finds the method that
 * serves a request. The constructors of Service and WebService do nothing but enter methods into
 * these tables. A remote name must match exactly, while a web path is compared piece by piece with
 * each pattern. The pointers handed out lead into the tables, so an entry must stay once it is
 * made.
 */
#include "server/Service.h"

#include <map>

namespace server {
namespace {

using Methods = std::map<QString, Method>;

// Filled before `main` begins, and only read after that.
Methods& remoteMethods()
{
    // Made at first use, so that a Service constructed during start-up finds the table ready, in
    // whatever order the files are initialised.
    static Methods methods;
    return methods;
}

Methods& webMethods()
{
    static Methods methods;
    return methods;
}

void enter(Methods& table, const QString& prefix, std::initializer_list<Method> methods, const char* file)
{
    for (const Method& method : methods) {
        claimName("methods", prefix + method.name, file);
        table.emplace(prefix + method.name, method);
    }
}

QStringList namesIn(const Methods& table)
{
    QStringList names;
    for (const auto& [name, method] : table)
        names << name;
    return names;
}

// The pieces of the path that stand for the pattern's "*"s; missing if it doesn't fit.
Value match(const QStringList& pattern, const QStringList& path)
{
    // A pattern that fits but has no "*" gives an empty list, not a missing value; the caller
    // tells the two apart by isList.
    if (pattern.size() != path.size())
        return {};
    Value wild = Value::list();
    for (int index = 0; index < path.size(); ++index) {
        if (pattern[index] == "*")
            wild.push(path[index]);
        else if (pattern[index] != path[index])
            return {};
    }
    return wild;
}

} // namespace

Service::Service(const QString& name, std::initializer_list<Method> methods, const char* file)
{
    enter(remoteMethods(), name + u'.', methods, file);
}

const Method* Service::find(const QString& serviceAndMethod)
{
    const auto found = remoteMethods().find(serviceAndMethod);
    return found == remoteMethods().end() ? nullptr : &found->second;
}

QStringList Service::all()
{
    return namesIn(remoteMethods());
}

WebService::WebService(const QString& prefix, std::initializer_list<Method> methods, const char* file)
{
    enter(webMethods(), prefix, methods, file);
}

// Of "/request/all/reject" and "/request/*/reject", the one with fewer "*"s serves.
const Method* WebService::find(const QString& path, Value& wildPieces)
{
    const QStringList pieces = path.split(u'/');
    const Method* best = nullptr;
    for (const auto& [pattern, method] : webMethods()) {
        const Value wild = match(pattern.split(u'/'), pieces);
        // While best is null, whatever the caller left in wildPieces isn't compared. Only a
        // smaller count displaces an earlier match, so in a tie the first pattern in the map's
        // order stays.
        if (wild.isList() && (!best || wild.size() < wildPieces.size())) {
            best = &method;
            wildPieces = wild;
        }
    }
    return best;
}

QStringList WebService::all()
{
    return namesIn(webMethods());
}

Value success(std::initializer_list<Value::Field> fields)
{
    Value reply = Value::record({{"status", 1}});
    for (const auto& [key, value] : fields)
        reply.set(key, value);
    return reply;
}

} // namespace server
