#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/LoadedMovie.h"

namespace legacy {

class Character;
class Pet;

// The movies that a character needs for its skills, its looks and its gear: which of them are still to be loaded, and
// the registry in which each takes its place.
class CharacterMovies : Member {
public:
    enum Registry { Skills, ClassSkills, Items };
    struct Movie {
        Registry registry;
        QString key, path; // without a path the game's tables don't know it
    };
    using List = std::vector<Movie>;

    explicit CharacterMovies(Context& context) : Member(context) {}

    // Each lists only what isn't there yet.
    List skills(Character& character) const;
    List classSkills(const Character& character) const;
    List talents(const Character& character) const; // of bloodlines and secret lines
    List sageSkills(const Character& character) const;
    List equippedSageSkills(const Character& character) const;
    List hair(Character& character) const;
    List looks(Character& character) const; // hair and gear included

    static QStringList pathsOf(const List& movies);
    void take(const List& movies, const LoadedMovies& loaded);

    static QString pathOf(const Pet& pet);

    // The player's own skills wait for the next battle, and are loaded along with it.
    void addPending();
    QStringList pending() const;
    void takePending(const LoadedMovies& loaded);

private:
    void addLearned(List& movies, const Value& learned, const Value& table, const QString& kind) const;
    void addSkill(List& movies, Registry registry, const QString& key, const Value& name) const;
    void addItem(List& movies, const QString& key, const QString& name) const;
    bool isThere(const Movie& movie) const;
};

} // namespace legacy
