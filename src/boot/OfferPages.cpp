/*
 * Builds the offer's pages from a `Release` and turns a `DownloadStatus` into the text shown
 * meanwhile. Nothing is kept between calls. Each page has a name, texts and buttons that carry a
 * choice. The names matter outside too: `OfferLayer` shows its bar only on "download".
 */
#include "boot/OfferPages.h"

#include "platform/data/Numbers.h"

namespace offerPages {
namespace {

using enum OfferPage::Choice;

// Rounds to a tenth, with 1,048,576 bytes to the MB: 88,000,000 bytes are 839.2 tenths, so 839,
// and read "83.9 MB". A negative count reads as 0.
QString auMb(qint64 bytes)
{
    return numberText(double(roundHalfUp(double(std::max<qint64>(0, bytes)) * 10 / (1 << 20))) / 10) + " MB";
}

// The way out goes last, so the main button stays first. Its caption may differ, but the choice is
// `Later` either way. A page passed in may have two buttons at most, since the row holds three.
OfferPage withWayOut(const Release& release, OfferPage page, const QString& caption = "Nanti")
{
    if (!release.isForced)
        page.buttons.push_back({caption, Later});
    return page;
}

} // namespace

OfferPage offer(const Release& release, bool isDownloaded)
{
    const QString title = "Update tersedia v" + release.version;
    QString body = release.isForced
                       ? "Versi game kamu (v" + release.installedVersion + ") sudah tidak bisa dipakai."
                       : "Versi baru Quillmoor sudah keluar (kamu masih v" + release.installedVersion + ").";
    // Without a package there is only the website to send the player to. The early return also
    // lets the lines below use `release.package` freely.
    if (!release.package) {
        body += "\nUnduh versi terbaru dari website, lalu pasang di atas aplikasi ini (tidak perlu uninstall).";
        return withWayOut(release, {"offer", title, body, {{"Buka Website", Website}}});
    }

    if (release.isForced)
        body += " Update dulu untuk lanjut bermain.";
    body += "\nUkuran unduhan " + auMb(release.package->size) + ". Akun & data game tetap aman, tidak perlu uninstall.";
    if (isDownloaded)
        body += "\nFile update sudah terunduh, tinggal dipasang.";
    if (!release.notes.isEmpty())
        body += "\n\n" + release.notes;
    return withWayOut(release, {"offer", title, body, {{"Update", Update}}});
}

OfferPage download(const Release& release)
{
    // Not passed through `withWayOut`: this page has the one button, `Cancel`, whether the release
    // is forced or not.
    return {"download", "Mengunduh update v" + release.version, "Menyiapkan unduhan...", {{"Batal", Cancel}}};
}

OfferPage error(const Release& release, const QString& reason)
{
    const QString body =
        reason + "\nTekan Coba lagi (unduhan dilanjutkan dari bagian yang sudah tersimpan) atau unduh lewat browser.";
    // "Coba lagi" carries the same choice as the offer's main button, so trying again takes the
    // same way as the first attempt.
    return withWayOut(release, {"error", "Update gagal", body, {{"Coba lagi", Update}, {"Browser", Browser}}});
}

OfferPage permission(const Release& release)
{
    const QString body = "Sekali saja: Android perlu izin agar Quillmoor boleh memasang update-nya sendiri.\n"
                         "Tekan Buka Pengaturan, aktifkan \"Izinkan dari sumber ini\", lalu kembali ke game. "
                         "Kalau game tertutup, buka lagi lalu tekan Update.";
    return withWayOut(
        release,
        {"permission", "Izinkan pemasangan update", body, {{"Buka Pengaturan", Settings}, {"Browser", Browser}}});
}

OfferPage browser(const Release& release)
{
    const QString body = "Unduhan dibuka di browser. Setelah selesai, buka file APK-nya lalu pilih Update / Perbarui.\n"
                         "Akun & data game tetap aman.";
    // "Tutup" in place of "Nanti", but still the choice `Later`.
    return withWayOut(release, {"browser", "Unduh lewat browser", body, {{"Buka lagi", Browser}}}, "Tutup");
}

OfferPage installer(const Release& release)
{
    const QString title = "Pasang update v" + release.version;
    const QString body = "Di layar pemasang Android tekan Install / Perbarui.\n"
                         "Akun & data game tetap aman. Setelah selesai, buka lagi Quillmoor.\n"
                         "Kalau gagal terpasang (mis. memori penuh), tekan Browser.";
    // This Browser button carries `DiscardAndBrowser`, unlike those on the other pages: by now the
    // package lies on the disk and takes up room that the browser's copy will need.
    return withWayOut(release, {"installer", title, body, {{"Pasang lagi", Install}, {"Browser", DiscardAndBrowser}}});
}

// `UpdateOffer::auPoll` takes a text that isn't empty as the sign that the download is alive. A
// new state of a running download therefore needs a text here, or it will be counted as silence.
QString progress(const DownloadStatus& status)
{
    // The total must not be 0, as this is a whole-number division; `auPoll` puts the package's
    // size in its place beforehand. 52,800,000 of 88,000,000 gives 60, and more saved than
    // expected stays at 100.
    if (status.state == "running")
        return QString("Mengunduh %1 (%2%)\nJangan tutup game sampai selesai.")
            .arg(savedOfTotal(status))
            .arg(std::min<qint64>(100, status.saved * 100 / status.total));
    if (status.state == "retry" || status.state == "reconnect")
        return QString("Koneksi terputus, menyambung lagi... (percobaan %1)\n"
                       "%2 sudah tersimpan, unduhan dilanjutkan dari situ.")
            .arg(status.attempt)
            .arg(savedOfTotal(status));
    return status.state == "verifying" ? "Memeriksa keaslian file (SHA-256)..." : "";
}

QString savedOfTotal(const DownloadStatus& status)
{
    return auMb(status.saved) + " / " + auMb(status.total);
}

} // namespace offerPages
