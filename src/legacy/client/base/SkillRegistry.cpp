/*
 * Makes clips from skill movies that have been loaded and registered before. A getter takes the
 * movie from its list and the movie's name from the game tables, and `skillClip` builds an object
 * of the class with that name, a new one on each call.
 */
#include "legacy/client/base/SkillRegistry.h"

#include "legacy/client/shell/State.h"
#include "legacy/client/utils/Assets.h"

namespace legacy {

namespace {

// Its class has the movie's name, with a capital.
SkillClipPtr skillClip(const LoadedMoviePtr& movie, const Value& movieName, const QString& key)
{
    QString className = movieName.toString();
    // "fireBall" becomes "FireBall". An empty name has no first letter to change.
    if (!className.isEmpty())
        className[0] = className[0].toUpper();
    const MovieObjectPtr made = getAsset(movie, className);
    if (!made)
        return nullptr;
    // If the movie's class is no `SkillClip`, its clip is wrapped in a plain one, whose
    // `playAnimation` does nothing.
    auto clip = std::dynamic_pointer_cast<SkillClip>(made);
    if (!clip)
        clip = std::make_shared<SkillClip>(made->clip);
    clip->skillId = key;
    return clip;
}

} // namespace

SkillClipPtr SkillRegistry::getBloodline(const QString& number) const
{
    // The two keys differ: "bloodline_skill1019" in the table, "skill1019" for the movie.
    const Value skill = the<GameTables>().BLOODLINE_SKILL_DATA["bloodline_skill" + number];
    return skillClip(skillList.value("skill" + number), skill["swf_name"], "skill" + number);
}

SkillClipPtr SkillRegistry::getSenjutsu(const QString& number) const
{
    const Value skill = the<GameTables>().SENJUTSU_SKILL_DATA["senjutsu_skill" + number];
    return skillClip(skillList.value("skill" + number), skill["swf_name"], "skill" + number);
}

SkillClipPtr SkillRegistry::getSkill(const QString& id) const
{
    return skillClip(skillList.value(id), the<GameTables>().SKILL_DATA[id]["swfName"], id);
}

SkillClipPtr SkillRegistry::getClassSkill(const QString& id) const
{
    return skillClip(classSkillList.value(id), the<GameTables>().SKILL_DATA[id]["swfName"], id);
}

Clip SkillRegistry::getSpecialEffect(const QString& key) const
{
    // If both lists have the key, the movie in `skillList` is taken.
    const LoadedMoviePtr movie = hasSkill(key) ? skillList[key] : classSkillList.value(key);
    const MovieObjectPtr effect = movie ? getAsset(movie, "specialEffect") : nullptr;
    return effect ? effect->clip : Clip();
}

} // namespace legacy
