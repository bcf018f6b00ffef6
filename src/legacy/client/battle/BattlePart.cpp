/*
 * Small lookups that the parts of the battle screen share: the main character, texts from the
 * library, popups, and the first check of a server reply.
 */
#include "legacy/client/battle/BattlePart.h"

#include "legacy/client/objects/Character.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Shell.h"

namespace legacy {

std::shared_ptr<Character> BattlePart::player() const
{
    return the<Party>().getMainChar();
}

QString BattlePart::playerId() const
{
    return player()->getData(DBCharacterData::ID).toString();
}

QString BattlePart::text(int entry, int item) const
{
    // A negative item takes the entry as a whole, while `text(1801, 1)` picks index 1 of that
    // entry's list.
    const Value text = the<Shell>().text(entry);
    return (item < 0 ? text : text[item]).toString();
}

QString BattlePart::title(const QString& key) const
{
    return the<Outside>().language->titleTxt(key);
}

bool BattlePart::isAccepted(const Value& reply) const
{
    // Comes before the check, so that a failed reply lifts the overlay too.
    the<Requests>().hideAmfLoading();
    return the<Requests>().validateAmfResponse(reply) && player();
}

void BattlePart::showInfo(const QString& text) const
{
    the<Popups>().showInfo(text);
}

} // namespace legacy
