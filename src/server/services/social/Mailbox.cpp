// Reading the post, and acting on it. A gift is claimed once, and nothing deletes one that still waits.
#include "server/Reward.h"
#include "server/Service.h"
#include "server/Settlement.h"
#include "server/common/Mail.h"
#include "server/common/Wares.h"
#include "server/services/groups/Group.h"
#include "server/services/social/Friends.h"

namespace server::mailboxService {
namespace {

// As the player is to see it, of a row with the field `instead`.
Value shownLetter(const Player& player, Call& call, Value letter)
{
    letter.set("sent_date", call.moment(letter["sent_date"]).toString("yyyy-MM-dd HH:mm"));
    // What the letter holds is read before the fields are overwritten below. Only the copy for the
    // reply changes; the row in the table keeps its rewards.
    const bool waits = !letter["mail_claimed"].toBool();
    const QStringList sent = entriesOf(letter["mail_rewards"]);
    // A claimed letter shows what it brought, so nothing is put in place of its entries.
    const auto [rewards, dropped] = mail::contentsOf(call, sent, waits ? letter["instead"] : nullptr);
    letter.remove("instead");
    QStringList useful = rewards;
    if (waits)
        for (QString& entry : useful)
            entry = usefulTo(player, call, entry);
    letter.set("mail_rewards", useful.join(u','));
    // When nothing that was sent can be given any more, the letter is shown as a plain, claimed
    // one, with no gift on offer.
    if (rewards != sent && rewards.isEmpty())
        letter.set("mail_type", int(mail::Type::Plain)).set("mail_claimed", 1);

    QString remarks;
    // An empty `dropped` although the contents differ means that the replacement was put in, so
    // the remark about the payment is added only then.
    if (waits && rewards != sent)
        remarks += QString("\n\nP.S. Some of this is no longer made.") +
                   (dropped.isEmpty() ? " What you paid is enclosed instead." : "");
    // Compared with `rewards` and not `sent`, so that each remark stands for its own kind of
    // change and a letter may carry both.
    if (useful != rewards)
        remarks += "\n\nP.S. Some of this would be of no use to you. Its price is enclosed instead.";
    return letter.set("mail_body", letter["mail_body"].toString() + remarks);
}

Value getMails(Player& player, Call& call)
{
    // Settling may send letters, as the auction does to winners and the outbid. It comes before
    // the query so that they are in this list already.
    settleDue(call);
    settleDue(player, call);
    Value letters = Value::list();
    for (const Value& letter : call.store.query("SELECT id AS mail_id, title AS mail_title, sender AS mail_sender, "
                                                "sent AS sent_date, body AS mail_body, "
                                                "type AS mail_type, rewards AS mail_rewards, claimed AS mail_claimed, "
                                                "viewed AS mail_viewed, json_extract(about, '$.instead') AS instead "
                                                "FROM mails WHERE character = ? ORDER BY id DESC",
                                                {player.id}))
        letters.push(shownLetter(player, call, letter));
    // The newest letter comes first, so this is the highest id the player has been shown.
    // deleteAllMails goes no further than it.
    player.notes("mail").set("newest", letters[0]["mail_id"].toInt64());
    return success({{"mails", letters}});
}

// Of a call [.., mail id].
Value ownLetter(const Player& player, Call& call)
{
    // Matching the character as well as the id keeps players out of each other's mail. The methods
    // below then change letters by id alone, which is sound only for an id that came through here
    // or from a query with the same condition.
    const Value letter =
        call.store.query("SELECT id, rewards, claimed, json_extract(about, '$.instead') AS instead, "
                         "json_extract(about, '$.friend') AS friend, "
                         "json_extract(about, '$.clan') AS clan, json_extract(about, '$.crew') AS crew "
                         "FROM mails WHERE character = ? AND id = ?",
                         {player.id, call[2].toInt64()})[0];
    require(letter.isRecord(), "That letter is no longer in your mailbox.");
    return letter;
}

Value openMail(Player& player, Call& call)
{
    call.store.query("UPDATE mails SET viewed = 1 WHERE id = ?", {ownLetter(player, call)["id"].toInt()});
    return success();
}

mail::Contents contentsOf(Call& call, const Value& letter)
{
    return mail::contentsOf(call, letter["rewards"], letter["instead"]);
}

bool isWaiting(Call& call, const Value& letter)
{
    // A letter counts as waiting only if something can still be given. One whose contents have
    // come to nothing can therefore be deleted, though it was never claimed.
    return !letter["claimed"].toBool() && !contentsOf(call, letter).rewards.isEmpty();
}

// Afterwards the letter holds what has stayed in it, or else shows what it has brought.
QStringList unwrap(Player& player, Call& call, const Value& letter)
{
    // The contents are worked out before anything is written, as the update replaces the very
    // rewards they are made from.
    const auto [rewards, dropped] = contentsOf(call, letter);
    const QStringList granted = player.grant(rewards);
    // If all could be given, the letter is marked as claimed and records what was granted. If one
    // of three entries was dropped, the other two are granted, and the letter stays unclaimed with
    // just the third, so the two can't be had again.
    call.store.query(
        "UPDATE mails SET viewed = 1, claimed = ?, rewards = ? WHERE id = ?",
        {int(dropped.isEmpty()), (dropped.isEmpty() ? granted : dropped).join(u','), letter["id"].toInt()});
    return granted;
}

Value claimReward(Player& player, Call& call)
{
    const Value letter = ownLetter(player, call);
    // Stops a second claim, and a claim on a letter that holds nothing.
    require(isWaiting(call, letter), "There is nothing left to claim in that letter.");
    return success({{"rewards", unwrap(player, call, letter).join(u',')}});
}

Value claimAllRewards(Player& player, Call& call)
{
    QStringList rewards;
    // Oldest first, and without the test of isWaiting: an unclaimed letter with no rewards goes
    // through unwrap too and is marked as viewed and claimed. That adds nothing to the sum.
    for (const Value& letter : call.store.query("SELECT id, rewards, json_extract(about, '$.instead') AS instead "
                                                "FROM mails WHERE character = ? AND NOT claimed ORDER BY id",
                                                {player.id}))
        rewards << unwrap(player, call, letter);
    return success({{"rewards", addedUp(rewards).join(u',')},
                    {"result", rewards.isEmpty() ? "There is nothing to claim." : "Everything is claimed."}});
}

Value deleteMail(Player& player, Call& call)
{
    const Value letter = ownLetter(player, call);
    require(!isWaiting(call, letter), "Claim what is in this letter before you delete it.");
    call.store.query("DELETE FROM mails WHERE id = ?", {letter["id"].toInt()});
    return success();
}

// All that the player has seen in the list: what has come since then stays.
Value deleteAllMails(Player& player, Call& call)
{
    // If the list was read up to letter 40, a claimed letter 41 stays. Unclaimed ones stay
    // whatever their id.
    call.store.query("DELETE FROM mails WHERE character = ? AND claimed AND id <= ?",
                     {player.id, player.notes("mail")["newest"].toInt64()});
    const Value kept = call.store.query("SELECT id FROM mails WHERE character = ? AND NOT claimed", {player.id});
    return success({{"result", kept.isEmpty() ? "" : "What holds rewards has stayed."}});
}

Value acceptFriendRequest(Player& player, Call& call)
{
    const Value letter = ownLetter(player, call);
    // Letters of other kinds name no friend, and the asker may be gone, so this is checked before
    // the character is looked up.
    require(call.hasCharacter(letter["friend"]), "That friend request no longer stands.");
    const Player asker = call.character(letter["friend"]);
    // This also turns the letter into a plain one, so no update is needed here as there is in
    // acceptInvitation.
    friends::accept(call, player, asker);
    return success({{"result", asker.state["name"].toString() + " is now your friend."}});
}

Value acceptInvitation(Player& player, Call& call)
{
    const Value letter = ownLetter(player, call);
    require(letter["clan"].toBool() || letter["crew"].toBool(), "That letter invites you to nothing.");
    // A clan goes before a crew if a letter should name both, and the id below is chosen in the
    // same order, so kind and id belong together.
    const GroupKind kind = letter["clan"].toBool() ? GroupKind::Clan : GroupKind::Crew;
    Group group = Group::byId(call, kind, letter["clan"].orElse(letter["crew"]));
    group.acceptInvitation(player);
    // Only after the player has joined does the letter stop offering the invitation.
    call.store.query("UPDATE mails SET type = ? WHERE id = ?", {int(mail::Type::Plain), letter["id"]});
    return success({{"result", "You have joined " + group.name() + "."}});
}

const Service service("MailService", {{"getMails", getMails},
                                      {"openMail", openMail},
                                      {"claimReward", claimReward},
                                      {"claimAllRewards", claimAllRewards},
                                      {"deleteMail", deleteMail},
                                      {"deleteAllMails", deleteAllMails},
                                      {"acceptFriendRequest", acceptFriendRequest},
                                      {"acceptInvitation", acceptInvitation}});

} // namespace
} // namespace server::mailboxService
