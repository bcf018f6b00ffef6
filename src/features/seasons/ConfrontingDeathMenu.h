#pragma once

#include "features/seasons/SeasonMenu.h"

// An event with a story: one heart buys a run of two battles between three scenes. It sells its skills itself.
class ConfrontingDeathMenu : public SeasonMenu {
public:
    ConfrontingDeathMenu(Main& main, Clip content);

private:
    void initUI() override;
    void reloadPages() override;
    void onStartEventAmf(const SeasonBoss& boss, const Value& reply) override;
    void openBossDetail();

    void openTraining();
    void showOffer(const Clip& row, int index);
    void showConfirmationSkill(int index);
    void buyPackage(int index, const Price& price);
    void buyResponse(int index, const Value& reply);
    QString skillOf(int index) const { return training[index]["id"].toString(); }

    const Clip bossDetailMc = panelMC["bossDetailMc"], trainingMC = panelMC["trainingMC"];
    const Value training = record["training"]; // a later skill takes the place of the first
    SkillPreview trainingPreview{*this, trainingMC["previewMC"]};
};
