/*
 * Runs the content update against the test server and a temporary package folder, then reads what
 * it left in storage. A test publishes a manifest, calls update() and looks at the files below
 * hot/, the record in hot/state.json and the log hot/boot.log. Storage outlives a run, so a second
 * update() in a test starts from what the first one left. That is how repairs, resumed runs and
 * removals are brought about.
 */
#include "boot/ContentUpdate.h"
#include "boot/BootTest.h"
#include "support/Waiting.h"

using testing::ElementsAre;
using testing::HasSubstr;
using enum ContentUpdate::Outcome;

namespace {

class Content : public BootTest {
protected:
    // A run of its own each time. None: it was killed while it waited.
    std::optional<ContentUpdate::Outcome> update()
    {
        // A copy, so that the package folder can be exchanged for the temporary one while storage
        // stays where inStorage() looks.
        Settings settings = main().runtime.settings;
        settings.applicationFolder = package.path();
        std::optional<ContentUpdate::Outcome> outcome;
        // The run lives no longer than this call. If the server still holds a request when
        // settle() returns, onEnd hasn't been called, the outcome stays empty and leaving the
        // function destroys the run in mid-work.
        ContentUpdate run(settings, "1.1.10", *client().device);
        run.onEnd = [&](ContentUpdate::Outcome ended) { outcome = ended; };
        run.onProgress = [this](double fraction) { progress = fraction; };
        run.check();
        settle();
        return outcome;
    }

    // The result is dereferenced unchecked, so call this after a run that has left a readable
    // record.
    Value record() { return *json::readFile(inStorage("hot/state.json")); }

    // The files here map a path to its sha256, unlike the manifest's entries, which are whole
    // records.
    void packageCarries(const QString& version, const Value& files = {})
    {
        files::write(package.filePath("hot_base.json"),
                     json::write(Value::record({{"version", version}, {"files", files}})));
    }

