#include "app/Registry.h"

#include "app/Log.h"

namespace {

// Filled before `main` begins, and only read after that.
std::vector<Screens::Adder>& enteredAdders()
{
    static std::vector<Screens::Adder> adders;
    return adders;
}

} // namespace

Screens::Screens(std::initializer_list<Adder> adders)
{
    enteredAdders().insert(enteredAdders().end(), adders);
}

Registry Registry::whole()
{
    Registry registry;
    for (const Screens::Adder add : enteredAdders())
        add(registry);
    return registry;
}

void Registry::add(const QString& name, Entry entry)
{
    if (!entries.emplace(name, std::move(entry)).second)
        Log::error("Registry", "Two screens are called " + name);
}

void Registry::view(const QString& name, Steps steps)
{
    if (!tourViews.emplace(name, std::move(steps)).second)
        Log::error("Registry", "Two views are called " + name);
}

std::map<QString, Registry::Steps> Registry::views() const
{
    std::map<QString, Steps> all = tourViews;
    for (const auto& [name, entry] : entries)
        all.try_emplace(name, pressed(name, {}));
    return all;
}

const Registry::Entry* Registry::find(const QString& name) const
{
    const auto found = entries.find(name);
    return found == entries.end() ? nullptr : &found->second;
}

namespace {

void openAndPress(Tour& tour, const QString& screen, const QStringList& buttons)
{
    tour.open(screen);
    for (const QString& button : buttons) {
        tour.click(button);
        tour.wait(1500);
    }
}

} // namespace

Registry::Steps pressed(const QString& screen, const QStringList& buttons)
{
    return [=](Tour& tour) {
        tour.enterVillage();
        openAndPress(tour, screen, buttons);
    };
}

Registry::Steps pressedAs(const QString& character, const QString& screen, const QStringList& buttons)
{
    return [=](Tour& tour) {
        tour.enterVillageAs(character);
        openAndPress(tour, screen, buttons);
    };
}

Registry::Steps answered(const QString& screen, const QString& method, const Value& reply)
{
    return [=](Tour& tour) {
        tour.enterVillage();
        tour.answer(method, reply);
        tour.open(screen);
    };
}
