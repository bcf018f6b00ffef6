/*
 * Exchanges redeem tickets for rewards. The server's list of exchanges fills the pages, a click on
 * one starts a new `order`, and the confirm button opens either the colour dialog for dragon balls
 * or the quantity dialog for the rest. Both dialogs lead to the same question and then to one
 * call. Its reply brings new totals, which replace the local ones, while pets and balls are added
 * separately. Closing the dialogs resets the order's tickets and colour but keeps the chosen
 * exchange.
 */
#include "features/shops/RedeemTicket.h"

#include "Storage/Character.h"
#include "Storage/Library.h"
#include "Storage/PetInfo.h"
#include "app/kit/Frames.h"

namespace {

const QString redeemTicket = "material_2063";
// applyTotals() updates the materials named here and no others, so a reward that comes as a new
// material total has to be in this list.
const QStringList redeemedMaterials{redeemTicket,  "material_1002", "material_874",
                                    "material_69", "material_939",  "material_941"};
constexpr int ballColours = 5, ballsOfAColour = 7, ballsEach = 2;

// Colours 0 to 4 give material_819 to material_823.
QString ballBoxOf(int colour)
{
    return QString("material_%1").arg(819 + colour);
}

// None for a colour of -1.
QStringList ballsOf(int colour)
{
    QStringList balls;
    // Each colour has seven ids in a row, starting at 775. Colour 2 starts at 775 + 2 * 7 = 789
    // and runs to 795, each written as "material_789:2" for two pieces.
    for (int ball = 0; colour >= 0 && ball < ballsOfAColour; ++ball)
        balls << QString("material_%1:%2").arg(775 + colour * ballsOfAColour + ball).arg(ballsEach);
    return balls;
}

// What one ticket brings. Of the balls, `qty` is how many there are of each.
qint64 amountIn(const Value& exchange)
{
    // One ticket for balls brings 7 * 2 = 14.
    return exchange["code"] == "dragon_ball" ? ballsOfAColour * ballsEach : exchange["qty"].toInt64();
}

// The reply has the new totals. What it leaves out stays as it is.
void applyTotals(const Value& reply)
{
    for (const QString& id : redeemedMaterials) {
        // Three cases: a positive count replaces the amount held, a count of 0 removes all there
        // is, and a missing one changes nothing.
        const Value count = reply["materials"][id];
        if (count.toInt() > 0)
            Character.replaceMaterials(id, count.toInt());
        else if (!count.isNone())
            Character.removeMaterials(id, Character.getMaterialAmount(id));
    }
    // A currency that the reply leaves out falls back to the value passed in, so the assignment
    // puts back what was there.
    const auto total = [&](const char* currency, const Value& before) {
        return reply["currencies"][currency].orElse(before);
    };
    Character.account_tokens = total("tokens", Character.account_tokens).toInt64();
    Character.character_gold = total("gold", Character.character_gold).toString();
    Character.character_tp = total("tp", Character.character_tp).toString();
    Character.character_ss = total("ss", Character.character_ss).toInt64();
    Character.character_prestige = total("prestige", Character.character_prestige).toString();
    Character.character_merit = total("merit", Character.character_merit).toInt64();
    Character.character_pvp_point = total("pvp_points", Character.character_pvp_point).toInt64();
}

QString nameOfPrize(const Clip& itemType)
{
    return itemType["nameTxt"].text() + "(s)";
}

} // namespace

// The name has its "(s)" already. An exchange with a qty of 50 and three tickets gives "150" and
// the name, and two tickets for balls give 28.
QString RedeemTicket::Order::reward() const
{
    return QString::number(amountIn(exchange) * tickets) + ' ' + name;
}

