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
    void onReset();
    void onCaughtUp();
    void onResetFailed(const Value& reply);

    const ResetKind& kind;
    const Clip confirmationMc = clip["confirmationMc"];
    // As the tags show them. The player's state may move on beneath, and a place then holds something else.
    const QStringList held = kind.held();
    QList<int> chosen; // places, in the order of the clicks
    MoneyRow money;
    SupplyBox seals;
};