    QTemporaryDir package;
    double progress = 0;
};

TEST_F(Content, OnlyWhatChangedIsFetchedAndWhatIsNoLongerListedGoes)
{
    const Value same = serve("items/same.swf", "same"), damaged = serve("damaged.swf", "whole");
    publish({same, damaged, serve("items/changed.swf", "old"), serve("gone.swf", "gone")});
    EXPECT_EQ(update(), UpToDate);
    EXPECT_EQ(downloads(), 4);

    // Three bytes where the manifest says five. The entry itself is unchanged, so the run has to
    // notice this from the file on disk.
    files::write(inStorage("hot/damaged.swf"), "who");
    files::write(inStorage("hot/foreign.swf"), "not ours");
    publish({same, damaged, serve("items/changed.swf", "new")}, "1.1.11");
    EXPECT_EQ(update(), UpToDate);
    // The four of the first run, then damaged.swf and items/changed.swf. same.swf isn't asked for
    // again.
    EXPECT_EQ(downloads(), 6);
    EXPECT_EQ(stored("hot/items/changed.swf"), "new");
    EXPECT_EQ(stored("hot/damaged.swf"), "whole");
    EXPECT_EQ(stored("hot/gone.swf"), "missing");
    // It was never in the record, so the clearing away of unlisted files passes it by, unlike
    // gone.swf.
    EXPECT_EQ(stored("hot/foreign.swf"), "not ours");
    EXPECT_EQ(record()["version"], "1.1.11");
    EXPECT_THAT(record()["files"].keys(), ElementsAre("damaged.swf", "items/changed.swf", "items/same.swf"));
    EXPECT_EQ(record()["files"]["items/changed.swf"], bytes::sha256("new"));
    // The 8 bytes are "whole" (5) and "new" (3).
    EXPECT_THAT(stored("hot/boot.log"), HasSubstr("ms] versi server 1.1.11: 2 file diunduh (8 B)\n"));
}

TEST_F(Content, UnsoundEntriesAreSkipped)
{
    // Paths that leave the folder, have no extension, hide behind a dot or would overwrite the
    // updater's own files, whatever their case. A dot in the first folder's name is refused
    // (a.b/c.swf), but one further down is accepted, as a/b.c/sound.mp3 shows below.
    Value entries = Value::list();
    for (const char* path : {"/abs.swf", "../up.swf", "a/../../up.swf", "a.b/c.swf", "bare", "a\\b.swf", "state.json",
                             "STATE.JSON", "state.json.tmp", "boot.log", ".journal", ".dl/a.swf"})
        entries.push(serve(path, "evil"));
    // Each flaw replaces one field of an otherwise sound entry, so nothing else can be the reason
    // for skipping it.
    const Value::Field flaws[]{{"sha256", bytes::sha256("evil").toUpper()},
                               {"sha256", "abc"},
                               {"size", 0},
                               {"size", -4},
                               {"size", {}},
                               {"url", "file:///etc/hostname"}};
    for (const auto& [key, value] : flaws)
        entries.push(serve("flawed.swf", "evil").set(key, value));
    // The sound entry comes last, which shows that the skipped ones before it don't end the run.
    publish(entries.push(serve("a/b.c/sound.mp3", "good")));

    EXPECT_EQ(update(), UpToDate);
    EXPECT_EQ(downloads(), 1);
    EXPECT_THAT(record()["files"].keys(), ElementsAre("a/b.c/sound.mp3"));
    EXPECT_THAT(stored("hot/boot.log"), HasSubstr("lewati entri tidak sah state.json\n"));
}

TEST_F(Content, WhatNoGameNeedsIsNotBegun)
{
    // The size is the manifest's claim of 600 million bytes; the file served has one. With no
    // download made, the refusal must rest on the claim alone.
    publish(Value::list({serve("vast.swf", "x").set("size", 600e6)}));
    EXPECT_EQ(update(), Failed);
    EXPECT_EQ(downloads(), 0);
}

TEST_F(Content, AManifestWithoutAUsableSectionChangesNothing)
{
    // The files may also come as a record. Its key "first" plays no part: the file is stored under
    // the entry's own path.
    publish(Value::record({{"first", serve("a.swf", "a")}}));
    update();
    // No section, a section without files, and one with protocol 2. The last has an empty list,
    // which would remove a.swf if it were followed.
    for (const char* manifest : {"{}", R"({"hot": {"version": "2"}})", R"({"hot": {"protocol": 2, "files": []}})"}) {
        server.answer(manifestPath, manifest);
        EXPECT_EQ(update(), UpToDate) << manifest;
        EXPECT_EQ(stored("hot/a.swf"), "a");
        EXPECT_EQ(record()["version"], "1.1.10");
    }
    // The same empty list in a usable section does count, and clears everything downloaded.
    publish(Value::list());
    update();
    EXPECT_EQ(stored("hot/a.swf"), "missing");
}

TEST_F(Content, AWrongFileLeavesTheOldOneAndKeepsWhatCameBefore)
{
    publish(Value::list({serve("b.swf", "old")}));
    update();
    const Value first = serve("a.swf", "a"), second = serve("b.swf", "new");
    publish({first, second}, "1.1.11");
    // As long as "new", so the size matches and the digest alone gives it away.
    server.answer(addressOf(second), "bad");

    EXPECT_EQ(update(), Failed);
    EXPECT_EQ(stored("hot/b.swf"), "old");
    EXPECT_EQ(record()["files"]["b.swf"], bytes::sha256("old"));
    // a.swf was recorded as soon as it was installed, though the run failed after it. The version
    // stays the old one until a run gets through.
    EXPECT_EQ(record()["files"]["a.swf"], first["sha256"]);
    EXPECT_EQ(record()["version"], "1.1.10");
    EXPECT_THAT(stored("hot/boot.log"), HasSubstr("GAGAL unduh b.swf: sha256 tidak cocok\n"));
}

TEST_F(Content, AKilledRunLosesNoInstalledFile)
{
    const Value first = serve("a.swf", "a"), second = serve("b.swf", "b");
    publish({first, second});
    server.silent(addressOf(second));
    EXPECT_EQ(update(), std::nullopt);
    ASSERT_TRUE(handleEventsUntil([&] { return server.heldCalls() == 0; })); // or the next run would seem to be held

    server.restore(addressOf(second));
    // The address is made from path and content, so this is the address the published manifest
    // already names.
    serve("b.swf", "b");
    EXPECT_EQ(update(), UpToDate);
    // One call over both runs: the second found a.swf in place.
    EXPECT_EQ(server.calls(addressOf(first)).size(), 1);
    EXPECT_EQ(stored("hot/b.swf"), "b");
}

// A far server takes its time for each file.
TEST_F(Content, TheNextFilesTravelMeanwhileAndAreInstalledInTheirOrder)
{
    // Six files of one byte and two of four make 14 bytes. The last two share their content but
    // not their address, because the path goes into it.
    Value entries = Value::list();
    for (const char* content : {"0", "1", "2", "3", "4", "5", "same", "same"})
        entries.push(serve(QString("%1.swf").arg(entries.size()), content));
    publish(entries);
    server.silent(addressOf(entries[0]));
    EXPECT_EQ(update(), std::nullopt);
    // The held 0.swf and the five after it. 6.swf isn't begun while the first one blocks the row.
    EXPECT_EQ(downloads(), 6);
    // 1.swf to 5.swf have arrived but must wait for 0.swf, since files are installed in the
    // manifest's order.
    EXPECT_TRUE(record()["files"].isEmpty());
    EXPECT_DOUBLE_EQ(progress, 5 / 14.0); // the bytes of those that have come
    ASSERT_TRUE(handleEventsUntil([&] { return server.heldCalls() == 0; }));

    server.restore(addressOf(entries[0]));
    serve("0.swf", "0");
    EXPECT_EQ(update(), UpToDate);
    // The second run asks for 0.swf, 6.swf and 7.swf. The five that had arrived are taken from
    // what the killed run left.
    EXPECT_EQ(downloads(), 6 + 3);
    QStringList installed = QString::fromStdString(stored("hot/boot.log")).split('\n').filter("selesai");
    for (QString& line : installed)
        line = line.section(' ', -1);
    EXPECT_EQ(installed.join(' '), "0.swf 1.swf 2.swf 3.swf 4.swf 5.swf 6.swf 7.swf");
    EXPECT_FALSE(QFileInfo::exists(inStorage("hot/.dl")));
}

TEST_F(Content, AFileThatCannotBeMovedIntoPlaceFailsTheRun)
{
    // A plain file stands where the folder items would have to be made, so the download succeeds
    // and the move fails.
    files::write(inStorage("hot/items"), "in the way");
    publish(Value::list({serve("items/a.swf", "a")}));
    EXPECT_EQ(update(), Failed);
    EXPECT_THAT(stored("hot/boot.log"), HasSubstr("GAGAL pindah items/a.swf: "));
    EXPECT_TRUE(record()["files"].isEmpty());
}

TEST_F(Content, WhatThePackageCarriesIsNotKeptTwice)
{
    publish(Value::list({serve("a.swf", "old")}));
    update();
    packageCarries("1.1.10", Value::record({{"a.swf", bytes::sha256("new")}}));
    publish(Value::list({serve("a.swf", "new")}));
    update();
    // The one download is the old file's. The package has the new content, so nothing is fetched
    // and the outdated copy is removed.
    EXPECT_EQ(downloads(), 1);
    EXPECT_EQ(stored("hot/a.swf"), "missing");
}

TEST_F(Content, ANewerPackageDropsWhatWasDownloadedForAnOlder)
{
    const std::tuple<const char*, const char*, bool> cases[]{
        {"1.1.10", "1.1.9", true}, {"1.2", "1.1.999", true},    {"1.1.10", "1.1.10", false}, {"1.1.10", "", false},
        {"2.0.0.1", "1", false},   {"1.1.10", "2.0.0.1", true}, {"1.2b.0", "1.1.0", false}};
    for (const auto& [packaged, recorded, isDropped] : cases) {
        packageCarries(packaged);
        publish(Value::list({serve("a.swf", "a")}), recorded);
        update();
        // This manifest changes nothing by itself, so if a.swf goes, the package's version was the
        // reason.
        server.answer(manifestPath, "{}");
        update();
        EXPECT_EQ(stored("hot/a.swf"), isDropped ? "missing" : "a") << packaged << " over " << recorded;
    }
}

TEST_F(Content, ThePackageMayNameAnotherManifest)
{
    // The address has a query already, so the updater's own parameters must be joined to it with
    // "&".
    const QString address = server.url() + "/elsewhere?channel=beta";
    files::write(package.filePath("boot.json"), json::write(Value::record({{"manifest", address}})));
    server.answer("/elsewhere", "{}");
    EXPECT_EQ(update(), UpToDate);
    EXPECT_TRUE(server.calls(manifestPath).empty());
    EXPECT_THAT(stored("hot/boot.log"), testing::ContainsRegex(R"(channel=beta&v=1\.1\.10&abis=\w+&hot=1&_=[0-9]+)"));
}

} // namespace
