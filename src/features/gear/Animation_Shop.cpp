/*
 * Lists battle poses by kind, plays them on a model of the character, and sells or equips them. A
 * tab hands its category to the paged list, which has showPose fill the slots, and clicks in a row
 * lead to preview, askToBuy or useAnimation. Purchases and choices are written into Character, and
 * a refresh then draws the slots from it, so the screen keeps no list of its own of what is owned
 * or equipped.
 */
#include "features/gear/Animation_Shop.h"

#include "Storage/AnimationLibrary.h"
#include "Storage/Character.h"
#include "Storage/Lists.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/Price.h"

namespace {

// A name's place here is its tab number. The name itself is the category asked of the library, the
// ending of the button's name and, capitalized, the tooltip.
const QStringList tabButtons{"standby", "dodge", "win", "dead"};

std::vector<Clip> poseTabs(const Clip& art)
{
    std::vector<Clip> tabs;
    for (const QString& kind : tabButtons)
        tabs.push_back(art["btn_" + kind]);
    return tabs;
}

} // namespace

// Members are built in the order of the class declaration, so panelMC has to stay declared ahead
// of actor, money, poses and tabs, which read it here.
Animation_Shop::Animation_Shop(Main& main)
    : Screen(main, "Animation_Shop"), panelMC(clip["panelMC"]),
      actor(panelMC["char_mc"].add(main.create("CharacterModel"))),
      money(*this, {{"gold", panelMC["txt_gold"]}, {"token", panelMC["txt_token"], panelMC["btn_getToken"]}}),
      poses(*this, {.slots = numberedClips(panelMC, "anim_", 8),
                    .controls = {panelMC},
                    .show = std::bind_front(&Animation_Shop::showPose, this),
                    .emptyHasNoPages = true,
                    .looks = {.selected = 0}}),
      tabs(*this, {.tabs = poseTabs(panelMC), .chosen = std::bind_front(&Animation_Shop::showKind, this)})
{
    failures.errorScreen = false;
    onClick(panelMC["btn_close"], &Animation_Shop::destroy);
    onClick(panelMC["btn_getGold"], [&main] { main.loadExternalSwfPanel("Headquarter"); });
    poses.onRowClick("clickmask", [this](const PagedList::Row& row) {
        preview(row.entry["label"].toString(), row.entry["loop"].toBool());
    });
    poses.onRowClick("btn_buy", std::bind_front(&Animation_Shop::askToBuy, this));
    poses.onRowClick("btn_equip", std::bind_front(&Animation_Shop::useAnimation, this));
    for (int tab = 0; tab < tabButtons.size(); ++tab)
        icons.showDynamicTooltip(tabs[tab], capitalizeFirstLetter(tabButtons[tab]));
    reloadWith([this] { poses.refresh(); });

    if (!Character.is_stickman)
        outfit.fillOutfitSelf(actor);
    preview(AnimationLibrary.getAnimation(Character.equipped_animations["standby"].toString())["label"].toString(),
            true);
    // Tab 0 is standby, the same kind as the pose that was just previewed.
    tabs.choose(0);
}

void Animation_Shop::showKind(int tab)
{
    poses.show(AnimationLibrary.getCategory(tabButtons[tab]));
}

// A pose that is neither plainly for sale nor plainly out of reach can be chosen, and the server answers.
void Animation_Shop::showPose(const PagedList::Row& row)
{
    const Clip& slot = row.slot;
    const Value& pose = row.entry;
    const QString id = pose["id"].toString();
    const bool isOwned = lists::holds(Character.character_animations, id);
    const bool isPriced = pose["price"].toInt() > 0, isBuyable = pose["buyable"].toBool();
    // For a pose that isn't owned, price 50 and buyable is barred with a buy button, and price 0
    // and not buyable is barred without one. Price 50 and not buyable, or price 0 and buyable,
    // isn't barred and gets the equip button.
    const bool isBarred = !isOwned && isPriced == isBuyable;
    const bool isChosen = isOwned && Character.equipped_animations[pose["category"].toString()] == id;

    // Slots are used again from page to page, so the former pose must go before the next one is
    // added.
    slot["pose"].removeChildren();
    slot["pose"].add(main.create(id));
    slot["nameTxt"].setText(pose["name"].toString());
    icons.showDynamicTooltip(slot["clickmask"], pose["name"].toString().toHtmlEscaped());
    slot["emblemMC"].setVisible(pose["premium"].toBool());
    slot["overlay"].setVisible(isBarred);
    slot["btn_buy"].setVisible(isBarred && isPriced);
    slot["btn_buy.txt"].setText(pose["price"].toString());
    slot["btn_equip"].setVisible(!isBarred && !isChosen);
    slot["equippedTxt"].setVisible(isChosen);
}

void Animation_Shop::preview(const QString& label, bool repeats)
{
    // An unknown label leaves the actor as it is.
    if (!actor.hasLabel(label))
        return;
    if (repeats)
        actor.loopAtEndOf(label);
    else
        actor.stopAtEndOf(label);
    actor.gotoAndPlay(label);
}

void Animation_Shop::askToBuy(const PagedList::Row& row)
{
    confirm("Are you sure want to buy " + row.entry["name"].toString() + " animation for " +
                row.entry["price"].toString() + " tokens?",
            &Animation_Shop::buyAnimation, row.entry);
}

void Animation_Shop::buyAnimation(const Value& pose)
{
    const Price price{"token", pose["price"].toInt64()};
    const QString id = pose["id"].toString();
    // The order decides what the player sees: a premium pose on account type 0 leads to the
    // recharge panel, even if there are tokens enough.
    if (Character.account_type == 0 && pose["premium"].toBool())
        main.loadPanel("Panels.Recharge");
    else if (!price.isAffordable())
        main.showMessage("You don't have enough tokens to buy this animation");
    else
        change("CharacterService.buyAnimation", asPlayer(id),
               paying(price, [id](const Value&) { Character.character_animations += "," + id; }),
               [this] { poses.refresh(); });
}

void Animation_Shop::useAnimation(const PagedList::Row& row)
{
    // The entry is copied into the handler, because the row is a reference that needn't live until
    // the reply. One id is kept per category, so the new pose replaces the former one.
    const auto choose = [pose = row.entry](const Value&) {
        Character.equipped_animations.set(pose["category"].toString(), pose["id"]);
    };
    ask("CharacterService.useAnimation", asPlayer(row.entry["id"]), choose, [this] { poses.refresh(); });
}
