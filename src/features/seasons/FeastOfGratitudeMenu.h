/*
 * Declares a listed season with a package page of its own, filled from the server's reply each
 * time it is opened or reloaded. The price and contents come from the season's record.
 */
#pragma once

#include "features/seasons/ListedSeason.h"

// Beside its bosses it sells one package, once: an outfit and a skill.
class FeastOfGratitudeMenu : public ListedSeason {
public:
    FeastOfGratitudeMenu(Main& main, Clip content);

private:
    void initUI() override;
    void reloadPages() override;
    player::BattleKind kindOf(const SeasonBoss& boss, const Value& reply) const override;
    void getPackageData();
    void openPackage(const Value& reply);
    void showPrices(bool isBought) const;
    void previewInPackage(const QString& skill);
    void showConfirmationSkill();
    void buyPackage(const Price& price);
    void buyResponse(const Value& reply);

    const Clip packageMC = panelMC["packageMC"];
    const Value packageData = record["paket"];
    // The constructor fills this from packageData, so it has to stay declared after it.
    const QStringList packageRewards;
    MoneyRow packageTokens{*this, {{"token", packageMC["tokenTxt"]}}};
};
