/*
 * Shows how much of the server's pictures is missing and fetches it on request. `look` and `fetch`
 * start the sync and both come back through `show`, which turns the outcome into words and a
 * button for `say` to display. Apart from this, `drawScroll` reads the sync's amounts on each
 * frame and moves the scroll towards them.
 */
#include "boot/AssetDownload.h"

#include "Storage/Character.h"
#include "Storage/Util.h"
#include "app/popups/Notices.h"

AssetDownload::AssetDownload(Main& main, Clip content)
    : Screen(main, std::move(content)), scroll(clip["scroll"]), sync(main.runtime.settings, Character.cdn)
{
    onClick(clip["btn_close"], &AssetDownload::destroy);
    onClick(clip["btn_fetch"], &AssetDownload::fetch);
    onClick(clip["btn_stop"], &AssetDownload::stop);
    scope.eachFrame([this] { drawScroll(); });
    look();
}

void AssetDownload::look()
{
    say("Counting the pictures", "One moment, please.");
    sync.look(scope.guard([this](AssetSync::Outcome outcome) { show(outcome); }));
}

void AssetDownload::fetch()
{
    // No list has been compared yet, as after a failed look, so "Try again" has to look first.
    if (sync.all().files == 0)
        return look();
    // Set before `say`, which reads it for the stop button and the heron.
    isFetching = true;
    say("On the way", {});
    sync.fetch(scope.guard([this](AssetSync::Outcome outcome) { show(outcome); }));
}

void AssetDownload::stop()
{
    // Aborting calls no end handler, so the screen is brought up to date by hand. With pictures
    // still missing, `Done` offers to fetch the rest.
    sync.abort();
    show(AssetSync::Outcome::Done);
}

void AssetDownload::show(AssetSync::Outcome outcome)
{
    isFetching = false;
    const auto [files, bytes] = sync.missing();
    const QString size = Util::formatBytesSize(bytes);
    switch (outcome) {
        using enum AssetSync::Outcome;
    case NoList: showScreen<ClosedNotice>(main.loader, main, "Download Assets"); return destroy();
    case Unreachable:
        return say("The road is cut off", "The server can't be reached. What has come so far stays here.", "Try again");
    case DiskFull:
        return say("No room left", QString("This device has no room for the %1 that are missing.").arg(size),
                   "Try again");
    case SomeFailed:
        return say("Some didn't come", size + " are still missing. They come when you need them.", "Try again");
    case Done: break;
    }
    if (files == 0)
        return say("All pictures are home", "From now on the game brings the new ones when it starts.");
    say(size + " to fetch", "Missions, battles and skills load faster once their pictures are here.", "Fetch all");
}

// `next` is what the red button offers, if anything.
void AssetDownload::say(const QString& title, const QString& words, const QString& next)
{
    clip["txtTitle"].setText(title);
    clip["txtWords"].setText(words);
    clip["btn_fetch"]["txt"].setText(next);
    clip["btn_fetch"].setVisible(!next.isEmpty());
    clip["btn_stop"].setVisible(isFetching);
    clip["seal"].setVisible(sync.isWhole());
    if (isFetching)
        scroll["heron"].gotoAndPlay("walk");
    else
        scroll["heron"].gotoAndStop("rest");
}

// It follows the downloads softly, since small files come in bursts.
void AssetDownload::drawScroll()
{
    const auto [all, missing] = std::pair(sync.all().bytes, sync.missing().bytes);
    const double share = all > 0 ? 1 - double(missing) / double(all) : 0;
    // Each frame covers 12% of what remains: from 0 towards 0.75 the scroll goes to 0.09, then to
    // about 0.17. It would never quite arrive, so the last 0.002 is taken in one step.
    opened = std::abs(share - opened) < 0.002 ? share : std::lerp(opened, share, 0.12);
    scroll.gotoAndStop(frameOfIndex(int(opened * (scroll.totalFrames() - 1))));
    // Cut down, not rounded, so 100% appears only when nothing is missing.
    clip["txtPercent"].setText(all > 0 ? QString::number(int(share * 100)) + '%' : "?"); // until the server has told
    if (isFetching)
        clip["txtWords"].setText(
            QString("%1 of %2").arg(Util::formatBytesSize(all - missing), Util::formatBytesSize(all)));
}
