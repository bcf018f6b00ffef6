#pragma once

#include "platform/time/Scope.h"

// A button that shows a colour. A click opens a palette above all else on the stage ("colorPalette", with `swatches`
// and the entry `hex`), where a colour is picked, or typed as six hexadecimal digits.
class ColorPicker {
public:
    // The button's child `swatch` is tinted with the colour. `picked` hears of the player's choices only.
    ColorPicker(const Clip& button, std::function<void(QColor)> picked);
    ~ColorPicker();

    QColor color() const { return chosen; }
    QString hexValue() const; // "FF0000"
    void setColor(QColor color);

private:
    void open();
    void close();
    void pick(QColor color);

    const Clip button;
    const std::function<void(QColor)> picked;
    QColor chosen;
    Clip overlay;
    Scope scope, whileOpen;
};
