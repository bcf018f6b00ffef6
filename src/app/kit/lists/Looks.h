// The three looks of what can be chosen: a tab, a slot of a list.
#pragma once

#include "platform/time/Scope.h"

// Art with the labels "normal", "over" and "selected" may have them in any order. These are the frames of art without.
struct Looks {
    int normal = 1, over = 2, selected = 3; // 0: it has none

    void show(const Clip& clip, bool isSelected) const;
    // Lets the clip light up under the pointer, unless it is selected.
    void followPointer(const Clip& clip, Scope& scope) const;
};

std::vector<Clip> numberedClips(const Clip& art, const QString& prefix, int count, int first = 0);
std::vector<Clip> namedClips(const Clip& art, const QStringList& names);
