/*
 * Runs a catalogue shop whose differences all come from its Kind. Choosing a tab looks up that
 * shelf's ids in the game data and hands them to the paged list, which calls showWare for each
 * row. A click on a ware tries it on, and a click on its price opens the confirmation, from which
 * the purchase goes to the server. After success the dialog closes and the rows are drawn again;
 * after a failure the dialog stays, with its quantity reset.
 */
#include "features/shops/BaseShop.h"

#include "Storage/Character.h"
#include "Storage/GameData.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/LinkMenu.h"
#include "app/kit/RewardSlot.h"
#include "features/shops/Ware.h"

namespace {

// The slots that the art holds; the constructor hides those beyond the shop's itemPerPage.
constexpr int shopSlots = 15;

// A shelf's place in this table is the tab number that changeCategory receives. Hidden tabs keep
// their place, so the numbers mean the same in every shop.
constexpr struct Shelf {
    const char* tab;
    const char* list; // of the catalogue
} shelves[]{{"mcWeapon", "weapons"},  {"mcSet", "sets"},    {"mcBackItem", "backs"},        {"mcAccessory", "accs"},
            {"mcHairstyle", "hairs"}, {"mcItems", "items"}, {"mcEssentials", "essentials"}, {"mcSkill", "skills"}};

std::vector<Clip> shelfTabs(const Clip& art)
{
    std::vector<Clip> tabs;
    for (const Shelf& shelf : shelves)
        tabs.push_back(art[shelf.tab]);
    return tabs;
}

void takeMerit(const Value& merit)
{
    bool isNumber = false;
    if (const double balance = merit.toString().toDouble(&isNumber); isNumber && std::isfinite(balance))
        Character.character_merit = merit.toInt64();
}

// The `apply` of a purchase. Of all currencies only merit is reported back.
Main::OnReply buyingWare(const QString& entry, const Price& total)
{
    return paying(total, [entry, total](const Value& reply) {
        if (total.currency == "merit")
            takeMerit(reply["data"]["character_merit"]);
        Character.addRewards(entry);
    });
}

} // namespace

// The base class reads className before the rest of given is moved into kind. The members after it
// are built from kind, so it has to stay the first one declared.
BaseShop::BaseShop(Main& main, Kind given)
    : Screen(main, given.className), kind(std::move(given)),
      wares(*this, {.slots = numberedClips(clip, "item_", kind.itemPerPage),
                    .controls = {clip},
                    .movie = [](const Value& id) { return moviePathOf(id.toString()); },
                    .show = std::bind_front(&BaseShop::showWare, this),
                    .tooltip = [](const Value& id) { return shelfTooltip(id.toString()); },
                    .waiting = PagedList::Waiting::Arrows}),
      tabs(*this, {.tabs = shelfTabs(clip),
                   .chosen = std::bind_front(&BaseShop::changeCategory, this),
                   .isBusy = [this] { return wares.isFilling(); }}),
      money(*this, {{"gold", clip["txt_gold"], clip["buyGold"]}, {kind.currency, clip["currencyType.txt"]}}),
      doll(*this, clip["char_mc"])
{
    coverHub();
    onClick(clip["btn_close"], &BaseShop::destroy);
    onClick(clip["btn_clear"], [this] { doll.clearPreview(); });
    onClick(clip["currencyType.getMore"], &BaseShop::getMore);
    onClick(clip.find("btn_ClanItemUpgrade"), [&main] { main.loadPanel("Panels.ClanItemUpgrade"); });
    wares.onRowClick("clickMask", [this](const PagedList::Row& row) { doll.tryOn(row.entry.toString()); });
    for (const PriceKind& price : priceKinds)
        wares.onRowClick(price.button,
                         [this](const PagedList::Row& row) { openBuyConfirmation(row.entry.toString()); });
    reloadWith(&BaseShop::restock);

    clip["currencyType"].gotoAndStop(kind.currency);
    // With 8 wares to a page, the remaining 7 of the 15 slots are hidden, as the list doesn't
    // manage them.
    for (const Clip& spare : numberedClips(clip, "item_", shopSlots - kind.itemPerPage, kind.itemPerPage))
        spare.hide();
    repositionTabs();
    // Fills the shelves for the first time, by way of changeCategory.
    tabs.choose(0);
    if (kind.refreshesMerit)
        refreshMerit();
}

