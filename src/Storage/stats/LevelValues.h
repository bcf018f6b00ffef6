// A table of what talents give at each of their ten levels.
#pragma once

#include <QString>

#include <array>
#include <vector>

namespace talents {

class LevelValues {
public:
    struct Row {
        const char* talent;
        std::array<double, 10> byLevel;
    };

    LevelValues(std::initializer_list<Row> rows) : rows(rows) {}

    // 0 for a talent or a level that the table lacks.
    double operator()(const QString& talent, int level) const;
    double ofEntry(const QString& entry) const; // "skill_1009:4"
    double sum() const;                         // over the character's talents

private:
    std::vector<Row> rows;
};

using Pair = std::pair<double, double>;

struct PairTable {
    LevelValues first, second;

    Pair operator()(const QString& talent, int level) const { return {first(talent, level), second(talent, level)}; }
    Pair sum() const { return {first.sum(), second.sum()}; }
};

} // namespace talents
