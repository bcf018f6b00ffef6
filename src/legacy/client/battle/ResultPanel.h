#pragma once

#include "legacy/client/battle/BattlePart.h"

namespace legacy {

// A panel on the battle's clip that says how it went.
class ResultPanel : protected BattlePart {
public:
    using BattlePart::BattlePart;

protected:
    Clip part(const QString& name) const { return battle.battleMc ? battle.battleMc->clip[name] : Clip(); }
    void write(const char* name, const QString& text) const { part(name).setText(text); }

    // The button does this from now on, and nothing else.
    void onClick(const Clip& button, const std::function<void()>& act)
    {
        clicks.off(button);
        clicks.on(button, Event::Click, [act](Event&) { act(); });
    }

    Scope clicks; // those who leave clear it: nobody leaves twice
};

} // namespace legacy
