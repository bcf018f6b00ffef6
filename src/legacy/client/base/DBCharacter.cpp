/*
 * Builds, types and converts character records, all from the one table in characterFields(). The
 * constructor fills a typed record from it, set() looks up a field's type there, and the two parse
 * methods use its last column to decide what crosses between a typed and a plain record. A new
 * field therefore needs just its row here, besides its name in DBCharacterData.
 */
#include "legacy/client/base/DBCharacter.h"

#include "legacy/client/data/Data.h"
#include "legacy/client/data/FieldType.h"
#include "legacy/client/link/ZendAMFClient.h"
#include "platform/data/Amf.h"

namespace legacy {

namespace {

// Kept fields go both ways. Reset ones are written to a plain record as 0 and not read back from
// it. Left ones appear in neither direction.
enum class InPlain { Kept, Reset, Left }; // what a plain record holds of a character's

struct CharacterField {
    constexpr CharacterField(const char* key, FieldType type, int number = 0, InPlain inPlain = InPlain::Kept)
        : key(key), type(type), number(number), inPlain(inPlain)
    {
    }
    // Lets a row say how the plain record treats it without giving a starting value, which is then
    // 0 or, by type, an empty list or record.
    constexpr CharacterField(const char* key, FieldType type, InPlain inPlain) : CharacterField(key, type, 0, inPlain)
    {
    }
    constexpr CharacterField(const char* key, FieldType type, const char* text, InPlain inPlain = InPlain::Kept)
        : key(key), type(type), text(text), inPlain(inPlain)
    {
    }

    Value start() const
    {
        // A text wins over the type, even an empty one: the pointer is tested, not its length. So
        // `character_hash`, of type Any, starts as "" while the id starts as 0.
        if (text)
            return text;
        // The default hair colour is filled in here because the table's rows hold only a number or
        // a text to start from.
        if (std::string_view(key) == DBCharacterData::HAIR_COLOR)
            return Data::DEFAULT_HAIR_COLOR;
        return type == FieldType::List ? Value::list() : type == FieldType::Record ? Value::record() : Value(number);
    }

