#include "features/clan/ClanPopups.h"

#include "Storage/Character.h"

namespace {

constexpr int staminaStep = 50, highestStamina = 200;
const Price restorePrice{"token", 10}, raisePrice{"token", 500};

const Price upgradePrices[ClanBuilding::topLevel]{{"gold", 1'000'000}, {"gold", 1'000'000}, {"token", 4000}};

constexpr int highestCap = 45, capStep = 10, tokensPerPlace = 10;

bool hasRoll()
{
    return Character.getMaterialAmount(onigiriId) > 0;
}

int nextCap()
{
    const int cap = ClanState.clan_data["max_members"].toInt();
    return cap + std::clamp(highestCap - cap, 0, capStep);
}

void bookIncrease(int cost, const Value& reply)
{
    Value clan = ClanState.clan_data;
    clan.set("max_members", reply["max_members"]).set("tokens", clan["tokens"].toInt64() - cost);
}

void bookBooster(const Main::Action& restartClocks, const Value& reply)
{
    if (!reply.has("tokens"))
        return;
    Character.account_tokens = reply["tokens"].toInt64();
    ClanState.clan_char_data.set("prestige_boost", reply["prestige_boost"]);
    restartClocks();
}

} // namespace

ClanStamina::ClanStamina(Main& main) : ClanScreen(main, "ClanStamina")
{
    onClick(clip["btn_close"], &ClanStamina::destroy);
    onClick(clip["btn_BuyOnigiri"], [&main] { main.loadPanel("Popups.OnigiriPackages"); });
    onClick(clip["btn_restore"], &ClanStamina::onRestoreStamina);
    onClick(clip["btn_upgrade"], &ClanStamina::onUpgradeMaxStamina);
    reloadWith(&ClanStamina::refreshAndClose);
    updateDisplay();
}

void ClanStamina::updateDisplay()
{
    const int most = ClanState.clan_char_data["max_stamina"].toInt();
    const bool canGrow = most < highestStamina;
    showClanStamina(clip);
    clip["txt_rolls"].setText(Character.getMaterialAmount(onigiriId));
    clip["restoreType"].gotoAndStop(hasRoll() ? 1 : 2);
    clip["btn_restore"].setVisible(hasRoll() || restorePrice.isAffordable());
    clip["curr_stamina"].setText(most);
    clip["new_stamina"].setText(canGrow ? QString::number(most + staminaStep) : "");
    clip["upgradeOffer"].gotoAndStop(canGrow ? 1 : 2);
    clip["btn_upgrade"].setVisible(canGrow);
}

void ClanStamina::onRestoreStamina()
{
    confirm(QString("Are you sure that you want to restore 50 Stamina with ") +
                (hasRoll() ? " 1 Roll?" : " 10 Tokens?"),
            &ClanStamina::restoreStamina, hasRoll());
}

void ClanStamina::restoreStamina(bool withRoll)
{
    purchase(Clan.restoreStamina(), withRoll ? Price{onigiriId, 1} : restorePrice, &ClanStamina::onRestoreStamina);
}

void ClanStamina::onUpgradeMaxStamina()
{
    confirm("Are you sure that you want to increase your max stamina for 50 with 500 Tokens?",
            &ClanStamina::upgradeMaxStamina);
}

void ClanStamina::upgradeMaxStamina()
{
    purchase(Clan.upgradeMaxStamina(), raisePrice, &ClanStamina::onUpgradeMaxStamina);
}

// After a refusal the question stands again.
void ClanStamina::purchase(const Request& request, const Price& price, void (ClanStamina::*question)())
{
    change(request, paying(price), &ClanStamina::refreshAndClose).ifRefused([this, question](const Value& refusal) {
        (this->*question)();
        reportFailure(main, refusal, failures);
    });
}

// Whatever has been read, it has been paid for, and isn't offered again at once.
void ClanStamina::refreshAndClose()
{
    refreshData([this] { destroy(); }, true, [this] { destroy(); });
}

