/*
 * Runs a forging market: the constructor asks the server for the catalogue, onGetItems() feeds it
 * to the market's recipe table and chooses the first tab, and the tab's prefix selects the recipes
 * that the paged list draws. Each row compares what the recipe takes with what the Character store
 * holds, and shows its button if nothing is lacking. A press goes through an optional question to
 * the server, whose reply adds the made item and uses up the materials before the page is drawn
 * again. Tabs and arrows rest until the catalogue is there and for a while after each drawn page.
 */
#include "features/shops/ForgeMarket.h"

#include "Storage/Character.h"
#include "Storage/Library.h"
#include "Storage/PetInfo.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/Price.h"
#include "app/kit/QuietClicks.h"
#include "app/kit/RewardSlot.h"
#include "app/kit/ToolTip.h"
#include "features/shops/Ware.h"

#include <QRegularExpression>

namespace {

const QStringList recipeTabs{"mcWeapon",    "mcBackItem", "mcSet", "mcAccessory",
                             "mcHairstyle", "mcSkill",    "mcPet", "mcMaterial"};
// Runs parallel to recipeTabs: loadCategory() takes a tab's position as its index here, so tab 2,
// "mcSet", lists the recipes under "set". Keep both in the same order.
const QStringList recipePrefixes{"wpn", "back", "set", "accessory", "hair", "skill", "pet", "material"};
const QString petAndMaterialLevel = "20";

// Tabs that the art lacks are skipped and those after them move up, so positions match
// recipePrefixes as long as the art leaves out tabs from the end of the list.
std::vector<Clip> recipeTabsOf(const Clip& art)
{
    std::vector<Clip> tabs;
    for (const QString& name : recipeTabs)
        if (const Clip tab = art.find(name))
            tabs.push_back(tab);
    return tabs;
}

Price prestigeFor(const Value& recipe)
{
    return {"prestige", recipe["item_prestige"].toInt64()};
}

QString nameOfMade(const QString& id)
{
    return (id.startsWith("pet_") ? PetInfo.getPetStats(id)["pet_name"] : wareRecord(id)["item_name"]).toString();
}

// Pets and materials get the fixed "20", and the rest the item_level of their record.
QString levelOfMade(const QString& id)
{
    const bool hasOwnLevel = !id.startsWith("pet_") && !id.startsWith("material_");
    return hasOwnLevel ? wareRecord(id)["item_level"].toString() : petAndMaterialLevel;
}

// These kinds can be held in numbers. amountAtHand() treats the others as owned or not, that is 1
// or 0.
bool isCounted(const QString& material)
{
    return material.startsWith("material_") || material.startsWith("wpn_") || material.startsWith("back_");
}

// What is worn comes off, even if a copy is left.
void useUp(const QString& id, int count)
{
    if (id.contains("material_"))
        Character.removeMaterials(id, count);
    else if (id.contains("wpn_"))
        Character.removeWeapon(id, count);
    else if (id.contains("back_"))
        Character.removeBackItem(id, count);

    // The replacement is the starting item of the same kind, built from the text before the first
    // underscore: a worn "wpn_45" becomes "wpn_01".
    for (QString* worn : {&Character.character_weapon, &Character.character_back_item, &Character.character_accessory})
        if (*worn == id)
            *worn = id.section('_', 0, 0) + "_01";
}

// The reply's requirements are two parallel lists, ids first and counts second: [["material_1",
// "wpn_2"], [5, 1]] takes five of the material and one weapon.
void applyForge(const Value& reply)
{
    Character.addRewards(reply["item"]);
    const Value ids = reply["requirements"][0], counts = reply["requirements"][1];
    for (int index = 0; index < ids.size(); ++index)
        useUp(ids[index].toString(), counts[index].toInt());
}

} // namespace

QString hunterTooltip(const QString& id)
{
    const auto describe = [&](const QString& label, const QString& level, const Value& description) {
        return QString("%1\n(%2)\n\nLevel %3\n\n%4").arg(nameOfMade(id), label, level, description.toString());
    };
    if (id.startsWith("pet_"))
        return describe("Pet", petAndMaterialLevel, PetInfo.getPetStats(id)["description"]);
    if (!id.startsWith("material_"))
        return getTooltipTextForItem(id);
    const Value material = Library.getItemInfo(id);
    return describe("Material", material["item_level"].toString(), material["item_description"]);
}

