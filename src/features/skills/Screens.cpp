#include "app/kit/Chooser.h"

namespace {

void addAcademies(Registry& registry)
{
    Chooser::add(registry, "Scroll_Academy",
                 {{"btn_Academy", "Panels.Academy"}, {"btn_AdvancedAcademy", "Panels.AdvancedAcademy"}});
}

const Screens skillScreens{addAcademies};

} // namespace