// The tabs that the shop uses share the whole width.
void BaseShop::repositionTabs()
{
    std::vector<Clip> shown = shelfTabs(clip);
    // Both ends are measured over all the tabs, before the hidden ones are dropped; otherwise
    // hiding the first or last would narrow the row. Five tabs left between 100 and 500 stand at
    // 100, 200, 300, 400 and 500.
    const double first = shown.front().x(), last = shown.back().x();
    for (const QString& tab : kind.hiddenTabs)
        clip[tab].hide();
    std::erase_if(shown, [](const Clip& tab) { return !tab.isVisible(); });
    for (size_t place = 0; place < shown.size(); ++place) {
        shown[place].setScale(kind.tabScale);
        shown[place].setX(std::lerp(first, last, double(place) / double(shown.size() - 1)));
    }
}

// The top-up panel opens while the shop stays, but the link menu takes the shop's place.
void BaseShop::getMore()
{
    if (kind.getMore.isEmpty()) {
        main.loadPanel("Panels.Recharge");
        return;
    }
    LinkMenu::open(main, kind.getMore);
    destroy();
}

// If the server doesn't say, the balance that the game knows will do.
void BaseShop::refreshMerit()
{
    const auto take = [this](const Value& reply) {
        takeMerit(reply["character_data"]["character_merit"]);
        main.refreshHud();
    };
    ask("CharacterService.getInfo", asPlayer(Character.char_id, "crew_shop"), take).unseen();
}

void BaseShop::changeCategory(int tab)
{
    wares.show(Character.fillRewards(GameData.get("shop")[kind.shopType][shelves[tab].list].toStringList()));
}

void BaseShop::showWare(const PagedList::Row& row)
{
    const QString id = row.entry.toString();
    // A skill has an icon clip of its own, so one of the two is shown and the movie goes into that
    // one.
    const Value ware = wareRecord(id);
    const bool isSkill = id.contains("skill");
    row.slot["skillIcon"].setVisible(isSkill);
    row.slot["iconMc"].setVisible(!isSkill);
    placeIcon(row.movie, row.slot[isSkill ? "skillIcon" : "iconMc"]["iconHolder"]);
    showLevel(row.slot["lvlTxt"], ware["item_level"], whenUsable(id).isEmpty());
    setTagText(row.slot["amtTxt"], ownedLabel(id));
    row.slot["emblemMC"].setVisible(ware["item_premium"].toBool());

    const Price price = priceOf(ware);
    // A slot has a button for each currency. All of them get the amount, but only the one of the
    // ware's own currency is visible, which is why the constructor can give them all the same
    // click.
    for (const PriceKind& each : priceKinds) {
        const Clip button = row.slot[each.button];
        button.setVisible(price.currency == each.currency);
        button["txt_price"].setText(price.amount);
    }
}

void BaseShop::openBuyConfirmation(const QString& id)
{
    const Value ware = wareRecord(id);
    // A hairstyle is bought singly, other wares up to the dialog's own limit.
    const int most = id.startsWith("hair_") ? 1 : ItemBuyConfirmation::mostAtOnce;
    // The earlier dialog goes first, so that no more than one is open and buyPanel points to it.
    onCloseConfItem();
    buyPanel = showScreen<ItemBuyConfirmation>(
        clip, main,
        ItemBuyConfirmation::Deal{.item = ware,
                                  .each = priceOf(ware),
                                  .most = most,
                                  .confirmed = std::bind_front(&BaseShop::buyItemAmf, this, ware)});
}

void BaseShop::buyItemAmf(const Value& ware, int quantity)
{
    // Three of item_09 at 250 each are booked as item_09:3 for 750, and the message of success
    // begins with the 3.
    const QString id = ware["item_id"].toString(), count = QString::number(quantity);
    change("CharacterService.buyItem", asPlayer(id, quantity), buyingWare(id + ':' + count, priceOf(ware) * quantity),
           &BaseShop::buyResponse, count + ' ' + ware["item_name"].toString())
        .otherwise(&BaseShop::onBuyFailed);
}

void BaseShop::buyResponse(const QString& bought, const Value&)
{
    main.showMessage(bought + " successfully bought!");
    restock();
}

void BaseShop::onBuyFailed(const Value& reply)
{
    reportFailure(main, reply);
    // The player may have closed the dialog while the request was under way. The pointer is still
    // set then, so both conditions are tested.
    if (buyPanel && !buyPanel->isClosed())
        buyPanel->resetQuantity();
}

void BaseShop::onCloseConfItem()
{
    // The pointer is emptied before the dialog is destroyed, so a further call, such as the one
    // from onDestroy, finds nothing left to close.
    if (const auto dialog = std::exchange(buyPanel, nullptr))
        dialog->destroy();
}

// After a purchase, and after one whose reply was lost: the shelves show what is owned now.
void BaseShop::restock()
{
    onCloseConfItem();
    wares.refresh();
}
