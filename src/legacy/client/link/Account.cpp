/*
 * Takes id, type and balance from a login reply only if its signature matches the hash computed
 * over the same list.
 */
#include "legacy/client/link/Account.h"

#include "legacy/client/data/Data.h"
#include "legacy/client/outside/Libraries.h"

namespace legacy {

bool Account::setupAccount(const Value& result, const QString& signature)
{
    account_session_key = result[3].toString();
    the<Data>().sessionKey = account_session_key;

    const QString expected = the<Outside>().client->getArrayHash(account_session_key, result);
    // An empty hash counts as a mismatch. Ids of 0 or less are refused before the unsigned
    // conversion, which would turn -1 into 4294967295.
    if (expected.isEmpty() || signature != expected || result[0].toNumber() <= 0)
        return false;
    account_id = unsigned(result[0].toInt());
    account_type = unsigned(result[1].toInt());
    account_balance = result[2].toInt();
    return true;
}

} // namespace legacy
