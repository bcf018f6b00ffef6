#pragma once

#include "PromptedTest.h"

inline const QString room = "roomMC.", info = room + "roomInfoMC.";

// A game whose player enters the ring.
class RingTest : public PromptedTest {
protected:
    // What the server knows of Heron, who has won three matches of seven.
    static Value standing()
    {
        return Value::record({{"played", 7},
                              {"won", 3},
                              {"lost", 4},
                              {"pvp_points", 2340},
                              {"disconnected", 0},
                              {"trophy", 1240},
                              {"league", 2},
                              {"pvp_version", "1.1.10"},
                              {"pvp_news", "<b>The ring has been swept.</b>"},
                              {"show_news", false}});
    }

    static Value fighter()
    {
        const Value set = Value::record({{"weapon", "wpn_01"},
                                         {"back_item", "back_01"},
                                         {"clothing", "set_01_0"},
                                         {"hairstyle", "hair_05_0"},
                                         {"face", "face_01_0"},
                                         {"skills", {"skill_01"}}});
        return Value::record({{"id", 1},
                              {"name", "Heron"},
                              {"level", 40},
                              {"rank", 3},
                              {"elements", {1, 2}},
                              {"talents", Value::list()},
                              {"stat", Value::record({{"hp", 1900}, {"maxHp", 1900}, {"cp", 1840}, {"maxCp", 1840}})},
                              {"set", set},
                              {"point", Value::record()}});
    }

    Clip ring() { return screen("id.kestrova.pvp.PvP"); }

    void enterRing(const Value& stats = standing())
    {
        answer("PvPService.getCharacterStats", Value::record({{"status", 1}, {"data", stats}}));
        enterVillage();
        meetPrompter();
        open("id.kestrova.pvp.PvP");
        push("Client.characterInfo", Value::record({{"character", fighter()}}));
        push("System.activePlayers", 214);
    }
};
