/*
 * Reads a character's record and answers questions about it without needing a fight. Learned
 * skills and attribute points are parsed once in the constructor; the other getters look into the
 * record at each call. Skill lookups share `indexOf`, which settles what happens with duplicates
 * and missing ids.
 */
#include "Combat/rules/fighters/CharacterManagerBase.h"

namespace combat {

namespace {

// The position of a name here is its index in `points`, and the name also completes the record's
// key, as in "atrrib_wind". The array and `points` must keep the same length.
constexpr Key attributeNames[] = {u"wind", u"fire", u"lightning", u"earth", u"water"};

// "skill_1003:2,skill_1010:1", or a list of such entries.
std::vector<CharacterManagerBase::Learned> learnedIn(const Value& entries)
{
    std::vector<CharacterManagerBase::Learned> learned;
    // Splitting an empty text would still give one empty entry, so a character without skills is
    // caught here.
    if (const QString text = entries.toString(); !text.isEmpty())
        for (const QString& entry : text.split(','))
            learned.push_back({entry.section(':', 0, 0), Value(entry.section(':', 1, 1)).toInt()});
    return learned;
}

} // namespace

// `character` is declared before the learned lists and is therefore ready when they are parsed
// from it. The parameter has been moved from by then and must not be read.
CharacterManagerBase::CharacterManagerBase(Value record)
    : character(std::move(record)), talents(learnedIn(character["character_inventory"]["char_talent_skills"])),
      sageSkills(learnedIn(character["character_inventory"]["char_senjutsu_skills"]))
{
    for (size_t index = 0; index < points.size(); ++index)
        points[index] = character["character_points"]["atrrib_" + attributeNames[index].toString()].toInt();
}

int CharacterManagerBase::getID() const
{
    return character["char_id"].toInt();
}

QString CharacterManagerBase::getName() const
{
    return character["character_data"]["character_name"].toString();
}

int CharacterManagerBase::getLevel() const
{
    return character["character_data"]["character_level"].toInt();
}

int CharacterManagerBase::getRank() const
{
    return character["character_data"]["character_rank"].toInt();
}

int CharacterManagerBase::getElementType(int slot) const
{
    // Slots are part of the key: slot 2 reads "character_element_2".
    return character["character_data"]["character_element_" + QString::number(slot)].toInt();
}

QString CharacterManagerBase::getTalentType(int slot) const
{
    return character["character_data"]["character_talent_" + QString::number(slot)].toString();
}

Value CharacterManagerBase::characterClanData() const
{
    return character["clan"];
}

QString CharacterManagerBase::getFace() const
{
    return character["character_sets"]["face"].toString();
}

QString CharacterManagerBase::getHair() const
{
    return character["character_sets"]["hairstyle"].toString();
}

QString CharacterManagerBase::getWeapon() const
{
    return character["character_sets"]["weapon"].toString();
}

QString CharacterManagerBase::getAccessory() const
{
    return character["character_sets"]["accessory"].toString();
}

QString CharacterManagerBase::getBackItem() const
{
    return character["character_sets"]["back_item"].toString();
}

QString CharacterManagerBase::getHairColor() const
{
    return character["character_sets"]["hair_color"].toString();
}

QString CharacterManagerBase::getSkinColor() const
{
    return character["character_sets"]["skin_color"].toString();
}

Value CharacterManagerBase::getAnimations() const
{
    // Falls back to an empty record, so callers can look up an animation without first checking
    // that there are any.
    return character["character_sets"]["anims"].orElse(Value::record());
}

int CharacterManagerBase::getAttributes(Key element) const
{
    // An unknown name makes `find` return the end, hence index 5, which fails the range check and
    // gives 0.
    const size_t index = std::ranges::find(attributeNames, element) - attributeNames;
    return index < points.size() ? points[index] : 0;
}

QStringList CharacterManagerBase::getEquippedSkills() const
{
    const Value skills = character["character_sets"]["skills"];
    const QString text = skills.toString().trimmed();
    // Lists and blank texts are left to the Value's own conversion. Only a text with something in
    // it is split here.
    if (skills.isList() || text.isEmpty())
        return skills.toStringList();

    QStringList ids = text.split(',');
    // Blanks around the commas would otherwise become part of the ids and make `getSpecificSkill`
    // miss them.
    for (QString& id : ids)
        id = id.trimmed();
    return ids;
}

bool CharacterManagerBase::getSpecificSkill(Key id) const
{
    return getEquippedSkills().contains(id);
}

QStringList CharacterManagerBase::getEquippedSenjutsuSkills() const
{
    const Value skills = character["character_sets"]["senjutsu_skills"];
    // Ids in a text are taken as they stand, without the trimming that `getEquippedSkills` does.
    return skills.isText() ? skills.toString().split(',') : skills.toStringList();
}

int CharacterManagerBase::indexOf(Key id, const std::vector<Learned>& learned)
{
    // Searching from the back lets the later of two entries win: "skill_1003:1,skill_1003:3" gives
    // level 3. When nothing matches, the index runs down to -1.
    int index = int(learned.size()) - 1;
    while (index >= 0 && learned[index].id != id)
        --index;
    return index;
}

bool CharacterManagerBase::hasTalentSkill(Key id) const
{
    return indexOf(id, talents) >= 0;
}

int CharacterManagerBase::getTalentLevel(Key id) const
{
    const int index = indexOf(id, talents);
    // Level 0 stands for a skill that was not learned.
    return index < 0 ? 0 : talents[index].level;
}

int CharacterManagerBase::getSenjutsuLevel(Key id) const
{
    const int index = indexOf(id, sageSkills);
    return index < 0 ? 0 : sageSkills[index].level;
}

} // namespace combat
