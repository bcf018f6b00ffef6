/*
 * Builds a character from the server's raw record, step by step: identity, skills, gear,
 * inventory, looks, missions and companions. `read` passes each step to `attempt`, which logs an
 * exception instead of letting it through, so damaged data costs a part and not the whole
 * character. Some steps also change state that the rest of the client shares, namely the expiry
 * flag and the party's hired NPCs. A pet is read without such steps, and one that is no record
 * throws to the caller.
 */
#include "legacy/client/data/Data.h"
#include "legacy/client/data/DataParser.h"
#include "legacy/client/data/InventoryData.h"
#include "legacy/client/objects/NPCData.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/FeatureControl.h"
#include "legacy/utils/Out.h"

#include <stdexcept>

namespace legacy {

namespace {

using Key = DBCharacterData;
using Kind = InventoryData;

// Reads a character in steps. One that fails leaves what it was to read as it began, and the others go on.
class CharacterReader : Member {
public:
    CharacterReader(Context& context, const Value& raw, bool isMainChar)
        : Member(context), raw(raw), isMainChar(isMainChar)
    {
        // The defaults must be there before the steps run, because `wear` replaces a part only if
        // the server names one.
        gear.set("weapon", Data::DEFAULT_WEAPON);
        gear.set("back", Data::DEFAULT_BACK_ITEM);
        gear.set("accessory", Data::DEFAULT_ACCESSORY);
        // Each kind begins as an empty list, so whoever goes through the inventory finds a list
        // even where a step has failed.
        for (const char* kind :
             {Kind::TYPE_BODY_SET, Kind::TYPE_ITEM, Kind::TYPE_ESSENCE, Kind::TYPE_MATERIAL, Kind::TYPE_CURRENCY,
              Kind::TYPE_HAIR, Kind::TYPE_WEAPON, Kind::TYPE_BACK_ITEM, Kind::TYPE_ACCESSORY, Kind::TYPE_SKILL})
            owned.set(kind, Value::list());
        owned.set(Kind::TYPE_MISSION, Value::record());
        // Null and not an empty record: it stays so if the server sends no magatama.
        owned.set(Kind::TYPE_MAGATAMA, nullptr);
    }

    DBCharacter read();

private:
    enum Log { Reasoned, Error, Debug }; // an error with its reason or without, or a line for the debug output
    void attempt(Log log, const char* failureText, const std::function<void()>& step);

    Value field(const char* name) const
    {
        // Checked at each access and not once at the start, so that the failure falls within a
        // step and is logged there. `read` then still returns a character, with its defaults.
        if (!raw.isRecord())
            throw std::invalid_argument("there is no character");
        return raw[name];
    }
    QStringList pieces(const char* name) const;
    // For lists that the server may leave out, where `pieces` alone would throw.
    QStringList piecesIfAny(const char* name) const { return field(name).toBool() ? pieces(name) : QStringList(); }
    Value ids(const char* prefix, const QStringList& numbers) const;

    void copy(std::initializer_list<const char*> fields);
    void readIdentity();
    void readEquippedSkills();
    void wear(const char* part, const char* name, const char* prefix);
    void readBodySets();
    void own(const char* kind, const char* name, const char* prefix);
    void ownCounted(const char* kind, const char* name);
    void readExpiringItems();
    void readAppearance();
    void readMissions();
    void readDailyTask();
    void readMagatama();
    void hireNpcs();

