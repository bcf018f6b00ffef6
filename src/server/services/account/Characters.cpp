// Making, deleting and looking at characters.
#include "server/Accounts.h"
#include "server/CharacterRecord.h"
#include "server/Service.h"
#include "server/Sessions.h"
#include "server/common/Battle.h"
#include "server/services/groups/Group.h"
#include "server/services/social/Friends.h"

namespace server::charactersService {
namespace {

// [[account id, digest of the session key, name, gender, element, hair colours, hair style]]
Value characterRegister(Call& call)
{
    const Value form = call[0];
    const int account = accountOfHashedKey(call.store, form[1].toString());
    if (account != form[0].toInt())
        refuseSession();
    const int owned = call.store.query("SELECT 1 FROM characters WHERE account = ?", {account}).size();
    require(owned == 0 || call.store.state(Store::Table::Accounts, account)["premium"].toBool(),
            "A free account has one character.");
    require(owned < charactersOfAnAccount, "An account has six characters at most.");
    createCharacter(
        call, account,
        {form[2].toString().simplified(), form[3].toInt(), form[4].toInt(), form[5].toString(), form[6].toInt()});
    return success();
}

// [.., user name, password]
Value deleteCharacter(Player& player, Call& call)
{
    require(checkPassword(call, call[2].toString(), call[3].toString()) == player.accountId,
            "That is not this character's account.");
    leaveGroups(call, player);
    call.store.query("DELETE FROM characters WHERE id = ?", {player.id});
    return success();
}

// [character id, session key, whose record, the mode of the battle that needs it]
Value getInfo(Player& player, Call& call)
{
    const QString mode = call[3].toString(); // in capitals; the HUD and the shops send words of their own
    if (call[2].toInt() == player.id && !mode.isEmpty() && mode.isUpper())
        noteBattleEntered(player);
    const Player shown = call.character(call[2]);
    Value record = characterRecord(call, shown);
    return friends::areFriends(call, player.id, shown.id) ? record.set("friend", true) : record;
}

Value nameColors(Call& call)
{
    Value colors = Value::record();
    for (const Value& row : call.store.query(
             "SELECT id, json_extract(state, '$.name_color') AS color FROM characters WHERE color IS NOT NULL"))
        colors.set(row["id"].toString(), row["color"]);
    return Value::record({{"data", colors}});
}

const Service service("CharacterService", {{"characterRegister", characterRegister},
                                           {"deleteCharacter", deleteCharacter},
                                           {"getInfo", getInfo}});
const WebService web("/api", {{"/id-custom-color", nameColors}});

} // namespace
} // namespace server::charactersService
