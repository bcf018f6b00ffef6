/*
 * Declares the panel, whose members are built from one another, so their order matters.
 */
#pragma once

#include "app/kit/MoneyRow.h"
#include "features/talents/SkillTree.h"

// The character's three talents, each a tree in its pot.
class TalentPanel : public Screen {
public:
    explicit TalentPanel(Main& main);

private:
    SkillTree::Setup treeIn(int pot);
    PendingCall askForSkills(std::function<void(const Value& learned)> then);
    void onFirstSkills(const Value& learned);
    void fillUP(int pot, const Value& learned);
    void showSkill(int pot, const TreeSkill& skill);
    void reloadTalentInfo(int pot);
    void leaveFor(const QString& screen);

    // Must stay ahead of `points` and `trees`: members are initialised in the order of
    // declaration, and both read it, the trees through `treeIn`.
    const Clip panelMC = clip["panelMC"];
    MoneyRow points{*this, {{"tp", panelMC["yourBPTxt"], {}}}};
    SkillTree trees[3]{{*this, treeIn(0)}, {*this, treeIn(1)}, {*this, treeIn(2)}};
};
