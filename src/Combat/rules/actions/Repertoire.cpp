// Which skills a character brings to a battle, and where on its action bar they stand.
#include "Combat/rules/Tables.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/flow/FollowUps.h"

namespace combat {

// A talent without a cooldown works by itself; the revival talent is the exception, whatever its
// cooldown says.
bool talentPassive(const QString& talentId, const Value& levelRecord)
{
    return levelRecord.isRecord() && talentId != REVIVAL_TALENT && levelRecord["skill_cooldown"].toInt() == 0;
}

ActionsManager::ActionsManager(CharacterModel& model) : model(model), fight(model.fight) {}

bool ActionsManager::isMainPlayerOrControllable() const
{
    return fight.isMainPlayerOrControllable(model.place);
}

QStringList ActionsManager::skillsToLoad() const
{
    QStringList ids = model.character_manager.getEquippedSkills();
    for (const auto& talent : model.character_manager.getTalentsSkills())
        ids << talent.id;
    ids << model.character_info["character_class"].toString();
    for (const Passive& sageSkill : senjutsuToLoad())
        ids << sageSkill.item_id;
    // The class may be an empty text, and the same id can come from several of the lists; the
    // first place of each is kept.
    ids.removeAll("");
    ids.removeDuplicates();
    return ids;
}

// The passive ones that it has learned, then those that it has equipped.
std::vector<ActionsManager::Passive> ActionsManager::senjutsuToLoad() const
{
    const CharacterManager& character = model.character_manager;
    std::vector<Passive> wanted;
    for (const auto& [id, level] : character.getSenjutsuSkills())
        if (const Value record = model.senjutsu(id); record.isRecord() && record["cooldown"].toInt() == 0)
            wanted.push_back({id, level});
    // The opposite test of cooldown to the loop above, so a skill that is both learned and
    // equipped can't be listed twice.
    for (const QString& id : character.getEquippedSenjutsuSkills())
        if (model.senjutsu(id)["cooldown"].toInt() != 0)
            wanted.push_back({id, character.getSenjutsuLevel(id)});
    return wanted;
}

// Sorts the character's skills into the active and passive lists, with artOf telling what art
// there is for each id. The order of the calls is the order in which skills enter the lists and
// take slots on the bar.
void ActionsManager::init(const std::function<Art(const QString&)>& artOf)
{
    for (const QString& id : model.character_manager.getEquippedSkills())
        if (!id.isEmpty() && artOf(id) == Art::Animated)
            addEquippedSkill(id);
    for (const auto& [id, level] : model.character_manager.getTalentsSkills())
        addTalent({id, level}, artOf(id));
    class_skill_id = model.character_info["character_class"].toString();
    if (!class_skill_id.isEmpty())
        addClassSkill(artOf(class_skill_id));
    for (const Passive& sageSkill : senjutsuToLoad())
        addSenjutsu(sageSkill, artOf(sageSkill.item_id));

    // Comes after the lists are filled, so that the reload and the controls find them complete.
    all_loaded = true;
    model.reloadInfo();
    fight.controls.actionsChanged(model);
}

// "" if all are taken, or if there is no bar.
QString ActionsManager::freeSlot(const Skills& skills, const QString& prefix, int first, int count) const
{
    // Slots are handed out without gaps, so the number taken gives the next one: with "se_", first
    // 4 and one taken, it is "se_5". Talent lists contain null entries, which must be skipped.
    const auto taken =
        std::ranges::count_if(skills, [&](const auto& skill) { return skill && skill->slot.startsWith(prefix); });
    return isMainPlayerOrControllable() && taken < count ? prefix + QString::number(first + taken) : QString();
}

void ActionsManager::addEquippedSkill(const QString& id)
{
    const auto skill = std::make_shared<Skill>(id, fight.tables.SkillLibrary.getSkillInfo(id));
    // A ninth skill finds no free slot but is still added to the list.
    skill->slot = freeSlot(character_skills_mc, "skill_", 0, 8);
    character_skills_mc.push_back(skill);
}

void ActionsManager::addTalent(const Passive& learned, Art art)
{
    const QString& id = learned.item_id;
    const Value record = model.talent(id);
    const bool isPassive =
        art == Art::IconOnly || id == EYE_OF_MIRROR || id == UNYIELDING_SAINT || talentPassive(id, record);
    // A passive talent is never played, so it may lack art; an active one may not.
    if (!record.isRecord() || (art == Art::Missing && !isPassive))
        return;

    // Secret talents keep their distance from the bloodline's in the list.
    Skills& talents = character_talent_skills_mc;
    const bool isSecret = record["type"] == "secret";
    // Pads with null pointers: a size of 0 becomes 1, 1 becomes 2, and 2 or 3 becomes 4. Whoever
    // walks this list must expect nulls. It happens before the passive check below, so a passive
    // secret talent pads the list too.
    if (isSecret && talents.size() < 4)
        talents.resize(talents.size() + (talents.size() == 2 ? 2 : 1));

    if (isPassive)
        return character_talent_passive_skills_mc.push_back(learned);
    const auto talent = std::make_shared<Skill>(id, record);
    // Secret talents take se_4 to se_7 and the others bl_0 to bl_3, so the two groups never
    // compete for a slot.
    talent->slot = isSecret ? freeSlot(talents, "se_", 4, 4) : freeSlot(talents, "bl_", 0, 4);
    talents.push_back(talent);
}

void ActionsManager::addClassSkill(Art art)
{
    // Both flags are set before the art is looked at, so they hold even if the class has none.
    can_use_class_skill = class_skill_id != INTELLIGENCE_CLASS;
    can_use_talent_skill = true;
    if (art == Art::Missing)
        return;
    specialclass_icon = std::make_shared<Skill>(class_skill_id, fight.tables.SkillLibrary.getSkillInfo(class_skill_id));
    if (isMainPlayerOrControllable())
        specialclass_icon->slot = "btnClassSkill_1";
    if (art != Art::Animated)
        return;
    // The icon and the skill are one shared object, so a cooldown started on either shows on both.
    // Without animated art there is an icon but no class_skill.
    class_skill = specialclass_icon;
    // This class begins the battle with its skill cooling down.
    if (class_skill_id == HEAVY_ATTACK_CLASS)
        class_skill->handleCooldown();
}

void ActionsManager::addSenjutsu(const Passive& learned, Art art)
{
    const Value record = model.senjutsu(learned.item_id);
    if (record["cooldown"].toInt() == 0)
        return character_senjutsu_passive_skills_mc.push_back(learned);
    if (art == Art::Missing)
        return;
    const auto skill = std::make_shared<Skill>(learned.item_id, record);
    skill->slot = freeSlot(senjutsu_icons, "senjutsu_", 0, 8);
    senjutsu_icons.push_back(skill);
    // A null stands in for a skill that has an icon but can't be played, which keeps this list in
    // step with senjutsu_icons: the same index means the same skill in both.
    character_senjutsu_skills_mc.push_back(art == Art::Animated ? skill : nullptr);
}

} // namespace combat
