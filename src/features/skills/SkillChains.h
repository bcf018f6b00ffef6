#pragma once

#include <QStringList>

#include <vector>

// The ranks of one skill, from the lowest. An upgrade gives up one for the next.
struct SkillChain {
    int type; // of its skills
    const char* key;
    QStringList skills;

    int step() const; // the highest rank that the character owns, from 1; 0 without any
    QString current() const { return skills[std::max(0, step() - 1)]; }
    QString next() const { return skills.value(step()); } // empty at the top
};

extern const std::vector<SkillChain> skillChains;
