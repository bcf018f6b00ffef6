#pragma once

#include "legacy/client/base/Fighter.h"
#include "platform/data/Value.h"

namespace legacy {

// What a fighter has to fear from the others, by their ids: {base, accuthreat, total}. The base is what they are, the
// rest what they have done.
class ThreatTable {
public:
    // Kinds: "CHARGE", "BUFF", "DEBUFF".
    void setThreat(const FighterPtr& source, int damage = 0, int heal = 0, const Value& effect = {},
                   const QString& kind = "");
    Value getThreat() const { return threat; }

protected:
    Value threat = Value::record();
};

} // namespace legacy
