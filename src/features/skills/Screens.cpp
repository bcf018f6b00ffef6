#include "Storage/Character.h"
#include "app/kit/Chooser.h"
#include "features/skills/Academy.h"
#include "features/skills/AdvancedAcademy.h"
#include "features/skills/ResetScreen.h"
#include "features/skills/UI_Skillset.h"

namespace {

void addSkillSet(Registry& registry)
{
    const QString name = "Panels.UI_Skillset";
    registry.add<UI_Skillset>(name);
    registry.view(name + "-preset", pressed(name, {"btn_add_preset", "btn_confirm", "btn_preset_1", "btn_close_slot7",
                                                   "element_mc0", "item_2", "skill_1"}));
    registry.view(name + "-empty", pressed(name, {"btn_clear", "btn_filter", "element_mc5"}));
    registry.view(name + "-preview", pressedAs("Bittern", name, {"item_1", "btn_preview"}));
}

void addAcademies(Registry& registry)
{
    Chooser::add(registry, "Scroll_Academy",
                 {{"btn_Academy", "Panels.Academy"}, {"btn_AdvancedAcademy", "Panels.AdvancedAcademy"}});

    registry.add<Academy>("Panels.Academy");
    registry.view("Panels.Academy-lesson", pressed("Panels.Academy", {"btn_element_3", "btn_next", "skill_6"}));
    const QStringList lesson{"btn_element_4", "skill_0", "skillInfoMC.btn_learn"};
    registry.view("Panels.Academy-question", pressedAs("Stint", "Panels.Academy", lesson));
    registry.view("Panels.Academy-learned", pressedAs("Stint", "Panels.Academy", lesson + QStringList{"btn_confirm"}));

    registry.add<AdvancedAcademy>("Panels.AdvancedAcademy");
    registry.view("Panels.AdvancedAcademy-upgrade", pressed("Panels.AdvancedAcademy", {"skill_0"}));
    registry.view("Panels.AdvancedAcademy-taijutsu", pressed("Panels.AdvancedAcademy", {"element_mc3"}));
}

// A bare name is an external panel, which brings its art.
void addReset(Registry& registry, const QString& name, const ResetKind& kind)
{
    const bool isExternal = !name.contains('.');
    const auto make = [=, &kind](Main& main, const Clip& content, const Value&) {
        return makeScreen<ResetScreen>(main, isExternal ? content : main.create(name.section('.', 1)), kind);
    };
    registry.add(name, {make, isExternal});
    registry.view(name + "-chosen", pressedAs("Bittern", name, {"secretMc.skill_1"}));
}

void addResets(Registry& registry)
{
    addReset(registry, "ResetSkill", elementReset);
    addReset(registry, "Panels.ResetTalent", talentReset);
    addReset(registry, "ResetSenjutsu", sageReset);
    registry.view("ResetSenjutsu-longest-name", [](Tour& tour) {
        tour.enterVillageAs("Bittern");
        Character.character_senjutsu = "fire";
        tour.open("ResetSenjutsu");
    });
    registry.view("ResetSkill-buying", pressed("ResetSkill", {"btn_getessence", "buyItemMC.btnNext"}));
    registry.view("ResetSenjutsu-confirming",
                  pressedAs("Bittern", "ResetSenjutsu",
                            {"btn_getessence", "buyItemMC.btn_buy", "secretMc.skill_1", "panelMC.btn_resetemblem"}));
}

const Screens skillScreens{addSkillSet, addAcademies, addResets};

} // namespace
