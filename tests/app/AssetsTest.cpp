// What the game fetches by path: assets, the movies of external panels, music.
#include "platform/io/Fetch.h"
#include "platform/io/Files.h"
#include "platform/io/LoadQueue.h"
#include "platform/movie/Swf.h"
#include "support/GameTest.h"

using testing::ElementsAre;

namespace {

// A screen around the content of a loaded movie, with nothing of its own, so that these tests see
// only the loading.
struct ExternalProbe : Screen {
    ExternalProbe(Main& main, Clip content) : Screen(main, content) {}
};

class Assets : public GameTest {
protected:
    Assets()
    {
        // Downloads go to the test's own server, whose calls can be counted, held back or spoilt.
        Character.cdn = server.url() + "/assets/";
        // Both panels get the same packaged movie, so a test tells them apart by the name of the
        // screen and not by its content.
        for (const QString name : {"One", "Two"}) {
            client().registry.standIn<ExternalProbe>(name);
            answer("/assets/swfpanels/" + name + ".swf", Value::bytes(*files::read(inContent("app/game/gold.swf"))));
        }
    }

    // Where a download of this path is kept. An update lies in the same storage, under "hot/"
    // before the path.
    QString stored(const QString& path) { return main().runtime.settings.storageFolder() + "/" + path; }
};

TEST_F(Assets, AnUpdateComesBeforeThePackageAndThePackageBeforeADownload)
{
    const QString path = "sounds/click.mp3";
    // All three sources are filled one after the other, the weakest first: the download is already
    // there when the package wins, and both are there when the update wins.
    files::write(stored(path), "downloaded");
    EXPECT_EQ(main().url(path), main().runtime.settings.applicationFolder + "/" + path);
    files::write(stored("hot/" + path), "update");
    EXPECT_EQ(main().url("app-storage:/" + path), stored("hot/" + path));
    // A full address passes through unchanged.
    EXPECT_EQ(main().url("https://example.org/a.swf"), "https://example.org/a.swf");
}

TEST_F(Assets, WhatComesFromTheServerIsStoredForTheNextTime)
{
    const QString path = "items/wpn_01.swf";
    // The first request is answered at once with the remote address, and the same call starts the
    // download. Only after that has settled does the path lead to the stored file.
    EXPECT_EQ(main().url(path), Character.cdn + path);
    settle();
    EXPECT_EQ(main().url(path), stored(path));
    EXPECT_EQ(*files::read(stored(path)), *files::read(inContent("server/assets/" + path)));
}

TEST_F(Assets, WhatIsShownIsStoredFromTheSameDownload)
{
    const QString path = "items/wpn_01.swf";
    // Two queues ask for one path before either has an answer. The single call on the server shows
    // that they share the download, and that storing the file doesn't fetch it a second time.
    std::array<LoadQueue, 2> slots;
    for (LoadQueue& slot : slots)
        slot.add({path}, [](const Loaded& loaded) { EXPECT_TRUE(loaded.ok()); });
    settle();
    EXPECT_EQ(server.calls("/assets/" + path).size(), 1);
    EXPECT_EQ(main().url(path), stored(path));
}

TEST_F(Assets, WhatIsStoredAndCannotBeReadIsLoadedAnew)
{
    const QString path = "items/wpn_01.swf";
    const QByteArray whole = *files::read(inContent("server/assets/" + path));
    Fetch::takeTurns(false); // as in play
    // An empty file, half a file, and one of the right length filled with zeros, which a
    // comparison of sizes would let through.
    for (const QByteArray& damaged : {QByteArray(), whole.left(whole.size() / 2), QByteArray(whole.size(), 0)}) {
        files::write(stored(path), damaged);
        LoadQueue queue;
        // Several loads meet the same damaged file at once. Each must succeed, and the file must
        // end up whole, not mixed from several repairs.
        for (int enemy = 0; enemy < 3; ++enemy)
            queue.add({path}, [](const Loaded& loaded) { EXPECT_TRUE(loaded.ok()) << loaded.error.toStdString(); });
        settle();
        EXPECT_EQ(*files::read(stored(path)), whole);
    }

    // Where the server can't help, the load ends, and the file stays: perhaps only the moment was to blame.
    files::write(stored("items/unknown.swf"), "damaged");
    LoadQueue queue;
    queue.add({"items/unknown.swf"}, [](const Loaded& loaded) { EXPECT_FALSE(loaded.ok()); });
    settle();
    EXPECT_TRUE(queue.isIdle());
    EXPECT_TRUE(files::read(stored("items/unknown.swf")));
}

TEST_F(Assets, ADownloadThatIsCutOffLeavesNothingAndIsTriedAgain)
{
    const QString path = "items/wpn_01.swf";
    server.breakConnection("/assets/" + path);
    main().url(path);
    wait(10'000);
    // A partial file must not stay behind: the next request would find it in the storage and take
    // it for the finished download.
    EXPECT_FALSE(QFile::exists(stored(path)));
    server.restoreAll();
    main().url(path);
    settle();
    EXPECT_TRUE(QFile::exists(stored(path)));
}

TEST_F(Assets, WhatIsNotWhatItsNameSaysIsNotStored)
{
    // The answer succeeds but is a web page, as a network with a login page would send for any
    // address. Only the content can give it away.
    answer("/assets/*", "<html>Log in to our network</html>");
    for (const char* path : {"items/a.swf", "sounds/a.mp3", "events/a.png", "apk_update.log"})
        main().url(path);
    settle();
    // The storage folder itself is listed, so even an empty "items" or "sounds" folder left by a
    // refused download would fail here.
    EXPECT_THAT(QDir(stored("")).entryList(QDir::AllEntries | QDir::NoDotAndDotDot), ElementsAre());

    // The same path is asked for again, now with real music behind it: a refusal must not be
    // remembered against the path.
    answer("/assets/*", Value::bytes(*files::read(inContent("app/sounds/click.mp3"))));
    main().url("sounds/a.mp3");
    settle();
    EXPECT_TRUE(QFile::exists(stored("sounds/a.mp3")));
}

TEST_F(Assets, NoPathLeavesTheStorageOrEntersTheLaunchersFolder)
{
    // The server has a valid movie for every address, so an empty answer or an empty storage can
    // only come from the check of the path.
    answer("/*", Value::bytes(*files::read(inContent("app/game/gold.swf"))));
    // Besides plain steps upwards, these hide them in backslashes or percent codes, or carry
    // characters that mean something else in an address.
    for (const char* path : {"../a.swf", "items/../../a.swf", "/etc/hostname", "file:a.swf", "..\\a.swf",
                             "pets/%2e%2e/a.swf", "pets/a?.swf", "pets/a#.swf"})
        EXPECT_EQ(main().url(path), "") << path;
    // A download stored under "hot" would later pass for an update and win over the package. The
    // spelling in capitals counts too, because some file systems don't tell the two apart.
    for (const char* path : {"hot/a.swf", "HOT/a.swf", "./hot/a.swf", "app-storage:/hot/a.swf"})
        main().url(path);
    settle();
    EXPECT_THAT(QDir(stored("")).entryList(QDir::AllEntries | QDir::NoDotAndDotDot), ElementsAre());
}

TEST_F(Assets, OfTwoQuickRequestsForAPanelOnlyTheLastOpens)
{
    main().loadExternalSwfPanel("One");
    main().loadExternalSwfPanel("Two");
    settle();
    ASSERT_EQ(screens().size(), 1);
    EXPECT_TRUE(screen("Two").find("txt"));
}

TEST_F(Assets, APanelWhoseMovieFailsSaysSoAndLeavesTheOpenOne)
{
    open("One");
    // The movie is spoilt only after One has opened, so the failure meets a panel that is already
    // standing.
    server.damage("/assets/swfpanels/Two.swf");
    open("Two");
    EXPECT_THAT(told(), ElementsAre("This screen couldn't be loaded. Please try again."));
    EXPECT_THAT(takeErrors(), ElementsAre(testing::Truly([](const QString& error) {
                    return error.contains("Two.swf");
                }))); // which fails the tour
    EXPECT_FALSE(screen("Two"));
    EXPECT_TRUE(screen("One"));
    // The failed load must not have taken the place of One as the current panel, or this call
    // would have nothing to close.
    main().removeExternalSwfPanel();
    EXPECT_FALSE(screen("One"));
}

TEST_F(Assets, AnUpdateReplacesOneOfOurMoviesOnlyIfItBearsTheMark)
{
    const QString path = "swfpanels/WelcomeLogin.swf";
    const QString packaged = main().url(path);
    // The first is the packaged movie itself, read and written anew, which loses the mark though
    // the content is the same. The second is no more than the first three bytes of a compressed
    // movie.
    for (const QByteArray& foreign : {swf::write(**swf::readFile(packaged)), QByteArray("ZWS")}) {
        files::write(stored("hot/" + path), foreign);
        EXPECT_EQ(main().url(path), packaged);
        files::write(stored("hot/items/wpn_01.swf"), foreign); // a mere picture may be anybody's
        EXPECT_EQ(main().url("items/wpn_01.swf"), stored("hot/items/wpn_01.swf"));
    }
    // A byte for byte copy of the packaged file still bears the mark, so now the update is taken.
    files::write(stored("hot/" + path), *files::read(packaged));
    EXPECT_EQ(main().url(path), stored("hot/" + path));
}

TEST_F(Assets, ASlowPanelShowsItsProgressUntilItComesOrIsCalledOff)
{
    const Clip overlay = main().loader.parent()["loaderMC"];
    client().registry.standIn<ExternalProbe>("Slow");
    server.silent("/assets/swfpanels/Slow.swf");
    // The wait ends in two ways: another panel calls it off, or the answer arrives. The overlay
    // must be gone after both.
    for (const auto& end : {std::function([&] { open("One"); }), std::function([&] { server.releaseHeldCalls(); })}) {
        main().loadExternalSwfPanel("Slow");
        wait(200);
        // A quick load shows no overlay at all: it is still missing after 200 ms and there after
        // 500.
        EXPECT_EQ(overlay.childCount(), 0);
        wait(300);
        EXPECT_EQ(overlay.childAt(0).find("bg.percentTxt").text(), "0%");
        end();
        settle();
        EXPECT_EQ(overlay.childCount(), 0);
    }
    // Only the second round counts, since the load that was called off in the first reports
    // nothing.
    EXPECT_EQ(takeErrors().size(), 1); // the server has no such movie
}

TEST_F(Assets, MusicLoadsAndPlaysOnlyWhenItIsSwitchedOn)
{
    const Sound& sound = main().runtime.sound;
    main().startBgm();
    // With music switched off the track isn't even loaded, which saves the download.
    EXPECT_FALSE(sound.has("xmas"));

    main().bgm_enabled = true;
    main().startBgm();
    settle();
    EXPECT_TRUE(sound.isPlaying("xmas"));
    // Going back and forth shows that a former track is paused and can be taken up again, and that
    // two tracks don't play together.
    for (const auto& [next, former] : {std::pair("battle", "xmas"), {"xmas", "battle"}, {"battle", "xmas"}}) {
        main().stopAllBgm();
        main().startBgm(next);
        settle();
        EXPECT_TRUE(sound.isPlaying(next));
        EXPECT_TRUE(sound.isPaused(former));
    }
    main().logout();
    EXPECT_FALSE(sound.isPlaying("battle"));
}

} // namespace
