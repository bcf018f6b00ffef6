#pragma once

#include "legacy/client/base/CharacterBattle.h"

namespace legacy {

// The loaded movies of hired helpers, by their file names.
class NpcRegistry {
public:
    bool hasNpcSwf(const QString& name) const { return movies.value(name) != nullptr; }
    void addNpcSwf(const QString& name, const LoadedMoviePtr& movie) { movies[name] = movie; }
    MovieObjectPtr getNpcSwf(const Value& entry) const; // a fresh one of its `clsName`

private:
    LoadedMovies movies;
};

// Somebody who fights at the player's side, for hire or lent by a mission.
class Npc : public CharacterBattle {
public:
    Npc(Context& context, const Value& entry); // {id, name, swfName, clsName …}

    unsigned maxHP() const override;
    unsigned maxCP() const override;
    void setBattleAction(const Value& action = nullptr) override;
    Clip getStaticFullBody() override;

    int npcDataId = 0; // in the table of those for hire; 0 for a lent one
    const Value npcObj;
};

} // namespace legacy
