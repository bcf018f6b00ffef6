/*
 * Leads the offer of a new app version from the manifest to the installer or the browser. Phone
 * passes for an Android device but downloads for real, into a temporary folder. A test changes
 * manifest or package, calls startOnPhone() and then works through the dialog by its buttons'
 * captions. The packages folder, the stores and the server outlast a restart, so a later start
 * finds an earlier download or a postponed offer.
 */
#include "boot/UpdateOffer.h"
#include "boot/BootTest.h"
#include "boot/DesktopDevice.h"

using testing::ElementsAre;

namespace {

// It downloads for real; the system around it is the test.
struct Phone : DesktopDevice {
    using DesktopDevice::DesktopDevice;

    bool isAndroid() override { return true; }
    QString apkDir() override { return folder; }
    bool canInstallApk() override { return mayInstall; }
    // A status set by the test hides the real one, which goes on underneath.
    DownloadStatus apkDownloadStatus() override { return status.value_or(DesktopDevice::apkDownloadStatus()); }
    QString installApk(const QString& path) override
    {
        // The name alone, because the folder is a temporary one that differs from run to run.
        installed << QFileInfo(path).fileName();
        return installerAnswer;
    }

    QString folder, installerAnswer = "ok";
    bool mayInstall = true;
    std::optional<DownloadStatus> status;
    QStringList installed;
};

class Offer : public BootTest {
protected:
    Offer()
    {
        package.set("version", "1.2.0").set("version_code", 1'002'000).set("abi", "arm/64");
        // The manifest shares this record and doesn't copy it: a later change to package shows up
        // in the manifest, which is why tests that need it unchanged call copy().
        manifest.set("apk", package);
    }

    // The order counts: the phone is built on the runtime that restart() makes, and it needs its
    // folder before startUp() sets the offer going. The client owns it, so phone must be set anew
    // with each start, and so must its fields.
    void startOnPhone()
    {
        restart();
        server.answer(manifestPath, manifest);
        client().device.reset(phone = new Phone(main().runtime));
        phone->folder = packages.path();
        startUp();
    }

    QString title() { return screen("OfferLayer").find("titleTxt").text(); }
    QString body() { return text("bodyTxt"); }

    // Buttons are numbered from 0 without gaps, so the number of captions found so far is the next
    // one to look for.
    QStringList buttons()
    {
        QStringList captions;
        while (const Clip button = screen("OfferLayer").find(QString("buttons.btn_%1").arg(captions.size())))
            captions << button["txt"].text();
        return captions;
    }

    // A caption that isn't there gives btn_-1, a name outside that numbering.
    void choose(const QString& caption) { click(QString("buttons.btn_%1").arg(buttons().indexOf(caption))); }

    // What the app sees when the player returns from the settings or the installer.
    void comeBack()
    {
        Stage::dispatch({Event::Activate, client().stage.root});
        wait(400);
    }

