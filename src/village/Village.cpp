#include "village/Village.h"

#include "Storage/Character.h"
#include "app/kit/Grants.h"
#include "app/kit/LinkMenu.h"
#include "net/AmfManager.h"
#include "platform/display/Stage.h"
#include "village/Doors.h"

namespace {

constexpr Door buildingDoors[]{
    {"btn_MissionRoom", "MissionRoom"},
    {"btn_Recruit", "Recruit"},
    {"btn_Headquarter", "Headquarter"},
    {"btn_TalentShop", "Panels.TalentShop", talentGate, 40},
    {"btn_Encyclopedia", "Panels.Encyclopedia"},
    {"btn_Scroll_Shop", "Popups.Scroll_Shop"},
    {"btn_Scroll_Pet", "Popups.Scroll_Pet"},
    {"btn_Scroll_Academy", "Popups.Scroll_Academy"},
    {"btn_Scroll_Battle", "Popups.Scroll_Battle"},
    {"btn_Scroll_Hunting", "Popups.Scroll_Hunting"},
    {"btn_Scroll_Arena", "Popups.Scroll_Arena"},
    {"btn_Scroll_Senjutsu", "Popups.Scroll_Senjutsu", sageGate, 80},
};

// Smoke, water and birds move at this pace and not with every frame, so that a resting village costs next to nothing.
constexpr int lifeStep = 200;

} // namespace

Village::Village(Main& main) : Screen(main, "Village")
{
    main.removeAllChildsFromLoader();
    failures.errorScreen = false;

    for (const Door& door : buildingDoors)
        onClick(clip[door.button], [&] { door.enter(main); });
    onClick(clip["clanBtn"], [&] { LinkMenu::open(main, LinkMenu::ClanWar); });
    onClick(clip["btnCrew"], [&] { LinkMenu::open(main, LinkMenu::CrewWar); });

    showSigns();
    signs = main.followHud([this] { showSigns(); });

    for (const Clip& layer : life) {
        layer.stopAll();
        layer.setPointerEnabled(false);
    }
    scope.every(lifeStep, [this] { stir(); });
}

// The locks, and the seasons: a new one may begin while the village stands.
void Village::showSigns() const
{
    clip["seasonTxt"].setText(Character.clan_season_number.toString());
    clip["seasonCrewTxt"].setText(Character.crew_season_number.toString());
    clip["seasonSwTxt"].setText(Character.sw_season_number.toString());
    for (const Door& door : buildingDoors)
        door.showLock(clip);
}

void Village::stir()
{
    if (clip.isShown() && Stage::current().quality != Stage::Quality::Low)
        for (const Clip& layer : life)
            layer.stepAll();
}

void Village::easterEggDaily()
{
    change("HalloweenEvent2024.easterEgg", asPlayer(), claiming(main, "halloween"), [] {}).withoutOverlay();
}

void Village::ramadhanDaily()
{
    if (ramadhanAnswered)
        return;
    change("RamadhanEvent2025.getDailyReward", asPlayer(), claiming(main, "ramadhan"),
           [this] { ramadhanAnswered = true; })
        .withoutOverlay()
        .otherwise([this](const Value& reply) {
            ramadhanAnswered |= !AmfManager::isConnectionLost(reply);
            reportFailure(main, reply, failures);
        });
}