QString clanForgeTooltip(const QString& id)
{
    // The dot stops at the line's end, so the red covers the damage line alone. The line break
    // stays outside the font tag.
    static const QRegularExpression weaponsDamage("\n(Damage : .*)");
    return hunterTooltip(id).replace(weaponsDamage, "\n<font color=\"#ff0000\">\\1</font>");
}

// The base class reads className before `given` is moved into `kind`, and `kind` is declared ahead
// of `offers` and `tabs`, which read it while they are built. Keep that order of members.
ForgeMarket::ForgeMarket(Main& main, Kind given)
    : Screen(main, given.className), kind(std::move(given)),
      offers(*this, {.slots = numberedClips(clip, "item_", kind.perPage),
                     .controls = {.art = clip, .previous = "prevPageBtn", .next = "nextPageBtn", .page = "pageTxt"},
                     .show = std::bind_front(&ForgeMarket::showRecipe, this),
                     .beforePage = [this] { clip.find("txt_prestige").setText(Character.prestige()); },
                     .afterPage = [this] { startPause(); },
                     .isBusy = [this] { return isResting(); }}),
      tabs(*this, {.tabs = recipeTabsOf(clip),
                   .chosen = std::bind_front(&ForgeMarket::loadCategory, this),
                   .isBusy = [this] { return isResting(); }})
{
    coverHub();
    failures.refusal = FailureStyle::Notice;
    if (kind.isQuiet)
        quietClicksWithin(clip);
    onClick(clip["btn_close"], &ForgeMarket::destroy);
    onClick(clip.find("materialBagBtn"), [&main] { main.loadPanel("Panels.UI_Gear"); });
    offers.onRowClick("forgeBtn", [this](const PagedList::Row& row) { onForgeItemConfirmation(row.entry.toString()); });
    reloadWith([this] { offers.refresh(); });
    getItems();
}

// The market's name has to come last in the arguments; a market with a service to itself sends
// none.
Value ForgeMarket::inThisMarket(Value arguments) const
{
    return kind.market.isEmpty() ? arguments : arguments.push(kind.market);
}

void ForgeMarket::getItems()
{
    ask(kind.service + ".getItems", inThisMarket(asPlayer()), &ForgeMarket::onGetItems)
        .otherwise(&ForgeMarket::onNoItems);
}

void ForgeMarket::onGetItems(const Value& reply)
{
    // The table must be filled before a tab is chosen, since choosing one reads its recipes from
    // there.
    kind.recipes.constructData(reply["items"]);
    // From here on isResting() depends on the pause alone.
    hasCatalogue = true;
    tabs.choose(0);
}

void ForgeMarket::onNoItems(const Value& reply)
{
    reportFailure(main, reply, failures);
    if (kind.closesIfRefused && isRefusal(reply))
        destroy();
}

void ForgeMarket::loadCategory(int tab)
{
    // Choosing the tab that is open already changes nothing, so the list keeps its page. The
    // initial -1 matches no tab and lets the first choice through.
    if (std::exchange(category, tab) != tab)
        offers.show(kind.recipes.getItemByCategory(recipePrefixes[tab]));
}

void ForgeMarket::startPause()
{
    constexpr int frameLength = 25;
    isPaused = true;
    // The pause before is stopped first, or its timer would end the new one too early. With
    // pauseFrames at 20 the new one gets 20 * 25 = 500.
    pause.stop();
    pause = after(kind.pauseFrames * frameLength, [this] { isPaused = false; });
}

// Where clothes aren't taken, a set, hairstyle, accessory or pet is unknown: amountAtHand() gives
// 0 for it, and its cell gets no icon.
bool ForgeMarket::knows(const QString& material) const
{
    return !kind.takesNoClothes || isCounted(material) || material.startsWith("skill_");
}

// Of what isn't counted the player has one or none.
int ForgeMarket::amountAtHand(const QString& material) const
{
    if (isCounted(material))
        return Character.ownedCount(material);
    return int(knows(material) && Character.isItemOwned(material));
}

// Materials and amounts are matched by position. Nine at hand where ten are needed fails the
// recipe, and one without materials depends on prestige alone.
bool ForgeMarket::hasAllFor(const Value& recipe) const
{
    for (int index = 0; index < recipe["item_materials"].size(); ++index)
        if (amountAtHand(recipe["item_materials"][index].toString()) < recipe["item_mat_price"][index].toInt())
            return false;
    return prestigeFor(recipe).isAffordable();
}

