/*
 * Runs the launcher from the first check to the start of the game. `init` sets up the update and
 * checks at once; the outcome leads either to `launch` or to `awaitRetry`, from where a tap checks
 * again. `launch` picks the downloaded game movie or the one in the application folder, and
 * `loadGame` reads it and hands it to `startGame`. A downloaded movie that can't be used is
 * cleared away, and `launch` runs once more.
 */
#include "boot/TovinBoot.h"

#include "Storage/Character.h"
#include "platform/io/Files.h"
#include "platform/movie/Swf.h"

#include <QCoreApplication>
#include <QFileInfo>

namespace {
const QString gameMovie = "Quillmoor.swf";
}

TovinBoot::TovinBoot(Main& main) : Screen(main, "TovinBoot")
{
    showStatus("checking");
}

void TovinBoot::init(DeviceANE& device, StartGame start)
{
    startGame = std::move(start);
    update.emplace(main.runtime.settings, Character.build_num, device);
    update->onProgress = scope.guard([this](double fraction) { setProgress(fraction); });
    update->onEnd = scope.guard([this](ContentUpdate::Outcome outcome) { onChecked(outcome); });
    // Last, so that the callbacks are in place however soon the outcome comes.
    check();
}

void TovinBoot::showStatus(const QString& label)
{
    clip.gotoAndStop(label);
}

// The painter's way has a frame for each per cent.
void TovinBoot::setProgress(double fraction)
{
    // Cut and not rounded, so 0.999 shows 99% and 100% appears only at the very end.
    const int percent = int(std::clamp(fraction, 0.0, 1.0) * 100);
    showStatus("downloading");
    clip["progress"].gotoAndStop(frameOfIndex(percent));
    clip["percentTxt"].setText(QString::number(percent) + '%');
}

void TovinBoot::check()
{
    showStatus("checking");
    update->check();
}

void TovinBoot::onChecked(ContentUpdate::Outcome outcome)
{
    switch (outcome) {
        using enum ContentUpdate::Outcome;
    case UpToDate: return launch();
    case Unreachable: return awaitRetry("offline");
    case Untrusted: return awaitRetry("untrusted");
    case DiskFull: return awaitRetry("full");
    case Failed: return awaitRetry("failed");
    }
}

void TovinBoot::awaitRetry(const QString& label)
{
    showStatus(label);
    onClick(clip["btn_retry"], &TovinBoot::onRetry);
    onClick(clip, &TovinBoot::onRetry);
}

void TovinBoot::onRetry()
{
    // The button and the whole clip both listen, so one tap could count twice. Removing the
    // listeners first keeps it to a single check.
    eventHandler.removeAllEventListeners();
    update->hot.log("coba lagi");
    check();
}

void TovinBoot::launch()
{
    const ContentFolder& hot = update->hot;
    // Another's game movie is passed over, and what came with it stays.
    const bool isHot = hot.record().files.contains(gameMovie) && swf::bearsMark(hot.fileAt(gameMovie));
    const QString file = isHot ? hot.fileAt(gameMovie) : main.runtime.settings.applicationFolder + '/' + gameMovie;
    showStatus("starting");
    hot.log(QString("muat %1 %2 %3 B").arg(isHot ? "hot" : "bawaan", gameMovie).arg(QFileInfo(file).size()));
    // The short delay lets "starting" appear before `loadGame` reads and parses the movie in one
    // go.
    after(50, &TovinBoot::loadGame, file, isHot);
}

void TovinBoot::loadGame(const QString& file, bool isHot)
{
    const Result<QByteArray> bytes = files::read(file);
    // A file that can't be read and one that can't be parsed end the same way; `isHot` goes along
    // to tell whether there is another movie to fall back on.
    if (!bytes)
        return onGameUnusable("baca gagal " + bytes.error(), isHot);
    const Result<movie::MoviePtr> movie = swf::read(*bytes, gameMovie);
    if (!movie)
        return onGameUnusable("game IO_ERROR " + movie.error(), isHot);

    update->hot.log(QString("game INIT %1 B | host url=%2 cls=TovinBoot gl.root=false ver=%3")
                        .arg(QString::number(bytes->size()), QCoreApplication::applicationFilePath(), qVersion()));
    destroy();
    startGame(Clip::of(**movie));
}

// The rest of the download belongs to that movie, and goes with it.
void TovinBoot::onGameUnusable(const QString& line, bool isHot)
{
    update->hot.log(line);
    if (!isHot)
        return awaitRetry("failed");
    // Empties the record, so `launch` now finds no downloaded movie and takes the bundled one. If
    // that fails too, `isHot` is false and the player gets the retry screen, so this can't go
    // round in circles.
    update->hot.clearHot();
    launch();
}
