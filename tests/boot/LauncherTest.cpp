/*
 * Starts the client against the test server and follows it from the launcher's screen to the
 * log-in. A test sets what the server has, calls launch() and judges by the launcher's label, the
 * stage's layers, the server's calls and hot/boot.log. launch() restarts the client but keeps its
 * storage, so a second one shows what was remembered or already downloaded.
 */
#include "app/tasks/EventHubState.h"
#include "boot/BootTest.h"
#include "boot/DesktopDevice.h"
#include "boot/TovinBoot.h"
#include "platform/movie/Swf.h"
#include "support/Impostor.h"

using testing::HasSubstr;

namespace {

class Launcher : public BootTest {
protected:
    void launch()
    {
        restart();
        client().launch();
        wait(500);
    }

    QString status() { return screen("TovinBoot").currentLabel(); }
    // A log-in with the launcher or the splash screen still there doesn't count.
    bool isAtLogIn()
    {
        return bool(screen("Managers.LoginManager")) && !screen("TovinBoot") && !screen("SplashScreen");
    }

    // Not compressed, so that a test can tamper with it.
    QByteArray packagedMovie()
    {
        // An SWF begins with eight bytes that are never compressed: the signature, the version and
        // the length of the unpacked file. Only the first letter tells whether the rest is packed,
        // so 'F' in its place and the inflated rest make a valid movie, and the length is right
        // already.
        const QByteArray packed = *files::read(inContent("app/Quillmoor.swf"));
        return 'F' + packed.mid(1, 7) + *bytes::inflate(packed.mid(8));
    }
    QByteArray withLayersExchanged(QByteArray movie)
    {
        // The third name keeps the two apart; without it both layers would end up with one name.
        // All three have eight letters, so the lengths stored in the movie stay true.
        return movie.replace("dialogue", "________").replace("loaderMC", "dialogue").replace("________", "loaderMC");
    }

