#pragma once

#include "platform/io/LoadQueue.h"
#include "platform/time/Scope.h"

#include <list>

namespace pvp {

// Loads the movies of a fighter's skills, a few at a time. None holds up the battle: one that fails, or takes too long,
// has ended as well. Equipped skills are placed as they arrive, all others in the order of the fighter's record.
class SkillMovies {
public:
    enum Kind { Skill, Talent, Class, Senjutsu };

    struct Item {
        Kind kind;
        QString id;
        int slot = -1; // of an equipped skill
        int level = 1;

        movie::MoviePtr movie; // null if it hasn't come
        QString error;         // "io" or "timeout"
        bool hasStarted = false, hasEnded = false, isPlaced = false;
        LoadQueue loader{1};
        Running patience;

        QString name() const; // "talent:skill_1003"
    };

    std::function<void(const Item&)> place;
    Scope::Action complete; // once, when all have been placed

    void add(Kind kind, const QString& id, int slot = -1, int level = 1);
    void load();

    bool isComplete() const { return hasCompleted; }
    QString pending() const; // the first six that are yet to be placed, "#loading" behind those that haven't arrived

private:
    void startWaiting();
    void end(Item& item, const Loaded& loaded);
    void placeArrived();

    std::list<Item> items;
    bool hasCompleted = false;
    Scope scope;
};

} // namespace pvp
