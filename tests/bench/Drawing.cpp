// What a frame costs to draw.
#include "bench/Figure.h"
#include "platform/draw/Renderer.h"
#include "platform/text/Measure.h"
#include "platform/text/TextField.h"

#include <QPainter>

namespace {

constexpr QSize stageSize(Stage::width, Stage::height);
constexpr Stage::Quality usualQuality = Stage::Quality::Medium;

// Paints a rounded rectangle that darkens from the top left to the bottom right corner. What lies
// outside the rounding stays transparent; a radius of 0 fills the whole picture.
movie::PicturePtr picture(QSize size, QColor color, double cornerRadius)
{
    QImage image(size, QImage::Format_ARGB32_Premultiplied);
    // A new QImage has undefined pixels, which would otherwise show in the corners.
    image.fill(Qt::transparent);
    QLinearGradient shade(0, 0, size.width(), size.height());
    shade.setStops({{0, color}, {1, color.darker()}});
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(shade);
    painter.drawRoundedRect(image.rect(), cornerRadius, cornerRadius);
    painter.end();
    return std::make_shared<movie::Picture>(movie::Picture{image});
}

// A background, six fighters of 14 turning limbs each, and 60 plates with a text on each.
class BattleScene {
public:
    BattleScene()
    {
        root.add(Clip::of(picture(stageSize, Qt::darkGreen, 0)));
        std::vector<movie::PicturePtr> limbArt;
        for (int limb = 0; limb < limbsEach; ++limb)
            limbArt.push_back(picture({135, 135}, QColor::fromHsv(limb * 25, 200, 220), 50));
        // The 84 limbs share 14 pictures: limb 15 is part 1 of fighter 1 and shows picture 1.
        for (int limb = 0; limb < 6 * limbsEach; ++limb)
            limbs.push_back(root.add(Clip::of(limbArt[limb % limbsEach])));
        const movie::PicturePtr plateArt = picture({150, 44}, Qt::lightGray, 10);
        for (int plate = 0; plate < 60; ++plate) {
            plates.push_back(root.add(Clip::container()));
            plates.back().add(Clip::of(plateArt));
            plates.back().add(Clip::textField({.box = {10, 4, 130, 36}, .text = QString("HP %1").arg(plate * 137)}));
        }
        move();
    }

    // Places and angles follow from the frame number alone, so each run draws the same sequence of
    // pictures.
    void move()
    {
        ++frame;
        for (int index = 0; const Clip& limb : limbs) {
            // The index grows once the part is taken, so the rotation below uses the next one.
            // Limb 15 in frame 1 stands at 495, 330 and is turned by 3 + 16 * 17 + 0.5 = 275.5
            // degrees.
            const int fighter = index / limbsEach, part = index++ % limbsEach;
            limb.moveTo(160 + fighter * 290 + part % 3 * 45, 330 + part / 3 * 90);
            // The half keeps the angle off whole degrees, so no limb is ever upright or at a right
            // angle.
            limb.setRotation(frame * 3 + index * 17 + 0.5);
        }
        for (int index = 0; const Clip& plate : plates) {
            // Twelve plates make a row, three rows above and two below. Plate 36 starts the fourth
            // row, at 800 + 3 * 52 = 956. All slide right by up to 9 pixels and then jump back.
            plate.moveTo(20 + index % 12 * 156 + frame % 10, (index < 36 ? 20 : 800) + index / 12 * 52);
            ++index;
        }
    }

    const Clip root = Clip::container();

private:
    static constexpr int limbsEach = 14;
    std::vector<Clip> limbs, plates;
    int frame = 0;
};

// Draws a clip, then its children over it. Qt applies the left matrix of a product first, so a
// point passes through the clip's own matrix before its parent's. As setTransform replaces the
// painter's matrix, nothing has to be restored after a child.
void drawPlainly(QPainter& painter, const Clip& clip, const QTransform& parentMatrix)
{
    const QTransform matrix = clip.matrix() * parentMatrix;
    painter.setTransform(matrix);
    if (const TextField* field = TextField::of(clip))
        painter.drawText(field->settings().box, field->plainText());
    else if (clip.element()->picture)
        painter.drawImage(0, 0, clip.element()->picture->image);
    for (const Clip& child : clip.children())
        drawPlainly(painter, child, matrix);
}

} // namespace

FIGURE("battle-scene", kMillisecond)
{
    BattleScene scene;
    Renderer renderer;
    // Drawn once before the timing, so that what is prepared for a first picture isn't counted.
    renderer.render(scene.root, stageSize, usualQuality);
    for (auto _ : state) {
        scene.move();
        renderer.render(scene.root, stageSize, usualQuality);
    }
}

// With the hints that give it the same smooth edges.
FIGURE("battle-scene-plain", kMillisecond)
{
    BattleScene scene;
    // Never cleared, because the opaque background covers the whole stage in each frame.
    QImage canvas(stageSize, QImage::Format_ARGB32_Premultiplied);
    for (auto _ : state) {
        scene.move();
        QPainter painter(&canvas);
        painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
        painter.setFont(fontOf({}));
        drawPlainly(painter, scene.root, {});
    }
}

FIGURE("still-screen", kMillisecond)
{
    // Nothing moves between the pictures, so this is the cost of a frame that equals the one
    // before.
    const BattleScene scene;
    Renderer renderer;
    renderer.render(scene.root, stageSize, usualQuality);
    for (auto _ : state)
        renderer.render(scene.root, stageSize, usualQuality);
}
