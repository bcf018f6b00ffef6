// The catalogue of every buff and debuff that the battle knows, and what can be said of a key without a fighter.
// It never changes, so all threads share it.
#pragma once

#include "Combat/rules/effects/Effect.h"

#include <optional>

namespace combat::Effects {

enum class Deduct { AfterAttack, Immediately, Never };

bool isBuff(Key key);
bool isDebuff(Key key);
std::optional<QString> getEffectName(Key key); // none for a key that isn't in the catalogue
Deduct getEffectDeductType(Key key);
QStringList getAllBuffsEffectNames(); // as they are shown
QStringList getAllDebuffsEffectNames();

bool isInstant(Key key); // it acts once, and is never held
bool isLock(Key key);
bool isTurnControl(Key key); // it has a say in what kind of turn its bearer gets

// How an effect is named at the start of its bearer's turn.
enum class Listing { Hidden, NameAlone, OneTurnLess, WithTurns };
Listing listingOf(Key key);

// At each of its bearer's turns.
bool doesEffectDecreaseHealth(Key key);
bool doesEffectIncreaseHealth(Key key);
bool doesEffectDecreaseCP(Key key);
bool doesEffectIncreaseCP(Key key);

bool doesEffectSkipTurns(Key key);
bool doesEffectCannotPurified(Key key);
bool doesEffectCannotDisperse(Key key);

// Gear that strikes with the weapon, and the effect that it then applies.
bool doesEffectGoesToActiveAfterPassive(Key key);
QString convertPassiveToActiveEffect(Key key);

} // namespace combat::Effects
