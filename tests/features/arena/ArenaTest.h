#pragma once

#include "Storage/Character.h"
#include "platform/data/Json.h"
#include "support/GameTest.h"

class ArenaTest : public GameTest {
protected:
    static Value parsed(const QByteArray& text) { return *json::read(text); }

    void openArena()
    {
        enterVillage();
        click("btn_Scroll_Arena");
        wait(500);
        click("btn_Arena");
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
        return calls.empty() ? "nothing" : calls.back().toStringList().mid(2).join(u';');
    }
};
