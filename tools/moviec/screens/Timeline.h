// A clip's frames, labels and end rules, and the words by which its children name frames.
#pragma once

#include "moviec/screens/Attributes.h"

namespace moviec::screens {

using Frames = std::vector<bool>; // one flag a frame, from frame 1 on

class Timeline {
public:
    Timeline() = default;
    // From `frames`, `states`, `stops` and the <label> children.
    explicit Timeline(Attributes& clip);

    // "3", "3-10", "5-" or a label, or several of them; "not" before them turns it round. Empty means all.
    Frames select(const QString& words, const Node& where) const;
    int firstOf(const QString& words, const Node& where) const;
    int lastOf(const QString& words, const Node& where) const;

    int frames = 1;
    std::vector<movie::Label> labels;
    std::map<int, movie::EndRule> rules;

private:
    void addStates(const QStringList& states);
    void addLabels(const Attributes& clip);
    void mark(const QString& range, int first, int last);
    int frameOf(const QString& label) const;

    QHash<QString, Frames> ranges;
};

} // namespace moviec::screens
