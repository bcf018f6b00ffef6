#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/base/SkillClip.h"

namespace legacy {

// The movies in which skills are performed, each loaded once for all who know the skill. Whoever needs one asks `has…`,
// loads and sets it, and then gets a clip of its own, whose `skillId` is the key. Null if there is none.
//
// Skills, bloodline skills and sage skills share one row of keys, "skill1019"; class skills have their own.
class SkillRegistry : public Member {
public:
    explicit SkillRegistry(Context& context) : Member(context) {}

    SkillClipPtr getBloodline(const QString& number) const; // also those of secret lines
    SkillClipPtr getSenjutsu(const QString& number) const;

    void setSkill(const QString& key, const LoadedMoviePtr& movie) { skillList[key] = movie; }
    SkillClipPtr getSkill(const QString& id) const;
    bool hasSkill(const QString& key) const { return skillList.value(key) != nullptr; }

    bool hasClassSkill(const QString& id) const { return classSkillList.value(id) != nullptr; }
    void setClassSkill(const QString& id, const LoadedMoviePtr& movie) { classSkillList[id] = movie; }
    SkillClipPtr getClassSkill(const QString& id) const;

    Clip getSpecialEffect(const QString& key) const; // what comes with a skill's movie beside its clip

private:
    LoadedMovies skillList, classSkillList;
};

} // namespace legacy