    const Value raw;
    const bool isMainChar;
    DBCharacter character;
    // Must be declared after `character`, since members are initialized in that order. Both refer
    // to parts of its record, so what is set through them is in the character that `read` returns.
    Value gear = character[Key::BODY_PARTS], owned = character[Key::INVENTORY];
};

DBCharacter CharacterReader::read()
{
    attempt(Reasoned, "parseRawCharacter :: get inventory data error", [&] { readIdentity(); });
    attempt(Reasoned, "parseRawCharacter :: equipped skill error", [&] { readEquippedSkills(); });
    attempt(Reasoned, "parseRawCharacter :: equipped weapon error",
            [&] { wear("weapon", "character_equipped_weapon", "wpn"); });
    attempt(Reasoned, "parseRawCharacter :: equipped back item error",
            [&] { wear("back", "character_equipped_back_item", "back"); });
    attempt(Reasoned, "parseRawCharacter :: equipped accessory error",
            [&] { wear("accessory", "character_equipped_accessory", "acsy"); });
    attempt(Reasoned, "parseRawCharacter :: clothing error", [&] { readBodySets(); });
    attempt(Reasoned, "parseRawCharacter :: inventory item error",
            [&] { own(Kind::TYPE_ITEM, "character_item", "item"); });
    attempt(Reasoned, "parseRawCharacter :: inventory item error",
            [&] { own(Kind::TYPE_ESSENCE, "character_diduv_essence", "item"); });
    attempt(Debug, "parseRawCharacter :: material error",
            [&] { ownCounted(Kind::TYPE_MATERIAL, "character_material"); });
    attempt(Debug, "parseRawCharacter :: currenty error",
            [&] { ownCounted(Kind::TYPE_CURRENCY, "character_common_currency"); });
    attempt(Debug, "parseRawCharacter :: expiring item error", [&] { readExpiringItems(); });
    attempt(Reasoned, "paraseRawCharacter :: inventory item error",
            [&] { owned.set(Kind::TYPE_HAIR, ids("hair", piecesIfAny("character_inv_hair"))); });
    attempt(Reasoned, "parseRawCharacter :: inventory weapon error",
            [&] { own(Kind::TYPE_WEAPON, "character_weapon", "wpn"); });
    attempt(Reasoned, "parseRawCharacter :: inventory back item error",
            [&] { own(Kind::TYPE_BACK_ITEM, "character_back_item", "back"); });
    attempt(Reasoned, "parseRawCharacter :: inventory accessory error",
            [&] { own(Kind::TYPE_ACCESSORY, "character_accessory", "acsy"); });
    attempt(Error, "parseRawCharacter :: learned skill error",
            [&] { own(Kind::TYPE_SKILL, "character_skill", "skill"); });
    attempt(Debug, "parseRawCharacter :: other data error", [&] { readAppearance(); });
    attempt(Debug, "parseRawCharacter :: mission data error", [&] { readMissions(); });
    attempt(Debug, "parseRawCharacter :: daily task error", [&] { readDailyTask(); });
    attempt(Debug, "parseRawCharacter :: magatama error", [&] { readMagatama(); });
    attempt(Debug, "parseRawCharacter :: NPC error", [&] { hireNpcs(); });
    return character;
}

void CharacterReader::attempt(Log log, const char* failureText, const std::function<void()>& step)
{
    // Nothing that a step did before it threw is undone. A step that must not leave its part half
    // read has to gather it in a local value and store that at the end, as `readMissions` does.
    try {
        step();
    } catch (const std::exception& failure) {
        if (log == Debug) {
            Out::trace(failure.what());
            Out::debug("DataParser", failureText);
        } else {
            Out::error("DataParser", log == Error ? failureText : QString("%1 :: %2").arg(failureText, failure.what()));
        }
    }
}

// "1,,7" has two. A field that must be there fails if it isn't.
QStringList CharacterReader::pieces(const char* name) const
{
    // A single id may come as a number, so 7 is taken like "7". An empty text is no failure and
    // gives no pieces.
    const Value list = field(name);
    if (!list.isText() && !list.isNumber())
        throw std::invalid_argument(std::string(name) + " is no text");
    return list.toString().split(',', Qt::SkipEmptyParts);
}

Value CharacterReader::ids(const char* prefix, const QStringList& numbers) const
{
    // "wpn" with "3" and "12" gives "wpn3" and "wpn12". Order and duplicates are kept, as a piece
    // that is owned twice stands in the list twice.
    Value ids = Value::list();
    for (const QString& number : numbers)
        ids.push(prefix + number);
    return ids;
}

void CharacterReader::copy(std::initializer_list<const char*> fields)
{
    for (const char* name : fields)
        character.set(name, field(name));
}

void CharacterReader::readIdentity()
{
    copy({Key::ID, Key::NAME, Key::LEVEL, Key::XP, Key::RANK, Key::GOLD, Key::ARMOR});
    character.set(Key::INVSLOT, field("character_inv_slots"));
}

// The sage skills among them are numbered from 3000 on.
void CharacterReader::readEquippedSkills()
{
    Value skills = Value::list(), sageSkills = Value::list();
    for (const QString& number : pieces("character_equipped_skills")) {
        // The number isn't shifted for sage skills: 2999 becomes "skill2999" and 3000
        // "senjutsu_skill3000".
        if (Value(number).toInt() < 3000)
            skills.push("skill" + number);
        else
            sageSkills.push("senjutsu_skill" + number);
    }
    character.set(Key::SKILLS, skills);
    character.set(Key::SENJUTSU, sageSkills);
}

void CharacterReader::wear(const char* part, const char* name, const char* prefix)
{
    if (const Value number = field(name); number.toBool())
        gear.set(part, prefix + number.toString());
}

void CharacterReader::readBodySets()
{
    // With no set worn, the owned ones aren't read either, and their list stays empty.
    const Value worn = field("character_equipped_body_set");
    if (!worn.toBool())
        return;
    // Stored before the owned sets are read, so the worn one stays even if `own` throws.
    character.set(Key::BODY_SET, "set" + worn.toString());
    own(Kind::TYPE_BODY_SET, "character_body_set", "set");
}

void CharacterReader::own(const char* kind, const char* name, const char* prefix)
{
    // The list is complete before it is stored; if `pieces` throws, the one from the constructor
    // remains.
    owned.set(kind, ids(prefix, pieces(name)));
}

// "5:3" is three times "item5".
void CharacterReader::ownCounted(const char* kind, const char* name)
{
    constexpr int mostOfOne = 1'000'000; // a damaged count must not fill the memory
    Value items = Value::list();
    for (const QString& piece : piecesIfAny(name)) {
        const QStringList parts = piece.split(':');
        // A piece without a count brings nothing, and neither does a count of 0 or less.
        // "5:2000000" is cut to a million.
        const int count = parts.size() > 1 ? std::min(Value(parts[1]).toInt(), mostOfOne) : 0;
        for (int one = 0; one < count; ++one)
            items.push("item" + parts[0]);
    }
    owned.set(kind, items);
}

void CharacterReader::readExpiringItems()
{
    // Other characters must not get further, because the flag set below is shared by the whole
    // client.
    if (!isMainChar || !the<FeatureControl>().FEATURE_EXPIRY_ITEM)
        return;
    const Value expiry = field("expiry_data");
    // Stores a list only if the server sent one, and tells whether the character's entry then
    // holds anything. A list that was left out keeps the entry as it was.
    const auto take = [&](const char* name, const char* key) {
        if (const Value list = expiry[name]; !list.isNone())
            character.set(key, list);
        return !character[key].isEmpty();
    };
    // One filled list among these four is enough to raise the flag, and nothing here lowers it
    // again. The two lists after the loop are taken without touching it.
    for (const char* key : {Key::EXPIRY_ITEM_REMOVE_INV_ARR, Key::EXPIRY_ITEM_ADD_INV_ARR, Key::EXPIRY_ITEM_EQUIP_ARR,
                            Key::EXPIRY_ITEM_REMOVE_EQUIP_ARR})
        if (take(key, key))
            the<EventState>().ItemExpiried = true;
    take(Key::EXPIRY_ITEM_CURRENT_EXPIRY_ARR, Key::EXPIRY_ITEM_CURRENT_EXPIRY_ARR);
    take("expiry_pet_data", Key::EXPIRY_ITEM_EXPIRED_PET_ARR);
}

void CharacterReader::readAppearance()
{
    // Colours come as their places in the lists.
    character.set(Key::HAIR_COLOR, Data::getHairColorArr()[field(Key::HAIR_COLOR).toString()]);
    copy({Key::GENDER});
    character.set(Key::SKIN_COLOR, Data::getSkinColorArr()[field(Key::SKIN_COLOR).toString()]);
    // Face and hair come as bare numbers and become names: 4 gives "face_4".
    character.set(Key::FACE, "face_" + field(Key::FACE).toString());
    character.set(Key::HAIR, "hair_" + field(Key::HAIR).toString());
    copy({Key::FIRE, Key::WATER, Key::WIND, Key::EARTH, Key::LIGHTNING, Key::TAIJUTSU, Key::GENJUTSU, Key::SUMMON,
          Key::CONTROL, Key::BLOODLINE, Key::BLOODLINE_SKILL});
    character.set(Key::SENJUTSU_SS, field("senjutsu_spirit"));
    // Copied only if there is something in it; otherwise the new record's own entry stays.
    if (field(Key::SENJUTSU_SKILL).toBool())
        copy({Key::SENJUTSU_SKILL});
}

// Each is an id, how often it succeeded and failed, and when it last did.
void CharacterReader::readMissions()
{
    // "12:3:1:500" becomes "msn12" with 3 successes, 1 failure and the time 500. If an id comes
    // twice, the later piece replaces the earlier.
    Value missions = Value::record();
    for (const QString& piece : pieces("character_mission")) {
        const Value parts = piece.split(':');
        missions.set(
            "msn" + parts[0].toString(),
            Value::record({{"success", parts[1].toInt()}, {"fail", parts[2].toInt()}, {"time", parts[3].toInt()}}));
    }
    owned.set(Kind::TYPE_MISSION, missions);
}

void CharacterReader::readDailyTask()
{
    Value task = field("daily"); // the server's record itself
    if (!task.toBool())
        return;
    if (!task.isRecord())
        throw std::invalid_argument("daily is no record");
    // Converted in place, so the raw record changes along with the inventory. Reading it again
    // does no harm, as a whole number stays what it is.
    for (const char* number : {"amount", "total"})
        task.set(number, task[number].toInt());
    owned.set(Kind::TYPE_DAILY_TASK, task);
}

void CharacterReader::readMagatama()
{
    if (!field("character_magatama").toBool())
        return;
    Value magatama = Value::record();
    // A piece without a colon is skipped. The key goes through a number so that it has one
    // spelling: "07:2" is kept under "7". A number that comes twice keeps its last count; the
    // counts aren't added.
    for (const QString& piece : pieces("character_magatama"))
        if (const Value parts = piece.split(':'); parts.size() > 1)
            magatama.set(QString::number(parts[0].toInt()), parts[1].toInt());
    owned.set(Kind::TYPE_MAGATAMA, magatama);
}

// Two at most.
void CharacterReader::hireNpcs()
{
    if (!field("character_npc").toBool())
        return;
    // This is the party's own list, emptied before the ids are read. NPCs from an earlier reading
    // are therefore gone even if `pieces` throws, but they stay if the record names none at all.
    Value& hired = the<Party>().activeNpc;
    hired = Value::list();
    // Unknown ids take up no place: if the first of three is unknown, the other two are hired.
    for (const QString& id : pieces("character_npc"))
        if (const Value npc = the<NPCData>().npcData()[id]; hired.size() < 2 && !npc.isNone())
            hired.push(npc);
}

} // namespace

DBCharacter DataParser::parseRawCharacter(const Value& raw, bool /*forBattle*/, bool isMainChar)
{
    // The reader holds the half-built character as its state, so each call needs a new one.
    return CharacterReader(context, raw, isMainChar).read();
}

DBCharacter DataParser::parsePetData(const Value& pet, bool /*forBattle*/)
{
    if (!pet.isRecord())
        throw std::invalid_argument("there is no pet");
    DBCharacter record;
    record.set(Key::ID, pet["id"]);
    record.set(Key::NAME, pet["name"]);
    record.set(Key::LEVEL, pet["level"]);
    record.set(Key::XP, pet["xp"]);
    // A pet without skills gets a list with a single 0 in it, not an empty one.
    record.set(Key::SKILLS, pet["skills"].toBool() ? pet["skills"] : Value::list({0}));
    return record;
}

} // namespace legacy
