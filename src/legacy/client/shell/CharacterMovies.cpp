/*
 * Works out which movies a character still needs, turns them into paths to load, and files the
 * loaded ones in the skill and item registries. The lists hold what the registries lack, so asking
 * again after `take` gives a shorter list. Each entry pairs the key for the registry with the path
 * for loading, and the two often differ. Skills of the main character can also be queued, to be
 * fetched along with a later load.
 */
#include "legacy/client/shell/CharacterMovies.h"

#include "legacy/client/base/SkillRegistry.h"
#include "legacy/client/items/ItemRegistry.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"

namespace legacy {

CharacterMovies::List CharacterMovies::skills(Character& character) const
{
    List movies;
    for (const Value& id : character.getSkillListArr())
        addSkill(movies, Skills, id.toString(), the<GameTables>().SKILL_DATA[id.toString()]["swfName"]);
    return movies;
}

CharacterMovies::List CharacterMovies::classSkills(const Character& character) const
{
    List movies;
    for (const QString& id : character.getClassSkillListArr())
        addSkill(movies, ClassSkills, id, the<GameTables>().SKILL_DATA[id]["swfName"]);
    return movies;
}

// Bloodline and secret skills are looked up in the same table with the same prefix.
CharacterMovies::List CharacterMovies::talents(const Character& character) const
{
    const Value& table = the<GameTables>().BLOODLINE_SKILL_DATA;
    List movies;
    addLearned(movies, character.getBloodlineListArr(), table, "bloodline_skill");
    addLearned(movies, character.getSecretListArr(), table, "bloodline_skill");
    return movies;
}

CharacterMovies::List CharacterMovies::sageSkills(const Character& character) const
{
    List movies;
    addLearned(movies, character.getSenjutsuListArr(), the<GameTables>().SENJUTSU_SKILL_DATA, "senjutsu_skill");
    return movies;
}

CharacterMovies::List CharacterMovies::equippedSageSkills(const Character& character) const
{
    List movies;
    for (const Value& id : character.getData(DBCharacterData::SENJUTSU)) {
        const Value record = the<GameTables>().SENJUTSU_SKILL_DATA[id.toString()];
        // The ids here carry the prefix that the registry's keys lack: "senjutsu_skill12" is
        // looked up whole in the table but registered as "skill12", the key that `addLearned`
        // makes for number 12.
        addSkill(movies, Skills, id.toString().remove("senjutsu_"), record["swf_name"]);
    }
    return movies;
}

CharacterMovies::List CharacterMovies::hair(Character& character) const
{
    List movies;
    addItem(movies, character.getHair(), character.getHair());
    return movies;
}

CharacterMovies::List CharacterMovies::looks(Character& character) const
{
    const GameTables& tables = the<GameTables>();
    List movies;
    addItem(movies, character.getFace(), character.getFace());
    addItem(movies, character.getHair(), character.getHair());

    // Gender 0 takes the boys' table and any other value the girls'.
    const Value& sets = character.getGender() == 0 ? tables.BODY_SET_BOY : tables.BODY_SET_GIRL;
    const QString set = character.getBodySet(), setName = sets[set]["swfName"].toString();
    // A body set is registered under its swfName, not its id. An unknown one is listed without a
    // path, so that `loadCharacterSwf` can log it.
    if (sets.has(set))
        addItem(movies, setName, setName);
    else
        movies.push_back({Items, set, {}});

    // A weapon or back item that its table doesn't know is left out without an entry. Known ones
    // are registered by id, though their files are named by swfName.
    const QString weapon = character.getWeapon(), backItem = character.getBackItem();
    if (tables.WEAPON_DATA.has(weapon))
        addItem(movies, weapon, tables.WEAPON_DATA[weapon]["swfName"].toString());
    if (tables.BACK_ITEM_DATA.has(backItem))
        addItem(movies, backItem, tables.BACK_ITEM_DATA[backItem]["swfName"].toString());
    return movies;
}

QStringList CharacterMovies::pathsOf(const List& movies)
{
    QStringList paths;
    for (const Movie& movie : movies)
        if (!movie.path.isEmpty())
            paths << movie.path;
    return paths;
}

// Finds each movie by its path and files it under its key. Entries whose movie didn't arrive are
// passed over, so they show up as needed the next time.
void CharacterMovies::take(const List& movies, const LoadedMovies& loaded)
{
    for (const auto& [registry, key, path] : movies) {
        const LoadedMoviePtr movie = loaded.value(path);
        if (!movie)
            continue;
        if (registry == Skills) {
            the<SkillRegistry>().setSkill(key, movie);
        } else if (registry == ClassSkills) {
            the<SkillRegistry>().setClassSkill(key, movie);
        } else {
            const auto item = std::make_shared<Item>(key);
            item->setSwf(movie);
            the<ItemRegistry>().setItem(item);
        }
    }
}

QString CharacterMovies::pathOf(const Pet& pet)
{
    return "swf/pets/" + pet.swfName + ".swf";
}

// Queues the paths of the main character's skills that aren't registered yet; `pending` gives them
// to the next load that asks.
void CharacterMovies::addPending()
{
    if (const auto player = the<Party>().getMainChar())
        for (const QString& path : pathsOf(skills(*player)))
            player->pendingSkills.push(path);
}

QStringList CharacterMovies::pending() const
{
    const auto player = the<Party>().getMainChar();
    return player ? player->pendingSkills.toStringList() : QStringList();
}

void CharacterMovies::takePending(const LoadedMovies& loaded)
{
    const auto player = the<Party>().getMainChar();
    // An empty set means that nothing was loaded, so the queue is kept for a later load.
    if (!player || loaded.isEmpty())
        return;
    for (const List& movies : {skills(*player), classSkills(*player), equippedSageSkills(*player), talents(*player)})
        take(movies, loaded);
    // Without a queue the character's skills needn't be refreshed. Otherwise the queue is emptied
    // first, and the refresh comes after the movies are registered.
    if (player->pendingSkills.isNone())
        return;
    player->pendingSkills = {};
    player->updateSkillSwf();
}

// Number 12 of kind "bloodline_skill" is read from the table as "bloodline_skill12" and registered
// as "skill12". These tables name the file in "swf_name", whereas the one for ordinary skills uses
// "swfName".
void CharacterMovies::addLearned(List& movies, const Value& learned, const Value& table, const QString& kind) const
{
    for (const Value& skill : learned) {
        const QString number = skill["skill_id"].toString();
        addSkill(movies, Skills, "skill" + number, table[kind + number]["swf_name"]);
    }
}

void CharacterMovies::addSkill(List& movies, Registry registry, const QString& key, const Value& name) const
{
    // Without a name the path stays null and the entry is still listed, which lets the caller
    // report the key. A name "abc" would give "swf/skills/abc.swf".
    const QString path = name.isNone() ? QString() : "swf/skills/" + name.toString() + ".swf";
    if (const Movie movie{registry, key, path}; !isThere(movie))
        movies.push_back(movie);
}

void CharacterMovies::addItem(List& movies, const QString& key, const QString& name) const
{
    if (const Movie movie{Items, key, "swf/items/" + name + ".swf"}; !isThere(movie))
        movies.push_back(movie);
}

// Looks in the registry that `take` would file the movie in, under the same key. The two must
// agree, or movies would be loaded again and again.
bool CharacterMovies::isThere(const Movie& movie) const
{
    switch (movie.registry) {
    case Skills: return the<SkillRegistry>().hasSkill(movie.key);
    case ClassSkills: return the<SkillRegistry>().hasClassSkill(movie.key);
    default: return the<ItemRegistry>().hasItem(movie.key);
    }
}

} // namespace legacy
