#include "features/sages/Sages.h"

#include "Storage/Character.h"
#include "Storage/LearnRequirements.h"
#include "Storage/SenjutsuSkillDescriptions.h"
#include "Storage/SkillLevels.h"

namespace {

void keepSagePoints(const Value& reply)
{
    if (!reply["ss"].isNone())
        Character.character_ss = reply["ss"].toInt64();
    else if (isSuccess(reply))
        Character.character_ss = std::max<qint64>(0, Character.character_ss - reply["spent_ss"].toInt64());
}

void addSagePack(const PointPacks::Pack& pack, const Value& reply)
{
    Character.account_tokens = reply["tokens"].orElse(Character.account_tokens - pack.tokens).toInt64();
    Character.character_ss = reply["ss"].toInt64();
}

} // namespace

std::vector<TreeSkill> sageTree(const QString& type, const Value& learned)
{
    const auto levelOf = [&](const QString& id) {
        for (const Value& skill : learned)
            if (skill["id"] == id)
                return skill["level"].toInt();
        return 0;
    };
    std::vector<TreeSkill> tree;
    for (int place = 1;; ++place) {
        const Value record = SenjutsuSkillDescriptions.getSenjutsuSkillDescriptions("senjutsu_" + type + "_skill_" +
                                                                                    QString::number(place));
        if (!record.isRecord())
            return tree;
        TreeSkill skill{.id = record["id"].toString(),
                        .name = record["name"].toString(),
                        .description = record["description"].toString(),
                        .links = {record["link1"].toString(), record["link2"].toString()}};
        skill.links.removeAll("");
        skill.learn(levelOf);
        tree.push_back(skill);
    }
}

SkillFigures sageFiguresAt(const TreeSkill& skill, int level)
{
    const Value record = SenjutsuSkillLevel.getSenjutsuSkillLevels(skill.id, level);
    return {.name = record["name"].orElse(skill.name).toString(),
            .description = record["description"].toString(),
            .damage = record["damage"].orElse(0).toString(),
            .cost = record["sp_cost"].orElse(0).toString(),
            .cooldown = record["cooldown"].orElse(0).toString()};
}

QString sageSkillTooltip(const TreeSkill& skill)
{
    if (skill.level == 0)
        return "<b>" + skill.name + "</b>\n\n" + skill.description;
    const SkillFigures figures = sageFiguresAt(skill, skill.level);
    return QString("<b>%1</b>\n(Senjutsu Skill)\n\nLevel: %2\nDamage: <font color=\"#ff0000\">%3</font>\n"
                   "SP Cost: <font color=\"#ff5300\">%4</font>\nCooldown: <font color=\"#666666\">%5</font>\n\n%6")
        .arg(figures.name, QString::number(skill.level), figures.damage, figures.cost, figures.cooldown,
             figures.description);
}

const UpgradeSheet::Kind SenjutsuLvlUP{
    .art = "SenjutsuLvlUP",
    .method = "SenjutsuService.upgradeSkill",
    .points = "ss",
    .refusal = FailureStyle::Toast,
    .costOf = [](int level) { return SenjutsuLevelLearnRequirements.getSkillRequirements(level)["ss"].toInt(); },
    .figuresAt = sageFiguresAt,
    .keepPoints = keepSagePoints,
    .priceText = "%1 SS",
    .currentText = "Level %1",
    .nextText = "Level %1",
    .activeText = "(Active Skill)"};

const PointPacks::Kind SenjutsuBoost{
    .art = "SenjutsuBoost",
    .method = "SenjutsuService.buyPackageSS",
    .points = "ss",
    .packs = {{10, 20, "10 SS"}, {55, 100, "55 SS"}, {120, 200, "120 SS"}, {250, 400, "250 SS"}},
    .priceText = "%1",
    .question = "Are you sure want to buy %1 SS for %2 tokens",
    .chooseText = "Select a package before convert",
    .apply = addSagePack,
    .thanks = [](const Value& reply) { return reply["result"].toString(); }};
