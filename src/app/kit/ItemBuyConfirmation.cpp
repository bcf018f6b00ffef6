#include "app/kit/ItemBuyConfirmation.h"

#include "app/kit/ItemTexts.h"
#include "app/kit/RewardSlot.h"

ItemBuyConfirmation::ItemBuyConfirmation(Main& main, Deal given)
    : Screen(main, "ItemBuyConfirmation"), deal(std::move(given)),
      isSkill(deal.item["item_id"].toString().contains("skill")), quantity(*this, {.art = clip,
                                                                                   .less = "btn_prev",
                                                                                   .more = "btn_next",
                                                                                   .tenLess = "btn_prev_10",
                                                                                   .tenMore = "btn_next_10",
                                                                                   .amount = "txt_quality",
                                                                                   .total = "txt_gold"})
{
    onClick(clip["btn_close"], &ItemBuyConfirmation::destroy);
    onClick(clip[deal.isSale ? "btn_sell" : "btn_buy"], [this] { deal.confirmed(quantity.amount()); });
    clip[deal.isSale ? "btn_buy" : "btn_sell"].hide();

    const QString id = deal.item["item_id"].toString(), yetToCome = deal.isSale ? QString() : whenUsable(id);
    clip["desctxt"].setText((deal.isSale ? "Confirm selling " : "Confirm buying ") + deal.item["item_name"].toString() +
                            '?' + yetToCome);
    showLevel(clip["item.lvlTxt"], deal.item["item_level"], yetToCome.isEmpty());
    clip[isSkill ? "item.iconMc" : "item.skillIcon"].hide();
    icons.loadItemIcon(clip[isSkill ? "item.skillIcon" : "item.iconMc"]["iconHolder"], id, "icon");
    resetQuantity();
}

void ItemBuyConfirmation::resetQuantity()
{
    quantity.offer(deal.each, isSkill ? 1 : std::min(deal.most, mostAtOnce));
}
