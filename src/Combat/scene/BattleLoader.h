#pragma once

#include "Combat/Lineup.h"
#include "Combat/rules/Place.h"
#include "platform/io/LoadQueue.h"
#include "platform/time/Scope.h"

class Battle;

// Brings the place and the fighters of a line-up onto the scene: first all records, then all movies, side by side.
class BattleLoader {
public:
    using Done = std::function<void(bool complete)>;

    BattleLoader(Battle& battle, Lineup lineup) : battle(battle), lineup(std::move(lineup)) {}

    // `done` hears once whether everybody is there, with pets and skills.
    void loadFighters(Done done);

    // The one that the Fight names now. Without it the battle goes on.
    void loadBackground();
    void setStageBGTo(const QString& element); // the jounin exam's fourth stage

private:
    void askForRecord(const QString& id, int moreTries = 2);
    void onRecord(const QString& id, const Value& reply);
    void enterFighters();
    void enter(combat::Team team, const QString& id);
    void armFighters();
    void finish(bool complete);
    void handleBackgroundLoad(const Loaded& loaded);

    Battle& battle;
    const Lineup lineup;
    Done done;
    QSet<QString> awaited;
    QHash<QString, Value> records;
    Clip backgroundMC;
    LoadQueue backgrounds{1};
    Scope scope;
};
