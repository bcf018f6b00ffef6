// The game data and the rules, as the server reads them from its content folder: each file when it is first asked for.
#pragma once

#include "platform/data/Value.h"

#include <QHash>

#include <memory>

namespace combat {
class OwnTables;
struct Tables;
} // namespace combat

namespace server {

// What it hands out is shared by all calls: copy before changing or storing it.
class World {
public:
    explicit World(QString contentFolder);
    ~World();

    Value rules(const QString& name); // world/rules/NAME.json; "levels" is the curve, worked out for each level
    Value table(const QString& name); // the records of a table such as "library", by id
    bool knows(const QString& id);    // whether it is an item, a skill, a battle pose or a pet
    QString digestOfThings() const;   // of all that it knows: an update's is another

    const combat::Tables& battleTables(); // the same for all battles that the server judges

private:
    QByteArray packed(const QString& table) const;
    Value recordsOf(const QString& table) const;

    QString folder;
    QHash<QString, Value> loadedRules;
    QHash<QString, Value> loadedTables;
    std::unique_ptr<combat::OwnTables> loadedBattleTables;
};

} // namespace server