RedeemTicket::RedeemTicket(Main& main, Clip content)
    : Screen(main, std::move(content)),
      exchanges(*this, {.slots = numberedClips(panelMC, "item", perPage),
                        .controls = {.art = panelMC, .previous = "prevBtn", .next = "nextBtn"},
                        .show = std::bind_front(&RedeemTicket::showExchange, this),
                        .beforePage =
                            [this] { std::ranges::for_each(numberedClips(panelMC, "arrow_", perPage), &Clip::hide); },
                        .hidesIdleArrows = true,
                        .looks = {.normal = 0, .over = 0, .selected = 0}})
{
    onClick(panelMC["btnClose"], &RedeemTicket::destroy);
    onClick(panelMC["buyTokens"], [&main] { main.loadPanel("Panels.Recharge"); });
    onClick(panelMC["btnConfirm"], &RedeemTicket::openDialog);
    exchanges.onRowClick("", std::bind_front(&RedeemTicket::select, this));
    // Both dialogs share their close and buy handlers, as the order itself knows which kind it is.
    for (const Clip& dialog : {qtyMC, dbSelectMC}) {
        onClick(dialog["btnClose"], &RedeemTicket::closeDialogs);
        onClick(dialog["buyBtn"], &RedeemTicket::askToExchange);
    }
    onClick(qtyMC["prevBtn"], &RedeemTicket::changeTickets, -1);
    onClick(qtyMC["nextBtn"], &RedeemTicket::changeTickets, 1);
    for (int colour = 0; colour < ballColours; ++colour)
        onClick(dbSelectMC.numbered("iconMC", colour), &RedeemTicket::chooseColour, colour);
    // Besides hiding the dialogs this sets the starting state of one ticket and no colour, with
    // the ticks off.
    closeDialogs();
    reloadWith(&RedeemTicket::getData);
    getData();
}

void RedeemTicket::getData()
{
    ask("RedeemTicket.getData", asPlayer(), &RedeemTicket::onData).orClose();
}

void RedeemTicket::onData(const Value& reply)
{
    closeDialogs();
    showTickets(reply["tickets"]);
    // Passing the current page keeps the player's place when the data is loaded again.
    exchanges.show(reply["exchanges"], exchanges.page());
}

void RedeemTicket::showTickets(const Value& count)
{
    ownedTickets = count.toInt();
    panelMC["txt_ticket"].setText(ownedTickets);
}

// The art has a frame for each code with the reward's picture and name, but for what the library knows. Answers what
// that frame holds.
Clip RedeemTicket::showPrize(const Clip& entry, const Value& exchange)
{
    const QString code = exchange["code"].toString();
    // The art's own frame wins. A code without one that the library knows gets the "item" frame,
    // where name and icon are filled in by hand.
    const bool isItem = !entry.hasLabel(code) && Library.has(code);
    safeGoto(entry, isItem ? "item" : code);
    // Fetched after the jump, because it must be the clip of the frame now showing.
    const Clip prize = entry["itemType"];
    prize["highlightMC"].gotoAndStop("unselected");
    if (isItem) {
        prize["nameTxt"].setText(Library.getItemInfo(code)["item_name"].toString());
        icons.loadItemIcon(prize["iconHolder"], code, "icon");
    }
    return prize;
}

void RedeemTicket::showExchange(const PagedList::Row& row)
{
    const Clip prize = showPrize(row.slot, row.entry);
    // The name is read back from the art's text, so showPrize() must have run first. The arrow
    // below is shown for filled slots only, since all of them are hidden before a page is drawn.
    prize["descTxt"].setText(QString::number(amountIn(row.entry)) + '\n' + nameOfPrize(prize));
    panelMC.numbered("arrow_", row.place).show();
}

void RedeemTicket::select(const PagedList::Row& row)
{
    for (const Clip& entry : numberedClips(panelMC, "item", perPage))
        entry["itemType.highlightMC"].gotoAndStop(entry == row.slot ? "selected" : "unselected");
    // A whole new order takes the place of the old one, so no ticket count or colour carries over
    // from the exchange chosen before.
    order = {.exchange = row.entry, .name = nameOfPrize(row.slot["itemType"])};
}

void RedeemTicket::openDialog()
{
    // The order of the tests matters: nothing chosen comes first, and a pet is let through without
    // a ticket to the quantity dialog.
    if (order.exchange.isNone())
        main.showMessage("Please Select 1");
    else if (ownedTickets < 1 && !order.isFor("pet"))
        main.showMessage("You don't have Redeem Ticket");
    else if (order.isFor("dragon_ball"))
        openColours();
    else
        openQuantity();
}

