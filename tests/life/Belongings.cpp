/*
 * Buys, equips and hires through the windows of the village. Where a list has pages, the place of
 * a thing in the stored data is turned into a page and a slot, so the data must be in the order
 * that the window shows. Gear and pets are found by their names through the search field instead.
 * The methods open their own windows and close them again, which lets them be called one after
 * another from the village.
 */
#include "Storage/GameData.h"
#include "Storage/Library.h"
#include "Storage/PetInfo.h"
#include "life/Hands.h"

namespace life {

void Hands::collectGifts()
{
    constexpr int tiers = 7;
    tap("btn_DailyStamp");
    for (int tier = 0; tier < tiers; ++tier)
        if (const QString button = "panel.btn_claim_" + QString::number(tier); canClick(button)) {
            tap(button);
            acceptReward();
        }
    tap("panel.btnClose");

    if (!shown("btn_WelcomeLogin"))
        return;
    tap("btn_WelcomeLogin");
    for (int day = 0; day < tiers; ++day)
        if (const QString button = QString("panelMC.day_%1.claimBtn").arg(day); canClick(button)) {
            tap(button);
            acceptReward();
        }
    tap("panelMC.closeBtn");
}

void Hands::buy(const QString& item)
{
    constexpr std::pair<const char*, const char*> shelves[]{
        {"weapons", "mcWeapon"}, {"sets", "mcSet"}, {"backs", "mcBackItem"}, {"accs", "mcAccessory"}};
    constexpr int slots = 15;
    click("btn_Scroll_Shop");
    tap("btn_Shop", 500);
    for (const auto& [shelf, tab] : shelves) {
        const QStringList wares = Character.fillRewards(GameData.get("shop")["normal"][shelf].toStringList());
        const int place = int(wares.indexOf(item));
        // An item that is on none of the shelves is not bought, and the window just closes again.
        if (place < 0)
            continue;
        tap(tab, 100);
        // Pages count from 1 and slots from 0. The item at index 32 is on page 32 / 15 + 1 = 3, in
        // slot 32 % 15 = 2.
        turnTo("", place / slots + 1, "btn_next", "txt_page");
        click(QString("item_%1.btn_buy_gold").arg(place % slots));
        tap("btn_buy", 100);
    }
    tap("btn_close");
}

void Hands::wear(const QString& item)
{
    constexpr std::pair<const char*, const char*> tabs[]{
        {"wpn_", "mcWeapon"}, {"set_", "mcSet"}, {"back_", "mcBackItem"}, {"accessory_", "mcAccessory"}};
    tap("btn_UI_Gear", 500);
    // The prefix of the id picks the tab, which has to be open before the search.
    for (const auto& [kind, tab] : tabs)
        if (item.startsWith(kind))
            click(tab);
    type("txt_search", Library.getItemInfo(item)["item_name"].toString());
    tap("btn_search", 100);
    // The search is by full name, and the first hit is taken for the item.
    click("item_0.btn_equip");
    tap("btn_close");
}

void Hands::buyPet(const QString& kind)
{
    const QString name = PetInfo.getPetStats(kind)["pet_name"].toString();
    const auto searchForIt = [&] {
        type("txt_search", name);
        tap("btn_search", 100);
    };
    click("btn_Scroll_Pet");
    tap("btn_PetShop", 500);
    searchForIt();
    click("btn_buy");
    tap("btn_confirm");
    acceptReward();
    tap("btn_close");

    tap("btn_Pets", 500);
    searchForIt();
    click("btn_equip");
    tap("btn_close");
}

void Hands::hire(const QString& npc)
{
    constexpr int cards = 4;
    const Value offers = GameData.get("recruit")["npcs"][0]["detail"];
    int place = 0;
    while (place < offers.size() && offers[place]["id"] != npc)
        ++place;
    tap("btn_Recruit", 500);
    // Four cards to a page: the person at index 6 is on page 2, as npcMC2.
    turnTo("panelMC.", place / cards + 1, "btn_next", "txt_page");
    click(QString("panelMC.npcMC%1.btn_recruit").arg(place % cards));
    tap("panelMC.btn_close");
}

} // namespace life
