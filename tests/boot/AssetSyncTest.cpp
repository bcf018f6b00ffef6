// All pictures fetched ahead of time: the panel behind the options, and what the start-up does for them afterwards.
#include "boot/BootTest.h"
#include "support/Waiting.h"

#include <filesystem>

using testing::ElementsAre;

namespace {

const QString listPath = "/assets/list.json";

// The tests put files on the server with serve(), which returns a file's entry, and publish
// entries with list(). What is not listed is unknown to the game, even if it is served.
class Pictures : public BootTest {
protected:
    void list(std::initializer_list<Value> files) { list(Value::list(files)); }
    void list(const Value& files) { server.answer(listPath, Value::record({{"files", files}})); }

    void openFromOptions()
    {
        enterVillage();
        click("btn_UI_Option");
        click("panel.btn_download");
    }
    std::string title() { return text("txtTitle").toStdString(); }

    // Only for starts that reach the log-in without further waiting; by then the start-up has
    // finished with the pictures.
    void startAgain()
    {
        restart();
        startUp();
        EXPECT_TRUE(screen("Managers.LoginManager"));
    }
};

TEST_F(Pictures, AreFetchedWithAStopAndGoOnWhereTheyStopped)
{
    // 3 and 2048 bytes make 2051, which is shown as 2.00 KB.
    const Value cat = serve("pets/cat.swf", "cat"), crane = serve("enemy/crane.swf", QByteArray(2048, 'c'));
    list({cat, crane});
    // The crane is never answered, so the run stays under way with the cat's 3 bytes until it is
    // stopped.
    server.silent(addressOf(crane));
    openFromOptions();
    EXPECT_EQ(title(), "2.00 KB to fetch");
    click("btn_fetch");
    wait(100);
    EXPECT_EQ(text("txtWords"), "3 B of 2.00 KB");
    EXPECT_FALSE(shown("btn_fetch"));
    click("btn_stop");
    EXPECT_EQ(stored("pets/cat.swf"), "cat");
    EXPECT_EQ(stored("enemy/crane.swf"), "missing");
    click("btn_close");
    EXPECT_FALSE(screen("AssetDownload"));
    ASSERT_TRUE(handleEventsUntil([&] { return server.heldCalls() == 0; })); // or the next run would seem to be held

    server.restore(addressOf(crane));
    serve("enemy/crane.swf", QByteArray(2048, 'c'));
    open("AssetDownload");
    click("btn_fetch");
    EXPECT_EQ(title(), "All pictures are home");
    EXPECT_FALSE(shown("btn_fetch") || shown("btn_stop"));
    EXPECT_EQ(stored("enemy/crane.swf").size(), 2048);
    // One call over both runs: the second took the stored cat as it was.
    EXPECT_EQ(server.calls(addressOf(cat)).size(), 1);
}

TEST_F(Pictures, StayTrueToTheServerFromThenOn)
{
    const Value same = serve("items/same.swf", "same");
    list({same, serve("items/changed.swf", "old"), serve("items/gone.swf", "gone")});
    openFromOptions();
    click("btn_fetch");
    EXPECT_EQ(downloads(), 3);

    list({same, serve("items/changed.swf", "new"), serve("items/added.swf", "added")});
    startAgain();
    // Three from before, and then the changed and the added one. The picture that is still the
    // same isn't fetched again, and the one no longer listed is removed.
    EXPECT_EQ(downloads(), 5);
    EXPECT_EQ(stored("items/changed.swf"), "new");
    EXPECT_EQ(stored("items/added.swf"), "added");
    EXPECT_EQ(stored("items/gone.swf"), "missing");

    // 32 files of 128 MiB are 4 GiB, which the start-up doesn't take on by itself: the count stays
    // at 5.
    Value tooMuch = Value::list({same});
    for (int number = 0; number < 32; ++number)
        tooMuch.push(serve(QString("items/%1.swf").arg(number), "large").set("size", 128 << 20));
    list(tooMuch);
    startAgain();
    EXPECT_EQ(downloads(), 5);
}

// Those that came one by one, as they were needed. Nobody has asked for the others.
TEST_F(Pictures, AreNotFetchedByTheStartUnlessAllWereHere)
{
    startUp();
    main().url("items/wpn_01.swf");
    main().url("items/wpn_02.swf");
    settle();
    startAgain();
    EXPECT_TRUE(server.calls(listPath).empty()); // nobody has opened the scroll

    // The first is listed with the very bytes that are stored, the second with others, and the
    // third was never here. The panel is opened but not told to fetch, so the outdated one goes
    // and nothing replaces it.
    const std::string kept = stored("items/wpn_01.swf");
    list({serve("items/wpn_01.swf", QByteArray::fromStdString(kept)), serve("items/wpn_02.swf", "new"),
          serve("items/wpn_03.swf", "other")});
    openFromOptions();
    startAgain();
    EXPECT_EQ(downloads(), 0);
    EXPECT_EQ(stored("items/wpn_01.swf"), kept);
    EXPECT_EQ(stored("items/wpn_02.swf"), "missing");
}

TEST_F(Pictures, ATroubleIsToldAndKeepsWhatHasCome)
{
    const Value good = serve("items/a.swf", "good"), other = serve("items/b.swf", "other");
    // What befalls the second file, and the title it leads to. A wrong or failed answer concerns
    // that file alone, while a lost reply is told as a broken connection.
    const std::tuple<std::function<void()>, const char*> troubles[]{
        {[&] { server.answer(addressOf(other), "wrong"); }, "Some didn't come"},
        {[&] { server.fault(addressOf(other)); }, "Some didn't come"},
        {[&] { server.loseReply(addressOf(other)); }, "The road is cut off"}};
    list({good, other});
    openFromOptions();
    for (const auto& [happens, told] : troubles) {
        happens();
        click("btn_fetch");
        // The title is read only after eleven seconds, by when each of the troubles has ended the
        // run.
        wait(11'000);
        EXPECT_EQ(title(), told);
        EXPECT_EQ(stored("items/a.swf"), "good");
        EXPECT_EQ(stored("items/b.swf"), "missing");
    }
    // The good file came in the first run and was not asked for in the two after it.
    EXPECT_EQ(server.calls(addressOf(good)).size(), 1);

    server.restore(addressOf(other));
    serve("items/b.swf", "other");
    click("btn_fetch");
    EXPECT_EQ(title(), "All pictures are home");
}

TEST_F(Pictures, NoneIsFetchedWhereThereIsNoRoomForAll)
{
    startUp();
    // More than the whole disk holds, since others may free some of it meanwhile.
    const qint64 disk = std::filesystem::space(inStorage("").toStdU16String()).capacity, most = 128 << 20;
    const Value small = serve("items/a.swf", "a"), large = serve("items/b.swf", "b").set("size", most);
    Value files = Value::list({small});
    // One more than fit: a disk of 1000 MiB gives 1000 / 128 = 7, so the numbers 0 to 7 make eight
    // files, or 1024 MiB.
    for (qint64 number = 0; number <= disk / most; ++number)
        files.push(large.copy().set("path", QString("items/%1.swf").arg(number)));
    list(files);
    openFromOptions();
    click("btn_fetch");
    EXPECT_EQ(title(), "No room left");
    // Not even the small one, which would have fitted: the room is judged for the whole list
    // before anything is fetched.
    EXPECT_EQ(downloads(), 0);

    list({small});
    // Opened anew so that it reads the shorter list.
    click("btn_close");
    open("AssetDownload");
    click("btn_fetch");
    EXPECT_EQ(title(), "All pictures are home");
}

// As of a server that has something else under that name; what is stored stays.
TEST_F(Pictures, AServerWithoutAListSaysSo)
{
    startUp();
    files::write(inStorage("items/a.swf"), "a");
    // In turn: no JSON, no files, null for the files, an entry that is no record, and entries with
    // values of the wrong kind. Each has to close the panel with the same words, and none may be
    // taken for an empty list, which would remove what is stored.
    for (const char* answer : {"<html>Not found</html>", "{}", R"({"files": null})", R"({"files": ["items/a.swf"]})",
                               R"({"files": [{"path": "items/a.swf", "size": "x", "sha256": 1}, null]})"}) {
        server.answer(listPath, answer);
        openFromOptions();
        EXPECT_THAT(told(), ElementsAre("This isn't available in this version of the game."));
        EXPECT_FALSE(screen("AssetDownload"));
        EXPECT_EQ(stored("items/a.swf"), "a");
        restart();
    }
    enterVillage();
    // Without an address for the pictures there is no list to ask for, and this too is told once.
    Character.cdn.clear();
    open("AssetDownload");
    EXPECT_EQ(told().size(), 1);
    restart();

    // Unlike a useless answer, a broken connection leaves the panel open. The button then asks for
    // the list again, and shows its size before anything is fetched.
    server.breakConnection(listPath);
    openFromOptions();
    EXPECT_EQ(title(), "The road is cut off");
    server.restoreAll();
    list({serve("items/b.swf", "b")});
    click("btn_fetch");
    EXPECT_EQ(title(), "1 B to fetch");
}

TEST_F(Pictures, NoListReachesBeyondThem)
{
    // Paths that climb out of the storage or start at its root, the folder "hot" in either case,
    // and files that the game keeps for itself. Only items/a.swf may be fetched.
    Value files = Value::list();
    for (const char* path :
         {"../a.swf", "/a.swf", "hot/a.swf", "HOT/a.swf", "_assets/state.txt", "state.json", "apk_update.log"})
        files.push(serve(path, "evil"));
    list(files.push(serve("items/a.swf", "good")));
    startUp();
    // The first isn't listed and the second is, with other content. Neither may be removed or
    // overwritten.
    files::write(inStorage("hot/own.swf"), "verified");
    files::write(inStorage("apk_update.log"), "log");
    openFromOptions();
    click("btn_fetch");
    EXPECT_EQ(downloads(), 1);
    EXPECT_EQ(stored("hot/own.swf"), "verified");
    EXPECT_EQ(stored("apk_update.log"), "log");
}

TEST_F(Pictures, AWipeSparesThoseThatAreSound)
{
    const Value sound = serve("items/a.swf", "sound"), spoilt = serve("items/b.swf", "whole");
    list({sound, spoilt});
    openFromOptions();
    click("btn_fetch");
    // Only the content can give it away, since the size still matches its entry.
    files::write(inStorage("items/b.swf"), "spoil"); // of the same size
    files::write(inStorage("apk_update.log"), "log");
    // The _rm asks the start-up to wipe the storage.
    server.answer("SystemLogin.checkVersion",
                  Value::record({{"status", 1}, {"_rm", true}, {"cdn", server.url() + "/assets/"}}));
    startAgain();
    EXPECT_EQ(stored("items/b.swf"), "missing");
    EXPECT_EQ(stored("apk_update.log"), "missing");
    // The wipe is noted with its version. The next start gets the same answer but fetches the
    // spoilt picture again and leaves the sound one, which is asked for only once in the whole
    // test.
    EXPECT_EQ(main().runtime.options()["storage_deleted_version"], "1.1.10");
    startAgain();
    EXPECT_EQ(stored("items/b.swf"), "whole");
    EXPECT_EQ(server.calls(addressOf(sound)).size(), 1);
}

TEST_F(Pictures, TheLogInWaitsTwoMinutesForThemAtMost)
{
    const Value file = serve("items/a.swf", "a"), late = serve("items/late.swf", "late");
    // Everything listed is fetched first, since a start fetches new pictures only where all were
    // here before.
    list({file});
    openFromOptions();
    click("btn_fetch");
    list({file, late});
    server.silent(addressOf(late));
    restart();
    // Not startAgain(), which expects the log-in at once.
    startUp();
    // 119 seconds are just short of the limit, and the 1.5 that follow pass it at 120.5.
    wait(119'000);
    EXPECT_EQ(text("progressBar.titleTxt"), "Fetching new pictures... (0%)");
    wait(1500);
    EXPECT_TRUE(screen("Managers.LoginManager"));
    EXPECT_EQ(stored("items/a.swf"), "a");
}

} // namespace
