/*
 * Remembers two sets of letter ids: those the player has had on the table, and the receipts
 * already told of. `see` fills the first, against which `hear` judges what is new; `tellOfGrants`
 * keeps the second by itself.
 */
#include "Storage/Letters.h"

#include "Storage/Character.h"
#include "Storage/FeatureState.h"

namespace letters {
namespace {

struct Table {
    QStringList seen, booked;
};
FeatureState<Table> Mailbox;

bool isUnread(const Value& letter)
{
    return letter["mail_viewed"].toInt() == 0;
}

} // namespace

void see(const Value& mails)
{
    // The new list replaces the old one, so ids that have left the mailbox don't pile up.
    Mailbox.seen.clear();
    for (const Value& letter : mails)
        Mailbox.seen << letter["mail_id"].toString();
}

void hear(const Value& mails)
{
    const auto isNew = [](const Value& letter) {
        return isUnread(letter) && !Mailbox.seen.contains(letter["mail_id"].toString());
    };
    // A lit sign stays lit while any letter is unread, even a seen one; a dark sign needs an
    // unread letter that isn't in `seen`.
    Character.has_notification =
        std::ranges::any_of(mails, isNew) || (Character.has_notification && std::ranges::any_of(mails, isUnread));
}

bool tellOfGrants(const Value& mails)
{
    const QStringList before = Mailbox.booked;
    for (const Value& letter : mails)
        if (const QString id = letter["mail_id"].toString();
            letter["mail_type"].toInt() == Receipt && isUnread(letter) && !before.contains(id))
            Mailbox.booked << id;
    return Mailbox.booked.size() > before.size();
}

} // namespace letters
