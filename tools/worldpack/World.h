// The world while it is being expanded: what it is made from, and the tables so far.
#pragma once

#include "worldpack/Curve.h"
#include "worldpack/Effects.h"
#include "worldpack/Timing.h"

namespace worldpack {

struct World {
    World(const QString& worldFolder, const QString& artFolder);

    // Adds a record to a table. Its id must be new there.
    void add(const QString& table, const Entry& from, const Value& record);

    // Refuses a record that is in a table already.
    [[noreturn]] void fail(const QString& table, const Value& record, const QString& message) const;

    // The data under a key of the table "gamedata": the file of world/screens with that name, or else a new record.
    Value screen(const QString& key);

    Scale scale(int level, double rank = 0) const { return {rank, curve.at("skillDamage", level)}; }

    Source source;
    Curve curve;
    Timing timing;
    Vocabulary battleEffects;
    Vocabulary gearEffects;
    Vocabulary stats;

    Value tables = Value::record(); // lists of records, by the name of their file
    Value rules = Value::record();  // the server's own settings, by the name of their file

private:
    QHash<QString, QString> places; // by table and id
};

// One function a subject, each in its own file.
void addItems(World& world);
void addSkills(World& world);
void addTalents(World& world);
void addSageSkills(World& world);
void addFighters(World& world);
void addMissions(World& world);
void addPoses(World& world);
void addSquads(World& world);
void completeKits(World& world); // after all else

// Every id that a file of the world names must have a record.
void checkReferences(const World& world);

// Whatever can be had must be of use.
void checkUses(const World& world);

// Appends to the list under a key, which is made if need be.
void append(Value record, const QString& key, const Value& item);

} // namespace worldpack
