#pragma once

#include <QStringList>

namespace legacy {

// The missions of an exam.
struct Exam {
    QStringList missions;
    const char* code;         // by which the usage tracker knows it
    bool isClassExam = false; // some of its battles are fought without the class skills
    bool tellsFailures = true;

    static const Exam* of(const QString& missionId); // null if the mission belongs to none
};

} // namespace legacy
