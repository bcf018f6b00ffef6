#include "server/services/pvp/judge/ActionBar.h"

namespace server::judge {

using namespace combat;

Skills barOf(const CharacterModel& fighter)
{
    const ActionsManager& actions = fighter.actions_manager;
    Skills bar;
    for (const Skills& skills : {actions.character_skills_mc, actions.character_talent_skills_mc,
                                 actions.character_senjutsu_skills_mc, Skills{actions.class_skill}})
        std::ranges::copy_if(skills, std::back_inserter(bar),
                             [](const auto& skill) { return skill && !skill->slot.isEmpty(); });
    return bar;
}

Skills drawSkillsOf(const CharacterModel& fighter, Dice& dice)
{
    constexpr size_t most = 4;
    Skills skills = fighter.actions_manager.character_skills_mc;
    for (size_t drawn = 0; drawn < std::min(most, skills.size()); ++drawn)
        std::swap(skills[drawn], skills[drawn + dice.indexIn(skills.size() - drawn)]);
    skills.resize(std::min(most, skills.size()));
    return skills;
}

int costOf(CharacterModel& fighter, const Skill& skill)
{
    HealthManager& pools = fighter.health_manager;
    switch (skill.kind()) {
    case Skill::Kind::Senjutsu: return pools.getSkillSpAmount(skill.skill_info);
    case Skill::Kind::Talent: return pools.getSkillCpAmount(talentAtLevel(skill.skill_info, fighter.getLevel()));
    default: return pools.getSkillCpAmount(skill.skill_info);
    }
}

bool canPayFor(CharacterModel& fighter, const Skill& skill)
{
    const HealthManager& pools = fighter.health_manager;
    return costOf(fighter, skill) <= (skill.kind() == Skill::Kind::Senjutsu ? pools.current_sp : pools.current_cp);
}

} // namespace server::judge
