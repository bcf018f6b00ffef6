#pragma once

#include "app/Screen.h"

// The Postmaster's counter: the player's papers, gold for tokens, and gifts for codes.
class Headquarter : public Screen {
public:
    Headquarter(Main& main, Clip content);

private:
    void initUI();
    void showClassAndElements();
    void showMoney();
    void showPaper(const Clip& paper, const QString& remark);
    void infoProfile();
    void openAcademy();

    void convertGold();
    void convertToGold();
    void resetConverter();
    void previewConversion(qint64 tokens);
    void convertAmf();
    void convertRes(const Value& reply);

    void openRedeem();
    void redeemAmf();
    void redeemRes(const Value& reply);

    const Clip panelMC, cardMC, convertMC, redeemMC;
    bool redeemBusy = false;
};
