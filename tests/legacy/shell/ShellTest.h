// The started shell: its document, a loader and signatures that can be read.
#pragma once

#include "legacy/client/link/Account.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/data/Timeline.h"
#include "legacy/support/ClientTest.h"

struct ShellTest : ClientTest {
    // It notes what it is asked for, and brings it in the next instant, but for what is `lost`.
    struct Loader : legacy::Preloader {
        explicit Loader(ShellTest& test) : test(test) {}
        void loadSwf(const QStringList& paths, const Done& done, const QString& message) override
        {
            test.tell("load", message.isEmpty() ? paths : paths + QStringList(message));
            legacy::LoadedMovies movies;
            for (const QString& path : paths)
                if (!lost.contains(path))
                    movies[path] = std::make_shared<legacy::LoadedMovie>();
            isBusy = true;
            test.scope.after(1, [=, this] {
                isBusy = false;
                done(movies);
            });
        }
        bool isLoading() const override { return isBusy; }

        ShellTest& test;
        QStringList lost;
        bool isBusy = false;
    };
    struct Popups : PopupMovie {
        using PopupMovie::PopupMovie;
        void showLevelUp(const Done&) override { test.tell("showLevelUp", {}); }
    };
    struct Indicator : legacy::RequestIndicator {
        void show() override { isShown = true; }
        void hide() override { isShown = false; }
        bool isShown = false;
    };
    // Signs with the text itself.
    struct Signer : legacy::ClientLibrary {
        QString getHash(const QString& key, const QString& text) const override { return key + "<" + text + ">"; }
        QString getArrayHash(const QString& key, const Value& list) const override
        {
            return getHash(key, list.toString());
        }
        QString generateHash(const QString& first, const QString& second) const override { return first + second; }
    };

    ShellTest()
    {
        legacy::Outside& outside = the<legacy::Outside>();
        outside.preloader = loader;
        outside.popup = std::make_shared<Popups>(*this);
        outside.amfLoader = indicator;
        outside.client = std::make_shared<Signer>();
        the<legacy::Shell>().setMainMc(document);
        heard();
    }

    void logIn()
    {
        EXPECT_TRUE(
            the<legacy::Account>().setupAccount({12, legacy::Account::PREMIUM, 500, "key"}, "key<12,2,500,key>"));
    }
    void awaitLoads() { clock.advance(1); }
    void awaitReplies() { EXPECT_TRUE(awaitErrands()); }

    static movie::SpritePtr screens()
    {
        using legacy::Timeline;
        movie::Sprite art;
        for (const char* screen : {Timeline::LOGIN, Timeline::SELCHAR, Timeline::INIT, Timeline::MAP, Timeline::BATTLE,
                                   Timeline::PANEL, Timeline::ENGAGE, Timeline::MAP_MISSION})
            art.labels.push_back({screen, ++art.frames});
        return sketch::sprite(std::move(art));
    }

    const std::shared_ptr<Loader> loader = std::make_shared<Loader>(*this);
    const std::shared_ptr<Indicator> indicator = std::make_shared<Indicator>();
    const Clip document = show(screens());
};
