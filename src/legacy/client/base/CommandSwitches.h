#pragma once

#include <QList>

namespace legacy {

// Which buttons of the command bar work for a fighter. Who asks may throw the switches.
class CommandSwitches {
public:
    using Switches = QList<bool>;

    Switches& getButtonEnableArr() { return buttonEnableArr; }
    Switches& getSkillButtonEnableArr() { return skillButtonEnableArr; }
    Switches& getBloodlineButtonEnableArr() { return bloodlineButtonEnableArr; }
    Switches& getSecretButtonEnableArr() { return secretButtonEnableArr; }

protected:
    Switches buttonEnableArr = Switches(4, true), skillButtonEnableArr = Switches(8, true),
             senjutsuButtonEnableArr = Switches(8, false), bloodlineButtonEnableArr = Switches(4, true),
             secretButtonEnableArr = Switches(4, true);
};

} // namespace legacy
