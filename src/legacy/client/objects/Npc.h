#pragma once

#include "legacy/client/objects/MovieFighter.h"

namespace legacy {

struct NpcRegistry : FighterMovies {
    bool hasNpcSwf(const QString& name) const { return has(name); }
    void addNpcSwf(const QString& name, const LoadedMoviePtr& movie) { movies[name] = movie; }
    MovieObjectPtr getNpcSwf(const Value& entry) const { return create(entry); }
};

// Somebody who fights at the player's side, for hire or lent by a mission.
class Npc : public MovieFighter {
public:
    Npc(Context& context, const Value& entry); // {id, name, swfName, clsName …}

    void setBattleAction(const Value& action = nullptr) override; // none: its movie decides
    Clip getStaticFullBody() override;

    int npcDataId = 0; // in the table of those for hire; 0 for a lent one
    const Value npcObj;
};

} // namespace legacy
