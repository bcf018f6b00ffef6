// What a character can do: the skills that it has equipped, with the clips in which they are performed.
#include "legacy/client/base/SkillRegistry.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/CharacterMovies.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/State.h"
#include "platform/time/Scope.h"

namespace legacy {

namespace {

// In the place of a skill whose movie couldn't be had. It shows nothing, but it strikes and it ends, and so the battle
// goes on.
class UnseenSkill : public SkillClip {
public:
    explicit UnseenSkill(const QString& id) { skillId = id; }

    void setAttackHitCB(const Told& told) override { hit = told; }
    void setActionFinishCB(const Told& told) override { finished = told; }
    // Hands both calls to the scope instead of making them here, the hit before the end. The
    // callbacks are copied into the lambda, so they must have been set before this is called.
    void playAnimation(const Value& /*action*/, const TargetPoint& /*target*/) override
    {
        scope.after(0, [hit = hit, finished = finished] {
            hit();
            finished();
        });
    }

private:
    Told hit, finished;
    Scope scope;
};

// Gives each skill a clip, so the clip lists have no gaps. `playSkill` relies on that: it takes
// the slot of an id and uses it as the index of the clip.
SkillClipPtr orUnseen(const SkillClipPtr& clip, const QString& id)
{
    return clip ? clip : std::make_shared<UnseenSkill>(id);
}

} // namespace

// ---- The equipped ones

void Character::setSkillList(const Value& ids, const Done& done)
{
    // None takes away the skills and their clips alike; an empty list, in contrast, is stored
    // below and goes through the loading.
    if (ids.isNone()) {
        updateData(DBCharacterData::SKILLS, nullptr);
        skillSwfArr.clear();
        return;
    }
    const Value known = the<GameTables>().SKILL_DATA;
    const auto canBeEquipped = [&](const Value& id) {
        return known.has(id.toString()) && known[id.toString()]["special_class"].toInt() == 0;
    };
    // One id that is known and belongs to no special class is enough for the whole list to be
    // taken as it is. If no id fits, the former list stays, and the movies are loaded for that
    // one.
    if (ids.isEmpty() || std::ranges::any_of(ids, canBeEquipped))
        updateData(DBCharacterData::SKILLS, ids);
    loadSkillMovies(done);
}

void Character::removeEquippedSkill(const QString& id)
{
    Value equipped = getData(DBCharacterData::SKILLS);
    if (const Value* found = std::ranges::find(equipped, Value(id)); found != equipped.end())
        equipped.removeAt(int(found - equipped.begin()));
}

// Each id is kept once, as slots are found with `indexOf`, which would not get to a second entry.
void Character::setClassSkillListArr(const QString& id)
{
    if (!classSkillList.contains(id))
        classSkillList << id;
}

// Stores the ids unfiltered and loads nothing, unlike `setSenjutsuList`, which drops unknown ones
// and sees to the movies.
void Character::setEquippedSenjutsuList(const Value& ids, const Done& done)
{
    updateData(DBCharacterData::SENJUTSU, ids);
    if (done)
        done();
}

void Character::setSenjutsuList(const Value& ids, const Done& done)
{
    if (ids.isNone()) {
        updateData(DBCharacterData::SENJUTSU, nullptr);
        return;
    }
    Value equipped = Value::list();
    for (const Value& id : ids)
        if (the<GameTables>().SENJUTSU_SKILL_DATA.has(id.toString()))
            equipped.push(id);
    updateData(DBCharacterData::SENJUTSU, equipped);
    loadSkillMovies(done);
}

// ---- Their movies

// The player's own can wait for the next battle, which loads them along with its own.
void Character::loadSkillMovies(const Done& done)
{
    const CharacterMovies& movies = the<CharacterMovies>();
    QStringList missing;
    for (const auto& needed : {movies.skills(*this), movies.classSkills(*this), movies.equippedSageSkills(*this)})
        missing << CharacterMovies::pathsOf(needed);
    // Paths left from an earlier call are dropped, since the skills may have changed since.
    pendingSkills = {};
    if (missing.isEmpty()) {
        updateSkillSwf({}, done);
    } else if (isMainChar()) {
        // The paths are just noted, and `done` is called although the clips haven't been rebuilt
        // yet.
        pendingSkills = missing;
        if (done)
            done();
    } else {
        // The captured `self()` keeps the character alive until the movies are there, as the
        // callback works on `this`.
        the<Movies>().loadSwf(missing,
                              [=, this, alive = self()](const LoadedMovies& loaded) { updateSkillSwf(loaded, done); });
    }
}

void Character::updateSkillSwf(const LoadedMovies& loaded, const Done& done)
{
    skillCheck();
    CharacterMovies& movies = the<CharacterMovies>();
    // The loaded movies are handed over before the registry is asked below. Sage skills are
    // missing from this row because `updateEquippedSenjutsuSwf` takes theirs.
    for (const auto& needed : {movies.skills(*this), movies.classSkills(*this), movies.talents(*this)})
        movies.take(needed, loaded);

    const SkillRegistry& registry = the<SkillRegistry>();
    const auto talent = [&](const Value& learned) {
        const QString number = learned["skill_id"].toString();
        return orUnseen(registry.getBloodline(number), "skill" + number);
    };
    // Each list of clips is emptied and refilled in the order of its ids, so that a slot means the
    // same skill in both.
    skillSwfArr.clear();
    for (const QString& id : getSkillListArr().toStringList())
        setSkillSwf(orUnseen(registry.getSkill(id), id));
    classSkillSwfArr.clear();
    for (const QString& id : classSkillList)
        setClassSkillSwf(orUnseen(registry.getClassSkill(id), id));
    bloodlineSwfArr.clear();
    for (const Value& learned : getBloodlineListArr())
        setBloodlineSwf(talent(learned));
    secretSwfArr.clear();
    for (const Value& learned : getSecretListArr())
        setSecretSwf(talent(learned));
    updateEquippedSenjutsuSwf(loaded);

    customizeCharacter();
    if (done)
        done();
}

// For the sage skills alone; if there is no movie to fetch, their clips stay as they are.
void Character::loadEquippedSenjutsuSwf()
{
    const QStringList missing = CharacterMovies::pathsOf(the<CharacterMovies>().equippedSageSkills(*this));
    if (!missing.isEmpty())
        the<Movies>().loadSwf(
            missing, [this, alive = self()](const LoadedMovies& loaded) { updateEquippedSenjutsuSwf(loaded); });
}

void Character::updateEquippedSenjutsuSwf(const LoadedMovies& loaded, const Done& done)
{
    CharacterMovies& movies = the<CharacterMovies>();
    movies.take(movies.equippedSageSkills(*this), loaded);
    senjutsuSwfArr.clear();
    for (const QString& id : getData(DBCharacterData::SENJUTSU).toStringList()) {
        // "senjutsu_skill12" becomes "12", the form the registry is asked with, and a substitute
        // would be called "skill12". The id is copied first because `remove` changes the string it
        // is called on.
        const QString number = QString(id).remove("senjutsu_skill");
        const SkillClipPtr clip = orUnseen(the<SkillRegistry>().getSenjutsu(number), "skill" + number);
        clip->clip.setName(the<GameTables>().SENJUTSU_SKILL_DATA[id]["swf_name"].toString());
        setSenjutsuSwf(clip);
    }
    if (done)
        done();
}

void Character::addSkillClip(std::vector<SkillClipPtr>& clips, const SkillClipPtr& clip)
{
    clips.push_back(clip);
    listenTo(*clip);
}

} // namespace legacy
