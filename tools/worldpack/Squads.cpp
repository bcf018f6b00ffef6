// The arena's squads: the leading squad carries a burden, and whoever faces it gets help.
#include "worldpack/World.h"

namespace worldpack {

void addSquads(World& world)
{
    for (const Entry& squad : world.source.records("squads.json")) {
        squad.allow("id buff debuff");
        Value record = squad.pick("id");
        for (const char* side : {"buff", "debuff"}) {
            const Entry entry{squad.place, squad.need(side)};
            entry.allow("name text does");
            const Described effects = world.battleEffects.inBattle(entry, {}, {"self", "self"});
            record.set(side, entry.pick("name")
                                 .set("description", describe(entry, effects.sentences))
                                 .set("effect", effects.records[0]));
        }
        world.add("arena-effect", squad, record);
    }
}

} // namespace worldpack
