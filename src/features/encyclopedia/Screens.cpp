/*
 * Registers the encyclopedia's screens by name, along with views that bring them into a particular
 * state. A view is a function that drives a Tour through clicks, typing, hovering and waiting,
 * mostly built from pressed and the two helpers below. The add functions do the registering, and
 * the list at the end gathers them.
 */
#include "Combat/Rehearsal.h"
#include "app/Registry.h"
#include "features/encyclopedia/EffectBooks.h"
#include "features/encyclopedia/Encyclopedia.h"
#include "features/encyclopedia/Encyclopedia_Enemy.h"
#include "features/encyclopedia/Encyclopedia_Items.h"
#include "features/encyclopedia/Encyclopedia_Pets.h"
#include "features/encyclopedia/Encyclopedia_Skills.h"

namespace {

// The prefix in art is for books whose search parts lie inside another clip: "panelMC." gives
// "panelMC.txt_search", while the empty default looks at the top level.
Registry::Steps bookSearchedFor(const QString& book, const QString& words, const QString& art = {})
{
    // Captured by value, because the steps run after the arguments are gone.
    return [=](Tour& tour) {
        pressed(book, {})(tour);
        tour.type(art + "txt_search", words);
        tour.click(art + "btn_search");
    };
}

Registry::Steps bookPointedAt(const QString& book, const QStringList& buttons, const QString& slot)
{
    return [=](Tour& tour) {
        pressed(book, buttons)(tour);
        // The hover comes after the presses and before the wait, so the pointer rests on the slot
        // while whatever it brings up has time to appear.
        tour.hover(slot);
        tour.wait(400);
    };
}

void addEnemyBook(Registry& registry)
{
    const QString name = "Panels.Encyclopedia_Enemy";
    // Shared by the queue and battle views, so a change here alters both. The first btn_plus comes
    // before any slot is pressed and so works on whatever the book starts with.
    const QStringList three{"panelMC.btn_plus", "panelMC.item_4", "panelMC.btn_plus", "panelMC.item_7",
                            "panelMC.btn_plus"};
    registry.add<Encyclopedia_Enemy>(name);
    registry.view(name + "-queue", bookPointedAt(name, three, "panelMC.item_7"));
    registry.view(name + "-nothing-found", bookSearchedFor(name, "tax inspector", "panelMC."));
    registry.view(name + "-options", pressed(name, {"panelMC.btn_option", "optionMC.stage4"}));
    registry.view(name + "-preview", pressed(name, {"panelMC.item_5", "panelMC.btn_preview"}));
    registry.view(name + "-battle", [=](Tour& tour) {
        pressed(name, three)(tour);
        tour.click("panelMC.btn_battle");
        // The battle has to reach a turn before the last pause; a fixed wait alone would depend on
        // how long it takes to start.
        rehearsal::waitForTurn(tour);
        tour.wait(600);
    });
}

void addCompanionBooks(Registry& registry)
{
    registry.add<Encyclopedia_Npc>("Panels.Encyclopedia_Npc");

    const QString name = "Panels.Encyclopedia_Pets";
    registry.add<Encyclopedia_Pets>(name);
    registry.view(name + "-skill", bookPointedAt(name, {"panelMC.item_4"}, "panelMC.skill_1"));
    registry.view(name + "-preview", pressed(name, {"panelMC.btn_preview", "preview.attack_02"}));
}

void addItemBook(Registry& registry)
{
    const QString name = "Panels.Encyclopedia_Items";
    registry.add<Encyclopedia_Items>(name);
    registry.view(name + "-trying-on", bookPointedAt(name, {"item_9", "mcSet", "item_7"}, "item_7"));
    registry.view(name + "-empty", pressed(name, {"mcEssentials"}));
    registry.view(name + "-claim", [=](Tour& tour) {
        pressed(name, {"mcMaterials"})(tour);
        // The count matches clicksNeeded in GrantGesture.cpp, so the two have to change together.
        for (int clicks = 0; clicks < 5; ++clicks)
            tour.click("item_2");
        tour.wait(600);
    });
}

void addSkillBook(Registry& registry)
{
    const QString name = "Panels.Encyclopedia_Skills";
    registry.add<Encyclopedia_Skills>(name);
    registry.view(name + "-class", pressed(name, {"btn_element_8", "skill_0"}));
    // The order matters: skill_5 is a slot of the page reached after two presses of btn_next.
    registry.view(name + "-sage", pressed(name, {"btn_element_9", "btn_next", "btn_next", "skill_5", "btn_filter"}));
    // Two words try both kinds of match in skillsMatching: "debuff" asks a flag, "stun" looks in
    // the text.
    registry.view(name + "-search", bookSearchedFor(name, "debuff stun"));
    registry.view(name + "-preview", pressed(name, {"skill_1", "skillInfoMC.btn_preview"}));
}

void addEffectBooks(Registry& registry)
{
    // This name has no "Panels." in front, unlike the others here, and its view has to use the
    // same form.
    registry.add<EncyclopediaEffect>("EncyclopediaEffect");
    registry.view("EncyclopediaEffect-control", pressed("EncyclopediaEffect", {"panelMC.btn_debuff", "panelMC.btn_3"}));
    registry.add<EffectScroll>("Panels.Encyclopedia_Effect");
    registry.view("Panels.Encyclopedia_Effect-nothing-found", bookSearchedFor("Panels.Encyclopedia_Effect", "hiccups"));
    registry.view("Panels.Encyclopedia_Effect-debuffs", pressed("Panels.Encyclopedia_Effect", {"btn_debuff"}));
}

void addLibrary(Registry& registry)
{
    registry.add<Encyclopedia>("Panels.Encyclopedia");
}

// The add functions are local to this file, so one left out of this list would never run.
const Screens libraryScreens{addLibrary, addEnemyBook, addCompanionBooks, addItemBook, addSkillBook, addEffectBooks};

} // namespace
