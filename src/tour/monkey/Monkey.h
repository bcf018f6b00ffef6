#pragma once

#include <QStringList>

// Where a monkey sets out, and all that it takes to make it do the same again.
struct Outing {
    QString contentFolder;
    QString view; // of the registry
    quint32 seed = 1;
    int steps = 60;
    QString diary = {}; // the file that tells every step; none by default
};

struct OutingResult {
    QStringList faults;
    QStringList screens; // those that it has seen
};

// Plays without sense: taps, drags and types whatever is there, while the server may go mad. Then all is calm again,
// and the monkey must find its way home to the village, where the game must have what the server says that it has.
OutingResult goOut(const Outing& outing);
