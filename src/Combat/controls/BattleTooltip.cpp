#include "Combat/controls/BattleTooltip.h"

#include "Combat/Battle.h"
#include "Combat/field/Figures.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Storage/SkillLibrary.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/ToolTip.h"
#include "multiplayer/battle/CharacterModelBase.h"
#include "platform/display/Stage.h"

using combat::CharacterModel;

namespace {

constexpr int skillsGivenAway = 4;

struct ValueLine {
    const char* color;
    const char* label;

    QString operator()(const Value& value) const
    {
        return QString("<font color=\"%1\">%2%3</font>").arg(color, label, value.orElse(0).toString());
    }
};

constexpr ValueLine damageLine{"#ff0000", "Damage: "}, cpLine{"#0000ff", "CP Cost: "}, spLine{"#ff5300", "SP Cost: "},
    cooldownLine{"#ffcc00", "Cooldown: "};

QString skillCard(const Value& name, const QString& kind, const QStringList& values, const Value& description)
{
    const QString numbers = values.isEmpty() ? QString() : values.join('\n') + "\n\n";
    return name.toString() + "\n(" + kind + ")\n\n" + numbers + description.toString();
}

QString plainSkillCard(CharacterModel& owner, const Value& skill)
{
    static const QHash<int, QString> kinds{{1, "Wind"},  {2, "Fire"},     {3, "Lightning"}, {4, "Earth"},
                                           {5, "Water"}, {6, "Taijutsu"}, {7, "Genjutsu"},  {10, "Special Class"}};
    return skillCard(skill["skill_name"], kinds.value(skill["skill_type"].toInt(), "Skill"),
                     {"Level: " + skill["skill_level"].toString(), damageLine(skill["skill_damage"]),
                      cpLine(owner.health_manager.getSkillCpAmount(skill)), cooldownLine(skill["skill_cooldown"])},
                     skill["skill_description"]);
}

QString talentCard(CharacterModel& owner, const QString& id, bool isPassive)
{
    const Value talent = combat::talentAtLevel(owner.talent(id), owner.getLevel());
    const QStringList values{damageLine(talent["talent_skill_damage"]),
                             cpLine(owner.health_manager.getSkillCpAmount(talent)),
                             cooldownLine(talent["skill_cooldown"])};
    return skillCard(talent["talent_skill_name"], isPassive ? "Passive Skill" : "Talent Skill",
                     isPassive ? QStringList() : values, talent["talent_skill_description"]);
}

QString sageCard(const Value& skill)
{
    const QString kind = skill["type"] == "toad"    ? "Toad Senjutsu"
                         : skill["type"] == "snake" ? "Snake Senjutsu"
                                                    : "Senjutsu";
    return skillCard(skill["name"], kind,
                     {damageLine(skill["damage"]), spLine(skill["sp_cost"]), cooldownLine(skill["cooldown"])},
                     skill["description"]);
}

QString withAmount(QString description, qint64 amount)
{
    const QString mark = "[valamount]";
    const qsizetype place = description.indexOf(mark);
    return place < 0 ? description : description.replace(place, mark.size(), QString::number(amount));
}

QString classCard(CharacterModel& owner, const QString& id)
{
    const Value skill = SkillLibrary.getSkillInfo(id);
    const double level = owner.getLevel();
    const combat::Fighter* target = owner.fight.targetOf(combat::Team::Player);
    QString description = skill["skill_description"].toString();
    if (id == combat::MEDICAL_CLASS) {
        description = withAmount(description, combat::cut(classSkillAmount(id, level)));
    } else if (id == combat::SURPRISE_ATTACK_CLASS && target) {
        const combat::HealthManager& pools = target->health_manager;
        description =
            withAmount("Ignore target status. According to character's level and target remaining HP, this skill will "
                       "deal [valamount] damage. Used once only in each battle.",
                       combat::floorOf(classSkillAmount(id, level) * pools.current_hp / std::max(1, pools.getMaxHP())));
    }
    return skillCard(skill["skill_name"], "Special Class", {}, description);
}

QString cardOf(CharacterModel& owner, const QString& id, BattleTooltip::Kind kind)
{
    switch (kind) {
    case BattleTooltip::Talent: return talentCard(owner, id, false);
    case BattleTooltip::PassiveTalent: return talentCard(owner, id, true);
    case BattleTooltip::Class: return classCard(owner, id);
    case BattleTooltip::Sage: return sageCard(owner.senjutsu(id));
    case BattleTooltip::Plain: break;
    }
    return plainSkillCard(owner, SkillLibrary.getSkillInfo(id));
}

QString poolInThousands(int current, int maximum)
{
    const auto shortened = [](int amount) {
        return amount > 10000 ? QString::number(amount / 1000.0, 'f', 1) + 'k' : QString::number(amount);
    };
    return shortened(current) + '/' + shortened(maximum);
}

} // namespace

