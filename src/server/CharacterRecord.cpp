/*
 * Builds the replies that describe a character, out of its state and what belongs to it elsewhere,
 * such as its clan and mail. characterRecord puts together the parts that the helpers make, and
 * ownCharacterRecord extends that same record with the owner's share. Reading changes nothing in
 * the character: where a part needs more fields, they go into a copy or a new record.
 */
#include "server/CharacterRecord.h"

#include "server/Service.h"
#include "server/common/Mail.h"
#include "server/services/clans/ClanWar.h"

namespace server {
namespace {

// The field of the reply, the start of the ids that belong in it, and whether amounts are shown.
// An id whose prefix isn't listed here doesn't reach the game's inventory.
constexpr struct {
    const char* field;
    const char* prefix;
    bool counted;
} inventoryLists[] = {
    {"char_weapons", "wpn_", true},        {"char_back_items", "back_", true}, {"char_accessories", "accessory_", true},
    {"char_sets", "set_", true},           {"char_hairs", "hair_", false},     {"char_skills", "skill_", false},
    {"char_materials", "material_", true}, {"char_items", "item_", true},      {"char_essentials", "essential_", true},
    {"char_animations", "ani_", false},
};

// {"wpn_1": 2, "wpn_5": 1} as "wpn_1:2,wpn_5:1".
QString listText(const Value& amounts, const char* prefix = "", bool counted = true)
{
    QStringList entries;
    // The empty prefix fits every id, which the talent and senjutsu lists rely on. Uncounted
    // entries are the bare ids, as in "hair_01_0,hair_02_0".
    for (const auto& [id, amount] : amounts.fields())
        if (id.startsWith(QLatin1String(prefix)))
            entries << (counted ? id + u':' + amount.toString() : id);
    return entries.join(u',');
}

// The copy keeps poses and skills from being written into what the character wears.
Value setsOf(const Player& player)
{
    return player.state["wears"]
        .copy()
        .set("anims", player.state["poses"])
        .set("skills", player.state["equipped_skills"].toString())
        .set("senjutsu_skills", player.state["equipped_senjutsu_skills"].toString());
}

// Each level brings one point.
Value pointsOf(const Player& player)
{
    Value points;
    // At level 10, with 3 points in wind and 4 in fire, 3 are free. If more are spent than the
    // level gives, 0 is shown instead of a negative number.
    int unspent = player.level();
    for (const QString element : {"wind", "fire", "lightning", "earth", "water"}) {
        const int spent = player.state["points"][element].toInt();
        points.set("atrrib_" + element, spent);
        unspent -= spent;
    }
    return points.set("atrrib_free", std::max(unspent, 0));
}

Value clanOf(Call& call, const Player& player)
{
    const std::optional<Group> clan = Group::find(call, GroupKind::Clan, player);
    if (!clan)
        return nullptr;
    Value shown = Value::record({{"id", clan->id}, {"name", clan->name()}, {"banner", crestOf(call, clan->id)}});
    for (const char* field : {"hot_spring", "temple", "training_hall"})
        shown.set(field, clan->state["buildings"][field].toInt());
    return shown;
}

// The game looks for the recruits inside the first element.
Value recruitersOf(Call& call, const Player& player)
{
    // Two recruits come out as [[{...}, {...}]], a list within a list, but none as a plain empty
    // list.
    Value records;
    for (const QString& id : recruitsOf(call, player))
        records.push(Value::record({{"recruited_char_id", id}}));
    return records.isEmpty() ? Value::list() : Value::list().push(records);
}

} // namespace

QStringList recruitsOf(Call& call, const Player& player)
{
    QStringList fighters = player.state["recruits"].toStringList();
    // "char_12" stays while character 12 exists; any other id has to be in the world's "npc"
    // table. Only the copied list shrinks, so the stored recruits remain as they are.
    fighters.removeIf([&](const QString& id) {
        return id.startsWith("char_") ? !call.hasCharacter(id.section(u'_', 1)) : !call.world.table("npc").has(id);
    });
    return fighters;
}

Value characterData(const Player& player)
{
    const Value& state = player.state;
    Value data = Value::record({{"char_id", player.id}, {"character_id", player.id}});
    // A field that the state lacks, such as "class" before one is chosen, is sent as null and not
    // left out.
    for (const QString field :
         {"name", "gender", "level", "xp", "rank", "tp", "ss", "prestige", "merit", "pvp_points", "class", "senjutsu"})
        data.set("character_" + field, state[field].orElse(nullptr));
    data.set("character_gold", state["gold"].toString());
    // Slots count from 0 in the state and from 1 in the reply: elements[0] is
    // "character_element_1".
    for (int slot = 0; slot < 3; ++slot) {
        data.set("character_element_" + QString::number(slot + 1), state["elements"][slot].toInt());
        data.set("character_talent_" + QString::number(slot + 1), state["talents"][slot].toString());
    }
    return data;
}

Value headOf(const Player& player)
{
    const Value wears = player.state["wears"];
    Value head;
    for (const char* field : {"face", "hair_color", "skin_color"})
        head.set(field, wears[field]);
    for (const char* field : {"hairstyle", "hair_style", "hair"})
        head.set(field, wears["hairstyle"]);
    return head;
}

Value characterRecord(Call& call, const Player& player)
{
    return success({
        {"char_id", player.id},
        {"account_type", int(player.isPremium())},
        {"character_data", characterData(player)},
        {"character_sets", setsOf(player)},
        {"character_points", pointsOf(player)},
        {"character_inventory", Value::record({{"char_talent_skills", listText(player.state["talent_skills"])},
                                               {"char_senjutsu_skills", listText(player.state["senjutsu_skills"])}})},
        {"pet_data", player.petAtSide()},
        {"clan", clanOf(call, player)},
    });
}

Value ownCharacterRecord(Call& call, const Player& player)
{
    Value record = characterRecord(call, player);
    // These lists join the talent and senjutsu lists that characterRecord has already put into the
    // same inventory record.
    for (const auto& [field, prefix, counted] : inventoryLists)
        record["character_inventory"].set(field, listText(player.state["inventory"], prefix, counted));
    return record.set("character_slots", call.world.rules("server")["inventorySlots"])
        .set("events", Value::record({{"welcome_bonus", player.state["welcome_claimed"].toInt()}}))
        .set("pet_count", player.state["pets"].size())
        .set("recruiters", recruitersOf(call, player))
        .set("recruit_data", Value::list())
        .set("has_unread_mails", mail::hasUnread(call, player));
}

} // namespace server
