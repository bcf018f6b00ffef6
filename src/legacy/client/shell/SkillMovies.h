#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/LoadedMovie.h"

namespace legacy {

class Character;

// The movies in which a character's skills are performed: which of them are still to be loaded, and the place that each
// takes in the skill registry.
class SkillMovies : Member {
public:
    struct Movie {
        QString key, path; // without a path the game's tables don't know the skill
        bool ofClass = false;
    };
    using List = std::vector<Movie>;

    explicit SkillMovies(Context& context) : Member(context) {}

    // Only what the registry lacks.
    List skills(Character& character) const;
    List classSkills(const Character& character) const;
    List talents(const Character& character) const; // of bloodlines and secret lines
    List sageSkills(const Character& character) const;
    List equippedSageSkills(const Character& character) const;

    static QStringList pathsOf(const List& movies);
    void take(const List& movies, const LoadedMovies& loaded);

    // The player's own skills, but for the sage's, wait for the next battle: they are loaded along with it.
    void takePending(const LoadedMovies& loaded);

private:
    List missing(const List& movies) const;
};

} // namespace legacy
