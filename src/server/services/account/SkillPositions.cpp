// What the skill lab saves. It is only noted, for a developer to carry into world/: no player's game data changes.
#include "server/Service.h"

#include <QRegularExpression>

namespace server::skillPositionsService {
namespace {

Value rejected(const QString& reason)
{
    return Value::record({{"ok", false}, {"error", reason}});
}

// {id, pos}
Value save(Call& call)
{
    static const QRegularExpression wellFormed(R"(\A(startpos|range_[1-3]|meele_[1-4]|custom:-?\d{1,4})\z)");
    const QString id = call.body["id"].toString(), position = call.body["pos"].toString();
    if (!call.world.table("skills").has(id))
        return rejected("There is no such skill.");
    if (!position.contains(wellFormed))
        return rejected("That is no position.");
    call.shared("dev/skill-positions").set(id, position);
    return Value::record({{"ok", true}});
}

const WebService lab("/dev", {{"/skill-position", save}});

} // namespace
} // namespace server::skillPositionsService
