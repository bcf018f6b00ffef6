/*
 * Lets the player choose a colour from a palette that opens beside a button, by clicking a swatch
 * or typing six hex digits. open builds the overlay and puts its listeners in whileOpen, so close
 * can end them together without touching those on the button, which live in `scope`. Both ways of
 * choosing end in pick, which shows the colour on the button and then tells the owner.
 */
#include "platform/widgets/ColorPicker.h"

#include "build/Theme.h"
#include "platform/display/Stage.h"

namespace {

// Few enough to be hit with a thumb; the entry has all the others.
constexpr int hues[]{0, 28, 50, 95, 150, 185, 215, 270, 325};
constexpr int columns = std::size(hues) + 1, rows = 5, hexDigits = 6;
constexpr double cell = 52, margin = 12, entryHeight = 48, toEdge = 12;
// That is 544 by 344: ten columns and five rows of 52, the entry, and the margins around and
// between them.
constexpr QSizeF paletteSize(columns* cell + 2 * margin, rows* cell + entryHeight + 3 * margin);
const QColor ink(theme::ink), paper(theme::paper);

// Greys from white to black in the first column; then each hue from pale to dark, pure in the middle row.
QColor colorOfCell(int column, int row)
{
    if (column == 0)
        return QColor::fromHslF(0, 0, 1 - float(row) / (rows - 1)).rgb();
    // The lightness goes in sixths from 5/6 down to 1/6, leaving out white and black, which the
    // first column has. The middle row gets 1/2.
    return QColor::fromHslF(float(hues[column - 1]) / 360, 1, 1 - float(row + 1) / (rows + 1)).rgb();
}

QColor colorAt(QPointF inSwatches)
{
    // The far edge belongs to the last cell: 520 / 52 would be column 10, one too many.
    return colorOfCell(std::clamp(int(inSwatches.x() / cell), 0, columns - 1),
                       std::clamp(int(inSwatches.y() / cell), 0, rows - 1));
}

void drawInked(const Clip& clip, const QRectF& box, const QColor& fill, double line, double radius)
{
    clip.drawRect(box, ink, radius);
    // The inner radius shrinks with the box, so the line keeps its width round the corners.
    clip.drawRect(box.adjusted(line, line, -line, -line), fill, radius - line);
}

Clip makeSwatches()
{
    const Clip swatches = Clip::container("swatches");
    // Covers the gaps of 4 between the drawn cells too, which colorAt counts as part of a cell.
    swatches.drawRect({0, 0, columns * cell, rows * cell}, Qt::transparent);
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column)
            drawInked(swatches, {column * cell + 2, row * cell + 2, cell - 4, cell - 4}, colorOfCell(column, row), 3,
                      9);
    }
    swatches.moveTo(margin, entryHeight + 2 * margin);
    return swatches;
}

Clip makePalette(const QString& hexValue)
{
    const Clip palette = Clip::container("colorPalette");
    const QRectF entryBox(margin + 2, margin, 4 * cell - 4, entryHeight);
    drawInked(palette, QRectF({}, paletteSize), paper, 6, margin);
    drawInked(palette, entryBox, Qt::white, 3, 9);
    palette.add(makeSwatches());

    const Clip entry = palette.add(Clip::textField({.box = entryBox,
                                                    .format = {.size = 32, .align = Qt::AlignHCenter},
                                                    .text = hexValue,
                                                    .selectable = true,
                                                    .input = true,
                                                    .maxChars = hexDigits,
                                                    .middle = true}));
    entry.setName("hex");
    // With hex digits only, six characters are enough for the Change listener to know that the
    // number can be read.
    entry.allowCharacters("0-9A-Fa-f");
    return palette;
}

// Under the button, or else above it, and always on the stage; away from the middle, where what is coloured stands.
QPointF placeBeside(const QRectF& button)
{
    const bool fitsBelow = button.bottom() + paletteSize.height() <= Stage::height;
    // A button in the left half lines up with the palette's right edge, one in the right half with
    // its left edge, so the palette reaches outwards until the clamp stops it.
    const double left = button.center().x() < Stage::width / 2 ? button.right() - paletteSize.width() : button.left();
    return {std::clamp(left, toEdge, Stage::width - paletteSize.width() - toEdge),
            std::max(fitsBelow ? button.bottom() : button.top() - paletteSize.height(), 0.0)};
}

} // namespace

ColorPicker::ColorPicker(const Clip& button, std::function<void(QColor)> picked)
    : button(button), picked(std::move(picked))
{
    // Sets the first colour without calling `picked`.
    setColor(Qt::black);
    scope.on(button, Event::Click, [this](Event&) { open(); });
    scope.on(button, Event::RemovedFromStage, [this](Event&) { close(); });
}

ColorPicker::~ColorPicker()
{
    close();
}

QString ColorPicker::hexValue() const
{
    // The name has the form #rrggbb; the sign is cut off.
    return chosen.name().mid(1).toUpper();
}

void ColorPicker::setColor(QColor color)
{
    chosen = color;
    button["swatch"].tint(color);
}

void ColorPicker::open()
{
    // An overlay that is still open would otherwise stay on the stage when the handle to it is
    // replaced.
    close();
    const Clip root = Stage::current().root;
    overlay = root.add(Clip::container());
    const Clip backdrop = overlay.add(Clip::container());
    backdrop.drawRect({0, 0, Stage::width, Stage::height}, Qt::transparent);
    const Clip palette = overlay.add(makePalette(hexValue()));
    const QPointF place = placeBeside(button.boundsIn(root));
    palette.moveTo(place.x(), place.y());

    whileOpen.on(backdrop, Event::Press, [this](Event&) { close(); });
    whileOpen.on(palette["hex"], Event::Enter, [this](Event&) { close(); });
    whileOpen.on(palette["hex"], Event::Change, [this](Event& event) {
        // A shorter entry changes nothing, and a full one is picked while the palette stays open
        // for further typing.
        if (const QString digits = event.target.text(); digits.size() == hexDigits)
            pick(QColor(QRgb(digits.toUInt(nullptr, 16))));
    });
    whileOpen.on(palette["swatches"], Event::Click, [this](Event& event) {
        // The colour is read while the swatches are still in place. pick comes last because the
        // owner may destroy this picker in it.
        const QColor color = colorAt(event.current.fromStage(event.stagePoint));
        close();
        pick(color);
    });
}

void ColorPicker::close()
{
    // The listeners go before the clips, so removing the overlay can't call them. open and the
    // destructor also come here when nothing is open.
    whileOpen.clear();
    std::exchange(overlay, {}).removeFromParent();
}

void ColorPicker::pick(QColor color)
{
    // Must come before the call, after which no member may be touched.
    setColor(color);
    const auto tell = picked; // which may destroy this picker
    tell(color);
}
