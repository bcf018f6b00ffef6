/*
 * Puts the player's state, the features' states, the tables and the forge data back to their
 * beginnings, and lets the game data be loaded anew.
 */
#include "Storage/Storage.h"

#include "Storage/Character.h"
#include "Storage/FeatureState.h"
#include "Storage/ForgeData.h"
#include "Storage/GameDataFiles.h"
#include "Storage/StorageLoader.h"
#include "Storage/tables/Table.h"

void resetStorage()
{
    Character = {};
    endFeatureStates(Lasts::ForTheRun);
    for (const GameDataFile& file : gameDataFiles())
        file.table->clear();
    // Otherwise the next `StorageLoader` would throw in its constructor.
    StorageLoader::forgetLoad();
    ForgeData = {};
    ForgeDataHunting = {};
    ForgeDataClan = {};
}
