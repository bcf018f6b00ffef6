#include "app/kit/ItemTexts.h"

#include "Storage/AnimationLibrary.h"
#include "Storage/Character.h"
#include "Storage/Library.h"
#include "Storage/PetInfo.h"
#include "Storage/Reward.h"
#include "Storage/SkillLibrary.h"

namespace {

QString colored(const char* color, const QString& line)
{
    return QString("<font color=\"%1\">%2</font>").arg(color, line);
}

QStringList skillLines(const Value& skill)
{
    return {skill["skill_name"].toString(),
            "(Skill)",
            "",
            "Level " + skill["skill_level"].toString(),
            colored("#ff0000", "Damage: " + skill["skill_damage"].toString()),
            colored("#0000ff", "CP Cost: " + skill["skill_cp_cost"].toString()),
            colored("#ffcc00", "Cooldown: " + skill["skill_cooldown"].toString()),
            "",
            skillDescription(skill)};
}

QStringList itemLines(const QString& kind, const Value& item)
{
    const bool isCounted = kind == "material" || kind == "item" || kind == "essential";
    if (!isCounted && !QStringList{"wpn", "back", "set", "hair", "accessory"}.contains(kind))
        return {};

    QStringList lines{item["item_name"].toString(),
                      kind == "wpn" ? "(Weapon)" : "(" + capitalizeFirstLetter(kind) + ")", "",
                      "Level " + item["item_level"].toString()};
    if (kind == "wpn")
        lines << colored("#ff0000", "Damage: " + item["item_damage"].toString());
    if (isCounted)
        lines << colored("#00cc00", "Owned: " + QString::number(Character.ownedCount(item["item_id"].toString())));
    return lines << "" << item["item_description"].toString();
}

QStringList tooltipLines(const QString& id)
{
    static const QHash<QString, QString> currencies{{"tokens", "(Token)\n%1 Tokens"},
                                                    {"gold", "(Gold)\n%1 Gold"},
                                                    {"tp", "(TP)\n%1 TP"},
                                                    {"xp", "(XP)\n%1 XP"},
                                                    {"ss", "(SS)\n%1 SS"},
                                                    {"prestige", "(Prestige)\n%1 Prestige"},
                                                    {"merit", "(Merit)\n%1 Merit"},
                                                    {"pvp", "(PvP)\n%1 PvP Points"}};
    const QString kind = id.section('_', 0, 0);
    if (currencies.contains(kind))
        return {currencies[kind].arg(id.section('_', 1, 1))};
    if (kind == "emblem")
        return {"(Emblem)", "Emblem"};
    if (kind == "skill" || kind == "sen")
        return skillLines(SkillLibrary.getSkillInfo(id));
    if (kind == "pet") {
        const Value pet = PetInfo.getPetStats(id);
        return {pet["pet_name"].toString(), "(Pet)", "", pet["description"].toString()};
    }
    if (kind == "ani") {
        const Value pose = AnimationLibrary.getAnimation(id);
        return {"(" + capitalizeFirstLetter(pose["category"].toString()) + " Animation)", pose["name"].toString()};
    }
    return itemLines(kind, Library.getItemInfo(id));
}

} // namespace

QString itemTooltip(const QString& id)
{
    return tooltipLines(id).join('\n');
}

QString skillTooltip(const Value& skill)
{
    return skillLines(skill).join('\n');
}

QString skillDescription(const Value& skill)
{
    const int level = std::max(Character.level(), skill["skill_level"].toInt());
    const double amount = classSkillAmount(skill["skill_id"].toString(), level);
    return skill["skill_description"].toString().replace("[valamount]", amount > 0 ? QString::number(amount) : "some");
}

double classSkillAmount(const QString& id, double level)
{
    if (id == "skill_4000")
        return 70 * level - 3200;
    return id == "skill_4004" ? 64 * (level - 60) + 700 : 0;
}

QString getTooltipTextForItem(const QString& id)
{
    static const std::pair<const char*, const char*> currencies[]{
        {"token", "(Tokens) "}, {"gold", "(Golds) "}, {"tp", "(Talent Points) "}};
    for (const auto& [mark, caption] : currencies)
        if (id.contains(mark))
            return caption + id.section('_', 1, 1);

    const auto fill = [](const char* form, const Value& record, auto... fields) {
        return QString(form).arg(record[fields].toString()...);
    };
    if (id.contains("skill_")) {
        const Value skill = SkillLibrary.getSkillInfo(id);
        return fill("%1\n(Skill)\n\nLevel %2\nDamage: %3\nCP Cost: %4\nCooldown: %5\n\n", skill, "skill_name",
                    "skill_level", "skill_damage", "skill_cp_cost", "skill_cooldown") +
               skillDescription(skill);
    }
    if (id.contains("wpn_"))
        return fill("%1\n(Weapon)\n\nLevel %2\nDamage : %3\n\n%4", Library.getItemInfo(id), "item_name", "item_level",
                    "item_damage", "item_description");
    if (id.contains("pet_"))
        return fill("%1\n(Pet)\n\n\n%2", PetInfo.getPetStats(id), "pet_name", "description");

    static const std::pair<const char*, const char*> kinds[]{
        {"back_", "Back Item"}, {"set_", "Clothing"}, {"hair_", "Hairstyle"}, {"accessory_", "Accessory"}};
    QString kind = "Item";
    for (const auto& [mark, caption] : kinds)
        if (id.contains(mark))
            kind = caption;
    return fill(qUtf8Printable("%1\n(" + kind + ")\n\nLevel %2\n\n%3"), Library.getItemInfo(id), "item_name",
                "item_level", "item_description");
}

QString capitalizeFirstLetter(const QString& text)
{
    return text.left(1).toUpper() + text.mid(1);
}

QString whenUsable(const Value& wares)
{
    const std::vector<Reward> all = Reward::parseList(wares, Character.character_gender);
    int needed = 0;
    for (const Reward& ware : all) {
        if (ware.kind == Reward::Kind::Skill)
            needed = std::max(needed, SkillLibrary.getSkillInfo(ware.id)["skill_level"].toInt());
        else if (ware.kind != Reward::Kind::Material && ware.kind != Reward::Kind::Essential)
            needed = std::max(needed, Library.getItemInfo(ware.id)["item_level"].toInt());
    }
    if (Character.level() >= needed)
        return {};
    return QString("\nYou can use %1 from level %2.").arg(all.size() == 1 ? "it" : "all of it").arg(needed);
}

QString countLabel(const QString& reward)
{
    const QString count = reward.section(':', 1, 1);
    return count.isEmpty() ? count : "x" + count;
}

QString ownedLabel(const QString& reward)
{
    return Character.hasSkill(reward) || Character.isItemOwned(reward) ? "Owned" : "";
}
