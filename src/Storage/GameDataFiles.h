// From the fifteen files of game data to the built tables. A file is a zlib stream of a JSON list of records.
#pragma once

#include "platform/Result.h"

#include <QHash>

class Table;

struct GameDataFile {
    QString name; // "skills"
    Table* table;
};

const std::vector<GameDataFile>& gameDataFiles();

// Takes the files' bytes by name, and builds every table or none. A failure names the file that is missing or damaged.
std::optional<Failure> buildTables(const QHash<QString, QByteArray>& files);

// What a battle asks before it opens.
bool battleTablesAreBuilt();
