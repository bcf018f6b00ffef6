/*
 * Fills the game's shared tables and the system state from the server's reply and the data
 * library. A test version reads most tables from the reply, others from the library. The tables
 * come first and the state second, both inside one guarded call, so a throw in the first part
 * skips the second. Hair can also be replaced separately, from a list.
 */
#include "legacy/client/data/Data.h"
#include "legacy/client/data/DataParser.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/TimedPopups.h"
#include "legacy/client/shell/Toolbox.h"
#include "legacy/data/AppData.h"
#include "legacy/utils/GF.h"

#include <stdexcept>

namespace legacy {

namespace {

// A table of its own, with the same records.
Value tableOf(const Value& records)
{
    return Value::recordOf(records.fields());
}

// Sorts by level and then by gold; skills equal in both keep the order they came in.
Value byLevelAndGold(const Value& records)
{
    std::vector<Value> skills(records.begin(), records.end());
    std::ranges::stable_sort(
        skills, {}, [](const Value& skill) { return std::pair(skill["level"].toNumber(), skill["gold"].toNumber()); });
    return Value::list(std::move(skills));
}

// Hands back the same reference, so the reply must outlive its use.
const Value& present(const Value& reply)
{
    if (!reply.isRecord())
        throw std::runtime_error("there is no reply");
    return reply;
}

// Text, a missing value or a fraction gives 0: 12 stays 12, but 12.5 becomes 0.
int wholeNumber(const Value& value)
{
    return value.isNumber() && value.toNumber() == value.toInt() ? value.toInt() : 0;
}

} // namespace

bool DataParser::parseSystemData(const Value& reply)
{
    return guarded("parseSystemData", [&] {
        fillTables(reply);
        takeSystemState(reply);
    });
}

void DataParser::fillTables(const Value& reply)
{
    // A missing table ends the whole filling with an exception, which names the operation.
    const auto library = [&](const char* operation, int gender = 0) {
        const Value records = the<Outside>().data->records(operation, gender);
        if (records.isMissing())
            throw std::runtime_error(std::string("the data library lacks ") + operation);
        return records;
    };
    const bool isTest = the<Data>().TEST_VERSION;
    // The choice is made at each call, so in a test version the library isn't asked for these
    // tables at all.
    const auto table = [&](const char* field, const char* operation, int gender = 0) {
        return isTest ? present(reply)[field] : library(operation, gender);
    };
    GameTables& tables = the<GameTables>();

    // These three come from the library even in a test version.
    const Value achievements = library("getAchievement");
    const Value wallfeeds = AppData::isSN() ? Value() : library("getWallfeed");
    tables.PET_DATA = tableOf(library("getPet"));

    // These are stored as they are read: if a later one is missing, the earlier ones have been
    // replaced already.
    tables.SKILL_DATA = table("skill", "getSkill");
    tables.BODY_SET_BOY = table("body_set_boy", "getBodySet", 0);
    tables.BODY_SET_GIRL = table("body_set_girl", "getBodySet", 1);
    tables.BLOODLINE_DATA = table("bloodline", "getBloodline");
    tables.BLOODLINE_SKILL_DATA = table("bloodline_skill", "getBloodlineSkill");
    tables.SENJUTSU_DATA = table("senjutsu", "getSenjutsu");
    tables.SENJUTSU_SKILL_DATA = table("senjutsu_skill", "getSenjutsuSkill");
    // Held in locals until the last lookup has succeeded, so a missing table leaves the stored
    // weapons, enemies and items as they were.
    const Value weapons = table("weapon", "getWeapon");
    const Value enemies = table("enemy", "getBossEnemy");
    const Value items = table("item", "getItem");
    const Value hairs = isTest ? Value() : library("getHairDetailData");
    const Value accessories = table("accessory", "getAccessory");
    const Value backItems = table("back_item", "getBack_item");
    if (!isTest)
        tables.EnemyData = the<Outside>().data->getEnemy();

    // The lists are made from the tables above and must follow them, or they would show the
    // previous contents.
    tables.SKILL_DATA_ARR = byLevelAndGold(GF::objectToArray(tables.SKILL_DATA));
    tables.BLOODLINE_SKILL_DATA_ARR = GF::objectToArray(tables.BLOODLINE_SKILL_DATA);
    tables.SENJUTSU_SKILL_DATA_ARR = GF::objectToArray(tables.SENJUTSU_SKILL_DATA);

    tables.WEAPON_DATA = tableOf(weapons);
    tables.ENEMY_DATA = tableOf(enemies);
    tables.WALLFEED_DATA = tableOf(wallfeeds);
    // Emptied first, as the loop below only adds; items of an earlier call would otherwise stay.
    for (Value* kind : {&tables.ITEM_DATA, &tables.ESSENCE_DATA, &tables.MATERIAL_DATA, &tables.CURRENCY_DATA})
        *kind = Value::record();
    for (const auto& [id, item] : items.fields()) {
        // The `animation` field decides the table, and any value but the three named ones falls to
        // the ordinary items.
        const Value kind = item["animation"];
        Value& its = kind == Data::TEXT_MATERIAL   ? tables.MATERIAL_DATA
                     : kind == Data::TEXT_ESSENCE  ? tables.ESSENCE_DATA
                     : kind == Data::TEXT_CURRENCY ? tables.CURRENCY_DATA
                                                   : tables.ITEM_DATA;
        its.set(id, item);
    }
    tables.HAIR_DATA = tableOf(hairs);
    tables.BACK_ITEM_DATA = tableOf(backItems);
    tables.ACCESSORY_DATA = tableOf(accessories);
    tables.ACHIEVEMENT_DATA = tableOf(achievements);
}

void DataParser::takeSystemState(const Value& reply)
{
    // `present` checks the reply once, here, for all the reads that follow.
    the<LoginState>().serverTime = wholeNumber(present(reply)["server_time"]);
    the<LoginState>().currentDate = wholeNumber(reply["current_date"]);
    // News that isn't text clears the old news.
    the<GameTables>().NEWS = reply["news"].isText() ? reply["news"].toString() : QString();
    if (const Value status = reply["pvp_server_status"]; status.toBool())
        the<Outside>().partyServer->call("setServer", Value::list({status}));

    // The advertisement needs both a free account and the FB build.
    if (the<Account>().getAccountType() == Account::FREE && AppData::type == AppData::FB) {
        const Value loader = Value::record({{"url", the<Data>().hosts.advertisements}, {"link", nullptr}});
        the<EventState>().ads = Value::list({loader});
        the<Toolbox>().setShowAds(true);
    }
    // An empty or absent list leaves the earlier special ads in place.
    if (const Value ads = reply["special_ads"]; ads.isList() && !ads.isEmpty())
        the<TimedPopups>().specialAds = ads;
}

void DataParser::parseHairData(const Value& hairs)
{
    // The list is put together aside, keyed by each hair's `id` as text, and then takes the place
    // of the whole table.
    Value table = Value::record();
    for (const Value& hair : hairs)
        table.set(hair["id"].toString(), hair);
    the<GameTables>().HAIR_DATA = table;
}

} // namespace legacy
