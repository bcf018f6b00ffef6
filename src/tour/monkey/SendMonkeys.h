#pragma once

#include <QString>

struct MonkeyPlan {
    QString contentFolder, diaryFolder;
    QString word; // only from views whose name has it
    int steps = 1000;
    quint32 seed = 1;
    int walkers = 1;
};

// Sends monkeys out from every view until they have taken so many steps. The diaries of those who found a fault stay.
// Answers whether nobody did.
bool sendMonkeys(const MonkeyPlan& plan);

// What a copy of this program does that was started with "--walker".
void walkForMonkeys(const MonkeyPlan& plan);
