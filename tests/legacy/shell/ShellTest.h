// The started shell: its document, a loader and signatures that can be read.
#pragma once

#include "legacy/client/link/Account.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/support/ClientTest.h"
#include "legacy/support/Document.h"

// Members are initialised in the order they stand, before the constructor's body runs: the loader
// and the indicator exist when they are handed to Outside, and documentMovie must stay above
// document, which is shown from its root.
struct ShellTest : ClientTest {
    // It notes what it is asked for, and brings it in the next instant, but for what is `lost`.
    struct Loader : legacy::Preloader {
        explicit Loader(ShellTest& test) : test(test) {}
        void loadSwf(const QStringList& paths, const Done& done, const QString& message) override
        {
            // The message, if there is one, ends the logged line after the paths.
            test.tell("load", message.isEmpty() ? paths : paths + QStringList(message));
            legacy::LoadedMovies movies;
            // A lost path is left out of the answer altogether. A known one brings the same movie
            // at every load, others a new empty one.
            for (const QString& path : paths)
                if (!lost.contains(path))
                    movies[path] = known.contains(path) ? known[path] : std::make_shared<legacy::LoadedMovie>();
            isBusy = true;
            // The answer is put off by a millisecond of the test's clock, so the caller sees a
            // loader at work until awaitLoads(). The lambda copies the movies and the callback,
            // since the arguments are gone by then.
            test.scope.after(1, [=, this] {
                // Cleared before the callback, which can therefore find the loader idle and start
                // the next load.
                isBusy = false;
                done(movies);
            });
        }
        void loadSwfByVersion(const std::vector<Versioned>& movies, const Done& done, const QString& message) override
        {
            QStringList paths;
            for (const Versioned& movie : movies)
                paths << movie.path;
            // Just the paths go on; the versions appear neither in the log nor in the answer.
            loadSwf(paths, done, message);
        }
        bool isLoading() const override { return isBusy; }

        ShellTest& test;
        legacy::LoadedMovies known; // the others are empty
        QStringList lost;
        bool isBusy = false;
    };
    struct Popups : PopupMovie {
        using PopupMovie::PopupMovie;
        // The callback isn't called, so what waits for the end of the level-up stays undone.
        void showLevelUp(const Done&) override { test.tell("showLevelUp", {}); }
    };
    struct Indicator : legacy::RequestIndicator {
        void show() override { isShown = true; }
        void hide() override { isShown = false; }
        bool isShown = false;
    };
    // Signs with the text itself.
    struct Signer : legacy::ClientLibrary {
        // Expected signatures can be written by hand: key "key" and text "5" give "key<5>".
        QString getHash(const QString& key, const QString& text) const override { return key + "<" + text + ">"; }
        QString getArrayHash(const QString& key, const Value& list) const override
        {
            return getHash(key, list.toString());
        }
        QString generateHash(const QString& first, const QString& second) const override { return first + second; }
        QString loginSignature() const override { return "signed in"; }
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

    void logIn(unsigned accountType = legacy::Account::PREMIUM)
    {
        // The same form the signer gives for the four account values joined by commas; a type of 2
        // would make it "key<12,2,500,key>".
        const QString signature = QString("key<12,%1,500,key>").arg(accountType);
        EXPECT_TRUE(the<legacy::Account>().setupAccount({12, accountType, 500, "key"}, signature));
    }
    // One millisecond is just the delay of the loader. A load begun by an answer needs a further
    // call.
    void awaitLoads() { clock.advance(1); }
    void awaitReplies() { EXPECT_TRUE(awaitErrands()); }

    const std::shared_ptr<Loader> loader = std::make_shared<Loader>(*this);
    const std::shared_ptr<Indicator> indicator = std::make_shared<Indicator>();
    const movie::MoviePtr documentMovie = documents::document();
    const Clip document = show(documentMovie->root);
};