ClanUpgrade::ClanUpgrade(Main& main, const ClanBuilding& building) : ClanScreen(main, "ClanUpgrade"), building(building)
{
    onClick(clip["btn_close"], &ClanUpgrade::destroy);
    clip["titleMC"].gotoAndStop(building.field);
    clip.gotoAndStop(level < ClanBuilding::topLevel ? "growing" : "top");
    showLevel(clip["current"], level);
    if (level == ClanBuilding::topLevel)
        return;
    showLevel(clip["next"], level + 1);
    const Price& price = upgradePrices[level];
    clip["txt_price"].setText(price.amount);
    clip["priceType"].gotoAndStop(price.currency);
    clip["txt_fund"].setText(ClanState.clan_data[price.currency == "gold" ? "golds" : "tokens"].toString());
    clip["fundType"].gotoAndStop(price.currency);
    onClick(clip["btn_upgrade"], &ClanUpgrade::onUpgrade);
}

void ClanUpgrade::showLevel(const Clip& side, int level)
{
    side["picture"].gotoAndStop(building.field);
    side["picture.levels"].gotoAndStop(level + 1);
    side["txt_level"].setText(level);
    side["txt_boost"].setText(building.boosts[level]);
}

// The popup stays covered until it has closed, or a second tap would buy the level after this one.
void ClanUpgrade::onUpgrade()
{
    change(Clan.upgradeBuilding(QString("clan_") + building.field), &ClanUpgrade::refreshAndClose).orLookAgain();
}

void ClanUpgrade::refreshAndClose()
{
    refreshData([this] { destroy(); }, true, [this] { destroy(); });
}

ClanIncreaseMembers::ClanIncreaseMembers(Main& main) : ClanScreen(main, "ClanIncreaseMembers")
{
    onClick(clip["btn_close"], &ClanIncreaseMembers::destroy);
    onClick(clip["btn_increase"], &ClanIncreaseMembers::onIncrease);
    updateDisplay();
}

void ClanIncreaseMembers::updateDisplay()
{
    const bool canGrow = ClanState.clan_data["max_members"].toInt() < highestCap;
    clip["txt_tokens"].setText(ClanState.clan_data["tokens"].toString());
    clip["txt_cap"].setText(canGrow ? QString::number(nextCap()) : "Max");
    clip["txt_cost"].setText(canGrow ? nextCap() * tokensPerPlace : 0);
    clip["btn_increase"].setVisible(canGrow);
}

void ClanIncreaseMembers::onIncrease()
{
    change(Clan.increaseMaxMembers(), std::bind_front(bookIncrease, nextCap() * tokensPerPlace),
           &ClanIncreaseMembers::onIncreased)
        .orLookAgain();
}

void ClanIncreaseMembers::onIncreased(const Value& reply)
{
    main.giveMessage("You've successfully upgraded max member to " + reply["max_members"].toString());
}

ClanPrestigeBooster::ClanPrestigeBooster(Main& main, Main::Action restartClocks)
    : ClanScreen(main, "ClanPrestigeBooster"), restartClocks(std::move(restartClocks))
{
    const Clip panel = clip["panelMC"];
    onClick(panel["btn_close"], &ClanPrestigeBooster::destroy);
    onClick(panel["btn_boost"], &ClanPrestigeBooster::onBoost);
    reloadWith([this] { refreshData(this->restartClocks); });
    const double place = panel.x();
    panel.setX(place - 1920);
    scope.tween(panel, {.x = place}, 500, Ease::BackOut);
}

void ClanPrestigeBooster::onBoost()
{
    change(Clan.boostPrestige(), std::bind_front(bookBooster, restartClocks), &ClanPrestigeBooster::onBoosted)
        .withoutOverlay();
}

void ClanPrestigeBooster::onBoosted(const Value& reply)
{
    if (reply.has("tokens"))
        main.showMessage(reply["result"].toString());
}
