/*
 * Registers the festival and daily draw screens, and test views that drive them to a given state.
 * One table describes the lucky draws, and addLuckyDraws turns its rows into panels of the same
 * class, while the dragon draw has a class of its own. A view is a name with a list of steps,
 * either plain button presses or a script on a Tour, and it refers to a panel by the name under
 * which that was registered. Both functions reach the registry through the drawScreens object at
 * the end.
 */
#include "app/kit/PanelFamily.h"
#include "features/draws/DragonGacha.h"
#include "features/draws/LuckyDraw.h"

namespace {

// The digit in a token button's name is not its number of draws. The server has the same prices, in
// world/rules/draws.json.
std::vector<std::pair<const char*, LuckyDraw::Kind>> luckyDraws()
{
    using Offers = std::vector<DrawScreen::Offer>;
    // The offers for coins stand apart because the daily draw sells nothing for tokens.
    const Offers forCoins{{"ticketBtn_1", false, 1, 1}, {"ticketBtn_3", false, 3, 3}};
    Offers all = forCoins;
    // Here tokenBtn_2 is six draws for 100 tokens, and tokenBtn_3 is three for 50, against 20 for
    // a single one.
    all.insert(all.end(), {{"tokenBtn_1", true, 1, 20}, {"tokenBtn_3", true, 3, 50}, {"tokenBtn_2", true, 6, 100}});
    return {
        {"HalloweenGacha",
         {.stall = {"HalloweenEvent2025", "material_7100006", all},
          .record = "halloween2025",
          .background = "halloween",
          .staysAfterClaim = true}},
        {"SummerGacha",
         {.stall = {"SummerEvent2025", "material_2195", all}, .record = "summer2025", .background = "summer"}},
        {"IndependenceGacha",
         {.stall = {"IndependenceEvent2025", "material_2197", all},
          .record = "independence2025",
          .background = "independence"}},
        {"ChristmasGacha",
         {.stall = {"ChristmasEvent2025", "material_2231", all},
          .record = "christmas2025",
          .background = "winter",
          .asksFirst = true,
          .staysAfterClaim = true}},
        {"DailyGacha",
         {.stall = {.service = "ChristmasEvent2021", .coin = "material_874", .offers = forCoins, .keyFirst = true},
          .background = "moyai",
          .dataCall = "getData",
          .bonusCall = "getBonusRewards",
          .coversHub = true}},
    };
}

Registry::Steps atTheDraw(const QString& screen, QStringList buttons)
{
    // The list came by value, so it can be changed in place: "prizelistBtn" becomes
    // "panelMC.prizelistBtn".
    for (QString& button : buttons)
        button.prepend("panelMC.");
    return pressed(screen, buttons);
}

Registry::Steps machineAfter(int milliseconds)
{
    // The wait starts at the click on the draw, so its length decides which moment of the
    // machine's play is seen.
    return [milliseconds](Tour& tour) {
        tour.enterVillage();
        tour.open("SummerGacha");
        tour.click("panelMC.tokenBtn_1");
        tour.wait(milliseconds);
    };
}

void drawForABonus(Tour& tour)
{
    tour.enterVillage();
    tour.open("HalloweenGacha");
    // With the machine playing, the prize view waits 2150 ms; the rounds below allow only 1000
    // before they confirm.
    tour.click("panelMC.btnSkip");
    const QStringList sixDraws{"panelMC.tokenBtn_2"};
    // Four rounds of six make 24 draws, and the fifth round opens the bonus panel and claims
    // milestone 0. A round ends with the same wait and btn_confirm, so the claim can share the
    // loop.
    for (const QStringList& presses :
         {sixDraws, sixDraws, sixDraws, sixDraws, {"panelMC.historyBtn", "panelMC.bonusMC.btn_claim_0"}}) {
        for (const QString& button : presses)
            tour.click(button);
        tour.wait(1000);
        tour.click("btn_confirm");
    }
    tour.wait(1000);
}

void addLuckyDraws(Registry& registry)
{
    for (const auto& [name, kind] : luckyDraws())
        addPanel<LuckyDraw>(registry, name, kind);
    registry.view("SummerGacha-shaking", machineAfter(1000));
    registry.view("SummerGacha-prize", machineAfter(2150));
    registry.view("HalloweenGacha-bonus", drawForABonus);
    registry.view("HalloweenGacha-prizes", atTheDraw("HalloweenGacha", {"prizelistBtn"}));
    registry.view("IndependenceGacha-history", atTheDraw("IndependenceGacha", {"worldBtn"}));
    registry.view("IndependenceGacha-no-history", atTheDraw("IndependenceGacha", {"personalBtn"}));
    registry.view("ChristmasGacha-prizes", atTheDraw("ChristmasGacha", {"prizelistBtn"}));
    registry.view("ChristmasGacha-history", atTheDraw("ChristmasGacha", {"worldBtn"}));
    registry.view("ChristmasGacha-preview",
                  atTheDraw("ChristmasGacha", {"prizelistBtn", "popupPrizeListMC.IconMc0_0.btn_preview"}));
    registry.view("DailyGacha-prizes", atTheDraw("DailyGacha", {"prizelistBtn"}));
    registry.view("DailyGacha-bonus", atTheDraw("DailyGacha", {"historyBtn"}));
}

void addDragonDraw(Registry& registry)
{
    // DragonGacha takes no Kind, so it is added directly, and its buttons are named differently,
    // token_6Btn and not tokenBtn_2.
    registry.add<DragonGacha>("DragonGacha");
    registry.view("DragonGacha-one", atTheDraw("DragonGacha", {"token_1Btn"}));
    registry.view("DragonGacha-six", atTheDraw("DragonGacha", {"token_6Btn"}));
    registry.view("DragonGacha-prizes", atTheDraw("DragonGacha", {"List_0.btn_change_icon0"}));
    registry.view("DragonGacha-history", atTheDraw("DragonGacha", {"historyBtn"}));
}

const Screens drawScreens{addLuckyDraws, addDragonDraw};

} // namespace
