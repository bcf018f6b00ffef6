// Selling what is in the trunk, and using it.
#include "Storage/Character.h"
#include "Storage/Library.h"
#include "Storage/Lists.h"
#include "app/kit/Grants.h"
#include "features/gear/UI_Gear.h"

void UI_Gear::toggleSellMode()
{
    sellMode = !sellMode;
    clip["btn_sell_mode.tick"].setVisible(sellMode);
    items.goTo(1);
}

void UI_Gear::openSellConfirmation(const Row& row)
{
    const lists::Entry entry = lists::entryOf(row.entry.toString());
    const Value item = Library.getItemInfo(entry.id);
    // "wpn_01:2" allows up to two to be sold, and an entry without a positive number allows one.
    // The item is bound into the callback, which gets only the quantity from the panel.
    sellPanel = showScreen<ItemBuyConfirmation>(
        clip, main,
        ItemBuyConfirmation::Deal{.item = item,
                                  .each = {"gold", item["item_sell_price"].toInt64()},
                                  .isSale = true,
                                  .most = std::max(1, entry.number),
                                  .confirmed = std::bind_front(&UI_Gear::sellItemAmf, this, item)});
}

// The server doesn't know yet what was only just put on, and would let the last of it go.
void UI_Gear::sellItemAmf(const Value& item, int quantity)
{
    const QString id = item["item_id"].toString(), name = item["item_name"].toString();
    // Of three owned with one worn, two may go but not three. The panel stays open for another
    // try.
    if (isGearWorn(id) && quantity >= Character.ownedCount(id)) {
        sellPanel->resetQuantity();
        return main.showMessage("You can't sell " + name + " while you are wearing it.");
    }
    // The gold is the server's new total, while the gear is counted down here by the quantity
    // sold.
    const auto takeSold = [id, quantity](const Value& reply) {
        Character.character_gold = reply["data"]["character_gold"].toString();
        removeGear(id, quantity);
    };
    change("CharacterService.sellItem", asPlayer(id, quantity), takeSold, &UI_Gear::sellResponse,
           QString::number(quantity) + " " + name)
        .otherwise(&UI_Gear::onSaleFailed);
}

void UI_Gear::sellResponse(const QString& sold, const Value&)
{
    main.showMessage(sold + " successfully sold!");
    sellPanel->destroy();
    // Stays on the same page, now with the reduced count.
    showList(items.page());
}

void UI_Gear::onSaleFailed(const Value& reply)
{
    sellPanel->resetQuantity();
    reportFailure(main, reply);
}

// It is used up on a screen of its own, behind which the shelves must follow.
void UI_Gear::openScroll(const QString& id)
{
    // The count last drawn is behind a shared pointer, so that copies of this callback agree on
    // it. A drop from 3 to 2 redraws the list once, and calls with an unchanged count do nothing.
    const auto follow = [this, id, shown = std::make_shared<int>(Character.getEssentialAmount(id))] {
        const int owned = Character.getEssentialAmount(id);
        if (std::exchange(*shown, owned) != owned)
            showList(items.page());
    };
    // Starts following before the panel is loaded, with the count from before any use.
    followingScroll = main.followHud(scope.guard(follow));
    main.loadExternalSwfPanel("ScrollOfWisdom");
}

void UI_Gear::useItem(const Row& row)
{
    const QString id = lists::entryOf(row.entry.toString()).id;
    if (id == "essential_10")
        return openScroll(id);
    // Tests and sets the flag in one step. The request has no overlay, so a second click would
    // otherwise use another item; both onUseItem and onUseFailed must clear the flag.
    if (std::exchange(isUsing, true))
        return;
    // One use takes one item, whatever number the entry shows.
    const auto open = [id](const Value& reply) {
        grantRewards(reply);
        removeGear(id, 1);
    };
    change("CharacterService.useItem", asPlayer(id), open, &UI_Gear::onUseItem)
        .withoutOverlay()
        .otherwise(&UI_Gear::onUseFailed);
}

void UI_Gear::onUseItem(const Value& reply)
{
    isUsing = false;
    main.showMessage(reply["result"].toString());
    showList(items.page());
    showGranted(main, reply, reply["rewards"]);
}

void UI_Gear::onUseFailed(const Value& reply)
{
    isUsing = false;
    reportFailure(main, reply);
}
