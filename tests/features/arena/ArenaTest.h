#pragma once

#include "Storage/Character.h"
#include "app/kit/LinkMenu.h"
#include "support/GameTest.h"
#include "support/Wire.h"

class ArenaTest : public GameTest {
protected:
    void openArena()
    {
        enterVillage();
        LinkMenu::open(main(), LinkMenu::ShadowWar);
        wait(1200);
    }

    void enterArena()
    {
        openArena();
        if (shown("panelMC.cardMC"))
            click("panelMC.cardMC.confirmBtn");
    }

    void chooseFromMenu(const QString& entry)
    {
        if (!shown("panelMC.dropdownMc"))
            click("panelMC.dropdownBtn");
        click("panelMC.dropdownMc." + entry);
    }

    // What the last call of that action has sent behind the character and the session key.
    QString sent(const QString& action)
    {
        const std::vector<Value> calls = server.calls("ShadowWar." + action);
        return calls.empty() ? "nothing" : calls.back().toStringList().mid(2).join(u'|');
    }
};
