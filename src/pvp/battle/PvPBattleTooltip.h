#pragma once

#include "platform/time/Scope.h"

namespace pvp {

class Battle;
class Fighter;

// What a slot of the action bar says under the pointer. The Intelligence class shows the enemy instead.
class PvPBattleTooltip {
public:
    enum Kind { Plain, Talent, PassiveTalent, Class, Sage };

    explicit PvPBattleTooltip(Battle& battle);

    void explain(const Clip& slot, const QString& skillId, Kind kind);
    void hideTooltip();

private:
    void showTooltip(const Clip& slot, const QString& skillId, Kind kind);
    void showEnemy(const Fighter& enemy);
    QString cardOf(const Fighter& owner, const QString& skillId, Kind kind) const;

    Battle& battle;
    bool showsText = false;
    Scope scope;
};

} // namespace pvp
