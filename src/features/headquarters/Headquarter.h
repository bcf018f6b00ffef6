/*
 * Each paper has an opener that openPaper reaches by the tab's number; the converter and the code
 * entry add a method that sends the request and one that takes its success.
 */
#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/lists/Tabs.h"

// The Postmaster's counter: the player's papers, gold for tokens, and gifts for codes.
class Headquarter : public Screen {
public:
    Headquarter(Main& main, Clip content);

private:
    void openPaper(int tab);
    void showPaper(const Clip& paper, const QString& remark);

    void initUI();
    void showClassAndElements();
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

    // Must stay above `money` and `papers`: members are built in the order declared, and both of
    // those read these clips.
    const Clip panelMC, cardMC, convertMC, redeemMC;

    MoneyRow money{*this, {{"gold", cardMC["goldTxt"]}, {"token", cardMC["tokenTxt"]}}};
    Tabs papers{*this,
                {.tabs = namedClips(panelMC, {"btn_info", "btn_convert", "btn_redeem"}),
                 .chosen = [this](int tab) { openPaper(tab); }}};
};
