// Which movies the game data asks for.
#pragma once

#include "moviec/assets/Pictures.h"

namespace moviec {

struct Asset {
    QString path; // below the content folder
    Value record;
    Members (*generate)(Workbench& bench, const Value& record);
};

// One of the packed tables of the content folder. Throws if it is missing or damaged.
Value readTable(const QString& content, const QString& name);
Value readScreenData(const QString& content, const QString& key); // from the table "gamedata"

// In the order of the tables.
std::vector<Asset> listAssets(const QString& content);

} // namespace moviec
