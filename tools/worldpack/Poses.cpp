// The battle poses that a character may own.
#include "worldpack/World.h"

namespace worldpack {

void addPoses(World& world)
{
    for (const Entry& entry : world.source.records("poses.json")) {
        entry.allow("id name category label loop price premium");
        // Defaults for what the entry leaves out; the label falls back to the category.
        Value record =
            Value::record({{"label", entry.need("category")}, {"price", 0}, {"loop", false}, {"premium", false}});
        // joined writes into record itself, so the price that the next line reads is the entry's,
        // if it has one.
        joined(record, entry.fields).set("buyable", entry["price"].toInt() > 0);
        world.add("animation", entry, record.set("worth", "tokens_" + record["price"].toString()));
    }
}

} // namespace worldpack
