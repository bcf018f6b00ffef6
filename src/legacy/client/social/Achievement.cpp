/*
 * Keeps two tallies of what the player does, one for battles and one for the character, and turns
 * them into achievements. An update raises both the pending counts and the character's totals, and
 * a flush sends the pending ones when enough has gathered, a requirement is met or the caller
 * forces it. Once the server accepts them, the totals are compared with the achievement table and
 * the id that was reached is sent for validation. A granting reply updates the character, opens
 * the popup and may queue a wall post. Without a main character, updates, checks and grants do
 * nothing.
 */
#include "legacy/client/social/Achievement.h"

#include "legacy/client/data/AchievementData.h"
#include "legacy/client/data/InventoryData.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/SNS.h"
#include "legacy/data/AppData.h"

namespace legacy {
namespace achievements {

std::vector<Value> getAchievementByType(const GameTables& tables, int kind)
{
    std::vector<Value> records;
    for (const auto& [id, record] : tables.ACHIEVEMENT_DATA.fields())
        if (record["type"].toInt() == kind)
            records.push_back(record);
    return records;
}

bool has(const Character& character, const Value& record)
{
    return character.achievement.contains(record["id"].toInt());
}

// The id of the highest one that the value is worth, or 0. One that the character has hides those below it.
int checkAchievement(const GameTables& tables, const Character& character, int kind, double value)
{
    // With requirements 10, 50 and 100 in that order and a value of 60, the 10 is picked, then the
    // 50, and the 100 is out of reach. If the character already has the 50, id and best fall back
    // to 0, which drops the 10 found before it. As best starts at 0, a requirement of 0 is never
    // picked.
    double best = 0;
    int id = 0;
    for (const Value& record : getAchievementByType(tables, kind)) {
        const double requirement = record["requirement"].toNumber();
        if (requirement <= best || requirement > value)
            continue;
        const bool isNew = !has(character, record);
        id = isNew ? record["id"].toInt() : 0;
        best = isNew ? requirement : best;
    }
    return id;
}

bool isCompleted(const Character& character, const QString& missions)
{
    const Value completed = character.getInventory(InventoryData::TYPE_MISSION);
    // One successful mission of the list is enough. Spaces around the commas don't matter: "12,
    // 15" looks up "msn12" and "msn15".
    return std::ranges::any_of(missions.split(','), [&](const QString& number) {
        return completed["msn" + number.trimmed()]["success"].toBool();
    });
}

} // namespace achievements

Achievement::Achievement(Context& context)
    : Member(context), battleStat{.service = "Achievement.flushBattleStat",
                                  .kinds = AchievementData::ALL_BATTLE_STAT,
                                  .totals = &Character::statisticBattle},
      charStat{.service = "Achievement.flushCharStat",
               .kinds = AchievementData::ALL_CHAR_STAT,
               .totals = &Character::statisticChar}
{
    // The initializers above set the kinds but leave pending without keys. The reset needs the
    // kinds, so it comes after them.
    battleStat.reset();
    charStat.reset();
}

// The record that went out belongs to its request.
void Achievement::Counts::reset()
{
    pending = Value::record();
    // Each kind gets its zero at once, so a flush also sends a value for kinds that saw nothing.
    for (const int kind : kinds)
        pending.set(QString::number(kind), 0);
}

void Achievement::updateBattleStat(int kind, int amount, bool force)
{
    if (!the<Party>().getMainChar())
        return;
    // Counting comes first, because checkTotal reads the total that it raises. count() uses the
    // main character without asking, so the test above has to stay.
    count(battleStat, kind, amount);
    if (force || checkTotal(battleStat, kind) > 0)
        flushBattleStat();
}

void Achievement::updateCharStat(int kind, int amount, bool force)
{
    const auto player = the<Party>().getMainChar();
    if (!player)
        return;
    count(charStat, kind, amount);
    // How much may wait in the pending counts before they are sent. For gold it grows with the
    // level: at level 10 it is 500.
    const std::pair<int, double> muchOf[] = {{AchievementData::GOLD_OBTAINED, player->getLevel() * 50.0},
                                             {AchievementData::FRIEND_VISITED, 2},
                                             {AchievementData::CHALLENGE_DONE, 1},
                                             {AchievementData::FRIEND_RECRUITED, 2},
                                             {AchievementData::WALLFEED_POSTED, 1}};
    // All five limits are tested, whichever kind was just counted.
    const bool isMuch = std::ranges::any_of(muchOf, [this](const auto& much) {
        return charStat.pending[QString::number(much.first)].toNumber() >= much.second;
    });
    if (force || isMuch || checkTotal(charStat, kind) > 0)
        flushCharStat();
}

void Achievement::count(Counts& counts, int kind, int amount)
{
    const auto add = [amount](Value& record, const QString& key) { record.set(key, record[key].toNumber() + amount); };
    add(counts.pending, QString::number(kind));
    // The same amount goes into the character's lasting totals, which are keyed by the kind's name
    // and not by its number. A flush doesn't clear these.
    add((*the<Party>().getMainChar()).*counts.totals, AchievementData::getAchievementTypeData(kind));
}

void Achievement::flushBattleStat()
{
    flush(battleStat);
}
void Achievement::flushCharStat()
{
    flush(charStat);
}

void Achievement::flush(Counts& counts)
{
    // The numbers joined by commas are the text that gets hashed, while the record itself travels
    // as the payload.
    QStringList values;
    for (const auto& [kind, number] : counts.pending.fields())
        values << number.toString();
    // Achievements are asked for only after the server has accepted the counts. The callback holds
    // a reference to battleStat or charStat, so this object must outlive the request.
    sendSigned(counts.service, values.join(','), counts.pending, [this, &counts](const Value&) {
        for (const int kind : counts.kinds)
            validateAchievement(checkTotal(counts, kind));
    });
    // This happens right after sending and not in the reply, so what is counted while the request
    // is under way goes into the next one.
    counts.reset();
}

void Achievement::sendSigned(const char* service, const QString& text, const Value& payload, const Accepted& accepted)
{
    auto& shell = the<Shell>();
    // A braced list is evaluated from left to right, so updateSequence() runs before getHash().
    // Plain function arguments would not promise that order.
    the<AMFConnector>().service(
        service,
        {the<Account>().getAccountSessionKey(), shell.updateSequence(), shell.getHash(service + text), payload},
        [this, accepted](const Value& reply) {
            if (the<Requests>().validateAmfResponse(reply))
                accepted(reply);
        });
}

int Achievement::checkTotal(const Counts& counts, int kind) const
{
    const auto player = the<Party>().getMainChar();
    if (!player)
        return 0;
    const Value& totals = (*player).*counts.totals;
    return achievements::checkAchievement(the<GameTables>(), *player, kind,
                                          totals[AchievementData::getAchievementTypeData(kind)].toNumber());
}

void Achievement::checkSpecialAchievement(int kind)
{
    const auto player = the<Party>().getMainChar();
    if (!player)
        return;
    const auto& tables = the<GameTables>();
    const Value skills = player->getInventory(InventoryData::TYPE_SKILL);
    // The skill list holds ids, so the rarity has to be looked up in SKILL_DATA. Rarities 4 and 5
    // count.
    const auto isForbidden = [&](const Value& id) {
        const int rarity = tables.SKILL_DATA[id.toString()]["rarity"].toInt();
        return rarity == 4 || rarity == 5;
    };
    // The last one that the player lacks.
    const auto lacking = [&](auto isEarned) {
        int earned = 0;
        for (const Value& record : achievements::getAchievementByType(tables, kind))
            if (!achievements::has(*player, record) && isEarned(record))
                earned = record["id"].toInt();
        return earned;
    };

    // These kinds have no running total: their value is worked out from the skills, the account or
    // the missions at the time of the call. Other kinds do nothing here.
    switch (kind) {
    case AchievementData::SKILL_TRAINED:
        return validateAchievement(achievements::checkAchievement(tables, *player, kind, skills.size()));
    case AchievementData::KINJUTSU_TRAINED:
        return validateAchievement(
            achievements::checkAchievement(tables, *player, kind, std::ranges::count_if(skills, isForbidden)));
    case AchievementData::DIDUV_EMBLEM:
        // The test passes for each record, so a premium account gets the last emblem achievement
        // that it lacks, or 0 if it has them all.
        if (the<Account>().getAccountType() == Account::PREMIUM)
            validateAchievement(lacking([](const Value&) { return true; }));
        return;
    case AchievementData::SPECIFIC_MISSION_COMPLETED:
        return validateAchievement(lacking(
            [&](const Value& record) { return achievements::isCompleted(*player, record["requirement"].toString()); }));
    }
}

void Achievement::checkOfflineAchievement()
{
    for (const int kind : {AchievementData::FRIEND_INVITED, AchievementData::DAYS_PLAYED})
        validateAchievement(checkTotal(charStat, kind));
}

// Only the server grants an achievement. What is asked for twice, it grants once.
void Achievement::validateAchievement(int id)
{
    const auto player = the<Party>().getMainChar();
    // The checks return 0 when nothing is reached, and their callers pass that on untested, so it
    // has to end here. Below level 2 nothing is asked for either.
    if (id <= 0 || !player || player->getLevel() < 2)
        return;
    sendSigned("Achievement.validate", QString::number(id), id, [this](const Value& reply) {
        // A valid reply may still carry no achievement, and then nothing changes.
        if (reply.has("achievement_id"))
            grant(reply);
    });
}

void Achievement::grant(const Value& reply)
{
    const auto player = the<Party>().getMainChar();
    if (!player)
        return;
    const int id = reply["achievement_id"].toInt();
    player->achievement.push(id);
    gotAchievement.push_back(id);
    the<Outside>().popup->call("showAchievement");
    // The points come from the client's own table, looked up by the id in the reply. The extra
    // achievements below are just added to the character's list, without points, popup or wall
    // post.
    player->achievementPoint += the<GameTables>().ACHIEVEMENT_DATA[QString::number(id)]["achievement_point"].toInt();
    for (const Value& extra : reply["extra_achievement"])
        player->achievement.push(extra.toInt());
    if (const Value recent = reply["recent_achievement"]; !recent.isNone())
        player->recentAchievement = recent;
    // The post being told has already left the queue, so up to three more can wait behind it. A
    // grant beyond that is not posted.
    if (AppData::type == AppData::FB && wallfeedQueue.size() < 3) {
        wallfeedQueue.push_back(id);
        procWallfeedQueue();
    }
}

void Achievement::procWallfeedQueue()
{
    if (wallfeedProcessing || wallfeedQueue.empty())
        return;
    // Set before publishFeed, since an answer arriving during that call would clear the flag, and
    // setting it afterwards would block the queue for good. The callback starts the next post,
    // until the queue is empty.
    wallfeedProcessing = true;
    const QString id = QString::number(wallfeedQueue.front());
    wallfeedQueue.pop_front();
    const Value record = the<GameTables>().ACHIEVEMENT_DATA[id];
    the<SNS>().publishFeed(SNSData::FEED_ACHIEVEMENT_GAIN, "ach_" + id, record["name"].toString(),
                           record["description"].toString().toLower(), [this] {
                               wallfeedProcessing = false;
                               procWallfeedQueue();
                           });
}

Achievement::Progress Achievement::getProgress(int kind, int value) const
{
    const auto player = the<Party>().getMainChar();
    return player ? getProgress(kind, value, *player) : Progress();
}

Achievement::Progress Achievement::getProgress(int kind, int value, const Character& holder) const
{
    int nearest = 0;
    Progress progress;
    for (const Value& record : achievements::getAchievementByType(the<GameTables>(), kind)) {
        const int requirement = record["requirement"].toInt();
        // A nearest of 0 means that none was found yet. With requirements 10, 50 and 100, the 10
        // already held and a value of 30, the 50 is chosen and the progress is 20. It turns
        // negative when the value is past a requirement whose achievement is still lacking.
        if (achievements::has(holder, record) || (nearest != 0 && requirement >= nearest))
            continue;
        nearest = requirement;
        progress = {record["id"].toInt(), requirement - value};
    }
    return progress;
}

} // namespace legacy
