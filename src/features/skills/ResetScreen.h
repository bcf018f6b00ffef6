#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/SupplyBox.h"
#include "features/skills/ResetKinds.h"

// Undoes a choice of training, for seals: the player drops what is to go into the basin, and types a word to confirm.
class ResetScreen : public Screen {
public:
    ResetScreen(Main& main, Clip content, const ResetKind& kind);

private:
    Clip tag(int place) const { return clip["secretMc"].numbered("skill_", place + 1); }
    void loadBasicData();
    void choose(int place);
    void showChoice();
    void removeSelectedSkill();

    void buyItem();
    void buyMaterialRes(int quantity, const Value& reply);

    void confirmation();
    void resetAmf();
    void onReset(const Value& reply);
    void onResetFailed(const Value& reply);

    const ResetKind& kind;
    const Clip confirmationMc = clip["confirmationMc"];
    QList<int> chosen; // places, in the order of the clicks
    MoneyRow money;
    SupplyBox seals;
};
