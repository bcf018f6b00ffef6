/*
 * Runs the program's start against a scripted server and reads the outcome from the splash screen,
 * the open screens, the options and the storage folder. Most tests make a whole start; the picture
 * and wipe tasks are also run alone with a RecordedSplash, which shows the order of their reports.
 * Answers and faults have to be set before the start that is to meet them. Time passes through
 * wait(), so delays can be checked to the millisecond.
 */
#include "app/host/Options.h"
#include "app/tasks/EventHubState.h"
#include "app/tasks/ImageDownloadTask.h"
#include "app/tasks/StorageDeleteTask.h"
#include "platform/data/Bytes.h"
#include "platform/io/Files.h"
#include "platform/movie/Swf.h"
#include "platform/time/Clock.h"
#include "support/GameTest.h"

#include <QBuffer>

using testing::ElementsAre;

namespace {

class StartUp : public GameTest {
protected:
    QString status() { return text("progressBar.titleTxt"); }
    QString percent() { return text("progressBar.percentTxt"); }
    bool isAtLogIn() { return screen("Managers.LoginManager") && !screen("SplashScreen"); }
    QString inStorage(const QString& path) { return main().runtime.settings.storageFolder() + '/' + path; }

    // A start on top of an earlier one: the client is replaced first, while the scripted server
    // keeps its answers and its record of calls.
    void startAgain()
    {
        restart();
        startUp();
    }
};

TEST_F(StartUp, LearnsWhatTheRunNeedsAndOpensTheLogIn)
{
    server.setCharacter(Value::record({{"name_color", "#00ff00"}}));
    client().startGame();
    // The log-in opens 200 ms after the start. At 199 the bar is already full, but the splash
    // screen still stands.
    wait(199);
    EXPECT_EQ(percent(), "100%");
    EXPECT_FALSE(isAtLogIn());
    wait(1);
    EXPECT_TRUE(isAtLogIn());
    EXPECT_THAT(server.calls("SystemLogin.checkVersion"), ElementsAre(Value::list({"1.1.10"})));
    EXPECT_EQ(Character.cdn, server.url() + "/assets/");
    EXPECT_EQ(Character.rgb_data["1"], "#00ff00");
    EXPECT_TRUE(EventHubState.event_data.has("seasonal"));
}

TEST_F(StartUp, GoesOnWithoutWhatTheLaterTasksFailToGet)
{
    // Three kinds of failure at once: a refused file, an answer that is a list with a bare number,
    // and a lost connection.
    server.refuse("/game_data/*", "Gone", 404);
    server.answer("/api/id-custom-color", "[1]");
    server.breakConnection("EventsService.get");
    client().startGame();
    settle();
    EXPECT_EQ(status(), "Unable to get event images.");
    EXPECT_EQ(percent(), "83%");

    // The server is well again before the pause ends, yet the events are not asked for a second
    // time and stay empty. The start simply goes on to the log-in.
    server.restoreAll();
    wait(6000);
    EXPECT_TRUE(isAtLogIn());
    EXPECT_EQ(server.calls("EventsService.get").size(), 1);
    EXPECT_TRUE(EventHubState.event_data.isEmpty());
    EXPECT_TRUE(Character.rgb_data.isEmpty());
}

TEST_F(StartUp, ADamagedDataFileIsToldOverTheLogIn)
{
    server.damage("/game_data/library.bin");
    startUp();
    EXPECT_TRUE(isAtLogIn());
    EXPECT_THAT(told().join(' ').toStdString(), testing::ContainsRegex("data couldn't be loaded.*library.bin"));
    EXPECT_TRUE(canClick("btn_close"));
}

// The answer is a valid deflated empty list followed by 25 MiB of zeros, so its size is what gets
// pet.bin reported.
TEST_F(StartUp, AnOversizedDataFileIsNotFetchedToItsEnd)
{
    // Sound, but for what follows the end of its stream.
    answer("/game_data/pet.bin", Value::bytes(bytes::deflate("[]") + QByteArray(25 << 20, 0)));
    startUp();
    EXPECT_THAT(told().join(' ').toStdString(), testing::HasSubstr("pet.bin"));
}

TEST_F(StartUp, SaysHowMuchOfTheGameDataHasCome)
{
    // One file that gets no answer holds the count below 100%, which keeps the text on the screen
    // long enough to be read.
    server.silent("/game_data/animation.bin");
    startUp();
    EXPECT_EQ(status(), "Initializing game assets... (93%)");
}

TEST_F(StartUp, StopsUnlessTheServerAcceptsThisVersion)
{
    // The status may come as a number or as text, as "3" shows, and may be missing altogether;
    // then the message carries no error code. The last column is the screen that must lie on top:
    // a dialogue for the known codes, the splash screen itself for the others.
    const std::tuple<Value, QString, const char*> cases[]{
        {2, "Please update your game.", "Update"},
        {"3", "Game is under maintenance.", "GetNotice"},
        {7, "Failed to start the game. Error Code: 7", "SplashScreen"},
        {{}, "Failed to start the game.", "SplashScreen"}};
    for (const auto& [code, words, uppermost] : cases) {
        server.answer("SystemLogin.checkVersion",
                      code.isMissing() ? Value::record() : Value::record({{"status", code}}));
        startAgain();
        EXPECT_EQ(status(), words);
        EXPECT_EQ(percent(), "100%");
        EXPECT_EQ(screens().front().className(), uppermost);
    }
    // The version check comes first, so a refused start fetches no game data in any of the four
    // rounds.
    EXPECT_TRUE(server.calls("/game_data/*").empty());
}

TEST_F(StartUp, CountsLostConnectionsAndGoesOnWhenTheServerIsBack)
{
    server.breakConnection("SystemLogin.checkVersion");
    startUp();
    wait(30'000);
    EXPECT_EQ(status(), "Disconnected from the server. Re-trying to connect (7)");
    // The retries have been counted up to 7 by now. Three taps on top of them bring the final
    // message, but the button keeps working, and the next tap succeeds once the server is back.
    for (int tap = 0; tap < 3; ++tap)
        click("btn_reconnect");
    EXPECT_TRUE(status().startsWith("Unable to connect to the server. "));

    server.restoreAll();
    click("btn_reconnect");
    wait(200);
    EXPECT_TRUE(isAtLogIn());
}

TEST_F(StartUp, StopsWithItsReasonIfThereIsNoPlaceToStoreAnything)
{
    // A plain file at the folder's path keeps the folder from being created. The start must stop
    // there, before it asks the server for the version.
    files::write(main().runtime.settings.storageFolder(), "in the way");
    startUp();
    EXPECT_TRUE(status().startsWith("Failed to initialized error: "));
    EXPECT_TRUE(server.calls("SystemLogin.checkVersion").empty());
    EXPECT_EQ(takeErrors().size(), 1);
}

TEST_F(StartUp, SavedOptionsOverruleTheDevicesDefaults)
{
    using enum Stage::Quality;
    // The columns are a slow device, the saved quality and rate, and the quality and rate that
    // result. Nothing saved gives Medium and 40, or Low and 30 on a slow device. Rates of 60 and
    // 12 are refused in favour of the device's default, while 30.7 loses its fraction and becomes
    // 30, which can't be the default there, since that device's is 40.
    const std::tuple<bool, Value, Value, Stage::Quality, int> cases[]{
        {false, {}, {}, Medium, 40}, {true, {}, {}, Low, 30},       {true, "HIGH", 40, High, 40},
        {true, "", 60, Low, 30},     {false, "BEST", 12, Best, 40}, {false, "LOW", 30.7, Low, 30}};
    for (const auto& [isSlow, savedQuality, savedRate, quality, rate] : cases) {
        const QTemporaryDir package;
        // The file is empty: its presence in the application's folder is enough to mark a slow
        // device.
        if (isSlow)
            files::write(package.filePath("lowend.cfg"), {});
        Runtime runtime({.applicationFolder = package.path(), .dataFolder = package.path()}, nullptr);
        runtime.options().set("option_quality", savedQuality).set("option_framerate", savedRate);
        Game game(runtime, client().registry);
        applySavedOptions(game);
        EXPECT_EQ(client().stage.quality, quality);
        EXPECT_EQ(Clock::instance().frameRate(), rate);
    }

    // The third animation option is not set here, and what it governs stays on.
    main().runtime.options().set("option_enable_bgm", true).set("option_item_animation", false);
    applySavedOptions(main());
    EXPECT_TRUE(main().bgm_enabled);
    EXPECT_FALSE(Character.play_items_animation);
    EXPECT_TRUE(Character.senjutsu_animation);
}

// Writes texts and bar changes into one list, so that their order relative to each other can be
// compared. The amounts passed to increase() are dropped, because no test looks at them.
struct RecordedSplash : Splash {
    void status(const QString& text) override { shown << text; }
    void increase(double) override {}
    void startSubProgress() override { shown << "own bar"; }
    void reset() override { shown << "bar back"; }

    QStringList shown;
};

TEST_F(StartUp, SeasonalEventsGetThePicturesThatArrive)
{
    QBuffer png;
    QImage picture(3, 2, QImage::Format_RGB32);
    picture.fill(Qt::red);
    picture.save(&png, "PNG");
    server.answer("/good.png", Value::bytes(png.data()));
    server.fault("/bad.png");
    Value seasonal = Value::list();
    // The same good address stands on both sides of the bad one, so a failure in the middle must
    // neither stop the task nor shift the pictures to other events.
    for (const char* path : {"/good.png", "/bad.png", "/good.png"})
        seasonal.push(Value::record({{"img", server.url() + path}}));
    answer("EventsService.get", Value::record({{"status", 1}, {"events", Value::record({{"seasonal", seasonal}})}}));

    RecordedSplash splash;
    ImageDownloadTask task(main());
    task.onEnd = [&](const TaskEvent&) { splash.shown << "end"; };
    task.start(splash);
    settle();
    // A picture that fails counts towards the progress like one that arrives. Shares are cut, not
    // rounded: two of three is 66%. The bar is given back before the task reports its end.
    EXPECT_THAT(splash.shown,
                ElementsAre("Loading events images...", "own bar", "Loading events images... (33%)",
                            "Loading events images... (66%)", "Loading events images... (100%)", "bar back", "end"));
    const Value events = EventHubState.event_data["seasonal"];
    EXPECT_TRUE(swf::readPicture(events[0]["image"].toBytes(), "image"));
    EXPECT_FALSE(events[1].has("image"));
    EXPECT_EQ(events[2]["image"], events[0]["image"]);
    // A failed picture is not asked for again.
    EXPECT_EQ(server.calls("/bad.png").size(), 1);
}

TEST_F(StartUp, ThePicturesOfEventsTravelAgainOnlyIfTheServerHasOthers)
{
    // Atomic, so that the server may count on a thread of its own while the test reads.
    std::atomic<qint64> travelled = 0;
    server.rewrite("/assets/*", [&](const server::Request&, const QByteArray& body) {
        travelled += body.size();
        return body;
    });
    for (const bool isFirst : {true, false}) {
        startAgain();
        // exchange(0) also clears the count for the next round. The first start must transfer
        // something and the second nothing, though its events have their pictures just the same,
        // so those come from the storage.
        EXPECT_EQ(travelled.exchange(0) > 0, isFirst);
        for (const Value& event : EventHubState.event_data["seasonal"])
            EXPECT_TRUE(swf::readPicture(event["image"].toBytes(), event["img"].toString()));
    }
    // With one event left, the next start has to delete the stored pictures of the others.
    Value seasonal = Value::list({EventHubState.event_data["seasonal"][0]});
    answer("EventsService.get", Value::record({{"status", 1}, {"events", Value::record({{"seasonal", seasonal}})}}));
    startAgain();
    EXPECT_EQ(QDir(inStorage("_assets/events")).entryList(QDir::Files).size(), 1) << "the others have no event";
}

TEST_F(StartUp, EventsDoWithoutThePicturesThatMemoryHasNoRoomFor)
{
    // The bytes are no picture: the task keeps what it receives without decoding it, so plain
    // filler is enough to test sizes.
    server.answer("/vast.png", Value::bytes(QByteArray(9 << 20, 'x')));
    server.answer("/large.png", Value::bytes(QByteArray(7 << 20, 'x')));
    Value seasonal = Value::list({Value::record({{"img", server.url() + "/vast.png"}})});
    for (int count = 0; count < 30; ++count)
        seasonal.push(Value::record({{"img", server.url() + "/large.png"}}));
    answer("EventsService.get", Value::record({{"status", 1}, {"events", Value::record({{"seasonal", seasonal}})}}));

    RecordedSplash splash;
    ImageDownloadTask task(main());
    task.start(splash);
    settle();
    const Value events = EventHubState.event_data["seasonal"];
    EXPECT_EQ(events.size(), 31);
    EXPECT_FALSE(events[0].has("image"));
    // The 9 MiB picture is turned down although it is listed first. Of the 7 MiB ones nine are
    // kept, 63 MiB together; a tenth would make 70.
    EXPECT_EQ(std::ranges::count_if(events, [](const Value& event) { return event.has("image"); }), 9);
    // Once the room is used up, the remaining pictures are not even requested.
    EXPECT_LT(server.calls("/large.png").size(), 30);
}

TEST_F(StartUp, TheStorageIsWipedOnceForABuildIfTheServerAsks)
{
    // Puts the three files back, starts again and names what is left of them, so each call is a
    // fresh trial of the wipe.
    const auto leftAfterAStart = [this] {
        for (const char* path : {"hot/a.swf", "items/b.swf", ".c"})
            files::write(inStorage(path), "stored");
        startAgain();
        // The name ".c" begins with a dot, so it is listed only with the Hidden flag.
        return QDir(inStorage("")).entryList({"hot", "items", ".c"}, QDir::AllEntries | QDir::Hidden);
    };
    // The version noted here is older than the running build's, which makes a wipe due. It still
    // doesn't happen until the server asks for it.
    main().runtime.options().set("storage_deleted_version", "1.1.9").set("login_username", "wren");
    // The options must be written out, because the restart that follows reads them anew.
    main().runtime.saveOptions();
    EXPECT_EQ(leftAfterAStart().size(), 3);

    answer("SystemLogin.checkVersion", Value::record({{"status", 1}, {"_rm", true}}));
    EXPECT_THAT(leftAfterAStart(), ElementsAre("hot"));
    // The server still asks, but this build has had its wipe, so the files survive. The saved user
    // name outlives the wipe as well.
    EXPECT_EQ(leftAfterAStart().size(), 3);
    EXPECT_EQ(main().runtime.options()["login_username"], "wren");
}

// The stored assets are the sync's business, and the wipe is for where it fails.
TEST_F(StartUp, AnAssetSyncThatNeverEndsIsAbortedAfterTwoMinutes)
{
    files::write(inStorage("_assets/state.txt"), "{}");
    // This flag is what the sync receives as its reset argument.
    Character.storage_delete = true;
    StorageDeleteTask::Done report;
    QStringList happened;
    StorageDeleteTask task(main(), {[&](Splash&, bool reset, const StorageDeleteTask::Done& done) {
                                        happened << (reset ? "asked for a wipe" : "asked");
                                        // The callback is kept instead of called, which makes a
                                        // sync that doesn't end by itself.
                                        report = done;
                                    },
                                    [&] { happened << "aborted"; }});
    task.onEnd = [&](const TaskEvent&) { happened << "end"; };
    RecordedSplash splash;
    task.start(splash);
    // One second short of the two minutes nothing but the request may have happened; the next
    // second brings the abort and the end.
    wait(119'000);
    EXPECT_THAT(happened, ElementsAre("asked for a wipe"));
    wait(1000);
    // A report that comes after the abort must be ignored: it may not end the task a second time.
    report(true);
    EXPECT_THAT(happened, ElementsAre("asked for a wipe", "aborted", "end"));
    EXPECT_THAT(splash.shown, ElementsAre("Deleting storage..."));
    EXPECT_FALSE(QFile::exists(inStorage("_assets")));
}

} // namespace
