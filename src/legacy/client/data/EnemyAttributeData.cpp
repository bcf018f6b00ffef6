/*
 * Looks up the sealing rules of an enemy in a fixed table, comparing ids one by one.
 */
#include "legacy/client/data/EnemyAttributeData.h"

#include "legacy/utils/Out.h"

namespace legacy {
namespace {

Value sealable(const char* id, int below)
{
    // The lower bound is 0 for all of them, so enemies differ only in the upper one.
    return Value::record(
        {{"id", id}, {"attribute", EnemyAttributeData::SEAL_GAN}, {"amount_over", 0}, {"amount_less", below}});
}

} // namespace

Value EnemyAttributeData::getEnemyAttributeById(const QString& id)
{
    static const Value rules{sealable("enemy338", 30), sealable("enemy339", 20), sealable("enemy340", 10),
                             sealable("enemy341", 10), sealable("enemy342", 10), sealable("enemy289", 30),
                             sealable("enemy290", 20), sealable("enemy291", 10), sealable("enemy292", 10),
                             sealable("enemy393", 10)};
    // A new list at each call, with every rule whose id matches, so an enemy may be given several
    // rows.
    Value found = Value::list();
    for (const Value& rule : rules)
        if (rule["id"].toString() == id)
            found.push(rule);
    if (found.isEmpty())
        Out::error("EnemyAttributeData", id + " not found");
    return found;
}

} // namespace legacy
