#include "pvp/battle/Battle.h"

#include "pvp/Hub.h"
#include "pvp/battle/PvPBattleManager.h"

namespace pvp {

Battle::Battle(Main& main, Hub& hub, const Value& record) : Screen(main, "PvPBattle"), hub(hub), record(record)
{
    for (const char* part : {"char_hpcp", "atbBar", "atk_turnTimerTxt", "actionBar", "charMc_0", "enemyMc_0",
                             "scrollDisplayMc_0", "connectionMC"})
        clip[part].hide();
    onClick(clip["btn_close"], [] { PvPBattleManager.endBattle(); });
}

void Battle::begin()
{
    const QString background =
        record["background"].toString().isEmpty() ? record["stage"].toString() : record["background"].toString();
    backgrounds.add({"mission/" + (background.isEmpty() ? "mission_1011" : background) + ".swf"},
                    [this](const Loaded& loaded) { clip["bgHolder"].add(loaded.content.find("BattleBG")); });
}

} // namespace pvp
