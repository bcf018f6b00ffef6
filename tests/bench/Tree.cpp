// What the display tree costs without any drawing.
#include "bench/Figure.h"
#include "platform/display/Stage.h"
#include "platform/time/Clock.h"

namespace {

// Twenty frames, each of which turns a shape a little further.
movie::SpritePtr spinner()
{
    QPainterPath outline;
    outline.addRect(0, 0, 20, 20);
    movie::Track blade{std::make_shared<const movie::Shape>(std::vector<movie::Path>{{outline, Qt::black}}), "", 1, 20};
    for (int frame = 1; frame <= 20; ++frame)
        blade.keys.push_back({frame, QTransform().rotate(18 * frame)});
    return std::make_shared<const movie::Sprite>(movie::Sprite{.frames = 20, .tracks = {blade}});
}

} // namespace

FIGURE("tree-step", kMillisecond)
{
    Clock& clock = Clock::instance();
    clock.reset();
    Stage stage;
    const movie::SpritePtr art = spinner();
    for (int count = 0; count < 5000; ++count)
        stage.root.add(Clip::of(art)).gotoAndPlay(count % 20 + 1);
    for (auto _ : state)
        clock.advance(clock.untilNextDue());
}
