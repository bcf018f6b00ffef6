// From the version check to the character's whole record.
#include "platform/data/Crypt.h"
#include "server/Accounts.h"
#include "server/CharacterRecord.h"
#include "server/Service.h"
#include "server/Sessions.h"
#include "server/Settlement.h"
#include "server/common/Season.h"
#include "server/services/social/Friends.h"

#include <QRandomGenerator>
#include <QRegularExpression>

namespace server::systemLoginService {
namespace {

// The key and the vector with which the game enciphers a password. They are kept, so that a game can still log in after
// the server has been restarted under it.
Value passwordCipher(Call& call)
{
    Value cipher = call.shared("password-cipher");
    if (cipher.isEmpty())
        cipher.set("key", randomHex(16)).set("vector", QRandomGenerator::system()->bounded(1'000'000'000, INT_MAX));
    return cipher;
}

// [build number]
Value checkVersion(Call& call)
{
    checkBuild(call, call[0]);
    const Value cipher = passwordCipher(call);
    const QString sockets = QString(call.baseUrl).replace("http", "ws");
    return success({{"_", cipher["vector"]},
                    {"__", cipher["key"]},
                    {"cdn", call.assetUrl()},
                    {"pvp_socket", sockets + "/pvp"},
                    {"chat_socket", sockets},
                    {"_rm", false}});
}

// [user name, mail, password, the device's description]
Value registerUser(Call& call)
{
    static const QRegularExpression mailAddress(R"(\A[^@\s]{1,64}@[^@\s]{1,190}\z)");
    require(mailAddress.match(call[1].toString()).hasMatch(), "That is not a mail address.");
    createAccount(call, call[0].toString(), call[2].toString(), call[1].toString());
    return success();
}

// What the village's signs name, and when all that is of today ends.
Value calendarOf(Call& call)
{
    const int season = Season(call).number;
    const qint64 secondsLeft = call.now.secsTo(call.startOf(call.now.date().addDays(1))) + 1; // never too early
    return Value::record(
        {{"clan_season", season}, {"crew_season", season}, {"sw_season", season}, {"day_ends_in", secondsLeft}});
}

// [user name, enciphered password, vector, *, *, key, *, *, password length, *, device, *], * an integrity value
Value loginUser(Call& call)
{
    for (const int index : {3, 4, 6, 7, 9, 11})
        call.verifyIntegrity(index);
    const Value cipher = passwordCipher(call);
    const QString password = Crypt::decrypt(call[1].toString(), cipher["key"].toString(), cipher["vector"].toString());
    const int account = checkPassword(call, call[0].toString(), password, call[10].toString());
    if (const Value ban = call.store.state(Store::Table::Accounts, account)["ban"]; ban.isRecord())
        return Value::record({{"status", 0}, {"ban_info", ban}});

    const Value rules = call.world.rules("server");
    const Value banners = rules["banners"].copy();
    for (Value banner : banners)
        banner.set("url", call.assetUrl(banner["url"].toString()));
    Value reply = success({{"__", cipher["key"]},
                           {"uid", account},
                           {"sessionkey", openSession(call.store, account)},
                           {"events", rules["openEvents"]},
                           {"banners", banners}});
    for (const auto& [field, value] : calendarOf(call).fields())
        reply.set(field, value);
    return reply;
}

Value getCalendar(Player&, Call& call)
{
    return calendarOf(call).set("status", 1);
}

// [account id, session key]
Value getAllCharacters(Call& call)
{
    const int id = accountOfSession(call.store, call[1].toString());
    if (id != call[0].toInt())
        refuseSession();
    settleDue(call); // here, since this call tells the game of its money
    Value characters = Value::list();
    for (const Value& row : call.store.query("SELECT id FROM characters WHERE account = ? ORDER BY id", {id}))
        characters.push(characterData(call.character(row["id"])));
    const Value account = call.store.state(Store::Table::Accounts, id);
    return Value::record({{"status", characters.isEmpty() ? 2 : 1},
                          {"total_characters", characters.size()},
                          {"account_type", account["premium"].toInt()},
                          {"tokens", account["tokens"]},
                          {"account_data", characters}});
}

// With this call the character enters the game.
Value getCharacterData(Player& player, Call& call)
{
    friends::greet(call, player);
    settleDue(player, call);
    const Value rules = call.world.rules("server");
    Value record = ownCharacterRecord(call, player);
    record.set("features", Value::list({"pvp"})); // opens the door to live battles
    if (rules["announcements"].toBool())
        record.set("announcements", rules["announcements"]);
    return record;
}

const Service service("SystemLogin", {{"checkVersion", checkVersion},
                                      {"registerUser", registerUser},
                                      {"loginUser", loginUser},
                                      {"getAllCharacters", getAllCharacters},
                                      {"getCharacterData", getCharacterData},
                                      {"getCalendar", getCalendar}});

} // namespace
} // namespace server::systemLoginService
