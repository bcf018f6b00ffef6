#pragma once

#include <QStringList>

// Who fights whom, and where.
struct Lineup {
    QString background;           // the id of a movie in mission/
    QString element;              // the picture within it
    QStringList players, enemies; // by slot: "char_7", "npc_3", "ene_12"
};
