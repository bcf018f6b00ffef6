// Most of this isn't opened by name, and shows only for a moment or only on a phone; so the tour poses it.
#include "app/Hush.h"
#include "app/Registry.h"
#include "app/tasks/AppManager.h"
#include "boot/AssetDownload.h"
#include "boot/OfferLayer.h"
#include "boot/StartFailure.h"
#include "boot/TovinBoot.h"
#include "platform/io/HttpClient.h"

namespace {

// Shown without `init`, so its `update` is still unset. Views may pose `showStatus` and
// `setProgress`, but must not reach `check` or `launch`, which use it.
std::shared_ptr<TovinBoot> showLauncher(Tour& tour)
{
    return showScreen<TovinBoot>(tour.main().loader, tour.main());
}

// The game is started first, so that the box has something to lie on. Its buttons do nothing here.
// The layer is returned for views that go on to change it.
std::shared_ptr<OfferLayer> showOffer(Tour& tour, const OfferPage& page)
{
    tour.startUp();
    const auto layer = showScreen<OfferLayer>(tour.main().loader, tour.main(), [](OfferPage::Choice) {});
    layer->show(page);
    return layer;
}

void addLauncherViews(Registry& registry)
{
    // These are the labels that `showStatus` jumps to, so a new state of the launcher needs its
    // name here to be seen on the tour. The label is captured by value because the view runs after
    // the loop has ended.
    for (const QString status : {"checking", "starting", "offline", "untrusted", "full", "failed"})
        registry.view("Launcher-" + status, [status](Tour& tour) { showLauncher(tour)->showStatus(status); });
    for (const int percent : {0, 59, 100})
        registry.view(QString("Launcher-downloading-%1").arg(percent),
                      [percent](Tour& tour) { showLauncher(tour)->setProgress(percent / 100.0); });
    // Named with the launcher's views, but it is the `StartFailure` screen that appears in the
    // launcher's place.
    registry.view("Launcher-shut", [](Tour& tour) {
        showScreen<StartFailure>(tour.main().loader, tour.main(),
                                 "The saved game is damaged. Put a copy of it back, or move it away to begin anew:\n"
                                 "/home/wren/.local/share/Quillmoor/server/server.sqlite");
    });
}

void addSplashViews(Registry& registry)
{
    registry.view("SplashScreen", [](Tour& tour) {
        const auto splash = showScreen<SplashScreen>(tour.main().loader, tour.main());
        splash->status("Loading events images...");
        splash->increase(4.0 / 6);
    });
    // The answer is put in place before `startUp`, so that the start already meets it. `status =
    // status` copies the number into the view, which outlives the loop's pair.
    for (const auto& [name, status] : {std::pair("outdated", 2), {"maintenance", 3}, {"refused", 9}})
        registry.view(QString("SplashScreen-") + name, [status = status](Tour& tour) {
            tour.answer("SystemLogin.checkVersion", Value::record({{"status", status}}));
            tour.startUp();
        });
    registry.view("SplashScreen-damaged", [](Tour& tour) {
        // Lives until the view's steps end, and so covers `startUp` as well.
        const Hush hush;
        // Plain text in place of the packed library, so that unpacking it has to fail.
        tour.answer("/game_data/library.bin", "no zlib stream");
        tour.startUp();
    });
}

void addOfferViews(Registry& registry)
{
    // Of the package only the size is filled in, as the pages print nothing else of it. 88,000,000
    // bytes read "83.9 MB", the total that the error page below quotes in its fixed text.
    const Release release{.version = "1.2.0",
                          .installedVersion = "1.1.10",
                          .package = Package{.size = 88'000'000},
                          .notes = "Misi baru di pelabuhan, dan pertarungan yang lebih lancar."};
    Release forced = release;
    forced.isForced = true;
    // 37 characters eight times make 296, just under the 300 that `Release::read` lets through.
    // Together with the forced wording and the line for a finished download, this poses a nearly
    // full box.
    forced.notes = QString("Perbaikan untuk pertarungan di rawa. ").repeated(8);
    Release website = release;
    // Without a package, `offer` takes its other branch and points to the website.
    website.package.reset();

    const std::pair<QString, OfferPage> pages[]{
        {"offer", offerPages::offer(release, false)},
        {"forced", offerPages::offer(forced, true)},
        {"website", offerPages::offer(website, false)},
        {"error", offerPages::error(release, "Unduhan gagal: HTTP status 503 (31.2 MB / 83.9 MB).")},
        {"permission", offerPages::permission(release)},
        {"browser", offerPages::browser(release)},
        {"installer", offerPages::installer(release)}};
    // The pages are built once, on registration, and each view keeps its own copy.
    for (const auto& [name, page] : pages)
        registry.view("UpdateOffer-" + name, [page = page](Tour& tour) { showOffer(tour, page); });
    registry.view("UpdateOffer-download", [release](Tour& tour) {
        // The text and the bar are set apart from each other, so the numbers must agree: 52.8 of
        // 88 million bytes is 60 per cent, hence 0.6 for the bar.
        const QString text = offerPages::progress({"running", 52'800'000, 88'000'000});
        showOffer(tour, offerPages::download(release))->showProgress(text, 0.6);
    });
}

// What the game carries itself counts as here, whatever its size. For the rest nobody answers, or the server says that
// it has no such file.
Registry::Steps downloading(double megabytesHere, double megabytesMissing, std::function<void(Tour&)> goOn,
                            bool isAnswered = false)
{
    // Captures by copy, since the steps run long after `downloading` has returned and its
    // parameters are gone.
    return [=](Tour& tour) {
        const QString source = isAnswered ? tour.main().runtime.settings.server : "http://127.0.0.1:9";
        const auto file = [&](const QString& path, double megabytes) {
            return Value::record({{"path", path},
                                  {"size", qint64(megabytes * 1e6)},
                                  {"sha256", QString(64, '0')},
                                  {"url", source + "/none/" + path}});
        };
        // The first path is a file that the game carries, so its size counts as already here. The
        // second one is left to fetch.
        const Value files =
            Value::list({file("swfpanels/AssetDownload.swf", megabytesHere), file("items/a.swf", megabytesMissing)});
        // Has to be answered before the panel opens and asks for the list.
        tour.answer("/assets/list.json", Value::record({{"files", files}}));
        tour.enterVillage();
        tour.open("AssetDownload");
        goOn(tour);
        // Leaves time for what `goOn` has set off to show on the panel.
        tour.wait(900);
    };
}

// The sizes in each view add up to 29.5 MB, so the views differ in progress and not in the total:
// 17.4 + 12.1, 24 + 5.5, 29.5 + 0.
void addAssetDownload(Registry& registry)
{
    registry.add<AssetDownload>("AssetDownload");
    const auto fetch = [](Tour& tour) { tour.click("btn_fetch"); };
    registry.view("AssetDownload-under-way", downloading(17.4, 12.1, fetch));
    registry.view("AssetDownload-stopped", downloading(17.4, 12.1, [](Tour& tour) {
                      tour.click("btn_fetch");
                      tour.click("btn_stop");
                  }));
    // Waits as long as the pauses before the first two retries together, so the panel is seen well
    // into its attempts to reconnect.
    registry.view("AssetDownload-cut-off", downloading(24, 5.5, [](Tour& tour) {
                      tour.click("btn_fetch");
                      tour.wait(pauseBeforeRetry(1) + pauseBeforeRetry(2));
                  }));
    // Here the server does answer, so it is the file that fails and not the connection.
    registry.view("AssetDownload-some-failed", downloading(24, 5.5, fetch, true));
    registry.view("AssetDownload-whole", downloading(29.5, 0, [](Tour&) {}));
}

// The functions above are local to this file, so one that is left out of this list adds no views.
const Screens bootViews{addLauncherViews, addSplashViews, addOfferViews, addAssetDownload};

} // namespace
