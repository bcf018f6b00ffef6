#include "features/social/CharacterMarks.h"

#include "app/kit/Badges.h"

void showCharacterMarks(Main& main, const Clip& art, const Value& record)
{
    const Value data = record["character_data"];
    showRank(art["rankMC"], data["character_rank"]);
    art["emblemMC"].gotoAndStop(record["account_type"].toInt() == 0 ? 1 : 2);
    showClass(art["classMC"], data["character_class"]);
    for (int place = 1; place <= 3; ++place) {
        const Value talent = data["character_talent_" + QString::number(place)];
        showElement(art.numbered("element_", place), data["character_element_" + QString::number(place)]);
        showTalent(main, art.numbered("talent_", place), talent, place > 1 && !talent.toBool());
    }
}

void showClanBanner(LoadQueue& queue, Kestrova& icons, const Clip& holder, const Value& clan)
{
    queue.clear();
    holder.removeChildren();
    holder.setVisible(clan.isNone() || clan["banner"].toBool());
    if (!clan["banner"].toBool())
        return;
    queue.add({clan["banner"].toString(), LoadRequest::Picture}, [&icons, holder, clan](const Loaded& banner) {
        if (!banner.ok())
            return;
        holder.add(banner.content).setScale(0.5);
        icons.showDynamicTooltip(holder,
                                 ("[" + clan["id"].toString() + "] " + clan["name"].toString()).toHtmlEscaped());
    });
}
