/*
 * Splits one ranked list over two paged lists: a podium of three and the followers after it.
 * show() hands out the entries, and each list then calls back for its rows, which both draw
 * through showPlace before adding what is their own.
 */
#include "features/social/RankingBoard.h"

#include "Storage/Character.h"
#include "app/kit/Badges.h"
#include "app/kit/FriendProfile.h"
#include "app/kit/PlayerArt.h"

namespace {

constexpr int podiumPlaces = 3, placesOfAPage = 7;

} // namespace

// `setup` is declared ahead of the lists, so it is filled from `given` before their options read
// it.
RankingBoard::RankingBoard(Screen& screen, Setup given)
    : ScreenPart(screen), setup(std::move(given)),
      winners(screen, {.slots = numberedClips(setup.art, "rankInfoMc", podiumPlaces),
                       .show = std::bind_front(&RankingBoard::showWinner, this)}),
      followers(screen, {.slots = numberedClips(setup.art, "rankInfoMc", placesOfAPage, podiumPlaces),
                         .controls = {.art = setup.art, .previous = "btnPrev", .next = "btnNext", .page = "pageTxt"},
                         .show = std::bind_front(&RankingBoard::showFollower, this)})
{
    for (PagedList* list : {&winners, &followers})
        list->onRowClick({},
                         [this](const PagedList::Row& row) { openFriendProfile(main, row.entry["char_id"], true); });
}

void RankingBoard::show(const Value& entries)
{
    winners.show(entries);
    // The start is capped at the list's length: with two entries it equals the end, and the
    // followers get an empty list.
    followers.show(
        Value::list({entries.begin() + std::min(podiumPlaces, int(entries.end() - entries.begin())), entries.end()}));
}

void RankingBoard::showPlace(const PagedList::Row& row, int position) const
{
    row.slot["nameTxt"].setHtml(Character.colorifyText(row.entry[setup.colorField], row.entry["name"].toString()));
    row.slot[setup.scoreText].setText(row.entry[setup.scoreField].toString());
    row.slot["rankTxt"].setText(position);
    showRank(row.slot["charRankMc"], row.entry["rank"]);
}

void RankingBoard::showWinner(const PagedList::Row& row) const
{
    showPlace(row, row.index + 1);
    showHead(main, row.slot["headHolder"], row.entry["sets"]).setScale(1.7);
}

void RankingBoard::showFollower(const PagedList::Row& row) const
{
    // Places run on from the podium, so index 0 is shown as 4.
    showPlace(row, podiumPlaces + row.index + 1);
    // Both ids are compared as numbers, whether they came as text or not.
    row.slot["bgMC"].gotoAndStop(row.entry["char_id"].toInt() == Character.char_id.toInt() ? "player" : "normal");
}