    const char* key;
    FieldType type;
    int number = 0; // what it starts from
    const char* text = nullptr;
    InPlain inPlain;
};

// A character record's fields, in their order.
const auto& characterFields()
{
    using Key = DBCharacterData;
    using enum FieldType;
    using enum InPlain;
    // The constructor sets the fields in this order, and the parse methods follow it as well.
    static constexpr CharacterField fields[] = {
        {Key::ID, Any},
        {Key::ACCOUNT_ID, Unsigned},
        {Key::NAME, Text, ""},
        {Key::LEVEL, Unsigned, 1},
        {Key::XP, Unsigned},
        {Key::ARMOR, Unsigned},
        {Key::HP, Unsigned, 100},
        {Key::MAX_HP, Unsigned, 100},
        {Key::CP, Unsigned, 100},
        {Key::MAX_CP, Unsigned, 100},
        {Key::GOLD, Unsigned, 300},
        {Key::RANK, Unsigned},
        {Key::MAX_SP, Unsigned, Reset},
        {Key::SP, Unsigned, Reset},
        {Key::PET_CP, Unsigned},
        {Key::PET_MAX_CP, Unsigned, 1000},
        {Key::PET_EP, Unsigned},
        {Key::PET_MAX_EP, Unsigned},
        {Key::DAMAGE_HP, Int, Reset},
        {Key::DAMAGE_CP, Int, Reset},
        {Key::DAMAGE_SP, Int, Reset},
        {Key::RESTORE_HP, Int, Reset},
        {Key::RESTORE_CP, Int, Reset},
        {Key::RESTORE_SP, Int, Reset},
        {Key::SKILL_UNALLOCATED, Unsigned},
        {Key::SKILL_RESISTANCE_UNALLOCATED, Unsigned},
        {Key::STRENGTH, Unsigned},
        {Key::AGILITY, Unsigned, 10},
        {Key::INTELLIGENCE, Unsigned},
        {Key::STAMINA, Unsigned},
        {Key::CHAKRA, Unsigned},
        {Key::GENDER, Unsigned},
        {Key::SESSION_PLAYTIME, Int, 100, Left},
        {Key::FIRE, Unsigned},
        {Key::WATER, Unsigned},
        {Key::WIND, Unsigned},
        {Key::EARTH, Unsigned},
        {Key::LIGHTNING, Unsigned},
        {Key::TAIJUTSU, Unsigned},
        {Key::GENJUTSU, Unsigned},
        {Key::SUMMON, Unsigned},
        {Key::CONTROL, Unsigned},
        {Key::BLOODLINE, Text, ""},
        {"character_hash", Any, "", Left},
        {Key::SENJUTSU_SS, Text, "", Left},
        {Key::SKILLS, List},
        {Key::SKILL_TALENT, List},
        {Key::SKILL_RESISTANCE, List},
        {Key::BODY_PARTS, Record},
        {Key::HAIR_COLOR, List},
        {Key::EYE_COLOR, Real},
        {Key::SKIN_COLOR, Real, Data::DEFAULT_SKIN_COLOR},
        {Key::FACE, Text, "face_01_0"},
        {Key::HAIR, Text, "hair_01_0"},
        {Key::BODY_SET, Text, Data::DEFAULT_BODY_SET},
        {Key::INVENTORY, Record, Left},
        {Key::BLOODLINE_SKILL, List},
        {Key::SENJUTSU_SKILL, List, Left},
        {Key::SENJUTSU, List, Left},
        {Key::EXPIRY_ITEM_REMOVE_INV_ARR, List},
        {Key::EXPIRY_ITEM_ADD_INV_ARR, List},
        {Key::EXPIRY_ITEM_EQUIP_ARR, List},
        {Key::EXPIRY_ITEM_REMOVE_EQUIP_ARR, List},
        {Key::EXPIRY_ITEM_CURRENT_EXPIRY_ARR, List},
        {Key::EXPIRY_ITEM_EXPIRED_PET_ARR, List},
        {Key::INVSLOT, Record, Left},
    };
    return fields;
}

} // namespace

// The class name alone is enough: the other constructor sees it and gives each field its starting
// value.
DBCharacter::DBCharacter() : DBCharacter(Value::record({{amf::classField, ALIAS}})) {}

DBCharacter::DBCharacter(Value given) : record(std::move(given))
{
    // Only the class name marks a record as typed. Without it nothing is filled in or converted,
    // even if fields are missing.
    if (record[amf::classField] != ALIAS)
        return;
    // A value that doesn't fit its field's type is treated like a missing one: a typed record
    // without a usable level gets level 1. The changes go into the shared record, so others who
    // hold it see them too.
    for (const CharacterField& field : characterFields())
        record.set(field.key, record.has(field.key) && fits(field.type, record[field.key])
                                  ? storedAs(field.type, record[field.key])
                                  : field.start());
}

void DBCharacter::set(const QString& key, const Value& value)
{
    // Built from the table at the first call and kept for all later ones. A name that isn't in the
    // table is stored as Any.
    static const QHash<QString, FieldType> types = [] {
        QHash<QString, FieldType> types;
        for (const CharacterField& field : characterFields())
            types.insert(field.key, field.type);
        return types;
    }();
    record.set(key, storedAs(types.value(key, FieldType::Any), value));
}

void DBCharacter::registerClass(Context& context)
{
    context.the<ZendAMFClient>().registerClassAlias(ALIAS);
}

Value DBCharacter::parseDBCharacter(const DBCharacter& character)
{
    Value plain = Value::record();
    for (const CharacterField& field : characterFields())
        if (field.inPlain != InPlain::Left)
            plain.set(field.key, field.inPlain == InPlain::Kept ? character[field.key] : 0);
    // Must follow the loop, which has just written 0 here, as the field is a Reset one.
    plain.set(DBCharacterData::MAX_SP, 1);
    return plain;
}

DBCharacter DBCharacter::parseObject(const Value& plain)
{
    // Starts from a complete new character, so Reset and Left fields hold their starting values:
    // no damage gathered and an empty inventory, whatever the plain record says.
    DBCharacter character;
    for (const CharacterField& field : characterFields())
        if (field.inPlain == InPlain::Kept)
            character.set(field.key, plain[field.key]);
    character.set(DBCharacterData::MAX_SP, 1);
    return character;
}

} // namespace legacy
