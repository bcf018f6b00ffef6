#pragma once

#include "life/Hands.h"

namespace life {

// A player who does what is sensible next, pays for it with what has been earned, and keeps a diary. After each step
// the game and the server must agree on all that the character has. The same seed leads the same life.
class Life : public Hands {
protected:
    void beBorn(int seed);
    // Plays on until the character has that rank, or has learned a sage mode. False if a patient player would have
    // given up, or a step has failed.
    bool reachRank(int rank);
    bool becomeSage();

private:
    // What may be worth doing, the most urgent first. Each answers whether there was anything to do.
    using Aim = bool (Life::*)();
    static const Aim aims[];
    bool spendFreePoints();
    bool renewWeapon();
    bool learnSkill();
    bool renewGear();
    bool findPet();
    bool findTalent();
    bool growTalents();
    bool sitExam();
    bool callItADay();
    bool goOnMission();

    bool liveUntil(const QString& goal, const std::function<bool()>& isReached);
    void write(const QString& line); // into the diary
    void done(const QString& line);  // likewise, and compares notes
    void compareNotes(const QString& afterWhat);

    struct Exams {
        Exam exam;
        const char* title; // that it awards
        int level, newRank, stages;
    };
    const std::vector<Exams> exams{{chunin, "Chunin", 20, 3, 5},
                                   {jounin, "Jounin", 40, 5, 5},
                                   {specialJounin, "Special Jounin", 60, 7, 13},
                                   {tutor, "Diduv Tutor", 80, 9, 12}};
    QString title() const;
    void findHelp();
    void sleep();
    bool get(const QString& item); // and wear it; false if there is none

    struct Record {
        int won = 0, lost = 0;
    };
    int runsLeft(const Value& mission) const;
    double promiseOf(const Value& mission) const;
    void fight(const QString& mission);

    int day = 1, dayInDiary = 0;
    QStringList milestones;
    Record all, today;
    std::map<QString, Record> lately; // by mission, since the character last grew stronger
    std::map<QString, int> runsToday;
    QSet<QString> seenOnStage;
    int lessonsBeforeExam = 0; // after a stage that was failed
    bool needsHelp = false;
    qint64 worthTraining = 0; // so many TP
};

} // namespace life
