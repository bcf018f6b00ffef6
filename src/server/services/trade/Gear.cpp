// Dressing, selling, opening boxes, and the outfits that a character keeps as presets.
#include "server/Service.h"
#include "server/common/Outfit.h"

namespace server::gearService {
namespace {

// The arguments from `first` on, under these names.
Value named(Call& call, int first, const QStringList& fields)
{
    Value record = Value::record();
    for (const QString& field : fields)
        record.set(field, call[first++].toString());
    return record;
}

// [.., weapon, back item, set, accessory, hair, hair colours, skin colours]
Value equipSet(Player& player, Call& call)
{
    const Value outfit =
        named(call, 2, {"weapon", "back_item", "clothing", "accessory", "hairstyle", "hair_color", "skin_color"});
    checkOutfit(call, player, outfit);
    for (const auto& [field, piece] : outfit.fields())
        player.state["wears"].set(field, piece);
    return success();
}

// [.., item, quantity]
Value sellItem(Player& player, Call& call)
{
    const QString id = call[2].toString();
    const qint64 quantity = call[3].toInt64();
    const Value item = call.world.table("library")[id];
    const Value most = call.world.rules("gear")["mostSoldAtOnce"];
    require(item.isRecord() && item["sellable"].orElse(true).toBool(), "Nobody buys that.");
    require(quantity >= 1 && quantity <= most.toInt(), "You can sell 1 to " + most.toString() + " at a time.");
    handIn(call, player, {id + u':' + QString::number(quantity)});
    player.grant("gold_" + QString::number(quantity * item["sell_price"].toInt64()));
    return success({{"data", Value::record({{"character_gold", player.state["gold"].toString()}})}});
}

// [.., box]
Value useItem(Player& player, Call& call)
{
    const QString id = call[2].toString();
    const Value contents = call.world.rules("gifts")[id];
    require(!contents.isEmpty(), "That can't be used here.");
    player.pay(id);
    return success({{"result", call.world.table("library")[id]["name"].toString() + " opened."},
                    {"rewards", player.grant(contents[call.dice.bounded(contents.size())])}});
}

// Each is {name, outfit}, under its id.
Value presetsOf(Player& player)
{
    return player.notes("gear_presets");
}

Value presetNamedIn(Player& player, Call& call)
{
    const Value preset = presetsOf(player)[call[2].toString()];
    require(preset.isRecord(), "There is no such preset.");
    return preset;
}

// What has been sold since a preset was saved is no longer part of it.
Value getGearPresets(Player& player, Call&)
{
    Value shown = Value::list();
    for (const auto& [id, preset] : presetsOf(player).fields()) {
        const Value outfit = preset["outfit"];
        Value card = Value::record({{"id", id.toInt()}, {"name", preset["name"]}});
        for (const QString field : {"weapon", "clothing", "back_item", "hairstyle", "accessory"})
            card.set(field == "hairstyle" ? "hair" : field,
                     player.amountOf(outfit[field].toString()) > 0 ? outfit[field] : "");
        shown.push(card);
    }
    return success({{"presets", shown}});
}

// A new preset holds what the character wears.
Value unlockGearPresetSlot(Player& player, Call& call)
{
    Value presets = presetsOf(player);
    const Value price = call.world.rules("gear")["presetPrices"][presets.size()];
    require(price.isText(), "You have all the presets there are.");
    player.pay(price);
    const QString id = QString::number(presets.size() + 1);
    presets.set(id, Value::record({{"name", "Preset " + id}, {"outfit", player.state["wears"].copy()}}));
    return success({{"tokens", player.amountOf("tokens")}});
}

// [.., preset, weapon, set, hair, back item, accessory, hair colours]
Value updateGearPreset(Player& player, Call& call)
{
    const Value outfit = named(call, 3, {"weapon", "clothing", "hairstyle", "back_item", "accessory", "hair_color"});
    checkOutfit(call, player, outfit);
    presetNamedIn(player, call).set("outfit", outfit);
    return success();
}

// [.., preset, name]
Value renameGearPreset(Player& player, Call& call)
{
    const QString name = call[3].toString().simplified();
    const Value longest = call.world.rules("gear")["presetNameLength"];
    require(!name.isEmpty() && name.size() <= longest.toInt(),
            "A preset's name has 1 to " + longest.toString() + " letters.");
    presetNamedIn(player, call).set("name", name);
    return success();
}

const Service service("CharacterService", {{"equipSet", equipSet},
                                           {"sellItem", sellItem},
                                           {"useItem", useItem},
                                           {"getGearPresets", getGearPresets},
                                           {"unlockGearPresetSlot", unlockGearPresetSlot},
                                           {"updateGearPreset", updateGearPreset},
                                           {"renameGearPreset", renameGearPreset}});

} // namespace
} // namespace server::gearService
