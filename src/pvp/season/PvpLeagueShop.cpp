/*
 * Sells wares out of barrels whose row is the league that opens them. stack() takes the server's
 * reply and fills the barrels, showBarrels() sets their lids, and choose() shows one ware in
 * detail. A purchase returns the new list of emptied barrels, and lids and details are drawn again
 * from it. stateOf() is the one place that decides what a barrel's state is, so lid, button and
 * note agree.
 */
#include "pvp/season/PvpLeagueShop.h"

#include "Storage/Library.h"
#include "app/kit/Grants.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/Price.h"
#include "app/kit/RewardSlot.h"
#include "platform/display/QuickTaps.h"

namespace pvp {
namespace {

constexpr int barrelRows = 5;

} // namespace

PvpLeagueShop::PvpLeagueShop(Main& main, Clip content) : Screen(main, std::move(content))
{
    onClick(clip["btn_close"], &PvpLeagueShop::destroy);
    onClick(wareMC["btn_buy"], &PvpLeagueShop::buy);
    // Row 0 has five barrels and each further row one less, 15 in all.
    for (int row = 0; row < barrelRows; ++row)
        for (int place = 0; place < barrelRows - row; ++place) {
            // Taken before the barrel is added, so it is the barrel's index: barrel_1_0 gets 5.
            // choose() and chosen count the same way.
            const int number = int(barrels.size());
            barrels.push_back({clip[QString("barrel_%1_%2").arg(row).arg(place)], row, place});
            onClick(barrels.back().art, &PvpLeagueShop::choose, number);
        }
    reloadWith(&PvpLeagueShop::getWares);
    getWares();
}

void PvpLeagueShop::getWares()
{
    ask("PvpSeason.getWares", asPlayer(), &PvpLeagueShop::stack).orUnavailable("League Shop", "leagues");
}

void PvpLeagueShop::stack(const Value& reply)
{
    // These three must be set before showBarrels(), because stateOf() and choose() read them.
    leagues = reply["leagues"];
    emptied = reply["emptied"];
    ownLeague = reply["league"].toInt();
    const Value season = reply["season"];
    seasonsEnd.startSeason(clip["seasonTxt"], season["number"].toInt(), season["seconds_left"].toInt64(),
                           [this] { ask("PvpSeason.getWares", asPlayer(), &PvpLeagueShop::stack).unseen(); });
    for (Barrel& barrel : barrels) {
        const Value wares = leagues[barrel.league]["wares"];
        // A league with fewer wares than places gives an empty ware, and that barrel is hidden.
        barrel.ware = wares.keys().value(barrel.place);
        barrel.price = wares[barrel.ware].toInt();
        barrel.art.setVisible(!barrel.ware.isEmpty());
        if (barrel.art.isVisible())
            showReward(icons, barrel.art["iconMc"], barrel.ware);
    }
    showBarrels();
}

void PvpLeagueShop::showBarrels()
{
    for (const Barrel& barrel : barrels)
        barrel.art["lid"].gotoAndStop(stateOf(barrel));
    // Repeats the choice so that button and note follow the new state. Before the first click this
    // is barrel 0.
    choose(chosen);
}

QString PvpLeagueShop::stateOf(const Barrel& barrel) const
{
    // Emptied goes before locked. To a player in league 2, a barrel of row 3 is locked, but one he
    // has already emptied reads as empty in any row.
    return emptied.contains(barrel.ware) ? "empty" : barrel.league > ownLeague ? "locked" : "open";
}

void PvpLeagueShop::choose(int number)
{
    chosen = number;
    const Barrel& barrel = barrels[chosen];
    standFor(wareMC, Value::list({barrel.ware, barrel.price}));
    const QString state = stateOf(barrel);
    // Only the part before the first colon is the item's id; a ware without a colon is used whole.
    const Value item = Library.getItemInfo(barrel.ware.section(u':', 0, 0));
    for (const Barrel& each : barrels)
        each.art["rim"].setVisible(&each == &barrel);
    showReward(icons, wareMC["iconMc"], barrel.ware);
    wareMC["nameTxt"].setText(item["item_name"].toString());
    wareMC["descriptionTxt"].setText(item["item_description"].toString() + whenUsable(barrel.ware));
    wareMC["priceTxt"].setText(QString::number(barrel.price) + " points");
    wareMC["btn_buy"].setVisible(state == "open");
    wareMC["noteTxt"].setText(state == "empty" ? "Filled again next season"
                              : state == "locked"
                                  ? "Opens in the " + leagues[barrel.league]["name"].toString() + " League"
                                  : "");
}

void PvpLeagueShop::buy()
{
    const Barrel& barrel = barrels[chosen];
    // Price and ware are those of the barrel chosen at the press. What is drawn changes only once
    // onBought() has the reply.
    change("PvpSeason.buyWare", asPlayer(barrel.ware), paying(Price{"pvp", barrel.price}, grantRewards),
           &PvpLeagueShop::onBought);
}

void PvpLeagueShop::onBought(const Value& reply)
{
    // The reply of a purchase renews only this list; wares, prices and the own league stay as
    // stack() left them.
    emptied = reply["emptied"];
    showBarrels();
    showGranted(main, reply, reply["rewards"]);
}

} // namespace pvp
