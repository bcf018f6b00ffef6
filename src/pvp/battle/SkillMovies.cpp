/*
 * Runs the loads of a fighter's skill movies and hands each finished one to the place callback.
 * load() fills the free places, and each end, good or bad, comes through end(), which starts the
 * next movie and places what may be placed. Both callbacks must be set before load(), which calls
 * complete at once if nothing was added.
 */
#include "pvp/battle/SkillMovies.h"

#include <QSet>

namespace pvp {
namespace {

constexpr int MAX_PARALLEL = 6, LOAD_TIMEOUT_MS = 25'000, mostNamed = 6;

} // namespace

QString SkillMovies::Item::name() const
{
    // Indexed by Kind, so the order must be that of the enum.
    static const char* const kinds[]{"skill", "talent", "class", "senjutsu"};
    return QString(kinds[kind]) + ':' + id;
}

void SkillMovies::add(Kind kind, const QString& id, int slot, int level)
{
    if (id.isEmpty())
        return;
    // The callbacks of a load keep a reference to its item, which a list leaves valid as it grows.
    Item& item = items.emplace_back();
    item.kind = kind;
    item.id = id;
    item.slot = slot;
    item.level = level;
}

void SkillMovies::load()
{
    startWaiting();
    placeArrived();
}

void SkillMovies::startWaiting()
{
    // Counted afresh at each call. Of eight movies six start; when one ends, five are running and
    // the seventh starts.
    auto running = std::ranges::count_if(items, [](const Item& item) { return item.hasStarted && !item.hasEnded; });
    for (Item& item : items) {
        if (running == MAX_PARALLEL)
            return;
        if (std::exchange(item.hasStarted, true))
            continue;
        ++running;
        item.loader.add({"skills/" + item.id + ".swf"}, [this, &item](const Loaded& loaded) { end(item, loaded); });
        item.patience = scope.after(LOAD_TIMEOUT_MS, [this, &item] {
            item.loader.clear();
            end(item, {.error = "timeout"});
        });
    }
}

void SkillMovies::end(Item& item, const Loaded& loaded)
{
    // Otherwise the timer would end the item a second time.
    item.patience.stop();
    item.hasEnded = true;
    item.movie = loaded.movie;
    item.error = loaded.ok() ? QString() : loaded.error == u"timeout" ? "timeout" : "io";
    startWaiting();
    placeArrived();
}

void SkillMovies::placeArrived()
{
    QSet<Kind> held;
    for (Item& item : items) {
        if (item.isPlaced)
            continue;
        // An unplaced item holds back the later ones of its own kind only. If the first talent is
        // still loading, a second that has arrived waits, while a class movie or an equipped skill
        // goes ahead.
        if (!item.hasEnded || (item.kind != Skill && held.contains(item.kind))) {
            held << item.kind;
            continue;
        }
        item.isPlaced = true;
        // A failed item is placed too, with a null movie and its error set. The movie is let go
        // right after, so place has to keep what it needs.
        place(item);
        item.movie.reset();
    }
    if (!hasCompleted && std::ranges::all_of(items, &Item::isPlaced)) {
        hasCompleted = true;
        complete();
    }
}

QString SkillMovies::pending() const
{
    QStringList names;
    for (const Item& item : items)
        if (!item.isPlaced && names.size() < mostNamed)
            names << item.name() + (item.hasEnded ? "" : "#loading");
    return names.join(',');
}

} // namespace pvp
