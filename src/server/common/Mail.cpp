#include "server/common/Mail.h"

#include "server/Refusal.h"
#include "server/Reward.h"

namespace server::mail {

int send(Call& call, int characterId, const Letter& letter)
{
    if (!call.hasCharacter(characterId))
        return 0;
    // A gift that can't be claimed could never be deleted either.
    const QStringList rewards = entriesOf(call.character(characterId).gendered(letter.rewards.toString()));
    for (const QString& entry : rewards) {
        const Reward reward = Reward::read(entry);
        require(reward.isCurrency || reward.kind() == "emblem" || call.world.knows(reward.id),
                "There is no such item.");
    }
    const Type type = letter.type == Type::Plain && !rewards.isEmpty() ? Type::Gift : letter.type;
    const Value made = call.store.query(
        "INSERT INTO mails (character, type, sender, title, body, rewards, about, sent, claimed) "
        "VALUES (?, ?, ifnull(?, ''), ifnull(?, ''), ifnull(?, ''), ifnull(?, ''), ?, ?, ?) RETURNING id",
        {characterId, int(type), letter.sender, letter.title, letter.body, rewards.join(u','),
         letter.about.orElse(Value::record()), call.now.toSecsSinceEpoch(), int(type != Type::Gift)});
    return made[0]["id"].toInt();
}

bool hasUnread(Call& call, const Player& player)
{
    return !call.store.query("SELECT 1 FROM mails WHERE character = ? AND NOT viewed LIMIT 1", {player.id}).isEmpty();
}

} // namespace server::mail
