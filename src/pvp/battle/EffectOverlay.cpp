/*
 * Turns the server's entries into rising words over the fighters. showOverlays() builds the clips
 * and queues them, and a timer lets one go every 200 ms, so three entries that come together start
 * about 200 ms apart.
 */
#include "pvp/battle/EffectOverlay.h"

#include "pvp/battle/Battle.h"
#include "pvp/battle/Fighter.h"

namespace pvp {

EffectOverlay::EffectOverlay(Battle& battle) : battle(battle), words(battle.clip)
{
    scope.every(200, [this] { tick(); });
}

void EffectOverlay::showOverlays(const Value& entries, const Fighter* actor)
{
    for (const Value& entry : entries) {
        const Fighter* fighter = actor ? actor : battle.fighterWithId(entry["id"]);
        if (!fighter)
            continue;
        const bool isHealing = entry["icon"] == "h";
        // A healing entry with an amount of 0, or none, falls back to its text.
        const bool isAmount = isHealing && entry["amount"].toNumber() != 0;
        combat::Words words{.text = entry[isAmount ? "amount" : "txt"].toString(), .isHealing = isHealing};
        if (const Value color = entry["color"]; !color.isNone())
            words.color = quint32(color.toInt());
        // The place is fixed when the entry is queued, not when it rises.
        queue.push_back(
            {makeWords(battle.main, words), battle.getObjectHolder(fighter->team).position() + QPointF(130, -100)});
    }
}

void EffectOverlay::tick()
{
    if (queue.empty())
        return;
    const Waiting next = queue.front();
    queue.pop_front();
    words.add(next.clip, next.place);
}

} // namespace pvp
