// Expands world/ into the game's fifteen tables and the server's rules, and writes them where the server looks.
#pragma once

#include "platform/Result.h"
#include "platform/data/Value.h"

namespace worldpack {

struct Pack {
    Value tables; // a list of records under the name of each table
    Value rules;  // the content of each rules file under its name
};

// The failure names the file and the record of the first mistake.
Result<Pack> expand(const QString& worldFolder, const QString& artFolder);

// Writes game_data/<name>.bin and rules/<name>.json below the folder; a file that is right already is left alone,
// and one that the pack lacks is removed.
bool write(const Pack& pack, const QString& serverFolder);

} // namespace worldpack
