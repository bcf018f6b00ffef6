/*
 * Builds a teammate's record from the file's members, then adds those that follow from it or are
 * the same for everyone.
 */
#include "Storage/NpcInfo.h"

namespace {

// Only `npc_na` has a real default; the null ones leave a gap visible as null.
const std::vector<TableField> npcFields = {
    {"npc_id", "id", nullptr},
    {"npc_level", "level", nullptr},
    {"npc_name", "name", nullptr},
    {"npc_rank", "rank", nullptr},
    {"npc_hp", "hp", nullptr},
    {"npc_cp", "cp", nullptr},
    {"npc_dodge", "dodge", nullptr},
    {"npc_critical", "critical", nullptr},
    {"npc_purify", "purify", nullptr},
    {"npc_accuracy", "accuracy", nullptr},
    {"npc_agility", "agility", nullptr},
    {"description", "description", nullptr},
    {"size_x", "size_x", nullptr},
    {"size_y", "size_y", nullptr},
    {"anims", "anims", nullptr},
    {"attacks", "attacks", nullptr},
    {"npc_na", "na", false},
};

} // namespace

Value NpcTable::build(const Value& fileRecord) const
{
    return buildRecord(npcFields, fileRecord);
}

void NpcTable::complete(Value& npc) const
{
    // The maximum is taken from `npc_hp`, which therefore has to be in the record already.
    npc.set("npc_max_hp", npc["npc_hp"]).set("npc_combustion", 5);
}
