/*
 * Writes letters into the table and sorts out what they enclose. Every letter goes through `send`,
 * which checks the rewards before it inserts a row. `sendOnce` stands before it with a shared
 * ledger for each `due`, and `contentsOf` repeats the check of existence for a letter that may be
 * old.
 */
#include "server/common/Mail.h"

#include "server/Refusal.h"
#include "server/Reward.h"

namespace server::mail {
namespace {

bool exists(Call& call, const QString& entry)
{
    const Reward reward = Reward::read(entry);
    return reward.isCurrency || reward.kind() == "emblem" || call.world.knows(reward.id);
}

} // namespace

int send(Call& call, int characterId, const Letter& letter)
{
    if (!call.hasCharacter(characterId))
        return 0;
    const Player receiver = call.character(characterId);
    const QStringList rewards = entriesOf(receiver.gendered(letter.rewards.toString()));
    for (const QString& entry : rewards)
        require(exists(call, entry), "There is no such item.");
    // Only a plain letter turns into a gift. A receipt keeps its type despite its rewards, and so
    // is stored as claimed below, like everything but a gift.
    const Type type = letter.type == Type::Plain && !rewards.isEmpty() ? Type::Gift : letter.type;
    const Value made = call.store.query(
        "INSERT INTO mails (character, type, sender, title, body, rewards, about, sent, claimed) "
        "VALUES (?, ?, ifnull(?, ''), ifnull(?, ''), ifnull(?, ''), ifnull(?, ''), ?, ?, ?) RETURNING id",
        {characterId, int(type), letter.sender, letter.title, letter.body, rewards.join(u','),
         letter.about.orElse(Value::record()), call.now.toSecsSinceEpoch(), int(type != Type::Gift)});
    return made[0]["id"].toInt();
}

void sendOnce(Call& call, int characterId, const QString& due, Letter letter)
{
    Value paid = call.shared("paid/" + due);
    const QString id = QString::number(characterId);
    if (paid.has(id)) {
        // What was paid is taken off: if 5 of a material were sent before and 8 are due now, the
        // letter brings 3.
        letter.rewards = addedUp(entriesOf(letter.rewards), entriesOf(paid[id]));
        if (letter.rewards.isEmpty())
            return;
    }
    // The ledger keeps the earlier entries and adds the difference, so a third run compares with
    // all that was sent, and not just with the last letter.
    paid.set(id, (entriesOf(paid[id]) + entriesOf(letter.rewards)).join(u','));
    send(call, characterId, letter);
}

Contents contentsOf(Call& call, const Value& rewards, const Value& instead)
{
    Contents contents;
    for (const QString& entry : entriesOf(rewards))
        (exists(call, entry) ? contents.rewards : contents.dropped) << entry;
    // The substitute comes once, however many entries were dropped, and what still exists is kept
    // beside it. Nothing is then reported as dropped.
    if (!contents.dropped.isEmpty() && instead.toBool())
        return {contents.rewards + entriesOf(instead), {}};
    return contents;
}

bool hasUnread(Call& call, const Player& player)
{
    return !call.store.query("SELECT 1 FROM mails WHERE character = ? AND NOT viewed LIMIT 1", {player.id}).isEmpty();
}

} // namespace server::mail
