#include "features/crew/CrewRecords.h"

#include "Storage/Character.h"
#include "Storage/GameData.h"

namespace crew {

Value Building::data() const
{
    return gameData()["building"][key];
}

QString Building::bonusAt(int level) const
{
    return "+" + data()["amount"][level].toString() + data()["description"].toString();
}

Value gameData()
{
    return GameData.get("crew");
}

bool isMaster()
{
    return CrewState.crew_data["master_id"].toInt() == Value(Character.char_id).toInt();
}

bool isMasterOrElder()
{
    return isMaster() || CrewState.crew_data["elder_id"].toInt() == Value(Character.char_id).toInt();
}

void keepRecords(const Value& answer)
{
    CrewState.crew_data = answer["crew"];
    CrewState.crew_char_data = answer["char"].orElse(CrewState.crew_char_data);
}

bool keepStamina(const Value& answer)
{
    const Value season = answer["season"];
    if (!season.isNone())
        Crew.setPhase(season["phase"].toInt());
    if (!answer.has("char"))
        return false;
    CrewState.crew_char_data = answer["char"];
    CrewState.crew_timestamp = season["timestamp"].orElse(CrewState.crew_timestamp);
    return true;
}

void becomeHome(const Clip& screen)
{
    Crew.delayDestroy(true);
    Crew.removeUI("village");
    Crew.delayDestroy(false);
    Crew.addUI("village", screen);
}

QString withId(const Value& id, const Value& name)
{
    return "[" + id.toString() + "] " + name.toString();
}

QString outOf(const Value& part, const Value& whole, const QString& separator)
{
    return part.toString() + separator + whole.toString();
}

QString levelLabel(int level)
{
    return "level_" + QString::number(level);
}

double staminaShare()
{
    const Value member = CrewState.crew_char_data;
    return std::clamp(member["stamina"].toNumber() / std::max(1.0, member["max_stamina"].toNumber()), 0.0, 1.0);
}

} // namespace crew
