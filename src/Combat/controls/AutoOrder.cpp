/*
 * Reads and writes auto battle's list of steps in a local store, under a key for each character.
 */
#include "Combat/controls/AutoOrder.h"

#include "Storage/Character.h"
#include "platform/io/Stores.h"

namespace {

const QString orderStore = "kv_auto_order";

QString autoKey()
{
    return 'c' + Character.char_id.toString();
}

} // namespace

QStringList autoGetOrder(LocalStores& stores)
{
    QStringList order;
    const Value saved = stores.open(orderStore)[autoKey()];
    // Drops what is neither "C" nor has text before a colon: ":5" goes, "S:5" stays.
    for (const Value& entry : saved)
        if (const QString step = entry.toString(); step == u"C" || step.indexOf(':') > 0)
            order << step;
    return order;
}

void autoSaveOrder(LocalStores& stores, const QStringList& order)
{
    stores.open(orderStore).set(autoKey(), order);
    stores.flush(orderStore);
}
