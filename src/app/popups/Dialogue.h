#pragma once

#include "app/Screen.h"

// Somebody speaks, a line a tap. After the last line the box closes, and only then `done` runs.
class Dialogue : public Screen {
public:
    Dialogue(Main& main, const QStringList& lines, Main::Action done, const QString& portrait);

    void addNpcImage(const Clip& picture);

private:
    void nextDialog();

    QStringList lines;
    Main::Action done;
};

// Puts the character's name where a text first says "[playername]".
QString withPlayerName(QString line);
