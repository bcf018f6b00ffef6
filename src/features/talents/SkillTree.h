#pragma once

#include "app/kit/ScreenPart.h"

// A skill in its place on a talent's or a sage mode's tree.
struct TreeSkill {
    static constexpr int topLevel = 10;
    static constexpr int linkLevel = 5; // which the skills that it hangs from must have before it can rise

    QString id; // empty for a place that the game data doesn't describe
    QString name, description;
    QStringList links;
    int level = 0;
    int lowestLink = topLevel; // the level of the least learned of those

    // Takes both levels from what the character has learned, 0 for what it hasn't: a link may lead off the tree.
    void learn(const std::function<int(const QString& id)>& levelOf);
    bool canLvlUP() const { return lowestLink >= linkLevel; }
};

// Where each skill stands: y is its tier, from 0 at the root, and x counts in half columns. Tiers lie on each other as
// bricks do, so that a skill never stands straight above one of the tier below.
std::vector<QPoint> layOutTree(const std::vector<TreeSkill>& tree);

// A tree that takes its shape from its skills' links, and grows with their levels. Its art is a `skill-tree`.
class SkillTree : public ScreenPart {
public:
    struct Setup {
        Clip art;
        std::function<QString(const TreeSkill&)> tooltip;
        // For a skill that can rise, or is at the top. Without it the tree is a shop's: in full leaf, with no levels.
        std::function<void(const TreeSkill&)> open;
        QString unlearned = "Lv. 0/10";
    };

    SkillTree(Screen& screen, Setup setup);

    void show(std::vector<TreeSkill> tree);

private:
    Clip slotAt(size_t place) const { return setup.art.find("skill_" + QString::number(place)); }
    Clip leavesAt(size_t place) const { return setup.art.numbered("leaves_", int(place)); }
    bool isGrown(const TreeSkill& skill) const { return !setup.open || skill.level > 0; }
    void arrange();
    void drawWood(const std::vector<QPoint>& spots);
    void fill(size_t place);

    const Setup setup;
    size_t places = 0; // of the art
    std::vector<TreeSkill> skills;
};
