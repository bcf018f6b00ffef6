/*
 * Pays the leaderboard prizes of finished months by mail. A settlement walks from the first unpaid
 * month, kept in the shared `boards` record, up to the current one, and pays each category's board
 * for each month. The month reached is written back at the end, and each letter also carries a key
 * of board and month for `sendOnce`.
 */
#include "server/services/events/BoardPrizes.h"

#include "server/Settlement.h"
#include "server/common/Mail.h"
#include "server/common/Marks.h"
#include "server/common/Season.h"
#include "server/services/events/SeasonScores.h"

namespace server {
namespace {

void payBoard(Call& call, const Value& category, QDate month)
{
    const QString board = category["key"].toString();
    if (!hasPlayersWins(call, board, month))
        return;
    const Value letter = call.world.rules("leaderboards")["letter"];
    int place = 0;
    // Villagers take up places too, though they get no letter: a player behind one villager is
    // second and gets the second prize. Equal scores still get different places.
    for (const auto& [id, score] : seasonScores(call, board, month)) {
        const Value prize = prizeOfPlace(category["rewards"], ++place);
        if (prize.isEmpty())
            continue;
        const Player player = call.character(id);
        // Names one board in one month. The same text is looked up in `boards_paid`, so its format
        // must not change.
        const QString due = board + month.toString(" yyyy-MM");
        if (!player.isVillager() && !player.state["boards_paid"].has(due)) // an earlier build has paid those
            mail::sendOnce(call, id, due,
                           {letter["sender"].toString(), category["title"].toString(),
                            letter["body"].toString().arg(place).arg(score), prize});
    }
}

const Settlement endedBoards("boards", payEndedBoards);

} // namespace

Value prizeOfPlace(const Value& bands, int place)
{
    // A band of "4-10" gives 4 and 10, while "1" has no dash and gives 1 for both ends. The first
    // band that fits wins.
    for (const auto& [band, rewards] : bands.fields())
        if (place >= band.section(u'-', 0, 0).toInt() && place <= band.section(u'-', -1).toInt())
            return rewards;
    return {};
}

void payEndedBoards(Call& call)
{
    Value boards = call.shared("boards");
    const QDate current = Season(call).firstDay;
    // With nothing noted yet the count starts at the current month, so no earlier month is paid.
    QDate month = boards.has("unpaid") ? QDate::fromString(boards["unpaid"].toString(), Qt::ISODate) : current;
    if (isAhead(call, month))
        month = current;
    if (!boards.has("noted_since"))
        boards.set("noted_since", month.toString(Qt::ISODate)); // nobody has noted who was paid before
    // Never goes back beyond the month in which the notes began, whatever `unpaid` says.
    month = std::max(month, QDate::fromString(boards["noted_since"].toString(), Qt::ISODate));
    // The current month is still being played and stays out: from January, with March running,
    // this pays January and February and leaves March as `unpaid`.
    for (; month.isValid() && month < current; month = month.addMonths(1))
        for (const Value& category : call.world.rules("leaderboards")["categories"])
            payBoard(call, category, month);
    boards.set("unpaid", month.toString(Qt::ISODate));
}

} // namespace server
