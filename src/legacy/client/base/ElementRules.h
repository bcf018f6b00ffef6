#pragma once

namespace legacy {

// One exam pits elements against each other: what of them a fighter is told, and how much damage it takes and deals
// for it, in percent.
class ElementRules {
public:
    void setElemental(int element) { BG_elemental = element; } // the stage's
    int getElemental() const { return BG_elemental; }
    void setElemental_Mode(int element) { elemental_Mode = element; } // its own
    int getElemental_Mode() const { return elemental_Mode; }

    void setSufferDamageModifier(unsigned percent) { SufferDamageModifier = percent; }
    unsigned getSufferDamageModifier() const { return SufferDamageModifier; }
    void setDealDamageModifier(unsigned percent) { DealDamageModifier = percent; }
    unsigned getDealDamageModifier() const { return DealDamageModifier; }

private:
    int BG_elemental = 0, elemental_Mode = 0;
    unsigned SufferDamageModifier = 100, DealDamageModifier = 100;
};

} // namespace legacy
