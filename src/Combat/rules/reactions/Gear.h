// What a character's weapon, back item and accessory do in a battle. Other fighters have none.
#pragma once

#include "Combat/rules/effects/EffectsManager.h"

#include <optional>

namespace combat {

enum class GearSlot { Weapon, BackItem, Accessory };
enum class Restored { Hp, Cp };

// What a fighter's gear keeps from one question to the next.
struct GearState {
    struct Worn {
        Effect record;
        GearSlot slot;
        QString firstKey;
        bool mayBeRenamed; // by the rule that applies it
        bool isDisabled = false;

        bool is(Key key) const { return mayBeRenamed ? record.is(key) : firstKey == key; }
    };
    std::optional<std::vector<Worn>> allSetEffects; // none until first asked
    bool lastDisableWeaponState = false, lastDisableBackState = false;
    bool gearLightningUsed = false;
};

// The records of the items that aren't disabled, in the order weapon, back item, accessory.
EffectList getAllCharacterSetEffects(Fighter& wearer);
EffectList gearFx(Fighter& wearer, Key key);
EffectList gearFx(Fighter& wearer, Key key, GearSlot slot);
EffectList gearFxAmong(Fighter& wearer, std::initializer_list<Key> keys);
EffectList getEquippedSetForEffects(Fighter& wearer, Stat stat, bool raising = true);
bool gearChance(Fighter& wearer, const Effect& record); // rolls, unless the record has no chance
int gearRecoverMult(Fighter& wearer, Restored kind);    // 1 or 2

void gearTurnStart(Fighter& wearer);
void gearAfterAttack(Fighter& attacker, Fighter& target, bool isWeaponAttack);

// What to show over the wearer if its gear refuses the debuff; else "".
QString gearDebuffBlocked(Fighter& wearer, Key debuff);
bool isBurnImmune(Fighter& wearer);

// What a consumable restores, with the bonuses of talents and gear.
int increaseRecoverByEffects(Fighter& wearer, int amount, Restored kind);

// Percent on a charge.
double getIncreaseChargeCPByEquippedSet(Fighter& wearer);
double getIncreaseChargeCPByEffect(Fighter& fighter);
double getDecreaseChargeCPByEffect(Fighter& fighter);

void checkRecoverHPAfterCharge(Fighter& wearer);
void checkAddHPAfterDodge(Fighter& wearer);
void checkStrengthenAfterDodgedTheAttack(Fighter& wearer);
void checkConsumeCPToHealth(Fighter& wearer, int spent);

void checkAddHealthAfterGotBuff(Fighter& wearer);
void checkAddCPAfterGotBuff(Fighter& wearer);
void checkAddHealthAfterGotDebuff(Fighter& wearer);
void checkAddCPAfterGotDebuff(Fighter& wearer);

} // namespace combat