BattleTooltip::BattleTooltip(Battle& battle) : battle(battle)
{
    scope.on(Stage::current().root, Event::Click, [this](Event&) { hideTooltip(); });
}

void BattleTooltip::explain(const Clip& slot, CharacterModel& owner, const QString& skillId, Kind kind)
{
    scope.on(slot, Event::RollOver,
             [this, &owner, skillId, kind](Event& event) { showTooltip(event.current, owner, skillId, kind); });
    scope.on(slot, Event::RollOut, [this](Event&) { hideTooltip(); });
}

void BattleTooltip::showTooltip(const Clip& slot, CharacterModel& owner, const QString& skillId, Kind kind)
{
    if (kind == Class && skillId == combat::INTELLIGENCE_CLASS) {
        for (combat::Fighter* enemy : owner.fight.enemy_team_players)
            showEnemy(slot.parent().numbered("enemyMcInfo_", enemy->place.slot), *enemy);
        return;
    }
    showsText = true;
    battle.main.tooltip().show(cardOf(owner, skillId, kind), {.fixedWidth = 350, .isTitled = true}, slot);
}

void BattleTooltip::hideTooltip()
{
    for (const Clip& panel : std::exchange(enemyPanels, {}))
        panel.hide();
    if (std::exchange(showsText, false))
        battle.main.tooltip().hide();
}

void BattleTooltip::showEnemy(const Clip& panel, combat::Fighter& enemy)
{
    const combat::HealthManager& pools = enemy.health_manager;
    enemyPanels.push_back(panel);
    panel.show();
    panel["txt_hp"].setText(poolInThousands(pools.current_hp, pools.getMaxHP()));
    panel["txt_cp"].setText(poolInThousands(pools.current_cp, pools.max_cp));
    for (int place = 0; place < skillsGivenAway; ++place) {
        const Clip slot = panel.numbered("skill_", place + 1);
        slot.hide();
        if (enemy.isCharacter())
            handleRandomSkill(*enemy.asCharacter(), slot, place);
    }
    panel["plate"].gotoAndStop(panel["skill_1"].isVisible() ? "skills" : "pools");
}

// Which skills an enemy gives away is drawn once a battle.
void BattleTooltip::handleRandomSkill(CharacterModel& enemy, const Clip& slot, int place)
{
    const combat::Skills& skills = enemy.actions_manager.character_skills_mc;
    std::vector<int>& order = random_skills[enemy.place.slot];
    if (order.empty())
        order = CharacterModelBase::getRandomSequence(0, int(skills.size()) - 1);
    if (place >= std::ssize(order))
        return;

    const combat::Skill& skill = *skills[order[place]];
    slot.show();
    slot["cdTxt"].setText(skill.isReady() ? QString() : QString::number(skill.cooldown));
    if (const Clip icon = slot["holder"].childCount() == 0 ? battle.figures().iconOf(skill.id) : Clip())
        slot["holder"].add(icon);
}
