/*
 * Puts together what stands for a character when it is attacked in the arena. The id of the preset
 * in use leads to the saved preset, that is laid over what the character has now, and the result
 * goes over the full character record. Losses are made up for at each reading and aren't written
 * back to the preset.
 */
#include "server/common/Defenders.h"

#include "server/CharacterRecord.h"
#include "server/common/SkillSets.h"

namespace server {

Value savedDefenders(Player& player)
{
    return player.notes("defenders");
}

int activeDefender(Player& player)
{
    return player.notes("arena")["defender"].orElse(1).toInt();
}

Value defenderPreset(Call& call, Player& player, int id)
{
    const Value saved = savedDefenders(player)[id];
    // A copy, because records are changed in place: without it the loop would dress the character
    // itself in the preset.
    Value wears = player.state["wears"].copy();
    for (const auto& [place, piece] : saved["wears"].fields())
        if (player.amountOf(piece.toString()) > 0 || piece == "back_00" || piece == "accessory_00")
            wears.set(place, piece);
    const QStringList skills = stillOwned(player, saved["skills"].toStringList());
    // Only a preset that was never saved takes the pet at the character's side. A saved one whose
    // pet is gone goes without.
    const Value pet = saved.isRecord() ? defenderPet(player, saved) : player.petAtSide();
    return Value::record({{"name", saved["name"].orElse(call.world.rules("arena")["presetNames"][id - 1])},
                          {"wears", wears},
                          {"skills", skills.isEmpty() ? player.state["equipped_skills"].toStringList() : skills},
                          {"pet_id", pet["pet_id"].toInt()}});
}

Value defenderPet(const Player& player, const Value& preset)
{
    for (const Value& pet : player.state["pets"])
        if (pet["pet_id"] == preset["pet_id"])
            return pet;
    return Value::record();
}

Value defenderRecord(Call& call, Player& player)
{
    const Value preset = defenderPreset(call, player, activeDefender(player));
    Value record = characterRecord(call, player);
    for (const auto& [place, piece] : preset["wears"].fields())
        record["character_sets"].set(place, piece);
    record["character_sets"].set("skills", preset["skills"].toString());
    return record.set("pet_data", defenderPet(player, preset));
}

} // namespace server