    // 3 << 19 is 1,572,864 bytes, the 1.5 MB of the texts below.
    Value package = serve("game.apk", QByteArray(3 << 19, 'p'));
    // Newer than the package's 1.2.0, so a title tells which of the two versions is being offered.
    Value manifest = Value::record({{"version", "1.3.0"}, {"version_code", 1'003'000}});
    QTemporaryDir packages;
    Phone* phone = nullptr;
};

TEST_F(Offer, ADesktopNeverAsks)
{
    startUp();
    EXPECT_TRUE(server.calls(manifestPath).empty());
    EXPECT_EQ(stored("apk_update.log"), "missing");
}

TEST_F(Offer, LeadsThroughDownloadAndPermissionToTheInstaller)
{
    // One letter more than the offer shows; the expected text ends after 300.
    manifest.set("notes", QString(301, 'n'));
    startOnPhone();
    phone->mayInstall = false;
    EXPECT_EQ(title(), "Update tersedia v1.2.0");
    EXPECT_EQ(body(), "Versi baru Quillmoor sudah keluar (kamu masih v1.1.10).\nUkuran unduhan 1.5 MB. Akun & data "
                      "game tetap aman, tidak perlu uninstall.\n\n" +
                          QString(300, 'n'));
    choose("Update");
    EXPECT_THAT(buttons(), ElementsAre("Batal"));
    wait(400);
    choose("Buka Pengaturan");
    // Without the permission, coming back leads to the same page again.
    comeBack();
    EXPECT_EQ(title(), "Izinkan pemasangan update");

    phone->mayInstall = true;
    comeBack();
    // The second return must not open the installer once more, as the single entry in installed
    // shows.
    comeBack();
    // The slash of "arm/64" is dropped, since it would make a folder of the file's name.
    EXPECT_THAT(phone->installed,
                ElementsAre("Quillmoor-1.2.0-arm64-" + package["sha256"].toString().left(8) + ".apk"));
    EXPECT_THAT(buttons(), ElementsAre("Pasang lagi", "Browser", "Nanti"));

    startOnPhone();
    // Set after the start, which made a new phone with the answer "ok".
    phone->installerAnswer = "error: full";
    EXPECT_TRUE(body().contains("File update sudah terunduh"));
    choose("Update");
    wait(400);
    // Still the download from before the restart: the finished file was found and used.
    EXPECT_EQ(downloads(), 1);
    EXPECT_TRUE(body().startsWith("Pemasang Android tidak bisa dibuka (error: full)."));

    phone->installerAnswer = "ok";
    choose("Coba lagi");
    wait(400);
    choose("Browser");
    // Going to the browser gives up the downloaded package and deletes it.
    EXPECT_TRUE(QDir(packages.path()).isEmpty());
    EXPECT_THAT(browsed, ElementsAre(QUrl(package["url"].toString())));
    EXPECT_THAT(buttons(), ElementsAre("Buka lagi", "Tutup"));
}

TEST_F(Offer, AnUnusablePackageGivesWayToTheWebsite)
{
    manifest.set("page", "https://example.org/get");
    // Works on copies, so each case differs from a sound package in one field.
    const auto read = [&](const QString& key, const Value& value) {
        return Release::read(manifest.copy().set("apk", package.copy().set(key, value)), "1.1.10",
                             [](const QString&) {});
    };
    // The largest size is 300 * 1024 * 1024 = 314,572,800 bytes, itself still allowed. A digest
    // may be in capitals but needs all 64 digits. The version code must be above that of the
    // running 1.1.10, which is 1,001,010; an equal one is no update.
    const std::tuple<const char*, Value, bool> cases[]{{"size", 314'572'800, true},
                                                       {"size", 314'572'801, false},
                                                       {"size", 1.5, false},
                                                       {"sha256", QString(64, 'A'), true},
                                                       {"sha256", QString(63, 'a'), false},
                                                       {"url", "ftp://example.org/a", false},
                                                       {"version", {}, false},
                                                       {"version_code", 1'001'011, true},
                                                       {"version_code", 1'001'010, false}};
    for (const auto& [key, value, isUsable] : cases)
        EXPECT_EQ(read(key, value).value().package.has_value(), isUsable) << key << qPrintable(value.toString());
    // 1 counts a million and the 2 of "2beta" two thousand. "-3" adds nothing, and neither does
    // the fourth part.
    EXPECT_EQ(auCode("1.2beta.-3.4"), 1'002'000);

    manifest.remove("apk");
    startOnPhone();
    choose("Buka Website");
    EXPECT_EQ(title(), "Update tersedia v1.3.0");
    EXPECT_THAT(browsed, ElementsAre(QUrl("https://example.org/get")));
}

TEST_F(Offer, WithNothingToOfferItOnlyClearsOldPackagesAway)
{
    files::write(packages.filePath("old.apk"), "old");
    files::write(packages.filePath("folder/kept"), "kept");
    // The version is newer, but with no package and a page that isn't a web address there is
    // nowhere to send the player.
    manifest.set("page", "javascript:void(0)").remove("apk");
    startOnPhone();
    EXPECT_FALSE(screen("OfferLayer"));
    // Files directly in the folder go; a folder and what it holds stay.
    EXPECT_THAT(QDir(packages.path()).entryList(QDir::AllEntries | QDir::NoDotAndDotDot), ElementsAre("folder"));
}

TEST_F(Offer, LaterPutsOffThatVersionForSixHours)
{
    startOnPhone();
    choose("Nanti");
    EXPECT_FALSE(screen("OfferLayer"));
    startOnPhone();
    EXPECT_FALSE(screen("OfferLayer"));

    Value store = main().runtime.stores.open("kv_apk_update");
    // Moves the end of the wait back by six hours and a millisecond, as if that time had passed.
    // The flush below writes it out for the next start to read.
    store.set("snooze_until", store["snooze_until"].toInt64() - 6 * 3'600'000 - 1);
    main().runtime.stores.flush("kv_apk_update");
    startOnPhone();
    choose("Nanti");

    package.set("version", "1.2.1");
    // 1.2.0 has just been put off again, but the wait belongs to that version, so 1.2.1 is offered
    // at once.
    startOnPhone();
    EXPECT_EQ(title(), "Update tersedia v1.2.1");
    // The first, third and fourth starts. The silent second one isn't counted.
    EXPECT_EQ(main().runtime.stores.open("kv_apk_update")["offers"].toInt(), 3);
}

TEST_F(Offer, AnOutdatedVersionCannotPutItOff)
{
    startOnPhone();
    choose("Nanti");

    // One above the running 1.1.10. That overrides the wait chosen just before and takes "Nanti"
    // away.
    manifest.set("min_version", "1.1.11");
    startOnPhone();
    EXPECT_THAT(buttons(), ElementsAre("Update"));

    manifest.remove("min_version");
    // Now the refusal comes from the game server's answer and no longer from the manifest.
    server.answer("SystemLogin.checkVersion", Value::record({{"status", 2}}));
    startOnPhone();
    EXPECT_THAT(buttons(), ElementsAre("Update"));
    EXPECT_TRUE(body().contains("sudah tidak bisa dipakai"));
    EXPECT_TRUE(screen("Panels.Update"));
    // The game's own update panel is there as well, but can't be used while the offer is up.
    EXPECT_FALSE(canClick("btn_site"));
}

TEST_F(Offer, TheServersRefusalForcesItWhetherItComesBeforeOrAfterTheManifest)
{
    Phone device(main().runtime);
    server.answer(manifestPath, manifest);
    // Once the refusal meets an offer that has its manifest, once one that is still waiting for
    // it.
    for (const bool manifestIsFirst : {true, false}) {
        UpdateOffer offer(main(), device);
        offer.auCheck();
        // The second check adds no request: two offers make two calls in all.
        offer.auCheck();
        if (manifestIsFirst)
            settle();
        offer.auServerOutdated();
        settle();
        EXPECT_THAT(buttons(), ElementsAre("Update"));
    }
    EXPECT_EQ(server.calls(manifestPath).size(), 2);
}

TEST_F(Offer, TellsHowTheDownloadStands)
{
    startOnPhone();
    choose("Update");
    // The fields are state, bytes saved, total, attempt and message. Without a total the package's
    // 1.5 MB is used: 1 MB of it is 66%, rounded down. With a total of 1 MB, 1 << 18 bytes are a
    // quarter, written as 0.3 MB.
    const std::tuple<DownloadStatus, const char*, double> cases[]{
        {{"running", 1 << 20}, "Mengunduh 1 MB / 1.5 MB (66%)\n", 2.0 / 3},
        {{"retry", 1 << 18, 1 << 20, 2}, "(percobaan 2)\n0.3 MB / 1 MB sudah tersimpan", 0.25},
        {{"verifying"}, "Memeriksa keaslian", 1},
        {{"error", 0, 0, 3, "putus"}, "Unduhan gagal: putus (0 MB / 1.5 MB).\n", 0}};
    for (const auto& [status, words, fraction] : cases) {
        phone->status = status;
        wait(400);
        EXPECT_THAT(body().toStdString(), testing::HasSubstr(words));
        EXPECT_NEAR(at("progress.bar").scaleX(), fraction, 0.001);
    }
    EXPECT_FALSE(shown("progress"));

    // With no folder to put a package in, trying again turns to the browser.
    phone->folder.clear();
    choose("Coba lagi");
    EXPECT_EQ(title(), "Unduh lewat browser");
}

TEST_F(Offer, RestartsACancelledDownloadTwiceAndThenGivesUp)
{
    startOnPhone();
    phone->status = DownloadStatus{"cancelled"};
    choose("Update");
    // The status stays "cancelled" whatever is started. Six waits are still spent on the restarts,
    // and the seventh brings the message.
    wait(6 * 400);
    EXPECT_EQ(title(), "Mengunduh update v1.2.0");
    wait(400);
    EXPECT_TRUE(body().startsWith("Unduhan berhenti tanpa kabar (status \"cancelled\")."));

    choose("Coba lagi");
    choose("Batal");
    // Time for a late look at the download to disturb the first page, if cancelling had left one
    // pending.
    wait(10'000);
    EXPECT_THAT(buttons(), ElementsAre("Update", "Nanti"));
}

TEST_F(Offer, AsksThreeTimesForTheManifestAndThenStaysSilent)
{
    client().device = std::make_unique<Phone>(main().runtime);
    server.fault(manifestPath);
    startUp();
    // A minute leaves room for more than three requests, so the count shows that it has stopped
    // asking.
    wait(60'000);
    EXPECT_EQ(server.calls(manifestPath).size(), 3);
    EXPECT_FALSE(screen("OfferLayer"));
}

} // namespace
