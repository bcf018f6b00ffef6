/*
 * Fills the war's read-only popups. The castle ranking opens without rows, asks the server for the
 * crews of one castle and pages the reply through nine slots. Last season's view sends no request:
 * its constructor draws everything from the record that the caller passes in.
 */
#include "features/crew/war/Standings.h"

#include "app/kit/RewardSlot.h"
#include "features/crew/CrewRecords.h"
#include "features/crew/CrewRewards.h"

namespace {

void showRankedCrew(const PagedList::Row& row)
{
    row.slot["txt_id"].setText(row.entry["id"].toString());
    row.slot["txt_name"].setText(row.entry["name"].toString());
    row.slot["txt_members"].setText(crew::outOf(row.entry["total_members"], row.entry["max_members"]));
    row.slot["txt_score"].setText(row.entry["boss_killed"].toString());
}

} // namespace

CastleRanking::CastleRanking(Main& main, int castleNumber)
    : GroupScreen(main, "CrewCastleRanks"),
      ranking(*this, {.slots = numberedClips(clip, "clan_", 9),
                      .controls = {.art = clip, .previous = "prevPageBtn", .next = "nextPageBtn"},
                      .show = showRankedCrew})
{
    onClick(clip["btn_close"], &CastleRanking::destroy);
    // Hidden until the reply is there, so that a castle is not called empty while the request is
    // still out.
    clip["txt_empty"].hide();
    const auto show = [this](const Value& reply) {
        ranking.show(reply["crews"]);
        clip["txt_empty"].setVisible(reply["crews"].isEmpty());
    };
    ask(Crew.getCrewRanks(castleNumber), show).refusedAs("Server Error: ");
}

SeasonRewardList::SeasonRewardList(Main& main) : Screen(main, "CrewRewardList")
{
    onClick(clip["btn_close"], &SeasonRewardList::destroy);
    showPhaseRewards(icons, clip);
}

LastSeason::LastSeason(Main& main, const Value& season) : Screen(main, "CrewLastSeason")
{
    onClick(clip["btn_close"], &LastSeason::destroy);
    clip["txt_title"].setText("Season " + season["s"].toString() + " Rewards");
    showPrize(clip["iconMc"], season["r"]["phase1"][0]);
    // The game data says how many castles there are; name, owner and reward come from the season's
    // entry at the same position.
    for (int position = 0; position < crew::gameData()["castle"].size(); ++position) {
        const Value castle = season["c"][position];
        clip.numbered("name_", position).setText(castle["name"].toString());
        clip.numbered("owner_", position).setText(castle["owner_p2_name"].toString());
        showPrize(clip.numbered("icon_", position), castle["reward"]);
    }
}

void LastSeason::showPrize(const Clip& slot, const Value& reward)
{
    // A castle or phase without a reward keeps its slot hidden, and no icon is loaded for it.
    slot.setVisible(reward.toBool());
    if (reward.toBool())
        showReward(icons, slot, reward.toString());
}
