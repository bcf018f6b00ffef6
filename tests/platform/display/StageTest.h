// A fresh Stage and Clock, a few lines of art, and a hand to play with.
#pragma once

#include "platform/ErrorLog.h"
#include "platform/display/Stage.h"
#include "platform/time/Clock.h"
#include "platform/time/Scope.h"
#include "support/Printers.h"

#include <gmock/gmock.h>

namespace sketch {

inline movie::ShapePtr rect(QRectF bounds)
{
    QPainterPath outline;
    outline.addRect(bounds);
    return std::make_shared<const movie::Shape>(std::vector<movie::Path>{{outline, Qt::black}});
}

inline movie::Track track(const QString& name, movie::Definition definition, int first = 1, int last = 1)
{
    return {std::move(definition), name, first, last, {{first}}};
}

inline movie::SpritePtr sprite(movie::Sprite art)
{
    return std::make_shared<const movie::Sprite>(std::move(art));
}

// A clip of one frame that shows a rectangle.
inline movie::SpritePtr plate(QRectF bounds = {0, 0, 100, 100})
{
    return sprite({.tracks = {track("", rect(bounds))}});
}

} // namespace sketch

// A test fails on an error that it hasn't taken from `errors`.
struct StageTest : testing::Test {
    using Log = std::vector<std::string>;

    StageTest() { clock.reset(); }
    void TearDown() override { EXPECT_THAT(errors.take(), testing::IsEmpty()); }

    Clip show(const movie::Definition& art, const Clip& parent = {}) const
    {
        return (parent ? parent : stage.root).add(Clip::of(art));
    }
    void frames(int count) { clock.advance(25 * count); }
    void click(QPointF point)
    {
        stage.pointerPressed(point);
        stage.pointerReleased(point);
    }

    // Serves as an action and as a listener.
    auto note(const std::string& what)
    {
        return [this, what](auto&...) { log.push_back(what); };
    }
    Log heard() { return std::exchange(log, {}); }

    ErrorLog errors;
    Clock& clock = Clock::instance();
    Stage stage;
    Scope scope;
    Log log;
};
