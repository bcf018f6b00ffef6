/*
 * Fills a set of tables of one's own from records that the caller supplies by file name.
 */
#include "Combat/rules/Tables.h"

namespace combat {

void OwnTables::build(const std::function<Value(const QString&)>& recordsOf)
{
    // These names are what `recordsOf` is asked for; a table left out here would stay empty.
    const std::pair<const char*, Table*> files[] = {
        {"library", &items},
        {"skills", &skills},
        {"skill-effect", &skillEffects},
        {"talents", &talents},
        {"senjutsu", &sages},
        {"weapon-effect", &weapons},
        {"back_item-effect", &backs},
        {"accessory-effect", &accessories},
        {"npc", &npcs},
        {"pet", &pets},
        {"arena-effect", &arena},
    };
    for (const auto& [file, table] : files)
        table->constructData(recordsOf(file));
}

} // namespace combat
