/*
 * Loads movies through the preloader, registers those of enemies as items, and leads the game from
 * the login to the village. For enemies, loadBossSwf works out which movies are missing and
 * loadDisplayBossFinish puts them into the ItemRegistry, where the next request finds them. The
 * steps to the village mostly prepare shared state, such as the mission tables, and then hand over
 * to Umbravel or Mission.
 */
#include "legacy/client/shell/Movies.h"

#include "legacy/client/data/AchievementData.h"
#include "legacy/client/items/ItemRegistry.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/Umbravel.h"
#include "legacy/client/social/Achievement.h"
#include "legacy/client/social/FeatureControl.h"
#include "legacy/client/utils/Assets.h"
#include "legacy/client/utils/AssociateArray.h"
#include "legacy/utils/Out.h"

namespace legacy {

// A single path with "/mission/" in it is taken for the start of a mission, and Mission is told
// before the loading begins. Several paths at once don't count, even if one of them is a
// mission's.
void Movies::loadSwf(const QStringList& paths, const Loaded& done, const QString& message)
{
    Out::trace("loadSwf: " + paths.join(','));
    if (paths.size() == 1 && paths.first().contains("/mission/"))
        the<Mission>().startState();
    the<Outside>().preloader->loadSwf(paths, done, message);
}

void Movies::loadSwfByVersion(const std::vector<Preloader::Versioned>& movies, const Loaded& done,
                              const QString& message)
{
    the<Outside>().preloader->loadSwfByVersion(movies, done, message);
}

void Movies::dynamicLoad(const QString& path, const std::function<void(const LoadedMoviePtr&)>& done)
{
    the<Outside>().preloader->dynamicLoad(path, done);
}

// False has two meanings: the loading has begun and done will follow, or an enemy is unknown. In
// the second case nothing is loaded, not even for the enemies before it, and done doesn't come.
bool Movies::loadBossSwf(const QStringList& enemies, const std::function<void()>& done)
{
    QStringList paths;
    for (const QString& enemy : enemies) {
        const QString movie = movieOfBoss(enemy);
        if (movie.isNull()) {
            Out::error("Main", "Can not loadSwf :: There is no enemy " + enemy);
            return false;
        }
        if (!the<ItemRegistry>().hasItem(movie))
            paths << enemyPath(movie);
    }
    if (paths.isEmpty())
        return true;
    // The list and the callback are captured as copies, since the caller's own may be gone when
    // the movies arrive.
    loadSwf(paths, [=, this](const LoadedMovies& loaded) { loadDisplayBossFinish(loaded, enemies, done); });
    return false;
}

void Movies::loadDisplayBossFinish(const LoadedMovies& loaded, const QStringList& enemies,
                                   const std::function<void()>& done)
{
    // Checks the registry again for each enemy: if two share a movie, the first registers it and
    // the second is skipped. A movie that failed to load is logged and left out, and done still
    // runs, so it can't rely on every enemy being there.
    for (const QString& enemy : enemies) {
        const QString name = movieOfBoss(enemy);
        if (the<ItemRegistry>().hasItem(name))
            continue;
        const LoadedMoviePtr movie = loaded.value(enemyPath(name));
        if (!movie) {
            Out::error("Main", "Can not setItem :: There is no movie of " + enemy);
            continue;
        }
        const auto item = std::make_shared<Item>(name);
        item->setSwf(movie);
        the<ItemRegistry>().setItem(item);
    }
    if (done)
        done();
}

// Null for an enemy that the tables don't have.
QString Movies::movieOfBoss(const QString& enemy) const
{
    // The null string, as opposed to an empty one, is what tells loadBossSwf that the enemy is
    // unknown.
    const Value record = the<GameTables>().ENEMY_DATA[enemy];
    return record.isNone() ? QString() : record["swfName"].toString();
}

// The icons of newer skills are symbols of the library; those of the others are on sheets.
Clip Movies::getLib(const QString& name)
{
    // The number is read after the six characters of "skill_", so the name has to begin with them.
    // "Skill_401" becomes "skill_401" and comes from the library, while "skill_400" is below the
    // limit and comes from a sheet.
    constexpr int firstInLibrary = 401;
    const bool isSkill = name.contains("skill_") || name.contains("Skill_");
    const QString symbol = isSkill ? name.toLower() : name;
    if (!isSkill || Value(symbol.mid(6)).toInt() >= firstInLibrary)
        return getClip(the<Shell>().lib, symbol);
    // The container is returned whatever the registry has put into it so far, so callers should
    // keep this clip and not copy its content.
    const Clip icon = Clip::container();
    the<ItemRegistry>().getSkillIcon(symbol, icon);
    return icon;
}

QString Movies::checkGameStatus() const
{
    return the<Shell>().getMainMc().currentLabel();
}

bool Movies::canVisit() const
{
    // The mission must be null, not merely empty, to count as none.
    return !the<Outside>().preloader->isLoading() && the<Mission>().curMissionID.isNull();
}

bool Movies::dispatchGameEvent(const QString& event)
{
    return the<Mission>().dispatchGameEvent(event);
}

void Movies::restoreMapMissionChar()
{
    the<Outside>().mapMission->restoreMainChar();
}

void Movies::login()
{
    the<Umbravel>().gotoLogin();
}

void Movies::selectChar()
{
    the<Umbravel>().gotoSelchar();
}

void Movies::startInit()
{
    // MISSION_DATA has to be set first, as the array sorted by numeric level is built from it.
    // Both are ready before gotoInit moves the game on.
    GameTables& tables = the<GameTables>();
    tables.MISSION_DATA = the<Outside>().data->getMissionDetail();
    tables.MISSION_DATA_AA = std::make_shared<AssociateArray>(tables.MISSION_DATA, QStringList{"level"},
                                                              std::vector<int>{AssociateArray::NUMERIC});
    the<FeatureControl>().setFeatureControl();
    the<Mission>().clearMission();
    the<Umbravel>().gotoInit();
}

void Movies::startGame()
{
    // The bar is initialised before either way, since updateMenu needs it. A new character goes
    // straight into a mission and sees neither the map nor the achievement checks here.
    the<MapMenu>().mapMenu()->init();
    if (the<Party>().isNewChar) {
        the<MapMenu>().updateMenu();
        the<Mission>().start();
        return;
    }
    the<Umbravel>().gotoMap();
    for (const int kind :
         {AchievementData::DIDUV_EMBLEM, AchievementData::SKILL_TRAINED, AchievementData::KINJUTSU_TRAINED})
        the<Achievement>().checkSpecialAchievement(kind);
    the<Achievement>().checkOfflineAchievement();
}

} // namespace legacy
