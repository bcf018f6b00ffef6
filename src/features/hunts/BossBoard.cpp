/*
 * The common part of the boss boards: it lists the bosses, counts tries and sends the requests,
 * while a derived screen gives the price, the drops and the start of the fight. getData brings the
 * tries, showTries draws the list with them, and selectOnPage then chooses a row, which fills the
 * details. `tries` and `bosses` run side by side by index, and `selectedPlace` counts through the
 * whole list, not the page.
 */
#include "features/hunts/BossBoard.h"

#include "Storage/Character.h"
#include "app/kit/Price.h"
#include "features/hunts/Hunt.h"

namespace {

// The least level holds for starting any fight here, even against a boss that opens earlier.
constexpr int bossesOnAPage = 5, portraitsOnABoard = 2, leastLevelOnABoard = 10;

} // namespace

BossBoard::BossBoard(Main& main, Clip content, QString service, const Value& bosses)
    : Screen(main, std::move(content)), bosses(bosses), service(std::move(service)), popup(clip["popup"]),
      list(*this, {.slots = numberedClips(clip, "boss_", bossesOnAPage),
                   .controls = {.art = clip, .page = "pageTxt"},
                   .show = std::bind_front(&BossBoard::showBoss, this),
                   .afterPage = [this] { selectOnPage(); }})
{
    coverHub();
    onClick(clip["btn_close"], &BossBoard::destroy);
    onClick(clip["btn_reset"], &BossBoard::openPop);
    onClick(clip["btn_Blacksmith"], [&main] { main.loadPanel("Panels.Blacksmith"); });
    onClick(clip["btn_Recruit"], [&main] { main.loadExternalSwfPanel("Social", "Social"); });
    onClick(clip["btn_fight"], &BossBoard::startBattle);
    onClick(popup["btn_confirm"], &BossBoard::resetTries);
    for (const Clip& wayOut : namedClips(popup, {"btn_close", "bg"}))
        onClick(wayOut, [this] { popup.hide(); });
    list.onRowClick({}, std::bind_front(&BossBoard::selectBoss, this));

    popup.hide();
    // The button and the drops stay hidden until selectBoss has a row, which is not before the
    // tries have come.
    clip["btn_fight"].hide();
    clip["dropMC"].hide();
    for (const Clip& lock : numberedClips(clip, "lock_", bossesOnAPage))
        lock.hide();
    reloadWith(&BossBoard::getData);
    reloadDaily();
    getData();
}

bool BossBoard::isOpen(const Value& boss)
{
    return Character.level() >= boss["lvl"].toInt();
}

void BossBoard::getData()
{
    ask(service + ".getData", asPlayerKeyFirst(), &BossBoard::onData)
        .otherwise(&BossBoard::reportBoardFailure)
        .orClose();
}

void BossBoard::onData(const Value& reply)
{
    popup.hide(); // a new day brings all tries back
    showTries(reply);
    onTries();
}

void BossBoard::showTries(const Value& reply)
{
    // One number for each boss, in the order of `bosses`: "3,0,2" leaves the second without tries.
    // A place that is missing or no number counts as 0 in triesAt.
    tries = reply["data"].toString().split(u',');
    // The current page is handed back so that new tries don't throw the player onto the first one.
    list.show(bosses, list.page());
}

// These services have a name of their own for an error's code.
QString BossBoard::errorCodeOf(const Value& reply)
{
    return reply["error_code"].orElse(reply["error"]).toString();
}

void BossBoard::reportBoardFailure(const Value& reply)
{
    if (isRefusal(reply) && reply.has("result"))
        main.showMessage(reply["result"].toString());
    else
        main.getError(errorCodeOf(reply));
}

// ---- The list.

void BossBoard::showBoss(const PagedList::Row& row)
{
    row.slot["txt_name"].setText(row.entry["name"].toString());
    row.slot["txt_lvl"].setText(row.entry["lvl"].toString());
    row.slot["txt_attempt"].setText("x" + QString::number(triesAt(row.index)));
    row.slot["rankMC"].gotoAndStop(row.entry["rank"].toInt());
    // A boss above the player's level can't be tapped. One without tries is darkened too, but can
    // still be chosen and read about.
    row.slot.setPointerEnabled(isOpen(row.entry));
    darken(row.slot, !isOpen(row.entry) || triesAt(row.index) <= 0);
}

// The one that was chosen, if the page has it, or else the first, whether it is locked or not.
void BossBoard::selectOnPage()
{
    for (int place = 0; place < bossesOnAPage; ++place)
        clip.numbered("lock_", place).setVisible(list.rowAt(place) && !isOpen(list.rowAt(place)->entry));
    // Turns the place in the whole list into one on this page: 7 on page 2 is 7 - 5 = 2. On page 1
    // it stays 7 and on page 3 it is -3, where rowAt must give null; the first row is then taken,
    // so turning the page moves the selection.
    const int chosen = selectedPlace - (list.page() - 1) * bossesOnAPage;
    if (const PagedList::Row* row = list.rowAt(chosen) ? list.rowAt(chosen) : list.rowAt(0))
        selectBoss(*row);
}

void BossBoard::selectBoss(const PagedList::Row& row)
{
    // Set before the rest, because triesOfSelected() below and the derived onSelected() go by it.
    selectedPlace = row.index;
    list.mark(row.place);
    clip["txt_title"].setText(row.entry["name"].toString());
    clip["txt_desc"].setText(row.entry["desc"].toString());
    clip["txt_xp"].setText(row.entry["xp"].toString());
    clip["txt_gold"].setText(row.entry["gold"].toString());
    clip["btn_fight"].setVisible(triesOfSelected() > 0);
    clip["dropMC"].show();

    const QStringList enemies = row.entry["id"].toStringList();
    const Clip portraits = clip["portraits"];
    portraits.gotoAndStop(enemies.size() > 1 ? "two" : "one");
    // A fight may have more enemies than the board has portraits; those after the second aren't
    // pictured.
    for (int index = 0; index < std::min<int>(portraitsOnABoard, enemies.size()); ++index)
        icons.loadIconSWF("enemy", enemies[index], portraits.numbered("loader_", index), bossPicture);
    onSelected();
}

// ---- Tries.

void BossBoard::openPop()
{
    popup["txt"].setText(QString("Confirm restoring all Hunting House tries for %1 Tokens ? ").arg(priceOfTries()));
    popup.show();
}

void BossBoard::resetTries()
{
    change(service + ".buyTries", asPlayerKeyFirst(), paying({"token", priceOfTries()}), &BossBoard::buyResponse)
        .otherwise(&BossBoard::buyResponse);
}

// Serves success and failure alike, and closes the question in both cases. A success carries the
// tries in the same form as getData, status 2 has a notice of its own, and the rest are reported
// by their code.
void BossBoard::buyResponse(const Value& reply)
{
    popup.hide();
    if (isSuccess(reply))
        showTries(reply);
    else if (reply["status"].toInt() == 2)
        main.getNotice(
            reply["result"].orElse("You don't have enough tokens to reset the hunting attempts.").toString());
    else
        main.getError(errorCodeOf(reply));
}

void BossBoard::startBattle()
{
    // If either condition fails, nothing is sent and nothing is said here. The server is told the
    // boss's own `num`, not its place in the list.
    if (mayStart() && Character.level() >= leastLevelOnABoard)
        change(service + ".startHunting", {Character.char_id, selected()["num"], Character.sessionkey},
               &BossBoard::onStarted)
            .startsBattle();
}
