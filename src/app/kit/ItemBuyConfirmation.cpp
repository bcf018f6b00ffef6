#include "app/kit/ItemBuyConfirmation.h"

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

    clip["desctxt"].setText((deal.isSale ? "Confirm selling " : "Confirm buying ") + deal.item["item_name"].toString() +
                            "?");
    clip["item.lvlTxt"].setText(deal.item["item_level"].toString());
    clip[isSkill ? "item.iconMc" : "item.skillIcon"].hide();
    icons.loadItemIcon(clip[isSkill ? "item.skillIcon" : "item.iconMc"]["iconHolder"], deal.item["item_id"].toString(),
                       "icon");
    resetQuantity();
}

void ItemBuyConfirmation::resetQuantity()
{
    quantity.offer(deal.each, isSkill ? 1 : std::min(deal.most, mostAtOnce));
}
