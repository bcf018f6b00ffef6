#include "Storage/Letters.h"

#include "Storage/Character.h"
#include "Storage/FeatureState.h"

namespace letters {
namespace {

struct Table {
    QStringList seen;
};
FeatureState<Table> Mailbox;

bool isUnread(const Value& letter)
{
    return letter["mail_viewed"].toInt() == 0;
}

} // namespace

void see(const Value& mails)
{
    Mailbox.seen.clear();
    for (const Value& letter : mails)
        Mailbox.seen << letter["mail_id"].toString();
}

void hear(const Value& mails)
{
    const auto isNew = [](const Value& letter) {
        return isUnread(letter) && !Mailbox.seen.contains(letter["mail_id"].toString());
    };
    Character.has_notification =
        std::ranges::any_of(mails, isNew) || (Character.has_notification && std::ranges::any_of(mails, isUnread));
}

bool tellOfGrants(const Value& mails)
{
    return std::ranges::any_of(
        mails, [](const Value& letter) { return letter["mail_type"].toInt() == Receipt && isUnread(letter); });
}

} // namespace letters
