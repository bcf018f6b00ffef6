// The steps of a hit that the files of this folder take from each other. DamageStep.cpp has their order.
#pragma once

#include "Combat/rules/effects/Effect.h"

namespace combat {

class Fighter;

// ---- Talents and sage skills.
bool checkForShedding(Fighter& defender);
void checkForPowerofToad(Fighter& attacker, Fighter& defender);
bool handleLightMatter(Fighter& attacker);
bool handleDarkMatter(Fighter& attacker);
void calculateChanceFromTalent_Wolfram(Fighter& defender, int damage);
void checkCapture(Fighter& defender, Fighter& attacker);
void checkWeakenEnemy(Fighter& defender, Fighter& attacker);
void checkFreezeEnemy(Fighter& defender, Fighter& attacker);
void tfOnHitTaken(Fighter& defender, Fighter& attacker);

// One field of the level records, summed over all the talents that it has learned.
double tfTalentSum(Fighter& fighter, const char* field, std::initializer_list<Key> excluded = {});

// ---- The defender's effects and gear.
void checkRandomLock(Fighter& defender, Fighter& attacker);
void reactBeforeDamage(Fighter& defender, Fighter& attacker);
void checkDamageToCP(Fighter& defender, int damage);
void reactToCriticalHit(Fighter& defender, Fighter& attacker);
int checkAbsorbDamage(Fighter& defender, int damage); // answers what is left
bool checkSereneMind(Fighter& defender);

// ---- After the loss of life.
void handlingTransform(Fighter& defender, int damage);
void checkTheft(Fighter& defender, Fighter& attacker);
void checkReboundAfterHPDeduct(Fighter& defender, Fighter& attacker, int damage);
void gearOnHit(Fighter& wearer, Fighter& attacker, int damage);
void checkPassiveEffectsAfterBeingHit(Fighter& defender, Fighter& attacker);

// ---- What several of them give.
// A record's number of turns: the fallback if it has none or 0, and never less than 1.
inline int turnsIn(const Effect& record, const char* field = "duration", int fallback = 1)
{
    const int turns = record.whole(field);
    return std::max(1, turns != 0 ? turns : fallback);
}

inline int chanceOrCertain(const Effect& record)
{
    return record.has("chance") ? record.whole("chance") : 100;
}

// A debuff for an enemy, whose chance has been rolled.
Effect rolledDebuff(const QString& key, const QString& name, const QString& calcType, double amount, int duration);

// The buff that a record of gear gives its wearer, by the record's amount.
void giveGearBuff(Fighter& wearer, const Effect& record, const QString& key, const QString& name,
                  const QString& calcType, int duration);
// The same for a buff that grows by that amount while it lasts.
void stackGearBuff(Fighter& wearer, const Effect& record, const QString& key, const QString& name);

} // namespace combat