    QStringList layers()
    {
        QStringList names;
        for (const Clip& layer : main().loader.parent().children())
            names << layer.name();
        return names;
    }
};

TEST_F(Launcher, TheFirstStartFetchesThePlacesOfMissionsAndTheSecondNone)
{
    launch();
    EXPECT_TRUE(isAtLogIn());
    const size_t fetched = server.calls("/assets/*").size();
    EXPECT_GT(fetched, 40);
    EXPECT_EQ(main().url("mission/mission_01.swf"), inStorage("hot/mission/mission_01.swf"));

    launch();
    EXPECT_TRUE(isAtLogIn());
    // These are fetched on each start, so the second launch may ask for them and for nothing else.
    const size_t posters = EventHubState.event_data["seasonal"].size(); // which every start asks for
    EXPECT_EQ(server.calls("/assets/*").size(), fetched + posters);
}

TEST_F(Launcher, FullScreenIsRememberedHoweverItWasChosen)
{
    const QString toggle = "panel.toggle_fullscreen";
    const auto isFull = [this] { return main().runtime.isFullScreen(); };
    launch();
    EXPECT_FALSE(isFull());
    press(Qt::Key_F11);
    EXPECT_TRUE(isFull());
    launch();
    EXPECT_TRUE(isFull());

    enterVillage();
    open("Panels.UI_Option");
    // The panel is open while the key turns full screen off, so its switch has to follow a change
    // it didn't make.
    press(Qt::Key_F11);
    wait(100);
    EXPECT_EQ(at(toggle).currentLabel(), "off");
    click(toggle);
    EXPECT_TRUE(isFull());
    press(Qt::Key_F11);
    launch();
    EXPECT_FALSE(isFull());
}

TEST_F(Launcher, ShowsWholePerCentsAndIgnoresTapsWhileItWorks)
{
    // Of 1000 bytes 999 arrive and the last is held. 99.9% is shown as 99%, so the display rounds
    // down and doesn't claim to be done too early.
    const Value last = serve("b.swf", "b");
    publish({serve("a.swf", QByteArray(999, 'a')), last});
    server.silent(addressOf(last));
    launch();
    EXPECT_EQ(status(), "downloading");
    EXPECT_EQ(text("percentTxt"), "99%");
    click(screen("TovinBoot"));
    // The tap on the screen didn't ask for the manifest again.
    EXPECT_EQ(server.calls(manifestPath).size(), 1);
}

TEST_F(Launcher, TheGameWaitsForTheServersWordAndATapAsksAgain)
{
    server.damage(manifestPath);
    launch();
    // Long enough to show that the launcher doesn't ask again by itself.
    wait(10'000);
    EXPECT_EQ(status(), "failed");
    EXPECT_EQ(server.calls(manifestPath).size(), 1);
    EXPECT_THAT(stored("hot/boot.log"), HasSubstr("GAGAL manifest bukan JSON\n"));

    // A broken connection gets a label of its own, apart from the unreadable answer before.
    server.breakConnection(manifestPath);
    click("btn_retry");
    wait(10'000);
    EXPECT_EQ(status(), "offline");
    // The game hasn't begun its own calls while the manifest is outstanding.
    EXPECT_TRUE(server.calls("SystemLogin.checkVersion").empty());

    publish(Value::list());
    click(screen("TovinBoot"));
    wait(500);
    EXPECT_TRUE(isAtLogIn());
}

TEST_F(Launcher, ADownloadThatFindsNoRoomSaysSo)
{
    // A claimed size of 1e15 bytes, more than the disk can hold. Room is judged by the manifest
    // before anything is fetched.
    publish(Value::list({serve("a.swf", "a").set("size", 1e15)}));
    launch();
    EXPECT_EQ(status(), "full");
    EXPECT_EQ(downloads(), 0);
    EXPECT_TRUE(canClick("btn_retry"));
}

TEST_F(Launcher, ABadCertificateIsNotTakenForABadNetwork)
{
    const Impostor impostor;
    Settings settings = main().runtime.settings;
    settings.server = impostor.url();
    // A second runtime and game beside the client's own, since the address of the server is part
    // of the settings.
    Runtime runtime(settings, nullptr);
    DesktopDevice device(runtime);
    Game game(runtime, client().registry);
    showScreen<TovinBoot>(game.loader, game)->init(device, {});
    // An ordinary call of the game meets the same certificate as the launcher's request, so both
    // ways of reporting it are covered.
    Call{.request = {"Bank.ask"}}.send(game);
    settle();
    EXPECT_EQ(status(), "untrusted");
    EXPECT_THAT(told(), testing::Contains("The server's certificate can't be trusted."));
}

TEST_F(Launcher, ADownloadedGameMovieLaysOutTheStage)
{
    // Taken before any download, as the order the packaged movie gives.
    const QStringList usual = layers();
    publish(Value::list());
    launch();
    EXPECT_EQ(layers(), usual);

    publish(Value::list({serve("Quillmoor.swf", withLayersExchanged(packagedMovie()))}));
    launch();
    EXPECT_TRUE(isAtLogIn());
    EXPECT_THAT(layers(), testing::ElementsAre("loader", "loaderMC", "toasts", "dialogue", "reconnect"));
}

TEST_F(Launcher, AnUnmarkedGameMovieIsPassedOverAndTheDownloadStays)
{
    const QStringList usual = layers();
    // Reading and writing the movie again loses the mark. Its layers are exchanged, so the usual
    // order below proves that it wasn't used.
    const QByteArray unmarked = swf::write(**swf::read(withLayersExchanged(packagedMovie()), "game"));
    publish({serve("Quillmoor.swf", unmarked), serve("items/a.swf", "a")});
    launch();
    EXPECT_TRUE(isAtLogIn());
    EXPECT_EQ(layers(), usual);
    EXPECT_EQ(stored("hot/items/a.swf"), "a");
}

TEST_F(Launcher, ABrokenGameMovieTakesTheDownloadWithItAndThePackagedOneStarts)
{
    // serve() reckons the digest from the broken bytes, so the update accepts the file and the
    // fault shows up when the movie is loaded.
    QByteArray broken = packagedMovie();
    broken.replace(broken.size() - 2, 2, "\xFF\xFF"); // in place of the end, a tag that isn't there
    publish({serve("Quillmoor.swf", broken), serve("items/a.swf", "a")});
    launch();
    EXPECT_TRUE(isAtLogIn());
    EXPECT_EQ(stored("hot/items/a.swf"), "missing");
    // The log has to show the downloaded movie failing first and the packaged one starting after
    // it.
    EXPECT_THAT(stored("hot/boot.log"), testing::ContainsRegex("muat hot .*game IO_ERROR .*muat bawaan .*game INIT"));
}

} // namespace
