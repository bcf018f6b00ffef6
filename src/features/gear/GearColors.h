#pragma once

#include "app/kit/TryOnFigure.h"
#include "platform/widgets/ColorPicker.h"

#include <list>

// The dye trays for hair (`colorMC0`) and skin (`colorMC1`). They colour the figure, and write into the two texts.
class GearColors : public ScreenPart {
public:
    GearColors(Screen& screen, TryOnFigure& figure, QString& hairColors, QString& skinColors);

    void setVisible(bool visible);

private:
    struct Tray {
        Clip art;
        QString& colors;
        bool isHair;
    };

    void onDestroy() override { pickers.clear(); }
    void pick(const Tray& tray, int layer, QColor color);
    void setColors(const Tray& tray, const QString& colors);
    void showColors();

    TryOnFigure& figure;
    const std::array<Tray, 2> trays;
    std::list<ColorPicker> pickers; // two to a tray
};
