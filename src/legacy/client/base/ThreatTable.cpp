/*
 * Keeps a running sum of the threat from each source, while the base is worked out anew from level
 * and maximum HP on each call.
 */
#include "legacy/client/base/ThreatTable.h"

#include "legacy/client/base/CharacterBattle.h"
#include "platform/data/Numbers.h"

namespace legacy {

void ThreatTable::setThreat(const FighterPtr& source, int damage, int heal, const Value& effect, const QString& kind)
{
    // A record without a `type` field counts as an effect, one with an empty type does not.
    const bool hasEffect = !effect.isNone() && (effect["type"].isNone() || !effect["type"].toString().isEmpty());
    // Signs do not matter: damage of -100 with an effect gives 500 + 1500 = 2000.
    const double gain = std::abs(double(damage)) * 5 + std::abs(double(heal)) * 20 + (hasEffect ? 1500 : 0) +
                        (kind == "CHARGE" ? -1500
                         : kind == "BUFF" ? 2000
                                          : 0);
    const QString id = source->getData(DBCharacterData::ID).toString();
    const int base = wrapToInt32(source->getLevel() * 200.0 + source->maxHP() * 5.0);
    const int gathered = wrapToInt32(threat[id]["accuthreat"].toInt() + gain);
    threat.set(
        id, Value::record({{"base", base}, {"accuthreat", gathered}, {"total", wrapToInt32(double(base) + gathered)}}));
}

} // namespace legacy
