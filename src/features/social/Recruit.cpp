/*
 * Offers characters for hire, in groups read from the game data. Choosing a tab runs showGroup,
 * which gives that group's offers to the cards; showOffer draws each, and a click on its button
 * runs recruit. The price drawn and the price sent both come from wageOf, so they agree.
 */
#include "features/social/Recruit.h"

#include "Storage/Character.h"
#include "Storage/GameData.h"
#include "app/kit/Badges.h"
#include "features/social/Team.h"

namespace {

// Gold counts only when no tokens are asked: 500 gold and 0 tokens cost 500 gold, but 500 gold and
// 10 tokens cost 10 tokens. With neither, the price is 0 tokens.
Price wageOf(const Value& offer)
{
    const qint64 gold = offer["price_gold"].toInt64(), tokens = offer["price_token"].toInt64();
    return tokens == 0 && gold > 0 ? Price{"gold", gold} : Price{"token", tokens};
}

} // namespace

Recruit::Recruit(Main& main, Clip content)
    : Screen(main, std::move(content)), npcs(GameData.get("recruit")["npcs"]),
      tabs(*this, {.tabs = numberedClips(panelMC, "tab", 2), .chosen = std::bind_front(&Recruit::showGroup, this)}),
      cards(*this, {.slots = numberedClips(panelMC, "npcMC", 4),
                    .controls = {panelMC},
                    .show = std::bind_front(&Recruit::showOffer, this)})
{
    onClick(panelMC["btn_close"], &Recruit::destroy);
    cards.onRowClick("btn_recruit", std::bind_front(&Recruit::recruit, this));
    // A tab without a group is hidden, so a single group leaves one tab.
    for (int tab = 0; tab < 2; ++tab) {
        tabs[tab].setVisible(tab < npcs.size());
        tabs[tab]["txt"].setText(npcs[tab]["tab_name"].toString());
    }
    // Comes last, since it draws the first group and needs the cards ready.
    tabs.choose(0);
}

// A lone group that isn't "Classic" shows its own offers.
void Recruit::showGroup(int tab)
{
    cards.show(npcs[npcs[tab]["type"] == "Classic" ? 0 : 1].orElse(npcs[0])["detail"]);
}

void Recruit::showOffer(const PagedList::Row& card)
{
    const Price wage = wageOf(card.entry);
    card.slot["nameTxt"].setText(card.entry["name"].toString());
    card.slot["levelTxt"].setText("Lv. " + card.entry["level"].toString());
    showRank(card.slot["rankMC"], card.entry["rank"]);
    card.slot["emblemMC"].setVisible(card.entry["premium"].toBool());
    card.slot["currencyIcon"].gotoAndStop(wage.currency);
    card.slot["priceTxt"].setText(wage.amount);
    icons.loadIconSWF("npcs", card.entry["id"].toString(), card.slot["holder"], "StaticFullBody");
}

void Recruit::recruit(const PagedList::Row& card)
{
    // Checked before anything is sent, so this message costs no call to the server.
    if (card.entry["premium"].toBool() && Character.account_type == 0)
        return main.showMessage("You need to be premium user to recruit this NPC!");
    change("CharacterService.recruitTeammate", asPlayer(card.entry["id"]), team::hiring(wageOf(card.entry)),
           [this](const Value& reply) { team::tellHired(main, reply, "Successfully recruited teammate!"); })
        .otherwise([this](const Value& reply) {
            // A refusal goes the common way of failures. Any other failure shows the reply's own
            // error, or the general text if it has none.
            if (isRefusal(reply))
                reportFailure(main, reply);
            else
                main.getNotice(reply["error"].orElse(failures.unknown).toString());
        });
}
