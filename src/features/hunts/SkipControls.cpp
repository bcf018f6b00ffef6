#include "features/hunts/SkipControls.h"

#include "platform/display/Stage.h"

namespace {

struct Shades {
    QRgb top, bottom;
};
constexpr Shades skipOrange{0xFFB347, 0xCC6600}, stepGrey{0xDDDDDD, 0x999999}, cancelGrey{0xCCCCCC, 0x888888};
constexpr QRgb skipInk = 0x3A2600, skipHeading = 0x5A2E00, skipPaper = 0xF3E3C0;
constexpr QSizeF skipBoxSize{470, 300};
constexpr double skipBoxScale = 1.7; // so that its small print can be read on a stage 1920 wide

QColor atOpacity(QColor color, float opacity)
{
    color.setAlphaF(opacity);
    return color;
}

DropShadow skShadow(float distance, float blur)
{
    return {.color = atOpacity(Qt::black, 0.6f), .blurX = blur, .blurY = blur, .distance = distance, .angle = 60};
}

Clip skBox(const QString& name, QSizeF size, double corner, const QBrush& fill, const movie::Stroke& border)
{
    QPainterPath outline;
    outline.addRoundedRect(QRectF({}, size), corner, corner);
    const Clip box = Clip::container(name);
    box.draw({outline, fill, border});
    return box;
}

Clip skLabel(const QString& name, const QString& text, int size, QColor color, bool isBold, const QRectF& place)
{
    const Clip label = Clip::textField(
        {.box = place,
         .format = {.weight = isBold ? 700 : 400, .size = double(size), .color = color, .align = Qt::AlignHCenter},
         .text = text,
         .multiline = true,
         .wrap = true,
         .middle = true,
         .shrinks = true});
    label.setName(name);
    label.setPointerEnabled(false);
    return label;
}

Clip skMakeButton(const QString& name, const QString& title, const QRectF& place, Shades shades,
                  bool hasSubtitle = false)
{
    const double width = place.width(), height = place.height();
    QLinearGradient fill(0, 0, 0, height);
    fill.setStops({{0, shades.top}, {1, shades.bottom}});
    const Clip button = skBox(name, place.size(), std::min(24.0, height / 2), fill, {atOpacity(skipInk, 0.9f), 3});
    const auto write = [&](const QString& field, const QString& text, int size, QRgb color, double top, double bottom) {
        button.add(skLabel(field, text, size, color, true, {0, height * top, width, height * (bottom - top)}))
            .setFilters({Glow{.color = Qt::black, .blurX = 3, .blurY = 3}});
    };
    write("txt", title, qRound(height * (hasSubtitle ? 0.4 : 0.46)), 0xFFFFFF, 0, hasSubtitle ? 0.6 : 1);
    if (hasSubtitle)
        write("subTxt", {}, std::max(11, qRound(height * 0.24)), 0xFFF3C0, 0.5, 0.9);
    button.moveTo(place.x(), place.y());
    lightSkipButton(button, false);
    return button;
}

} // namespace

Clip drawSkipButton()
{
    return skMakeButton("skBtn", "SKIP", {{}, skipButtonSize}, skipOrange, true);
}

Clip drawSkipPopup(const Clip& screen)
{
    const QRectF stage(screen.fromStage({}), screen.fromStage({Stage::width, Stage::height}));
    const Clip layer = screen.add(Clip::container("skPop"));
    layer.drawRect(stage, atOpacity(Qt::black, 0.55f));

    const Clip box = layer.add(Clip::container("skBox"));
    const QSizeF size = skipBoxSize * skipBoxScale;
    box.setScale(skipBoxScale);
    box.moveTo(stage.center().x() - size.width() / 2, stage.center().y() - size.height() / 2);
    box.add(skBox({}, skipBoxSize, 26, QColor(skipPaper), {skipInk, 4})).setFilters({skShadow(4, 10)});
    box.add(skLabel({}, "Skip Battle", 26, skipHeading, true, {20, 14, 430, 40}));
    box.add(skLabel("bodyTxt", {}, 15, skipInk, false, {20, 56, 430, 96}));
    box.add(skMakeButton("skMinus", "-", {126, 162, 54, 46}, stepGrey));
    box.add(skLabel("skCountTxt", {}, 26, skipHeading, true, {180, 162, 110, 46}));
    box.add(skMakeButton("skPlus", "+", {290, 162, 54, 46}, stepGrey));
    box.add(skMakeButton("skGo", {}, {35, 226, 190, 52}, skipOrange));
    box.add(skMakeButton("skCancel", "Cancel", {245, 226, 190, 52}, cancelGrey));
    return layer;
}

void lightSkipButton(const Clip& button, bool isUnderPointer)
{
    Filters filters{skShadow(2, 4)};
    if (isUnderPointer)
        filters.push_back(Glow{.color = QRgb(0xFFD45C), .blurX = 12, .blurY = 12});
    button.setFilters(filters);
}
