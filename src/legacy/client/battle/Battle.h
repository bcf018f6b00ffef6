#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/base/Fighter.h"
#include "platform/data/Value.h"

namespace legacy {

// The battle screen, so far what the fighters ask of it.
class Battle : public Member {
public:
    static constexpr const char *TYPE_LOCAL = "local", *TYPE_NETWORK = "network";

    explicit Battle(Context& context) : Member(context) {}

    FighterPtr getAttacker() const { return attacker; }
    FighterPtr getDefender() const { return defender; }
    void selectTarget(const FighterPtr& fighter); // a click on its frame
    bool getShowChaos() const;
    void reverseShowChaosChecking();
    void syncHpCpCommandAction();

    QString type; // null until a battle is set up
    FighterPtr attacker, defender;
    QString bossId = "";
    bool seal_enemy = false;
    Value syncCoolDownObj = Value::record();
};

} // namespace legacy
