#pragma once

#include "platform/time/Scope.h"

class Battle;

namespace combat {
class Effect;
class Fighter;
} // namespace combat

// The panel behind the "?" of each life bar: the fighter's pools, and all that lies on it. One is open at a time.
class StatusInfo {
public:
    explicit StatusInfo(Battle& battle) : battle(battle) {}
    ~StatusInfo() { close(); }

    void wire(const Clip& button, combat::Fighter& fighter);
    void refresh(const combat::Fighter& fighter); // if the panel is that one's

private:
    void open(const Clip& button, combat::Fighter& fighter);
    void close();
    void render();
    QString lines() const;
    QString siDescribe(const combat::Effect& effect) const;
    int turnsLeft(const combat::Effect& effect) const;

    Battle& battle;
    Clip panel, text, button;
    combat::Fighter* shown = nullptr;
    QString html;
    Scope whileOpen, scope;
};
