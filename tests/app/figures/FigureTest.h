// A stage, a dressed player, and the compiled figures and assets.
#pragma once

#include "Storage/StorageTest.h"
#include "app/figures/OutfitManager.h"
#include "platform/ErrorLog.h"
#include "platform/display/Stage.h"
#include "platform/movie/Swf.h"
#include "platform/time/Clock.h"
#include "support/Checkout.h"
#include "support/Waiting.h"

// Base of the tests that dress figures. Loads go through the shared LoadQueue, which is pointed at
// the checkout's assets here and reset afterwards.
class FigureTest : public StorageTest {
protected:
    FigureTest()
    {
        Character.character_weapon = "wpn_01";
        Character.character_back_item = "back_01";
        Character.character_set = "set_01_%s";
        Character.character_hair = "hair_01_%s";
        Character.character_face = "face_01_%s";
        Character.character_color_hair = Character.character_color_skin = "null|null";
        // Notes the paths in the order of the requests, so that tests can tell what was asked for,
        // even if the file doesn't exist.
        LoadQueue::setResolver([this](const QString& path) {
            requested << path;
            return inContent("server/assets/" + path);
        });
    }

    ~FigureTest() override
    {
        EXPECT_EQ(errors.take(), QStringList());
        // The resolver holds this object's address and would outlive it in the static queue.
        LoadQueue::reset();
    }

    static Clip create(const QString& path, const QString& className)
    {
        const Result<movie::MoviePtr> movie = swf::readFile(inContent(path));
        EXPECT_TRUE(movie) << movie.error().toStdString();
        // An unreadable movie fails the test but returns an empty clip instead of dereferencing
        // the error.
        return movie ? Clip::of(**movie, className) : Clip();
    }

    static Clip create(const QString& className) { return create("app/game/" + className + ".swf", className); }

    static void awaitLoads()
    {
        ASSERT_TRUE(handleEventsUntil([] {
            // Advancing by 0 runs what is due without letting time pass.
            Clock::instance().advance(0);
            return LoadQueue::named("assets").isIdle();
        }));
    }

    Stage stage;
    ErrorLog errors;
    QStringList requested;
};
