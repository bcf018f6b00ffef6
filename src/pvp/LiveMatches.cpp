/*
 * Lists the battles in progress, four to a page, and hands the chosen one to `JoinRoom` for
 * watching. `open` empties the list, listens, asks the server and slides the panel in; the answer
 * then fills the rows through `showMatch`. `close` ends the listening, whereas `hide` only takes
 * the panel out of sight.
 */
#include "pvp/LiveMatches.h"

#include "Storage/Character.h"
#include "pvp/JoinRoom.h"
#include "pvp/PvPSocket.h"

namespace pvp {
namespace {

const QString listEvent = "System.listLiveMatches";

} // namespace

LiveMatches::LiveMatches(Screen& screen, JoinRoom& joinRoom)
    : ScreenPart(screen), joinRoom(joinRoom), matches(screen, {.slots = numberedClips(liveMatchesMC, "matchMC", 4),
                                                               .controls = {.art = liveMatchesMC, .page = "pageTxt"},
                                                               .show = std::bind_front(&LiveMatches::showMatch, this)})
{
    matches.onRowClick("btn_watch", std::bind_front(&LiveMatches::watch, this));
    onClick(liveMatchesMC["btn_refresh"], [this] { refreshList(); });
    onClick(liveMatchesMC["btn_close"], [this] { close(); });
    hide();
}

void LiveMatches::open()
{
    constexpr double belowTheStage = 1080;
    constexpr int risingTime = 700;
    liveMatchesMC.show();
    matches.show(Value::list());
    // An empty payload leaves the rows as they are, and a payload that is no list empties them.
    // Passing on the current page keeps the player's place after a refresh.
    PvPSocket.on(listEvent, scope, [this](const Value& list) {
        if (list.toBool())
            listCame([&] { matches.show(list.isList() ? list : Value::list(), matches.page()); });
    });
    // It may be over by now.
    PvPSocket.on("Battle.spectator.join.error", scope, [this](const Value&) { refreshList(); });
    refreshList();
    liveMatchesMC.setY(belowTheStage);
    slide = scope.tween(liveMatchesMC, {.y = 0}, risingTime, Ease::QuadOut);
}

void LiveMatches::close()
{
    // The rise is stopped too, or it would go on moving a hidden panel.
    slide.stop();
    PvPSocket.off(scope);
    hide();
}

void LiveMatches::hide()
{
    liveMatchesMC.hide();
}

void LiveMatches::refreshList()
{
    // Renewed before the request goes out, because the listener in `open` applies the list through
    // it.
    listCame = Stage::current().expectReply();
    PvPSocket.emit(listEvent);
}

void LiveMatches::showMatch(const PagedList::Row& row) const
{
    const Value& match = row.entry;
    row.slot["matchTypeTxt"].setText(match["mode"].orElse(match["matchType"]).toString());
    row.slot["txt"].setText(QString("%1/10").arg(match["spectators"].toInt()));
    // `players[0]` fills the "player" fields and `players[1]` the "enemy" fields. Both texts are
    // emptied first, since a slot is used again for other matches and a missing fighter must not
    // leave the last one's name behind.
    for (int side = 0; const QString prefix : {"player", "enemy"}) {
        const Value fighter = match["players"][side++];
        row.slot[prefix + "NameTxt"].setText("");
        row.slot[prefix + "TrophyTxt"].setText("");
        if (fighter.isNone())
            continue;
        row.slot[prefix + "NameTxt"].setHtml(Character.colorifyText(fighter["id"], fighter["name"].toString()));
        row.slot[prefix + "TrophyTxt"].setText(fighter["trophy"].toInt());
    }
}

void LiveMatches::watch(const PagedList::Row& row)
{
    // The record may carry its ID under either key; `id` goes first.
    const QString roomId = row.entry["id"].orElse(row.entry["roomId"]).toString();
    if (row.entry["requirePassword"].toBool()) {
        main.showMessage("This match requires password to spectate");
        return joinRoom.openToWatch(roomId);
    }
    joinRoom.watch(roomId, nullptr);
}

} // namespace pvp
