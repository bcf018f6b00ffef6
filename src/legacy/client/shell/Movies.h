#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/LoadedMovie.h"
#include "legacy/client/outside/Libraries.h"

namespace legacy {

// Movies that are loaded while the game runs, the screen on which it stands, and the steps from the login to the
// village. What a completion needs beside the movies it captures.
class Movies : Member {
public:
    using Loaded = Preloader::Done; // gets them by the paths under which they were asked for

    explicit Movies(Context& context) : Member(context) {}

    // ---- Loading. The message is shown meanwhile.
    void loadSwf(const QStringList& paths, const Loaded& done, const QString& message = {});
    void loadSwfByVersion(const std::vector<Preloader::Versioned>& movies, const Loaded& done,
                          const QString& message = {});
    void dynamicLoad(const QString& path, const std::function<void(const LoadedMoviePtr&)>& done);
    // True if all of these enemies' movies are there already: then `done` never comes, and the caller goes on at once.
    bool loadBossSwf(const QStringList& enemies, const std::function<void()>& done);
    void loadDisplayBossFinish(const LoadedMovies& loaded, const QStringList& enemies,
                               const std::function<void()>& done);
    static QString enemyPath(const QString& name) { return "swf/enemies/" + name + ".swf"; }
    Clip getLib(const QString& name); // of the shell's library; a skill's icon may come later

    // ---- Where the game stands
    QString checkGameStatus() const; // "map", "battle" … (`Timeline`)
    bool canVisit() const;           // nothing loads, and no mission is under way
    bool dispatchGameEvent(const QString& event);
    void restoreMapMissionChar();

    // ---- From the login to the village
    void login();
    void selectChar();
    void startInit(); // once a character is chosen
    void startGame(); // once all is loaded

private:
    QString movieOfBoss(const QString& enemy) const;
};

} // namespace legacy
