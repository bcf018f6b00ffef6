#include "features/social/Friendship_Shop.h"

#include "Storage/Character.h"
#include "app/kit/ItemTexts.h"

namespace {

const QString FRIENDSHIP_KUNAI = "material_1002";
constexpr int friendshipOffers = 10;

void applyExchange(const Value& reply)
{
    Character.addRewards(reply["reward"]);
    Character.replaceMaterials(FRIENDSHIP_KUNAI, reply["kunai"].toInt());
}

} // namespace

Friendship_Shop::Friendship_Shop(Main& main)
    : Screen(main, "Friendship_Shop"), kunai(*this, {{FRIENDSHIP_KUNAI, clip["txt_kunai"]}})
{
    failures.errorScreen = false;
    onClick(clip["btn_close"], &Friendship_Shop::destroy);
    onClick(clip["btn_getKunai"], &Friendship_Shop::destroy);
    initButton(clip["banner"], &Friendship_Shop::destroy, "Challenge Friend");
    for (const char* wayOut : {"btn_getKunai", "banner"})
        icons.showDynamicTooltip(clip[wayOut], "Receive a 'Friendship Kunai' After Winning Challenge Friends!");
    showOffers({});
    ask("FriendService.getItems", asPlayer(), &Friendship_Shop::showOffers).orClose();
}

void Friendship_Shop::showOffers(const Value& reply)
{
    for (int place = 0; place < friendshipOffers; ++place) {
        const Value offer = reply["items"][place];
        const Clip button = clip.numbered("btn_fk", place), slot = clip.numbered("iconMc", place);
        button.setVisible(offer.isRecord());
        slot.setVisible(offer.isRecord());
        if (!offer.isRecord())
            continue;
        initButton(button, &Friendship_Shop::askToExchange, offer["price"].toString(), offer);
        icons.loadItemIcon(slot, offer["item"].toString());
    }
}

void Friendship_Shop::askToExchange(const Value& offer)
{
    confirm("Are you sure want to exchange this reward?" + whenUsable(offer["item"]), &Friendship_Shop::exchange,
            offer["id"]);
}

void Friendship_Shop::exchange(const Value& offerId)
{
    change("FriendService.buyItem", asPlayer(offerId), applyExchange,
           [this](const Value& reply) { main.giveReward(Main::Gift::Got, reply["reward"]); });
}
