/*
 * Registers the shop and forge panels under keys that begin with "Panels.", and beside them named
 * views, each of which is a panel brought into a certain state by a tour of presses and hovers.
 * The four shops share the screen class BaseShop and the three forges share ForgeMarket; a record
 * of settings for each panel tells the members of a family apart. addShops and addMarkets do the
 * registering, and the constant at the end takes both functions.
 */
#include "Storage/Character.h"
#include "Storage/ForgeData.h"
#include "app/kit/Chooser.h"
#include "app/kit/LinkMenu.h"
#include "features/shops/BaseShop.h"
#include "features/shops/ForgeMarket.h"
#include "features/shops/Recharge.h"

namespace {

// Family has to be named by the caller, because it can't be deduced from Family::Kind. The closure
// takes its own copy of kind: the vector is a temporary at both calls, so a reference into it
// would dangle once addAll has returned. A className of "Shop" gives the key "Panels.Shop".
template <class Family>
void addAll(Registry& registry, const std::vector<typename Family::Kind>& kinds)
{
    for (const auto& kind : kinds)
        registry.add("Panels." + kind.className,
                     {[kind](Main& main, const Clip&, const Value&) { return makeScreen<Family>(main, kind); }});
}

// Puts a hover at the end of other steps. The path is looked for on the screen that `before`
// leaves behind, so the presses that bring the item into view belong in there.
Registry::Steps pointingAt(const QString& path, const Registry::Steps& before)
{
    // Captured by value, since the returned steps outlive both parameters.
    return [=](Tour& tour) {
        before(tour);
        tour.hover(path);
        tour.wait(300);
    };
}

// The recipes are known only once the forge has been open.
void seeClanForgeWithARecipeReady(Tour& tour)
{
    pressed("Panels.ClanItemUpgrade", {"btn_close"})(tour);
    // The first id of the category is taken. The recipe needs at least two materials: the first is
    // given as a weapon, the second as a stack whose count stands at the same index of
    // item_mat_price.
    const Value recipe = ForgeDataClan.getForgeItems(ForgeDataClan.getItemByCategory().value(0));
    Character.addWeapon(recipe["item_materials"][0].toString());
    Character.addMaterials(recipe["item_materials"][1].toString(), recipe["item_mat_price"][1].toInt());
    // Opened a second time, after the gifts, so that the panel is built with them already in
    // Character.
    tour.open("Panels.ClanItemUpgrade");
}

void addShops(Registry& registry)
{
    // Settings that a shop leaves out keep the defaults of BaseShop::Kind. Those given must follow
    // the order in which Kind declares them, or the initialiser doesn't compile.
    addAll<BaseShop>(
        registry,
        {{.className = "Shop", .shopType = "normal", .currency = "token", .hiddenTabs = {"mcSkill"}},
         {.className = "PvpShop", .shopType = "pvp", .currency = "pvp", .getMore = LinkMenu::PvP, .tabScale = 0.9},
         {.className = "ClanShop",
          .shopType = "clan",
          .currency = "prestige",
          .getMore = LinkMenu::ClanWar,
          .hiddenTabs = {"mcSkill", "mcSet", "mcHairstyle", "mcAccessory"}},
         {.className = "CrewShop",
          .shopType = "crew",
          .currency = "merit",
          .getMore = LinkMenu::CrewWar,
          .hiddenTabs = {"mcSkill"},
          .itemPerPage = 10,
          .refreshesMerit = true}});
    // The targets are the keys that addAll has built from each className, so a class renamed above
    // has to be renamed here too.
    Chooser::add(registry, "Scroll_Shop",
                 {{"btn_Shop", "Panels.Shop"},
                  {"btn_ClanShop", "Panels.ClanShop"},
                  {"btn_PvpShop", "Panels.PvpShop"},
                  {"btn_CrewShop", "Panels.CrewShop"}});
    registry.add<Recharge>("Panels.Recharge");

    // The presses run in the order listed: item_7 is picked under mcSet, then item_8 three presses
    // of btn_next into mcWeapon. The hover lands on the same item_8 that was pressed last.
    registry.view(
        "Panels.Shop-trying-on",
        pointingAt("item_8.clickMask", pressed("Panels.Shop", {"mcSet", "item_7.clickMask", "mcWeapon", "btn_next",
                                                               "btn_next", "btn_next", "item_8.clickMask"})));
    registry.view("Panels.Shop-hair", pressed("Panels.Shop", {"mcHairstyle", "item_4.clickMask"}));
    registry.view("Panels.Shop-buying", pressed("Panels.Shop", {"mcItems", "item_0.btn_buy_gold", "btn_next_10"}));
    registry.view("Panels.Shop-beyond-the-level",
                  pressedAs("Stint", "Panels.Shop", {"btn_next", "item_9.btn_buy_gold"}));
    registry.view("Panels.PvpShop-skills", pressed("Panels.PvpShop", {"mcSkill"}));
}

void addMarkets(Registry& registry)
{
    // MaterialMarket and ClanItemUpgrade call the same service; the market "clan" and another
    // recipe store set them apart. The stores are given by address, so each copy of a kind still
    // reads the live store.
    addAll<ForgeMarket>(registry, {{.className = "MaterialMarket",
                                    .service = "MaterialMarket",
                                    .recipes = &ForgeData,
                                    .perPage = 3,
                                    .pauseFrames = 4,
                                    .asksFirst = true,
                                    .withholdsOwnedSkills = true},
                                   {.className = "HuntingMarket",
                                    .service = "HuntingHouse",
                                    .recipes = &ForgeDataHunting,
                                    .perPage = 4,
                                    .pauseFrames = 5,
                                    .tooltip = hunterTooltip,
                                    .closesIfRefused = true,
                                    .isQuiet = true},
                                   {.className = "ClanItemUpgrade",
                                    .service = "MaterialMarket",
                                    .market = "clan",
                                    .recipes = &ForgeDataClan,
                                    .perPage = 4,
                                    .pauseFrames = 5,
                                    .tooltip = clanForgeTooltip,
                                    .closesIfRefused = true,
                                    .takesNoClothes = true,
                                    .tellsResult = true}});

    registry.view("Panels.MaterialMarket-ready", pressed("Panels.MaterialMarket", {"mcMaterial"}));
    registry.view("Panels.MaterialMarket-skills", pressed("Panels.MaterialMarket", {"mcSkill"}));
    registry.view("Panels.MaterialMarket-question",
                  pressed("Panels.MaterialMarket", {"mcMaterial", "item_0.forgeBtn"}));
    registry.view("Panels.ClanItemUpgrade-weapon", pointingAt("item_1.iconMc", pressed("Panels.ClanItemUpgrade", {})));
    // Passed without a call, since the function is itself a step that takes the tour.
    registry.view("Panels.ClanItemUpgrade-ready", seeClanForgeWithARecipeReady);
    registry.view("Panels.HuntingMarket-pet", pointingAt("item_0.iconMc", pressed("Panels.HuntingMarket", {"mcPet"})));
}

// Nothing else here refers to this constant. Its construction at program start is what hands the
// two functions over.
const Screens shopScreens{addShops, addMarkets};

} // namespace
