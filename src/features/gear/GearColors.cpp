/*
 * Lets the player dye hair and skin in two layers, and keeps text, figure and pickers in step. The
 * text is the record, with a decimal colour or null for a layer, as in "null|16711680". Picking
 * and resetting both go through setColors, which writes the text, dyes the figure and redraws the
 * pickers from the text.
 */
#include "features/gear/GearColors.h"

// The trays refer to the caller's own two texts, which must therefore outlive this part.
GearColors::GearColors(Screen& screen, TryOnFigure& figure, QString& hairColors, QString& skinColors)
    : ScreenPart(screen), figure(figure), trays{Tray{screen.clip["colorMC0"], hairColors, true},
                                                Tray{screen.clip["colorMC1"], skinColors, false}}
{
    for (const Tray& tray : trays) {
        for (int layer = 0; layer < 2; ++layer)
            pickers.emplace_back(tray.art.numbered("cPicker", layer + 1),
                                 [this, &tray, layer](QColor color) { pick(tray, layer, color); });
        onClick(tray.art["resetColor"], [this, &tray] { setColors(tray, "null|null"); });
    }
    showColors();
}

void GearColors::setVisible(bool visible)
{
    for (const Tray& tray : trays)
        tray.art.setVisible(visible);
}

void GearColors::pick(const Tray& tray, int layer, QColor color)
{
    const auto hasLayer = [layer](const Clip& hair) {
        return bool(hair.find("hair_color_" + QString::number(layer + 1)));
    };
    // The pick is refused before the text changes, so showColors can set the picker back from it.
    if (tray.isHair && std::ranges::none_of(figure.figure().find("head.hair").children(), hasLayer)) {
        showColors();
        return main.showMessage("This hair doesn't support coloring");
    }
    QStringList values = tray.colors.contains('|') ? tray.colors.split('|') : QStringList{"null", "null"};
    // rgb() has the alpha in its top byte, and the mask drops it: pure red becomes 16711680.
    values[layer] = QString::number(color.rgb() & 0xFFFFFF);
    setColors(tray, values.join('|'));
}

void GearColors::setColors(const Tray& tray, const QString& colors)
{
    tray.colors = colors;
    if (tray.isHair)
        figure.setHairColors(colors);
    else
        figure.setSkinColors(colors);
    showColors();
}

// Where nothing is dyed, the pot holds clear water.
void GearColors::showColors()
{
    constexpr QRgb water = 0xDCE9E4;
    // The pickers were made tray by tray and layer by layer, and this walk must keep that order.
    auto picker = pickers.begin();
    for (const Tray& tray : trays) {
        for (int layer = 0; layer < 2; ++layer, ++picker) {
            bool isDyed = false;
            // "null" isn't a number, so isDyed stays false and water is shown.
            const QRgb color = tray.colors.section('|', layer, layer).toUInt(&isDyed);
            picker->setColor(QColor::fromRgb(isDyed ? color : water));
            tray.art.numbered("cPicker", layer + 1)["txt"].setText(isDyed ? picker->hexValue() : "Undyed");
        }
    }
}
