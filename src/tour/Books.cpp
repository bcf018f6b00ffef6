/*
 * Finds where the game's idea of the character has drifted from the server's. The tables name the
 * members of PlayerState to compare, and standing turns them into lines of text. These are written
 * once from the game's own state, and again after fresh answers from the server have been applied
 * to it. What remains when equal lines cancel out is the difference. Asking therefore changes the
 * game: afterwards Character holds what the server has sent.
 */
#include "tour/Books.h"

#include "Storage/Character.h"
#include "Storage/Lists.h"
#include "net/Account.h"
#include "tour/Playthrough.h"

namespace books {
namespace {

using Text = QString PlayerState::*;

// Each pair gives a label and the member to read, so a new text to compare needs just another line
// here.
constexpr std::pair<const char*, Text> texts[]{
    {"name", &PlayerState::character_name},
    {"experience", &PlayerState::character_xp},
    {"level", &PlayerState::character_lvl},
    {"rank", &PlayerState::character_rank},
    {"gold", &PlayerState::character_gold},
    {"TP", &PlayerState::character_tp},
    {"prestige", &PlayerState::character_prestige},
    {"element 1", &PlayerState::character_element_1},
    {"element 2", &PlayerState::character_element_2},
    {"element 3", &PlayerState::character_element_3},
    {"talent 1", &PlayerState::character_talent_1},
    {"talent 2", &PlayerState::character_talent_2},
    {"talent 3", &PlayerState::character_talent_3},
    {"sage mode", &PlayerState::character_senjutsu},
    {"weapon", &PlayerState::character_weapon},
    {"back item", &PlayerState::character_back_item},
    {"accessory", &PlayerState::character_accessory},
    {"clothes", &PlayerState::character_set},
    {"hair", &PlayerState::character_hair},
    {"face", &PlayerState::character_face},
    {"hair colour", &PlayerState::character_color_hair},
    {"skin colour", &PlayerState::character_color_skin},
    {"skills in use", &PlayerState::character_skill_set},
    {"sage skills in use", &PlayerState::character_equipped_senjutsu_skills},
    {"pet", &PlayerState::character_pet},
};

// Kept apart from the texts because a pointer to a member is bound to the type of that member,
// here a whole number.
constexpr std::pair<const char*, qint64 PlayerState::*> balances[]{
    {"tokens", &PlayerState::account_tokens},
    {"merit", &PlayerState::character_merit},
    {"arena points", &PlayerState::character_pvp_point},
    {"SS", &PlayerState::character_ss},
};

// These need no labels: each text is a list, and its entries become lines of their own, so a
// difference names the very entry.
constexpr Text bags[]{&PlayerState::character_weapons,       &PlayerState::character_back_items,
                      &PlayerState::character_accessories,   &PlayerState::character_sets,
                      &PlayerState::character_materials,     &PlayerState::character_essentials,
                      &PlayerState::character_consumables,   &PlayerState::character_hairs,
                      &PlayerState::character_skills,        &PlayerState::character_animations,
                      &PlayerState::character_talent_skills, &PlayerState::character_senjutsu_skills};

// Not which element has how many: the profile moves them, and they stay with the game until it is next closed.
int elementPoints()
{
    // With 3 in wind, 2 in fire and 1 free the sum is 6, and it is still 6 once the free point has
    // gone to fire.
    return Character.atrrib_wind + Character.atrrib_fire + Character.atrrib_lightning + Character.atrrib_water +
           Character.atrrib_earth + Character.atrrib_free;
}

// A line for each thing, sorted.
QStringList standing()
{
    QStringList lines;
    for (const auto& [name, text] : texts)
        lines << QString("%1: %2").arg(name, Character.*text);
    for (const auto& [name, balance] : balances)
        lines << QString("%1: %2").arg(name).arg(Character.*balance);
    // A class of "null" is written like an empty one, so these two spellings of having none don't
    // count as a difference.
    lines << "class: " + (Character.character_class == u"null" ? QString() : Character.character_class)
          << QString("pets: %1").arg(Character.pet_count) << QString("element points: %1").arg(elementPoints())
          << "recruits: " + Character.character_recruit_ids.join(u' ');
    // An entry ending in ":0" is skipped, but one ending in ":10" stays, since the colon has to
    // stand right before the zero.
    for (const Text bag : bags)
        for (const QString& entry : lists::split(Character.*bag))
            if (!entry.endsWith(":0")) // used up, but still on the list
                lines << entry;
    // Makes the differences come out in the same order whatever the order in the bags.
    lines.sort();
    return lines;
}

} // namespace

QStringList differences(Playthrough& game)
{
    const auto ask = [&](const char* method, const Value& arguments) {
        Value answer;
        // The callback writes to a local variable, so settle has to let the answer arrive before
        // this returns. Without an answer the value stays as it was made.
        game.main().service(method, arguments, [&](const Value& reply) { answer = reply; });
        game.settle();
        return answer;
    };
    // Must come before the answers are applied, which overwrite the very state that it describes.
    const QStringList believed = standing();
    const Value list = ask("SystemLogin.getAllCharacters", {Character.account_id, Character.sessionkey});
    const Value record = ask("SystemLogin.getCharacterData", {Character.char_id, Character.sessionkey});
    applyPossessions(list, record);
    applyCharacterData(record);
    QStringList known = standing(), lines;
    // Each match removes one line, so repeated entries are counted: two here against one there
    // leave one over. Gold of 500 against 450 gives two lines, one from each side, and equal books
    // give an empty list.
    for (const QString& line : believed)
        if (!known.removeOne(line))
            lines << "The game believes: " + line;
    for (const QString& line : known)
        lines << "The server knows: " + line;
    return lines;
}

} // namespace books