void ForgeMarket::showRecipe(const PagedList::Row& row)
{
    const QString id = row.entry.toString();
    const Value recipe = kind.recipes.getForgeItems(id);
    const bool isOwned = Character.isItemOwned(id);
    showIcon(row.slot["iconMc"], row.slot["skillIconMc"], id);
    row.slot["nameTxt"].setText(nameOfMade(id));
    showLevel(row.slot["lvlTxt"], levelOfMade(id), whenUsable(id).isEmpty());
    row.slot.find("endTxt").setText(recipe["item_mat_end"].orElse("Unavailable").toString());
    row.slot.find("costTxt").setText(prestigeFor(recipe).amount);
    setTagText(row.slot["ownedTxt"], isOwned ? "Owned" : "");
    showRequirements(row.slot["requirements"], recipe);

    // Only the button and the status frame are affected: the row still shows its requirements and
    // the "Owned" tag.
    const bool isWithheld = kind.withholdsOwnedSkills && isOwned && id.startsWith("skill_");
    const bool isReady = !isWithheld && hasAllFor(recipe);
    row.slot["statusMC"].gotoAndStop(isReady ? 1 : 2);
    row.slot["forgeBtn"].setVisible(isReady);
}

// Those for which the art has no cell count all the same.
void ForgeMarket::showRequirements(const Clip& grid, const Value& recipe)
{
    int index = 0;
    for (const auto& [cell, id] : layOutSlots(grid, "item_", recipe["item_materials"].toStringList())) {
        // The index moves on with each cell, which keeps every amount beside its own material.
        const int owned = amountAtHand(id), needed = recipe["item_mat_price"][index++].toInt();
        // Cells are reused from recipe to recipe. Without hiding both frames first, an unknown
        // material would keep the picture of the one shown there before.
        for (const char* frame : {"iconMC", "skillIconMc"})
            cell[frame].hide();
        if (knows(id))
            showIcon(cell["iconMC"], cell["skillIconMc"], id);
        cell["txt1"].setText(QString::number(owned));
        cell["txt2"].setText(QString::number(needed));
        cell["tick"].setVisible(owned >= needed);
    }
}

void ForgeMarket::showIcon(const Clip& itemFrame, const Clip& skillFrame, const QString& id)
{
    const bool isSkill = id.startsWith("skill_");
    itemFrame.setVisible(!isSkill);
    skillFrame.setVisible(isSkill);
    const Clip frame = isSkill ? skillFrame : itemFrame;
    icons.loadItemIcon(frame["iconHolder"], id, "icon");
    if (!kind.tooltip)
        return;
    // The frame may still have the tooltip and handlers of an earlier recipe, which must go before
    // the new handler is added, or rolling over it would call the old ones as well.
    icons.clearDynamicTooltip(frame);
    scope.off(frame);
    scope.on(frame, Event::RollOver, [this, id](Event& event) {
        main.tooltip().show(kind.tooltip(id), {.fixedWidth = 350, .isTitled = true}, event.current);
    });
}

void ForgeMarket::onForgeItemConfirmation(const QString& id)
{
    if (kind.asksFirst)
        confirm("Are you sure want to forge " + nameOfMade(id) + " ?" + whenUsable(id),
                &ForgeMarket::onForgeItemRequest, id);
    else
        onForgeItemRequest(id);
}

void ForgeMarket::onForgeItemRequest(const QString& id)
{
    // The price is read from the recipe table again, so the caller passes nothing but the id.
    const Price price = prestigeFor(kind.recipes.getForgeItems(id));
    change(kind.service + ".forgeItem", inThisMarket(asPlayer(id)), paying(price, applyForge), &ForgeMarket::onForged)
        .otherwise(&ForgeMarket::onForgeFailed);
}

void ForgeMarket::onForged(const Value& reply)
{
    if (kind.tellsResult)
        main.getNotice(reply["result"].toString());
    // Drawing the page again brings the amounts, tags and buttons into line with what the forging
    // used up.
    offers.refresh();
}

void ForgeMarket::onForgeFailed(const Value& reply)
{
    reportFailure(main, reply, failures);
    // After a refusal the rows are drawn again from the local store; other failures leave them as
    // they are.
    if (isRefusal(reply))
        offers.refresh();
}
