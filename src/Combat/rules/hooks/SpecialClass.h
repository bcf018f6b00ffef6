// The revives of the Samsara Barrier, Edo Tensei and Izanagi, and the classes that bend other rules.
#pragma once

#include "Combat/rules/effects/Effect.h"

#include <optional>

namespace combat {

class Fighter;
struct Skill;

constexpr Key EDO_TENSEI_ID = u"skill_110080";
constexpr Key IZANAGI_ID = u"skill_100078";

struct ReviveState {
    struct Snapshot {
        int hp = 0, cp = 0;
        std::vector<std::pair<std::shared_ptr<Skill>, int>> cds;
    };
    struct Revive {
        enum Kind { Samsara, Edo, Izanagi } kind;
        Snapshot snap;
        double pct = 0;
        Value data;
    };
    std::optional<Snapshot> samsaraSnap;
    std::optional<Revive> revivePending; // such a fighter isn't shown dying
    bool edoUsed = false, izanagiUsed = false;
};

void onBuffAdded(Fighter& bearer, const Effect& buff);
void checkEdoTensei(Fighter& fighter); // queues a revive for one that has just fallen
bool tryEdoRevive(Fighter& fighter);   // true if a revive has begun, which passes the turn when it ends

// Without the buffs that a class gives for taijutsu alone, unless that is what the attacker is using.
EffectList filterDamageBuffs(Fighter& attacker, EffectList effects);

} // namespace combat
