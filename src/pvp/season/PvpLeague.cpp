/*
 * Shows the player's league, the neighbours on the ladder, the season's countdown and the prize of
 * the own league. One reply feeds it all through showLeague(), which can be run again at any time:
 * the countdown does so by asking anew when the season ends. The ladder's rows are filled by
 * showRung() and open a player's profile on a click.
 */
#include "pvp/season/PvpLeague.h"

#include "Storage/Character.h"
#include "app/kit/FriendProfile.h"
#include "app/kit/GF.h"
#include "app/kit/PlayerArt.h"
#include "app/kit/RewardSlot.h"

namespace pvp {
namespace {

constexpr int storeys = 5, ladderRungs = 7, seasonPrizes = 4;

} // namespace

PvpLeague::PvpLeague(Main& main, Clip content)
    : Screen(main, std::move(content)), ladder(*this, {.slots = numberedClips(clip, "rung_", ladderRungs),
                                                       .show = std::bind_front(&PvpLeague::showRung, this)})
{
    onClick(clip["btn_close"], &PvpLeague::destroy);
    ladder.onRowClick({}, [&main](const PagedList::Row& row) { openFriendProfile(main, row.entry["char_id"], true); });
    ask("PvpSeason.getLeague", asPlayer(), &PvpLeague::showLeague).orUnavailable("League", "leagues");
}

void PvpLeague::showLeague(const Value& reply)
{
    const int league = reply["league"].toInt();
    // All storeys come before the head, since showStorey() clears every head holder. After a
    // change of league the old head would otherwise stay where it was.
    for (int storey = 0; storey < storeys; ++storey)
        showStorey(storey, reply);
    // A league above the last storey puts the head on the top one: league 6 goes to storey_4.
    getPlayerHead(main, clip.numbered("storey_", std::min(league, storeys - 1))["headHolder"]);
    ladder.show(reply["neighbours"]);
    const Value season = reply["season"];
    // The new reply is asked for unseen and starts the countdown of the next season here.
    seasonsEnd.startSeason(clip["seasonTxt"], season["number"].toInt(), season["seconds_left"].toInt64(),
                           [this] { ask("PvpSeason.getLeague", asPlayer(), &PvpLeague::showLeague).unseen(); });
    clip["battlesTxt"].setText(reply["season_battles"].toString() + "/" + reply["min_battles"].toString());
    showPrize(reply["leagues"][league]["prize"]);
}

void PvpLeague::showStorey(int storey, const Value& reply)
{
    const Clip art = clip.numbered("storey_", storey);
    const Value league = reply["leagues"][storey];
    const int own = reply["league"].toInt();
    GF::removeAllChild(art["headHolder"]);
    // For a player in league 2, storeys 0 and 1 are lit, 2 is his own, and 3 and 4 are dark.
    art["light"].gotoAndStop(storey == own ? "own" : storey < own ? "lit" : "dark");
    art["nameTxt"].setText(league["name"].toString());
    art["fromTxt"].setText(league["from"].toString());
}

void PvpLeague::showPrize(const Value& rewards)
{
    for (int place = 0; place < seasonPrizes; ++place) {
        const Clip slot = clip.numbered("prize_", place);
        // Slots beyond the list are hidden, so a prize of two rewards leaves prize_2 and prize_3
        // empty. A fifth reward wouldn't be shown.
        slot.setVisible(place < rewards.size());
        if (slot.isVisible())
            showReward(icons, slot, rewards[place].toString());
    }
}

void PvpLeague::showRung(const PagedList::Row& row) const
{
    // Compared as numbers, so it doesn't matter whether an id came as text.
    const bool isOwn = row.entry["char_id"].toInt() == Character.char_id.toInt();
    row.slot["bgMC"].gotoAndStop(isOwn ? "player" : "normal");
    row.slot["placeTxt"].setText(row.entry["place"].toString());
    row.slot["leagueMC"].gotoAndStop(frameOfIndex(row.entry["league"].toInt()));
    row.slot["nameTxt"].setHtml(Character.colorifyText(row.entry["char_id"], row.entry["name"].toString()));
    row.slot["trophiesTxt"].setText(row.entry["trophy"].toString());
    showHead(main, row.slot["headHolder"], row.entry["sets"]);
}

} // namespace pvp
