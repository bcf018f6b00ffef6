/*
 * Works out the titans anew from the attacker's active titan_mode effects whenever asked, so no
 * list of them is stored. The battle's vars keep only titanDone, the ids used up, and titanCur,
 * the last one taken. takeTitan and markTitan add to titanDone, nextTitan skips what is in it, and
 * resetTitans empties both when a turn starts.
 */
#include "Combat/rules/flow/Titans.h"

#include "Combat/rules/fighters/Fighter.h"

namespace combat {
namespace {

QString titanIdOf(const Effect& titanMode)
{
    const QString named = titanMode.text("copy_skill");
    // Effects that name no copy_skill all count as skill_1022, so two of them make one titan.
    return named.isEmpty() ? QStringLiteral("skill_1022") : named;
}

QStringList titanActive(const Fighter& bearer)
{
    QStringList ids;
    for (const EffectList* held : {&bearer.effects_manager.dataBuff, &bearer.effects_manager.dataDebuff})
        for (const Effect& effect : *held)
            if (effect.is(u"titan_mode") && effect.isActive() && !ids.contains(titanIdOf(effect)))
                ids << titanIdOf(effect);
    return ids;
}

} // namespace

bool titanBlocked(const Fighter& bearer, const Effect& titanMode)
{
    return titanActive(bearer).contains(titanIdOf(titanMode));
}

QStringList titanList(const Fight& fight)
{
    return fight.attacker_model ? titanActive(*fight.attacker_model) : QStringList();
}

QString titanSkill(const Fight& fight)
{
    const QStringList titans = titanList(fight);
    // titanCur counts only while its effect is still active; otherwise the first active titan
    // stands in, or the default id if there is none.
    return titans.contains(fight.vars.titanCur) ? fight.vars.titanCur : titans.value(0, titanIdOf({}));
}

QString nextTitan(const Fight& fight, const QString& usedId)
{
    for (const QString& id : titanList(fight))
        if (id != usedId && !fight.vars.titanDone.contains(id))
            return id;
    return {};
}

QString takeTitan(Fight& fight, const QString& usedId)
{
    const QString next = nextTitan(fight, usedId);
    if (next.isEmpty())
        return titanSkill(fight);
    fight.vars.titanDone << next;
    return fight.vars.titanCur = next;
}

bool markTitan(Fight& fight, const QString& skillId)
{
    if (!titanList(fight).contains(skillId))
        return false;
    if (!fight.vars.titanDone.contains(skillId))
        fight.vars.titanDone << skillId;
    return true;
}

void resetTitans(Fight& fight)
{
    fight.vars.titanDone.clear();
    fight.vars.titanCur.clear();
}

} // namespace combat
