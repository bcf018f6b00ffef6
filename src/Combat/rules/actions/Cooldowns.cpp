// A character's cooldowns: how they run down, and what effects do to them.
#include "Combat/rules/fighters/CharacterModel.h"

namespace combat {
namespace {

// By a negative number of turns it is shortened, though not below 0.
void lengthen(Skill& skill, double turns)
{
    // Examples: cooldown 2 with 3 turns becomes 5, and with -5 becomes 0 instead of -3. Zero turns
    // take the clamped branch, so they leave a cooldown of 0 or more as it is. As turns is a
    // double, callers can negate or add without overflowing an int.
    const int changed = cut(skill.cooldown + turns);
    skill.cooldown = turns > 0 ? changed : std::max(0, changed);
}

void lengthenAll(const Skills& skills, double turns)
{
    for (const auto& skill : skills)
        if (skill)
            lengthen(*skill, turns);
}

void lengthenOfType(const Skills& skills, int type, double turns)
{
    // Unlike lengthenAll(), this doesn't test for empty places, so it may only be given a list
    // without them, such as the equipped skills.
    for (const auto& skill : skills)
        if (skill->type() == type)
            lengthen(*skill, turns);
}

Skills skillsOfEveryKind(const ActionsManager& actions)
{
    // The list is new but its pointers are shared, so a change made through it reaches the
    // character's own skills. Empty places are dropped, which lets a random index always meet a
    // skill. The class skill isn't included.
    Skills all = actions.character_skills_mc;
    for (const Skills* more : {&actions.character_talent_skills_mc, &actions.character_senjutsu_skills_mc})
        std::ranges::copy_if(*more, std::back_inserter(all), [](const auto& skill) { return skill != nullptr; });
    return all;
}

} // namespace

void ActionsManager::countCooldownsDown()
{
    updateSkillsCooldownDisplay(1);
    updateTalentSkillsCooldownDisplay(1);
    updateSenjutsuSkillsCooldownDisplay(1);
}

void ActionsManager::updateSkillsCooldownDisplay(int step)
{
    lengthenAll(character_skills_mc, -step);
    // emplace() starts a fresh list each time, and it receives the ids of the skills that are
    // ready. It has to follow the countdown, so that a skill made ready by this step is already in
    // it.
    QStringList& ready = model.skills_with_cooldown.emplace();
    for (const auto& skill : character_skills_mc)
        if (skill->isReady())
            ready << skill->id;
    fight.controls.actionsChanged(model);
}

// Only talents that stand on an action bar are counted down: a character that the computer plays uses each once.
void ActionsManager::updateTalentSkillsCooldownDisplay(int step)
{
    for (const auto& talent : character_talent_skills_mc) {
        if (!talent || talent->slot.isEmpty())
            continue;
        lengthen(*talent, -step);
        // This flag is what canUseExceptionalSkill() reads, so a step of 0 also brings it up to
        // date.
        if (talent->id == EXCEPTIONAL_TALENT)
            can_use_talent_skill = talent->isReady();
    }
    fight.controls.actionsChanged(model);
}

void ActionsManager::updateSenjutsuSkillsCooldownDisplay(int step)
{
    lengthenAll(character_senjutsu_skills_mc, -step);
    fight.controls.actionsChanged(model);
}

void ActionsManager::showCooldownChange(const QString& text, bool petAware)
{
    fight.showEffectInfo(model.place, text, petAware);
    // A step of 0 changes no running cooldown, but rebuilds the list of ready skills and refreshes
    // the action bar.
    updateSkillsCooldownDisplay(0);
}

void ActionsManager::rewindCooldown(int turns, bool skills, bool talents)
{
    if (skills)
        lengthenAll(character_skills_mc, -double(turns));
    if (talents)
        lengthenAll(character_talent_skills_mc, -double(turns));
    showCooldownChange(QString("Rewind Cooldown %1").arg(turns), false);
}

void ActionsManager::reduceRandomSkillCoolDown(int turns)
{
    const size_t count = character_skills_mc.size();
    // Draws until it meets a skill that is cooling down, at most once more than there are skills:
    // five draws for four. Ready skills can be drawn repeatedly, so it may end without a change.
    // An empty list makes no draw.
    for (size_t draw = 0; count > 0 && draw <= count; ++draw)
        if (Skill& skill = *character_skills_mc[fight.dice.indexIn(count)]; !skill.isReady())
            return lengthen(skill, -double(turns));
}

void ActionsManager::increaseSkillTypeCds(int turns, int element)
{
    constexpr const char* names[] = {"Wind", "Fire", "Lightning", "Earth", "Water"};
    lengthenOfType(character_skills_mc, element, turns);
    // An element outside Wind to Water takes index 0, which keeps the lookup inside the array.
    showCooldownChange(
        QString("%1 +%2 CD").arg(names[element >= Wind && element <= Water ? element - Wind : 0]).arg(turns));
}

void ActionsManager::viceRapidCooldown(int turns, const QString& text)
{
    lengthenAll(character_skills_mc, turns);
    showCooldownChange(text);
}

void ActionsManager::setCooldown(int turns, const QString& skillId)
{
    // The turns are added to the present cooldown rather than replacing it, and every equipped
    // skill with this id is changed.
    for (const auto& skill : character_skills_mc)
        if (skill->id == skillId)
            lengthen(*skill, turns);
    showCooldownChange("+ Cooldown ");
}

void ActionsManager::rapidGenjutusuCooldown(int turns)
{
    lengthenOfType(character_skills_mc, Genjutsu, -double(turns));
    showCooldownChange("Genjutsu Cooldown!");
}

void ActionsManager::reduceElementSkillsCD(int turns, int type)
{
    // Type 0 stands for no change at all.
    if (type != 0)
        lengthenOfType(character_skills_mc, type, -double(turns));
}

void ActionsManager::randomOblivion(int turns, const QString& text)
{
    if (character_skills_mc.empty())
        return;
    // The draw is over all equipped skills, ready or not. The test above keeps an index from being
    // drawn out of nothing, and then no text is shown either.
    lengthen(*character_skills_mc[fight.dice.indexIn(character_skills_mc.size())], turns);
    showCooldownChange(text, false);
}

void ActionsManager::setCooldownFromEffect(int turns, const QString& text)
{
    // One turn more than given: with 2, a skill at 0 goes to 3, of which 2 are left after its next
    // countdown.
    lengthenAll(skillsOfEveryKind(*this), turns + 1.0);
    showCooldownChange(text);
}

void ActionsManager::setSingleCooldownFromEffect(int turns, const QString& text)
{
    const Skills all = skillsOfEveryKind(*this);
    if (all.empty())
        return;
    // The draw is scaled to the list: 0.37 with ten skills gives index 3. It must be below 1 to
    // stay inside.
    lengthen(*all[floorOf(fight.dice.random() * double(all.size()))], turns + 1.0);
    showCooldownChange(text);
}

} // namespace combat
