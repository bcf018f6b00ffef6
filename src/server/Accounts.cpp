/*
 * Makes accounts and characters, checks passwords, and brings a saved game into line with the
 * world's rules at start. A character comes about in two steps, whether a player asks for it or
 * the rules bring it: insertCharacter stores the blank state, then loads it as a Player and lets
 * handOut fill it from a kit. A character's state and the shared records are handles, so setting a
 * field on them changes them in place; createCharacter and createAccount therefore copy the rules
 * before they alter them. A failed check leaves through the exception that require throws.
 */
#include "server/Accounts.h"

#include "platform/data/Bytes.h"
#include "server/Refusal.h"
#include "server/Sessions.h"
#include "server/common/Names.h"
#include "server/common/Outfit.h"

#include <QRegularExpression>
#include <QVersionNumber>

#include <functional>

namespace server {
namespace {

constexpr const char* noPassword = "none"; // in place of a digest: nobody logs in to this account

// Anchored, so the whole text has to match and not just a piece of it.
bool fits(const QString& text, const char* pattern)
{
    return QRegularExpression(QRegularExpression::anchoredPattern(QString::fromUtf8(pattern))).match(text).hasMatch();
}

bool isNameTaken(Call& call, const QString& name)
{
    return !call.store.query("SELECT 1 FROM characters WHERE name = ?", {name}).isEmpty();
}

// The ranges matter beyond looks: createCharacter builds the id of the hair from style and gender,
// and picks the first skill by element. A hair colour is two numbers of one to eight digits with a
// bar between, such as "0|0".
void checkNewcomer(Call& call, const Newcomer& newcomer)
{
    checkCharacterName(call, newcomer.name);
    require((newcomer.gender == 0 || newcomer.gender == 1) && newcomer.element >= 1 && newcomer.element <= 5 &&
                newcomer.hairStyle >= 1 && newcomer.hairStyle <= 18 && fits(newcomer.hairColor, R"(\d{1,8}\|\d{1,8})"),
            "A character cannot look like that.");
}

// ["skill_1018:7"] as {"skill_1018": 7}.
Value skillLevels(const Value& entries)
{
    Value levels = Value::record();
    // An entry without a colon gets level 0, as its second section is empty.
    for (const QString& entry : entries.toStringList())
        levels.set(entry.section(u':', 0, 0), entry.section(u':', 1).toInt());
    return levels;
}

// Class and senjutsu are set only if the kit names them. blankCharacter has neither, so a
// character may lack both fields.
void handOutTraining(Player& player, const Value& kit)
{
    for (const char* field : {"class", "senjutsu"})
        if (kit.has(field))
            player.state.set(field, kit[field]);
    player.state.set("equipped_skills", player.grant(kit["skills"]))
        .set("talent_skills", skillLevels(kit["talentSkills"]))
        .set("senjutsu_skills", skillLevels(kit["sageSkills"]))
        .set("equipped_senjutsu_skills", kit["sageSkillsInUse"].toStringList());
}

// Gives the character a kit, as start.json explains it.
void handOut(Player& player, const Value& kit)
{
    // The kit's word for a piece, then the field of "wears" that it goes to: a kit's "set" is worn
    // as "clothing".
    constexpr std::pair<const char*, const char*> gear[] = {{"weapon", "weapon"},
                                                            {"back", "back_item"},
                                                            {"accessory", "accessory"},
                                                            {"set", "clothing"},
                                                            {"hair", "hairstyle"}};
    if (kit.has("nameColor"))
        player.state.set("name_color", kit["nameColor"]);
    // What the kit leaves out keeps its blank value. The copy keeps a record such as "points" from
    // being shared between the rules and the character.
    for (const char* field : {"level", "rank", "gold", "tp", "ss", "points"})
        player.state.set(field, kit[field].orElse(player.state[field]).copy());
    // Only the slots that the kit lists are overwritten: elements [1, 0, 0] with a kit's [2, 4]
    // become [2, 4, 0].
    for (const char* slots : {"elements", "talents"})
        for (int slot = 0; slot < kit[slots].size(); ++slot)
            player.state[slots].setAt(slot, kit[slots][slot]);
    Value wears = player.state["wears"];
    for (const auto& [piece, place] : gear)
        wears.set(place, player.grant(kit[piece]).value(0));
    wears.set("face", player.gendered(kit["face"].toString()));
    wears.set("hair_color", kit["hairColor"]).set("skin_color", kit["skinColor"].orElse("null|null"));
    handOutTraining(player, kit);
    player.grant(kit["owns"]);
    // Only this pet goes to the character's side; those of "morePets" are adopted without being
    // set as "pet".
    if (kit["pet"].isRecord())
        player.state.set("pet", player.adoptPet(kit["pet"]));
    for (const Value& pet : kit["morePets"])
        player.adoptPet(pet);
    // Each note becomes a field of the state itself. As this comes last, a note replaces a field
    // of the same name that was set above.
    for (const auto& [feature, notes] : kit["notes"].fields())
        player.state.set(feature, notes.copy());
}

// The row has to exist before the kit is handed out, because the Player is loaded by the id that
// the insertion returns.
Player insertCharacter(Call& call, int account, const Newcomer& newcomer, const Value& kit)
{
    const Value made = call.store.query("INSERT INTO characters (account, state) VALUES (?, ?) RETURNING id",
                                        {account, blankCharacter(newcomer)});
    Player player = call.character(made[0]["id"]);
    handOut(player, kit);
    return player;
}

// For characters from the rules. They skip checkNewcomer, and their first element is the default 1
// unless the kit's "elements" say otherwise.
Player insertCharacter(Call& call, int account, const Value& kit)
{
    return insertCharacter(call, account, {kit["name"].toString(), kit["gender"].toInt()}, kit);
}

// Stores what it is given, unchecked: createAccount checks first, while settleVillagers relies on
// a user name that those checks would refuse.
int insertAccount(Call& call, const QString& username, const QString& passwordDigest, const Value& state)
{
    return call.store
        .query("INSERT INTO accounts (username, password, state) VALUES (?, ?, ?) RETURNING id",
               {username, passwordDigest, state})[0]["id"]
        .toInt();
}

void completeOlderCharacters(Call& call)
{
    const std::vector<Value::Field> blank = blankCharacter({}).fields();
    for (const Value& row : call.store.query("SELECT id FROM characters")) {
        Value state = call.store.state(Store::Table::Characters, row["id"]);
        // Fields that are there keep their values. One blank serves all the rows, so without the
        // copy two characters would share one list or record.
        for (const auto& [field, value] : blank)
            if (!state.has(field))
                state.set(field, value.copy());
    }
}

void moveThings(Value from, Value to, const std::function<bool(const QString&)>& isWanted)
{
    // Amounts are added, since both sides may hold the same thing: 2 moved to where 3 are makes 5.
    for (const auto& [id, count] : from.fields())
        if (isWanted(id)) {
            to.set(id, to[id].toInt64() + count.toInt64());
            from.remove(id);
        }
}

// A pet that can't be shown would keep its master out of every battle. It looks like another until it can.
void disguise(Call& call, Value pet)
{
    // After an earlier disguise "pet_swf" names only the borrowed looks, so the remembered kind
    // goes first. Otherwise the next update would take the borrowed kind for the real one.
    const Value kind = pet["true_kind"].orElse(pet["pet_swf"]);
    pet.remove("true_kind");
    if (call.world.knows(kind.toString()))
        pet.set("pet_swf", kind);
    else
        pet.set("pet_swf", call.world.table("pet").keys().value(0)).set("true_kind", kind);
}

// What this world doesn't know is put away: an update has dropped it, or the saved game comes from a newer world. It
// comes back with a world that knows it.
void sortBelongings(Call& call, Player player)
{
    const auto isKnown = [&call](const QString& id) { return call.world.knows(id); };
    Value owned = player.state["inventory"], putAway = player.notes("put_away");
    // First the unknown things leave the inventory, then those put away earlier that are known
    // again return to it. What is worn is looked at after both moves.
    moveThings(owned, putAway, std::not_fn(isKnown));
    moveThings(putAway, owned, isKnown);
    wearWhatExists(call, player);
    QStringList skills = player.state["equipped_skills"].toStringList();
    // The list is a copy, so it is written back if something was removed. Unlike things, equipped
    // skills and poses that are taken out here aren't remembered.
    if (skills.removeIf(std::not_fn(isKnown)) > 0)
        player.state.set("equipped_skills", skills);
    for (const auto& [moment, pose] : player.state["poses"].fields())
        if (!isKnown(pose.toString()))
            player.state["poses"].remove(moment);
    for (const Value& pet : player.state["pets"])
        disguise(call, pet);
}

// Goes through all characters only if the digest of the world's things differs from the one kept
// at the last sorting. A new server has none yet, so it notes the digest and finds nobody to sort.
void sortBelongingsAfterUpdate(Call& call)
{
    Value last = call.shared("world");
    const QString things = call.world.digestOfThings();
    if (last["things"] == things)
        return;
    last.set("things", things);
    for (const Value& row : call.store.query("SELECT id FROM characters"))
        sortBelongings(call, call.character(row["id"]));
}

// Each of the world's own characters comes once, so a deleted one stays away. A player who had the name first keeps it.
bool arrivesNow(Call& call, const Value& kit)
{
    const QString name = kit["name"].toString();
    Value arrived = call.shared("arrived");
    if (arrived.has(name))
        return false;
    // Noted even if a player has the name, so the character isn't tried again once that name is
    // free.
    arrived.set(name, true);
    return !isNameTaken(call, name);
}

void settleReadyAccount(Call& call)
{
    const Value ready = call.world.rules("start")["readyAccount"];
    // Made only while there is no account at all. Its name and password come from the rules but
    // pass through createAccount, so they have to meet the same conditions as a player's.
    if (call.store.query("SELECT 1 FROM accounts LIMIT 1").isEmpty()) {
        const int account = createAccount(call, ready["name"].toString(), ready["password"].toString());
        Player first = insertCharacter(call, account, ready["character"]);
        for (const char* field : {"tokens", "premium", "developer"})
            first.account.set(field, ready[field]);
    }
    // The account with the lowest id gets the further characters, whether it was made just now or
    // long ago.
    const int account = call.store.query("SELECT min(id) AS id FROM accounts")[0]["id"].toInt();
    for (const Value& kit : ready["moreCharacters"]) {
        // Counted anew for each kit, as the loop itself adds characters. arrivesNow is asked
        // first, so a character who finds the account full counts as arrived too.
        const int owned = call.store.query("SELECT 1 FROM characters WHERE account = ?", {account}).size();
        if (arrivesNow(call, kit) && owned < charactersOfAnAccount)
            insertCharacter(call, account, kit);
    }
}

// No player can register a user name with ":".
void settleVillagers(Call& call)
{
    for (const Value& kit : call.world.rules("villagers")["villagers"]) {
        if (!arrivesNow(call, kit))
            continue;
        const int account = insertAccount(call, "villager:" + kit["name"].toString(), noPassword,
                                          Value::record({{"premium", kit["premium"].toBool()}, {"tokens", 0}}));
        insertCharacter(call, account, kit).state.set("villager", Value::record({{"zeal", kit["zeal"]}}));
    }
}

} // namespace

// Also the measure for older saved games: completeOlderCharacters gives a field added here to
// every character that lacks it, at the next start.
Value blankCharacter(const Newcomer& newcomer)
{
    Value state = Value::record({{"name", newcomer.name},
                                 {"gender", newcomer.gender},
                                 {"level", 1},
                                 {"rank", 1},
                                 {"elements", {newcomer.element, 0, 0}},
                                 {"talents", {"", "", ""}}});
    for (const char* number : {"xp", "gold", "tp", "ss", "prestige", "merit", "pvp_points"})
        state.set(number, 0);
    for (const char* record : {"wears", "poses", "points", "inventory", "talent_skills", "senjutsu_skills"})
        state.set(record, Value::record());
    for (const char* list : {"equipped_skills", "equipped_senjutsu_skills", "pets", "recruits"})
        state.set(list, Value::list());
    return state;
}

int createAccount(Call& call, const QString& username, const QString& password, const QString& mail)
{
    require(fits(username, "[A-Za-z0-9_.-]{3,24}"),
            "A user name has 3 to 24 letters from a to z, digits, points or dashes.");
    require(password.size() >= 6, "A password has at least 6 symbols.");
    require(call.store.query("SELECT 1 FROM accounts WHERE username = ?", {username}).isEmpty(),
            "That user name is taken.");
    // The copy keeps this player's mail address out of the rules, from which the next account is
    // made.
    const Value state = call.world.rules("start")["newAccount"].copy().set("mail", mail);
    return insertAccount(call, username, call.passwords.digestOf(password, username), state);
}

// Guesses count by account. A device from which the right password came once is counted alone, so that a stranger who
// guesses doesn't keep the owner waiting. Its name is a secret of its own, which the account keeps as a digest.
int checkPassword(Call& call, const QString& username, const QString& password, const QString& device)
{
    constexpr int devicesOfAnAccount = 10;
    // For an unknown user name this is no record, yet the steps below still run: the guess is
    // counted, and refused in the same words as a wrong password.
    const Value row = call.store.query("SELECT id, password FROM accounts WHERE username = ?", {username})[0];
    const Value account = row.isRecord() ? call.store.state(Store::Table::Accounts, row["id"]) : Value();
    const QString deviceDigest = device.isEmpty() ? QString() : bytes::sha256(device.toUtf8());
    const QStringList devices = account["devices"].toStringList();
    const bool isKnown = devices.contains(deviceDigest);

    const Value patience = call.world.rules("server")["patienceWithGuesses"];
    // In lower case, so "Anna" and "anna" share one count. A known device adds its digest and
    // thereby gets a count of its own.
    const QString guesser = username.toLower().left(100) + (isKnown ? u' ' + deviceDigest : QString());
    // Comes before the password is looked at, so even the right one has to wait. The guess is
    // noted before the refusal below, which would otherwise leave without counting it.
    call.passwords.refuseHaste(guesser, call.uptime, patience);
    const bool isRight = call.passwords.isRight(password, username, row["password"].toBytes(), isKnown);
    call.passwords.noteGuess(guesser, isRight, call.uptime, patience);
    require(isRight, "The user name or the password is wrong.");

    // The newest device goes to the end and the oldest falls out: with 10 kept, the list of 11 is
    // cut from index 1. With 4 kept, the start is 0 and all 5 stay.
    if (!isKnown && !device.isEmpty())
        Value(account).set("devices", Value((devices + QStringList(deviceDigest))
                                                .mid(std::max<qsizetype>(0, devices.size() + 1 - devicesOfAnAccount))));
    return row["id"].toInt();
}

// Versions are compared number by number, so 1.10 is newer than 1.9, which a comparison of texts
// would get wrong.
void checkBuild(Call& call, const Value& build)
{
    const QString oldest = call.world.rules("server")["minVersion"].toString();
    require(QVersionNumber::fromString(build.toString()) >= QVersionNumber::fromString(oldest),
            "Please update your game.");
}

// Every other name is read and compared, because likeness is decided by lookAlike and not by the
// query. Leaving out `ownId` lets a character take a name that resembles its present one.
void checkCharacterName(Call& call, const QString& name, int ownId)
{
    checkName(name);
    for (const Value& row : call.store.query("SELECT name FROM characters WHERE id != ?", {ownId}))
        require(!lookAlike(name, row["name"].toString()), "That name is taken.");
}

Player createCharacter(Call& call, int account, const Newcomer& newcomer)
{
    checkNewcomer(call, newcomer);
    Value kit = call.world.rules("start")["newCharacter"].copy();
    // The style is filled up to two digits: style 3 and gender 1 give "hair_03_1".
    kit.set("hair", QString("hair_%1_%2").arg(newcomer.hairStyle, 2, 10, QChar(u'0')).arg(newcomer.gender));
    kit.set("hairColor", newcomer.hairColor);
    kit["skills"].insertAt(0, kit["skillOfElement"][newcomer.element]);
    return insertCharacter(call, account, newcomer, kit);
}

// The order matters. Sorting reads fields that older characters may lack, so they are completed
// first. The villagers come last, since their accounts would keep settleReadyAccount from finding
// an empty table and making the ready account.
void settleVillage(Call& call)
{
    completeOlderCharacters(call);
    sortBelongingsAfterUpdate(call);
    settleReadyAccount(call);
    settleVillagers(call);
}

} // namespace server
