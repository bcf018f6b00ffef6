/*
 * Keeps what a character owns and does: rewards, prices, pets, levels, and notes by feature and by
 * day. `holderOf` decides in which record an amount is counted, and granting, paying and refunding
 * all go through it. The account's record holds what its characters share, such as tokens. Changes
 * are made in place in the store's records, so they belong to the transaction of the call that
 * made the player.
 */
#include "server/Player.h"

#include "server/Accounts.h"
#include "server/Refusal.h"
#include "server/Reward.h"
#include "server/common/Wares.h"

#include <ranges>

namespace server {
namespace {

// It knows the first of its kind's attacks.
Value youngPet(const Value& kind)
{
    // Four attacks give "1,0,0,0".
    const QString learned = "1" + QString(",0").repeated(kind["attacks"].size() - 1);
    return Value::record(
        {{"pet_swf", kind["id"]}, {"pet_name", kind["name"]}, {"pet_level", 1}, {"pet_skills", learned}});
}

void countSpending(Value& state, const Reward& cost, int sign)
{
    // Only tokens are counted; the sign is 1 for a payment and -1 for a refund.
    if (cost.id == "tokens" && cost.amount > 0)
        state.set("tokens_spent", state["tokens_spent"].toInt64() + sign * cost.amount);
}

// A box of dragon balls is never owned: each is opened at once, and holds the one of its seven that is needed most.
// However many there are, the neediest balls rise together, as far as the next one.
QStringList ballsIn(qint64 boxes, const Value& range, const Player& player)
{
    QStringList set, balls;
    for (int number = range[0].toInt(); number <= range[1].toInt(); ++number)
        set << "material_" + QString::number(number);
    Value found = Value::record();
    const auto owned = [&](const QString& ball) { return player.amountOf(ball) + found[ball].toInt64(); };
    // Say three balls are owned 1, 1 and 3 times, and there are 5 boxes. The first round raises
    // the two neediest by 2, to 3 each; the one box left goes to the first of the three equals.
    while (boxes > 0 && !set.isEmpty()) {
        const qint64 least = std::ranges::min(set | std::views::transform(owned));
        QStringList neediest;
        qint64 step = boxes;
        for (const QString& ball : set) {
            if (owned(ball) == least)
                neediest << ball;
            else
                step = std::min(step, owned(ball) - least);
        }
        // The step is at least 1, for when fewer boxes than neediest balls are left; then only as
        // many balls as boxes get one. So `boxes` ends at exactly 0.
        step = std::clamp<qint64>(boxes / neediest.size(), 1, step);
        for (const QString& ball : neediest.first(std::min<qint64>(boxes, neediest.size()))) {
            found.set(ball, found[ball].toInt64() + step);
            boxes -= step;
        }
    }
    for (const auto& [ball, count] : found.fields())
        balls << ball + u':' + count.toString();
    return balls;
}

} // namespace

Player::Player(Call& call, int id, int accountId)
    : id(id), accountId(accountId), state(call.store.state(Store::Table::Characters, id)),
      account(call.store.state(Store::Table::Accounts, accountId)), call(call)
{
}

QString Player::gendered(QString id) const
{
    // With gender 1, "set_2_%s" becomes "set_2_1".
    return id.replace("%s", state["gender"].toString());
}

// The record in which a currency or a thing is counted.
Value Player::holderOf(const QString& id) const
{
    // A currency missing from this list would be counted in the inventory.
    static const QStringList characterCurrencies = {"gold", "xp", "tp", "ss", "prestige", "merit", "pvp_points"};
    if (id == "tokens")
        return account;
    return characterCurrencies.contains(id) ? state : state["inventory"];
}

qint64 Player::amountOf(const QString& id) const
{
    return holderOf(id)[id].toInt64();
}

QStringList Player::grant(const Value& rewards)
{
    QStringList granted;
    for (const QString& entry : entriesOf(rewards)) {
        if (const Value set = call.world.rules("tickets")["jewels"][entry.section(u':', 0, 0)]; set.isList()) {
            // The balls are chosen by what is owned at this moment, including what earlier entries
            // of the same rewards have brought.
            granted += grant(ballsIn(Reward::read(entry).amount, set, *this));
            continue;
        }
        granted << usefulTo(*this, call, entry);
        Reward reward = Reward::read(granted.last());
        // The entry is rewritten along with the amount, so the answer names what was really given:
        // "xp_50" becomes "xp_100".
        if (reward.id == "xp" && doubleExperienceLeft() > 0) {
            reward.amount *= 2;
            granted.last() = "xp_" + QString::number(reward.amount);
        }
        // Pets and emblems aren't counted as amounts. Of a thing that is owned once, the count is
        // set to 1 however many are granted.
        if (reward.kind() == "pet")
            adoptPet(youngPet(call.world.table("pet")[reward.id]));
        else if (reward.kind() == "emblem")
            account.set("premium", true);
        else if (reward.amount > 0)
            holderOf(reward.id).set(reward.id, isOwnedOnce(reward.id) ? 1 : amountOf(reward.id) + reward.amount);
    }
    return granted;
}

void Player::pay(const Value& price)
{
    // Entries are taken one after another, so a refusal may come when earlier ones are already
    // paid. Nobody may catch it and let the transaction go on.
    for (const QString& entry : entriesOf(price)) {
        const Reward cost = Reward::read(gendered(entry));
        const qint64 left = amountOf(cost.id) - cost.amount;
        if (left < 0)
            refuse(
                "You don't have enough " +
                call.world.table("library")[cost.id]["name"].orElse(QString(cost.id).replace(u'_', u' ')).toString() +
                ".");
        // A currency stays at 0, while a thing that is used up leaves the inventory.
        if (left > 0 || cost.isCurrency)
            holderOf(cost.id).set(cost.id, left);
        else
            holderOf(cost.id).remove(cost.id);
        countSpending(state, cost, 1);
    }
}

void Player::refund(const Value& price)
{
    // Spending is taken back by what `grant` says it gave, not by the price as written.
    for (const QString& entry : grant(price))
        countSpending(state, Reward::read(entry), -1);
}

int Player::adoptPet(const Value& pet)
{
    // One counter serves all characters, so no two pets get the same id: after 41 comes 42.
    Value counter = call.shared("pets");
    const int petId = counter["last_id"].toInt() + 1;
    counter.set("last_id", petId);
    // The copy keeps the caller's pet unchanged. Experience starts at 0, whatever the pet brought.
    state["pets"].push(pet.copy().set("pet_id", petId).set("pet_xp", 0).set("pet_mp", pet["pet_mp"].toInt()));
    return petId;
}

Value Player::petAtSide() const
{
    for (const Value& pet : state["pets"])
        if (pet["pet_id"] == state["pet"])
            return pet;
    return Value::record();
}

qint64 Player::experienceForNextLevel() const
{
    // The list begins with level 1, so level 1 reads entry 0. Its length is also the highest
    // level.
    return call.world.rules("levels")["experience"][level() - 1].toInt64();
}

bool Player::isAtTheTop() const
{
    return level() >= call.world.rules("levels")["experience"].size();
}

void Player::doubleExperienceFor(int seconds)
{
    // Time that is left is added to: with 100 seconds to go, 3600 more end in 3700. Once it has
    // run out, it counts from now.
    state.set("double_xp_until", call.now.toSecsSinceEpoch() + doubleExperienceLeft() + seconds);
}

qint64 Player::doubleExperienceLeft() const
{
    return std::max<qint64>(state["double_xp_until"].toInt64() - call.now.toSecsSinceEpoch(), 0);
}

bool Player::levelUp()
{
    // The rank that is asked for stands under the present level; a lower one holds the character
    // there, however much experience there is.
    const bool awaitsExam = rank() < call.world.rules("server")["rankToPassLevel"][level()].toInt();
    const qint64 surplus = amountOf("xp") - experienceForNextLevel();
    if (isAtTheTop() || awaitsExam || surplus < 0)
        return false;
    // One level for each call: 130 points where 100 are needed leave 30, and the caller asks again
    // for a further level.
    state.set("level", level() + 1).set("xp", surplus);
    return true;
}

Value Player::notes(const QString& feature)
{
    static const Value everybodys = blankCharacter({});
    const Value kept = state[feature];
    // A feature named like a field of a blank character would overwrite that field, so it is
    // refused, as is one whose place holds something other than a record.
    if (everybodys.has(feature) || !(kept.isNone() || kept.isRecord())) {
        qCritical() << "A feature can't keep notes under" << feature << "- it is a field of the character itself";
        refuse("This server can't remember that.");
    }
    if (kept.isNone())
        state.set(feature, Value::record());
    // Read anew, because `kept` is still empty if the record has only just been made.
    return state[feature];
}

Value Player::today()
{
    // A new date replaces the whole record, and with it all deeds of the day before.
    if (!call.isToday(state["today"]["date"]))
        state.set("today", Value::record({{"date", call.now.date().toString(Qt::ISODate)}}));
    return state["today"];
}

void Player::oncePerDay(const QString& deed, const QString& sentence)
{
    // The first `today` has already dropped an older day's record, so the deed is marked in the
    // one that was checked.
    require(!today()[deed].toBool(), sentence);
    today().set(deed, true);
}

} // namespace server
