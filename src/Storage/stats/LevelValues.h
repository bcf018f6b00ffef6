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

    double ofEntry(const QString& entry) const; // "skill_1009:4"; 0 for a talent or a level that the table lacks
    double sum() const;                         // over the character's talents

private:
    std::vector<Row> rows;
};

} // namespace talents
