#pragma once

#include "platform/time/Scope.h"

namespace combat {
class Effect;
class Fighter;
} // namespace combat

// The panel behind the "?" of each life bar: the fighter's pools, and all that lies on it. One is open at a time.
class StatusInfo {
public:
    ~StatusInfo() { close(); }

    void wire(const Clip& button, combat::Fighter& fighter);
    void refresh(const combat::Fighter& fighter); // if the panel is that one's

    // "Poison (10%) (3 Turn)"
    static QString siDescribe(const combat::Effect& effect);

private:
    void open(const Clip& button, combat::Fighter& fighter);
    void close();
    void render();
    QString lines() const;

    Clip panel, text, button;
    combat::Fighter* shown = nullptr;
    QString html;
    Scope whileOpen, scope;
};
