/*
 * Collects screens, tour views and stages by name, and builds the usual steps of a view. A Screens
 * object only notes its functions and their file; Registry::whole later runs them on a fresh
 * registry, where the first entry of a name stands. The steps do nothing until they are given a
 * Tour.
 */
#include "app/Registry.h"

#include "app/Log.h"

#include <QScopedValueRollback>

namespace {

// Filled before `main` begins, and only read after that.
auto& enteredAdders()
{
    // Made at first use, so it is ready for whichever file's Screens object is initialised first.
    static std::vector<std::pair<Screens::Adder, const char*>> adders; // and their files
    return adders;
}

} // namespace

Screens::Screens(std::initializer_list<Adder> adders, const char* file)
{
    for (const Adder add : adders)
        enteredAdders().emplace_back(add, file);
}

Registry Registry::whole()
{
    Registry registry;
    for (const auto& [add, file] : enteredAdders()) {
        const QScopedValueRollback entering(registry.file, file);
        add(registry);
    }
    return registry;
}

bool Registry::claim(const char* kind, const QString& name)
{
    // The kind is part of the key, so a screen and a view may share a name. On a clash emplace
    // changes nothing, and `claim` points to the earlier entry.
    const auto [claim, isFree] = claims.emplace(QString("%1 %2").arg(kind, name), file);
    if (!isFree)
        Log::error("Registry", QString("Two %1s are called %2: in %3 and %4").arg(kind, name, claim->second, file));
    return isFree;
}

void Registry::add(const QString& name, Entry entry)
{
    if (claim("screen", name))
        entries.emplace(name, std::move(entry));
}

void Registry::view(const QString& name, Steps steps)
{
    if (claim("view", name))
        tourViews.emplace(name, std::move(steps));
}

void Registry::stage(const QString& className, OpenStage open)
{
    if (claim("stage", className))
        stages.insert(className, std::move(open));
}

// A view entered under a screen's name wins, as try_emplace leaves it alone; other screens are
// simply opened, with no button pressed.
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
        // This comes before the screen opens, as that may ask at once.
        tour.answer(method, reply);
        tour.open(screen);
    };
}
