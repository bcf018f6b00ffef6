/*
 * Draws a page of recipes against what the character owns, and sends the picked one to the server.
 * showRecipe fills a card from BlacksmithData and Library, and both buttons end in forgeItem, the
 * token one after a question. On success takeForged changes the inventory by the list in the
 * reply, not by the recipe on the card. Success and failure both end in showRecipes, so the owned
 * counts are drawn afresh.
 */
#include "features/gear/Blacksmith.h"

#include "Storage/BlacksmithData.h"
#include "Storage/Character.h"
#include "Storage/Library.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/Price.h"
#include "app/kit/RewardSlot.h"
#include "app/kit/ToolTip.h"
#include "features/gear/GearKinds.h"

namespace {

// The number of materials is tied to names in art and data: level_1 to level_6, picture_1 to
// picture_6, and the ids material_01 to material_06. It can't grow without them.
constexpr int forgeCards = 3, forgeMaterials = 6;

void takeForged(const Value& reply)
{
    Character.addWeapon(reply["item"].toString());
    // Two lists matched by index, ids first and counts second. With material_02 in the one and 3
    // at the same place in the other, three of that material are taken away.
    const Value ids = reply["requirements"][0], counts = reply["requirements"][1];
    for (int index = 0; index < ids.size(); ++index)
        removeGear(ids[index].toString(), counts[index].toInt());
}

QString forgeTooltip(const QString& weapon)
{
    const Value item = Library.getItemInfo(weapon);
    return QString("%1\n\nLevel %2\n<font color=\"#ff0000\">Damage: %3</font>\n\n %4")
        .arg(item["item_name"].toString(), item["item_level"].toString(), item["item_damage"].toString(),
             item["item_description"].toString());
}

} // namespace

// balances() reads panel while money is being built, so panel must stay declared before money.
Blacksmith::Blacksmith(Main& main)
    : Screen(main, "Blacksmith"), panel(clip["panel"]), money(*this, balances()),
      recipes(*this, {.slots = numberedClips(panel, "item_", forgeCards),
                      .controls = {.art = panel, .previous = "prevPageBtn", .next = "nextPageBtn", .page = "pageTxt"},
                      .show = std::bind_front(&Blacksmith::showRecipe, this),
                      .looks = {.over = 0, .selected = 0}})
{
    coverHub();
    onClick(panel["btn_close"], &Blacksmith::destroy);
    // Gold is spent at the click, while the token button below asks first.
    recipes.onRowClick("forgeBtn", [this](const PagedList::Row& row) { forgeItem(row.entry.toString(), "gold"); });
    recipes.onRowClick("buyBtn", [this](const PagedList::Row& row) {
        confirm("Are you sure want to buy this item?" + whenUsable(row.entry), &Blacksmith::forgeItem,
                row.entry.toString(), QString("tokens"));
    });
    // The handlers are set once and carry the card's place, not its recipe. explain looks the
    // recipe up when the pointer arrives, so they still hold after a page is turned.
    for (int place = 0; place < forgeCards; ++place) {
        for (const bool isForged : {false, true}) {
            const Clip icon = panel.numbered("item_", place)[isForged ? "iconMc1" : "iconMc"];
            on(icon, Event::RollOver, &Blacksmith::explain, place, isForged, icon);
        }
    }
    reloadWith(&Blacksmith::showRecipes);
    showRecipes();
}

std::vector<MoneyRow::Balance> Blacksmith::balances() const
{
    std::vector<MoneyRow::Balance> all = MoneyRow::goldAndTokens(panel);
    for (int number = 1; number <= forgeMaterials; ++number)
        all.push_back({"material_0" + QString::number(number), panel["ownedMagatama"].numbered("level_", number)});
    return all;
}

void Blacksmith::showRecipes()
{
    recipes.show(BlacksmithData.weaponList);
}

void Blacksmith::showRecipe(const PagedList::Row& row)
{
    const Clip& card = row.slot;
    const QString forgedId = row.entry.toString();
    const Value recipe = BlacksmithData.getForgeItems(forgedId);
    const QString oldId = recipe["req_weapon"].toString();
    const Value forged = Library.getItemInfo(forgedId), old = Library.getItemInfo(oldId);

    card["nameTxt"].setText(forged["item_name"].toString());
    setTagText(card["ownedTxt"], ownedLabel(forgedId));
    setTagText(card["matqtyTxt"], "x" + QString::number(Character.ownedCount(oldId)));
    card["matlvTxt"].setText(old["item_level"].toString());
    // The level counts as reached when whenUsable has nothing to say.
    showLevel(card["forgelvTxt"], forged["item_level"], whenUsable(forgedId).isEmpty());
    card["costTxt"].setText(recipe["gold_price"].toString());
    card["tokenTxt"].setText(recipe["token_price"].toString() + " Tokens");
    card["emblemMc"].setVisible(old["item_premium"].toBool());
    for (int index = 0; index < forgeMaterials; ++index) {
        // The recipe counts its materials from 0 and the art from 1. Needs that begin with 2 and 0
        // write 2 into level_1, and dim picture_2 to a quarter.
        const int needed = recipe["item_mat_price"][index].toInt();
        card["requiredMaterials"].numbered("level_", index + 1).setText(needed);
        card["requiredMaterials"].numbered("picture_", index + 1).setAlpha(needed > 0 ? 1 : 0.25);
    }
    for (const auto& [icon, id] : {std::pair{"iconMc", oldId}, {"iconMc1", forgedId}})
        icons.loadIconSWF("items", id, card[icon]["iconHolder"]);
}

void Blacksmith::explain(int place, bool isForged, const Clip& icon)
{
    const QString forged = recipes.rowAt(place)->entry.toString();
    const QString weapon = isForged ? forged : BlacksmithData.getForgeItems(forged)["req_weapon"].toString();
    main.tooltip().show(forgeTooltip(weapon), {.fixedWidth = 350, .isTitled = true}, icon);
}

void Blacksmith::forgeItem(const QString& weapon, const QString& currency)
{
    // The word "gold" picks the gold price, and another currency picks the token price. The same
    // word goes to the server and into the payment, so the three can't disagree.
    const Value cost = BlacksmithData.getForgeItems(weapon)[currency == "gold" ? "gold_price" : "token_price"];
    change("Blacksmith.forgeItem", asPlayer(weapon, currency), paying({currency, cost.toInt64()}, takeForged),
           &Blacksmith::onForged)
        .otherwise(&Blacksmith::onForgeFailed);
}

void Blacksmith::onForged(const Value& reply)
{
    main.giveMessage(reply["result"].toString());
    showRecipes();
}

void Blacksmith::onForgeFailed(const Value& reply)
{
    reportFailure(main, reply, {.refusal = FailureStyle::Notice});
    showRecipes();
}
