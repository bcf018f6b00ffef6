/*
 * Lists the player's consumables in pages and carries a click on one through to its use. useItem
 * first asks itemRefusal, then takes one of two ways: an onItemUse listener, if set, is handed the
 * item and the panel closes; otherwise holdTurnForItem holds the turn of a running battle and the
 * server is asked. The function that the hold returns is called with true or false once the reply
 * is in, and that tells the battle whether the item works.
 */
#include "Combat/controls/Battle_UI_Gear.h"

#include "Combat/Battle.h"
#include "Combat/controls/BattleItems.h"
#include "Combat/controls/PlayerControls.h"
#include "Storage/Character.h"
#include "Storage/Library.h"
#include "Storage/Lists.h"
#include "app/kit/RewardSlot.h"

namespace {

constexpr int pocketsOnAPage = 10;

// Each an id, ":" and a count.
QStringList usableItems()
{
    const QStringList usable_items = Library.getConsumableIds();
    QStringList entries = lists::split(Character.character_consumables);
    // Entries whose id the library doesn't list as a consumable get no slot.
    entries.removeIf([&](const QString& entry) { return !usable_items.contains(lists::entryOf(entry).id); });
    return entries;
}

QString consumableTooltip(const Value& entry)
{
    const Value item = Library.getItemInfo(lists::entryOf(entry.toString()).id);
    return item["item_name"].toString() + "\n(Item)\n\nLevel " + item["item_level"].toString() + "\n\n" +
           item["item_description"].toString();
}

void reportItem(const QString& itemId)
{
    Character.battle_logs.push(Value::record({{"_", "DH"}, {"__", itemId}}));
}

} // namespace

Battle_UI_Gear::Battle_UI_Gear(Main& main)
    : Screen(main, "Battle_UI_Gear"), items(*this, {.slots = numberedClips(clip, "item_", pocketsOnAPage),
                                                    .controls = {clip},
                                                    .show = std::bind_front(&Battle_UI_Gear::showItem, this),
                                                    .tooltip = consumableTooltip,
                                                    .emptyHasNoPages = !Character.character_consumables.isEmpty()})
{
    onClick(clip["btn_close"], &Battle_UI_Gear::destroy);
    items.onRowClick("btn_use",
                     [this](const PagedList::Row& row) { useItem(lists::entryOf(row.entry.toString()).id); });
    items.show(usableItems());
    // In a battle the panel closes when the player's choice ends; outside one there is no such
    // moment.
    if (Battle* battle = battleOnStage())
        battle->controls().whenChoiceEnds(scope.guard([this] { destroy(); }));
}

void Battle_UI_Gear::showItem(const PagedList::Row& row)
{
    const auto [id, count] = lists::entryOf(row.entry.toString());
    const Value level = Library.getItemInfo(id)["item_level"];
    // An item of the player's own level is usable: at level 20 an item of 20 shows btn_use, one of
    // 21 the lock.
    const bool isLocked = level.toInt() > Character.level();
    icons.loadIconSWF("consumables", id, row.slot["iconMc.iconHolder"]);
    setTagText(row.slot["amtTxt"], 'x' + QString::number(count));
    row.slot["lvlTxt"].setText(level.toString());
    row.slot["lockMc"].setVisible(isLocked);
    row.slot["btn_use"].setVisible(!isLocked);
}

void Battle_UI_Gear::useItem(const QString& itemId)
{
    clip.hide();
    Battle* battle = battleOnStage();
    const QString refusal = itemRefusal(itemId, battle ? battle->fight().setup : combat::Setup());
    if (!refusal.isEmpty())
        return main.showMessage(refusal);

    if (const BattleAnimationEvent::Listener liveBattle = onItemUse) {
        liveBattle({BattleAnimationEvent::ITEM_USE, itemId});
        return destroy();
    }
    // Outside a battle the answer goes to a function that does nothing. An empty function from
    // holdTurnForItem means the item can't be used now, and the server isn't asked.
    const std::function<void(bool)> answerBattle = battle ? battle->controls().holdTurnForItem(itemId) : [](bool) {};
    if (!answerBattle)
        return main.showMessage("You can not use an item now.");
    askServer(itemId, answerBattle);
}

// The battle hears the answer even if this panel has gone by then. An item whose answer was lost works if it is gone.
void Battle_UI_Gear::askServer(const QString& itemId, const std::function<void(bool)>& answerBattle)
{
    // Noted before the call, so that onFailure can tell by the count whether the item was spent.
    const int owned = Character.getConsumableAmount(itemId);
    const Main::Action close = scope.guard([this] { destroy(); });
    Call{.request = {"CharacterService.useBattleItem", asPlayerKeyFirst(itemId)},
         .isChange = true,
         .apply =
             [itemId](const Value&) {
                 Character.removeConsumables(itemId, 1);
                 reportItem(itemId);
             },
         .onSuccess =
             [answerBattle, close](const Value&) {
                 // The panel closes before the battle acts on the item.
                 close();
                 answerBattle(true);
             },
         .onFailure =
             [&main = main, answerBattle, close, itemId, owned](const Value& reply) {
                 // main is captured on its own, not through this panel, which may be gone by now.
                 main.giveMessage(reply["result"].orElse(FailureStyle().unknown).toString());
                 // With 3 owned before, a count of 2 means the item was spent in spite of the
                 // failure, so it is reported and the battle hears true; a count still at 3
                 // answers false.
                 const bool isUsed = Character.getConsumableAmount(itemId) < owned;
                 if (isUsed) {
                     reportItem(itemId);
                     close();
                 }
                 answerBattle(isUsed);
                 return true;
             }}
        .send(main);
}
