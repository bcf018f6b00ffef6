/*
 * Loads what the main character and the first screens need, then starts the game. preloadData
 * gathers the paths into one list for the movie loader, whose callback, preloadFinish, keeps the
 * shared libraries, dresses the character, places the map, menu and popup movies and brings hired
 * characters along. A loaded movie is found again by its path, so both halves take their paths
 * from the same helpers and constants. The new-character flag set in the first half decides in the
 * second whether the opening mission is set.
 */
#include "legacy/client/data/Data.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/shell/CharacterMovies.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Screens.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/Umbravel.h"
#include "legacy/client/shell/VillageMap.h"
#include "legacy/client/utils/AssociateArray.h"
#include "legacy/data/AppData.h"

namespace legacy {

namespace {

const QString libraryPath = "swf/library/library.swf", actionBasePath = "swf/actions/action_base.swf",
              tutorialPath = "swf/mission/mission_01.swf";

// Filters its own copy, so the player's list keeps the pets that aren't equipped. Loading and
// dressing both go through here and so agree on which pets count.
std::vector<PetPtr> equippedPets(const Character& player)
{
    std::vector<PetPtr> pets = player.pets();
    std::erase_if(pets, [](const PetPtr& pet) { return !pet->isEquipped(); });
    return pets;
}

} // namespace

void Shell::preloadData()
{
    const auto player = the<Party>().getMainChar();
    if (!player)
        return;
    // Having no xp is what makes a character new. The flag is stored in the party because
    // preloadFinish needs it again once the movies have come.
    const bool isNew = the<Party>().isNewChar = player->xp() == 0;
    if (isNew)
        player->updateCP(-60);
    else if (const auto& missions = the<GameTables>().MISSION_DATA_AA)
        missions->removeById("msn0");

    QStringList paths{libraryPath};
    // Asked for only until the shell holds one; later preloads reuse it.
    if (!actionBase)
        paths << actionBasePath;
    const CharacterMovies& movies = the<CharacterMovies>();
    for (const auto& needed : {movies.equippedSageSkills(*player), movies.classSkills(*player), movies.talents(*player),
                               movies.hair(*player)})
        paths << CharacterMovies::pathsOf(needed);
    for (const PetPtr& pet : equippedPets(*player))
        paths << CharacterMovies::pathOf(*pet);
    paths << villageMapPath() << Data::MENU_PATH << Data::ACHIEVEMENT_PANEL_PATH << the<Data>().MISSION_COMPLETE_PATH
          << the<Data>().REWAED_ALERT_PATH;
    if (isNew)
        paths << tutorialPath;

    the<CharacterMovies>().addPending();
    the<Movies>().loadSwf(
        paths, [this](const LoadedMovies& loaded) { preloadFinish(loaded); }, text(205).toString());
}

void Shell::preloadFinish(const LoadedMovies& loaded)
{
    // Looked up afresh, since loading takes time and a fatal error meanwhile removes the main
    // character. Without one, nothing is placed and the game isn't started from here.
    const auto player = the<Party>().getMainChar();
    if (!player)
        return;
    lib = loaded.value(libraryPath);
    // The path was requested only if no action base was held. Assigning regardless would replace
    // the kept movie with the result of a lookup for something that wasn't loaded.
    if (!actionBase)
        actionBase = loaded.value(actionBasePath);
    dress(*player, loaded);
    placeMovies(loaded);
    if (the<Party>().isNewChar)
        the<Mission>().setMission("msn0", codeOf<MissionClip>(loaded.value(tutorialPath)));
    bringHiredNpcs();
}

void Shell::dress(Character& player, const LoadedMovies& loaded)
{
    CharacterMovies& movies = the<CharacterMovies>();
    // Relies on preloadFinish having stored the action base movie first. The character gets an
    // object created from it, not the shared movie itself.
    player.setActionBase(createActionBase());
    for (const auto& needed : {movies.classSkills(player), movies.equippedSageSkills(player), movies.talents(player),
                               movies.skills(player), movies.hair(player)})
        movies.take(needed, loaded);
    for (const PetPtr& pet : equippedPets(player))
        pet->setLoadedSwf(loaded.value(CharacterMovies::pathOf(*pet)));
    // Comes last, when the action base, the movies and the pets' clips are all in place.
    player.customizeCharacter();
}

ActionBasePtr Shell::createActionBase() const
{
    return codeOf<ActionBase>(actionBase ? actionBase->create("ActionBase") : nullptr);
}

void Shell::placeMovies(const LoadedMovies& loaded)
{
    Umbravel& document = the<Umbravel>();
    VillageMap& village = the<VillageMap>();
    // One loaded movie serves both as the village's entry and as the document's map, which Screens
    // uses for the buildings and the highlight.
    document.mapMc = village.mainMapObject[village.villageMap] = loaded.value(villageMapPath());
    document.mapMenuMc = loaded.value(Data::MENU_PATH);
    the<Screens>().achievementPanel = loaded.value(Data::ACHIEVEMENT_PANEL_PATH);

    PopupLibrary& popup = the<Popups>().popup();
    popup.mcToPopup(loaded.value(the<Data>().MISSION_COMPLETE_PATH), "missionComplete02", "achievementMc");
    popup.mcToPopup(loaded.value(the<Data>().REWAED_ALERT_PATH), "rewardalert", "achievementMc");
}

// Those whom the player hired earlier come along at no charge. Then the game starts.
void Shell::bringHiredNpcs()
{
    const Value npcs = the<Party>().activeNpc;
    if (npcs.isEmpty())
        return the<Movies>().startGame();
    const QString ids = npcs.toString(), balance = QString::number(the<Account>().getAccountBalance());
    // A reply made up here, in place of one from a server call. The signature covers the status,
    // the ids and the balance run together: ids "7" and a balance of 100 sign "17100".
    const Value reply = Value::record(
        {{"status", "1"}, {"npc_id", ids}, {"signature", getHash("1" + ids + balance)}, {"old_recruit", true}});
    the<Party>().setNpcParty(
        npcs, [this] { the<Movies>().startGame(); }, reply);
}

QString Shell::villageMapPath() const
{
    const VillageMap& village = the<VillageMap>();
    return AppData::isSN() ? village.villageNormalMap : village.villageMap;
}

} // namespace legacy
