#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/TryOnFigure.h"

struct Costume {
    const char* panel;
    const char* key; // by which the server knows it
};

// In the catalogue's order, five to a page.
inline constexpr Costume costumes[]{
    {"SpiritOfOrientSet", "spiritoforient"}, {"NecromancerSet", "necromancer"}, {"TearsOfKingdomSet", "tearsofkingdom"},
    {"AncientRuinsSet", "ancientruins"},     {"MechbuserSet", "mechbuser"},     {"FireBeastSet", "firebeast"},
    {"NightingaleSet", "nightingale"},       {"MonolithSet", "monolith"},       {"HanyaoniSet", "hanyaoni"},
    {"DesertDwellerSet", "desertdweller"},
};

// The catalogue: each of its buttons opens a costume's panel above it.
class ExoticPackage : public Screen {
public:
    ExoticPackage(Main& main, Clip content);

private:
    void changePage(int step);
    void openPanel(int index);

    const Clip panelMC = clip["panelMC"];
    const Clip exoticMC = panelMC["exoticMC"];
};

// Sells one costume, which the player's figure is wearing already.
class CostumePanel : public Screen {
public:
    CostumePanel(Main& main, Clip content, QString key);

private:
    void getDataResponse(const Value& reply);
    void onGetFailed(const Value& reply);
    void showCostume();
    void showConfirmation();
    void buyPackage();
    void buyResponse(const Value& reply);
    void onBuyFailed(const Value& reply);

    const QString key;
    const Clip panelMC = clip["panelMC.panelMC"];
    MoneyRow money{
        *this,
        {{"token", panelMC["tokenTxt"], panelMC["getMoreBtn"]}, {"gold", panelMC["goldTxt"], panelMC["getMoreBtn1"]}}};
    TryOnFigure figure{*this, panelMC["char_mc"]};
    Value costumeData;
};
