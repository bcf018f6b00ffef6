#include "features/seasons/ChristmasMenu.h"

#include "Storage/Character.h"
#include "app/kit/Grants.h"
#include "app/kit/ItemTexts.h"
#include "features/seasons/PetFrenzy.h"

ChristmasMenu::ChristmasMenu(Main& main, Clip content)
    : ListedSeason(main, std::move(content),
                   {.service = "ChristmasEvent2025",
                    .record = "christmas2025",
                    .rewardBackground = "winter",
                    .pages = {"newYearMC", "minigameCoverMC"},
                    .progress = "Battles: %1",
                    .countsTimes = false})
{
}

void ChristmasMenu::initUI()
{
    ListedSeason::initUI();
    onClick(menuMC["btn_newYear"], &ChristmasMenu::openNewYear);
    onClick(menuMC["btn_minigame"], &ChristmasMenu::openMinigame);
    onClick(menuMC["btn_leaderboard"], &ChristmasMenu::openLeaderboard);
    onClick(menuMC["btn_gacha"], &ChristmasMenu::openLink, "ChristmasGacha");
    onClick(newYearMC["btn_claim"], &ChristmasMenu::claimNewYear);
    onClick(minigameCoverMC["btn_start"], &ChristmasMenu::startMinigame);
}

void ChristmasMenu::reloadPages()
{
    if (newYearMC.isVisible())
        openNewYear();
    if (minigameCoverMC.isVisible())
        openMinigame();
}

void ChristmasMenu::onDestroy()
{
    if (const auto game = petFrenzy.lock())
        game->destroy();
}

void ChristmasMenu::showPrizes(const Clip& page, const QStringList& ids)
{
    for (int index = 0; const Clip slot = page.find("iconMc_" + QString::number(index)); ++index)
        showPrize(slot, ids.value(index));
}

// Whoever owns a part of the gift has had it.
void ChristmasMenu::openNewYear()
{
    const QStringList gift = Character.fillRewards(record["new_year"].toStringList());
    const bool isClaimed = std::ranges::any_of(gift, [](const QString& id) { return !ownedLabel(id).isEmpty(); });
    showPrizes(newYearMC, gift);
    newYearMC["btn_claim"].setVisible(!isClaimed);
    openPage(newYearMC);
}

void ChristmasMenu::claimNewYear()
{
    change("NewYear2026.claim", asPlayer(), grantRewards, &ChristmasMenu::claimNewYearResponse)
        .otherwise([this](const Value& reply) {
            reportFailure(main, reply, {.refusal = FailureStyle::Notice, .errorScreen = false});
        });
}

void ChristmasMenu::claimNewYearResponse(const Value& reply)
{
    main.giveReward(Main::Gift::Got, reply["rewards"], "christmas");
    openNewYear();
}

void ChristmasMenu::openMinigame()
{
    ask(method("getMinigameData"), asPlayer(), &ChristmasMenu::onGetMinigameData);
}

void ChristmasMenu::onGetMinigameData(const Value& reply)
{
    updateMinigameEnergy(reply);
    showPrizes(minigameCoverMC, Character.fillRewards(record["minigame"].toStringList()));
    openPage(minigameCoverMC);
}

void ChristmasMenu::refillMinigame()
{
    change(method("refillMinigameEnergy"), asPlayer(), paying(EnergyHearts::refillPrice()),
           &ChristmasMenu::updateMinigameEnergy);
}

void ChristmasMenu::startMinigame()
{
    change(method("startMinigame"), asPlayer(), &ChristmasMenu::onStartMinigame);
}

void ChristmasMenu::onStartMinigame(const Value& reply)
{
    const PetFrenzy::Menu menu{.code = reply["code"].toString(),
                               .setEnergy = scope.guard([this](int energy) { minigameHearts.updateEnergy(energy); }),
                               .showThisPanel = scope.guard([this] { panelMC.show(); })};
    petFrenzy = showScreen<PetFrenzy>(main.loader, main, menu);
    panelMC.hide();
}
