#include "app/Registry.h"

void Registry::add(const QString& name, Entry entry)
{
    entries[name] = std::move(entry);
    tourViews.try_emplace(name, [name](Tour& tour) {
        tour.enterVillage();
        tour.open(name);
    });
}

const Registry::Entry* Registry::find(const QString& name) const
{
    const auto found = entries.find(name);
    return found == entries.end() ? nullptr : &found->second;
}
