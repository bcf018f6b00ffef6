#include "app/Screens.h"

#include "app/Registry.h"
#include "app/popups/Notices.h"

namespace {

// A live server delivers these panels whole, with code of their own, and movies bring no code here.
void addPanelsWithoutCode(Registry& registry)
{
    static const std::pair<QString, QString> titles[]{
        {"Achievement", "Achievements"},  {"AssetDownload", "Download Assets"},  {"Auction", "Auction"},
        {"BattlePass", "Battle Pass"},    {"PvpHallOfFame", "Hall of Fame"},     {"PvpLeague", "League"},
        {"PvpLeagueShop", "League Shop"}, {"PvpMilestoneRewards", "Milestones"}, {"SenjutsuSkillShop", "Sage Skills"},
        {"WorldBoss", "World Boss"}};
    for (const auto& [name, title] : titles)
        registry.add(name, {[title = title](Main& main, const Clip&, const Value&) {
                         return makeScreen<GetNotice>(main, "This isn't available in this version of the game.", title);
                     }});
}

} // namespace

void registerAppScreens(Registry& registry)
{
    registry.add<Update>("Panels.Update");
    registry.add<News>("Panels.News");
    addPanelsWithoutCode(registry);
}
