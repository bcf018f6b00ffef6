/*
 * Gathers whom the player is to fight, has the movies they still lack loaded, registers what
 * arrives, and then reports that the battle can begin. Battles against enemies and against
 * characters played by the computer start from the same reset and end with a message to the battle
 * client, while a battle between players reports to the party server. Loading goes through one
 * helper that may finish at once or later, so whatever the finishing step reads has to be in place
 * before the call.
 */
#include "legacy/client/shell/BattleLaunch.h"

#include "legacy/client/battle/Battle.h"
#include "legacy/client/data/AchievementData.h"
#include "legacy/client/data/DataParser.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/AICharacter.h"
#include "legacy/client/objects/Enemy.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/objects/PvPCharacter.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/Umbravel.h"
#include "legacy/client/social/Achievement.h"
#include "legacy/client/social/TrackingSystem.h"
#include "legacy/utils/Out.h"

namespace legacy {

// ---- Against enemies

void BattleLaunch::setEnemy(const Value& enemies)
{
    // This empties the list of enemies, so it has to come before the new list is stored.
    prepareLocalBattle();
    enemyArr = enemies;
    const Mission& mission = the<Mission>();
    if (mission.curMissionID == "msn205" || mission.curMissionID == "msn227")
        the<TrackingSystem>().trackExamPart(mission.curMissionID, mission.curMission->curStage,
                                            TrackingSystem::TRACK_START);

    // Two enemies of the same swfName need one movie, so a path that is already listed is not
    // added again.
    QStringList paths;
    for (const Value& enemy : enemies) {
        if (enemy.isNone())
            Out::error("Main", "_enemyArr >> " + enemies.toString());
        else if (const QString path = missingMovieOf(enemy); !path.isNull() && !paths.contains(path))
            paths << path;
    }
    // Skill movies that wait for the main character ride along with this load, and `startBattle`
    // hands them over through `takePending`.
    load(paths + the<CharacterMovies>().pending(), [this](const LoadedMovies& loaded) { startBattle(loaded); });
}

// Registers the movies first and reports ready last, because the battle may begin on that message
// and `createEnemy` gives null for an enemy whose movie isn't loaded.
void BattleLaunch::startBattle(const LoadedMovies& loaded)
{
    for (const Value& enemy : enemyArr)
        takeMovieOf(enemy, loaded);
    the<CharacterMovies>().takePending(loaded);
    sendReady();
}

std::shared_ptr<Enemy> BattleLaunch::createEnemy(const Value& record) const
{
    const auto enemy = std::make_shared<Enemy>(context, record);
    if (enemy->isLoaded())
        return enemy;
    Out::error("Main", "There is no movie of the enemy " + record["swfName"].toString());
    return nullptr;
}

// Clears the opponents of both local kinds, so that enemies of the last battle don't turn up in a
// challenge, nor the other way round. The opponents of a network battle are kept apart and stay
// until `resetOpponent`.
void BattleLaunch::prepareLocalBattle()
{
    the<Battle>().type = Battle::TYPE_LOCAL;
    the<Outside>().battleClient->joinRoom();
    enemyArr = {};
    aiCharArr.clear();
}

// Upon this the battle client begins the battle.
void BattleLaunch::sendReady()
{
    the<Outside>().battleClient->sendData(Value::record({{"event", "info"}, {"state", "ready"}}));
}

// ---- Against characters

void BattleLaunch::initChallenge(const std::vector<Challenged>& challenged, const QString& friendUID)
{
    // Null means that no friend was named, and the flag then keeps its value.
    if (!friendUID.isNull())
        the<BattleFlags>().challengeFriendUID = friendUID;
    prepareLocalBattle();
    the<Achievement>().updateCharStat(AchievementData::CHALLENGE_DONE, int(challenged.size()));
    // The characters are created after the reset, which would otherwise clear them, and each gets
    // its pet before loading, so that the pet's movie is asked for too.
    for (const auto& [record, petData] : challenged) {
        aiCharArr.push_back(std::make_shared<AICharacter>(context, record));
        attachPet(*aiCharArr.back(), petData);
    }
    loadChallenge();
}

void BattleLaunch::initAnni3Challenge(const std::vector<DBCharacter>& characters)
{
    prepareLocalBattle();
    for (const DBCharacter& record : characters)
        aiCharArr.push_back(std::make_shared<AICharacter>(context, record));
    loadChallenge();
}

// The braces build a list of base class pointers from the range. The characters themselves are
// shared, not copied, so what loading sets on them is seen through `getAIChars` as well.
void BattleLaunch::loadChallenge()
{
    loadCharacterSwf({aiCharArr.begin(), aiCharArr.end()}, [this] { sendReady(); });
}

void BattleLaunch::addOpponent(const DBCharacter& record, const Value& petData)
{
    battleCharacters.push_back(std::make_shared<PvPCharacter>(context, record));
    attachPet(*battleCharacters.back(), petData);
}

// Removes whoever has that id, and leaves the list as it is if nobody does.
void BattleLaunch::removeOpponent(int characterId)
{
    std::erase_if(battleCharacters, [&](const auto& opponent) { return opponent->getCharacterId() == characterId; });
}

void BattleLaunch::initPvPBattle()
{
    the<Achievement>().updateBattleStat(AchievementData::LIVE_BATTLE, 1);
    the<Battle>().type = Battle::TYPE_NETWORK;
    loadCharacterSwf({battleCharacters.begin(), battleCharacters.end()},
                     [this] { the<Outside>().partyServer->call("loadBattleCompelete"); });
}

// A pet that can't be one stays away, and the character fights alone.
void BattleLaunch::attachPet(Character& owner, const Value& petData) const
{
    if (!petData.toBool())
        return;
    // A faulty record is caught here and logged, so that it doesn't stop the loop in
    // `initChallenge` before the remaining characters are added and loaded.
    try {
        owner.initPet(the<DataParser>().parsePetData(petData), petData["swfName"].toString(),
                      petData["clsName"].toString());
    } catch (const std::exception& error) {
        Out::error("Main", QString("attachPet :: ") + error.what());
    }
}

std::shared_ptr<Character> BattleLaunch::createCharacter(const DBCharacter& record) const
{
    return std::make_shared<Character>(context, record);
}

// Asks for the movies that the registries lack, and for those of the pets, which are requested
// each time.
void BattleLaunch::loadCharacterSwf(const Characters& characters, const Done& done)
{
    QStringList paths;
    for (const auto& character : characters) {
        const CharacterMovies::List movies = moviesOf(*character);
        // A null path marks something without a usable record in the game's tables. It is logged
        // with its key, and `pathsOf` then leaves it out, so the rest still loads.
        for (const auto& [registry, key, path] : movies)
            if (path.isNull())
                Out::error("Main", QString("loadCharacterSwf :: %1 data error :: %2")
                                       .arg(registry == CharacterMovies::Items ? "clothing" : "skill", key));
        paths << CharacterMovies::pathsOf(movies);
        if (const PetPtr pet = character->pet())
            paths << CharacterMovies::pathOf(*pet);
    }
    // The list is captured by value, which keeps the characters alive until the movies arrive,
    // even if `resetOpponent` clears its own list meanwhile.
    load(paths + the<CharacterMovies>().pending(), [=, this](const LoadedMovies& loaded) {
        loadCharacterSwfFinish(characters, loaded);
        if (done)
            done();
    });
}

void BattleLaunch::loadCharacterSwfFinish(const Characters& characters, const LoadedMovies& loaded)
{
    for (const auto& character : characters) {
        character->setActionBase(the<Shell>().createActionBase());
        // The list is worked out anew for each character. If two wear the same hair, the first
        // one's turn registers it and the second one's list no longer has it. Registering comes
        // before `updateSkillSwf`, as in `takePending`.
        the<CharacterMovies>().take(moviesOf(*character), loaded);
        character->updateSkillSwf();
        // A pet's movie goes straight to the pet and into no registry, so it is looked up by the
        // same path that was requested.
        if (const PetPtr pet = character->pet())
            pet->setLoadedSwf(loaded.value(CharacterMovies::pathOf(*pet)));
    }
    the<CharacterMovies>().takePending(loaded);
}

// Joins the lists of skills, class skills, talents, sage skills and looks. It is used both to
// request movies and to register them, so a kind added here is covered on both sides.
CharacterMovies::List BattleLaunch::moviesOf(Character& character) const
{
    const CharacterMovies& movies = the<CharacterMovies>();
    CharacterMovies::List all;
    for (const auto& some : {movies.skills(character), movies.classSkills(character), movies.talents(character),
                             movies.sageSkills(character), movies.looks(character)})
        all.insert(all.end(), some.begin(), some.end());
    return all;
}

// ---- Missions in which the player walks about

void BattleLaunch::initMapMission()
{
    loadEnemiesOnMap([this] { the<Umbravel>().gotoMapMission(); });
}

// Loads as `initMapMission` does, but redraws the map that is already shown instead of going to
// its frame.
void BattleLaunch::loadMapEnemies()
{
    loadEnemiesOnMap([this] { the<Mission>().reshowMap(); });
}

// Of those whom a figure stands for, only that one is loaded yet.
void BattleLaunch::loadEnemiesOnMap(const Done& done)
{
    QStringList paths;
    for (const auto& onMap : the<Mission>().getMapMissionEnemies())
        if (const QString path = missingMovieOf(onMap->enemies()[0]); !path.isNull())
            paths << path;
    // The enemies are fetched from the mission again once the movies are there. A figure whose
    // movie didn't come leaves `enemy` null.
    load(paths, [this, done](const LoadedMovies& loaded) {
        for (const auto& onMap : the<Mission>().getMapMissionEnemies()) {
            const Value figure = onMap->enemies()[0];
            takeMovieOf(figure, loaded);
            onMap->enemy = createEnemy(figure);
        }
        done();
    });
}

void BattleLaunch::initEngage()
{
    the<Umbravel>().gotoEngage();
}

void BattleLaunch::resetEngage()
{
    const auto engage = codeOf<EngageMovie>(the<Umbravel>().engageMc);
    engage->pause();
    engage->hide();
}

// Puts the main character's movie back on the engage screen, and does nothing if there is no main
// character.
void BattleLaunch::restoreEngageChar()
{
    if (const auto player = the<Party>().getMainChar())
        codeOf<EngageMovie>(the<Umbravel>().engageMc)->addMainChar(player->getSwf());
}

// ---- Movies

void BattleLaunch::load(const QStringList& paths, const std::function<void(const LoadedMovies&)>& finish)
{
    if (paths.isEmpty())
        finish({});
    else
        the<Movies>().loadSwf(paths, finish);
}

// Null if it is there already.
QString BattleLaunch::missingMovieOf(const Value& enemy) const
{
    const QString name = enemy["swfName"].toString();
    return the<EnemyRegistry>().hasEnemySwf(name) ? QString() : Movies::enemyPath(name);
}

// Does nothing if the movie didn't arrive or the name is registered already, as for the second of
// two enemies that share a movie.
void BattleLaunch::takeMovieOf(const Value& enemy, const LoadedMovies& loaded)
{
    const QString name = enemy["swfName"].toString();
    if (const LoadedMoviePtr movie = loaded.value(Movies::enemyPath(name));
        movie && !the<EnemyRegistry>().hasEnemySwf(name))
        the<EnemyRegistry>().addEnemySwf(name, movie);
}

} // namespace legacy
