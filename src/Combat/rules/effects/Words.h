#pragma once

#include <QString>

#include <optional>

namespace combat {

// How a text over a fighter's head is written: on the stage, and in what the server of a live battle sends.
struct Words {
    QString text;
    bool isHealing = false; // written in the colour of healing unless it has one of its own
    bool isItalic = false;
    std::optional<quint32> color; // 0xRRGGBB
};

constexpr quint32 buffGreen = 0x00ff00, debuffRed = 0xff0000;

// Of a healing text only the number is left.
Words wordsOf(const QString& text);

} // namespace combat
