/*
 * Shows past seasons one to a page, each with its champions. The constructor asks for the hall,
 * showHall() hands the seasons to the paged list, and the list calls showSeason() to fill its
 * single slot. Turning a page therefore needs no further request.
 */
#include "pvp/season/PvpHallOfFame.h"

#include "Storage/Character.h"
#include "app/figures/OutfitManager.h"
#include "app/kit/PlayerArt.h"

namespace pvp {
namespace {

constexpr int championsOfASeason = 3;

} // namespace

PvpHallOfFame::PvpHallOfFame(Main& main, Clip content)
    : Screen(main, std::move(content)), seasons(*this, {.slots = {clip["seasonMC"]},
                                                        .controls = {clip},
                                                        .show = std::bind_front(&PvpHallOfFame::showSeason, this),
                                                        .hidesIdleArrows = true})
{
    onClick(clip["btn_close"], &PvpHallOfFame::destroy);
    // Hidden until the reply has come, or the hall would seem empty while it is still being asked
    // for.
    clip["nobodyMC"].hide();
    ask("PvpSeason.getHallOfFame", asPlayer(), &PvpHallOfFame::showHall).orUnavailable("Hall of Fame", "seasons");
}

void PvpHallOfFame::showHall(const Value& reply)
{
    clip["nobodyMC"].setVisible(reply["seasons"].isEmpty());
    seasons.show(reply["seasons"]);
}

void PvpHallOfFame::showSeason(const PagedList::Row& row) const
{
    row.slot["seasonTxt"].setText("Season " + row.entry["number"].toString());
    row.slot["monthTxt"].setText(row.entry["month"].toString());
    for (int place = 0; place < championsOfASeason; ++place) {
        const Clip art = row.slot.numbered("champion_", place);
        const Value champion = row.entry["champions"][place];
        // A season may have fewer than three champions. With two, the third entry is no record,
        // and its figure is hidden and left unfilled.
        art.setVisible(champion.isRecord());
        if (!art.isVisible())
            continue;
        showFigure(main, art["char_mc"], Outfit::ofSets(champion["set"]));
        art["nameTxt"].setHtml(Character.colorifyText(champion["id"], champion["name"].toString()));
        art["trophiesTxt"].setText(champion["trophy"].toString());
        art["leagueMC"].gotoAndStop(frameOfIndex(champion["league"].toInt()));
    }
}

} // namespace pvp
