#pragma once

#include "app/Screen.h"
#include "features/talents/SkillTree.h"

// What a skill of a tree does at one level.
struct SkillFigures {
    QString name, description;
    QString damage = "0", cost = "0", cooldown = "0";

    bool isPassive() const { return Value(cooldown).toInt() == 0; }
};

// The sheet of one skill, talent or sage: its level beside the next, and the way there. At the top level it only tells.
class UpgradeSheet : public Screen {
public:
    struct Kind {
        QString art, method;
        QString points; // see Price.h
        FailureStyle::Popup refusal;
        int (*costOf)(int level);
        SkillFigures (*figuresAt)(const TreeSkill& skill, int level);
        void (*keepPoints)(const Value& reply); // gets refusals, too
        QString priceText, currentText, nextText, activeText;
    };

    // `changed` runs when the skill has risen, or may have.
    UpgradeSheet(Main& main, const Kind& kind, TreeSkill skill, Main::Action changed);

private:
    void showTopLevel();
    void setInfo();
    void showHead(const SkillFigures& figures);
    void setMaxTrue();
    void askToUpgrade();
    void upgrade();
    void onRefused(const Value& reply);
    void finish();

    const Kind& kind;
    const TreeSkill skill;
    const Main::Action changed;
    const Clip sheet = clip["sheet"], upgradeMC = sheet["upgradeMC"];
    bool isMax = false;
    int target = 0, price = 0;
};
