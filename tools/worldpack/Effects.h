// Turns lines such as "burn 3% for 2 chance 40" into effect records, and into the words that a player reads.
#pragma once

#include "worldpack/Source.h"

namespace worldpack {

// What the numbers of a line are measured against.
struct Scale {
    double rank = 0; // 0 at the first rank, 1 at the last: where in "5..20" the number lies
    double blow = 0; // a plain blow at the record's level: "2x" is twice that

    double number(const QString& word, const Entry& asker) const;
};

// Whom an effect reaches unless its line says otherwise.
struct Reach {
    QString buffs = "self";
    QString debuffs = "target";
};

struct Described {
    Value records = Value::list();
    QStringList sentences;
};

// One file of world/effects: the keys that lines of one kind may use.
class Vocabulary {
public:
    explicit Vocabulary(std::vector<Entry> words);

    // Each reads the lines under the entry's "does".
    Described inBattle(const Entry& entry, const Scale& scale, const Reach& reach) const;
    Described worn(const Entry& entry, const Scale& scale) const;
    Described asStats(const Entry& entry, const Scale& scale) const;

    // What the encyclopedia says of the effects of a type, "Buff" or "Debuff".
    Value explained(const QString& type) const;

private:
    struct Line;
    Line read(const QString& text, const Entry& entry, const Scale& scale) const;

    std::vector<Entry> words;
};

// A record's own text, and below it what the record does.
QString describe(const Entry& entry, const QStringList& sentences);

} // namespace worldpack
