// The four presets with which a character is met in the arena.
#include "server/Service.h"
#include "server/common/Defenders.h"
#include "server/common/Outfit.h"
#include "server/common/SkillSets.h"

namespace server::shadowWarPresetsService {
namespace {

int presetCount(Call& call)
{
    return call.world.rules("arena")["presetNames"].size();
}

// Answers the preset's number once it is known to lie between 1 and the count of names in the
// arena rules, so usePreset and savePreset can't write to a number that getPresets doesn't list.
// With four names, 0 and 5 are refused.
int presetNamedBy(Call& call, const Value& id)
{
    require(id.toInt() >= 1 && id.toInt() <= presetCount(call), "You have no such preset.");
    return id.toInt();
}

Value getPresets(Player& player, Call& call)
{
    Value presets = Value::list();
    for (int id = 1; id <= presetCount(call); ++id) {
        const Value preset = defenderPreset(call, player, id), pet = defenderPet(player, preset);
        Value shown = Value::record({{"id", id}, {"name", preset["name"]}, {"hair", preset["wears"]["hairstyle"]}});
        for (const char* place : {"clothing", "back_item", "weapon", "accessory", "hair_color", "skin_color"})
            shown.set(place, preset["wears"][place]);
        // Both pet keys are sent in any case, as null where the pet has no such field.
        presets.push(shown.set("skills", preset["skills"].toString())
                         .set("pet", Value::record({{"pet_swf", pet["pet_swf"].orElse(nullptr)},
                                                    {"pet_id", pet["pet_id"].orElse(nullptr)}})));
    }
    return success({{"active", activeDefender(player)}, {"presets", presets}});
}

// [.., preset]
Value usePreset(Player& player, Call& call)
{
    player.notes("arena").set("defender", presetNamedBy(call, call[2]));
    return success();
}

// [.., preset, name, weapon, set, hair, back item, accessory, hair colours, skills joined by ",", pet]
// Skills and pets can be lost while the wardrobe is open, and it closes only by saving: those are left out unrefused.
Value savePreset(Player& player, Call& call)
{
    const int id = presetNamedBy(call, call[2]);
    const Value before = defenderPreset(call, player, id);
    // Blanks at the ends go and runs of them become one before the length is checked, so a name of
    // blanks alone counts as empty, and "  My   team " is stored as "My team", 7 letters.
    const QString name = call[3].toString().simplified();
    const int longest = call.world.rules("arena")["longestPresetName"].toInt();
    require(!name.isEmpty() && name.size() <= longest,
            QString("A preset needs a name of 1 to %1 letters.").arg(longest));

    Value wears = Value::record();
    // These names follow the order of arguments 4 to 8, and swapping two would store one piece in
    // the other's place. A piece goes through checkOutfit only where it differs from the saved
    // one, so what a preset already wears doesn't stand in the way of saving it.
    for (int index = 4; const char* place : {"weapon", "clothing", "hairstyle", "back_item", "accessory"}) {
        wears.set(place, call[index++].toString());
        if (wears[place] != before["wears"][place])
            checkOutfit(call, player, Value::record({{place, wears[place]}}));
    }

    QStringList skills = call[10].toString().split(u',', Qt::SkipEmptyParts);
    // Lost skills have to go before checkSkillSet sees the list. If none is left, the check is
    // skipped and the preset is saved without skills.
    skills.removeIf([&](const QString& skill) { return player.amountOf(skill) == 0; });
    if (!skills.isEmpty())
        checkSkillSet(call, player, skills, before["skills"]);

    savedDefenders(player).set(
        QString::number(id),
        Value::record({{"name", name}, {"wears", wears}, {"skills", skills}, {"pet_id", call[11].toInt()}}));
    return success();
}

const Service service("ShadowWar", {{"getPresets", getPresets}, {"usePreset", usePreset}, {"savePreset", savePreset}});

} // namespace
} // namespace server::shadowWarPresetsService
