// What the sage modes, the Slug Sage and the curses do, at the points at which the other rules ask.
#pragma once

#include "Combat/rules/effects/Effect.h"

#include <map>
#include <optional>

namespace combat {

class CharacterModel;
class Fighter;

struct SageState {
    struct Mode {
        QString effect;
        int hp = 0, cp = 0; // added to the maxima
    };
    std::optional<Mode> modeState;
    std::map<QString, Fighter*> curseCasters;
    bool reversing = false; // a heal is doing its damage
};

// Stands for as long as a buff is being added, whatever becomes of it.
class BuffHooks {
public:
    BuffHooks(Fighter& bearer, const Effect& buff) : bearer(bearer) { onBuff(buff); }
    BuffHooks(const BuffHooks&) = delete;
    ~BuffHooks() { afterBuff(); }

private:
    void onBuff(const Effect& buff);
    void afterBuff();

    Fighter& bearer;
    std::optional<SageState::Mode> modePending;
    QString modeName;
    std::optional<int> slugPendingHp;
};

void onDebuff(Fighter& bearer, const Effect& debuff);
void slugFinish(Fighter& fighter); // at the start of its turn
void bgFinish(Fighter& fighter);

// True if the heal or the charge is replaced.
bool reverseHeal(Fighter& fighter, int amount);
bool reverseCharge(Fighter& fighter, int percent);

void recoilCurse(Fighter& attacker, const std::vector<Fighter*>& targets);
void natureRecovery(CharacterModel& caster, const QString& skillId);

double earthDamage(Fighter& attacker); // percent
double earthReactive(Fighter& fighter);

} // namespace combat
