#pragma once

#include "app/Registry.h"

// The small popup behind a building that has several doors. Its art is a `chooser` with a `door` for each.
//
//     Chooser::add(registry, "Scroll_Pet",
//                  {{"btn_PetShop", "Panels.PetShop"}, {"btn_PetCombination", "PetCombination"}});
class Chooser : public Screen {
public:
    struct Choice {
        QString button;
        QString screen; // "Panels.X", or the bare name of an external panel
        // Asked once, as the chooser opens. A door that is shut shows its lock and answers no click.
        std::function<bool()> isOpen;
        QString lock;
        std::function<void(Main&)> enter; // for a way in that `screen` can't name
    };

    // Enters it as "Popups." and the class of its art.
    static void add(Registry& registry, const QString& className, const std::vector<Choice>& choices);

    Chooser(Main& main, const QString& className, const std::vector<Choice>& choices);

private:
    void choose(const Choice& choice);
};
