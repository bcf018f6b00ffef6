/*
 * Answers two questions without keeping any state: whether a key is meant for an input text, and
 * which missions still have a run left.
 */
#include "Combat/Hooks.h"

#include "Storage/MissionLibrary.h"
#include "platform/display/Element.h"

namespace SenjutsuInfo {

bool typingKey(const Event& key)
{
    return key.target && key.target.element()->kind == Element::Kind::Text && key.target.textSettings().input;
}

QStringList filterDoneTraining(QStringList missionIds, const Value& reply)
{
    missionIds.removeIf([runsLeft = reply["daily"]](const QString& id) {
        const Value grade = MissionLibrary.getMissionInfo(id)["msn_grade"];
        // A "tp" with 0 left goes and one with 1 stays; a mission that the reply doesn't count
        // stays too.
        return (grade == "tp" || grade == "ss") && !runsLeft[id].isNone() && runsLeft[id].toInt() <= 0;
    });
    return missionIds;
}

} // namespace SenjutsuInfo
