/*
 * Shows the winners of past seasons and the live ranking of clans. `WallOfFame` asks for the
 * histories once and pages through them, loading each card's crest apart from its text.
 * `ClanWarLeaderboard` subscribes to a socket channel and redraws its rows from each push, and it
 * keeps each clan's last figures in `oldR` to tell which way they have moved.
 */
#include "features/clan/Standings.h"

#include "net/Clan.h"
#include "platform/data/Numbers.h"

namespace {

// The panel's rows are numbered from 0, `rankInfoMc_0` to `rankInfoMc_14`.
constexpr int boardRows = 15;
constexpr int crestStep = 100; // milliseconds from one card's crest to the next

// `change` gives only the colour, by its sign; `value` is what is written.
QString inColorOfChange(double value, double change)
{
    const char* color = change > 0 ? "#01ff10" : change < 0 ? "#b91c1c" : "#abbbfe";
    return QString("<font color=\"%1\">%2</font>").arg(color, numberText(value));
}

// Without the dust that is left when fractions are taken from each other.
double difference(double first, double second)
{
    constexpr double finest = 1e6;
    // Rounds to six decimals: 0.3 - 0.1 gives 0.19999999999999998 and comes out as 0.2. Figures
    // that are equal but for such dust then differ by exactly 0 and get the neutral colour.
    return std::round((first - second) * finest) / finest;
}

} // namespace

WallOfFame::WallOfFame(Main& main)
    : GroupScreen(main, "WallOfFame"), cards(*this, {.slots = numberedClips(clip, "clanWinnerMC", 4),
                                                     .controls = {clip},
                                                     .show = std::bind_front(&WallOfFame::showWinner, this),
                                                     .beforePage = [this] { dropCrests(); },
                                                     .hidesIdleArrows = true})
{
    onClick(clip["btn_close"], &WallOfFame::destroy);
    ask(Clan.seasonHistories(), &WallOfFame::onHistories)
        .withoutOverlay()
        .orMessage("The wall of fame couldn't be loaded.");
}

void WallOfFame::onHistories(const Value& reply)
{
    cards.show(reply["histories"]);
}

void WallOfFame::showWinner(const PagedList::Row& row)
{
    const Value winner = row.entry;
    row.slot["clanSeasonTxt"].setText("Season " + winner["season"].toString());
    row.slot["clanNameTxt"].setText(winner["clan_name"].toString());
    row.slot["clanMasterTxt"].setText(winner["master"].toString());
    row.slot["reputationTxt"].setText(winner["reputation"].toString());
    row.slot["endedDateTxt"].setText(winner["season_ended_at"].toString());
    const Clip holder = row.slot["clanLogoHolder"];
    // The cards are used again for each page, so the crest of the winner shown before has to go,
    // even if this one has no banner.
    holder.removeChildren();
    if (winner["banner"].toBool())
        crests.add({winner["banner"].toString(), LoadRequest::Picture},
                   [this, holder, delay = row.place * crestStep](const Loaded& crest) {
                       if (crest.ok())
                           placing.after(delay, [holder, crest] { holder.add(crest.content); });
                   });
}

// A crest may still be loading or may be loaded and waiting for its turn, so both are cleared.
// Otherwise one from the page before could land in a card that now shows another winner.
void WallOfFame::dropCrests()
{
    crests.clear();
    placing.clear();
}

ClanWarLeaderboard::ClanWarLeaderboard(Main& main) : Screen(main, "ClanWarLeaderboard")
{
    onClick(panelMC["btn_close"], &ClanWarLeaderboard::destroy);
    for (int rank = 0; rank < boardRows; ++rank)
        panelMC.numbered("rankInfoMc_", rank).hide();
    const double place = panelMC.y();
    // Starts 1920 below its place and slides up to it.
    panelMC.setY(place + 1920);
    scope.tween(panelMC, {.y = place}, 1200, Ease::BackOut);

    socket.emplace(main.runtime.settings.socketServer(),
                   SocketClient::Settings{.carriesSecrets = false, .attempts = SocketClient::unlimited});
    // Subscribes on each connection, so a reconnected socket gets its pushes again, and lets the
    // next loss be told.
    socket->onConnect = [this] {
        lossIsTold = false;
        socket->send("subscribe", Value::record({{"channel", "clan.leaderboard"}}));
    };
    socket->onDisconnect = socket->onError = [this](const QString&) { tellOfLoss(); };
    socket->on("UpdateClanReputation", std::bind_front(&ClanWarLeaderboard::onPush, this), 1);
    // Comes last, when the handlers are in place.
    socket->connect();
}

// Once for each loss, however many attempts it takes.
void ClanWarLeaderboard::tellOfLoss()
{
    // The exchange returns what was there before: false at the first failure, which shows the
    // notice, and true from then on until `onConnect` clears it.
    if (!std::exchange(lossIsTold, true))
        main.getNotice("Failed to connect to \nReal Time Clan Leaderboard");
}

void ClanWarLeaderboard::onPush(const Value& push)
{
    if (!push["clans"].isList())
        return;
    for (int rank = 0; rank < boardRows; ++rank) {
        // Rows past the end of the list are hidden. A clan without a reputation leaves its row as
        // it was last drawn.
        if (rank >= push["clans"].size())
            panelMC.numbered("rankInfoMc_", rank).hide();
        else if (!push["clans"][rank]["reputation"].isNone())
            showClan(rank, push);
    }
}

void ClanWarLeaderboard::showClan(int rank, const Value& push)
{
    const Value clan = push["clans"][rank];
    const QString id = clan["id"].toString();
    const double reputation = clan["reputation"].toNumber();
    // The leader has nobody ahead, so 0 stands in, and the `max` below keeps the gap from going
    // negative.
    const double ahead = rank ? push["clans"][rank - 1]["reputation"].toNumber() : 0;
    const double gap = std::max(0.0, difference(ahead, reputation));
    // Stores the new figures and takes out the old in one step. A clan not seen before is first
    // entered with its present reputation, so its change is 0 and not its whole score.
    const Standing before = std::exchange(oldR.try_emplace(id, Standing{reputation}).first->second, {reputation, gap});
    const double change = difference(reputation, before.reputation);
    const double minute = push["rpm"][id].toNumber(), quarter = push["rp15m"][id].toNumber();

    const Clip row = panelMC.numbered("rankInfoMc_", rank);
    row.show();
    row["txt_rank"].setText(rank + 1);
    row["txt_name"].setText(u'[' + id + "] " + clan["name"].toString());
    row["txt_reputation"].setHtml(inColorOfChange(reputation, change));
    // Subtracted the other way round from the reputation, since a smaller gap is the good news:
    // from 50 to 20 gives 30, which is green.
    row["txt_gap"].setHtml(inColorOfChange(gap, difference(before.gap, gap)));
    row["txt_rp1s"].setHtml(inColorOfChange(change, change));
    row["txt_rp1m"].setHtml(inColorOfChange(minute, minute));
    row["txt_rp15m"].setHtml(inColorOfChange(quarter, quarter));
}
