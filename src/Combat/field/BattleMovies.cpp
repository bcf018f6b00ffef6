/*
 * Loads movies through one queue and makes fresh clips from those that have arrived. A path in
 * `requested` isn't queued again, and a successful load puts its movie into `arrived`. Callbacks
 * given to whenLoaded wait until the queue completes or has been silent for 15 seconds.
 */
#include "Combat/field/BattleMovies.h"

#include "app/Log.h"

void BattleMovies::request(const QString& folder, const QString& id)
{
    const QString path = pathOf(folder, id);
    if (requested.contains(path))
        return;
    requested << path;
    queue.add({path}, [this, path](const Loaded& loaded) {
        if (loaded.ok()) {
            arrived[path] = loaded.movie;
        } else {
            Log::warning("Battle", loaded.error);
            requested.remove(path); // whoever needs it next tries again
        }
    });
}

void BattleMovies::whenLoaded(Scope::Action loaded)
{
    if (queue.isIdle()) {
        scope.after(0, std::move(loaded));
        return;
    }
    waiting.push_back(scope.guard(std::move(loaded)));
    queue.onProgress = [this](double) { renewPatience(); };
    queue.onComplete = [this](const std::vector<Loaded>&) { tellWaiting(); };
    renewPatience();
}

void BattleMovies::renewPatience()
{
    constexpr int longestSilence = 15'000;
    patience.stop();
    patience = scope.after(longestSilence, [this] {
        queue.clear();
        // Keeps only what has arrived, so that paths dropped with the queue can be requested
        // again.
        requested = QSet<QString>(arrived.keyBegin(), arrived.keyEnd());
        tellWaiting();
    });
}

void BattleMovies::tellWaiting()
{
    patience.stop();
    queue.onProgress = {};
    // The list is swapped out first, so a callback may call whenLoaded again without disturbing
    // this loop.
    for (const Scope::Action& loaded : std::exchange(waiting, {}))
        loaded();
}

Clip BattleMovies::make(const QString& folder, const QString& id, const QString& member) const
{
    return memberOf(arrived.value(pathOf(folder, id)), member);
}

// What a movie holds is a class, or else only a child of its root.
Clip BattleMovies::memberOf(const movie::MoviePtr& movie, const QString& name)
{
    if (!movie)
        return {};
    const Clip ofClass = Clip::of(*movie, name);
    return ofClass ? ofClass : Clip::of(*movie).find(name).another();
}
