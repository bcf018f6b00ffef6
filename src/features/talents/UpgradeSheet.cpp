/*
 * Shows one skill at its present level beside a target level, and buys the way between them with
 * points. The constructor wires the buttons and picks one of two views: the top level alone, or
 * current and next with a price. setInfo() works out the target and the price, which the question
 * to the player then quotes, so it runs again whenever the mode or the balance changes. An
 * accepted upgrade closes the sheet and then calls `changed`; a refused one leaves it open with
 * fresh figures.
 */
#include "features/talents/UpgradeSheet.h"

#include "app/kit/Price.h"

namespace {

void showLevelColumn(const Clip& column, const QString& heading, const SkillFigures& figures)
{
    column["levelTxt"].setText(heading);
    column["damageTxt"].setText(figures.damage);
    column["costTxt"].setText(figures.cost);
    column["cooldownTxt"].setText(figures.cooldown);
    column["descTxt"].setText(figures.description);
}

} // namespace

UpgradeSheet::UpgradeSheet(Main& main, const Kind& kind, TreeSkill shown, Main::Action changed)
    : Screen(main, kind.art), kind(kind), skill(std::move(shown)), changed(std::move(changed))
{
    failures.refusal = kind.refusal;
    onClick(sheet["btnClose"], &UpgradeSheet::destroy);
    onClick(upgradeMC["btnTrain"], &UpgradeSheet::askToUpgrade);
    onClick(upgradeMC["btnTrainMax"], &UpgradeSheet::setMaxTrue);
    reloadWith(&UpgradeSheet::finish);

    icons.loadIconSWF("skills", skill.id, sheet["holder"]);
    sheet["skillDescTxt"].setText(skill.description);
    const bool isAtTop = skill.level >= TreeSkill::topLevel;
    sheet["topMC"].setVisible(isAtTop);
    upgradeMC.setVisible(!isAtTop);
    isAtTop ? showTopLevel() : setInfo();
}

void UpgradeSheet::showTopLevel()
{
    const SkillFigures top = kind.figuresAt(skill, TreeSkill::topLevel);
    showHead(top);
    showLevelColumn(sheet["topMC"], "Level 10", top);
}

// One level, whatever it costs; in max mode as many as the points pay for, which may be none.
void UpgradeSheet::setInfo()
{
    target = skill.level;
    price = 0;
    const auto isNextWanted = [this] {
        return isMax ? price + kind.costOf(target + 1) <= balanceOf(kind.points) : target == skill.level;
    };
    // In normal mode this runs once, as the target then differs from the level. In max mode, at
    // level 1 with 6 points and next costs of 2, 3 and 4, it stops at level 3 for 5 points, since
    // 5 + 4 is more than 6.
    while (target < TreeSkill::topLevel && isNextWanted())
        price += kind.costOf(++target);

    // The target stays 0 when a skill at level 0 can't be paid for in max mode; the head then
    // takes its figures from level 1.
    showHead(kind.figuresAt(skill, std::max(target, 1)));
    showLevelColumn(upgradeMC["current"], kind.currentText.arg(skill.level), kind.figuresAt(skill, skill.level));
    showLevelColumn(upgradeMC["next"], kind.nextText.arg(target), kind.figuresAt(skill, target));
    upgradeMC["pointsTxt"].setText(kind.priceText.arg(balanceOf(kind.points)));
    upgradeMC["priceTxt"].setText(kind.priceText.arg(price));
    upgradeMC["btnTrainMax.txt"].setText(isMax ? "Normal" : "Upgrade Max");
}

void UpgradeSheet::showHead(const SkillFigures& figures)
{
    sheet["skillNameTxt"].setText(figures.name);
    sheet["passiveTxt"].setText(figures.isPassive() ? "(Passive Skill)" : kind.activeText);
}

void UpgradeSheet::setMaxTrue()
{
    isMax = !isMax;
    setInfo();
}

void UpgradeSheet::askToUpgrade()
{
    confirm(
        QString("Are you sure want to use %1 %2 to Upgrade %3 to level %4")
            .arg(QString::number(price), kind.points.toUpper(), sheet["skillNameTxt"].text(), QString::number(target)),
        &UpgradeSheet::upgrade);
}

void UpgradeSheet::upgrade()
{
    // Only the skill and the mode are sent, not the target or the price that the player was shown.
    change(kind.method, asPlayer(skill.id, isMax ? 1 : 0), kind.keepPoints, [this] {
        finish();
    }).otherwise(&UpgradeSheet::onRefused);
}

void UpgradeSheet::onRefused(const Value& reply)
{
    // The points are kept before the redraw, because setInfo() reads the balance for the texts
    // and, in max mode, for the target.
    kind.keepPoints(reply);
    main.refreshHud();
    setInfo();
    reportFailure(main, reply, failures);
}

void UpgradeSheet::finish()
{
    destroy();
    changed();
}
