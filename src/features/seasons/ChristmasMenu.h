/*
 * Adds two request-and-reply flows to the boss pages of ListedSeason, each answered in a method
 * that takes the reply as a Value. The clips are declared ahead of the hearts and the token row
 * because both are initialised from minigameCoverMC.
 */
#pragma once

#include "features/seasons/ListedSeason.h"

// Beside its bosses it has the New Year's gift, and the slime game with hearts of its own.
class ChristmasMenu : public ListedSeason {
public:
    ChristmasMenu(Main& main, Clip content);

private:
    void initUI() override;
    void reloadPages() override;
    void onDestroy() override;
    void showPrizes(const Clip& page, const QStringList& ids);

    void openNewYear();
    void claimNewYear();
    void claimNewYearResponse(const Value& reply);

    void openMinigame();
    void onGetMinigameData(const Value& reply);
    void refillMinigame();
    void updateMinigameEnergy(const Value& reply) { minigameHearts.updateEnergy(reply["energy"].toInt()); }
    void startMinigame();
    void onStartMinigame(const Value& reply);

    const Clip newYearMC = panelMC["newYearMC"], minigameCoverMC = panelMC["minigameCoverMC"];
    EnergyHearts minigameHearts{*this, minigameCoverMC["energyMC"], [this] { refillMinigame(); }};
    MoneyRow coverTokens{*this, {{"token", minigameCoverMC["tokenTxt"], minigameCoverMC["getMoreBtn"]}}};
    // Held weakly, so this menu doesn't keep that screen alive; it may be gone by the time it is
    // wanted and has to be locked first.
    std::weak_ptr<Screen> petFrenzy;
};
