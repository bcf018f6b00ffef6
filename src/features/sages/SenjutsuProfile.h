#pragma once

#include "app/kit/ClosingSave.h"
#include "app/kit/MoneyRow.h"
#include "features/sages/SageBeads.h"
#include "features/talents/SkillTree.h"

// The character's sage skills, in two views: the beads, on which they are equipped, and the tree, on which they grow.
class SenjutsuProfile : public Screen {
public:
    enum class View { Equip, Upgrade };

    SenjutsuProfile(Main& main, Clip content, View view = View::Equip);

private:
    PendingCall getSkills();
    void onSkills(const Value& reply);
    void showView();
    void showTree();
    void enterTreeFromBeads();
    void showSkill(const TreeSkill& skill);
    void openReset();
    void close();
    void leave();
    void saveBeads(const Main::Action& then);
    void onSaveFailed(const Value& reply);

    const Clip panelMC = clip["panelMC"], equipMC = panelMC["equipMC"], treeMC = panelMC["treeMC"];
    View view;
    bool returnsToEquip = false, isBackFromTree = false;
    ClosingSave save{*this, "your skills", [this] { leave(); }, [this] { destroy(); }};
    Value ofMode, common; // the learned skills
    MoneyRow points{*this, {{"ss", treeMC["txtSs"], {}}}};
    SageBeads beads;
    SkillTree tree;
};
