// The list texts in which the server and the client keep what a character has. Entries are joined by ",":
//   plain list  "skill_01,skill_02"
//   count list  "wpn_01:2,wpn_02:1"
//   level list  "skill_1003:5,skill_1046:2"
// A new entry goes to the front.
#pragma once

#include <QStringList>

#include <vector>

namespace lists {

struct Entry {
    QString id;
    int number = 0; // the count or level; 0 if the entry has none
};

QStringList split(const QString& list); // the entries as written, without empty ones
Entry entryOf(const QString& text);
std::vector<Entry> entries(const QString& list);
QStringList ids(const QString& list);

bool holds(const QString& list, const QString& id);
int numberOf(const QString& list, const QString& id); // of the first entry; 0 without one

// Changes a count, by a negative amount too. An entry that falls to 0 or below is removed.
void addCount(QString& list, const QString& id, qint64 amount);
// Sets a count or level. The entry stays even at 0.
void setNumber(QString& list, const QString& id, int number);

void addId(QString& list, const QString& id);    // unless the list holds it
void removeId(QString& list, const QString& id); // every entry of it

} // namespace lists
