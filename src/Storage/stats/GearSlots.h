// The older shape of a gear record, with numbered slots in place of a list of effects: `effect`, `amount`, `type`, then
// `effect2`, `amount2`, `type2` and so on. No gear has that shape today.
#pragma once

#include "platform/data/Value.h"

namespace gear {

// The value after one record's slots with this key ("max_hp_increase", "dodge_decrease" …). A slot's amount is flat
// unless its type is "percent".
double applySlots(double value, const Value& record, const QString& key);

// A figure's whole chain over such records, with or without the character's talents. Gear that is none is passed over.
double checkEquippedSet(const QString& stat, double value, const Value& weapon, const Value& backItem,
                        const Value& accessory, bool withTalents);

} // namespace gear
