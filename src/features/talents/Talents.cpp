/*
 * Supplies what the talent screens share: access to the character's three talent places, the
 * building of a talent's tree from the game data and the learned list, and the settings that turn
 * the general upgrade sheet and point shop into those for talents. The replies' points are stored
 * on the character by the small functions that these settings name.
 */
#include "features/talents/Talents.h"

#include "Storage/Character.h"
#include "Storage/GameData.h"
#include "Storage/LearnRequirements.h"
#include "Storage/SkillLevels.h"
#include "platform/data/Numbers.h"

namespace {

// The table's damage and cost count for each level of the character.
SkillFigures talentFiguresAt(const TreeSkill& skill, int level)
{
    const Value record = TalentSkillLevel.getTalentSkillLevels(skill.id, level);
    const auto forCharacter = [&](const char* field) {
        // A table value of 1.5 at character level 41 gives 61.5, shown as 62.
        return QString::number(roundHalfUp(record[field].toNumber() * Character.level()));
    };
    return {.name = skill.name,
            .description = record["talent_skill_description"].toString(),
            .damage = forCharacter("talent_skill_damage"),
            .cost = forCharacter("talent_skill_cp_cost"),
            .cooldown = record["skill_cooldown"].orElse(0).toString()};
}

void keepTalentPoints(const Value& reply)
{
    // A failed reply must not replace the points. On success it has the new total, not a
    // difference.
    if (isSuccess(reply))
        Character.character_tp = reply["current_tp"].toString();
}

void addTalentPack(const PointPacks::Pack&, const Value& reply)
{
    // Price and points both come from the reply, so the pack's own figures serve for display
    // alone.
    Character.addTokens(-reply["price"].toInt64());
    Character.addTp(reply["add"].toInt64());
}

} // namespace

// The pointers lead into the character itself, so writing through one changes the talent there.
// Their order is that of the panel's pots.
std::array<QString*, 3> talentPlaces()
{
    return {&Character.character_talent_1, &Character.character_talent_2, &Character.character_talent_3};
}

std::vector<TreeSkill> talentTree(const QString& talent, int count, const Value& learned)
{
    const auto levelOf = [&](const QString& id) {
        // Both the id and the talent must match, so the same skill learned under another talent
        // counts as level 0 here.
        for (const Value& skill : learned)
            if (skill["item_id"].toString() == id && skill["talent_type"].toString() == talent)
                return skill["item_level"].toInt();
        return 0;
    };
    std::vector<TreeSkill> tree;
    // The data counts places from 1: the first skill of backbone is talent_backbone_skill_1. A
    // missing record still takes up its place, with an empty id if the data has none.
    for (int place = 1; place <= count; ++place) {
        const Value record =
            TalentSkillDescriptions.getTalentSkillDescriptions("talent_" + talent + "_skill_" + QString::number(place));
        TreeSkill skill{
            .id = record["talent_skill_id"].toString(),
            .name = record["talent_skill_name"].toString(),
            .description = record["talent_skill_description"].toString(),
            .links = {record["talent_link_skill_id"].toString(), record["talent_link_skill_id2"].toString()}};
        // Must come before `learn`: an empty link would be looked up as level 0 and lock the skill
        // for good.
        skill.links.removeAll("");
        skill.learn(levelOf);
        tree.push_back(skill);
    }
    return tree;
}

// The sheet spends talent points: the cost comes from the requirements of the level asked for, and
// the figures from the table above.
const UpgradeSheet::Kind TalentLvlUP{
    .art = "TalentLvlUP",
    .method = "TalentService.upgradeSkill",
    .points = "tp",
    .refusal = FailureStyle::Notice,
    .costOf = [](int level) { return TalentLevelLearnRequirements.getSkillRequirements(level)["tp"].toInt(); },
    .figuresAt = talentFiguresAt,
    .keepPoints = keepTalentPoints,
    .priceText = "%1TP",
    .currentText = "Current Level: %1",
    .nextText = "Next Level: %1",
    .activeText = ""};

// The pack's index is sent to the server, so the order here matters. Points include the bonus: the
// second pack asks about 125TP for 100Token, which its caption splits into 100 + 25. The empty
// `chooseText` keeps the button dim until a pack is chosen.
const PointPacks::Kind TalentBoost{
    .art = "TalentBoost",
    .method = "TalentService.buyPackageTP",
    .points = "tp",
    .packs = {{20, 20, "20 TP"}, {125, 100, "100 + 25 TP"}, {250, 200, "200 + 50 TP"}, {600, 400, "400 + 200 TP"}},
    .priceText = "%1 Token",
    .question = "Are you sure that you want to boost %1TP For %2Token",
    .chooseText = "",
    .apply = addTalentPack,
    .thanks = [](const Value& reply) -> QString { return "You have boosted " + reply["add"].toString() + "TP"; }};