void RedeemTicket::openColours()
{
    for (int colour = 0; colour < ballColours; ++colour)
        icons.loadItemIcon(dbSelectMC.numbered("iconMC", colour), ballBoxOf(colour));
    dbSelectMC.show();
}

void RedeemTicket::chooseColour(int colour)
{
    // A colour of -1 equals none of the five, so it clears every tick; closeDialogs() relies on
    // that.
    order.colour = colour;
    for (int each = 0; each < ballColours; ++each)
        dbSelectMC.numbered("iconMC", each)["tick"].setVisible(each == colour);
}

void RedeemTicket::openQuantity()
{
    // An exchange with an "swf" is shown as a pet card, without the arrows that change the number
    // of tickets.
    const bool isPet = !order.exchange["swf"].isNone();
    for (const char* name : {"prevBtn", "nextBtn", "iconMC"})
        qtyMC[name].setVisible(!isPet);
    qtyMC["petIcon"].setVisible(isPet);
    if (isPet)
        showPet(qtyMC["petIcon"]);
    showPrize(qtyMC["iconMC"], order.exchange);
    // A step of 0 changes no number but writes the amount and the reward. It must follow
    // showPrize(), which brings up the frame that holds the reward's text.
    changeTickets(0);
    qtyMC.show();
}

void RedeemTicket::showPet(const Clip& card)
{
    const QString id = order.exchange["swf"].toString();
    const Value pet = PetInfo.getPetStats(id);
    card["nameTxt"].setText("Pet " + pet["pet_name"].toString());
    card["descTxt"].setText(pet["description"].toString());
    card["dateTxt"].setText("Pet will be refreshed in " + order.exchange["expiry"].toString());
    icons.loadIconSWF("pets", id, card["iconMc.iconHolder"]);
}

void RedeemTicket::changeTickets(int step)
{
    // Only steps upwards are checked against the tickets owned. With three owned, a fourth is
    // refused with a message, and going down from one stays at one.
    if (step > 0 && order.tickets >= ownedTickets)
        return main.showMessage("Cannot exceed owned ticket");
    order.tickets = std::max(order.tickets + step, 1);
    qtyMC["amountTxt"].setText(order.tickets);
    qtyMC["iconMC.itemType.descTxt"].setText(order.reward());
}

void RedeemTicket::closeDialogs()
{
    qtyMC.hide();
    dbSelectMC.hide();
    order.tickets = 1;
    chooseColour(-1);
}

void RedeemTicket::askToExchange()
{
    // The colour dialog opens with none chosen, and without this check an order for balls could go
    // out with no box and no balls to add.
    if (order.isFor("dragon_ball") && order.colour < 0)
        return main.showMessage("Please select at least 1 dragon ball package");
    confirm("Are You Sure That You Want To Exchange " + QString::number(order.tickets) + " Ticket To Redeem " +
                order.reward() + " ?",
            &RedeemTicket::exchange, order);
}

void RedeemTicket::exchange(const Order& sent)
{
    // The box is null unless a colour was chosen, so the server gets it for balls alone.
    const Value box = sent.colour < 0 ? Value(nullptr) : Value(ballBoxOf(sent.colour));
    // A pet is added by its "swf" id and balls by their list. For other rewards the list is empty,
    // and the new totals alone bring the gain.
    const Value wares = sent.isFor("pet") ? sent.exchange["swf"] : Value(ballsOf(sent.colour));
    const auto apply = [wares](const Value& reply) {
        applyTotals(reply);
        Character.addRewards(wares);
    };
    change("RedeemTicket.exchange", asPlayer(sent.exchange["code"], sent.tickets, box), apply,
           &RedeemTicket::onExchanged, sent);
}

void RedeemTicket::onExchanged(const Order& sent, const Value& reply)
{
    main.showMessage(sent.reward() + " Obtained");
    // The count comes from the reply's total, not from subtracting the tickets that were sent.
    showTickets(reply["materials"][redeemTicket]);
    if (sent.isFor("pet"))
        main.giveReward(Main::Gift::Got, sent.exchange["swf"]);
    else if (sent.isFor("dragon_ball"))
        main.giveReward(Main::Gift::Got, ballsOf(sent.colour));
    closeDialogs();
}
