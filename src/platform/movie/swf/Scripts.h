// Movies may bring scripts. None is ever run, but one thing is read from them: where they stop their own clip. What a
// condition may skip doesn't count.
#pragma once

#include "platform/movie/swf/Input.h"

#include <map>
#include <optional>
#include <set>
#include <unordered_map>
#include <vector>

namespace swf {

// Whether a frame's actions leave their clip stopped or playing; nothing if they do neither.
std::optional<bool> stopIn(Input actions);

// The later kind of script: classes, whose constructors name a method for each frame that has one.
class ClassScripts {
public:
    // Of a damaged script, the rest is skipped.
    void add(Input script, Budget& budget);
    // The frames, counted from 1, on which the clips of a class stop.
    std::set<int> stopsOf(const QString& className, Budget& budget) const;

private:
    class Reader;
    class Walk;

    // What one file of bytecode holds, as far as it matters here.
    struct Program {
        struct Class {
            size_t constructor = 0;
            std::unordered_map<size_t, size_t> methods; // by the numbers of their names
        };
        std::vector<qint64> integers{0};
        std::vector<QByteArrayView> strings{{}};
        std::vector<size_t> names{0}; // of each qualified name, the number of its last part
        std::map<QString, Class> classes;
        std::unordered_map<size_t, QByteArrayView> bodies; // of methods
    };
    std::vector<Program> programs;
};

} // namespace swf
